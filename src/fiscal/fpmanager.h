#pragma once

#include "adddevices.h"
#include "operationparams.h"

#include <QLoggingCategory>
#include <QTimer>

#include <optional>

Q_DECLARE_LOGGING_CATEGORY(VeskFPManagerLogCat)

namespace veskfp
{

class VeskFiscalPrinter;

/// Drives one fiscal printer through its life: initialisation, polling, repair, sessions and operations. Every signal
/// is emitted on a later turn of the event loop; the three about a changed value carry the value of that moment.
class FPManager : public QObject
{
    Q_OBJECT

public:
    enum class ManagerStates {
        NotInitialized = 0,
        WaitForStart = 1, ///< initialised, start() has not been called
        StatusCheck = 2,
        Idle = 3, ///< in order, no session
        Ready = 4, ///< in a session, accepts an operation
        Busy = 5, ///< an operation is running
        SelfMaintenance = 6,
        PendingService = 7, ///< waits for a person: connection or paper
        Disabled = 8
    };
    Q_ENUM(ManagerStates)

    using Operations = FiscalPrinter::Operations;

    /// A manager whose device cannot be made from the settings stays invalid.
    FPManager(const AddDeviceInfo &info, QObject *parent);

    bool valid() const { return m_valid; }
    QString name() const { return m_name; }
    ShiftState shift() const { return m_shift; }
    FiscalPrinter::DeviceFullInfo deviceFullInfo() const;
    bool canRegister(const OperationParams &receipt) const;

signals:
    void statusChanged(veskfp::DeviceStatuses status);
    void stateChanged(veskfp::FPManager::ManagerStates state);
    void shiftChanged(veskfp::ShiftState shift);
    void initFinished(bool success);
    void sessionStartFinished(bool success);
    void sessionEndFinished(bool success);
    void operationFinished(const veskfp::FiscalPrinter::OperationResult &result);

public slots:
    void init();
    /// Answered when the device is ready for operations or cannot be.
    void sessionStart();
    void sessionEnd();
    /// A failed operation ends the session, except a declined marking code.
    void startOperation(veskfp::FiscalPrinter::Operations op, const veskfp::OperationParams &params);
    /// For good: no polling and no signals any more.
    void disable();
    void start();

private:
    void connectSignals();
    void trace(const char *function) const;
    bool awaited(bool waiting, const char *answer) const;

    void setStatus(DeviceStatuses status);
    void setState(ManagerStates state);
    void setShift(ShiftState shift);
    void onStateChanged(ManagerStates state);

    void initSuccess(const FiscalPrinter::DeviceInfo &info);
    void initFailed();
    void notifyInit(bool success);
    void maintenanceSuccess();
    void maintenanceFailed();
    bool readsStatus() const;
    void onStatusCheckFinished(DeviceStatuses status);
    void onShiftStateCheckFinished(ShiftState shift);
    void onIdleTimeout();
    void onServiceTimeout();

    void notifySessionStart(bool success);
    bool readyForOperation(Operations op) const;
    void onShiftBeforeReceipt(ShiftState shift);
    void onOperationFinished(const FiscalPrinter::OperationResult &result);
    void notifyOperationFinished(const FiscalPrinter::OperationResult &result);

    bool m_valid = false;
    QString m_name;
    VeskFiscalPrinter *m_device;
    ManagerStates m_state = ManagerStates::NotInitialized;
    DeviceStatuses m_status = DeviceStatus::NotInitialized;
    ShiftState m_shift = ShiftState::Undefined;
    FiscalPrinter::DeviceInfo m_deviceInfo;
    Operations m_currentOperation = Operations::Idle;
    std::optional<OperationParams> m_receipt; ///< waits for news of the shift
    bool m_initPending = false;
    bool m_sessionStartPending = false;
    QTimer m_idleTimer{this};
    QTimer m_serviceTimer{this};
};

} // namespace veskfp
