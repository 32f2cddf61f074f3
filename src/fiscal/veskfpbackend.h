#pragma once

#include "fpmanager.h"

Q_DECLARE_LOGGING_CATEGORY(VeskFPBackendLogCat)

namespace veskfp
{

// All by device name.
using DeviceStatusesCache = QMap<QString, DeviceStatuses>;
using DeviceStatesCache = QMap<QString, FPManager::ManagerStates>;
using ShiftStateCache = QMap<QString, ShiftState>;

struct OperationResultCacheEntity {
    bool success = false;
    PrintStatuses status;
    QVariantMap data;
    bool wasStarted = true; ///< false: refused before the device did anything
};

/// The answer to one operation, with an entry for each device that took part.
struct OperationResultCache {
    FiscalPrinter::Operations op = FiscalPrinter::Operations::Idle;
    QMap<QString, OperationResultCacheEntity> results;
};

/// All fiscal printers of the kiosk as one. A session spans all devices; within it operations run one at a time, on the
/// active device or, for shifts, on all of them.
///
/// A refusal is answered inside the call, everything else on a later turn of the event loop. A request may follow when
/// the last one of its kind has been answered. A session that is to end while an operation runs ends after its answer.
class VeskFPBackend : public QObject
{
    Q_OBJECT

public:
    using Operations = FiscalPrinter::Operations;

    explicit VeskFPBackend(QObject *parent = nullptr);

    bool sessionActive() const { return m_sessionActive; }
    FiscalPrinter::DeviceTypeInfo activeDeviceTypeInfo() const;
    /// False for a receipt that this device refuses however often it is asked.
    bool canRegister(const QString &name, const OperationParams &receipt) const;

public slots:
    /// Called once. The devices are kept only when every one of them could be initialised.
    void addDevices(const QList<veskfp::AddDeviceInfo> &params);
    void sessionStart();
    void sessionEnd();
    /// A failure ends the session before it is answered, except a declined marking code.
    void startOperation(veskfp::FiscalPrinter::Operations op, const veskfp::OperationParams &params);
    void setActiveDevice(const QString &name);

signals:
    void addDevicesFinished(const veskfp::AddDevicesResult &result);
    void sessionStartFinished(bool success);
    void sessionEndFinished(bool success);
    void operationFinished(const veskfp::OperationResultCache &result);
    void setActiveDeviceFinished(bool success);
    // The maps hold every device; none is told before each device has reported once.
    void devicesStatusesChanged(const veskfp::DeviceStatusesCache &statuses);
    void devicesStatesChanged(const veskfp::DeviceStatesCache &states);
    /// While shifts are being opened or closed, once for all devices and before the answer. An opening that fails on a
    /// device tells nothing.
    void shiftStatesChanged(const veskfp::ShiftStateCache &shifts);
    void sessionActiveChanged(bool active);

private:
    enum class SessionEndReason { None, User, StartFailed, OperationFailed };

    void addDevicesFailed(const QString &reason);
    void chainSingleInit(FPManager *manager);
    void connectSingleDevice(FPManager *manager);
    void singleInitFinished(bool success);
    void devicesInitFinished();
    void deleteDevices();

    void singleSessionStartFinished(bool success);
    void devicesStartFinished();
    void endAllSessions();
    void singleSessionEndFinished();
    void allSessionsEnded();

    void refuseOperation(Operations op, const char *reason);
    void allDevicesShiftOperation(const OperationParams &params);
    bool skipsShiftOperation(const FPManager *manager) const;
    void startShiftOperation(FPManager *manager, const OperationParams &params);
    void singleOperationFinished(const FPManager *manager, const FiscalPrinter::OperationResult &result);
    void finishFailedOperation();
    void notifyOperationFinished();
    bool runsShiftOperation() const;

    void singleStatusChanged(const FPManager *manager, DeviceStatuses status);
    void singleStateChanged(const FPManager *manager, FPManager::ManagerStates state);
    void singleShiftChanged(const FPManager *manager, ShiftState shift);
    void notifyShiftStates();

    QMap<QString, FPManager *> m_managers;
    FPManager *m_activeDevice = nullptr;
    bool m_initFailed = true;
    int m_pendingInits = 0;

    bool m_sessionActive = false;
    SessionEndReason m_sessionEndReason = SessionEndReason::None;
    int m_pendingSessionStarts = 0;
    int m_pendingSessionEnds = 0;
    bool m_sessionEndRequested = false; ///< by the client, while an operation runs

    Operations m_currentOperation = Operations::Idle;
    OperationResultCache m_resultCache;
    int m_pendingShiftOperations = 0;

    DeviceStatusesCache m_statusesCache;
    DeviceStatesCache m_statesCache;
    ShiftStateCache m_shiftsCache;
    bool m_shiftsUntold = false;
};

} // namespace veskfp
