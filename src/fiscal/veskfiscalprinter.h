#pragma once

#include "argument.h"
#include "fiscalprinter.h"
#include "operationparams.h"

#include <QLoggingCategory>

Q_DECLARE_LOGGING_CATEGORY(VeskFiscalPrinterLogCat)

namespace veskfp
{

/// Base of every full fiscal printer. An operation returns at once and ends with exactly one of its two signals, which
/// the base turns into operationFinished().
class VeskFiscalPrinter : public QObject, public FiscalPrinter
{
    Q_OBJECT

public:
    /// Makes the device that the setting "type" names; null when there is none. The caller drops a device that is not
    /// valid().
    static VeskFiscalPrinter *create(const QVariantMap &args, QObject *parent);
    static VeskFiscalPrinter *create(DeviceType type, const QVariantMap &args, QObject *parent);
    /// The settings that a type takes.
    static QList<Argument> arguments(const QString &typeName);

    /// Answered by exactly one operationFinished() on a later turn of the event loop, also when it is refused.
    void startOperation(Operations op, const OperationParams &params);

    virtual DeviceTypeInfo deviceTypeInfo() const = 0;
    virtual bool valid() const = 0;
    /// False for a receipt that the device refuses however often it is asked, such as one without payments. A sale and
    /// its return are judged alike.
    virtual bool canRegister(const OperationParams &) const { return true; }
    virtual void init() = 0;
    virtual void requestDeviceInfo() = 0;
    virtual void statusCheck() = 0;
    virtual void shiftStateCheck() = 0;
    /// Repairs what the device can repair itself, such as an open document or a lost connection.
    virtual void selfMaintenance() = 0;
    virtual void shiftOpen(const OperationParams &params) = 0;
    virtual void shiftClose(const OperationParams &params) = 0;
    virtual void fiscalize(const OperationParams &params) = 0;
    virtual void fiscalizeReturn(const OperationParams &params) = 0;
    virtual void printReceipt(const OperationParams &params) = 0;
    virtual void printFiscalReceipt(const OperationParams &params) = 0;
    virtual void printFiscalReturnReceipt(const OperationParams &params) = 0;
    virtual void printTemplateDocument(const OperationParams &params) = 0;
    virtual void printTextLines(const OperationParams &params) = 0;
    virtual void printXReport() = 0;
    virtual void printBarcode(const OperationParams &params) = 0;
    virtual void validateMark(const OperationParams &params) = 0;
    /// Has no signals; the base reports its success.
    virtual void clearMarkingTable() = 0;
    /// For the operations that a device does not offer: answers that they were not started. Shifts and fiscal receipts
    /// have no such answer; every device must implement them.
    virtual void unsupported(Operations op);

signals:
    void initSuccess();
    void initFailed();
    void selfMaintenanceSuccess();
    void selfMaintenanceError();
    void shiftOpenSuccess();
    void shiftOpenFailed();
    void shiftCloseSuccess();
    void shiftCloseFailed();
    void fiscalizeSuccess();
    void fiscalizeFailed();
    void fiscalizeReturnSuccess();
    void fiscalizeReturnFailed();
    void printFiscalReceiptSuccess(const QVariantMap &receiptData);
    void printFiscalReceiptFailed(veskfp::PrintStatuses status);
    void printFiscalReturnReceiptSuccess();
    void printFiscalReturnReceiptFailed(veskfp::PrintStatuses status);
    void printTemplateDocumentSuccess();
    void printTemplateDocumentFailed();
    void printXReportSuccess();
    void printXReportFailed();
    void printReceiptSuccess();
    void printReceiptFailed();
    void printTextLinesSuccess();
    void printTextLinesFailed();
    void printBarcodeSuccess();
    void printBarcodeFailed();
    void validateMarkSuccess();
    void validateMarkFailed();
    void statusCheckFinished(veskfp::DeviceStatuses status);
    void shiftStateCheckFinished(veskfp::ShiftState state);
    void deviceInfoResult(veskfp::FiscalPrinter::DeviceInfo info);
    void operationFinished(const veskfp::FiscalPrinter::OperationResult &result);

protected:
    explicit VeskFiscalPrinter(QObject *parent);
    /// Every device calls it once, first thing in its constructor.
    void connectInternal();
    /// What a refund of the sale just registered will need. The running operation's result carries it however it ends:
    /// the signals of an electronic receipt and of a failed print have no place for it.
    void keepReceiptData(const QVariantMap &data) { m_receiptData = data; }

private:
    void connectResults(Operations op, void (VeskFiscalPrinter::*success)(), void (VeskFiscalPrinter::*failure)());
    bool readyForOperation() const { return m_currentOperation == Operations::Idle; }
    void dispatch(const OperationParams &params);
    void notifyOperationFinished(Operations op, bool success, PrintStatuses status = {}, const QVariantMap &data = {});
    void postResult(const OperationResult &result);

    Operations m_currentOperation = Operations::Idle;
    bool m_lacksOperation = false; ///< the running one
    QVariantMap m_receiptData;
};

} // namespace veskfp
