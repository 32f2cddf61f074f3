/*
 * Declares a fiscal printer with no hardware behind it, so the code above can run a whole sale
 * without a device. It overrides the same calls a real device answers and reports back through the
 * signals inherited from VeskFiscalPrinter. Calls whose answer carries no data can share one
 * helper, which takes the signal to raise.
 */
#pragma once

#include "veskfiscalprinter.h"

namespace veskfp
{

/// A simulated fiscal printer: everything succeeds, and receipts go to the log.
class DummyFP : public VeskFiscalPrinter
{
    Q_OBJECT

public:
    static inline const QList<Argument> argsList;

    DummyFP(const QVariantMap &args, QObject *parent);

    // The flags are, in order, hasShiftStates, sendsReceipts and printsTemplates. As the first is
    // false, FPManager does not ask for the shift state and takes the shift as opened after a good
    // status check.
    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::Dummy, false, true, true}; }
    bool valid() const override { return true; }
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
    void succeed(const char *text, void (VeskFiscalPrinter::*signal)());
    static void logReceipt(const OperationParams &params);
    static void logPayments(const QList<Payment> &payments);
    static void logPositions(const QList<Position> &positions);

    // Starts closed with each new object and is separate from the shift that FPManager keeps.
    ShiftState m_shiftState = ShiftState::Closed;
};

} // namespace veskfp
