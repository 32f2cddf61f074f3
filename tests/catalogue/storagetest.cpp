/*
 * Checks that GoodStorage and ProductStorage keep ids unique, find what they hold and delete what
 * they own. A good or product that insert() accepts is created with new, because the storage
 * deletes it; one that is to be refused stands on the stack, because it stays with the caller.
 * QPointer turns null when its object is deleted, which is how the tests see who deleted what and
 * when.
 */
#include "goodstorage.h"
#include "objectlistmodel.h"
#include "plaingood.h"
#include "productstorage.h"

#include <QtTest>

/// The registries of goods and products. (That of the tags is tested with the tags.)
class StorageTest : public QObject
{
    Q_OBJECT

private slots:
    void refusesTakenUuidOrBarcode();
    void ignoresEmptyBarcodes();
    void searches();
    void ownsGoods();
    void keepsSessionProductsApart();
};

void StorageTest::refusesTakenUuidOrBarcode()
{
    GoodStorage goods;
    // A barcode repeated within one good is accepted; it clashes only with that of another good.
    const QPointer<Good> cola = new PlainGood("cola", "Cola", {"1", "1", "2"});
    QVERIFY(goods.insert("cola", cola));

    const QByteArray taken = "GoodStorage::insert: Already have good with uuid cola";
    QTest::ignoreMessage(QtCriticalMsg, taken);
    PlainGood sameUuid("cola", "Cola", {"4"});
    QVERIFY(!goods.insert("cola", &sameUuid));
    QCOMPARE(goods.lastError(), QString(taken));

    // "3" is free and comes before the taken "2". The refusal must leave no trace of it, as the
    // lookup of "3" below shows.
    PlainGood tea("tea", "Tea", {"3", "2"});
    QTest::ignoreMessage(QtCriticalMsg, "GoodStorage::insert: Good have duplicate barcode (good: tea, barcode: 2)");
    QVERIFY(!goods.insert("tea", &tea));
    QCOMPARE(goods.goods().keys(), QStringList{"cola"});
    QVERIFY(!goods.goodByBarcode("3"));
    QCOMPARE(goods.goodByBarcode("2"), cola);
}

void StorageTest::ignoresEmptyBarcodes()
{
    GoodStorage goods;
    QVERIFY(goods.insert("cola", new PlainGood("cola", "Cola", {""})));
    // Both goods have an empty barcode. It is not registered, so it neither clashes nor finds
    // anything.
    QVERIFY(goods.insert("tea", new PlainGood("tea", "Tea", {"", "5"})));
    QVERIFY(!goods.goodByBarcode(""));
    QVERIFY(goods.goodByBarcode("5"));
}

void StorageTest::searches()
{
    GoodStorage goods;
    for (const char *name : {"Lemonade", "Cola Zero", "Cola", "Other cola"})
        QVERIFY(goods.insert(name, new PlainGood(name)) && goods.addSearchableGood(name, name));
    QVERIFY(goods.addSearchableGood("Other cola", "Cola"));

    const auto found = [&goods](const QString &text) {
        QStringList uuids;
        for (const QPointer<Good> &good : goods.search(text))
            uuids.append(good ? good->uuid() : "gone");
        return uuids;
    };
    // A good is listed once per matching text. The two texts "Cola" come first, the one added
    // later ahead of the other, then "Cola Zero" and "Other cola".
    QCOMPARE(found("COLA"), (QStringList{"Other cola", "Cola", "Cola Zero", "Other cola"}));
    // An empty text matches everything: five texts for four goods.
    QCOMPARE(found("").size(), 5);
    QCOMPARE(found("beer"), QStringList());
    QVERIFY(goods.addSearchableGood("Lemonade", "Чёрный чай"));
    // The search ignores case and treats "ё" and "е" as the same letter.
    QCOMPARE(found("черный"), QStringList{"Lemonade"});
    QCOMPARE(found("ЧЁРНЫЙ"), QStringList{"Lemonade"});
    // Deleted behind the storage's back, the good leaves a null entry in its old place among the
    // hits, so callers must check the pointers.
    delete goods.goods()["Cola"];
    QCOMPARE(found("cola z"), QStringList{"Cola Zero"});
    QCOMPARE(found("cola").at(1), QString("gone"));

    QTest::ignoreMessage(QtCriticalMsg,
                         "GoodStorage::addSearchableGood: GoodStorage does not contain good with uuid beer");
    // The text is empty too, but the unknown id is reported first. "Cola" below passes that check
    // although its object is gone.
    QVERIFY(!goods.addSearchableGood("beer", ""));
    QTest::ignoreMessage(QtCriticalMsg,
                         "GoodStorage::addSearchableGood: Can't add good with empty search string (good uuid: Cola)");
    QVERIFY(!goods.addSearchableGood("Cola", ""));
}

void StorageTest::ownsGoods()
{
    GoodStorage goods;
    const QPointer<Good> combo = new PlainGood("combo", "Combo", {"1"});
    QVERIFY(goods.insert("combo", combo) && goods.addSearchableGood("combo", "Combo"));
    {
        // A list model does not own its goods: the combo outlives this one. The model below drops
        // the combo when the storage deletes it.
        ObjectListModel<Good> offers; // of one basket line
        offers.append(combo);
    }
    QVERIFY(combo);

    ObjectListModel<Good> screen;
    screen.append(combo);
    goods.clear();
    QVERIFY(!combo);
    QVERIFY(screen.isEmpty());
    QVERIFY(!goods.goodByBarcode("1"));
    QVERIFY(goods.search("").isEmpty());
    // clear() also frees the id and the barcode, so both can be used again.
    QVERIFY(goods.insert("combo", new PlainGood("combo", "Combo", {"1"})));
}

void StorageTest::keepsSessionProductsApart()
{
    ProductStorage products;
    const auto getProduct = products.productGetter();
    const QPointer<Product> menuProduct = new Product;
    const QPointer<Product> sessionProduct = new Product;
    const QPointer<Product> scanned = new Product;
    QVERIFY(products.insert("a", menuProduct, false));
    // The last argument puts the product among those of the session, where an id used in the menu
    // is allowed but not one already taken in the session.
    QVERIFY(products.insert("a", sessionProduct, true));
    QVERIFY(products.insert("b", scanned, true));
    Product refused;
    QTest::ignoreMessage(QtCriticalMsg, "ProductStorage::insert: Already have product with uuid a");
    QVERIFY(!products.insert("a", &refused, true));

    // The menu's product wins over the session's with the same id. The getter was made before the
    // inserts and still sees them.
    QCOMPARE(getProduct("a"), menuProduct);
    QCOMPARE(getProduct("b"), scanned);
    products.clearCached();
    QVERIFY(!sessionProduct && !scanned);
    QVERIFY(!getProduct("b"));
    QCOMPARE(getProduct("a"), menuProduct);

    QVERIFY(products.insert("a", new Product, true));
    delete menuProduct;
    // With the menu's product deleted, the lookup falls through to the session's.
    QVERIFY(getProduct("a"));
}

QTEST_GUILESS_MAIN(StorageTest)
#include "storagetest.moc"
