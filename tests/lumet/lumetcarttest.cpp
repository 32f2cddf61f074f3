/*
 * Plays a customer's visits to a kiosk's menu and cart, checking both what the screen shows and
 * what the basket holds. Each test builds its own kiosk from a few settings, gets a Guest from
 * enterMenu, taps and types by text paths such as "footer/nextButton", then compares lines and
 * totals through expectBasket or awaitLines. Within a test the steps build on one another: a
 * basket filled early is priced, changed and emptied later, so moving a step changes the sums
 * expected after it.
 */
#include "demodata.h"
#include "lumetgoods.h"

/// Combos, the cart, offers and coupons in lumet.
class LumetCartTest : public QObject
{
    Q_OBJECT

private slots:
    void putsCombosTogether();
    void offersCombosForADish();
    void changesTheLinesOfTheCart();
    void takesCoupons();
    void takesOffers();
};

// Joined to a name to confine a lookup to the offer popup: offers + "Skip" becomes
// "offerPopup/Skip".
static const QString offers = QStringLiteral("offerPopup/");

// Builds two combos, then changes one from the cart. Totals are written as sums of line prices, so
// a wrong one points to its line: 519 + 319 becomes 519 + 339 after the cake is swapped.
void LumetCartTest::putsCombosTogether()
{
    // With this setting off nextButton leads straight to the cart here; changesTheLinesOfTheCart
    // leaves it alone and has to call declineRelated first.
    ShownKiosk kiosk({{"Menu/relatedOnBasket", false}}, "lumet");
    Guest &guest = enterMenu(kiosk);

    guest.tap("menuView/good:Burger lunch");
    guest.sees(combo + "Select Burger:", "empty");
    awaitProperty(guest, combo + "addButton", "enabled", false);
    guest.tap(combo + "Select Drink");

    // What is chosen for a dish that is then left does not stay, the second time either.
    for (int i = 0; i < 2; ++i) {
        guest.tap(combo + "good:Classic burger");
        // On the second pass this is the real check: the first pass took the onion out and closed
        // the dish, so a leftover would show as isRemoved here.
        awaitProperty(guest, dish + "chip:Onion", "isRemoved", false);
        guest.tap(dish + "chip:Onion");
        guest.tap(dish + "closeButton");
    }
    guest.tap(combo + "good:Classic burger");
    guest.tap(dish + "chip:Pickles");
    addDish(guest);
    guest.sees(combo + "good:Chicken nuggets/+50 ₽", "second group");
    guest.tap(combo + "good:Chicken nuggets");
    addDish(guest);
    guest.tap(combo + "good:Cola");
    guest.tap(dish + "choice:0.5 l");
    addDish(guest);
    guest.sees(combo + "519 ₽", "complete");

    // Reopens a dish already in the combo, by its button and then by its picture. The onion is
    // dropped with closeButton, the ketchup kept with addDish, and the total stays 519. The cart
    // must later show +1 Ketchup and no -1 Onion.
    guest.tap(combo + "comboGroup:Classic burger/Configure");
    guest.tap(dish + "chip:Onion");
    guest.tap(dish + "closeButton");
    guest.tap(combo + "comboGroup:Classic burger/chosenPicture");
    guest.tap(dish + "good:Ketchup");
    addDish(guest);
    guest.tap(combo + "addButton");
    expectBasket(kiosk, guest, {"1 Burger lunch"}, 519);

    // The only coffee opens by itself.
    pick(guest, {"Drinks", "Combos"}, "Coffee break");
    guest.tap(dish + "choice:Oat milk");
    addDish(guest);
    guest.tap(combo + "good:Chocolate cake");
    addDish(guest);
    guest.tap(combo + "addButton");
    expectBasket(kiosk, guest, {"1 Burger lunch", "1 Coffee break"}, 519 + 319);

    guest.tap("footer/nextButton");
    guest.sees(cart + "good:Burger lunch/-1 Pickles", "cart");
    guest.sees(cart + "good:Burger lunch/+1 Ketchup");
    guest.sees(cart + "good:Burger lunch/Cola (0.5 l)");
    guest.seesNo(cart + "-1 Onion");

    // A change in the cart holds only when it is confirmed.
    for (const char *answer : {"closeButton", "addButton"}) {
        guest.sees(cart + "good:Coffee break/Chocolate cake");
        guest.tap(cart + "good:Coffee break/Configure");
        guest.tap(combo + "comboGroup:Chocolate cake/2");
        guest.tap(combo + "good:Strawberry cheesecake");
        addDish(guest);
        guest.tap(combo + answer);
        guest.seesNo("packageView");
    }
    guest.sees(cart + "good:Coffee break/Strawberry cheesecake");
    expectBasket(kiosk, guest, {"1 Burger lunch", "1 Coffee break"}, 519 + 339);

    // The back office may take a line away while its pages are open.
    guest.tap(cart + "good:Coffee break/Configure");
    guest.tap(combo + "comboGroup:Cappuccino/Configure");
    guest.sees(dish + "choice:Oat milk");
    // Coffee break was added second, so it is the last line. Its dish page lies over its combo
    // page at this moment, and both have to close along with the line. Were the last line not a
    // Package, the cast would give null and nothing would be removed.
    if (auto *line = qobject_cast<Package *>(kiosk.basket().getLast()))
        line->remove();
    guest.seesNo("productView");
    guest.seesNo("packageView");
    expectBasket(kiosk, guest, {"1 Burger lunch"}, 519);
}

// Reaches the same combo by two roads: from the offer shown when a dish is tapped in the menu, and
// from a dish already in the cart.
void LumetCartTest::offersCombosForADish()
{
    // In this mode the dishes below go into the combo, or into the basket, at one tap, with no
    // addDish after them.
    ShownKiosk kiosk({{"Menu/relatedOnBasket", false}, {"Menu/quickAddMode", "Sufficient"}}, "lumet");
    Guest &guest = enterMenu(kiosk);

    guest.tap("menuView/good:Hot chicken burger");
    guest.sees("triggerPackagePopup/good:Burger lunch/449 ₽", "offer");
    guest.tap("triggerPackagePopup/good:Burger lunch");
    // Leaving the combo must bring the guest back to the offer, as the next tap picks the same
    // combo there again.
    guest.tap(combo + "closeButton");
    guest.tap("triggerPackagePopup/good:Burger lunch");
    for (const char *name : {"Hot chicken burger", "French fries", "Tea"})
        guest.tap(combo + "good:" + name);
    guest.tap(combo + "addButton");
    guest.seesNo("triggerPackagePopup");
    expectBasket(kiosk, guest, {"1 Burger lunch"}, 449);

    guest.tap("menuView/good:Hot chicken burger");
    guest.tap("triggerPackagePopup/No, thanks");
    expectBasket(kiosk, guest, {"1 Burger lunch", "1 Hot chicken burger"}, 449 + 259);

    // The dish of the cart goes into the combo as it is, and leaves the basket.
    guest.tap("footer/nextButton");
    guest.seesNo(cart + "good:Burger lunch/Make combo");
    // The line is found by its price, since the first combo holds a Hot chicken burger too and the
    // name alone would not tell them apart.
    guest.tap(cart + "good:259 ₽/Configure");
    guest.tap(dish + "good:Mustard");
    addDish(guest);
    guest.tap(cart + "Make combo");
    guest.tap("triggerPackagePopup/good:Burger lunch");
    // The burger's place is already filled by the dish from the cart, so the choice goes on with
    // the side.
    guest.sees(combo + "Select Side:", "upgrade");
    guest.tap(combo + "good:Chicken nuggets");
    guest.tap(combo + "good:Cola");
    guest.tap(combo + "addButton");
    // The single burger's 259 is gone from the sum: 449 for the first combo and 499 for the new
    // one, which has the nuggets at +50.
    expectBasket(kiosk, guest, {"1 Burger lunch", "1 Burger lunch"}, 449 + 499);
    // Only the second combo has nuggets, so this finds that line and shows that the mustard came
    // over with the burger.
    guest.sees(cart + "good:Chicken nuggets/+1 Mustard");
}

void LumetCartTest::changesTheLinesOfTheCart()
{
    ShownKiosk kiosk({{"Menu/quickAddMode", "Simple"}}, "lumet");
    Guest &guest = enterMenu(kiosk);

    pick(guest, {"Snacks and desserts"}, "French fries");
    addDish(guest);
    guest.tap("relatedProductsPopup/good:Chicken nuggets");
    addDish(guest);
    pick(guest, {"Drinks"}, "Still water");
    guest.tap("subcategory:Hot drinks");
    // The path is empty because the tap on the subcategory has already led to the cocoa.
    pick(guest, {}, "Cocoa");
    expectBasket(kiosk, guest, {"1 French fries", "1 Chicken nuggets", "1 Still water", "1 Cocoa"}, 496.9);

    guest.tap("footer/nextButton");
    declineRelated(guest);
    guest.sees("footer/496,90 ₽ | Pay", "cart");
    guest.seesNo(cart + "good:Cocoa/plusButton");
    guest.seesNo(cart + "good:Chicken nuggets/plusButton");
    guest.seesNo(cart + "good:Still water/removeButton");

    guest.tap(cart + "To Go");
    awaitProperty(guest, "myCartPage", "currentOrderType", 1);
    QVERIFY(!kiosk.core().property("orderInside").toBool());

    // Each marked piece is a line of its own.
    guest.tap(cart + "good:French fries*/plusButton");
    guest.sees(cart + "good:French fries*/Total: 2 pcs");
    guest.tap(cart + "good:Still water/plusButton");
    // Two ways of adding a piece: the fries grow to 2 in their own line, while the second water
    // comes as a new line at the end.
    kiosk.awaitLines({"2 French fries", "1 Chicken nuggets", "1 Still water", "1 Cocoa", "1 Still water"});

    guest.tap(cart + "good:French fries*/minusButton");
    // The first minus takes the fries from 2 to 1. The second asks before removing the last piece,
    // and after "No" that piece must still be there.
    guest.tap(cart + "good:French fries*/minusButton");
    guest.sees("productRemovingPopup/*remove French fries*", "removing");
    guest.tap("productRemovingPopup/No");
    guest.tap(cart + "good:Cocoa/removeButton");
    guest.tap("productRemovingPopup/Yes");
    kiosk.awaitLines({"1 French fries", "1 Chicken nuggets", "1 Still water", "1 Still water"});

    guest.tap(cart + "good:Chicken nuggets/Configure");
    guest.tap(dish + "good:Ketchup");
    guest.tap(dish + "closeButton");
    guest.seesNo(cart + "+1 Ketchup");

    // The promoted dish takes the place of its offer.
    guest.sees(cart + "promoDish/*289*", "promoted dish");
    guest.tap(cart + "promoDish/Add");
    addDish(guest);
    guest.seesNo(cart + "promoDish");
    // The new line may take a moment to appear and be laid out, so the condition is polled. find
    // may give null until then, hence the test before y() is read; a smaller y is higher up.
    guest.waits("the promoted dish above the others", [&] {
        const QQuickItem *promoted = guest.find(cart + "good:Classic burger");
        return promoted && promoted->y() < guest.find(cart + "good:French fries*")->y();
    });
    guest.tap(cart + "good:Classic burger/removeButton");
    guest.tap("productRemovingPopup/Yes");
    // Once the dish is removed its offer has to come back.
    guest.sees(cart + "promoDish:Classic burger");

    guest.tap("footer/backButton");
    guest.sees("menuPage");
    guest.tap("footer/backButton");
    guest.sees("notificationPopup/Are you sure you want to exit?*", "exit");
    guest.tap("notificationPopup/No");
    guest.tap("footer/backButton");
    // Counted while the question is open for the second time, before "Yes" ends the visit. The
    // four lines are the fries, the nuggets and two waters.
    QCOMPARE(kiosk.basket().count(), 4);
    guest.tap("notificationPopup/Yes");
    kiosk.awaitIdle();
    guest.seesNo("notificationPopup");
}

// Enters a refused code, a corrected one and then a second coupon that brings a gift, and gives
// the gift back.
void LumetCartTest::takesCoupons()
{
    ShownKiosk kiosk({{"Loyalty/couponsEnabled", true}, {"Menu/quickAddMode", "Simple"}}, "lumet");
    Guest &guest = enterMenu(kiosk);
    pick(guest, {"Pizza"}, "Mushroom pizza");

    guest.tap("menuPage/Use coupon");
    guest.type("couponPopup", "OLD");
    guest.tap("couponPopup/Activate");
    guest.sees("couponPopup/Invalid code entered", "refused");
    // Deleting one letter turns OLD into OL and must clear the error. OL is then accepted, and the
    // call checked below proves that the edited text was sent.
    guest.tap("couponPopup/key_Backspace");
    guest.seesNo("couponPopup/Invalid code entered");
    guest.tap("couponPopup/Activate");
    guest.seesNo("couponPopup");
    guest.tap("infoPopup/Ok");
    guest.sees("footer/468,00 ₽");
    QCOMPARE(kiosk.calls("addCoupon").last()["value"].toString(), "OL");

    guest.tap("footer/nextButton");
    guest.tap(cart + "Use coupon");
    guest.sees("couponPopup/If you activate a new coupon*", "second");
    guest.type("couponPopup", "GIFT");
    guest.tap("couponPopup/Activate");
    guest.tap("infoPopup/Ok");

    // A gift can only be given back.
    guest.sees(cart + "good:Doughnut/Award product", "gift");
    guest.seesNo(cart + "good:Doughnut/plusButton");
    guest.seesNo(cart + "good:Doughnut/* ₽");
    guest.tap(cart + "good:Doughnut/minusButton");
    guest.sees("awardProductRemovingPopup", "gift removing");
    // Keeps the gift, so that the next minus finds it and asks again. Only "Remove from order"
    // leaves the pizza alone.
    guest.tap("Save in order");
    guest.tap(cart + "good:Doughnut/minusButton");
    guest.tap("Remove from order");
    kiosk.awaitLines({"1 Mushroom pizza"});
}

void LumetCartTest::takesOffers()
{
    ShownKiosk kiosk({{"Loyalty/authEnabled", true}, {"Loyalty/customerIdentifierTypes", "phone"}}, "lumet");
    Guest &guest = enterMenu(kiosk);
    guest.sees("footer/Get bonuses", "anonymous");
    guest.seesNo("menuPage/Offers");

    guest.tap("footer/signInButton");
    guest.type("loyaltyChoicePopup", "9120000001");
    guest.tap("loyaltyChoicePopup/Apply");
    guest.sees("loyaltyChoicePopup/Enter the code*");
    guest.type("loyaltyChoicePopup", "1234");
    guest.sees("loyaltyChoicePopup/You have successfully logged*");
    guest.tap("loyaltyChoicePopup/Apply");

    // The refusal lasts until "answer selectOffers" below. Skip sends a choice as well, so it runs
    // into this refusal, and the guest must stay signed in after it.
    kiosk.tell("refuse selectOffers 5 No");
    guest.sees(offers + "good:Something more/Choose", "groups");
    guest.tap(offers + "Skip");
    guest.sees("Offers are not selected correctly", "refused");
    guest.seesNo("offerPopup");
    guest.tap("offersSelectionErrorPopup/Cancel");
    // The number is the 9120000001 typed above, of which the pattern fixes 912 and the last 01.
    guest.sees("footer/+7 912 ??? ?? 01*");
    guest.sees("footer/150,00", "identified");

    kiosk.tell("answer selectOffers");
    guest.tap("menuPage/Offers");
    guest.tap(offers + "good:On the house");
    guest.tap(offers + "Back to selection");
    // The second half of a double tap neither chooses on the next page nor sends the choice.
    guest.tapTwice(offers + "good:Something more", 330);
    guest.tap(offers + "good:Cola");
    guest.sees(offers + "good:Cola/Selected · 49 ₽", "offers");
    guest.tapTwice(offers + "Add", 330);
    guest.sees(offers + "good:Something more/Selected");
    guest.tap(offers + "Continue");
    guest.seesNo("offerPopup");
    expectBasket(kiosk, guest, {"1 Cola"}, 49);
    guest.tap("footer/nextButton");
    // An offer with a price is an ordinary paid line, unlike the coupon's gift, which is marked
    // "Award product" and shows no price.
    guest.sees(cart + "good:Cola*/49 *", "paid offer");
    guest.seesNo(cart + "Award product");
    guest.tap("footer/backButton");

    // A programme that asks for a choice, and one with a single group.
    QVariantMap program = demoObject("guest.json")["specialOffers"].toObject().toVariantMap();
    program["minimumAmount"] = QJsonValue(1).toVariant();
    kiosk.core().customer()->updateOffers(program);
    guest.tap("menuPage/Offers");
    // With a minimum of one and nothing chosen yet, the choice cannot be confirmed.
    awaitProperty(guest, offers + "confirmButton:Choose Offer", "enabled", false);
    // mid(1) drops the first group. The update comes while the popup is open and has to close it.
    // When reopened it shows the goods at once, and Add finishes the choice without the Continue
    // that was needed above.
    program["offerGroups"] = program["offerGroups"].toList().mid(1);
    program["maximumAmount"] = QJsonValue(1).toVariant();
    kiosk.core().customer()->updateOffers(program);
    guest.seesNo("offerPopup");
    guest.tap("menuPage/Offers");
    guest.tap(offers + "good:Doughnut");
    guest.tap(offers + "Add");
    guest.waits("the doughnut", [&] { return kiosk.lines().contains("1 Doughnut"); });
}

QTEST_MAIN(LumetCartTest)
#include "lumetcarttest.moc"
