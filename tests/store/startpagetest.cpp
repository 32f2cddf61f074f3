/*
 * Tests how a content file becomes the cells of the start page and what QML reads from them. Each
 * test gets a new Data over a temporary folder. load() writes the content there and then passes in
 * a menu, and cells() looks up the list that came of it. Messages that a test expects must be
 * announced before the load or the constructor that causes them, and QTest fails the test if one
 * never comes.
 */
#include "categorycontentgroup.h"
#include "categorycontentkinds.h"
#include "data.h"

#include "menufile.h"
#include "testmenu.h"

#include <QQmlContext>
#include <QQmlEngine>
#include <QQmlExpression>
#include <QTemporaryDir>

/// The promotional start page, from its file to what the screens read.
class StartPageTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup() { m_data.reset(); }

    void readsCell_data();
    void readsCell();
    void sortsCells();
    void givesScreensWhatTheyShow();
    void outlivesItsMenu();
    void staysWithoutList_data();
    void staysWithoutList();
    void findsCombo();
    void readsGroup_data();
    void readsGroup();

private:
    /// Loads the menu with this content file.
    void load(const QByteArray &content);
    ObjectListModel<CategoryContentItem> &cells() { return *m_data->contentManager()->categoryManager()->items(); }

    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<Data> m_data;
};

void StartPageTest::init()
{
    m_folder = std::make_unique<QTemporaryDir>();
    Data::backupPath = m_folder->filePath("backupMenu.json");
    Data::contentPath = m_folder->filePath("content.json");
    m_data = std::make_unique<Data>();
}

// A failed QVERIFY leaves only this helper, not the test that called it. The content must be on
// disk before the menu comes, because the page is filled during fromIikoJson().
void StartPageTest::load(const QByteArray &content)
{
    QFile file(Data::contentPath);
    QVERIFY(file.open(QIODevice::WriteOnly));
    file.write(content);
    file.close();
    m_data->fromIikoJson(menuFile());
    QVERIFY(m_data->isMenuReady());
}

// Each row changes a good banner that has the id c, the order 1 and the cellSize 4.
void StartPageTest::readsCell_data()
{
    QTest::addColumn<QByteArray>("change"); // of a good banner; null removes the key
    QTest::addColumn<QByteArray>("message"); // empty: none
    QTest::addColumn<bool>("shown");

    const QByteArray prefix = "Bad value for Category Content Item's ";
    QTest::newRow("banner") << QByteArray("{}") << QByteArray() << true;
    QTest::newRow("no slides") << QByteArray(R"({"sources": []})") << QByteArray() << true;
    // A whole number may be written as 2.0, but neither 2.5 nor the text "2" is taken for an
    // order.
    QTest::newRow("number with zero fraction") << QByteArray(R"({"order": 2.0})") << QByteArray() << true;
    QTest::newRow("fraction") << QByteArray(R"({"order": 2.5})") << prefix + "order (c)" << false;
    QTest::newRow("number as text") << QByteArray(R"({"order": "2"})") << prefix + "order (c)" << false;
    QTest::newRow("no size") << QByteArray(R"({"cellSize": null})") << prefix + "cellSize (c)" << false;
    QTest::newRow("height") << QByteArray(R"({"height": true})") << prefix + "height (c)" << false;
    QTest::newRow("no id") << QByteArray(R"({"id": ""})") << prefix + "ProductId" << false;
    QTest::newRow("slides") << QByteArray(R"({"sources": {}})") << prefix + "sources" << false;
    QTest::newRow("type in lower case") << QByteArray(R"({"type": "banner"})") << prefix + "type" << false;
    QTest::newRow("kind without cells") << QByteArray(R"({"type": "PackageList"})") << QByteArray() << false;
    QTest::newRow("dish") << QByteArray(R"({"type": "Dish", "target": "burger"})") << QByteArray() << true;
    // The banner has no target, so this row lacks one and is reported. In the next row "lunch" is
    // a combo and no dish, and the cell goes without a message.
    QTest::newRow("no dish") << QByteArray(R"({"type": "Dish"})") << prefix + "target" << false;
    QTest::newRow("combo as dish") << QByteArray(R"({"type": "Dish", "target": "lunch"})") << QByteArray() << false;
    QTest::newRow("empty strip") << QByteArray(R"({"type": "DishList", "dishes": []})") << QByteArray() << true;
    QTest::newRow("strip") << QByteArray(R"({"type": "DishList", "dishes": "tea"})") << prefix + "dishes" << false;
    QTest::newRow("categories") << QByteArray(R"({"type": "CategoryList"})") << prefix + "categories" << false;
}

void StartPageTest::readsCell()
{
    QFETCH(QByteArray, change);
    QFETCH(QByteArray, message);
    QFETCH(bool, shown);

    QJsonObject cell{{"type", "Banner"}, {"id", "c"}, {"order", 1}, {"cellSize", 4}, {"sources", QJsonArray()}};
    const QJsonObject changes = QJsonDocument::fromJson(change).object();
    for (auto value = changes.begin(); value != changes.end(); ++value)
        cell[value.key()] = value.value();
    if (!message.isEmpty())
        QTest::ignoreMessage(QtCriticalMsg, message);
    // The null entry after the cell must add nothing and must not spoil its neighbour: the count
    // is 1 for a good cell and 0 for a refused one.
    load(QJsonDocument(QJsonObject{{"items", QJsonArray{cell, QJsonValue()}}}).toJson());
    QCOMPARE(cells().count(), int(shown));
}

void StartPageTest::sortsCells()
{
    // b stands before a in the file and both have order 5, yet a comes first, so equal orders do
    // not keep the order of the file. The negative order of x puts it at the front.
    load(R"({"items": [
        {"type": "Banner", "id": "b", "order": 5, "cellSize": 1, "sources": []},
        {"type": "Banner", "id": "x", "order": -1, "cellSize": 1, "sources": [], "height": 300},
        {"type": "Banner", "id": "a", "order": 5, "cellSize": 1, "sources": []}]})");
    QCOMPARE(uuids(cells()), (QStringList{"x", "a", "b"}));
    QCOMPARE(cells().get(0)->height(), 300.0);
    QCOMPARE(cells().get(1)->height(), -1.0);
}

void StartPageTest::givesScreensWhatTheyShow()
{
    // The 7 among the sources keeps its place, which leaves a.png at index 1. Entries that name no
    // dish are dropped instead: "gone" is not in the menu and "lunch" is a combo, so two dishes
    // remain. The 5 among the categories goes too, and food moves from index 2 to 1.
    load(R"({"items": [
        {"type": "Banner", "id": "banner", "order": 1, "cellSize": 4,
         "sources": [7, {"source": "a.png", "action": "openDish", "data": "burger"}]},
        {"type": "DishList", "id": "dishes", "order": 2, "cellSize": 2, "dishes": ["tea", "gone", "lunch", "burger"]},
        {"type": "CategoryList", "id": "groups", "order": 3, "cellSize": 2, "categories": ["drinks", 5, "food"]}]})");

    qmlRegisterUncreatableType<CategoryContentItem>("kelvane.zet", 1, 0, "CategoryContentItem", {});
    QQmlEngine engine;
    engine.rootContext()->setContextProperty("storage", m_data.get());
    const auto evaluate = [&](const QString &expression) {
        return QQmlExpression(engine.rootContext(), nullptr,
                              "storage.contentManager.categoryManager.items" + expression)
            .evaluate();
    };
    QCOMPARE(evaluate(".get(0).sources.length"), QVariant(2));
    QCOMPARE(evaluate(".get(0).sources[1].source"), QVariant("a.png"));
    QCOMPARE(evaluate(".get(0).itemType"), QVariant(1));
    QCOMPARE(evaluate(".get(1).dishes.count"), QVariant(2));
    QCOMPARE(evaluate(".get(1).dishes.get(0).name"), QVariant("Tea"));
    QCOMPARE(evaluate(".get(2).groups.get(1).uuid"), QVariant("food"));

    // QML owns parentless objects that it gets from a method call, unless told otherwise, and its
    // garbage collector would delete them. The cells must still be there after a collection.
    engine.collectGarbage();
    // deleteLater() takes effect only in an event loop, which does not run here, so the deletions
    // are forced.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QCOMPARE(cells().count(), 3);
    QCOMPARE(evaluate(".get(1).dishes.count"), QVariant(2));
}

void StartPageTest::outlivesItsMenu()
{
    load(R"({"items": [
        {"type": "Dish", "id": "dish", "order": 1, "cellSize": 1, "target": "burger"},
        {"type": "DishList", "id": "dishes", "order": 2, "cellSize": 1, "dishes": ["burger", "tea"]}]})");
    // A QPointer turns null when its object dies. The casts below rely on the sorting: order 1
    // puts the dish at index 0, order 2 the strip at index 1.
    const QPointer<const CategoryContentItem> dish = cells().get(0);
    const QPointer<const CategoryContentItem> dishes = cells().get(1);
    QVERIFY(static_cast<const CategoryContentItemDish *>(dish.data())->dish());

    // The screens let go of a cell some time after it has left the page.
    m_data->fromIikoJson(changed(menuFile(), "products", "tea", "price", 5));
    // The new price of tea makes a different menu, so two new cells replace the old ones. Those
    // live on until the deferred deletion but have already let go of their dishes.
    QCOMPARE(cells().count(), 2);
    QVERIFY(dish && dishes);
    QVERIFY(!static_cast<const CategoryContentItemDish *>(dish.data())->dish());
    QVERIFY(static_cast<const CategoryContentItemDishList *>(dishes.data())->dishes()->isEmpty());
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QVERIFY(!dish && !dishes);

    m_data->contentManager()->loadData({{"items", QVariantList()}});
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QVERIFY(m_data->createGood("tea")); // the page never owned it
}

void StartPageTest::staysWithoutList_data()
{
    QTest::addColumn<QByteArray>("content");

    QTest::newRow("no list") << QByteArray("{}");
    QTest::newRow("object") << QByteArray(R"({"items": {}})");
    QTest::newRow("array on top") << QByteArray(R"([{"items": []}])");
    QTest::newRow("broken") << QByteArray(R"({"items": [)");
}

void StartPageTest::staysWithoutList()
{
    QFETCH(QByteArray, content);
    QTest::ignoreMessage(QtCriticalMsg, "Bad value for categories field");
    // load() also checks that the menu is ready, so a useless content file must not keep the menu
    // from loading.
    load(content);
    QVERIFY(cells().isEmpty());
}

void StartPageTest::findsCombo()
{
    // The page stays empty; the load only supplies the menu in which the target is looked up.
    // "lunch" yields the combo, while "burger" is a dish and makes the cell invalid.
    load(R"({"items": []})");
    QVariantMap cell{{"id", "c"}, {"order", 1LL}, {"cellSize", 1LL}, {"target", "lunch"}};
    QCOMPARE(CategoryContentItemPackage(cell, nullptr).package()->name(), QString("Lunch"));
    cell["target"] = "burger";
    QVERIFY(!CategoryContentItemPackage(cell, nullptr).isValid());
}

// A single bad element makes the whole group invalid, even beside a good banner, whereas the
// page's own list just leaves such an entry out.
void StartPageTest::readsGroup_data()
{
    QTest::addColumn<QByteArray>("items");
    QTest::addColumn<QByteArray>("message"); // empty: none

    const QByteArray banner = R"({"type": "Banner", "id": "b", "order": 1, "cellSize": 1, "sources": []})";
    QTest::newRow("cells") << "[" + banner + "]" << QByteArray();
    QTest::newRow("no list") << QByteArray("5") << QByteArray("Bad value for Category Content Group's items (g)");
    QTest::newRow("no object") << "[" + banner + ", 5]"
                               << QByteArray("Bad value for Category Content Group's items element (g)");
    QTest::newRow("kind without cells") << "[" + banner + R"(, {"type": "Package"}])"
                                        << QByteArray("Could not create Item for Category Content Group (g)");
}

void StartPageTest::readsGroup()
{
    QFETCH(QByteArray, items);
    QFETCH(QByteArray, message);
    if (!message.isEmpty())
        QTest::ignoreMessage(QtCriticalMsg, message);
    const CategoryContentGroup group(
        QJsonDocument::fromJson(R"({"id": "g", "order": 1, "type": "Card", "items": )" + items + "}")
            .object()
            .toVariantMap(),
        nullptr);
    QCOMPARE(group.isValid(), message.isEmpty());
    // The JSON has no key for this, so a valid group is active by default.
    QCOMPARE(group.active(), message.isEmpty());
}

QTEST_GUILESS_MAIN(StartPageTest)
#include "startpagetest.moc"
