#pragma once

#include "classicfp.h"

namespace veskfp
{

/// An RR-Electro registrar on a serial line.
class RRElectro : public ClassicFP
{
    Q_OBJECT

public:
    RRElectro(const QVariantMap &settings, QObject *parent);
};

} // namespace veskfp
