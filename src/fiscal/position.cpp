#include "position.h"

#include "registeredline.h"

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
