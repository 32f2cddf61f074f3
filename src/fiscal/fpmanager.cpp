/*
 * Runs one fiscal printer as a state machine that polls its health, opens sessions for callers and
 * lets through one operation at a time. A caller initialises it, starts it, asks for a session,
 * runs operations and ends the session. State changes are announced by a signal that the manager
 * also listens to, and its handler performs the action that belongs to the new state. Answers from
 * the device are checked against what is being waited for and dropped if they do not fit. A failed
 * operation leads back to a status check, so the caller then needs a new session.
 */
#include "fpmanager.h"

#include "enumname.h"
#include "post.h"
#include "veskfiscalprinter.h"

// Messages below info level are off by default, so trace() prints nothing until the logging rules
// enable this category.
Q_LOGGING_CATEGORY(VeskFPManagerLogCat, "vesk.fp.manager", QtInfoMsg)

namespace veskfp
{

FPManager::FPManager(const AddDeviceInfo &info, QObject *parent)
    : QObject(parent)
    , m_device(VeskFiscalPrinter::create(info.args, this))
{
    // The device may be null or unusable. The manager then stays without a name or connections,
    // and the caller has to check validity first, since the other methods use m_device without a
    // null check.
    m_valid = m_device && m_device->valid();
    if (!m_valid)
        return;
    m_name = info.name;
    for (QTimer *timer : {&m_idleTimer, &m_serviceTimer}) {
        timer->setSingleShot(true);
        // The interval is 6000 ms, or 6 seconds. Both timers fire once per start, so polling goes
        // on only while the state handling starts them again.
        timer->setInterval(6000);
    }
    connectSignals();
}

void FPManager::connectSignals()
{
    // A device that has initialised is first asked for its information; the manager's own
    // initialisation succeeds when that answer arrives.
    connect(m_device, &VeskFiscalPrinter::initSuccess, m_device, &VeskFiscalPrinter::requestDeviceInfo);
    connect(m_device, &VeskFiscalPrinter::initFailed, this, &FPManager::initFailed);
    connect(m_device, &VeskFiscalPrinter::deviceInfoResult, this, &FPManager::initSuccess);
    connect(m_device, &VeskFiscalPrinter::selfMaintenanceError, this, &FPManager::maintenanceFailed);
    connect(m_device, &VeskFiscalPrinter::selfMaintenanceSuccess, this, &FPManager::maintenanceSuccess);
    connect(this, &FPManager::stateChanged, this, &FPManager::onStateChanged);
    connect(&m_idleTimer, &QTimer::timeout, this, &FPManager::onIdleTimeout);
    connect(&m_serviceTimer, &QTimer::timeout, this, &FPManager::onServiceTimeout);
    connect(m_device, &VeskFiscalPrinter::statusCheckFinished, this, &FPManager::onStatusCheckFinished);
    connect(m_device, &VeskFiscalPrinter::shiftStateCheckFinished, this, &FPManager::onShiftStateCheckFinished);
    connect(m_device, &VeskFiscalPrinter::operationFinished, this, &FPManager::onOperationFinished);
}

FiscalPrinter::DeviceFullInfo FPManager::deviceFullInfo() const
{
    // Until initialisation succeeds, the second part holds the defaults, with no marking support.
    return {m_device->deviceTypeInfo(), m_deviceInfo};
}

bool FPManager::canRegister(const OperationParams &receipt) const
{
    return m_device->canRegister(receipt);
}

void FPManager::trace(const char *function) const
{
    qCDebug(VeskFPManagerLogCat, "%s [%s]", function, qUtf8Printable(m_name));
}

// A device may answer twice or late. Taken at its word, it would end a session or an operation that has begun since.
bool FPManager::awaited(bool waiting, const char *answer) const
{
    if (!waiting)
        qCWarning(VeskFPManagerLogCat, "Dropping %s that was not asked for [%s]", answer, qUtf8Printable(m_name));
    return waiting;
}

void FPManager::setStatus(DeviceStatuses status)
{
    trace(Q_FUNC_INFO);
    if (m_status == status)
        return;
    const QMetaEnum flags = QMetaEnum::fromType<DeviceStatuses>();
    QString text;
    for (int i = 1; i < flags.keyCount(); ++i) // the first is OK, which is no flag
        text += QStringLiteral("\n%1%2")
                    .arg(QLatin1String(flags.key(i)) + QLatin1Char(':'), -18)
                    .arg(status & DeviceStatus(flags.value(i)) ? QStringLiteral("true") : QStringLiteral("false"));
    qCInfo(VeskFPManagerLogCat, "Device status changed [%s]\nDevice status flags%s", qUtf8Printable(m_name),
           qUtf8Printable(text));
    m_status = status;
    post(this, [this] { emit statusChanged(m_status); });
}

void FPManager::setState(ManagerStates state)
{
    trace(Q_FUNC_INFO);
    // Setting the current state again does nothing, so its action is not repeated. Code that needs
    // the action again has to trigger it directly.
    if (m_state == state)
        return;
    qCDebug(VeskFPManagerLogCat, "Manager state changed [%s] %s", qUtf8Printable(m_name), enumName(state));
    m_state = state;
    // The lambda reads m_state when it runs and not when it is posted. If the state has moved on
    // by then, listeners get the newer one, possibly twice.
    post(this, [this] { emit stateChanged(m_state); });
}

void FPManager::setShift(ShiftState shift)
{
    trace(Q_FUNC_INFO);
    if (m_shift == shift)
        return;
    m_shift = shift;
    qCInfo(VeskFPManagerLogCat, "Shift state changed: %s [%s]", enumName(shift), qUtf8Printable(m_name));
    post(this, [this] { emit shiftChanged(m_shift); });
}

void FPManager::onStateChanged(ManagerStates state)
{
    trace(Q_FUNC_INFO);
    switch (state) {
    case ManagerStates::NotInitialized:
        notifySessionStart(false);
        break;
    case ManagerStates::StatusCheck:
        m_device->statusCheck();
        break;
    case ManagerStates::Idle:
        // A session asked for during a status check or maintenance is still waiting here and gets
        // the device at once. Otherwise the next status check follows after the idle interval.
        if (m_sessionStartPending)
            setState(ManagerStates::Ready);
        else
            m_idleTimer.start();
        break;
    case ManagerStates::Ready:
        notifySessionStart(true);
        break;
    case ManagerStates::SelfMaintenance:
        m_device->selfMaintenance();
        break;
    case ManagerStates::PendingService:
        // The wait may last until a person acts, so a waiting session is refused now.
        notifySessionStart(false);
        m_serviceTimer.start();
        break;
    case ManagerStates::WaitForStart:
    case ManagerStates::Busy:
    case ManagerStates::Disabled:
        break;
    }
}

void FPManager::init()
{
    trace(Q_FUNC_INFO);
    // Set before the device is called, so that an answer arriving during the call is accepted.
    m_initPending = true;
    m_device->init();
}

void FPManager::initSuccess(const FiscalPrinter::DeviceInfo &info)
{
    trace(Q_FUNC_INFO);
    if (!awaited(m_initPending, "device information"))
        return;
    m_deviceInfo = info;
    // Nothing is polled yet; start() moves the manager on to its first status check.
    setState(ManagerStates::WaitForStart);
    notifyInit(true);
}

void FPManager::initFailed()
{
    trace(Q_FUNC_INFO);
    if (!awaited(m_initPending, "a failed initialisation"))
        return;
    setState(ManagerStates::NotInitialized);
    notifyInit(false);
}

void FPManager::notifyInit(bool success)
{
    // Once this is cleared, a second answer to the same initialisation is dropped.
    m_initPending = false;
    post(this, [this, success] { emit initFinished(success); });
}

void FPManager::start()
{
    trace(Q_FUNC_INFO);
    setState(ManagerStates::StatusCheck);
}

void FPManager::disable()
{
    trace(Q_FUNC_INFO);
    m_idleTimer.stop();
    m_serviceTimer.stop();
    // Assigned directly because setState() would post another stateChanged. The disconnect() below
    // cuts the connections from this object's own signals, including the one to onStateChanged.
    // Those from the timers remain, which is why the timers are stopped by hand.
    m_state = ManagerStates::Disabled;
    disconnect();
}

void FPManager::maintenanceSuccess()
{
    trace(Q_FUNC_INFO);
    if (awaited(m_state == ManagerStates::SelfMaintenance, "a self-maintenance"))
        setState(ManagerStates::Idle);
}

void FPManager::maintenanceFailed()
{
    trace(Q_FUNC_INFO);
    if (awaited(m_state == ManagerStates::SelfMaintenance, "a failed self-maintenance"))
        setState(ManagerStates::PendingService);
}

bool FPManager::readsStatus() const
{
    // These are the two states in which the manager asks for a status: on entering StatusCheck,
    // and from the service timer in PendingService.
    return m_state == ManagerStates::StatusCheck || m_state == ManagerStates::PendingService;
}

void FPManager::onStatusCheckFinished(DeviceStatuses status)
{
    trace(Q_FUNC_INFO);
    if (!awaited(readsStatus(), "a status"))
        return;
    setStatus(status);
    if (!status) {
        // Without shift states the shift counts as opened, so that shiftRefusal() lets receipts
        // through.
        if (m_device->deviceTypeInfo().hasShiftStates)
            m_device->shiftStateCheck();
        else
            onShiftStateCheckFinished(ShiftState::Opened);
    } else if (!(status & (DeviceStatus::NotConnectedAuto | DeviceStatus::OutOfPaper))) {
        // The mask is 8 + 64 = 72. PaperNearEnd alone, 32, does not meet it and leads to
        // self-maintenance. Together with OutOfPaper it makes 96, which does, and the manager
        // waits for a person.
        setState(ManagerStates::SelfMaintenance);
    } else if (m_state == ManagerStates::PendingService) {
        // The state is already PendingService, so setState() would do nothing and the polling
        // would stop; the timer is restarted here instead.
        m_serviceTimer.start();
    } else {
        setState(ManagerStates::PendingService);
    }
}

void FPManager::onShiftStateCheckFinished(ShiftState shift)
{
    // The device has one signal for both uses of this answer. A stored receipt means that
    // startOperation() asked and the manager is Busy, so the status check below does not apply.
    if (m_receipt)
        return onShiftBeforeReceipt(shift);
    if (!awaited(readsStatus(), "a shift state"))
        return;
    setShift(shift);
    setState(ManagerStates::Idle);
}

void FPManager::onIdleTimeout()
{
    trace(Q_FUNC_INFO);
    setState(ManagerStates::StatusCheck);
}

void FPManager::onServiceTimeout()
{
    trace(Q_FUNC_INFO);
    // The check runs without leaving PendingService, so sessions are still refused at once while
    // the device is being polled.
    if (m_state == ManagerStates::PendingService)
        m_device->statusCheck();
}

void FPManager::sessionStart()
{
    qCInfo(VeskFPManagerLogCat, "Session starting [%s]", qUtf8Printable(m_name));
    m_sessionStartPending = true;
    if (m_state == ManagerStates::Idle) {
        // Left running, the timer would move the manager to StatusCheck in the middle of the
        // session.
        m_idleTimer.stop();
        setState(ManagerStates::Ready);
    } else if (m_state != ManagerStates::StatusCheck && m_state != ManagerStates::SelfMaintenance) {
        // During a status check or maintenance the request stays pending and is answered when the
        // outcome is known. In the remaining states it is refused at once, also when a session is
        // already open.
        notifySessionStart(false);
    }
}

void FPManager::notifySessionStart(bool success)
{
    trace(Q_FUNC_INFO);
    if (!m_sessionStartPending)
        return;
    // Cleared before the answer is posted, so one request gets one answer even if several state
    // changes report it.
    m_sessionStartPending = false;
    post(this, [this, success] { emit sessionStartFinished(success); });
}

void FPManager::sessionEnd()
{
    trace(Q_FUNC_INFO);
    // A session cannot be ended during an operation, or after a failed one has sent the manager to
    // StatusCheck. The caller gets false and the state stays as it is.
    const bool success = m_state == ManagerStates::Ready;
    if (success)
        setState(ManagerStates::Idle);
    post(this, [this, success] { emit sessionEndFinished(success); });
}

static bool isReceipt(FiscalPrinter::Operations op)
{
    using Operations = FiscalPrinter::Operations;
    return op == Operations::Fiscalize || op == Operations::FiscalizeReturn || op == Operations::PrintFiscalReceipt
        || op == Operations::PrintFiscalReturnReceipt;
}

void FPManager::startOperation(Operations op, const OperationParams &params)
{
    qCInfo(VeskFPManagerLogCat, "Starting operation %s [%s]", enumName(op), qUtf8Printable(m_name));
    if (!readyForOperation(op)) {
        // The last false is wasStarted: the device has not been touched. State and current
        // operation stay unchanged, so an operation already running is not disturbed.
        notifyOperationFinished({false, op, {}, {}, false});
        return;
    }
    // Set before the device is called, because onOperationFinished() drops a result that does not
    // match it.
    m_currentOperation = op;
    setState(ManagerStates::Busy);
    // Staff may have closed the shift at the device since it was last read. The next shift takes the receipt, but one
    // that the device has refused counts as a failed try, and there may be no other.
    if (isReceipt(op) && m_device->deviceTypeInfo().hasShiftStates) {
        // Has to be stored before the shift is asked for. Without it the answer would count as
        // part of a status check and be dropped in state Busy, leaving the operation without an
        // end.
        m_receipt = params;
        m_device->shiftStateCheck();
    } else {
        m_device->startOperation(op, params);
    }
}

void FPManager::onShiftBeforeReceipt(ShiftState shift)
{
    // Emptied at once, so a repeated shift answer cannot start the receipt a second time. The
    // caller has checked that there is a value.
    const OperationParams params = *std::exchange(m_receipt, std::nullopt);
    setShift(shift);
    // An expired shift stops the receipt as well. The failure takes the normal path, which frees
    // the current operation and starts a status check, with wasStarted false.
    if (shift == ShiftState::Opened)
        m_device->startOperation(m_currentOperation, params);
    else
        onOperationFinished({false, m_currentOperation, {}, {}, false});
}

/// Why the shift forbids an operation; null when it does not.
static const char *shiftRefusal(FiscalPrinter::Operations op, ShiftState shift)
{
    switch (op) {
    case FiscalPrinter::Operations::Idle:
        return "Requested Idle operation";
    case FiscalPrinter::Operations::ShiftOpen:
        // An expired shift also counts as not closed: it has to be closed before a new one is
        // opened.
        return shift == ShiftState::Closed ? nullptr : "Shift is not closed";
    case FiscalPrinter::Operations::ShiftClose:
        return shift == ShiftState::Opened || shift == ShiftState::Expired ? nullptr : "Shift is not opened or expired";
    default:
        // This covers printing without registration, reports and marking checks as well as
        // receipts.
        return shift == ShiftState::Opened ? nullptr : "Shift is not opened";
    }
}

bool FPManager::readyForOperation(Operations op) const
{
    trace(Q_FUNC_INFO);
    const bool idle = m_currentOperation == Operations::Idle;
    const bool ready = m_state == ManagerStates::Ready;
    if (!idle)
        qCCritical(VeskFPManagerLogCat, "Current operation is not Idle");
    if (!ready)
        qCCritical(VeskFPManagerLogCat, "Device manager is not ready");
    if (!idle || !ready)
        return false;
    // Uses the shift as last read, without asking the device. Receipts on devices with shift
    // states get a fresh reading afterwards, in startOperation().
    const char *refusal = shiftRefusal(op, m_shift);
    if (refusal)
        qCCritical(VeskFPManagerLogCat, "%s", refusal);
    return !refusal;
}

void FPManager::onOperationFinished(const FiscalPrinter::OperationResult &result)
{
    trace(Q_FUNC_INFO);
    if (!awaited(m_currentOperation != Operations::Idle && result.op == m_currentOperation, "an operation's result"))
        return;
    // The shift is updated from the result, so the next operation is judged correctly without
    // waiting for another status check.
    if (result.success && result.op == Operations::ShiftOpen)
        setShift(ShiftState::Opened);
    if (result.success && result.op == Operations::ShiftClose)
        setShift(ShiftState::Closed);
    // A declined marking code says nothing about the device, and the guest's receipt is still to come.
    const bool inOrder = result.success || result.op == Operations::ValidateMark;
    setState(inOrder ? ManagerStates::Ready : ManagerStates::StatusCheck);
    // Cleared before the result is announced, so a listener can start the next operation from its
    // handler.
    m_currentOperation = Operations::Idle;
    notifyOperationFinished(result);
}

void FPManager::notifyOperationFinished(const FiscalPrinter::OperationResult &result)
{
    // The result is captured by value, since the reference may no longer be valid when the lambda
    // runs.
    post(this, [this, result] { emit operationFinished(result); });
}

} // namespace veskfp
