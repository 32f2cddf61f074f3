/*
 * Drives a kiosk by touch and checks what ends up on the screen and in the basket when dishes are
 * configured, added, changed or left. Each test builds its own kiosk with the settings it needs,
 * enters the menu as a guest and names the items to tap by their path. Some steps go past the
 * screen to the storage, the basket, the translations or the back office, for changes that do not
 * come from a tap. Totals are written as sums of prices where surcharges matter.
 */
#include "basicgoods.h"

#include <QQuickWindow>

/// The default theme's opened dish and the lines of its cart, in each of their designs.
class BasicCardsTest : public QObject
{
    Q_OBJECT

private slots:
    void configuresADish();
    void keepsOptionsWithinTheirLimits();
    void offersRelatedGoodsOnce_data();
    void offersRelatedGoodsOnce();
    void fillsAComboThatIsOfferedWithADish();
    void cartLinesFollowTheirGoods();
    void closesWhenItsLineIsDropped();
    void addsOnceOrNotAtAll_data();
    void addsOnceOrNotAtAll();
};

void BasicCardsTest::configuresADish()
{
    ShownKiosk kiosk({{"Menu/productCardType", 3}});
    Guest &guest = enterMenu(kiosk);
    guest.tap("category:Pizza");
    guest.tap("good:Margherita");
    guest.tap(dish + "good:25 cm");
    guest.shoot("sizes");
    guest.tap(dish + "Next");
    guest.tap(dish + "good:Extra mozzarella");
    guest.tap(dish + "Next");

    // Nothing leads past a group that lacks its minimum.
    guest.tap(dish + "Add");
    // The tap on Add had no effect but to leave the guest at the crust group, which still counts
    // nothing chosen.
    guest.sees(dish + "0 of 1", "lacking");
    guest.tap(dish + "good:Thin crust");
    // The group holds one option, so the second crust replaces the first: the count stays at 1 of
    // 1 and the cart later names the cheese crust.
    guest.tap(dish + "good:Cheese crust");
    guest.sees(dish + "1 of 1", "crust");
    guest.tap(dish + "Add");
    guest.tap(dish + "No, thanks");
    expectBasket(kiosk, guest, {"1 Margherita"}, 540);

    openCart(guest);
    guest.sees("cartPage/Margherita (25 cm)");
    guest.sees("cartPage/Extra mozzarella x 1 Cheese crust x 1");
    guest.tap("cartPage/Configure");
    // Leaving with Close drops the new size, so the basket keeps its 540.
    guest.tap(dish + "good:40 cm");
    guest.tap(dish + "Close");
    guest.seesNo("extendableProductCard");
    expectBasket(kiosk, guest, {"1 Margherita"}, 540);

    guest.tap("cartPage/Configure");
    guest.tap(dish + "step:Crust");
    guest.tap(dish + "good:Thin crust");
    // Save does take the change over. Thin crust in place of cheese crust takes off 90, so 540
    // becomes 450, and the discarded 40 cm plays no part in it.
    guest.tap(dish + "Save");
    guest.seesNo("extendableProductCard");
    expectBasket(kiosk, guest, {"1 Margherita"}, 450);
}

void BasicCardsTest::keepsOptionsWithinTheirLimits()
{
    ShownKiosk kiosk({{"Menu/productCardType", 2}, {"Menu/showCounterForDishWithModifiers", true}});
    Guest &guest = enterMenu(kiosk);
    guest.tap("good:Smokehouse burger*");
    // Mild is on show but cannot be chosen, so the count remains 0 of 1. The required group then
    // also blocks the jump to a later step: Mild is still in view and Onion is not there.
    guest.tap(dish + "good:Mild");
    guest.sees(dish + "0 of 1");
    guest.tap(dish + "step:Leave out");
    guest.sees(dish + "good:Mild", "refused");
    QVERIFY(!guest.find(dish + "good:Onion"));

    guest.tap(dish + "good:Hot");
    guest.tap(dish + "step:Extras");
    for (const char *option : {"good:Extra cheddar", "good:Bacon"}) {
        guest.sees(dish + option);
        // Looked up before the first tap and kept, since the touches below need its position and
        // its amount.
        const QQuickItem *card = guest.find(dish + option);
        guest.tap(dish + option);
        // While the counter shows, a tap on the picture adds one. Once it has gone, a tap first brings it back.
        guest.waits("two of it", [&] {
            guest.touch(card->mapToScene({card->width() / 2, card->width() / 2}));
            return card->property("amount") == 2;
        });
    }
    // Two of cheddar and two of bacon already make four, the limit of the group, so this tap must
    // not change the count.
    guest.tap(dish + "good:Jalapeño");
    guest.sees(dish + "4 of 4", "full");
    guest.tap(dish + "Next");
    guest.tap(dish + "good:Onion");
    guest.tap(dish + "good:Pickles");
    // The second tap on Onion takes it back. Pickles alone remain, which gives 1 of 2 here and
    // "Removed: Pickles" in the cart.
    guest.tap(dish + "good:Onion");
    guest.sees(dish + "1 of 2");
    guest.tap(dish + "plusButton");
    guest.tap(dish + "Add");
    guest.tap(dish + "No, thanks");
    // One burger costs 379 + 80 + 138 = 597 with its extras, and the plus button made it two, so
    // the extras are paid twice as well: 1194.
    expectBasket(kiosk, guest, {"2 Smokehouse burger with bacon and red onion"}, 2 * (379 + 2 * 40 + 2 * 69));
    openCart(guest);
    guest.sees("cartPage/Hot x 1 *Bacon x 2*Removed: Pickles", "left out");
}

void BasicCardsTest::offersRelatedGoodsOnce_data()
{
    addBothDesigns();
}

void BasicCardsTest::offersRelatedGoodsOnce()
{
    QFETCH(int, design);

    // The card and the block of related goods are set to the same design, which comes from the
    // data row.
    ShownKiosk kiosk({{"Menu/relatedProductsBlockType", design}, {"Menu/productCardType", design}});
    QFile::copy(kiosk.folder.filePath("img/banner-pizza.png"), kiosk.folder.filePath("img/related_products.png"));
    Guest &guest = enterMenu(kiosk);
    guest.tap("category:Pizza");
    guest.tap("good:Margherita");
    guest.tap(dish + "step:Crust");
    guest.tap(dish + "good:Thin crust");
    guest.tap(dish + "Add");
    guest.sees(dish + "good:Craft beer", "pane");

    guest.tap(dish + "good:Craft beer");
    // Saying no to the age question must leave the beer out of the basket, yet allow it to be
    // chosen again later.
    guest.tap("ageVerificationPopup/noButton");
    guest.tap(dish + "good:Cola");
    // Going back from the opened cola must not add it; the final basket has no line for it.
    guest.tap(dish + "backToMenuButton");
    guest.tap(dish + "good:Craft beer");
    guest.tap("ageVerificationPopup/yesButton");
    guest.sees(dish + "Add", "related");
    guest.tap(dish + "plusButton");
    guest.tap(dish + "Add");
    // The pizza was added before the related goods were shown, and the detours through them must
    // not add it a second time.
    guest.waits("both goods", [&] { return kiosk.lines() == QStringList{"1 Margherita", "2 Craft beer"}; });
}

void BasicCardsTest::fillsAComboThatIsOfferedWithADish()
{
    ShownKiosk kiosk({{"Menu/productCardType", 2}});
    // Changes the menu before the guest enters it, so that the burger's only related good is a
    // combo.
    editMenu(kiosk, [](QJsonObject &menu) {
        editEntry(menu, "dishes", "garden-burger", [](QJsonObject &burger) {
            burger["relatedGoods"] = QJsonArray{
                QJsonObject{{"order", 0}, {"basketRelated", false}, {"name", ""}, {"goods", QJsonArray{"pizza-deal"}}}};
        });
    });
    Guest &guest = enterMenu(kiosk);
    guest.tap("good:Garden burger");
    guest.tap(dish + "Add");
    guest.tap(dish + "good:Pizza and a drink");
    guest.tap(dish + "Next");
    guest.sees(dish + "good:Four cheese*/+30*", "slot");

    // This pizza cannot do without a crust.
    guest.tap(dish + "good:Pepperoni");
    guest.sees(dish + "step:Crust");
    // No crust is chosen yet, so Next must stay at this step; otherwise the crust tapped
    // afterwards would not be there.
    guest.tap(dish + "Next");
    guest.tap(dish + "good:Cheese crust");
    guest.shoot("crust");
    guest.tap(dish + "Next");
    guest.tap(dish + "good:Orange juice");
    guest.tap(dish + "Add");
    // The burger's 269 and the combo's 579 + 90 + 40 = 709 make 978. The crust inside the combo
    // costs the same 90 extra as on a single pizza.
    expectBasket(kiosk, guest, {"1 Garden burger", "1 Pizza and a drink"}, 269 + 579 + 90 + 40);
}

void BasicCardsTest::cartLinesFollowTheirGoods()
{
    ShownKiosk kiosk({{"Menu/productCardType", 2}});
    Guest &guest = enterMenu(kiosk);
    guest.sees("menuPage");
    // Put into the basket directly, without opening their cards, so no option has been chosen for
    // them.
    for (const char *id : {"classic-burger", "water", "cocoa", "caesar"})
        kiosk.core().storage()->addGoodToBasket(id);
    guest.tap("menuPage/Pay");
    guest.sees("cartPage/good:Classic burger/Make combo");
    QVERIFY(!guest.find("cartPage/good:Classic burger/plusButton"));
    QVERIFY(!guest.find("cartPage/good:Cocoa/plusButton"));
    QVERIFY(!guest.find("cartPage/good:Caesar salad/Configure"));

    // Longer words leave the price in its place.
    TranslationManager *languages = kiosk.core().translationManager();
    languages->addTranslation("CartProductCard", "Configure", {}, "Konfigurieren", "de");
    languages->addTranslation("CartProductCard", "Make combo", {}, "Menü zusammenstellen", "de");
    languages->setTranslation("de");
    guest.sees("cartPage/good:Klassischer Burger/Menü zusammenstellen", "long words");
    kiosk.screens().window()->grabWindow(); // layouts follow with the next frame
    const QQuickItem *card = guest.find("cartPage/good:Klassischer Burger");
    const QQuickItem *price = guest.find("cartPage/good:Klassischer Burger/289*");
    QVERIFY(card && price);
    // The price's right edge, converted to the card's coordinates, must still lie inside the card.
    QVERIFY(price->mapToItem(card, QPointF(price->width(), 0)).x() < card->width());
    // The paths below use the English names again.
    languages->setDefaultTranslator();

    guest.tap("cartPage/good:Caesar salad/plusButton");
    guest.tap("cartPage/good:Still water/plusButton");
    // The two plus buttons act differently: the salad's line goes up to two, whereas the water
    // gets another line of one at the end.
    expectBasket(kiosk, guest, {"1 Classic burger", "1 Still water", "1 Cocoa", "2 Caesar salad", "1 Still water"},
                 1114);
    // Without a discount the price stands there once. The coupon below takes a tenth off, 129 to
    // 116.10, and then the old price must be shown beside the new one.
    QCOMPARE(guest.findAll("cartPage/good:Cocoa/129*").size(), 1);

    kiosk.core().customer()->addCoupon("TEN");
    guest.sees("cartPage/good:Cocoa/116.10*", "discount");
    QVERIFY(guest.find("cartPage/good:Cocoa/129*"));
    kiosk.core().customer()->addCoupon("GIFT");
    guest.sees("cartPage/good:Doughnut/Award product", "gift");
    // A gift can't be multiplied by the guest and must not show a price of zero.
    QVERIFY(!guest.find("cartPage/good:Doughnut/plusButton"));
    QVERIFY(!guest.find("cartPage/good:Doughnut/0 *"));

    // What the back office adds may also cost something.
    kiosk.backOffice.answers.orders.chooseOffers(kiosk.core().customer()->userSession(),
                                                 {{{"id", "offer"}, {"itemId", "cola"}, {"price", 49}}});
    // The offer was set at the back office; synchronising brings it into the basket.
    kiosk.core().storage()->forceSyncBasket();
    guest.sees("cartPage/good:Cola*/49 *", "paid offer");
    // At a price of 49 it is no gift, so it must not be labelled as one.
    QVERIFY(!guest.find("cartPage/good:Cola*/Award product"));
}

void BasicCardsTest::closesWhenItsLineIsDropped()
{
    ShownKiosk kiosk;
    Guest &guest = enterMenu(kiosk);
    guest.sees("menuPage");
    for (const char *id : {"caesar", "classic-burger", "cocoa"})
        kiosk.core().storage()->addGoodToBasket(id);
    guest.tap("menuPage/Pay");
    // The salad has no such button, so this opens the card of the burger, the second line.
    guest.tap("cartPage/Configure");
    guest.sees(dish + "Close");

    // Removes the salad, which is not the line being configured. The card has to stay open and
    // usable, as the tap on Next shows.
    kiosk.basket().remove(kiosk.basket().getFirst());
    guest.tap(dish + "Next");
    // Now the burger's own line goes, and its card must close by itself, leaving the cocoa alone
    // in the basket.
    kiosk.basket().remove(kiosk.basket().getFirst());
    guest.seesNo("extendableProductCard");
    guest.tap("cartPage/Main menu");
    expectBasket(kiosk, guest, {"1 Cocoa"}, 129);
}

void BasicCardsTest::addsOnceOrNotAtAll_data()
{
    // The button is touched first, and `lines` is the number of basket lines expected after it. In
    // the third row the visit ends after the dish was sent off, so nothing may be left in the
    // basket.
    QTest::addColumn<QString>("button");
    QTest::addColumn<bool>("visitEnds");
    QTest::addColumn<int>("lines");

    QTest::newRow("added") << "nextButton" << false << 1;
    QTest::newRow("closed") << "backButton" << false << 0;
    QTest::newRow("visit ends in flight") << "nextButton" << true << 0;
}

void BasicCardsTest::addsOnceOrNotAtAll()
{
    QFETCH(QString, button);
    QFETCH(bool, visitEnds);
    QFETCH(int, lines);

    ShownKiosk kiosk;
    Guest &guest = enterMenu(kiosk);
    guest.tap("good:Garden burger");
    guest.tap(dish + "good:Onion");
    QQuickItem *card = guest.find("extendableProductCard");
    QVERIFY(card && !QTest::currentTestFailed());
    // Set up before the first touch, so that no closing is missed.
    const QSignalSpy closed(card, SIGNAL(closed()));
    const auto middle = [&](const QString &name) { return guest.find(dish + name)->mapToScene({40, 40}); };
    // All positions are taken while the card is still open, because its buttons may be gone after
    // the first touch.
    const QPointF touches[] = {middle(button), middle("nextButton"), middle("backButton"), middle("nextButton")};

    // An impatient guest; only the first touch counts.
    for (const QPointF &position : touches) {
        // Once the card has reported its closing, a further touch would land on whatever lies
        // beneath it.
        if (closed.isEmpty())
            guest.touch(position);
    }
    if (visitEnds) {
        kiosk.machine.submitEvent("TO_IDLE");
        kiosk.awaitIdle();
    }
    guest.seesNo("extendableProductCard");
    // Gives a second closing or a late addition time to show before both are counted.
    guest.lingers(2000);
    QCOMPARE(closed.count(), 1);
    QCOMPARE(kiosk.basket().count(), lines);

    // The ended visit led back to the idle screen, so a new one has to be started first.
    if (visitEnds)
        guest.tap("Here");
    guest.tap("products/good:Garden burger");
    // The onion chosen earlier must not come back: a new card starts with nothing left out,
    // whichever way the last one closed.
    guest.sees(dish + "0 of 2");
    guest.tap(dish + "Add");
    // One line more than before proves that the card can be used again after each of the three
    // endings.
    guest.waits("the next burger", [&] { return kiosk.basket().count() == lines + 1; });
}

QTEST_MAIN(BasicCardsTest)
#include "basiccardstest.moc"
