/*
 * Leads a guest from the choice of a payment type to the payment request. A choice is either
 * planned, with the receipt first, or selected, which leads to the pinpad, the preorder, an
 * authorisation or straight to the payment. An accepted authorisation fills the wallet of the
 * chosen type, from which pay() takes the account's id. The chosen type is the key to both the
 * settings and the wallets, so it must be set before authorization() and pay().
 */
#include "customer.h"

#include <algorithm>
#include <cmath>
#include <limits>

void Customer::setPayments(const QHash<QString, PaymentType> &paymentTypes)
{
    m_paymentTypes = paymentTypes;
    // Once true it stays true, even if a later set of types has no such payment.
    m_hasIdentifySkipExtP
        = m_hasIdentifySkipExtP || std::any_of(paymentTypes.begin(), paymentTypes.end(), [](const PaymentType &type) {
              return !type.requiresLoyalty && type.paymentMethodType != PaymentType::Card;
          });
}

int Customer::currencyPaymentTypesCount() const
{
    // A preorder type counts even when it is not fiscal, and a type that is both counts once.
    return int(std::count_if(m_paymentTypes.begin(), m_paymentTypes.end(), [](const PaymentType &type) {
        return type.isFiscal || type.paymentMethodType == PaymentType::Preorder;
    }));
}

void Customer::planPaymentType(const QString &paymentType)
{
    const auto type = m_paymentTypes.constFind(paymentType);
    if (type == m_paymentTypes.cend()) {
        qCWarning(CustomerLogCat, "Got unknown planned paymentType: '%s'", qUtf8Printable(paymentType));
        return;
    }
    qCInfo(CustomerLogCat, "Planned payment type: %s", qUtf8Printable(paymentType));
    const bool isPreorder = type->paymentMethodType == PaymentType::Preorder;
    // paymentType is left alone; only selectPaymentType() sets it here.
    update_plannedPaymentType(paymentType);
    if (isPreorder) {
        update_preorderPayment(true);
        emit preorderSelected();
    } else {
        emit prefiscalize();
    }
}

void Customer::selectPaymentType(const QString &paymentType)
{
    qCDebug(CustomerLogCat, "Customer::selectPaymentType");
    if (!m_paymentTypes.contains(paymentType)) {
        qCWarning(CustomerLogCat, "Got unknown paymentType: '%s'", qUtf8Printable(paymentType));
        return;
    }
    const PaymentType type = m_paymentTypes.value(paymentType);
    // Set before the signals, since authorization(), pay() and the wallet getters look everything
    // up by it.
    update_paymentType(paymentType);
    // The order matters: a preorder or card type never reaches the authorisation branch, even if
    // its hasAuth is set.
    if (type.paymentMethodType == PaymentType::Preorder) {
        update_preorderPayment(true);
        emit preorderSelected();
    } else if (type.paymentMethodType == PaymentType::Card) {
        emit pinpadSelected();
    } else if (type.hasAuth) {
        emit extPayAuth(type.authInputType != PaymentType::NoInput);
    } else {
        emit extPayAfterAuth(type.hasConf);
    }
}

void Customer::authorization()
{
    emit authorize({{QStringLiteral("userSession"), m_userSession},
                    {QStringLiteral("paymentSystemKey"), m_paymentTypes.value(m_paymentType).externalKey},
                    {QStringLiteral("extPaymentId"), m_wallets.value(m_paymentType).id},
                    {QStringLiteral("extPaymentPass"), m_extPaymentPass}});
}

/// A back office without a limit sends a number that no int can hold.
int Customer::wholePart(double value)
{
    using Limits = std::numeric_limits<int>;
    // The bounds are applied while the value is still a double, because converting one out of
    // range to int is undefined. So 1e12 becomes 2147483647.
    return int(qBound<double>(Limits::min(), value, Limits::max()));
}

void Customer::authorized(const QVariantMap &obj)
{
    const PaymentType type = m_paymentTypes.value(m_paymentType);
    const QVariant key = obj.value(QStringLiteral("paymentSystemKey"));
    // An answer for another payment type is refused before any wallet is touched.
    if (key != type.externalKey) {
        qCCritical(CustomerLogCat, "Sent payment type '%s' and received payment type '%s' don't match",
                   qUtf8Printable(type.externalKey), qUtf8Printable(key.toString()));
        emit authorizeError();
        return;
    }
    if (type.externalKey == QLatin1String("SBP")) {
        m_sbpQr = obj.value(QStringLiteral("additionalInfo")).toMap().value(QStringLiteral("Data")).toString();
        emit sbpQrChanged(m_sbpQr); // even if there is none: after clear() the screen still has the last guest's
    }

    // Rounds before the conversion, which would otherwise cut the fraction: 99.6 becomes 100, not
    // 99.
    const auto rounded
        = [&obj](const char *name) { return wholePart(std::round(obj.value(QLatin1String(name)).toDouble())); };
    // Creates the wallet if there is none, but keeps the id, name and type of one that
    // updateCustomer() has stored.
    Wallet &wallet = m_wallets[m_paymentType];
    wallet.extPaymentValidate = obj.value(QStringLiteral("extPaymentValidate")).toString();
    wallet.points = rounded("points");
    wallet.pointsEquiv = rounded("pointsEquiv");
    wallet.maxSum = rounded("maxSum");
    emit pointsChanged();
    emit maxSumChanged();
    emit extPayAfterAuth(type.hasConf);
}

void Customer::onAuthErr()
{
    // Nothing was entered that could be wrong, and the identifier is that of the loyalty account.
    if (m_paymentTypes.value(m_paymentType).authInputType == PaymentType::NoInput)
        return;
    m_extPaymentPass.clear();
    m_identifier.clear();
    // Without the wallet the next authorization() sends an empty extPaymentId.
    m_wallets.remove(m_paymentType);
}

void Customer::pay()
{
    if (!m_paymentTypes.contains(m_paymentType)) {
        qCWarning(CustomerLogCat, "Got unknown paymentType: '%s'", qUtf8Printable(m_paymentType));
        return;
    }
    const PaymentType type = m_paymentTypes.value(m_paymentType);
    QVariantMap payment = {{QStringLiteral("userSession"), m_userSession},
                           {QStringLiteral("customerId"), m_id},
                           {QStringLiteral("walletId"), m_wallets.value(m_paymentType).id},
                           {QStringLiteral("paymentSystemKey"), type.externalKey}};
    // Without a confirmation the guest enters no amount, so the whole basket is paid.
    if (!type.hasConf) {
        emit extPayFull(payment);
        return;
    }
    // This also stops the -1 of an amount not yet entered, while 0 passes.
    if (!(m_paymentAmount >= 0)) { // a field that QML could not read is no number at all
        qCWarning(CustomerLogCat, "No amount was entered for paymentType '%s'", qUtf8Printable(m_paymentType));
        return;
    }
    // In hundredths, and rounded because the product may fall just short: 19.99 gives 1998.9999…,
    // which a plain conversion would turn into 1998 instead of 1999.
    payment.insert(QStringLiteral("paymentSum"), qint64(std::llround(100 * m_paymentAmount)));
    emit extPay(payment);
}
