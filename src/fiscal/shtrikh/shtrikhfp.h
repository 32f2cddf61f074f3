#pragma once

#include "classicfp.h"

namespace veskfp
{

/// A Shtrikh-M registrar on a serial line.
class ShtrikhFP : public ClassicFP
{
    Q_OBJECT

public:
    ShtrikhFP(const QVariantMap &settings, QObject *parent);
};

} // namespace veskfp
