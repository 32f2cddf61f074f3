#pragma once

#include "common/exchangefile.h"
#include "common/outsideprogram.h"
#include "common/runningoperation.h"
#include "veskpayment.h"

Q_DECLARE_LOGGING_CATEGORY(PaymentA)

/// A terminal behind the Arcus program, which is run for each operation and leaves its result code in a file. An
/// operation is over when its call returns, with true only after a success. There are no declines, only errors, and no
/// refunds.
class Arcus : public VeskPayment
{
    Q_OBJECT

public:
    using OperationType = RunningOperation::Type;
    using OperationResult = RunningOperation::Result;

    static const QList<Argument> argsList;
    static const QString defaultBinPath;
    static const QString defaultReceiptPath;
    static const QString defaultAnswerPath;
    static const QString defaultCurrencyCode;
    static const QString defaultPaymentCode;
    static const QString defaultPaymentCancelLastCode;
    static const QString defaultReconciliationCode;
    static const QString defaultTestConnectionCode;
    static const QString defaultServiceMenuCode;
    static const QStringList successCodes;

    Arcus(const QVariantMap &args, QObject *parent);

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
    bool processCommand(OperationType type, const QString &code, const QStringList &options = {});
    bool prepareForOperation();
    bool runExecutable(const QStringList &arguments);
    OperationResult readResultFile();
    QStringList readSlip();
    void finishOperation(OperationResult result);

    bool m_valid = false;
    RunningOperation m_operation{this};
    OutsideProgram m_program{this};
    ExchangeFile m_answerFile;
    ExchangeFile m_receiptFile;
    QString m_currencyCode;
    QString m_paymentCode;
    QString m_paymentCancelLastCode;
    QString m_reconciliationCode;
    QString m_testConnectionCode;
    QString m_serviceMenuCode;
};
