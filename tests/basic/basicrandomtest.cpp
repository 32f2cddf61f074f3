/*
 * Lets a random guest roam through the kiosk once for each set of settings. The test states no
 * expectations of its own: it hands the kiosk to letGuestRoam(), and a failure has to show there
 * or as a crash.
 */
#include "randomguest.h"
#include "shownkiosk.h"

#include <QtTest>

class BasicRandomTest : public QObject
{
    Q_OBJECT

private slots:
    void survivesARandomGuest_data();
    void survivesARandomGuest();
};

void BasicRandomTest::survivesARandomGuest_data()
{
    // A row carries a whole map of settings, so another design can be covered by adding a row,
    // with no change to the test itself.
    QTest::addColumn<QVariantMap>("settings");

    QTest::newRow("first design") << QVariantMap{{"Menu/quickAddMode", "Simple"},
                                                 {"Menu/startPageType", "promo"},
                                                 {"General/allowedReceiptDeliveryMethods", "email"}};
    // Differs from the first row in how dishes are added and in the footer, and switches on
    // loyalty, coupons and the locator page, which opens further pages to the guest.
    QTest::newRow("second design") << QVariantMap{{"Menu/quickAddMode", "Sufficient"},
                                                  {"Menu/scanQuickAddMode", "No"},
                                                  {"Menu/menuFooterMode", "singleFooter"},
                                                  {"Menu/menuProductListType", "threeInOneWithGroups"},
                                                  {"Menu/extendablePackageCardType", 2},
                                                  {"Menu/productSizesDrawerEnabled", true},
                                                  {"Menu/counterForDishInMenuAvailable", true},
                                                  {"Menu/counterForDishInCartPreviewAvailable", true},
                                                  {"Loyalty/authEnabled", true},
                                                  {"Loyalty/couponsEnabled", true},
                                                  {"PostMenu/showLocatorPage", true}};
}

void BasicRandomTest::survivesARandomGuest()
{
    QFETCH(QVariantMap, settings);
    // The settings go in at construction, so each row roams through a kiosk of its own.
    ShownKiosk kiosk(settings);
    letGuestRoam(kiosk, 7, 250);
}

QTEST_MAIN(BasicRandomTest)
#include "basicrandomtest.moc"
