/*
 * Offers orders that are not marked as sent to the back office again, one at a time.
 * loadNotSendOrders() fills m_unsentOrders from the store, and resendOrder() sends the first
 * entry. After an answer, the success or error handler runs first, then unsentOrdersQueueHandler()
 * drops that entry and asks the model for the next one or clears its flags. A refused order stays
 * unsent in the store, and a timer has the search repeated while the machine is idle.
 */
#include "core.h"

#include "corelog.h"
#include "otherorder.h"

using namespace std::chrono_literals;

/// The store keeps units of the currency, the back office takes hundredths.
static QVariantMap inHundredths(QVariantMap order)
{
    QVariantList payments = order.value(QStringLiteral("payments")).toList();
    for (QVariant &element : payments) {
        QVariantMap payment = element.toMap();
        // Rounded, not cut off: 19.99 * 100 is slightly below 1999 as a double and would otherwise
        // become 1998.
        payment[QStringLiteral("amount")] = qRound64(payment.value(QStringLiteral("amount")).toDouble() * 100);
        element = payment;
    }
    order[QStringLiteral("payments")] = payments;
    return order;
}

static QString paidSum(const QVariantMap &order)
{
    double sum = 0;
    for (const QVariant &payment : order.value(QStringLiteral("payments")).toList())
        sum += payment.toMap().value(QStringLiteral("amount")).toDouble();
    return QString::number(sum, 'f', 2);
}

void Core::connectResending()
{
    connect(model(), &TheDataModel::findNotSendOrdersTrue, this, &Core::loadNotSendOrders);
    connect(model(), &TheDataModel::resendOrder, this, &Core::resendOrder);
    // Slots run in the order of their connection. The handlers of the answer must come before
    // unsentOrdersQueueHandler(), because onResendOrderError() still reads the first entry, which
    // that one removes.
    connect(&m_iiko, &IikoConnector::onRpcResendOrder, this, &Core::onResendOrderSuccess);
    connect(&m_iiko, &IikoConnector::onRpcResendOrder, this, &Core::unsentOrdersQueueHandler);
    connect(&m_iiko, &IikoConnector::onRpcResendOrderError, this, &Core::onResendOrderError);
    connect(&m_iiko, &IikoConnector::onRpcResendOrderError, this, &Core::unsentOrdersQueueHandler);

    // The next maintenance may come only in the evening.
    m_refusedOrdersTimer.setObjectName(QStringLiteral("refusedOrdersTimer"));
    m_refusedOrdersTimer.setInterval(5min);
    connect(&m_refusedOrdersTimer, &QTimer::timeout, this, [this] {
        if (m_machine->isActive("IDLE"))
            model()->update_findNotSendOrders(true);
    });
}

void Core::loadNotSendOrders()
{
    m_unsentOrders.clear();
    m_ordersDb->getNotSendOrders(m_unsentOrders);
    if (m_unsentOrders.isEmpty()) {
        qCInfo(CORE, "Not send orders not found");
        m_refusedOrdersTimer.stop();
    } else {
        qCInfo(CORE, "Not send orders found and prepared to send");
        model()->update_hasNotSendOrders(true);
    }
    model()->update_findNotSendOrders(false);
}

void Core::resendOrder()
{
    if (!m_unsentOrders.isEmpty()) // it stays the first until it is answered
        m_iiko.reqWrapper(RpcMethod::ResendOrder,
                          {{QStringLiteral("order"), inHundredths(m_unsentOrders.first().toMap())}});
}

void Core::onResendOrderSuccess(const QString &userSession)
{
    qCInfo(CORE) << "Successfuly resent order" << userSession;
    // Found by the session in the answer, not by the place in the queue. Without this mark the
    // next search would load the order again.
    OtherOrder(m_ordersDb, userSession)->setSend();
    m_toldTrouble.remove(userSession);
}

void Core::onResendOrderError(int code)
{
    // Other errors are not reported. The order is not marked as sent, so a later search finds it
    // again.
    if (m_unsentOrders.isEmpty() || !IikoConnector::isRefusal(code))
        return;
    const QVariantMap order = m_unsentOrders.first().toMap();
    const QString number
        = order.value(QStringLiteral("orderParams")).toMap().value(QStringLiteral("number")).toString();
    reportTrouble(order.value(QStringLiteral("userSession")).toString(),
                  QStringLiteral("Order %1 for %2 is paid, but the back office refuses it. The kiosk offers it again "
                                 "every few minutes, so it may still come after it was entered by hand")
                      .arg(number, paidSum(order)));
    // Starting a running timer restarts it, so the five minutes count from the latest refusal.
    m_refusedOrdersTimer.start();
}

void Core::unsentOrdersQueueHandler()
{
    // Removed after a refusal too, so that one refused order does not hold up those behind it.
    if (!m_unsentOrders.isEmpty())
        m_unsentOrders.removeFirst();
    if (!m_unsentOrders.isEmpty()) {
        qCInfo(CORE, "Still have unsent orders. Continuing");
        return model()->resendOrderHandler();
    }
    qCInfo(CORE, "Unsent orders queue is empty");
    model()->update_hasNotSendOrders(false);
    model()->update_resendOrdersProcessing(false);
}
