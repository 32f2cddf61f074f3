#include "offerprogram.h"
#include "offermenu.h"
#include "translator.h"

#include <QJsonArray>
#include <QSignalSpy>

using Offers::Offer;
using Offers::OfferGroup;
using Offers::OfferProgram;

class OfferProgramTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();

    void sortsWhatItReads();
    void refusesBadValues_data();
    void refusesBadValues();
    void movesASingleChoice();
    void keepsToTheMaximum();
    void sendsAssembledGroups();
    void namesOffers();
    void outlivesTheMenu();

private:
    OfferGroup *group(const char *uuid) const { return m_program->offerGroups()->get(QString(uuid)); }
    Offer *offer(const char *groupUuid, const char *uuid) const
    {
        return group(groupUuid)->offers()->get(QString(uuid));
    }

    std::unique_ptr<OfferMenu> m_menu;
    std::unique_ptr<OfferProgram> m_program;
};

void OfferProgramTest::init()
{
    m_menu = std::make_unique<OfferMenu>();
    m_program = std::make_unique<OfferProgram>(m_menu->specialOffers.toVariantMap(), nullptr);
    QVERIFY(m_program->isValid());
}

void OfferProgramTest::cleanup()
{
    m_program.reset();
    m_menu.reset();
}

void OfferProgramTest::sortsWhatItReads()
{
    QCOMPARE(uuids(*m_program->offerGroups()), (QStringList{"snacks", "drinks"}));
    QCOMPARE(uuids(*group("snacks")->offers()), (QStringList{"first", "second", "third", "last"}));
    QCOMPARE(uuids(*group("drinks")->offers()), (QStringList{"cheap-wine", "free-tea"}));
    QCOMPARE(offer("drinks", "cheap-wine")->price(), 99.5);
    const QList<MediaInfo::MediaRoleData> media
        = {{"tea-1", MediaInfo::MediaType::Image}, {"tea-2", MediaInfo::MediaType::Video}};
    QCOMPARE(m_program->requiredMedia(), media);
}

void OfferProgramTest::refusesBadValues_data()
{
    QTest::addColumn<int>("level");
    QTest::addColumn<QString>("key");
    QTest::addColumn<QJsonValue>("value");
    QTest::addColumn<QByteArray>("message");

    const auto row = [](int level, const char *key, const QJsonValue &value, const char *message) {
        QTest::addRow("%d %s: %s", level, key, qPrintable(QJsonDocument({value}).toJson(QJsonDocument::Compact)))
            << level << QString(key) << value << QByteArray(message);
    };
    const QJsonValue missing(QJsonValue::Undefined);

    row(0, "name", missing, "Bad value for OfferProgram's name");
    row(0, "maximumAmount", 1.5, "Bad value for OfferProgram's MaximumAmount");
    row(0, "minimumAmount", "1", "Bad value for OfferProgram's MinimumAmount");
    row(0, "offerGroups", QJsonObject(), "Bad value for OfferProgram's offerGroups");
    row(0, "offerGroups", QJsonArray{1}, "Bad value for OfferProgram's offerGroups element");

    row(1, "id", "", "Bad value for OfferGroup's uuid");
    row(1, "name", "", "Bad value for OfferGroup's name (drinks)");
    row(1, "description", QJsonValue(), "Bad value for OfferGroup's description (drinks)");
    row(1, "order", missing, "Bad value for OfferGroup's order (drinks)");
    row(1, "maximumAmount", true, "Bad value for OfferGroup's MaximumAmount (drinks)");
    row(1, "minimumAmount", missing, "Bad value for OfferGroup's MinimumAmount (drinks)");
    row(1, "minimumAmount", 2, "OfferGroup's MinimumAmount can't be greater than MaximumAmount (drinks)");
    row(1, "offers", missing, "Bad value for OfferGroup's offers (drinks)");
    row(1, "offers", QJsonArray{"free-tea"}, "Bad value for OfferGroup's Items element (drinks)");

    row(2, "id", 5, "Bad value for Offer's uuid");
    row(2, "name", missing, "Missing Offer's name (free-tea)");
    row(2, "order", 2.5, "Bad value for Offer's order (free-tea)");
    row(2, "media", QJsonValue(), "Bad value for Offer's media (free-tea)");
    row(2, "media", QJsonObject{{"Menu", 1}},
        "Bad value for Offer's media data: Bad value for media role data (role name: 'Menu') (free-tea)");
    row(2, "type", "Combo", "Bad value for Offer's type (free-tea)");
    row(2, "itemId", "", "Bad value for Offer's itemId (free-tea)");
    row(2, "itemId", "caviar", "Could not find Good with itemId caviar for Offer (free-tea)");
    row(2, "price", "12", "Bad value for Offer's price (free-tea)");
    row(2, "price", true, "Bad value for Offer's price (free-tea)");
}

/// One bad value in the programme (level 0), in a group (1) or in an offer (2) makes the whole programme invalid.
void OfferProgramTest::refusesBadValues()
{
    QFETCH(int, level);
    QFETCH(QString, key);
    QFETCH(QJsonValue, value);
    QFETCH(QByteArray, message);

    QJsonObject program = m_menu->specialOffers;
    QJsonArray groups = program["offerGroups"].toArray();
    QJsonObject group = groups[0].toObject();
    QJsonArray offers = group["offers"].toArray();
    QJsonObject offer = offers[0].toObject();
    if (level == 2) {
        offer[key] = value;
        offers[0] = offer;
        group["offers"] = offers;
    }
    if (level == 1)
        group[key] = value;
    groups[0] = group;
    program["offerGroups"] = groups;
    if (level == 0)
        program[key] = value;

    QTest::ignoreMessage(QtCriticalMsg, message);
    if (level == 2)
        QTest::ignoreMessage(QtCriticalMsg, "Could not create Offer for OfferGroup (drinks), halting");
    if (level >= 1)
        QTest::ignoreMessage(QtCriticalMsg, "Could not create OfferGroup for OfferProgram");
    QVERIFY(!OfferProgram(program.toVariantMap(), nullptr).isValid());
}

void OfferProgramTest::movesASingleChoice()
{
    offer("drinks", "free-tea")->toggle();
    QCOMPARE(m_program->amount(), 1);
    QVERIFY(m_program->isSufficient());

    QSignalSpy groupChanged(group("drinks"), &OfferGroup::amountChanged);
    QSignalSpy programChanged(m_program.get(), &OfferProgram::isSufficientChanged);
    offer("drinks", "cheap-wine")->select();
    QVERIFY(!offer("drinks", "free-tea")->isSelected());
    QVERIFY(offer("drinks", "cheap-wine")->isSelected());
    QCOMPARE(groupChanged, (QList<QVariantList>{{0}, {1}}));
    QCOMPARE(programChanged, (QList<QVariantList>{{false}, {true}}));
}

void OfferProgramTest::keepsToTheMaximum()
{
    offer("snacks", "first")->toggle();
    QVERIFY(!group("snacks")->isAssembled());
    offer("snacks", "last")->toggle();
    QVERIFY(group("snacks")->isAssembled());

    QSignalSpy changed(group("snacks"), &OfferGroup::amountChanged);
    offer("snacks", "second")->toggle();
    QVERIFY(changed.isEmpty());
    QCOMPARE(group("snacks")->amount(), 2);

    offer("snacks", "first")->deselect(); // although that is too little
    QCOMPARE(group("snacks")->amount(), 1);
    QVERIFY(!group("snacks")->isSufficient());
}

void OfferProgramTest::sendsAssembledGroups()
{
    QSignalSpy sent(m_program.get(), &OfferProgram::offersSelected);
    offer("snacks", "last")->toggle();
    offer("drinks", "free-tea")->toggle();
    m_program->selectOffers();
    offer("snacks", "second")->toggle();
    m_program->selectOffers();

    const QVariantMap drinks = {{"id", "drinks"}, {"offers", QVariantList{"free-tea"}}};
    const QVariantMap snacks = {{"id", "snacks"}, {"offers", QVariantList{"second", "last"}}};
    QCOMPARE(sent.value(0).value(0).toList(), (QVariantList{drinks}));
    QCOMPARE(sent.value(1).value(0).toList(), (QVariantList{snacks, drinks}));
}

void OfferProgramTest::namesOffers()
{
    QCOMPARE(offer("drinks", "free-tea")->name(), "Free tea");
    QCOMPARE(offer("drinks", "cheap-wine")->name(), "Wine"); // the good's
    QCOMPARE(offer("snacks", "first")->name(), "");

    Translator german("de", {});
    for (const Translatable::TranslationData &data : m_program->takeTranslations())
        german.addText(data.context, data.sourceText, data.disambiguation, data.text);
    QVERIFY(QCoreApplication::installTranslator(&german));
    QCOMPARE(offer("drinks", "free-tea")->name(), "Tee gratis");
    QCOMPARE(group("snacks")->name(), "Kleinigkeiten");
    QCOMPARE(group("snacks")->description(), "Nimm zwei");
    QCOMPARE(group("drinks")->name(), "Drinks");
}

void OfferProgramTest::outlivesTheMenu()
{
    QCOMPARE(group("drinks")->defaultImageId(), "wine");
    m_menu->clear();
    QCOMPARE(offer("drinks", "cheap-wine")->name(), "");
    QCOMPARE(group("drinks")->defaultImageId(), "defaultImage");
    offer("drinks", "cheap-wine")->toggle();
    QCOMPARE(m_program->serialize().size(), 1);
}

QTEST_GUILESS_MAIN(OfferProgramTest)
#include "offerprogramtest.moc"
