/*
 * Plays guests who shop, pay and ask for refunds, and checks both what the screen shows and what
 * reached the terminal, the registrar and the back office. A test builds its own TavrinKiosk,
 * fills a basket and goes on to the choice of payment. Faults must be set before the tap that
 * meets them: outcomes are queued on the terminal, and kiosk.tell makes a call go unanswered or
 * refused. A late answer is made by "ignore", then "answer" and "drop", because the kiosk asks
 * again once the link is lost. Sums at the terminal are in hundredths, so 44.50 on the page is
 * 4450 there.
 */
#include "mishaps.h"
#include "tavrinvisit.h"

#include <QQuickItem>

using Operations = veskfp::FiscalPrinter::Operations;

class TavrinPaymentTest : public QObject
{
    Q_OBJECT

private slots:
    void triesAnotherCardAndIsRefunded();
    void paysByQrCodeOrAtTheCheckout();
    void asksForTheRestWhenADishIsSoldOut();
    void asksForTheRestOfAPartPayment();
    void tellsTheNewSumBeforeTheCard();
    void changesTheWayToPayAfterTheReceipt();
    void tellsOfReceiptThatCannotBeSent();
    // Qt Test fills the table from the slot ending in _data and then runs its namesake once for
    // each row, so every row starts with a new kiosk.
    void takesNoMoneyForAGift_data();
    void takesNoMoneyForAGift();
    void showsAPaidOfferWithoutTheLabelOfAGift();
    void showsEachFailure_data();
    void showsEachFailure();
};

// One long visit: backing out at the age question or at the choice of payment must leave the order
// payable, two failed card attempts must not lose it, and the money can be returned afterwards.
void TavrinPaymentTest::triesAnotherCardAndIsRefunded()
{
    // Allowing email is what brings up "Send check"; with the default settings the next test finds
    // only "Print check".
    TavrinKiosk kiosk({{"PostMenu/showLocatorPage", true}, {"General/allowedReceiptDeliveryMethods", "email"}});
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    awaitSession(kiosk, guest);
    scanIntoBasket(kiosk, guest, beerCode);
    guest.tap("To cart");
    guest.tap("cartPage/Pay");
    guest.tap("ageVerificationPage/Cancel");
    guest.tap("cartPage/Pay");
    guest.tap("ageVerificationPage/Continue");
    guest.tap("paymentSelectionPage/Cancel");
    guest.tap("cartPage/Pay");

    guest.tap("Send check");
    // Applying with nothing typed must keep the popup open and show the error.
    guest.tap("receiptEmailPopup/Apply");
    guest.tap("receiptEmailPopup/field");
    guest.sees("Invalid email address", "email");
    guest.type("keyboardDrawer", "AB@CD.EF");
    guest.tap("keyboardDrawer/Continue");
    guest.tap("receiptEmailPopup/Apply");
    guest.sees("Email added successfully", "email done");
    guest.tap("receiptEmailPopup/Close");
    guest.shoot("selection");

    // Outcomes are used up in order: the first attempt gets Error, the second Declined, and the
    // third finds none left and goes through.
    kiosk.terminal().outcomes << ScriptedTerminal::Error << ScriptedTerminal::Declined;
    // Both stops are set before the tap, as the payment starts with it. They let the test look at
    // the page during the payment and again during the repair, and each needs its own release().
    kiosk.terminal().holds = true;
    kiosk.terminal().holdsRepair = true;
    guest.tap("cardButton");
    guest.sees("paymentPage", "terminal");
    guest.waits("the terminal", [&] { return kiosk.terminal().isHolding(); });
    // Cleared before the release, or the next attempt would stop at the terminal too.
    kiosk.terminal().holds = false;
    kiosk.terminal().release();
    // A terminal that is not sound yet would refuse the payment, and end the order.
    guest.sees("paymentErrorPage/PLEASE WAIT", "repair");
    // A missing button gives null, so it is tested first and fails the check instead of crashing
    // it.
    for (const char *button : {"paymentErrorPage/backButton", "paymentErrorPage/nextButton"})
        QVERIFY(guest.find(button) && !guest.find(button)->isEnabled());
    kiosk.terminal().release();
    guest.tap("paymentErrorPage/Continue");
    awaitLastFailure(kiosk, guest);
    guest.sees("paymentErrorPage/*has not gone through", "declined");
    guest.sees("paymentErrorPage/Try again*");
    guest.tap("paymentErrorPage/Continue");
    leaveOrderNumberPage(kiosk, guest, "order number");
    // The address typed before two failed payments must still reach the receipt. value(0) gives an
    // empty entry if nothing was registered, so the comparison fails without reading past the end.
    QCOMPARE(kiosk.registrar().registered(Operations::Fiscalize).value(0).receiptDeliveryAddress, "AB@CD.EF");

    kiosk.tell("ReturnPayment 4321");
    guest.type("refundPage", "1111");
    guest.tap("refundPage/Next");
    guest.sees("Check that the code you entered is correct", "wrong code");
    // The arrow takes back the last digit: 4320 becomes 432 and then 4321, the code given to
    // ReturnPayment.
    guest.type("refundPage", "X4320←1");
    guest.tap("refundPage/Next");
    guest.sees("completeRefundPopup", "refunded");
    guest.tap("completeRefundPopup/closeButton");
    kiosk.awaitIdle();
    // Three attempts were made but only one took money, so there is one refund, of 219.00.
    QCOMPARE(kiosk.terminal().refunds.size(), 1);
    QCOMPARE(kiosk.terminal().refunds[0].amount, 21900);
}

void TavrinPaymentTest::paysByQrCodeOrAtTheCheckout()
{
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.orderDoughnut(guest);
    guest.sees("paymentSelectionPage/Print check");
    QVERIFY(!guest.find("Send check"));

    // A guest who tires of waiting chooses anew, and is not charged for what comes too late.
    kiosk.tell("ignore holdAuth");
    guest.tap("sbpButton");
    guest.sees("paymentSelectionPage/sbpButton", "waiting");
    // Cancel on the choice of payment leads back to the cart, so a second tap that counted would
    // leave PAYMENT_SELECTION.
    guest.tapTwice("paymentSelectionPage/Cancel", 200);
    guest.waits("the choice", [&] { return kiosk.state() == "PAYMENT_SELECTION"; });
    // The spy must exist before the answer is let through, as it records only later signals.
    // Waiting for it proves that the answer came; otherwise the two checks after it could pass
    // merely because nothing had happened yet.
    const QSignalSpy answers(kiosk.core().findChild<IikoConnector *>(), &IikoConnector::onRpcHoldAuth);
    kiosk.tell("answer holdAuth");
    kiosk.tell("drop");
    guest.waits("the late answer", [&] { return !answers.isEmpty(); });
    QCOMPARE(kiosk.state(), "PAYMENT_SELECTION");
    QCOMPARE(kiosk.calls("holdPayment").size(), 0);

    kiosk.tell("refuse holdPayment");
    guest.tap("sbpButton");
    // A refused hold gives no code to scan and nothing to continue, so Back to the choice is the
    // one way on.
    guest.sees("paymentErrorPage/Back");
    QVERIFY(!guest.find("qrCodePaymentPopup"));
    QVERIFY(!guest.find("paymentErrorPage/Continue"));
    guest.tap("paymentErrorPage/Back");

    // The bank's answer is lost with the link, and comes when the kiosk asks again.
    kiosk.tell("ignore holdPayment");
    guest.tap("sbpButton");
    guest.sees("qrCodePaymentPopup", "code");
    // The card must stay out of reach while a code is open, or one order could be paid twice.
    QVERIFY(guest.find("cardButton") && !guest.find("cardButton")->isEnabled());
    kiosk.tell("answer holdPayment");
    kiosk.tell("drop");
    guest.sees("orderNumberPage/trackingCode");
    leaveOrderNumberPage(kiosk, guest);

    kiosk.orderDoughnut(guest);
    guest.tap("preorderButton");
    guest.sees("orderNumberPage/Go to the checkout to pay*");
    leaveOrderNumberPage(kiosk, guest, "checkout");
    // One call for the order paid by code and one for the order left to the checkout; the
    // cancelled and refused attempts must place nothing.
    QCOMPARE(kiosk.calls("finalize").size(), 2);
    QCOMPARE(kiosk.terminal().payments.size(), 0);
}

// The doughnut goes while the guest pays 218 for both dishes, 89 and 129. The order is not placed
// for the old sum: the guest is told, and the card is then charged 129.00 for the ice cream.
void TavrinPaymentTest::asksForTheRestWhenADishIsSoldOut()
{
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.order(guest, {iceCreamCode, doughnutCode});
    sellOutDuringPayment(kiosk, guest, "sbpButton");

    guest.sees("messagePopup/Part of your order*", "partly sold out");
    guest.tap("messagePopup/Close");
    guest.sees("paymentSelectionPage/129*", "new sum");
    guest.tap("cardButton");
    leaveOrderNumberPage(kiosk, guest);
    QCOMPARE(kiosk.terminal().payments.value(0).amount, 12900);
}

// A doughnut for 89 at half price is paid with 44.50 by code. When the discount ends the order
// costs 89 again, so the 44.50 already paid is kept and the card is asked for the other 44.50.
void TavrinPaymentTest::asksForTheRestOfAPartPayment()
{
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    awaitSession(kiosk, guest);
    // The discount is stored under the guest's session, so the session must be there first, and
    // the discount is set before the scan so that the doughnut is priced with it.
    OrderBook &orders = kiosk.backOffice.answers.orders;
    const QString session = kiosk.core().customer()->userSession();
    orders.setDiscount(session, 50);
    scanIntoBasket(kiosk, guest, doughnutCode);
    guest.tap("menuPage/nextButton");
    guest.tap("cartPage/nextButton");

    // The discount ends while the guest pays.
    kiosk.tell("ignore holdPayment");
    guest.tap("sbpButton");
    // The request with the discounted sum must have gone out before the discount changes, or there
    // would be no part payment to top up.
    guest.waits("the payment", [&] { return !kiosk.calls("holdPayment").isEmpty(); });
    orders.setDiscount(session, 0);
    kiosk.tell("answer holdPayment");
    kiosk.tell("drop");
    guest.sees("paymentSelectionPage/total/44.50");
    guest.tap("cardButton");
    leaveOrderNumberPage(kiosk, guest);
    QCOMPARE(kiosk.terminal().payments.value(0).amount, 4450);
}

// Dishes run out twice before any money moves. The first time the ice cream is left and the choice
// shows 129; the second time nothing is left.
void TavrinPaymentTest::tellsTheNewSumBeforeTheCard()
{
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.order(guest, {iceCreamCode, doughnutCode});
    sellOutBeforeTheCard(kiosk, guest, "cardButton");
    guest.tap("messagePopup/Close");
    guest.sees("paymentSelectionPage/total/129");

    // The rest may go while the guest is choosing how to pay.
    sellOut(kiosk, "ice-cream");
    guest.sees("messagePopup/What was in your order*", "sold out");
    guest.tap("messagePopup/Close");
    // With nothing left to order, this must lead to the cart and send no finalize.
    guest.tap("preorderButton");
    guest.sees("cartPage");
    QCOMPARE(kiosk.calls("finalize").size(), 0);
}

// With prefiscalMode the receipt is printed before the payment, so each change of the way to pay
// must first be undone by a return receipt.
void TavrinPaymentTest::changesTheWayToPayAfterTheReceipt()
{
    TavrinKiosk kiosk({{"General/prefiscalMode", true}});
    Guest &guest = kiosk.openForGuest();
    kiosk.orderDoughnut(guest);
    kiosk.terminal().outcomes << ScriptedTerminal::Declined;
    guest.tap("cardButton");
    guest.sees("paymentErrorPage/Cancel");
    // Held before the tap that starts the return receipt, so that the button can be seen disabled
    // while it prints.
    kiosk.registrar().holds = true;
    guest.tap("paymentErrorPage/Cancel");
    guest.waits("the return receipt", [&] { return kiosk.registrar().isHolding(); });
    QVERIFY(guest.find("paymentErrorPage/nextButton") && !guest.find("paymentErrorPage/nextButton")->isEnabled());
    kiosk.registrar().holds = false;
    kiosk.registrar().release();
    // Without an answer the second attempt stays open long enough to be cancelled.
    kiosk.tell("ignore holdAuth");
    guest.tap("sbpButton");
    guest.tap("paymentSelectionPage/Cancel");
    guest.waits("the choice", [&] { return kiosk.state() == "PAYMENT_SELECTION.PREF"; });
    kiosk.tell("answer holdAuth");
    guest.tap("sbpButton");
    leaveOrderNumberPage(kiosk, guest);
    // Receipts for the card, the cancelled code and the code that was paid make three; the first
    // two were returned.
    QCOMPARE(kiosk.registrar().registered(Operations::PrintFiscalReceipt).size(), 3);
    QCOMPARE(kiosk.registrar().registered(Operations::PrintFiscalReturnReceipt).size(), 2);
}

void TavrinPaymentTest::tellsOfReceiptThatCannotBeSent()
{
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.orderDoughnut(guest);
    // Keeps the card payment open until payAndGetNoMail takes over.
    kiosk.terminal().holds = true;
    guest.tap("cardButton");
    payAndGetNoMail(kiosk, guest);
    guest.sees("orderNumberPage/*Don't forget to pick up your printed receipt", "printed receipt");
}

void TavrinPaymentTest::takesNoMoneyForAGift_data()
{
    // The name and type of a column must match the QFETCH that reads it, or the row fails at run
    // time.
    QTest::addColumn<QVariantMap>("settings");

    QTest::newRow("plain") << QVariantMap{};
    QTest::newRow("prefiscal") << QVariantMap{{"General/prefiscalMode", true}};
    QTest::newRow("preorder") << QVariantMap{{"General/preorderMode", true}};
}

// The coupon alone fills the basket, so the total is 0 and the cart must lead straight to the
// order number, with no choice of payment between.
void TavrinPaymentTest::takesNoMoneyForAGift()
{
    QFETCH(QVariantMap, settings);
    TavrinKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    awaitSession(kiosk, guest);
    kiosk.core().customer()->addCoupon("GIFT");
    guest.sees("basketPreview/line:Doughnut/Award product", "gift");
    guest.tap("menuPage/nextButton");
    guest.sees("cartPage/total/0");
    guest.tap("cartPage/nextButton");
    leaveOrderNumberPage(kiosk, guest);
    QCOMPARE(kiosk.terminal().payments.size(), 0);
}

void TavrinPaymentTest::showsAPaidOfferWithoutTheLabelOfAGift()
{
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    awaitSession(kiosk, guest);
    Customer *customer = kiosk.core().customer();
    customer->updateOffers(demoObject("guest.json")["specialOffers"].toObject().toVariantMap());
    // toggle() marks the offer and selectOffers() then applies what is marked, so their order
    // matters.
    customer->offerProgram()->offerGroups()->getFirst()->offers()->getFirst()->toggle();
    customer->offerProgram()->selectOffers();
    guest.sees("basketPreview/line:Ice cream/59", "paid offer");
    QVERIFY(!guest.find("basketPreview/Award product"));
}

// isRefund decides when the mishap strikes, which is why breakTerminal stands in two rows with
// different pages.
void TavrinPaymentTest::showsEachFailure_data()
{
    QTest::addColumn<bool>("isRefund");
    QTest::addColumn<Mishap>("mishap");
    QTest::addColumn<QString>("shown");

    QTest::newRow("terminal broken") << false << &breakTerminal << "errorPage/The card terminal is out of order*";
    QTest::newRow("order not placed") << false << &refuseOrder << "printedAfterErrorPage";
    QTest::newRow("no receipt") << false << &failReceipt << "errorPage/Your order * is placed*";
    QTest::newRow("neither order nor receipt") << false << &failOrderAndReceipt << "allFuckedUpPage";
    QTest::newRow("refund declined") << true << &breakTerminal << "errorPage/The refund has not gone through*";
    QTest::newRow("no refund receipt") << true << &failReturnReceipt
                                       << "errorPage/*refund receipt could not be printed*";
    QTest::newRow("refund not recorded") << true << &refuseRefundConfirmation << "errorPage/*could not be recorded*";
}

void TavrinPaymentTest::showsEachFailure()
{
    QFETCH(bool, isRefund);
    QFETCH(Mishap, mishap);
    QFETCH(QString, shown);
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    // Ten minutes, far longer than the test, so the timer cannot take the error page away before
    // the second look.
    kiosk.machine.findChild<QTimer *>("afterErrorTimer")->setInterval(600'000);

    // A purchase meets the mishap at once. A refund needs a sound purchase first, so there the
    // mishap waits until the order number page is left.
    if (!isRefund)
        mishap(kiosk);
    kiosk.orderDoughnut(guest);
    guest.tap("cardButton");
    if (isRefund) {
        leaveOrderNumberPage(kiosk, guest);
        mishap(kiosk);
        kiosk.tell("ReturnPayment 4321");
        guest.type("refundPage", "4321");
        guest.tap("refundPage/Next");
    }
    guest.sees(shown, "page");
    // The page must still be there after a while, not just flash up before another one.
    guest.lingers(1000);
    QVERIFY(guest.find(shown));
}

QTEST_MAIN(TavrinPaymentTest)
#include "tavrinpaymenttest.moc"
