#include "veskfpbackend.h"

namespace veskfp
{

void VeskFPBackend::startOperation(Operations op, const OperationParams &params)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    if (m_currentOperation != Operations::Idle)
        return refuseOperation(op, "busy");
    if (!m_sessionActive)
        return refuseOperation(op, "session is not active");
    if (!m_activeDevice)
        return refuseOperation(op, "active device is not set");
    if (op == Operations::Idle)
        qFatal("Tried to start Idle operation");

    m_currentOperation = op;
    m_cachedParams = params;
    m_resultCache = {op, {}};
    if (runsShiftOperation())
        allDevicesShiftOperation();
    else
        m_activeDevice->startOperation(m_currentOperation, m_cachedParams);
}

void VeskFPBackend::refuseOperation(Operations op, const char *reason)
{
    qCCritical(VeskFPBackendLogCat, "Failed to start operation (%s)", reason);
    OperationResultCache refusal = {op, {}};
    for (const FPManager *manager : std::as_const(m_managers))
        refusal.results.insert(manager->name(), {});
    emit operationFinished(refusal);
}

bool VeskFPBackend::runsShiftOperation() const
{
    return m_currentOperation == Operations::ShiftOpen || m_currentOperation == Operations::ShiftClose;
}

void VeskFPBackend::allDevicesShiftOperation()
{
    m_pendingShiftOperations = 0;
    for (FPManager *manager : std::as_const(m_managers)) {
        if (skipsShiftOperation(manager)) {
            m_resultCache.results.insert(manager->name(), {true, {}, {}});
        } else {
            ++m_pendingShiftOperations;
            // A shift that is open on some devices only would pass for an open one, so nothing is told until all of
            // them have news.
            m_shiftsCache.remove(manager->name());
            prepareCachedOperation(manager);
        }
    }
    if (m_pendingShiftOperations == 0)
        notifyOperationFinished();
}

bool VeskFPBackend::skipsShiftOperation(const FPManager *manager) const
{
    const char *reason = nullptr;
    if (!manager->deviceFullInfo().typeInfo.hasShiftStates)
        reason = "doesn't have shift states";
    else if (m_currentOperation == Operations::ShiftOpen && manager->shift() == ShiftState::Opened)
        reason = "already have open shift";
    else if (m_currentOperation == Operations::ShiftClose && manager->shift() == ShiftState::Closed)
        reason = "already have closed shift";
    if (reason)
        qCInfo(VeskFPBackendLogCat, "Device %s %s, skipping", qUtf8Printable(manager->name()), reason);
    return reason;
}

void VeskFPBackend::prepareCachedOperation(FPManager *manager)
{
    QMetaObject::invokeMethod(
        manager, [this, manager] { manager->startOperation(m_currentOperation, m_cachedParams); },
        Qt::QueuedConnection);
}

void VeskFPBackend::singleOperationFinished(const FPManager *manager, const FiscalPrinter::OperationResult &result)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    m_resultCache.results.insert(manager->name(), {result.success, result.status, result.data});
    if (!result.success && m_currentOperation != Operations::ValidateMark) {
        m_sessionActive = false;
        m_sessionEndReason = SessionEndReason::OperationFailed;
    }
    if (runsShiftOperation() && --m_pendingShiftOperations > 0)
        return;
    if (m_sessionEndReason != SessionEndReason::OperationFailed)
        return notifyOperationFinished();
    // A device that failed has no news of its shift and must not hold back those to come.
    for (const FPManager *other : std::as_const(m_managers))
        m_shiftsCache.insert(other->name(), other->shift());
    endAllSessions();
}

void VeskFPBackend::notifyOperationFinished()
{
    m_currentOperation = Operations::Idle;
    const OperationResultCache result = m_resultCache; // the next operation may start inside the signal
    emit operationFinished(result);
}

} // namespace veskfp
