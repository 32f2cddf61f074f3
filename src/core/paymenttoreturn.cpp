/*
 * Holds the data of one refund, or none if built without them. Construction with data also writes
 * them to the log, leaving out the code and the transaction data.
 */
#include "paymenttoreturn.h"

#include "corelog.h"

// Works on its own copy, so the payments kept in the object retain their transaction data for the
// refund.
static QVariantList withoutTransactionData(QVariantList payments)
{
    for (QVariant &payment : payments) {
        QVariantMap fields = payment.toMap();
        fields.remove(QStringLiteral("transactionData"));
        payment = fields;
    }
    return payments;
}

PaymentToReturn::PaymentToReturn(QObject *parent)
    : QObject(parent)
{
}

PaymentToReturn::PaymentToReturn(const QString &code, const QString &userSession, const QString &fiscalDevice,
                                 const QVariantList &payments, QObject *parent)
    : QObject(parent)
    , m_code(code)
    , m_userSession(userSession)
    , m_fiscalDevice(fiscalDevice)
    , m_payments(payments)
    , m_holdsRefund(true)
{
    // Whoever knows the code can have the money paid out.
    qCInfo(CORE).noquote()
        << QStringLiteral("userSession: %1, Code: ****, Fiscal device: %2\n").arg(userSession, fiscalDevice)
        << withoutTransactionData(payments);
}
