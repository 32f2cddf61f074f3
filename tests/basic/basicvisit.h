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

/// From the idle screen to the payment.
inline void order(ShownKiosk &kiosk, Guest &guest, const QStringList &codes)
{
    begin(kiosk, guest);
    for (const QString &code : codes)
        scanIntoBasket(kiosk, guest, code);
    goToCart(guest);
    guest.tap("cartPage/nextButton");
}

inline void orderDoughnut(ShownKiosk &kiosk, Guest &guest)
{
    order(kiosk, guest, {doughnutCode});
}
