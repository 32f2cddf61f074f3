/*
 * Answers VeskFiscal calls with an ATOL registrar: it chooses the settings accepted in this role
 * and posts the marking support level as the device info.
 */
#include "atolfiscal.h"

#include "post.h"

namespace veskfp
{

// A name missing from the AtolSettings table ends the program while this list is built.
const QList<Argument> AtolFiscal::argsList
    = AtolSettings::arguments({"printMissingReports", "noVAT", "kktIP", "kktPort", "kktUSB", "defaultReceiptReceiver",
                               "skipDefaultSNOCheck", "cashierName", "cashierINN"});

AtolFiscal::AtolFiscal(const QVariantMap &settings, QObject *parent)
    : VeskFiscal(parent)
    , Atol(settings, argsList, this)
{
}

void AtolFiscal::requestDeviceInfo()
{
    post(this, &AtolFiscal::deviceInfoResult, {getMarkingSupportLevel()});
}

} // namespace veskfp
