#pragma once

#include "common/codetable.h"

namespace HalykResultCodes
{

extern const CodeTable success;
extern const CodeTable failed;
/// Also holds the approvals that come with a condition, such as a partial sum: the kiosk cannot act on them.
extern const CodeTable error;

} // namespace HalykResultCodes
