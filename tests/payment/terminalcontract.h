#pragma once

#include "veskpayment.h"

#include <QTest>

#include <functional>

/// Checks of one terminal what the kiosk relies on with every terminal. Run it against the terminal with a peer that
/// approves, one that declines, one that stays silent and one that hangs up.
class TerminalContract : public QObject
{
    Q_OBJECT

public:
    explicit TerminalContract(VeskPayment &terminal)
        : m_terminal(terminal)
    {
        record(0, &VeskPayment::initializeOK, &VeskPayment::initializeError);
        record(1, &VeskPayment::connectionOK, &VeskPayment::connectionError);
        record(2, &VeskPayment::paymentSuccess, &VeskPayment::paymentFailed, &VeskPayment::paymentError);
        record(3, &VeskPayment::paymentReturnSuccess, &VeskPayment::paymentReturnFailed,
               &VeskPayment::paymentReturnError);
        record(4, &VeskPayment::paymentCancelLastSuccess, &VeskPayment::paymentCancelLastFailed,
               &VeskPayment::paymentCancelLastError);
        record(5, &VeskPayment::reconciliationSuccess, &VeskPayment::reconciliationError);
        record(6, &VeskPayment::selfMaintenanceSuccess, &VeskPayment::selfMaintenanceError);
        connect(&terminal, &VeskPayment::paymentSuccess, this,
                [this](const QVariantMap &transaction) { m_transaction = transaction; });
    }

    /// Starts every operation in turn, each inside the handler of the outcome before it, as the kiosk does.
    void runsEveryOperation(int timeout = 5000)
    {
        start(0);
        QTRY_COMPARE_WITH_TIMEOUT(m_finished, int(std::size(m_operations)), timeout);
        // An outcome that comes twice comes at the latest now.
        QCoreApplication::sendPostedEvents();
        QCoreApplication::processEvents();
        for (const Operation &operation : m_operations)
            QVERIFY2(operation.outcomes == (operation.accepted ? 1 : 0), operation.name);
    }

    /// An operation that is refused never succeeds later. The terminal must be busy when this is called.
    void refusesWhileBusy()
    {
        for (int i = 2; i < int(std::size(m_operations)); ++i)
            QVERIFY2(!m_operations[i].start(), m_operations[i].name);
    }

private:
    struct Operation {
        const char *name;
        std::function<bool()> start;
        int outcomes = 0;
        bool accepted = false;
    };

    template <class... Signals> void record(int operation, Signals... outcomes)
    {
        (connect(&m_terminal, outcomes, this, [this, operation] { finish(operation); }), ...);
    }

    void start(int index)
    {
        if (index == int(std::size(m_operations)))
            return;
        Operation &operation = m_operations[index];
        m_inCall = true;
        operation.accepted = operation.start();
        m_inCall = false;
        if (!operation.accepted) {
            ++m_finished;
            start(index + 1);
        }
    }

    void finish(int index)
    {
        QVERIFY2(!m_inCall, "the outcome came inside the call");
        if (++m_operations[index].outcomes > 1)
            return;
        ++m_finished;
        start(index + 1);
    }

    VeskPayment &m_terminal;
    QVariantMap m_transaction;
    Operation m_operations[7] = {
        {"initialize", [this] { return m_terminal.initialize(), true; }},
        {"testConnection", [this] { return m_terminal.testConnection(); }},
        {"makePayment", [this] { return m_terminal.makePayment(dec::decimal<2>(12.5)); }},
        {"makePaymentReturn", [this] { return m_terminal.makePaymentReturn(dec::decimal<2>(12.5), m_transaction); }},
        {"makePaymentCancelLast", [this] { return m_terminal.makePaymentCancelLast(); }},
        {"makeReconciliation", [this] { return m_terminal.makeReconciliation(); }},
        {"selfMaintenance", [this] { return m_terminal.selfMaintenance(); }},
    };
    int m_finished = 0;
    bool m_inCall = false;
};
