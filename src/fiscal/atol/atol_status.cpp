/*
 * Tells the state of the device and of its shift, and gets the device working again after an
 * interrupted document. Status and shift state are each read from the answer to one query and
 * handed on through a finished call of their own, without changing m_currentOperation.
 * m_missingReportsFailed ties the parts together: printMissingReports sets it, readStatus shows it
 * as an open document, and repair tries the reports again while it is set.
 */
#include "atol.h"

#include "enumname.h"

namespace veskfp
{

/// The flags of the status query that tell of a fault.
static const struct {
    int parameter;
    const char *text;
    // Holds for the entries that name no status; only the lost connection to the printer brings
    // its own.
    DeviceStatus status = DeviceStatus::UnfixableError;
} faults[] = {
    {65595, "Cover is open"},
    {65605, "No connection to printer", DeviceStatus::NotConnectedAuto},
    {65606, "Printer is broken"},
    {65607, "Cutter error "},
    {65608, "Printer overheat"},
    {65708, "Is blocked"},
    {65660, "Not enough battery"},
    {65671, "No serial number"},
    {65672, "Real time clock fault"},
    {65673, "Settings fault"},
    {65674, "Counters fault"},
    {65675, "Memory fault"},
    {65676, "Service counters fault"},
    {65677, "Reuisites fault"},
    {65678, "Fiscal accumulator fault"},
    {65679, "Invalid fiscal"},
    {65680, "Hardware fault"},
    {65681, "Memory manager fault"},
    {65682, "Scripts fault"},
    {65684, "Rebooting required"},
};

void Atol::statusCheck()
{
    statusCheckFinished(readStatus());
}

DeviceStatuses Atol::readStatus()
{
    // The library finds a device again by itself, so a lost one is only waited for.
    if (!login()) {
        qCCritical(VeskAtolLogCat, "Atol: Could not get status (login error, %s)", qUtf8Printable(lastError()));
        return DeviceStatus::NotConnectedAuto;
    }
    if (!queryDevice(fptr::StatusQuery)) {
        fail("Atol: Could not get status");
        return DeviceStatus::NotConnectedAuto;
    }

    // The flags add up: an open cover and no paper give UnfixableError and OutOfPaper together. A
    // status without flags means that none of the checks below found a fault.
    DeviceStatuses status;
    const auto note = [&status](bool condition, const char *text, DeviceStatus flag) {
        if (condition) {
            qCCritical(VeskAtolLogCat, "Atol: %s", text);
            status |= flag;
        }
    };
    note(!m_library.readBool(fptr::PaperPresent), "No paper", DeviceStatus::OutOfPaper);
    for (const auto &fault : faults)
        note(m_library.readBool(fault.parameter), fault.text, fault.status);
    if (m_library.readBool(fptr::PaperNearEnd))
        qCWarning(VeskAtolLogCat, "Atol: Almost no paper in FP");
    // The number serves as the condition, so a kind other than 0 counts as an open document.
    note(m_library.readInt(fptr::OpenDocumentKind), "Document is not closed", DeviceStatus::DocumentOpened);
    note(m_library.readInt(fptr::ReceiptKind), "Receipt is not closed", DeviceStatus::DocumentOpened);
    note(m_missingReportsFailed, "Last attempt to print missing reports failed", DeviceStatus::DocumentOpened);
    return status;
}

void Atol::shiftStateCheck()
{
    shiftStateCheckFinished(readShiftState());
}

ShiftState Atol::readShiftState()
{
    // The device's ShiftStatus is the index, 0 for closed, 1 for opened and 2 for expired, so the
    // order matters. A number outside the list becomes Error.
    static const QList<ShiftState> states = {ShiftState::Closed, ShiftState::Opened, ShiftState::Expired};

    if (!login()) {
        qCCritical(VeskAtolLogCat, "Atol: Could not get shift state (login error, %s)", qUtf8Printable(lastError()));
        return ShiftState::Error;
    }
    if (!queryDevice(fptr::ShiftQuery)) {
        fail("Atol: Could not get shift state");
        return ShiftState::Error;
    }
    const ShiftState state = states.value(m_library.readInt(fptr::ShiftStatus), ShiftState::Error);
    qCDebug(VeskAtolLogCat, "Atol: Current shift state: %s", enumName(state));
    return state;
}

void Atol::selfMaintenance()
{
    qCInfo(VeskAtolLogCat, "Atol: Self maintenance");
    m_currentOperation = AtolOperation::SelfMaintenance;
    finalize(repair());
}

// Paper comes first, since an unfinished document cannot be printed without it. The results of
// cancelling and of ContinuePrint are not looked at; checkDocumentClosed decides afterwards
// whether they have helped.
bool Atol::repair()
{
    if (!login()) {
        qCCritical(VeskAtolLogCat, "Login error: %s", qUtf8Printable(lastError()));
        return false;
    }
    if (!paperPresent()) {
        qCCritical(VeskAtolLogCat, "Out of paper, aborting");
        return false;
    }
    qCInfo(VeskAtolLogCat, "Getting document status");
    if (!m_library.run(FptrLibrary::CheckDocumentClosed)) {
        qCCritical(VeskAtolLogCat, "Failed to check document closed status: %s", qUtf8Printable(lastError()));
        return false;
    }
    // Both are read now: the next command takes them away.
    const bool closed = m_library.readBool(fptr::DocumentClosed);
    const bool printed = m_library.readBool(fptr::DocumentPrinted);
    if (!closed) {
        qCInfo(VeskAtolLogCat, "Got open document, trying to cancel");
        cancelReceipt();
    }
    if (!printed) {
        qCInfo(VeskAtolLogCat, "Document is not printed, sending continue print");
        run(FptrLibrary::ContinuePrint, "Atol: Failed to continue print");
        printCliche();
    }
    if (!checkDocumentClosed())
        return false;
    // The reports are tried again only after an earlier failure, whatever the printMissingReports
    // setting says.
    if (!m_missingReportsFailed)
        return true;
    qCInfo(VeskAtolLogCat, "Trying to print misssing reports");
    return printMissingReports();
}

// A failed query counts as no paper, which makes repair stop before it cancels or prints.
bool Atol::paperPresent()
{
    if (queryDevice(fptr::StatusQuery))
        return m_library.readBool(fptr::PaperPresent);
    qCCritical(VeskAtolLogCat, "Failed to get device status: %s", qUtf8Printable(lastError()));
    return false;
}

// The flag is raised only when the report itself fails and cleared only at the very end. If
// checkDocumentClosed fails in between, it keeps its earlier value.
bool Atol::printMissingReports()
{
    if (!report(fptr::MissingReports)) {
        m_missingReportsFailed = true;
        return fail("Atol: Could not print missing reports");
    }
    if (!checkDocumentClosed())
        return false;
    printCliche();
    m_missingReportsFailed = false;
    return true;
}

} // namespace veskfp
