#pragma once

#include "operationparams.h"

namespace veskfp
{

/// What the lines of a receipt cost after their discounts.
inline dec::decimal<2> positionsTotal(const QList<Position> &positions)
{
    dec::decimal<2> total;
    for (const Position &position : positions)
        total += position.sum();
    return total;
}

/// The payments that count for the fiscal receipt.
inline dec::decimal<2> fiscalTotal(const QList<Payment> &payments)
{
    dec::decimal<2> total;
    for (const Payment &payment : payments) {
        if (payment.isFiscal)
            total += payment.amount;
    }
    return total;
}

/// The VAT that is contained in `sum` at a rate of so many percent.
inline dec::decimal<2> includedVat(dec::decimal<2> sum, dec::decimal<2> rate)
{
    return rate * sum / (dec::decimal<2>(100) + rate);
}

} // namespace veskfp
