/*
 * Checks how a Position calculates and how it presents itself, both in the map from toMap() and in
 * the log. One helper builds a position from price and amount, the other from a final sum, which
 * leaves the unit price to be derived. Money is compared as text, so the number of decimals
 * matters as well as the value.
 */
#include "position.h"

#include <QTest>

using namespace veskfp;
using Money = dec::decimal<2>;

Q_DECLARE_METATYPE(Position)

static Position position(double price, double amount)
{
    Position result;
    result.name = QStringLiteral("Tea");
    result.price = Money(price);
    result.amount = Money(amount);
    return result;
}

static Position discounted(double sum, double amount)
{
    // The price of 1 does not show in the map, where the price comes from sum and amount, but the
    // log still prints it.
    Position result = position(1, amount);
    result.hasDiscount = true;
    result.sumWithDiscount = Money(sum);
    return result;
}

class PositionTest : public QObject
{
    Q_OBJECT

private slots:
    void countsExactly_data();
    void countsExactly();
    void tellsFiscalData();
    void writesToLog_data();
    void writesToLog();
};

void PositionTest::countsExactly_data()
{
    QTest::addColumn<Position>("line");
    QTest::addColumn<QString>("price");
    QTest::addColumn<QString>("amount");
    QTest::addColumn<QString>("sum");

    QTest::newRow("whole amount") << position(1.5, 2) << "1.50"
                                  << "2"
                                  << "3.00";
    QTest::newRow("fraction") << position(199.99, 0.75) << "199.99"
                              << "0.75"
                              << "149.99";
    // 0.33 x 0.5 is 0.165, and the half is rounded up to 0.17. A fractional amount is shown with
    // two decimals, a whole one with none.
    QTest::newRow("half a hundredth") << position(0.33, 0.5) << "0.33"
                                      << "0.50"
                                      << "0.17";
    QTest::newRow("below zero") << position(0.1, -3) << "0.10"
                                << "-3"
                                << "-0.30";
    // 2 / 3 is rounded to 0.67, yet the sum stays at the given 2.00 and is not recalculated as 3 x
    // 0.67 = 2.01.
    QTest::newRow("discount") << discounted(2, 3) << "0.67"
                              << "3"
                              << "2.00";
    QTest::newRow("discount on a fraction") << discounted(99.99, 0.35) << "285.69"
                                            << "0.35"
                                            << "99.99";
    // An amount of zero leaves no unit price to derive: it is told as 0.00, without a division by
    // zero, and the sum is kept.
    QTest::newRow("discount without amount") << discounted(2, 0) << "0.00"
                                             << "0"
                                             << "2.00";
}

void PositionTest::countsExactly()
{
    QFETCH(Position, line);
    const QVariantMap map = line.toMap();
    QTEST(map["price"].toString(), "price");
    QTEST(map["amountCrop"].toString(), "amount");
    QTEST(map["sum"].toString(), "sum");
}

void PositionTest::tellsFiscalData()
{
    Position line = position(1, 1);
    line.isSub = true;
    line.order = 4;
    const QVariantMap map = line.toMap();
    QCOMPARE(map["name"].toString(), QStringLiteral("> Tea"));
    QCOMPARE(map["order"].toUInt(), 4u);
    // The count reveals a key that was added to or lost from the map, even one that is not
    // compared here.
    QCOMPARE(map.size(), 10);
    const QVariantMap expected = {
        {"marked", QVariant::fromValue(MarkingType::None)},
        {"tag2108", -1},
        {"tag1212", 1},
        {"tag1023", "0.00"},
        {"tag2000", ""},
        {"tag1262", ""},
        {"tag1263", ""},
        {"tag1264", ""},
        {"tag1265", ""},
        {"adgCode", ""},
        {"dep", -1},
    };
    QCOMPARE(map["fiscalData"].toMap(), expected);
}

void PositionTest::writesToLog_data()
{
    QTest::addColumn<Position>("line");
    QTest::addColumn<QString>("text");

    Position line = position(1.5, 2);
    QTest::newRow("plain") << line << "Tea 1.50 x 2.00 = 3.00 No discount 0.00 2108: -1 1212: 1 ADG:  dep: -1";
    // Each row holds its own copy of the line, so later changes leave earlier rows alone. The last
    // row builds on the one before it and therefore still carries tag 2000.
    line = discounted(2, 3);
    line.fiscalData.marked = MarkingType::Permissive;
    line.fiscalData.tag2000 = QStringLiteral("0123");
    QTest::newRow("permissive") << line
                                << "Tea 1.00 x 3.00 = 3.00 Has discount 2.00 2108: -1 1212: 1 ADG:  dep: -1 "
                                   "1023: 0.00 2000: 0123";
    line.fiscalData.marked = MarkingType::OSU;
    line.fiscalData.tag1262 = QStringLiteral("030");
    QTest::newRow("sector requisite") << line
                                      << "Tea 1.00 x 3.00 = 3.00 Has discount 2.00 2108: -1 1212: 1 ADG:  dep: -1 "
                                         "1262: 030 1263:  1264:  1265:  1023: 0.00 2000: 0123";
}

void PositionTest::writesToLog()
{
    QFETCH(Position, line);
    QFETCH(QString, text);
    // This has to come before the output. The test fails if no message with exactly this text
    // follows.
    QTest::ignoreMessage(QtInfoMsg, qPrintable(text));
    qInfo() << line;
}

QTEST_GUILESS_MAIN(PositionTest)

#include "positiontest.moc"
