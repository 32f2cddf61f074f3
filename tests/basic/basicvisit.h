#pragma once

#include "shownkiosk.h"

#include <QtTest>

// Stretches of a visit in the default theme that many tests walk through.

inline const QString doughnutCode = QStringLiteral("4600000000055"); // 89, with nothing to choose
inline const QString beerCode = QStringLiteral("4600000000116");

/// Enters the menu, and waits until the kiosk has opened the guest's session.
inline void begin(ShownKiosk &kiosk, Guest &guest)
{
    guest.tap("Here");
    guest.waits("the session", [&] { return !kiosk.core().customer()->userSession().isEmpty(); });
}

inline void scanIntoBasket(ShownKiosk &kiosk, Guest &guest, const QString &code)
{
    const int count = kiosk.basket().count();
    guest.waits("the scanner", [&] { return kiosk.spy.scanMode() == ScanMode::Barcode; });
    guest.scan(code);
    guest.waits("the scanned good", [&] { return kiosk.basket().count() > count; });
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

inline void takeOrderNumber(ShownKiosk &kiosk, Guest &guest, const QString &shot = {})
{
    guest.sees("orderNumberPage", shot);
    guest.waits("the receipt", [&] { return kiosk.machine.isActive("BAKED"); });
    guest.sees("orderNumberPage/" + kiosk.core().currentOrderNumber());
    guest.tap("orderNumberPage");
    kiosk.awaitIdle();
}

/// The settings of a test, with an order number that stays until it is tapped.
inline QVariantMap with(QVariantMap settings)
{
    settings.insert("PostMenu/receiptShowMinimumTimeout", "10m");
    return settings;
}
