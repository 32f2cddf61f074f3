/*
 * Fixes the rounding, the limits and the text form of money values, which are counted in whole
 * hundredths as 64-bit integers. Expected values are integers or texts, so no binary fraction
 * blurs the comparison. Throughout, halves go away from zero, and what does not fit ends at a
 * limit instead of wrapping round.
 */
#include "money.h"

#include <QTest>

#include <limits>

using Money = dec::decimal<2>;

class MoneyTest : public QObject
{
    Q_OBJECT

private slots:
    void convertsFromDouble_data();
    void convertsFromDouble();
    void writesText_data();
    void writesText();
    void multipliesAndDivides_data();
    void multipliesAndDivides();
    void multDivRounds_data();
    void multDivRounds();
};

void MoneyTest::convertsFromDouble_data()
{
    QTest::addColumn<double>("value");
    QTest::addColumn<qint64>("hundredths");

    QTest::newRow("zero") << 0.0 << 0LL;
    QTest::newRow("whole") << 250.0 << 25000LL;
    QTest::newRow("not exact in binary") << 19.99 << 1999LL;
    // The sum is slightly more than 0.3 in binary and must still give 30.
    QTest::newRow("sum of tenths") << 0.1 + 0.2 << 30LL;
    QTest::newRow("half a hundredth") << 0.005 << 1LL;
    QTest::newRow("below half a hundredth") << 0.0049 << 0LL;
    // Stored as 1.00499999999999989, so it lies below the half and gives 100, not 101.
    QTest::newRow("half that binary holds too small") << 1.005 << 100LL;
    QTest::newRow("the same without a whole part") << 0.285 << 28LL;
    // Less its whole part this is 0.11499999999999999, and a hundred times that rounds to 11.5 in
    // double arithmetic; 11.5 goes up to 12, which makes 112 with the whole part.
    QTest::newRow("half that is exact without the whole part") << 1.115 << 112LL;
    // A hundred times this is 434.99999999999994, so cutting off the fraction would lose a
    // hundredth.
    QTest::newRow("amount that binary holds too small") << 4.35 << 435LL;
    QTest::newRow("half that binary holds exactly") << 0.125 << 13LL;
    QTest::newRow("negative") << -19.99 << -1999LL;
    QTest::newRow("negative without a whole part") << -0.5 << -50LL;
    QTest::newRow("negative half") << -0.125 << -13LL;
    // 99.9 hundredths round to 100, which must carry into the whole part: 1.00.
    QTest::newRow("rest that fills the unit") << 0.999 << 100LL;
    QTest::newRow("negative rest that fills the unit") << -2.996 << -300LL;
    QTest::newRow("large") << 123456789012.34 << 12345678901234LL;
    // What is not a number becomes zero.
    QTest::newRow("not a number") << std::numeric_limits<double>::quiet_NaN() << 0LL;
    // Values out of range stop at 9000000000000000 hundredths either way. That is below 2^53,
    // where a double still holds every whole number.
    QTest::newRow("too large") << 1e300 << 9000000000000000LL;
    QTest::newRow("minus infinity") << -std::numeric_limits<double>::infinity() << -9000000000000000LL;
}

void MoneyTest::convertsFromDouble()
{
    QFETCH(double, value);
    QFETCH(qint64, hundredths);

    QCOMPARE(Money(value).hundredths(), hundredths);
}

void MoneyTest::writesText_data()
{
    QTest::addColumn<qint64>("hundredths");
    QTest::addColumn<QString>("text");

    QTest::newRow("zero") << 0LL << "0.00";
    QTest::newRow("hundredths only") << 5LL << "0.05";
    // The whole part of -5 hundredths is 0 and has no sign, so the minus must be written
    // separately.
    QTest::newRow("negative hundredths only") << -5LL << "-0.05";
    QTest::newRow("tenths") << 1250LL << "12.50";
    QTest::newRow("negative whole") << -300LL << "-3.00";
    QTest::newRow("no grouping") << 123456789LL << "1234567.89";
    // This value has no positive counterpart in 64 bits, so simply negating it before writing
    // would overflow.
    QTest::newRow("smallest") << std::numeric_limits<qint64>::min() << "-92233720368547758.08";
}

void MoneyTest::writesText()
{
    QFETCH(qint64, hundredths);
    QFETCH(QString, text);

    QCOMPARE(Money::fromHundredths(hundredths).toString(), text);
}

void MoneyTest::multipliesAndDivides_data()
{
    QTest::addColumn<double>("a");
    QTest::addColumn<double>("b");
    QTest::addColumn<QString>("product");
    QTest::addColumn<QString>("quotient");

    QTest::newRow("whole") << 12.30 << 3.0 << "36.90"
                           << "4.10";
    // 19999 * 35 / 100 is 6999.65, rounded to 7000 hundredths. The quotient is exact: 19999 * 100
    // / 35 = 57140.
    QTest::newRow("weight") << 199.99 << 0.35 << "70.00"
                            << "571.40";
    // 5 * 10 / 100 is 0.5 of a hundredth, which goes up to 1.
    QTest::newRow("half up") << 0.05 << 0.10 << "0.01"
                             << "0.50";
    QTest::newRow("half down when negative") << -0.05 << 0.10 << "-0.01"
                                             << "-0.50";
    QTest::newRow("third") << 1.0 << 3.0 << "3.00"
                           << "0.33";
    // 100 * 100 / 600 is 16.67, hence 17 hundredths.
    QTest::newRow("sixth") << 1.0 << 6.0 << "6.00"
                           << "0.17";
    QTest::newRow("both negative") << -1.0 << -6.0 << "6.00"
                                   << "0.17";
    // Dividing by zero gives zero and does not stop the program.
    QTest::newRow("by zero") << 5.0 << 0.0 << "0.00"
                             << "0.00";
}

void MoneyTest::multipliesAndDivides()
{
    QFETCH(double, a);
    QFETCH(double, b);

    QTEST((Money(a) * Money(b)).toString(), "product");
    QTEST((Money(a) / Money(b)).toString(), "quotient");
}

void MoneyTest::multDivRounds_data()
{
    constexpr qint64 max = std::numeric_limits<qint64>::max();
    QTest::addColumn<qint64>("a");
    QTest::addColumn<qint64>("b");
    QTest::addColumn<qint64>("c");
    QTest::addColumn<qint64>("result");

    QTest::newRow("half away from zero") << 1LL << 5LL << 10LL << 1LL;
    // 5 / -10 is -0.5 and goes to -1, so rounding must heed the sign of the divisor.
    QTest::newRow("negative divisor") << 1LL << 5LL << -10LL << -1LL;
    QTest::newRow("just below half") << 1LL << 49LL << 100LL << 0LL;
    // 5 / 3 is 1.67, hence 2. An odd divisor has no whole half to compare the remainder with.
    QTest::newRow("odd divisor") << 5LL << 1LL << 3LL << 2LL;
    // The product needs 126 bits, though the result fits in 64 again.
    QTest::newRow("product beyond 64 bits") << max << max << max << max;
    // Twice the maximum does not fit, so the result stays at the maximum.
    QTest::newRow("result beyond 64 bits") << max << 2LL << 1LL << max;
}

void MoneyTest::multDivRounds()
{
    QFETCH(qint64, a);
    QFETCH(qint64, b);
    QFETCH(qint64, c);

    QTEST(dec::multDiv(a, b, c), "result");
}

QTEST_GUILESS_MAIN(MoneyTest)
#include "moneytest.moc"
