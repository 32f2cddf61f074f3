#pragma once

#include <QHash>
#include <QObject>
#include <QVariantMap>

/// One way in which a guest can pay at the kiosk.
struct PaymentType {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name CONSTANT)
    Q_PROPERTY(PaymentMethodType paymentMethodType MEMBER paymentMethodType CONSTANT)
    Q_PROPERTY(int order MEMBER order CONSTANT)
    Q_PROPERTY(QString externalKey MEMBER externalKey CONSTANT)
    Q_PROPERTY(bool allowCombining MEMBER allowCombining CONSTANT)
    Q_PROPERTY(QString printName MEMBER printName CONSTANT)
    Q_PROPERTY(bool requiresLoyalty MEMBER requiresLoyalty CONSTANT)
    Q_PROPERTY(bool hasAuth MEMBER hasAuth CONSTANT)
    Q_PROPERTY(AuthInputType authInputType MEMBER authInputType CONSTANT)
    Q_PROPERTY(bool hasConf MEMBER hasConf CONSTANT)
    Q_PROPERTY(bool isFiscal MEMBER isFiscal CONSTANT)
    Q_PROPERTY(bool isDefault MEMBER isDefault CONSTANT)
    Q_PROPERTY(bool isValid MEMBER isValid CONSTANT)
    Q_PROPERTY(int timeout MEMBER timeout CONSTANT)

public:
    /// What takes the payment: the card terminal, the cash desk, the guest's loyalty points or the back office.
    enum PaymentMethodType { Card, Preorder, Loyalty, External };
    Q_ENUM(PaymentMethodType)
    /// How the guest gives what the authorisation needs.
    enum AuthInputType { NoInput, Screen, Scan };
    Q_ENUM(AuthInputType)

    /// Not valid: a table of payment types answers with it when it has no such type.
    PaymentType();
    explicit PaymentType(const QVariantMap &map);

    QString name;
    PaymentMethodType paymentMethodType = Card;
    int order = 0;
    /// Names the payments of this type in the basket and the back office.
    QString externalKey;
    bool allowCombining = false;
    /// Names them on receipts and in stored orders.
    QString printName;
    bool requiresLoyalty = false;
    bool hasAuth = false;
    AuthInputType authInputType = NoInput;
    /// The guest confirms the payment.
    bool hasConf = false;
    bool isFiscal = false;
    bool isDefault = false;
    bool isValid = false;
    int timeout = 0;

private:
    bool readKinds(const QVariantMap &map);
};

namespace Payments
{

/// The types that the kiosk knows. The settings choose among them by their keys here.
QHash<QString, PaymentType> paymentTypePresets();

} // namespace Payments

Q_DECLARE_METATYPE(PaymentType)
