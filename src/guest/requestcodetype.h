#pragma once

#include "enumholder.h"

/// What a verification code is requested for. The names are those of the back office.
class RequestCodeType
{
    Q_GADGET
    ENUM_HOLDER(Auth, Register)
};
