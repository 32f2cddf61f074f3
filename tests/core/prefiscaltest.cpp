/*
 * Checks the mode in which the receipt is printed before the payment: money is taken only against
 * a receipt, and a receipt without money is matched by one return. `init` starts a kiosk in this
 * mode with an order of 289.00 ready to be paid. The tests then make the terminal, the registrar
 * or the back office decline, hang or ignore calls, steer the chart by events, and compare
 * receipts, returns, stored orders and booked payments. Sums are in hundredths, so that order is
 * 28900.
 */
#include "counter.h"

#include <QSignalSpy>

/// The receipt comes before the payment, and is cancelled by a return when the payment does not come.
class PrefiscalTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup() { kiosk.reset(); }

    void printsReceiptFirstAndNumberLast();
    void registersElectronicReceiptOnce();
    void cancelsReceiptOnEveryWayOut_data();
    void cancelsReceiptOnEveryWayOut();
    void cancelsReceiptWithNextShift();
    void repeatsNoHoldWhileReceiptIsCancelled();
    void cancelsHoldThatReceiptHasMissed();
    void cancelsHoldWithItsReceipt();
    void printsNewReceiptForAnotherPayment();
    void asksForMoneyWhenOrderIsNoLongerFree();
    void asksForNewPricesAfterCancelling();
    void takesNoMoneyWithoutReceipt_data();
    void takesNoMoneyWithoutReceipt();
    void returnsOnceWhenReturnJams_data();
    void returnsOnceWhenReturnJams();
    void keepsReceiptOfPaidOrderThatFailed_data();
    void keepsReceiptOfPaidOrderThatFailed();

private:
    std::unique_ptr<Counter> kiosk;
};

void PrefiscalTest::init()
{
    kiosk = std::make_unique<Counter>(QVariantMap{{"General/prefiscalMode", true}});
    QVERIFY(kiosk->start() && kiosk->order());
}

void PrefiscalTest::printsReceiptFirstAndNumberLast()
{
    // Without template documents the order number is expected among the printed text, which is
    // compared below.
    kiosk->registrar().lacks = {Operations::PrintTemplateDocument};
    kiosk->terminal().holds = true;
    kiosk->choose("card");
    QVERIFY(kiosk->waitUntil([&] { return kiosk->terminal().isHolding(); }));
    // The terminal still holds the guest, so a receipt found here was printed before the money
    // came.
    QCOMPARE(fiscalPaymentsSum(kiosk->receipts().at(0)), 28900);
    kiosk->terminal().release();
    QVERIFY(kiosk->takeOrder());

    QCOMPARE(kiosk->printedText(),
             (QStringList{"APPROVED 1", "", "Your order number is", "1", "", "Enjoy your meal!"}));
    QCOMPARE(kiosk->receipts().size(), 1);
    QVERIFY(kiosk->returns().isEmpty());
    const QVariantMap stored = kiosk->storedOrder(kiosk->session);
    QVERIFY(stored["sendStatus"].toBool() && stored["fiscalizeStatus"].toBool() && !stored["paymentInfo"].isNull());
}

void PrefiscalTest::registersElectronicReceiptOnce()
{
    kiosk->customer().set_receiptDeliveryMethod(ReceiptDeliveryType::Sms);
    kiosk->choose("sbp");
    QVERIFY(kiosk->takeOrder());
    QCOMPARE(kiosk->registrar().registered(Operations::Fiscalize).size(), 1);
    // An electronic receipt is registered by Fiscalize and must not appear on paper as well.
    QVERIFY(kiosk->receipts().isEmpty() && kiosk->returns().isEmpty());
}

void PrefiscalTest::cancelsReceiptOnEveryWayOut_data()
{
    QTest::addColumn<QString>("type");
    QTest::addColumn<QString>("state");
    QTest::addColumn<QString>("event");

    const auto row = [](const char *name, QString type, QString state, QString event) {
        QTest::newRow(name) << type << state << event;
    };
    row("the guest gives up", "card", "TRY_FIX", "TO_IDLE");
    row("the terminal is broken", "card", "TRY_FIX", "UNFIXABLE");
    row("the QR code is not used", "sbp", "EXT_PROC", "TO_HOMEPAGE");
    row("the gift card is not shown", "giftcard", "AUTH_INIT", "TO_EXT_CANCEL");
}

void PrefiscalTest::cancelsReceiptOnEveryWayOut()
{
    QFETCH(QString, type);
    QFETCH(QString, state);
    QFETCH(QString, event);
    // Both obstacles are set for each row: the declined card concerns the card rows, the ignored
    // hold the QR code.
    kiosk->terminal().outcomes << ScriptedTerminal::Declined;
    kiosk->backOffice.treat("holdPayment", ignored);
    kiosk->choose(type);
    QVERIFY(kiosk->waitFor(state));
    kiosk->machine.submitEvent(event);

    if (event == "UNFIXABLE")
        QVERIFY(kiosk->dismiss("TERMINAL_ERROR"));
    // Giving up the gift card leads back to the choice of payment, not out of the visit, so the
    // guest has to leave by a second event.
    if (event == "TO_EXT_CANCEL") {
        QVERIFY(kiosk->waitFor("PAYMENT_SELECTION.PREF"));
        kiosk->machine.submitEvent("TO_HOMEPAGE");
    }
    QVERIFY(kiosk->waitForIdle());
    QCOMPARE(kiosk->returns().size(), 1);
    QCOMPARE(linesSum(kiosk->returns()[0]), 28900);
    QCOMPARE(kiosk->returns()[0].returnData["document"], 2);
    QVERIFY(kiosk->storedOrder(kiosk->session).isEmpty());
}

void PrefiscalTest::cancelsReceiptWithNextShift()
{
    kiosk->backOffice.treat("holdPayment", ignored);
    kiosk->choose("sbp");
    QVERIFY(kiosk->waitFor("EXT_PROC"));
    // The shift is closed before the guest leaves, so the return finds no open shift and must be
    // printed nevertheless.
    kiosk->registrar().shift = veskfp::ShiftState::Closed; // by hand
    kiosk->machine.submitEvent("TO_HOMEPAGE");
    QVERIFY(kiosk->waitForIdle());
    QCOMPARE(kiosk->returns().size(), 1);
}

// The guest's session, and with it what the link repeats, lasts until the return is printed.
void PrefiscalTest::repeatsNoHoldWhileReceiptIsCancelled()
{
    // The next guest's order below changes the kiosk's session, so this one is kept for the last
    // check.
    const QString session = kiosk->session;
    kiosk->backOffice.treat("holdPayment", ignored);
    kiosk->choose("sbp");
    QVERIFY(kiosk->waitUntil([&] { return !kiosk->calls("holdPayment").isEmpty(); }));
    // The held registrar keeps the return unfinished, and with it the session, while the resend
    // timer runs out.
    kiosk->registrar().holds = true;
    kiosk->machine.submitEvent("TO_HOMEPAGE");
    QVERIFY(
        kiosk->waitUntil([&] { return kiosk->registrar().isHolding() && !kiosk->calls("cancelPayment").isEmpty(); }));

    // From here a repeated hold would be accepted and booked, so the empty list at the end proves
    // that none was sent, or that none was left standing.
    kiosk->backOffice.treat("holdPayment", {});
    kiosk->expire("resendTimer");
    kiosk->registrar().release();
    QVERIFY(kiosk->waitForIdle() && kiosk->order());
    QCOMPARE(kiosk->backOffice.answers.orders.payments(session), Booked());
}

void PrefiscalTest::cancelsHoldThatReceiptHasMissed()
{
    // As with points, which are asked for before there is a receipt.
    kiosk->backOffice.treat("holdPayment", ignored);
    kiosk->customer().selectPaymentType("giftcard");
    QVERIFY(kiosk->waitFor("AUTH_INIT"));
    kiosk->machine.submitEvent("TO_PROC");
    QVERIFY(kiosk->waitFor("EXT_CONF"));
    // The guest asks for 89 of the 289. If the hold stood, the card would owe 200, while the
    // receipt being printed is for the whole sum.
    kiosk->customer().set_paymentAmount(89);
    kiosk->machine.toExtPaymentProc();
    QVERIFY(kiosk->waitUntil([&] { return !kiosk->calls("holdPayment").isEmpty(); }));

    kiosk->registrar().holds = true;
    kiosk->choose("card");
    QVERIFY(kiosk->waitUntil([&] { return kiosk->registrar().isHolding(); }));
    // The spy tells when the late answer has reached the kiosk. Releasing the registrar earlier
    // would not test an answer that comes during printing.
    QSignalSpy answers(kiosk->core().findChild<IikoConnector *>(), &IikoConnector::onRpcHoldPayment);
    kiosk->backOffice.treat("holdPayment", {});
    kiosk->expire("resendTimer");
    QVERIFY(kiosk->waitUntil([&] { return !answers.isEmpty(); }));
    kiosk->registrar().release();
    QVERIFY(kiosk->takeOrder());

    // The terminal must ask for exactly what the receipt says, and the late hold must not remain
    // beside the card's 28900.
    QCOMPARE(kiosk->terminal().payments.at(0).amount, fiscalPaymentsSum(kiosk->receipts().at(0)));
    QCOMPARE(kiosk->bookedPayments(), (Booked{{"Card", 28900}}));
}

void PrefiscalTest::cancelsHoldWithItsReceipt()
{
    kiosk->backOffice.treat("holdPayment", ignored);
    kiosk->choose("sbp");
    QVERIFY(kiosk->waitUntil([&] { return !kiosk->calls("holdPayment").isEmpty(); }));
    // Unanswered baskets keep the kiosk waiting for prices after the return, which leaves time for
    // the hold's late answer.
    kiosk->backOffice.treat("SubmitBasket", ignored);
    kiosk->machine.callOffExtPayment();
    QVERIFY(kiosk->waitUntil([&] { return kiosk->returns().size() == 1; }));

    // The answers come while the kiosk asks for new prices.
    kiosk->backOffice.treat("holdPayment", {});
    kiosk->backOffice.treat("SubmitBasket", {});
    // The timer is started with 50 ms, not expired at once, so the repeated calls go out while the
    // chart is already being waited for.
    kiosk->core().findChild<QTimer *>("resendTimer")->start(50);
    QVERIFY(kiosk->waitFor("PAYMENT_SELECTION.PREF"));
    kiosk->choose("card");
    QVERIFY(kiosk->takeOrder());
    QCOMPARE(kiosk->bookedPayments(), (Booked{{"Card", 28900}}));
}

void PrefiscalTest::printsNewReceiptForAnotherPayment()
{
    QVERIFY(kiosk->redeem(100) && kiosk->waitFor("PAYMENT_SELECTION.PREF"));
    kiosk->choose("card");
    QVERIFY(kiosk->takeOrder());

    QCOMPARE(kiosk->returns().size(), 1);
    QCOMPARE(kiosk->receipts().size(), 2);
    // The gift card covers 100.00, so the second receipt is for 28900 - 10000 = 18900, and the
    // first one is returned.
    QCOMPARE(linesSum(kiosk->receipts()[1]), 18900);
    QCOMPARE(kiosk->bookedPayments(), (Booked{{"GIFT_CARD", 10000}, {"Card", 18900}}));
}

void PrefiscalTest::asksForNewPricesAfterCancelling()
{
    kiosk->terminal().outcomes << ScriptedTerminal::Declined;
    kiosk->choose("card");
    QVERIFY(kiosk->waitFor("TRY_FIX"));
    kiosk->backOffice.answers.orders.setDiscount(kiosk->session, 10);
    // The delay makes the kiosk wait for the prices; with a hasty choice the receipt would still
    // show the old sum.
    kiosk->backOffice.treat("SubmitBasket", {.delay = 100});
    kiosk->machine.toPaymentSelect();
    QVERIFY(kiosk->waitFor("PAYMENT_SELECTION.PREF"));
    kiosk->choose("card");
    QVERIFY(kiosk->takeOrder());

    QCOMPARE(linesSum(kiosk->returns().at(0)), 28900);
    // Ten per cent off 28900 gives 26010. The return keeps the old sum, since it has to match the
    // receipt it cancels.
    QCOMPARE(linesSum(kiosk->receipts().at(1)), 26010);
    QCOMPARE(kiosk->terminal().payments.at(0).amount, 26010);
}

void PrefiscalTest::asksForMoneyWhenOrderIsNoLongerFree()
{
    const auto price = [this](int discount) {
        kiosk->backOffice.answers.orders.setDiscount(kiosk->session, discount);
        kiosk->data().forceSyncBasket();
    };
    price(100);
    QVERIFY(kiosk->waitUntil([&] { return kiosk->basket().remainingSum() == 0; }));
    price(0);
    // The discount has just been taken back and nothing is waited for, so the guest passes on what
    // was a free order. The spy starts here to see the chart enter the choice of payment anew.
    QSignalSpy choices(&kiosk->machine, &DieMaschine::enteredPaymentSelection);
    kiosk->passWithoutPayment();
    QVERIFY(kiosk->waitUntil([&] { return !choices.isEmpty(); }));
    kiosk->choose("card");
    QVERIFY(kiosk->takeOrder());
    QCOMPARE(kiosk->bookedPayments(), (Booked{{"Card", 28900}}));
}

// The point of the jam travels as an int and is cast back to PrintStatus by the tests that fetch
// it.
static void addJams()
{
    QTest::addColumn<int>("progress");
    QTest::newRow("before it is registered") << int(PrintStatus::FDOpened);
    QTest::newRow("after it is registered") << int(PrintStatus::FDFiscalized);
}

void PrefiscalTest::takesNoMoneyWithoutReceipt_data()
{
    addJams();
}

void PrefiscalTest::takesNoMoneyWithoutReceipt()
{
    QFETCH(int, progress);
    kiosk->registrar().failures[Operations::PrintFiscalReceipt] = PrintStatus(progress);
    kiosk->choose("card");
    QVERIFY(kiosk->dismiss("FISCAL_ERROR") && kiosk->waitForIdle());

    QVERIFY(kiosk->terminal().payments.isEmpty());
    // Equal counts fit both rows: a receipt that was registered needs its return, and one that was
    // not must have none.
    QCOMPARE(kiosk->returns().size(), kiosk->receipts().size());
    QVERIFY(kiosk->storedOrder(kiosk->session).isEmpty());
}

void PrefiscalTest::returnsOnceWhenReturnJams_data()
{
    addJams();
}

void PrefiscalTest::returnsOnceWhenReturnJams()
{
    QFETCH(int, progress);
    kiosk->registrar().failures[Operations::PrintFiscalReturnReceipt] = PrintStatus(progress);
    kiosk->terminal().outcomes << ScriptedTerminal::Declined;
    kiosk->choose("card");
    QVERIFY(kiosk->waitFor("TRY_FIX"));
    kiosk->machine.toPaymentSelect();
    QVERIFY(kiosk->dismiss("FISCAL_ERROR") && kiosk->waitForIdle());

    // One return is wanted wherever it jams: made again if it was not yet registered, not repeated
    // if it was.
    QCOMPARE(kiosk->returns().size(), 1);
    QVERIFY(kiosk->storedOrder(kiosk->session).isEmpty());
}

void PrefiscalTest::keepsReceiptOfPaidOrderThatFailed_data()
{
    QTest::addColumn<bool>("printsText");
    QTest::newRow("with a notice") << true;
    QTest::newRow("from a registrar that prints only receipts") << false;
}

void PrefiscalTest::keepsReceiptOfPaidOrderThatFailed()
{
    QFETCH(bool, printsText);
    if (!printsText)
        kiosk->registrar().lacks = {Operations::PrintTextLines};
    // The spy is set before the payment because the signal may come before the error state has
    // been waited for.
    QSignalSpy told(&kiosk->machine, &DieMaschine::placingErrorPrintSuccess); // the page that sends to the cashier
    kiosk->backOffice.treat("finalize", refused);
    kiosk->choose("card");
    QVERIFY(kiosk->waitFor("COMMIT_ERROR") && kiosk->waitUntil([&] { return !told.isEmpty(); }));
    QVERIFY(kiosk->dismiss("COMMIT_ERROR") && kiosk->waitForIdle());

    // A registrar without text lines prints no notice, yet the page must still send the guest to
    // the cashier.
    QCOMPARE(kiosk->printedText().contains("COULD NOT SEND THE ORDER"), printsText);
    QVERIFY(!kiosk->printedText().contains("Your order number is"));
    // The guest has paid and the back office has the order, although its answer was a refusal, so
    // the receipt stands and nothing is returned.
    QCOMPARE(kiosk->receipts().size(), 1);
    QVERIFY(kiosk->returns().isEmpty());
    QVERIFY(kiosk->backOffice.answers.orders.isPlaced(kiosk->session));
}

QTEST_GUILESS_MAIN(PrefiscalTest)
#include "prefiscaltest.moc"
