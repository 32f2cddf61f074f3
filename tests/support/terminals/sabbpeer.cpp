/*
 * Plays a plug-in that speaks JSON over a WebSocket. Each text frame is recorded, then answered
 * with one or more events on the latest connection, after a check of the request's members.
 * Connection and status requests get the same answer from an approving and a declining peer; the
 * difference shows in the result of a transaction.
 */
#include "sabbpeer.h"

#include <QJsonDocument>

#include <algorithm>

SabbPeer::SabbPeer()
{
    connect(&m_server, &QWebSocketServer::newConnection, this, [this] {
        // A newer connection takes over: from then on answers go there, even those to a request
        // from an older socket.
        m_socket = m_server.nextPendingConnection();
        m_socket->setParent(this);
        connect(m_socket, &QWebSocket::textMessageReceived, this, &SabbPeer::onRequest);
    });
    if (!m_server.listen(QHostAddress::LocalHost))
        qFatal("SabbPeer: No port: %s", qUtf8Printable(m_server.errorString()));
}

QVariantMap SabbPeer::settings() const
{
    return {
        {"type", "Sabb"},
        {"port", "/dev/ttyUSB0"},
        {"webport", QStringLiteral("ws://127.0.0.1:%1/messages").arg(m_server.serverPort())},
    };
}

void SabbPeer::send(const QString &text)
{
    if (m_socket)
        m_socket->sendTextMessage(text);
}

void SabbPeer::sendEvent(const QString &event, QJsonObject members)
{
    members["Event"] = event;
    send(QJsonDocument(members).toJson());
}

// The result travels as JSON text inside a string member, so the receiver parses twice: first the
// event, then JsonResult.
void SabbPeer::sendResult(const QJsonObject &result)
{
    sendEvent("OnDataReceive", {{"JsonResult", QString(QJsonDocument(result).toJson())}});
}

void SabbPeer::hangUp()
{
    if (m_socket)
        m_socket->close();
}

void SabbPeer::onRequest(const QString &text)
{
    m_requests.append(text.toUtf8());
    if (m_behaviour == Behaviour::HangsUp)
        hangUp();
    else if (m_behaviour != Behaviour::StaysSilent)
        answer(QJsonDocument::fromJson(text.toUtf8()).object());
    emit requested();
}

static bool isSound(const QJsonObject &request)
{
    // QJsonObject::keys() is sorted, so the names must stand in alphabetical order here; a missing
    // or additional one makes the request wrong.
    static const QMap<QString, QString> members{
        {"CONNECT", "BraudRate ComName ConnectionMode DataBits Event Operation Parity"},
        {"DISCONNECT", "Event Operation"},
        {"CHECK_STATUS", "Event Operation"},
        {"PURCHASE", "Amount AppId ECRNumber Event Operation PrintSettings"},
        {"REFUND", "Amount AppId ECRNumber Event Operation PrintSettings RRNNumber TransactionDate"},
        {"REVERSAL", "AppId ECRNumber Event Operation"},
        {"RECONCILIATION", "Event Operation PrintSettings"},
    };
    // The text is empty for a value of another type, so an amount sent as a number fails as well.
    const auto isFilled = [](const QJsonValue &value) { return !value.toString().isEmpty(); };
    return request.keys().join(' ') == members.value(request["Operation"].toString())
        && std::all_of(request.begin(), request.end(), isFilled);
}

void SabbPeer::answer(const QJsonObject &request)
{
    const QString operation = request["Operation"].toString();
    if (!isSound(request))
        return sendEvent("OnError", {{"Message", "Wrong request"}, {"Reason", operation}});
    if (operation == "CONNECT")
        return sendEvent("OnConnect", {{"Message", request["ComName"]}, {"IsConnected", "True"}});
    if (operation == "DISCONNECT")
        return sendEvent("OnDisConnect", {});
    if (operation == "CHECK_STATUS")
        return sendEvent("OnTerminalStatus", {{"TerminalStatus", "AVAILABLE"}});

    // The approving code depends on the operation: a REVERSAL gets 400, a PURCHASE or REFUND 000.
    // A decline is 116 for all of them.
    const char *approval = operation == "RECONCILIATION" ? "500" : operation == "REVERSAL" ? "400" : "000";
    sendEvent("OnWrite", {});
    sendEvent("OnTerminalAction", {{"TerminalAction", "CONNECTING"}});
    sendResult({
        {"TransactionResponse", m_behaviour == Behaviour::Approves ? approval : "116"},
        {"TransactionResponseEnglish", "said by the bank"},
        {"HtmlReceiptForRetailer", "<p>retailer</p>"},
        {"HtmlReceiptForCustomer", "<p>customer</p>"},
        {"RetrievalReferenceNumber", QString(rrn())},
        {"TransactionDateTime", "260305140709"},
    });
}
