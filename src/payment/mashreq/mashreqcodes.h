#pragma once

#include "common/codetable.h"

/// What a Mashreq terminal reports while it works.
extern const CodeTable statusesDesc;
/// The "ErrorCode" of its result.
extern const CodeTable errorsDesc;
