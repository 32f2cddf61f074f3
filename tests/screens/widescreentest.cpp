/*
 * Leads a guest through three kiosks to the places where a low screen could cut something off. Two
 * visits order a doughnut, go through the payment selection and end by leaving the kiosk. The
 * third pays by card, asks for a receipt by e-mail and measures the keyboard that this brings up.
 */
#include "../lumet/lumetvisit.h"
#include "../quelm/quelmvisit.h"
#include "../tavrin/tavrinvisit.h"

#include <QQuickWindow>

/// A monitor of 5:4
class WideScreenTest : public QObject
{
    Q_OBJECT

private slots:
    void tavrinOffersEveryWayToPay();
    void quelmOffersEveryWayToPay();
    void lumetShowsTheWholeKeyboard();
};

void WideScreenTest::tavrinOffersEveryWayToPay()
{
    TavrinKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.orderDoughnut(guest);
    guest.sees("paymentSelectionPage", "payment selection");
    guest.tap("preorderButton");
    leaveOrderNumberPage(kiosk, guest, "order number");
}

void WideScreenTest::quelmOffersEveryWayToPay()
{
    QuelmKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.scanDoughnut(guest);
    guest.tap("basketPage/Оплатить");
    guest.sees("paymentSelectionPage", "payment selection");
    guest.tap("paymentSelectionPage/Оплата по QR");
    kiosk.leave(guest);
}

void WideScreenTest::lumetShowsTheWholeKeyboard()
{
    LumetKiosk kiosk({{"General/allowedReceiptDeliveryMethods", "email"}});
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    guest.tap(selection + "cardButton");
    guest.tap("Send e-receipt");
    guest.waits("the last row of keys", [&] {
        const QQuickItem *key = guest.find(selection + "key_Space");
        // The key's rectangle is mapped to window coordinates, so its lower edge can be held
        // against the window's height. A key that is not there yet counts as not fitting.
        return key && key->mapRectToScene(key->boundingRect()).bottom() <= kiosk.screens().window()->height();
    });
}

QTEST_MAIN(WideScreenTest)
#include "widescreentest.moc"
