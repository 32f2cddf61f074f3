/*
 * Makes one thing go wrong in each run and checks which page the guest is left with. A row names
 * whether it is about a refund, the function that causes the mishap and the path of what must be
 * shown. For a purchase the mishap is arranged before the order; for a refund the order has to
 * succeed first, and the mishap comes just before the money is asked back.
 */
#include "basicvisit.h"
#include "mishaps.h"

class BasicFailureTest : public QObject
{
    Q_OBJECT

private slots:
    void showsEachFailure_data();
    void showsEachFailure();
};

void BasicFailureTest::showsEachFailure_data()
{
    QTest::addColumn<bool>("isRefund");
    QTest::addColumn<Mishap>("mishap");
    QTest::addColumn<QString>("shown");

    QTest::newRow("terminal broken") << false << &breakTerminal << "unfixedPage";
    QTest::newRow("order not placed") << false << &refuseOrder << "orderNumberPage/The order cannot be placed*";
    // The order is placed, and its number is all that the guest has of it.
    QTest::newRow("no receipt") << false << &failReceipt << "orderNumberPage/Printing fiscal receipt error*cashier";
    QTest::newRow("no receipt before the payment")
        << false << &failReceipt << "prefiscalPrintingPage/Could not proceed with order creation";
    QTest::newRow("neither order nor receipt") << false << &failOrderAndReceipt << "allFuckedUpPage";
    QTest::newRow("refund declined") << true << &declineAtTerminal << "incompleteRefundPage";
    QTest::newRow("no refund receipt") << true << &failReturnReceipt << "errorPage/The money was returned*staff";
}

void BasicFailureTest::showsEachFailure()
{
    QFETCH(bool, isRefund);
    QFETCH(Mishap, mishap);
    QFETCH(QString, shown);
    // The expected page also decides the kiosk's mode, so one function, failReceipt, serves two
    // rows that differ in when the receipt is made.
    const bool isPrefiscal = shown.startsWith("prefiscal"); // the receipt comes before the payment
    ShownKiosk kiosk(withLastingOrderNumber({{"General/externalPaymentTypes", ""},
                                             {"PostMenu/paymentSelectForOneType", false},
                                             {"General/prefiscalMode", isPrefiscal}}));
    Guest &guest = kiosk.openForGuest();
    // Ten minutes in milliseconds, so that the timer does not end the error page while the test is
    // looking at it.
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
    // The page must still be there after a while, and not just flash by on the way to another one.
    QVERIFY(guest.find(shown));
    if (mishap == &failReceipt && !isPrefiscal)
        QVERIFY(guest.find("orderNumberPage/" + kiosk.core().currentOrderNumber()));
}

QTEST_MAIN(BasicFailureTest)
#include "basicfailuretest.moc"
