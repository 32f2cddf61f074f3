#include "wholekiosk.h"

#include <QTest>

class SaleTest : public QObject
{
    Q_OBJECT

private slots:
    void sellsByCard()
    {
        WholeKiosk kiosk({{"Terminal/type", "Dummy"}, {"FP/type", "Dummy"}});
        QVERIFY(kiosk.start());
        kiosk.machine.submitEvent("START");
        QVERIFY(kiosk.waitFor("MENU_BROWSING"));
        kiosk.core().storage()->addGoodToBasket("tea");
        QVERIFY(kiosk.waitUntil([&] { return kiosk.core().storage()->synchronized(); }));
        kiosk.machine.toPaymentPhase();
        kiosk.machine.toPaymentPhase();
        kiosk.core().customer()->selectPaymentType("card");
        QVERIFY(kiosk.waitFor("BAKED"));
        QCOMPARE(kiosk.core().currentOrderNumber(), "1");
        kiosk.machine.onTapOrderNumber();
        QVERIFY(kiosk.waitForIdle());
    }
};

QTEST_MAIN(SaleTest)
#include "saletest.moc"
