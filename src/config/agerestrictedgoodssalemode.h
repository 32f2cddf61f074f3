#pragma once

#include "enumholder.h"

/// What happens when a guest chooses a good that minors may not buy: the guest confirms the age, the sale is
/// refused, or a member of the staff shows a card.
class AgeRestrictedGoodsSaleMode
{
    Q_GADGET
    ENUM_HOLDER(Warn, Decline, Verify)
};
