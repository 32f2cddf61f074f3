#include "backofficeserver.h"

#include "media.h"

#include <QJsonDocument>
#include <QLoggingCategory>
#include <QPointer>
#include <QTcpSocket>
#include <QTimer>
#include <QUuid>
#include <QWebSocket>

#include <utility>

Q_LOGGING_CATEGORY(BackOfficeLink, "backoffice.link")

static QString toText(QJsonObject message)
{
    message["jsonrpc"] = "2.0";
    return QString::fromUtf8(QJsonDocument(message).toJson(QJsonDocument::Compact));
}

BackOfficeServer::BackOfficeServer(QObject *parent)
    : QObject(parent)
    , m_webSocketServer(QStringLiteral("Back office"), QWebSocketServer::NonSecureMode)
{
    connect(&m_port, &QTcpServer::newConnection, this, [this] {
        while (QTcpSocket *socket = m_port.nextPendingConnection())
            connect(socket, &QTcpSocket::readyRead, this, [this, socket] { onHttpRequest(socket); });
    });
    connect(&m_webSocketServer, &QWebSocketServer::newConnection, this, [this] {
        while (QWebSocket *kiosk = m_webSocketServer.nextPendingConnection())
            onConnected(kiosk);
    });
}

bool BackOfficeServer::listen(const QHostAddress &address, quint16 port)
{
    return m_port.listen(address, port);
}

QUrl BackOfficeServer::url() const
{
    QUrl url;
    url.setScheme(QStringLiteral("ws"));
    url.setHost(m_port.serverAddress().toString());
    url.setPort(m_port.serverPort());
    return url;
}

void BackOfficeServer::onHttpRequest(QTcpSocket *socket)
{
    const QByteArray request = socket->peek(8192);
    if (!request.contains("\r\n\r\n"))
        return;
    disconnect(socket, nullptr, this, nullptr);
    if (!Media::isRequest(request)) {
        m_webSocketServer.handleConnection(socket);
        return;
    }
    connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
    socket->readAll();
    socket->write(Media::response(request));
    socket->disconnectFromHost();
}

void BackOfficeServer::onConnected(QWebSocket *kiosk)
{
    qCInfo(BackOfficeLink, "Kiosk %s connected", kiosk->request().rawHeader("Hostname").constData());
    m_kiosks[kiosk] = false;
    connect(kiosk, &QWebSocket::textMessageReceived, this, [this, kiosk](auto &text) { onMessage(kiosk, text); });
    connect(kiosk, &QWebSocket::disconnected, this, [this, kiosk] {
        qCInfo(BackOfficeLink, "Kiosk disconnected");
        m_kiosks.remove(kiosk);
        kiosk->deleteLater();
    });
}

void BackOfficeServer::onMessage(QWebSocket *kiosk, const QString &text)
{
    const QJsonObject message = QJsonDocument::fromJson(text.toUtf8()).object();
    const QString method = message["method"].toString();
    if (method.isEmpty())
        qCInfo(BackOfficeLink, "Kiosk answered %s", qUtf8Printable(text));
    else
        qCInfo(BackOfficeLink, "Kiosk called %s", qUtf8Printable(method));
    emit received(message);

    const Treatment treatment = m_treatments.value(method);
    if (method.isEmpty() || treatment.isIgnored)
        return;
    QJsonObject answer = answerOnce(message, treatment.refusal);
    if (treatment.losesLink) {
        m_treatments[method].losesLink = false;
        kiosk->abort();
    } else if (message.contains("id")) {
        answer["id"] = message["id"];
        const bool isQrPayment = method == "holdPayment" && message["params"]["paymentSystemKey"] == "SBP";
        const int delay = treatment.delay + (isQrPayment ? qrPaymentTime : 0);
        QTimer::singleShot(delay, this,
                           [this, kiosk = QPointer(kiosk), method, answer] { send(kiosk, method, answer); });
    }
}

QJsonObject BackOfficeServer::answerOnce(const QJsonObject &request, const QJsonObject &refusal)
{
    const QString id = request["id"].toString();
    if (const QJsonObject *answer = m_answered.object(id))
        return *answer;
    const QJsonObject answer
        = refusal.isEmpty() ? answers.answer(request["method"].toString(), request["params"].toObject()) : refusal;
    if (!id.isEmpty())
        m_answered.insert(id, new QJsonObject(answer));
    return answer;
}

void BackOfficeServer::send(QWebSocket *kiosk, const QString &method, const QJsonObject &answer)
{
    if (!m_kiosks.contains(kiosk)) // it left, and its socket is about to be deleted
        return;
    kiosk->sendTextMessage(toText(answer));
    if (method != "Authorize" || !answer.contains("result"))
        return;
    m_kiosks[kiosk] = true;
    for (const QString &call : std::exchange(m_waitingCalls, {}))
        kiosk->sendTextMessage(call);
}

void BackOfficeServer::call(const QString &method, const QJsonValue &params)
{
    QJsonObject message{{"method", method}, {"id", QUuid::createUuid().toString(QUuid::WithoutBraces)}};
    message.insert("params", params); // left out when undefined
    const QList<QWebSocket *> authorized = m_kiosks.keys(true);
    if (authorized.isEmpty())
        m_waitingCalls.append(toText(message));
    for (QWebSocket *kiosk : authorized)
        kiosk->sendTextMessage(toText(message));
}

void BackOfficeServer::dropLink()
{
    const QList<QWebSocket *> kiosks = m_kiosks.keys();
    for (QWebSocket *kiosk : kiosks)
        kiosk->abort();
}
