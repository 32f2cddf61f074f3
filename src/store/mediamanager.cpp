/*
 * Decides which media must be downloaded, stores those that arrive as base64, and notices when the
 * cache folder has been emptied. A change in the folder starts m_calm, and its timeout calls
 * watchFolder(), which renews the watch and looks for the default image.
 */
#include "mediamanager.h"

#include "mediacache.h"
#include "mediasupplier.h"

#include <QFileInfo>

Q_LOGGING_CATEGORY(MEDIAMANAGER, "zet.media.manager", QtInfoMsg)

MediaManager::MediaManager(QObject *parent)
    : QObject(parent)
    , m_supplier(new MediaSupplier(this))
{
    m_calm.setSingleShot(true);
    m_calm.setInterval(1000);
    connect(&m_calm, &QTimer::timeout, this, &MediaManager::watchFolder);
    // Each change starts the second anew: files that arrive 0.4 s apart lead to one check after
    // the last of them.
    connect(&m_watcher, &QFileSystemWatcher::directoryChanged, &m_calm, qOverload<>(&QTimer::start));
    // m_hasDefaultImage is still false here, so this first call cannot emit emptied().
    watchFolder();
}

void MediaManager::watchFolder()
{
    MediaCache::watchFolder(m_watcher);

    if (m_hasDefaultImage && !QFileInfo::exists(MediaCache::filePath(MediaInfo::defaultImageRole))) {
        m_hasDefaultImage = false; // until it is stored again: on a full disk there would be no end
        emit emptied();
    }
}

void MediaManager::setHost(const QUrl &host)
{
    QUrl url = host;
    url.setScheme(QStringLiteral("http"));
    m_requester.setHost(url);
}

void MediaManager::reserveMedia(const MediaInfo::MediaRoleData &media)
{
    using MediaInfo::MediaType;

    if (media.type != MediaType::Image && media.type != MediaType::Video) {
        qCWarning(MEDIAMANAGER, "Unknown MediaType: %s, will not reserve",
                  MediaType::TypeMetaEnum.valueToKey(media.type));
        return;
    }
    if (media.id == MediaInfo::defaultImageRole) // comes with the theme
        return;
    const QString path = MediaCache::filePath(media.id);
    // QFileInfo gives size 0 for a missing file too, so one test covers both cases.
    if (!path.isEmpty() && QFileInfo(path).size() == 0) // an empty file is no picture either
        m_requester.addJob(media, path);
}

void MediaManager::reserveMedia(const QList<MediaInfo::MediaRoleData> &mediaList)
{
    for (const MediaInfo::MediaRoleData &media : mediaList)
        reserveMedia(media);
}

bool MediaManager::storeMedia(const MediaInfo::MediaRoleData &media, const QByteArray &base64data)
{
    const QString path = MediaCache::filePath(media.id);
    const QByteArray content = QByteArray::fromBase64(base64data);
    // Empty data is written as well and replaces the former file, but counts as not stored.
    // reserveMedia() then sees size 0 and would download it.
    const bool isStored = !path.isEmpty() && MediaCache::save(path, content) && !content.isEmpty();
    if (media.id == MediaInfo::defaultImageRole)
        m_hasDefaultImage = QFileInfo::exists(path); // on a full disk the former one stays
    return isStored;
}
