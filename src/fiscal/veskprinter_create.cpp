#include "atol/atolprinter.h"
#include "devicefactory.h"
#include "dummy/dummyprinter.h"
#include "system/systemprinter.h"

namespace veskfp
{

using Type = Printer::DeviceType;
using Kind = DeviceKind<VeskPrinter>;

static const DeviceFactory<VeskPrinter> factory = {
    "VeskPrinter",
    VeskPrinterLogCat,
    "printer",
    "Missing printer name in args",
    {
        Kind::of<DummyPrinter>(Type::Dummy),
        Kind::of<SystemPrinter>(Type::System),
        Kind::of<AtolPrinter>(Type::Atol),
    },
};

VeskPrinter *VeskPrinter::create(const QVariantMap &args, QObject *parent)
{
    return factory.create(args, parent);
}

VeskPrinter *VeskPrinter::create(DeviceType type, const QVariantMap &args, QObject *parent)
{
    return factory.create(type, args, parent);
}

QList<Argument> VeskPrinter::arguments(const QString &typeName)
{
    return factory.arguments(typeName, VeskPrinterLogCat, "printer");
}

} // namespace veskfp
