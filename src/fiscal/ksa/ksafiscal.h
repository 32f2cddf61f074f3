#pragma once

#include "veskfiscal.h"

namespace veskfp
{

/// Saudi Arabia has no fiscal hardware: a receipt must carry the QR code of a simplified tax invoice (ZATCA). Each sale
/// writes that code into one picture file, which the printer's receipt template shows.
class KSAFiscal : public VeskFiscal
{
    Q_OBJECT

public:
    static inline const QList<Argument> argsList = {
        {"companyName", QMetaType::QString, "Registered company name", true, {}},
        {"vatNum", QMetaType::QString, "Restaurant VAT number", true, {}},
        {"qrFilename",
         QMetaType::QString,
         "Path to save ZATCA QR. This QR later on will be taken by system printer. This path and the absolute path in "
         "system printer's template have to be the same",
         true,
         {}},
        {"vatIncluded", QMetaType::Bool, "Tax included in price", false, true},
    };

    KSAFiscal(const QVariantMap &args, QObject *parent);

    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::KSA, false}; }
    bool valid() const override { return m_valid; }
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
    void createQR(const QByteArray &text) const;

    ShiftState m_shiftState = ShiftState::Opened;
    bool m_valid = false;
    QByteArray m_tlvHead; ///< the fields that are the same in every invoice
    QString m_qrFilename;
    bool m_vatIncluded = true;
};

} // namespace veskfp
