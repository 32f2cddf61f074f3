#pragma once

#include "shopping.h"

// What the tests of the default theme's menu and cards have in common.

inline const QString dish = QStringLiteral("extendableProductCard/");
inline const QString combo = QStringLiteral("extendablePackageCard/");

inline Guest &enterMenu(ShownKiosk &kiosk)
{
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    return guest;
}

inline void openCart(Guest &guest)
{
    guest.tap("menuPage/Pay");
    guest.tap("promoProductDrawer/No, thanks");
}

inline void addBothDesigns()
{
    QTest::addColumn<int>("design");
    QTest::newRow("1") << 1;
    QTest::newRow("2") << 2;
}
