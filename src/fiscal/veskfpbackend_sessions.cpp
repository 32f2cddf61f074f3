#include "veskfpbackend.h"

#include <utility>

namespace veskfp
{

void VeskFPBackend::sessionStart()
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    const char *refusal = nullptr;
    if (m_sessionActive)
        refusal = "session is already active";
    else if (!m_activeDevice)
        refusal = "active device is not set";
    if (refusal) {
        qCCritical(VeskFPBackendLogCat, "Failed to start session (%s)", refusal);
        emit sessionStartFinished(false);
        return;
    }
    m_pendingSessionStarts = m_managers.size();
    for (FPManager *manager : std::as_const(m_managers))
        manager->sessionStart();
}

void VeskFPBackend::singleSessionStartFinished(bool success)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    if (!success)
        m_sessionEndReason = SessionEndReason::StartFailed;
    if (--m_pendingSessionStarts == 0)
        devicesStartFinished();
}

void VeskFPBackend::devicesStartFinished()
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    if (m_sessionEndReason == SessionEndReason::StartFailed)
        return endAllSessions();
    m_sessionActive = true;
    emit sessionStartFinished(true);
    // The work may be done by now: a driver may wait for its device in an event loop of its own.
    emit sessionActiveChanged(m_sessionActive);
}

void VeskFPBackend::sessionEnd()
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    // A busy device cannot leave its session, and would refuse the next one.
    m_sessionEndRequested = m_currentOperation != Operations::Idle;
    if (m_sessionEndRequested)
        return;
    m_sessionActive = false;
    m_sessionEndReason = SessionEndReason::User;
    endAllSessions();
}

void VeskFPBackend::endAllSessions()
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    m_pendingSessionEnds = m_managers.size();
    for (FPManager *manager : std::as_const(m_managers))
        manager->sessionEnd();
}

// A device that had no session says so; for the answer it is enough that none has one now.
void VeskFPBackend::singleSessionEndFinished()
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    if (--m_pendingSessionEnds == 0)
        allSessionsEnded();
}

void VeskFPBackend::allSessionsEnded()
{
    switch (std::exchange(m_sessionEndReason, SessionEndReason::None)) {
    case SessionEndReason::StartFailed:
        emit sessionStartFinished(false);
        break;
    case SessionEndReason::OperationFailed:
        finishFailedOperation();
        break;
    case SessionEndReason::User:
        emit sessionEndFinished(true);
        emit sessionActiveChanged(m_sessionActive);
        break;
    case SessionEndReason::None:
        qFatal("Unhandled session end reason");
    }
}

} // namespace veskfp
