#include "harmfulrequests.h"

#include "corelog.h"
#include "diemaschine.h"
#include "iikoconnector.h"

using namespace std::chrono_literals;

/// In lost links. A weak network may end one or two just when a request is on its way.
static constexpr int patience = 3;
/// From five minutes to almost three hours. Somebody may have mended the back office by then.
static constexpr int mostDoublings = 5;

HarmfulRequests::HarmfulRequests(IikoConnector *link, const DieMaschine *machine, QObject *parent)
    : QObject(parent)
    , m_link(link)
    , m_machine(machine)
{
    connect(link, &IikoConnector::connectionLost, this, &HarmfulRequests::onConnectionLost);
    m_timer.setObjectName(QStringLiteral("harmfulRequestsTimer"));
    connect(&m_timer, &QTimer::timeout, this, &HarmfulRequests::onTimeout);
    m_timer.start(5min);
}

void HarmfulRequests::onConnectionLost()
{
    if (m_link->connectionState() != ConnectionState::Authorized) // nothing was repeated yet
        return;

    QMap<QString, Request> requests;
    QStringList harmful;
    for (const QString &id : m_link->lastingRequests()) {
        Request &request = requests[id] = m_requests.value(id);
        if (request.pause > 0 || ++request.lostLinks < patience)
            continue;
        request.pause = 1 << qMin(request.lostLinks - patience, mostDoublings);
        harmful.append(id);
    }
    m_requests = requests;

    for (const QString &id : std::as_const(harmful)) {
        qCWarning(CORE, "The link is lost whenever request %s is on its way", qUtf8Printable(id));
        m_link->putOff(id);
        emit putOff(id);
    }
}

void HarmfulRequests::onTimeout()
{
    if (!m_machine->isActive("IDLE"))
        return;
    for (const QString &id : m_requests.keys()) {
        Request &request = m_requests[id];
        if (request.pause > 0 && --request.pause == 0)
            return m_link->repeat(id); // alone: the link would be lost with the others on their way, too
    }
}
