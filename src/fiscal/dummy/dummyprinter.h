/*
 * Declares a receipt printer with no hardware behind it, for running the print path without a
 * device. Requests are answered through the signals of VeskPrinter.
 */
#pragma once

#include "veskprinter.h"

namespace veskfp
{

/// A simulated printer: everything succeeds and nothing is printed.
class DummyPrinter : public VeskPrinter
{
    Q_OBJECT

public:
    static inline const QList<Argument> argsList;

    DummyPrinter(const QVariantMap &args, QObject *parent);

    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::Dummy, false}; }
    // The constructor ignores its arguments, so no configuration can make this device invalid.
    bool valid() const override { return true; }
    void init() override;
    void statusCheck() override;
    void selfMaintenance() override;
    void printReceipt(const OperationParams &params) override;
    void printReturnReceipt(const OperationParams &params) override;
    void printTemplateDocument(const OperationParams &params) override;
    void printTextLines(const OperationParams &params) override;
    void printBarcode(const OperationParams &params) override;

private:
    // The parameter type admits signals without arguments, so an answer with a value must be
    // emitted separately.
    void succeed(const char *text, void (VeskPrinter::*signal)());
};

} // namespace veskfp
