#pragma once

#include "shopping.h"

// What the tests of lumet's menu, pages of goods and cart have in common.

inline const QString dish = QStringLiteral("productView/");
inline const QString combo = QStringLiteral("packageView/");
inline const QString cart = QStringLiteral("myCartPage/");

inline Guest &enterMenu(ShownKiosk &kiosk)
{
    Guest &guest = kiosk.openForGuest();
    guest.tap("Tap to start");
    guest.sees("menuPage/good:*");
    awaitSession(kiosk, guest);
    return guest;
}

/// Opens a good. The last of the categories is its own; the wheel shows only three to either side of the current one.
inline void pick(Guest &guest, const QStringList &categories, const QString &name,
                 const Guest::Place &place = Guest::Place::current())
{
    for (const QString &category : categories)
        guest.tap("categoryView/category:" + category, place);
    guest.lingers(1000);
    guest.tap("menuView/good:" + name, place);
}

inline void addDish(Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    guest.tap(dish + "addButton", place);
    guest.seesNo("productView", place);
}

inline void declineRelated(Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    guest.tap("relatedProductsPopup/No, thanks", place);
}

inline void awaitProperty(Guest &guest, const QString &path, const char *name, const QVariant &value,
                          const Guest::Place &place = Guest::Place::current())
{
    const auto holds = [&] { return guest.find(path) && guest.find(path)->property(name) == value; };
    guest.waits(QStringLiteral("%1 of %2 to be %3").arg(name, path, value.toString()), holds, place);
}
