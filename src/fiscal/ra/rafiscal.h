#pragma once

#include "radevice.h"
#include "veskfiscal.h"

namespace veskfp
{

/// The Armenian cash register as the fiscal half of a compound device.
class RAFiscal : public RADevice<VeskFiscal>
{
    Q_OBJECT

public:
    RAFiscal(const QVariantMap &args, QObject *parent);

    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::RAF, false}; }
    void fiscalize(const OperationParams &params) override { reqReceiptPrinting(params); }
    void fiscalizeReturn(const OperationParams &params) override { reqPrintReturnReceipt(params.returnData); }

private:
    void reportReceipt(const Outcome &outcome) override;
    void reportReturn(const Outcome &outcome) override;
};

} // namespace veskfp
