/*
 * Walks through the menu and the pages of dishes by touch and checks what is shown, what lights up
 * and what lands in the basket. Each test has a kiosk of its own and shapes the demo menu through
 * editMenu, either before the guest enters or followed by a MenuChanged message. List and wheel
 * move with animations, so the helpers wait for a position or a size instead of checking once.
 * Unusual menus are built by copying entries of the demo menu and changing only what the test is
 * about.
 */
#include "lumetgoods.h"

#include <QQuickWindow>

/// The menu of lumet, and the page of a dish.
class LumetMenuTest : public QObject
{
    Q_OBJECT

private slots:
    void wheelSwitcherAndListFollowEachOther();
    void shortWheelOverALongList();
    void listFadesIntoTheRestaurantsPicture();
    void takesADishInEveryLook();
    void unusualDishes();
};

// Drags the list upwards by slow steps of a finger, starting 200 above its lower edge to leave
// room for the way up.
static void dragUp(Guest &guest, const QString &path, int distance)
{
    guest.lingers(2000);
    // A failed check does not leave a helper by itself, so an earlier failure is looked for before
    // the item is used.
    if (QTest::currentTestFailed())
        return;
    const QQuickItem *item = guest.find(path);
    QVERIFY(item);
    // Kept for all calls, so that the device is registered only once.
    static QTouchDevice *const finger = QTest::createTouchDevice();
    QPoint position = item->mapToScene({100, item->height() - 200}).toPoint();
    // The sequence sends its events when the temporary object is destroyed, so each of these
    // statements delivers one touch event.
    QTest::touchEvent(item->window(), finger).press(0, position);
    for (int step = 0; step < 10; ++step) {
        // Ten equal steps: a distance of 400 moves the finger by 40 every 20 ms. The division is
        // one of integers, so a remainder is dropped.
        position.ry() -= distance / 10;
        QTest::touchEvent(item->window(), finger).move(0, position);
        QTest::qWait(20);
    }
    QTest::qWait(200); // the finger rests, or it would be a flick
    QTest::touchEvent(item->window(), finger).release(0, position);
}

// Waits until the title of a section lies between 10 and 50 below the upper edge of the list.
// While the title does not exist, the condition is false and the waiting goes on.
static void awaitAtTop(Guest &guest, const QString &section, const Guest::Place &place = Guest::Place::current())
{
    const auto isAtTop = [&] {
        const QQuickItem *title = guest.find("menuView/" + section);
        return title && qAbs(title->mapToItem(guest.find("menuView"), {}).y() - 30) < 20;
    };
    guest.waits(section + " at the top", isAtTop, place);
}

static void awaitInTheMiddle(Guest &guest, const QString &category, const Guest::Place &place = Guest::Place::current())
{
    const auto isLargest = [&] {
        const QQuickItem *card = guest.find("category:" + category);
        // The scale belongs to the parent of the card. The largest card is the one in the middle,
        // and 0.99 leaves room for the end of the animation.
        return card && card->parentItem()->scale() > 0.99;
    };
    guest.waits(category + " in the middle of the wheel", isLargest, place);
}

/// The kiosk takes that over only between two guests.
static void stopSale(ShownKiosk &kiosk, Guest &guest, const QString &id)
{
    kiosk.tell("RemainingAmountsChanged " + id + " no");
    // Without this wait the next guest could enter before the message has been taken over, and
    // would still see the good.
    guest.waits("the stop list", [&] { return !kiosk.core().storage()->menuGood(id)->isEnabled(); });
}

// Moves the menu by wheel, by switcher and by dragging in turn, and checks after each that the
// others have followed. Then it changes the menu between guests.
void LumetMenuTest::wheelSwitcherAndListFollowEachOther()
{
    ShownKiosk kiosk({{"Loyalty/couponsEnabled", true}}, "lumet");
    Guest &guest = enterMenu(kiosk);
    guest.sees("menuView/good:Hot chicken burger/from 259 ₽", "menu");
    guest.sees("subcategory:Burgers");
    guest.tap("footer/Cart is empty");

    // A category that has subcategories begins with the first of them.
    guest.tap("category:Drinks");
    awaitAtTop(guest, "Cold drinks");
    awaitInTheMiddle(guest, "Drinks");
    // The category itself has no title in the list, only its subcategories have.
    guest.seesNo("menuView/Drinks");
    guest.tap("subcategory:Hot drinks");
    awaitAtTop(guest, "Hot drinks");
    guest.shoot("subcategories");

    dragUp(guest, "menuView", 400);
    awaitInTheMiddle(guest, "Combos");
    guest.sees("subcategory:Combos");
    // A drag must not count as a tap on the dish under the finger.
    guest.seesNo("productView");

    // The next guest starts at the top, without what is sold out, and also after a new menu.
    guest.tap("footer/backButton");
    // The stop list is taken over only while the kiosk is idle, so the order of these two lines
    // matters.
    kiosk.awaitIdle();
    stopSale(kiosk, guest, "double-burger");
    guest.tap("Tap to start");
    awaitAtTop(guest, "Burgers");
    awaitInTheMiddle(guest, "Burgers");
    guest.seesNo("menuView/good:Double burger");
    guest.sees("menuView/good:Garden burger");
    guest.tap("category:Pizza");
    editMenu(kiosk, [](QJsonObject &menu) {
        editEntry(menu, "groups", "burgers", [](QJsonObject &group) { group["name"] = "Grill"; });
        editEntry(menu, "products", "classic-burger", [](QJsonObject &product) {
            product["media"] = QJsonObject{{"defaultImage", "burger"}};
        });
    });
    // Sent while the guest is still at the pizzas. The new menu is awaited only after that guest
    // has left.
    kiosk.tell("MenuChanged");
    guest.tap("footer/backButton");
    guest.waits("the new menu", [&] {
        // The first group is checked for null before its name is read, as the condition is
        // evaluated again and again while the menu may be changing.
        return kiosk.core().storage()->mainMenu()->getFirst()
            && kiosk.core().storage()->mainMenu()->getFirst()->name() == "Grill";
    });
    kiosk.awaitIdle();
    guest.tap("Tap to start");
    awaitAtTop(guest, "Grill");
    guest.sees("subcategory:Grill");

    guest.tap("menuView/banner");
    guest.sees(dish + "Classic burger");
    // Classic burger has a picture only since the edit above, so this also shows that the new
    // media have arrived.
    guest.sees(dish + "picture");
}

// Three categories, one with 300 dishes and one with six subcategories, test the scrolling over
// long distances and the display of goods that are sold out.
void LumetMenuTest::shortWheelOverALongList()
{
    ShownKiosk kiosk({{"Menu/stoppedGoodsViewMode", "cover"}, {"Menu/quickAddMode", "Simple"}}, "lumet");
    kiosk.removeThemeFolder();
    editMenu(kiosk, [](QJsonObject &menu) {
        // These are copies. The additions reach the menu only when the arrays are written back
        // after the loop.
        QJsonArray products = menu["products"].toArray();
        QJsonArray dishes = menu["dishes"].toArray();
        const DemoMenu demo;
        QJsonArray goods;
        for (int i = 0; i < 300; ++i) {
            QJsonObject product = demo.product("caesar");
            QJsonObject dish = demo.dish("caesar");
            // Product and dish share one id, and the entry in goods refers to the same id.
            product["id"] = dish["id"] = QStringLiteral("special-%1").arg(i);
            // The names hold markup that has to appear as plain text, and differ in length: " too"
            // is appended i % 9 times, so never for number 0 and eight times for number 8.
            product["name"] = QStringLiteral("Special %1 <b>of the house</b>").arg(i) + QString(" too").repeated(i % 9);
            product["price"] = 1234.5;
            product["media"] = QJsonObject();
            products.append(product);
            dishes.append(dish);
            goods.append(QJsonObject{{"id", product["id"]}, {"order", i}});
        }
        menu["products"] = products;
        menu["dishes"] = dishes;
        menu["groups"] = QJsonArray::fromVariantList(menu["groups"].toArray().toVariantList().mid(0, 3));
        editEntry(menu, "groups", "pizza", [&](QJsonObject &group) { group["childGoods"] = goods; });
        editEntry(menu, "groups", "snacks", [&](QJsonObject &group) {
            QJsonArray children;
            for (int i = 0; i < 6; ++i) {
                // Each child is copied while the group still has its own goods and no children.
                // Emptying childGoods first would leave all six shelves empty.
                QJsonObject child = group;
                child["id"] = child["name"] = QStringLiteral("Shelf %1").arg(i);
                child["menuIndex"] = i;
                children.append(child);
            }
            group["childGroups"] = children;
            group["childGoods"] = QJsonArray();
        });
    });
    // With the view mode "cover" these goods stay in the list and are marked. The banner is marked
    // too, since it shows the classic burger.
    kiosk.backOffice.answers.menu.setAllowedForSale("classic-burger", false);
    kiosk.backOffice.answers.menu.setAllowedForSale("double-burger", false);
    Guest &guest = enterMenu(kiosk);

    guest.sees("banner:Out of stock");
    guest.sees("good:Double burger/Out of stock", "covered");
    awaitProperty(guest, "good:Double burger", "enabled", false);

    guest.tap("category:Pizza");
    awaitAtTop(guest, "Pizza");
    guest.sees("good:Special 0 <b>of the house*/1234.50 ₽", "without pictures");
    // The list may hold 24 cards at most although the category has 300 dishes, so cards must be
    // created only as they are needed.
    QVERIFY(guest.findAll("menuView/good").size() <= 3 * 8);

    // The second tap comes while the first dish flies.
    guest.tap("good:Special 1 *");
    // If the second card is not found nothing is touched, and the count of 2 below fails.
    if (const QQuickItem *card = guest.find("good:Special 2 *"))
        guest.touch(card->mapToScene({100, 100}));
    // Two dishes at 1234.50 make 2469.00. Both were added straight from the list, without a page
    // of the dish.
    guest.sees("footer/2 469,00 ₽");
    guest.seesNo("productView");
    QCOMPARE(kiosk.basket().count(), 2);

    guest.tap("category:Snacks and desserts");
    guest.sees("menuView/good:Chicken nuggets/*179.90 ₽");
    guest.tap("subcategory:Shelf 4");
    awaitAtTop(guest, "Shelf 4");
    guest.shoot("many subcategories");

    // The whole way back
    guest.tap("category:Burgers");
    awaitAtTop(guest, "Burgers");
    guest.sees("good:Double burger/Out of stock");
}

void LumetMenuTest::listFadesIntoTheRestaurantsPicture()
{
    ShownKiosk kiosk({}, "lumet");
    QImage picture(100, 100, QImage::Format_RGB32);
    picture.fill(Qt::red);
    // Has to be in place before the guest enters. PNG keeps colours exactly, so the pixel can be
    // compared with plain red below.
    QVERIFY(picture.save(kiosk.folder.filePath("img/menuBackground.png")));
    Guest &guest = enterMenu(kiosk);
    guest.sees("menuView/Burgers", "own background");
    const QQuickItem *list = guest.find("menuView");
    QVERIFY(list);
    // A point in the middle of the list and 2 below its upper edge, where the goods must have
    // faded out completely.
    const QPoint upperEdge = list->mapToScene({list->width() / 2, 2}).toPoint();
    guest.waits("the picture under the upper edge",
                [&] { return list->window()->grabWindow().pixelColor(upperEdge) == Qt::red; });
}

// Orders five dishes, each with another way of choosing options, and compares the cart with what
// was tapped, undone or replaced.
void LumetMenuTest::takesADishInEveryLook()
{
    ShownKiosk kiosk({{"Menu/autoselectNextModGroup", true}, {"Menu/relatedOnBasket", false}}, "lumet");
    Guest &guest = enterMenu(kiosk);

    // Cards with counters, and chips. One of the sauces is free, and the group takes three.
    guest.tap("menuView/banner");
    guest.tap(dish + "good:Ketchup");
    guest.tap(dish + "good:Ketchup/plusButton");
    // Ketchup stops at two and flashes at the third tap. Mustard brings the group to its limit of
    // three, so the cheese sauce only flashes. Taking one ketchup away leaves one of each, as the
    // cart shows later.
    guest.tap(dish + "good:Ketchup/plusButton");
    awaitProperty(guest, dish + "good:Ketchup", "isFlashing", true);
    guest.tap(dish + "good:Mustard");
    guest.tap(dish + "good:Cheese sauce");
    awaitProperty(guest, dish + "good:Cheese sauce", "isFlashing", true);
    guest.tap(dish + "good:Ketchup/minusButton");
    guest.tap(dish + "chip:Onion");
    guest.tap(dish + "chip:Pickles");
    // The second tap puts the pickles back, so the cart lists only the onion as left out.
    guest.tap(dish + "chip:Pickles");
    guest.sees(dish + "314.00 ₽", "cards and chips");
    addDish(guest);
    guest.sees("relatedProductsPopup/Your choice goes perfectly with:", "related");
    declineRelated(guest);

    // A widget. A dish that is left again is not taken.
    guest.tap("good:Smokehouse burger*");
    guest.tap(dish + "closeButton");
    guest.tap("good:Smokehouse burger*");
    guest.tap(dish + "choice:Hot");
    awaitProperty(guest, dish + "choice:Mild", "isChosen", false);
    guest.shoot("widget");
    addDish(guest);
    guest.sees("relatedProductsPopup/Goes well with it");
    declineRelated(guest);

    // One group at a time: the missing choice opens its group, and the next follows by itself.
    pick(guest, {"Wraps"}, "Chicken wrap");
    // Adding is refused while a required choice is missing, and the option to choose flashes. The
    // page stays open for the next taps.
    guest.tap(dish + "addButton");
    awaitProperty(guest, dish + "good:Medium", "isFlashing", true);
    guest.tap(dish + "good:Medium");
    // No tap on the group is needed here, because autoselectNextModGroup opens the sauces once the
    // first group is settled.
    guest.tap(dish + "good:Mustard");
    guest.tap(dish + "good:Cheese sauce");
    guest.sees(dish + "groupButton:Medium", "single");
    guest.tap(dish + "groupButton:Sauce");
    // A tap on the button of the open group closes it, and its goods disappear.
    guest.seesNo(dish + "good");
    addDish(guest);

    pick(guest, {}, "Falafel wrap");
    guest.tap(dish + "choice:Hot");
    guest.shoot("minimal");
    addDish(guest);

    // Sizes, and a choice that the dish cannot do without.
    pick(guest, {"Burgers", "Pizza"}, "Margherita");
    guest.tap(dish + "choice:40 cm");
    guest.tap(dish + "addButton");
    awaitProperty(guest, dish + "good:Thin crust", "isFlashing", true);
    guest.tap(dish + "good:Thin crust");
    // The second crust replaces the first, which is why the cart must not show "+1 Thin crust".
    guest.tap(dish + "good:Cheese crust");
    guest.shoot("sizes");
    addDish(guest);
    declineRelated(guest);

    guest.tap("footer/nextButton");
    for (const char *text : {"Classic burger/+1 Ketchup", "Classic burger/+1 Mustard", "Classic burger/-1 Onion",
                             "Smokehouse*/+1 Hot", "Chicken wrap/+1 Medium", "Chicken wrap/+1 Cheese sauce",
                             "Falafel wrap/+1 Hot", "Margherita (40 cm)/+1 Cheese crust"})
        guest.sees(cart + "good:" + text);
    guest.shoot("cart");
    for (const char *text : {"-1 Pickles", "+1 Mild", "+1 Thin crust"})
        guest.seesNo(cart + text);
    // Classic burger, smokehouse burger, two wraps and a pizza. The smokehouse burger that was
    // closed first is not counted.
    QCOMPARE(kiosk.basket().count(), 5);
}

// Builds a group of options from the first group of the demo pizza, with new items, look and
// limits. A minimum of 1 makes a choice necessary. Id and name are the same, so the tests can find
// the group by its name.
static QJsonObject optionGroup(const QString &name, const QString &look, int minimum, int maximum,
                               const QStringList &products)
{
    QJsonObject group = DemoMenu().dish("margherita")["groupModifiers"].toArray().first().toObject();
    QJsonObject item = group["items"].toArray().first().toObject();
    QJsonArray items;
    for (const QString &product : products) {
        item["productId"] = product;
        // The size is read before the item is appended, so the items are numbered from 0 in the
        // order given.
        item["menuIndex"] = items.size();
        items.append(item);
    }
    group["groupId"] = group["name"] = name;
    group["nameTranslations"] = QJsonObject();
    group["visualType"] = look;
    group["minimumAmount"] = minimum;
    group["maximumAmount"] = maximum;
    group["items"] = items;
    return group;
}

// Gives two pizzas options that strain the layout: too many for a look, none left for sale, a
// required group far down, and nine related goods.
void LumetMenuTest::unusualDishes()
{
    ShownKiosk kiosk({{"Menu/sizeSelectorOnTop", true}}, "lumet");
    editMenu(kiosk, [](QJsonObject &menu) {
        const QStringList six{"mozzarella", "cheese", "bacon", "ketchup", "mustard", "jalapeno"};
        editEntry(menu, "dishes", "margherita", [&](QJsonObject &dish) {
            QJsonArray groups{optionGroup("Too wide", "Widget", 0, 1, six),
                              optionGroup("Sold out", "Default", 0, 1, {"chocolate"}),
                              optionGroup("Several", "Minimal", 0, 2, {"mild", "medium", "hot"}),
                              optionGroup("More", "Default", 0, 2, {"onion", "pickles"}),
                              optionGroup("Last", "Widget", 1, 1, {"thin-crust", "cheese-crust"})};
            // All groups come from the same template and would share its menuIndex. Numbering them
            // keeps the order of the array. Each is changed as a copy and stored again.
            for (int i = 0; i < groups.size(); ++i) {
                QJsonObject group = groups[i].toObject();
                group["menuIndex"] = i;
                groups[i] = group;
            }
            dish["groupModifiers"] = groups;
        });
        editEntry(menu, "dishes", "funghi", [&](QJsonObject &dish) {
            dish["modifiersDisplayType"] = "Single";
            dish["groupModifiers"] = QJsonArray{optionGroup("Extras", "Default", 0, 6, six)};
            const QJsonArray nine{"fries", "nuggets", "cola", "tea", "juice", "caesar", "donut", "brownie", "cocoa"};
            QJsonObject related = DemoMenu().dish("fries")["relatedGoods"].toArray().first().toObject();
            related["goods"] = nine;
            dish["relatedGoods"] = QJsonArray{related};
        });
    });
    kiosk.backOffice.answers.menu.setAllowedForSale("chocolate", false);
    Guest &guest = enterMenu(kiosk);

    pick(guest, {"Pizza"}, "Margherita");
    // Six options are too many for the widget, so they appear as cards instead.
    guest.sees(dish + "modifierGroup:Too wide/good:Extra mozzarella");
    // Its only option, the chocolate, is not for sale, so the whole group must be missing.
    guest.seesNo(dish + "Sold out");
    guest.shoot("many groups");
    // The last group needs a choice, so nothing is added. Instead the page has to scroll until
    // that group can be touched.
    guest.tap(dish + "addButton");
    guest.sees(dish + "choice:Thin crust/advice");
    guest.waits("the last group to come into reach",
                [&] { return guest.canTouch(guest.find(dish + "choice:Thin crust")); });
    guest.tap(dish + "choice:Mild");
    guest.tap(dish + "choice:Hot");
    guest.shoot("scrolled");
    guest.tap(dish + "closeButton");

    pick(guest, {}, "Mushroom pizza");
    guest.tap(dish + "groupButton:Extras");
    for (const char *name : {"Extra mozzarella", "Extra cheddar", "Bacon", "Ketchup", "Mustard", "Jalapeño"})
        guest.tap(dish + "good:" + name);
    // All six extras are chosen, and the button sums up a part of them as +3.
    guest.sees(dish + "groupButton:+3", "six chosen");
    addDish(guest);
    guest.sees("relatedProductsPopup/good:Cola", "nine related");
    declineRelated(guest);

    pick(guest, {}, "Pepperoni");
    guest.tap("triggerPackagePopup/No, thanks");
    // Playing starts some time after the page opens. The source rectangle becomes valid only when
    // a frame has arrived.
    guest.waits("the video to have a frame", [&] {
        const QQuickItem *video = guest.find(dish + "video");
        return video && !video->childItems().isEmpty()
            && video->childItems().first()->property("sourceRect").toRectF().isValid();
    });
    guest.seesNo(dish + "picture");
    guest.shoot("video");
    guest.tap(dish + "closeButton");
    guest.seesNo("productView");
    // Only the mushroom pizza was added. The Margherita and the Pepperoni were closed and must
    // leave nothing behind.
    kiosk.awaitLines({"1 Mushroom pizza"});
}

QTEST_MAIN(LumetMenuTest)
#include "lumetmenutest.moc"
