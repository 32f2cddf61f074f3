#pragma once

#include "veskfiscal.h"
#include "veskfiscalprinter.h"
#include "veskprinter.h"

namespace veskfp
{

/// A fiscal printer made of a device that only registers and a printer. Fiscal receipts and the closing of a shift go
/// through both: the printer gets what the fiscal part has returned.
class CompoundFP : public VeskFiscalPrinter
{
    Q_OBJECT

public:
    static inline const QList<Argument> argsList = {
        {"fiscal", QMetaType::QVariantMap, "Args to be passed to VeskFiscal constructor", false, {}},
        {"printer", QMetaType::QVariantMap, "Args to be passed to VeskPrinter constructor", false, {}},
    };

    CompoundFP(const QVariantMap &args, QObject *parent);

    DeviceTypeInfo deviceTypeInfo() const override;
    bool valid() const override { return m_valid; }
    bool canRegister(const OperationParams &receipt) const override { return m_fiscalPart->canRegister(receipt); }
    void init() override;
    void requestDeviceInfo() override;
    void statusCheck() override;
    void shiftStateCheck() override;
    void selfMaintenance() override;
    void shiftOpen(const OperationParams &params) override;
    void shiftClose(const OperationParams &params) override;
    void fiscalize(const OperationParams &params) override;
    void fiscalizeReturn(const OperationParams &params) override;
    void printReceipt(const OperationParams &params) override;
    void printFiscalReceipt(const OperationParams &params) override;
    void printFiscalReturnReceipt(const OperationParams &params) override;
    void printTemplateDocument(const OperationParams &params) override;
    void printTextLines(const OperationParams &params) override;
    void printXReport() override;
    void printBarcode(const OperationParams &params) override;
    void validateMark(const OperationParams &params) override;
    void clearMarkingTable() override;

private:
    /// The operations whose end depends on who asked: a part answers several of them with the same signal.
    enum class CompoundOperation {
        None,
        ShiftClose,
        Fiscalize,
        FiscalizeReturn,
        PrintReceipt,
        PrintFiscalReceipt,
        PrintFiscalReturnReceipt,
        PrintTemplateDocument
    };
    enum class Part { Fiscal, Printer };

    void connectLifeCycle();
    void connectFiscalPart();
    void connectPrinterPart();

    void begin(CompoundOperation operation, Part part, const OperationParams &params = {});
    bool awaits(Part part) const { return m_currentOperation != CompoundOperation::None && m_awaitedPart == part; }
    void fiscalResultHandler(bool success, PrintStatuses status, const QVariantMap &data);
    void printResultHandler(bool success);
    void printTemplateResultHandler(bool success);
    void statusCheckHandler(DeviceStatuses deviceStatus);
    void statusCheckResultHandler(DeviceStatuses deviceStatus);
    void deviceInfoHandler(Fiscal::DeviceInfo deviceInfo);
    void printRegisteredReceipt();
    void printZReport();
    void finish(bool success);
    void report(CompoundOperation operation, bool success, PrintStatuses status, const QVariantMap &data);
    void cleanup();

    VeskFiscal *m_fiscalPart = nullptr;
    VeskPrinter *m_printerPart = nullptr;
    bool m_valid = false;
    DeviceStatuses m_combinedStatus;

    CompoundOperation m_currentOperation = CompoundOperation::None;
    Part m_awaitedPart = Part::Fiscal;
    OperationParams m_params;
    QVariantMap m_fiscalResult;
    PrintStatuses m_printStatus;
};

} // namespace veskfp
