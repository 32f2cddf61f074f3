/*
 * Answers "/" with a JSON report on the kiosk and a status code that sums it up. httpServerInit()
 * keeps the fixed payload, registers the handler and starts to listen. Each request then makes
 * answer() ask the machine anew, so the report is as fresh as the request.
 */
#include "httpserver.h"

#include "diemaschine.h"

#include <QJsonDocument>
#include <QLoggingCategory>

Q_LOGGING_CATEGORY(HttpServerLogCat, "zet.httpserver")

static unsigned int httpStatus(const QStringList &states, bool irreversible)
{
    // The first match decides. DISABLED together with MAINTENANCE gives 423 while the machine is
    // not irreversible, but 501 once it is.
    const bool disabled = states.contains(QLatin1String("DISABLED"));
    if (disabled && !irreversible)
        return 423;
    // A chart that has not started sells nothing: a kiosk that crashes at every start must not look well in between.
    if (states.isEmpty() || states.contains(QLatin1String("MAINTENANCE"))
        || states.contains(QLatin1String("CHECKS_DELAY")))
        return 501;
    // DISABLED gets this far only when it is irreversible.
    return disabled ? 503 : 200;
}

void HttpServer::httpServerInit(DieMaschine *machine, quint16 port, const QString &, const QVariantMap &payload)
{
    m_payload = QJsonObject::fromVariantMap(payload);
    m_server.setPort(port);
    // The lambda holds the bare machine pointer, so the machine must live as long as requests can
    // arrive.
    m_server.addHandler(QStringLiteral("/"), TolmHttpRequest::HttpMethods::GET,
                        [this, machine](TolmHttpReply &&reply) { answer(*machine, std::move(reply)); });
    m_isStarted = m_server.startServer();
    if (m_isStarted)
        qCInfo(HttpServerLogCat, "Running on port %d", m_server.port());
    else
        qCCritical(HttpServerLogCat, "Server failed to listen on a port.");
}

QJsonObject HttpServer::mapToJSON(const QMap<QString, bool> &map)
{
    QJsonObject object;
    for (auto entry = map.cbegin(); entry != map.cend(); ++entry)
        object.insert(entry.key(), entry.value());
    return object;
}

void HttpServer::answer(const DieMaschine &machine, TolmHttpReply &&reply) const
{
    const QStringList states = machine.activeStateNames(true);
    // Works on a copy, so m_payload stays as it was given. Since insert() replaces, an added value
    // wins over a fixed one with the same key, and the four entries below win over both.
    QJsonObject document = m_payload;
    for (auto payload = m_addedPayloads.cbegin(); payload != m_addedPayloads.cend(); ++payload)
        document.insert(payload.key(), QJsonValue::fromVariant(payload.value()));
    document.insert(QStringLiteral("Current state"), states.join(QStringLiteral(", ")));
    document.insert(QStringLiteral("Maintenance"), mapToJSON(machine.parseMaintenanceProcessing()));
    document.insert(QStringLiteral("Hardware Status"), mapToJSON(machine.getHardwareStatus()));
    document.insert(QStringLiteral("Pending Updates"), mapToJSON(machine.getPendingUpdates()));
    reply.reply(QJsonDocument(document).toJson(), QStringLiteral("application/json"),
                httpStatus(states, machine.model()->irreversible()));
}
