#include "core.h"

#include "corelog.h"
#include "otherorder.h"
#include "paymentnote.h"

static bool isStoredAsPaid(OrdersDB *store, const QString &userSession)
{
    QVariantList payments;
    const OtherOrder order(store, userSession);
    if (order->orderExists(userSession))
        order->getPayments(payments);
    return !payments.isEmpty();
}

/// What the store lacks of the noted payment, as a message with three places; null when it lacks nothing. No terminal
/// or registrar can be asked afterwards how far it got, so only the staff can put it right.
static const char *unfinishedWork(OrdersDB *store, const PaymentNote &note)
{
    const OtherOrder order(store, note.userSession);
    if (note.isRefund) {
        if (order->returnProgress().value_or(OrdersDB::ReturnProgress()).isReturned)
            return nullptr;
        return "The kiosk stopped during the refund of order %1 for %2 (session %3). "
               "Check whether the money was paid back before ordering the refund again";
    }
    if (!order->orderExists(note.userSession)) {
        return "The kiosk stopped during the payment of order %1 for %2 (session %3). "
               "Check whether the guest has paid and whether the order has arrived";
    }
    if (!isStoredAsPaid(store, note.userSession)) { // only prefiscal mode stores an order before that
        return "The kiosk stopped during the payment of order %1 for %2 (session %3). "
               "Check whether the guest has paid; a receipt that came before the payment is not cancelled";
    }
    if (!order->isFiscalized()) {
        return "The kiosk stopped before the receipt of order %1 for %2 (session %3). "
               "The order is paid and is sent; check whether it has a receipt";
    }
    return nullptr;
}

void Core::connectPaymentNote()
{
    // A note that is there at the start is the last run's.
    connect(&m_iiko, &IikoConnector::onAuthorized, this, [this, note = PaymentNote::read()]() mutable {
        if (note)
            settleInterruptedPayment(*std::exchange(note, std::nullopt));
    });
}

/// Before anybody is asked for money, or a receipt for it is registered. The note stays until the visit is over.
void Core::notePayment()
{
    const QString sum = QString::number(basket()->sum(), 'f', 2);
    PaymentNote{m_customer.userSession(), m_currentOrderNumber, sum, heldPayments()}.write();
}

void Core::noteRefund(dec::decimal<2> amount)
{
    QVariantMap params;
    OtherOrder(m_ordersDb, m_tempPayment->userSession())->getOrderParams(params);
    const QString orderNumber = params.value(QStringLiteral("number")).toString();
    PaymentNote{m_tempPayment->userSession(), orderNumber, amount.toString(), {}, true}.write();
}

void Core::settleInterruptedPayment(const PaymentNote &note)
{
    const char *text = unfinishedWork(m_ordersDb, note);
    if (!text)
        return;
    QString message = QString::fromLatin1(text).arg(note.orderNumber, note.sum, note.userSession);

    // As for any guest who leaves without an order. A store that has failed reads nothing, and may yet send the order.
    if (!note.heldPayments.isEmpty() && !isStoredAsPaid(m_ordersDb, note.userSession) && m_ordersDb->isValid()) {
        for (const QString &key : note.heldPayments)
            m_cancellings.request({note.userSession, key, note.orderNumber});
        const QString keys = note.heldPayments.join(QLatin1String(", "));
        message += QStringLiteral(". The kiosk asks now to cancel what was held (%1)").arg(keys);
    }
    qCCritical(CORE, "%s", qUtf8Printable(message));
    reportIncident(message);
}
