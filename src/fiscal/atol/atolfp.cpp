/*
 * Sets up the ATOL device that both registers and prints: it accepts every setting in the table
 * and posts its marking support level on request.
 */
#include "atolfp.h"

#include "post.h"

namespace veskfp
{

const QList<Argument> AtolFP::argsList = AtolSettings::allArguments();

AtolFP::AtolFP(const QVariantMap &settings, QObject *parent)
    : VeskFiscalPrinter(parent)
    , Atol(settings, argsList, this)
{
    connectInternal();
}

void AtolFP::requestDeviceInfo()
{
    post(this, &AtolFP::deviceInfoResult, {getMarkingSupportLevel()});
}

} // namespace veskfp
