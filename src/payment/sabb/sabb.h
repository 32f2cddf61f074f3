#pragma once

#include "common/requestreferences.h"
#include "common/runningoperation.h"
#include "veskpayment.h"

#include <QJsonObject>
#include <QUrl>
#include <QWebSocket>

Q_DECLARE_LOGGING_CATEGORY(PaymentSA)

/// A terminal behind a plug-in on this machine, which owns the serial line and speaks JSON over a WebSocket. The
/// terminal prints its own slips. The transaction data of a payment are its result without the two HTML receipts.
class Sabb : public VeskPayment
{
    Q_OBJECT

public:
    static const QString defaultWebPort;
    static const QList<Argument> argsList;

    Sabb(const QVariantMap &args, QObject *parent);
    ~Sabb() override;

    bool isValid() override { return m_valid; }
    /// Waits for the plug-in inside the call, while events go on being handled.
    void initialize() override;
    bool testConnection() override;
    void showServiceMenu() override;
    bool makePayment(dec::decimal<2> amount) override;
    bool makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData) override;
    bool makePaymentCancelLast() override;
    bool makeReconciliation() override;
    bool selfMaintenance() override;

signals:
    void stopWait();

private:
    using Type = RunningOperation::Type;
    using Result = RunningOperation::Result;

    static QString ECRgen();

    /// Connects to the plug-in and has it open the terminal's port, as far as that is not done; `m_portOpen` tells the
    /// outcome. False when this object has been deleted meanwhile.
    [[nodiscard]] bool openPort();
    /// Until `stopWait()`. False when this object has been deleted meanwhile.
    [[nodiscard]] bool waitForPlugIn();
    void sendStartWeb();
    /// Logs the call under the name `caller`.
    bool mayStart(const char *caller) const;
    QJsonObject moneyMembers(dec::decimal<2> amount) const;
    QString printSettings() const { return QString::number(int(m_printSlip)); }
    void sendTransaction(Type type, const char *operation, QJsonObject message = {});

    void onWebConnected();
    void onWebClosed();
    void readMsgWeb(const QString &text);
    void handleAction(const QString &action);
    void handlePlugInError(const QJsonObject &message);
    void handleStatus(const QString &status);
    void handleResult(QJsonObject result);
    bool isLate(const QJsonObject &result) const;
    void onTimeout();
    void emitErrorSignal() { fail(Result::Error); }
    void emitFailedSignal() { fail(Result::Failed); }
    void fail(Result result);

    RunningOperation m_operation{this};
    QWebSocket m_socket{QString(), QWebSocketProtocol::Version13};
    bool m_valid = false;
    /// Whether the plug-in has said, on this connection, that it has the terminal's port open.
    bool m_portOpen = false;
    bool m_connecting = false; ///< inside `waitForPlugIn()`
    bool m_lastRequestSent = false;
    RequestReferences m_ecrNumbers;
    /// The latest operation that timed out; its answer may still come.
    Type m_unanswered = Type::Idle;
    QString m_portName;
    int m_baudRate = 0;
    bool m_printSlip = true;
    QUrl m_url;
};
