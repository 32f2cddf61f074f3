#pragma once

#include <QMap>
#include <QObject>
#include <QStringList>

#include <optional>

class IikoConnector;
class OrdersDB;

/// The money that others go on moving when the kiosk dies: what is paid for an order or refunded, and the payments that
/// the back office was asked to cancel. A file beside the order store names all that until it is settled. Nothing else
/// would tell of it afterwards, so the next run does, and has cancelled what is held for no order.
class UnfinishedPayments : public QObject
{
    Q_OBJECT

public:
    /// One that is being paid or refunded.
    struct Order {
        QString userSession;
        QString number;
        QString sum;
        bool isRefund = false;
        bool isTold = false; ///< the staff have got word of what the last run has left of it
    };

    /// One that the back office holds or was asked to.
    struct Payment {
        QString userSession;
        QString key;
        QString orderNumber;
        bool isTold = false; ///< the staff have heard of its cancelling
    };

    explicit UnfinishedPayments(IikoConnector *link, QObject *parent);

    /// Sees to what the last run of the program has left, as soon as the back office can be reached.
    void resume(OrdersDB *store);

    /// Replaces the former order, and is on the disk when it returns. `heldPayments` has the key of each payment that
    /// the back office holds or was asked to, as long as it may be cancelled.
    void begin(const Order &order, const QStringList &heldPayments = {});
    void setHeldPayments(const QStringList &keys);
    void end();

    /// Has all `count` payments of that key cancelled. `hold` is the id of the request to hold one, if that is given up
    /// without an answer.
    void cancel(const Payment &payment, int count, const QString &hold = {});
    /// The back office holds a payment of that key now.
    void onHeld(const QString &userSession, const QString &key);
    /// The link has put off the request with that id, which may cancel a payment.
    void onPutOff(const QString &id);
    /// Whatever was to be told is, or the link hands it on to the next run. Until then the file has everything as the
    /// last run left it, so that the next one tells of it if this one dies.
    void onTold();

signals:
    /// Staff have to look after a payment.
    void incident(const QString &message);

private:
    void load();
    void save() const;
    QByteArray toJson() const;
    void resumeCancellings(OrdersDB *store);
    void tellOfOrder(OrdersDB *store);
    void leaveToStaff(const Payment &payment);
    void requestCancelling(const Payment &payment);
    QList<Payment> takeAnswered();
    void onUnknownResult(const QString &id);

    IikoConnector *const m_link;
    std::optional<Order> m_order;
    QStringList m_heldPayments; ///< the keys of those of the order
    QMap<QString, Payment> m_cancellings; ///< by the id of the request
    QMap<QString, QString> m_givenUpHolds; ///< likewise: the name of the payment
};
