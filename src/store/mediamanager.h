#pragma once

#include "mediarequester.h"

#include <QFileSystemWatcher>
#include <QTimer>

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
    /// False when there is no picture now, or still the former one.
    bool storeMedia(const MediaInfo::MediaRoleData &media, const QByteArray &base64data);

signals:
    /// Somebody has made room on the disk, and the pictures are gone.
    void emptied();

private:
    void watchFolder();

    MediaSupplier *const m_supplier;
    MediaRequester m_requester;
    QFileSystemWatcher m_watcher{this};
    QTimer m_calm{this}; ///< runs until the folder has stopped changing
    bool m_hasDefaultImage = false; ///< which every kiosk stores at its start
};
