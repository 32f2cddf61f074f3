/*
 * Drives a fiscal registrar through a vendor's adapter that is loaded at run time. The constructor
 * loads the adapter and reads the settings, init() connects, and the other device calls build on
 * both. The device's mode is not kept here: checks and shift changes call GetECRStatus() and then
 * read the getters. Connection and status results go out through post(), while shift and
 * self-maintenance signals are emitted before the method returns. Shift changes and repairs are
 * judged by the state read after the command.
 */
#include "classicfp.h"

#include "enumname.h"
#include "post.h"

#include <QLibrary>

#include <functional>

namespace veskfp
{

const QList<Argument> ClassicFP::argsList = {
    {"port", QMetaType::QString, "Device port (only the port part, ex: COM5 or ttyACM0)", true, {}},
    {"timeout", QMetaType::Int, "Device connection timeout", false, 5000},
    {"password", QMetaType::Int, "Device password", true, {}},
    {"summType", QMetaType::QString, "Choose which Summ to use while registering sales", true, {}},
    {"paperRollCheck", QMetaType::Bool, "Choose whether the terminal should use paper roll check", true, {}},
    {"paperSensorCheck", QMetaType::Bool, "Choose whether the terminal should use paper optic sensor check", true, {}},
};

/// The registers that a payment can go into.
#define SUM_SETTER(Type, name) {#name, &ClassicInterface::Set_##name},
// Pairs the name of each register with its setter, so the summType setting must be spelled exactly
// like a name in CLASSIC_SUMS.
static const std::pair<const char *, void (ClassicInterface::*)(long)> sumsetter[] = {CLASSIC_SUMS(SUM_SETTER)};
#undef SUM_SETTER

ClassicFP::ClassicFP(const Make &make, const QVariantMap &settings, QObject *parent)
    : VeskFiscalPrinter(parent)
    , m_make(make)
{
    connectInternal();
    // The order matters: readSettings() writes the password into the library object, which exists
    // only after loadLibrary() has succeeded.
    m_valid = loadLibrary() && readSettings(settings);
}

bool ClassicFP::loadLibrary()
{
    // Destroying a QLibrary does not unload what it has loaded, so the adapter's code stays in
    // memory for m_library after this function returns.
    QLibrary module(QLatin1String(m_make.module));
    const auto create = reinterpret_cast<decltype(&createClassicInterface)>(module.resolve("createClassicInterface"));
    if (!create) {
        qCCritical(logCategory, "%s: The driver library is not installed: %s", m_make.name,
                   qUtf8Printable(module.errorString()));
        return false;
    }
    m_library.reset(create());
    if (!m_library)
        qCCritical(logCategory, "%s: The driver library could not be started", m_make.name);
    return bool(m_library);
}

bool ClassicFP::readSettings(const QVariantMap &settings)
{
    if (!Argument::validateArgs(settings, argsList)) {
        qCCritical(logCategory, "%s::%s: Error creating processor", m_make.name, m_make.name);
        return false;
    }
    QStringList summTypes;
    // The loop has no early exit, because the names it gathers are logged in full when none of
    // them matches.
    for (const auto &[name, setter] : sumsetter) {
        summTypes.append(QLatin1String(name));
        if (summTypes.last() == settings[QStringLiteral("summType")].toString())
            m_setPaymentSum = setter;
    }
    if (!m_setPaymentSum) {
        qCCritical(logCategory) << "Wrong summType value, it should be one of:" << summTypes;
        return false;
    }
    m_port = settings[QStringLiteral("port")].toString();
    m_timeout = settings[QStringLiteral("timeout")].toString();
    const QVariantMap switches = Argument::values(settings, argsList);
    m_paperRollCheck = switches[QStringLiteral("paperRollCheck")].toBool();
    m_paperSensorCheck = switches[QStringLiteral("paperSensorCheck")].toBool();
    m_library->Set_Password(settings[QStringLiteral("password")].toInt());
    return true;
}

void ClassicFP::complain(const char *text)
{
    qCCritical(logCategory, "%s", m_library->Get_ResultCodeDescription().c_str());
    qCCritical(logCategory, "%s: %s", m_make.name, text);
}

void ClassicFP::init()
{
    // The second argument fills both places marked %2: a timeout of 5000 gives timeout=5000 and
    // byte_timeout=5000.
    const QString uri
        = QStringLiteral("serial://%1?timeout=%2&byte_timeout=%2&protocol=v0&baudrate=115200").arg(m_port, m_timeout);
    m_library->Set_ConnectionURI(uri.toStdString());
    m_library->Connect();
    // Success is judged by the connection state, not by what Connect() returns.
    if (m_library->Get_Connected()) {
        qCInfo(logCategory, "%s::%s: Initialize success", m_make.name, m_make.name);
        return post(this, &ClassicFP::initSuccess);
    }
    qCCritical(logCategory, "%s", m_library->Get_ResultCodeDescription().c_str());
    qCCritical(logCategory, "%s::%s: Initialize failed", m_make.name, m_make.name);
    post(this, &ClassicFP::initFailed);
}

void ClassicFP::requestDeviceInfo()
{
    post(this, &ClassicFP::deviceInfoResult, {MarkingSupport::OSU});
}

// GetECRStatus() comes first so that the two getters tell the present state. A failed query is
// only logged, and the caller still gets the modes that the library gives at that moment.
ClassicFP::State ClassicFP::readState()
{
    if (m_library->GetECRStatus() != 0)
        qCInfo(logCategory, "%s", m_library->Get_ResultCodeDescription().c_str());
    return {m_library->Get_ECRMode(), m_library->Get_ECRAdvancedMode()};
}

void ClassicFP::statusCheck()
{
    post(this, &ClassicFP::statusCheckFinished, readStatus());
}

/// Bits 4 and 9 must be set, 1, 7 and 11 mean nothing, and any other tells of a fault.
static bool flagsPass(unsigned flags)
{
    // Bits 4 and 9 make 16 + 512 = 528. So 528 passes and 530, with bit 1 added, passes too, while
    // 529, with bit 0 added, and 512, without bit 4, fail.
    return (flags & ~(1u << 1 | 1u << 7 | 1u << 11)) == (1u << 4 | 1u << 9);
}

DeviceStatuses ClassicFP::readStatus()
{
    // After a failed query no getter for flags or paper is read, so NotConnected is returned
    // alone.
    if (const int result = m_library->GetECRStatus()) {
        qCDebug(logCategory) << result;
        qCInfo(logCategory, "%s", m_library->Get_ResultCodeDescription().c_str());
        qCCritical(logCategory, "%s: Could not check status", m_make.name);
        return DeviceStatus::NotConnected;
    }
    const int flags = m_library->Get_ECRFlags();
    // With m_paperSensorCheck on, the sensor alone decides about paper. The roll counts only when
    // that is off and m_paperRollCheck is on; with both off OutOfPaper is never set.
    const bool roll = m_library->Get_ReceiptRibbonIsPresent();
    const bool sensor = m_library->Get_ReceiptRibbonOpticalSensor();
    const bool documentOpen = m_library->Get_ECRMode() == DocumentOpened;
    // Any submode but idle counts as busy, which is reported below as DocumentOpened, just like an
    // open document.
    const bool busy = m_library->Get_ECRAdvancedMode() != PrinterIdle;
    // A missing journal ribbon matters only while the journal is enabled.
    const bool journal = !m_library->Get_JournalEnabled() || m_library->Get_JournalRibbonIsPresent();
    const bool eklz = m_library->Get_IsEKLZOverflow();
    qCDebug(logCategory) << "ECRFlags:" << flags << "paperRoll:" << roll << "paperSensor:" << sensor
                         << "journal:" << journal << "fiscal:" << m_library->Get_FMResultCode() << "eklz:" << eklz
                         << "open document:" << documentOpen << "printer busy:" << busy;

    DeviceStatuses status;
    status.setFlag(DeviceStatus::UnfixableError, !flagsPass(flags) || !journal || eklz);
    status.setFlag(DeviceStatus::DocumentOpened, documentOpen || busy);
    // Whatever their names say, true from these two is taken for an empty roll.
    status.setFlag(DeviceStatus::OutOfPaper, m_paperSensorCheck ? sensor : m_paperRollCheck && roll);
    return status;
}

void ClassicFP::shiftStateCheck()
{
    static const QMap<int, ShiftState> states
        = {{ShiftOpened, ShiftState::Opened}, {ShiftExpired, ShiftState::Expired}, {ShiftClosed, ShiftState::Closed}};

    const State state = readState();
    qCDebug(logCategory, "Shift state: %i, submode: %i", state.mode, state.submode);
    // Modes outside the table become Error, an open document among them: mode 3 gives Expired,
    // mode 8 gives Error.
    const ShiftState shift = states.value(state.mode, ShiftState::Error);
    qCDebug(logCategory, "%s: Current shift state: %s", m_make.name, enumName(shift));
    post(this, &ClassicFP::shiftStateCheckFinished, shift);
}

void ClassicFP::selfMaintenance()
{
    if (reconnect() && repair())
        emit selfMaintenanceSuccess();
    else
        emit selfMaintenanceError();
}

bool ClassicFP::reconnect()
{
    if (m_library->Get_Connected())
        return true;
    qCWarning(logCategory, "Not connected, attempting to reconnect");
    // Connects with the URI that init() has set, so init() must have run before.
    m_library->Connect();
    if (!m_library->Get_Connected()) {
        qCCritical(logCategory, "Failed to reconnect, selfmaintenance failed");
        return false;
    }
    qCInfo(logCategory, "Connection restored successfully");
    return true;
}

// Tries to bring the device to an idle state between documents. The submode chooses the step: an
// idle printer gets its open document cancelled, an interrupted print is continued, and a running
// one is only waited for. The results of the commands are not looked at, because the state read at
// the end decides. One run takes one step: mode 8 with submode 3 continues the print, and if the
// document is still open afterwards, the run fails and a later one can cancel it.
bool ClassicFP::repair()
{
    qCInfo(logCategory, "Getting info for further selfmaintenance");
    const State before = logState("before");
    if (before.betweenDocuments() && before.submode == PrinterIdle) {
        qCInfo(logCategory, "Selfmaintenance not needed");
        return true;
    }
    // Modes 2, 3, 4 and 8 with submodes 0, 3 and 5 are handled; for the rest no command is sent.
    const bool knownMode = before.betweenDocuments() || before.mode == DocumentOpened;
    if (!knownMode || !QList<int>{PrinterIdle, PrintInterrupted, Printing}.contains(before.submode)) {
        qCWarning(logCategory, "Could not process selfmaintenance (state could not be handled)");
        return false;
    }

    qCInfo(logCategory, "Starting selfmaintenance");
    // An idle printer means mode 8 here, because idle between documents has already returned
    // above.
    if (before.submode == PrinterIdle) {
        qCInfo(logCategory, "Sending cancel receipt command");
        m_library->SysAdminCancelCheck();
    } else if (before.submode == PrintInterrupted) {
        qCInfo(logCategory, "Sending continue print command");
        m_library->ContinuePrint();
    }
    qCInfo(logCategory, "Sending wait for printing command");
    m_library->WaitForPrinting();

    const State after = logState("after");
    if (!after.betweenDocuments() || after.submode != PrinterIdle) {
        qCWarning(logCategory, "Selfmaintenance failed");
        return false;
    }
    qCInfo(logCategory, "Selfmaintenance finished successfully");
    return true;
}

ClassicFP::State ClassicFP::logState(const char *moment)
{
    const State state = readState();
    qCInfo(logCategory, "State %s selfmaintenance: Mode: %i (%s), submode: %i (%s)", moment, state.mode,
           m_library->Get_ECRModeDescription().c_str(), state.submode,
           m_library->Get_ECRAdvancedModeDescription().c_str());
    return state;
}

void ClassicFP::shiftOpen(const OperationParams &)
{
    // The chain stops at the first failure, so no command is sent in a wrong state. An expired
    // shift does not pass either: it has to be closed first.
    if (shiftIsOneOf({ShiftClosed}) && changeShift(&ClassicInterface::FNOpenSession, "open")
        && shiftHasBecome(ShiftOpened, "opened"))
        emit shiftOpenSuccess();
    else
        emit shiftOpenFailed();
}

void ClassicFP::shiftClose(const OperationParams &)
{
    // An expired shift is closed in the same way as an open one.
    if (shiftIsOneOf({ShiftOpened, ShiftExpired}) && changeShift(&ClassicInterface::FNCloseSession, "close")
        && shiftHasBecome(ShiftClosed, "closed"))
        emit shiftCloseSuccess();
    else
        emit shiftCloseFailed();
}

bool ClassicFP::shiftIsOneOf(const QList<int> &modes)
{
    const int mode = readState().mode;
    if (modes.contains(mode))
        return true;
    qCCritical(logCategory, "%s: Wrong shift state (state: %i)", m_make.name, mode);
    return false;
}

bool ClassicFP::changeShift(int (ClassicInterface::*command)(), const char *verb)
{
    // The last document is read before the command, since opening or closing a shift adds a fiscal
    // document of its own.
    m_unconfirmedReceipts.settle(lastDocument());
    // std::invoke dereferences the unique_ptr itself, so the member pointer can be called on it
    // directly.
    if (std::invoke(command, m_library) != 0) {
        qCCritical(logCategory, "%s: Could not %s shift: %s", m_make.name, verb,
                   m_library->Get_ResultCodeDescription().c_str());
        return false;
    }
    // The command has already succeeded, so a failed wait is only logged; shiftHasBecome() then
    // tells whether the shift has really changed.
    if (const int result = m_library->WaitForPrinting())
        qCCritical(logCategory, "WaitForPrinting failed (code: %i, %s)", result,
                   m_library->Get_ResultCodeDescription().c_str());
    return true;
}

bool ClassicFP::shiftHasBecome(Mode mode, const char *word)
{
    if (readState().mode == mode)
        return true;
    qCCritical(logCategory, "%s: Shift is not %s after command", m_make.name, word);
    return false;
}

void ClassicFP::validateMark(const OperationParams &)
{
    // Answers with the failure signal at once, so that a caller is not left waiting for a result.
    qCCritical(logCategory, "%s::validateMark: Marking is not supported", m_make.name);
    emit validateMarkFailed();
}

void ClassicFP::clearMarkingTable()
{
    qCCritical(logCategory, "%s::clearMarkingTable: Marking is not supported", m_make.name);
}

} // namespace veskfp
