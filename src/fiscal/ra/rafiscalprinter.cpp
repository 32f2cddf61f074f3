/*
 * Translates the outcome of a receipt or return into the print signals: a receipt passes on its
 * result, a return only its success, and either failure the printer status.
 */
#include "rafiscalprinter.h"

namespace veskfp
{

RAFiscalPrinter::RAFiscalPrinter(const QVariantMap &args, QObject *parent)
    : RADevice(args, parent)
{
    connectInternal();
}

void RAFiscalPrinter::reportReceipt(const Outcome &outcome)
{
    if (outcome.success)
        emit printFiscalReceiptSuccess(outcome.result);
    else
        emit printFiscalReceiptFailed(outcome.status);
}

void RAFiscalPrinter::reportReturn(const Outcome &outcome)
{
    if (outcome.success)
        emit printFiscalReturnReceiptSuccess();
    else
        emit printFiscalReturnReceiptFailed(outcome.status);
}

} // namespace veskfp
