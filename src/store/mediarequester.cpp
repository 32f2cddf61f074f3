#include "mediarequester.h"

#include "mediacache.h"

#include <QLoggingCategory>
#include <QNetworkReply>
#include <QTimer>

Q_LOGGING_CATEGORY(MEDIAREQUESTER, "zet.media.requester", QtInfoMsg)

static const char *typeName(const MediaInfo::MediaRoleData &media)
{
    return MediaInfo::MediaType::TypeMetaEnum.valueToKey(media.type);
}

MediaRequester::MediaRequester(QObject *parent)
    : QObject(parent)
{
}

void MediaRequester::start()
{
    qCInfo(MEDIAREQUESTER, "Starting requester");
    m_running = true;
    for (const MediaRequesterJob &job : std::exchange(m_interrupted, {}))
        addJob(job.media, job.filePath);
    tryStartNewJob();
}

void MediaRequester::stop()
{
    qCInfo(MEDIAREQUESTER, "Stopping requester");
    m_running = false;
}

void MediaRequester::addJob(const MediaInfo::MediaRoleData &media, const QString &filename)
{
    if (m_pendingIds.contains(media.id))
        return;
    qCDebug(MEDIAREQUESTER, "Adding job %s (%s)", qUtf8Printable(media.id), typeName(media));
    m_interrupted.remove(media.id);
    m_pendingIds.insert(media.id);
    m_queue.enqueue({media, filename});
    tryStartNewJob();
}

void MediaRequester::tryStartNewJob()
{
    while (m_running && m_requestCount < maxParallelJobs && !m_queue.isEmpty())
        request(m_queue.dequeue());
}

void MediaRequester::request(MediaRequesterJob job)
{
    QUrl url = m_host;
    url.setPath(s_pathTemplate.arg(QString::fromLatin1(typeName(job.media)).toLower(), job.media.id),
                QUrl::DecodedMode);
    QNetworkRequest request(url);
    request.setTransferTimeout(silenceTimeout);

    ++m_requestCount;
    ++job.attempts;
    QNetworkReply *reply = m_network.get(request);
    connect(reply, &QNetworkReply::finished, this, [this, reply, job] { onReply(reply, job); });
    QTimer::singleShot(transferTimeout, reply, &QNetworkReply::abort);
}

/// Why the answer holds no medium; empty when it does.
static QString problem(const QNetworkReply &reply)
{
    if (reply.error() != QNetworkReply::NoError)
        return reply.errorString();
    const int status = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    if (status != 200)
        return QStringLiteral("HTTP status %1").arg(status);
    return reply.bytesAvailable() == 0 ? QStringLiteral("Empty answer") : QString();
}

/// The host gave no answer, or only a part of it. It may do better next time, unlike one that refuses.
static bool isInterrupted(const QNetworkReply &reply)
{
    return reply.error() != QNetworkReply::NoError && reply.error() <= QNetworkReply::UnknownNetworkError;
}

void MediaRequester::onReply(QNetworkReply *reply, const MediaRequesterJob &job)
{
    reply->deleteLater();
    --m_requestCount;
    const bool interrupted = isInterrupted(*reply);
    if (interrupted && job.attempts < maxAttempts) {
        // Qt lets a connection that breaks take along requests that were only waiting for one.
        m_queue.enqueue(job);
    } else {
        m_pendingIds.remove(job.media.id);
        const QString error = problem(*reply);
        if (error.isEmpty())
            MediaCache::save(job.filePath, reply->readAll());
        else
            qCCritical(MEDIAREQUESTER, "Got error when requesting media (%s): %s", qUtf8Printable(job.media.id),
                       qUtf8Printable(error));
        if (interrupted)
            m_interrupted.insert(job.media.id, job);
    }
    tryStartNewJob();
}
