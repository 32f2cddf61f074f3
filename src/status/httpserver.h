#pragma once

#include "tolmhttpserver.h"

#include <QHash>
#include <QJsonObject>
#include <QMap>
#include <QVariantMap>

class DieMaschine;

/// Tells the restaurant's monitoring how the kiosk is, as a JSON document under the path "/".
class HttpServer : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    /// Listens on every local address, whatever the `ip`. The `payload` stays the same as long as the kiosk runs.
    void httpServerInit(DieMaschine *machine, quint16 port, const QString &ip, const QVariantMap &payload);
    /// Adds a value that may change, or replaces it.
    void addPayload(const QString &key, const QVariant &value) { m_addedPayloads.insert(key, value); }

    bool isStarted() const { return m_isStarted; }
    quint16 port() const { return m_server.port(); }

    static QJsonObject mapToJSON(const QMap<QString, bool> &map);

private:
    void answer(const DieMaschine &machine, TolmHttpReply &&reply) const;

    TolmHttpServer m_server;
    QJsonObject m_payload;
    QHash<QString, QVariant> m_addedPayloads;
    bool m_isStarted = false;
};
