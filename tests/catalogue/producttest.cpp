/*
 * Checks how Product and ProductScale read a map, choose the active size, pass changes on to
 * copies, and appear in another language and in QML. pizza() gives a valid map, and withValue() or
 * pizzaWithScale() swaps one entry for a piece of JSON, so a row usually differs from a good
 * product in a single place. The tests build their own products and do not depend on each other.
 */
#include "product.h"
#include "menujson.h"

#include <QJSEngine>
#include <QTranslator>
#include <QtTest>

class ProductTest : public QObject
{
    Q_OBJECT

private slots:
    void readsProduct();
    void refusesBadMap_data();
    void refusesBadMap();
    void readsMarking_data();
    void readsMarking();
    void choosesActiveSize_data();
    void choosesActiveSize();
    void priceFollowsSize();
    void copiesFollowStopList();
    void limitsSizesForCombo();
    void shrinksToDefaultSize();
    void followsLanguage();
    void isReadableFromQml();
};

/// A pizza in three sizes: "m" is the default one.
static QVariantMap pizza()
{
    // The product's own price of 9 differs from the price of every size, so a test can tell which
    // of them price() returned. The sizes stand here in another order than the one they are shown
    // in.
    return menuJson(R"({
        "id": "pizza", "allowedForSale": true, "name": "Pizza", "description": "",
        "media": {"defaultImage": "pizza.png", "Card": {"id": "pizza.mp4", "type": "Video"}},
        "foodValueFat": 1.5, "foodValueProtein": null, "foodValueCarbohydrate": 3, "foodValueCaloricity": 4,
        "number": "0042", "barcodes": ["460", 461], "price": 9, "taxPercent": 20, "measuringUnitName": "pcs",
        "ageRestricted": false, "marked": "None", "tags": [],
        "nameTranslations": {"ru": "Пицца"}, "descriptionTranslations": {"en": "Hot"},
        "scale": {
            "id": "scale", "name": "Size", "defaultSize": "m", "nameTranslations": {"ru": "Размер"},
            "sizes": [
                {"id": "l", "name": "Large", "price": 500, "menuIndex": 3, "hideInProduct": false,
                 "allowedForSale": true, "media": {}, "nameTranslations": {"ru": "Большая"}},
                {"id": "m", "name": "Medium", "price": 400.5, "menuIndex": 1, "hideInProduct": false,
                 "allowedForSale": true, "media": {"defaultImage": "m.png"}},
                {"id": "s", "name": "Child's", "price": 300, "menuIndex": 1, "hideInProduct": false,
                 "allowedForSale": true, "media": {}}
            ]
        }
    })");
}

/// The pizza with other values in its scale, or in one of the scale's sizes.
static QVariantMap pizzaWithScale(const QString &key, const QByteArray &value, int size = -1)
{
    // A negative size changes the scale itself. Otherwise size is the position in the JSON list,
    // not in the order shown: 0 is "l", 1 is "m" and 2 is "s".
    QVariantMap map = pizza();
    QVariantMap scale = map["scale"].toMap();
    if (size < 0) {
        scale = withValue(scale, key, value);
    } else {
        QVariantList sizes = scale["sizes"].toList();
        sizes[size] = withValue(sizes[size].toMap(), key, value);
        // The sizes were changed in a copy, so the list goes back into the scale, and the scale
        // into the map below.
        scale["sizes"] = sizes;
    }
    map["scale"] = scale;
    return map;
}

static QStringList sizeIds(const ProductScale &scale)
{
    QStringList ids;
    for (const ProductSize *size : *scale.productSizes())
        ids.append(size->uuid());
    return ids;
}

void ProductTest::readsProduct()
{
    Product product(pizza(), nullptr);
    QVERIFY(product.isValid());
    // The second barcode is a number in the JSON and is read as text, while the null protein below
    // is read as 0.
    QCOMPARE(product.barcodes(), (QStringList{"460", "461"}));
    QCOMPARE(product.foodValueProtein(), 0.0);
    QCOMPARE(product.imageId(), QString("pizza.png"));
    QVERIFY(!product.hasDefaultImage());
    // Sizes are ordered by menuIndex and then by name: "m" and "s" share index 1, and "Child's"
    // comes before "Medium", while "l" with index 3 is last. By id or by place in the map "m"
    // would come before "s".
    QCOMPARE(sizeIds(*product.scale()), (QStringList{"s", "m", "l"}));
    // The media of "s" are empty, so it reports the default image, unlike the product above with
    // its own picture.
    QVERIFY(product.scale()->productSizes()->get("s")->hasDefaultImage());

    QStringList translated;
    // A translation is keyed by class name, object id and field, with the language in
    // translationId. followsLanguage() answers to the first three.
    for (const auto &data : product.takeTranslations())
        translated.append(data.context + ' ' + data.sourceText + ' ' + data.disambiguation + ' ' + data.translationId);
    QCOMPARE(translated,
             (QStringList{"Product pizza name ru", "Product pizza description en", "ProductScale scale name ru",
                          "ProductSize l name ru"}));
}

void ProductTest::refusesBadMap_data()
{
    QTest::addColumn<QVariantMap>("map");
    QTest::addColumn<QList<QByteArray>>("messages");

    // The value is JSON text, so a string brings its own quotes: R"("true")" is the text and not
    // the flag.
    const auto row = [](const char *name, const char *key, const char *value, const char *message) {
        QTest::newRow(name) << withValue(pizza(), key, value) << QList<QByteArray>{message};
    };
    row("empty id", "id", R"("")", "Bad value for Product's uuid");
    row("text as flag", "allowedForSale", R"("true")", "Bad value for Product's enabled/allowedForSale (pizza)");
    row("no name", "name", "-", "Bad value for Product's name (pizza)");
    row("null media", "media", "null", "Bad value for Product's media (pizza)");
    row("unknown role", "media", R"({"Wall": {}})",
        "Bad value for Product's media data: Got unknown media role: 'Wall') (pizza)");
    row("no description", "description", "null", "Bad value for Product's description (pizza)");
    row("no food value", "foodValueCaloricity", "-", "Bad value for Product's foodValueCaloricity (pizza)");
    row("numeric number", "number", "42", "Bad value for Product's number (pizza)");
    row("one barcode", "barcodes", R"("460")", "Bad value for Product's barcodes (pizza)");
    row("no price", "price", "-", "Bad value for Product's price (pizza)");
    row("no units", "measuringUnitName", "null", "Bad value for Product's units (pizza)");
    row("no age", "ageRestricted", "0", "Bad value for Product's prohibitedToMinors (pizza)");
    row("no marking", "marked", "null", "Bad value for Product's marked (pizza)");
    row("no tags", "tags", "null", "Bad value for Product's tag (pizza)");
    row("no scale", "scale", "-", "Bad value for Product's scale (pizza)");

    // A failure is reported from the inside out. A bad size gives its own message, then noSize
    // from the scale and noScale from the product; a fault in the scale itself gives the reason
    // and noScale.
    const QByteArray noScale = "Could not create Scale for product (pizza), halting";
    const QByteArray noSize = "Could not create Size for Scale (scale), halting";
    QTest::newRow("no sizes") << pizzaWithScale("sizes", "[]")
                              << QList<QByteArray>{"ProductScale has no sizes (scale)", noScale};
    QTest::newRow("unnamed scale") << pizzaWithScale("name", "\"\"")
                                   << QList<QByteArray>{"Bad value for ProductScale's name (scale)", noScale};
    QTest::newRow("fraction as index") << pizzaWithScale(
        "menuIndex", "1.5", 1) << QList<QByteArray>{"Bad value for ProductSize's menuIndex (m)", noSize, noScale};
    QTest::newRow("size without stop flag")
        << pizzaWithScale("allowedForSale", "-", 1)
        << QList<QByteArray>{"Bad value for Product's enabled/allowedForSale (m)", noSize, noScale};
}

void ProductTest::refusesBadMap()
{
    QFETCH(QVariantMap, map);
    QFETCH(QList<QByteArray>, messages);

    // Every message has to come, or the test fails, so a row also proves that the refusal reached
    // the product.
    for (const QByteArray &message : messages)
        QTest::ignoreMessage(QtCriticalMsg, message);
    const Product product(map, nullptr);
    QVERIFY(!product.isValid());
    // A refused product has no scale, so callers must test isValid() or the pointer before they
    // use it.
    QVERIFY(!product.scale());
}

void ProductTest::readsMarking_data()
{
    QTest::addColumn<QByteArray>("marked");
    QTest::addColumn<QByteArray>("gtin");
    QTest::addColumn<int>("type");
    QTest::addColumn<bool>("valid");

    QTest::newRow("full") << QByteArray(R"("OSU")") << QByteArray(R"("0460")") << 1 << true;
    // The type is read although the product is refused: marked() still gives 1.
    QTest::newRow("no gtin") << QByteArray(R"("OSU")") << QByteArray("-") << 1 << false;
    QTest::newRow("gtin not needed") << QByteArray(R"("Permissive")") << QByteArray("null") << 2 << true;
    // The name is compared with its case, so "osu" is not "OSU". It gives -1, and such a product
    // stays valid without a gtin.
    QTest::newRow("unknown type") << QByteArray(R"("osu")") << QByteArray("-") << -1 << true;
}

void ProductTest::readsMarking()
{
    QFETCH(QByteArray, marked);
    QFETCH(QByteArray, gtin);
    QFETCH(int, type);
    QFETCH(bool, valid);

    if (!valid)
        QTest::ignoreMessage(QtCriticalMsg, "Bad value for Product's gtin in marked product (pizza)");
    // pizza() has no gtin of its own, so the outer call can add one to the map that the inner call
    // has marked.
    const Product product(withValue(withValue(pizza(), "marked", marked), "gtin", gtin), nullptr);
    QCOMPARE(int(product.marked()), type);
    QCOMPARE(product.isValid(), valid);
}

void ProductTest::choosesActiveSize_data()
{
    QTest::addColumn<QVariantMap>("map");
    QTest::addColumn<QByteArray>("warning");
    QTest::addColumn<QString>("active");

    QTest::newRow("default") << pizza() << QByteArray() << "m";
    // An unknown default leads to the first size in the order shown, "s", and does so without a
    // warning.
    QTest::newRow("unknown default") << pizzaWithScale("defaultSize", "\"xl\"") << QByteArray() << "s";
    // Position 1 in the JSON list is "m", the default size. When it is hidden or stopped, the
    // choice falls on "s" again, this time with a warning.
    QTest::newRow("default hidden") << pizzaWithScale("hideInProduct", "true", 1)
                                    << QByteArray("ProductScale (scale) has it's default size (m) hidden") << "s";
    QTest::newRow("default stopped") << pizzaWithScale("allowedForSale", "false", 1)
                                     << QByteArray(
                                            "ProductScale (scale) has it's default size (m) not allowed for sale")
                                     << "s";
}

void ProductTest::choosesActiveSize()
{
    QFETCH(QVariantMap, map);
    QFETCH(QByteArray, warning);
    QFETCH(QString, active);

    if (!warning.isEmpty())
        QTest::ignoreMessage(QtWarningMsg, warning);
    const Product product(map, nullptr);
    QVERIFY(product.isValid());
    QCOMPARE(product.scale()->activeSize()->uuid(), active);
    // With a scale, the product's price is that of the active size and not its own 9.
    QCOMPARE(product.price(), product.scale()->activeSize()->price());
}

void ProductTest::priceFollowsSize()
{
    const Product product(pizza(), nullptr);
    // Watches from before the first selection, when "m" is active at 400.5. The change to "l" must
    // give the one signal counted below.
    const QSignalSpy priceChanged(&product, &Product::priceChanged);
    product.scale()->selectSize("l");
    QCOMPARE(product.price(), 500.0);
    QVERIFY(!product.scale()->productSizes()->get("m")->isSelected());
    // An unknown size is ignored: "l" stays selected at 500 and no second signal is sent.
    product.scale()->selectSize("xl");
    QCOMPARE(product.price(), 500.0);
    QCOMPARE(priceChanged.count(), 1);

    // A null scale is allowed, unlike a missing one, and the product then falls back on its own
    // price.
    const Product plain(withValue(pizza(), "scale", "null"), nullptr);
    QVERIFY(plain.isValid());
    QCOMPARE(plain.price(), 9.0);
}

void ProductTest::copiesFollowStopList()
{
    const Product product(pizza(), nullptr);
    ProductScale &menu = *product.scale();
    // The last argument decides whether the copy is independent. With false it follows the stop
    // list of its source, with true it keeps the state it was copied with.
    auto card = std::make_unique<ProductScale>(menu, nullptr, false);
    const ProductScale basket(*card, nullptr, false);
    const ProductScale independent(menu, nullptr, true);
    // basket was copied from card and not from menu, so it must not need card to hear of changes
    // in menu.
    card.reset(); // the guest has left the card, and the line stays in the basket

    const QSignalSpy enabledChanged(&basket, &ProductScale::isEnabledChanged);
    for (ProductSize *size : *menu.productSizes())
        size->update_isEnabled(false);
    QVERIFY(!basket.isEnabled());
    QVERIFY(independent.isEnabled());
    // One size on sale is enough to enable the scale. For hiding it is the reverse: the scale is
    // hidden once all its sizes are.
    menu.productSizes()->get("l")->update_isEnabled(true);
    QVERIFY(basket.isEnabled());
    QVERIFY(!enabledChanged.isEmpty());

    for (ProductSize *size : *menu.productSizes())
        size->update_hidden(true);
    QVERIFY(basket.hidden());

    // Following covers the stop list and hiding but not the choice of size, so a selection in the
    // menu leaves the line in the basket alone.
    menu.selectSize("l");
    QCOMPARE(basket.activeSize()->uuid(), QString("m"));
}

void ProductTest::limitsSizesForCombo()
{
    const Product product(pizza(), nullptr);
    // The list is wrapped in an object because menuJson() returns a map.
    const auto sizes = [](const QByteArray &list) { return menuJson("{\"sizes\":" + list + '}')["sizes"].toList(); };

    const ProductScale scale(*product.scale(),
                             sizes(R"([{"sizeId": "l", "priceModificationAmount": 99.9}, {"sizeId": "s"}])"), nullptr);
    QVERIFY(scale.isValid());
    // The sizes keep the order of the source scale, not that of the list. The default "m" is not
    // among them, so the first one, "s", becomes active.
    QCOMPARE(sizeIds(scale), (QStringList{"s", "l"}));
    QCOMPARE(scale.activeSize()->uuid(), QString("s"));
    // A limited size costs its priceModificationAmount instead of its menu price: 99.9 for "l" and
    // not 500, and 0 for "s", which names none.
    QCOMPARE(scale.price(), 0.0);
    QCOMPARE(scale.productSizes()->get("l")->price(), 99.9);

    product.scale()->productSizes()->get("l")->update_hidden(true);
    QVERIFY(scale.productSizes()->get("l")->hidden());
    // "s" is still visible. The scale built next holds nothing but the hidden "l", and so it is
    // hidden.
    QVERIFY(!scale.hidden());
    QVERIFY(ProductScale(*product.scale(), sizes(R"([{"sizeId": "l"}])"), nullptr).hidden());

    QTest::ignoreMessage(QtCriticalMsg, "Could not find an allowed size xl");
    // One unknown size spoils the whole scale, even though "l" was found.
    QVERIFY(!ProductScale(*product.scale(), sizes(R"([{"sizeId": "l"}, {"sizeId": "xl"}])"), nullptr).isValid());
    QTest::ignoreMessage(QtCriticalMsg, "Mutated scale scale is empty");
    QVERIFY(!ProductScale(*product.scale(), {}, nullptr).isValid());
}

void ProductTest::shrinksToDefaultSize()
{
    const Product product(pizza(), nullptr);
    product.scale()->productSizes()->get("m")->update_isEnabled(false);
    ProductScale scale(*product.scale(), nullptr, false);
    scale.selectSize("l");

    // The selected "l" is dropped and the default "m" takes its place at 400.5, although "m" is
    // stopped. So the scale is not enabled afterwards.
    scale.shrinkScaleToDefaultSizeOnly();
    QCOMPARE(sizeIds(scale), QStringList{"m"});
    QCOMPARE(scale.price(), 400.5);
    QVERIFY(!scale.isEnabled());
    product.scale()->productSizes()->get("l")->update_isEnabled(false); // of no interest any more
    product.scale()->productSizes()->get("m")->update_isEnabled(true);
    // The remaining size still follows the menu after the shrinking, and the stopped "l" no longer
    // counts.
    QVERIFY(scale.isEnabled());
}

void ProductTest::followsLanguage()
{
    class Translator : public QTranslator
    {
        // A QTranslator that has loaded no file counts as empty, and installTranslator() returns
        // early for an empty one.
        bool isEmpty() const override { return false; }
        QString translate(const char *context, const char *sourceText, const char *field, int) const override
        {
            // Answers for the name of the pizza alone; a null QString means that there is no
            // translation.
            return QByteArray(context) + sourceText + field == "Productpizzaname" ? "Пицца" : QString();
        }
    };

    const Product product(pizza(), nullptr);
    QCOMPARE(product.name(), QString("Pizza"));
    Translator translator;
    QCoreApplication::installTranslator(&translator);
    // The product is older than the translator, so the name has to be looked up anew and not kept
    // from construction.
    QCOMPARE(product.name(), QString("Пицца"));
    QCOMPARE(product.description(), QString()); // without a translation the menu's own text, though it is empty
    QCoreApplication::removeTranslator(&translator);
    QCOMPARE(product.name(), QString("Pizza"));
}

void ProductTest::isReadableFromQml()
{
    // The parent keeps ownership on this side; the engine may delete an object without a parent
    // that it got through newQObject().
    auto product = new Product(withValue(pizza(), "marked", "\"Permissive\""), this);
    QJSEngine engine;
    engine.globalObject().setProperty("product", engine.newQObject(product));
    const auto value = [&](const char *expression) { return engine.evaluate(expression).toString(); };
    // The strict comparison holds only if the enum arrives in JavaScript as a plain number.
    QCOMPARE(value("product.marked === 2"), QString("true"));
    QCOMPARE(value("product.scale.activeSize.price"), QString("400.5"));
    // get() also takes a position, here in the order shown: "s" is 0 and "m" is 1.
    QCOMPARE(value("product.scale.productSizes.get(1).imageId"), QString("m.png"));
    QCOMPARE(value("product.tags.isEmpty"), QString("true"));
}

QTEST_GUILESS_MAIN(ProductTest)
#include "producttest.moc"
