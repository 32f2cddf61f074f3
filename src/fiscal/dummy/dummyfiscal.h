#pragma once

#include "veskfiscal.h"

namespace veskfp
{

/// A simulated fiscal-only device: everything succeeds.
class DummyFiscal : public VeskFiscal
{
    Q_OBJECT

public:
    static inline const QList<Argument> argsList;

    DummyFiscal(const QVariantMap &args, QObject *parent);

    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::Dummy, false}; }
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
    void validateMark(const OperationParams &params) override;
    void clearMarkingTable() override;

private:
    ShiftState m_shiftState = ShiftState::Closed;
};

} // namespace veskfp
