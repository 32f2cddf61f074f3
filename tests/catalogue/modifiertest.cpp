/*
 * Checks a single Modifier without a dish around it: reading its map, its amount limits, its
 * price, its saved state and its tie to the product. OptionMenu supplies the products and builds
 * the maps and options, so a test states only the values it is about. Modifiers find their product
 * through the menu's getter, which is why the OptionMenu is created first in each test. The last
 * two tests change or clear the menu while options made from it are still in use.
 */
#include "optionmenu.h"

#include <QtTest>

class ModifierTest : public QObject
{
    Q_OBJECT

private slots:
    void refusesBadMap_data();
    void refusesBadMap();
    void startsWithWhatCanBeSold_data();
    void startsWithWhatCanBeSold();
    void changesItsAmount();
    void chargesWhatIsNotFree();
    void takesOverThePricedLine();
    void restoresItsStateOnce();
    void copiesFollowTheStopList();
    void outlivesItsProduct();
};

void ModifierTest::refusesBadMap_data()
{
    QTest::addColumn<QString>("key");
    QTest::addColumn<QVariant>("value");
    QTest::addColumn<QByteArray>("message");

    // Builds the row's name from the key and the type of the value, so two rows with the same key
    // and type would get the same name. An invalid QVariant has no type name and is shown as
    // "nothing".
    const auto row = [](const char *key, const QVariant &value, const QByteArray &message) {
        QTest::addRow("%s as %s", key, value.isValid() ? value.typeName() : "nothing")
            << QString(key) << value << message;
    };
    row("productId", "", "Bad value for Modifier's ProductId");
    // The id is well formed here but belongs to no product, which gives another message than an
    // empty id.
    row("productId", "none", "Product for Modifier not found (none)");
    row("behaviorFlags", {}, "Bad value for Modifier's behaviorFlags");
    row("freeOfChargeAmount", {}, "Bad value for Modifier's FreeOfChargeAmount (0)");
    row("maximumAmount", 2.5, "Bad value for Modifier's MaximumAmount (0)");
    // The type counts, not whether the value could be converted: a number in a string is refused,
    // as is the integer 1 for a flag further down.
    row("minimumAmount", "1", "Bad value for Modifier's MinimumAmount (0)");
    // Unlike {}, a null pointer makes a valid QVariant, which is what JSON null looks like after
    // conversion.
    row("defaultAmount", QVariant::fromValue(nullptr), "Bad value for Modifier's DefaultAmount (0)");
    row("menuIndex", {}, "Bad value for Modifier's menuIndex (0)");
    row("isHidden", 1LL, "Bad value for Modifier's hidden (0)");
    row("tags", {}, "Bad value for modifier's tag (0)");
}

void ModifierTest::refusesBadMap()
{
    QFETCH(QString, key);
    QFETCH(QVariant, value);
    QFETCH(QByteArray, message);

    OptionMenu menu;
    // Starts from a complete map and spoils one key, so the refusal can only come from that key.
    QVariantMap map = menu.add({});
    map.insert(key, value);
    // Has to be announced before the constructor runs. The test also fails if the message does not
    // come.
    QTest::ignoreMessage(QtCriticalMsg, message);
    QVERIFY(!Modifier(map, menu.getter(), true, nullptr).isValid());
}

void ModifierTest::startsWithWhatCanBeSold_data()
{
    QTest::addColumn<Options>("options");
    QTest::addColumn<double>("amount");

    // Wraps one size into a scale, which makes that size the only one that can be active.
    const auto scale = [](const QVariantMap &size) { return OptionMenu::scale("cups", {size}); };

    QTest::newRow("offered") << Options{{.price = 10, .initial = 2}} << 2.0;
    QTest::newRow("packaging: hidden and free") << Options{{.initial = 1, .hidden = true}} << 1.0;
    // Being hidden does not reset the initial amount as long as the option is free. With a price
    // it starts at 0, and the sizes below follow the same rule.
    QTest::newRow("hidden and priced") << Options{{.price = 10, .initial = 1, .hidden = true}} << 0.0;
    QTest::newRow("out of stock") << Options{{.initial = 1, .available = false}} << 0.0;
    QTest::newRow("size out of stock") << Options{{.initial = 1,
                                                   .scale = scale(OptionMenu::size("S", 0, false, false))}}
                                       << 0.0;
    QTest::newRow("size hidden and priced")
        << Options{{.initial = 1, .scale = scale(OptionMenu::size("S", 10, true))}} << 0.0;
    QTest::newRow("size hidden and free")
        << Options{{.initial = 1, .scale = scale(OptionMenu::size("S", 0, true))}} << 1.0;
}

void ModifierTest::startsWithWhatCanBeSold()
{
    QFETCH(Options, options);
    QFETCH(double, amount);

    OptionMenu menu;
    const auto option = menu.option(options.first());
    QVERIFY(option->isValid());
    QCOMPARE(option->amount(), amount);
}

void ModifierTest::changesItsAmount()
{
    OptionMenu menu;
    // An initial amount above the maximum is lowered with a warning instead of making the option
    // invalid: 3 becomes 2.
    QTest::ignoreMessage(
        QtWarningMsg, "Modifier's DefaultAmount (3) is bigger then MaximumAmount (2), setting it to MaximumAmount (0)");
    const auto option = menu.option({.minimum = 1, .maximum = 2, .initial = 3});
    QCOMPARE(option->amount(), 2.0);

    option->increaseAmount();
    QCOMPARE(option->amount(), 2.0);
    // At the maximum the looped step goes back to the minimum, so 2 turns into 1 and not into 0;
    // below the maximum it adds one as usual.
    option->increaseAmountLooped();
    QCOMPARE(option->amount(), 1.0);
    option->decreaseAmount();
    QCOMPARE(option->amount(), 1.0);
    option->increaseAmountLooped();
    QCOMPARE(option->amount(), 2.0);
}

void ModifierTest::chargesWhatIsNotFree()
{
    OptionMenu menu;
    // One of three pieces is free, so 2 x 50 = 100. The lowest price counts the minimum amount
    // instead: (2 - 1) x 50 = 50.
    const auto option = menu.option({.price = 50, .minimum = 2, .initial = 3, .free = 1});
    QCOMPARE(option->localSum(), 100.0);
    QCOMPARE(option->calculateMinPrice(), 50.0);

    QSignalSpy sumChanged(option.get(), &Modifier::sumChanged);
    // setAmount() accepts 1 although the minimum is 2. The single piece is the free one, so the
    // sum is 0.
    option->setAmount(1);
    QCOMPARE(option->sum(), 0.0);
    QVERIFY(!sumChanged.isEmpty());
}

void ModifierTest::takesOverThePricedLine()
{
    OptionMenu menu;
    const auto option = menu.option({.price = 12.3});

    option->synchronize({{"amount", 3}, {"sum", 36.9}, {"fiscalData", QVariantMap{{"dep", 1}}}}, false);
    QCOMPARE(option->amount(), 3.0);
    QVERIFY2(!option->externalPrice(), "3 x 12.30 is the menu's price");
    QCOMPARE(option->fiscalData().value("dep").toInt(), 1);

    // Without an amount in the map the 3 from before stays. 30 is not 3 x 12.30 = 36.90, so it
    // counts as a price from outside, and serialize() passes it on for all three pieces.
    option->synchronize({{"sum", 30}}, false);
    QVERIFY(option->externalPrice());
    QCOMPARE(option->serialize(),
             (QVariantMap{{"productId", "0"}, {"amount", 3.0}, {"sum", 30.0}, {"behaviorFlags", QVariantList()}}));

    // Zero is a price like any other and must not be mistaken for a missing one.
    option->synchronize({{"sum", 0}}, false);
    QVERIFY2(option->externalPrice(), "a gift has a known price");
    QCOMPARE(option->sum(), 0.0);
}

void ModifierTest::restoresItsStateOnce()
{
    OptionMenu menu;
    // L comes first but is out of stock, so the option starts with S at 10.
    const QVariantMap cups
        = OptionMenu::scale("cups", {OptionMenu::size("L", 20, false, false), OptionMenu::size("S", 10)});
    const auto option = menu.option({.scale = cups});
    option->setAmount(0.35);
    option->saveState();

    // A size that cannot be sold drops the amount to 0. Restoring has to bring back both the size
    // and the 0.35.
    option->scale()->selectSize("L"); // out of stock
    QCOMPARE(option->amount(), 0.0);
    option->restoreState();
    QCOMPARE(option->amount(), 0.35);
    QCOMPARE(option->price(), 10.0);

    option->setAmount(2);
    // The saved state is already used up, so the 2 stays.
    option->restoreState();
    QCOMPARE(option->amount(), 2.0);
}

void ModifierTest::copiesFollowTheStopList()
{
    OptionMenu menu;
    const QVariantMap cups = OptionMenu::scale("cups", {OptionMenu::size("S", 10)});
    auto option = menu.option({.initial = 1, .scale = cups});
    auto first = std::make_unique<Modifier>(*option, nullptr);
    const Modifier second(*first, nullptr);
    // Both the original and the first copy are gone before the stock changes, so the second copy
    // has to listen to the product itself and not through the option it was copied from.
    option.reset();
    first.reset();

    QSignalSpy enabledChanged(&second, &Modifier::isEnabledChanged);
    menu.product(0).scale()->activeSize()->update_isEnabled(false);
    QVERIFY(!second.isEnabled());
    QVERIFY(!enabledChanged.isEmpty());
    // Going out of stock disables the option but leaves the chosen amount alone.
    QCOMPARE(second.amount(), 1.0);

    menu.product(0).scale()->activeSize()->update_isEnabled(true);
    QVERIFY(second.isEnabled());
    // The size is available again, yet the product as a whole can still switch the option off.
    menu.product(0).changeEnabled(false);
    QVERIFY(!second.isEnabled());
}

void ModifierTest::outlivesItsProduct()
{
    OptionMenu menu;
    const auto option = menu.option({.price = 10, .initial = 1});
    menu.clear();

    QVERIFY(!option->isEnabled());
    // Reads each property once with the product gone; the values do not matter, only that no
    // getter depends on the product.
    for (int i = 0; i < option->metaObject()->propertyCount(); ++i)
        option->metaObject()->property(i).read(option.get());
    // The amount belongs to the option and has to survive the product, so that the line can still
    // be written.
    QCOMPARE(option->serialize().value("amount").toDouble(), 1.0);
}

QTEST_GUILESS_MAIN(ModifierTest)
#include "modifiertest.moc"
