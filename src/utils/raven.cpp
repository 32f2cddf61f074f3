/*
 * Turns log lines into JSON events and posts them to the event server. An event is built in the
 * thread that logs, then queued to the thread of this object, where the upload and its reply are
 * handled. Each accepted event holds one of 100 places from send() until its reply has finished.
 * The address must be set by init() before other threads send, as it is read outside the lock.
 */
#include "raven.h"

#include "enumname.h"
#include "post.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QJsonDocument>
#include <QJsonObject>
#include <QLoggingCategory>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QSysInfo>
#include <QUuid>

Q_LOGGING_CATEGORY(RavenLogCat, "vesk.utils.raven", QtDebugMsg)

static constexpr int maxPending = 100;
// A stalled reply has to end at some time, or it would keep its place among the pending events.
static constexpr int timeoutMs = 30000;

static QString levelName(VeskLogger::LogLevel level)
{
    const char *key = enumName(level);
    return QString::fromLatin1(key).toLower();
}

Raven &Raven::inst()
{
    static Raven *const raven = new Raven;
    return *raven;
}

bool Raven::init(const QString &dsn)
{
    QUrl url(dsn, QUrl::StrictMode);
    const QString path = url.path();
    const int slash = path.lastIndexOf('/');
    const QString project = path.mid(slash + 1);
    const bool web = url.scheme() == QLatin1String("https") || url.scheme() == QLatin1String("http");
    if (!web || url.host().isEmpty() || url.userName().isEmpty() || project.isEmpty())
        return false;

    m_publicKey = url.userName();
    m_secretKey = url.password();
    url.setUserInfo({});
    url.setPath(path.left(slash) + QStringLiteral("/api/") + project + QStringLiteral("/store/"));
    m_url = url;
    return true;
}

void Raven::send(VeskLogger::LogLevel level, const QString &message, const QMessageLogContext &context)
{
    // An event about a failed upload would cause the next one, without end.
    const QByteArray category = context.category ? context.category : "default";
    if (m_url.isEmpty() || category.startsWith("qt.network") || category == RavenLogCat().categoryName())
        return;
    {
        // Counted before the event is queued, so a main thread that is stuck cannot let the queue
        // grow without bound. Event 101 is dropped.
        const QMutexLocker lock(&m_mutex);
        if (m_pending == maxPending)
            return;
        ++m_pending;
    }
    const QJsonObject event{
        {"event_id", QUuid::createUuid().toString(QUuid::Id128)},
        {"timestamp", QDateTime::currentDateTimeUtc().toString(Qt::ISODate)},
        {"platform", "native"},
        {"level", levelName(level)},
        {"logger", QString::fromUtf8(category)},
        {"message", message},
        {"server_name", QSysInfo::machineHostName()},
        {"release", QCoreApplication::applicationVersion()},
        {"extra", QJsonObject{{"function", QString::fromUtf8(context.function)}, {"line", context.line}}},
    };
    // The JSON is made here, not in the queued call, so nothing that waits refers to the caller's
    // context.
    post(this, [this, body = QJsonDocument(event).toJson(QJsonDocument::Compact)] { upload(body); });
}

void Raven::upload(const QByteArray &event)
{
    if (!m_network) {
        // Not made in the constructor, as inst() may run before the application object exists.
        m_network = new QNetworkAccessManager;
        qAddPostRoutine([] { delete inst().m_network; }); // it needs the application to end its thread
    }

    QString authentication = QStringLiteral("Sentry sentry_version=7, sentry_client=%1/%2, sentry_timestamp=%3, "
                                            "sentry_key=%4")
                                 .arg(QCoreApplication::applicationName(), QCoreApplication::applicationVersion(),
                                      QString::number(QDateTime::currentSecsSinceEpoch()), m_publicKey);
    if (!m_secretKey.isEmpty())
        authentication += QStringLiteral(", sentry_secret=") + m_secretKey;

    QNetworkRequest request(m_url);
    request.setHeader(QNetworkRequest::ContentTypeHeader, QStringLiteral("application/json"));
    request.setRawHeader("X-Sentry-Auth", authentication.toUtf8());
    request.setTransferTimeout(timeoutMs);
    QNetworkReply *reply = m_network->post(request, event);
    connect(reply, &QNetworkReply::finished, this, [this, reply] { uploadFinished(reply); });
}

void Raven::uploadFinished(QNetworkReply *reply)
{
    // This runs inside the reply's own signal, so the reply may not be deleted at once.
    reply->deleteLater();
    {
        const QMutexLocker lock(&m_mutex);
        --m_pending;
    }
    // Told once, and without the reply's own text, which names the address.
    const bool failed = reply->error() != QNetworkReply::NoError;
    // Two failures, a success and another failure give two warnings. They bear this file's
    // category, which send() turns away.
    if (failed && !m_failing) {
        const char *error = enumName(reply->error());
        qCWarning(RavenLogCat, "Events do not reach the event server: %s", error);
    }
    m_failing = failed;
}
