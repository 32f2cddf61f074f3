#pragma once

#include "common/codetable.h"
#include "common/runningoperation.h"
#include "common/terminalservice.h"
#include "dualconnectorxml.h"
#include "veskpayment.h"

#include <QTimer>
#include <QUrl>

Q_DECLARE_LOGGING_CATEGORY(PaymentDC)

extern const CodeTable successCodesDC;
extern const CodeTable failedCodesDC;

/// A terminal behind the DualConnector service: each operation is one XML document, posted over HTTP, and its reply.
class DualConnector : public VeskPayment
{
    Q_OBJECT

public:
    static const QList<Argument> argsList;
    static const QString defaultWebPort;

    DualConnector(const QVariantMap &args, QObject *parent);

    bool isValid() override { return m_valid; }
    void initialize() override;
    bool testConnection() override;
    void showServiceMenu() override;
    bool makePayment(dec::decimal<2> amount) override;
    bool makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData) override;
    bool makePaymentCancelLast() override;
    bool makeReconciliation() override;
    bool selfMaintenance() override;

private slots:
    void onTimeout();
    void reconciliationHandler();

private:
    using Type = RunningOperation::Type;
    using Result = RunningOperation::Result;

    /// `caller` begins the log line of a refusal.
    bool refusesAsBusy(const char *caller) const;
    void writeRequest(QList<DualConnectorXml::Field> fields);
    void writeRefundRequest(dec::decimal<2> amount);
    void onReply(const QByteArray &reply);
    void onNetworkError(const QString &reason);

    bool m_valid = false;
    RunningOperation m_operation{this};
    TerminalService m_service{this};
    QTimer m_reconciliationDelay{this};
    QUrl m_url;
    QString m_terminalId;
    /// Of the last payment that was started, whatever became of it.
    dec::decimal<2> m_lastAmount;
};
