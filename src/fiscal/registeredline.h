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

/// A position that is registered as `marked` and not counted in pieces goes with its measured quantity, and with the
/// price of one unit of that. Nothing when a price would have to be divided by a quantity of 0.
inline std::optional<RegisteredLine> registeredLine(const Position &position, bool marked)
{
    const bool measured = marked && position.fiscalData.tag2108 > 0;
    const dec::decimal<2> quantity = measured ? position.fiscalData.tag1023 : position.amount;
    if ((measured || position.hasDiscount) && quantity == dec::decimal<2>())
        return {};
    const dec::decimal<2> fullPrice = measured ? position.price * position.amount / quantity : position.price;
    return RegisteredLine{quantity, position.hasDiscount ? position.sumWithDiscount / quantity : fullPrice, fullPrice};
}

/// What becomes of a marked item: 1 sold by the piece, 2 sold by measure, 3 and 4 the same returned.
inline int plannedItemStatus(const FiscalData &data, bool isReturn)
{
    return (isReturn ? 3 : 1) + (data.tag2108 > 0 ? 1 : 0);
}

} // namespace veskfp
