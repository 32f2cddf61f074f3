/*
 * Offers the printing side of Atol through the VeskPrinter interface. Requests go down to Atol,
 * and its results return through private overrides that emit VeskPrinter's signals. Sale and
 * return receipts share one Atol method and one pair of result hooks, so the class remembers which
 * kind was requested last.
 */
#pragma once

#include "atol.h"
#include "veskprinter.h"

namespace veskfp
{

/// An ATOL registrar as a plain printer. The receipt of a sale and of a return is the order summary.
class AtolPrinter : public VeskPrinter, private Atol
{
    Q_OBJECT

public:
    static const QList<Argument> argsList;

    AtolPrinter(const QVariantMap &settings, QObject *parent);

    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::Atol, false, false}; }
    // Qualified with Atol::, as a plain call would come back to this override.
    bool valid() const override { return Atol::valid(); }
    void init() override { Atol::init(); }
    void statusCheck() override { Atol::statusCheck(); }
    void selfMaintenance() override { Atol::selfMaintenance(); }
    void printReceipt(const OperationParams &params) override;
    // The result arrives in printReceiptSuccess() or printReceiptFailed(), like that of a sale.
    void printReturnReceipt(const OperationParams &params) override;
    void printTemplateDocument(const OperationParams &) override { Atol::printTemplateDocument(); }
    void printTextLines(const OperationParams &params) override { Atol::printTextLines(params); }
    void printBarcode(const OperationParams &params) override { Atol::printBarcode(params); }

private:
    using Base = VeskPrinter;

    // Base:: selects the signal; the bare name is this hook.
    void initSuccess() override { emit Base::initSuccess(); }
    void initFailed() override { emit Base::initFailed(); }
    void selfMaintenanceSuccess() override { emit Base::selfMaintenanceSuccess(); }
    void selfMaintenanceError() override { emit Base::selfMaintenanceError(); }
    void statusCheckFinished(DeviceStatuses status) override { emit Base::statusCheckFinished(status); }
    void printReceiptSuccess() override;
    void printReceiptFailed() override;
    void printTemplateDocumentSuccess() override { emit Base::printTemplateDocumentSuccess(); }
    void printTemplateDocumentFailed() override { emit Base::printTemplateDocumentFailed(); }
    void printTextLinesSuccess() override { emit Base::printTextLinesSuccess(); }
    void printTextLinesFailed() override { emit Base::printTextLinesFailed(); }
    void printBarcodeSuccess() override { emit Base::printBarcodeSuccess(); }
    void printBarcodeFailed() override { emit Base::printBarcodeFailed(); }

    // Tells the kind of the last requested receipt. One flag serves the whole object, so a receipt
    // has to report its result before the next one is requested.
    bool m_printsReturn = false;
};

} // namespace veskfp
