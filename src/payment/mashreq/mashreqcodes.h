#pragma once

#include "common/codetable.h"

#include <QStringList>

/// What a Mashreq terminal reports while it works.
extern const CodeTable statusesDesc;
/// The "ErrorCode" of its result.
extern const CodeTable errorsDesc;
/// Those that blame the card or the guest, and not the terminal: another try may succeed.
extern const QStringList guestErrors;
