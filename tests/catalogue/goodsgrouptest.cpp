/*
 * Checks how GoodsGroup and RelatedGood turn JSON maps into lists of goods, refuse malformed maps
 * and react when goods change or vanish. QtTest calls init() before each test and each data row,
 * so a test may disable or clear the shared m_goods without affecting the next one. Category tests
 * build their input with category(), parse it with menuJson() and pass the result on together with
 * the stored goods. A slot ending in _data fills the rows that its namesake then fetches one at a
 * time.
 */
#include "goodsgroup.h"
#include "goodstorage.h"
#include "menujson.h"
#include "plaingood.h"
#include "relatedgood.h"
#include "testmenu.h"

#include <QtTest>

/// The lists of goods that the menu puts together: categories and recommendations.
class GoodsGroupTest : public QObject
{
    Q_OBJECT

private slots:
    void init();

    void readsTree();
    void refusesBadMap_data();
    void refusesBadMap();
    void followsItsGoods();
    void holdsAllCategories();
    void recommendsGoods();
    void refusesBadRecommendation_data();
    void refusesBadRecommendation();

private:
    // Clearing this in mid-test is how the tests make goods vanish while a group or recommendation
    // still lists them.
    GoodStorage m_goods;
};

// Goods and groups are pasted in as raw JSON, so categories nest by passing the output of one
// call, in brackets, to another. The id doubles as the name and, with ".png" added, as the image:
// "early" is expected back as "early" and "early.png".
static QByteArray category(const QByteArray &id, int index, const QByteArray &goods, const QByteArray &groups = "[]")
{
    return R"({"id": ")" + id + R"(", "name": ")" + id + R"(", "menuIndex": )" + QByteArray::number(index)
        + R"(, "hasSpotlightedDish": false, "media": {"defaultImage": ")" + id + R"(.png"}, "childGoods": )" + goods
        + R"(, "childGroups": )" + groups + R"(, "nameTranslations": {"ru": "x"}})";
}

static const QByteArray onlyTea = R"([{"id": "tea", "order": 0}])";

void GoodsGroupTest::init()
{
    m_goods.clear();
    for (const char *uuid : {"tea", "cola", "beer", "gone"})
        m_goods.insert(uuid, new PlainGood(uuid, uuid));
    // Destroys the good without removing its key, so "gone" is a uuid with no object behind it,
    // unlike "juice", which was never inserted.
    delete m_goods.goods()["gone"];
}

void GoodsGroupTest::readsTree()
{
    // 4294967296 is 2^32 and would become 0 if cut to 32 bits, putting tea first instead of last.
    // Cola and beer share order 1 yet come out as beer, cola, so their place in the JSON does not
    // settle a tie.
    const QByteArray goods = R"([{"id": "tea", "order": 4294967296}, {"id": "cola", "order": 1},
                                 {"id": "gone", "order": 1}, {"id": "beer", "order": 1}])";
    const QByteArray unknownGood = R"([{"id": "juice", "order": 0}])";
    // "late" is listed first but has the higher index, so it must come out second. "empty" holds
    // nothing but another empty category and "broken" names an unknown good; both are dropped
    // while the parent stays valid.
    const QByteArray groups = '[' + category("late", 2, onlyTea) + ',' + category("early", 1, onlyTea) + ','
        + category("empty", 0, "[]", '[' + category("empty too", 0, "[]") + ']') + ','
        + category("broken", 0, unknownGood) + ']';

    QTest::ignoreMessage(QtCriticalMsg, "Could not find good with uuid (juice) for goodsGroup (broken)");
    GoodsGroup drinks(menuJson(category("drinks", 5, goods, groups)), m_goods.goods(), nullptr);
    QVERIFY(drinks.isValid());
    QCOMPARE(uuids(*drinks.goods()), (QStringList{"beer", "cola", "tea"}));
    QCOMPARE(uuids(*drinks.childGroups()), (QStringList{"early", "late"}));
    QCOMPARE(drinks.whoNeedsAnImage(), (QStringList{"drinks.png", "early.png", "late.png"}));
    // The group's own three goods come first and are skipped here. The other two entries come from
    // "early" and "late", so a good is repeated for each child group that holds it.
    QCOMPARE(drinks.getChildrenUuids().mid(3), (QStringList{"tea", "tea"}));

    QStringList translated;
    for (const auto &data : drinks.takeTranslations())
        translated.append(data.sourceText);
    QCOMPARE(translated, (QStringList{"drinks", "early", "late"}));
}

// Each row spoils one key of an otherwise valid map, which ties the message to that key. The
// messages quote the id in parentheses, except where the id itself is bad.
void GoodsGroupTest::refusesBadMap_data()
{
    QTest::addColumn<QString>("key");
    QTest::addColumn<QByteArray>("value");
    QTest::addColumn<QByteArray>("message");

    const auto row = [](const char *name, const char *key, const char *value, const char *message) {
        QTest::newRow(name) << QString(key) << QByteArray(value) << QByteArray(message);
    };
    row("no id", "id", "null", "Bad value for GoodsGroup's id");
    row("no name", "name", R"("")", "Bad value for GoodsGroup's name (drinks)");
    row("text as index", "menuIndex", R"("3")", "Bad value for GoodsGroup's MenuIndex (drinks)");
    row("no spotlight", "hasSpotlightedDish", "1", "Bad value for GoodsGroup's hasSpotlightedDish (drinks)");
    row("no media", "media", "null", "Bad value for GoodsGroup's media (drinks)");
    row("bad role", "media", R"({"Menu": 1})",
        "Bad value for GoodsGroup's media data: Bad value for media role data (role name: 'Menu') (drinks)");
    row("no groups", "childGroups", "-", "Bad value for GoodsGroup's ChildGroups (drinks)");
    row("bad group", "childGroups", "[1]", "Bad value for GoodsGroup's ChildGroups list item (drinks)");
    row("no goods", "childGoods", "{}", "Bad value for GoodsGroup's childGoods (drinks)");
    row("bad good", "childGoods", R"(["tea"])", "Bad value for GoodsGroup's childGoods list item (drinks)");
    row("good without id", "childGoods", R"([{"order": 1}])",
        "Bad value for GoodsGroup's childGoods list item's id (drinks)");
    row("good without order", "childGoods", R"([{"id": "tea"}])",
        "Bad value for GoodsGroup's childGoods list item's order (drinks)");
}

void GoodsGroupTest::refusesBadMap()
{
    QFETCH(QString, key);
    QFETCH(QByteArray, value);
    QFETCH(QByteArray, message);

    // Has to precede the constructor, which logs the message. QtTest also fails the test if an
    // announced message never arrives.
    QTest::ignoreMessage(QtCriticalMsg, message);
    const QVariantMap map = withValue(menuJson(category("drinks", 0, onlyTea)), key, value);
    QVERIFY(!GoodsGroup(map, m_goods.goods(), nullptr).isValid());
}

void GoodsGroupTest::followsItsGoods()
{
    // Tea sits only in the nested "hot", so whatever drinks reports has to come up through its
    // child group.
    const GoodsGroup drinks(menuJson(category("drinks", 0, "[]", '[' + category("hot", 0, onlyTea) + ']')),
                            m_goods.goods(), nullptr);
    auto tea = static_cast<PlainGood *>(m_goods.goods()["tea"].data());
    const QSignalSpy enabledChanged(&drinks, &GoodsGroup::isEnabledChanged);
    const QSignalSpy hiddenChanged(&drinks, &GoodsGroup::hiddenChanged);
    QVERIFY(drinks.isEnabled() && !drinks.hidden());
    // Tea is the only good in the tree, so switching it off disables and hides the whole category,
    // with one signal of each kind despite the two levels.
    tea->setState(false, true);
    QVERIFY(!drinks.isEnabled() && drinks.hidden());
    QCOMPARE(enabledChanged.count(), 1);
    QCOMPARE(hiddenChanged.count(), 1);

    m_goods.clear(); // the screens still show the category
    QVERIFY(!drinks.isEnabled() && drinks.hidden());
    QVERIFY(drinks.getChildrenUuids().isEmpty());
}

void GoodsGroupTest::holdsAllCategories()
{
    auto food = new GoodsGroup(menuJson(category("food", 5, onlyTea)), m_goods.goods(), nullptr);
    auto drinks = new GoodsGroup(menuJson(category("drinks", 2, onlyTea)), m_goods.goods(), nullptr);
    const std::unique_ptr<GoodsGroup> all(GoodsGroup::createUniversalGroup({food, nullptr, drinks}));
    // One below the smallest index among the members: 5 and 2 give 1. The null entry is skipped.
    QCOMPARE(all->menuIndex(), 1);
    QCOMPARE(all->name(), QString("All Menu"));
    QCOMPARE(all->imageId(), GoodsGroup::universalGroupImage);
    // The images follow the order in which the categories were passed, not their menuIndex, and
    // the group's own image is not among them.
    QCOMPARE(all->whoNeedsAnImage(), (QStringList{"food.png", "drinks.png"}));

    const std::unique_ptr<GoodsGroup> none(GoodsGroup::createUniversalGroup({}));
    // Without members the result is one below the largest 32-bit int, 2147483647.
    QCOMPARE(none->menuIndex(), 2147483646);
}

void GoodsGroupTest::recommendsGoods()
{
    // value() yields a null pointer for an unknown uuid such as "juice" and, unlike operator[],
    // adds no entry to the map.
    std::function<Good *(QString &)> findGood = [this](QString &uuid) { return m_goods.goods().value(uuid).data(); };
    RelatedGood::setGoodSupplier(&findGood);

    RelatedGood list(menuJson(R"({"order": 2, "basketRelated": true, "name": "With it",
                                  "goods": ["cola", "gone", "juice", "tea"]})"),
                     nullptr);
    QVERIFY(list.isValid());
    // Construction does not look the goods up yet; that waits for linkToRelatedGoods(), which
    // needs the supplier set above.
    QVERIFY(list.goods()->isEmpty());
    QTest::ignoreMessage(QtCriticalMsg, "Not found related dish with uuid: gone");
    QTest::ignoreMessage(QtCriticalMsg, "Not found related dish with uuid: juice");
    list.linkToRelatedGoods();
    // Linking again must not double the entries: cola and tea are still listed once each.
    list.linkToRelatedGoods();
    QCOMPARE(uuids(*list.goods()), (QStringList{"cola", "tea"}));

    const RelatedGood copy(list, nullptr);
    QCOMPARE(copy.name(), QString("With it"));
    m_goods.clear();
    QVERIFY(list.goods()->isEmpty());
    // The copy keeps its goods when the storage is cleared, whereas the original list loses them.
    QCOMPARE(uuids(*copy.goods()), (QStringList{"cola", "tea"}));
    // The supplier was passed as the address of a local, so it is withdrawn before that local goes
    // out of scope.
    RelatedGood::setGoodSupplier(nullptr);
}

// Each map is valid up to the key under test, as the keys are checked in the order order,
// basketRelated, goods. None has a name, and the parentheses in the messages stay empty.
void GoodsGroupTest::refusesBadRecommendation_data()
{
    QTest::addColumn<QByteArray>("map");
    QTest::addColumn<QByteArray>("message");

    QTest::newRow("fraction") << QByteArray(R"({"order": 2.5})") << QByteArray("Bad value for RelatedGood's order ()");
    QTest::newRow("number as flag") << QByteArray(R"({"order": 2, "basketRelated": 1})")
                                    << QByteArray("Bad value for RelatedGood's basketRelated ()");
    QTest::newRow("no goods") << QByteArray(R"({"order": 2, "basketRelated": true})")
                              << QByteArray("Bad value for RelatedGood's goods ()");
    QTest::newRow("bad good") << QByteArray(R"({"order": 2, "basketRelated": true, "goods": ["tea", null]})")
                              << QByteArray("Bad value for RelatedGood's goods item ()");
}

void GoodsGroupTest::refusesBadRecommendation()
{
    QFETCH(QByteArray, map);
    QFETCH(QByteArray, message);

    QTest::ignoreMessage(QtCriticalMsg, message);
    QVERIFY(!RelatedGood(menuJson(map), nullptr).isValid());
}

QTEST_GUILESS_MAIN(GoodsGroupTest)
#include "goodsgrouptest.moc"
