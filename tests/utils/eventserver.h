#pragma once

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
        const QByteArray text = socket->peek(socket->bytesAvailable());
        const int end = text.indexOf("\r\n\r\n");
        const QByteArray head = text.left(end + 2);
        const int size = end < 0 ? 0 : field(head, "Content-Length").toInt();
        if (end < 0 || text.size() < end + 4 + size)
            return;
        socket->skip(end + 4 + size);
        uploads.append({head.left(head.indexOf("\r\n")), field(head, "X-Sentry-Auth"),
                        QJsonDocument::fromJson(text.mid(end + 4, size)).object()});
        socket->write("HTTP/1.1 " + m_status + "\r\nContent-Length: 2\r\n\r\n{}");
        socket->flush(); // the test may end now
    }

    static QByteArray field(const QByteArray &head, const QByteArray &name)
    {
        const int begin = head.indexOf("\r\n" + name + ": ") + name.size() + 4;
        return head.mid(begin, head.indexOf("\r\n", begin) - begin);
    }

    QByteArray m_status;
};
