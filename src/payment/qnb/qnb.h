#pragma once

#include "common/requestreferences.h"
#include "common/runningoperation.h"
#include "common/serialline.h"
#include "qnbprotocol.h"
#include "veskpayment.h"

#include <optional>

Q_DECLARE_LOGGING_CATEGORY(PaymentQNB)

/// A terminal on a serial line that answers a request with progress, a result and slips, and ends with "E1". It makes
/// no refunds.
///
/// After a closed batch, or when it says so, the terminal needs a new log-in. That runs before the operation reports
/// its outcome, and cannot change it: the kiosk's next call must find the terminal free.
class QNB : public VeskPayment
{
    Q_OBJECT

public:
    using OperationType = RunningOperation::Type;
    using ReplyOutcome = RunningOperation::Result;

    static const QList<Argument> argsList;

    QNB(const QVariantMap &args, QObject *parent);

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
    /// All that is known of one request, from its frame to its "E1".
    struct Exchange {
        QByteArray code;
        QByteArray lastFrame;
        bool lastFrameAnswered = true;
        int repeats = 0;
        bool resultConfirmed = false;
        bool logInWanted = false;
        ReplyOutcome outcome = ReplyOutcome::Error;
        QVariantMap transactionData;
        QStringList receiptLines;
    };

    /// Posts the operation's refusal when another one runs. `caller` is its name in the log.
    bool refuseWhileBusy(OperationType type, const char *caller);
    void begin(OperationType type);
    void sendLoginPackage();
    void sendRequest(const QNBProtocol::Transaction &transaction, dec::decimal<2> amount);
    void sendPackage(const QByteArray &message);
    void acknowledge(const char *reply);

    void gotData(const QByteArray &bytes);
    void onNak();
    void handleMessage(const QByteArrayList &fields);
    void handleReceipt(const QByteArray &field);
    void handleResult(const QByteArrayList &fields);
    void handleNotice(const QByteArray &notice);
    void handleBatchNotice(const QByteArray &text);
    void handleEnd();
    bool isOfEarlierRequest(const QByteArrayList &result) const;
    ReplyOutcome outcomeOf(const QString &code) const;
    /// Between a request and its "E1".
    bool isExchanging() const { return !m_operation.isIdle() && !m_afterEnd.isActive(); }

    void onTimeout();
    void afterEnd();
    /// No "E1" will come.
    void breakOff();
    void finish(const Exchange &exchange);

    SerialLine m_line{std::chrono::seconds(1), this};
    QNBProtocol::FrameReader m_reader;
    RunningOperation m_operation{this};
    QTimer m_afterEnd{this};
    bool m_valid = false;
    QString m_ecrNumber;
    RequestReferences m_references;
    dec::decimal<2> m_lastPaymentAmount;
    bool m_autoSuccess = false;

    Exchange m_exchange;
    /// The operation's own exchange while the log-in after it runs.
    std::optional<Exchange> m_endedExchange;
    /// The slips and the "E1" that follow the result of an earlier request belong to it.
    bool m_inEarlierExchange = false;
};
