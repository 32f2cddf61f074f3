#include "shopping.h"

/// "Make combo" on a line of lumet's cart.
class LumetUpgradeTest : public QObject
{
    Q_OBJECT

private slots:
    void comboTakesOnePieceOfALine();
};

void LumetUpgradeTest::comboTakesOnePieceOfALine()
{
    ShownKiosk kiosk({{"Menu/relatedOnBasket", false},
                      {"Menu/quickAddMode", "Sufficient"},
                      {"Menu/showCounterForDishWithModifiers", true}},
                     "lumet");
    Guest &guest = kiosk.openForGuest();
    guest.tap("Tap to start");
    guest.waits("the session", [&] { return !kiosk.core().customer()->userSession().isEmpty(); });
    guest.tap("menuView/good:Hot chicken burger");
    guest.tap("triggerPackagePopup/No, thanks");
    guest.tap("footer/nextButton");
    guest.tap("myCartPage/plusButton");
    guest.tap("myCartPage/plusButton");
    expectBasket(kiosk, guest, {"3 Hot chicken burger"}, 3 * 259);

    guest.tap("myCartPage/Make combo");
    guest.tap("triggerPackagePopup/good:Burger lunch");
    guest.tap("packageView/good:French fries");
    guest.tap("packageView/good:Tea");
    guest.tap("packageView/addButton");
    expectBasket(kiosk, guest, {"2 Hot chicken burger", "1 Burger lunch"}, 2 * 259 + 449);

    guest.tap("myCartPage/Make combo");
    guest.sees("triggerPackagePopup/good:Burger lunch");
    kiosk.basket().remove(kiosk.basket().getFirst());
    guest.seesNo("triggerPackagePopup");
}

QTEST_MAIN(LumetUpgradeTest)
#include "lumetupgradetest.moc"
