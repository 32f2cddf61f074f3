/*
 * Builds a large menu as compact JSON, loads it into a TestMenu and times both that and repeated
 * work on a single dish. The helper functions nest as the menu does: sizes in scales, scales in
 * products, options in groups, groups in dishes. Ids are derived from running numbers, so that
 * references between the parts match without any lookup. main() prints the shortest times and
 * their ratios, and the program aborts if the menu cannot be read or a change goes unnoticed.
 */
#include "testmenu.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <algorithm>
#include <cstdio>
#include <limits>

// Prints how long a large menu takes to load, measured against what Qt alone needs to turn the same text into variant
// maps, and whether the work on one dish grows with the menu.

static constexpr int optionProducts = 200;

// Pads the number with zeros to twelve digits: id("dish", 7) gives
// dish-0000-4000-8000-000000000007. Equal arguments give equal ids, which is how dishes, products
// and goods refer to one another.
static QString id(const char *kind, int number)
{
    return QStringLiteral("%1-0000-4000-8000-%2").arg(QLatin1String(kind)).arg(number, 12, 10, QLatin1Char('0'));
}

// Three sizes for 100, 110 and 120. Size ids take number * 3 + i, so that no two scales share one:
// scale 3 owns sizes 9, 10 and 11, and 9 is its default.
static QJsonValue scale(int number)
{
    QJsonArray sizes;
    for (int i = 0; i < 3; ++i) {
        sizes.append(QJsonObject{{"id", id("size", number * 3 + i)},
                                 {"name", QStringLiteral("Size %1").arg(i)},
                                 {"price", 100 + 10 * i},
                                 {"menuIndex", i},
                                 {"hideInProduct", false},
                                 {"allowedForSale", true},
                                 {"media", QJsonObject()}});
    }
    return QJsonObject{
        {"id", id("scale", number)}, {"name", "Sizes"}, {"defaultSize", id("size", number * 3)}, {"sizes", sizes}};
}

static QJsonObject product(const QString &id, const QString &name, const QJsonValue &scale)
{
    return {{"id", id},
            {"name", name},
            {"description", "Fresh from the kitchen, with all that belongs to it"},
            {"allowedForSale", true},
            {"media", QJsonObject{{"defaultImage", "picture-" + id}}},
            {"foodValueFat", 10.5},
            {"foodValueProtein", 12.5},
            {"foodValueCarbohydrate", 30},
            {"foodValueCaloricity", 260},
            {"number", "00042"},
            {"barcodes", QJsonArray()},
            {"price", 150},
            {"taxPercent", 10},
            {"measuringUnitName", "pcs"},
            {"ageRestricted", false},
            {"marked", "None"},
            {"tags", QJsonArray{QJsonObject{{"id", "tag"}, {"order", 0}}}},
            {"scale", scale},
            {"nameTranslations", QJsonObject{{"en", name}, {"ru", name}}}};
}

// Takes option products in a row and wraps round at optionProducts, so that no reference points
// past them: first 198 and count 4 give 198, 199, 0 and 1. Only the first option of a list has a
// default amount.
static QJsonArray options(int count, int first)
{
    QJsonArray list;
    for (int i = 0; i < count; ++i) {
        list.append(QJsonObject{{"productId", id("option", (first + i) % optionProducts)},
                                {"behaviorFlags", QJsonArray()},
                                {"freeOfChargeAmount", 0},
                                {"maximumAmount", 3},
                                {"minimumAmount", 0},
                                {"defaultAmount", i == 0 ? 1 : 0},
                                {"menuIndex", i},
                                {"isHidden", false},
                                {"tags", QJsonArray()}});
    }
    return list;
}

// Group ids run on over the dishes, two for each: dish 5 has groups 10 and 11. As the minimum
// equals the number, group 0 may stay empty while group 1 demands a choice.
static QJsonObject group(int number, int dish)
{
    return {{"groupId", id("group", dish * 2 + number)},
            {"freeOfChargeAmount", 1},
            {"maximumAmount", 3},
            {"minimumAmount", number},
            {"name", QStringLiteral("Group %1").arg(number)},
            {"menuIndex", number},
            {"addingType", "Add"},
            {"visualType", "Default"},
            {"items", options(4, dish * 7 + number * 4)}};
}

/// Every dish has two simple modifiers and two groups of four; every third one comes in three sizes.
static QByteArray menuText(int dishCount)
{
    QJsonArray products;
    // The number of option products is fixed, so that only the dishes grow with dishCount.
    for (int i = 0; i < optionProducts; ++i)
        products.append(product(id("option", i), QStringLiteral("Option %1").arg(i), QJsonValue()));
    QJsonArray dishes;
    QJsonArray goods;
    for (int i = 0; i < dishCount; ++i) {
        products.append(product(id("dish", i), QStringLiteral("Dish %1").arg(i), i % 3 ? QJsonValue() : scale(i)));
        dishes.append(QJsonObject{{"id", id("dish", i)},
                                  {"modifiersDisplayType", "All"},
                                  {"behaviorFlags", QJsonArray()},
                                  {"simpleModifiers", options(2, i * 3)},
                                  {"groupModifiers", QJsonArray{group(0, i), group(1, i)}},
                                  {"tags", QJsonArray()},
                                  {"relatedGoods", QJsonArray()},
                                  {"comboSpecification", QJsonArray()}});
        goods.append(QJsonObject{{"id", id("dish", i)}, {"order", i}});
    }
    const QJsonObject tag{{"id", "tag"}, {"type", "Tag"}, {"displayType", "Text"}, {"name", "New"}};
    const QJsonObject category{{"id", "all"},
                               {"name", "Everything"},
                               {"menuIndex", 0},
                               {"hasSpotlightedDish", false},
                               {"media", QJsonObject()},
                               {"childGroups", QJsonArray()},
                               {"childGoods", goods}};
    return QJsonDocument(QJsonObject{{"tagsList", QJsonArray{tag}},
                                     {"products", products},
                                     {"dishes", dishes},
                                     {"dishPackages", QJsonArray()},
                                     {"groups", QJsonArray{category}}})
        .toJson(QJsonDocument::Compact);
}

template <class Work> static double milliseconds(Work work)
{
    QElapsedTimer timer;
    timer.start();
    work();
    return timer.nsecsElapsed() / 1e6;
}

// This alone is the baseline. read() goes through it as well, so the difference between the two
// timings is what the menu itself costs.
static QVariantMap toMap(const QByteArray &text)
{
    return QJsonDocument::fromJson(text).toVariant().toMap();
}

static void read(TestMenu &menu, const QByteArray &text)
{
    if (!menu.read(toMap(text)))
        qFatal("The menu could not be read");
}

/// The stop list takes a dish off and on again, and a guest orders it, while a screen shows the menu.
static double touchOneDish(int dishCount)
{
    TestMenu menu;
    read(menu, menuText(dishCount));
    // The dish in the middle, 150 of 300 or 1500 of 3000. Both numbers divide by 3, so both dishes
    // come in sizes and the two timings compare like with like.
    const QString uuid = id("dish", dishCount / 2);
    int changes = 0;
    // Plays the part of the screen: with no listener, the cost of announcing a change would be
    // missing from the result. The count proves that the changes got through.
    QObject::connect(menu.categories.getFirst()->goods(), &ObjectListModelBase::dataChanged, qApp, [&] { ++changes; });

    double shortest = std::numeric_limits<double>::max();
    for (int i = 0; i < 500; ++i) {
        shortest = std::min(shortest, milliseconds([&] {
                                menu.products.value(uuid)->changeEnabled(false);
                                menu.products.value(uuid)->changeEnabled(true);
                                // The copy has no parent, so the pointer deletes it at the end of
                                // the round, and that is timed too.
                                const std::unique_ptr<Good> copy(menu.dish(uuid)->copy(nullptr));
                                copy->setAmount(1);
                                copy->serialize();
                            }));
    }
    if (changes == 0)
        qFatal("The screen noticed nothing");
    return shortest;
}

int main(int argc, char *argv[])
{
    QCoreApplication application(argc, argv);

    // The shortest of several runs counts: what disturbs a run only ever makes it longer.
    const QByteArray text = menuText(3000);
    double parsing = std::numeric_limits<double>::max();
    double loading = parsing;
    for (int i = 0; i < 10; ++i) {
        parsing = std::min(parsing, milliseconds([&] { toMap(text); }));
        // A new menu for each run, so that none is read into a filled one. Building and destroying
        // it stay outside the timed call.
        TestMenu menu;
        loading = std::min(loading, milliseconds([&] { read(menu, text); }));
    }
    std::printf("3000 dishes, %.1f MB: Qt reads the text in %.0f ms, text and menu take %.0f ms, ratio %.2f\n",
                text.size() / 1e6, parsing, loading, loading / parsing);

    // A ratio near 1 means that the work on one dish does not depend on the size of the menu; near
    // 10, it would grow in step with it.
    const double small = touchOneDish(300);
    const double large = touchOneDish(3000);
    std::printf("Touching one dish: %.3f ms among 300 dishes, %.3f ms among 3000, ratio %.2f\n", small, large,
                large / small);
    return 0;
}
