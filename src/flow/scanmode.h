#pragma once

#include "enumholder.h"

/// Where a scanned code goes.
class ScanMode
{
    Q_GADGET
    ENUM_HOLDER(Disabled = 0, Barcode = 1, Loyalty = 2, ExtPayment = 3, Admin = 4)
};
