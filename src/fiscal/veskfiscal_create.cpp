/*
 * Holds the list of fiscal devices that can be made, and passes the static methods of VeskFiscal
 * on to one shared factory.
 */
#include "atol/atolfiscal.h"
#include "devicefactory.h"
#include "dummy/dummyfiscal.h"
#include "ksa/ksafiscal.h"
#include "ra/rafiscal.h"

namespace veskfp
{

using Type = Fiscal::DeviceType;
using Kind = DeviceKind<VeskFiscal>;

// A new device class needs a line here that ties it to its DeviceType; the three methods below
// take their devices from this table alone.
static const DeviceFactory<VeskFiscal> factory = {
    "VeskFiscal",
    VeskFiscalLogCat,
    "fiscal",
    "Missing fiscal name in args",
    {
        Kind::of<DummyFiscal>(Type::Dummy),
        Kind::of<KSAFiscal>(Type::KSA),
        Kind::of<AtolFiscal>(Type::Atol),
        Kind::of<RAFiscal>(Type::RAF),
    },
};

VeskFiscal *VeskFiscal::create(const QVariantMap &args, QObject *parent)
{
    return factory.create(args, parent);
}

VeskFiscal *VeskFiscal::create(DeviceType type, const QVariantMap &args, QObject *parent)
{
    return factory.create(type, args, parent);
}

QList<Argument> VeskFiscal::arguments(const QString &typeName)
{
    return factory.arguments(typeName, VeskFiscalLogCat, "fiscal");
}

} // namespace veskfp
