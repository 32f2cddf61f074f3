/*
 * Checks the rules by which a GroupModifier limits, prices and offers its options. OptionMenu
 * builds the products and group maps from short Limits and Options descriptions, and the tests
 * then change amounts, sizes or stock and read the group's answers. Rows from the _data slots
 * cover single decisions, while the plain tests follow one group through a sequence of changes,
 * where each step relies on the state left by the one before. An option's position in the list
 * also serves as its product id, so "1" is the second option.
 */
#include "optionmenu.h"

#include <QtTest>

using Amounts = QList<int>;
// Lets the alias be used as the type of a test data column.
Q_DECLARE_METATYPE(Amounts)

class GroupModifierTest : public QObject
{
    Q_OBJECT

private slots:
    void refusesBadMap_data();
    void refusesBadMap();
    void decidesAboutRequests_data();
    void decidesAboutRequests();
    void sharesFreeUnits_data();
    void sharesFreeUnits();
    void sharesFreeUnitsAnew();
    void findsMinimumPrice_data();
    void findsMinimumPrice();
    void knowsWhetherItCanBeSatisfied_data();
    void knowsWhetherItCanBeSatisfied();
    void followsTheStopList();
    void judgesEachSize();
    void followsTheSizeOfTheDish();
    void leavesOutForbiddenOptions();
    void returnsDefaultOnlyWhereThereIsRoom();
    void holdsAbsurdAmountsWithinLimits();
};

// Amounts are floating-point in Modifier and are cut to int here, so that a row can state them as
// a plain list in option order.
static Amounts amounts(const GroupModifier &group)
{
    Amounts result;
    for (const Modifier *option : *group.modifiers())
        result.append(int(option->amount()));
    return result;
}

// Reads how many units of each option are free at the moment, which depends on the whole group's
// budget and not only on the option's own allowance.
static Amounts freeAmounts(const GroupModifier &group)
{
    Amounts result;
    for (const Modifier *option : *group.modifiers())
        result.append(option->actualFreeOfChargeAmount());
    return result;
}

void GroupModifierTest::refusesBadMap_data()
{
    QTest::addColumn<QString>("key");
    QTest::addColumn<QVariant>("value");
    QTest::addColumn<QList<QByteArray>>("messages");

    const auto row = [](const char *key, const QVariant &value, const QList<QByteArray> &messages) {
        // The value is part of the row name because some keys are tried with several values; an
        // invalid QVariant has no text and appears as "nothing".
        QTest::addRow("%s as %s", key, value.isValid() ? qPrintable(value.toString()) : "nothing")
            << QString(key) << value << messages;
    };
    row("groupId", "", {"Bad value for GroupModifier's GroupId"});
    row("freeOfChargeAmount", {}, {"Bad value for GroupModifier's FreeOfChargeAmount (group)"});
    row("maximumAmount", 2.5, {"Bad value for GroupModifier's MaximumAmount (group)"});
    row("minimumAmount", "1", {"Bad value for GroupModifier's MinimumAmount (group)"});
    row("name", "", {"Bad value for GroupModifier's name (group)"});
    // One bad index is reported twice, first with the group's id and then with the rejected value,
    // so both messages have to be announced.
    row("menuIndex", "7",
        {"Bad value for GroupModifier's menuIndex (group)", "Bad value for GroupModifier's menuIndex (7)"});
    // A value of the wrong type is "Bad", while a string that matches no known type is
    // "Undefined"; addingType and visualType both keep the two apart.
    row("addingType", 0, {"Bad value for GroupModifier's addingType (group)"});
    row("addingType", "add", {"Undefined value for GroupModifier's addingType (group)"});
    row("visualType", {}, {"Bad value for GroupModifier's visualType (group)"});
    row("visualType", "", {"Undefined value for GroupModifier's visualType (group)"});
    row("items", {}, {"Bad value for GroupModifier's Items (group)"});
    row("items", QVariantList{1}, {"Bad value for GroupModifier's Items element (group)"});
    // The option's own error comes with one from the group, which gives up entirely instead of
    // skipping the bad option.
    row("items", QVariantList{QVariantMap()},
        {"Bad value for Modifier's ProductId", "Could not create Modifier for groupModifier (group), halting"});
}

void GroupModifierTest::refusesBadMap()
{
    QFETCH(QString, key);
    QFETCH(QVariant, value);
    QFETCH(QList<QByteArray>, messages);

    OptionMenu menu;
    QVariantMap map = menu.addGroup({}, {{}});
    // Replaces one value in a valid map, so nothing else can be the cause of the refusal.
    map.insert(key, value);
    for (const QByteArray &message : messages)
        QTest::ignoreMessage(QtCriticalMsg, message);
    const GroupModifier group(map, menu.getter(), nullptr, nullptr);
    QVERIFY(!group.isValid());
    // A refused group must not keep options that were read before the error.
    QVERIFY(group.modifiers()->isEmpty());
}

// Each row taps the option at index 1 once and lists the amounts of all options afterwards.
void GroupModifierTest::decidesAboutRequests_data()
{
    QTest::addColumn<Limits>("limits");
    QTest::addColumn<Options>("options");
    QTest::addColumn<int>("tapped");
    QTest::addColumn<Amounts>("expected");

    QTest::newRow("room") << Limits{.maximum = 3} << Options{{.initial = 2}, {}} << 1 << Amounts{2, 1};
    // 2 + 1 already reaches the maximum of 3, so the tap changes nothing; the tapped option does
    // not fall back to 0, as it is not at a maximum of its own.
    QTest::newRow("full") << Limits{.maximum = 3} << Options{{.initial = 2}, {.initial = 1}} << 1 << Amounts{2, 1};
    // The option is at its own maximum of 1, so the tap wraps it round to 0 although the group
    // still has room.
    QTest::newRow("option full, none again")
        << Limits{.maximum = 3} << Options{{}, {.maximum = 1, .initial = 1}} << 1 << Amounts{0, 0};
    // With a group maximum of 1 a tap moves the choice: the first option gives up its unit to the
    // tapped one.
    QTest::newRow("one of many") << Limits{.maximum = 1} << Options{{.initial = 1}, {}} << 1 << Amounts{0, 1};
    // The first option's minimum of 1 forbids taking its unit away, so the tap is refused.
    QTest::newRow("one of many, required")
        << Limits{.maximum = 1} << Options{{.minimum = 1, .initial = 1}, {}} << 1 << Amounts{1, 0};
    // The group starts with 1 + 2 = 3 units against a maximum of 1. The tapped option is at its
    // own maximum of 2 and drops to 0, which brings the group back within its limit.
    QTest::newRow("overfilled") << Limits{.maximum = 1} << Options{{.initial = 1}, {.maximum = 2, .initial = 2}} << 1
                                << Amounts{1, 0};
    // Tapping the option already chosen in a one-of-many group keeps it chosen rather than
    // clearing it.
    QTest::newRow("one of many, again") << Limits{.maximum = 1} << Options{{}, {.initial = 1}} << 1 << Amounts{0, 1};
}

void GroupModifierTest::decidesAboutRequests()
{
    QFETCH(Limits, limits);
    QFETCH(Options, options);
    QFETCH(int, tapped);
    QFETCH(Amounts, expected);

    OptionMenu menu;
    const auto group = menu.group(limits, options);
    group->modifiers()->get(tapped)->increaseAmountLooped();
    QCOMPARE(amounts(*group), expected);
}

void GroupModifierTest::sharesFreeUnits_data()
{
    QTest::addColumn<int>("budget");
    QTest::addColumn<Options>("options");
    QTest::addColumn<Amounts>("expected");
    QTest::addColumn<double>("sum");

    // Without free units both options together cost 2 * 50 + 100 = 200, the figure from which the
    // sums below fall.
    const Option cheap{.price = 50, .initial = 2, .free = 2};
    const Option dear{.price = 100, .initial = 1, .free = 1};
    QTest::newRow("none") << 0 << Options{cheap, dear} << Amounts{0, 0} << 200.0;
    // The free unit goes to the dearest option, leaving 2 * 50 to pay.
    QTest::newRow("dearest first") << 1 << Options{cheap, dear} << Amounts{0, 1} << 100.0;
    QTest::newRow("rest to the next") << 2 << Options{cheap, dear} << Amounts{1, 1} << 50.0;
    // Free units beyond the three taken are left unused, so the sum stops at 0 and does not turn
    // negative.
    QTest::newRow("more than was taken") << 9 << Options{cheap, dear} << Amounts{2, 1} << 0.0;
    // An option without a free allowance gets nothing from the budget however dear it is, so both
    // units go to the cheaper one.
    QTest::newRow("no allowance of its own")
        << 2 << Options{cheap, {.price = 100, .initial = 1}} << Amounts{2, 0} << 100.0;
    // With equal prices the earlier option is served first and takes both units, not one each.
    QTest::newRow("same price, menu order") << 2 << Options{cheap, cheap} << Amounts{2, 0} << 100.0;
}

void GroupModifierTest::sharesFreeUnits()
{
    QFETCH(int, budget);
    QFETCH(Options, options);

    OptionMenu menu;
    const auto group = menu.group({.free = budget}, options);
    QTEST(freeAmounts(*group), "expected");
    QTEST(group->localSum(), "sum");
}

// The budget is dealt out again after each change of amount, including changes made by restoring
// or synchronizing.
void GroupModifierTest::sharesFreeUnitsAnew()
{
    OptionMenu menu;
    const auto group = menu.group({.free = 1}, {{.price = 50, .initial = 1, .free = 1}, {.price = 100, .free = 1}});
    Modifier &cheap = *group->modifiers()->get(0);
    Modifier &dear = *group->modifiers()->get(1);
    QCOMPARE(group->localSum(), 0.0);

    group->saveState();
    // Dear takes the only free unit as soon as it is chosen, so cheap, free until now, costs 50.
    dear.increaseAmount();
    QCOMPARE(group->localSum(), 50.0);
    // Restoring brings back the amounts, and the free unit returns to cheap along with them.
    group->restoreState();
    QCOMPARE(freeAmounts(*group), (Amounts{1, 0}));

    dear.synchronize({{"amount", 1}, {"sum", 0}}, false);
    QCOMPARE(freeAmounts(*group), (Amounts{0, 1}));
    // A sum of 0 for one unit is what the free unit already explains, so it must not be taken for
    // a price set from outside.
    QVERIFY(!dear.externalPrice());

    cheap.setAmount(0);
    // Options with amount 0 are left out of the output, so only the second option, product "1",
    // produces a line.
    const QVariantMap line{
        {"groupId", "group"}, {"productId", "1"}, {"amount", 1.0}, {"sum", 0.0}, {"behaviorFlags", QVariantList()}};
    QCOMPARE(group->serialize(), QVariantList{line});
}

// The price expected is the lowest sum that meets the group's minimum and each option's own
// minimum, with free units given to the dearest options that allow them.
void GroupModifierTest::findsMinimumPrice_data()
{
    QTest::addColumn<Limits>("limits");
    QTest::addColumn<Options>("options");
    QTest::addColumn<double>("price");
    QTest::addColumn<bool>("reachable");

    const Option cheap{.price = 50, .maximum = 2, .free = 1};
    const Option dear{.price = 100, .maximum = 2, .free = 1};
    const auto row = [](const char *name, const Limits &limits, const Options &options, double price,
                        bool reachable = true) { QTest::newRow(name) << limits << options << price << reachable; };
    row("nothing required", {}, {cheap, dear}, 0);
    row("dearest free, cheapest paid", {.minimum = 2, .free = 1}, {cheap, dear}, 50);
    row("all free", {.minimum = 2, .free = 2}, {cheap, dear}, 0);
    // Only two units of the cheap option can be had, so the third is a dear one: 2 * 50 + 100 =
    // 200.
    row("cheapest runs out", {.minimum = 3}, {cheap, dear}, 200);
    // The option allows one free unit but the group's budget is 0, so both required units are
    // paid.
    row("required by the option", {}, {{.price = 50}, {.price = 100, .minimum = 2, .free = 1}}, 200);
    row("required and partly free", {.free = 1}, {{.price = 50}, {.price = 100, .minimum = 2, .free = 1}}, 100);
    // Two units at 100 are required, one of them free. Two more are needed to reach 4: the second
    // free unit goes to the option at 20, and the last is paid at 10, giving 110.
    row("required, free and paid", {.minimum = 4, .free = 2},
        {{.price = 10}, {.price = 20, .free = 1}, {.price = 100, .minimum = 2, .free = 1}}, 110);
    row("more free than can be taken", {.minimum = 2, .free = 2}, {cheap, {.price = 100, .maximum = 1, .free = 2}}, 0);
    // The dear option allows two free units but can be taken only once, and the other allows none,
    // so the second unit costs 50.
    row("free units of one option only", {.minimum = 2, .free = 2},
        {{.price = 50}, {.price = 100, .maximum = 1, .free = 2}}, 50);
    row("hidden and priced", {.minimum = 1}, {{.price = 10, .hidden = true}, {.price = 50}}, 50);
    // A hidden option counts when it is free and already chosen by default. The next row drops the
    // default, and the guest has to pay for the visible option.
    row("hidden and free", {.minimum = 1}, {{.initial = 1, .hidden = true}, {.price = 50}}, 0);
    row("hidden, so not to be chosen", {.minimum = 1}, {{.hidden = true}, {.price = 50}}, 50);
    row("out of stock", {.minimum = 1}, {{.price = 10, .available = false}, {.price = 50}}, 50);
    // No option can be counted, so the minimum of 1 is out of reach; the result is 0 and the error
    // is logged.
    row("nothing to be had", {.minimum = 1}, {{.price = 10, .available = false}, {.price = 50, .hidden = true}}, 0,
        false);
}

void GroupModifierTest::findsMinimumPrice()
{
    QFETCH(Limits, limits);
    QFETCH(Options, options);
    QFETCH(bool, reachable);

    OptionMenu menu;
    const auto group = menu.group(limits, options);
    // Only the unreachable row may announce the message, since QtTest would fail the others for a
    // message that never came.
    if (!reachable)
        QTest::ignoreMessage(QtCriticalMsg,
                             "WTF we shouldn't get here. All mods are processed but minimum amount was not reached");
    QTEST(group->calculateMinPrice(), "price");
}

void GroupModifierTest::knowsWhetherItCanBeSatisfied_data()
{
    QTest::addColumn<Limits>("limits");
    QTest::addColumn<Options>("options");
    QTest::addColumn<bool>("hidden");
    QTest::addColumn<bool>("enabled");

    // A hidden option that is required, preselected and free meets the group's minimum without the
    // guest doing anything.
    const Option packaging{.minimum = 1, .maximum = 1, .initial = 1, .hidden = true};
    const int unlimited = std::numeric_limits<int>::max();
    QTest::newRow("offered") << Limits{.minimum = 1} << Options{{.maximum = 1}} << false << true;
    QTest::newRow("too little") << Limits{.minimum = 2} << Options{{.maximum = 1}} << true << false;
    // Two maxima of 2147483647 add up to more than an int can hold; the group must still count as
    // able to supply 2 units.
    QTest::newRow("unlimited") << Limits{.minimum = 2} << Options{{.maximum = unlimited}, {.maximum = unlimited}}
                               << false << true;
    QTest::newRow("packaging") << Limits{.minimum = 1} << Options{packaging} << false << true;
    // Hidden and enabled are separate answers: with nothing to show the group is hidden, yet it
    // does not count as disabled.
    QTest::newRow("hidden options only") << Limits{.minimum = 1} << Options{{.hidden = true}} << true << true;
    QTest::newRow("optional out of stock") << Limits{} << Options{{.available = false}, {}} << false << true;
    // One unavailable option blocks the group only if that option itself is required, as the row
    // above shows with an optional one.
    QTest::newRow("required out of stock")
        << Limits{} << Options{{.minimum = 1, .available = false}, {}} << true << false;
    // Differs from the packaging row by its price: a charge that is required but cannot be seen
    // makes the group unavailable.
    QTest::newRow("required, hidden and priced")
        << Limits{} << Options{{.price = 10, .minimum = 1, .initial = 1, .hidden = true}, {}} << true << false;
    QTest::newRow("hidden and priced by default")
        << Limits{.minimum = 1} << Options{{}, {.price = 10, .initial = 1, .hidden = true}} << true << true;
}

void GroupModifierTest::knowsWhetherItCanBeSatisfied()
{
    QFETCH(Limits, limits);
    QFETCH(Options, options);

    OptionMenu menu;
    const auto group = menu.group(limits, options);
    QTEST(group->hidden(), "hidden");
    QTEST(group->isEnabled(), "enabled");

    // The same rules decide for each size of a dish.
    const ProductScale cups(OptionMenu::scale("cups", {OptionMenu::size("S", 0)}), nullptr);
    // Gives the group a scale of its own to judge by, so the expectations are tested once without
    // sizes and once with a single size.
    ProductScale dishScale(cups, nullptr, false);
    const GroupModifier sized(menu.addGroup(limits, options), menu.getter(), &dishScale, nullptr);
    QTEST(sized.hidden(), "hidden");
    QTEST(sized.isEnabled(), "enabled");
}

void GroupModifierTest::followsTheStopList()
{
    OptionMenu menu;
    const auto menuGroup = menu.group({.minimum = 1}, {{.price = 50, .maximum = 1}, {.price = 10, .maximum = 1}});
    // The checks run on a copy, which shows that copies also follow the stock of the menu's
    // products.
    const GroupModifier group(*menuGroup, nullptr, {}, nullptr);
    QSignalSpy enabledChanged(&group, &GroupModifier::isEnabledChanged);
    QSignalSpy minPriceChanged(&group, &GroupModifier::minPriceChanged);

    // Takes away the option at 10. The one at 50 still meets the minimum, so the group stays
    // enabled and only its price rises.
    menu.product(1).changeEnabled(false);
    QVERIFY(group.isEnabled());
    QCOMPARE(minPriceChanged.count(), 1);
    QCOMPARE(group.calculateMinPrice(), 50.0);
    menu.product(0).changeEnabled(false);
    QVERIFY(!group.isEnabled());
    // Two signals have arrived although the value changed once, so a receiver should read
    // isEnabled() again and not treat the signal as a toggle.
    QCOMPARE(enabledChanged.count(), 2);
    menu.product(1).changeEnabled(true);
    QVERIFY(group.isEnabled());
}

// Prices for S and L on the "cups" scale; only the large size can be made hidden or unavailable.
static QVariantMap sizes(double small, double large, bool largeHidden = false, bool largeAvailable = true)
{
    return OptionMenu::scale("cups",
                             {OptionMenu::size("S", small), OptionMenu::size("L", large, largeHidden, largeAvailable)});
}

void GroupModifierTest::judgesEachSize()
{
    OptionMenu menu;
    ProductScale dishScale(sizes(100, 200), nullptr);
    dishScale.selectSize("S");
    // The first option is unavailable in L from the start, so the second is the only one that can
    // meet the minimum there.
    const auto group
        = menu.group({.minimum = 1}, {{.scale = sizes(10, 20, false, false)}, {.scale = sizes(50, 70)}}, &dishScale);
    ProductSize *large = dishScale.productSizes()->get("L");
    QCOMPARE(group->calculateMinPrice(), 10.0);
    QCOMPARE(group->calculateMinPriceForSize(dishScale.productSizes()->get("S")), 10.0);

    // Now no option is left in L. The dish is set to S, so the group stays enabled, and only
    // sizeHidden() reports the loss.
    menu.product(1).scale()->productSizes()->get("L")->update_isEnabled(false);
    QVERIFY(group->isEnabled());
    QVERIFY(group->sizeHidden("L"));
    QVERIFY(!group->sizeHidden("S"));

    // A copy takes the dish's scale, and still knows in which sizes it cannot be had.
    GroupModifier copy(*group, &dishScale, {}, nullptr);
    // The group cannot be had in L, but this must not hide that size of the dish itself.
    QVERIFY(!large->hidden());
    QVERIFY(copy.isEnabled());
    // Selecting the size on the shared scale is enough to turn the copy disabled and hidden.
    copy.scale()->selectSize("L");
    QVERIFY(!copy.isEnabled());
    QVERIFY(copy.hidden());
}

void GroupModifierTest::followsTheSizeOfTheDish()
{
    OptionMenu menu;
    ProductScale dishScale(sizes(100, 200), nullptr);
    QVariantMap otherScale = sizes(1, 2);
    // A different id means that this scale does not match the dish's, so the third option cannot
    // follow the selected size.
    otherScale["id"] = "plates";
    otherScale["defaultSize"] = "S";
    const auto group = menu.group({.free = 1},
                                  {{.initial = 1, .free = 1, .scale = sizes(30, 40)},
                                   {.initial = 1, .free = 1, .scale = sizes(50, 20)},
                                   {.initial = 1, .scale = otherScale}},
                                  &dishScale);
    group->scale()->selectSize("S");
    QCOMPARE(group->modifiers()->get(0)->price(), 30.0);
    // In S the second option is dearest at 50 and gets the free unit, leaving 30 + 1 = 31 to pay.
    QCOMPARE(freeAmounts(*group), (Amounts{0, 1, 0}));
    QCOMPARE(group->localSum(), 31.0);

    group->scale()->selectSize("L");
    // In L the first option is dearest at 40, so the free unit moves there and 20 + 1 = 21
    // remains. The third option still costs 1, the price of its default size.
    QCOMPARE(freeAmounts(*group), (Amounts{1, 0, 0}));
    QCOMPARE(group->localSum(), 21.0);
    // An option on a foreign scale keeps a single size, so there is nothing left to choose in it.
    QCOMPARE(group->modifiers()->get(2)->scale()->productSizes()->count(), 1);
}

void GroupModifierTest::leavesOutForbiddenOptions()
{
    OptionMenu menu;
    const Option packaging{.minimum = 1, .maximum = 1, .initial = 1, .hidden = true};
    const auto menuGroup = menu.group(
        {.free = 1}, {packaging, {.price = 100, .initial = 1, .free = 1}, {.price = 50, .initial = 1, .free = 1}});

    // Copies the group without product "1", the option at 100.
    const GroupModifier group(*menuGroup, nullptr, {"1"}, nullptr);
    QCOMPARE(amounts(group), (Amounts{1, 1}));
    // The free unit passes to the option at 50, since the dearer one is no longer there to claim
    // it.
    QCOMPARE(freeAmounts(group), (Amounts{0, 1}));
    QVERIFY(group.isValid());
    QVERIFY(group.isEnabled());

    // Index 1 in the copy is the third option of the menu's group. Raising it must leave the
    // amounts in the original untouched.
    group.modifiers()->get(1)->increaseAmount();
    QCOMPARE(amounts(*menuGroup), (Amounts{1, 1, 1}));
}

void GroupModifierTest::returnsDefaultOnlyWhereThereIsRoom()
{
    OptionMenu menu;
    const auto group = menu.group({.minimum = 1, .maximum = 1}, {{.initial = 1, .available = false}, {}});
    // Fills the group's only place while the default option is out of stock.
    group->modifiers()->getLast()->increaseAmount();
    // The default comes back into stock but must not be chosen again, as that would exceed the
    // maximum of 1 or displace the guest's choice.
    menu.product(0).changeEnabled(true);
    QCOMPARE(group->modifiers()->getLast()->amount(), 1.0);
    QCOMPARE(group->currentAmount(), 1);
}

void GroupModifierTest::holdsAbsurdAmountsWithinLimits()
{
    OptionMenu menu;
    // The negative free allowance must count as none: the group's budget is huge, yet the one
    // required unit still costs 10.
    const Option absurd{.price = 10, .minimum = INT_MIN, .maximum = INT_MAX, .free = INT_MIN};
    const auto group = menu.group({.minimum = 1, .maximum = INT_MAX, .free = INT_MAX}, {absurd, absurd});
    QCOMPARE(group->calculateMinPrice(), 10.0);
    // The first value is the smallest 32-bit int; the second is 2^32, which would become 0 if cut
    // to 32 bits and make the group look insufficient. Both options get the same amount, so their
    // total is strained as well.
    for (qlonglong amount : {-2147483648LL, 4294967296LL}) {
        for (Modifier *option : *group->modifiers())
            option->synchronize({{"amount", amount}}, true);
        QCOMPARE(group->isSufficient(), amount > 0);
        QVERIFY(group->localSum() >= 0);
    }
}

QTEST_GUILESS_MAIN(GroupModifierTest)
#include "groupmodifiertest.moc"
