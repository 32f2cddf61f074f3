/*
 * Drives the registrar through its driver library: connection settings, cashier login, queries,
 * reports and the end of an operation. Parameters are set first and the command that uses them is
 * run next; results are read back from the library after it. `run` logs a failure with the
 * driver's error, while calls straight to `m_library.run` report it by their result alone.
 * `finalize` ends the operation in `m_currentOperation` and picks the callback that matches it and
 * its success.
 */
#include "atol.h"

#include "singleshot.h"

#include <utility>

using namespace std::chrono_literals;

// Debug messages of this category are off by default, so the success line of `login` shows only
// when the logging rules allow it.
Q_LOGGING_CATEGORY(VeskAtolLogCat, "vesk.fp.fiscalprinter.atol", QtInfoMsg)
Q_LOGGING_CATEGORY(VeskAtolFPLogCat, "vesk.fp.fiscalprinter.atol")

namespace veskfp
{

Atol::Atol(const QVariantMap &settings, const QList<Argument> &argsList, QObject *device)
    : m_documentTimer(device)
    , m_markPollTimer(device)
{
    setUpSingleShot(m_documentTimer, "documentTimer", 5s);
    setUpSingleShot(m_markPollTimer, "markPollTimer", 200ms);
    // With `device` as the context, its destruction ends these connections, and the handlers run
    // in its thread.
    QObject::connect(&m_documentTimer, &QTimer::timeout, device, [this] { getFNDocumentHandler(); });
    QObject::connect(&m_markPollTimer, &QTimer::timeout, device, [this] { getMCValidationStatusHandler(); });

    // `m_valid` gets its value only in the last branch, after the library, its handle and the
    // settings have passed; `login` refuses to work without it.
    if (!m_library.loadError().isEmpty()) {
        qCCritical(VeskAtolLogCat, "Atol: The driver library is not installed: %s",
                   qUtf8Printable(m_library.loadError()));
    } else if (!m_library.hasHandle()) {
        qCInfo(VeskAtolLogCat, "Atol: Lib initialization error");
    } else if (!Argument::validateArgs(settings, argsList)) {
        qCCritical(VeskAtolFPLogCat, "AtolFP::AtolFP: Error creating processor");
    } else {
        m_settings.read(settings, argsList);
        m_valid = configureConnection();
    }
}

bool Atol::configureConnection()
{
    m_library.setSingleSetting("Model", QStringLiteral("500"));
    // An IP address takes precedence: the USB path is then ignored, and a missing port is an error
    // rather than a reason to try USB.
    if (!m_settings.kktIP.isEmpty()) {
        qCInfo(VeskAtolFPLogCat, "AtolFP: Configuring IP connection");
        if (m_settings.kktPort.isEmpty()) {
            qCCritical(VeskAtolFPLogCat, "Port is not configured!");
            return false;
        }
        m_library.setSingleSetting("Port", QStringLiteral("2"));
        m_library.setSingleSetting("IPAddress", m_settings.kktIP);
        m_library.setSingleSetting("IPPort", m_settings.kktPort);
    } else {
        const bool automatic = m_settings.kktUSB.isEmpty();
        qCInfo(VeskAtolFPLogCat, "Configuring USB connection");
        qCInfo(VeskAtolFPLogCat, "Setting USB port: %s", automatic ? "auto" : qUtf8Printable(m_settings.kktUSB));
        m_library.setSingleSetting("Port", QStringLiteral("1"));
        if (!automatic)
            m_library.setSingleSetting("UsbDevicePath", m_settings.kktUSB);
    }
    // The settings above take effect together here, so the early return for a missing port applies
    // none of them.
    return run(FptrLibrary::ApplySingleSettings, "AtolFP: Failed to set settings");
}

bool Atol::login() const
{
    if (!m_valid || !m_library.isOpened())
        return false;
    m_library.setStr(fptr::CashierNameTag, m_settings.cashierName);
    m_library.setStr(fptr::CashierInnTag, m_settings.cashierINN);
    if (!run(FptrLibrary::OperatorLogin, "Atol: Login failed"))
        return false;
    qCDebug(VeskAtolLogCat, "Atol: Login success");
    return true;
}

// The driver's error belongs to its last command, so it has to be read before another one runs.
// Both places are filled in one pass, so a `%1` in the description stays as it is.
QString Atol::lastError() const
{
    if (!m_valid)
        return QStringLiteral("Atol is not valid");
    if (!m_library.isOpened())
        return QStringLiteral("Atol is not connected");
    return QStringLiteral("Error code %1 - %2")
        .arg(QString::number(m_library.errorCode()), m_library.errorDescription());
}

bool Atol::fail(const char *text) const
{
    qCCritical(VeskAtolLogCat, "%s (%s)", text, qUtf8Printable(lastError()));
    return false;
}

bool Atol::run(FptrLibrary::Command command, const char *complaint) const
{
    return m_library.run(command) || fail(complaint);
}

// The answer stays in the library for the caller to read, as `lastDocument` does.
bool Atol::queryDevice(fptr::DeviceQueries query) const
{
    m_library.setInt(fptr::DeviceQuery, query);
    return m_library.run(FptrLibrary::QueryData);
}

bool Atol::queryStorage(fptr::StorageQueries query) const
{
    m_library.setInt(fptr::StorageQuery, query);
    return m_library.run(FptrLibrary::FnQueryData);
}

/// 0 when the device does not tell it.
unsigned Atol::lastDocument() const
{
    return queryStorage(fptr::LastDocumentQuery) ? m_library.readInt(fptr::DocumentNumber) : 0;
}

bool Atol::report(fptr::ReportKinds kind) const
{
    m_library.setInt(fptr::ReportKind, kind);
    return m_library.run(FptrLibrary::Report);
}

// False has three causes: the check itself failed, the document is open, or it is closed but not
// printed. In the last case the document is closed in spite of the result, so false alone is no
// proof that it has to be issued again.
bool Atol::checkDocumentClosed()
{
    if (!run(FptrLibrary::CheckDocumentClosed, "Atol: Could not check document closed state"))
        return false;
    if (!m_library.readBool(fptr::DocumentClosed)) {
        qCCritical(VeskAtolLogCat, "Atol: Document is not closed");
        return false;
    }
    if (!m_library.readBool(fptr::DocumentPrinted)) {
        qCCritical(VeskAtolLogCat, "Atol: Document is not printed");
        return false;
    }
    qCInfo(VeskAtolLogCat, "Atol: Document closed");
    return true;
}

bool Atol::cancelReceipt()
{
    return run(FptrLibrary::CancelReceipt, "Atol: Could not cancel doc");
}

bool Atol::printCliche()
{
    return m_library.run(FptrLibrary::PrintCliche);
}

void Atol::finalize(bool success)
{
    // The next operation may start inside the callback.
    const AtolOperation operation = std::exchange(m_currentOperation, AtolOperation::None);
    const QVariantMap data = std::exchange(m_resultData, {});
    const PrintStatuses status = std::exchange(m_printStatus, {});
    const auto logged = [success](const char *name) {
        if (success)
            qCInfo(VeskAtolLogCat, "Atol: %s success", name);
        else
            qCCritical(VeskAtolLogCat, "Atol: %s failed", name);
        return success;
    };
    switch (operation) {
    case AtolOperation::None:
        // A second call for the same operation ends here, as the first has reset it, unless the
        // callback has started another.
        return;
    case AtolOperation::SelfMaintenance:
        return logged("SelfMaintenance") ? selfMaintenanceSuccess() : selfMaintenanceError();
    case AtolOperation::ShiftOpen:
        return logged("Shift open") ? shiftOpenSuccess() : shiftOpenFailed();
    case AtolOperation::ShiftClose:
        return logged("Shift close") ? shiftCloseSuccess(data) : shiftCloseFailed();
    case AtolOperation::Fiscalize:
        return logged("Fiscalize") ? fiscalizeSuccess(data) : fiscalizeFailed(status);
    case AtolOperation::FiscalizeReturn:
        return logged("Fiscalize return") ? fiscalizeReturnSuccess(data) : fiscalizeReturnFailed(status);
    case AtolOperation::PrintFiscalReceipt:
        // The gathered data is not handed on here, unlike for `Fiscalize`; the callback gets an
        // empty map.
        return logged("Fiscal print") ? printFiscalReceiptSuccess({}) : printFiscalReceiptFailed(status);
    case AtolOperation::PrintFiscalReturnReceipt:
        return logged("Fiscal return print") ? printFiscalReturnReceiptSuccess()
                                             : printFiscalReturnReceiptFailed(status);
    case AtolOperation::PrintReceipt:
        return logged("Nonfiscal print") ? printReceiptSuccess() : printReceiptFailed();
    }
}

} // namespace veskfp
