#pragma once

#include "backofficeserver.h"
#include "fiscalbench.h"
#include "kioskprocess.h"
#include "terminalbench.h"

#include <QJsonArray>

using Payments = QMap<QString, qint64>;

/// The installed kiosk with real drivers, the devices behind them and the back office.
class Restaurant
{
public:
    /// `settings` are further groups of settings.ini.
    Restaurant(const QString &terminalKind, const QString &fiscalKind, const QByteArray &settings);
    /// After a failed test it tells what the kiosk has said.
    ~Restaurant();

    bool isIn(const QString &state);
    bool reaches(const QString &state);
    /// From the idle screen into the menu, with a session in which goods can be scanned.
    bool receivesGuest();
    /// Waits until the receipt is out, too, and ends the visit.
    bool handsOutNumber();

    /// For 89.00 by card, if that needs no choice.
    bool sellsDoughnut();

    /// Orders the refund of the last order, and enters its code.
    bool beginsRefund();
    bool endsRefund() { return closeOutcome("REFUND_FIN", "completeRefundPage") && reaches("IDLE"); }
    /// The kiosk asks for the code of a failed refund again, until the staff go back.
    bool givesUpRefund();

    /// The guest session of the last order.
    QString order() const { return backOffice.answers.orders.lastPlaced(); }
    /// The trouble that the kiosk has told the staff of.
    QStringList incidents() const;

    QHash<QString, QList<QJsonObject>> heard; ///< the parameters of the kiosk's calls, by method
    BackOfficeServer backOffice;
    KioskProcess kiosk;
    TerminalBench terminal;
    FiscalBench fiscal;
    RemoteGuest &guest = kiosk.admitGuest();

private:
    bool closeOutcome(const QString &state, const QString &page);

    QJsonArray m_ids;
    int m_refundBegin = 0; ///< in the log
};
