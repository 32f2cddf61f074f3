/*
 * Runs one menu, read from the JSON of menuFile(), through what a guest, the back office and the
 * stop list do to it. init() builds a new TestMenu for each test, so a test may change stock or
 * clear the menu without touching the next. Tests take their own dishes and combos from order(),
 * orderBurger() and orderLunch(), change those, and then compare sums, serialized lines or
 * availability. Stock is changed on the products through setAvailable() or changeEnabled(), and
 * the menu's goods as well as the copies are expected to follow. Screen and MenuTranslator stand
 * in for a view and a loaded language.
 */
#include "groupmodifier.h"
#include "menufile.h"
#include "modifier.h"
#include "relatedgood.h"
#include "testmenu.h"

#include <QRandomGenerator>
#include <QTranslator>

/// Answers from the texts that the menu brought for one language.
class MenuTranslator : public QTranslator
{
public:
    MenuTranslator(const QList<Translatable::TranslationData> &translations, const QString &language)
        : m_translations(translations)
        , m_language(language)
    {
    }

    // No translation file is loaded, so the base class would report an empty translator, and Qt
    // would then send no LanguageChange event on installing it.
    bool isEmpty() const override { return false; }
    QString translate(const char *context, const char *sourceText, const char *disambiguation, int) const override
    {
        // The first entry that fits wins. A null disambiguation turns into an empty QLatin1String
        // and so matches an entry without one. The plural number is ignored.
        for (const auto &data : m_translations) {
            if (data.translationId == m_language && data.context == QLatin1String(context)
                && data.sourceText == QString::fromUtf8(sourceText)
                && data.disambiguation == QLatin1String(disambiguation))
                return data.text;
        }
        // A null string tells Qt that nothing was found here, so it asks the next translator and
        // at last falls back to the source text.
        return {};
    }

private:
    const QList<Translatable::TranslationData> m_translations;
    const QString m_language;
};

/// Shows a list with all lists in it, and reads a value again only when it is told of a change.
class Screen : public QObject
{
public:
    explicit Screen(const QList<ObjectListModelBase *> &lists)
    {
        for (ObjectListModelBase *list : lists)
            show(list);
    }

    // Compares the text kept from the last read with what each cell gives now, and names the cells
    // that differ by their display text and role. A difference means that a value changed without
    // a dataChanged for its cell and role.
    QStringList outdated() const
    {
        QStringList names;
        for (auto value = m_values.cbegin(); value != m_values.cend(); ++value) {
            const auto [cell, role] = value.key();
            if (cell.data(role).toString() != *value)
                names.append(cell.data().toString() + ' ' + cell.model()->roleNames()[role]);
        }
        return names;
    }

private:
    void show(ObjectListModelBase *list)
    {
        // A list can be reached by several paths. Going on only with new ones keeps each list to
        // one connection and ends the recursion where lists lead back to each other. For that the
        // list has to be in the set before its rows are read, because read() calls show() again.
        if (m_lists.contains(list))
            return;
        m_lists.insert(list);
        // Only the first cell of the signal is read, and only for the roles it names. A signal for
        // a range of rows, or one with an empty role list, therefore does not refresh everything
        // it covers, and outdated() will name what was left behind if it differs.
        connect(list, &ObjectListModelBase::dataChanged, this,
                [this](const QModelIndex &cell, const QModelIndex &, const QVector<int> &roles) { read(cell, roles); });
        for (int row = 0; row < list->count(); ++row)
            read(list->index(row), list->roleNames().keys().toVector());
    }

    void read(const QModelIndex &cell, const QVector<int> &roles)
    {
        for (int role : roles) {
            const QVariant value = cell.data(role);
            // A cell may hold a list of its own, such as the dishes of a group. It is followed at
            // once, also when a later change puts a new list into the cell.
            if (auto *list = value.value<ObjectListModelBase *>())
                show(list);
            m_values[{cell, role}] = value.toString();
        }
    }

    QSet<ObjectListModelBase *> m_lists;
    // The keys are plain model indexes, which hold only while the rows stay where they are. No row
    // may be added to or removed from a shown list as long as the Screen is in use.
    QMap<std::pair<QModelIndex, int>, QString> m_values;
};

/// A whole menu, and what guests, the back office and the stop list do with it.
class MenuFlowTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();

    void readsTheMenu();
    void ordersADish();
    void takesOverThePricedLine();
    void optionsFollowTheSize();
    void turnsADishIntoACombo();
    void takesOverThePricedCombo();
    void undoesAnEdit();
    void followsTheStopList();
    void stopListLeavesNoTrace();
    void tellsTheScreens();
    void followsTheLanguage();
    void outlivesTheMenu();

private:
    /// A copy with amount 1, as the guest gets it on the card and then in the basket.
    template <class Item> std::unique_ptr<Item> order(const Item *item) const;
    std::unique_ptr<Dish> orderBurger() const;
    std::unique_ptr<Package> orderLunch() const;
    void setAvailable(const QString &productUuid, bool available) const;

    // Kept as a map so that a test can alter it and read further menus from it; init() sets it
    // anew.
    QVariantMap m_json;
    std::unique_ptr<TestMenu> m_menu;
};

// Looks among the dish's single options first and then in its first group only. Null means that
// the dish has no such option, which turnsADishIntoACombo() relies on. A dish without the single
// option must have at least one group.
static Modifier *option(const Dish &dish, const QString &uuid)
{
    if (Modifier *modifier = dish.modifiers()->get(uuid))
        return modifier;
    return dish.groupModifiers()->getFirst()->modifiers()->get(uuid);
}

// Makes maps comparable as text: keys come out sorted, and 2 and 2.0 are written alike, so neither
// insertion order nor the number type matters.
static QByteArray json(const QVariantMap &map)
{
    return QJsonDocument::fromVariant(map).toJson();
}

void MenuFlowTest::init()
{
    m_json = menuFile().toVariantMap();
    m_menu = std::make_unique<TestMenu>();
    QVERIFY(m_menu->read(m_json));
}

void MenuFlowTest::cleanup()
{
    m_menu.reset();
}

// The copy has no parent, so the returned pointer is its only owner. Setting the amount matters
// when the source is itself a basket line: a lunch with amount 2 and sum 789.50 gives a copy with
// sum 394.75.
template <class Item> std::unique_ptr<Item> MenuFlowTest::order(const Item *item) const
{
    std::unique_ptr<Item> copy(static_cast<Item *>(item->copy(nullptr)));
    copy->setAmount(1);
    return copy;
}

/// 250, two pieces of cheese 60, ketchup 15, mustard 20, and the dearest sauce is free: 345.
std::unique_ptr<Dish> MenuFlowTest::orderBurger() const
{
    std::unique_ptr<Dish> burger = order(m_menu->dish("burger"));
    // The third press on cheese has to be without effect, as its maximum is 2. The three sauces
    // fill their group, so one more sauce is refused afterwards.
    for (const char *uuid : {"cheese", "cheese", "cheese", "truffle", "mustard", "ketchup"})
        option(*burger, uuid)->increaseAmount();
    return burger;
}

/// The same burger without truffle sauce, which the combo forbids, and a large tea with honey. The combo itself costs
/// 10: 10 + 199.50 + 60 + 15 + 80 + 30.25 = 394.75.
std::unique_ptr<Package> MenuFlowTest::orderLunch() const
{
    std::unique_ptr<Package> lunch = order(m_menu->package("lunch"));
    // The burger passed in is destroyed at the end of this condition, so the combo has to take
    // over its choices and may not keep the pointer. QVERIFY() cannot be used in a function that
    // returns a value, so a refusal comes back as an empty pointer.
    if (!lunch->preconfigureWithDish(orderBurger().get()))
        return {};
    Dish *tea = lunch->groups()->get("lunch-drink")->findDish("tea");
    tea->select();
    tea->scale()->selectSize("large");
    option(*tea, "honey")->increaseAmount();
    return lunch;
}

void MenuFlowTest::setAvailable(const QString &productUuid, bool available) const
{
    // Switches the product, not a dish or an option, so everything sold from that product is
    // affected. The uuid must belong to a product of the menu, because the pointer found is used
    // at once.
    m_menu->products.value(productUuid)->changeEnabled(available);
}

void MenuFlowTest::readsTheMenu()
{
    QCOMPARE(uuids(m_menu->categories), (QStringList{"food", "drinks"}));
    QCOMPARE(uuids(*m_menu->categories.get("food")->goods()), (QStringList{"lunch", "burger", "fries"}));
    QCOMPARE(uuids(*m_menu->categories.get("drinks")->childGroups()), QStringList{"hot"});

    const Dish *burger = m_menu->dish("burger");
    QCOMPARE(m_menu->goods.goodByBarcode("4600000000017").data(), burger);
    QCOMPARE(uuids(*burger->tags()), QStringList{"spicy"});
    QCOMPARE(uuids(*burger->icons()), QStringList{"gluten"}); // from the product
    QCOMPARE(uuids(*burger->relatedPackages()), QStringList{"lunch"});
    QCOMPARE(uuids(*burger->relatedGoods()->getFirst()->goods()), QStringList{"tea"});
    QVERIFY(burger->priceChangable());
    QCOMPARE(burger->minPrice(), 250.0); // the required sauce is the free one
    // The lowest price is that of the small size; the large one costs 140.
    QCOMPARE(m_menu->dish("tea")->minPrice(), 100.0);

    const Package *lunch = m_menu->package("lunch");
    QCOMPARE(uuids(*lunch->tags()), QStringList{"spicy"}); // from the product
    QCOMPARE(uuids(*lunch->groups()), (QStringList{"lunch-main", "lunch-drink"}));
    QCOMPARE(lunch->groups()->getLast()->dishes()->getFirst()->name(), QString("Tea"));
    // The combo's own 10 is not part of its lowest price, though sum() does count it.
    QCOMPARE(lunch->minPrice(), 249.5); // burger 199.50, small tea 50
    QVERIFY(lunch->isEnabled());
}

void MenuFlowTest::ordersADish()
{
    const Dish *menuDish = m_menu->dish("burger");
    // Taken before anything is ordered and compared at the end, to show that choices made on a
    // copy do not reach the dish on the menu.
    const QByteArray untouched = json(menuDish->serialize());
    const std::unique_ptr<Dish> burger = orderBurger();
    QVERIFY(burger->uuid() != orderBurger()->uuid());
    QCOMPARE(burger->sum(), 345.0);
    QCOMPARE(option(*burger, "cheese")->amount(), 2.0); // its most
    option(*burger, "mustard")->increaseAmount();
    QCOMPARE(option(*burger, "mustard")->amount(), 1.0); // the group is full

    burger->increaseAmount();
    QCOMPARE(burger->sum(), 690.0);
    // Amounts and sums of the options are for one burger, while the last sum is for the whole
    // line: cheese stays at 60, but 2 x 345 gives 690. The box was not picked by the guest and
    // still belongs to the line. Sauces are expected as ketchup, mustard, truffle, although they
    // were picked the other way round.
    const QByteArray line = R"({
        "id": "%1", "baseItemId": "burger", "remoteItemId": "", "amount": 2, "sizeId": null, "barcode": null,
        "simpleModifiers": [
            {"productId": "cheese", "amount": 2, "sum": 60, "behaviorFlags": []},
            {"productId": "box", "amount": 1, "sum": 0, "behaviorFlags": []}
        ],
        "groupModifiers": [
            {"groupId": "sauces", "productId": "ketchup", "amount": 1, "sum": 15, "behaviorFlags": []},
            {"groupId": "sauces", "productId": "mustard", "amount": 1, "sum": 20, "behaviorFlags": []},
            {"groupId": "sauces", "productId": "truffle", "amount": 1, "sum": 0, "behaviorFlags": []}
        ],
        "behaviorFlags": [], "sum": 690
    })";
    QCOMPARE(json(burger->serialize()),
             QJsonDocument::fromJson(QString::fromUtf8(line).arg(burger->uuid()).toUtf8()).toJson());

    QCOMPARE(json(menuDish->serialize()), untouched);
}

void MenuFlowTest::takesOverThePricedLine()
{
    const std::unique_ptr<Dish> burger = orderBurger();
    burger->increaseAmount();
    QVariantMap line = burger->serialize();
    // Created after the amount was raised, so that it counts only what synchronize() sends.
    QSignalSpy sumChanged(burger.get(), &Dish::sumChanged);

    line["remoteItemId"] = "42";
    line["sum"] = 600;
    // The menu's own price for the line is 690, so 600 is taken as an external price. It replaces
    // sum(), while localSum() goes on giving the menu's figure.
    burger->synchronize(line, false);
    QVERIFY(burger->externalPrice());
    QCOMPARE(burger->sum(), 600.0); // the whole line
    QCOMPARE(burger->localSum(), 690.0);
    QCOMPARE(burger->serialize()["remoteItemId"].toString(), QString("42"));
    QVERIFY(!sumChanged.isEmpty());

    line["sum"] = 690.001; // the same money
    burger->synchronize(line, false);
    // A sum that agrees with the menu's price has to clear the external price set before, not
    // merely replace its value.
    QVERIFY(!burger->externalPrice());
    QCOMPARE(burger->sum(), 690.0);
}

void MenuFlowTest::optionsFollowTheSize()
{
    const std::unique_ptr<Dish> tea = order(m_menu->dish("tea"));
    option(*tea, "honey")->increaseAmount();
    option(*tea, "honey")->increaseAmount();
    QCOMPARE(tea->sum(), 100.0 + 2 * 20);

    // Honey costs 20 in a small tea and 30.25 in a large one. The new size has to reprice the two
    // portions already chosen and keep their amount: 140 + 60.50 = 200.50.
    tea->scale()->selectSize("large");
    QCOMPARE(tea->sum(), 140 + 2 * 30.25);
    QCOMPARE(tea->serialize()["sizeId"].toString(), QString("large"));

    // A line that the guest orders once more is the copy of a copy.
    const std::unique_ptr<Dish> another = order(tea.get());
    // The copy starts with the large size. Going back to small must change only its own scale and
    // honey price, not those of the line it came from or of the menu.
    another->scale()->selectSize("small");
    QCOMPARE(another->sum(), 100.0 + 2 * 20);
    QCOMPARE(tea->sum(), 140 + 2 * 30.25);
    QCOMPARE(m_menu->dish("tea")->price(), 100.0);
}

void MenuFlowTest::turnsADishIntoACombo()
{
    const std::unique_ptr<Package> lunch = order(m_menu->package("lunch"));
    // No group of the combo offers fries, so the combo refuses them.
    QVERIFY(!lunch->preconfigureWithDish(m_menu->dish("fries")));
    QVERIFY(lunch->preconfigureWithDish(orderBurger().get()));
    const Dish *burger = lunch->groups()->getFirst()->activeDish();
    QCOMPARE(option(*burger, "cheese")->amount(), 2.0);
    // The combo's burger does not have this option at all, so the guest's truffle sauce is dropped
    // while the cheese is taken over.
    QVERIFY(!option(*burger, "truffle"));
    // With truffle gone, mustard at 20 is the dearest sauce and becomes the free one, so only
    // ketchup is charged: 10 + 199.50 + 60 + 15 = 284.50.
    QCOMPARE(lunch->sum(), 10 + 199.5 + 2 * 30 + 15); // the dearest of two sauces is free

    // No drink is chosen yet. An incomplete combo serializes to an empty map, so a line must not
    // be built from it before isSufficient() holds.
    QVERIFY(!lunch->isSufficient());
    QVERIFY(lunch->serialize().isEmpty());
    Dish *wine = lunch->groups()->getLast()->findDish("wine");
    wine->select();
    QVERIFY(lunch->isSufficient());
    QVERIFY(lunch->prohibitedToMinors());
    QVERIFY(order(lunch.get())->prohibitedToMinors());

    // Selecting tea takes the place of the wine in the group: the age limit goes with the wine,
    // and the sum is 284.50 plus 50 for a small tea.
    lunch->groups()->getLast()->findDish("tea")->select();
    QVERIFY(!lunch->prohibitedToMinors());
    QCOMPARE(lunch->sum(), 10 + 199.5 + 2 * 30 + 15 + 50);
}

void MenuFlowTest::takesOverThePricedCombo()
{
    const std::unique_ptr<Package> lunch = orderLunch();
    lunch->increaseAmount();
    QCOMPARE(lunch->sum(), 2 * 394.75);
    const std::unique_ptr<Package> another = order(lunch.get());
    QVERIFY(another->uuid() != lunch->uuid());
    QCOMPARE(another->sum(), 394.75);

    QVariantMap line = lunch->serialize();
    QCOMPARE(line["baseItemId"].toString(), QString("lunch"));
    QCOMPARE(line["behaviorFlags"].toList(), QVariantList{"NoEditAmount"});
    QVariantList groups = line["groups"].toList();
    QCOMPARE(groups.size(), 2);
    QVariantMap main = groups[0].toMap();
    QVariantMap burger = main["dish"].toMap();
    // The price of the burger within one combo, although two combos are on the line.
    burger["sum"] = 200;
    main["dish"] = burger;
    // The back office may put another dish into a slot, which it then knows by its product only.
    const QVariantMap wine{{"id", QVariant::fromValue(nullptr)}, {"baseItemId", "wine"}, {"amount", 1}, {"sum", 99.5}};
    line["groups"] = QVariantList{main, QVariantMap{{"id", "lunch-drink"}, {"dish", wine}}};
    lunch->synchronize(line, false);

    QCOMPARE(lunch->groups()->getLast()->activeDish()->sourceUuid(), QString("wine"));
    // Adds up the two dishes as priced from outside, 200 + 99.50, without the combo's own 10. The
    // line has two units, hence 599.
    QCOMPARE(lunch->remoteSum(), 299.5); // of one unit
    QCOMPARE(lunch->sum(), 599.0);
    // A new price for one dish has to reach the combo's sum: 2 x (200 + 80) = 560.
    lunch->groups()->getLast()->activeDish()->setRemoteSum(80);
    QCOMPARE(lunch->sum(), 560.0);
}

void MenuFlowTest::undoesAnEdit()
{
    const std::unique_ptr<Dish> burger = orderBurger();
    burger->setAmount(0.35); // weighed
    const QByteArray line = json(burger->serialize());
    // The state saved here covers the options too, not just the amount: mustard and cheese have to
    // come back along with the 0.35.
    burger->saveState();
    burger->increaseAmount();
    option(*burger, "mustard")->decreaseAmount();
    option(*burger, "cheese")->decreaseAmount();
    QVERIFY(json(burger->serialize()) != line);
    burger->restoreState();
    QCOMPARE(json(burger->serialize()), line);

    const std::unique_ptr<Package> lunch = orderLunch();
    lunch->setAmount(0.5);
    const QByteArray comboLine = json(lunch->serialize());
    // The combo's saved state must stay apart from the states that its dishes save for themselves
    // below. Cheese goes from 2 to 1 to 0, and the burger's own last saved state holds 1, yet
    // restoring the combo has to bring back 2.
    lunch->saveState();
    lunch->increaseAmount();
    Dish *main = lunch->groups()->getFirst()->activeDish();
    for (int i = 0; i < 2; ++i) { // the guest opens the dish's own card twice and accepts what it shows
        main->saveState();
        option(*main, "cheese")->decreaseAmount();
    }
    // The tea also saves itself after its size was changed, and then loses its place to the wine.
    // Restoring the combo has to select the tea again, large and with one honey.
    Dish *tea = lunch->groups()->getLast()->activeDish();
    tea->scale()->selectSize("small");
    tea->saveState();
    option(*tea, "honey")->increaseAmount();
    lunch->groups()->getLast()->findDish("wine")->select();
    lunch->restoreState();
    QCOMPARE(json(lunch->serialize()), comboLine);
    lunch->increaseAmount();
    // The first restore used up the saved state, so this call changes nothing: 0.5 + 1 stays 1.5.
    lunch->restoreState(); // only once
    QCOMPARE(lunch->amount(), 1.5);
}

void MenuFlowTest::followsTheStopList()
{
    const Package *lunch = m_menu->package("lunch");
    const std::unique_ptr<Dish> burger = orderBurger();
    const std::unique_ptr<Dish> copyOfCopy = order(burger.get());
    const std::unique_ptr<Package> basketLunch = orderLunch();
    // Two goods from the menu, a copy of each and a copy of a copy, so that a break anywhere in
    // the chain shows in the count.
    const QVector<const Good *> goods{m_menu->dish("burger"), burger.get(), copyOfCopy.get(), lunch, basketLunch.get()};
    const auto available
        = [&] { return std::count_if(goods.begin(), goods.end(), [](const Good *good) { return good->isEnabled(); }); };
    QCOMPARE(available(), 5);

    setAvailable("burger", false);
    QCOMPARE(available(), 0);
    // A combo that cannot be put together has the lowest price 0.
    QCOMPARE(lunch->minPrice(), 0.0);
    QVERIFY(m_menu->categories.get("food")->isEnabled()); // there are fries
    setAvailable("burger", true);
    QCOMPARE(available(), 5);
    QCOMPARE(lunch->minPrice(), 249.5);
    QCOMPARE(basketLunch->minPrice(), 249.5);

    // A required choice that cannot be made any more takes its dish with it, but not before.
    setAvailable("ketchup", false);
    setAvailable("mustard", false);
    QVERIFY(m_menu->dish("burger")->isEnabled());
    QVERIFY(!lunch->isEnabled()); // it has no truffle sauce
    setAvailable("truffle", false);
    QVERIFY(!m_menu->dish("burger")->isEnabled());
    for (const char *sauce : {"ketchup", "mustard", "truffle"})
        setAvailable(sauce, true);
    QCOMPARE(available(), 5);

    setAvailable("tea", false);
    // Only wine is left for the drink, at 250 within the combo, which gives 449.50.
    QCOMPARE(lunch->minPrice(), 199.5 + 250); // with wine
    setAvailable("wine", false);
    QVERIFY(!lunch->isEnabled());
    QVERIFY(!m_menu->categories.get("drinks")->isEnabled());
    // Wine is still out of stock. One drink that can be sold is enough for the combo, and tea
    // brings the old lowest price back.
    setAvailable("tea", true);
    QCOMPARE(lunch->minPrice(), 249.5);

    // The combo has a product of its own, which takes it off sale even though its dishes are
    // available.
    setAvailable("lunch", false);
    QVERIFY(!lunch->isEnabled());
    QVERIFY(!basketLunch->isEnabled());
    setAvailable("lunch", true);
    QVERIFY(lunch->isEnabled());
    QCOMPARE(lunch->minPrice(), 249.5);
}

// Reads a menu with one random stock, switches its products to a second one, and compares it with
// a menu read with the second stock from the start. Equal results mean that a menu's state depends
// on the current stock only and not on how it got there. The text replacement below relies on the
// way toJson() writes a key and its value, with one space after the colon.
void MenuFlowTest::stopListLeavesNoTrace()
{
    // Nothing is free here, so that the stop list moves the lowest prices too.
    m_json = QJsonDocument::fromJson(json(m_json).replace("\"freeOfChargeAmount\": 1", "\"freeOfChargeAmount\": 0"))
                 .toVariant()
                 .toMap();
    QVariantList products = m_json["products"].toList();
    // The fixed seed gives the same stocks in every run, so a failure can be repeated.
    QRandomGenerator random(1);
    const auto changeStock = [&] {
        for (QVariant &product : products) {
            QVariantMap map = product.toMap();
            // bounded(3) gives 0, 1 or 2, and only 0 takes the product off sale, so about one in
            // three is missing.
            map["allowedForSale"] = random.bounded(3) != 0;
            product = map;
        }
        m_json["products"] = products;
    };
    // How the goods stand on the menu, and what a guest gets who changes nothing.
    const auto offer = [this](const TestMenu &menu) {
        // Each copy gets an id of its own, which would make any two menus differ, so it is left
        // out of the comparison.
        const auto lineOf = [](const Good *good) {
            QVariantMap line = good->serialize();
            line.remove("id");
            return line;
        };
        QVariantMap offer;
        for (const QPointer<Good> &good : menu.goods.goods()) {
            const std::unique_ptr<Good> copy = order(good.data());
            QVariantList lines{lineOf(copy.get())};
            if (const auto *combo = qobject_cast<Package *>(copy.get())) {
                // All dishes of each group are compared, not only the chosen ones, because a wrong
                // state in another dish would show only once the guest picks it.
                for (const PackageGroup *group : *combo->groups()) {
                    for (const Dish *dish : *group->dishes())
                        lines.append(lineOf(dish));
                }
            }
            offer[good->uuid()] = QVariantList{good->isEnabled(), good->hidden(), good->property("minPrice"), lines};
        }
        return json(offer);
    };

    for (int i = 0; i < 30; ++i) {
        changeStock();
        TestMenu menu;
        QVERIFY(menu.read(m_json));
        // Sets the target stock in both places: products feeds the switches below, and m_json
        // feeds the menu that is read anew.
        changeStock();
        for (const QVariant &product : std::as_const(products))
            menu.products.value(product.toMap()["id"].toString())
                ->changeEnabled(product.toMap()["allowedForSale"].toBool());
        TestMenu newMenu;
        QVERIFY(newMenu.read(m_json));
        QCOMPARE(offer(menu), offer(newMenu));
    }
}

void MenuFlowTest::tellsTheScreens()
{
    ObjectListModel<Good> basket;
    basket.append(orderBurger().release());
    basket.append(orderLunch().release());
    // The cast is right only because the lunch was appended last.
    const auto *lunch = static_cast<Package *>(basket.getLast());
    const Dish *burger = lunch->groups()->getFirst()->activeDish();
    Dish *tea = lunch->groups()->getLast()->findDish("tea");
    Dish *wine = lunch->groups()->getLast()->findDish("wine");
    // Created when the basket is complete, since a Screen follows changes of cells but not new
    // rows.
    const Screen screen({&basket, lunch->groups(), &m_menu->categories});

    // The steps build on each other and their order matters: the wine is selected before it gets a
    // price from outside and before it goes out of stock.
    const std::initializer_list<std::function<void()>> changes{
        [&] { tea->scale()->selectSize("small"); },
        [&] { option(*tea, "honey")->increaseAmount(); },
        [&] { option(*burger, "mustard")->decreaseAmount(); },
        [&] { option(*burger, "ketchup")->decreaseAmount(); },
        [&] { wine->select(); },
        [&] { basket.getLast()->setAmount(3); },
        [&] { wine->setRemoteSum(200); },
        [&] { basket.getFirst()->setRemoteSum(0); },
        [&] { setAvailable("ketchup", false); },
        [&] { setAvailable("mustard", false); },
        [&] { setAvailable("mustard", true); },
        [&] { setAvailable("wine", false); },
        [&] { setAvailable("lunch", false); },
    };
    for (const auto &change : changes) {
        change();
        // Checked after each step, because a signal from a later step could refresh a cell that an
        // earlier one had forgotten to announce.
        QCOMPARE(screen.outdated(), QStringList());
    }
}

void MenuFlowTest::followsTheLanguage()
{
    const std::unique_ptr<Package> lunch = orderLunch();
    const std::unique_ptr<Dish> burger = orderBurger();
    const ProductScale *cups = m_menu->dish("tea")->scale();
    // Asks for the names anew on each call, from copies and from the menu itself. The copies were
    // made before the translator was installed, so they must not hold on to a finished text.
    const auto names = [&] {
        return QStringList{burger->name(),
                           lunch->name(),
                           lunch->groups()->getFirst()->name(),
                           m_menu->categories.getFirst()->name(),
                           m_menu->tags.value("spicy")->name(),
                           cups->name(),
                           cups->activeSize()->name()};
    };
    const QStringList defaultNames{"Burger", "Lunch", "Main course", "Food", "Spicy", "Cups", "0.3 l"};
    QCOMPARE(names(), defaultNames);

    MenuTranslator russian(m_menu->translations, "ru");
    QCoreApplication::installTranslator(&russian);
    QCOMPARE(names(), (QStringList{"Бургер", "Обед", "Основное блюдо", "Еда", "Острое", "Чашки", "0,3 л"}));
    QCoreApplication::removeTranslator(&russian);
    QCOMPARE(names(), defaultNames);
}

void MenuFlowTest::outlivesTheMenu()
{
    const std::unique_ptr<Dish> burger = orderBurger();
    const std::unique_ptr<Package> lunch = orderLunch();
    // A plain pointer that is used again after clear(), which therefore may not delete the
    // category at once.
    const GoodsGroup *food = m_menu->categories.get("food");

    m_menu->clear();
    // Screens may read everything once more before they learn that the menu is gone.
    for (const QObject *item : std::initializer_list<const QObject *>{burger.get(), lunch.get(), food}) {
        // The values are thrown away. What counts is that no getter fails on a product or a list
        // that went with the menu.
        for (int i = 0; i < item->metaObject()->propertyCount(); ++i)
            item->metaObject()->property(i).read(item);
    }
    QVERIFY(food->isEmpty());
    QVERIFY(burger->relatedPackages()->isEmpty());
    // Nothing is compared from here on: a line in the basket just has to stay usable without its
    // menu.
    burger->increaseAmount();
    lunch->increaseAmount();
    lunch->serialize();
    option(*burger, "cheese")->decreaseAmount();
}

QTEST_GUILESS_MAIN(MenuFlowTest)
#include "menuflowtest.moc"
