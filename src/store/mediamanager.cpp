#include "mediamanager.h"

#include "mediacache.h"
#include "mediasupplier.h"

#include <QDir>

Q_LOGGING_CATEGORY(MEDIAMANAGER, "zet.media.manager", QtInfoMsg)

MediaManager::MediaManager(QObject *parent)
    : QObject(parent)
    , m_supplier(new MediaSupplier(this))
{
    if (!QDir().mkpath(MediaCache::folder))
        qCCritical(MEDIASUPPLIER, "Could not create cache path: %s", qUtf8Printable(MediaCache::folder));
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
    if (!path.isEmpty() && QFileInfo(path).size() == 0) // an empty file is no picture either
        m_requester.addJob(media, path);
}

void MediaManager::reserveMedia(const QList<MediaInfo::MediaRoleData> &mediaList)
{
    for (const MediaInfo::MediaRoleData &media : mediaList)
        reserveMedia(media);
}

void MediaManager::storeMedia(const MediaInfo::MediaRoleData &media, const QByteArray &base64data)
{
    const QString path = MediaCache::filePath(media.id);
    if (!path.isEmpty())
        MediaCache::save(path, QByteArray::fromBase64(base64data));
}
