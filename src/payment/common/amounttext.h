#pragma once

#include "money.h"

#include <QByteArray>

#include <optional>

/// 19.99 is "1999", whatever the locale.
inline QString minorUnits(dec::decimal<2> amount)
{
    return QString::number(amount.hundredths());
}

/// The same for a field of fixed width, with leading zeros. Nothing for an amount that is negative or does not fit:
/// cut to size it would be another amount.
inline std::optional<QByteArray> minorUnitsField(dec::decimal<2> amount, int width)
{
    const QByteArray digits = QByteArray::number(amount.hundredths());
    if (amount.hundredths() < 0 || digits.size() > width)
        return {};
    return digits.rightJustified(width, '0');
}
