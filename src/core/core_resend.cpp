#include "core.h"

#include "corelog.h"
#include "otherorder.h"

/// The store keeps units of the currency, the back office takes hundredths.
static QVariantMap inHundredths(QVariantMap order)
{
    QVariantList payments = order.value(QStringLiteral("payments")).toList();
    for (QVariant &element : payments) {
        QVariantMap payment = element.toMap();
        payment[QStringLiteral("amount")] = qRound64(payment.value(QStringLiteral("amount")).toDouble() * 100);
        element = payment;
    }
    order[QStringLiteral("payments")] = payments;
    return order;
}

void Core::connectResending()
{
    connect(model(), &TheDataModel::findNotSendOrdersTrue, this, &Core::loadNotSendOrders);
    connect(model(), &TheDataModel::resendOrder, this, &Core::resendOrder);
    connect(&m_iiko, &IikoConnector::onRpcResendOrder, this, &Core::onResendOrderSuccess);
    connect(&m_iiko, &IikoConnector::onRpcResendOrder, this, &Core::unsentOrdersQueueHandler);
    connect(&m_iiko, &IikoConnector::onRpcResendOrderError, this, &Core::unsentOrdersQueueHandler);
}

void Core::loadNotSendOrders()
{
    m_unsentOrders.clear();
    m_ordersDb->getNotSendOrders(m_unsentOrders);
    if (m_unsentOrders.isEmpty()) {
        qCInfo(CORE, "Not send orders not found");
    } else {
        qCInfo(CORE, "Not send orders found and prepared to send");
        model()->update_hasNotSendOrders(true);
    }
    model()->update_findNotSendOrders(false);
}

void Core::resendOrder()
{
    if (m_unsentOrders.isEmpty()) // the link came back while the last one is unanswered, and repeats it by itself
        return;
    m_iiko.reqWrapper(RpcMethod::ResendOrder,
                      {{QStringLiteral("order"), inHundredths(m_unsentOrders.takeFirst().toMap())}});
}

void Core::onResendOrderSuccess(const QString &userSession)
{
    qCInfo(CORE) << "Successfuly resent order" << userSession;
    OtherOrder(m_ordersDb, userSession)->setSend();
}

void Core::unsentOrdersQueueHandler()
{
    if (!m_unsentOrders.isEmpty()) {
        qCInfo(CORE, "Still have unsent orders. Continuing");
        return model()->resendOrderHandler();
    }
    qCInfo(CORE, "Unsent orders queue is empty");
    model()->update_hasNotSendOrders(false);
    model()->update_resendOrdersProcessing(false);
}
