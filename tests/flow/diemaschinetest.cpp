/*
 * Leads the kiosk's state machine through visits by named steps and checks what is left over: held
 * payments, timers, order numbers, receipts and reasons for being disabled. init() builds a new
 * Kiosk before each test and each data row and waits for IDLE, so rows share no machine. Steps
 * usually go through perform(), which lets the event loop run after each one; a test that needs
 * two things at the same moment calls the Kiosk directly. Longer paths are put together from
 * toPayment and toPrinting.
 */
#include "kiosk.h"

#include <QSignalSpy>
#include <QTest>

/// What one guest, or a late answer, leaves behind for the next one.
class DieMaschineTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void init();
    void endsHeldPaymentWithVisit_data();
    void endsHeldPaymentWithVisit();
    void chargesNobodyAfterVisit();
    void callsOffPaymentWhileItIsPrepared_data();
    void callsOffPaymentWhileItIsPrepared();
    void waitsForGuestFromRepairOn();
    void cancelsNothingOfNextGuest();
    void showsOrderNumberToEachGuest_data();
    void showsOrderNumberToEachGuest();
    void waitsForGuestOnFinalScreen();
    void warnsBeforeVisitEnds();
    void remembersUnpaidReceipt();
    void marksReceiptForRepair_data();
    void marksReceiptForRepair();
    void disablesKiosk_data();
    void disablesKiosk();
    void tellsReasonsBesideClosedShift_data();
    void tellsReasonsBesideClosedShift();

private:
    void perform(const QStringList &steps);

    std::unique_ptr<Kiosk> m_kiosk;
};

static const QStringList toPayment{"START", "toPaymentPhase", "toPaymentPhase"};
// Has to stay below toPayment, from which it is built: statics of one file are initialised in the
// order they are written.
static const QStringList toPrinting = toPayment + QStringList{"toProcessing", "paymentSuccess", "placingSuccess"};

void DieMaschineTest::initTestCase()
{
    // Only debug and info lines are muted, warnings and errors of these categories still show.
    QLoggingCategory::setFilterRules("zet.*.debug=false\nzet.*.info=false");
}

void DieMaschineTest::init()
{
    m_kiosk = std::make_unique<Kiosk>();
    m_kiosk->start();
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void DieMaschineTest::perform(const QStringList &steps)
{
    for (const QString &step : steps) {
        m_kiosk->perform(step);
        // Events queued by a step are delivered before the next step, which may depend on the
        // state they lead to.
        QCoreApplication::processEvents();
    }
}

// Each row is named after the state its steps lead to, and the test compares that name with
// heldPayment(). Renaming a row therefore changes what is expected.
void DieMaschineTest::endsHeldPaymentWithVisit_data()
{
    QTest::addColumn<QStringList>("steps");
    const QStringList confirmed{"TO_PROC", "afterAuthExtPayments(true)"};

    QTest::newRow("AUTH_INIT") << QStringList();
    QTest::newRow("AUTH_PROC") << QStringList{"TO_PROC"};
    QTest::newRow("AUTH_ERR") << QStringList{"TO_PROC", "authError"};
    QTest::newRow("EXT_CONF") << confirmed;
    QTest::newRow("EXT_PROC") << confirmed + QStringList{"toExtPaymentProc"};
    QTest::newRow("EXT_ERR") << confirmed + QStringList{"onExtPaymentError"};
}

void DieMaschineTest::endsHeldPaymentWithVisit()
{
    QFETCH(QStringList, steps);
    perform(toPayment + QStringList{"authExtPayments(true)"} + steps);
    QCOMPARE(m_kiosk->heldPayment(), QTest::currentDataTag());

    // Both would put an error page over the idle screen.
    QSignalSpy refused(m_kiosk.get(), &DieMaschine::enteredExtPAuthErr);
    // The watching begins only now, because the rows AUTH_ERR and EXT_ERR go through such an error
    // on their way here.
    int failed = 0;
    m_kiosk->connectToEvent("entered.EXT_ERR", this, [&failed](const QScxmlEvent &) { ++failed; });

    // Going home must bring both the visit and the held payment back to rest, with no error state
    // in between.
    perform({"TO_HOMEPAGE"});
    QCOMPARE(m_kiosk->state(), "IDLE");
    QCOMPARE(m_kiosk->heldPayment(), "EXTERNAL_IDLE");
    QCOMPARE(refused.count(), 0);
    QCOMPARE(failed, 0);
}

void DieMaschineTest::chargesNobodyAfterVisit()
{
    perform(toPayment + QStringList{"authExtPayments(false)", "TO_HOMEPAGE"});
    QSignalSpy charged(m_kiosk.get(), &DieMaschine::enteredExtPProc);
    // The answer comes when the guest has already gone, and it must not start a charge.
    perform({"afterAuthExtPayments(false)"});
    QCOMPARE(charged.count(), 0);
}

void DieMaschineTest::callsOffPaymentWhileItIsPrepared_data()
{
    QTest::addColumn<QStringList>("steps");
    QTest::newRow("not answered") << QStringList{"callOffExtPayment"};
    // Both steps are handed over before the event loop runs, so the payment would go on if the
    // answer won over the call-off.
    QTest::newRow("answered just now") << QStringList{"afterAuthExtPayments(false)", "callOffExtPayment"};
}

void DieMaschineTest::callsOffPaymentWhileItIsPrepared()
{
    QFETCH(QStringList, steps);
    perform(toPayment + QStringList{"authExtPayments(false)"});
    QCOMPARE(m_kiosk->heldPayment(), "AUTH_PROC");
    // Goes past this class's perform(), which would let the machine handle the first step before
    // the second is given.
    for (const QString &step : steps) // at once
        m_kiosk->perform(step);
    QCoreApplication::processEvents();
    QCOMPARE(m_kiosk->state(), "PAYMENT_SELECTION");
    QCOMPARE(m_kiosk->heldPayment(), "EXTERNAL_IDLE");
}

void DieMaschineTest::waitsForGuestFromRepairOn()
{
    QTimer *limit = m_kiosk->timer("tryFixTimer");
    // A coarse timer may be off by 5 percent, which could blur the half second measured here.
    limit->setTimerType(Qt::PreciseTimer);
    perform(toPayment + QStringList{"toProcessing", "paymentError"});
    // Sleeping without the event loop lets time pass while no event is handled.
    QTest::qSleep(500);
    const int timeLeft = limit->remainingTime();
    int timeToDecide = 0;
    // Read at the moment of the signal. Had the repair not started the limit anew, no more than
    // timeLeft would remain: with a limit of 10 s, for example, at most 9.5 s instead of about 10
    // s.
    connect(m_kiosk.get(), &DieMaschine::fixed, this, [&] { timeToDecide = limit->remainingTime(); });
    perform({"paymentFixed"});
    QVERIFY(timeToDecide > timeLeft);
}

void DieMaschineTest::cancelsNothingOfNextGuest()
{
    // The first guest's payment fails and is refused, and the next guest gets as far as the
    // payment.
    perform(toPayment + QStringList{"toProcessing", "paymentError", "paymentRefuse"} + toPayment);
    int cancelled = 0;
    m_kiosk->connectToEvent("UNFIXABLE", this, [&cancelled](const QScxmlEvent &) { ++cancelled; });
    // This late answer belongs to the guest before, so it must not raise UNFIXABLE for the present
    // one.
    perform({"paymentUnfixable"});
    QCOMPARE(cancelled, 0);
}

// Three ways for the last visit to end, each with other steps through printing and timers. None
// may change what the next guest meets.
void DieMaschineTest::showsOrderNumberToEachGuest_data()
{
    QTest::addColumn<QStringList>("lastVisit");
    QTest::newRow("tapped it away") << toPrinting + QStringList{"printSuccess", "orderNumberTimer", "onTapOrderNumber"};
    QTest::newRow("got no receipt") << toPrinting
            + QStringList{"printErrorArgless", "showReceiptTimer", "afterErrorTimer"};
    QTest::newRow("took their time") << toPrinting
            + QStringList{"continueInteractions", "printSuccess", "orderNumberTimer", "onTapOrderNumber"};
}

void DieMaschineTest::showsOrderNumberToEachGuest()
{
    QFETCH(QStringList, lastVisit);
    m_kiosk->setOrderNumberSkip(true);
    perform(lastVisit);
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
    m_kiosk->setShowReceiptTimer(3000);
    // A minute is far longer than the test needs, so this timer does not run out and the tap below
    // comes too early.
    m_kiosk->timer("orderNumberTimer")->setInterval(60000);

    perform(toPrinting + QStringList{"printSuccess", "onTapOrderNumber"}); // too early to have read the number
    QCOMPARE(m_kiosk->state(), "BAKED");
    // The guest of the third row had asked to continue; no timer from that may run for this one.
    QVERIFY(!m_kiosk->timer("furtherInteractionsTimer")->isActive());
    perform({"showReceiptTimer"});
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void DieMaschineTest::waitsForGuestOnFinalScreen()
{
    QSignalSpy over(m_kiosk.get(), &DieMaschine::postCheckoutTimeout);
    // Here showReceiptTimer comes before printSuccess, while the receipt is still being printed.
    perform(toPrinting + QStringList{"showReceiptTimer"});
    m_kiosk->setShowReceiptTimer(3000);
    perform({"continueInteractions", "printSuccess"});
    // After continueInteractions neither the earlier showReceiptTimer nor the finished print may
    // end the visit.
    QCOMPARE(m_kiosk->state(), "BAKED");

    // The end takes two steps: the first reports postCheckoutTimeout, the second leads back to
    // IDLE.
    perform({"furtherInteractionsTimer"});
    QTRY_COMPARE(over.count(), 1);
    perform({"showReceiptTimer"});
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void DieMaschineTest::warnsBeforeVisitEnds()
{
    QTimer *const warning = m_kiosk->timer("sessionWarnTimer");
    perform({"START"});
    QVERIFY(warning->isActive());
    perform({"TO_IDLE"});
    QVERIFY(!warning->isActive());

    // Zero turns the warning off: neither START nor restartResetTimer may start it.
    m_kiosk->setSessionWarnTimer(0);
    perform({"START", "restartResetTimer"});
    QVERIFY(!warning->isActive());
}

void DieMaschineTest::remembersUnpaidReceipt()
{
    m_kiosk->silent = {"pendingReceiptProcessing"};
    m_kiosk->setPrefiscal(true);
    perform(toPayment + QStringList{"toPrefiscalPrinting"});
    // The receipt counts as registered before any money has come, and then the payment fails.
    m_kiosk->model()->update_receiptFiscalized(true);
    perform({"toProcessing", "paymentError"});

    bool remembered = false;
    connect(m_kiosk.get(), &DieMaschine::clearGuest, this, [&] {
        // The mark must be set by the time clearGuest is sent, because the next line drops the
        // flag that tells of the registered receipt.
        remembered = m_kiosk->model()->pendingReceipt();
        m_kiosk->model()->update_receiptFiscalized(false); // it goes with the guest's data
    });
    perform({"paymentUnfixable"});
    QVERIFY(remembered);
    perform({"afterErrorTimer"});
    // The mark outlives the guest's data, so the receipt is still taken up after the visit.
    QTRY_VERIFY(m_kiosk->model()->pendingReceiptProcessing());
}

// A receipt is marked when money and registration disagree: paid but not registered, or registered
// but not paid. With a return it is the other way round: the payment has failed, so a return that
// was not registered leaves a receipt without money, and a registered one settles it.
void DieMaschineTest::marksReceiptForRepair_data()
{
    QTest::addColumn<bool>("prefiscal");
    QTest::addColumn<QStringList>("steps");
    QTest::addColumn<bool>("registered");
    QTest::addColumn<bool>("pending");

    const QStringList toReceipt = toPayment + QStringList{"toPrefiscalPrinting"};
    const QStringList toReturn = toReceipt + QStringList{"toProcessing", "paymentFail", "toPaymentSelect"};
    QTest::newRow("paid, not registered") << false << toPrinting << false << true;
    QTest::newRow("paid and registered") << false << toPrinting << true << false;
    QTest::newRow("unpaid, not registered") << true << toReceipt << false << false;
    QTest::newRow("unpaid, but registered") << true << toReceipt << true << true;
    QTest::newRow("return not registered") << true << toReturn << false << true;
    QTest::newRow("return registered") << true << toReturn << true << false;
}

void DieMaschineTest::marksReceiptForRepair()
{
    QFETCH(bool, prefiscal);
    QFETCH(QStringList, steps);
    QFETCH(bool, registered);
    QFETCH(bool, pending);

    m_kiosk->setPrefiscal(prefiscal);
    perform(steps);
    // When a return is being printed, the receipt itself was registered earlier; in the other rows
    // it was not.
    m_kiosk->model()->update_receiptFiscalized(m_kiosk->isPrefPrintCancel());
    // Printing fails in each row; the status alone tells whether the document was registered
    // before that.
    m_kiosk->printError(registered ? veskfp::PrintStatus::FDFiscalized : veskfp::PrintStatus::FDOpened);
    QTRY_COMPARE(m_kiosk->state(), "FISCAL_ERROR");
    QCOMPARE(m_kiosk->model()->pendingReceipt(), pending);
}

void DieMaschineTest::disablesKiosk_data()
{
    QTest::addColumn<DisabledReason>("reason");
    QTest::addColumn<QString>("message");
    QTest::addColumn<int>("level");
    QTest::addColumn<bool>("irreversible");
    // Only the block from POS has level 2, the other reasons have 3. The flag cannot be read off
    // the message: the printer row is irreversible without the word in its text.
    QTest::newRow("blocked") << BlockedFromPos << "Blocked from POS. why" << 2 << false;
    QTest::newRow("refused") << AuthorizeError << "Authorize error. why" << 3 << false;
    QTest::newRow("settings") << SettingsMismatch << "why. Irreversible." << 3 << true;
    QTest::newRow("printer") << FiscalPrinterError << "Fiscal printer error. why" << 3 << true;
}

void DieMaschineTest::disablesKiosk()
{
    QFETCH(DisabledReason, reason);
    QFETCH(QString, message);
    QFETCH(int, level);
    QFETCH(bool, irreversible);

    QSignalSpy disabled(m_kiosk.get(), &DieMaschine::enteredDisabled);
    // A number that is no known reason is logged and has no other effect, so the list below holds
    // a single signal.
    QTest::ignoreMessage(QtCriticalMsg, "Unknown reason to disable kiosk");
    m_kiosk->setDisabled(DisabledReason(3), "why");
    m_kiosk->setDisabled(reason, "why");
    QTRY_COMPARE(m_kiosk->state(), "DISABLED");
    QCOMPARE(disabled, QList<QVariantList>({{message, level}}));

    m_kiosk->setEnabled(reason);
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
    // Enabling brings the kiosk back to IDLE but does not clear the flag.
    QCOMPARE(m_kiosk->model()->irreversible(), irreversible);

    m_kiosk->reopenSession();
    // value(1) gives an empty list until the second signal is there, so it can be polled.
    QTRY_COMPARE(disabled.value(1), QVariantList({"Close shift", 1}));
}

void DieMaschineTest::tellsReasonsBesideClosedShift_data()
{
    QTest::addColumn<QStringList>("steps");
    QTest::addColumn<QStringList>("told");
    const QString closing = "onServerSessionChanged(false)";
    const QString reason = "Kiosk plugin returned 'Internal Error'. why. Irreversible.";

    // The same error twice in a row is told once.
    QTest::newRow("at night") << QStringList{closing, "error", "error"} << QStringList{"Close shift", reason};
    QTest::newRow("the closing overtakes a visit")
        << toPayment + QStringList{"error", closing, "TO_HOMEPAGE"} << QStringList{reason};
    // The block is lifted before the visit ends, so only the error is left to tell. As in the row
    // above, the closed shift is not told on its own.
    QTest::newRow("a later reason has passed")
        << toPayment + QStringList{"error", "block", "unblock", closing, "TO_HOMEPAGE"} << QStringList{reason};
}

void DieMaschineTest::tellsReasonsBesideClosedShift()
{
    QFETCH(QStringList, steps);
    QFETCH(QStringList, told);
    QStringList reasons;
    // Takes the message and leaves out the level, as a slot may have fewer arguments than its
    // signal.
    connect(m_kiosk.get(), &DieMaschine::enteredDisabled, this,
            [&reasons](const QString &reason) { reasons << reason; });

    // The words error, block and unblock belong to this test and stand for calls with arguments;
    // other steps go to perform().
    for (const QString &step : steps) {
        if (step == "error")
            m_kiosk->setDisabled(PluginInternalError, "why");
        else if (step == "block")
            m_kiosk->setDisabled(BlockedFromPos, {});
        else if (step == "unblock")
            m_kiosk->setEnabled(BlockedFromPos);
        else
            perform({step});
        Kiosk::settle();
    }
    QCOMPARE(m_kiosk->state(), "DISABLED");
    QCOMPARE(reasons, told);
}

QTEST_GUILESS_MAIN(DieMaschineTest)
#include "diemaschinetest.moc"
