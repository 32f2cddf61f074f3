#include "veskfpbackend.h"

namespace veskfp
{

void VeskFPBackend::singleStatusChanged(const FPManager *manager, DeviceStatuses status)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    m_statusesCache.insert(manager->name(), status);
    if (m_statusesCache.size() >= m_managers.size())
        emit devicesStatusesChanged(m_statusesCache);
}

void VeskFPBackend::singleStateChanged(const FPManager *manager, FPManager::ManagerStates state)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    m_statesCache.insert(manager->name(), state);
    if (m_statesCache.size() >= m_managers.size())
        emit devicesStatesChanged(m_statesCache);
}

void VeskFPBackend::singleShiftChanged(const FPManager *manager, ShiftState shift)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    m_shiftsCache.insert(manager->name(), shift);
    m_shiftsUntold = true;
    if (!runsShiftOperation())
        notifyShiftStates();
}

void VeskFPBackend::notifyShiftStates()
{
    if (!m_shiftsUntold || m_shiftsCache.size() < m_managers.size())
        return;
    m_shiftsUntold = false;
    emit shiftStatesChanged(m_shiftsCache);
}

} // namespace veskfp
