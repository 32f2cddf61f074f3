/*
 * Feeds whole menus to a Data store and checks what it accepts, what it tells the screens and what
 * it keeps for the next start. The tests send menuFile(), or a copy with some values changed,
 * through fromIikoJson() and read the outcome from isMenuReady() and the signals for valid and
 * invalid data. A different menu replaces the goods, the cart and the search results, while the
 * same menu sent again only renews availability and asks for pictures. A test that needs a real
 * reload therefore has to change something.
 */
#include "data.h"

#include "menufile.h"
#include "offer.h"
#include "testmenu.h"
#include "translator.h"

#include <QTemporaryDir>

/// A menu's way into the store, and what the store does with it between the visits.
class MenuLoadTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup() { m_data.reset(); }

    void loads();
    void refusesBadMenu_data();
    void refusesBadMenu();
    void restoresTheLastMenu();
    void takesOverAvailabilityOfTheSameMenu();
    void replacesWhatScreensShow();
    void appliesTheStopListWhenAsked();
    void searchesEachGoodOnce();
    void searchesTheNamesThatTheGuestSees();
    void asksForThePicturesOfSizes();

private:
    // New for each test, because loadCached() reads the backup in it, and a file from an earlier
    // test would pass for the last menu.
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<Data> m_data;
};

void MenuLoadTest::init()
{
    m_folder = std::make_unique<QTemporaryDir>();
    // Static, and set before the store is made, so that no backup is read or written elsewhere.
    Data::backupPath = m_folder->filePath("backupMenu.json");
    m_data = std::make_unique<Data>();
}

void MenuLoadTest::loads()
{
    // The spies and the connection have to be there before the load, since the signals come while
    // it runs.
    QSignalSpy storeTranslation(m_data.get(), &Data::storeTranslation);
    QStringList images;
    connect(m_data.get(), &Data::requestImage, this, [&images](const auto &media) { images.append(media.id); });
    QSignalSpy valid(m_data.get(), &Data::dataConsideredValid);

    QJsonObject menu = changed(menuFile(), "products", "fries", "media", QJsonObject{{"defaultImage", "fries-card"}});
    menu["promoDish"] = "burger";
    // Has to be set before the menu arrives. It puts one more group in front, so the main menu has
    // 3 entries where refusesBadMenu() counts 2.
    m_data->setUniversalGroup(true);
    m_data->fromIikoJson(menu);

    QCOMPARE(valid.count(), 1);
    QVERIFY(m_data->isMenuReady());
    QCOMPARE(uuids(*m_data->mainMenu()), (QStringList{"universalGroupUuid", "food", "drinks"}));
    QCOMPARE(m_data->promoDish()->name(), QString("Burger"));
    QCOMPARE(uuids(*m_data->promoDish()->relatedPackages()), QStringList{"lunch"});
    // Comes without a name of its own but with an itemId, so it has to be made after the menu was
    // loaded, or there would be no fries to take the name from.
    const Offers::Offer offer({{"id", "offer"},
                               {"name", QVariant::fromValue(nullptr)},
                               {"order", 1LL},
                               {"media", QVariantMap()},
                               {"type", "Good"},
                               {"itemId", "fries"},
                               {"price", 10LL}},
                              nullptr);
    QCOMPARE(offer.name(), QString("Fries")); // found in the menu
    QVERIFY(images.contains("fries-card") && images.contains("gluten-icon"));
    QVERIFY(!images.contains(GoodsGroup::universalGroupImage));
    // Each translation is reported as the kind of object, its id, the field, the text and the
    // language.
    QVERIFY(storeTranslation.contains(QVariantList{"Product", "burger", "name", "Бургер", "ru"}));
    QVERIFY(storeTranslation.contains(QVariantList{"PackageGroup", "lunch-main", "name", "Основное блюдо", "ru"}));
}

// Each row spoils one key of a menu that is good otherwise, and the exact reason pins down which
// check has refused it.
void MenuLoadTest::refusesBadMenu_data()
{
    QTest::addColumn<QString>("key");
    QTest::addColumn<QByteArray>("value"); // JSON; "*2" repeats the list
    QTest::addColumn<QString>("reason");

    QTest::newRow("no tags") << "tagsList" << QByteArray("null") << "tagsList is not a list";
    QTest::newRow("tag") << "tagsList" << QByteArray("[5]") << "Tag Data element is not a map";
    QTest::newRow("tag twice") << "tagsList" << QByteArray("*2")
                               << "TagStorage::insert: Already have product with uuid spicy";
    QTest::newRow("product") << "products" << QByteArray("[{}]") << "Product is invalid (id: (bad uuid value))";
    QTest::newRow("dishes") << "dishes" << QByteArray("{}") << "dishes content is not a list";
    // The other fields are filled in, so that the missing product is what makes the dish invalid.
    QTest::newRow("dish without product") << "dishes" << QByteArray(R"([{"id": "x", "modifiersDisplayType": "All",
        "behaviorFlags": []}])") << "Dish is invalid (id: x)";
    QTest::newRow("dish twice") << "dishes" << QByteArray("*2")
                                << "GoodStorage::insert: Already have good with uuid burger";
    QTest::newRow("combo twice") << "dishPackages" << QByteArray("*2") << "Got package with duplicate id: lunch";
    QTest::newRow("category") << "groups" << QByteArray(R"([{"id": "x"}])") << "group is not valid";
    QTest::newRow("promotion") << "promoDish" << QByteArray("5") << "promoDish data is neither null nor a string";
    QTest::newRow("no promotion") << "promoDish" << QByteArray(R"("")")
                                  << "Could not find dish with uuid  for promoDish";
    // The id exists but belongs to a combo, so finding it is not enough. The inner quotes are part
    // of the JSON.
    QTest::newRow("combo as promotion") << "promoDish" << QByteArray(R"("lunch")")
                                        << "promoDish is not a Dish (uuid lunch)";
}

void MenuLoadTest::refusesBadMenu()
{
    QFETCH(QString, key);
    QFETCH(QByteArray, value);
    QFETCH(QString, reason);

    const QJsonObject good = menuFile();
    // A good menu comes first, so the test also shows that a bad one takes the ready state away
    // and does not leave the old menu in use.
    m_data->fromIikoJson(good);
    QJsonObject bad = good;
    // Appends the first element again, which gives two objects with the same id.
    if (value == "*2") {
        QJsonArray list = good[key].toArray();
        list.append(list.first());
        bad[key] = list;
    } else {
        // Not each version of the parser takes a bare value such as null or 5 as a document, so it
        // is wrapped in a list and taken out again.
        bad[key] = QJsonDocument::fromJson("[" + value + "]").array().first();
    }
    // Created after the good menu was loaded, so its valid signal is not counted.
    QSignalSpy invalid(m_data.get(), &Data::dataConsideredInvalid);
    QSignalSpy valid(m_data.get(), &Data::dataConsideredValid);
    m_data->fromIikoJson(bad);
    QCOMPARE(invalid.value(0).value(0).toString(), reason);
    QVERIFY(valid.isEmpty());
    QVERIFY(!m_data->isMenuReady());

    // The good menu is the one loaded before the bad one. It must be built again in full and not
    // be skipped as already known.
    m_data->fromIikoJson(good);
    QVERIFY(m_data->isMenuReady());
    QCOMPARE(m_data->mainMenu()->count(), 2);
}

void MenuLoadTest::restoresTheLastMenu()
{
    m_data->loadCached(); // there is none yet
    QVERIFY(!m_data->isMenuReady());
    m_data->fromIikoJson(menuFile());

    // A second store with the same static backup path stands for the program after a restart.
    Data restarted;
    restarted.loadCached();
    QVERIFY(restarted.isMenuReady());
    QSignalSpy isMenuReadyChanged(&restarted, &Data::isMenuReadyChanged);
    restarted.fromIikoJson(menuFile());
    QVERIFY(isMenuReadyChanged.isEmpty()); // the back office still has the same menu

    // Opened before the new price causes another save. It still reads the old menu only if the
    // backup is replaced by a new file.
    QFile former(Data::backupPath);
    QVERIFY(former.open(QIODevice::ReadOnly));
    restarted.fromIikoJson(changed(menuFile(), "products", "tea", "price", 5));
    QCOMPARE(QJsonDocument::fromJson(former.readAll()).object(), menuFile()); // replaced, not overwritten

    QFile backup(Data::backupPath);
    QVERIFY(backup.open(QIODevice::WriteOnly));
    // A backup cut off in the middle. It does not parse, which leaves an empty object, so the
    // first list looked for is reported as missing.
    backup.write("{\"tagsList\": [");
    backup.close();
    QSignalSpy invalid(&restarted, &Data::dataConsideredInvalid);
    restarted.loadCached();
    QCOMPARE(invalid.value(0).value(0).toString(), QString("tagsList is not a list"));
}

void MenuLoadTest::takesOverAvailabilityOfTheSameMenu()
{
    m_data->fromIikoJson(menuFile());
    // Turns null if the group is destroyed, so the check below also proves that the same menu does
    // not rebuild the groups.
    const QPointer<GoodsGroup> drinks = m_data->mainMenu()->get("drinks");
    // With both drinks off sale the whole group is disabled. The menu sent again says that they
    // are for sale, and that counts more than the former stop list.
    m_data->planProductChangeAvailability({QJsonObject{{"Id", "tea"}, {"AllowedForSale", false}},
                                           QJsonObject{{"Id", "wine"}, {"AllowedForSale", false}}});
    m_data->doProductChangeAvailability();
    QVERIFY(!drinks->isEnabled());

    QSignalSpy requestImage(m_data.get(), &Data::requestImage);
    m_data->fromIikoJson(menuFile());
    QVERIFY(drinks && drinks->isEnabled());
    // The pictures are asked for again even though nothing is rebuilt.
    QVERIFY(!requestImage.isEmpty());
}

void MenuLoadTest::replacesWhatScreensShow()
{
    // Fills all that a screen can show at once: a promotion, search results, a cart line, and a
    // card with related goods.
    QJsonObject menu = menuFile();
    menu["promoDish"] = "burger";
    m_data->fromIikoJson(menu);
    m_data->searchByName("e");
    m_data->addGoodToBasket("tea");
    QVERIFY(m_data->createGood("burger"));
    // A screen reads what it shows as soon as it hears of a change.
    const auto readAll = [this] {
        for (const QObject *object : std::initializer_list<QObject *>{m_data->activeGood(), m_data->promoDish(),
                                                                      m_data->searchResults()->getFirst(),
                                                                      m_data->relatedGoods()->getFirst()}) {
            for (int i = 0; object && i < object->metaObject()->propertyCount(); ++i)
                object->metaObject()->property(i).read(object);
        }
    };
    // Connected once everything is filled, so that the readings happen during the reload.
    for (const ObjectListModelBase *model :
         std::initializer_list<ObjectListModelBase *>{m_data->mainMenu(), m_data->searchResults(), m_data->basket()})
        connect(model, &ObjectListModelBase::countChanged, this, readAll);
    connect(m_data.get(), &Data::promoDishChanged, this, readAll);
    QSignalSpy promoDishChanged(m_data.get(), &Data::promoDishChanged);
    connect(m_data.get(), &Data::activeGoodChanged, this, readAll);

    // Without groups and promotion nothing of the old menu may stay visible. The products and
    // dishes remain, so the burger can still be created at the end.
    menu["groups"] = QJsonArray();
    menu["promoDish"] = QJsonValue();
    m_data->fromIikoJson(menu);
    QVERIFY(!m_data->activeGood());
    QVERIFY(!m_data->promoDish());
    QCOMPARE(promoDishChanged.count(), 1);
    for (const ObjectListModelBase *model : std::initializer_list<ObjectListModelBase *>{
             m_data->mainMenu(), m_data->searchResults(), m_data->relatedGoods(), m_data->basket()})
        QVERIFY(model->isEmpty());
    // No event loop runs here, so objects waiting for deletion are removed by hand. The card made
    // afterwards shows that the store does not hold on to them.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QVERIFY(m_data->createGood("burger"));
}

void MenuLoadTest::appliesTheStopListWhenAsked()
{
    m_data->fromIikoJson(menuFile());
    const GoodsGroup *food = m_data->mainMenu()->get("food");
    const Good *fries = food->goods()->get("fries");
    QSignalSpy pending(m_data.get(), &Data::productAvailabilityChangePending);

    QTest::ignoreMessage(QtCriticalMsg, "Data::planProductChangeAvailability: Bad Id for item");
    QTest::ignoreMessage(QtCriticalMsg, "Data::planProductChangeAvailability: Bad AllowedForSale for item (fries)");
    // The first two entries have a value of the wrong type and are refused at once. "gone" is well
    // formed, so it fails only when applied. The last entry is good, and the whole list is
    // announced once.
    m_data->planProductChangeAvailability({QJsonObject{{"Id", 5}, {"AllowedForSale", false}},
                                           QJsonObject{{"Id", "fries"}, {"AllowedForSale", "false"}},
                                           QJsonObject{{"Id", "gone"}, {"AllowedForSale", true}},
                                           QJsonObject{{"Id", "fries"}, {"AllowedForSale", false}}});
    QCOMPARE(pending.count(), 1);
    QVERIFY(fries->isEnabled()); // a guest may be looking at it

    QTest::ignoreMessage(QtCriticalMsg, "Data::doProductChangeAvailability: Product not found (gone)");
    m_data->doProductChangeAvailability();
    QVERIFY(!fries->isEnabled());
    // Applying clears the plan, otherwise "gone" would be reported a second time.
    m_data->doProductChangeAvailability(); // nothing is left to apply
}

void MenuLoadTest::searchesEachGoodOnce()
{
    // With this group a good can stand in more than one place on the menu, but the results must
    // list it once.
    m_data->setUniversalGroup(true);
    m_data->fromIikoJson(menuFile());
    // The case does not matter, and a match may lie anywhere in the name. "un" below finds the
    // lunch, so combos are searched as well.
    m_data->searchByName("E"); // Burger, Fries, Tea and Wine
    QCOMPARE(uuids(*m_data->searchResults()), (QStringList{"burger", "fries", "tea", "wine"}));
    m_data->searchByName("un");
    QCOMPARE(uuids(*m_data->searchResults()), QStringList{"lunch"});
    m_data->clearSearchResults();
    QVERIFY(m_data->searchResults()->isEmpty());
}

void MenuLoadTest::searchesTheNamesThatTheGuestSees()
{
    m_data->fromIikoJson(menuFile());
    // Installed after the menu was loaded, so the name has to be translated at the time of the
    // search. The lower-case "бур" finds "Бургер", so case is ignored beyond Latin letters too.
    Translator russian("ru", {});
    russian.addText("Product", "burger", "name", "Бургер");
    QCoreApplication::installTranslator(&russian);
    m_data->searchByName("бур");
    QCOMPARE(uuids(*m_data->searchResults()), QStringList{"burger"});

    // The same menu is now found by its own name again, which shows that the search keeps no
    // translated names.
    QCoreApplication::removeTranslator(&russian);
    m_data->searchByName("bur");
    QCOMPARE(uuids(*m_data->searchResults()), QStringList{"burger"});
}

void MenuLoadTest::asksForThePicturesOfSizes()
{
    QStringList images;
    connect(m_data.get(), &Data::requestImage, this, [&images](const auto &media) { images.append(media.id); });
    // Media are listed by role, and each entry has an id and a type. This one hangs on a size,
    // which is inside a scale, which is inside the product.
    const QJsonObject media{{"Menu", QJsonObject{{"id", "small-fries"}, {"type", "Image"}}}};
    const QJsonObject size{{"id", "S"},
                           {"name", "S"},
                           {"price", 1},
                           {"menuIndex", 0},
                           {"hideInProduct", false},
                           {"allowedForSale", true},
                           {"media", media}};
    const QJsonObject scale{{"id", "boxes"}, {"name", "Boxes"}, {"sizes", QJsonArray{size}}};
    // The fries get the scale with its one size, and loading has to go down to that level to ask
    // for "small-fries".
    m_data->fromIikoJson(changed(menuFile(), "products", "fries", "scale", scale));
    QVERIFY(images.contains("small-fries"));
}

QTEST_GUILESS_MAIN(MenuLoadTest)
#include "menuloadtest.moc"
