#include "dummy.h"

#include "post.h"
#include "secrets.h"

#include <QDebug>

Q_LOGGING_CATEGORY(PaymentD, "vesk.payment.dummy", QtInfoMsg)

const QList<Argument> Dummy::argsList{
    {QStringLiteral("instantMode"), QMetaType::Bool, QStringLiteral("Enable instant reply mode"), false, true},
    {QStringLiteral("delay"), QMetaType::Int,
     QStringLiteral("Delay between command and reply when instant reply mode is off "), false, 3000},
};

Dummy::Dummy(const QVariantMap &args, QObject *parent)
    : VeskPayment(parent)
{
    qCDebug(PaymentD, "Dummy::Dummy");
    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(PaymentD, "Dummy::Dummy: Error creating processor");
        return;
    }
    m_replyTimer.setSingleShot(true);
    // A timer with a negative interval never fires, and the terminal would be busy for good.
    m_replyTimer.setInterval(qMax(0, args.value(QStringLiteral("delay"), 3000).toInt()));
    m_instantMode = Argument::values(args, argsList).value(QStringLiteral("instantMode")).toBool();
    connect(&m_replyTimer, &QTimer::timeout, this, &Dummy::onTimeout);
    qCInfo(PaymentD) << "Dummy::initialize: Got args:" << withoutSecrets(args);
}

void Dummy::initialize()
{
    qCDebug(PaymentD, "Dummy::initialize");
    post(this, &Dummy::initializeOK);
}

void Dummy::showServiceMenu()
{
    qCDebug(PaymentD, "Dummy::showServiceMenu");
    qCInfo(PaymentD, "Dummy::showServiceMenu: Show menu not supported");
}

bool Dummy::testConnection()
{
    qCDebug(PaymentD, "Dummy::testConnection");
    return start("testConnection", &Dummy::onTestConnection);
}

bool Dummy::makePayment(dec::decimal<2> amount)
{
    qCDebug(PaymentD, "Dummy::makePayment");
    qCInfo(PaymentD, "Dummy::makePayment: Amount: %s", qUtf8Printable(amount.toString()));
    return start("makePayment", &Dummy::onMakePayment);
}

bool Dummy::makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData)
{
    qCDebug(PaymentD, "Dummy::makePaymentReturn");
    qCInfo(PaymentD).nospace() << " Dummy::makePaymentReturn: Amount: " << qUtf8Printable(amount.toString())
                               << ", transaction data: " << transactionData;
    return start("makePaymentReturn", &Dummy::onMakePaymentReturn);
}

bool Dummy::makePaymentCancelLast()
{
    qCDebug(PaymentD, "Dummy::makePaymentCancelLast");
    return start("makePaymentCancelLast", &Dummy::onMakePaymentCancelLast);
}

bool Dummy::makeReconciliation()
{
    qCDebug(PaymentD, "Dummy::makeReconciliation");
    return start("makeReconciliation", &Dummy::onMakeReconciliation);
}

bool Dummy::selfMaintenance()
{
    qCDebug(PaymentD, "Dummy::selfMaintenance");
    return start("selfMaintenance", &Dummy::onSelfMaintenance);
}

bool Dummy::start(const char *operation, Completion completion)
{
    if (m_pending) {
        qCCritical(PaymentD, "Dummy::%s: Processor busy", operation);
        return false;
    }
    if (m_instantMode) {
        post(this, completion);
        return true;
    }
    m_pending = completion;
    m_replyTimer.start();
    return true;
}

void Dummy::onTimeout()
{
    qCDebug(PaymentD, "Dummy::onTimeout");
    if (m_pending)
        (this->*m_pending)();
}

void Dummy::complete(const char *slot)
{
    qCDebug(PaymentD, "Dummy::%s", slot);
    m_pending = nullptr;
}

void Dummy::onTestConnection()
{
    complete("onTestConnection");
    emit connectionOK();
}

void Dummy::onMakePayment()
{
    complete("onMakePayment");
    emit paymentSuccess({{QStringLiteral("RRN"), QString()}});
}

void Dummy::onMakePaymentCancelLast()
{
    complete("onMakePaymentCancelLast");
    emit paymentCancelLastSuccess();
}

void Dummy::onMakePaymentReturn()
{
    complete("onMakePaymentReturn");
    emit paymentReturnSuccess();
}

void Dummy::onMakeReconciliation()
{
    complete("onMakeReconciliation");
    emit reconciliationSuccess();
}

void Dummy::onSelfMaintenance()
{
    complete("onSelfMaintenance");
    emit selfMaintenanceSuccess();
}
