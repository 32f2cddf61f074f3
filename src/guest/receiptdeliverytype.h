#pragma once

#include "enumholder.h"

/// How the guest wants the receipt.
class ReceiptDeliveryType
{
    Q_GADGET
    ENUM_HOLDER(Paper, Email, Sms)
};
