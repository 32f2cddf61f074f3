#pragma once

#include "veskpayment.h"

#include <QQueue>

#include <functional>

/// A card terminal that does as the test says, and remembers the money that it has moved. Its type is "Scripted".
class ScriptedTerminal : public VeskPayment
{
    Q_OBJECT

public:
    enum Outcome {
        Success,
        Declined,
        Error,
        Refusal, ///< returns false, and signals an error all the same
        SilentRefusal
    };
    struct Transaction {
        qint64 amount; ///< in hundredths
        QString reference; ///< the "RRN" of the payment
    };

    using VeskPayment::VeskPayment;

    /// Of the next payments, refunds and reconciliations; after them all succeed.
    QQueue<Outcome> outcomes;
    bool isConnected = true;
    bool isFixable = true;
    /// A repair takes its time, until `release()`.
    bool holdsRepair = false;
    /// The guest takes their time: the outcome of a payment or refund waits for `release()`.
    bool holds = false;

    QList<Transaction> payments;
    QList<Transaction> refunds;
    int reconciliations = 0;

    bool isHolding() const { return bool(m_held); }
    void release();

    bool isValid() override { return true; }
    void initialize() override;
    bool testConnection() override;
    void showServiceMenu() override { }
    bool makePayment(dec::decimal<2> amount) override;
    bool makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData) override;
    bool makePaymentCancelLast() override { return false; }
    bool makeReconciliation() override;
    bool selfMaintenance() override;

private:
    using SlipSignal = void (VeskPayment::*)(const QStringList &);

    bool start(const std::function<void()> &succeed, SlipSignal declined, SlipSignal error);
    void later(const std::function<void()> &answer);

    std::function<void()> m_held;
};
