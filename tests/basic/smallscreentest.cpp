/*
 * Walks one order from the idle screen to the order number on a kiosk whose theme folder is
 * removed, after checking window size and scale factor.
 */
#include "basicvisit.h"

#include <QQuickWindow>

class SmallScreenTest : public QObject
{
    Q_OBJECT

private slots:
    void sellsWithoutAThemeFolder();
};

void SmallScreenTest::sellsWithoutAThemeFolder()
{
    ShownKiosk kiosk(withLastingOrderNumber());
    kiosk.removeThemeFolder();
    Guest &guest = kiosk.openForGuest();
    QCOMPARE(kiosk.screens().window()->size(), QSize(720, 1280));
    // 2/3 is both 720 / 1080 and 1280 / 1920, so the theme shrinks evenly in width and height.
    QCOMPARE(kiosk.core().sf(), 2.0 / 3);
    guest.shoot("idle");

    begin(kiosk, guest);
    guest.sees("menuPage", "menu");
    guest.tap("menuPage/good:Garden burger");
    guest.sees("extendableProductCard", "card");
    guest.tap("extendableProductCard/Add");
    goToCart(guest);
    guest.shoot("cart");
    guest.tap("cartPage/nextButton");
    guest.sees("paymentSelectionPage", "payment selection");
    guest.tap("cardButton");
    leaveOrderNumberPage(kiosk, guest, "order number");
}

QTEST_MAIN(SmallScreenTest)
#include "smallscreentest.moc"
