/*
 * Joins Atol to the VeskFiscalPrinter interface. The public overrides hand registration, shift,
 * marking and printing requests to Atol, and the answers come back through the private overrides,
 * which emit them as signals of VeskFiscalPrinter. Some answers lose detail on the way, because
 * their signals are emitted without the data or status that Atol gave. VeskFiscalPrinter has to
 * stay the first base, since moc expects the QObject side there.
 */
#pragma once

#include "atol.h"
#include "veskfiscalprinter.h"

namespace veskfp
{

/// An ATOL registrar that prints its own receipts.
class AtolFP : public VeskFiscalPrinter, private Atol
{
    Q_OBJECT

public:
    // Static so that the constructor can pass it to Atol while the object is still being built.
    static const QList<Argument> argsList;

    AtolFP(const QVariantMap &settings, QObject *parent);

    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::Atol, true, true}; }
    // The Atol:: prefix picks the implementation; without it this override would call itself.
    bool valid() const override { return Atol::valid(); }
    void init() override { Atol::init(); }
    void statusCheck() override { Atol::statusCheck(); }
    void selfMaintenance() override { Atol::selfMaintenance(); }
    void requestDeviceInfo() override;
    void shiftStateCheck() override { Atol::shiftStateCheck(); }
    // Parameters given for opening or closing a shift are not used; Atol gets none.
    void shiftOpen(const OperationParams &) override { Atol::shiftOpen(); }
    void shiftClose(const OperationParams &) override { Atol::shiftClose(); }
    void fiscalize(const OperationParams &params) override { Atol::fiscalize(params); }
    void fiscalizeReturn(const OperationParams &params) override { Atol::fiscalizeReturn(params); }
    void validateMark(const OperationParams &params) override { Atol::validateMark(params); }
    void clearMarkingTable() override { Atol::clearMarkingTable(); }
    void printFiscalReceipt(const OperationParams &params) override { Atol::printFiscalReceipt(params); }
    void printFiscalReturnReceipt(const OperationParams &params) override { Atol::printFiscalReturnReceipt(params); }
    void printReceipt(const OperationParams &params) override { Atol::printReceipt(params); }
    // Atol takes no parameters here, so what the caller put in them has no effect on the document.
    void printTemplateDocument(const OperationParams &) override { Atol::printTemplateDocument(); }
    void printTextLines(const OperationParams &params) override { Atol::printTextLines(params); }
    void printBarcode(const OperationParams &params) override { Atol::printBarcode(params); }
    void printXReport() override { Atol::printXReport(); }

private:
    using Base = VeskFiscalPrinter;

    // This override hides the signal of the same name in Base. A connection therefore has to name
    // &VeskFiscalPrinter::initSuccess, and the emit has to go through Base to avoid recursion. The
    // same holds for the hooks below.
    void initSuccess() override { emit Base::initSuccess(); }
    void initFailed() override { emit Base::initFailed(); }
    void selfMaintenanceSuccess() override { emit Base::selfMaintenanceSuccess(); }
    void selfMaintenanceError() override { emit Base::selfMaintenanceError(); }
    void statusCheckFinished(DeviceStatuses status) override { emit Base::statusCheckFinished(status); }
    void shiftStateCheckFinished(ShiftState state) override { emit Base::shiftStateCheckFinished(state); }
    void shiftOpenSuccess() override { emit Base::shiftOpenSuccess(); }
    void shiftOpenFailed() override { emit Base::shiftOpenFailed(); }
    // The data that Atol gives for the closed shift is dropped; listeners learn only that it
    // closed.
    void shiftCloseSuccess(const QVariantMap &) override { emit Base::shiftCloseSuccess(); }
    void shiftCloseFailed() override { emit Base::shiftCloseFailed(); }
    // Only the success is reported here; the data of a receipt reaches listeners through
    // printFiscalReceiptSuccess().
    void fiscalizeSuccess(const QVariantMap &) override { emit Base::fiscalizeSuccess(); }
    // The status is dropped, whereas printFiscalReceiptFailed() passes it on.
    void fiscalizeFailed(PrintStatuses) override { emit Base::fiscalizeFailed(); }
    void fiscalizeReturnSuccess(const QVariantMap &) override { emit Base::fiscalizeReturnSuccess(); }
    void fiscalizeReturnFailed(PrintStatuses) override { emit Base::fiscalizeReturnFailed(); }
    void validateMarkSuccess() override { emit Base::validateMarkSuccess(); }
    void validateMarkFailed() override { emit Base::validateMarkFailed(); }
    void printFiscalReceiptSuccess(const QVariantMap &data) override { emit Base::printFiscalReceiptSuccess(data); }
    void printFiscalReceiptFailed(PrintStatuses status) override { emit Base::printFiscalReceiptFailed(status); }
    // For a return the hook itself brings no data, unlike the one for a sale.
    void printFiscalReturnReceiptSuccess() override { emit Base::printFiscalReturnReceiptSuccess(); }
    void printFiscalReturnReceiptFailed(PrintStatuses status) override
    {
        emit Base::printFiscalReturnReceiptFailed(status);
    }
    void printReceiptSuccess() override { emit Base::printReceiptSuccess(); }
    void printReceiptFailed() override { emit Base::printReceiptFailed(); }
    void printTemplateDocumentSuccess() override { emit Base::printTemplateDocumentSuccess(); }
    void printTemplateDocumentFailed() override { emit Base::printTemplateDocumentFailed(); }
    void printTextLinesSuccess() override { emit Base::printTextLinesSuccess(); }
    void printTextLinesFailed() override { emit Base::printTextLinesFailed(); }
    void printBarcodeSuccess() override { emit Base::printBarcodeSuccess(); }
    void printBarcodeFailed() override { emit Base::printBarcodeFailed(); }
    void printXReportSuccess() override { emit Base::printXReportSuccess(); }
    void printXReportFailed() override { emit Base::printXReportFailed(); }
};

} // namespace veskfp
