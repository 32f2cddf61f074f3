/*
 * Kills the kiosk either after a random time or just behind an event that the bank, the back
 * office or the registrar reports. aim arms the timer or sets m_event; the timer or onEvent then
 * leads to strike, which disarms both, so later events do nothing until the next aim.
 */
#include "killer.h"

#include "restaurant.h"

#include <QRandomGenerator>
#include <QThread>

#include <csignal>

static const int longestVisit = 2500;
static const int longestAim = 20000; // microseconds

Killer::Killer(Restaurant &restaurant)
    : m_restaurant(restaurant)
{
    m_timer.setSingleShot(true);
    connect(&m_timer, &QTimer::timeout, this, &Killer::strike);
    connect(&restaurant.bank, &Bank::cardRequested, this, [this] { onEvent("the request for the card"); });
    connect(&restaurant.bank, &Bank::charged, this, [this] { onEvent("the bank's approval"); });
    connect(&restaurant.backOffice, &BackOfficeServer::received, this,
            [this](const QJsonObject &message) { onEvent(message["method"].toString()); });
    // The hook only listens: it returns None whatever the request, so the registrar gets no fault
    // from here.
    restaurant.registrar.fault = [this](const QString &request) {
        if (request.startsWith("42 "))
            onEvent("a line of the receipt");
        return PiritRegistrar::Fault::None;
    };
}

QString Killer::aim(QRandomGenerator &random, bool paysByCard)
{
    if (random.bounded(3) == 0) {
        m_timer.start(random.bounded(longestVisit));
        return QStringLiteral("at any time");
    }
    QStringList events{"finalize", "a line of the receipt"};
    // The approval stands twice among the six events of a card payment, so it is drawn in one of
    // three aimed kills.
    events += paysByCard
        ? QStringList{"the request for the card", "the bank's approval", "the bank's approval", "addPayment"}
        : QStringList{"holdPayment"};
    m_event = events[random.bounded(events.size())];
    m_microseconds = random.bounded(longestAim);
    return "just after " + m_event;
}

void Killer::strike()
{
    m_event.clear();
    m_timer.stop();
    // An id of 0 must not get through, since kill would then hit the whole process group of this
    // test.
    if (const qint64 process = m_restaurant.kiosk.processId())
        kill(pid_t(process), SIGKILL);
}

void Killer::onEvent(const QString &event)
{
    if (m_event.isEmpty() || event != m_event)
        return;
    // Sleeping allows steps of a microsecond, where a QTimer counts in milliseconds.
    QThread::usleep(m_microseconds);
    strike();
}
