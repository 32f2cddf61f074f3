/*
 * Tells ClassicFP what is particular to RR-Electro: the log category, the driver module, and
 * groups 1 and 5 for rates 22 and 122.
 */
#include "rrelectro.h"

Q_LOGGING_CATEGORY(VeskRRElectroLogCat, "vesk.fp.fiscalprinter.rrelectro", QtInfoMsg)

namespace veskfp
{

RRElectro::RRElectro(const QVariantMap &settings, QObject *parent)
    : ClassicFP({.type = DeviceType::RRElectro,
                 .name = "RRElectro",
                 .logCategory = VeskRRElectroLogCat,
                 .module = "libzetrrelectro.so",
                 .vat22Group = 1,
                 .vat122Group = 5},
                settings, parent)
{
}

} // namespace veskfp
