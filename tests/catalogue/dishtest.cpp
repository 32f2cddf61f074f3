/*
 * Checks how a dish is read from the menu's map, priced, hidden or disabled through its options
 * and sizes, matched with a line of the back office, and offered in a combo. The tests describe
 * products briefly; dish() and combo() turn that into maps and build objects that belong to the
 * menu. Copying such an object gives the dish or combo of a guest, and many tests compare the two.
 * Changes are made on the products in m_menu, addressed by the order in which they were added, and
 * must reach the objects built from them. The menu is emptied after each test, so that this
 * numbering starts again.
 */
#include "dish.h"
#include "optionmenu.h"
#include "package.h"

#include <QJsonDocument>
#include <QtTest>

/// Shows the properties of objects as QML does: each as it was when its signal last came.
class Screen : public QObject
{
    Q_OBJECT

public:
    // Goes through the meta-object, because the properties and their signals are known only at run
    // time. Properties without a notify signal are skipped, as QML could not follow them either.
    // The objects must outlive later calls of outdated(), which reads them through plain pointers.
    void show(QObject *object)
    {
        // Connecting a signal given as QMetaMethod needs the slot in that form as well. The name
        // is looked up as text, so it has to change along with the slot.
        const QMetaMethod slot = metaObject()->method(metaObject()->indexOfSlot("refresh()"));
        for (int i = 0; i < object->metaObject()->propertyCount(); ++i) {
            const QMetaProperty property = object->metaObject()->property(i);
            if (property.hasNotifySignal()) {
                m_shown.append({object, property, property.read(object)});
                connect(object, property.notifySignal(), this, slot);
            }
        }
    }
    // Names the properties whose value now differs from the one last announced, which means they
    // changed without their signal. A list of names rather than a bool lets a failed comparison
    // say what went wrong.
    QStringList outdated() const
    {
        QStringList names;
        for (const Shown &shown : m_shown) {
            if (shown.value != shown.property.read(shown.object))
                names.append(QString("%1::%2").arg(shown.object->metaObject()->className(), shown.property.name()));
        }
        return names;
    }

private slots:
    // One signal may serve several properties, so each property with the sender's signal is read
    // again. Values of other properties stay as they are, even if they have changed by now: that
    // is what outdated() finds.
    void refresh()
    {
        for (Shown &shown : m_shown) {
            if (shown.object == sender() && shown.property.notifySignalIndex() == senderSignalIndex())
                shown.value = shown.property.read(shown.object);
        }
    }

private:
    struct Shown {
        QObject *object;
        QMetaProperty property;
        QVariant value;
    };
    QVector<Shown> m_shown;
};

// The variant that Qt makes of a JSON null, which is what a product without sizes has as its
// scale.
static const QVariant noSizes = QVariant::fromValue(nullptr);

// S for 10 and XL for 20. The last two arguments of size() say whether it is hidden and whether it
// is available, so cups(false) still lists XL but does not sell it. Tests that want to start in XL
// set "defaultSize" in the map themselves.
static QVariantMap cups(bool largeAvailable = true)
{
    return OptionMenu::scale("cups", {OptionMenu::size("S", 10), OptionMenu::size("XL", 20, false, largeAvailable)});
}

// One group of options for dishMap(). The limits hold for the group as a whole, while each option
// carries its own minimum, maximum and free amount.
struct Group {
    Limits limits;
    Options options;
};

class DishTest : public QObject
{
    Q_OBJECT

private slots:
    void cleanup();

    // Qt Test runs the slots in this order, and calls a slot ending in _data first to get the rows
    // for the test of the same name.
    void refusesBadMap_data();
    void refusesBadMap();
    void readsDishOfBackOffice();
    void sortsRelatedPackages();
    void findsLowestPrice_data();
    void findsLowestPrice();
    void restrictsDishByOptions_data();
    void restrictsDishByOptions();
    void hidesSizeOnlyWhileOptionDoes();
    void staysOnSaleWithoutOptionInOneSize();
    void judgesHiddenOptionsInEachSize();
    void takesHiddenOptionsForMoneyAway();
    void offersOptionsOfTheSize();
    void startsInSizeThatCanBeHad();
    void showsOnCardWhatTheGuestGets();
    void sellsHiddenSizesOnlyInCombos();
    void tellsScreensOfEveryChange();
    void takesOverLineOfBackOffice();
    void forgetsPriceOfRemovedOption();
    void becomesChoiceOfCombo();
    void refusesUnfitCombo_data();
    void refusesUnfitCombo();
    void countsOptionsOfEachSizeForLowestPrice();
    void getsDefaultsBackWithTheirSize();
    void makesRoomForDefaultsThatReturn();
    void startsComboWithWhatCanBeHad();
    void startsComboInItsSizeOnceThatIsBack();
    void keepsHiddenOptionsThatAComboShows();

private:
    /// The menu's combo of that dish alone, in sizes for 100, 200 and so on.
    std::unique_ptr<Package> combo(Dish &dish, const QString &defaultSize, const QStringList &sizeIds);
    QVariantMap dishMap(const Option &product, const Options &options, const QList<Group> &groups = {});
    // The dish has no parent and belongs to the caller. It is what the menu holds; tests that need
    // a guest's dish copy it.
    std::unique_ptr<Dish> dish(const Option &product, const Options &options, const QList<Group> &groups = {})
    {
        return std::make_unique<Dish>(dishMap(product, options, groups), m_menu.getter(), nullptr);
    }

    OptionMenu m_menu;
};

// Qt Test calls this after each test and after each row of data. Expected ids, such as the 0 in
// many messages, rely on the numbering starting again.
void DishTest::cleanup()
{
    m_menu.clear();
}

/// The options' products come first: "0", "1" and so on, the groups' after them, and the dish's own is the last.
QVariantMap DishTest::dishMap(const Option &product, const Options &options, const QList<Group> &groups)
{
    QVariantList simpleModifiers;
    for (const Option &option : options)
        simpleModifiers.append(m_menu.add(option));
    QVariantList groupModifiers;
    for (const Group &group : groups)
        groupModifiers.append(m_menu.addGroup(group.limits, group.options));
    // The dish's own product is added only here, after the options and groups. Adding it earlier
    // would shift the numbers that the tests pass to m_menu.product(): with two options, these are
    // 0 and 1 and the dish is 2.
    return {{"id", m_menu.add(product)["productId"]}, {"modifiersDisplayType", "All"},
            {"behaviorFlags", QVariantList()},        {"simpleModifiers", simpleModifiers},
            {"groupModifiers", groupModifiers},       {"tags", QVariantList()},
            {"relatedGoods", QVariantList()},         {"comboSpecification", QVariantList()}};
}

void DishTest::refusesBadMap_data()
{
    QTest::addColumn<QString>("key");
    QTest::addColumn<QVariant>("value");
    QTest::addColumn<QByteArray>("message");

    // Puts the message into the row's name, since several rows share a key.
    const auto row = [](const char *key, const QVariant &value, const char *message) {
        QTest::addRow("%s: %s", key, message) << key << value << QByteArray(message);
    };
    const QVariantList oneMap{QVariantMap()};
    const QVariantList oneNumber{1};
    row("id", "", "Bad value for Dish's id");
    row("id", "unknown", "Product for Dish not found (unknown)");
    row("modifiersDisplayType", 1, "Bad value for Dish's modifiersDisplayType (0)");
    row("modifiersDisplayType", "all", "Undefined value for Dish's modifiersDisplayType (0)");
    row("behaviorFlags", "NoRemove", "Bad value for Dish's behaviorFlags");
    row("simpleModifiers", QVariant(), "Bad value for Dish's SimpleModifiers (0)");
    row("simpleModifiers", oneNumber, "Bad value for Dish's SimpleModifiers element (0)");
    row("simpleModifiers", oneMap, "Could not create Modifier for dish (0), halting");
    row("groupModifiers", oneMap, "Could not create GroupModifier for dish (0), halting");
    row("tags", QVariant(), "Bad value for Dish's tag (0)");
    row("relatedGoods", oneMap, "Could not create Related good for dish (0), halting");
    row("comboSpecification", QVariant(), "Bad value for Dish's Related combos (0)");
    row("comboSpecification", oneNumber, "Bad value for Dish's Related package item (0)");
}

void DishTest::refusesBadMap()
{
    QFETCH(QString, key);
    QFETCH(QVariant, value);
    QFETCH(QByteArray, message);

    QVariantMap map = dishMap({.price = 250}, {});
    // The untouched map has to be accepted first; otherwise the refusal below could have another
    // cause than the one changed key.
    QVERIFY(Dish(map, m_menu.getter(), nullptr).isValid());
    map[key] = value;
    // Does more than keep the output quiet: Qt Test fails the test if the expected message never
    // comes.
    QTest::ignoreMessage(QtCriticalMsg, message);
    QVERIFY(!Dish(map, m_menu.getter(), nullptr).isValid());
}

void DishTest::readsDishOfBackOffice()
{
    QVariantMap map = dishMap({.price = 250}, {{.price = 10, .initial = 1}});
    // Takes the map by reference, so that each call sees the amount set just before.
    const auto read = [&] { return std::unique_ptr<Dish>(Dish::createFromRemoteProd(map, m_menu.getter(), nullptr)); };
    map["amount"] = 2LL;
    // Two dishes with their default option: 2 * (250 + 10) = 520.
    QCOMPARE(read()->sum(), 520.0);
    map["amount"] = "2";
    QTest::ignoreMessage(QtCriticalMsg, "'amount' value is invalid for remote Dish withproduct uuid 1");
    // A refused amount still gives an object, one that is not valid, rather than null. The number
    // 2 was accepted above, the text "2" is not.
    QVERIFY(!read()->isValid());

    // There is no lid for the small cup.
    const QVariantMap lids
        = OptionMenu::scale("cups", {OptionMenu::size("S", 0, false, false), OptionMenu::size("XL", 5)});
    map = dishMap({.scale = cups()}, {{.minimum = 1, .initial = 1, .scale = lids}});
    map["amount"] = 1LL;
    // The lid is required and cannot be had for S, so the copy starts in XL and pays 20 for the
    // cup and 5 for the lid.
    QCOMPARE(Dish(*read(), nullptr).sum(), 20.0 + 5);
}

void DishTest::sortsRelatedPackages()
{
    QVariantMap map = dishMap({.price = 250}, {});
    // Two of the five entries cannot be linked: "missing" is not among the goods, and "dish" is
    // there but is no package. Both are reported and left out, and the other three still count.
    map["comboSpecification"] = QVariantList{"100", "missing", "300", "dish", "200"};
    Dish dish(map, m_menu.getter(), nullptr);

    QObject owner;
    QHash<QString, QPointer<Good>> goods{{"dish", &dish}};
    for (int price : {100, 200, 300}) {
        const QVariantMap group{{"id", "g"}, {"name", "g"}, {"order", 0LL}, {"price", 0.0}, {"dishes", QVariantList()}};
        const QVariantMap combo{{"id", m_menu.add({})["productId"]},
                                {"price", price},
                                {"comboType", 0LL},
                                {"groups", QVariantList{group}},
                                {"tags", QVariantList()}};
        goods.insert(QString::number(price), new Package(combo, m_menu.getter(), {}, &owner));
    }
    QTest::ignoreMessage(QtCriticalMsg,
                         "Dish::linkToRelatedGoods: No related package found for dish (0), related "
                         "package uuid: missing");
    QTest::ignoreMessage(QtCriticalMsg,
                         "Dish::linkToRelatedGoods: Related package for dish (0) is not a package (dish)");
    dish.linkToRelatedGoods(goods);
    // A second call that finds nothing must leave the links of the first one in place.
    dish.linkToRelatedGoods({});

    QList<double> prices;
    for (const Package *package : *dish.relatedPackages())
        prices.append(package->price());
    // The dearest comes first, whatever the order in the specification, which was 100, 300, 200.
    QCOMPARE(prices, (QList<double>{300, 200, 100}));
}

void DishTest::findsLowestPrice_data()
{
    QTest::addColumn<QVariant>("sizes");
    QTest::addColumn<Options>("options");
    QTest::addColumn<Options>("groupOptions");
    QTest::addColumn<double>("minPrice");
    QTest::addColumn<bool>("priceChangable");

    // Shortens the rows below. The arguments are id, price, hidden and available; called through a
    // pointer, the function has no default arguments, so each call gives all four.
    const auto size = &OptionMenu::size;
    const auto scale = [](const QVariantList &sizes) { return QVariant(OptionMenu::scale("scale", sizes)); };
    const QVariant sizes = scale({size("S", 300, false, true), size("XL", 250, false, true)});

    QTest::newRow("free options") << noSizes << Options{{}} << Options() << 250.0 << false;
    // Nobody has to take the option, so the lowest price stays 250, but the price can change.
    QTest::newRow("option for money") << noSizes << Options{{.price = 10}} << Options() << 250.0 << true;
    QTest::newRow("required option") << noSizes << Options{{.price = 10, .minimum = 2}} << Options() << 270.0 << true;
    // The group demands two and gives one free. One of each costs 70, the free one takes off the
    // 40, and 250 + 30 = 280 remains.
    QTest::newRow("required group, the dearest is free")
        << noSizes << Options() << Options{{.price = 40, .free = 1}, {.price = 30, .free = 1}} << 280.0 << true;
    QTest::newRow("cheapest size") << sizes << Options() << Options() << 250.0 << true;
    // The sum counts and not the cheaper size alone: S costs 300 + 10 = 310, XL 250 + 90 = 340.
    QTest::newRow("option follows the size")
        << sizes << Options{{.minimum = 1, .scale = scale({size("S", 10, false, true), size("XL", 90, false, true)})}}
        << Options() << 310.0 << true;
    // M for 100 is hidden and XL for 200 is not available, so neither lower price may be shown.
    QTest::newRow("hidden and unavailable sizes")
        << scale({size("S", 300, false, true), size("M", 100, true, true), size("XL", 200, false, false)}) << Options()
        << Options() << 300.0 << true;
    // With nothing to sell there is still a price to show: the 300 of S, not the lower 200 of XL.
    QTest::newRow("no size can be had") << scale({size("S", 300, false, false), size("XL", 200, false, false)})
                                        << Options() << Options() << 300.0 << true;
}

void DishTest::findsLowestPrice()
{
    QFETCH(QVariant, sizes);
    QFETCH(Options, options);
    QFETCH(Options, groupOptions);

    QList<Group> groups;
    // Only rows with options for a group get one, as a group that demands two of nothing could not
    // be satisfied.
    if (!groupOptions.isEmpty())
        groups.append({{.minimum = 2, .free = 1}, groupOptions});
    const auto dish = this->dish({.price = 250, .scale = sizes}, options, groups);
    QTEST(dish->minPrice(), "minPrice");
    QTEST(dish->priceChangable(), "priceChangable");
}

void DishTest::restrictsDishByOptions_data()
{
    QTest::addColumn<Options>("options");
    QTest::addColumn<Options>("groupOptions");
    QTest::addColumn<bool>("isEnabled");
    QTest::addColumn<bool>("isHidden");

    // This one comes with the dish and costs money, yet the guest cannot see it, so it hides the
    // dish. The free packaging below is hidden too, but does no such harm.
    const Option hiddenForMoney{.price = 10, .initial = 1, .hidden = true};
    const Option packaging{.minimum = 1, .initial = 1, .hidden = true};
    QTest::newRow("hidden option for money") << Options{hiddenForMoney} << Options() << true << true;
    QTest::newRow("packaging") << Options{packaging} << Options() << true << false;
    QTest::newRow("required option is sold out")
        << Options{{.minimum = 1, .initial = 1, .available = false}} << Options() << false << false;
    // Being hidden and being disabled are judged apart: here one option causes the first and
    // another the second, and both must show.
    QTest::newRow("another hides the dish")
        << Options{hiddenForMoney, {.minimum = 1, .initial = 1, .available = false}} << Options() << false << true;
    // The option is not required, so the dish can be sold without it.
    QTest::newRow("option is sold out") << Options{{.available = false}} << Options() << true << false;
    QTest::newRow("required group is sold out")
        << Options() << Options{{.available = false}, {.available = false}} << false << false;
    QTest::newRow("required group for money is sold out")
        << Options() << Options{{.price = 10, .minimum = 1, .initial = 1, .available = false}} << false << false;
    QTest::newRow("group disables, option hides")
        << Options{hiddenForMoney} << Options{{.available = false}} << false << true;
}

void DishTest::restrictsDishByOptions()
{
    QFETCH(Options, options);
    QFETCH(Options, groupOptions);

    // The same results are expected with and without sizes, since a dish with sizes is judged size
    // by size.
    for (const QVariant &sizes : {noSizes, QVariant(OptionMenu::scale("scale", {OptionMenu::size("S", 300)}))}) {
        QList<Group> groups;
        if (!groupOptions.isEmpty())
            groups.append({{.minimum = 1}, groupOptions});
        const auto dish = this->dish({.price = 250, .scale = sizes}, options, groups);
        QTEST(dish->isEnabled(), "isEnabled");
        QTEST(dish->hidden(), "isHidden");
    }
}

// The option is product 0 and the dish product 1. Hiding a size of a required option also hides
// that size of the dish, and the test follows how this is undone.
void DishTest::hidesSizeOnlyWhileOptionDoes()
{
    const auto scale = [](double small, double large) {
        return OptionMenu::scale("scale", {OptionMenu::size("S", small), OptionMenu::size("XL", large)});
    };
    const auto dish = this->dish({.scale = scale(300, 250)}, {{.minimum = 1, .initial = 1, .scale = scale(10, 20)}});
    const ProductSize *large = dish->scale()->productSizes()->get("XL");
    const auto hideLarge = [this](int product, bool hide) {
        m_menu.product(product).scale()->productSizes()->get("XL")->update_hidden(hide);
    };

    // S costs 300 + 10 = 310 and XL 250 + 20 = 270. While XL is hidden, the 310 of S is the lowest
    // price.
    QCOMPARE(dish->minPrice(), 270.0);
    hideLarge(0, true);
    QVERIFY(large->hidden());
    QCOMPARE(dish->minPrice(), 310.0);
    hideLarge(0, false);
    QVERIFY(!large->hidden());
    QCOMPARE(dish->minPrice(), 270.0);

    // Now the menu hides XL on the dish's own product. When the option goes off sale and comes
    // back, the dish is judged anew, and that must not bring back a size which the option did not
    // hide.
    hideLarge(1, true);
    m_menu.product(0).changeEnabled(false);
    QVERIFY(!dish->isEnabled());
    m_menu.product(0).changeEnabled(true);
    QVERIFY(dish->isEnabled());
    QVERIFY(large->hidden()); // by the menu
}

void DishTest::staysOnSaleWithoutOptionInOneSize()
{
    const auto scale = [](double price, bool smallAvailable) {
        QVariantMap map = OptionMenu::scale(
            "scale", {OptionMenu::size("L", price), OptionMenu::size("S", price, false, smallAvailable)});
        map["defaultSize"] = "S";
        return map;
    };
    // The option's scale names S as its default although S is not for sale there, which the scale
    // reports.
    QTest::ignoreMessage(QtWarningMsg, "ProductScale (scale) has it's default size (S) not allowed for sale");
    // The required option is missing in S only, so just that size is lost, even though it is the
    // default one.
    const auto dish = this->dish({.scale = scale(300, true)}, {{.minimum = 1, .initial = 1, .scale = scale(0, false)}});
    QVERIFY(dish->isEnabled());
    QVERIFY(dish->scale()->productSizes()->get("L")->isEnabled());
    QVERIFY(!dish->scale()->productSizes()->get("S")->isEnabled());

    // The only lid for small cups is one that nobody can choose.
    const Options lids{{.initial = 1, .hidden = true, .scale = scale(0, false)}, {.price = 10, .hidden = true}};
    // In L the free hidden lid comes by itself and satisfies the group. In S it is not available,
    // and the other one costs money unseen, so the required choice cannot be made there.
    const auto cup = this->dish({.scale = scale(300, true)}, {}, {{{.minimum = 1}, lids}});
    QVERIFY(cup->scale()->productSizes()->get("L")->isOffered());
    QVERIFY(!cup->scale()->productSizes()->get("S")->isOffered());
}

void DishTest::judgesHiddenOptionsInEachSize()
{
    // A small one comes with a free box, a large one with a box for money, and the guest sees neither.
    for (const char *defaultSize : {"S", "XL"}) {
        QVariantMap boxes = OptionMenu::scale("cups", {OptionMenu::size("S", 0), OptionMenu::size("XL", 5)});
        // Sets the default of the box's scale, not of the dish's. The verdict on a size must come
        // from the box's price in that size, so it has to be the same in both rounds.
        boxes["defaultSize"] = defaultSize;
        const Options box{{.minimum = 1, .initial = 1, .hidden = true, .scale = boxes}};
        const auto boxed = dish({.scale = cups()}, box);
        const auto choosesBox = dish({.scale = cups()}, {}, {{{.minimum = 1}, box}});
        for (const Dish *dish : {boxed.get(), choosesBox.get()}) {
            QVERIFY(dish->scale()->productSizes()->get("S")->isOffered());
            QVERIFY(!dish->scale()->productSizes()->get("XL")->isOffered());
            // S costs 10 and its box nothing. XL is out, because its box would add 5 that the
            // guest cannot see.
            QCOMPARE(dish->minPrice(), 10.0);
        }
    }
}

// Only the group's option, product 1, changes here, yet both amounts must fall to 0: one change
// makes the dish check its own options as well as those in its groups.
void DishTest::takesHiddenOptionsForMoneyAway()
{
    const Option hidden{.price = 10, .hidden = true};
    const auto dish = this->dish({.price = 250}, {hidden}, {{{}, {hidden}}});
    Modifier *ownOption = dish->modifiers()->getFirst();
    Modifier *groupOption = dish->groupModifiers()->getFirst()->modifiers()->getFirst();
    ownOption->setAmount(1);
    groupOption->setAmount(1);
    m_menu.product(1).changeEnabled(false);
    QCOMPARE(ownOption->amount(), 0.0);
    QCOMPARE(groupOption->amount(), 0.0);
}

// The dish's own option is not sold in XL, the group's is. Choosing XL therefore takes the first
// one away, moves the price of the second from 10 to 20, and leaves the dish on sale, as the lost
// option is not required.
void DishTest::offersOptionsOfTheSize()
{
    const auto dish = this->dish({.scale = cups()}, {{.scale = cups(false)}}, {{{.minimum = 1}, {{.scale = cups()}}}});
    Modifier *option = dish->modifiers()->getFirst();
    option->increaseAmount();
    dish->scale()->selectSize("XL");
    QVERIFY(!option->isEnabled());
    QCOMPARE(option->amount(), 0.0);
    QCOMPARE(dish->groupModifiers()->getFirst()->modifiers()->getFirst()->price(), 20.0);
    QVERIFY(dish->isEnabled());
}

void DishTest::startsInSizeThatCanBeHad()
{
    // A choice that has to be made cannot be made in the largest size, which is the default one.
    QVariantMap scale = cups();
    scale["defaultSize"] = "XL";
    const auto menuDish = dish({.scale = scale}, {}, {{{.minimum = 1}, {{.scale = cups(false)}}}});
    Dish dish(*menuDish, nullptr);
    QCOMPARE(dish.scale()->activeSize()->uuid(), QString("S"));

    // That takes no other size off sale, whichever is chosen.
    for (const char *chosen : {"XL", "S"}) {
        dish.scale()->selectSize(chosen);
        // Product 1 is the dish itself. Taking it off sale and back makes the sizes be judged
        // again while the chosen one is active, so a mix-up of active and judged size would show.
        m_menu.product(1).changeEnabled(false);
        m_menu.product(1).changeEnabled(true);
        QVERIFY(dish.scale()->productSizes()->get("S")->isOffered());
        QVERIFY(!dish.scale()->productSizes()->get("XL")->isOffered());
    }

    // A dish that the menu hides may still be scanned.
    const QVariantList sizes{OptionMenu::size("S", 10, true, false), OptionMenu::size("XL", 20, true)};
    const auto hidden = this->dish({.scale = OptionMenu::scale("cups", sizes)}, {});
    QVERIFY(hidden->isEnabled());
    // Both sizes are hidden and S is not available either, so the copy starts in XL for 20.
    QCOMPARE(Dish(*hidden, nullptr).price(), 20.0);

    // Another size changes nothing of the offer, which would be judged, and complained about, with each tap.
    QSignalSpy judged(dish.groupModifiers()->getFirst(), &GroupModifier::minPriceChanged);
    // The loop above ended in S, so this is a real change of size and not a repeated choice.
    dish.scale()->selectSize("XL");
    QCOMPARE(judged.count(), 0);
}

// Products 0 and 1 are the option and the thin dough, both sold in XL only; 2 is the other dough
// and 3 the dish. The card has to move between the sizes as product 2 goes and comes back.
void DishTest::showsOnCardWhatTheGuestGets()
{
    // Thin dough does not come in the small size, which is the default one.
    const QVariantMap onlyLarge
        = OptionMenu::scale("cups", {OptionMenu::size("S", 5, false, false), OptionMenu::size("XL", 5)});
    const Options doughs{{.maximum = 1, .initial = 1, .scale = onlyLarge}, {.maximum = 1, .scale = cups()}};
    const auto card
        = dish({.scale = cups()}, {{.initial = 1, .scale = onlyLarge}}, {{{.minimum = 1, .maximum = 1}, doughs}});
    QSignalSpy priceChanged(card.get(), &Dish::priceChanged);
    // Checks the card and a fresh copy of it together, so that the guest who taps it gets the size
    // and the option that the card showed.
    const auto compare = [&](const QString &size, bool isSufficient) {
        Dish copy(*card, nullptr);
        for (const Dish *dish : {card.get(), &copy}) {
            QCOMPARE(dish->scale()->activeSize()->uuid(), size);
            QCOMPARE(dish->isSufficient(), isSufficient);
            QCOMPARE(dish->modifiers()->getFirst()->amount(), isSufficient ? 1.0 : 0.0);
        }
    };
    // S stays the size although nothing is chosen in the group yet: the other dough can still be
    // picked, so the choice is open rather than impossible.
    compare("S", false);
    m_menu.product(2).changeEnabled(false); // the other dough has run out
    compare("XL", true);
    // Size, option and dough change together, but the new price must be announced just once.
    QCOMPARE(priceChanged.count(), 1);
    m_menu.product(2).changeEnabled(true);
    compare("S", false);

    // What a guest has chosen stays, also while it cannot be had.
    const Dish line(*card, nullptr);
    m_menu.product(2).changeEnabled(false);
    QCOMPARE(line.scale()->activeSize()->uuid(), QString("S"));
}

// The menu hides S in both rounds, so the dish alone is on sale only while XL is available. The
// combo lists S itself, for 100, and therefore can be sold in either case.
void DishTest::sellsHiddenSizesOnlyInCombos()
{
    for (bool largeAvailable : {false, true}) {
        const QVariantMap scale = OptionMenu::scale(
            "scale", {OptionMenu::size("S", 10, true), OptionMenu::size("XL", 20, false, largeAvailable)});
        const auto menuDish = dish({.scale = scale}, {});
        QCOMPARE(menuDish->isEnabled(), largeAvailable);

        const Package combo(*this->combo(*menuDish, "S", {"S", "XL"}), nullptr);
        QVERIFY(combo.isEnabled());
        QCOMPARE(combo.minPrice(), 100.0);
        QCOMPARE(combo.groups()->getFirst()->dishes()->getFirst()->price(), 100.0);
    }
}

void DishTest::tellsScreensOfEveryChange()
{
    // The options exist only in the small size, so that the later change to XL alters their
    // amounts and state along with the dish's price.
    const auto menuDish
        = dish({.scale = cups()}, {{.minimum = 1, .initial = 1, .scale = cups(false)}},
               {{{.minimum = 1, .free = 1}, {{.free = 1, .scale = cups(false)}, {.scale = cups(false)}}}});
    Dish dish(*menuDish, nullptr);
    Modifier *option = dish.modifiers()->getFirst();
    const GroupModifier *group = dish.groupModifiers()->getFirst();
    Screen screen;
    for (QObject *object : std::initializer_list<QObject *>{&dish, dish.scale(), option, dish.groupModifiers()->get(0),
                                                            group->modifiers()->get(0), group->modifiers()->get(1)})
        screen.show(object);

    // The order matters, as each step starts from what the one before has left: options are added
    // before XL takes them away, and products go off sale before one returns.
    const std::initializer_list<std::function<void()>> changes{
        [&] { dish.increaseAmount(); },
        [&] { group->modifiers()->get(0)->increaseAmount(); },
        [&] { group->modifiers()->get(1)->increaseAmount(); },
        [&] { dish.increaseAmount(); },
        [&] { dish.scale()->selectSize("XL"); },
        [&] { m_menu.product(1).changeEnabled(false); },
        [&] { m_menu.product(2).changeEnabled(false); },
        [&] { m_menu.product(1).changeEnabled(true); },
        [&] {
            dish.synchronize({{"sizeId", "S"}, {"amount", 3}, {"sum", 7}}, true);
        },
        [&] { dish.restoreState(); },
    };
    for (const auto &change : changes) {
        change();
        // Checked after each step, so that a missing signal is not covered up by one that a later
        // step sends.
        QCOMPARE(screen.outdated(), QStringList());
    }
}

// The option is product 0, the group's are 1 and 2, and the dish is 3. The line also names options
// that the dish does not have; these are reported and skipped, and the rest is still taken over.
void DishTest::takesOverLineOfBackOffice()
{
    const auto scale = [](double small, double large) {
        return OptionMenu::scale("scale", {OptionMenu::size("S", small), OptionMenu::size("XL", large)});
    };
    const auto menuDish = dish({.scale = scale(300, 500)}, {{.scale = scale(10, 20)}},
                               {{{.free = 1}, {{.price = 40, .free = 1}, {.price = 30, .free = 1}}}});
    Dish dish(*menuDish, nullptr);
    QVariantMap line = QJsonDocument::fromJson(R"({
        "baseItemId": "3", "remoteItemId": "42", "amount": 2, "sizeId": "XL",
        "simpleModifiers": [{"productId": "0", "amount": 1, "sum": 10}, {"productId": "9", "amount": 1, "sum": 5}],
        "groupModifiers": [
            {"groupId": "other", "productId": "1", "amount": 1, "sum": 5},
            {"groupId": "group", "productId": "9", "amount": 1, "sum": 5},
            {"groupId": "group", "productId": "2", "amount": 1, "sum": 30},
            {"groupId": "group", "productId": "1", "amount": 1, "sum": 0}
        ],
        "behaviorFlags": ["NoRemove"], "sum": 1080
    })")
                           .toVariant()
                           .toMap();
    // The expected messages are used up by one call, so they are announced again for each.
    const auto synchronize = [&] {
        QTest::ignoreMessage(QtCriticalMsg, "Received non existing simple modifier 9, Dish: 3");
        QTest::ignoreMessage(QtCriticalMsg, "Received non existing group modifier id. Group id: other, Dish: 3");
        QTest::ignoreMessage(QtCriticalMsg,
                             "Received non existing group modifier. Group id: group, Product id: 9, Dish: 3");
        dish.synchronize(line, true);
    };

    synchronize();
    QVERIFY(dish.addedRemotely());
    QCOMPARE(dish.behaviorFlags(), BehaviorFlags::NoRemove);
    // By the menu's prices: 2 * (500 + 20 + 30) = 1100, with the option for 40 free in its group.
    // The back office charged 10 instead of 20 for the first option, hence its 1080.
    QCOMPARE(dish.localSum(), 1100.0);
    QCOMPARE(dish.sum(), 1080.0);
    // Per dish the known options cost 10 + 30 + 0, so 2 * 40 = 80. The lines that were skipped,
    // with 5 each, must not count.
    QCOMPARE(dish.extrasSum(), 80.0); // half the price of the option in this size
    for (const QVariant &option : dish.serialize()["groupModifiers"].toList())
        QCOMPARE(option.toMap()["sum"].toDouble(), option.toMap()["productId"] == "1" ? 0.0 : 30.0);

    // A sum of 0 is a price like any other and must not be taken for a missing one. The product's
    // original price stays that of the menu.
    line["sum"] = 0;
    synchronize();
    QCOMPARE(dish.sum(), 0.0);
    QCOMPARE(dish.originalProductPrice(), 500.0);

    dish.scale()->selectSize("S");
    // In S by the menu's prices: 2 * (300 + 10 + 30) = 680.
    QCOMPARE(dish.localSum(), 680.0);
    // The dish of the menu keeps its size, whatever happens to the copy.
    QCOMPARE(menuDish->scale()->activeSize()->uuid(), QString("S"));
}

// The first line of the back office gives the option a sum of 8. Once the guest has taken the
// option off, the next line no longer mentions it, and that 8 must not linger in the extras.
void DishTest::forgetsPriceOfRemovedOption()
{
    const auto menuDish = dish({.price = 250}, {{.price = 10}});
    Dish dish(*menuDish, nullptr);
    dish.increaseAmount();
    Modifier *option = dish.modifiers()->getFirst();
    option->increaseAmount();
    dish.synchronize({{"simpleModifiers", QVariantList{QVariantMap{{"productId", "0"}, {"sum", 8}}}}, {"sum", 258}},
                     false);
    QCOMPARE(dish.extrasSum(), 8.0);

    option->decreaseAmount();
    dish.synchronize({{"sum", 240}}, false);
    QCOMPARE(dish.sum(), 240.0);
    QCOMPARE(dish.extrasSum(), 0.0);
}

// The options are products 0 and 1 and the dish is 2. Built with a combo's entry, a dish takes its
// price and sizes from there and loses the forbidden options, but still knows its price in the
// menu.
void DishTest::becomesChoiceOfCombo()
{
    const auto scale = [](double small, double large) {
        return OptionMenu::scale("scale", {OptionMenu::size("S", small), OptionMenu::size("XL", large)});
    };
    const auto sized = dish({.scale = scale(300, 500)}, {{.initial = 1, .scale = scale(10, 20)}, {.price = 5}});
    const QVariantMap onlyLarge{
        {"defaultSizeId", "XL"},
        {"sizes", QVariantList{QVariantMap{{"sizeId", "XL"}, {"priceModificationAmount", 80.5}}}},
        {"forbiddenModifiers", QVariantList{"1"}}};
    const Dish large(*sized, onlyLarge, nullptr);
    QVERIFY(large.isValid());
    QCOMPARE(large.price(), 80.5);
    QCOMPARE(large.originalProductPrice(), 500.0);
    QCOMPARE(large.modifiers()->count(), 1);
    // The copy stays in XL, where the option costs 20, and does not fall back to S with its 10.
    QCOMPARE(Dish(large, nullptr).modifiers()->getFirst()->price(), 20.0);

    // The screen must hear when the only size appears that the combo allows.
    ProductSize *size = m_menu.product(2).scale()->productSizes()->get("XL");
    size->update_hidden(true);
    // Copied twice on purpose: the inner dish is gone after this line, so the guest's copy has to
    // hear the menu by itself.
    const Dish hidden(Dish(*sized, onlyLarge, nullptr), nullptr);
    QVERIFY(hidden.hidden());
    QSignalSpy announced(&hidden, &Dish::hiddenChanged);
    size->update_hidden(false);
    // A product that is off sale is disabled, not hidden, so this must not hide the dish again.
    m_menu.product(2).changeEnabled(false);
    QVERIFY(!hidden.hidden());
    QVERIFY(!announced.isEmpty());

    const auto simple = dish({.price = 250}, {});
    // A dish without sizes has its combo price in the entry itself. It replaces the 250, and an
    // entry without one means 0, not the menu's price.
    const Dish choice(*simple, {{"priceModificationAmount", 50.9}}, nullptr);
    QCOMPARE(choice.price(), 50.9);
    QCOMPARE(Dish(choice, nullptr).price(), 50.9);
    QCOMPARE(Dish(*simple, QVariantMap(), nullptr).price(), 0.0);
}

void DishTest::refusesUnfitCombo_data()
{
    QTest::addColumn<QVariant>("sizes");
    QTest::addColumn<QString>("defaultSizeId");
    QTest::addColumn<QByteArray>("message");

    const QVariant scale = OptionMenu::scale("scale", {OptionMenu::size("S", 300), OptionMenu::size("XL", 500)});
    QTest::newRow("size for a dish without sizes")
        << noSizes << "S" << QByteArray("Got size for dish without sizes (dish id '0')");
    QTest::newRow("no size") << scale << "" << QByteArray("Missing size for dish with sizes (dish id '0')");
    QTest::newRow("size that is not allowed")
        << scale << "XL" << QByteArray("Cannot mutate dish, size not found (dish id '0', size id 'XL'");
}

void DishTest::refusesUnfitCombo()
{
    QFETCH(QVariant, sizes);
    QFETCH(QString, defaultSizeId);
    QFETCH(QByteArray, message);

    const auto dish = this->dish({.price = 250, .scale = sizes}, {});
    QTest::ignoreMessage(QtWarningMsg, message);
    // The combo allows only S. In the last row XL does exist in the dish's scale, but not in this
    // list, and that is enough to refuse it.
    const QVariantList allowed{QVariantMap{{"sizeId", "S"}, {"priceModificationAmount", 50}}};
    QVERIFY(!Dish(*dish, {{"defaultSizeId", defaultSizeId}, {"sizes", allowed}}, nullptr).isValid());
}

// Dish and option both start in XL, where the option is not available, so XL cannot satisfy the
// group. The lowest price has to come from S, although it is not the active size.
void DishTest::countsOptionsOfEachSizeForLowestPrice()
{
    QVariantMap scale = cups();
    scale["defaultSize"] = "XL";
    QVariantMap optionScale = cups(false);
    optionScale["defaultSize"] = "XL";
    const auto menuDish = dish({.scale = scale}, {}, {{{.minimum = 1}, {{.scale = optionScale}}}});
    QCOMPARE(menuDish->minPrice(), 10.0 + 10);

    // What a size hides cannot be chosen in it, even for nothing.
    const QVariantMap notInSmall
        = OptionMenu::scale("cups", {OptionMenu::size("S", 0, true), OptionMenu::size("XL", 0)});
    // S costs 10 and needs the option for 7, which makes 17. XL would be 20 with its free option,
    // so it is not the cheapest.
    QCOMPARE(dish({.scale = cups()}, {}, {{{.minimum = 1}, {{.scale = notInSmall}, {.price = 7}}}})->minPrice(),
             10.0 + 7);
}

// The same three options are given to the dish and to a group, as products 0 to 2 and 3 to 5, so
// that both ways of holding options are compared.
void DishTest::getsDefaultsBackWithTheirSize()
{
    const QVariantMap freeInSmall = OptionMenu::scale("cups", {OptionMenu::size("S", 0), OptionMenu::size("XL", 5)});
    const Options options{{.initial = 1, .hidden = true, .scale = freeInSmall},
                          {.minimum = 1, .initial = 2, .scale = cups(false)},
                          {.initial = 1, .scale = cups(false)}}; // this one the guest may take again, or leave
    const Dish dish(*this->dish({.scale = cups()}, options, {{{}, options}}), nullptr);
    // Lists the dish's own options first and then the group's, so a result holds two runs of three
    // amounts.
    const auto amountsIn = [&dish](const QString &size) {
        dish.scale()->selectSize(size);
        QList<double> amounts;
        for (const auto *modifiers : {dish.modifiers(), dish.groupModifiers()->getFirst()->modifiers()}) {
            for (const Modifier *modifier : *modifiers)
                amounts.append(modifier->amount());
        }
        return amounts;
    };
    // In XL the hidden option would cost 5 unseen, and the other two are not available. Back in S,
    // the free hidden one and the required one return with 1 and 2, while the optional one stays
    // at 0.
    QCOMPARE(amountsIn("XL"), QList<double>({0, 0, 0, 0, 0, 0}));
    QCOMPARE(amountsIn("S"), QList<double>({1, 2, 0, 1, 2, 0}));

    // The size comes back first, and then the product.
    amountsIn("XL");
    m_menu.product(1).changeEnabled(false);
    QCOMPARE(amountsIn("S").at(1), 0.0);
    m_menu.product(1).changeEnabled(true);
    QCOMPARE(dish.modifiers()->get(1)->amount(), 2.0);
}

// The group takes only one option. What was chosen in XL has to go before the default of S can
// return, or the maximum would leave no room for it.
void DishTest::makesRoomForDefaultsThatReturn()
{
    const QVariantMap onlyLarge
        = OptionMenu::scale("cups", {OptionMenu::size("S", 5, false, false), OptionMenu::size("XL", 5)});
    const Options options{{.minimum = 1, .initial = 1, .scale = cups(false)}, {.scale = onlyLarge}};
    const Dish dish(*this->dish({.scale = cups()}, {}, {{{.maximum = 1}, options}}), nullptr);
    const auto *modifiers = dish.groupModifiers()->getFirst()->modifiers();
    dish.scale()->selectSize("XL");
    modifiers->getLast()->increaseAmount();
    QCOMPARE(modifiers->getLast()->amount(), 1.0);
    dish.scale()->selectSize("S");
    QCOMPARE(modifiers->getFirst()->amount(), 1.0);
    QCOMPARE(modifiers->getLast()->amount(), 0.0);
}

std::unique_ptr<Package> DishTest::combo(Dish &dish, const QString &defaultSize, const QStringList &sizeIds)
{
    QVariantList sizes;
    for (const QString &size : sizeIds)
        sizes.append(QVariantMap{{"sizeId", size}, {"priceModificationAmount", 100 * (sizes.size() + 1)}});
    const QVariantMap entry{{"id", dish.uuid()}, {"defaultSizeId", defaultSize}, {"sizes", sizes}};
    const QVariantMap slot{
        {"id", "slot"}, {"name", "Slot"}, {"order", 0LL}, {"price", 0LL}, {"dishes", QVariantList{entry}}};
    // The combo needs a product of its own. It is added after the dish's, so the numbers of the
    // dish and its options do not move.
    const QVariantMap map{{"id", m_menu.add({})["productId"]},
                          {"price", 0},
                          {"comboType", 0LL},
                          {"groups", QVariantList{slot}},
                          {"tags", QVariantList()}};
    // The dish is looked up by its uuid in this hash. The package has no parent, so the returned
    // pointer owns it.
    return std::make_unique<Package>(map, m_menu.getter(), QHash<QString, QPointer<Good>>{{dish.uuid(), &dish}},
                                     nullptr);
}

void DishTest::startsComboWithWhatCanBeHad()
{
    // Returns a copy with amount 1, as a guest would have it. The combo of the menu is destroyed
    // once the copy is made, so the copy has to work without it.
    const auto comboOf = [this](Dish &dish, const QString &defaultSize, const QStringList &sizeIds) {
        auto copy = std::make_unique<Package>(*combo(dish, defaultSize, sizeIds), nullptr);
        copy->setAmount(1);
        return copy;
    };

    const auto onlySmall = dish({.scale = cups(false)}, {{.initial = 1, .scale = cups(false)}});
    // The combo asks for XL, which is not available, so the choice starts in S and has the default
    // option of that size.
    const auto combo = comboOf(*onlySmall, "XL", {"S", "XL"});
    const Dish *choice = combo->groups()->getFirst()->dishes()->getFirst();
    QCOMPARE(choice->scale()->activeSize()->uuid(), QString("S"));
    QCOMPARE(choice->modifiers()->getFirst()->amount(), 1.0);

    const auto withSyrupInSmall = dish({.scale = cups()}, {{.initial = 1, .scale = cups(false)}});
    const auto large = comboOf(*withSyrupInSmall, "XL", {"XL"});
    QVERIFY(large->preconfigureWithDish(withSyrupInSmall.get()));
    // The dish brings syrup along from S, but the combo sells only XL, where there is none. So
    // just the 100 of the combo is left.
    QCOMPARE(large->sum(), 100.0);

    const QVariantMap freeInLarge
        = OptionMenu::scale("cups", {OptionMenu::size("S", 0, false, false), OptionMenu::size("XL", 0)});
    const auto withLidOnLarge = dish({.scale = cups()}, {{.initial = 1, .hidden = true, .scale = freeInLarge}});
    const auto withLid = comboOf(*withLidOnLarge, "XL", {"XL"});
    const Dish small(*withLidOnLarge, nullptr);
    QVERIFY(withLid->preconfigureWithDish(&small));
    // The small dish has no lid, as there is none for S. Its amount of 0 must not be carried over,
    // because in XL the free lid belongs to the dish.
    QCOMPARE(withLid->groups()->getFirst()->activeDish()->modifiers()->getFirst()->amount(), 1.0);
}

void DishTest::startsComboInItsSizeOnceThatIsBack()
{
    const QVariantMap onlyLarge
        = OptionMenu::scale("cups", {OptionMenu::size("S", 5, false, false), OptionMenu::size("XL", 5)});
    const Options lids{{.initial = 1, .available = false, .scale = cups(false)}, {.scale = onlyLarge}};
    // The first lid fits only S and is sold out, the second fits only XL. So the required choice
    // can at first be made in XL alone.
    const auto menuDish = dish({.scale = cups()}, {}, {{{.minimum = 1}, lids}});
    const auto menuCombo = combo(*menuDish, "S", {"S", "XL"});
    const auto startsIn = [&](const QString &size, double lid) {
        // The combo of the menu was built once, before the change, and copies are taken anew here.
        // So the test shows that the menu's own objects keep up with their products.
        const Package ofGuest(*menuCombo, nullptr);
        const Dish alone(*menuDish, nullptr);
        const Dish *choice = ofGuest.groups()->getFirst()->dishes()->getFirst();
        for (const Dish *dish : {&alone, choice}) {
            QCOMPARE(dish->scale()->activeSize()->uuid(), size);
            QCOMPARE(dish->groupModifiers()->getFirst()->modifiers()->getFirst()->amount(), lid);
        }
    };

    startsIn("XL", 0);
    m_menu.product(0).changeEnabled(true);
    startsIn("S", 1);
}

// A dish on its own loses hidden options for money, but one that is a choice in a combo has to
// keep them. The second topping has a scale with other sizes than the dish's, so it costs 30 in
// both S and XL.
void DishTest::keepsHiddenOptionsThatAComboShows()
{
    const Options toppings{{.hidden = true, .scale = cups()},
                           {.hidden = true, .scale = OptionMenu::scale("spoons", {OptionMenu::size("M", 30)})}};
    const auto menuDish = dish({.scale = cups()}, {}, {{{.minimum = 2}, toppings}});
    Package combo(*this->combo(*menuDish, "S", {"S", "XL"}), nullptr);
    combo.setAmount(1);
    Dish *choice = combo.groups()->getFirst()->dishes()->getFirst();
    choice->select();
    for (Modifier *topping : *choice->groupModifiers()->getFirst()->modifiers())
        topping->increaseAmount();
    QCOMPARE(combo.sum(), 100.0 + 10 + 30);

    choice->scale()->selectSize("S"); // a tap on what is chosen already
    QCOMPARE(combo.sum(), 140.0);
    // Saves the state in S. After the change to XL, restoring has to bring back the size along
    // with both toppings, and the copy made after that shows the same 140.
    combo.saveState();
    choice->scale()->selectSize("XL");
    QCOMPARE(combo.sum(), 200.0 + 20 + 30);
    combo.restoreState();
    const Package line(combo, nullptr);
    QCOMPARE(line.sum(), 140.0);
    QVERIFY(!line.serialize().isEmpty());
}

// Needs no window, so a core application is enough. The moc output has to be included after the
// classes, because both are defined in a .cpp file with Q_OBJECT.
QTEST_GUILESS_MAIN(DishTest)
#include "dishtest.moc"
