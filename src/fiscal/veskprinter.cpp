#include "veskprinter.h"

Q_LOGGING_CATEGORY(VeskPrinterLogCat, "vesk.fp.printer")

namespace veskfp
{

VeskPrinter::VeskPrinter(QObject *parent)
    : QObject(parent)
{
}

void VeskPrinter::requestDeviceInfo()
{
    QMetaObject::invokeMethod(
        this, [this] { emit deviceInfoResult({}); }, Qt::QueuedConnection);
}

} // namespace veskfp
