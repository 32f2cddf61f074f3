#pragma once

#include "tolmhttpreply.h"

#include <QHash>
#include <QTcpServer>

#include <functional>

/// Answers simple HTTP requests: one per connection, by path alone.
class TolmHttpServer : public QObject
{
    Q_OBJECT

public:
    using Handler = std::function<void(TolmHttpReply &&)>;

    explicit TolmHttpServer(QObject *parent = nullptr);
    TolmHttpServer(quint16 port, QObject *parent);

    /// Refused while the server listens.
    bool setPort(quint16 port);
    /// The port it listens on, which the system chose when 0 was set.
    quint16 port() const { return m_server.isListening() ? m_server.serverPort() : m_port; }
    bool startServer();
    /// Whether it still listens.
    bool stopServer();
    /// The methods only say what the handler is meant for; every known method reaches it.
    void addHandler(const QString &path, TolmHttpRequest::HttpMethods methods, Handler handler);

private slots:
    void onConnection();

private:
    void limitConnections();
    void receive(QTcpSocket *socket);
    void answer(QTcpSocket *socket);

    QTcpServer m_server;
    quint16 m_port = 0;
    QHash<QString, Handler> m_handlers;
};
