#include "basicvisit.h"

class BasicFailureTest : public QObject
{
    Q_OBJECT

private slots:
    void showsEachFailure_data();
    void showsEachFailure();
};

using Operations = veskfp::FiscalPrinter::Operations;
using Mishap = std::function<void(ShownKiosk &)>;
Q_DECLARE_METATYPE(Mishap)

void BasicFailureTest::showsEachFailure_data()
{
    QTest::addColumn<bool>("isRefund");
    QTest::addColumn<Mishap>("mishap");
    QTest::addColumn<QString>("shown");

    QTest::newRow("terminal broken") << false << Mishap([](ShownKiosk &kiosk) {
        kiosk.terminal().outcomes << ScriptedTerminal::Error;
        kiosk.terminal().isFixable = false;
    }) << "unfixedPage";
    QTest::newRow("order not placed") << false << Mishap([](ShownKiosk &kiosk) { kiosk.tell("refuse finalize"); })
                                      << "orderNumberPage/The order cannot be placed*";
    QTest::newRow("no receipt") << false << Mishap([](ShownKiosk &kiosk) {
        kiosk.registrar().failures.insert(Operations::PrintFiscalReceipt, {});
    }) << "prefiscalPrintingPage/Printing fiscal receipt error";
    QTest::newRow("neither order nor receipt") << false << Mishap([](ShownKiosk &kiosk) {
        kiosk.tell("refuse finalize");
        kiosk.registrar().failures.insert(Operations::PrintFiscalReceipt, {});
    }) << "allFuckedUpPage";
    QTest::newRow("refund declined") << true << Mishap([](ShownKiosk &kiosk) {
        kiosk.terminal().outcomes << ScriptedTerminal::Error;
    }) << "incompleteRefundPage";
    QTest::newRow("no refund receipt") << true << Mishap([](ShownKiosk &kiosk) {
        kiosk.registrar().failures.insert(Operations::PrintFiscalReturnReceipt, {});
    }) << "errorPage/The money was returned*";
}

void BasicFailureTest::showsEachFailure()
{
    QFETCH(bool, isRefund);
    QFETCH(Mishap, mishap);
    QFETCH(QString, shown);
    ShownKiosk kiosk(
        withLastingOrderNumber({{"General/externalPaymentTypes", ""}, {"PostMenu/paymentSelectForOneType", false}}));
    Guest &guest = kiosk.openForGuest();
    kiosk.machine.findChild<QTimer *>("afterErrorTimer")->setInterval(600'000);

    if (!isRefund)
        mishap(kiosk);
    orderDoughnut(kiosk, guest);
    if (isRefund) {
        leaveOrderNumberPage(kiosk, guest);
        mishap(kiosk);
        kiosk.tell("ReturnPayment 4321");
        guest.type("refundPage", "4321");
        guest.tap("refundPage/Next");
    }
    guest.sees(shown, "page");
    guest.lingers(1000);
    QVERIFY(guest.find(shown));
}

QTEST_MAIN(BasicFailureTest)
#include "basicfailuretest.moc"
