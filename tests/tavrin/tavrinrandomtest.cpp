/*
 * Lets a guest act at random on a kiosk with coupons, quick adding and dish counters switched on,
 * leaving the checks to letGuestRoam.
 */
#include "randomguest.h"
#include "shownkiosk.h"

#include <QtTest>

class TavrinRandomTest : public QObject
{
    Q_OBJECT

private slots:
    void survivesARandomGuest();
};

void TavrinRandomTest::survivesARandomGuest()
{
    ShownKiosk kiosk({{"Loyalty/couponsEnabled", true},
                      {"Menu/scanQuickAddMode", "Simple"},
                      {"Menu/showCounterForDishWithModifiers", true}},
                     "tavrin");
    letGuestRoam(kiosk, 7, 250);
}

QTEST_MAIN(TavrinRandomTest)
#include "tavrinrandomtest.moc"
