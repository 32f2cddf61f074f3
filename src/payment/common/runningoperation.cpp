#include "runningoperation.h"

#include "post.h"
#include "singleshot.h"
#include "veskpayment.h"

RunningOperation::RunningOperation(VeskPayment *terminal)
    : QObject(terminal)
    , m_terminal(terminal)
{
    setUpSingleShot(m_guard, "guard");
    connect(&m_guard, &QTimer::timeout, this, &RunningOperation::onGuardTimeout);
}

void RunningOperation::begin(Type type)
{
    Q_ASSERT(isIdle());
    m_type = type;
}

void RunningOperation::guard(std::chrono::milliseconds limit)
{
    if (!isIdle())
        m_guard.start(limit);
}

void RunningOperation::finish(Result result, const QStringList &slip, const QVariantMap &transactionData)
{
    post(m_type, result, slip, transactionData);
    abandon();
}

void RunningOperation::abandon()
{
    m_guard.stop();
    m_type = Type::Idle;
}

void RunningOperation::post(Type type, Result result, const QStringList &slip, const QVariantMap &transactionData)
{
    ::post(this, [this, type, result, slip, transactionData] { emitOutcome(type, result, slip, transactionData); });
}

void RunningOperation::saveSlip(const QStringList &lines) const
{
    if (hasSlip())
        m_terminal->saveSlip(lines, slipKind());
}

QString RunningOperation::slipKind() const
{
    switch (m_type) {
    case Type::Payment:
        return QStringLiteral("P");
    case Type::PaymentCancelLast:
    case Type::PaymentReturn:
        return QStringLiteral("C");
    case Type::Reconciliation:
        return QStringLiteral("R");
    default:
        return {};
    }
}

void RunningOperation::onGuardTimeout()
{
    emit timedOut();
    if (!m_guard.isActive())
        finish(Result::Error);
}

void RunningOperation::emitOutcome(Type type, Result result, const QStringList &slip,
                                   const QVariantMap &transactionData)
{
    VeskPayment &terminal = *m_terminal;
    const bool success = result == Result::Success;
    const bool declined = result == Result::Failed;
    switch (type) {
    case Type::Idle:
    case Type::ShowServiceMenu:
    case Type::PaymentVoid:
        return;
    case Type::Init:
        return success ? terminal.initializeOK() : terminal.initializeError();
    case Type::TestConnection:
        return success ? terminal.connectionOK() : terminal.connectionError();
    case Type::Payment:
        if (success)
            return terminal.paymentSuccess(transactionData, slip);
        return declined ? terminal.paymentFailed(slip) : terminal.paymentError(slip);
    case Type::PaymentCancelLast:
        if (success)
            return terminal.paymentCancelLastSuccess(slip);
        return declined ? terminal.paymentCancelLastFailed(slip) : terminal.paymentCancelLastError(slip);
    case Type::PaymentReturn:
        if (success)
            return terminal.paymentReturnSuccess(slip);
        return declined ? terminal.paymentReturnFailed(slip) : terminal.paymentReturnError(slip);
    case Type::Reconciliation:
        return success ? terminal.reconciliationSuccess(slip) : terminal.reconciliationError(slip);
    case Type::SelfMaintenance:
        return success ? terminal.selfMaintenanceSuccess() : terminal.selfMaintenanceError();
    }
}
