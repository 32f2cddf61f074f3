#include "dummyfp.h"

#include "post.h"

Q_LOGGING_CATEGORY(VeskDummyFPLogCat, "vesk.fp.fiscalprinter.dummy")

namespace veskfp
{

DummyFP::DummyFP(const QVariantMap &, QObject *parent)
    : VeskFiscalPrinter(parent)
{
    connectInternal();
}

void DummyFP::init()
{
    succeed("Init", &DummyFP::initSuccess);
}

void DummyFP::requestDeviceInfo()
{
    post(this, [this] { emit deviceInfoResult({MarkingSupport::Full}); });
}

void DummyFP::statusCheck()
{
    post(this, [this] { emit statusCheckFinished(DeviceStatus::OK); });
}

void DummyFP::shiftStateCheck()
{
    post(this, [this] { emit shiftStateCheckFinished(m_shiftState); });
}

void DummyFP::selfMaintenance()
{
    succeed("Self maintenance", &DummyFP::selfMaintenanceSuccess);
}

void DummyFP::shiftOpen(const OperationParams &)
{
    m_shiftState = ShiftState::Opened;
    succeed("Open shift", &DummyFP::shiftOpenSuccess);
}

void DummyFP::shiftClose(const OperationParams &)
{
    m_shiftState = ShiftState::Closed;
    succeed("Close shift", &DummyFP::shiftCloseSuccess);
}

void DummyFP::fiscalize(const OperationParams &params)
{
    succeed("Fiscalize", &DummyFP::fiscalizeSuccess);
    logReceipt(params);
}

void DummyFP::fiscalizeReturn(const OperationParams &params)
{
    succeed("Fiscalize return", &DummyFP::fiscalizeReturnSuccess);
    logReceipt(params);
}

void DummyFP::printReceipt(const OperationParams &params)
{
    succeed("Print receipt", &DummyFP::printReceiptSuccess);
    logReceipt(params);
}

void DummyFP::printFiscalReceipt(const OperationParams &params)
{
    qCInfo(VeskDummyFPLogCat, "DummyFP: Print fiscal receipt");
    logReceipt(params);
    post(this, [this] { emit printFiscalReceiptSuccess({}); });
}

void DummyFP::printFiscalReturnReceipt(const OperationParams &params)
{
    succeed("Print fiscal return receipt", &DummyFP::printFiscalReturnReceiptSuccess);
    logReceipt(params);
}

void DummyFP::printTemplateDocument(const OperationParams &)
{
    succeed("Print template document", &DummyFP::printTemplateDocumentSuccess);
}

void DummyFP::printTextLines(const OperationParams &)
{
    succeed("PrintTextLines", &DummyFP::printTextLinesSuccess);
}

void DummyFP::printXReport()
{
    post(this, &DummyFP::printXReportSuccess);
}

void DummyFP::printBarcode(const OperationParams &)
{
    succeed("Print barcode", &DummyFP::printBarcodeSuccess);
}

void DummyFP::validateMark(const OperationParams &)
{
    qCInfo(VeskDummyFPLogCat, "DummyFP::validateMark: Emitting success");
    emit validateMarkSuccess();
}

void DummyFP::clearMarkingTable()
{
    qCInfo(VeskDummyFPLogCat, "DummyFP::clearMarkingTable: Got nothing to do");
}

void DummyFP::succeed(const char *text, void (VeskFiscalPrinter::*signal)())
{
    qCInfo(VeskDummyFPLogCat, "DummyFP: %s", text);
    post(this, signal);
}

void DummyFP::logReceipt(const OperationParams &params)
{
    logPayments(params.payments);
    logPositions(params.positions);
}

void DummyFP::logPayments(const QList<Payment> &payments)
{
    qCInfo(VeskDummyFPLogCat, "<<< Payments >>>");
    dec::decimal<2> total;
    dec::decimal<2> fiscalTotal;
    for (const Payment &payment : payments) {
        qCInfo(VeskDummyFPLogCat).noquote()
            << " -" << payment.name << payment.amount.toString() << (payment.isFiscal ? "(Is" : "(Not") << "fiscal)";
        total += payment.amount;
        if (payment.isFiscal)
            fiscalTotal += payment.amount;
    }
    qCInfo(VeskDummyFPLogCat, " Total payments: %s", qUtf8Printable(total.toString()));
    qCInfo(VeskDummyFPLogCat, " Total fiscal payments: %s", qUtf8Printable(fiscalTotal.toString()));
}

void DummyFP::logPositions(const QList<Position> &positions)
{
    qCInfo(VeskDummyFPLogCat, "<<< Positions >>>");
    qCInfo(VeskDummyFPLogCat, " [ Item | Price x Amount = Sum | Has discount | Sum with discount ]");
    dec::decimal<2> sum;
    // What a device gets that computes the line from its unit price again: a discount may cost it some hundredths.
    dec::decimal<2> actualSum;
    for (const Position &position : positions) {
        qCInfo(VeskDummyFPLogCat) << " - " << position;
        sum += position.sum();
        actualSum += position.unitPrice() * position.amount;
    }
    qCInfo(VeskDummyFPLogCat, " Total positions sum: %s", qUtf8Printable(sum.toString()));
    qCInfo(VeskDummyFPLogCat, " Total positions actual sum: %s", qUtf8Printable(actualSum.toString()));
}

} // namespace veskfp
