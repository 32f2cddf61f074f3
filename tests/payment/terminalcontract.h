#pragma once

#include "veskpayment.h"

#include <QMetaMethod>
#include <QTest>

#include <functional>

/// Checks of one terminal what the kiosk relies on with every terminal (see `VeskPayment`). The test of a terminal
/// plays its device and runs
///
///     TerminalContract contract(terminal);
///     contract.runsEveryOperation();
///     QCOMPARE(contract.outcomes(), QByteArrayList({"initializeOK", "connectionOK", "paymentFailed", ...}));
///
/// once with each device that can happen: one that approves, one that declines, one that stays silent and one that
/// hangs up. Only the outcomes tell whether the terminal did what it should with this device, so compare them each
/// time.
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
        // The kiosk tests the connection inside the handler of a good start.
        connect(&terminal, &VeskPayment::initializeOK, this, [this] { start(m_operations[1]); });
    }

    /// Every operation in turn. An accepted one has one outcome; a refused one has none, or one that is no success.
    void runsEveryOperation()
    {
        forget();
        for (Operation &operation : m_operations) {
            if (!operation.started)
                start(operation);
            QTRY_VERIFY2(!operation.accepted || operation.outcomes > 0, operation.name);
        }
        // What the last operations still have in the queue comes now: a refusal's signal, a second outcome.
        QCoreApplication::processEvents();
    }

    /// While a payment runs, nothing else that moves money starts. Not for a terminal that has finished its work when
    /// the call returns.
    void refusesWhileBusy()
    {
        forget();
        Operation &payment = m_operations[2];
        start(payment);
        for (int i = 3; i < 6; ++i) {
            start(m_operations[i]);
            QVERIFY2(!m_operations[i].accepted, m_operations[i].name);
        }
        QTRY_VERIFY2(payment.outcomes > 0, payment.name);
    }

    /// The names of the signals that came in the last run, in their order.
    QByteArrayList outcomes() const { return m_outcomes; }

private:
    struct Operation {
        const char *name;
        std::function<bool()> call;
        bool started = false;
        bool accepted = false;
        int outcomes = 0;
    };

    template <class... Signals> void record(int operation, Signals... outcomes)
    {
        (connect(&m_terminal, outcomes, this,
                 [this, operation, name = QMetaMethod::fromSignal(outcomes).name()] {
                     finish(m_operations[operation], name);
                 }),
         ...);
    }

    void forget()
    {
        m_outcomes.clear();
        for (Operation &operation : m_operations)
            operation = {operation.name, operation.call};
    }

    void start(Operation &operation)
    {
        operation.started = true;
        m_inCall = true;
        operation.accepted = operation.call();
        m_inCall = false;
    }

    void finish(Operation &operation, const QByteArray &outcome)
    {
        ++operation.outcomes;
        m_outcomes.append(outcome);
        QVERIFY2(!m_inCall, outcome + " came inside the call");
        QVERIFY2(operation.outcomes == 1, outcome + " came after another outcome");
        QVERIFY2(operation.accepted || !(outcome.endsWith("OK") || outcome.endsWith("Success")),
                 outcome + " came after a refusal");
    }

    VeskPayment &m_terminal;
    QVariantMap m_transaction;
    QByteArrayList m_outcomes;
    Operation m_operations[7] = {
        {"initialize", [this] { return m_terminal.initialize(), true; }},
        {"testConnection", [this] { return m_terminal.testConnection(); }},
        {"makePayment", [this] { return m_terminal.makePayment(dec::decimal<2>(12.5)); }},
        {"makePaymentReturn", [this] { return m_terminal.makePaymentReturn(dec::decimal<2>(12.5), m_transaction); }},
        {"makePaymentCancelLast", [this] { return m_terminal.makePaymentCancelLast(); }},
        {"makeReconciliation", [this] { return m_terminal.makeReconciliation(); }},
        {"selfMaintenance", [this] { return m_terminal.selfMaintenance(); }},
    };
    bool m_inCall = false;
};
