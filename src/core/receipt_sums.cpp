/*
 * Makes the lines of a receipt agree with its payments to the hundredth. `Receipt::balanced`
 * corrects the lines to the sum of the sale, scales them down to the fiscal part, and then splits
 * lines whose sum does not follow from their unit price. Each step works on the sums that the one
 * before has left, so their order matters. `putOnDearest` settles what rounding leaves over.
 */
#include "receipt.h"

#include "corelog.h"

#include <numeric>

using veskfp::Position;
using Money = dec::decimal<2>;

static constexpr Money zero;
static constexpr Money one = Money::fromHundredths(100);

static Money sumOf(const QList<Position> &positions)
{
    return std::accumulate(positions.begin(), positions.end(), zero,
                           [](Money sum, const Position &position) { return sum + position.sum(); });
}

static void setSum(Position &position, Money sum)
{
    position.hasDiscount = true;
    position.sumWithDiscount = sum;
}

// The pointers lead into `positions`, so the list must not grow or shrink while they are in use.
// Equal sums keep their order.
static std::vector<Position *> dearestFirst(QList<Position> &positions)
{
    std::vector<Position *> sorted;
    for (Position &position : positions)
        sorted.push_back(&position);
    std::stable_sort(sorted.begin(), sorted.end(), [](auto *a, auto *b) { return a->sum() > b->sum(); });
    return sorted;
}

void putOnDearest(QList<Position> &positions, Money difference)
{
    for (Position *position : dearestFirst(positions)) {
        // Taking 5.00 off lines of 3.00 and 2.50 empties the first and leaves 0.50 on the second.
        // A positive difference goes to the first line whole.
        const Money share = std::max(difference, -position->sum());
        if (share == zero)
            return;
        setSum(*position, position->sum() + share);
        difference -= share;
    }
}

/// Only if the line need not be given a discount for it.
static bool absorb(Position &position, Money difference)
{
    if (position.sum() + difference < zero)
        return false;
    if (position.hasDiscount) {
        position.sumWithDiscount += difference;
        return true;
    }
    // The price changes only by whole hundredths: 0.02 over an amount of 2.00 adds 0.01, but over
    // 3.00 it does not divide. Zero is tested first, as the remainder would divide by it.
    if (position.amount == zero || difference.hundredths() * 100 % position.amount.hundredths() != 0)
        return false;
    position.price += difference / position.amount;
    return true;
}

static void correctRounding(QList<Position> &positions, Money basketSum)
{
    const Money positionsSum = sumOf(positions);
    qCDebug(CORE, "Basket sum: %f", basketSum.toDouble());
    qCDebug(CORE, "Positions sum: %f", positionsSum.toDouble());
    const Money difference = basketSum - positionsSum;
    if (difference == zero)
        return;

    qCInfo(CORE, "Fixing cents difference caused by rounding errors: %ld", long(difference.hundredths()));
    for (Position *position : dearestFirst(positions)) {
        if (absorb(*position, difference))
            return;
    }
    putOnDearest(positions, difference);
}

/// To the tax office what was paid with points or a gift card is a discount on every line.
static void spreadNonFiscalPayments(QList<Position> &positions, const QList<veskfp::Payment> &payments)
{
    Money total;
    Money fiscal;
    for (const veskfp::Payment &payment : payments) {
        total += payment.amount;
        if (payment.isFiscal)
            fiscal += payment.amount;
    }
    if (total == fiscal)
        return;

    qCInfo(CORE,
           "Fiscalizable payments sum (%s) is less then the total sum (%s), going to split non-fiscal payments "
           "between items",
           qUtf8Printable(fiscal.toString()), qUtf8Printable(total.toString()));
    // Multiplying comes first for precision: with 10.00 of 15.00 fiscal, a line of 10.00 becomes
    // 6.67, while the quotient alone would round to 0.67 and give 6.70.
    for (Position &position : positions)
        setSum(position, position.sum() * fiscal / total);

    const Money difference = fiscal - sumOf(positions);
    if (difference == zero)
        return;
    qCInfo(CORE, "Fixing cents difference caused by splitting non-fiscal payments between items: %ld",
           long(difference.hundredths()));
    putOnDearest(positions, difference);
}

/// Takes off the line a part that carries what its unit price cannot say: 3 for 10.00 are 1 for 3.34 and 2 for 6.66.
static std::optional<Position> splitOff(Position &position)
{
    const Money sum = position.sum();
    const Money actualPrice = position.unitPrice();
    const Money actualSum = actualPrice * position.amount;
    // The part is 1 for amounts above one, 0.10 from there down to 0.10, and 0.01 below that. An
    // amount no larger than its step stays whole.
    const Money step = position.amount > one ? one : Money::fromHundredths(position.amount.hundredths() < 10 ? 1 : 10);
    if (actualSum == sum || position.amount <= step)
        return std::nullopt;

    qCInfo(CORE) << "Splitting position" << position.name << "sumWithDiscount:" << sum.toDouble()
                 << "amount:" << position.amount.toDouble() << "actualPrice:" << actualPrice.toDouble()
                 << "actualSum:" << actualSum.toDouble();
    Position part = position;
    part.amount = step;
    part.fiscalData.tag1023 = position.fiscalData.tag1023 * step / position.amount;
    position.amount -= step;
    position.fiscalData.tag1023 -= part.fiscalData.tag1023; // or the marked quantity is registered twice
    const Money kept = actualPrice * position.amount;
    // With a unit price that was rounded up, the rest may cost more than the line: 4 for 0.02 at
    // 0.01 would keep 0.03. It then keeps nothing, and the part carries the whole sum.
    position.sumWithDiscount = kept <= sum ? kept : zero;
    part.sumWithDiscount = sum - position.sumWithDiscount;
    return part;
}

Receipt Receipt::balanced(QList<Position> positions, Money sum, const QList<veskfp::Payment> &payments)
{
    correctRounding(positions, sum);
    spreadNonFiscalPayments(positions, payments);

    Receipt receipt{{}, payments};
    for (Position &position : positions) {
        if (const std::optional<Position> part = splitOff(position))
            receipt.positions.append(*part);
        receipt.positions.append(position);
    }
    quint32 order = 0;
    // Numbering waits for the splitting, so that each part gets a number of its own, from 1
    // upwards.
    for (Position &position : receipt.positions)
        position.order = ++order;
    return receipt;
}
