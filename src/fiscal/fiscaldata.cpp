#include "fiscaldata.h"

namespace veskfp
{

QVariantMap FiscalData::toMap() const
{
    return {
        {QStringLiteral("marked"), QVariant::fromValue(marked)},
        {QStringLiteral("tag2108"), tag2108},
        {QStringLiteral("tag1212"), tag1212},
        {QStringLiteral("tag1023"), tag1023.toString()},
        {QStringLiteral("tag2000"), tag2000},
        {QStringLiteral("tag1262"), tag1262},
        {QStringLiteral("tag1263"), tag1263},
        {QStringLiteral("tag1264"), tag1264},
        {QStringLiteral("tag1265"), tag1265},
        {QStringLiteral("adgCode"), adgCode},
        {QStringLiteral("dep"), dep},
    };
}

} // namespace veskfp
