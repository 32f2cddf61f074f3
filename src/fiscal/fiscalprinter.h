#pragma once

#include "fiscaltypes.h"
#include "metahelper.h"

#include <QVariantMap>

namespace veskfp
{

/// The vocabulary of full fiscal printers: registrars that also print.
class FiscalPrinter : public MetaHelper<FiscalPrinter>
{
    Q_GADGET

public:
    enum class DeviceType { Dummy = 0, Compound = 1, Atol = 2, Pirit = 3, Shtrikh = 4, RRElectro = 5, RAFP = 6 };
    Q_ENUM(DeviceType)

    /// `Fiscalize` and `FiscalizeReturn` register an electronic receipt without printing it; `PrintReceipt` prints
    /// without registering.
    enum class Operations {
        Idle = 0,
        ShiftOpen = 1,
        ShiftClose = 2,
        Fiscalize = 3,
        FiscalizeReturn = 4,
        PrintReceipt = 5,
        PrintFiscalReceipt = 6,
        PrintFiscalReturnReceipt = 7,
        PrintTemplateDocument = 8,
        PrintTextLines = 9,
        PrintXReport = 10,
        PrintBarcode = 11,
        ValidateMark = 12,
        ClearMarkingTable = 13
    };
    Q_ENUM(Operations)

    struct DeviceTypeInfo {
        DeviceType type = DeviceType::Dummy;
        bool hasShiftStates = false; ///< the device keeps a fiscal shift that must be opened and closed
        bool sendsReceipts = false; ///< the guest gets what `Fiscalize` registers, at the address that comes with it
        bool printsTemplates = false; ///< also for receipts, which then carry all of their template arguments
    };

    struct DeviceInfo {
        MarkingSupport markingSupport = MarkingSupport::None;
    };

    struct DeviceFullInfo {
        DeviceTypeInfo typeInfo;
        DeviceInfo info;
    };

    /// One device's answer to one operation.
    struct OperationResult {
        bool success = false;
        Operations op = Operations::Idle;
        PrintStatuses status;
        QVariantMap data; ///< what the device tells about a printed fiscal receipt
        bool wasStarted = true; ///< false: refused before the device did anything
    };
};

} // namespace veskfp
