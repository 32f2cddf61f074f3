#pragma once

#include "veskfiscalprinter.h"

/// A fiscal printer that does as the test says. A program that contains it gets it from the factory for every device,
/// whatever type the settings name. Settings, both true by default: "init", whether it can be initialised, and
/// "shifts", whether it has shift states.
class ScriptedFP : public veskfp::VeskFiscalPrinter
{
    Q_OBJECT

public:
    ScriptedFP(const QVariantMap &args, QObject *parent);

    veskfp::DeviceStatuses status;
    veskfp::ShiftState shift = veskfp::ShiftState::Closed;
    bool maintenanceSucceeds = true;
    bool succeeds = true; ///< the result of operations
    int answers = 1; ///< how often an operation is answered; 0 leaves it to the test, who emits the signals
    QStringList calls; ///< every operation, status check and self-maintenance that was asked for

    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::Atol, m_args.value("shifts", true).toBool()}; }
    bool valid() const override { return true; }
    void init() override;
    void requestDeviceInfo() override;
    void statusCheck() override;
    void shiftStateCheck() override;
    void selfMaintenance() override;
    void shiftOpen(const veskfp::OperationParams &params) override;
    void shiftClose(const veskfp::OperationParams &params) override;
    void fiscalize(const veskfp::OperationParams &params) override;
    void fiscalizeReturn(const veskfp::OperationParams &params) override;
    void printReceipt(const veskfp::OperationParams &params) override;
    void printFiscalReceipt(const veskfp::OperationParams &params) override;
    void printFiscalReturnReceipt(const veskfp::OperationParams &params) override;
    void printTemplateDocument(const veskfp::OperationParams &params) override;
    void printTextLines(const veskfp::OperationParams &params) override;
    void printXReport() override;
    void printBarcode(const veskfp::OperationParams &params) override;
    void validateMark(const veskfp::OperationParams &params) override;
    void clearMarkingTable() override;

private:
    void answer(const char *call, void (VeskFiscalPrinter::*success)(), void (VeskFiscalPrinter::*failure)());

    QVariantMap m_args;
};
