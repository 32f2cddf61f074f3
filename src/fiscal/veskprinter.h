#pragma once

#include "argument.h"
#include "operationparams.h"
#include "printer.h"

#include <QLoggingCategory>

Q_DECLARE_LOGGING_CATEGORY(VeskPrinterLogCat)

namespace veskfp
{

/// Base of the plain printers. Each operation returns at once and ends with exactly one of its two signals.
class VeskPrinter : public QObject, public Printer
{
    Q_OBJECT

public:
    /// Makes the device that the setting "type" names; null when there is none. The caller drops a device that is not
    /// valid().
    static VeskPrinter *create(const QVariantMap &args, QObject *parent);
    static VeskPrinter *create(DeviceType type, const QVariantMap &args, QObject *parent);
    /// The settings that a type takes.
    static QList<Argument> arguments(const QString &typeName);

    virtual DeviceTypeInfo deviceTypeInfo() const = 0;
    virtual bool valid() const = 0;
    virtual void init() = 0;
    virtual void requestDeviceInfo();
    virtual void statusCheck() = 0;
    virtual void selfMaintenance() = 0;
    virtual void printReceipt(const OperationParams &params) = 0;
    virtual void printReturnReceipt(const OperationParams &params) = 0;
    virtual void printTemplateDocument(const OperationParams &params) = 0;
    virtual void printTextLines(const OperationParams &params) = 0;
    virtual void printBarcode(const OperationParams &params) = 0;

signals:
    void initSuccess();
    void initFailed();
    void selfMaintenanceSuccess();
    void selfMaintenanceError();
    void printReceiptSuccess();
    void printReceiptFailed();
    void printReturnReceiptSuccess();
    void printReturnReceiptFailed();
    void printTemplateDocumentSuccess();
    void printTemplateDocumentFailed();
    void printTextLinesSuccess();
    void printTextLinesFailed();
    void printBarcodeSuccess();
    void printBarcodeFailed();
    void statusCheckFinished(veskfp::DeviceStatuses status);
    void deviceInfoResult(veskfp::Printer::DeviceInfo info);

protected:
    explicit VeskPrinter(QObject *parent);
};

} // namespace veskfp
