/*
 * Stands in for a real printer in tests: requests are answered from public fields that the test
 * sets beforehand, and no device is involved. Because the factory is defined here, a program
 * linked with this code gets a ScriptedFP wherever it asks for a VeskFiscalPrinter. Plain
 * operations go through answer(), while those with arguments in their signals emit them directly.
 * Signals are emitted inside the request, so a directly connected receiver hears the answer before
 * the request returns.
 */
#include "scriptedfp.h"

using namespace veskfp;

VeskFiscalPrinter *VeskFiscalPrinter::create(const QVariantMap &args, QObject *parent)
{
    return new ScriptedFP(args, parent);
}

ScriptedFP::ScriptedFP(const QVariantMap &args, QObject *parent)
    : VeskFiscalPrinter(parent)
    , m_args(args)
{
    connectInternal();
}

// The call is recorded even when `answers` is 0 and nothing is emitted. With 2 the same signal
// comes twice, which lets a test see how a receiver copes with a repeated answer.
void ScriptedFP::answer(const char *call, void (VeskFiscalPrinter::*success)(), void (VeskFiscalPrinter::*failure)())
{
    calls << call;
    for (int i = 0; i < answers; ++i)
        emit(this->*(succeeds ? success : failure))();
}

void ScriptedFP::init()
{
    if (m_args.value("init", true).toBool())
        emit initSuccess();
    else
        emit initFailed();
}

void ScriptedFP::requestDeviceInfo()
{
    emit deviceInfoResult({MarkingSupport::OSU});
}

void ScriptedFP::statusCheck()
{
    calls << "statusCheck";
    emit statusCheckFinished(status);
}

void ScriptedFP::shiftStateCheck()
{
    emit shiftStateCheckFinished(shift);
}

void ScriptedFP::selfMaintenance()
{
    calls << "selfMaintenance";
    if (maintenanceSucceeds)
        emit selfMaintenanceSuccess();
    else
        emit selfMaintenanceError();
}

void ScriptedFP::shiftOpen(const OperationParams &)
{
    // The state is set before the signal, so a receiver that asks for it at once sees the new one.
    // A failed opening leads to Error, whereas a failed closing leaves the state as it was.
    shift = succeeds ? ShiftState::Opened : ShiftState::Error;
    answer("shiftOpen", &ScriptedFP::shiftOpenSuccess, &ScriptedFP::shiftOpenFailed);
}

void ScriptedFP::shiftClose(const OperationParams &)
{
    if (succeeds)
        shift = ShiftState::Closed;
    answer("shiftClose", &ScriptedFP::shiftCloseSuccess, &ScriptedFP::shiftCloseFailed);
}

void ScriptedFP::fiscalize(const OperationParams &)
{
    answer("fiscalize", &ScriptedFP::fiscalizeSuccess, &ScriptedFP::fiscalizeFailed);
}

void ScriptedFP::fiscalizeReturn(const OperationParams &)
{
    answer("fiscalizeReturn", &ScriptedFP::fiscalizeReturnSuccess, &ScriptedFP::fiscalizeReturnFailed);
}

void ScriptedFP::printReceipt(const OperationParams &)
{
    answer("printReceipt", &ScriptedFP::printReceiptSuccess, &ScriptedFP::printReceiptFailed);
}

// Cannot use answer(), since its signals carry arguments. Two positions give {"positions": 2}; a
// failure claims that the document was opened and also registered.
void ScriptedFP::printFiscalReceipt(const OperationParams &params)
{
    calls << "printFiscalReceipt";
    for (int i = 0; i < answers; ++i) {
        if (succeeds)
            emit printFiscalReceiptSuccess({{"positions", params.positions.size()}});
        else
            emit printFiscalReceiptFailed(PrintStatus::FDOpened | PrintStatus::FDFiscalized);
    }
}

void ScriptedFP::printFiscalReturnReceipt(const OperationParams &)
{
    // Succeeds once, whatever `succeeds` and `answers` say.
    calls << "printFiscalReturnReceipt";
    emit printFiscalReturnReceiptSuccess();
}

void ScriptedFP::printTemplateDocument(const OperationParams &)
{
    answer("printTemplateDocument", &ScriptedFP::printTemplateDocumentSuccess,
           &ScriptedFP::printTemplateDocumentFailed);
}

void ScriptedFP::printTextLines(const OperationParams &)
{
    answer("printTextLines", &ScriptedFP::printTextLinesSuccess, &ScriptedFP::printTextLinesFailed);
}

void ScriptedFP::printXReport()
{
    unsupported(Operations::PrintXReport);
}

void ScriptedFP::printBarcode(const OperationParams &)
{
    answer("printBarcode", &ScriptedFP::printBarcodeSuccess, &ScriptedFP::printBarcodeFailed);
}

void ScriptedFP::validateMark(const OperationParams &)
{
    answer("validateMark", &ScriptedFP::validateMarkSuccess, &ScriptedFP::validateMarkFailed);
}

void ScriptedFP::clearMarkingTable()
{
    calls << "clearMarkingTable";
}
