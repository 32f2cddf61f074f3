#pragma once

#include "pricing.h"

#include <QJsonArray>
#include <QList>
#include <QMap>

/// The orders of the guests, one per visit to the kiosk.
class OrderBook
{
public:
    explicit OrderBook(const DemoMenu &menu);
    /// Of the next order.
    void setNumber(int number) { m_nextNumber = number; }

    /// Prices the basket, with the offers that the guest chose.
    QJsonObject submit(const QString &userSession, const QJsonObject &basket);
    /// False when nothing was ordered.
    bool place(const QString &userSession);
    /// Empty before the first good.
    QString number(const QString &userSession) const;
    /// False for an order of nothing but goods from the shelf.
    bool needsCooking(const QString &userSession) const { return m_orders.value(userSession).needsCooking; }
    bool isPlaced(const QString &userSession) const { return m_orders.value(userSession).isPlaced; }
    QString lastPlaced() const { return m_lastPlaced; }

    void setDiscount(const QString &userSession, int percent);
    /// Replaces what the guest chose before.
    void chooseOffers(const QString &userSession, const QList<QJsonObject> &offers);

    /// Puts a free good into the basket.
    void addGift(const QString &userSession, const QString &productId);

    /// What is still to be paid, in hundredths.
    qint64 rest(const QString &userSession) const;
    /// In hundredths, by payment system.
    QMap<QString, qint64> payments(const QString &userSession) const { return m_orders.value(userSession).payments; }
    void addPayment(const QString &userSession, const QString &paymentSystem, qint64 amount);
    void cancelPayments(const QString &userSession, const QString &paymentSystem);

private:
    struct Offer {
        QString productId;
        qint64 price = 0;
        bool isChosen = false;
        bool wasInBasket = false;
        bool isGift = false;
    };
    struct Order {
        int number = 0;
        int discountPercent = 0;
        qint64 sum = 0;
        bool needsCooking = true;
        bool isPlaced = false;
        QMap<QString, Offer> offers;
        QMap<QString, qint64> payments;
    };

    static void addOffers(Order &order, const QJsonArray &submitted, QJsonArray &dishes);

    const DemoMenu &m_menu;
    QMap<QString, Order> m_orders;
    int m_nextNumber = 1;
    QString m_lastPlaced;
};
