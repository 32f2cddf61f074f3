#pragma once

#include "fiscaldata.h"

#include <QDebug>

namespace veskfp
{

/// One line of a receipt.
struct Position {
    QString name;
    quint32 order = 0; ///< lines are numbered from 1
    dec::decimal<2> price; ///< of one unit, before discounts
    dec::decimal<2> amount;
    /// VAT in percent; -1 is no VAT, 100 and more is the calculated rate: 120 for 20/120.
    dec::decimal<2> tax;
    bool isSub = false; ///< a modifier of the dish line before it
    bool hasDiscount = false;
    dec::decimal<2> sumWithDiscount; ///< the line's total when `hasDiscount` is set
    FiscalData fiscalData;

    dec::decimal<2> sum() const;
    /// The price of one unit after discounts; 0 for a discounted line without an amount.
    dec::decimal<2> unitPrice() const;

    /// The line as arguments of a receipt template.
    QVariantMap toMap() const;

    /// The line as the order store keeps it.
    QJsonObject toJsonObject() const;
    static Position fromJsonObject(const QJsonObject &object);
};

/// A quantity without its fraction if it has none: "2", "1.50".
QString croppedText(dec::decimal<2> amount);

QDebug operator<<(QDebug debug, const Position &position);

} // namespace veskfp
