#pragma once

#include "enumholder.h"

/// Why the kiosk does not sell, as its maintenance screen tells the staff.
class MaintenanceReason
{
    Q_GADGET
    ENUM_HOLDER(Unknown = 0, FPShiftExpired = 1, FPShiftClosed = 2, FPConnectionError = 3, FPOutOfPaper = 4,
                FPGeneralError = 5, TerminalError = 6, POSConnectionError = 7)
};
