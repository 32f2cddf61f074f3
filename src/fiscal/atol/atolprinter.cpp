/*
 * Prints sale and return receipts through the same Atol::printReceipt(). Each request first notes
 * its kind in m_printsReturn, and the result hooks read that back to choose which signal to emit.
 */
#include "atolprinter.h"

namespace veskfp
{

const QList<Argument> AtolPrinter::argsList = AtolSettings::arguments(
    {"noVAT", "kktIP", "kktPort", "kktUSB", "defaultQrScale", "deviceLineLengthPx", "cashierName", "cashierINN"});

AtolPrinter::AtolPrinter(const QVariantMap &settings, QObject *parent)
    : VeskPrinter(parent)
    , Atol(settings, argsList, this)
{
}

void AtolPrinter::printReceipt(const OperationParams &params)
{
    // Set before the call, so that a result reported during it already finds the right value.
    m_printsReturn = false;
    Atol::printReceipt(params);
}

void AtolPrinter::printReturnReceipt(const OperationParams &params)
{
    m_printsReturn = true;
    Atol::printReceipt(params);
}

void AtolPrinter::printReceiptSuccess()
{
    if (m_printsReturn)
        emit printReturnReceiptSuccess();
    else
        emit Base::printReceiptSuccess();
}

void AtolPrinter::printReceiptFailed()
{
    if (m_printsReturn)
        emit printReturnReceiptFailed();
    else
        emit Base::printReceiptFailed();
}

} // namespace veskfp
