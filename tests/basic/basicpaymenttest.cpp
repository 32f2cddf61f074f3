/*
 * Takes guests from a scanned basket through payment by card, QR code or points, and makes the
 * bank, terminal, receipt printer or stock fail on the way. Faults are set up before the step that
 * meets them, and things that hold are released once the screen has been checked. The tests then
 * compare what the guest reads with what was really done, such as the number and amounts of
 * payments and refunds. Sums on screen are in roubles, those at the terminal in hundredths.
 */
#include "basicvisit.h"

class BasicPaymentTest : public QObject
{
    Q_OBJECT

private slots:
    void paysByQrCodeAtTheSecondTry();
    void returnsToTheCartWhenAllIsSoldOut();
    void tellsWhenAPartSellsOutDuringThePayment();
    void speaksOfNoFailureWhenOnlyThePriceHasChanged();
    void triesAnotherCardAndIsRefunded();
    void printsFirstOrTakesNoMoney_data();
    void printsFirstOrTakesNoMoney();
    void tellsOfReceiptThatCannotBeSent();
};

void BasicPaymentTest::paysByQrCodeAtTheSecondTry()
{
    ShownKiosk kiosk(withLastingOrderNumber({{"General/allowedReceiptDeliveryMethods", QStringList{"email"}}}));
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    guest.tap("sendCheckbox");
    guest.tap("checkSendPopup/Print");

    // With no answer to the request, the code stays on screen until its timer ends, and the test
    // fires that timer instead of waiting for it.
    kiosk.tell("ignore holdPayment");
    guest.tap("sbpButton");
    guest.sees("qrCodePaymentPage/paymentCode");
    guest.sees("qrCodePaymentPage/89 ₽", "code");
    kiosk.expire("heldPaymentTimer");
    guest.sees("qrCodePaymentErrorPage", "failed");
    guest.tap("Try again");

    // The bank's answer is lost with the link, and comes when the kiosk asks again.
    guest.tap("sbpButton");
    guest.sees("qrCodePaymentPage/paymentCode");
    // Answers must be back on before the link drops, because the request is repeated after
    // reconnecting and would otherwise get nothing again.
    kiosk.tell("answer holdPayment");
    kiosk.tell("drop");
    leaveOrderNumberPage(kiosk, guest);
    // Asking the bank twice must still complete the order only once, and a QR payment must not
    // reach the card terminal.
    QCOMPARE(kiosk.calls("finalize").size(), 1);
    QCOMPARE(kiosk.terminal().payments.size(), 0);
}

void BasicPaymentTest::returnsToTheCartWhenAllIsSoldOut()
{
    ShownKiosk kiosk(withLastingOrderNumber());
    Guest &guest = kiosk.openForGuest();
    orderDoughnut(kiosk, guest);
    sellOutDuringPayment(kiosk, guest, "sbpButton");
    guest.sees("infoPopup/What was in your order*", "sold out");
    guest.tap("infoPopup/Ok");

    // The visit goes on after everything has sold out: the same guest fills the empty basket again
    // and pays once, for the new goods.
    scanIntoBasket(kiosk, guest, iceCreamCode);
    guest.tap("cartPage/nextButton");
    guest.tap("cardButton");
    leaveOrderNumberPage(kiosk, guest);
    QCOMPARE(kiosk.terminal().payments.size(), 1);
}

void BasicPaymentTest::tellsWhenAPartSellsOutDuringThePayment()
{
    ShownKiosk kiosk(withLastingOrderNumber({{"Loyalty/authEnabled", true},
                                             {"General/externalPaymentTypes", "points"},
                                             {"PostMenu/paymentSelectForOneType", false}}));
    Guest &guest = kiosk.openForGuest();
    order(kiosk, guest, {doughnutCode, iceCreamCode});
    guest.tap("Loyalty card");
    guest.sees("Enter manually");
    guest.scan("12");
    guest.tap("loyaltyChoicePopup/nextButton");
    guest.type("loyaltyPayingPage", "30");
    // Keeps the card payment pending at the terminal until release(), which is called only after
    // the wait has seen it being held.
    kiosk.terminal().holds = true;
    kiosk.tell("RemainingAmountsChanged donut no");
    guest.sees("infoPopup/Part of your order*: Doughnut", "partly sold out");
    guest.tap("infoPopup/Ok");
    guest.tap("Spend bonuses and pay");
    guest.sees("paymentSelectionPage/Sum to pay: 86.10 ₽"); // or only the terminal would say it
    guest.tap("cardButton");
    guest.waits("the terminal", [&] { return kiosk.terminal().isHolding(); });
    kiosk.terminal().release();
    leaveOrderNumberPage(kiosk, guest);
    QCOMPARE(kiosk.terminal().payments.size(), 1);
    // In hundredths: 11610 - 3000 = 8610, the 86.10 ₽ shown on the page. The points are taken off
    // what is left after the doughnut has gone.
    QCOMPARE(kiosk.terminal().payments[0].amount, 11610 - 3000);
}

void BasicPaymentTest::speaksOfNoFailureWhenOnlyThePriceHasChanged()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    order(kiosk, guest, {doughnutCode, iceCreamCode});
    // Doughnut and ice cream cost 89 + 129 = 218. When the doughnut sells out, 129 is left, and
    // the guest is back at the choice of payment with the new sum.
    guest.sees("paymentSelectionPage/Sum to pay: 218 ₽", "sum");
    sellOutBeforeTheCard(kiosk, guest, "cardButton", "fixedPage");
    guest.sees("paymentSelectionPage/Sum to pay: 129 ₽");
}

void BasicPaymentTest::triesAnotherCardAndIsRefunded()
{
    ShownKiosk kiosk(
        withLastingOrderNumber({{"General/externalPaymentTypes", ""}, {"PostMenu/paymentSelectForOneType", false}}));
    Guest &guest = kiosk.openForGuest();
    // Used up in order: the first attempt breaks the terminal, the second is declined, and the
    // third goes through. They are set before ordering because, with these settings, the payment
    // starts without a tap on a card button.
    kiosk.terminal().outcomes << ScriptedTerminal::Error << ScriptedTerminal::Declined;
    kiosk.terminal().holdsRepair = true;
    orderDoughnut(kiosk, guest);

    // A terminal that is not sound yet would refuse the payment, and end the order.
    guest.sees("fixedPage/Trying to fix", "repair");
    QVERIFY(guest.find("fixedPage/Retry") && !guest.find("fixedPage/Retry")->isEnabled());
    kiosk.terminal().release();
    guest.tap("fixedPage/Retry");

    awaitLastFailure(kiosk, guest);
    guest.sees("fixedPage", "declined");
    // A declined card is no broken terminal, so the page must offer another try without speaking
    // of a repair.
    QVERIFY(!guest.find("Trying to fix"));
    // Long enough for the kiosk to ask whether the guest is still there. "No" must keep the order
    // and the chance to retry.
    guest.lingers(20000);
    guest.sees("quitConfirmingDrawer", "still there");
    guest.tap("quitConfirmingDrawer/No");
    guest.tap("fixedPage/Retry");
    leaveOrderNumberPage(kiosk, guest, "order number");

    // Starts a refund with 4321 as its code. The wrong 1111 must leave the page open for another
    // try, and the refund is the full 89 ₽, or 8900.
    kiosk.tell("ReturnPayment 4321");
    guest.type("refundPage", "1111");
    guest.tap("refundPage/Next");
    guest.sees("Check that the code you entered is correct", "wrong code");
    guest.type("refundPage", "4321");
    guest.tap("refundPage/Next");
    guest.sees("completeRefundPage", "refunded");
    guest.tap("completeRefundPage/Ok");
    kiosk.awaitIdle();
    QCOMPARE(kiosk.terminal().refunds.size(), 1);
    QCOMPARE(kiosk.terminal().refunds[0].amount, 8900);
}

void BasicPaymentTest::printsFirstOrTakesNoMoney_data()
{
    QTest::addColumn<QString>("mode");
    QTest::addColumn<int>("payments");

    // The name of the setting is itself the data. The number of payments is both the expected
    // result and what decides whether the test goes through the payment pages.
    QTest::newRow("prefiscal") << "General/prefiscalMode" << 1;
    QTest::newRow("preorder") << "General/preorderMode" << 0;
}

void BasicPaymentTest::printsFirstOrTakesNoMoney()
{
    QFETCH(QString, mode);
    QFETCH(int, payments);
    ShownKiosk kiosk(withLastingOrderNumber({{mode, true}, {"PostMenu/showLocatorPage", true}}));
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    scanIntoBasket(kiosk, guest, doughnutCode);
    guest.tap("menuPage/nextButton");
    guest.tap("promoProductDrawer/No, thanks");
    guest.tap("cartPage/nextButton");
    guest.tap("Without locator");
    if (payments > 0) {
        kiosk.tell("refuse holdPayment");
        guest.tap("sbpButton");
        guest.sees("qrCodePaymentErrorPage");
        // Here the receipt is printed before the money is taken, so a failed payment needs a
        // return receipt. While that one is held in the printer, "Try again" must stay disabled.
        kiosk.registrar().holds = true;
        guest.tap("Try again");
        guest.waits("the return receipt", [&] { return kiosk.registrar().isHolding(); });
        QVERIFY(guest.find("Try again") && !guest.find("Try again")->isEnabled());
        guest.shoot("receipt being cancelled");
        // Holding is switched off before the release, so that the receipt for the card payment
        // that follows is not held as well.
        kiosk.registrar().holds = false;
        kiosk.registrar().release();
        guest.tap("cardButton");
    }
    if (payments == 0)
        guest.sees("orderNumberPage/Please pay for your order*");
    leaveOrderNumberPage(kiosk, guest, "order number");
    QCOMPARE(kiosk.terminal().payments.size(), payments);
}

void BasicPaymentTest::tellsOfReceiptThatCannotBeSent()
{
    ShownKiosk kiosk(
        withLastingOrderNumber({{"General/externalPaymentTypes", ""}, {"PostMenu/paymentSelectForOneType", false}}));
    Guest &guest = kiosk.openForGuest();
    // Set before ordering, because with these settings the terminal is reached without a choice of
    // payment.
    kiosk.terminal().holds = true;
    orderDoughnut(kiosk, guest);
    payAndGetNoMail(kiosk, guest);
    guest.sees("orderNumberPage/Don't forget to pick up your printed receipt");
}

QTEST_MAIN(BasicPaymentTest)
#include "basicpaymenttest.moc"
