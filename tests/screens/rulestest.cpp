/*
 * Checks the rules for texts, addresses and points, which are plain functions and need neither a
 * kiosk nor a window. For the texts, the rule is already called while the table is built, and the
 * test only compares two strings. The other tables hold the input and call the rule in the test
 * itself.
 */
#include "rules.h"

#include <QtTest>

class RulesTest : public QObject
{
    Q_OBJECT

private slots:
    void writesTexts_data();
    void writesTexts();
    void checksEmail_data();
    void checksEmail();
    void limitsPoints_data();
    void limitsPoints();
};

void RulesTest::writesTexts_data()
{
    QTest::addColumn<QString>("actual");
    QTest::addColumn<QString>("expected");

    QTest::newRow("whole price") << Rules::priceText(1234567) << "1234567";
    QTest::newRow("half") << Rules::priceText(12.5) << "12.50";
    // In binary this product comes out slightly above 3, and must still be written without
    // decimals.
    QTest::newRow("whole but for rounding") << Rules::priceText(0.1 * 3 * 10) << "3";
    // Rounded to two decimals this is zero, whose sign must not be shown.
    QTest::newRow("no minus before nothing") << Rules::priceText(-0.001) << "0";
    QTest::newRow("no price") << Rules::priceText(qQNaN()) << "0";

    const QString mask = QStringLiteral("+7 (---) --- -- --");
    // Digits fill the dashes from the left, and dashes without a digit stay. The mask has ten of
    // them, so the eleventh digit in the next row is dropped.
    QTest::newRow("mask begun") << Rules::masked(mask, "9123") << "+7 (912) 3-- -- --";
    QTest::newRow("mask overfilled") << Rules::masked(mask, "91234567890") << "+7 (912) 345 67 89";
    QTest::newRow("phone with plus") << Rules::hiddenPhone("+79123456789") << "+7 912 *** ** 89";
    QTest::newRow("phone without") << Rules::hiddenPhone("89123456789") << "8 912 *** ** 89";
    QTest::newRow("too short for a phone") << Rules::hiddenPhone("912345678") << "";

    QTest::newRow("points below the limit") << Rules::pointsEntry("1", "5", 150) << "15";
    // Typing 9 after 15 would make 159, which is cut to the limit of 150.
    QTest::newRow("points beyond it") << Rules::pointsEntry("15", "9", 150) << "150";
    QTest::newRow("no leading zero") << Rules::pointsEntry("0", "5", 150) << "5";
    QTest::newRow("no points at all") << Rules::pointsEntry("", "7", 0) << "0";
}

void RulesTest::writesTexts()
{
    QFETCH(QString, actual);
    QTEST(actual, "expected");
}

void RulesTest::checksEmail_data()
{
    QTest::addColumn<QString>("address");
    QTest::addColumn<bool>("valid");

    QTest::newRow("plain") << "anna.k-2@mail.example.org" << true;
    QTest::newRow("two dots") << "an..na@example.org" << false;
    QTest::newRow("dot before the at") << "anna.@example.org" << false;
    QTest::newRow("no top domain") << "anna@example" << false;
    QTest::newRow("line end behind") << "anna@example.org\n" << false;
    // "@example.org" has 12 characters, so 242 letters make exactly 254, and one more is too long.
    QTest::newRow("254 characters") << QString(242, 'a') + "@example.org" << true;
    QTest::newRow("255 characters") << QString(243, 'a') + "@example.org" << false;
}

void RulesTest::checksEmail()
{
    QFETCH(QString, address);
    QTEST(Rules::isEmail(address), "valid");
}

void RulesTest::limitsPoints_data()
{
    QTest::addColumn<int>("maxSum");
    QTest::addColumn<double>("remainingSum");
    QTest::addColumn<int>("points");

    // The first number counts hundredths: 15099 is 150.99, of which 150 whole points can be used.
    // The smaller of the two limits wins.
    QTest::newRow("by the account") << 15099 << 500.0 << 150;
    QTest::newRow("by the order") << 100000 << 249.9 << 249;
    // Plain rounding down would give 249 here and cost the guest a point.
    QTest::newRow("order a hair below a whole sum") << 100000 << 249.99999999999997 << 250;
    QTest::newRow("paid too much") << 100000 << -5.0 << 0;
}

void RulesTest::limitsPoints()
{
    QFETCH(int, maxSum);
    QFETCH(double, remainingSum);
    QTEST(Rules::maxPoints(maxSum, remainingSum), "points");
}

QTEST_GUILESS_MAIN(RulesTest)
#include "rulestest.moc"
