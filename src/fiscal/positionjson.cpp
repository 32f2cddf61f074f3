// Orders in service hold these keys, so they stay as they are.

#include "position.h"

#include "enumholder.h"
#include "enumname.h"

#include <QJsonObject>

namespace veskfp
{

static dec::decimal<2> money(const QJsonValue &value)
{
    return dec::decimal<2>(value.toDouble());
}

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
    data.marked = enumFromName<MarkingType>(marked).value_or(MarkingType(-1));
    data.tag2108 = object[QStringLiteral("tag2108")].toInt();
    data.tag1212 = object[QStringLiteral("tag1212")].toInt();
    data.tag1023 = money(object[QStringLiteral("tag1023")]);
    data.tag2000 = object[QStringLiteral("tag2000")].toString();
    data.tag1262 = object[QStringLiteral("tag1262")].toString();
    data.tag1263 = object[QStringLiteral("tag1263")].toString();
    data.tag1264 = object[QStringLiteral("tag1264")].toString();
    data.tag1265 = object[QStringLiteral("tag1265")].toString();
    data.adgCode = object[QStringLiteral("adgCode")].toString();
    data.dep = object[QStringLiteral("dep")].toInt(-1);
    return data;
}

QJsonObject Position::toJsonObject() const
{
    return {
        {QStringLiteral("name"), name},
        {QStringLiteral("order"), qint64(order)},
        {QStringLiteral("price"), price.toDouble()},
        {QStringLiteral("amount"), amount.toDouble()},
        {QStringLiteral("tax"), tax.toDouble()},
        {QStringLiteral("isSub"), isSub},
        {QStringLiteral("hasDiscount"), hasDiscount},
        {QStringLiteral("sumWithDiscount"), sumWithDiscount.toDouble()},
        {QStringLiteral("fiscalData"), fiscalData.toJsonObject()},
    };
}

Position Position::fromJsonObject(const QJsonObject &object)
{
    Position position;
    position.name = object[QStringLiteral("name")].toString();
    position.order = object[QStringLiteral("order")].toVariant().toUInt();
    position.price = money(object[QStringLiteral("price")]);
    position.amount = money(object[QStringLiteral("amount")]);
    position.tax = money(object[QStringLiteral("tax")]);
    position.isSub = object[QStringLiteral("isSub")].toBool();
    position.hasDiscount = object[QStringLiteral("hasDiscount")].toBool();
    position.sumWithDiscount = money(object[QStringLiteral("sumWithDiscount")]);
    position.fiscalData = FiscalData::fromJsonObject(object[QStringLiteral("fiscalData")].toObject());
    return position;
}

} // namespace veskfp
