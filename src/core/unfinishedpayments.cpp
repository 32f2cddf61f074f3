#include "unfinishedpayments.h"

#include "corelog.h"
#include "iikoconnector.h"
#include "otherorder.h"
#include "qsqlite.h"
#include "wholefile.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

static QString path()
{
    return QSQLite::databasePath + QLatin1String(".payment");
}

/// Where earlier versions kept the cancellings.
static QString formerPath()
{
    return QSQLite::databasePath + QLatin1String(".cancellings");
}

static QJsonDocument readJson(const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? QJsonDocument::fromJson(file.readAll()) : QJsonDocument();
}

static QString nameOf(const UnfinishedPayments::Payment &payment)
{
    return QStringLiteral("%1 of order %2 (session %3)").arg(payment.key, payment.orderNumber, payment.userSession);
}

/// Empty also for an order that is not paid yet; only prefiscal mode stores it before that.
static QVariantList storedPayments(OrdersDB *store, const QString &userSession)
{
    QVariantList payments;
    const OtherOrder order(store, userSession);
    if (order->orderExists(userSession))
        order->getPayments(payments);
    return payments;
}

/// What the store lacks of the order, as a message with three places; null when it lacks nothing. No terminal or
/// registrar can be asked afterwards how far it got, so only the staff can put it right.
static const char *unfinishedWork(OrdersDB *store, const UnfinishedPayments::Order &unfinished)
{
    const OtherOrder order(store, unfinished.userSession);
    if (unfinished.isRefund) {
        if (order->returnProgress().value_or(OrdersDB::ReturnProgress()).isReturned)
            return nullptr;
        return "The kiosk stopped during the refund of order %1 for %2 (session %3). "
               "Check whether the money was paid back before ordering the refund again";
    }
    if (!order->orderExists(unfinished.userSession)) {
        return "The kiosk stopped during the payment of order %1 for %2 (session %3). "
               "Check whether the guest has paid and whether the order has arrived";
    }
    if (storedPayments(store, unfinished.userSession).isEmpty()) {
        return "The kiosk stopped during the payment of order %1 for %2 (session %3). "
               "Check whether the guest has paid; a receipt that came before the payment is not cancelled";
    }
    if (!order->isFiscalized()) {
        return "The kiosk stopped before the receipt of order %1 for %2 (session %3). "
               "The order is paid and is sent; check whether it has a receipt";
    }
    return nullptr;
}

UnfinishedPayments::UnfinishedPayments(IikoConnector *link, QObject *parent)
    : QObject(parent)
    , m_link(link)
{
    connect(link, &IikoConnector::onRpcCancelPayment, this, &UnfinishedPayments::takeAnswered);
    connect(link, &IikoConnector::onRpcCancelPaymentError, this, [this](int code) {
        const QList<Payment> payments = takeAnswered();
        if (!IikoConnector::isRefusal(code)) // it has been cancelled all the same
            return;
        for (const Payment &payment : payments) {
            emit incident(QStringLiteral("The back office refused to cancel the payment %1. "
                                         "Check whether the guest gets the money back")
                              .arg(nameOf(payment)));
        }
    });
    connect(link, &IikoConnector::onUnknownResult, this, &UnfinishedPayments::onUnknownResult);
    connect(link, &IikoConnector::messagesConfirmed, this, &UnfinishedPayments::onTold);
}

void UnfinishedPayments::resume(OrdersDB *store)
{
    load();
    if (m_order && m_order->isRefund) // the money may be back, and nobody waits for the order any more
        OtherOrder(store, m_order->userSession)->setSend();
    connect(m_link, &IikoConnector::onAuthorized, this, [this, store, isFirst = true]() mutable {
        if (!std::exchange(isFirst, false))
            return;
        resumeCancellings(store);
        if (m_order)
            tellOfOrder(store);
    });
}

void UnfinishedPayments::resumeCancellings(OrdersDB *store)
{
    for (const QString &id : m_cancellings.keys()) {
        if (m_link->isPending(id)) // the kiosk has restarted itself, and the link goes on asking
            continue;
        Payment payment = m_cancellings.take(id);
        // An earlier version may have left such a one; `onHeld` drops it at once.
        const QVariantList paid = storedPayments(store, payment.userSession);
        if (std::any_of(paid.begin(), paid.end(),
                        [&](const QVariant &other) { return other.toMap()[QStringLiteral("key")] == payment.key; })) {
            leaveToStaff(payment);
            continue;
        }
        if (!std::exchange(payment.isTold, true)) {
            emit incident(QStringLiteral("The kiosk stopped before the back office had cancelled the payment %1, and "
                                         "asks again now. Check whether the guest gets the money back")
                              .arg(nameOf(payment)));
        }
        requestCancelling(payment);
    }
}

void UnfinishedPayments::tellOfOrder(OrdersDB *store)
{
    m_order->isTold = true;
    const char *text = unfinishedWork(store, *m_order);
    if (!text)
        return;
    const QString userSession = m_order->userSession;
    QString message = QString::fromLatin1(text).arg(m_order->number, m_order->sum, userSession);

    // As for any guest who leaves without an order. A store that has failed reads nothing, and may yet send the order.
    if (!m_heldPayments.isEmpty() && storedPayments(store, userSession).isEmpty() && store->isValid()) {
        message += QStringLiteral(". The kiosk asks now to cancel what was held (%1)")
                       .arg(m_heldPayments.join(QLatin1String(", ")));
        for (const QString &key : std::exchange(m_heldPayments, {}))
            requestCancelling({userSession, key, m_order->number, true});
    }
    qCCritical(CORE, "%s", qUtf8Printable(message));
    emit incident(message);
}

/// The guest has tried again and paid in the same way. The back office would cancel that if it were asked once more.
void UnfinishedPayments::leaveToStaff(const Payment &payment)
{
    emit incident(
        QStringLiteral("The back office has not confirmed that it cancelled the payment %1, and the guest has paid in "
                       "the same way since. Check whether the guest was charged twice")
            .arg(nameOf(payment)));
}

void UnfinishedPayments::begin(const Order &order, const QStringList &heldPayments)
{
    m_order = order;
    m_heldPayments = heldPayments;
    save();
}

void UnfinishedPayments::setHeldPayments(const QStringList &keys)
{
    if (m_heldPayments == keys)
        return;
    m_heldPayments = keys;
    save();
}

void UnfinishedPayments::end()
{
    if (!m_order)
        return;
    m_order.reset();
    m_heldPayments.clear();
    save();
}

void UnfinishedPayments::cancel(const Payment &payment, int count, const QString &hold)
{
    if (!hold.isEmpty()) {
        m_link->drop(hold); // or the link repeats it behind its cancelling
        m_givenUpHolds.insert(hold, nameOf(payment));
    }
    for (int i = 0; i < count; ++i)
        requestCancelling(payment);
    m_heldPayments.removeAll(payment.key);
    save();
}

void UnfinishedPayments::onHeld(const QString &userSession, const QString &key)
{
    for (const QString &id : m_cancellings.keys()) {
        const Payment payment = m_cancellings[id];
        if (payment.userSession != userSession || payment.key != key)
            continue;
        m_link->drop(id);
        m_cancellings.remove(id);
        save();
        leaveToStaff(payment);
    }
}

void UnfinishedPayments::onPutOff(const QString &id)
{
    if (!m_cancellings.contains(id) || std::exchange(m_cancellings[id].isTold, true))
        return;
    save();
    emit incident(QStringLiteral("The back office has not confirmed that it cancelled the payment %1. "
                                 "Check whether the guest gets the money back")
                      .arg(nameOf(m_cancellings[id])));
}

void UnfinishedPayments::onTold()
{
    if (m_order && m_order->isTold)
        end();
    else
        save();
}

void UnfinishedPayments::requestCancelling(const Payment &payment)
{
    const QString id = m_link->reqWrapper(
        RpcMethod::CancelPayment,
        {{QStringLiteral("userSession"), payment.userSession}, {QStringLiteral("paymentSystemKey"), payment.key}});
    m_cancellings.insert(id, payment);
}

/// Those of which the link has the answer now; it does not say which one that is.
QList<UnfinishedPayments::Payment> UnfinishedPayments::takeAnswered()
{
    QList<Payment> answered;
    for (const QString &id : m_cancellings.keys()) {
        if (!m_link->isPending(id))
            answered.append(m_cancellings.take(id));
    }
    save();
    return answered;
}

/// The guest may have paid at the bank at the very moment at which the payment was given up. While its cancelling is
/// unanswered, that comes behind it.
void UnfinishedPayments::onUnknownResult(const QString &id)
{
    const QString payment = m_givenUpHolds.take(id);
    const auto isIt = [&payment](const Payment &other) { return nameOf(other) == payment; };
    if (!payment.isEmpty() && std::none_of(m_cancellings.begin(), m_cancellings.end(), isIt)) {
        emit incident(QStringLiteral("The back office holds the payment %1, which was cancelled before. "
                                     "Check whether the guest gets the money back")
                          .arg(payment));
    }
}

void UnfinishedPayments::load()
{
    const QJsonDocument file = readJson(path());
    if (!file["userSession"].toString().isEmpty()) {
        m_order = {file["userSession"].toString(), file["number"].toString(), file["sum"].toString(),
                   file["isRefund"].toBool()};
        m_heldPayments = file["held"].toVariant().toStringList();
    }
    for (const QJsonArray &entries : {file["cancellings"].toArray(), readJson(formerPath()).array()}) {
        for (const QJsonValue &entry : entries) {
            const QString id = entry["id"].toString(QString::number(m_cancellings.size())); // earlier versions had none
            m_cancellings.insert(id,
                                 {entry["userSession"].toString(), entry["key"].toString(), entry["number"].toString(),
                                  entry["isTold"].toBool()});
        }
    }
}

/// A failure leaves no file rather than a stale one, which might have the payments of a placed order cancelled.
void UnfinishedPayments::save() const
{
    const bool hasContent = m_order || !m_cancellings.isEmpty();
    QString error;
    if (hasContent && writeWholeFile(path(), toJson(), Readers::OwnerOnly, &error)) {
        syncFolderOf(path());
    } else {
        QFile::remove(path());
        if (hasContent)
            qCWarning(CORE, "Could not write %s: %s", qUtf8Printable(path()), qUtf8Printable(error));
    }
    QFile::remove(formerPath());
}

QByteArray UnfinishedPayments::toJson() const
{
    QJsonArray cancellings;
    for (auto payment = m_cancellings.cbegin(); payment != m_cancellings.cend(); ++payment) {
        cancellings.append(QJsonObject{{"id", payment.key()},
                                       {"userSession", payment->userSession},
                                       {"key", payment->key},
                                       {"number", payment->orderNumber},
                                       {"isTold", payment->isTold}});
    }
    const Order order = m_order.value_or(Order());
    return QJsonDocument({{"userSession", order.userSession},
                          {"number", order.number},
                          {"sum", order.sum},
                          {"isRefund", order.isRefund},
                          {"held", QJsonArray::fromStringList(m_heldPayments)},
                          {"cancellings", cancellings}})
        .toJson();
}
