/*
 * Splits raw bytes into method, path and body, and ties the connection to the object's lifetime.
 * Moving a request passes on the duty to close, so that one object at a time ends the connection.
 */
#include "tolmhttprequest.h"

#include <QLoggingCategory>
#include <QMetaEnum>

#include <utility>

Q_LOGGING_CATEGORY(TOLMHTTPREQUESTLOG, "morvel.httpserver.request", QtInfoMsg)

TolmHttpRequest::TolmHttpRequest(QTcpSocket *socket)
    : m_socket(socket)
{
    parse(socket->readAll());
}

TolmHttpRequest::TolmHttpRequest(TolmHttpRequest &&other) noexcept
{
    *this = std::move(other);
}

TolmHttpRequest &TolmHttpRequest::operator=(TolmHttpRequest &&other) noexcept
{
    // After a move construction the source holds null and its destructor closes nothing. In an
    // assignment it takes over the target's former socket and closes that.
    std::swap(m_socket, other.m_socket);
    m_isValid = std::exchange(other.m_isValid, false);
    m_method = std::exchange(other.m_method, HttpMethods::Unknown);
    m_path = std::exchange(other.m_path, {});
    m_body = std::exchange(other.m_body, {});
    return *this;
}

TolmHttpRequest::~TolmHttpRequest()
{
    if (m_socket)
        m_socket->disconnectFromHost();
}

void TolmHttpRequest::parse(const QByteArray &data)
{
    const int methodEnd = data.indexOf(' ');
    const QByteArray method = data.left(methodEnd);
    const int value = QMetaEnum::fromType<HttpMethods>().keyToValue(method);
    // keyToValue() gives -1 for a name it does not know, and the text "Unknown" gives 0; both are
    // refused.
    if (value < 1) {
        qCWarning(TOLMHTTPREQUESTLOG, "Unknown method: %s", method.constData());
        return;
    }
    m_method = HttpMethods(value);
    // For "GET /x HTTP/1.1" the blanks are at 3 and 6, so the path is the 2 bytes from 4: "/x".
    const int pathEnd = data.indexOf(' ', methodEnd + 1);
    m_path = QString::fromUtf8(data.mid(methodEnd + 1, pathEnd < 0 ? -1 : pathEnd - methodEnd - 1));
    const int headEnd = data.indexOf("\r\n\r\n");
    if (headEnd >= 0)
        m_body = QString::fromUtf8(data.mid(headEnd + 4));
    m_isValid = true;
}
