/*
 * Takes guests through payment by card and by QR code and through the ways it can go wrong:
 * refusals, dishes that sell out meanwhile, impatience, baskets that cost nothing, and failures of
 * terminal, order or receipt. Each test scripts the outcome first, through tell(), the terminal or
 * the registrar, and only then lets the guest pay. Afterwards it compares the page shown with what
 * the terminal and the back office were asked. Several tests run both with the receipt printed
 * last and with it printed first.
 */
#include "mishaps.h"
#include "quelmvisit.h"

class QuelmPaymentTest : public QObject
{
    Q_OBJECT

private slots:
    void paysEachWayAtTheSecondTry_data();
    void paysEachWayAtTheSecondTry();
    void asksForTheRestWhenADishIsSoldOut();
    void tellsTheNewSumBeforeTheCard();
    void letsAWaitingGuestChooseAnew_data();
    void letsAWaitingGuestChooseAnew();
    void asksBeforeAFailedPaymentEndsTheOrder();
    void takesNoMoney_data();
    void takesNoMoney();
    void showsEachFailure_data();
    void showsEachFailure();
};

void QuelmPaymentTest::paysEachWayAtTheSecondTry_data()
{
    QTest::addColumn<bool>("isPrefiscal");

    QTest::newRow("receipt last") << false;
    QTest::newRow("receipt first") << true;
}

// The first visit pays by QR after one refusal, the second by card after an error and a refusal.
// Both run on one kiosk, so the counts at the end cover both.
void QuelmPaymentTest::paysEachWayAtTheSecondTry()
{
    QFETCH(bool, isPrefiscal);
    QuelmKiosk kiosk({{"General/prefiscalMode", isPrefiscal}});
    Guest &guest = kiosk.openForGuest();
    int receiptsPrintedFirst = 0;
    connect(&kiosk.machine, &DieMaschine::enteredPrefPrint, &kiosk, [&] { ++receiptsPrintedFirst; });

    kiosk.scanDoughnut(guest);
    guest.tap("basketPage/Оплатить");
    kiosk.tell("refuse holdPayment");
    guest.tap("Оплата по QR");
    guest.sees("qrErrorPage", "failed");
    // When the receipt comes first, a failed payment leaves one to be taken back. Holding the
    // registrar keeps the kiosk in that step long enough to look at it.
    kiosk.registrar().holds = isPrefiscal;
    guest.tap("qrErrorPage/Повторить оплату");
    if (isPrefiscal) {
        guest.waits("the return receipt", [&] { return kiosk.registrar().isHolding(); });
        guest.sees("qrErrorPage/Пожалуйста, подождите", "receipt");
        // The cancel button is still visible, but the page as a whole is disabled, so it cannot be
        // tapped.
        QVERIFY(guest.find("qrErrorPage/Отмена") && !guest.find("qrErrorPage")->isEnabled());
        // Turned off before the release, so that later receipts are not held up too.
        kiosk.registrar().holds = false;
        kiosk.registrar().release();
    }
    // Leaves the request open so that the page with the code stays up. Once it has been checked,
    // answers are switched on again and the payment has to go through in spite of the drop.
    kiosk.tell("ignore holdPayment");
    guest.tap("Оплата по QR");
    guest.sees("qrCodePaymentPage/89 ₽", "code");
    guest.sees("qrCodePaymentPage/02:*");
    kiosk.tell("answer holdPayment");
    kiosk.tell("drop");
    guest.sees("postCheckoutPageWithoutCooking");
    kiosk.leave(guest);
    QCOMPARE(kiosk.terminal().payments.size(), 0);

    // Used up in this order: an error, then a refusal. After that the script is empty and the
    // third attempt succeeds.
    kiosk.terminal().outcomes << ScriptedTerminal::Error << ScriptedTerminal::Declined;
    kiosk.terminal().holdsRepair = true;
    kiosk.scanDoughnut(guest);
    guest.tap("basketPage/Оплатить");
    guest.tap("Оплата картой");
    guest.sees("paymentPage/Пожалуйста, подождите", "repair");
    kiosk.terminal().release();
    guest.tap("paymentErrorPage/Повторить оплату");
    awaitLastFailure(kiosk, guest);
    guest.tap("paymentErrorPage/Повторить оплату");
    guest.sees("postCheckoutPageWithoutCooking");
    kiosk.leave(guest);
    QCOMPARE(kiosk.terminal().payments.size(), 1);
    // One for each of the two visits: failed attempts must not finalize an order.
    QCOMPARE(kiosk.calls("finalize").size(), 2);
    // Printing first must not happen at all when the receipt comes last.
    QCOMPARE(receiptsPrintedFirst, isPrefiscal ? 3 : 0);
}

void QuelmPaymentTest::asksForTheRestWhenADishIsSoldOut()
{
    QuelmKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.scanDoughnut(guest);
    kiosk.scan(guest, iceCreamCode);
    // Payment may begin only when both goods are in the basket, or the sums below would not fit.
    guest.waits("the ice cream", [&] { return kiosk.basket().count() == 2; });
    guest.tap("basketPage/Оплатить");
    sellOutDuringPayment(kiosk, guest, "Оплата по QR");

    guest.sees("scanErrorPopup/Части товаров*", "partly sold out");
    guest.tap("scanErrorPopup/Ок");
    // The doughnut for 89 is gone from a basket of 218, which leaves the ice cream for 129.
    guest.sees("paymentSelectionPage/129 ₽", "new sum");
    guest.tap("Оплата картой");
    kiosk.leave(guest);
    QCOMPARE(kiosk.terminal().payments.value(0).amount, 12900);
}

// The guest must learn of a changed sum before the card is charged, so a dish that sells out leads
// back to the choice of payment.
void QuelmPaymentTest::tellsTheNewSumBeforeTheCard()
{
    QuelmKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.scanDoughnut(guest);
    kiosk.scan(guest, iceCreamCode);
    guest.waits("the ice cream", [&] { return kiosk.basket().count() == 2; });
    guest.tap("basketPage/Оплатить");
    sellOutBeforeTheCard(kiosk, guest, "Оплата картой");
    guest.tap("scanErrorPopup/Ок");
    guest.sees("paymentSelectionPage/129 ₽");

    // The rest may go while the guest is choosing how to pay.
    sellOut(kiosk, "ice-cream");
    guest.sees("scanErrorPopup/Товаров из*", "sold out");
    guest.tap("scanErrorPopup/Ок");
    guest.tap("Оплата картой");
    // Nothing is left to pay for, so the tap on the card button ends at the empty basket instead
    // of the terminal.
    guest.sees("basketPage/Отсканируйте товары");
}

void QuelmPaymentTest::letsAWaitingGuestChooseAnew_data()
{
    QTest::addColumn<bool>("isPrefiscal");

    QTest::newRow("receipt last") << false;
    QTest::newRow("receipt first") << true;
}

// A guest who is tired of waiting for the QR code cancels and pays by card. The money must be
// taken once only.
void QuelmPaymentTest::letsAWaitingGuestChooseAnew()
{
    QFETCH(bool, isPrefiscal);
    QuelmKiosk kiosk({{"General/prefiscalMode", isPrefiscal}});
    Guest &guest = kiosk.openForGuest();
    kiosk.scanDoughnut(guest);
    guest.tap("basketPage/Оплатить");
    kiosk.tell("ignore holdAuth");
    guest.tap("Оплата по QR");
    // Cancelling earlier would test the selection page at rest rather than the wait for an answer.
    guest.waits("the back office", [&] { return kiosk.machine.isActive("AUTH_PROC"); });
    guest.shoot("waiting");
    // The second tap must not lead on from the selection page to the basket, because the card
    // button is tapped next.
    guest.tapTwice("paymentSelectionPage/Отмена", 200);
    guest.tap("Оплата картой");
    kiosk.leave(guest);
    QCOMPARE(kiosk.terminal().payments.size(), 1);
}

void QuelmPaymentTest::asksBeforeAFailedPaymentEndsTheOrder()
{
    QuelmKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.terminal().outcomes << ScriptedTerminal::Declined;
    kiosk.tell("refuse holdPayment");

    // The card comes first and uses up the one refusal in the terminal's script. The refusal of QR
    // payments was set up before the loop and serves the second round.
    for (const QString page : {"paymentErrorPage", "qrErrorPage"}) {
        kiosk.scanDoughnut(guest);
        guest.tap("basketPage/Оплатить");
        guest.tap(page == "qrErrorPage" ? "Оплата по QR" : "Оплата картой");
        guest.tap(page + "/Отмена");
        guest.sees("quitDrawer/Отменить заказ?", "quit");
        guest.tap("quitDrawer/Нет");
        guest.seesNo("quitDrawer");
        // After "Нет" the order has to be intact, so that the guest can still try again.
        QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
        guest.tap(page + "/Отмена");
        guest.tap("quitDrawer/Да, отменить");
        kiosk.awaitIdle();
        guest.seesNo("quitDrawer");
    }
}

void QuelmPaymentTest::takesNoMoney_data()
{
    QTest::addColumn<QVariantMap>("settings");
    QTest::addColumn<bool>("isFree");

    QTest::newRow("free") << QVariantMap() << true;
    QTest::newRow("free, receipt first") << QVariantMap{{"General/prefiscalMode", true}} << true;
    // The basket does have a price here, but payment is left to the till.
    QTest::newRow("preorder") << QVariantMap{{"General/preorderMode", true}} << false;
}

void QuelmPaymentTest::takesNoMoney()
{
    QFETCH(QVariantMap, settings);
    QFETCH(bool, isFree);
    QuelmKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();

    kiosk.scanDoughnut(guest);
    if (isFree) {
        // The coupon belongs to the customer's session, so that has to exist first.
        awaitSession(kiosk, guest);
        kiosk.core().customer()->addCoupon("GIFT");
        // The gift has to arrive before the doughnut goes, or the basket would be empty in
        // between. The doughnut is then found by its price of 89 ₽, which the gift does not have.
        guest.waits("the gift", [&] { return kiosk.basket().count() == 2; });
        guest.tap("basketPage/good:89 ₽/minusButton");
    }
    guest.tap(isFree ? "basketPage/Оплатить" : "basketPage/Заказать");
    if (isFree)
        guest.sees("postCheckoutPage*");
    else // The till asks for the number.
        guest.sees("postCheckoutPage/Оплатите заказ*", "unpaid");
    kiosk.leave(guest);
    QCOMPARE(kiosk.terminal().payments.size(), 0);
}

// Each row pairs a function that causes the trouble with the page it has to lead to. An asterisk
// stands for any text.
void QuelmPaymentTest::showsEachFailure_data()
{
    QTest::addColumn<bool>("isRefund");
    QTest::addColumn<Mishap>("mishap");
    QTest::addColumn<QString>("shown");

    QTest::newRow("terminal broken") << false << &breakTerminal << "errorPage/Терминал не подтвердил оплату*";
    QTest::newRow("order not placed") << false << &refuseOrder << "errorPage/Заказ оплачен, но*";
    QTest::newRow("no receipt") << false << &failReceipt << "errorPage/Заказ ?* принят, но чек не напечатан*";
    QTest::newRow("neither order nor receipt") << false << &failOrderAndReceipt << "allFuckedUpPage";
    QTest::newRow("refund declined") << true << &declineAtTerminal << "errorPage/Терминал не подтвердил возврат*";
    QTest::newRow("no refund receipt") << true << &failReturnReceipt << "errorRefundPage/Деньги возвращены*";
}

void QuelmPaymentTest::showsEachFailure()
{
    QFETCH(bool, isRefund);
    QFETCH(Mishap, mishap);
    QFETCH(QString, shown);
    QuelmKiosk kiosk(QVariantMap{{"General/externalPaymentTypes", ""}});
    Guest &guest = kiosk.openForGuest();
    // Ten minutes, so that the error page cannot close by itself while it is examined.
    kiosk.machine.findChild<QTimer *>("afterErrorTimer")->setInterval(600'000);

    // Trouble with a payment has to be set up before the guest pays. For a refund it comes after a
    // good payment, as there would be nothing to return otherwise.
    if (!isRefund)
        mishap(kiosk);
    kiosk.scanDoughnut(guest);
    guest.tap("basketPage/Оплатить");
    if (isRefund) {
        kiosk.leave(guest);
        mishap(kiosk);
        // The number is the code that the guest has to enter afterwards.
        kiosk.tell("ReturnPayment 4");
        guest.type("enterCodePage", "4");
        guest.shoot("code");
        guest.tap("Готово");
    }
    guest.sees(shown, "page");
    // The page has to stay: another one replacing it within the second would mean that the error
    // was only passed through.
    guest.lingers(1000);
    QVERIFY(guest.find(shown));
}

QTEST_MAIN(QuelmPaymentTest)
#include "quelmpaymenttest.moc"
