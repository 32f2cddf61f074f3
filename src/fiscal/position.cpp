#include "position.h"

#include "registeredline.h"

#include <QJsonObject>

namespace veskfp
{

QString croppedText(dec::decimal<2> amount)
{
    return amount.hundredths() % 100 == 0 ? QString::number(amount.hundredths() / 100) : amount.toString();
}

dec::decimal<2> Position::sum() const
{
    return hasDiscount ? sumWithDiscount : price * amount;
}

dec::decimal<2> Position::unitPrice() const
{
    return hasDiscount ? sumWithDiscount / amount : price;
}

QVariantMap Position::toMap() const
{
    return {
        {QStringLiteral("name"), registeredName(*this)},
        {QStringLiteral("order"), order},
        {QStringLiteral("price"), unitPrice().toString()},
        {QStringLiteral("amount"), amount.toString()},
        {QStringLiteral("amountCrop"), croppedText(amount)},
        {QStringLiteral("tax"), tax.toString()},
        {QStringLiteral("isSub"), isSub},
        {QStringLiteral("hasDiscount"), hasDiscount},
        {QStringLiteral("sum"), sum().toString()},
        {QStringLiteral("fiscalData"), fiscalData.toMap()},
    };
}

static dec::decimal<2> money(const QJsonValue &value)
{
    return dec::decimal<2>(value.toDouble());
}

// Stored orders hold these keys, so they stay as they are.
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

QDebug operator<<(QDebug debug, const Position &position)
{
    const FiscalData &data = position.fiscalData;
    debug.noquote() << position.name << position.price.toString() << "x" << position.amount.toString() << "="
                    << (position.price * position.amount).toString() << (position.hasDiscount ? "Has" : "No")
                    << "discount" << position.sumWithDiscount.toString();
    debug << "2108:" << data.tag2108 << "1212:" << data.tag1212 << "ADG:" << data.adgCode << "dep:" << data.dep;
    if (data.marked == MarkingType::OSU)
        debug << "1262:" << data.tag1262 << "1263:" << data.tag1263 << "1264:" << data.tag1264
              << "1265:" << data.tag1265;
    if (data.marked == MarkingType::OSU || data.marked == MarkingType::Permissive)
        debug << "1023:" << data.tag1023.toString() << "2000:" << data.tag2000;
    return debug;
}

} // namespace veskfp
