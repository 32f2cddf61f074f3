#pragma once

#include "common/exchangefile.h"
#include "common/outsideprogram.h"
#include "common/runningoperation.h"
#include "pilotoutput.h"
#include "veskpayment.h"

Q_DECLARE_LOGGING_CATEGORY(PaymentSB)

/// A terminal behind Sberbank's pilot program, which is run for each operation, prints its result code and leaves the
/// slip in a file. An operation is over when its call returns, with true only after a success. Of a payment or a
/// reconciliation that did not succeed, false is the only report.
class Sberbank : public VeskPayment
{
    Q_OBJECT

public:
    static const QList<Argument> argsList;
    static const QString defaultBinfile;

    Sberbank(const QVariantMap &args, QObject *parent);

    bool isValid() override { return m_valid; }
    void initialize() override;
    bool testConnection() override;
    void showServiceMenu() override;
    bool makePayment(dec::decimal<2> amount) override;
    bool makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData) override;
    bool makePaymentCancelLast() override;
    bool makeReconciliation() override;
    bool selfMaintenance() override;

private:
    using Type = RunningOperation::Type;
    using Result = RunningOperation::Result;

    /// An operation that has a slip.
    struct Transaction {
        Type type;
        const char *method; ///< in log lines
        const char *title; ///< in log lines
        bool signalsError;
    };

    void listenToProgram();
    int resultCodeOf(const QStringList &arguments);
    bool carryOut(const Transaction &transaction, const QStringList &arguments);
    QStringList getSlip() const;

    bool m_valid = false;
    RunningOperation m_operation{this};
    PilotOutput m_output;
    OutsideProgram m_program{this};
    ExchangeFile m_slipFile;
    /// Of the last payment; zero when there is nothing to cancel.
    dec::decimal<2> m_lastAmount;
};
