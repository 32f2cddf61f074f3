#pragma once

#include <QJsonObject>
#include <QMap>
#include <QNetworkRequest>
#include <QPointer>
#include <QStringList>
#include <QUrl>
#include <QWebSocketServer>

/// The other side of the link, as a test scripts it. It answers each method that stands in `answers`.
class BackOfficePeer : public QObject
{
    Q_OBJECT

public:
    static const QString terminalId;

    BackOfficePeer();

    QUrl url() const { return m_server.serverUrl(); }
    /// The methods that arrived, in their order.
    QStringList methods() const;
    /// The messages of a method, letter by letter.
    QStringList messages(const QString &method) const;
    QJsonObject last(const QString &method) const;

    void send(const QString &message);
    void send(const QJsonObject &message);
    void call(const QString &method, const QJsonValue &params = QJsonValue::Undefined);
    void dropLink();

    QMap<QString, QJsonValue> answers;
    /// The method at which the link drops, once.
    QString dropAt;
    QStringList received;
    QNetworkRequest opening;

signals:
    void messageReceived(const QJsonObject &message);

private:
    void onMessage(const QString &text);

    QWebSocketServer m_server;
    QPointer<QWebSocket> m_socket;
};
