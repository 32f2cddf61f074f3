/*
 * Checks how PaymentType judges the map it is built from. An unknown kind makes the object invalid
 * and logs a critical message with the accepted names, while every preset must be valid and have
 * its own place in the order.
 */
#include "paymenttype.h"

#include <QTest>

class PaymentTypeTest : public QObject
{
    Q_OBJECT

private slots:
    void refusesUnknownKinds_data();
    void refusesUnknownKinds();
    void presetsAreUsable();
};

void PaymentTypeTest::refusesUnknownKinds_data()
{
    QTest::addColumn<QVariantMap>("map");
    QTest::addColumn<QByteArray>("message");

    QTest::newRow("nothing") << QVariantMap()
                             << QByteArray("PaymentType::paymentMethodType Unknown payment method type: ''. Candidates "
                                           "are: Card, Preorder, Loyalty, External");
    // Case matters: 'card' is refused although 'Card' is a candidate.
    QTest::newRow("lower case") << QVariantMap{{"paymentMethodType", "card"}}
                                << QByteArray("PaymentType::paymentMethodType Unknown payment method type: 'card'. "
                                              "Candidates are: Card, Preorder, Loyalty, External");
    // External passes the first check, so this message comes from the second one, on
    // authInputType.
    QTest::newRow("input") << QVariantMap{{"paymentMethodType", "External"}, {"authInputType", "Keyboard"}}
                           << QByteArray("PaymentType::PaymentType Unknown auth input type: 'Keyboard'. Candidates "
                                         "are: NoInput, Screen, Scan");
}

void PaymentTypeTest::refusesUnknownKinds()
{
    QFETCH(QVariantMap, map);
    QFETCH(QByteArray, message);

    // Must stand before the constructor that logs. Qt also fails the test if the message does not
    // come.
    QTest::ignoreMessage(QtCriticalMsg, message);
    QVERIFY(!PaymentType(map).isValid);
}

void PaymentTypeTest::presetsAreUsable()
{
    const QHash<QString, PaymentType> presets = Payments::paymentTypePresets();
    QStringList inOrder = {"", "", "", "", ""};
    for (auto preset = presets.begin(); preset != presets.end(); ++preset) {
        QVERIFY2(preset->isValid, qPrintable(preset.key()));
        // order counts from 1, so points with order 1 lands at index 0. Two presets with the same
        // order would leave an empty slot and fail the comparison below.
        inOrder.replace(preset->order - 1, preset.key());
    }
    QCOMPARE(inOrder, (QStringList{"points", "card", "giftcard", "sbp", "preorder"}));
    QCOMPARE(presets["sbp"].printName, QString::fromUtf8("СБП"));
}

QTEST_GUILESS_MAIN(PaymentTypeTest)
#include "paymenttypetest.moc"
