/*
 * Works out what a basket line costs and returns a copy of its JSON with the sums filled in. A
 * dish costs its discounted unit price plus its options, times its amount. A combo costs the sum
 * of its chosen dishes, which go through the same dish pricing with a price set by the combo.
 * Money is counted in whole hundredths and becomes a JSON number when a "sum" is written; a "sum"
 * that arrives with a line plays no part in the result.
 */
#include "pricing.h"

#include "demodata.h"
#include "demomenu.h"

#include <algorithm>
#include <climits>
#include <vector>

qint64 toHundredths(const QJsonValue &price)
{
    // Rounds because 0.29 * 100 comes to 28.999... in binary, and a plain cast would make 28 of
    // it. A value that is not a number counts as 0.
    return qRound64(price.toDouble() * 100);
}

QJsonValue fromHundredths(qint64 price)
{
    return price / 100.0;
}

/// The fiscal tags of goods that are sold by the piece under their GTIN. An ATOL registers none without them.
static QJsonObject osuTags(const QJsonValue &amount)
{
    return {{"2108", 0},      {"1212", 33},           {"1023", amount}, {"1262", "030"}, {"1263", "21.11.2023"},
            {"1264", "1944"}, {"1265", "mode=horeca"}};
}

// Keeps a reference to the menu, which must therefore outlive this object.
Pricing::Pricing(const DemoMenu &menu, int discountPercent)
    : m_menu(menu)
    , m_discountPercent(discountPercent)
{
}

qint64 Pricing::discounted(qint64 price) const
{
    // The discount is what gets rounded: 10 percent of 999 is 99.9, so 100 is taken off and 899
    // remains.
    return price - qRound64(price * m_discountPercent / 100.0);
}

qint64 Pricing::price(const QString &productId, const QString &sizeId) const
{
    const QJsonObject product = m_menu.product(productId);
    const QJsonValue scale = product["scale"];
    // Matches a JSON null; an absent key reads as undefined, which isNull() does not match.
    if (scale.isNull())
        return toHundredths(product["price"]);
    const QJsonObject size = find(scale["sizes"], "id", sizeId);
    // An option whose sizes are not those of its dish comes in its usual one.
    return toHundredths((size.isEmpty() ? find(scale["sizes"], "id", scale["defaultSize"]) : size)["price"]);
}

qint64 Pricing::options(QJsonArray &lines, const QJsonObject &group, const QString &sizeId) const
{
    // The row leads back to the line after the sort, so the basket keeps its own order.
    struct Option {
        int row;
        qint64 price;
    };
    std::vector<Option> options;
    for (int row = 0; row < lines.size(); ++row) {
        const QJsonValue line = lines.at(row);
        if (line["groupId"] == group["groupId"]) // a simple option has none
            options.push_back({row, price(line["productId"].toString(), sizeId)});
    }
    // The free units of a group go to its dearest options.
    std::stable_sort(options.begin(), options.end(), [](auto &a, auto &b) { return a.price > b.price; });

    // A group without a limit of its own leaves the limits to its items.
    int freeUnits = group["freeOfChargeAmount"].toInt(INT_MAX);
    qint64 total = 0;
    for (const Option &option : options) {
        QJsonObject line = lines[option.row].toObject();
        const int amount = line["amount"].toInt();
        const QJsonObject item = find(group["items"], "productId", line["productId"]);
        // With 2 free units in the group, 2 allowed per item, and options of 50 (amount 1) and 30
        // (amount 2), the first gets 1 and the second the other 1, so 30 is charged.
        const int free = std::min({item["freeOfChargeAmount"].toInt(), freeUnits, amount});
        freeUnits -= free;
        const qint64 sum = discounted(option.price) * (amount - free);
        total += sum;
        line["sum"] = fromHundredths(sum);
        lines[option.row] = line;
    }
    return total;
}

QJsonObject Pricing::dish(const QJsonObject &line) const
{
    return dish(line, price(line["baseItemId"].toString(), line["sizeId"].toString()));
}

QJsonObject Pricing::dish(QJsonObject line, qint64 price) const
{
    const QJsonObject dish = m_menu.dish(line["baseItemId"].toString());
    const QString sizeId = line["sizeId"].toString();
    QJsonArray simpleModifiers = line["simpleModifiers"].toArray();
    QJsonArray groupModifiers = line["groupModifiers"].toArray();

    // The simple options are passed as a group without a "groupId", so that they match the lines
    // that have none either.
    qint64 unit = discounted(price) + options(simpleModifiers, {{"items", dish["simpleModifiers"]}}, sizeId);
    const QJsonArray groups = dish["groupModifiers"].toArray();
    for (const QJsonValue &group : groups)
        unit += options(groupModifiers, group.toObject(), sizeId);

    line["simpleModifiers"] = simpleModifiers;
    line["groupModifiers"] = groupModifiers;
    // Option amounts count per dish, so the line's amount multiplies them too. It may be a
    // fraction, hence the rounding.
    line["sum"] = fromHundredths(qRound64(unit * line["amount"].toDouble()));
    if (m_menu.product(line["baseItemId"].toString())["marked"] == "OSU")
        line["fiscalData"] = osuTags(line["amount"]);
    line["remoteItemId"] = line["id"];
    return line;
}

QJsonObject Pricing::package(QJsonObject line) const
{
    const QJsonObject package = m_menu.package(line["baseItemId"].toString());
    // The kiosk adds up the dishes of a combo and nothing else, so the first one carries the combo's own price.
    qint64 ownPrice = toHundredths(package["price"]);
    qint64 unit = 0;
    QJsonArray groups = line["groups"].toArray();
    for (QJsonValueRef element : groups) {
        QJsonObject group = element.toObject();
        const QJsonObject choice = group["dish"].toObject();
        const QJsonObject offered
            = find(find(package["groups"], "id", group["id"])["dishes"], "id", choice["baseItemId"]);
        const QJsonObject size = find(offered["sizes"], "sizeId", choice["sizeId"]);
        const QJsonValue price = (size.isEmpty() ? offered : size)["priceModificationAmount"];
        const QJsonObject priced = dish(choice, ownPrice + toHundredths(price));
        // The later dishes cost their modification alone: a combo of 30000 with modifications 0
        // and 5000 gives dishes of 30000 and 5000.
        ownPrice = 0;
        unit += toHundredths(priced["sum"]);
        group["dish"] = priced;
        element = group;
    }
    line["groups"] = groups;
    line["sum"] = fromHundredths(unit * line["amount"].toInt());
    line["remoteItemId"] = line["id"];
    return line;
}
