#include "data.h"

#include "menufile.h"

#include <QTemporaryDir>

#include <cstdio>

// Prints how long a menu takes to load through the store, and what a letter in the search field and a change of the
// basket cost, each also for a menu ten times smaller: only the load may grow with the menu.

static constexpr int soups = 10;

static QJsonObject find(const QJsonArray &list, const char *id)
{
    for (const QJsonValue &element : list) {
        if (element["id"] == QLatin1String(id))
            return element.toObject();
    }
    return {};
}

/// A menu of burgers with all their options, which all recommend the same goods. Ten of them are called soups, whatever
/// the size of the menu.
static QByteArray menuText(int dishCount)
{
    QJsonObject menu = menuFile();
    QJsonArray products = menu["products"].toArray();
    QJsonArray dishes = menu["dishes"].toArray();
    QJsonObject product = find(products, "burger");
    QJsonObject dish = find(dishes, "burger");
    product["barcodes"] = QJsonArray();
    dish["relatedGoods"] = QJsonArray{QJsonObject{
        {"order", 0}, {"basketRelated", true}, {"name", ""}, {"goods", QJsonArray{"tea", "wine", "fries"}}}};
    QJsonArray goods;
    for (int i = 0; i < dishCount; ++i) {
        const QString id = QStringLiteral("dish-%1").arg(i);
        product["id"] = id;
        product["name"] = QStringLiteral("%1 %2").arg(i % (dishCount / soups) ? "Burger" : "Soup").arg(i);
        dish["id"] = id;
        products.append(product);
        dishes.append(dish);
        goods.append(QJsonObject{{"id", id}, {"order", i}});
    }
    menu["products"] = products;
    menu["dishes"] = dishes;
    return QJsonDocument(changed(menu, "groups", "food", "childGoods", goods)).toJson(QJsonDocument::Compact);
}

/// The shortest of several runs, in milliseconds: what disturbs a run only ever makes it longer.
template <class Work> static double shortest(int runs, Work work)
{
    qint64 nanoseconds = std::numeric_limits<qint64>::max();
    for (int i = 0; i < runs; ++i) {
        QElapsedTimer timer;
        timer.start();
        work();
        nanoseconds = std::min(nanoseconds, timer.nsecsElapsed());
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return nanoseconds / 1e6;
}

struct Times {
    double parse;
    double load;
    double search;
    double basketChange;
};

static Times measure(int dishCount)
{
    const QByteArray text = menuText(dishCount);
    Times times;
    times.parse = shortest(5, [&] { QJsonDocument::fromJson(text).object().toVariantMap(); });

    Data data;
    data.setUniversalGroup(true);
    int round = 0;
    times.load = shortest(5, [&] {
        QJsonObject menu = QJsonDocument::fromJson(text).object();
        menu["round"] = ++round; // or it would be the same menu again
        data.fromIikoJson(menu);
    });
    if (!data.isMenuReady())
        qFatal("The menu could not be read");

    // As a screen does, which also hears of every change.
    QObject::connect(data.mainMenu(), &ObjectListModelBase::dataChanged, qApp, [] {});
    times.search = shortest(200, [&] {
        for (const char *typed : {"sou", "soup"})
            data.searchByName(typed);
    });
    if (data.searchResults()->count() != soups)
        qFatal("The soups were not found");
    data.clearSearchResults();

    for (int i = 0; i < 10; ++i)
        data.addGoodToBasket(QStringLiteral("dish-%1").arg(i));
    Basket *basket = data.basket();
    times.basketChange = shortest(200, [&] {
        basket->getFirst()->setAmount(basket->getFirst()->amount() + 1);
        data.addGoodToBasket("dish-7");
        emit basket->getLast()->removeMe(basket->getLast());
        data.packOrderItemsForIiko();
    });
    return times;
}

int main(int argc, char *argv[])
{
    QCoreApplication application(argc, argv);
    QLoggingCategory::setFilterRules("*.info=false");
    const QTemporaryDir folder;
    Data::backupPath = folder.filePath("backupMenu.json");

    const Times small = measure(300);
    const Times large = measure(3000);
    std::printf("                     300 dishes  3000 dishes  ratio\n");
    const auto print = [](const char *what, double small, double large) {
        std::printf("%-20s %7.3f ms   %7.3f ms  %5.1f\n", what, small, large, large / small);
    };
    print("Qt parses the text", small.parse, large.parse);
    print("Load", small.load, large.load);
    print("Two letters' search", small.search, large.search);
    print("Basket change", small.basketChange, large.basketChange);
    return 0;
}
