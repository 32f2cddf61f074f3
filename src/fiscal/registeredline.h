#pragma once

#include "position.h"

#include <optional>

namespace veskfp
{

/// Quantity and unit price of a position as a registrar gets them.
struct RegisteredLine {
    dec::decimal<2> quantity;
    dec::decimal<2> price; ///< after the discount
    dec::decimal<2> fullPrice;
};

inline QString registeredName(const Position &position)
{
    return position.isSub ? QStringLiteral("> ") + position.name : position.name;
}

/// What a discount takes off the line; below 0 for a surcharge.
inline dec::decimal<2> discountOf(const Position &position)
{
    return position.price * position.amount - position.sum();
}

/// A discounted position has only a sum, which takes an amount to give a price.
inline bool hasUnitPrice(const Position &position)
{
    return !position.hasDiscount || position.amount != dec::decimal<2>();
}

/// A position that is registered as `marked` and not counted in pieces goes with its measured quantity, and with the
/// price of one unit of that. Nothing when a price would have to be divided by a quantity of 0.
inline std::optional<RegisteredLine> registeredLine(const Position &position, bool marked)
{
    const bool measured = marked && position.fiscalData.tag2108 > 0;
    const dec::decimal<2> quantity = measured ? position.fiscalData.tag1023 : position.amount;
    if (measured ? quantity == dec::decimal<2>() : !hasUnitPrice(position))
        return {};
    const dec::decimal<2> fullPrice = measured ? position.price * position.amount / quantity : position.price;
    return RegisteredLine{quantity, position.hasDiscount ? position.sumWithDiscount / quantity : fullPrice, fullPrice};
}

/// A registrar works out a line's sum itself and refuses a receipt that is a hundredth off its payment. So what the
/// price of a unit cannot say goes into a last unit of its own: 1.5 for 100.00 are 0.5 at 66.67 and 1 at 66.66.
inline QList<RegisteredLine> linesAddingUpTo(dec::decimal<2> sum, RegisteredLine line)
{
    const dec::decimal<2> one(1);
    if (line.quantity <= one || line.price * line.quantity == sum)
        return {line};
    line.quantity -= one;
    // Many units for a few hundredths: a price rounded up would leave less than nothing for the last one.
    if (line.price * line.quantity > sum)
        line.price -= dec::decimal<2>::fromHundredths(1);
    return {line, {one, sum - line.price * line.quantity, line.fullPrice}};
}

/// What becomes of a marked item: 1 sold by the piece, 2 sold by measure, 3 and 4 the same returned.
inline int plannedItemStatus(const FiscalData &data, bool isReturn)
{
    return (isReturn ? 3 : 1) + (data.tag2108 > 0 ? 1 : 0);
}

} // namespace veskfp
