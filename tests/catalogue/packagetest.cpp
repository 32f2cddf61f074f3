/*
 * Checks how a Package reads its map, takes over a dish chosen elsewhere, applies an answer from
 * the back office and shows itself to screens. The menu file is read once into m_menu, and the raw
 * map of its first combo is kept in m_lunch. Tests build a Package from a changed copy of that map
 * or copy the finished one out of the menu. They share m_menu, so a test that switches one of its
 * products has to switch it back.
 */
#include "menufile.h"
#include "testmenu.h"

class PackageTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void cleanupTestCase();

    void refusesBadMap_data();
    void refusesBadMap();
    void takesOverTheSizeOfADish();
    void takesOverNoDishThatIsOffSale();
    void ignoresUnknownPartsOfAnAnswer();
    void seesNoDiscountInItsOwnSum();
    void servesScreensLikeADish();

private:
    QVariantMap lunchWithDrinks(const QVariantMap &changes) const;

    TestMenu m_menu;
    QVariantMap m_lunch;
};

void PackageTest::initTestCase()
{
    const QVariantMap menu = menuFile().toVariantMap();
    QVERIFY(m_menu.read(menu));
    // The tests expect this first combo to be lunch, with lunch-drink as the first group in its
    // list.
    m_lunch = menu["dishPackages"].toList().first().toMap();
}

void PackageTest::cleanupTestCase()
{
    m_menu.clear();
}

void PackageTest::refusesBadMap_data()
{
    // A row fills one of the two maps and leaves the other empty; refusesBadMap() tells by the
    // group map which messages are due.
    QTest::addColumn<QVariantMap>("changes");
    QTest::addColumn<QVariantMap>("groupChanges");
    QTest::addColumn<QByteArray>("message");

    const auto combo = [](const char *name, const QVariantMap &changes, const char *message) {
        QTest::newRow(name) << changes << QVariantMap() << QByteArray(message);
    };
    combo("no id", {{"id", ""}}, "Bad value for Package's id");
    combo("unknown product", {{"id", "brunch"}}, "Product for Package not found (brunch)");
    // Empty braces make an invalid QVariant here, so change() removes the key. The empty text and
    // the empty list in other rows stay in the map as values.
    combo("no price", {{"price", {}}}, "Bad value for Package's price (lunch)");
    combo("unknown type", {{"comboType", 2LL}}, "Bad value for Package's comboType (lunch)");
    combo("fraction as type", {{"comboType", 0.5}}, "Bad value for Package's comboType (lunch)");
    combo("no groups", {{"groups", QVariantList()}}, "Could not create PackageGroup (it has no groups) (lunch)");
    combo("no tags", {{"tags", {}}}, "Bad value for Package's tag (lunch)");

    const auto group = [](const char *name, const QVariantMap &changes, const char *message) {
        QTest::newRow(name) << QVariantMap() << changes << QByteArray(message);
    };
    // The entry becomes the group's whole list of dishes and holds nothing but an id. So "soup" is
    // not found at all, "lunch" is found but is a combo, and "tea" is found as a dish but the bare
    // entry does not suit it.
    const auto dish = [](const QVariantMap &entry) { return QVariantMap{{"dishes", QVariantList{entry}}}; };
    group("group without id", {{"id", 5LL}}, "Bad value for PackageGroup's id");
    group("group without name", {{"name", ""}}, "Bad value for PackageGroup's name (lunch-drink)");
    group("fraction as order", {{"order", 1.5}}, "Bad value for PackageGroup's order (lunch-drink)");
    group("text as price", {{"price", "2.5"}}, "Bad value for PackageGroup's price (lunch-drink)");
    group("group without dishes", {{"dishes", {}}}, "Bad value for PackageGroup's dishes (lunch-drink)");
    group("unknown dish", dish({{"id", "soup"}}),
          "Could not find dish with uuid (soup) for PackageGroup (lunch-drink)");
    group("combo in a combo", dish({{"id", "lunch"}}),
          "Good with uuid (lunch) for PackageGroup (lunch-drink) is not a dish");
    group("dish that does not fit", dish({{"id", "tea"}}),
          "Mutated dish is not valid (dish: tea, packageGroup: lunch-drink)");
}

/// An invalid value stands for a missing key.
static void change(QVariantMap &map, const QVariantMap &changes)
{
    for (auto value = changes.cbegin(); value != changes.cend(); ++value) {
        if (value->isValid())
            map[value.key()] = *value;
        else
            map.remove(value.key());
    }
}

QVariantMap PackageTest::lunchWithDrinks(const QVariantMap &changes) const
{
    QVariantMap map = m_lunch;
    // toList() and toMap() return copies, so the changed group has to go back into the list and
    // the list into the map. m_lunch itself stays as it was read.
    QVariantList groups = map["groups"].toList();
    QVariantMap drinks = groups.first().toMap();
    change(drinks, changes);
    groups.first() = drinks;
    map["groups"] = groups;
    return map;
}

void PackageTest::refusesBadMap()
{
    QFETCH(QVariantMap, changes);
    QFETCH(QVariantMap, groupChanges);
    QFETCH(QByteArray, message);

    QVariantMap map = lunchWithDrinks(groupChanges);
    change(map, changes);
    // A group that refuses its map causes two messages, its own and this one from the package. In
    // the row "no groups" there is no group to fail, so one message is expected. ignoreMessage()
    // also fails the test when its message does not come.
    if (!groupChanges.isEmpty())
        QTest::ignoreMessage(QtCriticalMsg, "Could not create PackageGroup for group (lunch)");
    QTest::ignoreMessage(QtCriticalMsg, message);
    QVERIFY(!Package(map, m_menu.products.productGetter(), m_menu.goods.goods(), nullptr).isValid());
}

void PackageTest::takesOverTheSizeOfADish()
{
    // The order 0 brings the drinks to the front. Otherwise the main dishes come first, as
    // seesNoDiscountInItsOwnSum() uses them, and preconfigureWithDish() looks for the dish in the
    // first group.
    Package lunch(lunchWithDrinks({{"order", 0LL}}), m_menu.products.productGetter(), m_menu.goods.goods(), nullptr);
    // The size is chosen on a copy, not on the tea of the shared menu.
    const Dish tea(*m_menu.dish("tea"), nullptr);
    tea.scale()->selectSize("large");
    QVERIFY(lunch.preconfigureWithDish(&tea));
    // Read from the package's own active dish and not from the tea that was passed in.
    QCOMPARE(lunch.groups()->getFirst()->activeDish()->price(), 80.0);
}

void PackageTest::takesOverNoDishThatIsOffSale()
{
    Package lunch(lunchWithDrinks({{"order", 0LL}}), m_menu.products.productGetter(), m_menu.goods.goods(), nullptr);
    QVERIFY(lunch.firstChoice("tea"));
    QVERIFY(!lunch.firstChoice("burger")); // that belongs into the other slot

    // The package already exists at this point, so it has to learn of the change from the product.
    m_menu.products.value("tea")->changeEnabled(false);
    QVERIFY(lunch.isEnabled()); // there is wine
    QVERIFY(!lunch.firstChoice("tea"));
    QTest::ignoreMessage(QtCriticalMsg, "Dish not found in Package's first group");
    QVERIFY(!lunch.preconfigureWithDish(m_menu.dish("tea")));
    // The product belongs to the shared menu, and seesNoDiscountInItsOwnSum() selects tea from it
    // again.
    m_menu.products.value("tea")->changeEnabled(true);
}

void PackageTest::ignoresUnknownPartsOfAnAnswer()
{
    // copy() without a parent leaves the new object to the caller, hence the unique_ptr.
    const std::unique_ptr<Good> lunch(m_menu.package("lunch")->copy(nullptr));
    const QVariantMap soup{{"baseItemId", "soup"}, {"sum", 70}};
    const QVariantMap fries{{"baseItemId", "fries"}, {"sum", 30}};
    QTest::ignoreMessage(QtCriticalMsg, "Received non existing group dessert in package lunch");
    QTest::ignoreMessage(QtCriticalMsg,
                         "Received non existing dish with id ''/baseItemId 'soup' in group lunch-main package lunch. "
                         "Expected: lunch-main");
    lunch->synchronize({{"baseItemId", "lunch"},
                        {"amount", 1},
                        {"remoteItemId", "7"},
                        {"groups",
                         QVariantList{QVariantMap{{"id", "dessert"}, {"dish", fries}},
                                      QVariantMap{{"id", "lunch-main"}, {"dish", soup}}}}},
                       true);
    QVERIFY(lunch->addedRemotely());
    QCOMPARE(lunch->remoteUuid(), QString("7"));
    // The sum is 70 for the soup plus 30 for the fries, although neither found a place in the
    // package.
    QCOMPARE(lunch->sum(), 100.0); // what the back office wants for the line, whatever the kiosk knows of it
}

void PackageTest::seesNoDiscountInItsOwnSum()
{
    Package lunch(*m_menu.package("lunch"), nullptr);
    lunch.setAmount(3);
    lunch.groups()->getFirst()->findDish("burger")->select();
    lunch.groups()->getLast()->findDish("tea")->select();
    const auto answer = [&lunch](double teaSum) {
        const auto slot = [](const char *id, const char *dish, double sum) {
            return QVariantMap{{"id", id}, {"dish", QVariantMap{{"baseItemId", dish}, {"sum", sum}}}};
        };
        lunch.synchronize(
            {{"groups", QVariantList{slot("lunch-main", "burger", 199.5), slot("lunch-drink", "tea", teaSum)}}}, false);
    };

    // The answer agrees with the package's own sum for one lunch, 199.5 + 60 = 259.5, so no
    // outside price is noted.
    answer(60); // with the 10 that the combo itself costs
    QVERIFY(!lunch.externalPrice());
    // The answer's sums are for one lunch; the amount of 3 makes it 778.5.
    QCOMPARE(lunch.sum(), 3 * 259.5);
    // One hundredth less, 259.49 against 259.5, already counts as a price set from outside.
    answer(59.99);
    QVERIFY(lunch.externalPrice());
}

void PackageTest::servesScreensLikeADish()
{
    Package lunch(*m_menu.package("lunch"), nullptr);
    const QMetaObject *type = lunch.metaObject();
    // Looked up by name, as QML does, so a renamed property shows up when the test runs and not
    // when it is compiled.
    const QMetaProperty calories = type->property(type->indexOfProperty("foodValueCaloricity"));
    QSignalSpy changed(&lunch, calories.notifySignal());
    lunch.groups()->getFirst()->findDish("burger")->select();
    QCOMPARE(changed.count(), 1);
    QCOMPARE(calories.read(&lunch), QVariant(m_menu.dish("burger")->foodValueCaloricity()));

    lunch.setAmount(2);
    // invokeMethod() returns false unless the method is known to the meta-object system, which a
    // direct call would not reveal.
    QVERIFY(QMetaObject::invokeMethod(&lunch, "setAmountToZero"));
    QCOMPARE(lunch.amount(), 0.0);
}

QTEST_GUILESS_MAIN(PackageTest)
#include "packagetest.moc"
