#pragma once

#include "money.h"

namespace veskfp
{

/// One of the VAT rates that an ATOL registrar knows.
struct AtolTax {
    int type; ///< its number in the driver library
    int rate; ///< as a position names it
    const char *sumLabel;

    /// Null, after a log line, for a rate that the registrar does not know.
    static const AtolTax *taxFromDec(dec::decimal<2> rate);
    /// What the order summary takes for such a rate.
    static const AtolTax *fallback();

    /// What the order summary shows for lines of this sum: the VAT in them, or without VAT the sum itself.
    dec::decimal<2> shownFor(dec::decimal<2> sum) const;
};

} // namespace veskfp
