#pragma once

#include "terminalpeer.h"

#include <QJsonObject>
#include <QPointer>
#include <QWebSocket>
#include <QWebSocketServer>

/// The plug-in of a Sabb terminal on a free port. A request is one text frame.
class SabbPeer : public QObject, public TerminalPeer
{
    Q_OBJECT

public:
    SabbPeer();

    QVariantMap settings() const override;
    void behave(Behaviour behaviour) override { m_behaviour = behaviour; }
    QByteArrayList requests() const override { return m_requests; }

    /// On the latest connection, if that is still there.
    void send(const QString &text);
    void sendEvent(const QString &event, QJsonObject members);
    void sendResult(const QJsonObject &result);
    void hangUp();

signals:
    void requested();

private:
    void onRequest(const QString &text);
    void answer(const QJsonObject &request);

    QWebSocketServer m_server{QString(), QWebSocketServer::NonSecureMode, this};
    QPointer<QWebSocket> m_socket;
    Behaviour m_behaviour = Behaviour::Approves;
    QByteArrayList m_requests;
};
