#include "veskprinter.h"

#include "post.h"

Q_LOGGING_CATEGORY(VeskPrinterLogCat, "vesk.fp.printer")

namespace veskfp
{

VeskPrinter::VeskPrinter(QObject *parent)
    : QObject(parent)
{
}

void VeskPrinter::requestDeviceInfo()
{
    post(this, [this] { emit deviceInfoResult({}); });
}

} // namespace veskfp
