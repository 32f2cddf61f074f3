#pragma once

#include "enumholder.h"

/// How far the link to the back office has come. `Connected` still lacks a terminal id, `Registered` lacks the back
/// office's consent.
class ConnectionState
{
    Q_GADGET
    ENUM_HOLDER(Disconnected, Connecting, Connected, Registered, Authorized)
};
