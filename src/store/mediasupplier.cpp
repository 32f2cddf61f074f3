#include "mediasupplier.h"

#include "mediacache.h"

#include <QFileInfo>
#include <QImageReader>
#include <QtPlugin>

Q_IMPORT_PLUGIN(TransparentPngPlugin)

Q_LOGGING_CATEGORY(MEDIASUPPLIER, "zet.media.supplier", QtInfoMsg)

MediaSupplier::MediaSupplier(QObject *parent)
    : QObject(parent)
    , QQuickImageProvider(Image)
{
}

QImage MediaSupplier::requestImage(const QString &id, QSize *size, const QSize &requestedSize)
{
    qCDebug(MEDIASUPPLIER) << "Requested image" << id << (size ? *size : QSize()) << requestedSize;
    const QString path = MediaCache::filePath(id);
    if (path.isEmpty())
        return {};
    if (!QFileInfo::exists(path)) {
        qCCritical(MEDIASUPPLIER, "Could not load cached media: %s", qUtf8Printable(path));
        return {};
    }
    return loadImage(path, size, requestedSize);
}

QImage MediaSupplier::loadImage(const QString &path, QSize *size, const QSize &requestedSize)
{
    QImageReader reader(path);
    reader.setDecideFormatFromContent(true); // the id may end like a file name of another format
    reader.setAutoTransform(true);
    // A camera stores an upright photograph lying, with a note. Until it has been read, sizes are those of the file.
    const bool isLying = reader.transformation() & QImageIOHandler::TransformationRotate90;
    const auto turned = [=](const QSize &size) { return isLying ? size.transposed() : size; };

    const QSize ownSize = turned(reader.size());
    if (size)
        *size = ownSize;
    // Made small on the way: a large photograph takes long to be read whole.
    if (requestedSize.width() > 0 && requestedSize.height() > 0)
        reader.setScaledSize(turned(ownSize.scaled(requestedSize, Qt::KeepAspectRatio)));
    return reader.read();
}
