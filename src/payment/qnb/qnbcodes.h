#pragma once

#include "common/codetable.h"

/// The approvals of a QNB terminal, and other codes that are no refusal.
extern const CodeTable QNBstatusesDesc;
/// Its declines. A code that stands in neither table is a fault.
extern const CodeTable QNBfailedDesc;
