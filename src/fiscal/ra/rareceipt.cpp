/*
 * Converts between the positions of a receipt and the JSON of the register. isValid() has to pass
 * before request(), because populateItem() may need a unit price, which a discounted position
 * without an amount does not have. request() lists the lines with a sum other than 0. result()
 * later joins the answer with the positions still held in this object, so they must not change in
 * between.
 */
#include "rareceipt.h"

#include "fiscaltables.h"
#include "rahelper.h"
#include "receiptsums.h"
#include "registeredline.h"

#include <QDateTime>
#include <QJsonArray>

namespace veskfp
{

/// The register takes 50 characters; half of a surrogate pair is none.
static QString cut(const QString &text)
{
    // left() counts UTF-16 units: a pair on units 50 and 51 would be split, so its first half goes
    // too and 49 remain.
    const QString start = text.left(50);
    return !start.isEmpty() && start.back().isHighSurrogate() ? start.chopped(1) : start;
}

static QString populateUnit(const FiscalData &data)
{
    const QString unit = measureUnitStringsEn.value(data.tag2108);
    return unit.isEmpty() ? QStringLiteral("pc.") : cut(unit);
}

/// The register refuses a receipt with a line that costs nothing.
static bool isRegistered(const Position &position)
{
    return position.sum() != dec::decimal<2>();
}

bool RAReceipt::isValid() const
{
    // Lines with a sum of 0 are passed over, as request() does not send them.
    for (const Position &position : positions) {
        if (isRegistered(position) && !hasUnitPrice(position)) {
            qCCritical(RALogCat, "No unit price for an amount of 0: %s", qUtf8Printable(position.name));
            return false;
        }
    }
    return true;
}

QJsonObject RAReceipt::request() const
{
    return {
        {QStringLiteral("items"), populateItems()},
        {QStringLiteral("paidAmount"), 0},
        {QStringLiteral("paidAmountCard"), positionsTotal(positions).toDouble()},
        {QStringLiteral("partialAmount"), 0},
        {QStringLiteral("prePaymentAmount"), 0},
        {QStringLiteral("mode"), 2},
        {QStringLiteral("partnerTin"), QJsonValue::Null},
        {QStringLiteral("useExtPOS"), true},
    };
}

QJsonArray RAReceipt::populateItems() const
{
    QJsonArray items;
    for (const Position &position : positions) {
        // The product code counts the lines sent, not the positions: with the second of three left
        // out, the others get 1 and 2.
        if (isRegistered(position))
            items << populateItem(position, items.size() + 1);
    }
    return items;
}

QJsonObject RAReceipt::populateItem(const Position &position, int productCode) const
{
    QJsonObject item = {
        {QStringLiteral("dep"), department},
        {QStringLiteral("qty"), position.amount.toDouble()},
        {QStringLiteral("productCode"), QString::number(productCode)},
        {QStringLiteral("productName"), cut(position.name)},
        {QStringLiteral("adgCode"), cut(adgCode)},
        {QStringLiteral("unit"), populateUnit(position.fiscalData)},
        {QStringLiteral("price"), position.price.toDouble()},
    };
    const dec::decimal<2> discount = discountOf(position);
    // 2 at 100.00 with a sum of 180.00 give a discount of 20.00, sent beside the full price of
    // 100.00.
    if (discount.hundredths() > 0) {
        constexpr int amountOffTheLine = 16;
        item[QStringLiteral("discountType")] = amountOffTheLine;
        item[QStringLiteral("discount")] = discount.toDouble();
    } else if (position.hasDiscount) {
        qCWarning(RALogCat, "Only positive discount supported, got %g for %s", discount.toDouble(),
                  qUtf8Printable(position.name));
        // A surcharge does not fit the discount fields, so it goes into the price: the full price
        // gives way to the one from unitPrice().
        item[QStringLiteral("price")] = position.unitPrice().toDouble();
    }
    return item;
}

QVariantMap RAReceipt::result(const QJsonObject &answer) const
{
    QVariantList lines;
    // Positions that were not sent for their sum of 0 are listed here too.
    for (const Position &position : positions) {
        QVariantMap line = position.toMap();
        line[QStringLiteral("agdCode")] = adgCode;
        line[QStringLiteral("dep")] = department;
        line[QStringLiteral("unit")] = populateUnit(position.fiscalData);
        lines << line;
    }

    // The answer goes in first, so the receipt's own values win where names coincide.
    QVariantMap result = answer.toVariantMap();
    result[QStringLiteral("Positions")] = lines;
    result[QStringLiteral("department")] = department;
    result[QStringLiteral("cashier")] = cashier;
    result[QStringLiteral("dateTime")]
        = QDateTime::fromMSecsSinceEpoch(result.value(QStringLiteral("time")).toLongLong())
              .toString(QStringLiteral("dd.MM.yy HH:mm:ss"));
    result.insert(QStringLiteral("FDQr"), result.take(QStringLiteral("qr")));
    // Amounts become text with two decimals, 1500 as 1500.00; one missing in the answer shows as
    // 0.00.
    for (const QString &name : {QStringLiteral("total"), QStringLiteral("change")})
        result[name] = QString::number(result.value(name).toDouble(), 'f', 2);
    return result;
}

} // namespace veskfp
