/*
 * Taps twice or on two things at once, and checks that only the first tap counts. In each tapBoth
 * the first argument is the one that must win, and the second must leave no trace in the basket or
 * on the page. The tests go from the menu through a dish and a combo to the cart, and mostly
 * compare the basket lines at the end, where a stray tap would show.
 */
#include "lumetgoods.h"

/// Guests of lumet who tap twice or use both hands.
class LumetUnrulyTest : public QObject
{
    Q_OBJECT

private slots:
    void inTheMenu();
    void onThePageOfADish();
    void inACombo();
    void inTheCart();
};

void LumetUnrulyTest::inTheMenu()
{
    ShownKiosk kiosk({}, "lumet");
    Guest &guest = enterMenu(kiosk);

    guest.tapBoth("menuView/good:Hot chicken burger", "menuView/banner");
    guest.tapBoth("triggerPackagePopup/No, thanks", "triggerPackagePopup/good:Burger lunch");
    guest.sees(dish + "Hot chicken burger");
    guest.tap(dish + "closeButton");

    // The same pair the other way round: now the banner wins, and it leads to the classic burger.
    guest.tapBoth("menuView/banner", "menuView/good:Hot chicken burger");
    // Both taps hit the button, but one burger must be added.
    guest.tapTwice(dish + "addButton", 150);
    kiosk.awaitLines({"1 Classic burger"});

    guest.tapBoth("relatedProductsPopup/good:French fries", "relatedProductsPopup/good:Cola");
    addDish(guest);
    kiosk.awaitLines({"1 Classic burger", "1 French fries"});
}

void LumetUnrulyTest::onThePageOfADish()
{
    ShownKiosk kiosk({{"Menu/autoselectNextModGroup", true}}, "lumet");
    Guest &guest = enterMenu(kiosk);

    // The cards of the next group come up where those of the first were.
    pick(guest, {"Wraps"}, "Chicken wrap");
    guest.tap(dish + "addButton");
    // The second tap falls where a card of the next group has come up. That group must still be
    // called "Sauce", which means that nothing in it was chosen.
    guest.tapTwice(dish + "good:Medium", 150);
    guest.sees(dish + "groupButton:Medium");
    guest.sees(dish + "groupButton:Sauce");

    // What is confirmed is settled.
    guest.tapBoth(dish + "addButton", dish + "good:Mustard");
    kiosk.awaitLines({"1 Chicken wrap"});
    pick(guest, {}, "Falafel wrap");
    guest.tap(dish + "choice:Hot");
    // Closing comes too late to take back a dish that was added.
    guest.tapBoth(dish + "addButton", dish + "closeButton");
    kiosk.awaitLines({"1 Chicken wrap", "1 Falafel wrap"});

    guest.tap("footer/nextButton");
    guest.sees(cart + "+1 Medium");
    guest.seesNo(cart + "+1 Mustard");
}

void LumetUnrulyTest::inACombo()
{
    ShownKiosk kiosk({{"Menu/quickAddMode", "Simple"}}, "lumet");
    Guest &guest = enterMenu(kiosk);

    guest.tap("menuView/good:Burger lunch");
    guest.tapBoth(combo + "good:Classic burger", combo + "good:Hot chicken burger");
    addDish(guest);
    // "Configure" on this burger shows that it was taken, and not the chicken burger tapped along
    // with it.
    guest.sees(combo + "comboGroup:Classic burger/Configure");
    guest.tapBoth(combo + "good:French fries", combo + "closeButton");
    addDish(guest);
    guest.tap(combo + "good:Cola");
    addDish(guest);
    guest.tapBoth(combo + "addButton", combo + "closeButton");
    // One combo at its full price: neither the doubled taps nor the attempts to close it have
    // changed it.
    expectBasket(kiosk, guest, {"1 Burger lunch"}, 449);
}

void LumetUnrulyTest::inTheCart()
{
    ShownKiosk kiosk({{"Menu/relatedOnBasket", false}, {"Menu/quickAddMode", "Sufficient"}}, "lumet");
    Guest &guest = enterMenu(kiosk);
    // Goes into the basket directly, so the test can begin with a filled cart.
    kiosk.core().storage()->addGoodToBasket("donut");

    guest.tapTwice("footer/nextButton", 150);
    // A second tap that counted would hit the menu's own back button and end the visit.
    guest.tapTwice("footer/backButton", 150);
    guest.tap("footer/nextButton");

    // The line's own buttons come up where "Add" was.
    guest.tapTwice(cart + "promoDish/Add", 150);
    guest.tapBoth(cart + "good:Classic burger/Configure", cart + "Make combo");
    guest.tap(dish + "closeButton");

    guest.tapBoth("footer/*Pay", cart + "good:Doughnut/plusButton");
    // The lines are compared only once the cart has been left, when a late plus could no longer be
    // missed.
    guest.waits("the payment", [&] { return kiosk.state() != "MENU_BROWSING"; });
    QCOMPARE(kiosk.lines(), QStringList({"1 Doughnut", "1 Classic burger"}));
}

QTEST_MAIN(LumetUnrulyTest)
#include "lumetunrulytest.moc"
