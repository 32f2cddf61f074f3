/*
 * Puts Atol behind the VeskFiscal interface. Device operations are forwarded to the Atol methods
 * that do the work, and Atol reports back through virtual hooks, which the private overrides turn
 * into signals of VeskFiscal. Atol is a private base, so other code reaches the device through
 * VeskFiscal. VeskFiscal has to stay first in the base list, where moc expects the QObject side.
 */
#pragma once

#include "atol.h"
#include "veskfiscal.h"

namespace veskfp
{

/// An ATOL registrar that only registers; another device prints.
class AtolFiscal : public VeskFiscal, private Atol
{
    Q_OBJECT

public:
    // Static, because the constructor passes it to Atol before any member of the object exists.
    static const QList<Argument> argsList;

    AtolFiscal(const QVariantMap &settings, QObject *parent);

    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::Atol, true, true}; }
    // The forwarders need the Atol:: prefix: a plain valid() would find this class's own override
    // and recurse without end.
    bool valid() const override { return Atol::valid(); }
    void init() override { Atol::init(); }
    void statusCheck() override { Atol::statusCheck(); }
    void selfMaintenance() override { Atol::selfMaintenance(); }
    void requestDeviceInfo() override;
    void shiftStateCheck() override { Atol::shiftStateCheck(); }
    // The operation's parameters stop here: Atol opens and closes a shift without them.
    void shiftOpen(const OperationParams &) override { Atol::shiftOpen(); }
    void shiftClose(const OperationParams &) override { Atol::shiftClose(); }
    void fiscalize(const OperationParams &params) override { Atol::fiscalize(params); }
    void fiscalizeReturn(const OperationParams &params) override { Atol::fiscalizeReturn(params); }
    void validateMark(const OperationParams &params) override { Atol::validateMark(params); }
    void clearMarkingTable() override { Atol::clearMarkingTable(); }

private:
    using Base = VeskFiscal;

    // The hook and the signal share a name, so the signal is called through Base; without the
    // qualifier the hook would call itself.
    void initSuccess() override { emit Base::initSuccess(); }
    void initFailed() override { emit Base::initFailed(); }
    void selfMaintenanceSuccess() override { emit Base::selfMaintenanceSuccess(); }
    void selfMaintenanceError() override { emit Base::selfMaintenanceError(); }
    void statusCheckFinished(DeviceStatuses status) override { emit Base::statusCheckFinished(status); }
    void shiftStateCheckFinished(ShiftState state) override { emit Base::shiftStateCheckFinished(state); }
    void shiftOpenSuccess() override { emit Base::shiftOpenSuccess(); }
    void shiftOpenFailed() override { emit Base::shiftOpenFailed(); }
    void shiftCloseSuccess(const QVariantMap &data) override { emit Base::shiftCloseSuccess(data); }
    void shiftCloseFailed() override { emit Base::shiftCloseFailed(); }
    void fiscalizeSuccess(const QVariantMap &data) override { emit Base::fiscalizeSuccess(data); }
    void fiscalizeFailed(PrintStatuses status) override { emit Base::fiscalizeFailed(status); }
    void fiscalizeReturnSuccess(const QVariantMap &data) override { emit Base::fiscalizeReturnSuccess(data); }
    void fiscalizeReturnFailed(PrintStatuses status) override { emit Base::fiscalizeReturnFailed(status); }
    void validateMarkSuccess() override { emit Base::validateMarkSuccess(); }
    void validateMarkFailed() override { emit Base::validateMarkFailed(); }
};

} // namespace veskfp
