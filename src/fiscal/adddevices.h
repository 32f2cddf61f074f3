#pragma once

#include "fiscalprinter.h"

#include <QMap>

namespace veskfp
{

/// One configured device.
struct AddDeviceInfo {
    QString name; ///< unique and not empty
    QVariantMap args; ///< the device's settings; "type" names its class
};

struct AddDevicesResult {
    int code = 0; ///< 0 success, 1 failure
    QString message;
    QMap<QString, FiscalPrinter::DeviceFullInfo> devices; ///< empty on failure
};

} // namespace veskfp
