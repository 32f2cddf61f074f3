/*
 * Plays visits to a lumet kiosk from the idle page to the payment, checking both the window and
 * what the kiosk's core has stored. Several tests depend on what went before in the same visit: a
 * second guest must not see the first one's entries, and the same scan adds, is refused or removes
 * depending on what is open. Modes that differ by one setting are run as data rows. Scans that
 * need a certain scanner mode go through scanAs, which names that mode.
 */
#include "lumetvisit.h"

/// Whole visits in lumet, up to the payment: their beginning, the scanner, the age and the receipt.
class LumetVisitTest : public QObject
{
    Q_OBJECT

private slots:
    void servesTwoGuestsAndKeepsNothingOfTheFirst();
    void beginsByAScanAndRemovesAMarkedGood();
    void checksTheAge_data();
    void checksTheAge();
    void staysInTheCartWithoutAMenu_data();
    void staysInTheCartWithoutAMenu();
    void takesOverFromAnotherTheme();
};

void LumetVisitTest::servesTwoGuestsAndKeepsNothingOfTheFirst()
{
    LumetKiosk kiosk({{"Idle/showOrderTypePage", true},
                      {"PostMenu/showLocatorPage", true},
                      {"General/allowedReceiptDeliveryMethods", QStringList{"email", "sms"}}});
    Guest &guest = kiosk.openForGuest();
    const Customer *customer = kiosk.core().customer();
    // Hides the function of the same name from lumetvisit.h, which knows nothing of the order type
    // popup.
    const auto order = [&](const QString &type) {
        guest.tap("Tap to start");
        guest.sees("orderTypePopup", "order type");
        guest.tap("orderTypePopup/" + type);
        awaitSession(kiosk, guest);
        scanIntoBasket(kiosk, guest, doughnutCode);
        checkOut(guest);
    };

    guest.sees("idlePage/languageButton", "idle");
    guest.tap("Tap to start");
    // Cancelling leads back to the idle page, so the order below starts with "Tap to start" again.
    guest.tap("orderTypePopup/Cancel");
    guest.seesNo("orderTypePopup");

    order("Here");
    guest.type("locatorPage", "1234");
    guest.shoot("locator");
    guest.tap("locatorPage/Next");
    guest.sees(selection + "cardButton", "payment types");
    // Four digits were typed and three are kept.
    QCOMPARE(customer->locatorNum(), "123");
    guest.tap(selection + "cardButton");
    guest.sees("Send e-receipt", "receipt offer");
    guest.tap("Send e-receipt");
    guest.tap(selection + "Phone");
    guest.type("paymentSelectionPage", "91");
    guest.shoot("phone");
    // The digits typed for the phone must not get into the address. They are left there on
    // purpose, for the check on the second guest.
    guest.tap(selection + "E-mail");
    guest.type("paymentSelectionPage", "an");
    guest.tap(selection + "Apply");
    guest.sees(selection + "Invalid email address", "no address");
    guest.tap(selection + "key_Shift");
    // The refused text stays in the field, so typing only the rest completes the address.
    guest.type("paymentSelectionPage", "@ex.ru");
    // Without this the payment could be over before its page is seen.
    kiosk.terminal().holds = true;
    guest.tap(selection + "Apply");
    guest.sees("paymentPage", "terminal");
    QCOMPARE(customer->receiptDeliveryAddress(), "an@ex.ru");
    kiosk.terminal().release();
    guest.sees("An electronic receipt was sent to you");
    takeOrderNumber(kiosk, guest, "order number");
    QCOMPARE(kiosk.terminal().payments[0].amount, 8900);

    order("To Go");
    guest.tap(selection + "Cancel");
    guest.sees("Cancel order", "cancel");
    guest.tap("Back to payment");
    guest.tap(selection + "cardButton");
    guest.tap("Send e-receipt");
    // The sample address is visible only if the field is empty, so the first guest's address is
    // gone. The phone number is checked in the same way below.
    guest.sees(selection + "name@example.com");
    guest.tap(selection + "Phone");
    QCOMPARE(guest.find(selection + "input")->property("originText"), "");

    // A popup without a button goes with the visit too.
    kiosk.machine.submitEvent("TO_HOMEPAGE");
    guest.seesNo("paymentSelectionPage");
    guest.sees("Tap to start");
}

void LumetVisitTest::beginsByAScanAndRemovesAMarkedGood()
{
    LumetKiosk kiosk({{"Idle/showOrderTypePage", true},
                      {"Menu/scanQuickAddMode", "No"},
                      {"Loyalty/authEnabled", true},
                      {"Loyalty/forceLoyaltyOpening", true}});
    Guest &guest = kiosk.openForGuest();
    const QString markingCode = "0104600000000109215abcde93dGVz";

    // This visit leaves "Here" behind as the order type, for the next one to forget.
    guest.tap("Tap to start");
    guest.tap("orderTypePopup/Here");
    guest.tap(loyalty + "Cancel");
    guest.tap("footer/backButton");
    kiosk.awaitIdle();

    // While the registrar is busy with the last guest, nothing can be scanned.
    kiosk.machine.model()->update_fiscalSessionActive(true);
    // The mode is read from the spy, as the window shows nothing of it.
    QCOMPARE(kiosk.spy.scanMode(), ScanMode::Disabled);
    kiosk.machine.model()->update_fiscalSessionActive(false);

    // The dish comes before the loyalty programme, and the order type is not that of the last guest.
    scanAs(ScanMode::Barcode, kiosk, guest, doughnutCode);
    // With quick adding off for scans, a scanned dish opens its page and is not in the basket yet.
    guest.sees("productView/Doughnut");
    // Gives a loyalty popup that comes too early the time to show itself. It is due only after the
    // dish has been added.
    guest.lingers(1000);
    QVERIFY(!guest.find("loyaltyChoicePopup"));
    QVERIFY(!kiosk.core().orderInside());
    guest.tap("productView/addButton");
    guest.tap(loyalty + "Cancel");
    guest.seesNo("loyaltyChoicePopup");

    // The plain barcode, whose digits are contained in the marking code, is not enough for a
    // marked good.
    scanAs(ScanMode::Barcode, kiosk, guest, "4600000000109");
    guest.sees("scanErrorPopup/Scan error", "scan error");
    scanIntoBasket(kiosk, guest, markingCode);
    guest.seesNo("scanErrorPopup");

    guest.tap("footer/nextButton");
    guest.tap("myCartPage/good:Bottled lemonade/removeButton");
    // The popup waits for the code of the bottle that is taken out, and this code belongs to
    // nothing in the basket.
    guest.scan("0000");
    guest.sees("productRemovingPopup/*no*basket");
    guest.tap("productRemovingPopup/Cancel");
    guest.seesNo("productRemovingPopup");
    // With the popup closed, the same scan means another purchase and is refused, since each
    // marked code can be in the order once. With the popup open again, it removes the bottle.
    guest.scan(markingCode);
    guest.sees("scanErrorPopup/This item is already in your order");
    guest.tap("scanErrorPopup/Ok");
    guest.tap("myCartPage/good:Bottled lemonade/removeButton");
    guest.scan(markingCode);
    kiosk.awaitLines({"1 Doughnut"});
    guest.seesNo("productRemovingPopup");

    kiosk.expire("sessionWarnTimer");
    guest.sees("sessionExpiredWarningDrawer", "still there");
    guest.tap("sessionExpiredWarningDrawer/No");
    kiosk.awaitIdle();
}

void LumetVisitTest::checksTheAge_data()
{
    // What lets the guest through: a button, a scanned card, or nothing at all when the text is
    // empty.
    QTest::addColumn<QString>("way");

    QTest::newRow("Warn") << "yesButton";
    QTest::newRow("Decline") << "";
    QTest::newRow("Verify") << "staff card";
}

void LumetVisitTest::checksTheAge()
{
    QFETCH(QString, way);
    // The name of the data row is itself the value of the setting, so renaming a row changes the
    // mode under test.
    LumetKiosk kiosk({{"General/ageRestrictedGoodsSaleMode", QTest::currentDataTag()}, {"General/adminCard", "777"}});
    Guest &guest = kiosk.openForGuest();
    const QString age = "ageVerificationPopup/";

    // A scan gets past the menu's own question, but not past "Pay".
    begin(kiosk, guest);
    scanIntoBasket(kiosk, guest, beerCode);
    checkOut(guest);
    // The popup that waits for a staff card has no "No", only the button in its corner.
    const QString refusal = age + (way == "staff card" ? "cornerButton" : "noButton");
    guest.sees(refusal, "question");
    // Each comparison holds in both directions: the element must be there in its own mode and
    // missing in the other two.
    QCOMPARE(guest.find(age + "yesButton") != nullptr, way == "yesButton");
    QCOMPARE(guest.find(age + "Craft beer") != nullptr, way.isEmpty()); // what has to leave the cart
    guest.tap(refusal);
    guest.seesNo("ageVerificationPopup");
    QVERIFY(kiosk.machine.isActive("MENU_BROWSING"));
    // Scanning works again after the refusal, which shows that the guest is back in the order and
    // the scanner is too.
    scanIntoBasket(kiosk, guest, doughnutCode);
    if (way.isEmpty())
        return;

    guest.tap("footer/*Pay");
    if (way == "yesButton") {
        guest.tap(age + way);
    } else {
        // Differs from the configured card by one. The popup must stay open and take the next
        // scan, which has the right number.
        scanAs(ScanMode::Admin, kiosk, guest, "778");
        guest.sees(age + "This is not a staff card", "wrong card");
        guest.lingers(1000);
        guest.scan("777");
    }
    guest.sees("paymentSelectionPage");
}

void LumetVisitTest::staysInTheCartWithoutAMenu_data()
{
    QTest::addColumn<bool>("isRetail");

    QTest::newRow("no menu page") << false;
    QTest::newRow("retail") << true;
}

void LumetVisitTest::staysInTheCartWithoutAMenu()
{
    QFETCH(bool, isRetail);
    // Each row has one reason for the missing menu: either the page is switched off, or it is on
    // and the retail mode does without it.
    LumetKiosk kiosk({{"Menu/showMenuPage", isRetail}});
    if (isRetail)
        kiosk.machine.setMode("retail");
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);

    scanIntoBasket(kiosk, guest, doughnutCode);
    guest.tap("myCartPage/good:Doughnut/removeButton");
    guest.tap("productRemovingPopup/Yes");
    kiosk.awaitLines({});
    // Taking out the last good leaves the guest in the empty cart, ready to scan, and does not end
    // the visit.
    guest.sees("myCartPage/Scan your goods", "empty");

    scanIntoBasket(kiosk, guest, doughnutCode);
    guest.sees("footer/*Pay");
    // With no menu to return to, going back means leaving, and as there are goods in the cart the
    // kiosk asks first.
    guest.tap("footer/backButton");
    guest.tap("notificationPopup/Yes");
    kiosk.awaitIdle();
    guest.seesNo("notificationPopup");
}

void LumetVisitTest::takesOverFromAnotherTheme()
{
    // Starts in the default theme, so it cannot be a LumetKiosk and sets what it needs itself. The
    // long timeout keeps the order number until it is tapped.
    ShownKiosk kiosk({{"General/preorderMode", true},
                      {"Menu/relatedOnBasket", false},
                      {"PostMenu/receiptShowMinimumTimeout", "10m"},
                      {"PostMenu/showLocatorPage", true},
                      {"PostMenu/locatorMode", "name"}});
    Guest &guest = kiosk.openForGuest();
    kiosk.tell("ThemeChanged lumet");
    guest.sees("idlePage");
    kiosk.awaitIdle();

    // A preorder is not paid here, whatever is asked on the way.
    orderDoughnut(kiosk, guest);
    guest.type("locatorPage", "Ян");
    guest.tap("locatorPage/key_Space");
    guest.tap("locatorPage/key_Language");
    // The language key has switched the letters, and the part typed before it must stay: the name
    // ends up in two alphabets with a space between.
    guest.type("locatorPage", "Li");
    guest.shoot("name");
    guest.tap("locatorPage/Next");
    guest.sees("orderNumberPopup/*at the cashier counter");
    QCOMPARE(kiosk.core().customer()->locatorNum(), "Ян Li");
    takeOrderNumber(kiosk, guest, "preorder");
    QCOMPARE(kiosk.terminal().payments.size(), 0);
}

QTEST_MAIN(LumetVisitTest)
#include "lumetvisittest.moc"
