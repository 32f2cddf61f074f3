#pragma once

#include "methodanswers.h"

#include <QCache>
#include <QMap>
#include <QTcpServer>
#include <QUrl>
#include <QWebSocketServer>

/// The back office's end of the link. Kiosks find the WebSocket and the pictures at the same port.
class BackOfficeServer : public QObject
{
    Q_OBJECT

public:
    /// What becomes of the requests of a method.
    struct Treatment {
        int delay = 0; ///< milliseconds before the answer
        bool isIgnored = false;
        bool losesLink = false; ///< the next request is carried out, but the link is lost before its answer
        QJsonObject refusal = {}; ///< unless empty, it is the answer, and nothing is carried out
    };

    explicit BackOfficeServer(QObject *parent = nullptr);

    /// Port 0 takes a free one.
    bool listen(const QHostAddress &address, quint16 port = 0);
    /// Nobody can connect until it listens again.
    void close() { m_port.close(); }
    QUrl url() const;

    void treat(const QString &method, const Treatment &treatment) { m_treatments[method] = treatment; }
    /// Calls the kiosk, as soon as one is authorised.
    void call(const QString &method, const QJsonValue &params = QJsonValue::Undefined);
    void dropLink();

    MethodAnswers answers;
    int qrPaymentTime = 0; ///< milliseconds that a guest needs to scan the code and to confirm at the bank

signals:
    void received(const QJsonObject &message);

private:
    void onHttpRequest(QTcpSocket *socket);
    void onConnected(QWebSocket *kiosk);
    void onMessage(QWebSocket *kiosk, const QString &text);
    QJsonObject answerOnce(const QJsonObject &request, const QJsonObject &refusal);
    void send(QWebSocket *kiosk, const QString &method, const QJsonObject &answer);

    QHash<QString, Treatment> m_treatments;
    /// By the id of the request: a kiosk repeats what was not answered in time.
    QCache<QString, QJsonObject> m_answered{1000};
    QMap<QWebSocket *, bool> m_kiosks; ///< each with whether it is authorised
    QStringList m_waitingCalls;
    // The sockets report their end while they are destroyed, so they go first.
    QTcpServer m_port;
    QWebSocketServer m_webSocketServer;
};
