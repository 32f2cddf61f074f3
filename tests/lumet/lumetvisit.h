#pragma once

#include "shopping.h"

// Stretches of a visit in lumet that the tests of its window walk through.

inline const QString doughnutCode = QStringLiteral("4600000000055"); // 89, with nothing to choose
inline const QString beerCode = QStringLiteral("4600000000116");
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
        QVariantMap all{{"PostMenu/receiptShowMinimumTimeout", "10m"},
                        {"Menu/relatedOnBasket", false},
                        {"Idle/idlePageDisplayMode", "imageRotation"},
                        {"Idle/rotationIntervalTimeout", "1h"}};
        all.insert(settings);
        return all;
    }
};

inline void awaitSession(ShownKiosk &kiosk, Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    const auto isOpen = [&] { return !kiosk.core().customer()->userSession().isEmpty(); };
    guest.waits("the session", isOpen, place);
}

inline void begin(ShownKiosk &kiosk, Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    guest.tap("Tap to start", place);
    awaitSession(kiosk, guest, place);
}

inline void scanAs(ScanMode::Type mode, ShownKiosk &kiosk, Guest &guest, const QString &code,
                   const Guest::Place &place = Guest::Place::current())
{
    const auto listens = [&] { return kiosk.spy.scanMode() == mode; };
    guest.waits("the scanner", listens, place);
    guest.scan(code);
}

inline void scanIntoBasket(ShownKiosk &kiosk, Guest &guest, const QString &code,
                           const Guest::Place &place = Guest::Place::current())
{
    const int count = kiosk.basket().count();
    const auto hasCome = [&] { return kiosk.basket().count() > count; };
    scanAs(ScanMode::Barcode, kiosk, guest, code, place);
    guest.waits("the scanned good", hasCome, place);
}

/// From the menu through the cart.
inline void checkOut(Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    guest.tap("footer/nextButton", place);
    guest.tap("footer/*Pay", place);
}

/// From the idle page to the payment, with one doughnut.
inline void orderDoughnut(ShownKiosk &kiosk, Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    begin(kiosk, guest, place);
    scanIntoBasket(kiosk, guest, doughnutCode, place);
    checkOut(guest, place);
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
    const auto isPrinted = [&] { return kiosk.machine.isActive("BAKED"); };
    guest.waits("the receipt", isPrinted, place);
    guest.sees("orderNumberPopup/" + kiosk.core().currentOrderNumber(), shot, place);
    guest.tap("orderNumberButton", place);
    kiosk.awaitIdle(place);
}
