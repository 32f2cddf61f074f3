#pragma once

#include "fiscaltypes.h"
#include "piritframe.h"

/// What the registrar's replies say. Each function writes its findings to the log.
namespace veskfp::pirit
{

struct StatusFlags {
    bool fatal = false;
    bool started = false; ///< has had its start of work since it was switched on
    ShiftState shift = ShiftState::Error;
    bool documentOpen = false;
};

/// Nothing for a reply that is no success or cannot be read.
std::optional<StatusFlags> readStatusFlags(const Reply &reply);
bool readPrinterOk(const Reply &reply);
bool readStorageOk(const Reply &reply);
bool readIsFM(const Reply &reply);

/// The success or the error of an intact reply. False for a command that the driver never sends.
bool logOutcome(const Reply &reply);
void logLastError(const Reply &reply);
void logShiftInfo(const Reply &reply);
void logLastDocument(const Reply &reply);
/// 0 when the reply does not tell it.
unsigned lastDocument(const Reply &reply);

/// The counters that go to the log before a shift is closed.
QList<int> shiftCounters();
/// False when the reply is not that counter's.
bool logShiftCounter(int counter, const Reply &reply);

} // namespace veskfp::pirit
