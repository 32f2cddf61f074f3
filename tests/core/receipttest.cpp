/*
 * Checks how a basket, or a bare list of positions, becomes the positions and payments of a fiscal
 * receipt. Table rows and random rounds hand positions straight to Receipt::balanced; the other
 * tests fill a basket from the demo menu and go through Receipt::fromBasket. The common thread is
 * that the lines have to meet the fiscal payments to the cent, so discounts and points are spread
 * over them, and a line is split where whole cents per unit cannot do it.
 */
#include "receipt.h"
#include "basket.h"
#include "demomenu.h"
#include "groupmodifier.h"
#include "pricing.h"
#include "testmenu.h"

#include <QLoggingCategory>
#include <QRandomGenerator>
#include <QTest>

using veskfp::Position;
using Money = dec::decimal<2>;

class ReceiptTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    // The tests share one basket, so dishes or payments left in it would turn up in the next
    // test's receipt.
    void cleanup() { basket.clear(); }

    void balances_data();
    void balances();
    void alwaysAddsUpForRegistrar();

    void seesNoDiscountInLastDigits();
    void keepsWeighedLinesSumOnThatLine();
    void takesDeepDiscountOffOwnOptions();
    void splitsMarkedGoods();
    void listsComboUnderItsHeader();
    void putsDownPaymentsByType();
    void registersWhatWasPaidBeyondNewPrice();
    void refusesLineWithoutProduct();

private:
    Dish *add(const QString &id, double amount = 1);
    QStringList lines(const Receipt::Options &options = {}) const;

    DemoMenu demoMenu;
    TestMenu menu;
    Basket basket;
};

/// "3 x 2.50", with "= 7.00" for a line that has a sum of its own.
static QStringList texts(const Receipt &receipt)
{
    // The amount goes through a double so that 2.00 reads as 2, while prices and sums keep both
    // decimals.
    QStringList lines;
    for (const Position &line : receipt.positions) {
        lines << QString("%1 x %2").arg(line.amount.toDouble()).arg(line.price.toString())
                + (line.hasDiscount ? " = " + line.sumWithDiscount.toString() : "");
    }
    return lines;
}

// Reads back what texts() writes. "1 x 3.00 = 2.00" gives five words with the line's own sum at
// index 4; a text without one has only three, so value() is used there because it bears an index
// out of range.
static Position line(const QString &text)
{
    const QStringList words = text.split(' ');
    Position position;
    position.amount = Money(words[0].toDouble());
    position.price = Money(words[2].toDouble());
    position.hasDiscount = words.size() > 3;
    position.sumWithDiscount = Money(words.value(4).toDouble());
    return position;
}

// The points are not fiscal and the card covers the rest: of 12 with 2 in points, the lines have
// to come to 10.
static QList<veskfp::Payment> payments(Money sum, Money nonFiscal)
{
    return {{"Points", nonFiscal, false}, {"Card", sum - nonFiscal, true}};
}

void ReceiptTest::initTestCase()
{
    QLoggingCategory::setFilterRules("*.debug=false\n*.info=false");
    QVERIFY(menu.read(demoMenu.directory().toVariantMap()));
}

Dish *ReceiptTest::add(const QString &id, double amount)
{
    auto *dish = qobject_cast<Dish *>(menu.dish(id)->copy(nullptr));
    dish->setAmount(amount);
    basket.addGood(dish);
    // Tests go on changing this dish after it is in the basket and expect the receipt to follow.
    return dish;
}

QStringList ReceiptTest::lines(const Receipt::Options &options) const
{
    return texts(Receipt::fromBasket(basket, options).value());
}

void ReceiptTest::balances_data()
{
    QTest::addColumn<QStringList>("given");
    QTest::addColumn<double>("sum");
    QTest::addColumn<double>("nonFiscal");
    QTest::addColumn<QStringList>("expected");
    const auto row = [](const char *name, QStringList given, double sum, double nonFiscal, QStringList expected) {
        QTest::newRow(name) << given << sum << nonFiscal << expected;
    };

    row("nothing to do", {"2 x 5.00", "1 x 3.00 = 2.00"}, 12, 0, {"2 x 5.00", "1 x 3.00 = 2.00"});
    // The lines come to 14.00 and a cent is missing. The dearest has two units, so a cent on its
    // price would add two; the single 3.00 can carry it.
    row("the dearest line that can takes a cent by its price", {"1 x 1.00", "2 x 5.00", "1 x 3.00"}, 14.01, 0,
        {"1 x 1.00", "2 x 5.00", "1 x 3.01"});
    row("or by its discount", {"1 x 3.00", "1 x 9.00 = 8.00"}, 10.99, 0, {"1 x 3.00", "1 x 9.00 = 7.99"});
    // Both lines have two units, so neither price can take one cent. The dearer one is split, and
    // one of its units costs 5.01.
    row("none can", {"2 x 1.00", "2 x 5.00"}, 12.01, 0, {"2 x 1.00", "1 x 5.00 = 5.00", "1 x 5.00 = 5.01"});
    // 5.00 has to go, more than either line is worth: 4.00 comes off the dearer one and 1.00 off
    // the other.
    row("more than any line has", {"1 x 3.00", "1 x 4.00"}, 2, 0, {"1 x 3.00 = 2.00", "1 x 4.00 = 0.00"});
    row("points are a discount, and the first of equals gets the cent", {"1 x 4.00", "1 x 4.00", "1 x 4.00"}, 12, 2,
        {"1 x 4.00 = 3.34", "1 x 4.00 = 3.33", "1 x 4.00 = 3.33"});
    row("points pay all", {"3 x 4.00"}, 12, 12, {"3 x 4.00 = 0.00"});
    // 10.00 does not divide by three in whole cents, so one unit goes off at 3.34 and two stay at
    // 3.33, which is 6.66. The weighed line needs no split: 0.25 at 4.04 is 1.01.
    row("copies go before their origin", {"3 x 4.00 = 10.00", "0.25 x 8.00 = 1.01", "3 x 1.00 = 2.00"}, 13.01, 0,
        {"1 x 4.00 = 3.34", "2 x 4.00 = 6.66", "0.25 x 8.00 = 1.01", "1 x 1.00 = 0.66", "2 x 1.00 = 1.34"});
    // 0.05 over 8 units rounds to 0.01 each, or 0.08 together, so one unit bears the whole sum and
    // seven cost nothing.
    row("the rounded price is more than the sum", {"8 x 1.00 = 0.05"}, 0.05, 0, {"1 x 1.00 = 0.05", "7 x 1.00 = 0.00"});
}

void ReceiptTest::balances()
{
    QFETCH(QStringList, given);
    QFETCH(double, sum);
    QFETCH(double, nonFiscal);
    QFETCH(QStringList, expected);
    QList<Position> positions;
    std::transform(given.begin(), given.end(), std::back_inserter(positions), line);

    const Receipt receipt = Receipt::balanced(positions, Money(sum), payments(Money(sum), Money(nonFiscal)));
    QCOMPARE(texts(receipt), expected);
    // The last number has to equal the count of lines, so the copies made by a split must be
    // numbered too.
    QCOMPARE(int(receipt.positions.last().order), expected.size());
}

void ReceiptTest::alwaysAddsUpForRegistrar()
{
    // The fixed seed makes a failing round come back on the next run.
    QRandomGenerator random(1);
    // bounded() leaves out its upper limit, hence the one added: upTo(20) gives 0.00 to 0.20.
    const auto upTo = [&](qint64 most) { return Money::fromHundredths(random.bounded(int(most) + 1)); };

    for (int round = 0; round < 4000; ++round) {
        // Every other round has prices of at most 0.20, where a cent of rounding weighs most; the
        // others reach 900.00.
        const int dearest = round % 2 ? 20 : 90'000;
        QList<Position> positions;
        Money sum;
        for (int count = random.bounded(1, 7); count > 0; --count) {
            Position position;
            // Three in four amounts are whole, 1 to 8; the rest are weighed, 0.01 to 3.51, and
            // cannot be zero.
            position.amount = random.bounded(4) ? Money(random.bounded(1, 9)) : upTo(350) + Money(0.01);
            position.price = upTo(dearest);
            position.sumWithDiscount = upTo(position.sum().hundredths());
            position.hasDiscount = random.bounded(2);
            sum += position.sum();
            positions.append(position);
        }
        // Moves the sum up to 0.20 either way, so that the lines rarely fit it at once, but not
        // below zero.
        sum = std::max(sum + upTo(20) - upTo(20), Money());
        const Money nonFiscal = random.bounded(2) ? upTo(sum.hundredths()) : Money();

        const Receipt receipt = Receipt::balanced(positions, sum, payments(sum, nonFiscal));
        Money reckoned;
        for (const Position &position : receipt.positions) {
            QVERIFY(position.sum() >= Money() && position.amount > Money());
            reckoned += position.unitPrice() * position.amount;
        }
        // Price per unit times amount, added up over the lines, must give the fiscal part exactly,
        // with no tolerance.
        QCOMPARE(reckoned.hundredths(), (sum - nonFiscal).hundredths());
    }
}

void ReceiptTest::seesNoDiscountInLastDigits()
{
    // 3 x 179.90 is 539.70, so the sum set here is no discount, though a double holds neither
    // number exactly.
    add("nuggets", 3)->setRemoteSum(539.7);
    QCOMPARE(lines(), QStringList{"3 x 179.90"});
}

void ReceiptTest::keepsWeighedLinesSumOnThatLine()
{
    add("beer");
    add("ice-cream", 0.318);
    // 0.318 of 129.00 is 41.02, but the rounded 0.32 would make 41.28. The line keeps 41.02 as its
    // own sum, and the beer stays untouched.
    QCOMPARE(lines(), (QStringList{"1 x 219.00", "0.32 x 129.00 = 41.02"}));
}

void ReceiptTest::takesDeepDiscountOffOwnOptions()
{
    add("beer");
    Dish *burger = add("classic-burger");
    for (Modifier *option : *burger->modifiers())
        option->setAmount(option->price() > 0 ? 1 : 0);
    burger->setRemoteSum(30);
    // Burger and options cost 398.00 and only 30.00 is left. The 368.00 comes off these three
    // lines, 289 + 69 + 10, and none of it off the beer.
    QCOMPARE(lines(), (QStringList{"1 x 219.00", "1 x 289.00 = 0.00", "1 x 40.00 = 30.00", "1 x 69.00 = 0.00"}));
}

void ReceiptTest::splitsMarkedGoods()
{
    Dish *lemonade = add("lemonade", 3);
    lemonade->setRemoteSum(400);
    lemonade->markingCode = "code";
    lemonade->fiscalData = {{"1023", 3}, {"1212", 33}};
    add("beer", 2);
    QCOMPARE(lines({.splitMarkedProducts = true}),
             (QStringList{"1 x 149.00 = 133.34", "1 x 149.00 = 133.33", "1 x 149.00 = 133.33", "2 x 219.00"}));

    // The receipt is a temporary, so the tags are copied out of it. Each of the three units gets
    // the code and 1 of the quantity 3.
    const veskfp::FiscalData tags = Receipt::fromBasket(basket, {.splitMarkedProducts = true})->positions[1].fiscalData;
    QCOMPARE(tags.tag2000, "code");
    QCOMPARE(tags.tag1023, Money(1));
    QCOMPARE(tags.tag1212, 33);
    QCOMPARE(tags.dep, -1);

    // Split only for its price, the line shares its marked quantity out.
    const QList<Position> parts = Receipt::fromBasket(basket, {})->positions;
    // 400.00 over three splits into 1 x 133.34 and 2 x 133.33, so the quantity 3 is shared out as
    // 1 and 2.
    QCOMPARE(parts[0].fiscalData.tag1023, Money(1));
    QCOMPARE(parts[1].fiscalData.tag1023, Money(2));
}

void ReceiptTest::listsComboUnderItsHeader()
{
    auto *lunch = qobject_cast<Package *>(menu.package("burger-lunch")->copy(nullptr));
    const QStringList choices{"classic-burger", "fries", "cola"};
    for (int slot = 0; slot < choices.size(); ++slot)
        lunch->groups()->get(slot)->findDish(choices[slot])->select();
    // The choices and the amount have to be set before serialize(), since the answer prices what
    // is sent.
    lunch->setAmount(2);
    basket.addGood(lunch);
    const QJsonObject answer = Pricing(demoMenu, 10).package(QJsonObject::fromVariantMap(lunch->serialize()));
    lunch->synchronize(answer.toVariantMap(), false);

    const Receipt receipt = Receipt::fromBasket(basket, {}).value();
    QStringList mainLines;
    for (const Position &position : receipt.positions) {
        if (!position.isSub)
            mainLines << position.name + ": " + position.amount.toString() + " for " + position.sum().toString();
    }
    QCOMPARE(mainLines,
             (QStringList{"Burger lunch: 2.00 for 0.00", "Classic burger: 2.00 for 808.20",
                          "French fries - Regular: 2.00 for 0.00", "Cola - 0.3 l: 2.00 for 0.00"}));
}

void ReceiptTest::putsDownPaymentsByType()
{
    add("beer");
    basket.addPayment({"GIFT_CARD", 1000, {}, {}, {}});
    basket.addPayment({"GIFT_CARD", 900, {}, {}, {}});

    const Receipt receipt = Receipt::fromBasket(basket, {.plannedPayment = "Bank Card"}).value();
    QStringList paid;
    for (const veskfp::Payment &payment : receipt.payments)
        paid << payment.name + ' ' + payment.amount.toString() + (payment.isFiscal ? " fiscal" : "");
    // The two gift card payments, 10.00 and 9.00, become one that is not fiscal. The planned
    // payment takes the remaining 200.00, and the line is lowered to match.
    QCOMPARE(paid, (QStringList{"Gift Card 19.00", "Bank Card 200.00 fiscal"}));
    QCOMPARE(texts(receipt), QStringList{"1 x 219.00 = 200.00"});
}

// The back office prices the basket again after it has held a payment.
void ReceiptTest::registersWhatWasPaidBeyondNewPrice()
{
    add("classic-burger");
    basket.addPayment({"SBP", 30000, {}, {}, {}});
    // The burger costs 289.00 but 300.00 was paid, so its price is raised. Nothing is left for the
    // planned payment, which therefore does not appear.
    QCOMPARE(lines(), QStringList{"1 x 300.00"});
    QCOMPARE(Receipt::fromBasket(basket, {.plannedPayment = "Bank Card"})->payments.size(), 1);
}

void ReceiptTest::refusesLineWithoutProduct()
{
    add("beer");
    // The beer comes from the menu that is cleared here, the ice-cream from the one read after it.
    // One such stale line is enough to get no receipt at all.
    menu.clear();
    QVERIFY(menu.read(demoMenu.directory().toVariantMap()));
    add("ice-cream");
    QVERIFY(!Receipt::fromBasket(basket, {}));
}

QTEST_GUILESS_MAIN(ReceiptTest)
#include "receipttest.moc"
