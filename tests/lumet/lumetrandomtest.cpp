/*
 * Lets a random guest loose in the lumet theme, with order type, loyalty, coupons, locator and
 * e-mail receipts switched on so that their pages can come up too. The roaming itself is done by
 * letGuestRoam.
 */
#include "randomguest.h"
#include "shownkiosk.h"

#include <QtTest>

class LumetRandomTest : public QObject
{
    Q_OBJECT

private slots:
    void survivesARandomGuest();
};

void LumetRandomTest::survivesARandomGuest()
{
    ShownKiosk kiosk({{"Idle/showOrderTypePage", true},
                      {"Menu/quickAddMode", "Simple"},
                      {"Menu/scanQuickAddMode", "Simple"},
                      {"Loyalty/authEnabled", true},
                      {"Loyalty/couponsEnabled", true},
                      {"PostMenu/showLocatorPage", true},
                      {"General/allowedReceiptDeliveryMethods", "email"}},
                     "lumet");
    letGuestRoam(kiosk, 7, 250, "idlePage");
}

QTEST_MAIN(LumetRandomTest)
#include "lumetrandomtest.moc"
