/*
 * Feeds the loyalty state machine with named events or calls its slots, and compares the active
 * states, signals and invoked services that follow. The machine has two regions that are active at
 * once, one for the confirmation code and one for the rest, so states come in pairs. Machine
 * starts itself and processes events after each step, and its events list keeps the names of what
 * was delivered. Tests create a Machine of their own, except for startsOnceTheApplicationRuns,
 * which starts the one that main builds before the application.
 */
#include "loyaltymachine.h"

#include <QScxmlInvokableService>
#include <QSignalSpy>
#include <QtTest>

// The resting pair of states, one from each region, in the sorted order that Machine::states()
// returns.
static const QStringList atStart{"loyalty.code.idle", "loyalty.unauthorized"};
static const QStringList codeAsked{"loyalty.ui.open", "loyalty.ui.login", "loyalty.request"};

class LoyaltyMachineTest : public QObject
{
    Q_OBJECT

public:
    explicit LoyaltyMachineTest(LoyaltyMachine &firstMachine)
        : m_firstMachine(firstMachine)
    {
    }

private slots:
    void startsOnceTheApplicationRuns();
    void leadsToEachOutcome_data();
    void leadsToEachOutcome();
    void runsOneCodeServicePerVerification();
    void takesNoAnswerForARequest_data();
    void takesNoAnswerForARequest();
    void forgetsTheCodeOfAClosedWindow_data();
    void forgetsTheCodeOfAClosedWindow();
    void ignoresAnswersAboutACodeGivenUp();
    void logsOut_data();
    void logsOut();
    void isReadyForTheNextGuest_data();
    void isReadyForTheNextGuest();
    void tellsResultBeforeItsEvent();

private:
    // Belongs to main, which has to keep it alive for as long as the tests run.
    LoyaltyMachine &m_firstMachine;
};

/// A started machine that takes events one after the other.
struct Machine : LoyaltyMachine {
    Machine()
    {
        // Connected before start(), so that the list holds the first entered.loyalty.unauthorized
        // too, which isReadyForTheNextGuest counts.
        connectToEvent("*", this, [this](const QScxmlEvent &event) { events.append(event.name()); });
        start();
        QCoreApplication::processEvents();
    }
    void take(const QStringList &names)
    {
        for (const QString &name : names) {
            submitEvent(name);
            // Submitted events are queued, so each is processed before the next is sent; the
            // states and services it brings about are then in place.
            QCoreApplication::processEvents();
        }
    }
    // For slots of the machine itself, which may drop an answer that comes too late, whereas
    // take() submits its events in any case.
    template <typename Slot, typename... Args> void tell(Slot slot, Args... args)
    {
        (this->*slot)(args...);
        QCoreApplication::processEvents();
    }

    QStringList states() const
    {
        // By default only the innermost active states are returned; sorting them keeps the
        // comparisons independent of their order.
        QStringList names = activeStateNames();
        names.sort();
        return names;
    }

    QStringList events;
};

void LoyaltyMachineTest::startsOnceTheApplicationRuns()
{
    QSignalSpy entered(&m_firstMachine, &LoyaltyMachine::enteredUnauthorized);
    QTest::ignoreMessage(QtDebugMsg,
                         "Active event: \"entered.loyalty.unauthorized\" Active states: "
                         "loyalty.code.idle, loyalty.unauthorized");
    m_firstMachine.start();

    QTRY_COMPARE(entered.count(), 1);
    QCOMPARE(m_firstMachine.activeStateNames(false),
             QStringList({"loyalty.parallel", "code", "loyalty.code.idle", "general", "loyalty.unauthorized"}));
}

void LoyaltyMachineTest::leadsToEachOutcome_data()
{
    QTest::addColumn<QStringList>("events");
    QTest::addColumn<QStringList>("states");

    const QStringList checked{"loyalty.ui.open", "loyalty.ui.login"};
    const QStringList registering = checked + QStringList{"loyalty.check.register"};
    const QStringList unverified = checked + QStringList{"loyalty.check.identify", "loyalty.identify.unverified"};
    const QStringList codeSent{"loyalty.request", "loyalty.request.success"};
    // The same events end differently by where the code was asked for: a login goes on to
    // identify, a new account to register, and an unverified guest to loyalty.verified.
    const QStringList rightCode = codeSent + QStringList{"loyalty.code.entered", "loyalty.verify.success"};

    // Rows name the state of the code region first and the general one second; sorting brings the
    // pair into the order of states().
    const auto row = [](const char *name, const QStringList &events, const QString &code, const QString &general) {
        QStringList states{code, general};
        states.sort();
        QTest::newRow(name) << events << states;
    };
    row("wrong code", checked + codeSent + QStringList{"loyalty.code.entered", "loyalty.verify.wrong"},
        "loyalty.ui.code", "loyalty.verify.auth");
    row("right code", checked + rightCode, "loyalty.code.idle", "loyalty.rpc.identify");
    row("code sent again", checked + codeSent + QStringList{"loyalty.ui.retry"}, "loyalty.rpc.request",
        "loyalty.verify.auth");
    row("code not sent", codeAsked + QStringList{"loyalty.request.error"}, "loyalty.code.idle",
        "loyalty.ui.send_failed");
    row("another number after that", codeAsked + QStringList{"loyalty.request.error", "loyalty.ui.retry"},
        "loyalty.code.idle", "loyalty.ui.configure");
    row("card unknown", checked + QStringList{"loyalty.check.register_card"}, "loyalty.code.idle",
        "loyalty.ui.configure");
    row("right code of a new account", registering + rightCode, "loyalty.code.idle", "loyalty.rpc.register");
    row("new account without code", registering + QStringList{"loyalty.skip.verify", "loyalty.register.success"},
        "loyalty.code.idle", "loyalty.rpc.identify");
    row("account exists", registering + QStringList{"loyalty.skip.verify", "loyalty.register.error"},
        "loyalty.code.idle", "loyalty.ui.register");
    row("right code before points are spent", unverified + rightCode, "loyalty.code.idle", "loyalty.verified");
    // For an unverified guest the failed request ends in loyalty.ui.error and not in
    // loyalty.ui.send_failed as during login, and a retry leads back to loyalty.unverified.
    row("no code before points are spent", unverified + QStringList{"loyalty.request", "loyalty.request.error"},
        "loyalty.code.idle", "loyalty.ui.error");
    row("again after that", unverified + QStringList{"loyalty.request", "loyalty.request.error", "loyalty.ui.retry"},
        "loyalty.code.idle", "loyalty.unverified");
}

void LoyaltyMachineTest::leadsToEachOutcome()
{
    QFETCH(QStringList, events);
    QFETCH(QStringList, states);

    Machine machine;
    machine.take(events);

    QCOMPARE(machine.states(), states);
}

void LoyaltyMachineTest::runsOneCodeServicePerVerification()
{
    Machine machine;
    machine.take({"loyalty.ui.open", "loyalty.ui.login", "loyalty.check.register", "loyalty.request"});
    // The service belongs to the verification: exactly one runs after the request, and the right
    // code must end it.
    QCOMPARE(machine.invokedServices().count(), 1);
    QCOMPARE(machine.invokedServices().first()->name(), QString("LoyaltyCodeVerification"));

    machine.take({"loyalty.request.success", "loyalty.code.entered", "loyalty.verify.success"});
    QVERIFY(machine.invokedServices().isEmpty());
}

void LoyaltyMachineTest::takesNoAnswerForARequest_data()
{
    QTest::addColumn<QStringList>("events");

    const QStringList checked{"loyalty.ui.open", "loyalty.ui.login"};
    QTest::newRow("start") << QStringList{};
    QTest::newRow("checking") << checked;
    QTest::newRow("registering") << checked + QStringList{"loyalty.check.register"};
    QTest::newRow("unverified") << checked + QStringList{"loyalty.check.identify", "loyalty.identify.unverified"};
}

// The names of the answers begin with that of the request.
void LoyaltyMachineTest::takesNoAnswerForARequest()
{
    QFETCH(QStringList, events);

    Machine machine;
    machine.take(events);
    const QStringList states = machine.states();
    QSignalSpy codeRequested(&machine, &LoyaltyMachine::requestCode);
    // In SCXML a transition for loyalty.request also takes loyalty.request.success, since event
    // names match by their leading parts. A late answer would thus ask for a new code unless the
    // machine tells them apart.
    machine.take({"loyalty.request.success", "loyalty.request.error"});

    QCOMPARE(machine.states(), states);
    QCOMPARE(codeRequested.count(), 0);
}

void LoyaltyMachineTest::forgetsTheCodeOfAClosedWindow_data()
{
    QTest::addColumn<QStringList>("events");

    QTest::newRow("while it is asked for") << codeAsked;
    QTest::newRow("while it is entered") << codeAsked + QStringList{"loyalty.request.success"};
    QTest::newRow("while it is checked") << codeAsked + QStringList{"loyalty.request.success", "loyalty.code.entered"};
}

void LoyaltyMachineTest::forgetsTheCodeOfAClosedWindow()
{
    QFETCH(QStringList, events);

    Machine machine;
    machine.take(events + QStringList{"loyalty.ui.close"});
    QCOMPARE(machine.states(), atStart);

    // Asking again shows that nothing of the closed attempt is left: it must give one request and
    // the usual pair of states.
    QSignalSpy codeRequested(&machine, &LoyaltyMachine::requestCode);
    machine.take(codeAsked);
    QCOMPARE(codeRequested.count(), 1);
    QCOMPARE(machine.states(), QStringList({"loyalty.rpc.request", "loyalty.verify.auth"}));
}

void LoyaltyMachineTest::ignoresAnswersAboutACodeGivenUp()
{
    for (const char *end : {"loyalty.ui.close", "loyalty.session.ended"}) {
        // Each ending gets a new machine, since events keeps everything from the start on.
        Machine machine;
        machine.take(codeAsked + QStringList{end});
        // The slot is called instead of submitting the event, because it is the slot that has to
        // drop a late answer.
        machine.tell(&LoyaltyMachine::requestCodeSuccess);
        QVERIFY(!machine.events.contains("loyalty.request.success")); // it would open the window again
    }

    Machine machine;
    machine.take(codeAsked + QStringList{"loyalty.request.success", "loyalty.code.entered", "loyalty.ui.close"});
    machine.take(codeAsked);
    // The second request still waits for its own answer, so a success of the first verification
    // must not carry the login on to identification.
    machine.tell(&LoyaltyMachine::verifyCodeSuccess); // the right code, but of another account
    QCOMPARE(machine.states(), QStringList({"loyalty.rpc.request", "loyalty.verify.auth"}));
}

void LoyaltyMachineTest::logsOut_data()
{
    QTest::addColumn<QStringList>("events");
    // This counts the logout signals: none at the start, one while the window is open, two for an
    // identified guest, verified or not.
    QTest::addColumn<int>("requests");
    QTest::addColumn<QString>("state");

    const QStringList identified{"loyalty.ui.open", "loyalty.ui.login", "loyalty.check.identify"};
    QTest::newRow("nobody") << QStringList{} << 0 << "loyalty.unauthorized";
    QTest::newRow("on the way") << QStringList{"loyalty.ui.open"} << 1 << "loyalty.ui.configure";
    QTest::newRow("verified") << identified + QStringList{"loyalty.identify.verified"} << 2 << "loyalty.unauthorized";
    QTest::newRow("unverified") << identified + QStringList{"loyalty.identify.unverified"} << 2
                                << "loyalty.unauthorized";
}

void LoyaltyMachineTest::logsOut()
{
    QFETCH(QStringList, events);
    QFETCH(int, requests);
    QFETCH(QString, state);

    Machine machine;
    machine.take(events);
    QSignalSpy logout(&machine, &LoyaltyMachine::logout);
    machine.tell(&LoyaltyMachine::submitLogout);

    QCOMPARE(logout.count(), requests);
    // After sorting, the general state is the last one, because loyalty.code.idle comes before
    // both names that the rows expect.
    QCOMPARE(machine.states().last(), state);
}

void LoyaltyMachineTest::isReadyForTheNextGuest_data()
{
    QTest::addColumn<QStringList>("events");

    const QStringList checked{"loyalty.ui.open", "loyalty.ui.login"};
    const QStringList registering = checked + QStringList{"loyalty.check.register"};
    const QStringList identifying = checked + QStringList{"loyalty.check.identify"};
    const QStringList unverified = identifying + QStringList{"loyalty.identify.unverified"};

    QTest::newRow("start") << QStringList{};
    QTest::newRow("number not entered") << QStringList{"loyalty.ui.open"};
    QTest::newRow("account not checked") << checked;
    QTest::newRow("not identified") << identifying;
    QTest::newRow("code not sent") << codeAsked;
    QTest::newRow("sending failed") << codeAsked + QStringList{"loyalty.request.error"};
    QTest::newRow("code not entered") << codeAsked + QStringList{"loyalty.request.success"};
    QTest::newRow("code not checked") << codeAsked + QStringList{"loyalty.request.success", "loyalty.code.entered"};
    QTest::newRow("name not entered") << registering;
    QTest::newRow("new account's code not sent") << registering + QStringList{"loyalty.request"};
    QTest::newRow("not registered") << registering + QStringList{"loyalty.skip.verify"};
    QTest::newRow("unverified") << unverified;
    QTest::newRow("code to pay not sent") << unverified + QStringList{"loyalty.request"};
    QTest::newRow("payment failed") << unverified + QStringList{"loyalty.request", "loyalty.request.error"};
    QTest::newRow("verified") << identifying + QStringList{"loyalty.identify.verified"};
}

void LoyaltyMachineTest::isReadyForTheNextGuest()
{
    QFETCH(QStringList, events);

    Machine machine;
    machine.take(events);
    // No events are processed between the two calls, so the logout is still pending when the
    // session ends, and loyalty.unauthorized may nevertheless be entered just once.
    machine.submitLogout();
    machine.tell(&LoyaltyMachine::endSession);
    QCOMPARE(machine.states(), atStart);
    // The scanner follows this event, so it comes once for each return.
    QCOMPARE(machine.events.count("entered.loyalty.unauthorized"), events.isEmpty() ? 1 : 2);

    QSignalSpy codeRequested(&machine, &LoyaltyMachine::requestCode);
    machine.take(codeAsked);
    QCOMPARE(codeRequested.count(), 1);
    QCOMPARE(machine.states(), QStringList({"loyalty.rpc.request", "loyalty.verify.auth"}));
}

// The screens choose their text by these values when the event comes.
void LoyaltyMachineTest::tellsResultBeforeItsEvent()
{
    Machine machine;
    machine.take({"loyalty.ui.open", "loyalty.ui.login"});
    // The values start out different from the expected ones, and the handlers copy them while the
    // event is delivered; a result stored after its event would leave 0 or false here.
    int errorCode = 0;
    bool isNameless = false;
    machine.connectToEvent("loyalty.check.error", this,
                           [&](const QScxmlEvent &) { errorCode = machine.lastLoyaltyErrorCode(); });
    machine.connectToEvent("loyalty.check.register", this,
                           [&](const QScxmlEvent &) { isNameless = machine.registerNameless(); });

    machine.tell(&LoyaltyMachine::checkError, 2251);
    QCOMPARE(errorCode, 2251);
    // The error ended the check, so another login comes before the next result is told.
    machine.take({"loyalty.ui.login"});
    machine.tell(&LoyaltyMachine::checkRegister, true);
    QVERIFY(isNameless);

    // Closing the window clears both results, or the next guest would meet texts chosen for the
    // last one.
    machine.take({"loyalty.ui.close"});
    QCOMPARE(machine.lastLoyaltyErrorCode(), 0);
    QVERIFY(!machine.registerNameless());
}

int main(int argc, char **argv)
{
    LoyaltyMachine machine; // like the kiosk's, older than the application
    // The machine is built without an application to rely on, and being declared first it is also
    // destroyed last, after the test that refers to it.
    QCoreApplication application(argc, argv);
    LoyaltyMachineTest test(machine);
    return QTest::qExec(&test, argc, argv);
}

#include "loyaltymachinetest.moc"
