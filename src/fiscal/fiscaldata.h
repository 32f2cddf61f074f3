#pragma once

#include "markingtype.h"
#include "money.h"

#include <QVariantMap>

class QJsonObject;

namespace veskfp
{

/// The fiscal attributes of a receipt line. The numbered ones are named after the tags of the Russian fiscal document
/// format that carry them.
struct FiscalData {
    MarkingType marked = MarkingType::None;
    int tag2108 = -1; ///< measure of the quantity; -1 when not set
    int tag1212 = 1; ///< kind of item, 1 for goods
    dec::decimal<2> tag1023; ///< quantity of a marked item
    QString tag2000; ///< marking code
    QString tag1262; ///< sector requisite: federal authority
    QString tag1263; ///< sector requisite: date of the document
    QString tag1264; ///< sector requisite: number of the document
    QString tag1265; ///< sector requisite: value
    QString adgCode; ///< goods classification code of the Armenian cash register
    int dep = -1; ///< department of the Armenian cash register; -1 when not set

    /// The attributes as arguments of a receipt template.
    QVariantMap toMap() const;

    /// The attributes as the order store keeps them.
    QJsonObject toJsonObject() const;
    static FiscalData fromJsonObject(const QJsonObject &object);
};

} // namespace veskfp
