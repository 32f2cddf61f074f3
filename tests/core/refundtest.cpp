/*
 * Sells orders on a simulated kiosk and has the back office ask for the money back, with faults at
 * various points on the way. A ReturnPayment call queues a refund; in the state INPUT its code is
 * entered, then the terminal pays the card back, the registrar makes a return receipt, and a
 * PaymentReturned report tells the back office the outcome. The tests check the terminal's
 * refunds, the registrar's documents, the reports and the stored order. The recurring rule is that
 * a card gets its money once, however often the refund is asked for. The helpers work on
 * kiosk.session, the latest order.
 */
#include "counter.h"

#include <QSignalSpy>
#include <QSqlQuery>

using namespace std::chrono_literals;

// Each test builds its own Counter, so settings, scripted faults and queued refunds are not
// carried over by the class.
class RefundTest : public QObject
{
    Q_OBJECT

private slots:
    void refundsCardAndReturnsFiscalPart();
    void waitsForGuestAndSkipsTerminalWithoutCard();
    void returnsGiftCardThatPrefiscalReceiptCounted();
    void returnsReceiptWhoseLinesTheStoreMissed();
    void tellsWhenReceiptMayStand();
    void refundsWhatGiftCardHasPaid_data();
    void refundsWhatGiftCardHasPaid();
    void refusesUnknownOrder();
    void refusesOrderThatIsNotPaidYet();
    void dropsRefundOfForgottenOrder();
    void waitsForItsOwnConfirmation();
    void tellsOfLateRefusal();
    void paysCardOnceWhenAskedAgain_data();
    void paysCardOnceWhenAskedAgain();
    void leavesReturnInDoubtToStaff();
    void paysCardOnceWhenStoreFails_data();
    void paysCardOnceWhenStoreFails();
    void closesShiftWhileNobodyEntersCode();
    void keepsRefundThatTerminalRefuses();
    void offersNoOrderThatWasPaidBack_data();
    void offersNoOrderThatWasPaidBack();
    void printsKeptSlipBehindReturnWithoutIt();
    void dropsOneRefundAfterWrongCodes();
    void returnsAtRegistrarThatSold_data();
    void returnsAtRegistrarThatSold();
};

// Asks for the order that kiosk.session names at this moment. Once another guest has ordered, an
// earlier session has to be kept and sent by hand.
static void askForRefund(Counter &kiosk, const QString &code = "1234")
{
    kiosk.backOffice.call("ReturnPayment", QJsonObject{{"userSession", kiosk.session}, {"code", code}});
}

// True means only that a code was entered, not that it was right. The code has to be in tempCode
// before the confirmation, which carries none itself.
[[nodiscard]] static bool enterCode(Counter &kiosk, const QString &code = "1234")
{
    if (!kiosk.waitFor("INPUT"))
        return false;
    kiosk.core().set_tempCode(code);
    kiosk.core().paymentReturnConfirmed();
    return true;
}

// The way of a refund that succeeds, from the code to idle. It submits TO_IDLE itself rather than
// wait for the last page to time out. Where an error page is expected, use enterCode() and
// dismiss() instead.
[[nodiscard]] static bool finishRefund(Counter &kiosk)
{
    if (!enterCode(kiosk) || !kiosk.waitFor("REFUND_FIN"))
        return false;
    kiosk.machine.submitEvent("TO_IDLE");
    return kiosk.waitForIdle();
}

/// Like a lock or a full disk, which is gone by the time of the repair.
static void failUntilRepair(Counter &kiosk, const QString &column)
{
    // The query runs as it is constructed. The trigger fails each UPDATE that names this column,
    // while statements on other columns still pass. A column name cannot be bound as a value, so
    // it is put into the text.
    QSqlQuery trigger(
        QString("CREATE TRIGGER trouble BEFORE UPDATE OF %1 ON orders BEGIN SELECT RAISE(FAIL, 'No'); END")
            .arg(column));
    // The kiosk is the context, so the connection ends with it. The trigger goes when the model
    // signals that a repair has begun.
    QObject::connect(kiosk.machine.model(), &TheDataModel::databaseFixProcessingTrue, &kiosk,
                     [] { QSqlQuery().exec("DROP TRIGGER trouble"); });
}

// The whole body of a PaymentReturned call, so a comparison checks session, outcome and message
// together.
static QJsonObject report(const Counter &kiosk, bool success, const QString &message)
{
    return {{"userSession", kiosk.session}, {"refundStatus", success}, {"message", message}};
}

void RefundTest::refundsCardAndReturnsFiscalPart()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order() && kiosk.redeem(89.01));
    kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());
    askForRefund(kiosk);
    QVERIFY(finishRefund(kiosk));

    QCOMPARE(kiosk.terminal().refunds.size(), 1);
    // The order costs 289.00 and a gift card paid 89.01, so the card had 199.99 to pay. Only that
    // goes back to it, and the return receipt comes to the same sum.
    QCOMPARE(kiosk.terminal().refunds[0].amount, 19999);
    QCOMPARE(kiosk.terminal().refunds[0].reference, "1");
    QVERIFY(kiosk.printedText().contains("REFUNDED 1"));
    QCOMPARE(kiosk.returns().size(), 1);
    QCOMPARE(kiosk.returns()[0].payments.size(), 1);
    QCOMPARE(linesSum(kiosk.returns()[0]), 19999);
    QCOMPARE(kiosk.returns()[0].returnData["document"], 3);
    QCOMPARE(kiosk.calls("PaymentReturned"), QList{report(kiosk, true, "All ok")});
    // Nothing of the refund may stay behind, neither in the queue nor in the payment at hand.
    QVERIFY(kiosk.core().paymentsToReturn()->isEmpty() && !kiosk.core().tempPayment()->holdsRefund());
}

void RefundTest::waitsForGuestAndSkipsTerminalWithoutCard()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.choose("sbp");
    QVERIFY(kiosk.takeOrder());
    // The next order() changes kiosk.session, so the first one is kept here.
    const QString refunded = kiosk.session;

    QVERIFY(kiosk.order());
    kiosk.backOffice.call("ReturnPayment", QJsonObject{{"userSession", refunded}, {"code", "1234"}});
    // The refund has to be queued before the second guest pays, or the test would not show that it
    // waits for them.
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.core().paymentsToReturn()->isEmpty(); }));
    kiosk.choose("card");
    QVERIFY(kiosk.waitFor("BAKED"));
    kiosk.machine.onTapOrderNumber();
    QVERIFY(finishRefund(kiosk));

    // This order was paid by SBP, so the terminal has nothing to pay back, yet the return is still
    // registered. The flags of the two orders must not mix: the second is sent and not returned.
    QVERIFY(kiosk.terminal().refunds.isEmpty());
    QVERIFY(kiosk.storedOrder(refunded)["returnFiscalized"].toBool());
    QVERIFY(kiosk.storedOrder(kiosk.session)["sendStatus"].toBool());
    QVERIFY(!kiosk.storedOrder(kiosk.session)["returnStatus"].toBool());
}

void RefundTest::returnsGiftCardThatPrefiscalReceiptCounted()
{
    Counter kiosk({{"General/prefiscalMode", true}});
    // The first card pays 89.00 of 289.00 before the prefiscal receipt, which leaves 200.00 on it.
    QVERIFY(kiosk.start() && kiosk.order() && kiosk.redeem(89) && kiosk.waitFor("PAYMENT_SELECTION.PREF"));
    QVERIFY(kiosk.redeem(200) && kiosk.takeOrder());
    askForRefund(kiosk);
    QVERIFY(finishRefund(kiosk));

    // The second gift card pays these 200.00 after the receipt counted them as fiscal. The return
    // has to undo the receipt as registered, so it carries 200.00, although gift cards are
    // otherwise left out.
    QCOMPARE(fiscalPaymentsSum(kiosk.receipts().last()), 20000);
    QCOMPARE(linesSum(kiosk.returns().last()), 20000);
    QCOMPARE(fiscalPaymentsSum(kiosk.returns().last()), 20000);
}

void RefundTest::returnsReceiptWhoseLinesTheStoreMissed()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    // The trouble starts before the purchase, so the order's lines cannot be stored at first. The
    // return must still list the full 289.00.
    failUntilRepair(kiosk, "orderInfo");
    QVERIFY(kiosk.buyByCard());
    askForRefund(kiosk);
    QVERIFY(finishRefund(kiosk));

    QCOMPARE(kiosk.returns().size(), 1);
    QCOMPARE(linesSum(kiosk.returns()[0]), 28900);
    QCOMPARE(kiosk.calls("PaymentReturned"), QList{report(kiosk, true, "All ok")});
}

void RefundTest::tellsWhenReceiptMayStand()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    // As a power cut behind the payment leaves it: the registrar may have got further.
    QVERIFY(QSqlQuery().exec("UPDATE orders SET orderInfo=NULL, fiscalizeStatus=0, sellReceiptData=NULL"));
    askForRefund(kiosk);
    // The card is paid back, but without the sale's data no return is made. The refund ends on an
    // error page and is reported as failed, because a receipt may still stand.
    QVERIFY(enterCode(kiosk) && kiosk.dismiss("FISCAL_ERROR") && kiosk.waitForIdle());

    QCOMPARE(kiosk.terminal().refunds.size(), 1);
    QVERIFY(kiosk.returns().isEmpty());
    QCOMPARE(kiosk.calls("PaymentReturned"), QList{report(kiosk, false, "Couldn't print or fiscalize refund")});
}

void RefundTest::refundsWhatGiftCardHasPaid_data()
{
    // The gift card pays all 289.00, so nothing fiscal is left. A registrar content with a payment
    // line gets a receipt of zero; one that needs a sum gets none.
    QTest::addColumn<bool>("needsSum");
    QTest::addColumn<int>("receipts");
    QTest::newRow("a registrar that wants a payment") << false << 1;
    QTest::newRow("one that wants a sum") << true << 0;
}

void RefundTest::refundsWhatGiftCardHasPaid()
{
    QFETCH(bool, needsSum);
    QFETCH(int, receipts);
    Counter kiosk;
    QVERIFY(kiosk.start());
    kiosk.registrar().needsPayment = true;
    kiosk.registrar().needsSum = needsSum;
    QVERIFY(kiosk.order() && kiosk.redeem(289) && kiosk.takeOrder());
    QCOMPARE(kiosk.receipts().size(), receipts);
    // The order counts as fiscalized even when no receipt was made, so that its refund does not
    // take the missing receipt for a fault.
    QVERIFY(kiosk.storedOrder(kiosk.session)["fiscalizeStatus"].toBool());

    askForRefund(kiosk);
    QVERIFY(finishRefund(kiosk));
    // There are as many returns as receipts, and success is reported in both cases.
    QCOMPARE(kiosk.returns().size(), receipts);
    QCOMPARE(kiosk.calls("PaymentReturned"), QList{report(kiosk, true, "All ok")});
}

void RefundTest::refusesUnknownOrder()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    kiosk.session = "nobody";
    askForRefund(kiosk);
    // The refusal comes at once: no code is asked for, and the kiosk stays ready for a guest.
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.calls("PaymentReturned").isEmpty(); }));
    QCOMPARE(kiosk.calls("PaymentReturned"), QList{report(kiosk, false, "Order not found in database")});
    QVERIFY(kiosk.isReadyForGuest());
}

void RefundTest::refusesOrderThatIsNotPaidYet()
{
    Counter kiosk({{"General/prefiscalMode", true}});
    QVERIFY(kiosk.start() && kiosk.order());
    // The terminal holds the payment, so the request arrives while the order is stored but unpaid.
    kiosk.terminal().holds = true;
    kiosk.choose("card");
    QVERIFY(kiosk.waitUntil([&] { return kiosk.terminal().isHolding(); }));
    askForRefund(kiosk);
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.calls("PaymentReturned").isEmpty(); }));
    // Released only after the refusal has come; otherwise the order might be paid by the time the
    // request is looked at.
    kiosk.terminal().release();
    QVERIFY(kiosk.takeOrder());
    // Compared after the order is taken, so a refund that came to life later would show up as a
    // second report.
    QCOMPARE(kiosk.calls("PaymentReturned"), QList{report(kiosk, false, "Order not found in database")});
}

void RefundTest::dropsRefundOfForgottenOrder()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    askForRefund(kiosk);
    QVERIFY(kiosk.waitFor("INPUT"));
    QVERIFY(QSqlQuery().exec("DELETE FROM orders")); // as a repair may do
    // The order vanished between the request and the code. The refund ends on the terminal's error
    // page and leaves the queue, so that it does not ask for a code again.
    QVERIFY(enterCode(kiosk) && kiosk.dismiss("TERMINAL_ERROR") && kiosk.waitForIdle());
    QCOMPARE(kiosk.calls("PaymentReturned"), QList{report(kiosk, false, "Order not found in database")});
    QVERIFY(kiosk.core().paymentsToReturn()->isEmpty());
}

void RefundTest::waitsForItsOwnConfirmation()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    // An hour keeps the timer from firing by itself, so reports go out again only where the loop
    // expires it.
    kiosk.core().findChild<QTimer *>("resendTimer")->setInterval(1h);
    kiosk.backOffice.treat("PaymentReturned", ignored);
    kiosk.backOffice.call("ReturnPayment", QJsonObject{{"userSession", "somebody else"}, {"code", "1"}});
    askForRefund(kiosk);
    // Two reports are now unanswered: the refusal for the unknown session and the result of this
    // refund.
    QVERIFY(enterCode(kiosk) && kiosk.waitUntil([&] { return kiosk.calls("PaymentReturned").size() == 2; }));

    kiosk.backOffice.treat("PaymentReturned", {});
    QSignalSpy answers(kiosk.core().findChild<IikoConnector *>(), &IikoConnector::onRpcPaymentReturned);
    // One answer arrives in each round. The first belongs to the other session, so the second
    // round must still find COMMIT; only the second answer may end the wait.
    for (int count = 1; count <= 2; ++count) {
        QCOMPARE(kiosk.state(), "COMMIT");
        kiosk.expire("resendTimer");
        QVERIFY(kiosk.waitUntil([&] { return answers.size() == count; }));
        // Gives the chart time to react, so that a wrong step after the first answer would be
        // seen.
        QCoreApplication::processEvents();
    }
    QVERIFY(kiosk.waitFor("REFUND_FIN"));
}

void RefundTest::tellsOfLateRefusal()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    kiosk.backOffice.treat("PaymentReturned", ignored);
    askForRefund(kiosk);
    QVERIFY(enterCode(kiosk) && kiosk.waitFor("COMMIT"));
    // Without an answer, this timer ends the wait, and the guest sees the refund as finished.
    kiosk.expire("refundReportTimer");
    QVERIFY(kiosk.waitFor("REFUND_FIN"));
    kiosk.machine.submitEvent("TO_IDLE");
    QVERIFY(kiosk.waitForIdle());

    kiosk.backOffice.treat("PaymentReturned", refused);
    kiosk.expire("resendTimer");
    QVERIFY(kiosk.waitUntil([&] { return kiosk.calls("PaymentReturned").size() > 1; }));
    // The refusal arrives when the guest is long gone. The back office is told of the failure, and
    // the idle kiosk shows no error.
    QCOMPARE(kiosk.calls("PaymentReturned").last(), report(kiosk, false, "Refund placing error"));
    QCOMPARE(kiosk.state(), "IDLE");
}

void RefundTest::paysCardOnceWhenAskedAgain_data()
{
    // How far the registrar got before the return broke off: before registering, after it, or
    // unknown.
    QTest::addColumn<int>("progress");
    QTest::newRow("the return was not registered") << int(PrintStatus::FDOpened);
    QTest::newRow("it was, but not printed") << int(PrintStatus::FDFiscalized);
    QTest::newRow("nobody knows") << int(PrintStatus::InDoubt);
}

void RefundTest::paysCardOnceWhenAskedAgain()
{
    QFETCH(int, progress);
    Counter kiosk({{"Printing/printSlipsAfterReceipts", true}});
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    // The fault lasts for one attempt, as the second request gets through without its being
    // cleared here.
    kiosk.registrar().failures[Operations::PrintFiscalReturnReceipt] = PrintStatus(progress);
    askForRefund(kiosk);
    QVERIFY(enterCode(kiosk) && kiosk.dismiss("FISCAL_ERROR") && kiosk.waitForIdle());
    askForRefund(kiosk);
    QVERIFY(finishRefund(kiosk));

    // Two requests, one payment to the card. Where the first return was registered after all, it
    // counts as the one return and is not made again.
    QCOMPARE(kiosk.terminal().refunds.size(), 1);
    QCOMPARE(kiosk.returns().size(), 1);
    QCOMPARE(kiosk.printedText().count("REFUNDED 1"), 1); // the second return has no slip
    QCOMPARE(kiosk.calls("PaymentReturned"),
             (QList{report(kiosk, false, "Couldn't print or fiscalize refund"), report(kiosk, true, "All ok")}));
}

void RefundTest::leavesReturnInDoubtToStaff()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    // The first attempt knows of no doubt. The second must tell the registrar that the one before
    // it ended in doubt, hence false, then true.
    for (const bool wasInDoubt : {false, true}) {
        kiosk.registrar().failures[Operations::PrintFiscalReturnReceipt] = PrintStatus::InDoubt;
        askForRefund(kiosk);
        QVERIFY(enterCode(kiosk) && kiosk.dismiss("FISCAL_ERROR") && kiosk.waitForIdle());
        QCOMPARE(kiosk.registrar().documents.last().params.isInDoubt, wasInDoubt);
    }
    askForRefund(kiosk);
    QVERIFY(finishRefund(kiosk));
    // The third request ends without another return, which might be a second one. A single message
    // leaves the matter to the staff.
    QVERIFY(kiosk.returns().isEmpty());
    QCOMPARE(kiosk.messages().filter("The registrar does not tell").size(), 1);
}

void RefundTest::paysCardOnceWhenStoreFails_data()
{
    QTest::addColumn<QString>("column");
    QTest::addColumn<bool>("failsRefund");
    // In the first row the store fails before the card is paid, and one request is enough. In the
    // second it fails right after, so the refund stops and is asked for again.
    QTest::newRow("when the refund is asked for") << "returnNeeded" << false;
    QTest::newRow("when the card has got its money") << "returnStatus" << true;
}

void RefundTest::paysCardOnceWhenStoreFails()
{
    QFETCH(QString, column);
    QFETCH(bool, failsRefund);
    Counter kiosk({{"Printing/printSlipsAfterReceipts", true}});
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    // Set after the purchase, so that only the refund's own writes run into it.
    failUntilRepair(kiosk, column);

    askForRefund(kiosk);
    if (failsRefund) {
        QVERIFY(enterCode(kiosk) && kiosk.dismiss("FISCAL_ERROR") && kiosk.waitForIdle());
        askForRefund(kiosk);
    }
    QVERIFY(finishRefund(kiosk));

    // The failed write must not make the kiosk forget that the card already has its money.
    QCOMPARE(kiosk.terminal().refunds.size(), 1);
    QCOMPARE(kiosk.returns().size(), 1);
    QCOMPARE(kiosk.printedText().count("REFUNDED 1"), int(failsRefund)); // or it is on the return
    QCOMPARE(kiosk.calls("PaymentReturned").last(), report(kiosk, true, "All ok"));
}

void RefundTest::closesShiftWhileNobodyEntersCode()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    askForRefund(kiosk);
    QVERIFY(kiosk.waitFor("INPUT"));
    kiosk.expire("resetTimer");
    // Lets a wrong transition happen before the state is checked.
    QCoreApplication::processEvents();
    QCOMPARE(kiosk.state(), "INPUT"); // there is nothing else to do

    kiosk.backOffice.call("CafeSessionChanged", QJsonObject{{"state", "closing"}});
    // The timer may expire only once the model knows of the closing; before that it leaves the
    // kiosk in INPUT, as shown above.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.machine.model()->sessionToBeClosed(); }));
    kiosk.expire("resetTimer");
    QVERIFY(kiosk.waitUntil([&] { return kiosk.registrar().shift == veskfp::ShiftState::Closed; }));

    kiosk.backOffice.call("CafeSessionChanged", QJsonObject{{"state", "opening"}});
    // Closing the shift has not dropped the refund: INPUT comes back, and the code still works.
    QVERIFY(enterCode(kiosk) && kiosk.waitFor("REFUND_FIN"));
    kiosk.expire("resetTimer"); // nobody touches the last page either
    QVERIFY(kiosk.waitForIdle());
    QCOMPARE(kiosk.terminal().refunds.size(), 1);
}

void RefundTest::keepsRefundThatTerminalRefuses()
{
    Counter kiosk({{"Printing/printSlipsAfterReceipts", true}});
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    // One outcome for each of the next three attempts; the fourth finds the list used up and
    // succeeds.
    kiosk.terminal().outcomes << ScriptedTerminal::Declined << ScriptedTerminal::Refusal
                              << ScriptedTerminal::SilentRefusal;
    askForRefund(kiosk);
    // There is only one request. Each dismissed error leads back to INPUT with the same refund,
    // and no return is registered meanwhile.
    for (int i = 0; i < 3; ++i)
        QVERIFY(enterCode(kiosk) && kiosk.dismiss("TERMINAL_ERROR"));
    QVERIFY(kiosk.returns().isEmpty());

    QVERIFY(finishRefund(kiosk));
    // Only the slip of the successful attempt is on the return, while each of the three failures
    // sent its own message.
    QCOMPARE(kiosk.returns().at(0).templateArgs["Slip"].toStringList(), QStringList{"REFUNDED 1"});
    QCOMPARE(kiosk.messages().count("Refund error"), 3);
}

void RefundTest::offersNoOrderThatWasPaidBack_data()
{
    // The back office has refused the paid order. isAnswered tells whether it also answered the
    // repeated offer, isPaidBack whether the refund succeeds.
    QTest::addColumn<bool>("isAnswered");
    QTest::addColumn<bool>("isPaidBack");
    QTest::newRow("refused before") << true << true;
    QTest::newRow("not answered yet") << false << true;
    QTest::newRow("the terminal does not pay back") << true << false;
}

void RefundTest::offersNoOrderThatWasPaidBack()
{
    QFETCH(bool, isAnswered);
    QFETCH(bool, isPaidBack);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.backOffice.treat("finalize", refused);
    kiosk.backOffice.treat("resendOrder", isAnswered ? refused : ignored);
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitUntil([&] { return !kiosk.calls("resendOrder").isEmpty(); }));
    // With no answer to the repeated offer, this timer has to end the wait before the kiosk can
    // become idle.
    if (!isAnswered)
        kiosk.expire("offerTimer");
    QVERIFY(kiosk.waitForIdle());

    askForRefund(kiosk);
    if (isPaidBack) {
        QVERIFY(finishRefund(kiosk));
    } else {
        kiosk.terminal().outcomes << ScriptedTerminal::Declined;
        QVERIFY(enterCode(kiosk) && kiosk.waitFor("TERMINAL_ERROR"));
    }
    // From here on an offered order would be accepted, so whether it is placed depends on the
    // kiosk alone.
    kiosk.backOffice.treat("resendOrder", {});
    kiosk.expire("resendTimer");
    kiosk.machine.submitEvent("AFTER_ERROR");
    kiosk.backOffice.call("MenuChanged"); // either leads through the maintenance, which looks for unsent orders
    const int menus = kiosk.calls("GetDirectory").size();
    // One more GetDirectory call shows that the maintenance has come round.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.calls("GetDirectory").size() > menus; }));
    // A declined refund is still queued and asks for its code again.
    QVERIFY(kiosk.waitFor(isPaidBack ? "IDLE" : "INPUT"));
    // An order whose money went back must not reach the kitchen; one that is still paid for must.
    QCOMPARE(kiosk.backOffice.answers.orders.isPlaced(kiosk.session), !isPaidBack);
}

void RefundTest::printsKeptSlipBehindReturnWithoutIt()
{
    Counter kiosk({{"Printing/printSlipsAfterReceipts", true}});
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    // This registrar cannot print a return with the slip in it, so the slip follows as plain text
    // and is the last document.
    kiosk.registrar().lacks = {Operations::PrintTemplateDocument};
    askForRefund(kiosk);
    QVERIFY(finishRefund(kiosk));
    QCOMPARE(kiosk.registrar().documents.last().operation, Operations::PrintTextLines);
    QCOMPARE(kiosk.registrar().documents.last().params.textLines, QStringList{"REFUNDED 1"});
}

void RefundTest::dropsOneRefundAfterWrongCodes()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    // Two refunds of one order, told apart by their codes alone. Both must be queued before the
    // first code is entered.
    askForRefund(kiosk, "1111");
    askForRefund(kiosk, "1234");
    QVERIFY(kiosk.waitUntil([&] { return kiosk.core().paymentsToReturn()->count() == 2; }));
    // The code fits neither request. Five misses use up the first one only.
    for (int i = 0; i < 5; ++i)
        QVERIFY(enterCode(kiosk, "0000"));
    QVERIFY(kiosk.waitFor("REFUND_FIN"));
    kiosk.machine.submitEvent("TO_IDLE");

    // The second refund still takes 1234, which shows that the one with 1111 was dropped. No wait
    // for idle comes before it, since the kiosk goes straight on to the next code.
    QVERIFY(finishRefund(kiosk));
    QCOMPARE(kiosk.calls("PaymentReturned"),
             (QList{report(kiosk, false, "Wrong code, too many attempts"), report(kiosk, true, "All ok")}));
}

void RefundTest::returnsAtRegistrarThatSold_data()
{
    QTest::addColumn<QString>("seller");
    QTest::addColumn<int>("returner");
    // Scripted1 is the device at index 0, which makes the return although its hours are over. The
    // second name fits no device of this kiosk, so the return goes to the one on duty, at index 1.
    QTest::newRow("outside its hours") << "Scripted1" << 0;
    QTest::newRow("which has been replaced") << "Pirit1" << 1;
}

void RefundTest::returnsAtRegistrarThatSold()
{
    QFETCH(QString, seller);
    QFETCH(int, returner);
    // The first device's minute is half a day away.
    const QTime start = QTime::currentTime().hour() < 12 ? QTime(18, 0) : QTime(6, 0);
    // The first registrar works for one minute only, at 09:30 for example from 18:00 to 18:01, so
    // the second makes the sale.
    Counter kiosk({{"FP2/type", "Scripted"},
                   {"FiscalSchedule/mode", "Default"},
                   {"FiscalSchedule/firstStart", start.toString("hh:mm")},
                   {"FiscalSchedule/firstEnd", start.addSecs(60).toString("hh:mm")}});
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    QCOMPARE(kiosk.registrar(1).registered(Operations::PrintFiscalReceipt).size(), 1);
    // Checked first, because REPLACE changes nothing, and reports no error, when the name is not
    // there.
    QVERIFY(kiosk.storedOrder(kiosk.session)["orderParams"].toString().contains("Scripted2"));

    // The stored name is all that says who sold, so changing it makes the sale another
    // registrar's.
    QVERIFY(QSqlQuery().exec("UPDATE orders SET orderParams=REPLACE(orderParams, 'Scripted2', '" + seller + "')"));
    askForRefund(kiosk);
    QVERIFY(finishRefund(kiosk));
    QCOMPARE(kiosk.registrar(returner).registered(Operations::PrintFiscalReturnReceipt).size(), 1);
}

// Runs the tests on a QCoreApplication: timers and queued calls get an event loop, and no display
// is needed.
QTEST_GUILESS_MAIN(RefundTest)
#include "refundtest.moc"
