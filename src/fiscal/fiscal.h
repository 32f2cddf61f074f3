#pragma once

#include "fiscaltypes.h"
#include "metahelper.h"

namespace veskfp
{

/// The vocabulary of fiscal-only devices: they register receipts and print nothing.
class Fiscal : public MetaHelper<Fiscal>
{
    Q_GADGET

public:
    enum class DeviceType { Dummy = 0, KSA = 1, Atol = 2, RAF = 3 };
    Q_ENUM(DeviceType)

    enum class Operations {
        Idle = 0,
        ShiftOpen = 1,
        ShiftClose = 2,
        Fiscalize = 3,
        FiscalizeReturn = 4,
        ValidateMark = 5,
        ClearMarkingTable = 6
    };
    Q_ENUM(Operations)

    struct DeviceTypeInfo {
        DeviceType type = DeviceType::Dummy;
        bool hasShiftStates = false; ///< the device keeps a fiscal shift that must be opened and closed
        bool sendsReceipts = false; ///< to the address that comes with them
    };

    struct DeviceInfo {
        MarkingSupport markingSupport = MarkingSupport::None;
    };
};

} // namespace veskfp
