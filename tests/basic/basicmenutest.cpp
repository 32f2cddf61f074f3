/*
 * Drives a shown kiosk the way a guest would, by tapping, dragging and looking items up by path,
 * then compares what the menu shows with what the basket holds. Rows of the data functions choose
 * the design through settings. Each test builds a ShownKiosk of its own, so basket, settings and
 * menu edits do not carry over. Within a test the steps build on each other: the category shown
 * and the basket left by one step are where the next begins.
 */
#include "basicgoods.h"

#include <QQuickWindow>

/// The default theme's start pages and menu, in each of their designs.
class BasicMenuTest : public QObject
{
    Q_OBJECT

private slots:
    // Qt Test pairs a slot with the one of the same name plus _data and runs it once per row, so
    // both names must change together.
    void leadsToEveryGood_data();
    void leadsToEveryGood();
    void startPageLeadsToTheMenu_data();
    void startPageLeadsToTheMenu();
    void followsTheStopList_data();
    void followsTheStopList();
    void opensAtACategoryWithSomethingToBuy();
    void reachesTheEndOfLongRows();
    void countsOnTheCardAndInThePreview();
    void previewShowsTheLastGoodAdded_data();
    void previewShowsTheLastGoodAdded();
    void onlyVisibleCardsExist();
    void dragsScrollAndChooseNothing();
};

/// Turns the drum, one neighbour at a time, until the category is on it.
static void chooseCategory(Guest &guest, const QStringList &way)
{
    // Each name must be in reach from the one before it. To get from Burgers to Drinks, callers
    // pass Pizza, then Snacks and desserts, then Drinks.
    for (const QString &name : way)
        guest.tap("menuPage/category:" + name);
}

void BasicMenuTest::leadsToEveryGood_data()
{
    QTest::addColumn<int>("cardType");
    // How many groups are kept from the front of the menu. The second half of the test swaps 5 for
    // 7, and 6 or 8 for 3.
    QTest::addColumn<int>("categories");
    QTest::addColumn<QString>("listType");
    // Path of the entry that opens the hot drinks. Its prefix follows the list type: good: for
    // threeInOne, childCategory: for threeInOneWithGroups.
    QTest::addColumn<QString>("child");

    QTest::newRow("card 1 drum") << 1 << 8 << "threeInOne"
                                 << "good:Hot drinks";
    QTest::newRow("card 2 list") << 2 << 5 << "threeInOne"
                                 << "good:Hot drinks";
    QTest::newRow("card 3 open children") << 3 << 6 << "threeInOneWithGroups"
                                          << "childCategory:Hot drinks";
}

void BasicMenuTest::leadsToEveryGood()
{
    QFETCH(int, cardType);
    QFETCH(int, categories);
    QFETCH(QString, listType);
    QFETCH(QString, child);

    ShownKiosk kiosk({{"Menu/productCardType", cardType}, {"Menu/menuProductListType", listType}});
    const auto keepCategories = [&](int count) {
        editMenu(kiosk, [&](QJsonObject &menu) {
            // A count beyond the end is no error for mid, which then returns what there is. The
            // wait for newCount below would show such a shortfall.
            menu["groups"] = QJsonArray::fromVariantList(menu["groups"].toArray().toVariantList().mid(0, count));
        });
    };
    keepCategories(categories);
    Guest &guest = enterMenu(kiosk);
    guest.sees("menuPage/good:Smokehouse burger*", "burgers");
    chooseCategory(guest, {"Pizza"});
    guest.sees("menuPage/good:Margherita/from 390*");
    // The burgers must be gone from view, otherwise finding the pizza would not prove that the
    // list has moved.
    guest.seesNo("menuPage/good:Garden burger");
    chooseCategory(guest, {"Snacks and desserts", "Drinks"});
    guest.sees(child, "children");
    guest.tap(child);
    guest.sees("menuPage/good:Cocoa", "child");
    guest.tap("menuPage/good:Cocoa");
    guest.tap("extendableProductCard/Add");
    guest.sees("basketPreview/good:Cocoa", "preview");

    // The next guest starts at the top again, also of a new menu that wants the other design.
    guest.tap("menuPage/Cancel");
    guest.tap("yesButton");
    kiosk.awaitIdle();
    // Puts the new count on the other side of 5 from the old one: 8 and 6 become 3, 5 becomes 7.
    const int newCount = categories > 5 ? 3 : 7;
    keepCategories(newCount);
    kiosk.tell("MenuChanged");
    // The storage has to hold the new menu before the guest taps "Here", or the checks below could
    // run against the old one.
    guest.waits("the new menu", [&] { return kiosk.core().storage()->mainMenu()->count() == newCount; });
    kiosk.awaitIdle();
    guest.tap("Here");
    guest.sees("menuPage/good:Garden burger");
    // The cocoa belonged to the cancelled visit, so no preview may greet this guest.
    guest.seesNo("basketPreview");
    // Pizza has to be among the first three groups, as two of the rows have just cut the menu to
    // that many.
    chooseCategory(guest, {"Pizza"});
    guest.sees("menuPage/good:Margherita");
}

void BasicMenuTest::startPageLeadsToTheMenu_data()
{
    // Serves both as the value of the setting and as the start of the page's object name: "promo"
    // gives "promoPage".
    QTest::addColumn<QString>("page");
    QTest::addColumn<QString>("footer");

    QTest::newRow("category") << "category"
                              << "separateFooterForAllPages";
    QTest::newRow("promo") << "promo"
                           << "separateFooterForAllPages";
    QTest::newRow("promo floating") << "promo"
                                    << "singleFooter";
}

void BasicMenuTest::startPageLeadsToTheMenu()
{
    QFETCH(QString, page);
    QFETCH(QString, footer);

    ShownKiosk kiosk({{"Menu/startPageType", page}, {"Menu/menuFooterMode", footer}, {"Menu/productCardType", 2}});
    Guest &guest = enterMenu(kiosk);
    guest.sees(page + "Page/category:Burgers", "start");
    guest.tap(page + "Page/category:Snacks and desserts");
    guest.sees("menuPage/good:Ice cream", "menu");
    guest.tap("backButton");
    // Ends the category row here, since the dish and the banner tapped below are looked up on the
    // promo page.
    if (page == "category")
        return guest.sees("categoryPage");

    guest.tap("promoPage/good:Caesar salad");
    guest.tap("extendableProductCard/Add");
    guest.sees("basketPreview/good:Caesar salad");
    guest.tap("backButton");
    guest.tap("promoPage/banner");
    // Which banner is showing at the moment of the tap depends on timing, so either outcome
    // passes: the card of a dish or the pizzas of a category.
    guest.waits("the banner's dish or category",
                [&] { return guest.find("extendableProductCard/Double burger") || guest.find("good:Margherita"); });
}

void BasicMenuTest::followsTheStopList_data()
{
    QTest::addColumn<QString>("mode");

    QTest::newRow("hide") << "hide";
    QTest::newRow("cover") << "cover";
}

void BasicMenuTest::followsTheStopList()
{
    QFETCH(QString, mode);

    ShownKiosk kiosk({{"Menu/stoppedGoodsViewMode", mode}, {"Menu/quickAddMode", "Simple"}});
    // The stops go into the back office's answer before the guest enters, so this covers goods
    // that are stopped from the start. A stop that arrives later is the subject of
    // opensAtACategoryWithSomethingToBuy.
    kiosk.backOffice.answers.menu.setAllowedForSale("garden-burger", false);
    kiosk.backOffice.answers.menu.setAllowedForSale("bacon", false);
    kiosk.backOffice.answers.menu.setAllowedForSale("nuggets", false);
    Guest &guest = enterMenu(kiosk);
    guest.sees("menuPage/good:Double burger", "menu");
    // The comparison becomes 1 for "cover" and 0 for "hide", so a covered card that appears twice
    // fails as well.
    QCOMPARE(guest.findAll("menuPage/good:Garden burger").size(), int(mode == "cover"));
    // Entered only for "cover". Under "hide" the count above has already shown that there is no
    // such card.
    if (const QQuickItem *card = guest.find("menuPage/good:Garden burger")) {
        QVERIFY(!card->isEnabled());
        QVERIFY(guest.find("good:Garden burger/Out of stock") && !guest.find("good:Garden burger/Add"));
    }

    guest.tap("menuPage/good:Double burger");
    guest.sees("extendableProductCard/good:Extra cheddar", "options");
    // Under "cover" both counts are 1, so the single bacon entry is the one marked as out of
    // stock. Under "hide" both are 0, which also rules out bacon shown without the mark.
    QCOMPARE(guest.findAll("good:Bacon/Out of stock").size(), int(mode == "cover"));
    QCOMPARE(guest.findAll("good:Bacon").size(), int(mode == "cover"));
    guest.tap("extendableProductCard/Close");

    // All that is recommended with fries is sold out.
    kiosk.core().storage()->addGoodToBasket("fries");
    openCart(guest);
    guest.sees("cartPage/French fries*", "cart");
    // The recommendation is still in the model although it is sold out, so the missing heading
    // below is due to the stop and not to an empty list.
    QCOMPARE(kiosk.basket().relatedProducts()->count(), 1);
    QVERIFY(!guest.find("cartPage/We recommend*"));
}

// Leaves the burgers category with a single good and stops that good before the guest comes in.
// The menu must then open at the pizzas without a category being tapped.
void BasicMenuTest::opensAtACategoryWithSomethingToBuy()
{
    ShownKiosk kiosk;
    editMenu(kiosk, [](QJsonObject &menu) {
        editEntry(menu, "groups", "burgers", [](QJsonObject &group) {
            group["childGoods"] = QJsonArray{QJsonObject{{"id", "garden-burger"}, {"order", 0}}};
        });
    });
    // Opens the kiosk without entering the menu, because the stop has to arrive while the guest is
    // still outside it.
    Guest &guest = kiosk.openForGuest();
    kiosk.tell("RemainingAmountsChanged garden-burger no");
    // Waits until the message has taken effect. A guest who entered earlier could still find the
    // burger for sale.
    guest.waits("the stop list", [&] { return !kiosk.core().storage()->menuGood("garden-burger")->isEnabled(); });
    guest.tap("Here");
    guest.sees("menuPage/good:Margherita");
}

/// Gives the demo menu nine sizes of fries, ten combos with the mushroom pizza and six children of "Drinks".
static void lengthenRows(QJsonObject &menu)
{
    // Appends count copies of the entry with the given id, numbered from 1 in both id and name.
    // The list is taken by value, so the caller has to store the result. The id must be in the
    // list, because the iterator found is dereferenced straight away.
    const auto withCopies = [](QJsonArray list, const QString &id, const QString &name, int count) {
        QJsonObject copy = std::find_if(list.begin(), list.end(), [&](const QJsonValue &entry) {
                               return entry["id"] == id;
                           })->toObject();
        // The translations would still carry the name of the entry copied, so only the numbered
        // name is left.
        copy.remove("nameTranslations");
        for (int i = 1; i <= count; ++i) {
            copy["id"] = id + QString::number(i);
            copy["name"] = name.arg(i);
            // The copies get 11, 12 and so on, which keeps their indexes distinct and in the order
            // of their numbers.
            copy["menuIndex"] = 10 + i;
            list.append(copy);
        }
        return list;
    };
    editEntry(menu, "products", "fries", [&](QJsonObject &fries) {
        // Qt's JSON objects are values: this is a copy, and the longer list of sizes counts only
        // once it is put back into the fries below.
        QJsonObject scale = fries["scale"].toObject();
        const QJsonArray sizes = scale["sizes"].toArray();
        // Fills up to nine whatever the menu starts with: 3 sizes would get 6 copies.
        scale["sizes"] = withCopies(sizes, sizes[0]["id"].toString(), "Bucket %1", 9 - sizes.size());
        fries["scale"] = scale;
    });
    // A combo has an entry under the same id in both lists, so both need the same copies,
    // pizza-deal1 to pizza-deal10.
    for (const char *list : {"products", "dishPackages"})
        menu[list] = withCopies(menu[list].toArray(), "pizza-deal", "Deal %1", 10);
    editEntry(menu, "dishes", "funghi", [](QJsonObject &pizza) {
        QJsonArray combos;
        for (int i = 1; i <= 10; ++i)
            combos.append(QStringLiteral("pizza-deal%1").arg(i));
        // Replaces the old specification, so the pizza names exactly the ten copies. The ids must
        // match those that withCopies builds.
        pizza["comboSpecification"] = combos;
    });
    editEntry(menu, "groups", "drinks", [&](QJsonObject &drinks) {
        drinks["childGroups"] = withCopies(drinks["childGroups"].toArray(), "hot-drinks", "Seasonal drinks %1", 4);
    });
}

void BasicMenuTest::reachesTheEndOfLongRows()
{
    ShownKiosk kiosk({{"Menu/productCardType", 2},
                      {"Menu/productSizesDrawerEnabled", true},
                      {"Menu/menuProductListType", "threeInOneWithGroups"}});
    editMenu(kiosk, lengthenRows);
    Guest &guest = enterMenu(kiosk);
    // Pages through an open drawer to its right end, goes one step back and closes it, so that the
    // next category can be tapped afterwards.
    const auto leafToTheEnd = [&](const QString &drawer, const QString &shot) {
        guest.sees(drawer + "/scrollRightButton", shot + "_start");
        // The right button disappears at the end of the row. If it never does, the limit of nine
        // taps ends the loop and the seesNo below fails.
        for (int taps = 0; taps < 9 && guest.find(drawer + "/scrollRightButton"); ++taps) {
            guest.tap(drawer + "/scrollRightButton");
            // Gives the row two seconds to come to rest, so that the next lookup of the button
            // does not happen in mid-scroll.
            guest.lingers(1000);
            guest.lingers(1000);
        }
        guest.seesNo(drawer + "/scrollRightButton");
        guest.shoot(shot + "_end");
        guest.tap(drawer + "/scrollLeftButton");
        // Having left the end, the row must offer the way to the right again.
        guest.sees(drawer + "/scrollRightButton");
        guest.tap(drawer + "/Back");
    };

    chooseCategory(guest, {"Pizza"});
    guest.tap("good:Mushroom pizza");
    leafToTheEnd("triggerPackageDrawer", "combos");
    chooseCategory(guest, {"Snacks and desserts"});
    guest.tap("good:*ries");
    leafToTheEnd("productSizesDrawer", "sizes");

    chooseCategory(guest, {"Drinks"});
    guest.sees("childCategory:Cold drinks", "children_start");
    // Tapping a child in the middle first moves the row along towards the last one, "Seasonal
    // drinks 4".
    guest.tap("childCategory:Seasonal drinks 2");
    guest.tap("childCategory:Seasonal drinks 4");
    guest.shoot("children_end");
    guest.tap("good:Cocoa");
    guest.sees(dish + "Cocoa");
}

void BasicMenuTest::countsOnTheCardAndInThePreview()
{
    ShownKiosk kiosk({{"Menu/quickAddMode", "Simple"}, {"Menu/counterForDishInMenuAvailable", true}});
    Guest &guest = enterMenu(kiosk);
    const auto basketIs
        = [&](const QStringList &lines) { guest.waits(lines.join(", "), [&] { return kiosk.lines() == lines; }); };
    chooseCategory(guest, {"Pizza", "Snacks and desserts", "Drinks"});
    guest.tap("good:Cold drinks");
    const QString juice = "products/good:Orange juice/";
    guest.tapTwice(juice + "quickAddButton", 600); // the second when the first has landed
    guest.tap(juice + "plusButton");
    // Two quick adds and one plus make 3, all on one line.
    basketIs({"3 Orange juice"});
    guest.sees(juice + "3", "counter");
    // One off in the preview and two off on the card take 3 down to 0, which shows that both work
    // on the same line.
    guest.tap("basketPreview/minusButton");
    guest.tap(juice + "minusButton");
    guest.tap(juice + "minusButton");
    basketIs({});
    guest.sees(juice + "Add");

    // Each marked bottle is a line of its own, from the card as from the preview.
    guest.tap("products/good:Still water/quickAddButton");
    basketIs({"1 Still water"});
    guest.tap("products/good:Still water/quickAddButton");
    // For the juice a plus raised the number; here it has to bring a third line of 1.
    guest.tap("basketPreview/plusButton");
    basketIs({"1 Still water", "1 Still water", "1 Still water"});
}

void BasicMenuTest::previewShowsTheLastGoodAdded_data()
{
    QTest::addColumn<QString>("footer");

    QTest::newRow("own") << "separateFooterForAllPages";
    QTest::newRow("floating") << "singleFooter";
}

void BasicMenuTest::previewShowsTheLastGoodAdded()
{
    QFETCH(QString, footer);

    ShownKiosk kiosk({{"Menu/quickAddMode", "Sufficient"},
                      {"Menu/menuFooterMode", footer},
                      {"Menu/cartPreviewMode", "showIfCartNotEmpty"},
                      {"Menu/productCardType", 3}});
    Guest &guest = enterMenu(kiosk);
    guest.sees("menuPage");
    // Seven goods put in directly make the preview long, so the burger's tile is in view only if
    // the preview moves to it.
    for (const char *id : {"caesar", "juice", "brownie", "cocoa", "bbq-burger", "donut", "funghi"})
        kiosk.core().storage()->addGoodToBasket(id);
    guest.tap("products/good:Garden burger/quickAddButton");
    guest.sees("basketPreview/good:Garden burger", "full");
    guest.waits("the new tile to be in view", [&] {
        const QQuickItem *tile = guest.find("basketPreview/good:Garden burger");
        // Takes the tile's right edge in scene coordinates. A tile that exists but lies beyond
        // 1080 would satisfy a plain lookup, but not this.
        return tile && tile->mapToScene({tile->width(), 0}).x() <= 1080;
    });
    guest.tap("basketPreview/good:Garden burger/removeButton");
    QCOMPARE(kiosk.basket().count(), 7);

    guest.tap("cartPreviewButton");
    guest.seesNo("basketPreview");
    guest.tap("products/good:Garden burger/quickAddButton");
    // Waits on the basket, because the folded preview has nothing to show. The eighth good must
    // not unfold it, although the mode is showIfCartNotEmpty.
    guest.waits("the burger", [&] { return kiosk.basket().count() == 8; });
    guest.shoot("folded");
    QVERIFY(!guest.find("basketPreview"));
}

void BasicMenuTest::onlyVisibleCardsExist()
{
    ShownKiosk kiosk({{"Menu/productCardType", 2}});
    editMenu(kiosk, [](QJsonObject &menu) {
        QJsonArray products = menu["products"].toArray();
        QJsonArray dishes = menu["dishes"].toArray();
        QJsonArray groups = menu["groups"].toArray();
        QJsonObject group = groups.first().toObject();
        const DemoMenu demo;
        QJsonArray goods;
        for (int i = 0; i < 300; ++i) {
            QJsonObject product = demo.product("caesar");
            QJsonObject dish = demo.dish("caesar");
            // Product and dish are tied together by the id, and the group lists the same id, so
            // all three must agree.
            product["id"] = dish["id"] = QStringLiteral("special-%1").arg(i);
            // The names vary in length: i % 9 appends " and more" no times for Special 0, eight
            // times for Special 8 and none again for Special 9.
            product["name"]
                = QStringLiteral("Special %1 <b>of the house</b>").arg(i) + QString(" and more").repeated(i % 9);
            product["price"] = 12345.5;
            product["media"] = QJsonObject();
            products.append(product);
            dishes.append(dish);
            goods.append(QJsonObject{{"id", product["id"]}, {"order", i}});
        }
        group["childGoods"] = goods;
        groups.replace(0, group);
        menu["products"] = products;
        menu["dishes"] = dishes;
        menu["groups"] = groups;
    });
    Guest &guest = enterMenu(kiosk);
    guest.sees("menuPage/good:Special 0 <b>of the house*", "without pictures");

    // Adds 1 for the item itself if it is a card to the sums of its children. It is a
    // std::function because a lambda held in auto could not call itself by name.
    const std::function<int(const QQuickItem *)> cardsIn = [&](const QQuickItem *item) {
        const QList<QQuickItem *> children = item->childItems();
        return std::transform_reduce(children.begin(), children.end(), int(item->objectName() == "good"), std::plus(),
                                     cardsIn);
    };
    // cardsIn dereferences its argument at once, so the page must be known to exist first.
    QVERIFY(guest.find("menuPage"));
    const int cards = cardsIn(guest.find("menuPage"));
    // The limit is 54 cards for 300 goods, so a list that creates a card for each good fails
    // clearly.
    QVERIFY2(cards <= 3 * 18, qPrintable(QString::number(cards))); // a screenful on each of the three pages

    // The space before the asterisk keeps Special 80 to 89 from matching. Special 8 has one of the
    // longest names.
    guest.tap("menuPage/good:Special 8 *");
    guest.sees("extendableProductCard/Add", "opened");
}

void BasicMenuTest::dragsScrollAndChooseNothing()
{
    ShownKiosk kiosk({{"Menu/menuProductListType", "threeInOneWithGroups"}, {"Menu/showMenuTags", true}});
    Guest &guest = enterMenu(kiosk);
    QTouchDevice *finger = QTest::createTouchDevice();
    // Presses inside the item and moves the finger up by distance in ten steps. The distance
    // should be a multiple of 10, since the integer division drops the rest.
    const auto dragUp = [&](const QString &path, int distance) {
        const auto stands = [&] { return guest.find(path) && guest.canTouch(guest.find(path)); };
        guest.waits(path, stands);
        guest.lingers(2000);
        // A failed wait is recorded but does not stop this function, so it has to leave before
        // using an item that may be null.
        if (QTest::currentTestFailed())
            return;
        const QQuickItem *item = guest.find(path);
        QWindow *window = item->window();
        // Starts on the item itself, so a drag mistaken for a tap would choose it and be noticed
        // below.
        QPoint position = item->mapToScene({50, 50}).toPoint();
        QTest::touchEvent(window, finger).press(0, position);
        for (int step = 0; step < 10; ++step) {
            // 450 becomes steps of 45 and 800 steps of 80, so the finger is seen moving and not
            // jumping.
            position.ry() -= distance / 10;
            QTest::touchEvent(window, finger).move(0, position);
            QTest::qWait(20);
        }
        QTest::qWait(200); // the finger rests, or it would be a flick
        QTest::touchEvent(window, finger).release(0, position);
    };

    dragUp("category:Pizza", 450);
    guest.tap("category:Drinks");
    dragUp("products/good:Orange juice", 800);
    guest.waits("the second child at the top", [&] {
        const QQuickItem *tea = guest.find("products/good:Tea");
        return tea && tea->mapToScene({}).y() < 700;
    });
    // The drag began on the orange juice, yet no product card may have opened.
    QVERIFY(guest.find("menuPage") && !guest.find("extendableProductCard"));

    // Sets the tags on the page itself, so "Spicy" is there to tap whatever the menu supplies.
    guest.find("menuPage")->setProperty("tags", QStringList{"Vegetarian", "Spicy"});
    guest.tap("menuPage/Spicy");
    guest.shoot("tags");
}

// The moc include below has to stay, since the Q_OBJECT class is declared in this source file and
// not in a header.
QTEST_MAIN(BasicMenuTest)
#include "basicmenutest.moc"
