/*
 * Asks the back office to cancel payments and keeps the unanswered ones in m_pending, with a copy
 * in a file for the next start. request and resume send through send, which files the payment
 * under the id of its request. The answers name no request, so takeAnswered asks the link which
 * ids are no longer pending. resume has to run before the first request or answer, because save
 * overwrites or removes the file that it reads.
 */
#include "cancellings.h"

#include "corelog.h"
#include "iikoconnector.h"
#include "otherorder.h"
#include "qsqlite.h"
#include "wholefile.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>

static QString path()
{
    return QSQLite::databasePath + QLatin1String(".cancellings");
}

static QString nameOf(const Cancellings::Payment &payment)
{
    // Serves as text for staff and also as identity: onUnknownResult compares these names, so all
    // three fields have to stay in. The single arg() call fills the places at once, so a "%2"
    // inside a key is left as it is.
    return QStringLiteral("%1 of order %2 (session %3)").arg(payment.key, payment.orderNumber, payment.userSession);
}

/// The guest has tried again and paid in the same way, and the back office would cancel that for a placed order.
static bool hasPaidAnew(OrdersDB *store, const Cancellings::Payment &payment)
{
    QVariantList payments;
    const OtherOrder order(store, payment.userSession);
    if (order->orderExists(payment.userSession))
        order->getPayments(payments);
    return std::any_of(payments.begin(), payments.end(), [&payment](const QVariant &paid) {
        return paid.toMap().value(QStringLiteral("key")) == payment.key;
    });
}

Cancellings::Cancellings(IikoConnector *link, QObject *parent)
    : QObject(parent)
    , m_link(link)
{
    connect(link, &IikoConnector::onRpcCancelPayment, this, &Cancellings::takeAnswered);
    connect(link, &IikoConnector::onRpcCancelPaymentError, this, [this](int code) {
        // Comes before the check of the code, since the payments have their answer and must leave
        // the list and the file whether or not it is a refusal.
        const QList<Payment> payments = takeAnswered();
        if (!IikoConnector::isRefusal(code)) // it has been cancelled all the same
            return;
        for (const Payment &payment : payments) {
            emit incident(QStringLiteral("The back office refused to cancel the payment %1. "
                                         "Check whether the guest gets the money back")
                              .arg(nameOf(payment)));
        }
    });
    connect(link, &IikoConnector::onUnknownResult, this, &Cancellings::onUnknownResult);
}

void Cancellings::request(const Payment &payment, const QString &hold)
{
    // Kept under the id of the hold request, so that onUnknownResult can recognise a late result
    // of it. This is not in the file and ends with the program.
    if (!hold.isEmpty())
        m_givenUpHolds.insert(hold, nameOf(payment));
    send(payment);
    save();
}

void Cancellings::resume(OrdersDB *store)
{
    QFile file(path());
    if (!file.open(QIODevice::ReadOnly))
        return;
    const QJsonArray payments = QJsonDocument::fromJson(file.readAll()).array();
    for (const QJsonValue &entry : payments) {
        const Payment payment{entry["userSession"].toString(), entry["key"].toString(), entry["number"].toString()};
        // A session without a stored order has no payments to compare, so its cancelling is asked
        // for again.
        const bool asksAgain = !hasPaidAnew(store, payment);
        if (asksAgain)
            send(payment);
        // Staff are told in both cases, as it is unknown whether the earlier request took effect.
        emit incident(QStringLiteral("The kiosk stopped before the back office had cancelled the payment %1%2. "
                                     "Check whether the guest gets the money back")
                          .arg(nameOf(payment), asksAgain ? ", and asks again now" : ""));
    }
    // Writes the requests under way now. If none was sent again, this removes the file, and the
    // next start does not report the same payments once more.
    save();
}

void Cancellings::send(const Payment &payment)
{
    const QString id = m_link->reqWrapper(
        RpcMethod::CancelPayment,
        {{QStringLiteral("userSession"), payment.userSession}, {QStringLiteral("paymentSystemKey"), payment.key}});
    m_pending.insert(id, payment);
}

/// Those of which the link has the answer now; it does not say which one that is.
QList<Cancellings::Payment> Cancellings::takeAnswered()
{
    QList<Payment> answered;
    // keys() returns a copy, so entries can be taken out inside the loop. This works because the
    // link is expected to have dropped the id by the time it signals the answer; several payments
    // may come out at once.
    for (const QString &id : m_pending.keys()) {
        if (!m_link->isPending(id))
            answered.append(m_pending.take(id));
    }
    save();
    return answered;
}

void Cancellings::save() const
{
    // No file means nothing is open, and resume then returns at once.
    if (m_pending.isEmpty()) {
        QFile::remove(path());
        return;
    }
    QJsonArray payments;
    for (const Payment &payment : m_pending) {
        // resume reads these same three names, so they have to be changed in both places.
        payments.append(
            QJsonObject{{"userSession", payment.userSession}, {"key", payment.key}, {"number", payment.orderNumber}});
    }
    if (!writeWholeFile(path(), QJsonDocument(payments).toJson(), Readers::OwnerOnly))
        qCWarning(CORE, "Could not write %s", qUtf8Printable(path()));
    syncFolderOf(path());
}

/// The guest may have paid at the bank at the very moment at which the payment was given up. While its cancelling is
/// unanswered, that comes behind it.
void Cancellings::onUnknownResult(const QString &id)
{
    // take() forgets the hold, so a result is looked at once. An id that was never given up yields
    // an empty name and is ignored.
    const QString payment = m_givenUpHolds.take(id);
    const auto isIt = [&payment](const Payment &other) { return nameOf(other) == payment; };
    if (!payment.isEmpty() && std::none_of(m_pending.begin(), m_pending.end(), isIt)) {
        emit incident(QStringLiteral("The back office holds the payment %1, which was cancelled before. "
                                     "Check whether the guest gets the money back")
                          .arg(payment));
    }
}
