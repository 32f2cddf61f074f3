#pragma once

#include "mediainfo.h"

#include <QNetworkAccessManager>
#include <QQueue>
#include <QSet>
#include <QUrl>

/// A medium that is to be downloaded, and the file it goes to.
struct MediaRequesterJob {
    MediaInfo::MediaRoleData media;
    QString filePath;
};

/// Downloads pictures and videos from the back office's host, a few at a time and only while it is started.
class MediaRequester : public QObject
{
    Q_OBJECT

public:
    static inline const QString s_pathTemplate = QStringLiteral("/api/media/%1/%2");
    static constexpr int maxParallelJobs = 5;

    // A host that sends nothing, or hardly anything, would keep the places of the others for ever.
    static inline int silenceTimeout = 30'000; ///< ms without a single byte
    static inline int transferTimeout = 600'000; ///< ms for a whole file

    explicit MediaRequester(QObject *parent = nullptr);

    void setHost(const QUrl &host) { m_host = host; }

public slots:
    void start();
    /// What is being downloaded is still finished.
    void stop();
    void addJob(const MediaInfo::MediaRoleData &media, const QString &filename);

private:
    void tryStartNewJob();
    void request(const MediaRequesterJob &job);
    void onReply(QNetworkReply *reply, const MediaRequesterJob &job);

    QUrl m_host;
    bool m_running = false;
    int m_requestCount = 0; ///< under way
    QQueue<MediaRequesterJob> m_queue;
    QSet<QString> m_pendingIds; ///< queued or under way
    QNetworkAccessManager m_network; // the last member: it ends its requests before the rest is gone
};
