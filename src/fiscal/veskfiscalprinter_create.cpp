#include "atol/atolfp.h"
#include "compound/compoundfp.h"
#include "devicefactory.h"
#include "dummy/dummyfp.h"
#include "pirit/piritfp.h"
#include "ra/rafiscalprinter.h"
#include "shtrikh/rrelectro.h"
#include "shtrikh/shtrikhfp.h"
#include "veskprinter.h"

namespace veskfp
{

using Type = FiscalPrinter::DeviceType;
using Kind = DeviceKind<VeskFiscalPrinter>;

static const DeviceFactory<VeskFiscalPrinter> factory = {
    "VeskFiscalPrinter",
    VeskFiscalPrinterLogCat,
    "FP",
    nullptr,
    {
        Kind::of<DummyFP>(Type::Dummy),
        Kind::of<CompoundFP>(Type::Compound),
        Kind::of<AtolFP>(Type::Atol),
        Kind::of<PiritFP>(Type::Pirit),
        Kind::of<ShtrikhFP>(Type::Shtrikh),
        Kind::of<RRElectro>(Type::RRElectro),
        Kind::of<RAFiscalPrinter>(Type::RAFP),
    },
};

VeskFiscalPrinter *VeskFiscalPrinter::create(const QVariantMap &args, QObject *parent)
{
    return factory.create(args, parent);
}

VeskFiscalPrinter *VeskFiscalPrinter::create(DeviceType type, const QVariantMap &args, QObject *parent)
{
    return factory.create(type, args, parent);
}

QList<Argument> VeskFiscalPrinter::arguments(const QString &typeName)
{
    return factory.arguments(typeName, VeskPrinterLogCat, "printer");
}

} // namespace veskfp
