/*
 * Checks how a line of lumet's cart is turned into a combo, and when that is not offered. The
 * first test counts pieces and sums before and after "Make combo". The second edits the demo menu
 * before the guest enters, then compares a scanned bottle with one picked by hand and follows the
 * scanned code to the fiscal receipt.
 */
#include "lumetgoods.h"
#include "lumetvisit.h"

using Operations = veskfp::FiscalPrinter::Operations;

/// "Make combo" and marked goods in lumet's cart.
class LumetUpgradeTest : public QObject
{
    Q_OBJECT

private slots:
    void comboTakesOnePieceOfALine();
    void markedLines();
};

void LumetUpgradeTest::comboTakesOnePieceOfALine()
{
    ShownKiosk kiosk({{"Menu/relatedOnBasket", false},
                      {"Menu/quickAddMode", "Sufficient"},
                      {"Menu/showCounterForDishWithModifiers", true}},
                     "lumet");
    Guest &guest = kiosk.openForGuest();
    guest.tap("Tap to start");
    awaitSession(kiosk, guest);
    guest.tap("menuView/good:Hot chicken burger");
    // The combo is declined in the menu so that it can be made from the cart later.
    guest.tap("triggerPackagePopup/No, thanks");
    guest.tap("footer/nextButton");
    guest.tap("myCartPage/plusButton");
    guest.tap("myCartPage/plusButton");
    // One burger from the menu and two taps on plus make three, 777 in all.
    expectBasket(kiosk, guest, {"3 Hot chicken burger"}, 3 * 259);

    guest.tap("myCartPage/Make combo");
    guest.tap("triggerPackagePopup/good:Burger lunch");
    // Only the side dish and the drink are chosen, as the burger comes from the line in the cart.
    guest.tap("packageView/good:French fries");
    guest.tap("packageView/good:Tea");
    guest.tap("packageView/addButton");
    // One of the three burgers has gone into the lunch: 2 * 259 + 449 = 967.
    expectBasket(kiosk, guest, {"2 Hot chicken burger", "1 Burger lunch"}, 2 * 259 + 449);

    guest.tap("myCartPage/Make combo");
    guest.sees("triggerPackagePopup/good:Burger lunch");
    // The line is removed behind the open popup, which must close because it has nothing left to
    // turn into a combo.
    kiosk.basket().remove(kiosk.basket().getFirst());
    guest.seesNo("triggerPackagePopup");
}

void LumetUpgradeTest::markedLines()
{
    const QString code = "0104600000000109215abcde93dGVz";
    LumetKiosk kiosk({{"General/externalPaymentTypes", ""}, {"PostMenu/paymentSelectForOneType", false}});
    // Lemonade and water get the same combo and the same required option. What sets them apart in
    // the cart is then the scanned code alone.
    editMenu(kiosk, [](QJsonObject &menu) {
        editEntry(menu, "dishPackages", "burger-lunch", [](QJsonObject &lunch) {
            editEntry(lunch, "groups", "lunch-burger", [](QJsonObject &group) {
                group["dishes"] = QJsonArray{QJsonObject{{"id", "lemonade"}}, QJsonObject{{"id", "water"}}};
            });
        });
        // Borrows an option from another dish and makes it compulsory, so that both drinks ask for
        // something.
        QJsonObject required = DemoMenu().dish("margherita")["simpleModifiers"].toArray().first().toObject();
        required["minimumAmount"] = 1;
        for (const char *id : {"lemonade", "water"}) {
            editEntry(menu, "dishes", id, [&](QJsonObject &entry) {
                entry["comboSpecification"] = QJsonArray{"burger-lunch"};
                entry["simpleModifiers"] = QJsonArray{required};
            });
        }
    });
    Guest &guest = enterMenu(kiosk);

    guest.scan(code);
    kiosk.awaitLines({"1 Bottled lemonade"});
    pick(guest, {"Drinks"}, "Still water");
    guest.tap("triggerPackagePopup/No, thanks");
    addDish(guest);
    guest.tap("footer/nextButton");

    // A combo would lose the code that was scanned from the bottle. The water is sold under its GTIN.
    guest.sees(cart + "good:Still water/Make combo");
    guest.seesNo(cart + "good:Bottled lemonade/Make combo");

    // With options it has no minus that would take it out.
    guest.tap(cart + "good:Still water/removeButton");
    guest.tap("productRemovingPopup/Yes");
    kiosk.awaitLines({"1 Bottled lemonade"});

    // Nothing in this theme sets the option that the dish asks for, and the sale must not wait for it.
    guest.tap("footer/*Pay");
    takeOrderNumber(kiosk, guest);
    const auto receipts = kiosk.registrar().registered(Operations::PrintFiscalReceipt);
    QCOMPARE(receipts.size(), 1);
    // The water was removed, so the first position is the lemonade, and it must carry the code
    // exactly as it was scanned.
    QCOMPARE(receipts[0].positions[0].fiscalData.tag2000, code);
}

QTEST_MAIN(LumetUpgradeTest)
#include "lumetupgradetest.moc"
