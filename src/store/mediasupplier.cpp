#include "mediasupplier.h"

#include "mediacache.h"

#include <QFileInfo>
#include <QImageReader>

Q_LOGGING_CATEGORY(MEDIASUPPLIER, "zet.media.supplier", QtInfoMsg)

MediaSupplier::MediaSupplier(QObject *parent)
    : QObject(parent)
    , QQuickImageProvider(Image)
{
}

QImage MediaSupplier::requestImage(const QString &id, QSize *size, const QSize &requestedSize)
{
    qCDebug(MEDIASUPPLIER) << "Requested image" << id << (size ? *size : QSize()) << requestedSize;
    const std::optional<QImage> image = loadImage(id);
    if (!image)
        return {};
    if (size)
        *size = image->size();
    if (image->isNull() || requestedSize.width() <= 0 || requestedSize.height() <= 0)
        return *image;
    return image->scaled(requestedSize, Qt::KeepAspectRatio, Qt::SmoothTransformation);
}

std::optional<QImage> MediaSupplier::loadImage(const QString &id) const
{
    const QString path = MediaCache::filePath(id);
    if (path.isEmpty())
        return {};
    if (!QFileInfo::exists(path)) {
        qCCritical(MEDIASUPPLIER, "Could not load cached media: %s", qUtf8Printable(path));
        return {};
    }
    QImageReader reader(path);
    reader.setDecideFormatFromContent(true); // the id may end like a file name of another format
    return reader.read();
}
