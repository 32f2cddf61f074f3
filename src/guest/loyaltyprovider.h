#pragma once

#include "enumholder.h"

/// The loyalty system behind the back office. The names are those of the back office.
class LoyaltyProvider
{
    Q_GADGET
    ENUM_HOLDER(None, IikoCard, LoyaltyPlant, PremiumBonus, MindBox, SailPlayLoyalty, PrimeHill, UDS)
};
