#pragma once

#include "argument.h"
#include "fiscal.h"
#include "operationparams.h"

#include <QLoggingCategory>

Q_DECLARE_LOGGING_CATEGORY(VeskFiscalLogCat)

namespace veskfp
{

/// Base of the devices that register receipts but print nothing. Each operation returns at once and ends with exactly
/// one of its two signals; clearMarkingTable() has none.
class VeskFiscal : public QObject, public Fiscal
{
    Q_OBJECT

public:
    /// Makes the device that the setting "type" names; null when there is none. The caller drops a device that is not
    /// valid().
    static VeskFiscal *create(const QVariantMap &args, QObject *parent);
    static VeskFiscal *create(DeviceType type, const QVariantMap &args, QObject *parent);
    /// The settings that a type takes.
    static QList<Argument> arguments(const QString &typeName);

    virtual DeviceTypeInfo deviceTypeInfo() const = 0;
    virtual bool valid() const = 0;
    /// False for a receipt that the device refuses however often it is asked.
    virtual bool canRegister(const OperationParams &) const { return true; }
    virtual void init() = 0;
    virtual void requestDeviceInfo() = 0;
    virtual void statusCheck() = 0;
    virtual void shiftStateCheck() = 0;
    virtual void selfMaintenance() = 0;
    virtual void shiftOpen(const OperationParams &params) = 0;
    virtual void shiftClose(const OperationParams &params) = 0;
    virtual void fiscalize(const OperationParams &params) = 0;
    virtual void fiscalizeReturn(const OperationParams &params) = 0;
    virtual void validateMark(const OperationParams &params) = 0;
    virtual void clearMarkingTable() = 0;
    /// For the operations that a device does not offer: answers with their failure. Shifts have no such answer; every
    /// device must implement them.
    virtual void unsupported(Operations op);

signals:
    void initSuccess();
    void initFailed();
    void selfMaintenanceSuccess();
    void selfMaintenanceError();
    void shiftOpenSuccess();
    void shiftOpenFailed();
    void shiftCloseSuccess(const QVariantMap &fiscalData = {});
    void shiftCloseFailed();
    void fiscalizeSuccess(const QVariantMap &fiscalData = {});
    void fiscalizeFailed(veskfp::PrintStatuses status);
    void fiscalizeReturnSuccess(const QVariantMap &fiscalData = {});
    void fiscalizeReturnFailed(veskfp::PrintStatuses status);
    void validateMarkSuccess();
    void validateMarkFailed();
    void statusCheckFinished(veskfp::DeviceStatuses status);
    void shiftStateCheckFinished(veskfp::ShiftState state);
    void deviceInfoResult(veskfp::Fiscal::DeviceInfo info);

protected:
    explicit VeskFiscal(QObject *parent);
};

} // namespace veskfp
