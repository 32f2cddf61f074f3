/*
 * Offers the cash register through the printer interface. Fiscal receipts and returns become
 * requests of RA, whose outcomes come back through reportReceipt() and reportReturn(). The other
 * printing calls are answered as unsupported, while connection, login and shift are left to
 * RADevice.
 */
#pragma once

#include "radevice.h"
#include "veskfiscalprinter.h"

namespace veskfp
{

/// The Armenian cash register on its own. It prints its fiscal receipts and nothing else.
class RAFiscalPrinter : public RADevice<VeskFiscalPrinter>
{
    Q_OBJECT

public:
    RAFiscalPrinter(const QVariantMap &args, QObject *parent);

    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::RAFP, false}; }
    void printFiscalReceipt(const OperationParams &params) override { reqReceiptPrinting(params); }
    // Only returnData counts for a return; the positions in params are not sent.
    void printFiscalReturnReceipt(const OperationParams &params) override { reqPrintReturnReceipt(params.returnData); }

    // fiscalize() and fiscalizeReturn() are served by RAFiscal, with the same requests as the two
    // print calls above.
    void fiscalize(const OperationParams &) override { unsupported(Operations::Fiscalize); }
    void fiscalizeReturn(const OperationParams &) override { unsupported(Operations::FiscalizeReturn); }
    void printReceipt(const OperationParams &) override { unsupported(Operations::PrintReceipt); }
    void printTemplateDocument(const OperationParams &) override { unsupported(Operations::PrintTemplateDocument); }
    void printTextLines(const OperationParams &) override { unsupported(Operations::PrintTextLines); }
    void printXReport() override { unsupported(Operations::PrintXReport); }
    void printBarcode(const OperationParams &) override { unsupported(Operations::PrintBarcode); }

private:
    void reportReceipt(const Outcome &outcome) override;
    void reportReturn(const Outcome &outcome) override;
};

} // namespace veskfp
