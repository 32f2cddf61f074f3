/*
 * Runs a long day of random visits against one kiosk and compares what the process uses at the end
 * with what it used when young. `run` sets the order of the phases, and `m_visit`, which `serve`
 * raises, paces them. Between visits the surroundings are disturbed. A failure is written to the
 * report and the kiosk restarted, so the day goes on, and `conclude` turns the report and the
 * books into the exit code.
 */
#include "workday.h"

#include "confidential.h"
#include "logcheck.h"

#include <QRegularExpression>

#include <csignal>

static const int roundsPerReading = 2; // through all themes, so that no burst of load meets all visits of one
static const int visitsPerRound = 5; // in each theme, after one that is not measured

WorkDay::WorkDay(int visits, quint32 seed, const QString &folder)
    : m_visits(visits)
    , m_folder(folder)
    , m_random(seed)
{
}

// With 1000 visits and two themes, a reading takes 2 * 2 * (5 + 1) = 24 visits. The day then
// serves up to 100, reads up to 124, kills up to 500, restarts, serves up to 600, reads up to 624,
// serves up to 976 and ends with the last readings at 1000.
int WorkDay::run()
{
    m_time.start();
    restart();
    serveUntil(m_visits / 10, false);
    const Readings first = takeReadings();
    serveUntil(m_visits / 2, true);
    restart();
    serveUntil(m_visit + m_visits / 10, false);
    const Readings ownFirst = takeReadings();
    serveUntil(m_visits - roundsPerReading * routes().size() * (visitsPerRound + 1), false);
    return conclude(first, ownFirst, takeReadings());
}

void WorkDay::serveUntil(int visit, bool withKills)
{
    // At least 1, as a day of fewer than 80 visits would otherwise divide by zero below.
    const int visitsPerTheme = qMax(1, m_visits / 80); // each theme comes twice in a tenth of the day
    while (m_visit < visit) {
        if (m_visit % visitsPerTheme == 0)
            changeTheme((m_theme + 1) % routes().size());
        disturb();
        const Wish wish = Wish::random(route(), m_random);
        // The draw comes before `withKills`, so it is made in both cases and the random sequence
        // does not depend on the phase.
        serve(wish, m_random.bounded(13) == 0 && withKills);
        if (m_random.bounded(25) == 0)
            refund();
    }
}

void WorkDay::serve(const Wish &wish, bool isKilled)
{
    ++m_visit;
    const QString kill = isKilled ? m_killer.aim(m_random, wish.ending == Wish::PaysByCard) : QString();
    const bool isServed = Visit(m_restaurant, route()).make(wish);
    // A planned kill excuses a failed visit only if the process is really gone. A guest who is
    // stuck at a living kiosk counts as a failure even then.
    if (!isServed && (!isKilled || m_restaurant.kiosk.processId() != 0))
        recover("a guest who " + wish.describe().join(", "));
    if (isKilled) {
        m_report.count("kills " + kill);
        restart();
    }
    // Booked after the restart, so that a killed visit is closed with the new process already
    // idle.
    m_books.closeVisit(m_visit, kill);

    m_report.count("visits in " + route().layout);
    for (const QString &feature : wish.describe())
        m_report.count("guest " + feature);
    if (m_visit % 25 == 0) {
        const Usage usage = Usage::of(m_restaurant.kiosk.processId());
        m_report.say(QString::asprintf("visit %4d after %4lld s: %-6s %4.0f MiB, %2.0f files", m_visit,
                                       m_time.elapsed() / 1000, qPrintable(route().layout), usage.memory, usage.files));
    }
}

void WorkDay::refund()
{
    const QString session = m_books.refundable();
    if (session.isEmpty())
        return;
    m_report.count("refunds");
    // Announced before the staff act, so that the books know of the refund when it arrives.
    m_books.expectRefund(session);
    if (!Visit(m_restaurant, route()).refund(session))
        recover("a refund");
    m_books.closeVisit(m_visit, {});
}

void WorkDay::disturb()
{
    // Of 1000 lots, 25 change the menu, 50 the stop list, 5 the shift, 4 drop the link now and 6
    // drop it at a later call. The other 910 do nothing.
    const int lot = m_random.bounded(1000);
    if (lot < 25) {
        m_report.count("changes of the menu");
        const int menus = m_restaurant.calls("GetDirectory");
        m_restaurant.raisePrices(m_random.bounded(20));
        if (!m_restaurant.awaitCall("GetDirectory", menus) || !m_restaurant.awaitState("IDLE"))
            recover("a new menu");
    } else if (lot < 75) {
        m_report.count("changes of the stop list");
        m_areFriesSold = !m_areFriesSold;
        m_restaurant.tell(QStringLiteral("RemainingAmountsChanged fries %1").arg(m_areFriesSold ? "yes" : "no"));
    } else if (lot < 80) {
        m_report.count("changes of the shift");
        changeShift();
    } else if (lot < 84) {
        m_report.count("links lost between guests");
        if (!m_restaurant.comesBackAfter("drop", "Authorize"))
            recover("a lost link");
    } else if (lot < 90) {
        // The lots 84 to 89 give each method twice: 84 % 3 is 0, 85 % 3 is 1, and so on.
        const QString method = QStringList{"addPayment", "holdPayment", "finalize"}[lot % 3];
        m_report.count("links lost at " + method);
        m_restaurant.tell("drop " + method);
    }
}

void WorkDay::changeTheme(int index)
{
    m_report.count("changes of the theme");
    // Set first, because `route()` below must already be that of the new theme.
    m_theme = index;
    if (!m_restaurant.comesBackAfter("ThemeChanged " + route().layout, "GetTheme"))
        recover("a new theme");
}

void WorkDay::changeShift()
{
    const auto reaches = [this](PiritRegistrar::Shift shift) {
        return m_restaurant.guest.waits("the registrar's shift", [&] { return m_restaurant.registrar.shift == shift; });
    };
    m_restaurant.tell("CafeSessionChanged closing");
    // Kept for later, so that the shift is told to open again even if it has not closed.
    const bool hasClosed = reaches(PiritRegistrar::Shift::Closed);
    m_restaurant.tell("CafeSessionChanged opening");
    if (!hasClosed || !reaches(PiritRegistrar::Shift::Open) || !m_restaurant.awaitState("IDLE"))
        recover("a new shift");
}

/// The same work costs a third more processor time when other programs load the machine. So each visit is followed by
/// the same one to a second kiosk, which has only just been started.
Readings WorkDay::takeReadings()
{
    Restaurant yardstick(m_folder + "/yardstick");
    yardstick.kiosk.start();
    const auto serveYardstick = [&] {
        if (!Visit(yardstick, route()).make({}))
            m_report.fail("the second kiosk: " + yardstick.guest.failure());
    };

    QMap<QString, QVector<Reading>> visits;
    // Each theme gets two turns of five measured visits, so ten readings go into its median.
    for (int turn = 0; turn < roundsPerReading * routes().size(); ++turn) {
        changeTheme(turn % routes().size());
        if (!yardstick.awaitState("IDLE") || !yardstick.comesBackAfter("ThemeChanged " + route().layout, "GetTheme"))
            m_report.fail("the second kiosk: " + yardstick.guest.failure());
        // Both kiosks serve one unmeasured guest after the change of theme, so that its cost stays
        // out of the readings.
        serve({});
        serveYardstick();
        for (int i = 0; i < visitsPerRound; ++i) {
            Reading visit = Reading::take(m_restaurant.kiosk.processId(), [this] { serve({}); });
            const Reading fresh = Reading::take(yardstick.kiosk.processId(), serveYardstick);
            // In percent of the fresh kiosk's time: 30 against 20 gives 150.
            visit.relativeTime = 100 * visit.processorTime / fresh.processorTime;
            visits[route().layout].append(visit);
        }
    }
    yardstick.kiosk.stop(SIGTERM);

    Readings readings;
    for (const QString &theme : visits.keys())
        readings[theme] = Reading::medianOf(visits[theme]);
    return readings;
}

void WorkDay::restart()
{
    m_killer.strike();
    // SIGKILL cannot be caught, so the process gets no chance to tidy up.
    m_restaurant.kiosk.stop(SIGKILL);
    m_restaurant.kiosk.start();
    m_lastStart = m_visit;
    // Without an idle kiosk no further visit is possible, so this ends the whole program.
    if (!m_restaurant.awaitState("IDLE"))
        qFatal("The kiosk does not come back: %s", qUtf8Printable(m_restaurant.guest.failure()));
}

/// The day has failed, but goes on for what else there is to find.
void WorkDay::recover(const QString &what)
{
    // The report and the picture come before the restart, which would wipe the screen that they
    // show.
    m_report.fail(
        QStringLiteral("visit %1 in %2, %3: %4").arg(m_visit).arg(route().layout, what, m_restaurant.guest.failure()));
    KioskProcess::screenshot().save(QStringLiteral("%1/visit-%2.png").arg(m_folder).arg(m_visit));
    restart();
}

int WorkDay::conclude(const Readings &first, const Readings &ownFirst, const Readings &last)
{
    m_report.say(QStringLiteral("\n%1 visits in %2 s, the last %3 in one process")
                     .arg(m_visit)
                     .arg(m_time.elapsed() / 1000)
                     .arg(m_visit - m_lastStart));
    if (m_restaurant.kiosk.stop(SIGTERM) != 0)
        m_report.fail("the kiosk does not end cleanly");

    m_report.say("\nThe end against the first tenth of the day");
    compare(first, last, m_report);
    m_report.say("\nThe end against as many first visits of the last process");
    compare(ownFirst, last, m_report);

    m_report.say("\nThe books");
    const int lost = m_books.balance();
    m_report.sayCounts();

    m_report.say("\nThe log");
    using namespace Confidential;
    const QString settings = m_restaurant.kiosk.read("/etc/zet-iiko/settings.ini");
    // Unlike the other secrets, the token is no constant, so it is read from the kiosk's own
    // settings.
    const QString token = QRegularExpression("\\btid=\\W*([0-9a-f-]{36})").match(settings).captured(1);
    checkLog(m_restaurant.logFile, {bankCard, loyaltyCard, staffCard, textMessageCode, refundCode, mailAddress, token},
             m_report);

    m_report.say(QStringLiteral("\n%1 failures; %2 paid orders lost to a kill during their payment")
                     .arg(m_report.failures())
                     .arg(lost));
    // Failures outweigh lost orders: 1 for any failure, 2 if there are only lost orders, otherwise
    // 0.
    return m_report.failures() > 0 ? 1 : lost > 0 ? 2 : 0;
}
