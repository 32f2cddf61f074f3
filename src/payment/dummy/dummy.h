#pragma once

#include "veskpayment.h"

#include <QTimer>

Q_DECLARE_LOGGING_CATEGORY(PaymentD)

/// A terminal without a device: everything succeeds, at once or after a delay, so that the kiosk can be tried without
/// hardware.
class Dummy : public VeskPayment
{
    Q_OBJECT

public:
    static const QList<Argument> argsList;

    Dummy(const QVariantMap &args, QObject *parent);

    bool isValid() override { return true; }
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
    void onTestConnection();
    void onMakePayment();
    void onMakePaymentCancelLast();
    void onMakePaymentReturn();
    void onMakeReconciliation();
    void onSelfMaintenance();

private:
    using Completion = void (Dummy::*)();

    /// Refuses while another operation waits for the reply timer, else sees to it that `completion` is called later.
    bool start(const char *operation, Completion completion);
    void complete(const char *slot);

    bool m_instantMode = true;
    Completion m_pending = nullptr;
    QTimer m_replyTimer{this};
};
