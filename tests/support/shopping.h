#pragma once

#include "demodata.h"
#include "shownkiosk.h"

#include <QtTest>

// What the tests of visits have in common, in whichever theme.

inline const QString doughnutCode = QStringLiteral("4600000000055"); // 89, with nothing to choose or to cook
inline const QString beerCode = QStringLiteral("4600000000116");
inline const QString iceCreamCode = QStringLiteral("4600000000048"); // 129

/// The settings of a test, with an order number that stays until the test ends the visit.
inline QVariantMap withLastingOrderNumber(QVariantMap settings = {})
{
    settings.insert("PostMenu/receiptShowMinimumTimeout", "10m");
    return settings;
}

/// Waits until the guest is in the menu, and the kiosk has opened their session.
inline void awaitSession(ShownKiosk &kiosk, Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    const auto isOpen
        = [&] { return kiosk.machine.isActive("MENU_BROWSING") && !kiosk.core().customer()->userSession().isEmpty(); };
    guest.waits("the session", isOpen, place);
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

/// Waits until the last of the outcomes that the terminal was given has failed the payment.
inline void awaitLastFailure(ShownKiosk &kiosk, Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    const auto hasFailed = [&] { return kiosk.terminal().outcomes.isEmpty() && kiosk.machine.isActive("TRY_FIX"); };
    guest.waits("the failure", hasFailed, place);
}

/// The kiosk hears of it with the next prices.
inline void sellOut(ShownKiosk &kiosk, const QString &good)
{
    kiosk.tell("RemainingAmountsChanged " + good + " no");
    kiosk.core().storage()->forceSyncBasket();
}

inline void sellOutDoughnuts(ShownKiosk &kiosk, Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    sellOut(kiosk, "donut");
    guest.waits(
        "the doughnut to go", [&] { return !kiosk.lines().contains("1 Doughnut"); }, place);
}

/// Ends a payment at the terminal, which holds it, for a guest who wants the receipt by e-mail. The registrar sends
/// none.
inline void payAndGetNoMail(ShownKiosk &kiosk, Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    kiosk.registrar().lacks = {veskfp::FiscalPrinter::Operations::Fiscalize};
    guest.waits(
        "the terminal", [&] { return kiosk.terminal().isHolding(); }, place);
    kiosk.core().customer()->set_receiptDeliveryMethod(ReceiptDeliveryType::Email);
    kiosk.terminal().release();
}

/// Touches `cardButton`. Before a card is asked for, the restaurant runs out of doughnuts. Nobody may be told then that
/// a payment has failed.
inline void sellOutBeforeTheCard(ShownKiosk &kiosk, Guest &guest, const QString &cardButton,
                                 const QString &errorPage = QStringLiteral("paymentErrorPage"),
                                 const Guest::Place &place = Guest::Place::current())
{
    guest.sees("paymentSelectionPage", {}, place);
    bool tellsOfFailure = false;
    const QObject watch;
    kiosk.machine.connectToEvent("entered.PAYMENT_SELECTION", &watch,
                                 [&](const QScxmlEvent &) { tellsOfFailure = guest.find(errorPage); });
    kiosk.tell("ignore SubmitBasket");
    kiosk.core().storage()->forceSyncBasket();
    guest.tap(cardButton, place);
    guest.sees("paymentPage", {}, place);
    kiosk.tell("answer SubmitBasket");
    sellOutDoughnuts(kiosk, guest, place);
    guest.sees("paymentSelectionPage", {}, place);
    QVERIFY(!tellsOfFailure);
}

inline void awaitReceipt(ShownKiosk &kiosk, Guest &guest, const Guest::Place &place = Guest::Place::current())
{
    const auto isPrinted = [&] { return kiosk.machine.isActive("BAKED"); };
    guest.waits("the receipt", isPrinted, place);
}

/// Touches `qrButton`. While the guest then pays, the restaurant runs out of doughnuts.
inline void sellOutDuringPayment(ShownKiosk &kiosk, Guest &guest, const QString &qrButton,
                                 const Guest::Place &place = Guest::Place::current())
{
    kiosk.tell("ignore holdPayment");
    guest.tap(qrButton, place);
    guest.waits(
        "the payment", [&] { return !kiosk.calls("holdPayment").isEmpty(); }, place);
    kiosk.tell("RemainingAmountsChanged donut no");
    kiosk.tell("answer holdPayment");
    kiosk.tell("drop");
    guest.waits(
        "the new price", [&] { return kiosk.lines().filter("Doughnut").isEmpty(); }, place);
}

/// Ends the visit in a theme whose order number is a page that takes a tap.
inline void leaveOrderNumberPage(ShownKiosk &kiosk, Guest &guest, const QString &shot = {},
                                 const Guest::Place &place = Guest::Place::current())
{
    guest.sees("orderNumberPage", shot, place);
    awaitReceipt(kiosk, guest, place);
    guest.sees("orderNumberPage/" + kiosk.core().currentOrderNumber(), {}, place);
    guest.tap("orderNumberPage", place);
    kiosk.awaitIdle(place);
}

inline void expectBasket(ShownKiosk &kiosk, Guest &guest, const QStringList &lines, double sum,
                         const Guest::Place &place = Guest::Place::current())
{
    const auto holds = [&] { return kiosk.lines() == lines && qFuzzyCompare(kiosk.basket().sum() + 1, sum + 1); };
    guest.waits(QStringLiteral("%1 for %2").arg(lines.join(", ")).arg(sum), holds, place);
}

/// Gives the back office a changed copy of the demo menu.
inline void editMenu(ShownKiosk &kiosk, const std::function<void(QJsonObject &)> &edit)
{
    QJsonObject menu = DemoMenu().directory();
    edit(menu);
    QFile file(kiosk.folder.filePath("menu.json"));
    QVERIFY(file.open(QIODevice::WriteOnly));
    file.write(QJsonDocument(menu).toJson());
    file.close();
    QVERIFY(kiosk.backOffice.answers.menu.load(file.fileName()));
}
