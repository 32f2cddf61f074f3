/*
 * Plays guests whose taps come doubled, together, too late or not at all, and checks that the
 * order stays what they meant it to be. Each visit is brought to the delicate moment with the
 * shared helpers, often by holding back an answer of the back office, and then the awkward touch
 * or event follows. What counts afterwards is the basket's lines, the kiosk's state and the
 * payments made or called off, since a page can look right while the order is wrong.
 */
#include "basicvisit.h"

/// Guests who tap twice, use both hands, change their minds or walk away.
class BasicUnrulyTest : public QObject
{
    Q_OBJECT

private slots:
    void secondFingerOpensNoSecondCard();
    void secondFingerAddsNothingAfterPay();
    void secondTapAnswersNothing();
    void impatientGuestHarmsNothing_data();
    void impatientGuestHarmsNothing();
    void changeOfMindCallsOffTheWaitingPayment();
    void paysForNothingThatHasGoneSincePay();
    void beginsOnceTheLastVisitIsCleanedUp();
    void drumShowsTheChosenCategory();
    void ordersAreNotGivenUpUnasked_data();
    void ordersAreNotGivenUpUnasked();
    void guestWhoWalksAwayIsForgotten_data();
    void guestWhoWalksAwayIsForgotten();
};

// Needs a page with the "Loyalty card" button. It scans only once the popup is ready, and returns
// only when the popup is gone, so that the next tap reaches the page beneath.
static void showCard(Guest &guest)
{
    guest.tap("Loyalty card");
    guest.sees("Enter manually");
    guest.scan("9990001");
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.seesNo("loyaltyChoicePopup");
}

void BasicUnrulyTest::secondFingerOpensNoSecondCard()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    guest.tap("menuPage/category:Pizza");
    // Only the first dish's card may open. A second card would put Margherita into the basket or
    // leave its card on top.
    guest.tapBoth("menuPage/good:Mushroom pizza", "menuPage/good:Margherita");
    guest.tap("extendableProductCard/Add");
    kiosk.awaitLines({"1 Mushroom pizza"});
}

void BasicUnrulyTest::secondFingerAddsNothingAfterPay()
{
    ShownKiosk kiosk({{"Loyalty/authEnabled", true}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    guest.tap("menuPage/loyaltyButton");
    showCard(guest);
    scanIntoBasket(kiosk, guest, doughnutCode);
    goToCart(guest);

    // The cart is still shown while the back office is asked for the guest's points.
    kiosk.tell("ignore holdAuth");
    guest.tapTogether("cartPage/nextButton", "cartList/good:Doughnut/plusButton");
    QCOMPARE(kiosk.state(), "LOYALTY_STATE");
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
}

void BasicUnrulyTest::secondTapAnswersNothing()
{
    ShownKiosk kiosk({{"Menu/startPageType", "promo"}, {"Menu/menuFooterMode", "singleFooter"}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    guest.sees("promoPage");
    scanIntoBasket(kiosk, guest, doughnutCode);

    // The same button gives up the order on the start page.
    guest.tapTwice("floatingFooter/backButton", 150);
    guest.tap("floatingFooter/nextButton");
    guest.sees("menuPage");

    // The promoted dish's "Add" comes up where "Pay" was.
    guest.tapTwice("floatingFooter/nextButton", 330);
    guest.tap("promoProductDrawer/No, thanks");
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
}

void BasicUnrulyTest::impatientGuestHarmsNothing_data()
{
    QTest::addColumn<QString>("footer");
    QTest::newRow("own") << "separateFooterForAllPages";
    QTest::newRow("floating") << "singleFooter";
}

void BasicUnrulyTest::impatientGuestHarmsNothing()
{
    QFETCH(QString, footer);
    ShownKiosk kiosk({{"Menu/startPageType", "promo"},
                      {"Menu/menuFooterMode", footer},
                      {"Menu/cartPreviewMode", "showIfCartNotEmpty"},
                      {"PostMenu/showLocatorPage", true}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    for (const QString &code : {doughnutCode, iceCreamCode, doughnutCode})
        scanIntoBasket(kiosk, guest, code);
    guest.sees("menuPage");

    // Set only after the basket is filled and the menu is shown. From here on, each tap is
    // followed by another at the same place.
    guest.tapsAgainAfter = 700;
    guest.tap("basketPreview/good:Ice cream/removeButton");
    // The two doughnuts were scanned apart and keep separate lines. When the ice cream goes, a
    // doughnut moves up under the finger, and the repeated tap must not remove it too.
    QCOMPARE(kiosk.lines(), (QStringList{"1 Doughnut", "1 Doughnut"}));
    guest.tap("backButton");
    guest.sees("promoPage");
    guest.tap("nextButton");
    guest.tap("Pay");
    guest.tap("promoProductDrawer/No, thanks");
    guest.tap("cartPage/nextButton");
    guest.tap("Without locator");
    kiosk.tell("refuse holdPayment");
    guest.tap("sbpButton");
    guest.tap("Try again");
    // The repeated "Try again" lands on the choice of payment, where it must not pick a method:
    // the state stays put and the terminal is not used.
    guest.sees("paymentSelectionPage");
    QCOMPARE(kiosk.state(), "PAYMENT_SELECTION");
    QCOMPARE(kiosk.terminal().payments.size(), 0);
    QCOMPARE(kiosk.lines(), (QStringList{"1 Doughnut", "1 Doughnut"}));
}

void BasicUnrulyTest::changeOfMindCallsOffTheWaitingPayment()
{
    ShownKiosk kiosk({{"Loyalty/authEnabled", true}});
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    guest.sees("loyaltyChoicePopup");
    // The forced synchronisation now stays unanswered, so the payment has to wait for prices while
    // the guest closes the popup and returns to the cart.
    kiosk.tell("ignore SubmitBasket");
    kiosk.core().storage()->forceSyncBasket();
    guest.tap("loyaltyChoicePopup/closeButton");
    guest.seesNo("loyaltyChoicePopup");

    guest.tap("cartList/good:Doughnut/removeButton");
    // Answers are switched on before synchronising again. When the prices arrive, a payment still
    // waiting would carry the guest off, and the question about removing the doughnut could not be
    // answered.
    kiosk.tell("answer SubmitBasket");
    kiosk.core().storage()->forceSyncBasket();
    guest.waits("the prices", [&] { return kiosk.core().storage()->synchronized(); });
    guest.tap("productRemovingPopup/Yes");
    kiosk.awaitLines({});
}

void BasicUnrulyTest::paysForNothingThatHasGoneSincePay()
{
    ShownKiosk kiosk({{"PostMenu/showLocatorPage", true}});
    Guest &guest = kiosk.openForGuest();
    order(kiosk, guest, {doughnutCode, iceCreamCode});
    guest.sees("locatorPage");
    sellOutDoughnuts(kiosk, guest);
    guest.sees("infoPopup/Part of your order*: Doughnut", "sold out at the locator");
    guest.tap("infoPopup/Ok");
    // Going on from the locator leads back to the cart and not to payment, so that the guest sees
    // the new sum: 218 - 89 = 129.
    guest.tap("Without locator");
    guest.sees("cartPage/Sum to pay: 129 ₽");
    QCOMPARE(kiosk.state(), "MENU_BROWSING");

    // The last line goes too.
    guest.tap("cartPage/nextButton");
    guest.sees("locatorPage");
    sellOut(kiosk, "ice-cream");
    // Waits until the basket is really empty. Otherwise the next taps could still go on with the
    // old line.
    kiosk.awaitLines({});
    guest.tap("infoPopup/Ok");
    guest.tap("Without locator");
    guest.sees("cartPage");
}

void BasicUnrulyTest::beginsOnceTheLastVisitIsCleanedUp()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    // Stands for a last visit that is still being closed. The tap on "To Go" must start nothing
    // yet, however long the guest waits.
    kiosk.machine.model()->update_fiscalSessionActive(true);
    guest.tap("To Go");
    guest.lingers(1000);
    QCOMPARE(kiosk.state(), "IDLE");

    kiosk.machine.model()->update_fiscalSessionActive(false);
    // No second tap follows, so the early one must have been remembered, together with its choice
    // of taking the order away.
    awaitSession(kiosk, guest);
    QVERIFY(!kiosk.core().orderInside());
}

void BasicUnrulyTest::drumShowsTheChosenCategory()
{
    ShownKiosk kiosk({{"Menu/startPageType", "category"}, {"Menu/menuFooterMode", "singleFooter"}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    // The preview unfolds, and takes two cells off the drum while it turns.
    guest.tap("categoryPage/category:Combos");
    // Added right after the tap so that the preview unfolds during the turn. The pause that
    // follows lets both movements end before the drum is read.
    kiosk.core().storage()->addGoodToBasket("donut");
    kiosk.awaitLines({"1 Doughnut"});
    guest.lingers(2000);
    guest.sees("menuPage/category:Combos");
    guest.seesNo("menuPage/category:Burgers");
}

void BasicUnrulyTest::ordersAreNotGivenUpUnasked_data()
{
    QTest::addColumn<QString>("page");
    QTest::newRow("start page") << "promoPage";
    QTest::newRow("choice of payment") << "paymentSelectionPage";
    QTest::newRow("failed card") << "fixedPage";
    QTest::newRow("failed QR payment") << "qrCodePaymentErrorPage";
}

void BasicUnrulyTest::ordersAreNotGivenUpUnasked()
{
    QFETCH(QString, page);
    ShownKiosk kiosk({{"Menu/startPageType", "promo"}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    scanIntoBasket(kiosk, guest, doughnutCode);
    // The start page is reached by going back from the menu, the other pages through the cart. The
    // choice of payment needs no further step, and the two failed payments are set up before their
    // button is tapped.
    if (page == "promoPage") {
        guest.tap("menuPage/Back");
    } else {
        goToCart(guest);
        guest.tap("cartPage/nextButton");
    }
    if (page == "fixedPage") {
        kiosk.terminal().outcomes << ScriptedTerminal::Declined;
        guest.tap("cardButton");
    } else if (page == "qrCodePaymentErrorPage") {
        kiosk.tell("refuse holdPayment");
        guest.tap("sbpButton");
    }

    guest.tap(page + "/Cancel");
    guest.sees("quitConfirmingDrawer", "asked");
    // "No" has to bring back the same page with the same basket. Only then is the order given up
    // for good, by asking again and answering "Yes".
    guest.tap("quitConfirmingDrawer/No");
    guest.seesNo("quitConfirmingDrawer");
    guest.sees(page);
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
    guest.tap(page + "/Cancel");
    guest.tap("quitConfirmingDrawer/Yes");
    kiosk.awaitIdle();
}

void BasicUnrulyTest::guestWhoWalksAwayIsForgotten_data()
{
    QTest::addColumn<QString>("page");
    QTest::newRow("points") << "loyaltyPayingPage";
    QTest::newRow("the rest after points") << "paymentSelectionPage";
}

void BasicUnrulyTest::guestWhoWalksAwayIsForgotten()
{
    QFETCH(QString, page);
    ShownKiosk kiosk({{"Loyalty/authEnabled", true}});
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    showCard(guest);
    guest.type("loyaltyPayingPage", "30");
    const bool spendsPoints = page == "paymentSelectionPage";
    if (spendsPoints) {
        guest.tap("Spend bonuses and pay");
        // The code confirms that points are spent. From then on they are held, and must be given
        // back if the visit ends.
        guest.type("codeEntry", "1234");
    }
    guest.sees(page);
    // A failed step of the guest does not leave the test by itself, so it stops here when the page
    // was not reached.
    QVERIFY(!QTest::currentTestFailed());

    // What is held stays held while the guest is asked.
    if (spendsPoints) {
        guest.tap("paymentSelectionPage/Cancel");
        guest.sees("quitConfirmingDrawer");
        QCOMPARE(kiosk.calls("cancelPayment").size(), 0);
    }
    // Fires the timer that ends an abandoned visit. In the second row this happens with the
    // question still open, so the drawer must vanish as well.
    kiosk.expire("resetTimer");
    kiosk.awaitIdle();
    guest.seesNo("quitConfirmingDrawer");
    begin(kiosk, guest);
    // The next guest is offered to identify themselves, so nothing of the last guest's card is
    // left.
    guest.sees("menuPage/Get bonuses");
    // Held points are called off exactly once. An amount that was only typed in has nothing to
    // cancel.
    QCOMPARE(kiosk.calls("cancelPayment").size(), spendsPoints ? 1 : 0);
    QCOMPARE(kiosk.terminal().payments.size(), 0);
}

QTEST_MAIN(BasicUnrulyTest)
#include "basicunrulytest.moc"
