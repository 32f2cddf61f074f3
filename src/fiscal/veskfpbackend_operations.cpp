#include "veskfpbackend.h"

#include "post.h"

#include <utility>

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
    m_resultCache = {op, {}};
    if (runsShiftOperation())
        allDevicesShiftOperation(params);
    else
        m_activeDevice->startOperation(op, params);
}

void VeskFPBackend::refuseOperation(Operations op, const char *reason)
{
    qCCritical(VeskFPBackendLogCat, "Failed to start operation (%s)", reason);
    OperationResultCache refusal = {op, {}};
    for (const FPManager *manager : std::as_const(m_managers))
        refusal.results.insert(manager->name(), {false, {}, {}, false});
    emit operationFinished(refusal);
}

bool VeskFPBackend::runsShiftOperation() const
{
    return m_currentOperation == Operations::ShiftOpen || m_currentOperation == Operations::ShiftClose;
}

void VeskFPBackend::allDevicesShiftOperation(const OperationParams &params)
{
    m_pendingShiftOperations = 0;
    for (FPManager *manager : std::as_const(m_managers)) {
        if (skipsShiftOperation(manager)) {
            m_resultCache.results.insert(manager->name(), {true, {}, {}});
        } else {
            ++m_pendingShiftOperations;
            startShiftOperation(manager, params);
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

void VeskFPBackend::startShiftOperation(FPManager *manager, const OperationParams &params)
{
    post(manager, [manager, op = m_currentOperation, params] { manager->startOperation(op, params); });
}

void VeskFPBackend::singleOperationFinished(const FPManager *manager, const FiscalPrinter::OperationResult &result)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    m_resultCache.results.insert(manager->name(), {result.success, result.status, result.data, result.wasStarted});
    if (!result.success && m_currentOperation != Operations::ValidateMark)
        m_sessionEndReason = SessionEndReason::OperationFailed;
    if (runsShiftOperation() && --m_pendingShiftOperations > 0)
        return;
    if (m_sessionEndReason == SessionEndReason::OperationFailed)
        endAllSessions();
    else
        notifyOperationFinished();
}

/// Answers a failure, which has ended the session.
void VeskFPBackend::finishFailedOperation()
{
    m_sessionActive = false;
    // A client that waits for shifts to open takes any news of them for success, so it hears of the failure first.
    const bool halfOpened = m_currentOperation == Operations::ShiftOpen
        && m_shiftsCache.values().count(ShiftState::Opened) < m_managers.size();
    const bool newsWaits = halfOpened && std::exchange(m_shiftsUntold, false);
    const bool endRequested = std::exchange(m_sessionEndRequested, false);
    notifyOperationFinished();
    if (newsWaits)
        emit shiftStatesChanged(m_shiftsCache);
    if (endRequested)
        emit sessionEndFinished(true);
    emit sessionActiveChanged(m_sessionActive);
}

void VeskFPBackend::notifyOperationFinished()
{
    notifyShiftStates();
    m_currentOperation = Operations::Idle;
    const OperationResultCache result = m_resultCache; // the next operation may start inside the signal
    emit operationFinished(result);
    if (std::exchange(m_sessionEndRequested, false))
        sessionEnd();
}

} // namespace veskfp
