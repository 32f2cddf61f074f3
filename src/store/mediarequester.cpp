/*
 * Works through a queue of downloads, at most maxParallelJobs at once. addJob(), start() and
 * onReply() each call tryStartNewJob(), which fills the free places. An id stays in m_pendingIds
 * from addJob() until its reply has ended. After stop() the queue is kept and waits for the next
 * start().
 */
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
    tryStartNewJob();
}

void MediaRequester::stop()
{
    qCInfo(MEDIAREQUESTER, "Stopping requester");
    m_running = false;
}

void MediaRequester::addJob(const MediaInfo::MediaRoleData &media, const QString &filename)
{
    // Goes by the id alone, so a second job with the same id but another type is dropped too.
    if (m_pendingIds.contains(media.id))
        return;
    qCDebug(MEDIAREQUESTER, "Adding job %s (%s)", qUtf8Printable(media.id), typeName(media));
    m_pendingIds.insert(media.id);
    m_queue.enqueue({media, filename});
    tryStartNewJob();
}

void MediaRequester::tryStartNewJob()
{
    // A loop, as several places may be free: with eight jobs queued at start(), five go out and
    // three wait for replies.
    while (m_running && m_requestCount < maxParallelJobs && !m_queue.isEmpty())
        request(m_queue.dequeue());
}

void MediaRequester::request(const MediaRequesterJob &job)
{
    QUrl url = m_host;
    // An Image with the id 42 gives /api/media/image/42. DecodedMode takes the id literally, so a
    // percent sign in it is not read as an escape.
    url.setPath(s_pathTemplate.arg(QString::fromLatin1(typeName(job.media)).toLower(), job.media.id),
                QUrl::DecodedMode);
    QNetworkRequest request(url);
    request.setTransferTimeout(silenceTimeout);

    ++m_requestCount;
    QNetworkReply *reply = m_network.get(request);
    // The job is captured by value, as the dequeued one is gone by the time the reply finishes.
    connect(reply, &QNetworkReply::finished, this, [this, reply, job] { onReply(reply, job); });
    // abort() makes the reply emit finished, so a timeout also frees its place through onReply().
    // With the reply as context, the timer does nothing once that is deleted.
    QTimer::singleShot(transferTimeout, reply, &QNetworkReply::abort);
}

/// Why the answer holds no medium; empty when it does.
static QString problem(const QNetworkReply &reply)
{
    if (reply.error() != QNetworkReply::NoError)
        return reply.errorString();
    const int status = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    // NoError also covers answers such as 204, which bring no file.
    if (status != 200)
        return QStringLiteral("HTTP status %1").arg(status);
    return reply.bytesAvailable() == 0 ? QStringLiteral("Empty answer") : QString();
}

void MediaRequester::onReply(QNetworkReply *reply, const MediaRequesterJob &job)
{
    reply->deleteLater();
    // Both are released before tryStartNewJob(), which would otherwise still count this place as
    // taken. A failed id can then be added again.
    --m_requestCount;
    m_pendingIds.remove(job.media.id);
    const QString error = problem(*reply);
    if (error.isEmpty())
        MediaCache::save(job.filePath, reply->readAll());
    else // no second try: a menu comes after every authorisation and reserves what is still missing
        qCCritical(MEDIAREQUESTER, "Got error when requesting media (%s): %s", qUtf8Printable(job.media.id),
                   qUtf8Printable(error));
    tryStartNewJob();
}
