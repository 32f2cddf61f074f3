#include "mediacache.h"

#include "mediasupplier.h"

#include <QSaveFile>

QString MediaCache::filePath(const QString &id)
{
    if (id.isEmpty() || id == QLatin1String(".") || id == QLatin1String("..") || id.contains(QLatin1Char('/'))
        || id.contains(QChar(QChar::Null))) {
        qCCritical(MEDIASUPPLIER, "Media id is no file name: '%s'", qUtf8Printable(id));
        return {};
    }
    return folder + QLatin1Char('/') + id;
}

void MediaCache::save(const QString &path, const QByteArray &content)
{
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly) || file.write(content) != content.size() || !file.commit())
        qCCritical(MEDIASUPPLIER, "Could not save cached media: %s", qUtf8Printable(path));
}
