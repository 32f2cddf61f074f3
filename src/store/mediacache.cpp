/*
 * Maps media ids to files in one folder, writes those files and keeps the folder watched.
 */
#include "mediacache.h"

#include "mediasupplier.h"
#include "wholefile.h"

#include <QDir>
#include <QFileSystemWatcher>

QString MediaCache::filePath(const QString &id)
{
    // "../a" fails for its slash, while "a..b" is a plain name and passes.
    if (id.isEmpty() || id == QLatin1String(".") || id == QLatin1String("..") || id.contains(QLatin1Char('/'))
        || id.contains(QChar(QChar::Null))) {
        qCCritical(MEDIASUPPLIER, "Media id is no file name: '%s'", qUtf8Printable(id));
        return {};
    }
    return folder + QLatin1Char('/') + id;
}

bool MediaCache::save(const QString &path, const QByteArray &content)
{
    const bool saved = writeWholeFile(path, content);
    if (!saved)
        qCCritical(MEDIASUPPLIER, "Could not save cached media: %s", qUtf8Printable(path));
    return saved;
}

void MediaCache::watchFolder(QFileSystemWatcher &watcher)
{
    // Comes first, because a path that does not exist cannot be watched. mkpath() also succeeds
    // for a folder that is already there.
    if (!QDir().mkpath(folder))
        qCCritical(MEDIASUPPLIER, "Could not create cache path: %s", qUtf8Printable(folder));
    watcher.addPath(folder);
}
