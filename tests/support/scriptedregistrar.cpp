/*
 * Plays the fiscal printer in tests, without a device. The factory function at the top takes the
 * place of the program's own, so the program gets this printer by its settings alone. An operation
 * goes through perform(), which packs its outcome into `m_held` and either runs it at once or
 * leaves it for release(). The outcome is settled from the test's public fields, written to
 * `documents`, and only then signalled.
 */
#include "scriptedregistrar.h"

#include "receiptsums.h"

using namespace veskfp;

// These names follow the linker's `--wrap` option: calls to the mangled create() arrive at
// `__wrap_`, and `__real_` leads to the wrapped function. They must match its signature exactly,
// or the wrapping no longer takes hold.
VeskFiscalPrinter *
realRegistrar(const QVariantMap &,
              QObject *) asm("__real__ZN6veskfp17VeskFiscalPrinter6createERK4QMapI7QString8QVariantEP7QObject");
VeskFiscalPrinter *
anyRegistrar(const QVariantMap &,
             QObject *) asm("__wrap__ZN6veskfp17VeskFiscalPrinter6createERK4QMapI7QString8QVariantEP7QObject");

VeskFiscalPrinter *anyRegistrar(const QVariantMap &args, QObject *parent)
{
    return args["type"] == "Scripted" ? new ScriptedRegistrar(parent) : realRegistrar(args, parent);
}

ScriptedRegistrar::ScriptedRegistrar(QObject *parent)
    : VeskFiscalPrinter(parent)
{
    connectInternal();
}

QList<OperationParams> ScriptedRegistrar::registered(Operations operation) const
{
    QList<OperationParams> found;
    for (const Document &document : documents) {
        // Goes by `isRegistered`, so a receipt that failed after it was fiscalized counts too.
        if (document.operation == operation && document.isRegistered)
            found.append(document.params);
    }
    return found;
}

void ScriptedRegistrar::release()
{
    // Cleared first, so that an operation started by a slot of this outcome is not held again. For
    // the same reason `m_held` is emptied before the call, not after it.
    holds = false;
    if (m_held)
        std::exchange(m_held, {})();
}

FiscalPrinter::DeviceTypeInfo ScriptedRegistrar::deviceTypeInfo() const
{
    return {DeviceType::Atol, true, !lacks.contains(Operations::Fiscalize),
            !lacks.contains(Operations::PrintTemplateDocument)};
}

bool ScriptedRegistrar::canRegister(Params receipt) const
{
    // With both flags off even an empty receipt will do. `needsSum` wants a total above zero.
    return !(needsPayment && receipt.payments.isEmpty())
        && !(needsSum && positionsTotal(receipt.positions).hundredths() <= 0);
}

bool ScriptedRegistrar::refuses(Operations operation, Params params) const
{
    const QList<Operations> receipts{Operations::Fiscalize, Operations::PrintFiscalReceipt,
                                     Operations::PrintFiscalReturnReceipt};
    // Only the three receipts depend on the shift and on their content; other operations fail here
    // only by `refusals`.
    return refusals.contains(operation)
        || (receipts.contains(operation) && (shift != ShiftState::Opened || !canRegister(params)));
}

void ScriptedRegistrar::perform(Operations operation, Params params, const std::function<void()> &succeed,
                                const std::function<void(PrintStatuses)> &fail)
{
    // Leaves no trace in `documents`.
    if (lacks.contains(operation))
        return unsupported(operation);
    // Copies the parameters, as the caller's may be gone by the time of release(). What the
    // outcome depends on is read when this runs, so a test can still change it while the operation
    // is held.
    m_held = [this, operation, params, succeed, fail] {
        const bool jams = failures.contains(operation);
        const bool fails = jams || refuses(operation, params);
        // take() uses the entry up, so the next such operation is not hit; hence `jams` is read
        // before.
        const PrintStatuses progress = failures.take(operation);
        // A failure entry of FDFiscalized for a receipt gives `isPrinted` false and `isRegistered`
        // true.
        documents.append({operation, params, !fails, !fails || progress.testFlag(PrintStatus::FDFiscalized)});
        if (!fails)
            return succeed();
        // Set before the signal, so that a slot which checks the status sees the trouble. A mere
        // refusal leaves the status alone.
        if (jams)
            status = statusAfterFailure;
        fail(progress);
    };
    if (!holds)
        release();
}

void ScriptedRegistrar::perform(Operations operation, Params params, Signal success, Signal failure)
{
    perform(
        operation, params, [this, success] { emit(this->*success)(); },
        [this, failure](PrintStatuses) { emit(this->*failure)(); });
}

void ScriptedRegistrar::selfMaintenance()
{
    if (!mendsItself) {
        emit selfMaintenanceError();
        return;
    }
    status = {};
    emit selfMaintenanceSuccess();
}

void ScriptedRegistrar::shiftOpen(Params params)
{
    perform(
        Operations::ShiftOpen, params,
        [this] {
            // Before the signal, so that a slot may print a receipt right away.
            shift = ShiftState::Opened;
            emit shiftOpenSuccess();
        },
        [this](PrintStatuses) { emit shiftOpenFailed(); });
}

void ScriptedRegistrar::shiftClose(Params params)
{
    perform(
        Operations::ShiftClose, params,
        [this] {
            shift = ShiftState::Closed;
            emit shiftCloseSuccess();
        },
        [this](PrintStatuses) { emit shiftCloseFailed(); });
}

void ScriptedRegistrar::fiscalize(Params params)
{
    perform(Operations::Fiscalize, params, &ScriptedRegistrar::fiscalizeSuccess, &ScriptedRegistrar::fiscalizeFailed);
}

void ScriptedRegistrar::printFiscalReceipt(Params params)
{
    perform(
        Operations::PrintFiscalReceipt, params,
        [this] {
            // The document is already in the list: after one shift opening the first receipt gets
            // 2. Failed ones count as well.
            emit printFiscalReceiptSuccess({{"document", documents.size()}});
        },
        [this](PrintStatuses progress) { emit printFiscalReceiptFailed(progress); });
}

void ScriptedRegistrar::printFiscalReturnReceipt(Params params)
{
    perform(
        Operations::PrintFiscalReturnReceipt, params, [this] { emit printFiscalReturnReceiptSuccess(); },
        [this](PrintStatuses progress) { emit printFiscalReturnReceiptFailed(progress); });
}

void ScriptedRegistrar::printTemplateDocument(Params params)
{
    perform(Operations::PrintTemplateDocument, params, &ScriptedRegistrar::printTemplateDocumentSuccess,
            &ScriptedRegistrar::printTemplateDocumentFailed);
}

void ScriptedRegistrar::printTextLines(Params params)
{
    perform(Operations::PrintTextLines, params, &ScriptedRegistrar::printTextLinesSuccess,
            &ScriptedRegistrar::printTextLinesFailed);
}

void ScriptedRegistrar::printBarcode(Params params)
{
    perform(Operations::PrintBarcode, params, &ScriptedRegistrar::printBarcodeSuccess,
            &ScriptedRegistrar::printBarcodeFailed);
}

void ScriptedRegistrar::validateMark(Params params)
{
    perform(Operations::ValidateMark, params, &ScriptedRegistrar::validateMarkSuccess,
            &ScriptedRegistrar::validateMarkFailed);
}
