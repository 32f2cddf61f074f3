/*
 * Puts a Kiosk and its data model into trouble between visits and checks that it recovers. A test
 * names in silent the steps that are to get no answer, raises flags on the model and starts the
 * checks from IDLE. It then ends time limits by hand or plays the missing answers itself. What
 * counts is the state reached, how often a repair was begun and how many shift closings were
 * started.
 */
#include "kiosk.h"

#include <QSignalSpy>
#include <QTest>

/// The maintenance and the cash shift: whatever fails, the kiosk sells again once the trouble is over.
class TheDataModelTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void init();
    void givesUpSilentStep_data();
    void givesUpSilentStep();
    void waitsForBusyTerminal();
    void letsSlowPrinterFinish();
    void closesShiftWithUnsentOrdersAndNoLink();
    void sellsOnlyInOpenShift();
    void repairsReceiptInOpenShift();
    void repairsStoreThatBreaksInMaintenance();
    void sellsAfterLaterRepair();
    void reopensShift_data();
    void reopensShift();
    void closesShiftWhenTerminalIsBack();
    void closesShiftThoughTerminalIsBusy();
    void closesShiftOnce();
    void staysDisabledWhileShiftCloses();
    void sellsAfterFailedClosing();
    void givesUpPrinterThatHangs();
    void opensShiftAfterNeedlessClosing();

private:
    void begin();

    std::unique_ptr<Kiosk> m_kiosk;
    // Belongs to m_kiosk and goes with it, so init() has to fetch it again for each new kiosk.
    TheDataModel *m_data = nullptr;
};

void TheDataModelTest::initTestCase()
{
    QLoggingCategory::setFilterRules("zet.*.debug=false\nzet.*.info=false");
}

void TheDataModelTest::init()
{
    m_kiosk = std::make_unique<Kiosk>();
    m_data = m_kiosk->model();
}

void TheDataModelTest::begin()
{
    m_kiosk->start();
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void TheDataModelTest::givesUpSilentStep_data()
{
    // The row name is the flag of the step that stays silent, and cause is the flag that makes the
    // step necessary. It is empty where givesUpSilentStep() needs no extra flag.
    QTest::addColumn<QByteArray>("cause");
    QTest::newRow("terminalCheckProcessing") << QByteArray();
    QTest::newRow("configUpdateProcessing") << QByteArray("configPending");
    QTest::newRow("themeUpdateProcessing") << QByteArray("themePending");
    QTest::newRow("menuUpdateProcessing") << QByteArray();
    QTest::newRow("databaseFixProcessing") << QByteArray("databaseFixRequired");
    QTest::newRow("findNotSendOrders") << QByteArray();
    QTest::newRow("resendOrdersProcessing") << QByteArray();
    QTest::newRow("pendingReceiptProcessing") << QByteArray("pendingReceipt");
}

void TheDataModelTest::givesUpSilentStep()
{
    QFETCH(QByteArray, cause);
    const QString flag = QTest::currentDataTag();

    begin();
    m_kiosk->silent = {flag};
    m_kiosk->unsentOrders = flag == "resendOrdersProcessing";
    if (!cause.isEmpty())
        QVERIFY(QMetaObject::invokeMethod(m_data, "update_" + cause, Q_ARG(bool, true)));
    m_kiosk->setMenuPending(true);
    m_kiosk->toNextFromIdle();
    Kiosk::settle();
    QCOMPARE(m_kiosk->state(), "MAINTENANCE");
    // Shows that the kiosk hangs in the very step the row is about. A misspelt row name fails here
    // too, since an unknown property reads as false.
    QVERIFY(m_data->property(flag.toLatin1()).toBool());

    m_kiosk->perform("maintenanceTimer");
    // Where the kiosk goes depends on the step, so the test asks only that it doesn't stay.
    QTRY_VERIFY(m_kiosk->state() != "MAINTENANCE");
}

void TheDataModelTest::waitsForBusyTerminal()
{
    begin();
    m_kiosk->silent = {"terminalCheckProcessing"};
    m_kiosk->setMenuPending(true);
    m_kiosk->toNextFromIdle();
    QTRY_COMPARE(m_kiosk->state(), "MAINTENANCE");
    m_kiosk->perform("maintenanceTimer");
    QTRY_COMPARE(m_kiosk->state(), "CHECKS_DELAY");
    // A terminal that gave no answer in time counts as not working.
    QVERIFY(!m_kiosk->getHardwareStatus()["Terminal"]);

    // The second round gets a long limit, so that it can't run out before the late answer below
    // arrives.
    m_kiosk->timer("maintenanceTimer")->setInterval(45000);
    m_kiosk->submitEvent("NEXT");
    QTRY_COMPARE(m_kiosk->state(), "MAINTENANCE");
    m_kiosk->setTerminalCheckSuccess(); // late, of the first check
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void TheDataModelTest::letsSlowPrinterFinish()
{
    begin();
    QSignalSpy repair(m_data, &TheDataModel::pendingReceiptProcessingTrue);
    m_kiosk->silent = {"pendingReceiptProcessing"};
    m_data->update_pendingReceipt(true);
    m_kiosk->toNextFromIdle();
    QTRY_COMPARE(repair.count(), 1);
    // From here the printer is at work. That makes the difference to givesUpSilentStep(): one
    // limit running out must not end the maintenance now.
    m_data->update_fiscalSessionActive(true);

    // Emits the signal directly, without touching the timer itself.
    QMetaObject::invokeMethod(m_kiosk->timer("maintenanceTimer"), "timeout"); // once
    Kiosk::settle();
    QCOMPARE(m_kiosk->state(), "MAINTENANCE");
    m_kiosk->submitEvent("NEXT"); // the delay between two checks is over
    Kiosk::settle();
    // Still the first repair: a second one must not start while the printer is busy with the
    // receipt.
    QCOMPARE(repair.count(), 1);

    // The receipt is cleared before the step ends, so that nothing is pending any more when the
    // kiosk goes on.
    m_data->update_pendingReceipt(false);
    m_data->update_pendingReceiptProcessing(false);
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void TheDataModelTest::closesShiftWithUnsentOrdersAndNoLink()
{
    begin();
    m_kiosk->unsentOrders = true;
    m_kiosk->onServerSessionChanged(false); // the last news before the back office is switched off
    m_kiosk->setConnected(false);
    QTRY_VERIFY(m_data->hasNotSendOrders());
    // Orders that can't be sent without a link must not hold up the closing for ever, so it
    // follows once the time limit is over.
    m_kiosk->perform("maintenanceTimer");
    QTRY_COMPARE(m_kiosk->shiftsClosed, 1);

    m_kiosk->timer("maintenanceTimer")->setInterval(45000);
    m_kiosk->unsentOrders = true; // the store still has them
    // Made only now, so that it counts just what is sent again after the link is back.
    QSignalSpy resent(m_data, &TheDataModel::resendOrder);
    m_kiosk->setConnected(true);
    m_kiosk->onServerSessionChanged(true);
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
    QCOMPARE(resent.count(), 1);
}

void TheDataModelTest::sellsOnlyInOpenShift()
{
    begin();
    // No call of toNextFromIdle() is needed: the closed shift alone takes the kiosk out of IDLE.
    m_data->update_sessionOpen(false); // closed at the registrar itself
    QTRY_COMPARE(m_kiosk->state(), "MAINTENANCE");
    m_data->setSessionOpened();
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void TheDataModelTest::repairsReceiptInOpenShift()
{
    begin();
    QSignalSpy repair(m_data, &TheDataModel::pendingReceiptProcessingTrue);
    m_data->update_sessionExpired(true);
    m_data->update_pendingReceipt(true);
    m_kiosk->toNextFromIdle();
    QTRY_COMPARE(m_kiosk->state(), "CHECKS_DELAY");
    // In an expired shift the receipt has to wait. Its repair begins only after reopenSession(),
    // and then just once.
    QCOMPARE(repair.count(), 0);

    m_kiosk->reopenSession();
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
    QCOMPARE(repair.count(), 1);
}

void TheDataModelTest::repairsStoreThatBreaksInMaintenance()
{
    begin();
    // Breaks the store at the moment the unsent orders are looked up, when the maintenance is
    // already under way. The handle is kept because the next round would otherwise break it again.
    const auto reading = connect(m_data, &TheDataModel::findNotSendOrdersTrue, this,
                                 [this] { m_data->update_databaseFixRequired(true); });
    m_kiosk->setMenuPending(true);
    m_kiosk->toNextFromIdle();
    QTRY_COMPARE(m_kiosk->state(), "CHECKS_DELAY");

    disconnect(reading);
    m_kiosk->submitEvent("NEXT");
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void TheDataModelTest::sellsAfterLaterRepair()
{
    begin();
    m_kiosk->silent = {"databaseFixProcessing"};
    m_data->update_databaseFixRequired(true);
    QTRY_VERIFY(m_data->databaseFixProcessing());
    // The test plays the end of a failed repair, since the silent step reports none.
    m_data->update_databaseFixProcessing(false);
    m_data->update_databaseFixFaied(true);
    QTRY_COMPARE(m_kiosk->state(), "DISABLED");

    // The repair that retryTimer brings about has to be answered this time.
    m_kiosk->silent.clear();
    m_kiosk->perform("retryTimer");
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void TheDataModelTest::reopensShift_data()
{
    QTest::addColumn<QString>("before");
    QTest::addColumn<QString>("after");
    QTest::newRow("between guests") << "IDLE"
                                    << "IDLE";
    QTest::newRow("while blocked") << "DISABLED"
                                   << "DISABLED";
}

void TheDataModelTest::reopensShift()
{
    QFETCH(QString, before);
    QFETCH(QString, after);

    begin();
    if (before == "DISABLED")
        m_kiosk->setDisabled(BlockedFromPos, {});
    QTRY_COMPARE(m_kiosk->state(), before);

    QSignalSpy reopened(m_kiosk.get(), &DieMaschine::sessionReopened);
    m_kiosk->reopenSession();
    // Compares the whole record of the spy: one signal, carrying true. A second signal or a false
    // would fail.
    QTRY_COMPARE(reopened, QList<QVariantList>({{true}}));
    QCOMPARE(m_kiosk->shiftsClosed, 1);
    // Reopening the shift doesn't lift a block set from elsewhere, so a blocked kiosk stays
    // DISABLED.
    QTRY_COMPARE(m_kiosk->state(), after);
    QVERIFY(m_data->sessionOpen());
}

void TheDataModelTest::closesShiftWhenTerminalIsBack()
{
    begin();
    m_kiosk->terminalWorks = false;
    m_kiosk->onServerSessionChanged(false);
    QTRY_COMPARE(m_kiosk->state(), "DISABLED");
    // With a terminal that doesn't work, the closing is put off and not merely tried in vain.
    QCOMPARE(m_kiosk->shiftsClosed, 0);

    m_kiosk->terminalWorks = true;
    m_kiosk->perform("retryTimer");
    QTRY_COMPARE(m_kiosk->shiftsClosed, 1);
    QVERIFY(!m_data->sessionOpen());
}

void TheDataModelTest::closesShiftThoughTerminalIsBusy()
{
    begin();
    m_kiosk->silent = {"terminalCheckProcessing"};
    m_kiosk->onServerSessionChanged(false);
    QTRY_COMPARE(m_kiosk->state(), "MAINTENANCE");
    // A terminal that gives no answer delays the closing only until the limit runs out, unlike one
    // known not to work.
    m_kiosk->perform("maintenanceTimer");
    QTRY_COMPARE(m_kiosk->shiftsClosed, 1);
}

void TheDataModelTest::closesShiftOnce()
{
    begin();
    m_kiosk->silent = {"sessionClosing"};
    m_kiosk->onServerSessionChanged(false);
    // The counter goes up when a closing starts, not when it ends, so it reads 1 although this one
    // never gets its answer.
    QTRY_COMPARE(m_kiosk->shiftsClosed, 1);
    m_data->update_fiscalDevicesOK(false); // the staff changes the paper while the terminal is still busy
    m_data->update_fiscalDevicesOK(true);
    QCOMPARE(m_kiosk->shiftsClosed, 1);

    m_data->update_sessionClosing(false); // it failed
    m_kiosk->onServerSessionChanged(false);
    // Compared without waiting: the repeated news must start the new closing within the call
    // itself.
    QCOMPARE(m_kiosk->shiftsClosed, 2);
}

void TheDataModelTest::staysDisabledWhileShiftCloses()
{
    begin();
    m_kiosk->silent = {"sessionClosing"};
    m_kiosk->setDisabled(BlockedFromPos, {});
    QTRY_COMPARE(m_kiosk->state(), "DISABLED");
    m_kiosk->onServerSessionChanged(false);
    QVERIFY(m_data->sessionClosing());

    m_kiosk->setEnabled(BlockedFromPos);
    Kiosk::settle();
    // The block is gone, but the running closing is a reason of its own to stay DISABLED.
    QCOMPARE(m_kiosk->state(), "DISABLED");

    // The back office opens its shift before the kiosk has closed: it closes and opens too.
    m_kiosk->onServerSessionChanged(true);
    // Plays the two answers that the silent closing is waiting for, the terminal's totals first
    // and then the registrar's.
    m_data->reconciliationFinished();
    m_data->fiscalFinished();
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void TheDataModelTest::sellsAfterFailedClosing()
{
    begin();
    m_kiosk->silent = {"sessionClosing"};
    m_kiosk->onServerSessionChanged(false);
    QTRY_VERIFY(m_data->sessionClosing());
    m_data->update_sessionClosing(false);

    m_kiosk->silent.clear();
    m_kiosk->onServerSessionChanged(true);
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
    // One closing that failed and one made up for before the kiosk sells again.
    QCOMPARE(m_kiosk->shiftsClosed, 2);
}

void TheDataModelTest::givesUpPrinterThatHangs()
{
    begin();
    QSignalSpy repair(m_data, &TheDataModel::pendingReceiptProcessingTrue);
    m_kiosk->silent = {"pendingReceiptProcessing"};
    m_data->update_pendingReceipt(true);
    m_kiosk->toNextFromIdle();
    QTRY_COMPARE(repair.count(), 1);
    m_data->update_fiscalSessionActive(true);

    m_kiosk->perform("maintenanceTimer");
    QTRY_COMPARE(m_kiosk->state(), "CHECKS_DELAY");
    m_kiosk->timer("maintenanceTimer")->setInterval(45000);
    m_kiosk->cancelDelayedEvent({}); // the test ends the delay itself
    m_kiosk->submitEvent("NEXT");
    Kiosk::settle();
    // The limit has been given up, yet the printer still counts as busy, so the next check must
    // not send the receipt a second time.
    QCOMPARE(repair.count(), 1);

    // Cleared before the printer is free, so that the repair started by the next check is
    // answered.
    m_kiosk->silent.clear();
    m_data->update_fiscalSessionActive(false);
    m_kiosk->submitEvent("NEXT");
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void TheDataModelTest::opensShiftAfterNeedlessClosing()
{
    // Doesn't use begin(), which waits for IDLE, because the kiosk starts with its shift closed.
    // The back office asks for a closing all the same, and opens its shift before that closing is
    // finished.
    m_kiosk->silent = {"sessionClosing"};
    m_data->update_sessionOpen(false);
    m_kiosk->start();
    m_kiosk->onServerSessionChanged(false);
    QTRY_COMPARE(m_kiosk->shiftsClosed, 1);

    m_kiosk->onServerSessionChanged(true);
    Kiosk::settle();
    m_data->reconciliationFinished();
    m_data->fiscalFinished();
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

QTEST_GUILESS_MAIN(TheDataModelTest)
#include "thedatamodeltest.moc"
