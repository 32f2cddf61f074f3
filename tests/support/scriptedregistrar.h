#pragma once

#include "veskfiscalprinter.h"

#include <QMap>

#include <functional>

/// A fiscal printer that does as the test says, and remembers what it was asked. Its type is "Scripted".
class ScriptedRegistrar : public veskfp::VeskFiscalPrinter
{
    Q_OBJECT

public:
    using Params = const veskfp::OperationParams &;

    struct Document {
        Operations operation;
        veskfp::OperationParams params;
        bool isPrinted;
        bool isRegistered; ///< a printed one, or one that failed only after that
    };

    explicit ScriptedRegistrar(QObject *parent);

    veskfp::DeviceStatuses status;
    veskfp::ShiftState shift = veskfp::ShiftState::Closed;
    /// What it does not have.
    QList<Operations> lacks;
    /// The receipts that it refuses.
    bool needsPayment = false;
    bool needsSum = false;
    /// The next operation of that kind fails, having come that far.
    QMap<Operations, veskfp::PrintStatuses> failures;
    /// These fail until they are taken out.
    QList<Operations> refusals;
    /// What `status` becomes with such a failure.
    veskfp::DeviceStatuses statusAfterFailure;
    /// Its self-maintenance ends the trouble.
    bool mendsItself = false;
    /// A slow printer: the outcome of an operation waits for `release()`.
    bool holds = false;

    /// Every operation that was finished, in their order.
    QList<Document> documents;
    /// Those of one kind that count.
    QList<veskfp::OperationParams> registered(Operations operation) const;

    bool isHolding() const { return bool(m_held); }
    void release();

    DeviceTypeInfo deviceTypeInfo() const override;
    bool valid() const override { return true; }
    bool canRegister(Params receipt) const override;
    void init() override { emit initSuccess(); }
    void requestDeviceInfo() override { emit deviceInfoResult({veskfp::MarkingSupport::Permissive}); }
    void statusCheck() override { emit statusCheckFinished(status); }
    void shiftStateCheck() override { emit shiftStateCheckFinished(shift); }
    void selfMaintenance() override;

    void shiftOpen(Params params) override;
    void shiftClose(Params params) override;
    void fiscalize(Params params) override;
    void fiscalizeReturn(Params) override { unsupported(Operations::FiscalizeReturn); }
    void printReceipt(Params) override { unsupported(Operations::PrintReceipt); }
    void printFiscalReceipt(Params params) override;
    void printFiscalReturnReceipt(Params params) override;
    void printTemplateDocument(Params params) override;
    void printTextLines(Params params) override;
    void printXReport() override { unsupported(Operations::PrintXReport); }
    void printBarcode(Params params) override;
    void validateMark(Params params) override;
    void clearMarkingTable() override { }

private:
    using Signal = void (VeskFiscalPrinter::*)();

    bool refuses(Operations operation, Params params) const;
    void perform(Operations operation, Params params, Signal success, Signal failure);
    void perform(Operations operation, Params params, const std::function<void()> &succeed,
                 const std::function<void(veskfp::PrintStatuses)> &fail);

    std::function<void()> m_held;
};
