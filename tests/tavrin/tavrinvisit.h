#pragma once

#include "shownkiosk.h"

#include <QtTest>

inline const QString doughnutCode = QStringLiteral("4600000000055"); // 89, with nothing to choose
inline const QString beerCode = QStringLiteral("4600000000116");

inline QVariantMap withLastingOrderNumber(QVariantMap settings)
{
    settings.insert("PostMenu/receiptShowMinimumTimeout", "10m");
    return settings;
}

/// A kiosk in the theme tavrin whose order number stays until it is tapped, and the stretches of a visit to it.
class TavrinKiosk : public ShownKiosk
{
public:
    explicit TavrinKiosk(const QVariantMap &settings = {})
        : ShownKiosk(withLastingOrderNumber(settings), "tavrin")
    {
    }

    void awaitMenu(Guest &guest)
    {
        guest.waits("the session",
                    [&] { return machine.isActive("MENU_BROWSING") && !core().customer()->userSession().isEmpty(); });
    }

    void scanIntoBasket(Guest &guest, const QString &code)
    {
        const int count = basket().count();
        guest.scan(code);
        guest.waits("the scanned good", [&] { return basket().count() > count; });
    }

    /// From the idle screen to the payment, with one doughnut.
    void orderDoughnut(Guest &guest)
    {
        guest.tap("Here");
        awaitMenu(guest);
        scanIntoBasket(guest, doughnutCode);
        guest.tap("menuPage/nextButton");
        guest.tap("cartPage/nextButton");
    }

    void takeOrderNumber(Guest &guest, const QString &shot = {})
    {
        guest.sees("orderNumberPage", shot);
        guest.waits("the receipt", [&] { return machine.isActive("BAKED"); });
        guest.sees("orderNumberPage/" + core().currentOrderNumber());
        guest.tap("orderNumberPage");
        awaitIdle();
    }
};
