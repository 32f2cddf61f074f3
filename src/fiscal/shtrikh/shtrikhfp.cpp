/*
 * Tells ClassicFP what is particular to Shtrikh-M: the log category, the driver module, and groups
 * 11 and 12 for rates 22 and 122.
 */
#include "shtrikhfp.h"

Q_LOGGING_CATEGORY(VeskShtrikhFPLogCat, "vesk.fp.fiscalprinter.shtrikh", QtInfoMsg)

namespace veskfp
{

ShtrikhFP::ShtrikhFP(const QVariantMap &settings, QObject *parent)
    : ClassicFP({.type = DeviceType::Shtrikh,
                 .name = "ShtrikhFP",
                 .logCategory = VeskShtrikhFPLogCat,
                 .module = "libzetshtrikh.so",
                 .vat22Group = 11,
                 .vat122Group = 12},
                settings, parent)
{
}

} // namespace veskfp
