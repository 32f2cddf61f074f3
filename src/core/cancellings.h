#pragma once

#include <QMap>
#include <QObject>

class IikoConnector;
class OrdersDB;

/// The payments that the back office was asked to cancel. A file keeps them until it has answered, since a kiosk that
/// is restarted meanwhile has to ask again: the guest's money would stay held, and nobody would know.
class Cancellings : public QObject
{
    Q_OBJECT

public:
    struct Payment {
        QString userSession;
        QString key;
        QString orderNumber;
    };

    explicit Cancellings(IikoConnector *link, QObject *parent);

    /// `hold` is the id of the request to hold the payment, if that is given up without an answer.
    void request(const Payment &payment, const QString &hold = {});
    /// Asks again for what the last run of the program had no answer to.
    void resume(OrdersDB *store);

signals:
    /// Staff have to look after a payment.
    void incident(const QString &message);

private:
    void send(const Payment &payment);
    QList<Payment> takeAnswered();
    void save() const;
    void onUnknownResult(const QString &id);

    IikoConnector *const m_link;
    QMap<QString, Payment> m_pending; ///< by the id of the request
    QMap<QString, QString> m_givenUpHolds; ///< likewise: the name of the payment
};
