#pragma once

#include "common/runningoperation.h"
#include "veskpayment.h"

#include <optional>

class UcsExchange;

Q_DECLARE_LOGGING_CATEGORY(PaymentUCS)

/// A terminal behind the UCS library. An operation is over when its call returns, with true only after a success; its
/// signal follows either way. The library alone limits the wait for a silent terminal.
class UCS : public VeskPayment
{
    Q_OBJECT

public:
    static const QList<Argument> argsList;

    UCS(const QVariantMap &args, QObject *parent);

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

    /// `command` is the operation's class and code.
    QByteArray createMessage(const char *command, const QByteArray &data = {}) const;
    /// Nothing when the amount or the RRN does not fit into a message.
    std::optional<QByteArray> transactionMessage(const char *command, const QString &rrn, dec::decimal<2> amount) const;
    bool isTerminalReady() const;
    /// Carries a whole operation out, from the request to the posted outcome.
    UcsExchange carryOut(Type type, const std::optional<QByteArray> &request);
    void converse(const QByteArray &request, UcsExchange &exchange);

    bool m_valid = false;
    RunningOperation m_operation{this};
    QString m_configPath;
    QString m_terminalId;
    QString m_lastRrn;
    /// Of the last approved payment; zero when there is none.
    dec::decimal<2> m_lastAmount;
};
