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

    /// From the idle screen past the basket, with the scanned dishes.
    void order(Guest &guest, const QStringList &codes)
    {
        guest.tap("Here");
        awaitSession(*this, guest);
        for (const QString &code : codes)
            scanIntoBasket(*this, guest, code);
        guest.tap("menuPage/nextButton");
        guest.tap("cartPage/nextButton");
    }

    /// From the idle screen to the payment, with one doughnut.
    void orderDoughnut(Guest &guest) { order(guest, {doughnutCode}); }
};
