/*
 * Keeps an order for each session and prices it anew whenever a basket is submitted. The discount,
 * offers and gifts are stored first and take effect in submit(), which also sets the sum that
 * rest() subtracts the payments from. Changing one of them therefore needs another submit() before
 * the guest pays. Offers have lines of their own that the book writes itself, whatever the kiosk
 * sends for them.
 */
#include "orderbook.h"

#include "demodata.h"
#include "demomenu.h"

#include <algorithm>
#include <functional>
#include <numeric>

OrderBook::OrderBook(const DemoMenu &menu)
    : m_menu(menu)
{
}

QJsonObject OrderBook::submit(const QString &userSession, const QJsonObject &basket)
{
    Order &order = m_orders[userSession];
    const Pricing pricing(m_menu, order.discountPercent);
    const auto isSold = [this](const QJsonValue &line) {
        // An unknown product reads as false and drops out like one on the stop list.
        return m_menu.product(line["baseItemId"].toString())["allowedForSale"].toBool();
    };

    QJsonArray dishes;
    const QJsonArray dishLines = basket["dishes"].toArray();
    for (const QJsonValue &line : dishLines) {
        // Lines of offers are left to addOffers(), or a chosen one would be in the basket twice.
        // One no longer chosen disappears this way.
        if (isSold(line) && !order.offers.contains(line["remoteItemId"].toString()))
            dishes.append(pricing.dish(line.toObject()));
    }
    addOffers(order, dishLines, dishes);

    QJsonArray packages;
    const QJsonArray packageLines = basket["packages"].toArray();
    for (const QJsonValue &line : packageLines) {
        if (isSold(line))
            packages.append(pricing.package(line.toObject()));
    }

    const auto add = [](qint64 sum, const QJsonValue &line) { return sum + toHundredths(line["sum"]); };
    // The sum of the dishes is the start value for the packages: 35000 and 40000 make 75000.
    order.sum = std::accumulate(packages.begin(), packages.end(),
                                std::accumulate(dishes.begin(), dishes.end(), qint64(0), add), add);
    const auto isReadyMade = [this](const QJsonValue &line) {
        return m_menu.product(line["baseItemId"].toString())["isReadyMade"].toBool();
    };
    // A package always needs cooking. all_of() is true for no dishes, so an empty basket needs
    // none.
    order.needsCooking = !packages.isEmpty() || !std::all_of(dishes.begin(), dishes.end(), isReadyMade);
    // A number is given once and kept, even if the basket is emptied later. An empty first basket
    // uses none up.
    if (order.number == 0 && !(dishes.isEmpty() && packages.isEmpty()))
        order.number = m_nextNumber++;
    return {{"dishes", dishes}, {"packages", packages}};
}

void OrderBook::addOffers(Order &order, const QJsonArray &submitted, QJsonArray &dishes)
{
    for (auto offer = order.offers.begin(); offer != order.offers.end(); ++offer) {
        const QJsonObject line = find(submitted, "remoteItemId", offer.key());
        // A missing line has two meanings. Just after the choice the kiosk does not know the line
        // yet, so it is added with a null id. Once it has been in a submitted basket, its absence
        // means that the guest removed it.
        if (line.isEmpty() && offer->wasInBasket) // the guest took it out again
            offer->isChosen = false;
        // Only after the test above, which needs the value from the submission before.
        offer->wasInBasket = !line.isEmpty();
        if (!offer->isChosen)
            continue;
        dishes.append(QJsonObject{{"id", line.isEmpty() ? QJsonValue() : line["id"]},
                                  {"remoteItemId", offer.key()},
                                  {"baseItemId", offer->productId},
                                  {"amount", 1},
                                  {"sum", fromHundredths(offer->price)},
                                  {"simpleModifiers", QJsonArray()},
                                  {"groupModifiers", QJsonArray()},
                                  {"behaviorFlags", QJsonArray{"NoBasketConfig", "NoEditAmount"}}});
    }
}

bool OrderBook::place(const QString &userSession)
{
    if (number(userSession).isEmpty())
        return false;
    m_orders[userSession].isPlaced = true;
    m_lastPlaced = userSession;
    return true;
}

QString OrderBook::number(const QString &userSession) const
{
    // value() creates no order for an unknown session, as operator[] would.
    const int number = m_orders.value(userSession).number;
    return number > 0 ? QString::number(number) : QString();
}

void OrderBook::setDiscount(const QString &userSession, int percent)
{
    m_orders[userSession].discountPercent = percent;
}

void OrderBook::chooseOffers(const QString &userSession, const QList<QJsonObject> &offers)
{
    QMap<QString, Offer> &known = m_orders[userSession].offers;
    // Offers are unmarked, not removed, so that submit() still recognises their old lines and
    // drops them.
    for (Offer &offer : known)
        offer.isChosen = offer.isChosen && offer.isGift;
    for (const QJsonObject &offer : offers) {
        Offer &chosen = known[offer["id"].toString()];
        chosen.productId = offer["itemId"].toString();
        chosen.price = toHundredths(offer["price"]);
        chosen.isChosen = true;
    }
}

void OrderBook::addGift(const QString &userSession, const QString &productId)
{
    // The price stays at its default of 0. The same gift again replaces its entry and does not add
    // a second one.
    m_orders[userSession].offers["gift-" + productId] = {.productId = productId, .isChosen = true, .isGift = true};
}

qint64 OrderBook::rest(const QString &userSession) const
{
    const Order order = m_orders.value(userSession);
    // Starts at the sum and takes off each payment: 50000 less 15000 and 35000 leaves 0. A basket
    // made smaller after a payment can bring it below 0.
    return std::accumulate(order.payments.begin(), order.payments.end(), order.sum, std::minus());
}

void OrderBook::addPayment(const QString &userSession, const QString &paymentSystem, qint64 amount)
{
    // A new key starts at 0, and further amounts of the same system add up.
    m_orders[userSession].payments[paymentSystem] += amount;
}

void OrderBook::cancelPayments(const QString &userSession, const QString &paymentSystem)
{
    m_orders[userSession].payments.remove(paymentSystem);
}
