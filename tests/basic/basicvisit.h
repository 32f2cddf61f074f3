#pragma once

#include "shopping.h"

// Stretches of a visit in the default theme that many tests walk through.

/// Enters the menu, and waits until the kiosk has opened the guest's session.
inline void begin(ShownKiosk &kiosk, Guest &guest)
{
    guest.tap("Here");
    awaitSession(kiosk, guest);
}

inline void goToCart(Guest &guest, bool declinesPromo = true)
{
    guest.tap("Pay");
    guest.sees("cartPage");
    if (declinesPromo)
        guest.tap("promoProductDrawer/No, thanks");
}

/// From the idle screen to the payment, with one doughnut.
inline void orderDoughnut(ShownKiosk &kiosk, Guest &guest)
{
    begin(kiosk, guest);
    scanIntoBasket(kiosk, guest, doughnutCode);
    goToCart(guest);
    guest.tap("cartPage/nextButton");
}
