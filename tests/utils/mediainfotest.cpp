/*
 * Feeds maps of media roles to MediaInfo::fromMap() and checks both halves of its result: the
 * typed roles and the flag that tells whether the map was good. For bad maps the error text is
 * compared too.
 */
#include "mediainfo.h"

#include <QTest>

class MediaInfoTest : public QObject
{
    Q_OBJECT

private slots:
    void readsRoles();
    void refusesBadMap_data();
    void refusesBadMap();
};

// Takes variants rather than texts so that a row can pass a value of the wrong type, such as a
// number as id.
static QVariantMap medium(const QVariant &id, const QVariant &type)
{
    return {{"id", id}, {"type", type}};
}

void MediaInfoTest::readsRoles()
{
    // The number under defaultImage is no medium, yet the map counts as good and the key is
    // missing from the expected result.
    const auto [info, valid]
        = MediaInfo::fromMap({{"defaultImage", 5}, {"Card", medium("c1", "Video")}, {"Menu", medium("m1", "Image")}});
    QVERIFY(valid);
    const MediaInfo::MediaRoleInfo expected{{MediaInfo::MediaRole::Menu, {"m1", MediaInfo::MediaType::Image}},
                                            {MediaInfo::MediaRole::Card, {"c1", MediaInfo::MediaType::Video}}};
    QCOMPARE(info, expected);
    // A map without roles is valid.
    QVERIFY(MediaInfo::fromMap({}).second);
}

void MediaInfoTest::refusesBadMap_data()
{
    QTest::addColumn<QVariantMap>("media");
    QTest::addColumn<QString>("error");

    // Role names depend on case: "Menu" is known, "menu" is not.
    QTest::newRow("role") << QVariantMap{{"menu", medium("1", "Image")}} << "Got unknown media role: 'menu')";
    QTest::newRow("null") << QVariantMap{{"Menu", QVariant()}} << "Bad value for media role data (role name: 'Menu')";
    QTest::newRow("no map") << QVariantMap{{"Menu", "1"}} << "Bad value for media role data (role name: 'Menu')";
    // The number 1 is refused as an id, although it could be converted to text.
    QTest::newRow("id") << QVariantMap{{"Menu", medium(1, "Image")}} << "Bad value for media role data";
    QTest::newRow("no type") << QVariantMap{{"Menu", QVariantMap{{"id", "1"}}}} << "Bad value for media role data";
    // An unknown type has its own message, while a missing type counts as bad data.
    QTest::newRow("type") << QVariantMap{{"Menu", medium("1", "Audio")}} << "Bad value for media role type";
}

void MediaInfoTest::refusesBadMap()
{
    QFETCH(QVariantMap, media);

    QString error;
    QVERIFY(!MediaInfo::fromMap(media, &error).second);
    QTEST(error, "error");
}

QTEST_GUILESS_MAIN(MediaInfoTest)
#include "mediainfotest.moc"
