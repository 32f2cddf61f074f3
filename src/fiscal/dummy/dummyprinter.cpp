/*
 * Answers each printer request with its success signal and drops the request's parameters. Most
 * calls go through one helper that logs a line and hands the signal to post; the status check
 * posts its own answer.
 */
#include "dummyprinter.h"

#include "post.h"

Q_LOGGING_CATEGORY(VeskDummyPrinterLogCat, "vesk.fp.printer.dummy")

namespace veskfp
{

DummyPrinter::DummyPrinter(const QVariantMap &, QObject *parent)
    : VeskPrinter(parent)
{
}

void DummyPrinter::succeed(const char *text, void (VeskPrinter::*signal)())
{
    qCInfo(VeskDummyPrinterLogCat, "DummyPrinter: %s", text);
    post(this, signal);
}

void DummyPrinter::init()
{
    // The signal is inherited, so naming it through DummyPrinter still gives a pointer to a
    // VeskPrinter member, the type that succeed() takes.
    succeed("Init", &DummyPrinter::initSuccess);
}

void DummyPrinter::statusCheck()
{
    // This signal carries a status, so it does not fit succeed(), which takes signals without
    // arguments.
    post(this, [this] { emit statusCheckFinished(DeviceStatus::OK); });
}

void DummyPrinter::selfMaintenance()
{
    succeed("Self maintenance", &DummyPrinter::selfMaintenanceSuccess);
}

void DummyPrinter::printReceipt(const OperationParams &)
{
    succeed("Print receipt", &DummyPrinter::printReceiptSuccess);
}

void DummyPrinter::printReturnReceipt(const OperationParams &)
{
    succeed("Print return receipt", &DummyPrinter::printReturnReceiptSuccess);
}

void DummyPrinter::printTemplateDocument(const OperationParams &)
{
    succeed("Print template document", &DummyPrinter::printTemplateDocumentSuccess);
}

void DummyPrinter::printTextLines(const OperationParams &)
{
    succeed("PrintTextLines", &DummyPrinter::printTextLinesSuccess);
}

void DummyPrinter::printBarcode(const OperationParams &)
{
    succeed("Print barcode", &DummyPrinter::printBarcodeSuccess);
}

} // namespace veskfp
