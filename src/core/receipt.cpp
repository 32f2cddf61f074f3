/*
 * Turns a basket into the lines and payments of a fiscal receipt. `Receipt::fromBasket` first
 * checks that each good still has its products, because the functions that build the lines
 * dereference them without asking. A dish becomes a line followed by its options, a package a
 * header followed by its dishes, and payments are summed by type. Amounts are rounded to
 * hundredths on the way and can miss the basket's sum, so `balanced` comes last.
 */
#include "receipt.h"

#include "basket.h"
#include "corelog.h"
#include "groupmodifier.h"
#include "package.h"
#include "paymenttype.h"
#include "product.h"

#include <cmath>

using veskfp::MarkingType;
using veskfp::Position;
using Money = dec::decimal<2>;

// Only tag1023 is scaled by the multiplier. A tag missing from the map becomes 0 or an empty
// string, but a missing dep becomes -1, which keeps it apart from a dep of 0.
static veskfp::FiscalData fiscalData(const Product &product, const QVariantMap &tags, double multiplier)
{
    const auto tag = [&tags](const char *key) { return tags.value(QLatin1String(key)); };
    return {.marked = product.marked(),
            .tag2108 = tag("2108").toInt(),
            .tag1212 = tag("1212").toInt(),
            .tag1023 = Money(tag("1023").toDouble() * multiplier),
            .tag2000 = product.gtin(),
            .tag1262 = tag("1262").toString(),
            .tag1263 = tag("1263").toString(),
            .tag1264 = tag("1264").toString(),
            .tag1265 = tag("1265").toString(),
            .adgCode = tag("adgCode").toString(),
            .dep = tags.value(QStringLiteral("dep"), -1).toInt()};
}

/// A line carries its own sum when it is cheaper than the menu says, and when price times amount is not that sum: a
/// weight has three decimals and the line's amount two.
static void setOwnSum(Position &position, double menuSum, double sum, double multiplier)
{
    // Price and amount must be set before this, since `position.sum()` is compared. At 10.00 a
    // unit, 0.333 units cost 3.33, but the amount is kept as 0.33 and gives 3.30, so the line gets
    // 3.33 as its own sum.
    const Money ownSum(sum * multiplier);
    if (Money(menuSum) == Money(sum) && position.sum() == ownSum)
        return;
    position.hasDiscount = true;
    // A dish that costs less than its options comes here with a negative sum. It stops at zero,
    // and `dishWithOptions` takes the rest off the options.
    position.sumWithDiscount = std::max(ownSum, Money());
    qCDebug(CORE) << "Sum with discount: " << position.sumWithDiscount.toDouble();
}

Position dishPosition(const Dish *dish, double multiplier)
{
    const Product &product = *dish->product();
    const bool isFree = Money(dish->sum()) == Money();

    Position position;
    position.name = dish->defaultName();
    if (const ProductSize *size = dish->scale() ? dish->scale()->activeSize() : nullptr)
        position.name += QLatin1String(" - ") + size->defaultName();
    position.amount = Money(multiplier * dish->amount());
    position.price = Money(isFree ? 0 : dish->originalProductPrice());
    position.tax = Money(product.taxPercent());
    position.fiscalData = fiscalData(product, dish->fiscalData, multiplier);
    if (product.marked() == MarkingType::Permissive)
        position.fiscalData.tag2000 = dish->markingCode;

    qCDebug(CORE) << "Dish name:" << position.name << "original price:" << dish->originalProductPrice()
                  << "position price:" << position.price.toDouble() << "amount:" << dish->amount()
                  << "multiplier:" << multiplier << "extrasSum:" << dish->extrasSum() << "sum:" << dish->sum()
                  << "marked" << product.marked() << "gtin" << product.gtin() << "markingCode" << dish->markingCode
                  << "fiscalData" << dish->fiscalData;
    // The sum of the dish includes its options, which have lines of their own, so they are taken
    // off first: 12.00 with 2.00 of options leaves 10.00.
    if (!isFree)
        setOwnSum(position, dish->originalProductPrice() * dish->amount(), dish->sum() - dish->extrasSum(), multiplier);
    return position;
}

static Position modPosition(const Modifier &modifier, double multiplier)
{
    const Product &product = *modifier.product();

    Position position;
    position.name = modifier.defaultName();
    position.amount = Money(multiplier * modifier.amount());
    position.price = Money(modifier.price());
    position.tax = Money(product.taxPercent());
    position.isSub = true;
    position.fiscalData = fiscalData(product, modifier.fiscalData(), multiplier);

    qCDebug(CORE) << "Modifier name:" << position.name << "price:" << modifier.price() << "amount:" << modifier.amount()
                  << "multiplier:" << multiplier << "sum:" << modifier.sum() << "marked" << product.marked() << "gtin"
                  << product.gtin() << "fiscalData" << modifier.fiscalData();
    setOwnSum(position, modifier.price() * modifier.amount(), modifier.sum(), multiplier);
    return position;
}

namespace
{
/// In how many equal lines an amount of a good is printed, and which share of it each has.
struct Pieces {
    Pieces(const Good &good, double amount, bool splitMarkedProducts)
    {
        // An amount of 3 gives a count and a divisor of 3, so each line has a third of it, which
        // is 1. An amount below one half rounds to zero and stays on one line.
        if (splitMarkedProducts && good.product()->marked() != MarkingType::None && std::lround(amount) > 0) {
            count = std::lround(amount);
            divisor = amount;
        }
    }

    long count = 1;
    double divisor = 1;
};
} // namespace

QList<Position> modPositions(const QList<Modifier *> &modifiers, double multiplier, bool splitMarkedProducts)
{
    QList<Position> positions;
    for (const Modifier *modifier : modifiers) {
        // Must come before the product is used: `hasProducts` lets an option without an amount
        // pass even if its product is gone.
        if (modifier->amount() <= 0)
            continue;
        // Two dishes with three of a marked option each make six pieces. The multiplier 2 divided
        // by 6 is a third, and a third of the option's amount 3 is 1 for each line.
        const Pieces pieces(*modifier, multiplier * modifier->amount(), splitMarkedProducts);
        for (long piece = 0; piece < pieces.count; ++piece)
            positions.append(modPosition(*modifier, multiplier / pieces.divisor));
    }
    return positions;
}

static QList<Modifier *> optionsOf(const Dish &dish)
{
    QList<Modifier *> options = dish.modifiers()->toList();
    for (const GroupModifier *group : *dish.groupModifiers())
        options += group->modifiers()->toList();
    return options;
}

static bool hasProducts(const Dish *dish)
{
    if (!dish || !dish->product())
        return false;
    const QList<Modifier *> options = optionsOf(*dish);
    return std::all_of(options.begin(), options.end(),
                       [](const Modifier *option) { return option->amount() <= 0 || option->product(); });
}

// A good that is neither a package nor a dish fails, because the cast gives null, and so does a
// package with a null active dish in a group. `fromBasket` and `positionsOf` rely on this when
// they dereference both.
static bool hasProducts(const Good *good)
{
    if (const auto *package = qobject_cast<const Package *>(good)) {
        return std::all_of(package->groups()->begin(), package->groups()->end(),
                           [](const PackageGroup *group) { return hasProducts(group->activeDish()); });
    }
    return hasProducts(qobject_cast<const Dish *>(good));
}

static QList<Position> dishWithOptions(const Dish &dish, double multiplier, bool splitMarkedProducts)
{
    const Position position = dishPosition(&dish, multiplier);
    // The options are kept apart from the dish's line until the negative rest is spread, so that
    // it falls on them alone: a dish at 5.00 with options at 7.00 makes them give up 2.00.
    QList<Position> positions = modPositions(optionsOf(dish), multiplier * dish.amount(), splitMarkedProducts);
    // A dish that was priced below its options is free, and they give way for the rest.
    putOnDearest(positions, std::min(Money((dish.sum() - dish.extrasSum()) * multiplier), Money()));
    positions.prepend(position);
    return positions;
}

static QList<Position> positionsOf(const Dish &dish, bool splitMarkedProducts)
{
    QList<Position> positions;
    const Pieces pieces(dish, dish.amount(), splitMarkedProducts);
    for (long piece = 0; piece < pieces.count; ++piece)
        positions += dishWithOptions(dish, 1 / pieces.divisor, splitMarkedProducts);
    return positions;
}

static QList<Position> positionsOf(const Package &package, bool splitMarkedProducts)
{
    // The header is given no price here; the dishes after it bring their own, multiplied by the
    // package's amount.
    Position header;
    header.name = package.defaultName();
    header.amount = Money(package.amount());
    header.tax = Money(package.taxPercent());
    header.fiscalData.tag2108 = 0;

    QList<Position> positions{header};
    for (const PackageGroup *group : *package.groups())
        positions += dishWithOptions(*group->activeDish(), package.amount(), splitMarkedProducts);
    return positions;
}

/// One for each type of payment.
static QList<veskfp::Payment> paymentsOf(const Basket &basket)
{
    QList<PaymentType> types = Payments::paymentTypePresets().values();
    std::sort(types.begin(), types.end(), [](const auto &a, const auto &b) { return a.order < b.order; });

    QList<veskfp::Payment> payments;
    for (const PaymentType &type : std::as_const(types)) {
        Money sum;
        // Several payments with the same key add up to one, and a type whose sum is zero is left
        // out.
        for (const PaymentData &payment : basket.payments().values(type.externalKey))
            sum += Money::fromHundredths(payment.amount);
        if (sum != Money())
            payments.append({type.printName, sum, type.isFiscal});
    }
    return payments;
}

std::optional<Receipt> Receipt::fromBasket(const Basket &basket, const Options &options)
{
    QList<Position> positions;
    for (const Good *good : basket) {
        if (!hasProducts(good)) {
            qCCritical(CORE, "No receipt can be made: a product of the basket's line %s is gone",
                       qUtf8Printable(good->uuid()));
            return std::nullopt;
        }
        if (const auto *package = qobject_cast<const Package *>(good))
            positions += positionsOf(*package, options.splitMarkedProducts);
        else
            positions += positionsOf(*qobject_cast<const Dish *>(good), options.splitMarkedProducts);
    }

    // The back office may lower the prices after it has held a payment, and the lines have to meet what was taken.
    const Money sum(std::max(basket.sum(), basket.paidSum()));
    QList<veskfp::Payment> payments = paymentsOf(basket);
    if (options.plannedPayment) {
        // With 100.00 to pay and 30.00 already held, 70.00 is put down under the planned name. It
        // counts as fiscal, so `balanced` does not take it off the lines.
        Money rest = sum;
        for (const veskfp::Payment &payment : std::as_const(payments))
            rest -= payment.amount;
        // A payment of nothing would pass for one, and the refund, which finds none, could not return such a receipt.
        if (rest != Money())
            payments.append({*options.plannedPayment, rest, true});
    }
    return balanced(positions, sum, payments);
}
