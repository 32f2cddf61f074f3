#pragma once

#include "shopping.h"

/// A kiosk in the theme tavrin whose order number stays until it is tapped.
class TavrinKiosk : public ShownKiosk
{
public:
    explicit TavrinKiosk(const QVariantMap &settings = {})
        : ShownKiosk(withLastingOrderNumber(settings), "tavrin")
    {
    }

    /// From the idle screen to the payment, with one doughnut.
    void orderDoughnut(Guest &guest)
    {
        guest.tap("Here");
        awaitSession(*this, guest);
        scanIntoBasket(*this, guest, doughnutCode);
        guest.tap("menuPage/nextButton");
        guest.tap("cartPage/nextButton");
    }
};
