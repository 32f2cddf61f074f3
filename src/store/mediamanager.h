#pragma once

#include "mediarequester.h"

class MediaSupplier;

/// The pictures and videos of the kiosk: downloads each once, keeps it, and stores those that come in messages.
class MediaManager : public QObject
{
    Q_OBJECT

public:
    explicit MediaManager(QObject *parent = nullptr);

    /// The image provider. A QML engine that gets it deletes it.
    MediaSupplier *supplier() const { return m_supplier; }
    /// Takes the back office's address, of whatever scheme.
    void setHost(const QUrl &host);

public slots:
    void startRequester() { m_requester.start(); }
    void stopRequester() { m_requester.stop(); }
    /// Has the medium downloaded unless it is there.
    void reserveMedia(const MediaInfo::MediaRoleData &media);
    void reserveMedia(const QList<MediaInfo::MediaRoleData> &mediaList);
    void storeMedia(const MediaInfo::MediaRoleData &media, const QByteArray &base64data);

private:
    MediaSupplier *const m_supplier;
    MediaRequester m_requester;
};
