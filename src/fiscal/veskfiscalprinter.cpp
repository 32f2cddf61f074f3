/*
 * Runs one operation at a time on a device and turns the device's own signals into
 * operationFinished(). startOperation() notes the operation and dispatch() calls the device's
 * method; the signals joined up in connectInternal() lead to notifyOperationFinished(), which
 * frees the printer and posts the result. m_currentOperation ties these steps together: only Idle
 * lets an operation start, and an answer counts only if it names the running one. m_lacksOperation
 * and m_receiptData belong to the running operation and are reset at each start.
 */
#include "veskfiscalprinter.h"

#include "post.h"

Q_LOGGING_CATEGORY(VeskFiscalPrinterLogCat, "vesk.fp.fiscalprinter")

namespace veskfp
{

using Operations = FiscalPrinter::Operations;
using Signal = void (VeskFiscalPrinter::*)();

/// What a device may leave out.
static const struct {
    Operations op;
    // Both signals must be without arguments. Those of fiscal receipts mostly carry data or a
    // status, so connectInternal() joins them up one by one.
    Signal success;
    Signal failure;
} optionalOperations[] = {
    {Operations::Fiscalize, &VeskFiscalPrinter::fiscalizeSuccess, &VeskFiscalPrinter::fiscalizeFailed},
    {Operations::FiscalizeReturn, &VeskFiscalPrinter::fiscalizeReturnSuccess,
     &VeskFiscalPrinter::fiscalizeReturnFailed},
    {Operations::PrintReceipt, &VeskFiscalPrinter::printReceiptSuccess, &VeskFiscalPrinter::printReceiptFailed},
    {Operations::PrintTemplateDocument, &VeskFiscalPrinter::printTemplateDocumentSuccess,
     &VeskFiscalPrinter::printTemplateDocumentFailed},
    {Operations::PrintTextLines, &VeskFiscalPrinter::printTextLinesSuccess, &VeskFiscalPrinter::printTextLinesFailed},
    {Operations::PrintXReport, &VeskFiscalPrinter::printXReportSuccess, &VeskFiscalPrinter::printXReportFailed},
    {Operations::PrintBarcode, &VeskFiscalPrinter::printBarcodeSuccess, &VeskFiscalPrinter::printBarcodeFailed},
    {Operations::ValidateMark, &VeskFiscalPrinter::validateMarkSuccess, &VeskFiscalPrinter::validateMarkFailed},
};

VeskFiscalPrinter::VeskFiscalPrinter(QObject *parent)
    : QObject(parent)
{
}

// A second call would double each connection, and every answer would then be followed by another
// that counts as nobody's.
void VeskFiscalPrinter::connectInternal()
{
    // Shifts are joined up apart from the table, because unsupported() answers from the table and
    // must not answer for them.
    connectResults(Operations::ShiftOpen, &VeskFiscalPrinter::shiftOpenSuccess, &VeskFiscalPrinter::shiftOpenFailed);
    connectResults(Operations::ShiftClose, &VeskFiscalPrinter::shiftCloseSuccess, &VeskFiscalPrinter::shiftCloseFailed);
    for (const auto &operation : optionalOperations)
        connectResults(operation.op, operation.success, operation.failure);

    connect(this, &VeskFiscalPrinter::printFiscalReceiptSuccess, this, [this](const QVariantMap &data) {
        notifyOperationFinished(Operations::PrintFiscalReceipt, true, {}, data);
    });
    connect(this, &VeskFiscalPrinter::printFiscalReceiptFailed, this,
            [this](PrintStatuses status) { notifyOperationFinished(Operations::PrintFiscalReceipt, false, status); });
    connect(this, &VeskFiscalPrinter::printFiscalReturnReceiptSuccess, this,
            [this] { notifyOperationFinished(Operations::PrintFiscalReturnReceipt, true); });
    connect(this, &VeskFiscalPrinter::printFiscalReturnReceiptFailed, this, [this](PrintStatuses status) {
        notifyOperationFinished(Operations::PrintFiscalReturnReceipt, false, status);
    });
}

void VeskFiscalPrinter::connectResults(Operations op, Signal success, Signal failure)
{
    connect(this, success, this, [this, op] { notifyOperationFinished(op, true); });
    connect(this, failure, this, [this, op] { notifyOperationFinished(op, false); });
}

void VeskFiscalPrinter::startOperation(Operations op, const OperationParams &params)
{
    if (!readyForOperation()) {
        // The refusal names the refused operation and leaves the running one alone. The last field
        // says whether the operation was started.
        postResult({false, op, {}, {}, false});
        return;
    }
    // Set before dispatch(), since a device may answer while its method is still running and that
    // answer must find its operation.
    m_currentOperation = op;
    m_lacksOperation = false;
    // Otherwise the data of an earlier sale would go out with this result.
    m_receiptData.clear();
    dispatch(params);
}

void VeskFiscalPrinter::dispatch(const OperationParams &params)
{
    switch (m_currentOperation) {
    case Operations::ShiftOpen:
        return shiftOpen(params);
    case Operations::ShiftClose:
        return shiftClose(params);
    case Operations::Fiscalize:
        return fiscalize(params);
    case Operations::FiscalizeReturn:
        return fiscalizeReturn(params);
    case Operations::PrintReceipt:
        return printReceipt(params);
    case Operations::PrintFiscalReceipt:
        return printFiscalReceipt(params);
    case Operations::PrintFiscalReturnReceipt:
        return printFiscalReturnReceipt(params);
    case Operations::PrintTemplateDocument:
        return printTemplateDocument(params);
    case Operations::PrintTextLines:
        return printTextLines(params);
    case Operations::PrintXReport:
        return printXReport();
    case Operations::PrintBarcode:
        return printBarcode(params);
    case Operations::ValidateMark:
        return validateMark(params);
    case Operations::ClearMarkingTable:
        clearMarkingTable();
        return notifyOperationFinished(Operations::ClearMarkingTable, true);
    case Operations::Idle:
        break;
    }
    // Reached for Idle and for a value without a case. Ending it as a failure gives the caller an
    // answer and leaves the printer free.
    qCCritical(VeskFiscalPrinterLogCat, "Unhandled operation");
    notifyOperationFinished(m_currentOperation, false);
}

void VeskFiscalPrinter::notifyOperationFinished(Operations op, bool success, PrintStatuses status,
                                                const QVariantMap &data)
{
    // A device may answer twice or late. Such an answer must not pass for that of the operation which runs by now, so
    // it is reported as nobody's.
    if (op != m_currentOperation)
        return postResult({success, Operations::Idle, status, data});
    // Freed before the result goes out, so that its receiver can start the next operation straight
    // away.
    m_currentOperation = Operations::Idle;
    // Data that came with the signal goes first; if there is none, what keepReceiptData() stored
    // is sent, after a failure too.
    postResult({success, op, status, data.isEmpty() ? m_receiptData : data, !m_lacksOperation});
}

void VeskFiscalPrinter::postResult(const OperationResult &result)
{
    // The result is captured by value, because callers pass temporaries that are gone when the
    // posted call runs.
    post(this, [this, result] { emit operationFinished(result); });
}

void VeskFiscalPrinter::unsupported(Operations op)
{
    qCWarning(VeskFiscalPrinterLogCat) << op << "is not supported in" << deviceTypeInfo().type;
    // Set before the failure is posted. That signal then passes through notifyOperationFinished()
    // like any other, and this flag makes the result say that the operation was not started.
    m_lacksOperation = true;
    for (const auto &operation : optionalOperations) {
        if (operation.op == op)
            post(this, operation.failure);
    }
}

} // namespace veskfp
