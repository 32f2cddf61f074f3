/*
 * Plays whole visits of a guest at the kiosk with the tavrin theme, from the first tap to the
 * payment or back to idle. A test prepares settings and menu, calls openForGuest(), and then names
 * what it taps and expects by paths on the screen. The steps of a visit build on each other, so a
 * changed tap can move a basket or a sum that is checked much later. The outcome is compared with
 * the basket's lines, the terminal's payments and the requests to the back office.
 */
#include "shopping.h"
#include "tavrinvisit.h"

#include <QQuickItem>
#include <QQuickWindow>

// QTest runs the private slots in the order of their declaration. Each one has a kiosk of its own
// as a local variable, so it is gone before the next test makes another.
class TavrinOrderTest : public QObject
{
    Q_OBJECT

private slots:
    void ordersADishWithOptionsAndRelatedGoods();
    void ordersACombo();
    void findsRoomForLongLists();
    void findsRoomForLongNames();
    void changesLanguageOrderTypeAndSize();
    void startsByAScanWhereTheCartIsTheOnlyPage();
    void sellsFromTheCartInRetailMode();
    void replacesAnotherTheme();
};

// Follows one order through options, related goods, the cart, a promo code and the payment.
// Detours that are given up on the way must leave no trace in the lines or in the final sum.
void TavrinOrderTest::ordersADishWithOptionsAndRelatedGoods()
{
    TavrinKiosk kiosk({{"Loyalty/couponsEnabled", true}});
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    guest.sees("menuPage", "menu");

    guest.tap("good:Double burger");
    guest.tap("productPage/infoButton");
    guest.sees("productInfoPopup/Double burger", "info");
    guest.tap("productInfoPopup/OK");
    guest.tap("good:Extra cheddar/plusButton");
    guest.tap("productPage/Next");
    guest.tap("good:Ketchup/Ketchup");
    // A card that was left alone for a while is only marked by a tap.
    guest.lingers(4000);
    // The first tap on the card made it 1, and this one only marks the card again, so 1 is still
    // expected; the next one makes 2.
    guest.tap("good:Ketchup/Ketchup");
    guest.sees("good:Ketchup/1");
    guest.tap("good:Ketchup/Ketchup");
    guest.sees("good:Ketchup/2", "options");
    // Both halves of a double click count, where the touch screen acts as a mouse.
    guest.tap("good:Ketchup/minusButton");
    guest.lingers(4000);
    // The minus button left 1. After the pause the first half of the double click marks the card
    // and the second adds, which gives 2 again.
    if (const QQuickItem *name = guest.find("good:Ketchup/Ketchup"))
        QTest::mouseDClick(name->window(), Qt::LeftButton, {},
                           name->mapToScene(name->boundingRect().center()).toPoint());
    guest.sees("good:Ketchup/2");
    guest.tap("tab:Leave out");
    guest.tap("good:Onion/Remove");
    guest.sees("productPage/You can leave out 1*");
    guest.shoot("removal");
    guest.tap("productPage/Add");

    guest.tap("relatedGoodsPopup/Onion rings");
    guest.sees("productPage/total/149");
    // Onion rings are opened and given up, so they are missing from the lines awaited below, as is
    // the beer whose age question is cancelled.
    guest.tap("productPage/Cancel");
    guest.tap("relatedGoodsPopup/good:French fries");
    guest.tap("productPage/Large");
    guest.shoot("sizes");
    guest.tap("productPage/Save");
    guest.tap("relatedGoodsPopup/good:French fries/plusButton");
    guest.shoot("related");
    guest.tap("relatedGoodsPopup/Add");
    guest.tap("relatedGoodsPopup/Craft beer");
    guest.sees("ageVerificationPage", "age");
    guest.tap("ageVerificationPage/Cancel");
    guest.tap("relatedGoodsPopup/Next");
    kiosk.awaitLines({"1 Double burger", "2 French fries"});
    guest.tap("line:French fries/plusButton");
    // One burger and, after the tap above, three portions of fries: 4 pieces on two lines.
    guest.sees("menuPage/basketCount/4", "preview");

    // A required choice holds the guest back, and "Cancel" among the related goods adds the dish alone.
    guest.tap("category:Pizza");
    guest.tap("good:Margherita");
    guest.tap("productPage/Next");
    guest.tap("productPage/Add");
    guest.sees("productPage/You can add 0*", "required");
    guest.tap("good:Thin crust/Thin crust");
    guest.tap("productPage/Add");
    guest.tap("relatedGoodsPopup/Craft beer");
    guest.tap("ageVerificationPage/Continue");
    guest.tap("relatedGoodsPopup/Cancel");
    kiosk.awaitLines({"1 Double burger", "3 French fries", "1 Margherita"});

    guest.tap("To cart");
    guest.sees("cartPage/line:Double burger/Ketchup +2", "cart");
    guest.tap("cartPage/Double burger");
    guest.tap("good:Bacon/Bacon");
    guest.tap("productPage/Cancel");
    guest.tap("cartPage/line:Margherita/removeButton");
    guest.sees("productRemovingPopup", "remove");
    // Bacon was chosen above and given up with Cancel, so the cart must not list it. The popup
    // awaited just before shows that the guest is back in the cart.
    QVERIFY(!guest.find("Bacon +1"));
    guest.tap("productRemovingPopup/Yes");
    guest.tap("promoDish/Add");
    kiosk.awaitLines({"1 Double burger", "3 French fries", "1 Classic burger"});
    guest.seesNo("promoDish");

    guest.tap("cartPage/Promo code");
    guest.tap("promoCodePopup/field");
    guest.type("keyboardDrawer", "OLD");
    guest.tap("keyboardDrawer/Continue");
    guest.sees("This promo code is not valid", "promo code");
    // One Backspace turns the refused OLD into OL. That alone clears the message, and OL is then
    // accepted.
    guest.tap("key_Backspace");
    guest.seesNo("This promo code is not valid");
    guest.tap("keyboardDrawer/Continue");
    guest.sees("Successfully!", "promo done");
    guest.tap("promoCodePopup/Close");

    guest.tap("cartPage/Pay");
    // (429 + 40 + 25 + 3 × 159 + 289) less 10 %
    guest.sees("paymentSelectionPage/total/1134");
    guest.tap("cardButton");
    leaveOrderNumberPage(kiosk, guest);
    QCOMPARE(kiosk.terminal().payments.size(), 1);
    // The sum before the discount is 1260, and less 126 it is 1134. The terminal gets it in
    // hundredths, hence 113400.
    QCOMPARE(kiosk.terminal().payments[0].amount, 113400);
}

void TavrinOrderTest::ordersACombo()
{
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    guest.tap("category:Pizza");
    guest.tap("good:Pepperoni");
    guest.sees("triggerPackagePopup", "make combo");
    guest.tap("triggerPackagePopup/good:Pizza and a drink");

    guest.tap("groupSwitcher/Drink");
    guest.tap("packagePage/good:Four cheeses/Select");
    guest.sees("good:Four cheeses/Configure", "combo");
    guest.tap("good:Four cheeses/Configure");
    guest.tap("productPage/Next");
    guest.tap("good:Cheese crust/Cheese crust");
    guest.tap("productPage/Add");
    guest.tap("packagePage/nextButton");
    // No drink is chosen yet, so Add leaves the guest on the page, where the beer is tapped next.
    guest.tap("packagePage/Add");
    guest.tap("packagePage/Craft beer");
    guest.tap("ageVerificationPage/Continue");
    guest.tap("packagePage/Add");
    kiosk.awaitLines({"1 Pizza and a drink"});
    guest.seesNo("triggerPackagePopup");
    guest.sees("menuPage/total/789");

    guest.tap("To cart");
    // Both rounds swap the beer for juice. The first ends with Cancel, so the second must find the
    // beer again at its start; the second saves, and the juice shows after the loop.
    for (const QString answer : {"Cancel", "Save"}) {
        guest.sees("cartPage/line/Craft beer");
        guest.tap("cartPage/Pizza and a drink");
        guest.tap("groupSwitcher/Drink");
        guest.tap("packagePage/Orange juice");
        guest.tap("packagePage/" + answer);
    }
    guest.sees("cartPage/line/Orange juice");
    kiosk.awaitLines({"1 Pizza and a drink"});
    guest.tap("Clear basket");
    guest.tap("productRemovingPopup/Yes");
    kiosk.awaitLines({});
}

/// Puts every dish into the first category, and gives the first of them many options and a long combo to go with it.
static void lengthenLists(QJsonObject &menu)
{
    const QStringList simple{"caesar",    "greek-salad", "tomato-soup", "cheesecake", "brownie",
                             "milkshake", "juice",       "funghi",      "donut"};
    // Garden burger comes first with order 0. The others get the size of the list so far, hence 1,
    // 2, 3 and so on, and the loop passes over it so that it is not listed twice.
    QJsonArray goods{QJsonObject{{"id", "garden-burger"}, {"order", 0}}};
    for (const QJsonValue &dish : menu["dishes"].toArray()) {
        if (dish["id"] != "garden-burger")
            goods.append(QJsonObject{{"id", dish["id"]}, {"order", goods.size()}});
    }
    editEntry(menu, "groups", "burgers", [&](QJsonObject &group) { group["childGoods"] = goods; });

    editEntry(menu, "dishes", "classic-burger", [&](QJsonObject &burger) {
        QJsonObject option = burger["simpleModifiers"].toArray().first().toObject();
        QJsonArray options;
        for (const char *id :
             {"cheese", "bacon", "jalapeno", "chocolate", "strawberry", "oat-milk", "mild", "medium", "hot"}) {
            option["productId"] = id;
            option["defaultAmount"] = 2;
            options.append(option);
        }
        burger["simpleModifiers"] = options;
        burger["relatedGoods"]
            = QJsonArray{QJsonObject{{"order", 0},
                                     {"basketRelated", false},
                                     {"name", "And with it"},
                                     {"goods", QJsonArray::fromStringList(QStringList("coffee-break") + simple)}}};
    });

    // It is priced by its dishes.
    editEntry(menu, "dishPackages", "coffee-break", [&](QJsonObject &combo) {
        combo["price"] = 0;
        QJsonArray dishes;
        // Ten dishes at 10 each for every one of the six courses: with one dish per course the
        // combo costs 60, the price the test looks for.
        for (const QString &id : simple + QStringList("beer"))
            dishes.append(QJsonObject{{"id", id}, {"priceModificationAmount", 10}});
        QJsonArray groups;
        for (int order = 0; order < 6; ++order) {
            const QString name = QStringLiteral("Course %1").arg(order + 1);
            groups.append(QJsonObject{
                {"id", name}, {"name", name}, {"order", order}, {"price", QJsonValue::Null}, {"dishes", dishes}});
        }
        combo["groups"] = groups;
    });
}

// Walks through a list much longer than the screen, then through a dish and a combo with many
// choices, and at last takes lines out of the basket while their pages are open.
void TavrinOrderTest::findsRoomForLongLists()
{
    TavrinKiosk kiosk;
    editMenu(kiosk, lengthenLists);
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    guest.tap("category:Burgers");
    guest.lingers(1000);
    // A failed check inside a helper does not leave this function, and the code below uses the
    // found items directly.
    if (QTest::currentTestFailed())
        return;

    // Cards are handed from row to row: few exist, yet every dish comes by, and the categories follow.
    QQuickItem *list = guest.find("productList");
    QSet<QObject *> seen;
    // Moves the list on by 300 at a time until Pizza becomes the selected category. Reaching the
    // end of the content first fails the test, so the loop cannot run on for ever.
    for (int position = 0; !guest.find("category:Pizza")->property("selected").toBool(); position += 300) {
        QVERIFY(position < list->property("contentHeight").toReal());
        list->setProperty("contentY", position);
        const QList<QQuickItem *> cards = guest.findAll("productList/good");
        QVERIFY(cards.size() <= 24);
        for (QQuickItem *card : cards) {
            // A card that exists outside the visible part does not count as seen.
            if (guest.canTouch(card))
                seen.insert(card->property("product").value<QObject *>());
        }
    }
    for (const QJsonValue &dish : DemoMenu().directory()["dishes"].toArray())
        QVERIFY2(seen.contains(kiosk.core().storage()->menuGood(dish["id"].toString())),
                 qPrintable(dish["id"].toString()));
    guest.tap("category:Bakery");
    guest.sees("good:Doughnut", "last category");
    guest.tap("category:Burgers");

    guest.tap("good:Classic burger");
    guest.tap("triggerPackagePopup/good:Classic burger");
    guest.sees("productPage/good:Bacon", "options");
    guest.tap("tab:Leave out");
    guest.tap("productPage/Add");
    guest.sees("relatedGoodsPopup", "related");
    guest.sees("relatedGoodsPopup/good:Coffee break/60");
    guest.tap("relatedGoodsPopup/Coffee break");
    // One salad for each of the six courses, so the combo makes 6 × 10 = 60, which is all that is
    // left to pay once the burger is taken away.
    for (int course = 0; course < 6; ++course)
        guest.tap("packagePage/Caesar salad");
    guest.shoot("combo");
    guest.tap("packagePage/Save");
    guest.tap("relatedGoodsPopup/Add");
    kiosk.awaitLines({"1 Classic burger", "1 Coffee break"});
    guest.tap("To cart");
    // This colon belongs to the text, which works because a step is first compared as a whole.
    guest.sees("cartPage/Others: 2", "cart");

    // The back office takes away the line that is being changed.
    guest.tap("cartPage/Classic burger");
    guest.sees("productPage");
    // The burger is the first line. Its page must close by itself, as the guest taps nothing.
    kiosk.basket().remove(0);
    guest.seesNo("productPage");
    guest.tap("cartPage/Pay");
    guest.sees("paymentSelectionPage/total/60");

    // Also while the guest is asked for their age over its page.
    guest.tap("paymentSelectionPage/Cancel");
    guest.tap("cartPage/Coffee break");
    guest.tap("packagePage/Craft beer");
    guest.sees("ageVerificationPage");
    // Coffee break has moved up to index 0 since the burger went. The tap on Back shows that
    // neither its page nor the age question still covers the cart.
    kiosk.basket().remove(0);
    guest.tap("cartPage/Back");
}

static void lengthenNames(QJsonObject &menu)
{
    // Empties the translations too, since a translated name could otherwise be shown in place of
    // the long one.
    const auto rename = [&](const QString &id, const QString &name) {
        editEntry(menu, "products", id, [&](QJsonObject &product) {
            product["name"] = name;
            product["nameTranslations"] = QJsonObject{};
        });
    };
    rename("pizza-deal", "Large pizza with mushrooms and a drink of your choice for the whole family");
    rename("four-cheese", "Pizza quattroformaggi al tartufo");
    rename("margherita", "Margherita with buffalo mozzarella from Campania, cherry tomatoes and fresh basil");
    rename("mozzarella", "Buffalo mozzarella from Campania with basil");

    editEntry(menu, "products", "four-cheese", [](QJsonObject &pizza) {
        // toObject() gives a copy, so the changed scale has to be put back into the product at the
        // end.
        QJsonObject scale = pizza["scale"].toObject();
        const auto renameSize = [&](const QString &id, const QString &name) {
            editEntry(scale, "sizes", id, [&](QJsonObject &size) {
                size["name"] = name;
                size["nameTranslations"] = QJsonObject{};
            });
        };
        renameSize("pizza-30", "30 см традиционное");
        renameSize("pizza-40", "30 см традиционное с сыром");
        pizza["scale"] = scale;
    });
}

void TavrinOrderTest::findsRoomForLongNames()
{
    TavrinKiosk kiosk({{"Menu/showCounterForDishWithModifiers", true}});
    editMenu(kiosk, lengthenNames);
    Guest &guest = kiosk.openForGuest();
    const auto sizeOf = [&](const QString &text) {
        guest.sees(text);
        const QQuickItem *item = guest.find(text);
        return item ? item->property("font").value<QFont>().pixelSize() : 0;
    };
    const auto isWhole = [&](const QString &name) {
        guest.sees(name);
        return guest.find(name) && !guest.find(name)->property("truncated").toBool();
    };
    guest.tap("Here");
    guest.tap("category:Pizza");
    guest.tap("good:Margherita*");
    QVERIFY(isWhole("productPage/Margherita*"));
    guest.shoot("dish");
    guest.tap("productPage/Cancel");
    guest.tap("good:Pizza quattro*");
    guest.sees("triggerPackagePopup", "make combo");
    guest.tap("triggerPackagePopup/good:Large pizza*");
    // A short and a long name side by side must have the same pixel size: the longer one may not
    // shrink on its own.
    QCOMPARE(sizeOf("packagePage/good/Pepperoni"), sizeOf("packagePage/good/Pizza quattro*"));
    QVERIFY(isWhole("packagePage/Large pizza*"));
    guest.shoot("combo");
    guest.tap("packagePage/Cancel");

    guest.tap("triggerPackagePopup/good:Pizza quattro*");
    guest.sees("productPage/30 см традиционное с сыром", "options");
    // Both renamed sizes begin with these characters, so both are checked. The shorter name is
    // also the beginning of the longer one, which is why the full text is awaited above.
    for (const QQuickItem *size : guest.findAll("productPage/30 см*"))
        QVERIFY(!size->property("truncated").toBool());
    guest.tap("good:Buffalo*");
    guest.tap("productPage/Next");
    guest.tap("good:Cheese crust/Cheese crust");
    guest.tap("productPage/Add");
    guest.tap("relatedGoodsPopup/Cancel");
    guest.tap("To cart");
    guest.sees("cartPage/line/Pizza quattro*", "cart");
}

// Starts from an order type page, then changes the order type, the language and the screen size
// within one session, and at last lets that session run out.
void TavrinOrderTest::changesLanguageOrderTypeAndSize()
{
    TavrinKiosk kiosk({{"Idle/showOrderTypePage", true},
                       {"Menu/cartPreviewMode", "showIfCartNotEmpty"},
                       {"Menu/showAllMenuGroup", true}});
    kiosk.removeThemeFolder();
    QJsonObject languages = kiosk.backOffice.answers.theme["language"].toObject();
    languages.remove("de");
    kiosk.backOffice.answers.theme["language"] = languages;
    Guest &guest = kiosk.openForGuest();
    guest.tap("idleScreen");
    guest.sees("orderTypePage/Русский", "order type");
    guest.tap("orderTypePage/To Go");
    awaitSession(kiosk, guest);
    for (int count = 0; count < 7; ++count)
        scanIntoBasket(kiosk, guest, doughnutCode);
    guest.tap("basketPreview/rightButton");
    // The one inside "All Menu" has no goods, only cards that lead to the categories below it.
    guest.tap("category:Drinks");
    guest.sees("productList/good:Orange juice");
    int position = 0;
    guest.waits("the card of the hot drinks", [&] {
        // Each attempt scrolls 200 further and looks for the card anew, since it may not exist
        // until the list gets near it.
        guest.find("productList")->setProperty("contentY", position += 200);
        QQuickItem *card = guest.find("productList/good:Hot drinks");
        return card && guest.canTouch(card);
    });
    guest.tap("productList/good:Hot drinks");
    guest.sees("productList/good:Cappuccino");
    guest.sees("basketPreview/leftButton", "drinks");
    guest.tap("cartPreviewButton");
    guest.seesNo("basketPreview");

    // The new order type is priced before it can be paid.
    guest.waits("the prices", [&] { return kiosk.core().storage()->synchronized(); });
    // From here on SubmitBasket gets no answer. The wait before it makes sure that the basket was
    // in step with the back office, so that synchronized() turning false comes from the new order
    // type.
    kiosk.tell("ignore SubmitBasket");
    guest.tap("orderTypeButton");
    guest.sees("orderTypePopup", "order type popup");
    guest.tap("orderTypePopup/Here");
    guest.sees("menuPage/Here");
    QVERIFY(!kiosk.core().storage()->synchronized());

    guest.tap("languageButton");
    guest.sees("languageChangePopup", "languages");
    guest.tap("languageChangePopup/Русский");
    guest.sees("category:Всё меню");
    guest.tap("Мини-экран");
    guest.waits("the small screen", [&] { return guest.find("themeLoader")->scale() == 0.75; });
    guest.shoot("shrunk");

    guest.tap("menuPage/backButton");
    guest.tap("sessionExpiredWarningPopup/noButton");
    guest.seesNo("sessionExpiredWarningPopup");
    QCOMPARE(kiosk.basket().count(), 7);
    // Ends the session timer by hand instead of waiting for it. Each look at the chart below then
    // lets more time pass, until the countdown has led to IDLE.
    kiosk.expire("sessionWarnTimer");
    guest.sees("sessionExpiredWarningPopup/0:*", "warning");
    guest.waits("the countdown to end", [&] {
        guest.lingers(1000);
        return kiosk.machine.isActive("IDLE");
    });
    // The small size belongs to the session: the next guest begins with the full screen.
    guest.waits("the full screen", [&] { return guest.find("themeLoader")->scale() == 1; });
}

void TavrinOrderTest::startsByAScanWhereTheCartIsTheOnlyPage()
{
    TavrinKiosk kiosk({{"Menu/showMenuPage", false}, {"Menu/scanQuickAddMode", "No"}});
    Guest &guest = kiosk.openForGuest();
    guest.scan("0000");
    guest.sees("cartPage");
    guest.sees("messagePopup", "scan error");
    guest.tap("messagePopup/Close");
    guest.sees("cartPage/Scan your goods", "empty cart");
    // With an empty cart Back leads to idle without a question; below, with two goods in it, the
    // guest is asked first.
    guest.tap("cartPage/Back");
    kiosk.awaitIdle();

    guest.scan(beerCode);
    guest.tap("ageVerificationPage/Continue");
    guest.sees("productPage/Craft beer", "simple dish");
    guest.tap("productPage/Add");
    kiosk.awaitLines({"1 Craft beer"});
    scanIntoBasket(kiosk, guest, "0104600000000109215abcde93dGVz");
    guest.sees("cartPage/line:Craft beer/plusButton");
    guest.sees("cartPage/line:Bottled lemonade/minusButton");
    // Checked once the line's minus button is there, so that the plus button is not missing merely
    // because the line has yet to appear.
    QVERIFY(!guest.find("cartPage/line:Bottled lemonade/plusButton"));

    // The way back would throw all of it away.
    guest.tap("cartPage/Back");
    guest.tap("sessionExpiredWarningPopup/No");
    guest.seesNo("sessionExpiredWarningPopup");
    QCOMPARE(kiosk.basket().count(), 2);
    guest.tap("cartPage/Back");
    guest.tap("sessionExpiredWarningPopup/Yes");
    kiosk.awaitIdle();
}

void TavrinOrderTest::sellsFromTheCartInRetailMode()
{
    TavrinKiosk kiosk({{"Menu/scanQuickAddMode", "No"}});
    kiosk.machine.setMode("retail");
    // Nothing of what goes with the dish is on sale.
    editMenu(kiosk, [](QJsonObject &menu) {
        editEntry(menu, "dishes", "donut", [](QJsonObject &doughnut) {
            // Juice is all that goes with the doughnut, and it is taken off sale below, so after
            // Add the guest can go on to Pay in the cart at once.
            doughnut["relatedGoods"] = QJsonArray{QJsonObject{
                {"order", 0}, {"basketRelated", false}, {"name", "And with it"}, {"goods", QJsonArray{"juice"}}}};
        });
    });
    Guest &guest = kiosk.openForGuest();
    kiosk.tell("RemainingAmountsChanged juice no");
    guest.tap("To Go");
    guest.tap("cartPage/Back");
    kiosk.awaitIdle();

    guest.tap("To Go");
    guest.sees("cartPage/Dine in*");
    awaitSession(kiosk, guest);
    guest.scan(doughnutCode);
    guest.tap("productPage/Add");
    guest.tap("cartPage/Pay");
    guest.tap("paymentSelectionPage/Cancel");
    guest.tap("cartPage/Pay");
    guest.tap("cardButton");
    leaveOrderNumberPage(kiosk, guest);
    // The first look at the payment page was cancelled before the card button, so there is a
    // single payment: 89 in hundredths.
    QCOMPARE(kiosk.terminal().payments.size(), 1);
    QCOMPARE(kiosk.terminal().payments[0].amount, 8900);
    // The basket sent last must agree with the "Dine in" shown in the cart, although the visit
    // began with "To Go".
    QCOMPARE(kiosk.calls("SubmitBasket").last()["orderParams"].toObject()["inside"], true);
}

void TavrinOrderTest::replacesAnotherTheme()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.tell("ThemeChanged tavrin");
    guest.waits("the theme",
                [&] { return guest.find("themeLoader")->property("source").toString().contains("tavrin"); });
    kiosk.awaitIdle();
    guest.tap("Here");
    guest.sees("menuPage/Mini screen");

    // Seen once before it is taken off sale, so that its absence later means something.
    guest.sees("good:Double burger");
    kiosk.tell("RemainingAmountsChanged double-burger no");
    guest.tap("menuPage/Cancel");
    guest.tap("sessionExpiredWarningPopup/Yes");
    kiosk.awaitIdle();
    guest.tap("Here");
    // Waits for another good first: in a menu that is still empty the double burger would be
    // missing too.
    guest.sees("good:Garden burger");
    guest.seesNo("good:Double burger");
}

QTEST_MAIN(TavrinOrderTest)
#include "tavrinordertest.moc"
