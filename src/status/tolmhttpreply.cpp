/*
 * Writes the status line, the headers and the body to the connection that the request holds.
 */
#include "tolmhttpreply.h"

#include <QLoggingCategory>

#include <utility>

Q_LOGGING_CATEGORY(TOLMHTTPREPLYLOG, "morvel.httpserver.reply", QtInfoMsg)

TolmHttpReply::TolmHttpReply(TolmHttpRequest &&request)
    : m_request(std::move(request))
{
}

void TolmHttpReply::addHeader(const QString &name, const QString &value)
{
    m_headers.append({name, value});
}

void TolmHttpReply::reply(const QByteArray &body, const QString &contentType, unsigned int status)
{
    // Null once the socket has been deleted, because the request keeps it in a QPointer.
    QTcpSocket *socket = m_request.socket();
    if (!socket) {
        qCDebug(TOLMHTTPREPLYLOG, "The client has gone");
        return;
    }
    addHeader(QStringLiteral("Connection"), QStringLiteral("Close"));
    addHeader(QStringLiteral("Content-Type"), contentType);
    // The size counts bytes, as the header needs; "é" in UTF-8 adds 2.
    addHeader(QStringLiteral("Content-Length"), QString::number(body.size()));

    // The blank after the number stays although no reason phrase follows it.
    QString head = QStringLiteral("HTTP/1.1 %1 \r\n").arg(status);
    for (const auto &[name, value] : std::as_const(m_headers))
        head += QStringLiteral("%1: %2\r\n").arg(name, value);
    socket->write(head.toUtf8() + "\r\n" + body);
    socket->flush();
}
