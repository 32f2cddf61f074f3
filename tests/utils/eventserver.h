/*
 * Runs a small HTTP server on the loopback address, driven by the event loop of the thread it
 * lives in, so uploads grow only while that loop runs. Data arriving on a connection leads to
 * read(), which takes a request, records it and then replies.
 */
#pragma once

#include "httprequest.h"

#include <QHostAddress>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTcpServer>
#include <QTcpSocket>

/// An event server that keeps what it was sent and answers every upload with the same status.
class EventServer : public QTcpServer
{
public:
    struct Upload {
        QByteArray request; ///< the first line
        QByteArray authentication;
        QJsonObject event;
    };

    explicit EventServer(const QByteArray &status = "200 OK")
        : m_status(status)
    {
        // No port is given, so the system picks a free one, which address() reads back.
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, this, [this] {
            QTcpSocket *socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, this, [this, socket] { read(socket); });
        });
    }

    QString address(const QString &keys) const
    {
        return QStringLiteral("http://%1@127.0.0.1:%2/events/42").arg(keys, QString::number(serverPort()));
    }

    QList<Upload> uploads;

private:
    void read(QTcpSocket *socket)
    {
        const auto request = HttpRequest::takeFrom(*socket);
        // Without a request nothing is recorded or answered; the next readyRead tries again.
        if (!request)
            return;
        uploads.append(
            {request->head.first(), request->field("X-Sentry-Auth"), QJsonDocument::fromJson(request->body).object()});
        // The length 2 is that of the body {}.
        socket->write("HTTP/1.1 " + m_status + "\r\nContent-Length: 2\r\n\r\n{}");
        socket->flush(); // the test may end now
    }

    QByteArray m_status;
};
