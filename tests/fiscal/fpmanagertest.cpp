/*
 * Drives a backend with one or two scripted devices, a and b, and compares the events its client
 * gathers with expected strings. init() makes a new backend and client for each test. A test then
 * adds devices, sets how they will behave, lets the start-up events pass with waitForShifts() and
 * mostly opens a session before it starts an operation. waitForShifts() and startSession() clear
 * the events, so later comparisons see just what came afterwards. Answers arrive through the event
 * loop, hence the QTRY macros.
 */
#include "backendclient.h"
#include "scriptedfp.h"

#include <QTest>

#include <memory>

using namespace veskfp;
using Operations = FiscalPrinter::Operations;
using States = FPManager::ManagerStates;

// DeviceStatuses is a column of waitsOrRepairs_data(), and QtTest needs a meta-type for that.
Q_DECLARE_METATYPE(DeviceStatuses)

/// The rules by which managers and backend treat their devices, with devices that do as the test says.
class FPManagerTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();
    void startsNoDeviceWhenOneFails();
    void waitsOrRepairs_data();
    void waitsOrRepairs();
    void changesShifts_data();
    void changesShifts();
    void respectsShift_data();
    void respectsShift();
    void endsSessionAfterFailure();
    void keepsSessionAfterDeclinedMark();
    void endsSessionAfterOperation();
    void tellsEndOfShortSession();
    void dropsUnaskedAnswers();

private:
    void addDevices(const QVariantMap &argsOfB = {});
    ScriptedFP *device(const QString &name) const;
    void waitForShifts();
    void startSession();

    std::unique_ptr<VeskFPBackend> m_backend;
    std::unique_ptr<BackendClient> m_client;
};

void FPManagerTest::init()
{
    m_backend = std::make_unique<VeskFPBackend>();
    m_client = std::make_unique<BackendClient>(m_backend.get());
}

void FPManagerTest::cleanup()
{
    // The client was built on a pointer to the backend, so it goes first.
    m_client.reset();
    m_backend.reset();
}

void FPManagerTest::addDevices(const QVariantMap &argsOfB)
{
    m_backend->addDevices({{"a", {}}, {"b", argsOfB}});
    // Short intervals keep the tests quick. This reaches just the timers that exist by now, so it
    // has to follow the adding of the devices.
    for (QTimer *timer : m_backend->findChildren<QTimer *>())
        timer->setInterval(10);
}

ScriptedFP *FPManagerTest::device(const QString &name) const
{
    // The scripted device is found as a descendant of the manager that bears its name; an unknown
    // name gives a null pointer.
    for (const FPManager *manager : m_backend->findChildren<FPManager *>()) {
        if (manager->name() == name)
            return manager->findChild<ScriptedFP *>();
    }
    return nullptr;
}

void FPManagerTest::waitForShifts()
{
    // The shifts are the second event of the start. value() gives an empty string while the list
    // is shorter, so waiting does not read past its end.
    QTRY_VERIFY(m_client->events.value(1).startsWith("shifts"));
    m_client->events.clear();
}

void FPManagerTest::startSession()
{
    m_backend->sessionStart();
    QTRY_COMPARE(m_client->events, QStringList({"started 1", "active 1"}));
    m_client->events.clear();
}

void FPManagerTest::startsNoDeviceWhenOneFails()
{
    addDevices({{"init", false}});
    // The list belongs to device a, which goes away with the failed start. It is therefore read
    // while addDevicesFinished is being told, not after the waiting below.
    const QStringList *calls = &device("a")->calls;
    QTest::ignoreMessage(QtCriticalMsg, "Initialization failed");
    // Connecting after addDevices() is early enough because the result is not told inside that
    // call.
    connect(m_backend.get(), &VeskFPBackend::addDevicesFinished, this, [calls] { QVERIFY(calls->isEmpty()); });
    QTRY_COMPARE(m_client->events, QStringList{"added 1: "});
    // One failed device takes the other with it: the backend keeps neither.
    QTRY_VERIFY(m_backend->children().isEmpty());
}

void FPManagerTest::waitsOrRepairs_data()
{
    QTest::addColumn<DeviceStatuses>("status");
    QTest::addColumn<bool>("repairable");
    QTest::addColumn<bool>("repairs");
    // True if the session is refused until the status has cleared.
    QTest::addColumn<bool>("waits");

    QTest::newRow("document left open") << DeviceStatuses(DeviceStatus::DocumentOpened) << true << true << false;
    QTest::newRow("little paper") << DeviceStatuses(DeviceStatus::PaperNearEnd) << true << true << false;
    // The repair is tried and fails, so the session has to wait.
    QTest::newRow("beyond repair") << DeviceStatuses(DeviceStatus::UnfixableError) << false << true << true;
    QTest::newRow("connection lost") << DeviceStatuses(DeviceStatus::NotConnectedAuto) << true << false << true;
    // UnfixableError alone calls for a repair, but together with OutOfPaper none is tried.
    QTest::newRow("no paper, cover open")
        << (DeviceStatus::OutOfPaper | DeviceStatus::UnfixableError) << true << false << true;
}

void FPManagerTest::waitsOrRepairs()
{
    QFETCH(DeviceStatuses, status);
    QFETCH(bool, repairable);
    addDevices();
    waitForShifts();
    ScriptedFP *b = device("b");
    b->maintenanceSucceeds = repairable;
    b->status = status;
    // The backend must know the status before the session starts, or it would decide by the old
    // one.
    QTRY_COMPARE(m_client->statuses.value("b"), status);
    QFETCH(bool, waits);
    m_backend->sessionStart();
    QTRY_VERIFY(!m_client->events.isEmpty());
    QCOMPARE(m_client->events.takeFirst(), waits ? QString("started 0") : QString("started 1"));
    // Looks through all calls so far, so it does not matter whether the repair came with the
    // status or with the start of the session.
    QTEST(b->calls.contains("selfMaintenance"), "repairs");

    b->status = {};
    b->maintenanceSucceeds = true;
    if (waits) {
        // A refused start tells "started 0" and nothing about an active session.
        QVERIFY(m_client->events.isEmpty());
        // The cleared status has to reach the backend first; after that a session starts as usual.
        QTRY_VERIFY(!m_client->statuses.value("b"));
        startSession();
    }
}

void FPManagerTest::changesShifts_data()
{
    QTest::addColumn<Operations>("operation");
    QTest::addColumn<QVariantMap>("args");
    // Shift, success and asked describe device b. Device a always starts in the state that the
    // operation expects and does its part.
    QTest::addColumn<ShiftState>("shift");
    QTest::addColumn<bool>("succeeds");
    QTest::addColumn<bool>("asked");
    QTest::addColumn<QStringList>("events");

    const QStringList opened = {"shifts a=Opened b=Opened", "ShiftOpen a=1 b=1"};
    QTest::newRow("both closed") << Operations::ShiftOpen << QVariantMap() << ShiftState::Closed << true << true
                                 << opened;
    // A device whose shift is already open is left alone and still counts as a success, b=1.
    QTest::newRow("one open") << Operations::ShiftOpen << QVariantMap() << ShiftState::Opened << true << false
                              << opened;
    // A device without shifts is not asked either, and is told as Opened although its scripted
    // state is Closed.
    QTest::newRow("one without shifts") << Operations::ShiftOpen << QVariantMap{{"shifts", false}} << ShiftState::Closed
                                        << true << false << opened;
    // A failed opening tells the result before the shifts, unlike the other rows. It puts b into
    // Error and ends the session.
    QTest::newRow("one fails to open") << Operations::ShiftOpen << QVariantMap() << ShiftState::Closed << false << true
                                       << QStringList{"ShiftOpen a=1 b=0", "shifts a=Opened b=Error", "active 0"};
    QTest::newRow("one expired") << Operations::ShiftClose << QVariantMap() << ShiftState::Expired << true << true
                                 << QStringList{"shifts a=Closed b=Closed", "ShiftClose a=1 b=1"};
    // After a failed closing b stays Opened rather than going to Error, but the session ends all
    // the same.
    QTest::newRow("one fails to close") << Operations::ShiftClose << QVariantMap() << ShiftState::Opened << false
                                        << true
                                        << QStringList{"shifts a=Closed b=Opened", "ShiftClose a=1 b=0", "active 0"};
}

void FPManagerTest::changesShifts()
{
    QFETCH(Operations, operation);
    QFETCH(QVariantMap, args);
    QFETCH(ShiftState, shift);
    QFETCH(bool, succeeds);
    addDevices(args);
    // Set before the event loop runs, so that the first shift check already finds these states.
    device("a")->shift = operation == Operations::ShiftOpen ? ShiftState::Closed : ShiftState::Opened;
    device("b")->shift = shift;
    device("b")->succeeds = succeeds;
    waitForShifts();
    startSession();
    m_backend->startOperation(operation, {});
    QVERIFY(m_client->events.isEmpty());
    QFETCH(QStringList, events);
    QTRY_COMPARE(m_client->events, events);
    QTEST(device("b")->calls.contains(operation == Operations::ShiftOpen ? "shiftOpen" : "shiftClose"), "asked");

    // Whatever the other device did, the news of one is told.
    if (m_backend->sessionActive())
        m_backend->sessionEnd();
    // The rows with a failure have ended their session already, hence the condition above. The
    // state of b differs from row to row and is left out of the comparison.
    device("a")->shift = ShiftState::Expired;
    QTRY_VERIFY(m_client->events.last().startsWith("shifts a=Expired b="));
}

void FPManagerTest::respectsShift_data()
{
    QTest::addColumn<ShiftState>("shift");
    QTest::addColumn<Operations>("operation");
    // The expected message; empty means that the operation is allowed.
    QTest::addColumn<QByteArray>("refusal");

    QTest::newRow("open expired") << ShiftState::Expired << Operations::ShiftOpen << QByteArray("Shift is not closed");
    QTest::newRow("close unknown") << ShiftState::Error << Operations::ShiftClose
                                   << QByteArray("Shift is not opened or expired");
    QTest::newRow("close expired") << ShiftState::Expired << Operations::ShiftClose << QByteArray();
    QTest::newRow("sell in expired") << ShiftState::Expired << Operations::PrintFiscalReceipt
                                     << QByteArray("Shift is not opened");
    QTest::newRow("sell in closed") << ShiftState::Closed << Operations::PrintFiscalReceipt
                                    << QByteArray("Shift is not opened");
}

void FPManagerTest::respectsShift()
{
    QFETCH(ShiftState, shift);
    QFETCH(Operations, operation);
    QFETCH(QByteArray, refusal);
    // Called on the backend itself for a single device, so the timers keep their own intervals
    // here.
    m_backend->addDevices({{"a", {}}});
    device("a")->shift = shift;
    waitForShifts();
    // The session starts in any of these shift states; it is the operation that gets refused.
    startSession();
    if (!refusal.isEmpty())
        QTest::ignoreMessage(QtCriticalMsg, refusal);
    m_backend->startOperation(operation, {});
    QTRY_VERIFY(!m_client->lastResult.results.isEmpty());
    // With "close expired" the refusal is empty and success must be true; with "sell in closed"
    // there is a message and success must be false.
    QCOMPARE(m_client->lastResult.results["a"].success, refusal.isEmpty());
}

void FPManagerTest::endsSessionAfterFailure()
{
    addDevices();
    device("a")->shift = ShiftState::Opened;
    waitForShifts();
    startSession();
    device("a")->succeeds = false;
    m_backend->startOperation(Operations::PrintFiscalReceipt, {});
    // The receipt goes to a alone, so b has no part in the result, whereas shift operations name
    // both.
    QTRY_COMPARE(m_client->events, QStringList({"PrintFiscalReceipt a=0", "active 0"}));
    // The print status has to reach the client with a failure too.
    QCOMPARE(m_client->lastResult.results["a"].status, PrintStatus::FDOpened | PrintStatus::FDFiscalized);
    m_client->events.clear();

    // The failure does not bar the next session, even though the device is still set to fail.
    startSession();
    QTest::ignoreMessage(QtWarningMsg,
                         "veskfp::FiscalPrinter::Operations::PrintXReport is not supported in "
                         "veskfp::FiscalPrinter::DeviceType::Atol");
    // An operation that the device does not support ends the session like one that failed.
    m_backend->startOperation(Operations::PrintXReport, {});
    QTRY_COMPARE(m_client->events, QStringList({"PrintXReport a=0", "active 0"}));
}

void FPManagerTest::keepsSessionAfterDeclinedMark()
{
    addDevices();
    device("a")->shift = ShiftState::Opened;
    waitForShifts();
    startSession();
    device("a")->succeeds = false;
    m_backend->startOperation(Operations::ValidateMark, {});
    // No "active 0" follows: a declined mark is the one failure here that leaves the session open.
    QTRY_COMPARE(m_client->events, QStringList{"ValidateMark a=0"});

    device("a")->succeeds = true;
    OperationParams receipt;
    receipt.positions.append(Position());
    // Started without a new session, so it succeeds only if the first one is still active.
    m_backend->startOperation(Operations::PrintFiscalReceipt, receipt);
    QTRY_COMPARE(m_client->events.value(1), QString("PrintFiscalReceipt a=1"));
    // The count of one shows that the receipt's position came through to the device.
    QCOMPARE(m_client->lastResult.results["a"].data, QVariantMap({{"positions", 1}}));
}

void FPManagerTest::endsSessionAfterOperation()
{
    addDevices();
    ScriptedFP *a = device("a");
    a->shift = ShiftState::Opened;
    waitForShifts();
    startSession();

    // A guest who leaves while a marking code is being checked must not cost the next one the visit.
    a->answers = 0;
    m_backend->startOperation(Operations::ValidateMark, {});
    // The device has not answered yet, so the end of the session must wait for the operation.
    m_backend->sessionEnd();
    emit a->validateMarkSuccess();
    // The result comes first, then the end that was asked for.
    QTRY_COMPARE(m_client->events, QStringList({"ValidateMark a=1", "ended 1", "active 0"}));
    m_client->events.clear();
    startSession();

    m_backend->startOperation(Operations::PrintTextLines, {});
    m_backend->sessionEnd();
    emit a->printTextLinesFailed();
    // A failure would end the session by itself; together with the requested end it still gives a
    // single "active 0".
    QTRY_COMPARE(m_client->events, QStringList({"PrintTextLines a=0", "ended 1", "active 0"}));
}

void FPManagerTest::tellsEndOfShortSession()
{
    addDevices();
    device("a")->shift = ShiftState::Opened;
    device("a")->succeeds = false;
    waitForShifts();
    connect(m_backend.get(), &VeskFPBackend::sessionStartFinished, this, [this] {
        // The operation runs and fails inside the slot, so the session is over before the slot
        // returns.
        m_backend->startOperation(Operations::PrintTextLines, {});
        QTRY_VERIFY(m_client->events.contains("active 0")); // as a driver does that waits for its device
    });
    m_backend->sessionStart();
    // The client never hears "active 1": by the time that could be told, the session has ended.
    QTRY_COMPARE(m_client->events, QStringList({"started 1", "PrintTextLines a=0", "active 0", "active 0"}));
}

void FPManagerTest::dropsUnaskedAnswers()
{
    addDevices();
    ScriptedFP *a = device("a");
    a->shift = ShiftState::Opened;
    waitForShifts();
    startSession();

    const char *dropped = "Dropping an operation's result that was not asked for [a]";
    // The device answers twice. The first answer ends the operation, the second finds none running
    // and is dropped with a warning.
    a->answers = 2;
    QTest::ignoreMessage(QtWarningMsg, dropped);
    m_backend->startOperation(Operations::PrintTextLines, {});
    QTRY_COMPARE(m_client->events, QStringList{"PrintTextLines a=1"});

    // An answer to the last operation is none to this one.
    a->answers = 0;
    m_backend->startOperation(Operations::ShiftClose, {});
    // The closing must have reached the device before the answers below are sent, or they would
    // not meet a running operation.
    QTRY_VERIFY(a->calls.contains("shiftClose"));
    QTest::ignoreMessage(QtWarningMsg, dropped);
    emit a->printTextLinesSuccess();
    QTest::ignoreMessage(QtWarningMsg, "Dropping a status that was not asked for [a]");
    emit a->statusCheckFinished(DeviceStatus::OutOfPaper);
    // Only this answer fits the running operation and lets it end.
    emit a->shiftCloseSuccess();
    // The first event is still the printing from above, so it is skipped.
    QTRY_COMPARE(m_client->events.mid(1), QStringList({"shifts a=Closed b=Closed", "ShiftClose a=1 b=1"}));

    // Back to one answer per call: the dropped ones must not have upset the operations that
    // follow.
    a->answers = 1;
    m_backend->startOperation(Operations::ShiftOpen, {});
    QTRY_COMPARE(m_client->events.last(), QString("ShiftOpen a=1 b=1"));
}

QTEST_GUILESS_MAIN(FPManagerTest)

#include "fpmanagertest.moc"
