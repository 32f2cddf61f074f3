/*
 * Turns an order into text lines for the paper without talking to the device. atolSummary() goes
 * through the positions first and then appends the parts that concern the whole order, while the
 * static helpers lay out single parts. Two-sided lines are padded with spaces, so their look
 * depends on the character widths below.
 */
#include "atolsummary.h"

#include "atol.h"
#include "atoltax.h"
#include "receiptsums.h"
#include "registeredline.h"

#include <map>

namespace veskfp
{

using Lines = QList<AtolTextLine>;

static constexpr int charsPerLine = 48;
static constexpr int charsPerLineFont1 = 64;
static constexpr int charsPerLineFont2 = 57;
// Half of charsPerLine, for lines with doubleSize set.
static constexpr int charsPerLineDouble = 24;

/// The right text ends flush right, also when the two take more than one line.
static QString twoSideString(const QString &left, const QString &right, int width)
{
    int length = left.size() + right.size();
    // Only the last line needs filling. With width 48 and texts of 50 and 10 characters, 60 % 48
    // is 12, so 36 spaces bring the whole to 96, two full lines.
    if (length > width)
        length %= width;
    return left + QString(width - length, QLatin1Char(' ')) + right;
}

static Lines positionLines(const Position &position)
{
    const dec::decimal<2> price = position.unitPrice();
    Lines lines = {
        {position.isSub ? QLatin1Char('>') + position.name : position.name, 0, fptr::AlignRight},
        {QStringLiteral("%1 * %2 =%3")
             .arg(price.toString(), position.amount.toString(), (price * position.amount).toString()),
         2, fptr::AlignRight},
    };
    if (position.hasDiscount) {
        const dec::decimal<2> discount = discountOf(position);
        lines.append(
            {twoSideString(QStringLiteral("СКИДКА "), QLatin1Char('=') + discount.toString(), charsPerLine), 2});
    }
    // The texts have 5 and 15 characters, which leaves 37 spaces between them in a width of 57.
    lines.append({twoSideString(QStringLiteral("ТОВАР"), QStringLiteral("ПРЕДОПЛАТА 100%"), charsPerLineFont2), 2});
    return lines;
}

static Lines taxLines(const QList<Position> &positions)
{
    // Sorts by the driver's type number instead of by address, so 10% (type 2) comes before 20%
    // (type 7).
    const auto byType = [](const AtolTax *a, const AtolTax *b) { return a->type < b->type; };
    std::map<const AtolTax *, dec::decimal<2>, decltype(byType)> sums;
    for (const Position &position : positions) {
        const AtolTax *tax = AtolTax::taxFromDec(position.tax);
        // A position with an unknown rate is added to the fallback's sum and so shares the line of
        // the 20% rate.
        sums[tax ? tax : AtolTax::fallback()] += position.sum();
    }
    Lines lines;
    for (const auto &[tax, sum] : sums) {
        // A rate whose positions add up to zero or less gets no line.
        if (sum > dec::decimal<2>())
            lines.append(
                {twoSideString(QString::fromUtf8(tax->sumLabel), tax->shownFor(sum).toString(), charsPerLine), 1});
    }
    return lines;
}

std::optional<Lines> atolSummary(const OperationParams &params)
{
    const AtolTextLine separator = {QString(charsPerLine, QLatin1Char('-'))};

    Lines lines = {{QStringLiteral("КАССОВЫЙ ЧЕК"), 0, fptr::AlignRight, true}};
    for (const Position &position : params.positions) {
        // Has to come before positionLines(), which asks for the unit price. One such position
        // gives up the whole summary: {} is the empty optional here, not an empty list.
        if (!hasUnitPrice(position)) {
            qCCritical(VeskAtolLogCat, "Atol: Could not print position without a quantity (%s)",
                       qUtf8Printable(position.name));
            return {};
        }
        lines += positionLines(position);
    }

    const QString total = positionsTotal(params.positions).toString();
    lines.append({twoSideString(QStringLiteral("ИТОГ ") + total, total, charsPerLineDouble), AtolTextLine::noFont,
                  fptr::AlignLeft, true});
    lines.append(separator);
    for (const Payment &payment : params.payments) {
        lines.append({twoSideString(payment.name, payment.amount.toString(), charsPerLineFont1), 1});
        lines.append(separator);
    }
    lines += taxLines(params.positions);
    lines.append(separator);

    // Without textLines the list is empty and adds nothing; without orderNum the last line is
    // still added, with empty text.
    const QStringList texts = params.templateArgs.value(QStringLiteral("textLines")).toStringList();
    for (const QString &text : texts)
        lines.append({text, 1});
    lines.append({QStringLiteral("НОМЕР ВАШЕГО ЗАКАЗА"), AtolTextLine::noFont, fptr::AlignCenter});
    lines.append({params.templateArgs.value(QStringLiteral("orderNum")).toString(), AtolTextLine::noFont,
                  fptr::AlignCenter, true});
    return lines;
}

} // namespace veskfp
