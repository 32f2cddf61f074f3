/*
 * Walks a simulated guest through choosing a size and through filling, changing and saving combos,
 * and judges the outcome by what the cards, the basket and the cart show. Each test builds its own
 * kiosk with its settings, enters the menu and taps by paths, where the prefixes `dish` and
 * `combo` tell the dish's card from the combo's when both have a button of the same name. The
 * tests of filled combos run once for each design: the row's number goes into the kiosk's settings
 * and, where the designs differ, also picks the taps.
 */
#include "basicgoods.h"

/// The default theme's opened combo in both of its designs, and the drawers that offer combos and sizes.
class BasicComboTest : public QObject
{
    Q_OBJECT

private slots:
    void asksForTheSizeInADrawer();
    void fillsAndChangesACombo_data();
    void fillsAndChangesACombo();
    void takesTheOnlyDishOfAFirstSlot_data();
    void takesTheOnlyDishOfAFirstSlot();
    void reachesTheLastOfManyDishes_data();
    void reachesTheLastOfManyDishes();
};

void BasicComboTest::asksForTheSizeInADrawer()
{
    ShownKiosk kiosk({{"Menu/productSizesDrawerEnabled", true}, {"Menu/productCardType", 3}});
    Guest &guest = enterMenu(kiosk);
    guest.tap("category:Pizza");
    guest.tap("good:Pepperoni");
    guest.sees("triggerPackageDrawer/good:Pizza and a drink", "combos");
    guest.tap("triggerPackageDrawer/good:Pepperoni");
    guest.sees("productSizesDrawer/good:40 cm", "sizes");
    guest.tap("productSizesDrawer/good:40 cm");
    guest.sees(dish + "good:Extra mozzarella");
    // The size was chosen in the drawer, so the card must not offer the other one again. The card
    // has been seen just before, so this does not pass merely because nothing has opened yet.
    QVERIFY(!guest.find(dish + "good:25 cm"));
    guest.tap(dish + "Next");
    guest.tap(dish + "Add");
    guest.tap(dish + "No, thanks");
    guest.sees("basketPreview/good:Pepperoni");
    guest.tap("menuPage/Pay");
    guest.sees("promoProductDrawer/good:Classic burger", "promo");
    guest.tap("promoProductDrawer/No, thanks");
    guest.sees("cartPage/Pepperoni (40 cm)");
}

void BasicComboTest::fillsAndChangesACombo_data()
{
    addBothDesigns();
}

void BasicComboTest::fillsAndChangesACombo()
{
    QFETCH(int, design);

    ShownKiosk kiosk({{"Menu/extendablePackageCardType", design}, {"Menu/productCardType", design}});
    Guest &guest = enterMenu(kiosk);
    guest.tap("good:Burger lunch");
    guest.sees(combo + "good:Hot chicken burger", "empty");
    guest.sees(combo + "nextButton");
    const QQuickItem *next = guest.find(combo + "nextButton");
    QVERIFY(next && !next->isEnabled());
    if (design == 2)
        guest.tap(combo + "step:Drink");

    guest.tap(combo + "good:Classic burger");
    guest.tap(dish + "good:Extra cheddar");
    guest.tap(dish + "step:Leave out");
    guest.tap(dish + "good:Onion");
    guest.tap(dish + "Add");
    guest.sees(combo + "good:Chicken nuggets/+50*", "second");
    if (design == 1)
        guest.sees(combo + "comboSlot:Classic burger*/Removed: Onion");
    guest.tap(combo + "good:Chicken nuggets");
    guest.tap(dish + "Add");
    guest.tap(combo + "good:Tea");
    guest.tap(dish + "Add");
    guest.sees(combo + "539*", "filled");
    guest.tap(combo + "Add");
    expectBasket(kiosk, guest, {"1 Burger lunch"}, 539);

    // A change to a dish that is cancelled is undone; one that is saved holds.
    openCart(guest);
    guest.shoot("cart");
    guest.tap("cartPage/Configure");
    // The first round picks mustard and leaves by backToMenuButton, the second picks ketchup and
    // saves. Afterwards the cart must name ketchup and no mustard, and still show the burger's
    // cheddar and missing onion, which neither round touched.
    for (const char *answer : {"backToMenuButton", "Save"}) {
        if (design == 2)
            guest.tap(combo + "step:Side");
        // Design 1 reopens a filled slot by its Configure button, design 2 by a tap on the chosen
        // dish at its step.
        guest.tap(combo + (design == 1 ? "comboSlot:Chicken nuggets/Configure" : "good:Chicken nuggets"));
        // The QByteArray makes this compare the characters; two plain char pointers would be
        // compared by address.
        guest.tap(dish + (answer == QByteArray("Save") ? "good:Ketchup" : "good:Mustard"));
        guest.tap(dish + answer);
    }
    if (design == 2)
        guest.tap(combo + "Next");
    guest.tap(combo + "Save");
    guest.seesNo("extendablePackageCard");
    guest.sees("cartPage/Ketchup x 1");
    guest.sees("cartPage/Extra cheddar x 1 Removed: Onion");
    QVERIFY(!guest.find("cartPage/*Mustard*"));
    // Saving changes the combo already in the basket, so there must still be one line and not a
    // second combo.
    QCOMPARE(kiosk.lines(), QStringList{"1 Burger lunch"});
}

void BasicComboTest::takesTheOnlyDishOfAFirstSlot_data()
{
    addBothDesigns();
}

void BasicComboTest::takesTheOnlyDishOfAFirstSlot()
{
    QFETCH(int, design);

    ShownKiosk kiosk({{"Menu/extendablePackageCardType", design}, {"Menu/quickAddMode", "Simple"}});
    // Two pizzas are taken off sale before the kiosk opens for the guest. That leaves the mushroom
    // pizza, which the cart must name at the end though the guest has not tapped it.
    kiosk.backOffice.answers.menu.setAllowedForSale("pepperoni", false);
    kiosk.backOffice.answers.menu.setAllowedForSale("four-cheese", false);
    Guest &guest = enterMenu(kiosk);
    guest.sees("menuPage");
    for (const char *category : {"Pizza", "Snacks and desserts", "Drinks", "Combos"})
        guest.tap(QStringLiteral("category:") + category);

    // Without options it is simply chosen, though it is not the first of its slot.
    guest.tap("good:Pizza and a drink");
    guest.tap(combo + "good:Orange juice");
    guest.tap(combo + "Add");

    // With options its card opens.
    guest.tap("good:Coffee break");
    // No dish is tapped in the combo first: opening the combo must by itself have brought up the
    // card of the slot's one dish.
    guest.tap(dish + "good:Oat milk");
    guest.tap(dish + "Add");
    guest.tap(combo + "good:Chocolate cake");
    QVERIFY(!guest.find(combo + "comboSlot:Cappuccino*/Select"));
    guest.tap(combo + "Add");
    guest.waits("both combos", [&] { return kiosk.lines() == QStringList{"1 Pizza and a drink", "1 Coffee break"}; });
    openCart(guest);
    guest.sees("cartPage/Mushroom pizza");
}

void BasicComboTest::reachesTheLastOfManyDishes_data()
{
    addBothDesigns();
}

void BasicComboTest::reachesTheLastOfManyDishes()
{
    QFETCH(int, design);

    ShownKiosk kiosk(
        {{"Menu/extendablePackageCardType", design}, {"Menu/productCardType", 3}, {"Menu/quickAddMode", "Simple"}});
    // JSON arrays and objects are values, so the changed package is a copy that has to be put back
    // into its array, and the array into the menu. Six courses get the same ten dishes, each at a
    // surcharge of 10.
    editMenu(kiosk, [](QJsonObject &menu) {
        QJsonArray dishes;
        for (const char *id : {"caesar", "greek-salad", "tomato-soup", "cheesecake", "brownie", "milkshake", "juice",
                               "funghi", "cocoa", "donut"})
            dishes.append(QJsonObject{{"id", id}, {"priceModificationAmount", 10}});
        QJsonArray packages = menu["dishPackages"].toArray();
        QJsonObject package = packages.last().toObject();
        QJsonArray groups;
        for (int i = 0; i < 6; ++i) {
            groups.append(QJsonObject{{"id", QStringLiteral("course-%1").arg(i)},
                                      {"name", QStringLiteral("Course %1 of the tasting menu").arg(i + 1)},
                                      {"order", i},
                                      {"price", QJsonValue::Null},
                                      {"dishes", dishes}});
        }
        package["groups"] = groups;
        packages.replace(packages.size() - 1, package);
        menu["dishPackages"] = packages;
    });
    Guest &guest = enterMenu(kiosk);
    for (const char *category : {"Pizza", "Snacks and desserts", "Drinks", "Combos"})
        guest.tap(QStringLiteral("category:") + category);
    guest.tap("good:Coffee break");
    for (int course = 1; course <= 6; ++course) {
        // The former course's cards are still there while it makes room.
        guest.lingers(1000);
        if (course == 4)
            guest.shoot("many");
        // All six courses hold this dish under the same name, so each tap has to reach the card of
        // the course whose turn it is, down to the sixth.
        guest.tap(combo + "good:Tomato soup");
    }
    guest.tap(combo + "Add");
    // 279 is the price without surcharges, and six soups at 10 each make 339.
    expectBasket(kiosk, guest, {"1 Coffee break"}, 279 + 6 * 10);
}

QTEST_MAIN(BasicComboTest)
#include "basiccombotest.moc"
