/*
 * Makes hasty or overlapping touches and then compares the kiosk's state and basket lines with
 * what the first touch alone should have done. In tapBoth and tapTogether the target named first
 * is the one that must win; tapTwice repeats a tap after a short pause, when another button may
 * have come up in its place. Where a wrong effect could show late, the test lingers before it
 * checks.
 */
#include "shopping.h"
#include "tavrinvisit.h"

/// Guests who tap twice, use both hands or walk away.
class TavrinUnrulyTest : public QObject
{
    Q_OBJECT

private slots:
    void secondFingerAddsNothingAfterPay();
    void secondFingerChoosesNoOtherGood();
    void secondFingerLeavesThePaymentAlone();
    void secondTapAnswersNothing();
    void impatientGuestHarmsNothing();
    void paysForNothingThatHasGoneSincePay();
    void guestWhoWalksAwayIsForgotten();
};

void TavrinUnrulyTest::secondFingerAddsNothingAfterPay()
{
    TavrinKiosk kiosk({{"General/preorderMode", true}});
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    awaitSession(kiosk, guest);
    scanIntoBasket(kiosk, guest, doughnutCode);
    // Waits for the prices, so that an unfinished basket is not what keeps the second tap from
    // placing the order.
    guest.waits("the prices", [&] { return kiosk.core().storage()->synchronized(); });
    // The cart's "Place order" comes up where the menu's was.
    guest.tapTwice("menuPage/nextButton", 330);
    QCOMPARE(kiosk.state(), "MENU_BROWSING");

    // The cart is still shown while the order is placed.
    kiosk.tell("ignore finalize");
    guest.tapBoth("cartPage/nextButton", "cartPage/line:Doughnut/plusButton");
    QCOMPARE(kiosk.state(), "PLACING_ORDER");
    guest.shoot("placing");
    QVERIFY(!guest.find("Out of stock"));
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
}

// Each pair of touches has two answers that exclude each other, and the basket or the open page
// tells which one was taken.
void TavrinUnrulyTest::secondFingerChoosesNoOtherGood()
{
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    guest.tap("category:Pizza");
    guest.tapTogether("menuPage/good:Mushroom pizza", "menuPage/good:Margherita");
    guest.tap("productPage/Add");
    kiosk.awaitLines({"1 Mushroom pizza"});

    guest.tap("category:Pizza");
    // Pepperoni brings up the offer of a package, so a product page here would mean that
    // Margherita had been opened as well.
    guest.tapBoth("menuPage/good:Pepperoni", "menuPage/good:Margherita");
    QVERIFY(!guest.find("productPage"));
    guest.tap("triggerPackagePopup/Cancel");

    guest.tap("category:Burgers");
    guest.tap("good:Double burger");
    guest.tap("tab:Leave out");
    guest.tap("productPage/Add");
    // Cancel declines only the related goods: the burger still goes into the basket, without the
    // fries.
    guest.tapBoth("relatedGoodsPopup/Cancel", "relatedGoodsPopup/good:French fries");
    guest.seesNo("relatedGoodsPopup");
    kiosk.awaitLines({"1 Mushroom pizza", "1 Double burger"});
    QVERIFY(!guest.find("productPage"));

    guest.tap("To cart");
    guest.tap("Clear basket");
    guest.tapBoth("productRemovingPopup/No", "productRemovingPopup/Yes");
    guest.seesNo("productRemovingPopup");
    // "No" came first, so both lines stay.
    QCOMPARE(kiosk.basket().count(), 2);

    // No order is paid under the page of a line that is being changed.
    guest.tapTogether("cartPage/Double burger", "cartPage/Pay");
    guest.sees("productPage");
    QCOMPARE(kiosk.state(), "MENU_BROWSING");
}

// The unanswered holdPayment keeps a started payment open, so the state shows whether one began.
void TavrinUnrulyTest::secondFingerLeavesThePaymentAlone()
{
    TavrinKiosk kiosk({{"General/allowedReceiptDeliveryMethods", "email"}});
    Guest &guest = kiosk.openForGuest();
    kiosk.orderDoughnut(guest);
    kiosk.tell("ignore holdPayment");

    // Cancel wins and leads to the cart; EXTERNAL_IDLE still being active shows that no payment
    // was started behind it.
    guest.tapTogether("paymentSelectionPage/Cancel", "sbpButton");
    guest.tap("cartPage/Pay");
    QVERIFY(kiosk.machine.isActive("EXTERNAL_IDLE"));

    guest.tapBoth("Send check", "cardButton");
    QCOMPARE(kiosk.state(), "PAYMENT_SELECTION");
    guest.tap("receiptEmailPopup/Close");

    // The same two buttons the other way round: now the payment has begun and the late Cancel must
    // not end it.
    guest.tapBoth("sbpButton", "paymentSelectionPage/Cancel");
    QCOMPARE(kiosk.state(), "EXT_PAY");
    guest.sees("qrCodePaymentPopup");
}

// Buttons change their meaning in place, so the second of two quick taps lands on something the
// guest has not yet read. It must be dropped, while a later, separate tap still works.
void TavrinUnrulyTest::secondTapAnswersNothing()
{
    TavrinKiosk kiosk({{"Menu/showCounterForDishWithModifiers", true}});
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");

    // "Next" turns into "Add" on the last tab, and so does the button of the related goods on their last list.
    guest.tap("good:Double burger");
    guest.tap("productPage/Next");
    guest.tapTwice("productPage/Next", 150);
    // This popup follows "Add", so seeing it here would mean that the second tap had added the
    // burger.
    QVERIFY(!guest.find("relatedGoodsPopup"));
    guest.tapTwice("productPage/Add", 150);
    guest.tapTwice("relatedGoodsPopup/Next", 150);
    guest.lingers(1000);
    // The double tap may move on by one list only; the burger enters the basket when the last list
    // is answered.
    QCOMPARE(kiosk.lines(), QStringList{});
    guest.tapTwice("relatedGoodsPopup/Next", 150);
    kiosk.awaitLines({"1 Double burger"});

    // The next group's dishes come up under the finger.
    guest.tap("category:Combos");
    guest.tap("menuPage/good:Pizza and a drink");
    guest.tapTwice("packagePage/Four cheeses", 150);
    // The second group has no dish chosen yet, so "Add" must keep the page open.
    guest.tap("packagePage/Add");
    guest.lingers(1000);
    QVERIFY(guest.find("packagePage/Add") && !guest.find("productPage"));
    guest.tap("packagePage/Orange juice");
    // Going back to the first group lets the double tap on the next button be tried: it may return
    // to the second group but not add the combo, so the count stays at the burger's 1.
    guest.tap("packagePage/Back");
    guest.tapTwice("packagePage/nextButton", 150);
    QCOMPARE(kiosk.basket().count(), 1);
    guest.tapTwice("packagePage/Add", 150);
    kiosk.awaitLines({"1 Double burger", "1 Pizza and a drink"});

    // The promoted dish's counter takes the place of its "Add".
    guest.tap("To cart");
    guest.tapTwice("promoDish/Add", 150);
    // A second tap that counted would have changed the new burger's count or asked about removing
    // it.
    QCOMPARE(kiosk.lines(), (QStringList{"1 Double burger", "1 Pizza and a drink", "1 Classic burger"}));
    QVERIFY(!guest.find("productRemovingPopup"));
}

void TavrinUnrulyTest::impatientGuestHarmsNothing()
{
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    awaitSession(kiosk, guest);
    for (const QString &code : {doughnutCode, iceCreamCode})
        scanIntoBasket(kiosk, guest, code);

    // Set only once the basket is filled; from here on the taps are repeated, also after the page
    // beneath them has changed.
    guest.tapsAgainAfter = 700;
    guest.tap("menuPage/nextButton");
    guest.sees("cartPage");
    // The cart's button for paying comes up where the menu's was, so a repeated tap that counted
    // would have left MENU_BROWSING.
    QCOMPARE(kiosk.state(), "MENU_BROWSING");
    guest.tap("cartPage/line:Doughnut/removeButton");
    guest.tap("productRemovingPopup/Yes");
    QCOMPARE(kiosk.lines(), QStringList{"1 Ice cream"});
    guest.tap("promoDish/Add");
    guest.tap("cartPage/Classic burger");
    guest.tap("tab:Leave out");
    // The repeat falls on the cart that reappears under the closed page, and must neither pay nor
    // alter a line.
    guest.tap("productPage/Save");
    guest.seesNo("productPage");
    QCOMPARE(kiosk.state(), "MENU_BROWSING");
    QCOMPARE(kiosk.lines(), (QStringList{"1 Ice cream", "1 Classic burger"}));
}

// The beer brings up the age question, and the other two dishes sell out while it is open. The
// message must gather both names, even though the first was never closed.
void TavrinUnrulyTest::paysForNothingThatHasGoneSincePay()
{
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.order(guest, {doughnutCode, iceCreamCode, beerCode});

    guest.sees("ageVerificationPage");
    sellOutDoughnuts(kiosk, guest);
    guest.sees("messagePopup/Part of your order*: Doughnut", "sold out at the age question");
    sellOut(kiosk, "ice-cream");
    guest.sees("messagePopup/Part of your order*: Doughnut, Ice cream", "more sold out");
    guest.tap("messagePopup/Close");
    guest.tap("ageVerificationPage/Continue");
    // The order is no longer the one the guest agreed to pay for, so the answer leads to the cart.
    // Payment must wait for a new tap, which does not ask for the age again.
    guest.sees("cartPage", "sold out");
    guest.lingers(1000);
    QCOMPARE(kiosk.state(), "MENU_BROWSING");
    guest.tap("cartPage/nextButton");
    guest.sees("paymentSelectionPage");
}

void TavrinUnrulyTest::guestWhoWalksAwayIsForgotten()
{
    TavrinKiosk kiosk({{"General/allowedReceiptDeliveryMethods", "email"}});
    Guest &guest = kiosk.openForGuest();
    kiosk.orderDoughnut(guest);
    guest.tap("Send check");
    guest.tap("receiptEmailPopup/field");
    guest.type("keyboardDrawer", "AB@");
    guest.sees("receiptEmailPopup/AB@");
    // Stops if a step above has already failed, so the reset is tried only with a half-typed
    // address on the screen.
    QVERIFY(!QTest::currentTestFailed());

    // Ends the guest's time at once instead of waiting for it.
    kiosk.expire("resetTimer");
    kiosk.awaitIdle();
    QVERIFY(!guest.find("keyboardDrawer"));
    kiosk.orderDoughnut(guest);
    guest.tap("Send check");
    // The next guest must see the sample address and not "AB@", and the basket must hold one
    // doughnut, not two.
    guest.sees("receiptEmailPopup/name@example.com");
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
    guest.tap("receiptEmailPopup/Close");

    // The payment error page must also give way to the idle screen when the guest leaves.
    kiosk.tell("refuse holdPayment");
    guest.tap("sbpButton");
    guest.sees("paymentErrorPage");
    QVERIFY(!QTest::currentTestFailed());
    kiosk.expire("resetTimer");
    kiosk.awaitIdle();
}

QTEST_MAIN(TavrinUnrulyTest)
#include "tavrinunrulytest.moc"
