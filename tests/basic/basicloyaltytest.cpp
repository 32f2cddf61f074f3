/*
 * Leads guests through the loyalty programme: identifying by phone, card or application code,
 * registering, paying with points, and going on when a step is refused. The back office is steered
 * by `tell`: "refuse" makes a call fail until "answer" restores it, and "ignore" leaves it without
 * a reply. What happened is read from the pages shown, from the calls that the back office
 * received and from the payments at the terminal. Several tests close a question while its lookup
 * is still under way and then hand the customer object the reply themselves.
 */
#include "basicvisit.h"

class BasicLoyaltyTest : public QObject
{
    Q_OBJECT

private slots:
    void paysWithPointsAndThenByCard();
    void registersAndTakesAGift();
    void findsAWayOnAfterEachRefusal();
    void goesOnWithoutBonusesWhereThatIsOffered_data();
    void goesOnWithoutBonusesWhereThatIsOffered();
    void paysWhenNoAccountCanBeLookedUp();
    void paysWhileTheAccountIsStillLookedUp();
    void readsTheCardWhereverItIsAskedFor_data();
    void readsTheCardWhereverItIsAskedFor();
    void staysKnownWhenAllIsSoldOut();
    void registersAfterClosingTheQuestion();
    void identifiesByTheCodeOfAnApplication();
};

// Shared by all tests. Those that need more take a copy and insert their own keys into it.
static const QVariantMap loyalty{
    {"Loyalty/authEnabled", true}, {"Loyalty/registerNotFoundUsers", true}, {"Loyalty/couponsEnabled", true}};

void BasicLoyaltyTest::paysWithPointsAndThenByCard()
{
    ShownKiosk kiosk(withLastingOrderNumber(loyalty));
    kiosk.backOffice.answers.guest.remove("customerPhone"); // so the card goes on naming the account
    Guest &guest = kiosk.openForGuest();

    // The account is asked for at "Pay". This one needs a code to pay with points.
    orderDoughnut(kiosk, guest);
    guest.sees("loyaltyChoicePopup", "choice");
    guest.tap("Loyalty card");
    guest.sees("Enter manually", "card");
    guest.scan("9990001");
    guest.sees("You have successfully logged*", "identified");
    // Arranged before the guest goes on, because the next tap leads to the authorisation that has
    // to fail.
    kiosk.tell("refuse holdAuth");
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.sees("externalPaymentAuthErrorPage");
    kiosk.tell("answer holdAuth");
    guest.tap("externalPaymentAuthErrorPage/Retry");

    guest.type("loyaltyPayingPage", "30");
    guest.shoot("points");
    guest.tap("Spend bonuses and pay");
    // Closing the question for the code does not lose the points entered: the same button asks for
    // the code again.
    guest.tap("loyaltyChoicePopup/closeButton");
    guest.tap("Spend bonuses and pay");
    guest.type("codeEntry", "1111");
    guest.sees("The number you dialed is incorrect", "wrong code");
    // The code is sent without a further tap, and the second one can be typed straight after the
    // wrong one.
    guest.type("codeEntry", "1234");

    guest.tap("cardButton");
    leaveOrderNumberPage(kiosk, guest);
    QCOMPARE(kiosk.terminal().payments.size(), 1);
    // Thirty points take 3000 off the price of 8010, so the terminal is charged the remaining
    // 5010, in one payment.
    QCOMPARE(kiosk.terminal().payments[0].amount, 8010 - 3000);

    // The next visit must know nothing of the last guest: bonuses are offered anew and the name is
    // nowhere on the screen.
    begin(kiosk, guest);
    guest.sees("menuPage/Get bonuses");
    QVERIFY(!guest.texts().join(' ').contains("Anna"));
}

void BasicLoyaltyTest::registersAndTakesAGift()
{
    QVariantMap settings = loyalty;
    // Because of the forced opening, the question about loyalty comes up as soon as the visit
    // begins, without a tap on any button.
    settings.insert({{"Loyalty/forceLoyaltyOpening", true}, {"Menu/menuFooterMode", "singleFooter"}});
    ShownKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);

    guest.tap("Phone number");
    guest.type("phoneEntry", "9120009999");
    guest.shoot("phone");
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.type("nameEntry", "Bo");
    guest.shoot("name");
    guest.tap("loyaltyChoicePopup/nextButton");
    // Told before the code is typed, since the full code sets off the registration.
    kiosk.tell("refuse loyaltyRegister 2101");
    guest.type("codeEntry", "1234");
    guest.sees("We could not accept your details*", "refused registration");
    kiosk.tell("answer loyaltyRegister");
    guest.tap("loyaltyChoicePopup/Enter number");
    guest.type("phoneEntry", "9120009999");
    guest.tap("loyaltyChoicePopup/nextButton");
    // The name typed the first time is still there after the refusal, so the guest goes on without
    // entering it again.
    guest.sees("nameEntry");
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.type("codeEntry", "1234");
    guest.sees("You have successfully registered*", "registered");
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.sees("floatingFooter/+7 912 *** ** 99", "signed in");

    guest.tap("menuPage/couponButton");
    guest.type("keyboardDrawer", "GIFT");
    guest.tap("keyboardDrawer/Activate");
    guest.sees("infoPopup/Doughnut", "gift");
    guest.tap("infoPopup/Ok");
    // Unlike an ordinary dish, a gift is not removed at once: the guest is asked first, and the
    // basket is empty only after the confirmation.
    guest.tap("basketPreview/removeButton");
    guest.sees("awardProductRemovingPopup", "gift removal");
    guest.tap("Remove from order");
    kiosk.awaitLines({});

    // The scanner serves goods again.
    scanIntoBasket(kiosk, guest, doughnutCode);
}

void BasicLoyaltyTest::findsAWayOnAfterEachRefusal()
{
    ShownKiosk kiosk(loyalty);
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);

    kiosk.tell("refuse loyaltyIdentify 2241");
    guest.tap("Loyalty card");
    guest.tap("Enter manually");
    guest.type("cardEntry", "12");
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.sees("Check if the entered loyalty card number*", "unknown card");
    kiosk.tell("answer loyaltyIdentify");
    kiosk.tell("refuse holdAuth");
    // The same button on the error repeats the lookup with the card number already entered, which
    // now succeeds.
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.sees("You have successfully logged*");
    guest.tap("loyaltyChoicePopup/nextButton");

    guest.sees("externalPaymentAuthErrorPage", "no authorisation");
    kiosk.tell("answer holdAuth");
    kiosk.tell("refuse holdPayment");
    guest.tap("externalPaymentAuthErrorPage/Retry");
    guest.type("loyaltyPayingPage", "5");
    guest.tap("Spend bonuses and pay");
    guest.sees("loyaltyPayingErrorPage", "points refused");
    guest.tap("loyaltyPayingErrorPage/Retry");
    // Retry leads back to the page for points, where the amount is entered once more. The refusal
    // still holds, so the second try fails as well and the guest gives up.
    guest.type("loyaltyPayingPage", "5");
    guest.tap("Spend bonuses and pay");
    guest.tap("loyaltyPayingErrorPage/To start page");
    guest.tap("quitConfirmingDrawer/Yes");
    kiosk.awaitIdle();
    guest.sees("idleScreen");
    // The points were refused both times and the guest left, so no money may have been taken by
    // card.
    QCOMPARE(kiosk.terminal().payments.size(), 0);
}

void BasicLoyaltyTest::goesOnWithoutBonusesWhereThatIsOffered_data()
{
    QTest::addColumn<QString>("failure");
    QTest::newRow("no code") << "refuse loyaltyRequestCode";
    QTest::newRow("no answer about the account") << "refuse loyaltyCheck 2251";
}

// Whether the code cannot be sent or the account check fails, the popup has to offer Skip, and
// Skip has to lead to the payment even though the settings force the question.
void BasicLoyaltyTest::goesOnWithoutBonusesWhereThatIsOffered()
{
    QFETCH(QString, failure);
    QVariantMap settings = loyalty;
    settings.insert("Loyalty/cartAuthType", "force");
    ShownKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();
    kiosk.tell(failure);
    orderDoughnut(kiosk, guest);
    guest.tap("Phone number");
    guest.type("phoneEntry", "9120000001");
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.sees("loyaltyChoicePopup/*go on without bonuses", "excused");
    guest.tap("loyaltyChoicePopup/Skip");
    guest.sees("paymentSelectionPage");
}

void BasicLoyaltyTest::paysWhenNoAccountCanBeLookedUp()
{
    QVariantMap settings = loyalty;
    settings.insert("Loyalty/cartAuthType", "force");
    ShownKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();
    // Enters a phone number whose check is refused with the given answer, and closes the popup.
    // Both answers show a message with "not found"; they differ in where the guest stands
    // afterwards. After 2201 that is the cart, where Pay asks again, and after 2241 it is the
    // choice of payment.
    const auto askForAccount = [&](int answer) {
        kiosk.tell(QString("refuse loyaltyCheck %1").arg(answer));
        guest.tap("Phone number");
        guest.type("phoneEntry", "9120000001");
        guest.tap("loyaltyChoicePopup/nextButton");
        guest.sees("loyaltyChoicePopup/*not found*");
        guest.tap("loyaltyChoicePopup/closeButton");
        guest.seesNo("loyaltyChoicePopup");
    };
    orderDoughnut(kiosk, guest);
    askForAccount(2201); // there is none
    guest.sees("cartPage");
    guest.tap("cartPage/nextButton");
    askForAccount(2241); // the plug-in has failed
    guest.sees("paymentSelectionPage");
}

void BasicLoyaltyTest::paysWhileTheAccountIsStillLookedUp()
{
    ShownKiosk kiosk(loyalty);
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    scanIntoBasket(kiosk, guest, doughnutCode);

    kiosk.tell("ignore loyaltyCheck");
    guest.tap("menuPage/Get bonuses");
    guest.tap("Loyalty card");
    scanAs(ScanMode::Loyalty, kiosk, guest, "12");
    // The popup may be closed only when the request is out, otherwise there would be no lookup
    // under way to test.
    guest.waits("the question", [&] { return !kiosk.calls("loyaltyCheck").isEmpty(); });
    guest.tap("loyaltyChoicePopup/closeButton");
    guest.seesNo("loyaltyChoicePopup");

    goToCart(guest);
    guest.tap("cartPage/nextButton");
    // The question comes back at the card, where the guest had left it, and not at the choice
    // between phone and card.
    guest.sees("loyaltyChoicePopup/Enter manually");
    // A failure inside one of the guest's steps does not leave this function, so the test stops
    // here rather than hand in a reply for a question that is not open.
    QVERIFY(!QTest::currentTestFailed());
    kiosk.core().customer()->rpcLoyaltyCheckSuccess({});
    guest.sees("You have successfully logged*");
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.sees("loyaltyPayingPage");
    // The account is identified by the card scanned before the popup was closed, though it was not
    // scanned a second time.
    QCOMPARE(kiosk.calls("loyaltyIdentify").value(0)["identifier"].toString(), "12");
}

void BasicLoyaltyTest::readsTheCardWhereverItIsAskedFor_data()
{
    QTest::addColumn<bool>("atLocator");
    QTest::newRow("over a scanned dish") << false;
    QTest::newRow("at the locator") << true;
}

void BasicLoyaltyTest::readsTheCardWhereverItIsAskedFor()
{
    QFETCH(bool, atLocator);
    QVariantMap settings = loyalty;
    // One flag sets up both rows. Over a scanned dish, the question opens by itself after a scan
    // at the idle screen. At the locator it is not forced and the cart does not ask, so the guest
    // comes to it by the locator page's own button.
    settings.insert({{"Loyalty/forceLoyaltyOpening", !atLocator},
                     {"Loyalty/cartAuthType", "hide"},
                     {"Menu/scanQuickAddMode", "No"},
                     {"PostMenu/showLocatorPage", true}});
    ShownKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();
    if (!atLocator) {
        guest.scan(doughnutCode);
    } else {
        begin(kiosk, guest);
        kiosk.core().storage()->addGoodToBasket("donut");
        goToCart(guest);
        guest.tap("cartPage/nextButton");
        guest.tap("locatorPage/Get bonuses");
    }
    guest.tap("Loyalty card");
    guest.sees("Enter manually");
    scanAs(ScanMode::Loyalty, kiosk, guest, "12");
    guest.sees("You have successfully logged*");
}

void BasicLoyaltyTest::staysKnownWhenAllIsSoldOut()
{
    ShownKiosk kiosk(loyalty);
    kiosk.backOffice.answers.guest.remove("customerPhone"); // so the card goes on naming the account
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    guest.tap("Loyalty card");
    guest.sees("Enter manually");
    scanAs(ScanMode::Loyalty, kiosk, guest, "9990001");
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.tap("loyaltyPayingPage/Accumulate bonuses and pay");
    guest.sees("paymentSelectionPage");
    // The dish sells out when the guest is already choosing how to pay, so the basket has to be
    // filled again while the account stays.
    sellOutDoughnuts(kiosk, guest);
    guest.tap("infoPopup/Ok");
    guest.tap("cardButton");
    scanIntoBasket(kiosk, guest, iceCreamCode);
    guest.tap("cartPage/nextButton");
    // The page for points follows the cart directly, without another question about the card.
    guest.type("loyaltyPayingPage", "30");
    guest.tap("Spend bonuses and pay");
    // The request has to have arrived before its first entry is read. Its identifier must be the
    // card scanned before the doughnuts ran out.
    guest.waits("the code", [&] { return !kiosk.calls("loyaltyRequestCode").isEmpty(); });
    QCOMPARE(kiosk.calls("loyaltyRequestCode").value(0)["identifier"].toString(), "9990001");
    guest.sees("codeEntry");
}

void BasicLoyaltyTest::registersAfterClosingTheQuestion()
{
    ShownKiosk kiosk(loyalty);
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    kiosk.tell("ignore loyaltyCheck");
    guest.tap("menuPage/Get bonuses");
    guest.tap("Phone number");
    guest.type("phoneEntry", "9120009999");
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.waits("the question", [&] { return !kiosk.calls("loyaltyCheck").isEmpty(); });
    guest.tap("loyaltyChoicePopup/closeButton");
    guest.seesNo("loyaltyChoicePopup");
    // The back office ignores the check, so the test delivers the refusal itself, after the popup
    // has closed. It must open again at the name, to register the number that was typed before.
    kiosk.core().customer()->rpcLoyaltyCheckFailed(2201);
    guest.sees("nameEntry", "late registration");
    guest.sees("Phone number +79120009999 not found*");
}

void BasicLoyaltyTest::identifiesByTheCodeOfAnApplication()
{
    ShownKiosk kiosk(loyalty);
    kiosk.backOffice.answers.loyaltyProvider = "LoyaltyPlant";
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    // Waits until the scanner is set to loyalty, since before that the code would not be read as a
    // guest's.
    const auto scanCode = [&] {
        guest.waits("the scanner", [&] { return kiosk.spy.scanMode() == ScanMode::Loyalty; });
        guest.scan("12345");
    };

    kiosk.tell("refuse loyaltyCheck 2241");
    guest.tap("menuPage/loyaltyButton");
    guest.sees("loyaltyPlantScanPopup", "scan");
    scanCode();
    guest.seesNo("loyaltyPlantScanPopup");
    guest.sees("loyaltyPlantErrorPopup", "error");
    guest.tap("loyaltyPlantErrorPopup/Ok");
    guest.seesNo("loyaltyPlantErrorPopup");
    // Closing the error brings the guest back to scanning, with no need for the button in the
    // menu.
    guest.sees("loyaltyPlantScanPopup");
    scanCode();
    guest.sees("loyaltyPlantErrorPopup");
    kiosk.tell("answer loyaltyCheck");
    scanCode(); // without a word to the error
    // Success has to clear away both popups, including the error that nobody closed, and the
    // button that offered to identify.
    guest.sees("menuPage/Anna, QR code was scanned*", "identified");
    guest.seesNo("loyaltyPlantScanPopup");
    guest.seesNo("loyaltyPlantErrorPopup");
    guest.seesNo("menuPage/loyaltyButton");
}

QTEST_MAIN(BasicLoyaltyTest)
#include "basicloyaltytest.moc"
