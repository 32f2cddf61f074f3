#pragma once

#include "common/runningoperation.h"
#include "common/terminalservice.h"
#include "veskpayment.h"

#include <QJsonObject>
#include <QUrl>

Q_DECLARE_LOGGING_CATEGORY(PaymentHalyk)

/// A terminal behind the Halyk service: each operation is one JSON task, posted over HTTP, and its reply. The
/// transaction data of a payment are all the data of its reply.
class Halyk : public VeskPayment
{
    Q_OBJECT

public:
    using OperationType = RunningOperation::Type;
    using ResultCategory = RunningOperation::Result;

    static const QList<Argument> m_argsList;
    /// What a refund needs of the payment's transaction data.
    static const QStringList m_returnDataFields;

    Halyk(const QVariantMap &args, QObject *parent);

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
    static bool validateReturnData(const QVariantMap &transactionData);
    static ResultCategory getResultCategory(const QVariantMap &replyData);

    bool prepareForOperation(OperationType type);
    QJsonObject returnRequestData(const QVariantMap &transactionData) const;
    /// False while another operation runs.
    bool sendRequest(OperationType type, const char *task, QJsonObject data = {});
    void replyHandler(const QByteArray &reply);
    void onNetworkError(const QString &reason);
    void onTimeout();

    bool m_valid = false;
    RunningOperation m_operation{this};
    TerminalService m_service{this};
    QVariantMap m_lastPaymentData;
    QUrl m_terminalAddress;
    QString m_terminalId;
    bool m_printFirstReceipt = false;
    bool m_useOldRefundLogic = false;
};
