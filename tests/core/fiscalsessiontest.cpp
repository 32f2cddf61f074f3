/*
 * Checks that FiscalSession answers queued requests in order and tells a failed document from one
 * that was not started. The tests run it on a VeskFPBackend with two scripted registrars, "a" and
 * "b". Requests are queued without waiting, each answer adds a line to `answers`, and the tests
 * then wait until that list equals the expected one. So the order of the lines is what is tested,
 * and `init` has to clear them before each test.
 */
#include "fiscalsession.h"
#include "scriptedregistrar.h"

#include <QSignalSpy>
#include <QTest>

using namespace veskfp;
using Operations = FiscalPrinter::Operations;
using Purpose = FiscalSession::Purpose;

class FiscalSessionTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup() { backend.reset(); }

    void servesRequestsInTheirOrder();
    void opensNewSessionAfterFailure();
    void tellsWhenNothingWasStarted();
    void endsSessionThatIsStillStarting();
    void isIdleOnlyAfterWhatAnswersAskFor();

private:
    // Index 0 stands for device "a" and 1 for "b", the order in which `init` adds them.
    ScriptedRegistrar &registrar(int index) { return *backend->findChildren<ScriptedRegistrar *>().at(index); }
    FiscalSession::Answer noting(const QString &name);
    void print(const QString &device, const QString &name);

    std::unique_ptr<VeskFPBackend> backend;
    FiscalSession *session = nullptr;
    QStringList answers;
};

void FiscalSessionTest::init()
{
    answers.clear();
    backend = std::make_unique<VeskFPBackend>();
    session = new FiscalSession(backend.get(), backend.get());
    // The spy has to exist before the devices are added, or a change of shift state could come
    // unseen and the wait below would run out.
    QSignalSpy shifts(backend.get(), &VeskFPBackend::shiftStatesChanged);
    backend->addDevices({{"a", {{"type", "Scripted"}}}, {"b", {{"type", "Scripted"}}}});
    registrar(0).shift = registrar(1).shift = ShiftState::Opened;
    QVERIFY(shifts.wait(30000));
}

FiscalSession::Answer FiscalSessionTest::noting(const QString &name)
{
    // `wasStarted` is looked at only after a failure, so a success leaves the bare name.
    return [this, name](const FiscalSession::Result &result) {
        answers << name + (result.success ? "" : result.wasStarted ? " failed" : " not started");
    };
}

void FiscalSessionTest::print(const QString &device, const QString &name)
{
    session->run(Purpose::Sale, device, Operations::PrintTextLines, {}, noting(name));
}

void FiscalSessionTest::servesRequestsInTheirOrder()
{
    QSignalSpy starts(backend.get(), &VeskFPBackend::sessionStartFinished);
    session->open(Purpose::Sale, "b", noting("open"));
    print({}, "on the active one");
    print("a", "on the other");
    // Nothing is to be done, so the backend answers inside the call.
    session->run(Purpose::OpenShift, {}, Operations::ShiftOpen, {}, noting("shift"));
    print({}, "last");

    QTRY_COMPARE(answers, (QStringList{"open", "on the active one", "on the other", "shift", "last"}));
    // An empty device means the active one: "b" prints one text after `open`, then "a" becomes
    // active and prints "on the other" and "last". The move to "a" starts no second session.
    QCOMPARE(registrar(0).documents.size(), 2);
    QCOMPARE(registrar(1).documents.size(), 1);
    QCOMPARE(starts.size(), 1);
}

void FiscalSessionTest::opensNewSessionAfterFailure()
{
    // The failure is used up by the first print, so "second" succeeds on the same device.
    registrar(1).failures[Operations::PrintTextLines] = {};
    print("b", "first");
    print("b", "second");
    // The session is ended while prints are still queued, and "third" must be served all the same.
    session->end();
    print("b", "third");
    QTRY_COMPARE(answers, (QStringList{"first failed", "second", "third"}));
}

void FiscalSessionTest::tellsWhenNothingWasStarted()
{
    registrar(0).failures[Operations::PrintTextLines] = {};
    // The first print on "a" starts and fails, which leaves the device out of paper; the next one
    // is therefore refused before it starts.
    registrar(0).statusAfterFailure = DeviceStatus::OutOfPaper;
    QTest::ignoreMessage(QtCriticalMsg, "Failed to set active device for sell flow");
    QTest::ignoreMessage(QtCriticalMsg, "Failed to start fiscal session for sell flow");
    print("c", "no such device");
    print("a", "last of the paper");
    print("a", "no paper");
    QTRY_COMPARE(answers,
                 (QStringList{"no such device not started", "last of the paper failed", "no paper not started"}));

    // What the device's manager refuses, and what the device does not have.
    answers.clear();
    registrar(0).status = {};
    registrar(0).shift = ShiftState::Closed;
    registrar(1).lacks = {Operations::PrintTextLines};
    // The closed shift has to be noticed by the backend before "a" is asked to print.
    QSignalSpy shifts(backend.get(), &VeskFPBackend::shiftStatesChanged);
    QVERIFY(shifts.wait(30000));
    print("a", "shift closed");
    print("b", "no texts");
    QTRY_COMPARE(answers, (QStringList{"shift closed not started", "no texts not started"}));
}

void FiscalSessionTest::endsSessionThatIsStillStarting()
{
    session->open(Purpose::Sale, "a", noting("open"));
    session->end();
    // A second end must neither fail nor bring another answer.
    session->end();
    session->whenIdle([this] { answers << "idle"; });
    QTRY_COMPARE(answers, (QStringList{"open", "idle"}));
    QVERIFY(!backend->sessionActive());
}

void FiscalSessionTest::isIdleOnlyAfterWhatAnswersAskFor()
{
    session->run(Purpose::Sale, "a", Operations::PrintFiscalReceipt, {}, [this](const auto &) {
        session->whenIdle([this] { answers << "still idle"; });
        print("a", "action");
    });
    // This callback is registered first but must wait for "action", which the receipt's answer
    // asks for. Its own "clean-up" then holds back "still idle".
    session->whenIdle([this] {
        answers << "idle";
        print("a", "clean-up");
    });
    QTRY_COMPARE(answers, (QStringList{"action", "idle", "clean-up", "still idle"}));
}

QTEST_GUILESS_MAIN(FiscalSessionTest)
#include "fiscalsessiontest.moc"
