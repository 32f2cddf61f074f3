#pragma once

#include "markingtype.h"

#include <QObject>

namespace veskfp
{

// A namespace can have its Q_NAMESPACE in one file only, so the enumerations lie in inline ones of their own.
inline namespace veskfp_1
{
Q_NAMESPACE

/// The fiscal shift of a device. `Expired` is open for longer than the device allows.
enum class ShiftState { Undefined = 0, Closed = 1, Opened = 2, Expired = 3, Error = 4 };
Q_ENUM_NS(ShiftState)
} // namespace veskfp_1

inline namespace veskfp_2
{
Q_NAMESPACE

enum class BarcodeType { QR = 0, Ean13 = 1 };
Q_ENUM_NS(BarcodeType)
} // namespace veskfp_2

inline namespace veskfp_5
{
Q_NAMESPACE

/// The health of a device; no flag set means ready. What only a person can fix is waited out: `NotConnectedAuto` and
/// `OutOfPaper`. Everything else the device is asked to repair itself.
enum class DeviceStatus {
    OK = 0,
    UnfixableError = 1,
    NotInitialized = 2,
    NotConnected = 4,
    NotConnectedAuto = 8,
    DocumentOpened = 16,
    PaperNearEnd = 32,
    OutOfPaper = 64
};
Q_DECLARE_FLAGS(DeviceStatuses, DeviceStatus)
Q_FLAG_NS(DeviceStatuses)
Q_DECLARE_OPERATORS_FOR_FLAGS(DeviceStatuses)
} // namespace veskfp_5

inline namespace veskfp_6
{
Q_NAMESPACE

/// How far a receipt got before a failure.
enum class PrintStatus {
    Undefined = 0,
    PrefiscalPrinted = 1,
    FDOpened = 2,
    FDClosed = 4,
    FDFiscalized = 8,
    FDPrinted = 16,
    PostfiscalPrinted = 32,
    /// The device has not said whether the receipt is registered. The next try at it asks before it registers anything.
    InDoubt = 64
};
Q_DECLARE_FLAGS(PrintStatuses, PrintStatus)
Q_FLAG_NS(PrintStatuses)
Q_DECLARE_OPERATORS_FOR_FLAGS(PrintStatuses)
} // namespace veskfp_6

} // namespace veskfp
