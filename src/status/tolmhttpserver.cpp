/*
 * Accepts connections, waits until a request's head is there or its time is up, and passes a reply
 * object to the handler for the path. A socket goes from onConnection() through receive() to
 * answer(), which runs once for it. The reply object then owns the duty to end the connection, and
 * the socket deletes itself when it is disconnected.
 */
#include "tolmhttpserver.h"

#include <QLoggingCategory>
#include <QTimer>

#include <utility>

Q_LOGGING_CATEGORY(TOLMHTTPSERVERLOG, "morvel.httpserver.server", QtInfoMsg)

static constexpr int requestTimeout = 1000;
// Limits both the socket's read buffer and what check() looks at.
static constexpr int maxRequestSize = 8192;
static constexpr int maxConnections = 64;

static void answerNotFound(TolmHttpReply &&reply)
{
    reply.reply("Unhandled method\n", QStringLiteral("text/plain"), 404);
}

TolmHttpServer::TolmHttpServer(QObject *parent)
    : TolmHttpServer(0, parent)
{
}

TolmHttpServer::TolmHttpServer(quint16 port, QObject *parent)
    : QObject(parent)
    , m_port(port)
{
    connect(&m_server, &QTcpServer::newConnection, this, &TolmHttpServer::onConnection);
}

bool TolmHttpServer::setPort(quint16 port)
{
    if (m_server.isListening()) {
        qCCritical(TOLMHTTPSERVERLOG, "Can't change port while server is active");
        return false;
    }
    m_port = port;
    return true;
}

bool TolmHttpServer::startServer()
{
    // False as well when it already listens.
    return !m_server.isListening() && m_server.listen(QHostAddress::Any, m_port);
}

bool TolmHttpServer::stopServer()
{
    m_server.close();
    return m_server.isListening();
}

void TolmHttpServer::addHandler(const QString &path, TolmHttpRequest::HttpMethods, Handler handler)
{
    m_handlers[path] = std::move(handler);
}

void TolmHttpServer::onConnection()
{
    // One signal may stand for several waiting connections, so the loop takes them until none is
    // left.
    while (QTcpSocket *socket = m_server.nextPendingConnection()) {
        limitConnections();
        receive(socket);
    }
}

/// Each connection takes a descriptor, which the devices and the order store need more. The oldest ones go, so that
/// those who hold them cannot keep others out.
void TolmHttpServer::limitConnections()
{
    QList<QTcpSocket *> open;
    // The server is the parent of its sockets, and children are listed in the order they were
    // added, so the oldest come first. The new socket is among them: with 65 open, one is aborted
    // and 64 stay.
    for (QTcpSocket *socket : m_server.findChildren<QTcpSocket *>()) {
        // A closed socket remains a child until deleteLater() takes effect, but must not count.
        if (socket->state() != QAbstractSocket::UnconnectedState)
            open.append(socket);
    }
    while (open.size() > maxConnections)
        open.takeFirst()->abort();
}

/// Waits for the end of the request's head. What a slow or endless client has sent when its time is up is taken as it
/// is.
void TolmHttpServer::receive(QTcpSocket *socket)
{
    socket->setReadBufferSize(maxRequestSize);
    // As a child of the socket the timer goes with it, so it cannot fire for a deleted socket.
    auto *timer = new QTimer(socket);
    timer->setSingleShot(true);
    connect(timer, &QTimer::timeout, this, [this, socket] { answer(socket); });
    connect(socket, &QTcpSocket::disconnected, socket, &QTcpSocket::deleteLater);
    const auto check = [this, socket] {
        // Only peeks, because TolmHttpRequest reads the bytes itself later.
        const QByteArray data = socket->peek(maxRequestSize);
        if (data.contains("\r\n\r\n") || data.contains("\n\n"))
            answer(socket);
    };
    connect(socket, &QTcpSocket::readyRead, this, check);
    timer->start(requestTimeout);
    // Data may have come before readyRead was connected, and no further signal need follow.
    check();
}

void TolmHttpServer::answer(QTcpSocket *socket)
{
    // Later data must not cause a second answer. The connection to deleteLater() stays, since its
    // receiver is the socket and not this object. The timer is a sender of its own and has to be
    // stopped separately.
    disconnect(socket, nullptr, this, nullptr);
    socket->findChild<QTimer *>()->stop();

    TolmHttpRequest request(socket);
    // Returning is enough to hang up, because the destructor of the request disconnects the
    // socket.
    if (!request.isValid()) {
        qCWarning(TOLMHTTPSERVERLOG, "Got invalid request");
        return;
    }
    // An unknown path yields an empty function, which the next test catches.
    Handler handler = m_handlers.value(request.path());
    if (!handler) {
        qCWarning(TOLMHTTPSERVERLOG, "Got request with unhandled route: %s", qUtf8Printable(request.path()));
        handler = answerNotFound;
    }
    handler(TolmHttpReply(std::move(request)));
}
