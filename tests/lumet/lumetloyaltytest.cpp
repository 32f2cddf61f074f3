/*
 * Plays whole visits of guests to the loyalty programme: signing in, registering, spending points
 * and getting out again after a refusal or a late reply. Each test builds its own kiosk, so
 * scripted answers and recorded calls do not carry over to the next test. Inside a test,
 * kiosk.tell must come before the step that sends the request, and a refusal stays in force until
 * an answer is told for the same call. Results are checked on the screen, at the terminal and in
 * the list of calls to the back office.
 */
#include "lumetvisit.h"

class LumetLoyaltyTest : public QObject
{
    Q_OBJECT

private slots:
    void paysWithPointsAndThenByCard();
    void registersTakesAGiftAndLogsOut();
    void registersWithoutAName();
    void findsAWayOnAfterEachRefusal();
    void goesOnWithoutBonusesWhereThatIsOffered();
    void paysWhileTheAccountIsStillLookedUp();
    void readsTheCardOverAnOpenDish();
    void registersAfterClosingTheQuestion();
    void identifiesByTheCodeOfAnApplication();
    void letsAGuestGiveUpThePoints();
};

// The settings that the tests start from. Those that need more copy the map and insert into the
// copy, so this one stays the same for all.
static const QVariantMap programme{{"Loyalty/authEnabled", true},
                                   {"Loyalty/registerNotFoundUsers", true},
                                   {"Loyalty/couponsEnabled", true},
                                   {"General/allowedReceiptDeliveryMethods", "sms"}};

// One guest pays partly with points, then two more give the points up in different ways. All three
// share one kiosk, so the calls counted at the end cover every visit.
void LumetLoyaltyTest::paysWithPointsAndThenByCard()
{
    LumetKiosk kiosk(programme);
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    logInByCard(kiosk, guest);

    spendPoints(guest, "30");
    guest.type("loyaltyChoicePopup", "1111");
    // 1111 stands for a wrong code and 1234 for the right one. The popup has to stay open after
    // the wrong code, because the next one is typed into it without any other step.
    guest.sees("The number you dialed is incorrect", "wrong code");
    QVERIFY(!guest.find("resendButton")->isEnabled());
    guest.type("loyaltyChoicePopup", "1234");

    // The account has a phone, so there is no question about the receipt.
    guest.tap(selection + "cardButton");
    guest.sees("An electronic receipt was sent to you");
    takeOrderNumber(kiosk, guest);
    QCOMPARE(kiosk.terminal().payments.size(), 1);
    // Amounts are in hundredths: the doughnut costs 8010, 30 points take off 3000, and the card is
    // charged the remaining 5010.
    QCOMPARE(kiosk.terminal().payments[0].amount, 8010 - 3000);

    // Without the code the payment goes on without points, whoever has given the code up.
    for (const bool byGuest : {true, false}) {
        orderDoughnut(kiosk, guest);
        logInByCard(kiosk, guest);
        spendPoints(guest, "5");
        if (byGuest) {
            guest.tap(loyalty + "Back");
        } else {
            // Told only in the second and last pass, so nothing has to be set back to answering
            // afterwards.
            kiosk.tell("refuse loyaltyVerifyCode");
            guest.type("loyaltyChoicePopup", "1234");
        }
        // Both ways must end at the choice of payment. The order is then cancelled and the idle
        // page awaited, because the next pass begins a new order from there.
        guest.tap(selection + "Cancel");
        guest.tap("Cancel order");
        kiosk.awaitIdle();
    }
    // The single call belongs to the first visit. A second one would mean that points were taken
    // although no code had been accepted.
    QCOMPARE(kiosk.calls("holdPayment").size(), 1);
}

// Follows a new guest from a refused registration to a successful one, then through a coupon and
// signing out.
void LumetLoyaltyTest::registersTakesAGiftAndLogsOut()
{
    LumetKiosk kiosk(programme);
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    // Goes from the choice of means to the point where the code is awaited. It runs twice, since
    // after a refusal the guest has to give number and name again.
    const auto giveNumber = [&] {
        guest.tap(loyalty + "Phone number");
        guest.type("loyaltyChoicePopup", "9120009999");
        guest.shoot("phone");
        guest.tap(loyalty + "Apply");
        guest.sees(loyalty + "Name Surname");
        guest.type("loyaltyChoicePopup", "Ян");
        guest.shoot("name");
        guest.tap(loyalty + "Apply");
        guest.sees("resendButton");
    };

    kiosk.tell("refuse loyaltyVerifyCode");
    guest.tap("footer/signInButton");
    giveNumber();
    guest.type("loyaltyChoicePopup", "1234");
    guest.sees(loyalty + "We could not accept your details*");
    // Back leads to the choice of means, which is where giveNumber expects to start.
    guest.tap(loyalty + "Back");
    kiosk.tell("answer loyaltyVerifyCode");
    giveNumber();
    guest.type("loyaltyChoicePopup", "1234");
    guest.sees("You have successfully registered*", "registered");
    guest.tap(loyalty + "Apply");
    guest.tap("offerPopup/Skip");
    // The footer shows the number with its middle hidden: 9120009999 becomes +7 912 *** ** 99.
    guest.sees("footer/+7 912 *** ** 99");

    guest.tap("menuPage/Use coupon");
    guest.type("couponPopup", "GIFT");
    guest.tap("couponPopup/Activate");
    guest.sees("infoPopup/Doughnut", "gift");
    guest.tap("infoPopup/Ok");

    guest.tap("footer/signOutButton");
    guest.sees(loyalty + "yesButton", "logout");
    guest.tap(loyalty + "yesButton");
    guest.seesNo("loyaltyChoicePopup");
    guest.sees("footer/signInButton");

    // The scanner serves goods again.
    scanIntoBasket(kiosk, guest, "4600000000048");
}

// A scanned card whose check is refused with 2222 needs only a phone number, with 2221 also a
// code. Neither way asks for a name.
void LumetLoyaltyTest::registersWithoutAName()
{
    LumetKiosk kiosk(programme);
    Guest &guest = kiosk.openForGuest();

    for (const bool needsCode : {false, true}) {
        kiosk.tell(needsCode ? "refuse loyaltyCheck 2221" : "refuse loyaltyCheck 2222");
        begin(kiosk, guest);
        guest.tap("footer/signInButton");
        guest.tap(loyalty + "Loyalty card");
        scanAs(ScanMode::Loyalty, kiosk, guest, "12");
        guest.type("loyaltyChoicePopup", "9120000001");
        guest.tap(loyalty + "Apply");
        if (needsCode) {
            guest.sees("Enter the code*"); // until then the keys are those of the phone number
            guest.type("loyaltyChoicePopup", "1111");
            guest.sees("send again (00:*");
            // A failed check inside guest.sees does not end this function. Without this line the
            // test would go on to use an object that may not be there.
            QVERIFY(!QTest::currentTestFailed());
            // Ends the countdown at once, so that the test need not wait for the button to become
            // usable.
            guest.find("loyaltyChoicePopup")->findChild<QObject *>("codeWait")->setProperty("total", 0);
            guest.tap("resendButton");
            // One request belongs to the first code, the other to the tap on the button.
            guest.waits("the second code", [&] { return kiosk.calls("loyaltyRequestCode").size() == 2; });
            guest.seesNo("send again*");
            guest.type("loyaltyChoicePopup", "1234");
        }
        guest.sees("You have successfully registered*");
        QVERIFY(!QTest::currentTestFailed());
        // Lets the reset timer run out now instead of waiting for it. The next pass needs an idle
        // kiosk and a guest who is not signed in.
        kiosk.expire("resetTimer");
        kiosk.awaitIdle();
    }
}

// Refuses one call after another along a single visit. Before each step the call that failed last
// is set to answer again and a later one to refuse, so every error is met alone.
void LumetLoyaltyTest::findsAWayOnAfterEachRefusal()
{
    QVariantMap settings = programme;
    // With this setting the question about loyalty comes up by itself on the way to payment, so no
    // test step taps the button in the footer.
    settings.insert("Loyalty/cartAuthType", "force");
    LumetKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);

    kiosk.tell("refuse loyaltyCheck 2251");
    guest.tap(loyalty + "Loyalty card");
    scanAs(ScanMode::Loyalty, kiosk, guest, "12");
    guest.sees(loyalty + "*did not let you in*", "not let in");
    guest.tap(loyalty + "Back");

    kiosk.tell("answer loyaltyCheck");
    kiosk.tell("refuse loyaltyRequestCode 2041");
    guest.tap(loyalty + "Phone number");
    guest.type("loyaltyChoicePopup", "9120000001");
    guest.tap(loyalty + "Apply");
    guest.sees(loyalty + "We could not accept your details*", "no code");
    guest.tap(loyalty + "Enter number");
    guest.tap(loyalty + "Back");

    kiosk.tell("refuse loyaltyIdentify 2241");
    guest.tap(loyalty + "Loyalty card");
    scanAs(ScanMode::Loyalty, kiosk, guest, "12");
    guest.sees("User not found", "unknown scan");
    guest.tap("Enter manually");
    guest.type("loyaltyChoicePopup", "12");
    guest.tap(loyalty + "Apply");
    guest.sees("Check if the entered loyalty card number*", "unknown card");
    kiosk.tell("answer loyaltyIdentify");
    kiosk.tell("refuse holdAuth");
    // The number typed before is still in the field, so applying it again is enough once the back
    // office answers.
    guest.tap(loyalty + "Apply");
    guest.sees("You have successfully logged*");
    guest.tap(loyalty + "Apply");

    guest.sees("externalPaymentAuthErrorPage", "no authorisation");
    kiosk.tell("answer holdAuth");
    kiosk.tell("refuse holdPayment");
    guest.tap("externalPaymentAuthErrorPage/retryButton");
    // Trying again starts over with the points, which is why they have to be entered anew after
    // each refusal.
    spendPoints(guest, "5");
    guest.sees("loyaltyPaymentErrorPage", "points refused");
    guest.tap("loyaltyPaymentErrorPage/retryButton");
    spendPoints(guest, "5");
    guest.tap("loyaltyPaymentErrorPage/Accumulate bonuses and pay");
    guest.sees(selection + "cardButton");
}

void LumetLoyaltyTest::goesOnWithoutBonusesWhereThatIsOffered()
{
    QVariantMap settings = programme;
    settings.insert("Loyalty/cartAuthType", "force");
    LumetKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();
    // Takes an unknown number through name and code up to the refused registration. The caller
    // types the number first.
    const auto openAccount = [&] {
        guest.tap(loyalty + "Apply");
        guest.sees(loyalty + "Name Surname");
        guest.type("loyaltyChoicePopup", "Ян");
        guest.tap(loyalty + "Apply");
        guest.sees("resendButton");
        guest.type("loyaltyChoicePopup", "1234");
        guest.sees(loyalty + "We could not accept your details*", "refused registration");
    };

    // Stays in force for both attempts, so the second one fails like the first and the guest can
    // only skip.
    kiosk.tell("refuse loyaltyRegister 2101");
    orderDoughnut(kiosk, guest);
    guest.tap(loyalty + "Phone number");
    guest.type("loyaltyChoicePopup", "9120009999");
    openAccount();
    guest.tap(loyalty + "Enter number");
    guest.type("loyaltyChoicePopup", "9120009999");
    openAccount();
    guest.tap(loyalty + "Skip");
    guest.tap(selection + "Cancel");
    guest.tap("Cancel order");
    kiosk.awaitIdle();

    // It is asked for only once, and of each guest.
    kiosk.tell("refuse loyaltyCheck 2251");
    begin(kiosk, guest);
    guest.tap("footer/signInButton");
    guest.tap(loyalty + "Loyalty card");
    scanAs(ScanMode::Loyalty, kiosk, guest, "12");
    // Closing the question counts as an answer: the checkout below goes straight to the choice of
    // payment, although the setting forces the question.
    guest.tap(loyalty + "Close");
    scanIntoBasket(kiosk, guest, doughnutCode);
    checkOut(guest);
    guest.sees(selection + "cardButton");
}

// The guest closes the question while the check of the card has no reply yet, and goes on to pay.
void LumetLoyaltyTest::paysWhileTheAccountIsStillLookedUp()
{
    LumetKiosk kiosk(programme);
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    scanIntoBasket(kiosk, guest, doughnutCode);

    kiosk.tell("ignore loyaltyCheck");
    guest.tap("footer/signInButton");
    guest.tap(loyalty + "Loyalty card");
    scanAs(ScanMode::Loyalty, kiosk, guest, "12");
    // The request must have gone out before the guest steps back, or there would be no pending
    // check to return to.
    guest.waits("the question", [&] { return !kiosk.calls("loyaltyCheck").isEmpty(); });
    guest.tap(loyalty + "Back");
    guest.tap(loyalty + "Cancel");
    guest.seesNo("loyaltyChoicePopup");

    checkOut(guest);
    guest.sees(loyalty + "Enter manually");
    QVERIFY(!QTest::currentTestFailed());
    // The call was told to be ignored, so the reply is handed in directly at the moment the test
    // wants it.
    kiosk.core().customer()->rpcLoyaltyCheckSuccess({});
    guest.sees("You have successfully logged*");
    guest.tap(loyalty + "Apply");
    guest.sees("loyaltyPaymentPage");
    // The card scanned before the question was closed is still the one used. If no call was made,
    // value(0) gives an empty entry and the comparison fails without a crash.
    QCOMPARE(kiosk.calls("loyaltyIdentify").value(0)["identifier"].toString(), "12");
}

void LumetLoyaltyTest::readsTheCardOverAnOpenDish()
{
    LumetKiosk kiosk(programme);
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    kiosk.tell("ignore loyaltyCheck");
    guest.tap("footer/signInButton");
    guest.tap(loyalty + "Loyalty card");
    scanAs(ScanMode::Loyalty, kiosk, guest, "1");
    guest.waits("the question", [&] { return !kiosk.calls("loyaltyCheck").isEmpty(); });
    guest.tap(loyalty + "Back");
    guest.tap(loyalty + "Cancel");
    guest.tap("menuView/good:Burger lunch");
    guest.sees("packageView");

    // Must come before the failure is handed in, since the second scan sends a new check that
    // needs a reply.
    kiosk.tell("answer loyaltyCheck");
    kiosk.core().customer()->rpcLoyaltyCheckFailed(2241); // brings the question back
    guest.tap(loyalty + "Loyalty card");
    scanAs(ScanMode::Loyalty, kiosk, guest, "12");
    guest.sees("You have successfully logged*");
}

void LumetLoyaltyTest::registersAfterClosingTheQuestion()
{
    LumetKiosk kiosk(programme);
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    kiosk.tell("ignore loyaltyCheck");
    guest.tap("footer/signInButton");
    guest.tap(loyalty + "Phone number");
    guest.type("loyaltyChoicePopup", "9120009999");
    guest.tap(loyalty + "Apply");
    guest.waits("the question", [&] { return !kiosk.calls("loyaltyCheck").isEmpty(); });
    guest.tap(loyalty + "Back");
    guest.tap(loyalty + "Cancel");
    guest.seesNo("loyaltyChoicePopup");
    // The reply arrives with the popup closed and has to open it again, still with the typed
    // number: 9120009999 is shown as +79120009999.
    kiosk.core().customer()->rpcLoyaltyCheckFailed(2201);
    guest.sees("Phone number +79120009999*not found*", "late registration");
}

// With this provider the guest meets a popup for scanning instead of the choice of means. The
// provider is set before the kiosk opens for the guest.
void LumetLoyaltyTest::identifiesByTheCodeOfAnApplication()
{
    LumetKiosk kiosk(programme);
    kiosk.backOffice.answers.loyaltyProvider = "LoyaltyPlant";
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);

    kiosk.tell("refuse loyaltyCheck 2241");
    guest.tap("footer/signInButton");
    guest.sees("loyaltyPlantScanPopup", "scan");
    scanAs(ScanMode::Loyalty, kiosk, guest, "12345");
    guest.sees("loyaltyPlantErrorPopup", "error");
    guest.tap("loyaltyPlantErrorPopup/Ok");
    // After the error is confirmed the scan popup is back, so the guest can try again. The second
    // error is left open on purpose, and the next scan has to get through it.
    guest.sees("loyaltyPlantScanPopup");
    scanAs(ScanMode::Loyalty, kiosk, guest, "12345");
    guest.sees("loyaltyPlantErrorPopup");
    kiosk.tell("answer loyaltyCheck");
    scanAs(ScanMode::Loyalty, kiosk, guest, "12345"); // without a word to the error
    guest.seesNo("loyaltyPlantErrorPopup");
    guest.seesNo("loyaltyPlantScanPopup");
    // The missing button is the sign that the guest is now signed in.
    guest.seesNo("footer/signInButton");
}

void LumetLoyaltyTest::letsAGuestGiveUpThePoints()
{
    QVariantMap settings = programme;
    settings.insert({{"General/externalPaymentTypes", "points"}, {"PostMenu/paymentSelectForOneType", false}});
    LumetKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();
    kiosk.terminal().holds = true;

    // The way to the idle page leads through the choice of payment, where the only type is taken without a question.
    kiosk.tell("refuse holdAuth");
    orderDoughnut(kiosk, guest);
    logInByCard(kiosk, guest);
    guest.tap("externalPaymentAuthErrorPage/To start page");
    guest.tap("quitConfirmingDrawer/Yes");
    kiosk.awaitIdle();
    guest.seesNo("externalPaymentAuthErrorPage");
    // The only type of payment is taken without a question, so leaving could have started a
    // payment unnoticed. None may have reached the terminal.
    QCOMPARE(kiosk.terminal().payments.size(), 0);

    // Cancelling asks nothing of the back office, so it cannot fail for want of a link.
    kiosk.tell("answer holdAuth");
    orderDoughnut(kiosk, guest);
    logInByCard(kiosk, guest);
    guest.sees("loyaltyPaymentPage");
    // The link is cut only here, because logging in and opening the page of points still need the
    // back office.
    kiosk.machine.model()->update_connected(false);
    guest.tap("loyaltyPaymentPage/Cancel");
    guest.sees("paymentPage");
}

// The class with Q_OBJECT is declared in a source file, so its moc output has to be included below
// it.
QTEST_MAIN(LumetLoyaltyTest)
#include "lumetloyaltytest.moc"
