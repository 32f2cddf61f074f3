#pragma once

#include <QMap>
#include <QTimer>
#include <QVariantMap>

class DieMaschine;
class IikoConnector;
class OrdersDB;

/// The paid orders that the back office has not got. They are offered to it one by one: the next one when the last has
/// its answer, or when that does not come. Until it comes, the link repeats the offer, and nobody else does.
class UnsentOrders : public QObject
{
    Q_OBJECT

public:
    UnsentOrders(IikoConnector *link, DieMaschine *machine, OrdersDB *store, QObject *parent);

    /// The link has put off the request with that id, which may offer an order.
    void passOver(const QString &id);

signals:
    /// Staff have to look after an order.
    void incident(const QString &message);

private:
    void loadNotSendOrders();
    void resendOrder();
    void onResendOrderSuccess(const QString &userSession);
    void onResendOrderError(int code);
    void onOfferTimeout();
    void unsentOrdersQueueHandler();
    void withdraw(const QString &userSession);
    QVariantMap takeAnswered();
    void tellOfSilence(const QVariantMap &order);
    void tell(const QVariantMap &order, const QString &trouble);

    IikoConnector *const m_link;
    DieMaschine *const m_machine;
    OrdersDB *const m_store;
    QVariantList m_queue; ///< what is still to be offered
    QMap<QString, QVariantMap> m_offered; ///< what has no answer yet, by the id of the request
    QString m_lastOffer; ///< its id; the queue waits for the answer
    QTimer m_offerTimer{this}; ///< limits that, and tells of all that have no answer by then
    QTimer m_refusedOrdersTimer{this}; ///< runs while there are any
    QMap<QString, QString> m_toldTrouble; ///< by guest session, until the order is taken
};
