#pragma once

#include "common/codetable.h"

/// The "TransactionResponse" of the Sabb plug-in. A code that stands in no table is a decline.
extern const CodeTable successCodes;
extern const CodeTable failedCodes;
extern const CodeTable errorsCodes;
