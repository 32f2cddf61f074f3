/*
 * Turns the fiscal attributes of a receipt line into two forms: a variant map for receipt
 * templates and a JSON object for stored orders. The two share their keys but not all value types,
 * and the JSON form is the one that is read back. A new attribute therefore has to be added to
 * both writers and to the reader.
 */
#include "fiscaldata.h"

#include "enumholder.h"
#include "enumname.h"

#include <QJsonObject>

namespace veskfp
{

QVariantMap FiscalData::toMap() const
{
    // Here the marking type stays an enum value and the quantity becomes text, while the JSON form
    // holds a name and a number.
    return {
        {QStringLiteral("marked"), QVariant::fromValue(marked)},
        {QStringLiteral("tag2108"), tag2108},
        {QStringLiteral("tag1212"), tag1212},
        {QStringLiteral("tag1023"), tag1023.toString()},
        {QStringLiteral("tag2000"), tag2000},
        {QStringLiteral("tag1262"), tag1262},
        {QStringLiteral("tag1263"), tag1263},
        {QStringLiteral("tag1264"), tag1264},
        {QStringLiteral("tag1265"), tag1265},
        {QStringLiteral("adgCode"), adgCode},
        {QStringLiteral("dep"), dep},
    };
}

// Stored orders hold these keys, so they stay as they are.
QJsonObject FiscalData::toJsonObject() const
{
    return {
        {QStringLiteral("marked"), enumName(marked)},
        {QStringLiteral("tag2108"), tag2108},
        {QStringLiteral("tag1212"), tag1212},
        {QStringLiteral("tag1023"), tag1023.toDouble()},
        {QStringLiteral("tag2000"), tag2000},
        {QStringLiteral("tag1262"), tag1262},
        {QStringLiteral("tag1263"), tag1263},
        {QStringLiteral("tag1264"), tag1264},
        {QStringLiteral("tag1265"), tag1265},
        {QStringLiteral("adgCode"), adgCode},
        {QStringLiteral("dep"), dep},
    };
}

FiscalData FiscalData::fromJsonObject(const QJsonObject &object)
{
    const QString marked = object[QStringLiteral("marked")].toString();
    FiscalData data;
    // A name that enumFromName does not find gives MarkingType(-1), so reading goes on without an
    // error.
    data.marked = enumFromName<MarkingType>(marked).value_or(MarkingType(-1));
    data.tag2108 = object[QStringLiteral("tag2108")].toInt();
    data.tag1212 = object[QStringLiteral("tag1212")].toInt();
    // JSON holds the quantity as a double; the conversion brings it back to two decimals, so 1.5
    // becomes 1.50.
    data.tag1023 = dec::decimal<2>(object[QStringLiteral("tag1023")].toDouble());
    data.tag2000 = object[QStringLiteral("tag2000")].toString();
    data.tag1262 = object[QStringLiteral("tag1262")].toString();
    data.tag1263 = object[QStringLiteral("tag1263")].toString();
    data.tag1264 = object[QStringLiteral("tag1264")].toString();
    data.tag1265 = object[QStringLiteral("tag1265")].toString();
    data.adgCode = object[QStringLiteral("adgCode")].toString();
    // A missing or non-numeric department reads back as -1, which means not set.
    data.dep = object[QStringLiteral("dep")].toInt(-1);
    return data;
}

} // namespace veskfp
