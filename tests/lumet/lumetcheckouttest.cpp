/*
 * Follows an order from the cart through the age, loyalty and payment questions, with taps that
 * come twice, together or too late. Each test sets up its own LumetKiosk, fills the basket with
 * helpers such as orderDoughnut, and makes the scripted server refuse, ignore or answer a call
 * through tell. Results are read from the kiosk's state, its basket lines and the recorded calls,
 * where an absent finalize or holdPayment matters as much as a page on the screen.
 */
#include "lumetvisit.h"

/// From "Pay" onwards: guests who tap twice, use both hands, change their minds or walk away.
class LumetCheckoutTest : public QObject
{
    Q_OBJECT

private slots:
    void secondFingerAddsNothingAfterPay();
    void refusalOfTheAgeStands();
    void firstAnswerCountsInThePayment();
    void secondTapAnswersNothing();
    void impatientGuestHarmsNothing();
    void changeOfMindCallsOffTheWaitingPayment();
    void paysForNothingThatHasGoneSincePay();
    void placesNoPreorderOfWhichNothingIsLeft();
    void paysForAPreorderOnlyWithPoints();
    void guestWhoWalksAwayIsForgotten();
};

// Turns on the loyalty question that follows "Pay". The preorder tests copy this map before adding
// to it, so it stays the same for the others.
static const QVariantMap programme{{"Loyalty/authEnabled", true}};

void LumetCheckoutTest::secondFingerAddsNothingAfterPay()
{
    LumetKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    scanIntoBasket(kiosk, guest, doughnutCode);
    guest.tap("footer/nextButton");

    // The plus button is touched along with Pay. The payment page must open for one doughnut, not
    // two.
    guest.tapTogether("footer/*Pay", "myCartPage/good:Doughnut/plusButton");
    guest.sees("paymentSelectionPage");
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
}

void LumetCheckoutTest::refusalOfTheAgeStands()
{
    LumetKiosk kiosk({{"General/ageRestrictedGoodsSaleMode", "Warn"}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    scanIntoBasket(kiosk, guest, beerCode);
    guest.tap("footer/nextButton");

    // The age question comes up under the finger, so the second tap must not answer it. Then "no"
    // lands just before "yes", and the first one has to count.
    guest.tapTwice("footer/*Pay", 330);
    guest.tapBoth("ageVerificationPopup/noButton", "ageVerificationPopup/yesButton");
    guest.seesNo("ageVerificationPopup");
    QVERIFY(!kiosk.core().customer()->isAdult());
    // The cart belongs to this state too, so it shows that the payment did not begin.
    QCOMPARE(kiosk.state(), "MENU_BROWSING");
}

void LumetCheckoutTest::firstAnswerCountsInThePayment()
{
    LumetKiosk kiosk(programme);
    Guest &guest = kiosk.openForGuest();
    // Makes the card payment fail, which brings up the page with Cancel and Retry used below.
    kiosk.terminal().outcomes << ScriptedTerminal::Declined;
    orderDoughnut(kiosk, guest);
    logInByCard(kiosk, guest);

    guest.type("loyaltyPaymentPage", "30");
    // In each pair the first answer has to win: no points spent, then the card, then giving up.
    // Had "Spend bonuses and pay" counted, a code request or a hold would be among the calls.
    guest.tapBoth("loyaltyPaymentPage/Cancel", "Spend bonuses and pay");
    guest.tapBoth(selection + "cardButton", selection + "sbpButton");
    guest.tapBoth("fixedPage/Cancel", "fixedPage/Retry");
    guest.tap("quitConfirmingDrawer/Yes");
    kiosk.awaitIdle();
    QCOMPARE(kiosk.calls("loyaltyRequestCode").size(), 0);
    QCOMPARE(kiosk.calls("holdPayment").size(), 0);
    QCOMPARE(kiosk.terminal().payments.size(), 0);
}

void LumetCheckoutTest::secondTapAnswersNothing()
{
    // With e-mail receipts allowed, cardButton leads to the receipt question first, which gives
    // the last double tap something to answer by mistake.
    LumetKiosk kiosk({{"General/allowedReceiptDeliveryMethods", "email"}});
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);

    // Each question's answers come up where the last one's were.
    guest.tapTwice(selection + "Cancel", 250);
    QCOMPARE(kiosk.state(), "PAYMENT_SELECTION");
    guest.tapTwice("Back to payment", 250);
    // The second tap on "Back to payment" must not choose a way to pay either, so the buttons are
    // still there.
    QVERIFY(guest.find(selection + "cardButton"));
    guest.tapTwice(selection + "cardButton", 250);
    QVERIFY(guest.find("Send e-receipt"));
    QCOMPARE(kiosk.state(), "PAYMENT_SELECTION");
}

void LumetCheckoutTest::impatientGuestHarmsNothing()
{
    LumetKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    scanIntoBasket(kiosk, guest, doughnutCode);

    // Set after the basket is filled, so that only the taps from here on are repeated.
    guest.tapsAgainAfter = 700;
    guest.tap("menuView/good:Hot chicken burger");
    guest.tap("triggerPackagePopup/No, thanks");
    guest.sees("productView");
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
    guest.tap("productView/closeButton");
    guest.tap("footer/nextButton");
    // The repeated tap on nextButton must not reach Pay, which would leave this state; likewise
    // the repeated back below must not ask about quitting.
    QCOMPARE(kiosk.state(), "MENU_BROWSING");
    guest.tap("footer/backButton");
    guest.seesNo("quitConfirmingDrawer");
    guest.tap("footer/nextButton");

    guest.tap("footer/*Pay");
    guest.tap(selection + "Cancel");
    guest.tap("Back to payment");
    // Makes the payment by sbpButton fail, to bring up the error page. "Try again" then leads back
    // to the selection, where its repeat must not start anything.
    kiosk.tell("refuse holdPayment");
    guest.tap(selection + "sbpButton");
    guest.tap("qrCodePaymentErrorPage/Try again");
    guest.sees(selection + "sbpButton");
    QCOMPARE(kiosk.state(), "PAYMENT_SELECTION");
    QCOMPARE(kiosk.calls("finalize").size(), 0);
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
}

void LumetCheckoutTest::changeOfMindCallsOffTheWaitingPayment()
{
    LumetKiosk kiosk(programme);
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    guest.sees("loyaltyChoicePopup");
    // Leaves the basket's prices unanswered, so that the payment has to wait for them after the
    // loyalty question is closed.
    kiosk.tell("ignore SubmitBasket");
    kiosk.core().storage()->forceSyncBasket();
    guest.tap(loyalty + "Cancel");
    guest.seesNo("loyaltyChoicePopup");

    guest.tap("myCartPage/good:Doughnut/removeButton");
    kiosk.tell("answer SubmitBasket");
    kiosk.core().storage()->forceSyncBasket();
    guest.waits("the prices", [&] { return kiosk.core().storage()->synchronized(); });
    // The question about removing must have outlived the arrival of the prices. Had the waiting
    // payment gone on, the cart and this question would have been left behind.
    guest.tap("productRemovingPopup/Yes");
    kiosk.awaitLines({});
}

// Sells out the order in two steps, one at the loyalty question and one at the choice of payment.
void LumetCheckoutTest::paysForNothingThatHasGoneSincePay()
{
    LumetKiosk kiosk(programme);
    Guest &guest = kiosk.openForGuest();
    order(kiosk, guest, {doughnutCode, iceCreamCode});

    guest.sees("loyaltyChoicePopup");
    sellOutDoughnuts(kiosk, guest);
    guest.sees("infoPopup/Part of your order*: Doughnut", "sold out at the loyalty question");
    guest.tap("infoPopup/Ok");
    guest.tap(loyalty + "Cancel");
    // The order is no longer what the guest agreed to pay for, so closing the question leads to
    // the cart. A second "Pay" goes through without repeating the notice.
    guest.sees("myCartPage");
    QCOMPARE(kiosk.state(), "MENU_BROWSING");
    guest.tap("footer/*Pay");
    guest.tap(loyalty + "Cancel");
    guest.sees(selection + "cardButton");
    guest.seesNo("Part of your order*");

    // The rest may go while the guest is choosing how to pay.
    sellOut(kiosk, "ice-cream");
    guest.sees("What was in your order is no longer available", "at the payment");
    guest.tap(selection + "preorderButton");
    guest.tap("infoPopup/Ok");
    guest.sees("menuPage");
    QCOMPARE(kiosk.calls("finalize").size(), 0);
}

void LumetCheckoutTest::placesNoPreorderOfWhichNothingIsLeft()
{
    QVariantMap settings = programme;
    settings.insert("General/preorderMode", true);
    LumetKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    logInByCard(kiosk, guest);
    guest.sees("Accumulate bonuses and pay");
    // The goods go while the points page is open, so the tap that would place the preorder has to
    // notice the empty order and send no finalize.
    sellOutDoughnuts(kiosk, guest);
    guest.tap("Accumulate bonuses and pay");
    guest.sees("infoPopup/What was in your order is no longer available");
    QCOMPARE(kiosk.calls("finalize").size(), 0);
}

// Places two preorders, one partly paid with points and one made up of a gift alone. Only the
// first has a rest to pay, so only its popup mentions the cashier counter, and the terminal is
// used for neither.
void LumetCheckoutTest::paysForAPreorderOnlyWithPoints()
{
    QVariantMap settings = programme;
    settings.insert({{"General/preorderMode", true}, {"Loyalty/couponsEnabled", true}});
    LumetKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    logInByCard(kiosk, guest);
    spendPoints(guest, "30");
    guest.type("loyaltyChoicePopup", "1234");
    guest.sees("orderNumberPopup/*at the cashier counter");
    takeOrderNumber(kiosk, guest);
    QCOMPARE(kiosk.calls("holdPayment").size(), 1);

    // A gift leaves nothing to pay at the cash desk either.
    begin(kiosk, guest);
    guest.tap("menuPage/Use coupon");
    guest.type("couponPopup", "GIFT");
    guest.tap("couponPopup/Activate");
    guest.tap("infoPopup/Ok");
    checkOut(guest);
    guest.tap(loyalty + "Cancel");
    guest.sees("orderNumberPopup");
    guest.seesNo("*at the cashier counter");
    takeOrderNumber(kiosk, guest);
    QCOMPARE(kiosk.terminal().payments.size(), 0);
}

void LumetCheckoutTest::guestWhoWalksAwayIsForgotten()
{
    LumetKiosk kiosk(programme);
    Guest &guest = kiosk.openForGuest();

    // Each pass goes one step further before the guest leaves: 3 points typed, then half of the
    // code, then the whole code, which leads to the payment selection.
    for (const QString popup : {"loyaltyPaymentPage", "loyaltyChoicePopup", "paymentSelectionPage"}) {
        orderDoughnut(kiosk, guest);
        logInByCard(kiosk, guest);
        guest.sees("loyaltyPaymentPage/Accumulate bonuses and pay");
        guest.type("loyaltyPaymentPage", "3");
        if (popup != "loyaltyPaymentPage") {
            guest.tap("Spend bonuses and pay");
            guest.type("loyaltyChoicePopup", popup == "loyaltyChoicePopup" ? "12" : "1234");
        }
        guest.sees(popup);
        // A failed check inside a helper returns only from that helper, so the loop is stopped
        // here before it builds on a page that did not come.
        QVERIFY(!QTest::currentTestFailed());

        kiosk.expire("resetTimer");
        kiosk.awaitIdle();
        QVERIFY(!guest.find(popup));
    }
    // Only the third pass enters the full code, so out of three visits one hold and one
    // cancellation are expected. The cancellation may arrive after the kiosk is idle, hence the
    // wait.
    guest.waits("the points to go back", [&] { return kiosk.calls("cancelPayment").size() == 1; });
    QCOMPARE(kiosk.calls("holdPayment").size(), 1);
    QCOMPARE(kiosk.terminal().payments.size(), 0);
}

QTEST_MAIN(LumetCheckoutTest)
#include "lumetcheckouttest.moc"
