/*
 * Runs the kiosk against scripted devices and a scripted back office, and checks when it ends
 * itself for a restart, when it puts this off, and what the next run takes over. Each Counter
 * stands for one run. Tests that need a history create several in a row, and these share the note
 * file that init() places in a new folder. Most situations are built from named steps, which
 * perform() carries out one by one. Instead of waiting for minutes, the tests call expire() with
 * the name of a timer, and an answer of the back office has to be set before the kiosk asks for
 * it.
 */
#include "counter.h"

#include <QSignalSpy>
#include <QSqlQuery>

/// The kiosk as a service, in a state that only a restart ends.
class RestarterTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void restartsWhenNothingElseHelps_data();
    void restartsWhenNothingElseHelps();
    void waitsForBetterMoment_data();
    void waitsForBetterMoment();
    void startsSoonAfterPlugin();
    void waitsLongerWhilePluginFails();
    void tellsOfTroubleOnce();
    void tellsWhatComesBack();
    void losesNothing();
    void offersOrderOnce();
    void cancelsPaymentOnce();
    void printsOwedReceiptBefore();
    void repairsOrderStoreBefore();

private:
    // QTest calls init() before each test function and each data row, so a new folder replaces the
    // old one every time and no row sees the notes of another.
    std::unique_ptr<QTemporaryDir> m_folder;
};

static QTimer *restartTimer(Counter &kiosk)
{
    // Found by object name, as in each expire("restartTimer"), so a new name for the timer has to
    // be carried over here.
    return kiosk.core().findChild<QTimer *>("restartTimer");
}

/// Whether the kiosk ends once its patience is over.
static bool restarts(Counter &kiosk)
{
    // The spy must exist before the timer ends, or the signal could be missed. The signal is
    // needed as well as the timer, which is also inactive when there is no reason to restart at
    // all.
    const QSignalSpy restarting(kiosk.core().findChild<Restarter *>(), &Restarter::restarting);
    kiosk.expire("restartTimer");
    return kiosk.waitUntil([&] { return !restartTimer(kiosk)->isActive(); }) && !restarting.isEmpty();
}

/// Those that a restart would hand on.
static int unfinishedRequests(Counter &kiosk)
{
    // If "requests" is missing, toArray() gives an empty array and the count is 0.
    return kiosk.core().findChild<IikoConnector *>()->unfinished()["requests"].toArray().size();
}

/// A name in capitals waits for that state of the kiosk.
static bool perform(Counter &kiosk, const QString &step)
{
    // "CHECKS_DELAY" equals its own toUpper() and is waited for, while "silence" falls through to
    // the actions. The name of a new action therefore needs a lower-case letter.
    if (step == step.toUpper())
        return kiosk.waitFor(step);
    if (step == "silence")
        kiosk.backOffice.treat("Authorize", ignored);
    else if (step == "refusal")
        kiosk.backOffice.treat("Authorize", refused);
    else if (step == "internal error")
        kiosk.backOffice.treat("GetDirectory", internalError);
    else if (step == "wrong mode")
        kiosk.backOffice.answers.isPreorder = true;
    else if (step == "link lost")
        kiosk.backOffice.dropLink();
    else if (step == "blocked")
        kiosk.backOffice.call("BlockTerminal");
    else if (step == "bad menu")
        kiosk.machine.setDisabled(MenuParseError, {});
    else if (step == "failed receipt")
        kiosk.machine.setDisabled(FiscalPrinterError, {});
    else if (step == "failed plug-in")
        kiosk.machine.setDisabled(PluginInternalError, {});
    else if (step == "owed receipt")
        kiosk.machine.model()->update_pendingReceipt(true);
    else if (step == "registrar away" || step == "registrar back")
        kiosk.registrar().status.setFlag(veskfp::DeviceStatus::NotConnected, step == "registrar away");
    else if (step == "opening" || step == "closing")
        kiosk.backOffice.call("CafeSessionChanged", QJsonObject{{"state", step}});
    else if (step == "closed")
        return kiosk.waitUntil([&] { return !kiosk.machine.model()->sessionOpen(); });
    else if (step == "alone")
        return kiosk.waitUntil([&] { return !kiosk.machine.model()->connected(); });
    else if (step == "long alone")
        kiosk.expire("lostLinkTimer");
    else if (step == "not admitted")
        return kiosk.waitUntil([&] { return kiosk.machine.model()->disabledReasons().testFlag(AuthorizeError); });
    else
        qFatal("No step %s", qUtf8Printable(step));
    // These steps only set something up and do not wait for the kiosk to react. A new answer to
    // Authorize matters only when the kiosk asks again, so rows that are already past IDLE let
    // "link lost" follow it.
    return true;
}

void RestarterTest::init()
{
    m_folder = std::make_unique<QTemporaryDir>();
    Restarter::noteFile = m_folder->filePath("run/note");
    // systemd sets this variable for the services that it starts.
    qputenv("INVOCATION_ID", "1");
}

void RestarterTest::restartsWhenNothingElseHelps_data()
{
    QTest::addColumn<QVariantMap>("settings");
    QTest::addColumn<QString>("steps");
    QTest::addColumn<bool>("restart");
    const QVariantMap none;

    QTest::newRow("fatal error") << QVariantMap{{"Terminal/type", "Abacus"}} << "" << true;
    QTest::newRow("no registrar") << QVariantMap{{"FP/type", "Pirit"}, {"FP/port", "/dev/none"}} << "DISABLED" << true;
    QTest::newRow("never admitted") << none << "silence, CHECKS_DELAY" << true;
    QTest::newRow("refused") << none << "refusal, DISABLED" << true;
    QTest::newRow("refused later") << none << "IDLE, refusal, link lost, DISABLED" << true;
    QTest::newRow("internal error") << none << "internal error, DISABLED" << true;
    QTest::newRow("wrong mode") << none << "wrong mode, DISABLED" << true;

    // printsOwedReceiptBefore() shows an owed receipt that delays the restart. With the restaurant
    // closed it must not. "not admitted" makes sure that there is a reason to restart before the
    // timer ends.
    QTest::newRow("owed receipt, no shift")
        << none << "IDLE, closing, closed, owed receipt, refusal, link lost, not admitted, long alone" << true;

    // The same silence leads to a restart in "never admitted". Here the kiosk has been IDLE
    // before, and it stays.
    QTest::newRow("back office gone") << none << "IDLE, silence, link lost, CHECKS_DELAY" << false;
    QTest::newRow("blocked") << none << "IDLE, blocked, DISABLED" << false;
    QTest::newRow("bad menu") << none << "IDLE, bad menu, DISABLED" << false;
    // "internal error, DISABLED" alone gives true above, so it is the added FiscalPrinterError
    // that turns the result to false.
    QTest::newRow("failed receipt") << none << "internal error, DISABLED, failed receipt" << false;
}

void RestarterTest::restartsWhenNothingElseHelps()
{
    QFETCH(QVariantMap, settings);
    QFETCH(QString, steps);
    QFETCH(bool, restart);

    Counter kiosk(settings);
    // Without a valid core the machine is not started, but a restart can still be expected, as in
    // the first row.
    if (kiosk.core().isValid())
        kiosk.machine.start();
    // Without SkipEmptyParts, a row without steps would yield one empty step. That equals its own
    // toUpper(), and perform() would wait for a state without a name.
    for (const QString &step : steps.split(", ", Qt::SkipEmptyParts))
        QVERIFY2(perform(kiosk, step), qPrintable(step));
    QCOMPARE(restarts(kiosk), restart);
}

void RestarterTest::waitsForBetterMoment_data()
{
    QTest::addColumn<QString>("steps");
    QTest::addColumn<QString>("end");

    QTest::newRow("registrar off for the night")
        << "IDLE, registrar away, CHECKS_DELAY, refusal, link lost, not admitted, DISABLED"
        << "registrar back";
    QTest::newRow("closed restaurant") << "IDLE, closing, closed, failed plug-in"
                                       << "opening";
    // News of the opening cannot arrive without a link, so here the end of lostLinkTimer releases
    // the restart.
    QTest::newRow("closed restaurant, link lost") << "IDLE, closing, closed, failed plug-in, silence, link lost, alone"
                                                  << "long alone";
}

void RestarterTest::waitsForBetterMoment()
{
    QFETCH(QString, steps);
    QFETCH(QString, end);

    Counter kiosk;
    QVERIFY(kiosk.core().isValid());
    kiosk.machine.start();
    for (const QString &step : steps.split(", "))
        QVERIFY2(perform(kiosk, step), qPrintable(step));
    // Otherwise a fiscal session still under way could be what keeps the timer running below.
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.machine.model()->fiscalSessionActive(); }));
    kiosk.expire("restartTimer");
    // A timer that still runs after its end means that the restart is due but put off. It is not
    // made to expire again below: once the last step is done, the kiosk has to get there by
    // itself.
    QVERIFY(restartTimer(kiosk)->isActive());

    QVERIFY(perform(kiosk, end));
    QVERIFY(kiosk.waitUntil([&] { return !restartTimer(kiosk)->isActive(); }));
}

/// In the morning the plug-in may start long after the kiosk, and fails on everything until it is ready.
void RestarterTest::startsSoonAfterPlugin()
{
    // The wait doubles from run to run, 1, 2, 4, and the next would be 8, but it is cut to 5
    // minutes as long as the kiosk has never been admitted. The count passes from one Counter to
    // the next.
    for (const int minutes : {1, 2, 4, 5, 5}) {
        Counter kiosk;
        kiosk.backOffice.treat("Authorize", internalError);
        QVERIFY(kiosk.core().isValid());
        kiosk.machine.start();
        QVERIFY(kiosk.waitFor("DISABLED"));
        QCOMPARE(restartTimer(kiosk)->interval(), minutes * 60000);
        QVERIFY(restarts(kiosk));
    }
}

/// The kiosk sells in between, but the back office takes no order.
void RestarterTest::waitsLongerWhilePluginFails()
{
    // Here the wait doubles up to a higher limit: after 16 would come 32, which is cut to 30.
    // Being well in between does not shorten it, since the fault shows only when an order is
    // placed.
    for (const int minutes : {1, 2, 4, 8, 16, 30, 30}) {
        Counter kiosk;
        QVERIFY(kiosk.start());
        QVERIFY(!restarts(kiosk));
        kiosk.backOffice.treat("finalize", internalError);
        QVERIFY(kiosk.order());
        kiosk.choose("card");
        QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitFor("DISABLED"));
        QCOMPARE(restartTimer(kiosk)->interval(), minutes * 60000);
        QVERIFY(restarts(kiosk));
    }

    Counter kiosk;
    // A sale that succeeds ends the series, so the next wait is 1 minute again and not 30.
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    QVERIFY(perform(kiosk, "failed plug-in") && kiosk.waitFor("DISABLED"));
    QCOMPARE(restartTimer(kiosk)->interval(), 60000);
}

void RestarterTest::tellsOfTroubleOnce()
{
    // Messages expected from the first run. std::exchange() below takes the 2 and leaves 0 for the
    // later runs.
    int told = 2;
    for (const int minutes : {1, 2, 4, 5, 5}) {
        Counter kiosk({{"General/disabledModeScale", 5}}); // is refused, of which the back office is told, too
        QVERIFY(perform(kiosk, "wrong mode") && kiosk.core().isValid());
        kiosk.machine.start();
        QVERIFY(kiosk.waitFor("DISABLED"));
        QCOMPARE(restartTimer(kiosk)->interval(), minutes * 60000);
        // Nobody can wait for a message that is not sent. This one comes last and marks the end,
        // so the count is 2 + 1 in the first run and 0 + 1 afterwards.
        kiosk.core().findChild<IikoConnector *>()->rpcSendMessage("That was all", 1);
        QVERIFY(kiosk.waitForMessage("That was all"));
        QCOMPARE(kiosk.messages().size(), std::exchange(told, 0) + 1);
        QVERIFY(restarts(kiosk));
    }

    Counter kiosk;
    QVERIFY(kiosk.start());
    QVERIFY(!restarts(kiosk)); // it has been well for long enough
    QVERIFY(perform(kiosk, "wrong mode") && perform(kiosk, "link lost"));
    QVERIFY(kiosk.waitForMessage("Kiosk was disabled"));
}

void RestarterTest::tellsWhatComesBack()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    // Within one run, a trouble that was over and returns is told again: one message after the
    // first blocking, two after the second.
    for (const int count : {1, 2}) {
        QVERIFY(perform(kiosk, "blocked") && kiosk.waitFor("DISABLED"));
        QVERIFY(kiosk.waitUntil([&] { return kiosk.messages().filter("Blocked from POS").size() == count; }));
        kiosk.backOffice.call("UnblockTerminal");
        QVERIFY(kiosk.waitForIdle());
    }
}

void RestarterTest::losesNothing()
{
    {
        // The inner block ends the first run before the second begins, as both use the same note
        // file.
        Counter kiosk;
        QVERIFY(kiosk.start() && kiosk.buyByCard());
        QVERIFY(perform(kiosk, "blocked") && kiosk.waitFor("DISABLED"));
        kiosk.backOffice.call("ReturnPayment", QJsonObject{{"userSession", kiosk.session}, {"code", "1"}});
        QVERIFY(kiosk.waitUntil([&] { return !kiosk.core().paymentsToReturn()->isEmpty(); }));
        QVERIFY(perform(kiosk, "refusal") && perform(kiosk, "link lost"));
        // The link has to be gone before the message is sent, or the first run could still deliver
        // it.
        QVERIFY(kiosk.waitUntil([&] { return !kiosk.machine.model()->connected(); }));
        kiosk.core().findChild<IikoConnector *>()->rpcSendMessage("Money is missing", 3);
        // Being blocked is no reason for a restart, but the refused admission is.
        QVERIFY(kiosk.waitUntil([&] { return kiosk.machine.model()->disabledReasons().testFlag(AuthorizeError); }));
        QVERIFY(restarts(kiosk));
    }

    Counter kiosk;
    QVERIFY(kiosk.core().isValid());
    kiosk.core().findChild<QTimer *>("resendTimer")->setInterval(10);
    kiosk.machine.start();
    QVERIFY(kiosk.waitForMessage("Money is missing"));
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.calls("PaymentReturned").isEmpty(); }));
    // The payment was still waiting in paymentsToReturn() when the first run ended, and the second
    // reports it as not refunded.
    QCOMPARE(kiosk.calls("PaymentReturned").at(0)["refundStatus"], false);
    QCOMPARE(kiosk.calls("Authorize").at(0)["terminalBlocked"], true);
    QVERIFY(kiosk.waitFor("DISABLED"));
    kiosk.backOffice.call("UnblockTerminal");
    QVERIFY(kiosk.waitForIdle());
}

/// The back office does not answer before the restart, and not soon after it.
void RestarterTest::offersOrderOnce()
{
    auto kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->order());
    const QString session = kiosk->session;
    kiosk->backOffice.treat("finalize", refused);
    kiosk->backOffice.treat("resendOrder", ignored);
    kiosk->choose("card");
    QVERIFY(kiosk->dismiss("COMMIT_ERROR"));
    QVERIFY(kiosk->waitUntil([&] { return !kiosk->calls("resendOrder").isEmpty(); }));
    kiosk->expire("offerTimer");
    QVERIFY(kiosk->waitForMessage("Order 1 for 289.00 is paid") && kiosk->waitForIdle());
    kiosk->backOffice.call("UnblockTerminal"); // confirms the message
    // Only the unanswered resendOrder is left, which the next run has to take over.
    QVERIFY(kiosk->waitUntil([&] { return unfinishedRequests(*kiosk) == 1; }));
    QVERIFY(perform(*kiosk, "refusal") && perform(*kiosk, "link lost") && kiosk->waitFor("DISABLED"));
    QVERIFY(restarts(*kiosk));

    // The successor has a back office of its own, so the treatment has to be set again.
    kiosk = successorOf(std::move(kiosk));
    kiosk->backOffice.treat("resendOrder", ignored);
    QVERIFY(kiosk->core().isValid());
    kiosk->core().findChild<QTimer *>("resendTimer")->setInterval(10);
    kiosk->machine.start();
    QVERIFY(kiosk->waitUntil([&] { return !kiosk->calls("resendOrder").isEmpty(); }));
    kiosk->expire("offerTimer");
    QVERIFY(kiosk->waitForIdle());
    kiosk->backOffice.treat("resendOrder", {});
    QVERIFY(kiosk->waitUntil([&] { return unfinishedRequests(*kiosk) == 0; }));
    QVERIFY(kiosk->storedOrder(session)["sendStatus"].toBool());
    // The request was sent again until it was answered, but calls() counts such repeats once. A
    // second entry would be a second offer of the same order.
    QCOMPARE(kiosk->calls("resendOrder").size(), 1);
    QCOMPARE(kiosk->messages().filter("Order 1"), QStringList());
}

/// The kiosk dies while a gift card is held, and the next run restarts itself before it has an answer.
void RestarterTest::cancelsPaymentOnce()
{
    auto kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->order() && kiosk->redeem(50));
    kiosk->terminal().holds = true;
    kiosk->choose("card");
    QVERIFY(kiosk->waitUntil([&] { return kiosk->terminal().isHolding(); }));

    QSet<QString> requests;
    QStringList messages;
    for (const bool isLast : {false, true}) {
        kiosk = successorOf(std::move(kiosk));
        // Connected before the start, so that no request is missed. In the run that is not the
        // last, the link is cut while the request is being received, before an answer can come.
        connect(&kiosk->backOffice, &BackOfficeServer::received, this, [&, isLast](const QJsonObject &message) {
            if (message["method"] != "cancelPayment")
                return;
            requests.insert(message["id"].toString());
            if (!isLast)
                QVERIFY(perform(*kiosk, "refusal") && perform(*kiosk, "link lost"));
        });
        QVERIFY(kiosk->core().isValid());
        kiosk->core().findChild<QTimer *>("resendTimer")->setInterval(10);
        kiosk->machine.start();
        if (!isLast)
            QVERIFY(kiosk->waitFor("DISABLED") && restarts(*kiosk));
        else
            QVERIFY(kiosk->waitForMessage("asks now to cancel") && kiosk->waitForIdle());
        messages += kiosk->messages().filter("GIFT_CARD");
    }
    QVERIFY(kiosk->waitUntil([&] { return !QFile::exists(kiosk->folder.filePath("orders.sqlite.payment")); }));
    // The set holds request ids. One id for both runs means that the second repeated the request
    // of the first and did not make a new one.
    QCOMPARE(requests.size(), 1);
    QCOMPARE(messages.size(), 1);
}

void RestarterTest::printsOwedReceiptBefore()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.registrar().failures[Operations::PrintFiscalReceipt] = PrintStatus::FDOpened;
    kiosk.registrar().statusAfterFailure = veskfp::DeviceStatus::OutOfPaper;
    kiosk.choose("card");
    QVERIFY(kiosk.waitFor("FISCAL_ERROR"));
    // Gives a reason to restart while the receipt is still owed. The restart is then put off until
    // the registrar has paper again.
    kiosk.machine.setDisabled(PluginInternalError, {});
    QVERIFY(kiosk.dismiss("FISCAL_ERROR") && kiosk.waitFor("DISABLED"));
    kiosk.expire("restartTimer");
    QVERIFY(restartTimer(kiosk)->isActive());

    kiosk.registrar().status = {};
    QVERIFY(kiosk.waitUntil([&] { return !restartTimer(kiosk)->isActive(); }));
    QCOMPARE(kiosk.receipts().size(), 1);
}

/// Of an order that the staff were told to enter by hand, only the store knows that it must not come as well.
void RestarterTest::repairsOrderStoreBefore()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.backOffice.treat("finalize", internalError);
    connect(&kiosk.backOffice, &BackOfficeServer::received, this, [](const QJsonObject &request) {
        // The triggers are called INSERTs and UPDATEs and are dropped below under these names.
        // Until then each write to the table fails, so the kiosk cannot note what became of the
        // order.
        for (const QString write : {"INSERT", "UPDATE"}) {
            if (request["method"] == "finalize") // the disk is full just after the order was stored
                QSqlQuery().exec("CREATE TRIGGER " + write + "s BEFORE " + write
                                 + " ON orders BEGIN SELECT RAISE(FAIL, 'No'); END");
        }
    });
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitFor("DISABLED"));
    QVERIFY(kiosk.waitForMessage("Order 1 for 289.00 is paid, but could neither be placed nor stored"));
    kiosk.expire("restartTimer");
    QVERIFY(restartTimer(kiosk)->isActive());

    QVERIFY(QSqlQuery().exec("DROP TRIGGER INSERTs") && QSqlQuery().exec("DROP TRIGGER UPDATEs"));
    kiosk.expire("retryTimer");
    QVERIFY(kiosk.waitUntil([&] { return !restartTimer(kiosk)->isActive(); }));
    // The order never reached the back office, yet it is marked as sent, because the staff enter
    // it and a second one must not follow.
    QVERIFY(kiosk.storedOrder(kiosk.session)["sendStatus"].toBool());
}

// Needs no display, as only a QCoreApplication is created. The moc output is included below
// because the class with Q_OBJECT is defined in this source file.
QTEST_GUILESS_MAIN(RestarterTest)
#include "restartertest.moc"
