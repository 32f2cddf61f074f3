/*
 * Sells a burger on a kiosk whose theme is rotated by 90 degrees, and checks that taps by name
 * still lead to the order number.
 */
#include "basicvisit.h"

class TurnedScreenTest : public QObject
{
    Q_OBJECT

private slots:
    void sellsOnAScreenMountedOnItsSide();
};

void TurnedScreenTest::sellsOnAScreenMountedOnItsSide()
{
    ShownKiosk kiosk(withLastingOrderNumber());
    kiosk.backOffice.answers.theme["rotation"] = 90;
    Guest &guest = kiosk.openForGuest();
    const QQuickItem *theme = guest.find("mainWindow");
    QCOMPARE(theme->size(), QSizeF(1080, 1920));
    // Turned by 90 degrees, the upright theme must cover a scene 1920 wide and 1080 high.
    QCOMPARE(theme->mapRectToScene(theme->boundingRect()).toRect(), QRect(0, 0, 1920, 1080));

    begin(kiosk, guest);
    guest.tap("menuPage/good:Garden burger");
    guest.tap("extendableProductCard/Add");
    // False leaves the drawer open, so that it can be looked at before the tap.
    goToCart(guest, false);
    guest.sees("promoProductDrawer", "drawer");
    guest.tap("promoProductDrawer/No, thanks");
    guest.tap("cartPage/nextButton");
    guest.tap("cardButton");
    leaveOrderNumberPage(kiosk, guest);
}

QTEST_MAIN(TurnedScreenTest)
#include "turnedscreentest.moc"
