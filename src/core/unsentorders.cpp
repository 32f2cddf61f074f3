/*
 * Offers stored paid orders to the back office again, one at a time. A search fills the queue from
 * the store, `resendOrder` moves its first order into `m_offered` under the request id, and an
 * answer, a timeout or a put-off leads to `unsentOrdersQueueHandler`, which offers the next or
 * ends the round. An order stays in `m_offered` until its answer comes or it is withdrawn, even
 * after the queue has stopped waiting for it.
 */
#include "unsentorders.h"

#include "corelog.h"
#include "diemaschine.h"
#include "iikoconnector.h"
#include "otherorder.h"

#include <algorithm>

using namespace std::chrono_literals;

/// The store keeps units of the currency, the back office takes hundredths.
static QVariantMap inHundredths(QVariantMap order)
{
    QVariantList payments = order.value(QStringLiteral("payments")).toList();
    for (QVariant &element : payments) {
        QVariantMap payment = element.toMap();
        // Rounded, not cut off: 19.99 * 100 is 1998.9999999999998 as a double, which has to become
        // 1999 and not 1998.
        payment[QStringLiteral("amount")] = qRound64(payment.value(QStringLiteral("amount")).toDouble() * 100);
        element = payment;
    }
    order[QStringLiteral("payments")] = payments;
    return order;
}

// Expects amounts that `inHundredths` has converted: 1999 and 501 add up to 2500 and give "25.00".
static QString paidSum(const QVariantMap &order)
{
    qint64 sum = 0;
    for (const QVariant &payment : order.value(QStringLiteral("payments")).toList())
        sum += payment.toMap().value(QStringLiteral("amount")).toLongLong();
    return QString::number(sum / 100.0, 'f', 2);
}

static QString sessionOf(const QVariantMap &order)
{
    return order.value(QStringLiteral("userSession")).toString();
}

// Offers that the link still has are taken over with their ids, so that their answers are
// recognised and the timer runs for them from the start.
UnsentOrders::UnsentOrders(IikoConnector *link, DieMaschine *machine, OrdersDB *store, QObject *parent)
    : QObject(parent)
    , m_link(link)
    , m_machine(machine)
    , m_store(store)
    , m_offered(link->offeredOrders()) // before the kiosk has restarted itself
{
    connect(machine->model(), &TheDataModel::findNotSendOrdersTrue, this, &UnsentOrders::loadNotSendOrders);
    connect(machine->model(), &TheDataModel::resendOrder, this, &UnsentOrders::resendOrder);
    connect(link, &IikoConnector::onRpcResendOrder, this, &UnsentOrders::onResendOrderSuccess);
    connect(link, &IikoConnector::onRpcResendOrderError, this, &UnsentOrders::onResendOrderError);
    connect(store, &OrdersDB::returned, this, &UnsentOrders::withdraw);

    m_offerTimer.setObjectName(QStringLiteral("offerTimer"));
    m_offerTimer.setInterval(30s);
    connect(&m_offerTimer, &QTimer::timeout, this, &UnsentOrders::onOfferTimeout);
    if (!m_offered.isEmpty())
        m_offerTimer.start();
    // Without a link nobody can answer.
    connect(machine->model(), &TheDataModel::connectedChanged, this, [this] {
        if (m_offerTimer.isActive())
            m_offerTimer.start();
    });

    // The next maintenance may come only in the evening.
    m_refusedOrdersTimer.setObjectName(QStringLiteral("refusedOrdersTimer"));
    m_refusedOrdersTimer.setInterval(5min);
    connect(&m_refusedOrdersTimer, &QTimer::timeout, this, [this] {
        // A busy kiosk skips this turn; the timer repeats and tries again five minutes later.
        if (m_machine->isActive("IDLE"))
            m_machine->model()->update_findNotSendOrders(true);
    });
}

void UnsentOrders::loadNotSendOrders()
{
    m_queue.clear();
    m_store->getNotSendOrders(m_queue);
    const auto isOffered = [this](const QVariant &order) {
        return std::any_of(m_offered.begin(), m_offered.end(), [session = sessionOf(order.toMap())](const auto &other) {
            return sessionOf(other) == session;
        });
    };
    // The store may still list an offered order as unsent. Queued again, it would go out twice, as
    // the link repeats the first offer itself.
    m_queue.erase(std::remove_if(m_queue.begin(), m_queue.end(), isOffered), m_queue.end());
    if (m_queue.isEmpty()) {
        qCInfo(CORE, "Not send orders not found");
        m_refusedOrdersTimer.stop();
    } else {
        qCInfo(CORE, "Not send orders found and prepared to send");
        m_machine->model()->update_hasNotSendOrders(true);
    }
    m_machine->model()->update_findNotSendOrders(false);
}

void UnsentOrders::resendOrder()
{
    if (m_queue.isEmpty() || m_link->isPending(m_lastOffer))
        return;
    const QVariantMap order = inHundredths(m_queue.takeFirst().toMap());
    m_lastOffer = m_link->reqWrapper(RpcMethod::ResendOrder, {{QStringLiteral("order"), order}});
    m_offered.insert(m_lastOffer, order);
    m_offerTimer.start();
}

void UnsentOrders::onResendOrderSuccess(const QString &userSession)
{
    qCInfo(CORE) << "Successfuly resent order" << userSession;
    OtherOrder(m_store, userSession)->setSend();
    m_toldTrouble.remove(userSession);
    // Left in `m_offered`, the order would be reported as unconfirmed at the next timeout.
    takeAnswered();
    unsentOrdersQueueHandler();
}

void UnsentOrders::onResendOrderError(int code)
{
    const QVariantMap order = takeAnswered();
    if (order.isEmpty()) // it could not be sent, and the link tries again
        return;
    if (IikoConnector::isRefusal(code)) {
        tell(order,
             QStringLiteral("refuses it. The kiosk offers it again every few minutes, so it may still come "
                            "after it was entered by hand"));
        // The refused order is in neither `m_queue` nor `m_offered` now, but the store was not
        // told that it is sent, so a later search can queue it again.
        m_refusedOrdersTimer.start();
    } else {
        tellOfSilence(order);
    }
    unsentOrdersQueueHandler();
}

void UnsentOrders::onOfferTimeout()
{
    if (!m_machine->model()->connected())
        return;
    for (const QVariantMap &order : std::as_const(m_offered))
        tellOfSilence(order);
    // Frees the queue without dropping the offers, so a late answer still finds its order.
    m_lastOffer.clear();
    unsentOrdersQueueHandler();
}

void UnsentOrders::passOver(const QString &id)
{
    if (!m_offered.contains(id))
        return;
    tellOfSilence(m_offered[id]);
    // For an older offer the queue has moved on already and must not lose its wait for the current
    // one.
    if (m_lastOffer != id)
        return;
    m_lastOffer.clear();
    unsentOrdersQueueHandler();
}

/// Nobody waits for that order any more.
void UnsentOrders::withdraw(const QString &userSession)
{
    const auto isIt = [&](const QVariant &order) { return sessionOf(order.toMap()) == userSession; };
    m_queue.erase(std::remove_if(m_queue.begin(), m_queue.end(), isIt), m_queue.end());
    for (const QString &id : m_offered.keys()) {
        if (!isIt(m_offered[id]))
            continue;
        m_link->drop(id);
        m_offered.remove(id);
    }
    unsentOrdersQueueHandler();
}

void UnsentOrders::unsentOrdersQueueHandler()
{
    if (m_link->isPending(m_lastOffer)) // the answer was to an earlier offer
        return;
    if (!m_queue.isEmpty()) {
        qCInfo(CORE, "Still have unsent orders. Continuing");
        return resendOrder();
    }
    qCInfo(CORE, "Unsent orders queue is empty");
    // Offers that the queue no longer waits for may still be open, and the timer goes on for them.
    if (m_offered.isEmpty())
        m_offerTimer.stop();
    m_machine->model()->update_hasNotSendOrders(false);
    m_machine->model()->update_resendOrdersProcessing(false);
}

/// The order whose offer has its answer now; the link does not say which one that is.
QVariantMap UnsentOrders::takeAnswered()
{
    // Relies on the link no longer counting a request as pending when it reports the answer. If
    // several are answered, one call takes one of them, the first by id.
    for (const QString &id : m_offered.keys()) {
        if (!m_link->isPending(id))
            return m_offered.take(id);
    }
    return {};
}

/// Nobody knows whether the back office has it. Staff who know of the order already need not hear of that.
void UnsentOrders::tellOfSilence(const QVariantMap &order)
{
    if (!m_toldTrouble.contains(sessionOf(order)))
        tell(order, QStringLiteral("does not confirm it. See whether it has arrived before you enter it by hand"));
}

void UnsentOrders::tell(const QVariantMap &order, const QString &trouble)
{
    // A session without an entry has no text yet, so its first trouble is told. Silence followed
    // by a refusal gives two incidents; the same refusal every five minutes gives one.
    if (std::exchange(m_toldTrouble[sessionOf(order)], trouble) == trouble)
        return;
    const QVariantMap params = order.value(QStringLiteral("orderParams")).toMap();
    emit incident(QStringLiteral("Order %1 for %2 is paid, but the back office %3")
                      .arg(params.value(QStringLiteral("number")).toString(), paidSum(order), trouble));
}
