#pragma once

#include "shopping.h"

// Stretches of a visit in lumet that the tests of its window walk through.

inline const QString loyalty = QStringLiteral("loyaltyChoicePopup/");
inline const QString selection = QStringLiteral("paymentSelectionPage/");

/// A kiosk whose order number stays until it is tapped, and whose cart suggests nothing.
class LumetKiosk : public ShownKiosk
{
public:
    explicit LumetKiosk(const QVariantMap &settings = {})
        : ShownKiosk(withDefaults(settings), "lumet")
    {
    }

private:
    static QVariantMap withDefaults(const QVariantMap &settings)
    {
        QVariantMap all = withLastingOrderNumber({{"Menu/relatedOnBasket", false},
                                                  {"Idle/idlePageDisplayMode", "imageRotation"},
                                                  {"Idle/rotationIntervalTimeout", "1h"}});
        all.insert(settings);
        return all;
    }
};

inline void begin(ShownKiosk &kiosk, Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    guest.tap("Tap to start", place);
    awaitSession(kiosk, guest, place);
}

/// From the menu through the cart.
inline void checkOut(Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    guest.tap("footer/nextButton", place);
    guest.tap("footer/*Pay", place);
}

/// From the idle page to the payment.
inline void order(ShownKiosk &kiosk, Guest &guest, const QStringList &codes,
                  const Guest::Place &place = Guest::Place::current())
{
    begin(kiosk, guest, place);
    for (const QString &code : codes)
        scanIntoBasket(kiosk, guest, code, place);
    checkOut(guest, place);
}

inline void orderDoughnut(ShownKiosk &kiosk, Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    order(kiosk, guest, {doughnutCode}, place);
}

/// At "Pay", with an account that needs a code to pay with points.
inline void logInByCard(ShownKiosk &kiosk, Guest &guest)
{
    guest.sees(loyalty + "Loyalty card", "choice");
    guest.tap(loyalty + "Loyalty card");
    guest.sees("Enter manually", "card");
    scanAs(ScanMode::Loyalty, kiosk, guest, "9990001");
    guest.sees("You have successfully logged*", "identified");
    guest.tap(loyalty + "Apply");
}

inline void spendPoints(Guest &guest, const QString &points, const Guest::Place &place = Guest::Place::current())
{
    guest.type("loyaltyPaymentPage", points, place);
    guest.shoot("points");
    guest.tap("Spend bonuses and pay", place);
}

inline void takeOrderNumber(ShownKiosk &kiosk, Guest &guest, const QString &shot = {},
                            const Guest::Place &place = Guest::Place::current())
{
    awaitReceipt(kiosk, guest, place);
    guest.sees("orderNumberPopup/" + kiosk.core().currentOrderNumber(), shot, place);
    guest.tap("orderNumberButton", place);
    kiosk.awaitIdle(place);
}
