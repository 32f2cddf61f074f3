#pragma once

#include "terminalpeer.h"

#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>

#include <functional>

/// A terminal's HTTP service on a free port. A request is the body of one POST.
class HttpPeer : public QObject, public TerminalPeer
{
    Q_OBJECT

public:
    HttpPeer();

    QString url() const;
    void behave(Behaviour behaviour) override;
    QByteArrayList requests() const override { return m_bodies; }
    /// The lines before the body of the latest request.
    QByteArrayList lastHead() const { return m_lastHead; }

    static QByteArray response(const QByteArray &body, const QByteArray &status = "200 OK");
    /// Answers every request with these bytes from now on, and then hangs up.
    void answerWith(const QByteArray &response);
    /// To the latest request, if its connection is still there.
    void send(const QByteArray &bytes);
    bool isConnected() const { return m_socket && m_socket->state() == QAbstractSocket::ConnectedState; }

signals:
    void requested();

protected:
    virtual QByteArray replyTo(const QByteArray &request, bool approves) const = 0;

private:
    void onData(QTcpSocket *socket);

    QTcpServer m_server;
    QPointer<QTcpSocket> m_socket;
    std::function<void()> m_answer;
    QByteArrayList m_bodies;
    QByteArrayList m_lastHead;
};
