#include "atolfp.h"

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
    QMetaObject::invokeMethod(
        this, [this, info = DeviceInfo{getMarkingSupportLevel()}] { emit deviceInfoResult(info); },
        Qt::QueuedConnection);
}

} // namespace veskfp
