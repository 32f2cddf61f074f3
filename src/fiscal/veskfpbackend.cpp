#include "veskfpbackend.h"

Q_LOGGING_CATEGORY(VeskFPBackendLogCat, "vesk.fp.backend", QtInfoMsg)

namespace veskfp
{

VeskFPBackend::VeskFPBackend(QObject *parent)
    : QObject(parent)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
}

void VeskFPBackend::addDevices(const QList<AddDeviceInfo> &params)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    if (params.isEmpty())
        return addDevicesFailed(QStringLiteral("Devices info not provided"));
    for (const AddDeviceInfo &info : params) {
        if (info.name.isEmpty() || m_managers.contains(info.name)) {
            deleteDevices();
            return addDevicesFailed(QStringLiteral("Devices names must be unique and not empty"));
        }
        auto *manager = new FPManager(info, this);
        m_managers.insert(info.name, manager);
        if (!manager->valid()) {
            deleteDevices();
            return addDevicesFailed(QStringLiteral("Failed to add device %1").arg(info.name));
        }
    }
    m_initFailed = false;
    m_pendingInits = m_managers.size();
    // A driver may run an event loop while it opens its device, and the last answer may empty the map.
    const QMap<QString, FPManager *> managers = m_managers;
    for (FPManager *manager : managers) {
        chainSingleInit(manager);
        manager->init();
    }
}

void VeskFPBackend::addDevicesFailed(const QString &reason)
{
    qCCritical(VeskFPBackendLogCat, "%s", qUtf8Printable(reason));
    emit addDevicesFinished({1, {}, {}});
}

void VeskFPBackend::deleteDevices()
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    for (FPManager *manager : std::as_const(m_managers))
        manager->deleteLater();
    m_managers.clear();
    m_activeDevice = nullptr;
}

void VeskFPBackend::chainSingleInit(FPManager *manager)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    connect(manager, &FPManager::initFinished, this, &VeskFPBackend::singleInitFinished);
}

void VeskFPBackend::singleInitFinished(bool success)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    if (!success)
        m_initFailed = true;
    if (--m_pendingInits == 0)
        devicesInitFinished();
}

void VeskFPBackend::devicesInitFinished()
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    if (m_initFailed) {
        deleteDevices();
        return addDevicesFailed(QStringLiteral("Initialization failed"));
    }
    m_activeDevice = m_managers.first();
    AddDevicesResult result;
    for (FPManager *manager : std::as_const(m_managers)) {
        result.devices.insert(manager->name(), manager->deviceFullInfo());
        connectSingleDevice(manager);
        manager->start();
    }
    emit addDevicesFinished(result);
}

void VeskFPBackend::connectSingleDevice(FPManager *manager)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    connect(manager, &FPManager::statusChanged, this,
            [this, manager](DeviceStatuses status) { singleStatusChanged(manager, status); });
    connect(manager, &FPManager::stateChanged, this,
            [this, manager](FPManager::ManagerStates state) { singleStateChanged(manager, state); });
    connect(manager, &FPManager::shiftChanged, this,
            [this, manager](ShiftState shift) { singleShiftChanged(manager, shift); });
    connect(manager, &FPManager::sessionStartFinished, this, &VeskFPBackend::singleSessionStartFinished);
    connect(manager, &FPManager::sessionEndFinished, this, &VeskFPBackend::singleSessionEndFinished);
    connect(
        manager, &FPManager::operationFinished, this,
        [this, manager](const FiscalPrinter::OperationResult &result) { singleOperationFinished(manager, result); });
}

void VeskFPBackend::setActiveDevice(const QString &name)
{
    qCDebug(VeskFPBackendLogCat, "%s", Q_FUNC_INFO);
    qCInfo(VeskFPBackendLogCat, "Setting %s as active device", qUtf8Printable(name));
    const char *refusal = nullptr;
    if (!m_managers.contains(name))
        refusal = "not found";
    else if (m_currentOperation != Operations::Idle)
        refusal = "busy";
    if (refusal)
        qCCritical(VeskFPBackendLogCat, "Failed to set %s as active device (%s)", qUtf8Printable(name), refusal);
    else
        m_activeDevice = m_managers.value(name);
    emit setActiveDeviceFinished(!refusal);
}

FiscalPrinter::DeviceTypeInfo VeskFPBackend::activeDeviceTypeInfo() const
{
    return m_activeDevice ? m_activeDevice->deviceFullInfo().typeInfo : FiscalPrinter::DeviceTypeInfo();
}

bool VeskFPBackend::canRegister(const QString &name, const OperationParams &receipt) const
{
    const FPManager *manager = m_managers.value(name);
    return !manager || manager->canRegister(receipt);
}

} // namespace veskfp
