/*
 * A small HTTP server on the local host that plays a terminal's service. onData() records a
 * request and then calls `m_answer`, which behave() or answerWith() has set beforehand.
 */
#include "httppeer.h"

#include "httprequest.h"

HttpPeer::HttpPeer()
{
    // No port is given, so the system picks a free one, which url() reports.
    if (!m_server.listen(QHostAddress::LocalHost))
        qFatal("Cannot listen: %s", qPrintable(m_server.errorString()));
    connect(&m_server, &QTcpServer::newConnection, this, [this] {
        // One signal may stand for several connections.
        while (QTcpSocket *socket = m_server.nextPendingConnection()) {
            connect(socket, &QTcpSocket::readyRead, this, [this, socket] { onData(socket); });
            connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
        }
    });
    HttpPeer::behave(Behaviour::Approves);
}

QString HttpPeer::url() const
{
    return QStringLiteral("http://127.0.0.1:%1").arg(m_server.serverPort());
}

void HttpPeer::behave(Behaviour behaviour)
{
    // Runs once the request is stored, so the last body is the one to answer. Silence leaves the
    // connection open.
    m_answer = [this, behaviour] {
        if (behaviour == Behaviour::HangsUp)
            m_socket->disconnectFromHost();
        else if (behaviour != Behaviour::StaysSilent)
            send(response(replyTo(m_bodies.last(), behaviour == Behaviour::Approves)));
    };
}

QByteArray HttpPeer::response(const QByteArray &body, const QByteArray &status)
{
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + QByteArray::number(body.size()) + "\r\n\r\n" + body;
}

void HttpPeer::answerWith(const QByteArray &response)
{
    m_answer = [this, response] {
        // Sent as it is, so the test can give a malformed response. disconnectFromHost() still
        // lets the written bytes out.
        m_socket->write(response);
        m_socket->disconnectFromHost();
    };
}

void HttpPeer::send(const QByteArray &bytes)
{
    if (!isConnected())
        return;
    m_socket->write(bytes);
    m_socket->flush();
}

void HttpPeer::onData(QTcpSocket *socket)
{
    const auto request = HttpRequest::takeFrom(*socket);
    if (!request)
        return;
    // Body and socket are stored before `m_answer` runs, because it reads them.
    m_bodies.append(request->body);
    m_lastHead = request->head;
    m_socket = socket;
    m_answer();
    emit requested();
}
