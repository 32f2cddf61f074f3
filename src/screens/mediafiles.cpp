#include "mediafiles.h"

#include "mediacache.h"
#include "mediainfo.h"

#include <QFileInfo>

MediaFiles::MediaFiles(QObject *parent)
    : QObject(parent)
{
    // A new menu brings hundreds of files.
    m_gathering.setSingleShot(true);
    m_gathering.setInterval(100);
    connect(&m_gathering, &QTimer::timeout, this, [this] {
        MediaCache::watchFolder(m_watcher);
        if (has(substitute())) // else the pictures were removed, and those on the screen are the best there are
            emit arrived();
    });

    MediaCache::watchFolder(m_watcher);
    connect(&m_watcher, &QFileSystemWatcher::directoryChanged, this, [this] {
        if (!m_gathering.isActive())
            m_gathering.start();
    });
}

bool MediaFiles::has(const QString &id)
{
    return QFileInfo(MediaCache::filePath(id)).size() > 0;
}

QUrl MediaFiles::url(const QString &id)
{
    return QUrl::fromLocalFile(MediaCache::filePath(id));
}

QString MediaFiles::substitute()
{
    return MediaInfo::defaultImageRole;
}
