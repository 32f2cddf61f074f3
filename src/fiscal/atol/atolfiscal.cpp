#include "atolfiscal.h"

namespace veskfp
{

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
    QMetaObject::invokeMethod(
        this, [this, info = DeviceInfo{getMarkingSupportLevel()}] { emit deviceInfoResult(info); },
        Qt::QueuedConnection);
}

} // namespace veskfp
