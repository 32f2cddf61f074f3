/*
 * Walks a guest through paying in the lumet theme, by card and by QR code, and through what
 * happens when a step fails. A test builds a LumetKiosk, gets to the payment with orderDoughnut or
 * order, then steers the outcome through the scripted terminal or through kiosk.tell. Failures
 * have to be set up before the tap that sets them off. The two data-driven tests run one body over
 * rows of failures and of events, and the other tests each tell one story from the cart to its
 * end.
 */
#include "lumetvisit.h"
#include "mishaps.h"

class LumetPaymentTest : public QObject
{
    Q_OBJECT

private slots:
    void paysByQrCodeAfterAPrefiscalReceipt();
    void returnsToTheCartWhenAllIsSoldOut();
    void tellsTheNewSumBeforeTheCard();
    void triesAnotherCardAndIsRefunded();
    void givesUpAnOrderOnlyWhenAsked();
    void showsEachFailure_data();
    void showsEachFailure();
    void closesThePopupsWithoutAButton_data();
    void closesThePopupsWithoutAButton();
    void tellsOfReceiptThatCannotBeSent();
};

// With these settings a test goes from "Pay" straight to the terminal, with no tap on a payment
// button in between. Whatever the terminal has to do must therefore be set before the order.
static const QVariantMap cardOnly{{"General/externalPaymentTypes", ""}, {"PostMenu/paymentSelectForOneType", false}};

void LumetPaymentTest::paysByQrCodeAfterAPrefiscalReceipt()
{
    LumetKiosk kiosk({{"General/prefiscalMode", true}, {"General/allowedReceiptDeliveryMethods", "email"}});
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);

    kiosk.tell("refuse holdPayment");
    guest.tap(selection + "sbpButton");
    guest.sees("qrCodePaymentErrorPage", "failed");
    guest.tap("qrCodePaymentErrorPage/Try again");

    // The bank's answer is lost with the link, and comes when the kiosk asks again.
    kiosk.tell("ignore holdPayment");
    guest.tap(selection + "sbpButton");
    guest.sees("qrCodePaymentPage/89 ₽", "code");
    // The wildcard takes 02:50 to 02:59, so the check holds while the seconds move on.
    guest.sees("qrCodePaymentPage/02:5*");
    kiosk.tell("answer holdPayment");
    kiosk.tell("drop");
    takeOrderNumber(kiosk, guest, "order number");
    // The payment was asked for more than once, yet the order must be finalized once, and the card
    // terminal must have had no part in it.
    QCOMPARE(kiosk.calls("finalize").size(), 1);
    QCOMPARE(kiosk.terminal().payments.size(), 0);
}

void LumetPaymentTest::returnsToTheCartWhenAllIsSoldOut()
{
    LumetKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    sellOutDuringPayment(kiosk, guest, selection + "sbpButton");

    guest.tap("infoPopup/Ok");
    // The visit goes on after the popup, so the cart is filled again without a new start from the
    // idle page.
    scanIntoBasket(kiosk, guest, iceCreamCode);
    checkOut(guest);
    guest.tap(selection + "cardButton");
    takeOrderNumber(kiosk, guest);
    QCOMPARE(kiosk.terminal().payments.size(), 1);
}

void LumetPaymentTest::tellsTheNewSumBeforeTheCard()
{
    LumetKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    order(kiosk, guest, {doughnutCode, iceCreamCode});
    guest.sees(selection + "Sum to pay: 218 ₽", "sum");
    // The doughnut costs 89 ₽ and the ice cream 129 ₽, together 218 ₽. The 129 ₽ left afterwards
    // tell that the doughnut went and the ice cream stayed.
    sellOutBeforeTheCard(kiosk, guest, selection + "cardButton", "fixedPage");
    guest.sees(selection + "Sum to pay: 129 ₽");
}

void LumetPaymentTest::triesAnotherCardAndIsRefunded()
{
    LumetKiosk kiosk(cardOnly);
    Guest &guest = kiosk.openForGuest();
    // One outcome is used up by each attempt: the first ends in an error, the second is declined,
    // and the third finds the list empty and succeeds.
    kiosk.terminal().outcomes << ScriptedTerminal::Error << ScriptedTerminal::Declined;
    // Keeps the repair unfinished until release(), so that the disabled button can be looked at.
    kiosk.terminal().holdsRepair = true;
    orderDoughnut(kiosk, guest);

    // A terminal that is not sound yet would refuse the payment, and end the order.
    guest.sees("fixedPage/Trying to fix", "repair");
    // The first half fails the check when there is no such button, before the second half would
    // use a null pointer.
    QVERIFY(guest.find("fixedPage/Retry") && !guest.find("fixedPage/Retry")->isEnabled());
    kiosk.terminal().release();
    guest.tap("fixedPage/Retry");

    awaitLastFailure(kiosk, guest);
    guest.sees("fixedPage", "declined");
    QVERIFY(!guest.find("Trying to fix"));
    // The guest does nothing here, and the question has to come up by itself. Answering "No" must
    // leave the declined payment where it was, ready for another try.
    guest.lingers(20000);
    guest.sees("quitConfirmingDrawer", "still there");
    guest.tap("quitConfirmingDrawer/No");
    guest.tap("fixedPage/Retry");
    takeOrderNumber(kiosk, guest);

    // The number in the command is the code that the guest has to type, so 1111 is turned down and
    // 4321 is taken.
    kiosk.tell("ReturnPayment 4321");
    guest.type("refundPage", "1111");
    guest.sees("Check that the code you entered is correct", "wrong code");
    guest.type("refundPage", "4321");
    guest.sees("completeRefundPage", "refunded");
    guest.tap("completeRefundPage/Ok");
    kiosk.awaitIdle();
    QCOMPARE(kiosk.terminal().refunds.size(), 1);
    // The terminal counts in hundredths of a rouble: 89 ₽ are 8900.
    QCOMPARE(kiosk.terminal().refunds[0].amount, 8900);
}

void LumetPaymentTest::givesUpAnOrderOnlyWhenAsked()
{
    LumetKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    kiosk.tell("refuse holdPayment");
    guest.tap(selection + "sbpButton");
    guest.tap("qrCodePaymentErrorPage/Cancel");
    // "No" must lead back to the error page beneath the question, with its buttons still working.
    guest.tap("quitConfirmingDrawer/No");
    guest.tap("qrCodePaymentErrorPage/Try again");

    kiosk.terminal().outcomes << ScriptedTerminal::Declined;
    guest.tap(selection + "cardButton");
    guest.tap("fixedPage/Cancel");
    guest.tap("quitConfirmingDrawer/No");
    // Two cancellations were begun and taken back, and the cart must not have lost anything by
    // them.
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});

    // The guest has walked away from the question.
    guest.tap("fixedPage/Cancel");
    guest.sees("quitConfirmingDrawer", "give up");
    // Ends the wait at once. The open question has to disappear together with the page it belongs
    // to when the kiosk goes idle.
    kiosk.expire("tryFixTimer");
    kiosk.awaitIdle();
    guest.seesNo("quitConfirmingDrawer");
}

void LumetPaymentTest::showsEachFailure_data()
{
    QTest::addColumn<bool>("isRefund");
    // A function that makes one step fail. It is called by showsEachFailure, and its address also
    // tells the rows apart there.
    QTest::addColumn<Mishap>("mishap");
    QTest::addColumn<QString>("shown");

    QTest::newRow("terminal broken") << false << &breakTerminal << "unfixedPage";
    QTest::newRow("order not placed") << false << &refuseOrder << "orderNumberPopup/The order cannot be placed*";
    // The order is placed, and its number is all that the guest has of it.
    QTest::newRow("no receipt") << false << &failReceipt << "orderNumberPopup/Please contact a cashier";
    QTest::newRow("no receipt before the payment")
        << false << &failReceipt << "prefiscalPrintingPopup/Could not proceed*";
    QTest::newRow("neither order nor receipt") << false << &failOrderAndReceipt << "allFuckedUpPage";
    QTest::newRow("refund declined") << true << &declineAtTerminal << "incompleteRefundPage";
    QTest::newRow("no return receipt") << true << &failReturnReceipt
                                       << "prefiscalPrintingPopup/The money was returned*staff";
    QTest::newRow("refund not confirmed") << true << &refuseRefundConfirmation << "refundErrorPage";
}

void LumetPaymentTest::showsEachFailure()
{
    QFETCH(bool, isRefund);
    QFETCH(Mishap, mishap);
    QFETCH(QString, shown);
    QVariantMap settings = cardOnly;
    // The mode is read from the expected text, so a change of that text in the row also changes
    // the way this test runs.
    const bool isPrefiscal = shown.contains("Could not proceed"); // the receipt comes before the payment
    settings.insert("General/prefiscalMode", isPrefiscal);
    LumetKiosk kiosk(settings);
    Guest &guest = kiosk.openForGuest();
    // Ten minutes in milliseconds, so that the failure does not go away by itself while it is
    // examined. The timer is run out by hand further down.
    kiosk.machine.findChild<QTimer *>("afterErrorTimer")->setInterval(600'000);

    // A sale has to fail on its way, so the mishap comes before the order. A refund needs a sale
    // that went well, so there it comes after the order number was taken.
    if (!isRefund)
        mishap(kiosk);
    orderDoughnut(kiosk, guest);
    if (isRefund) {
        takeOrderNumber(kiosk, guest);
        mishap(kiosk);
        kiosk.tell("ReturnPayment 4321");
        guest.type("refundPage", "4321");
    }
    guest.sees(shown, "failure");
    guest.seesNo("paymentPage");
    // Looks again after a while, since a page that only flashes up would pass the first look.
    guest.lingers(1000);
    QVERIFY(guest.find(shown));
    // Here the order exists although its receipt failed, so the popup must show the number as well
    // as the advice.
    if (mishap == &failReceipt && !isPrefiscal)
        QVERIFY(guest.find("orderNumberPopup/" + kiosk.core().currentOrderNumber()));

    // Nothing of it stays over the kiosk's checks.
    kiosk.tell("BlockTerminal");
    // The block was told first, so the kiosk goes on to maintenance when the failure's time is
    // over.
    kiosk.expire("afterErrorTimer");
    guest.sees("maintenancePage", "maintenance");
    QVERIFY(!guest.find(shown));
}

void LumetPaymentTest::closesThePopupsWithoutAButton_data()
{
    QTest::addColumn<QString>("button");
    QTest::addColumn<QString>("popup");
    // Sent to the state machine in this order, to lead it from the payment to the page in the last
    // column.
    QTest::addColumn<QStringList>("events");
    QTest::addColumn<QString>("page");

    // Nothing on these ways has a popup of its own, which would take the place of the payment's.
    QTest::newRow("card") << "cardButton"
                          << "paymentPage" << QStringList{"TO_PLACING", "PLACING_TO_E", "AFTER_ERROR"}
                          << "maintenancePage";
    QTest::newRow("QR code") << "sbpButton"
                             << "qrCodePaymentPage" << QStringList{"TO_HOMEPAGE"} << "idlePage";
}

void LumetPaymentTest::closesThePopupsWithoutAButton()
{
    QFETCH(QString, button);
    QFETCH(QString, popup);
    QFETCH(QStringList, events);
    QFETCH(QString, page);
    LumetKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    // Both kinds of payment are kept waiting, whichever row runs. Otherwise the popup could be
    // gone before the events are sent.
    kiosk.terminal().holds = true;
    kiosk.tell("ignore holdPayment");
    orderDoughnut(kiosk, guest);
    guest.tap(selection + button);
    guest.sees(popup);

    // The kiosk must be blocked before the events, as the card row is expected to end in
    // maintenance.
    if (page == "maintenancePage")
        kiosk.machine.setDisabled(BlockedFromPos, {});
    // The events bypass the window, so the popup can close only because the state has changed, not
    // because something was tapped.
    for (const QString &event : std::as_const(events))
        kiosk.machine.submitEvent(event);
    guest.sees(page);
    QVERIFY(!guest.find(popup));
}

void LumetPaymentTest::tellsOfReceiptThatCannotBeSent()
{
    LumetKiosk kiosk(cardOnly);
    Guest &guest = kiosk.openForGuest();
    // The terminal has to hold before the order, because the payment begins right after the cart.
    kiosk.terminal().holds = true;
    orderDoughnut(kiosk, guest);
    payAndGetNoMail(kiosk, guest);
    guest.sees("orderNumberPopup/Don't forget to pick up your printed receipt");
}

QTEST_MAIN(LumetPaymentTest)
#include "lumetpaymenttest.moc"
