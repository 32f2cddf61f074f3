/*
 * Builds tags from JSON maps to check what they take, default or refuse, and turns lists of
 * references into sorted models. The tags live in m_tags, which init() refills before each test
 * function and data row. TagHelper::fillTagModels is given ids only and gets at the tags through
 * TagLookup::supplier, a static pointer to m_findTag, so that has to be set before the first test.
 */
#include "menujson.h"
#include "taghelper.h"
#include "taglookup.h"
#include "tagstorage.h"

#include <QtTest>

class TagTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { TagLookup::supplier = &m_findTag; }
    void init();
    void cleanupTestCase() { TagLookup::supplier = nullptr; }

    void readsTag();
    void refusesBadMap_data();
    void refusesBadMap();
    void sortsReferences();
    void refusesBadReference_data();
    void refusesBadReference();
    void survivesItsLists();

private:
    TagStorage m_tags;
    // Looks into m_tags at the time of the call, so the refill in init() needs no new supplier.
    std::function<Tag *(QString &)> m_findTag = [this](const QString &uuid) { return m_tags.value(uuid).data(); };
};

static const QByteArray tagMap = R"({"id": "spicy", "type": "Tag", "displayType": "Text", "name": "Spicy"})";

void TagTest::init()
{
    m_tags.clear();
    const QVariantMap map = menuJson(tagMap);
    for (const char *uuid : {"a", "b", "c"})
        QVERIFY(m_tags.insert(uuid, new Tag(withValue(map, "id", '"' + QByteArray(uuid) + '"'), nullptr)));
    // Only the display type differs: this tag's own id is still "spicy", and "icon" is just the
    // key that references find it by.
    QVERIFY(m_tags.insert("icon", new Tag(withValue(map, "displayType", "\"Image\""), nullptr)));
}

void TagTest::readsTag()
{
    const Tag plain(menuJson(tagMap), nullptr);
    QVERIFY(plain.isValid());
    QCOMPARE(plain.color(), QString("#FFFFFFFF"));
    QVERIFY(!plain.hasColor());
    QCOMPARE(plain.bgColor(), QString("#FF000000"));
    QCOMPARE(plain.imageId(), QString("defaultImage"));
    QVERIFY(plain.hasDefaultImage());

    // A key that is there counts even when it is null or empty: null passes as the name, and an
    // empty imageId turns the default image off.
    Tag full(menuJson(R"({"id": "nuts", "type": "Allergen", "displayType": "Image", "name": null, "color": "",
                          "bgColor": "#FF102030", "imageId": "", "nameTranslations": {"ru": "Орехи", "en": "Nuts"}})"),
             nullptr);
    QVERIFY(full.isValid());
    QCOMPARE(full.tagType(), TagType::Allergen);
    QCOMPARE(full.tagDisplayType(), TagDisplayType::Image);
    QVERIFY(full.hasColor()); // an empty colour is the menu's choice
    QCOMPARE(full.color(), QString());
    QCOMPARE(full.bgColor(), QString("#FF102030"));
    QVERIFY(!full.hasDefaultImage());
    // Taking empties the tag, so a second call gives nothing. "en" comes first, though the JSON
    // begins with "ru", and the source text is the id "nuts", not the name "Nuts".
    const auto translations = full.takeTranslations();
    QCOMPARE(translations.size(), 2);
    QCOMPARE(translations[0].translationId, QString("en"));
    QCOMPARE(translations[0].sourceText, QString("nuts"));
    QVERIFY(full.takeTranslations().isEmpty());
}

void TagTest::refusesBadMap_data()
{
    QTest::addColumn<QString>("key");
    QTest::addColumn<QByteArray>("value");
    QTest::addColumn<QByteArray>("message");

    const auto row = [](const char *name, const char *key, const char *value, const char *message) {
        QTest::newRow(name) << QString(key) << QByteArray(value) << QByteArray(message);
    };
    row("empty id", "id", R"("")", "Bad value for Tag's uuid");
    row("number as id", "id", "1", "Bad value for Tag's uuid");
    row("no type", "type", R"("")", "Bad value for Tag's type (spicy)");
    row("lower case", "type", R"("allergen")", "Undefined value for Tag's type (spicy)");
    row("qualified name", "type", R"("TagType::Tag")", "Undefined value for Tag's type (spicy)");
    row("number as display type", "displayType", "0", "Bad value for Tag's tagDisplayType (spicy)");
    row("empty display type", "displayType", R"("")", "Undefined value for Tag's tagDisplayType (spicy)");
    row("no name", "name", "-", "Missing Tag's name (spicy)");
}

void TagTest::refusesBadMap()
{
    QFETCH(QString, key);
    QFETCH(QByteArray, value);
    QFETCH(QByteArray, message);

    // QtTest fails a test whose ignored message never comes, so this line also checks the text.
    QTest::ignoreMessage(QtCriticalMsg, message);
    QVERIFY(!Tag(withValue(menuJson(tagMap), key, value), nullptr).isValid());
}

void TagTest::sortsReferences()
{
    ObjectListModel<Tag> tags;
    ObjectListModel<Tag> icons;
    const QVariantList list = menuJson(R"({"tags": [{"id": "c", "order": 3}, {"id": "icon", "order": 0},
                                                    {"id": "a", "order": -1}, {"id": "b", "order": 2}]})")["tags"]
                                  .toList();
    // By order the tags are a (-1), b (2), c (3), whatever their place in the list; the icon goes
    // to the second model because its display type is Image.
    QVERIFY(TagHelper::fillTagModels(&tags, &icons, list, "owner"));
    QCOMPARE(tags.toList(), (QList<Tag *>{m_tags.value("a"), m_tags.value("b"), m_tags.value("c")}));
    QCOMPARE(icons.toList(), QList<Tag *>{m_tags.value("icon")});
}

void TagTest::refusesBadReference_data()
{
    QTest::addColumn<QByteArray>("reference");
    QTest::addColumn<QByteArray>("message");

    QTest::newRow("no object") << QByteArray(R"("b")") << QByteArray("Bad value for tags element (owner)");
    QTest::newRow("empty id") << QByteArray(R"({"id": "", "order": 1})")
                              << QByteArray("Bad value for Tag's id (owner)");
    // An order must be a whole JSON number: 1.5 is not cut to 1, nor is the text "1" converted, as
    // QVariant would do.
    QTest::newRow("fraction") << QByteArray(R"({"id": "b", "order": 1.5})")
                              << QByteArray("Bad value for Tag's order (owner)");
    QTest::newRow("text as order") << QByteArray(R"({"id": "b", "order": "1"})")
                                   << QByteArray("Bad value for Tag's order (owner)");
    QTest::newRow("unknown tag") << QByteArray(R"({"id": "x", "order": 1})")
                                 << QByteArray("Could not find Tag with tagId x for (owner)");
}

void TagTest::refusesBadReference()
{
    QFETCH(QByteArray, reference);
    QFETCH(QByteArray, message);

    ObjectListModel<Tag> tags;
    ObjectListModel<Tag> icons;
    // A good reference stands before the bad one, so a model filled step by step would still hold
    // "a" when the call fails.
    const QVariantMap map = menuJson(R"({"tags": [{"id": "a", "order": 1}, )" + reference + "]}");
    QTest::ignoreMessage(QtCriticalMsg, message);
    QVERIFY(!TagHelper::fillTagModels(&tags, &icons, map["tags"].toList(), "owner"));
    QVERIFY(tags.isEmpty());
}

// The lists only refer to tags, the storage owns them: a list that goes leaves the tag alone, and
// a tag that goes must leave the list, or a dangling pointer would stay there.
void TagTest::survivesItsLists()
{
    {
        ObjectListModel<Tag> tags; // of an article that one guest scanned
        tags.append(m_tags.value("a"));
    }
    QVERIFY(m_tags.value("a"));

    ObjectListModel<Tag> tags;
    tags.append(m_tags.value("a"));
    m_tags.clear();
    QVERIFY(tags.isEmpty());
}

QTEST_GUILESS_MAIN(TagTest)
#include "tagtest.moc"
