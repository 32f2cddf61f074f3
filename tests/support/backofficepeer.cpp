/*
 * Plays the server end of a WebSocket link that carries JSON-RPC. Each text that arrives is
 * recorded first. If its method is dropAt, the link is cut; otherwise it is answered when answers
 * has its method, and then announced by a signal. A test sets answers and dropAt before the
 * message comes and reads received afterwards.
 */
#include "backofficepeer.h"

#include <QJsonDocument>
#include <QWebSocket>

const QString BackOfficePeer::terminalId = QStringLiteral("8c1a52c8-6f0b-4b53-9d0e-2f1f4c1e7a11");

static QJsonObject parse(const QString &text)
{
    return QJsonDocument::fromJson(text.toUtf8()).object();
}

BackOfficePeer::BackOfficePeer()
    : m_server(QStringLiteral("back office"), QWebSocketServer::NonSecureMode)
{
    answers = {{"GenerateTempCode", "4711"},
               {"Register", terminalId},
               {"Authorize",
                QJsonObject{{"LoyaltyProvider", "IikoCard"},
                            {"Major", 9},
                            {"Minor", 2},
                            {"Patch", 7},
                            {"Revision", 1},
                            {"SessionState", true},
                            {"WorkingMode", 0}}}};
    // No port is given, so the system picks a free one and url() tells which.
    m_server.listen(QHostAddress::LocalHost);
    connect(&m_server, &QWebSocketServer::newConnection, this, [this] {
        m_socket = m_server.nextPendingConnection();
        m_socket->setParent(this);
        opening = m_socket->request();
        connect(m_socket, &QWebSocket::textMessageReceived, this, &BackOfficePeer::onMessage);
        // m_socket is a QPointer and turns null with this deletion, after which send() and
        // dropLink() do nothing.
        connect(m_socket, &QWebSocket::disconnected, m_socket, &QObject::deleteLater);
    });
}

QStringList BackOfficePeer::methods() const
{
    QStringList names;
    for (const QString &text : received)
        names.append(parse(text)["method"].toString());
    return names;
}

QStringList BackOfficePeer::messages(const QString &method) const
{
    QStringList texts;
    for (const QString &text : received) {
        if (parse(text)["method"].toString() == method)
            texts.append(text);
    }
    return texts;
}

QJsonObject BackOfficePeer::last(const QString &method) const
{
    // Without such a message the index is -1, value() gives an empty text and the result is an
    // empty object.
    return parse(messages(method).value(messages(method).size() - 1));
}

void BackOfficePeer::send(const QString &message)
{
    if (m_socket)
        m_socket->sendTextMessage(message);
}

void BackOfficePeer::send(const QJsonObject &message)
{
    send(QString::fromUtf8(QJsonDocument(message).toJson(QJsonDocument::Compact)));
}

void BackOfficePeer::call(const QString &method, const QJsonValue &params)
{
    QJsonObject message{{"jsonrpc", "2.0"}, {"id", 5}, {"method", method}};
    // Undefined leaves the key out, while a null would be sent as null.
    if (!params.isUndefined())
        message.insert("params", params);
    send(message);
}

void BackOfficePeer::dropLink()
{
    if (m_socket)
        m_socket->abort();
}

void BackOfficePeer::onMessage(const QString &text)
{
    received.append(text);
    const QJsonObject message = parse(text);
    const QString method = message["method"].toString();
    if (!method.isEmpty() && method == dropAt) {
        // Cleared first, so that the same method passes after a reconnect. The message stays in
        // received but gets no answer and no signal.
        dropAt.clear();
        dropLink();
        return;
    }
    if (answers.contains(method))
        send(QJsonObject{{"jsonrpc", "2.0"}, {"id", message["id"]}, {"result", answers[method]}});
    emit messageReceived(message);
}
