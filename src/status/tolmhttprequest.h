#pragma once

#include <QObject>
#include <QPointer>
#include <QTcpSocket>

/// One request and the connection it came on. It ends the connection when it is destroyed, once everything written to
/// it has been sent; the socket is the server's, which deletes it then.
class TolmHttpRequest
{
    Q_GADGET

public:
    enum class HttpMethods { Unknown = 0, GET = 1, POST = 2, PUT = 4, DELETE = 8 };
    Q_ENUM(HttpMethods)

    /// Parses what has arrived on the socket so far.
    explicit TolmHttpRequest(QTcpSocket *socket);
    TolmHttpRequest(TolmHttpRequest &&other) noexcept;
    TolmHttpRequest &operator=(TolmHttpRequest &&other) noexcept;
    ~TolmHttpRequest();

    bool isValid() const { return m_isValid; }
    QTcpSocket *socket() const { return m_socket; }
    HttpMethods method() const { return m_method; }
    QString path() const { return m_path; }
    QString body() const { return m_body; }

private:
    void parse(const QByteArray &data);

    bool m_isValid = false;
    QPointer<QTcpSocket> m_socket;
    HttpMethods m_method = HttpMethods::Unknown;
    QString m_path;
    QString m_body;
};
