#pragma once

#include "vesklogger.h"

#include <QPointer>
#include <QUrl>

class QNetworkAccessManager;
class QNetworkReply;

/// Sends log lines as events to a Sentry server. It takes them from any thread, also before the application object
/// exists, and uploads them from the event loop of the main thread.
class Raven : public QObject
{
    Q_OBJECT

public:
    /// Created by the first call, which belongs into the main thread; never deleted.
    static Raven &inst();

    /// The address is "<scheme>://<public key>[:<secret key>]@<host>[:<port>][/<path>]/<project>". The client stays off
    /// and gives false when a part is missing.
    bool init(const QString &dsn);

    void send(VeskLogger::LogLevel level, const QString &message, const QMessageLogContext &context);

private:
    Raven() = default;

    void upload(const QByteArray &event);
    void uploadFinished(QNetworkReply *reply);

    QUrl m_url; // empty: off
    QString m_publicKey;
    QString m_secretKey;
    QPointer<QNetworkAccessManager> m_network;
    bool m_failing = false;

    QMutex m_mutex;
    int m_pending = 0; // events that wait or are under way
};
