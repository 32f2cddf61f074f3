#pragma once

#include "demomenu.h"
#include "orderbook.h"

#include <QHash>
#include <QStringList>

/// The restaurant behind the link: it answers each method that the kiosk may call. An answer is an object with either
/// a "result" or an "error".
class MethodAnswers
{
public:
    static QJsonObject refusal(int code, const QString &text);
    static QStringList methods() { return table.keys(); }

    MethodAnswers();
    MethodAnswers(const MethodAnswers &) = delete;

    QJsonObject answer(const QString &method, const QJsonObject &params);

    DemoMenu menu;
    OrderBook orders{menu};
    QJsonObject theme;
    QJsonObject guest; ///< whoever has an account
    QString loyaltyProvider = QStringLiteral("None");
    bool isPreorder = false; ///< the guests pay at the cash desk
    bool isShiftOpen = true;
    QJsonObject paymentReceipt; ///< of a payment by QR code: "template" and "arguments"

private:
    using Params = const QJsonObject &;
    static const QHash<QString, QJsonObject (MethodAnswers::*)(Params)> table;

    // The link
    QJsonObject generateTempCode(Params);
    QJsonObject registerKiosk(Params params);
    QJsonObject authorize(Params);
    QJsonObject getDirectory(Params);
    QJsonObject getTheme(Params);
    QJsonObject getImageById(Params params);
    QJsonObject addMessage(Params params);

    // The order
    QJsonObject getDish(Params params);
    QJsonObject submitBasket(Params params);
    QJsonObject addPayment(Params params);
    QJsonObject finalize(Params params);
    QJsonObject resendOrder(Params params);
    QJsonObject notifyOnReady(Params);
    QJsonObject paymentReturned(Params params);

    // Payments that the back office takes itself
    QJsonObject holdAuth(Params params);
    QJsonObject holdPayment(Params params);
    QJsonObject cancelPayment(Params params);
    qint64 payable(Params params) const;

    // The guest's account
    QJsonObject loyaltyCheck(Params params);
    QJsonObject loyaltyIdentify(Params params);
    QJsonObject loyaltyRequestCode(Params);
    QJsonObject loyaltyVerifyCode(Params params);
    QJsonObject loyaltyRegister(Params params);
    QJsonObject loyaltyLogout(Params params);
    QJsonObject addCoupon(Params params);
    QJsonObject presentGift(const QString &userSession);
    QJsonObject selectOffers(Params params);

    QString m_registrationCode;
    QStringList m_newGuests; ///< the phones of those who opened an account
};
