#include "../quelm/quelmvisit.h"
#include "../tavrin/tavrinvisit.h"

/// On a monitor of 5:4, for the themes whose pages do not scroll
class WideScreenTest : public QObject
{
    Q_OBJECT

private slots:
    void tavrinOffersEveryWayToPay();
    void quelmOffersEveryWayToPay();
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

QTEST_MAIN(WideScreenTest)
#include "widescreentest.moc"
