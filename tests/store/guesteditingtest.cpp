/*
 * Drives a Data store through a guest's visit: opening a dish's card, putting it in the cart,
 * editing or swapping lines, and scanning codes. init() gives each test a new store with the menu
 * of menufile.h, and the tests then check the cart, the active good and the signals. A scan is a
 * dialogue with a fixed order: handleGoodByBarcode() may emit requestDish, onGotRequestedDish()
 * brings the answer, and a marked dish then waits between checkDish and onCheckDish(). The tests
 * play the back office's part themselves, so they decide when an answer comes late, broken or not
 * at all.
 */
#include "data.h"

#include "menufile.h"

#include <QTemporaryDir>

/// What the guest does on the cards, in the cart and with the scanner.
class GuestEditingTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup() { m_data.reset(); }

    void ordersTheDraftWithWhatGoesWithIt();
    void editsALineInPlace();
    void turnsALineIntoACombo();
    void leavesNothingToTheNextGuest();
    void addsKnownCodes_data();
    void addsKnownCodes();
    void asksForUnknownCodes();
    void checksMarkedDishes();
    void forgetsTheScanWithTheGuest();
    void refusesScannedDishOnStopList();

private:
    // Rows count from 0 and new lines go to the end: after fries and burger, line(1) is the
    // burger. Look the line up again after a change, as it may have been removed or replaced.
    Good *line(int row) const { return m_data->basket()->get(row); }
    // First good of the first related group, which is the tea for a burger. Nothing here checks
    // for null, so a card with related goods must be open.
    Good *related() const { return m_data->relatedGoods()->getFirst()->goods()->getFirst(); }

    // One folder serves the whole run, so a menu backup from one test is still there in the next.
    // These tests do not call loadCached(), so they do not read it.
    QTemporaryDir m_folder;
    std::unique_ptr<Data> m_data;
};

static const QString burgerCode = "4600000000017";

// Lets the tests write the invisible group separator as '|': "0104600|21abc" becomes the same text
// with the character 0x1D in the middle.
static QString marked(const QByteArray &code)
{
    return QString(code).replace('|', QChar(0x1D));
}

/// What the back office answers to the code of a dish that the menu lacks.
static QVariantMap answer(const char *marking, const QString &dataMatrix = {})
{
    // The id has to change first, because the next call looks for "cigars". changed() returns the
    // menu as it was when no id matches, so the other order would silently lose the marking.
    QJsonObject menu = changed(menuFile(), "products", "fries", "id", "cigars");
    menu = changed(menu, "products", "cigars", "marked", marking);
    menu = changed(menu, "dishes", "fries", "id", "cigars");
    // Gives a null value if the list has no cigars, so a wrong id shows up as an answer without a
    // dish and not as a crash.
    const auto find = [&menu](const char *list) {
        for (const QJsonValue &object : menu[list].toArray()) {
            if (object["id"] == "cigars")
                return object;
        }
        return QJsonValue();
    };
    return QJsonObject{
        {"products", QJsonArray{find("products")}}, {"dish", find("dishes")}, {"amount", 2}, {"dataMatrix", dataMatrix}}
        .toVariantMap();
}

void GuestEditingTest::init()
{
    // The path is static and is set before the store exists, so that the backup lands in the
    // temporary folder.
    Data::backupPath = m_folder.filePath("backupMenu.json");
    m_data = std::make_unique<Data>();
    m_data->fromIikoJson(menuFile());
}

void GuestEditingTest::ordersTheDraftWithWhatGoesWithIt()
{
    // An announced message that never comes fails the test, so this also demands the warning for
    // an order without an open card.
    QTest::ignoreMessage(QtWarningMsg, "Data::moveToBasket: No valid good in goodForBasket");
    m_data->moveToBasket();
    QVERIFY(m_data->createGood("burger"));
    // A failed createGood() must leave the burger's card open, since the next checks still read
    // it.
    QVERIFY(!m_data->createGood("unknown"));
    QCOMPARE(m_data->activeGood()->amount(), 1.0);
    QCOMPARE(related()->sourceUuid(), QString("tea"));
    related()->setAmount(2);

    m_data->moveToBasket();
    QCOMPARE(m_data->basket()->count(), 2);
    QCOMPARE(line(1)->amount(), 2.0);
    // The order uses up the related goods. The burger and the tea made 2 lines, and the second
    // order adds the burger alone, which makes 3 and not 4. The same dish gets a new line, not a
    // higher amount.
    QVERIFY(m_data->relatedGoods()->isEmpty());
    m_data->moveToBasket(); // once more of the same
    QCOMPARE(m_data->basket()->count(), 3);

    QVERIFY(m_data->createGood("lunch"));
    QTest::ignoreMessage(QtWarningMsg, "Data::moveToBasket: goodForBasket is not sufficient");
    m_data->moveToBasket();
    QCOMPARE(m_data->basket()->count(), 3);
}

void GuestEditingTest::editsALineInPlace()
{
    QVERIFY(m_data->createGood("burger"));
    m_data->moveToBasket();
    // Editing works on the line itself and not on a copy, so the active good and line(0) are the
    // same object. That is why moveToBasket() has to refuse it below: the cart would hold one
    // object twice.
    m_data->editGood(line(0)->uuid());
    QCOMPARE(m_data->activeGood(), line(0));
    QCOMPARE(m_data->relatedGoods()->count(), 1);
    line(0)->setAmount(5);
    line(0)->restoreState();
    QCOMPARE(line(0)->amount(), 1.0);
    QTest::ignoreMessage(QtWarningMsg, "Data::moveToBasket: goodForBasket is not activeGood");
    m_data->moveToBasket();
    QCOMPARE(m_data->basket()->count(), 1);

    m_data->cloneBasketGood(line(0)->uuid());
    QCOMPARE(m_data->basket()->count(), 2);
    // Notes the cart's size at each activeGoodChanged. The cart has 2 lines before the removal, so
    // the one entry must be 1; a 2 would mean that the card closed before its line was gone.
    QVector<int> lineCounts;
    connect(m_data.get(), &Data::activeGoodChanged, this, [&] { lineCounts.append(m_data->basket()->count()); });
    emit line(0)->removeMe(line(0));
    QVERIFY(!m_data->activeGood());
    QCOMPARE(lineCounts, QVector<int>{1}); // the line is gone already, so a card that closes may change the basket
}

void GuestEditingTest::turnsALineIntoACombo()
{
    m_data->addGoodToBasket("fries");
    m_data->addGoodToBasket("burger");
    const QString burger = line(1)->uuid();
    QVERIFY(!m_data->createPackageFromBasketDish(line(0)->uuid(), "lunch"));
    // A planned change takes effect with doProductChangeAvailability() only. The keys begin with
    // capitals here, unlike "id" and "allowedForSale" in the menu.
    m_data->planProductChangeAvailability({QJsonObject{{"Id", "lunch"}, {"AllowedForSale", false}}});
    m_data->doProductChangeAvailability();
    QTest::ignoreMessage(QtCriticalMsg, "Data::createPackageFromBasketDish: Target Package is not allowed for sale");
    QVERIFY(!m_data->createPackageFromBasketDish(burger, "lunch"));
    m_data->planProductChangeAvailability({QJsonObject{{"Id", "lunch"}, {"AllowedForSale", true}}});
    m_data->doProductChangeAvailability();

    // An abandoned card with a tea on it must not leak into the cart when the lunch takes its
    // place as the active good. The count of 2 after the replacement proves it.
    QVERIFY(m_data->createGood("burger"));
    related()->setAmount(1); // and then the guest leaves the card
    QVERIFY(m_data->createPackageFromBasketDish(burger, "lunch"));
    QCOMPARE(m_data->activeGood()->sourceUuid(), QString("lunch"));
    // An unknown uuid changes nothing and keeps the lunch active, so the next call can still put
    // it in the burger's place.
    m_data->replaceBasketGoodWithActiveGood("gone");
    QCOMPARE(m_data->basket()->count(), 2);
    m_data->replaceBasketGoodWithActiveGood(burger);
    QCOMPARE(m_data->basket()->count(), 2);
    QCOMPARE(line(1)->sourceUuid(), QString("lunch"));
}

void GuestEditingTest::leavesNothingToTheNextGuest()
{
    QVERIFY(m_data->createGood("burger"));
    related()->setAmount(1);
    m_data->searchByName("bur");
    m_data->clearBasket();
    QVERIFY(m_data->searchResults()->isEmpty());
    QVERIFY(!m_data->activeGood());
    // Would order a tea that had survived clearBasket(), so the empty cart shows that the related
    // goods were dropped with the card.
    m_data->moveToBasketOnlyRelated();
    QVERIFY(m_data->basket()->isEmpty());
}

// Mode "0" opens a card even for the fries, "1" adds the fries but opens a card for the burger
// with its options, and "2" adds the burger too.
void GuestEditingTest::addsKnownCodes_data()
{
    QTest::addColumn<QString>("mode");
    QTest::addColumn<QString>("dish");
    QTest::addColumn<bool>("isAdded");

    QTest::newRow("no: card") << "0"
                              << "fries" << false;
    QTest::newRow("simple: add") << "1"
                                 << "fries" << true;
    QTest::newRow("simple: options want a card") << "1"
                                                 << "burger" << false;
    QTest::newRow("sufficient: add") << "2"
                                     << "burger" << true;
}

void GuestEditingTest::addsKnownCodes()
{
    QFETCH(QString, mode);
    QFETCH(QString, dish);
    QFETCH(bool, isAdded);

    // The burger loses its own codes first; in the rows for the burger, the second change then
    // fills the emptied list with "123".
    QJsonObject menu = changed(menuFile(), "products", "burger", "barcodes", QJsonArray());
    m_data->fromIikoJson(changed(menu, "products", dish, "barcodes", QJsonArray{"123"}));
    m_data->setSettingsParam("scanQuickAddMode", mode);
    QSignalSpy activeDishCreated(m_data.get(), &Data::activeDishCreated);
    m_data->handleGoodByBarcode("123");
    // A scan does one thing or the other: either a line is added and no card is announced, or the
    // cart stays empty and activeDishCreated comes once.
    QCOMPARE(m_data->basket()->count(), isAdded ? 1 : 0);
    QCOMPARE(activeDishCreated.count(), isAdded ? 0 : 1);
    QCOMPARE((isAdded ? line(0) : m_data->activeGood())->sourceUuid(), dish);
}

void GuestEditingTest::asksForUnknownCodes()
{
    QSignalSpy requestDish(m_data.get(), &Data::requestDish);
    QSignalSpy error(m_data.get(), &Data::requestDishError);
    m_data->handleGoodByBarcode("777");
    // value(0) gives an empty result if no signal came, so the comparison fails where an index
    // would crash.
    QCOMPARE(requestDish.value(0).value(0).toMap(), (QVariantMap{{"barcode", "777"}}));
    // While one question is open, both an unknown code and a known one are refused: still 1
    // request, but 2 errors.
    m_data->handleGoodByBarcode("888");
    m_data->handleGoodByBarcode(burgerCode);
    QCOMPARE(requestDish.count(), 1);
    QCOMPARE(error.count(), 2);
    QCOMPARE(error[0][0].value<Data::MarkedDishError>(), Data::Busy);

    m_data->onGotRequestedDish(answer("None"));
    QCOMPARE(m_data->basket()->count(), 1);
    QCOMPARE(line(0)->sourceUuid(), QString("cigars"));
    QCOMPARE(line(0)->amount(), 2.0);

    // Neither an empty answer nor one without products may leave the store waiting. The burger
    // scanned after the loop is accepted, which shows that it is free again.
    for (const QVariantMap &bad : {QVariantMap(), QVariantMap{{"products", QVariantList()}}}) {
        m_data->handleGoodByBarcode("777");
        m_data->onGotRequestedDish(bad);
        QCOMPARE(error.takeLast()[0].value<Data::MarkedDishError>(), Data::GenericError);
    }
    m_data->handleGoodByBarcode(burgerCode);
    QCOMPARE(m_data->basket()->count(), 2);
}

void GuestEditingTest::checksMarkedDishes()
{
    QSignalSpy checkDish(m_data.get(), &Data::checkDish);
    QSignalSpy error(m_data.get(), &Data::requestDishError);
    // The code is not in the menu, so the store asks, and the answer brings a marked dish that
    // carries the scanned code.
    const auto scan = [this](const QString &code) {
        m_data->handleGoodByBarcode(code);
        m_data->onGotRequestedDish(answer("Permissive", code));
    };

    scan(marked("0104600|21abc|93x"));
    QCOMPARE(checkDish.count(), 1);
    // A marked dish stays out of the cart until onCheckDish(true) arrives.
    QVERIFY(m_data->basket()->isEmpty());
    m_data->onCheckDish(true);
    QCOMPARE(m_data->basket()->count(), 1);
    QCOMPARE(line(0)->serialize()["barcode"].toString(), marked("0104600|21abc|93x"));

    scan("010460021abc93x"); // the same piece, read without separators
    QCOMPARE(error.takeLast()[0].value<Data::MarkedDishError>(), Data::AlreadyInBasket);
    // Upper case makes it another piece: it is not taken for the one in the cart but goes on to
    // the check, which fails here.
    scan("0104600|21ABC|93x");
    m_data->onCheckDish(false);
    QCOMPARE(error.takeLast()[0].value<Data::MarkedDishError>(), Data::ValidationFailed);
    QCOMPARE(m_data->basket()->count(), 1);

    m_data->fromIikoJson(changed(menuFile(), "products", "burger", "marked", "Permissive"));
    m_data->handleGoodByBarcode(burgerCode); // the price tag does not tell which piece it is
    QCOMPARE(error.takeLast()[0].value<Data::MarkedDishError>(), Data::WrongBarcodeScanned);
}

void GuestEditingTest::forgetsTheScanWithTheGuest()
{
    QSignalSpy error(m_data.get(), &Data::requestDishError);
    m_data->handleGoodByBarcode("777");
    // The answer arrives after its guest has left and must be dropped, not put in the next guest's
    // cart.
    m_data->resetUserSession();
    m_data->onGotRequestedDish(answer("None"));
    QVERIFY(m_data->basket()->isEmpty());

    m_data->handleGoodByBarcode("777");
    m_data->onGotRequestedDish(answer("Permissive", "1"));
    m_data->resetUserSession();
    // Now a new question is open when the check of the former guest's dish comes back. That late
    // result must neither add a dish nor end the wait for "888", whose answer still makes 1 line.
    m_data->handleGoodByBarcode("888"); // the next guest
    m_data->onCheckDish(true);
    QVERIFY(m_data->basket()->isEmpty());
    m_data->onGotRequestedDish(answer("None"));
    QCOMPARE(m_data->basket()->count(), 1);
    QVERIFY(error.isEmpty());

    m_data->handleGoodByBarcode("777");
    m_data->onGotRequestedDish(answer("Permissive", "1"));
    // The price has to differ, because the same menu sent again would not be rebuilt. The dish
    // that waits for its check goes with the old menu, so the late approval must find nothing to
    // add.
    m_data->fromIikoJson(changed(menuFile(), "products", "tea", "price", 5)); // takes the dish's product along
    m_data->onCheckDish(true);
    QVERIFY(m_data->basket()->isEmpty());
}

void GuestEditingTest::refusesScannedDishOnStopList()
{
    QSignalSpy error(m_data.get(), &Data::requestDishError);
    m_data->planProductChangeAvailability({QJsonObject{{"Id", "burger"}, {"AllowedForSale", false}}});
    m_data->doProductChangeAvailability();
    // The menu knows this code, so the refusal comes at once, without an answer from the back
    // office.
    m_data->handleGoodByBarcode(burgerCode);
    QVERIFY(m_data->basket()->isEmpty());
    QCOMPARE(error.value(0).value(0).value<Data::MarkedDishError>(), Data::NotAllowed);
}

QTEST_GUILESS_MAIN(GuestEditingTest)
#include "guesteditingtest.moc"
