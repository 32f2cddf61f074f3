#pragma once

#include "common/requestreferences.h"
#include "common/runningoperation.h"
#include "common/serialline.h"
#include "mashreqprotocol.h"
#include "veskpayment.h"

Q_DECLARE_LOGGING_CATEGORY(PaymentM)

/// A terminal on a serial line that acknowledges an XML command, reports its progress and ends with a result document.
/// It has no slips, and reports a decline as an error, after which `selfMaintenance()` finds nothing to repair. The
/// transaction data of a payment are all the values of its result.
class Mashreq : public VeskPayment
{
    Q_OBJECT

public:
    static const QList<Argument> argsList;

    static constexpr QLatin1String commandPurchase{"100", 3};
    static constexpr QLatin1String commandRefund{"101", 3};
    static constexpr QLatin1String commandLastTransactionStatus{"106", 3};
    static constexpr QLatin1String commandGetTerminalInfo{"109", 3};
    static constexpr QLatin1String commandReconciliation{"112", 3};
    static constexpr QLatin1String commandVoid{"119", 3};
    static constexpr QLatin1String responseApproved{"APPROVED", 8};
    static constexpr QLatin1String noErrorCode{"E000", 4};

    Mashreq(const QVariantMap &args, QObject *parent);

    bool isValid() override { return m_valid; }
    void initialize() override;
    bool testConnection() override;
    void showServiceMenu() override;
    bool makePayment(dec::decimal<2> amount) override;
    bool makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData) override;
    bool makePaymentVoid(dec::decimal<2> amount, const QString &invoiceNo);
    bool makePaymentCancelLast() override;
    bool makeReconciliation() override;
    bool selfMaintenance() override;

signals:
    void paymentVoidSuccess();
    void paymentVoidError();

private:
    using Type = RunningOperation::Type;
    using Result = RunningOperation::Result;
    using Document = MashreqProtocol::Document;

    /// `caller` is the name of the operation in the log.
    bool isBusy(const char *caller) const;
    bool sendCommand(Type type, const char *caller, const QString &xml, const QString &mref = {});
    bool lastTransactionStatus();

    void gotData(const QByteArray &bytes);
    void takeAcknowledgement(char byte);
    void takeFrameByte(char byte);
    void dropPartialFrame();
    void handleFrame(const QByteArray &frame);
    void handleResult(const Document &result);
    void handlePaymentResult(const Document &result);
    void handleLastTransactionStatus(const Document &status);
    void onTimeout();
    void finish(Result result, const QVariantMap &transactionData = {});

    SerialLine m_line{std::chrono::seconds(3), this};
    RunningOperation m_operation{this};
    bool m_valid = false;
    RequestReferences m_mrefs;
    /// Of the latest payment, unless that has been reported as paid.
    QString m_paymentMref;
    bool m_waitingForAck = false;
    QByteArray m_frame;
    QString m_lastErrorCode;
    QString m_lastInvoiceNo;
    quint64 m_lastAmount = 0;
};
