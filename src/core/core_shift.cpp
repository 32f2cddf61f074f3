/*
 * Opens and closes the working shift and works out why the kiosk may be unable to sell. Closing
 * takes two stages, the payment terminal's reconciliation and then the fiscal shift, and the
 * second follows even when the first has failed. The fiscal backend's reports are cached in
 * m_deviceStatuses and m_shiftStates; maintenanceReason() reads both along with the model. A
 * change to any of these sources emits maintenanceReasonChanged, on which the machine tries to
 * move on from idle.
 */
#include "core.h"

#include "corelog.h"
#include "ordersdb.h"
#include "veskpayment.h"
#include "wholefile.h"

#include <QFile>

using veskfp::DeviceStatus;
using veskfp::ShiftState;

// Opening and closing share this key in m_toldTrouble, so a success of either clears what a
// failure of the other left there.
static const QString shiftTrouble = QStringLiteral("shift");

static veskfp::OperationParams withReport(bool printReport)
{
    veskfp::OperationParams params;
    params.printReport = printReport;
    return params;
}

void Core::connectShift()
{
    connect(&m_iiko, &IikoConnector::onRpcCafeSessionChanged, m_machine, &DieMaschine::onServerSessionChanged);
    connect(&m_iiko, &IikoConnector::onReopenShift, m_machine, &DieMaschine::reopenSession);
    connect(m_machine, &DieMaschine::sessionReopened, this, [this](bool success) {
        if (!success)
            reportIncident(QStringLiteral("Failed to reopen shift"));
        m_iiko.rpcShiftReopened(success);
    });

    // Or a kiosk that is restarted meanwhile would sell on in the shift that has to end.
    const QString note = configFile(QStringLiteral("shiftToBeClosed"));
    // The note has no content; only its existence counts. When it is found at startup, the machine
    // gets the same call as when the server reports its session as ended.
    if (QFile::exists(note))
        m_machine->onServerSessionChanged(false);
    connect(model(), &TheDataModel::sessionToBeClosedChanged, this, [note](bool isDue) {
        if (!isDue)
            QFile::remove(note);
        else if (!writeWholeFile(note, {}))
            qCWarning(CORE, "Could not write %s", qUtf8Printable(note));
    });

    connect(model(), &TheDataModel::openSession, this, &Core::openShift);
    connect(model(), &TheDataModel::openSession, m_ordersDb, &OrdersDB::removeOld);
    connect(model(), &TheDataModel::closeSession, this, &Core::closeShift);
    // The result counts only while a reconciliation is running. One that comes late or unasked
    // would otherwise start the closing of the fiscal shift a second time.
    connect(m_paymentTerminal, &VeskPayment::reconciliationSuccess, this, [this](const QStringList &slip) {
        if (endTerminalOperation(TerminalOperation::Reconciliation))
            onReconciliationFinished(slip);
    });
    connect(m_paymentTerminal, &VeskPayment::reconciliationError, this, [this](const QStringList &slip) {
        if (!endTerminalOperation(TerminalOperation::Reconciliation))
            return;
        onReconciliationFinished(slip);
        reportIncident(QStringLiteral("Reconciliation error"));
    });

    using veskfp::VeskFPBackend;
    connect(m_fiscalBackend, &VeskFPBackend::devicesStatusesChanged, this, &Core::fiscalDevicesStatusesChanged);
    connect(m_fiscalBackend, &VeskFPBackend::shiftStatesChanged, this, &Core::fiscalShiftStatesChanged);

    // These signals must have the same signature, since the braced list takes member pointers of
    // one type only.
    for (const auto changed :
         {&TheDataModel::lastCheckTermChanged, &TheDataModel::terminalCheckOverdueChanged,
          &TheDataModel::connectedChanged, &TheDataModel::sessionOpenChanged, &TheDataModel::sessionExpiredChanged})
        connect(model(), changed, this, &Core::maintenanceReasonChanged);
    connect(model(), &TheDataModel::disabledChanged, this, &Core::maintenanceReasonChanged);
    connect(this, &Core::maintenanceReasonChanged, m_machine, &DieMaschine::toNextFromIdle);
}

// The order of the checks is the order of priority, and the first match wins. With the back office
// unreachable and a printer out of paper, the answer is POSConnectionError. Unknown means that
// none of the checks applied.
MaintenanceReason::Type Core::maintenanceReason() const
{
    if (model()->disabledReasons().testFlag(FiscalPrinterConnectionError))
        return MaintenanceReason::FPConnectionError;
    if (model()->disabledReasons().testFlag(FiscalPrinterError))
        return MaintenanceReason::FPGeneralError;
    if (!model()->connected())
        return MaintenanceReason::POSConnectionError;
    if (!model()->terminalReady())
        return MaintenanceReason::TerminalError;

    // The first device with a status other than zero decides, and the rest are not looked at. If
    // it is out of paper while a later one is disconnected, the result is FPOutOfPaper. Within one
    // device, a lost connection outranks missing paper, and both outrank other flags.
    for (const veskfp::DeviceStatuses status : m_deviceStatuses) {
        if (status & (DeviceStatus::NotConnected | DeviceStatus::NotConnectedAuto))
            return MaintenanceReason::FPConnectionError;
        if (status & DeviceStatus::OutOfPaper)
            return MaintenanceReason::FPOutOfPaper;
        if (status)
            return MaintenanceReason::FPGeneralError;
    }

    // Checked before the closed shifts: with one device expired and another closed, the reason is
    // FPShiftExpired.
    if (model()->sessionExpired())
        return MaintenanceReason::FPShiftExpired;
    return m_shiftStates.values().contains(ShiftState::Closed) ? MaintenanceReason::FPShiftClosed
                                                               : MaintenanceReason::Unknown;
}

void Core::openShift()
{
    m_fiscalSession->run(Purpose::OpenShift, {}, Operations::ShiftOpen, withReport(m_settings.printXReports()),
                         [this](const auto &result) {
                             if (result.success) {
                                 m_toldTrouble.remove(shiftTrouble);
                                 model()->setSessionOpened();
                                 m_fiscalSession->end();
                             } else {
                                 // fiscalShiftStatesChanged() reads this flag to tell an opening
                                 // under way from a shift that was simply found open.
                                 model()->update_sessionOpening(false);
                                 onShiftFailed(QStringLiteral("Failed to open shift"));
                             }
                         });
}

// Entered from the model's closeSession signal and again from finishReconciliation(), which passes
// the second stage itself. An undefined stage is logged and starts nothing.
void Core::closeShift(const TheDataModel::SessionClosingStages &stage)
{
    switch (stage) {
    case TheDataModel::SessionClosingStages::PaymentTerminal:
        return startReconciliation();
    case TheDataModel::SessionClosingStages::FiscalPrinter:
        return closeFiscalShift();
    case TheDataModel::SessionClosingStages::Undefined:
        qCCritical(CORE, "Undefined close shift stage");
    }
}

void Core::startReconciliation()
{
    qCDebug(CORE, "Core::closeShift: payment terminal");
    // Set before the call, because the terminal's signals are ignored unless this operation is
    // marked as running, and one could arrive before makeReconciliation() returns.
    m_terminalOperation = TerminalOperation::Reconciliation;
    // A refusal is handled here only if no error signal has ended the operation already. Otherwise
    // the incident would be reported twice and the fiscal shift closed twice.
    if (!m_paymentTerminal->makeReconciliation() && endTerminalOperation(TerminalOperation::Reconciliation)) {
        qCCritical(CORE, "Reconciliation error");
        reportIncident(QStringLiteral("Reconciliation error"));
        finishReconciliation();
    }
}

// Both branches end in finishReconciliation(): directly when there is nothing to print, or through
// nonFiscalPrintHandler() once the slip is done.
void Core::onReconciliationFinished(const QStringList &receiptData)
{
    if (!m_settings.printReconciliationSlips() || receiptData.isEmpty())
        return finishReconciliation();

    qCDebug(CORE, "Sending reconciliation slip to print");
    sendNonFiscalPrint(NonFiscalPrintJobs::ReconciliationSlip, receiptData);
}

/// Whatever became of it: the law wants the fiscal shift closed.
void Core::finishReconciliation()
{
    model()->reconciliationFinished();
    closeShift(TheDataModel::SessionClosingStages::FiscalPrinter);
}

void Core::closeFiscalShift()
{
    qCDebug(CORE, "Core::closeShift: fiscal printer");
    m_fiscalSession->run(Purpose::CloseShift, {}, Operations::ShiftClose, withReport(m_settings.printZReports()),
                         [this](const auto &result) {
                             if (result.success) {
                                 m_toldTrouble.remove(shiftTrouble);
                                 // Comes before end(), so that an opening asked for by this call
                                 // still finds the fiscal session in place.
                                 model()->fiscalFinished(); // may ask for the next shift, in the same session
                                 m_fiscalSession->end();
                             } else {
                                 // From here on, fiscalShiftStatesChanged() takes a closed shift
                                 // for an unplanned one, unless sessionToBeClosed() still holds.
                                 model()->update_sessionClosing(false);
                                 onShiftFailed(QStringLiteral("Failed to close shift"));
                             }
                         });
}

void Core::onShiftFailed(const QString &message)
{
    m_machine->sessionReopenErrorNotifyer();
    reportTrouble(shiftTrouble, message);
}

void Core::fiscalDevicesStatusesChanged(const veskfp::DeviceStatusesCache &statuses)
{
    bool allOk = true;
    for (auto device = statuses.begin(); device != statuses.end(); ++device) {
        if (!device.value())
            continue;
        allOk = false;
        // Compared with the previous report, so a lasting fault is logged once and not with every
        // update. The cache must therefore be replaced after the loop.
        if (device.value() != m_deviceStatuses.value(device.key()))
            qCCritical(CORE, "%s is not OK", qUtf8Printable(device.key()));
    }
    // Must be in place before the signal below, whose receivers may call maintenanceReason() at
    // once.
    m_deviceStatuses = statuses;
    model()->update_fiscalDevicesOK(allOk);
    emit maintenanceReasonChanged();
}

void Core::fiscalShiftStatesChanged(const veskfp::ShiftStateCache &shifts)
{
    for (auto device = shifts.begin(); device != shifts.end(); ++device) {
        // Logs only the step into the expired state. A device that was expired in the last report
        // stays silent.
        if (device.value() == ShiftState::Expired && m_shiftStates.value(device.key()) != ShiftState::Expired)
            qCCritical(CORE) << "Got expired shift at" << device.key();
    }
    m_shiftStates = shifts;
    const QList<ShiftState> states = shifts.values();
    model()->update_sessionExpired(states.contains(ShiftState::Expired));

    // The schedule may give the next sale to any device, so the kiosk is open only when they all are.
    const bool allOpen
        = !states.isEmpty() && states.count(ShiftState::Opened) + states.count(ShiftState::Expired) == states.size();
    // An expired shift counts as open, because it has not been closed. Two opened and one expired
    // give 2 + 1 == 3 and open the session; two opened and one closed give 2 of 3 and do not. An
    // empty report opens nothing.
    if (allOpen && !model()->sessionOpen()) {
        if (!model()->sessionOpening())
            qCInfo(CORE) << "Got not closed shift at" << shifts.firstKey();
        model()->update_sessionOpen(true);
    }
    // Somebody has closed a shift at the registrar itself. The next guest would pay and get no receipt.
    const bool isClosingDue = model()->sessionToBeClosed() || model()->sessionClosing();
    // One closed device is enough to take the session out of the open state. During a planned
    // closing it is expected, and the closing itself settles the session.
    if (states.contains(ShiftState::Closed) && !isClosingDue)
        model()->update_sessionOpen(false);
    emit maintenanceReasonChanged();
}
