#pragma once

#include "banklink.h"
#include "common/requestreferences.h"
#include "common/runningoperation.h"
#include "common/serialline.h"
#include "veskpayment.h"

#include <QJsonObject>
#include <QQueue>

Q_DECLARE_LOGGING_CATEGORY(PaymentS)

/// A terminal on a serial line that speaks JSON-RPC in both directions. After a request it leads: it calls the kiosk to
/// reach its bank, to print and at last to give the result, whose parameters are the transaction data of a payment.
class SkyTech : public VeskPayment
{
    Q_OBJECT

public:
    static const QList<Argument> argsList;

    SkyTech(const QVariantMap &args, QObject *parent);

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

    /// Logs the call under the name `caller`.
    bool mayStart(const char *caller) const;
    bool sendTransaction(Type type, const char *caller, QJsonObject params);
    bool sendRequest(Type type, const char *caller, const char *method, const QJsonObject &params = {});

    void gotData(const QByteArray &bytes);
    void collectMessages(bool moreMayCome);
    void handleMessages();
    void handleMessage(const QVariantMap &message);
    void handleMethod(const QVariantMap &call);
    /// False for a method that is not about the bank.
    bool handleBankMethod(const QString &method, const QVariantMap &params);
    void handleOperationMethod(const QString &method, const QVariantMap &params);
    void handleResult(const QVariantMap &reply);
    void handleError(const QVariantMap &reply);
    void print(const QString &text);
    /// To the call that is being handled.
    void reply(const QJsonValue &result = QJsonValue::Undefined);
    void replyForBank(const QString &result);

    SerialLine m_line{std::chrono::seconds(3), this};
    BankLink m_bank{this};
    RunningOperation m_operation{this};
    bool m_valid = false;
    RequestReferences m_requestIds;
    QByteArray m_received;
    /// Messages are handled in their order, so they wait here while a call waits for the bank.
    QQueue<QVariantMap> m_inbox;
    QString m_callId;
    QString m_slipKind = QStringLiteral("Q");
    QStringList m_receiptLines;
};
