#pragma once

#include "metahelper.h"

#include <QObject>

namespace veskfp
{

/// The vocabulary of plain printers.
class Printer : public MetaHelper<Printer>
{
    Q_GADGET

public:
    enum class DeviceType { Dummy = 0, System = 1, Atol = 2 };
    Q_ENUM(DeviceType)

    enum class Operations {
        Idle = 0,
        PrintReceipt = 1,
        PrintReturnReceipt = 2,
        PrintTemplateDocument = 3,
        PrintTextLines = 4,
        PrintBarcode = 5
    };
    Q_ENUM(Operations)

    struct DeviceTypeInfo {
        DeviceType type = DeviceType::Dummy;
        bool hasShiftStates = false;
        bool printsTemplates = true;
    };

    struct DeviceInfo {
    };
};

} // namespace veskfp
