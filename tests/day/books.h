#pragma once

#include <QElapsedTimer>
#include <QJsonObject>
#include <QMap>
#include <QSet>

class Report;
class Restaurant;

/// Sets what the bank has taken against what the back office and the registrar have got. The kiosk is not asked.
class Books : public QObject
{
public:
    Books(Restaurant &restaurant, Report &report);

    /// Once the kiosk is idle again. `kill` says when it was killed, if it was.
    void closeVisit(int number, const QString &kill);
    /// The session of the visit that was closed last, if its order was placed and paid by card alone.
    QString refundable() const;
    void expectRefund(const QString &session);
    /// Gives the number of orders that were lost to a kill during their payment, and of which the staff were told.
    int balance();

private:
    /// Sums are in hundredths.
    struct Sale {
        int visit = 0;
        QString kill;
        qint64 charged = 0;
        qint64 refunded = 0;
        bool isRefundDue = false;
        bool isHoldCancelled = false;
        QSet<QString> placings; ///< the ids of the requests; one that is repeated keeps its id
        QSet<QString> resendings;
        QList<qint64> receipts;
        QList<qint64> returnReceipts;
    };

    void onMessage(const QJsonObject &message);
    void collectReceipts();
    void checkPlaced(const QString &session, const Sale &sale);
    void fail(const Sale &sale, const QString &text);

    Restaurant &m_restaurant;
    Report &m_report;
    QMap<QString, Sale> m_sales; ///< by the guest's session
    QString m_session;
    QStringList m_incidents;
    int m_receiptsSeen = 0;
    QElapsedTimer m_sinceApproval;
    QVector<double> m_storingTimes;
};
