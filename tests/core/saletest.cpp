/*
 * Plays whole visits at the kiosk against a scripted terminal, registrar and back office, and
 * checks what is charged, booked, printed, stored and reported. A typical test calls start(), then
 * order(), which leads to the choice of payment, then choose(), and at last takeOrder() or
 * dismiss() for an error page. Trouble is scripted beforehand through treat(), failures or
 * outcomes, and slow moments are reached by ending timers by name. The basket counts in whole
 * units as double, whereas terminal, bookings and receipts count in hundredths, so 289.0 there is
 * 28900 here. kiosk.session still names the last visit after the guest has gone, which is how
 * stored orders are found.
 */
#include "counter.h"
#include "fpmanager.h"

#include <QSignalSpy>
#include <QSqlQuery>

// Each test creates its own Counter, so orders, messages and faults do not pass from one to
// another. A test with a _data() twin runs once per row, and the twin has to declare each fetched
// column with the same name and type.
class SaleTest : public QObject
{
    Q_OBJECT

private slots:
    void sellsWithSimulatedDevices();
    void sellsByCard();
    void showsNoFormerGuestsPicture();
    void storesPaidOrderBeforeItsSlip();
    void keepsSlipForItsOwnReceipt();
    void printsKeptSlipBehindReceiptWithoutIt_data();
    void printsKeptSlipBehindReceiptWithoutIt();
    void printsKeptSlipOfFailedReceipt_data();
    void printsKeptSlipOfFailedReceipt();
    void triesAgainAfterTerminalTrouble_data();
    void triesAgainAfterTerminalTrouble();
    void takesRestAfterPartPayment_data();
    void takesRestAfterPartPayment();
    void sellsBasketThatPointsPay();
    void asksForMoneyWhenOrderIsNoLongerFree();
    void waitsForCouponBeforeCard_data();
    void waitsForCouponBeforeCard();
    void looksUpAnAccountOnlyWithinASession();
    void asksAnewWhenHeldOrderGetsCheaper_data();
    void asksAnewWhenHeldOrderGetsCheaper();
    void cancelsHoldWithBadAnswer_data();
    void cancelsHoldWithBadAnswer();
    void holdsOncePerGuest();
    void cancelsHoldAtOnceForCard();
    void asksAnewWhenHeldPaymentGoesWithHold();
    void letsGuestOrderOnWithLateHold();
    void givesUpUnansweredHold_data();
    void givesUpUnansweredHold();
    void placesHeldOrderThatIsNotPricedInTime();
    void reportsHoldThatIsNotCancelled();
    void submitsBasketUntilItIsPriced_data();
    void submitsBasketUntilItIsPriced();
    void sellsWithGiftThatLacksChoice();
    void reportsPaymentThatBackOfficeRefuses();
    void cancelsHeldPaymentsOfGuestWhoLeaves_data();
    void cancelsHeldPaymentsOfGuestWhoLeaves();
    void keepsVisitOnWayBackFromPayment();
    void checksTerminalThatWasLeftBroken();
    void endsSessionThatStartsAfterGuestLeft();
    void pricesCartWhenDishSellsOut_data();
    void pricesCartWhenDishSellsOut();
    void pricesCartOnceMoreAfterNews();
    void asksAnewWhenPreorderGetsCheaper_data();
    void asksAnewWhenPreorderGetsCheaper();
    void takesPreorder_data();
    void takesPreorder();
    void waitsForPriceInPreorderMode_data();
    void waitsForPriceInPreorderMode();
    void leavesRestToCashDesk();
    void sendsNobodyToCashDeskForNothing();
    void tellsNumberWithoutTemplates_data();
    void tellsNumberWithoutTemplates();
    void sendsElectronicReceipt();
    void printsReceiptThatCannotBeSent();
    void checksAndRemovesMarkedGoods();
    void beginsVisitWithEarliestScan();
    void keepsCardInPlaceOfGoodOutOfLog();
    void sendsFailedOrderAgain_data();
    void sendsFailedOrderAgain();
    void offersRefusedOrderAgain_data();
    void offersRefusedOrderAgain();
    void offersEachOrderUntilItIsTaken();
    void passesOverUnansweredOrder();
    void sellsBesideRequestThatEndsLink_data();
    void sellsBesideRequestThatEndsLink();
    void repeatsOthersApartFromRequestThatEndsLink();
    void sendsPaidOrderThatStoreHasMissed_data();
    void sendsPaidOrderThatStoreHasMissed();
    void sendsOrderAgainWhoseStoreFailsLater();
    void registersNothingForFailedPreorder();
    void keepsPresentOrderWhenResendIsAnsweredLate();
    void repairsJammedReceipt_data();
    void repairsJammedReceipt();
    void leavesReceiptInDoubtToStaff();
    void waitsForSlowPrinterBeforeCleaningUp();
    void learnsAfterErrorThatPrinterIsWellAgain();
    void repairsReceiptWithNextShift();
    void skipsPrintActionThatFails();
    void printsPaymentReceiptBehindReceipt();
};

void SaleTest::sellsWithSimulatedDevices()
{
    // Both devices are the kiosk's own simulations here, so the proof of the sale is the payment
    // that the back office has booked.
    Counter kiosk({{"Terminal/type", "Dummy"}, {"FP/type", "Dummy"}});
    QVERIFY(kiosk.start());
    QVERIFY(kiosk.core().isPinpadDummy() && kiosk.core().isFiscalPrinterDummy());

    QVERIFY(kiosk.buyByCard());
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"Card", 28900}}));
}

void SaleTest::sellsByCard()
{
    Counter kiosk({{"PostMenu/showLocatorPage", true}});
    QVERIFY(kiosk.start());
    QVERIFY(kiosk.order({"classic-burger", "nuggets"}));
    // Has to be set before the payment, because finalize carries the number along.
    kiosk.customer().set_locatorNum("17");
    kiosk.choose("card");

    // The order number and the picture are looked at while the kiosk shows them, since takeOrder()
    // ends the visit.
    QVERIFY(kiosk.waitFor("BAKED"));
    QCOMPARE(kiosk.core().currentOrderNumber(), "1");
    QCOMPARE(kiosk.core().finalScreenImage(), "finalScreenImage");
    QVERIFY(QFileInfo(kiosk.folder.filePath("media/finalScreenImage")).size() > 0);
    QVERIFY(kiosk.takeOrder());

    // The burger for 289.00 and the nuggets for 179.90 make 468.90. The same 46890 has to turn up
    // at the terminal, at the back office and in the lines of the receipt.
    QCOMPARE(kiosk.terminal().payments.at(0).amount, 46890);
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"Card", 46890}}));
    QCOMPARE(kiosk.calls("finalize"),
             (QList{QJsonObject{{"locatorNum", "17"}, {"paidOnKiosk", true}, {"userSession", kiosk.session}}}));
    QCOMPARE(kiosk.receipts().size(), 1);
    QCOMPARE(linesSum(kiosk.receipts()[0]), 46890);
    QCOMPARE(kiosk.receipts()[0].templateArgs["orderNum"], "1");
    QCOMPARE(kiosk.printedText(), (QStringList{"APPROVED 1", "Enjoy your meal!"}));
    const QVariantMap stored = kiosk.storedOrder(kiosk.session);
    // Both flags are needed: the back office has the order, and its receipt is registered. One of
    // them missing would leave work for later.
    QVERIFY(stored["sendStatus"].toBool() && stored["fiscalizeStatus"].toBool());

    // Nothing of the guest may be left for the next one, and the scanner has to be ready for goods
    // again.
    QVERIFY(kiosk.basket().isEmpty() && kiosk.customer().userSession().isEmpty());
    QCOMPARE(kiosk.spy.scanMode(), ScanMode::Barcode);
    QCOMPARE(kiosk.messages(), QStringList());
}

void SaleTest::showsNoFormerGuestsPicture()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    const QString picture = kiosk.folder.filePath("media/finalScreenImage");
    QVERIFY(QFile::remove(picture) && QDir().mkdir(picture)); // nothing can be stored there any more
    // Created only after the first sale, which may announce its own picture. A directory now takes
    // the place of the file, so the second sale can store none and must not announce one.
    QSignalSpy shown(&kiosk.core(), &Core::finalScreenImageChanged);
    QVERIFY(kiosk.buyByCard());
    QCOMPARE(shown.count(), 0);
}

void SaleTest::storesPaidOrderBeforeItsSlip()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.registrar().holds = true;
    kiosk.choose("card");
    // The registrar is stuck with the slip at this moment, and the order has to be in the store
    // already with its payment. Otherwise a crash during printing would lose an order that is
    // paid.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.registrar().isHolding(); }));
    QVERIFY(kiosk.storedOrder(kiosk.session)["paymentInfo"].toString().contains("289"));

    // The slip's failure ends the fiscal session, and the receipt gets a new one.
    kiosk.registrar().failures[Operations::PrintTextLines] = {};
    // The failure has to be set before release(), because the waiting slip goes on at once and
    // would otherwise be printed.
    kiosk.registrar().release();
    QVERIFY(kiosk.takeOrder());
    QCOMPARE(kiosk.receipts().size(), 1);
}

void SaleTest::keepsSlipForItsOwnReceipt()
{
    // With this setting the slip goes into the arguments of the receipt's template instead of
    // being printed at once. It has to be used up by the first guest, or the second, who pays by
    // QR code, would get it.
    Counter kiosk({{"Printing/printSlipsAfterReceipts", true}});
    QVERIFY(kiosk.start() && kiosk.buyByCard());
    QVERIFY(kiosk.order());
    kiosk.choose("sbp");
    QVERIFY(kiosk.takeOrder());

    QCOMPARE(kiosk.receipts().at(0).templateArgs["Slip"].toStringList(), QStringList{"APPROVED 1"});
    QCOMPARE(kiosk.receipts().at(1).templateArgs["Slip"].toStringList(), QStringList());
    // bookedPayments() tells of the last visit only, so the card payment of the first guest does
    // not appear.
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"SBP", 28900}}));
}

void SaleTest::printsKeptSlipBehindReceiptWithoutIt_data()
{
    QTest::addColumn<bool>("isElectronic");
    QTest::newRow("printed by a device without templates") << false;
    QTest::newRow("electronic") << true;
}

void SaleTest::printsKeptSlipBehindReceiptWithoutIt()
{
    // Neither row has a printed receipt made from a template that could carry the slip: one
    // registers it electronically, the other has a device without templates. The slip is then
    // printed as plain text, ahead of the farewell.
    QFETCH(bool, isElectronic);
    Counter kiosk({{"Printing/printSlipsAfterReceipts", true}});
    QVERIFY(kiosk.start() && kiosk.order());
    if (isElectronic)
        kiosk.customer().set_receiptDeliveryMethod(ReceiptDeliveryType::Email);
    else
        kiosk.registrar().lacks = {Operations::PrintTemplateDocument};
    kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());
    QCOMPARE(kiosk.printedText(), (QStringList{"APPROVED 1", "Enjoy your meal!"}));
}

void SaleTest::printsKeptSlipOfFailedReceipt_data()
{
    QTest::addColumn<bool>("isElectronic");
    QTest::newRow("registered, but not printed") << false;
    QTest::newRow("electronic") << true;
}

void SaleTest::printsKeptSlipOfFailedReceipt()
{
    QFETCH(bool, isElectronic);
    Counter kiosk({{"Printing/printSlipsAfterReceipts", true}});
    QVERIFY(kiosk.start() && kiosk.order());
    if (isElectronic)
        kiosk.customer().set_receiptDeliveryMethod(ReceiptDeliveryType::Email);
    // Both failures are set for both rows, and each row meets the one that fits its kind of
    // receipt. FDFiscalized stands for a receipt that is registered although its printing failed.
    kiosk.registrar().failures
        = {{Operations::Fiscalize, {}}, {Operations::PrintFiscalReceipt, PrintStatus::FDFiscalized}};
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("FISCAL_ERROR") && kiosk.waitForIdle());
    // The slip must not be lost with the receipt that should have carried it. The farewell does
    // not appear after an error.
    QCOMPARE(kiosk.printedText(), QStringList{"APPROVED 1"});
}

void SaleTest::triesAgainAfterTerminalTrouble_data()
{
    QTest::addColumn<int>("outcome");
    QTest::addColumn<int>("incidents");
    // A declined card is no fault of the terminal and is not reported. In the last row the same
    // failure arrives in two ways, and still only one message may result.
    QTest::newRow("declined") << int(ScriptedTerminal::Declined) << 0;
    QTest::newRow("error") << int(ScriptedTerminal::Error) << 1;
    QTest::newRow("refused") << int(ScriptedTerminal::SilentRefusal) << 1;
    QTest::newRow("refused, and signalled as well") << int(ScriptedTerminal::Refusal) << 1;
}

void SaleTest::triesAgainAfterTerminalTrouble()
{
    QFETCH(int, outcome);
    QFETCH(int, incidents);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    // The outcome applies to the first attempt only. The next one succeeds, and it is the single
    // entry in payments.
    kiosk.terminal().outcomes << ScriptedTerminal::Outcome(outcome);
    // Plays a guest who tries again as soon as the terminal is repaired.
    connect(&kiosk.machine, &DieMaschine::fixed, &kiosk.machine, &DieMaschine::paymentRetry);
    kiosk.choose("card");

    QVERIFY(kiosk.takeOrder());
    QCOMPARE(kiosk.terminal().payments.size(), 1);
    QCOMPARE(kiosk.messages().count("Payment error"), incidents);
}

void SaleTest::takesRestAfterPartPayment_data()
{
    QTest::addColumn<QString>("type");
    QTest::addColumn<QString>("key");
    QTest::newRow("by card") << "card"
                             << "Card";
    QTest::newRow("by QR code") << "sbp"
                                << "SBP";
}

void SaleTest::takesRestAfterPartPayment()
{
    QFETCH(QString, type);
    QFETCH(QString, key);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order({"classic-burger", "nuggets"}));
    // An uneven sum, because 468.90 less 100.01 has no exact double value. The rest has to become
    // 36889 by rounding, where cutting off could lose a hundredth.
    QVERIFY(kiosk.redeem(100.01));
    QCOMPARE(kiosk.state(), "PAYMENT_SELECTION");
    kiosk.choose(type);
    QVERIFY(kiosk.takeOrder());

    QCOMPARE(kiosk.bookedPayments(), (Booked{{"GIFT_CARD", 10001}, {key, 36889}}));
    // Only the QR code needs another hold, for the rest. With the card, the last hold is still
    // that of the gift card, for 10001.
    QCOMPARE(kiosk.calls("holdPayment").last()["paymentSum"], type == "sbp" ? 36889 : 10001);
    // The gift card's share is taken off the lines of the receipt: 46890 less 10001 is 36889,
    // which equals the money that the receipt registers.
    QCOMPARE(linesSum(kiosk.receipts().at(0)), 36889);
    QCOMPARE(fiscalPaymentsSum(kiosk.receipts().at(0)), 36889);
    QVERIFY(kiosk.calls("cancelPayment").isEmpty());
}

void SaleTest::sellsBasketThatPointsPay()
{
    Counter kiosk;
    kiosk.backOffice.answers.loyaltyProvider = "IikoCard";
    QVERIFY(kiosk.start());
    // A dialogue that opens by itself asks for the card before the registrar's session is open.
    kiosk.loyaltyMachine.submitEvent("loyalty.ui.open");
    QVERIFY(kiosk.waitUntil([&] { return kiosk.loyaltyMachine.isActive("loyalty.ui.configure"); }));
    kiosk.customer().set_selectedType(Customer::card);
    QVERIFY(kiosk.beginVisit());
    // The dialogue had asked for the card before the visit began, and it must still be waiting for
    // one when the session is there.
    QCOMPARE(kiosk.spy.scanMode(), ScanMode::Loyalty);
    kiosk.data().addGoodToBasket("ice-cream");
    emit kiosk.spy.loyaltyScanned("1234567");
    // The ice cream costs 129.00, and with the account a tenth less, 116.10. Waiting for this sum
    // makes sure that the discount has arrived before the points are spent.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.customer().isActive() && kiosk.basket().sum() == 116.1; }));

    kiosk.machine.toPaymentPhase();
    kiosk.choose("points");
    QVERIFY(kiosk.waitFor("EXT_CONF"));
    kiosk.customer().set_paymentAmount(116.1);
    kiosk.machine.toExtPaymentProc();
    QVERIFY(kiosk.waitFor("PAYMENT_SELECTION"));
    // The points have paid everything, so there is no further payment to choose and the guest just
    // goes on.
    kiosk.passWithoutPayment();
    QVERIFY(kiosk.takeOrder());

    QVERIFY(kiosk.terminal().payments.isEmpty());
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"loyalty", 11610}}));
    // A receipt is registered even so, but its lines add up to nothing, since no money was taken.
    QCOMPARE(linesSum(kiosk.receipts().at(0)), 0);
    QVERIFY(kiosk.storedOrder(kiosk.session)["sendStatus"].toBool());
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.calls("loyaltyLogout").isEmpty(); }));
    QCOMPARE(kiosk.calls("loyaltyLogout")[0]["userSession"], kiosk.session);
    // The account belongs to the visit. If name or guest information stayed, the next guest would
    // see them.
    QVERIFY(kiosk.customer().name().isEmpty() && kiosk.core().guestInfo().isEmpty());
}

void SaleTest::asksForMoneyWhenOrderIsNoLongerFree()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    // The discount is set at the back office, and the kiosk learns of it only from the answer to
    // the basket that it submits anew.
    const auto price = [&](int discount) {
        kiosk.backOffice.answers.orders.setDiscount(kiosk.session, discount);
        kiosk.data().forceSyncBasket();
    };
    price(100);
    QVERIFY(kiosk.waitUntil([&] { return kiosk.basket().remainingSum() == 0; }));
    // This change is not waited for. The kiosk still takes the order for free when the guest goes
    // on, and it has to find out about the 289.00 before it places the order.
    price(0);
    QSignalSpy choices(&kiosk.machine, &DieMaschine::enteredPaymentSelection);
    kiosk.passWithoutPayment();
    QVERIFY(kiosk.waitUntil([&] { return !choices.isEmpty(); }));
    QCOMPARE(kiosk.basket().remainingSum(), 289.0);
    kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"Card", 28900}}));
}

void SaleTest::waitsForCouponBeforeCard_data()
{
    QTest::addColumn<QString>("coupon");
    QTest::addColumn<qint64>("charge");
    // A tenth off 28900 leaves 26010. The refused coupon changes nothing, so the full sum is
    // charged.
    QTest::newRow("accepted") << "SAVE" << qint64(26010);
    QTest::newRow("refused") << "OLD" << qint64(28900);
}

void SaleTest::waitsForCouponBeforeCard()
{
    QFETCH(QString, coupon);
    QFETCH(qint64, charge);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    // The delay lets the guest choose the card before the coupon is answered. Charging at once
    // would take the sum without the discount.
    kiosk.backOffice.treat("addCoupon", {.delay = 300});
    kiosk.customer().addCoupon(coupon);
    QSignalSpy choices(&kiosk.machine, &DieMaschine::enteredPaymentSelection);
    kiosk.choose("card");
    // Either way is right: with the accepted coupon the sum changes and the kiosk asks again how
    // to pay, with the refused one it goes straight on to BAKED.
    QVERIFY(kiosk.waitUntil([&] { return !choices.isEmpty() || kiosk.machine.isActive("BAKED"); }));
    if (!choices.isEmpty()) // with the new sum
        kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"Card", charge}}));
    // What was charged has to be just what the back office wants for this order, with nothing left
    // open.
    QCOMPARE(kiosk.backOffice.answers.orders.rest(kiosk.session), 0);
}

void SaleTest::looksUpAnAccountOnlyWithinASession()
{
    Counter kiosk;
    kiosk.backOffice.answers.loyaltyProvider = "IikoCard";
    kiosk.backOffice.treat("loyaltyCheck", ignored);
    QVERIFY(kiosk.start());
    kiosk.loyaltyMachine.submitEvent("loyalty.ui.open");
    QVERIFY(kiosk.waitUntil([&] { return kiosk.loyaltyMachine.isActive("loyalty.ui.configure"); }));
    kiosk.customer().set_selectedType(Customer::card);
    emit kiosk.spy.loyaltyScanned("1234567");
    // The dialogue is at its check already, but there is no session yet that the request could
    // name. It has to go out only after beginVisit(), with the session in it.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.loyaltyMachine.isActive("loyalty.rpc.check"); }));

    QVERIFY(kiosk.beginVisit());
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.calls("loyaltyCheck").isEmpty(); }));
    QCOMPARE(kiosk.calls("loyaltyCheck")[0]["userSession"], kiosk.session);
    QCOMPARE(kiosk.spy.scanMode(), ScanMode::Disabled); // the impatient guest's card is no good
}

void SaleTest::asksAnewWhenHeldOrderGetsCheaper_data()
{
    // The guest holds a payment by QR code while the nuggets sell out. stillHeld is what may stay
    // booked afterwards, and rest is what is still to be paid. A giftCard of 0 means that none is
    // used.
    QTest::addColumn<QStringList>("goods");
    QTest::addColumn<double>("giftCard");
    QTest::addColumn<Booked>("stillHeld");
    QTest::addColumn<double>("rest");

    QTest::newRow("one of two dishes") << QStringList{"classic-burger", "nuggets"} << 0.0 << Booked() << 289.0;
    // 468.90 becomes 289.00 without the nuggets. The gift card of 100.00 still fits into that and
    // stays, which leaves 189.00.
    QTest::newRow("the gift card stays") << QStringList{"classic-burger", "nuggets"} << 100.0
                                         << Booked{{"GIFT_CARD", 10000}} << 189.0;
    // The ice cream alone costs 129.00, less than the 150.00 held on the gift card. That hold is
    // therefore cancelled as well, and the full 129.00 is open again.
    QTest::newRow("the gift card was too much as well")
        << QStringList{"ice-cream", "nuggets"} << 150.0 << Booked() << 129.0;
    QTest::newRow("the only dish") << QStringList{"nuggets"} << 0.0 << Booked() << 0.0;
}

void SaleTest::asksAnewWhenHeldOrderGetsCheaper()
{
    QFETCH(QStringList, goods);
    QFETCH(double, giftCard);
    QFETCH(Booked, stillHeld);
    QFETCH(double, rest);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order(goods) && (giftCard == 0 || kiosk.redeem(giftCard)));
    // The dish is stopped just when the hold arrives, so the kiosk has asked for the old sum and
    // learns of the new one only afterwards.
    const auto stopDish = connect(&kiosk.backOffice, &BackOfficeServer::received, [&](const QJsonObject &message) {
        if (message["method"] == "holdPayment")
            kiosk.backOffice.answers.menu.setAllowedForSale("nuggets", false);
    });
    kiosk.choose("sbp");
    QVERIFY(kiosk.waitFor("EXT_PROC"));
    // Both conditions are needed: the external payment has to be over, and its page has to be
    // left.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.machine.isActive("EXTERNAL_IDLE") && kiosk.state() != "EXT_PAY"; }));
    disconnect(stopDish);

    QCOMPARE(kiosk.state(), "PAYMENT_SELECTION");
    QCOMPARE(kiosk.basket().remainingSum(), rest);
    // The hold for the old sum must have been cancelled, or the guest would pay twice after
    // choosing the card.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.bookedPayments() == stillHeld; }));
    if (rest == 0)
        return;
    kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());
    // The rest is a double, for example 189.0, and has to be rounded to 18900 hundredths for the
    // comparison.
    QCOMPARE(kiosk.terminal().payments.at(0).amount, qRound64(rest * 100));
    QCOMPARE(kiosk.backOffice.answers.orders.rest(kiosk.session), 0);
}

void SaleTest::cancelsHoldWithBadAnswer_data()
{
    QTest::addColumn<QJsonObject>("answer");
    const QJsonObject withoutReference;
    // Only the JSON of the prepared answers is passed on. The test wraps it into a treatment
    // again.
    QTest::newRow("without a reference") << held(28900, {}, withoutReference).refusal;
    QTest::newRow("the plug-in has failed") << internalError.refusal;
}

void SaleTest::cancelsHoldWithBadAnswer()
{
    QFETCH(QJsonObject, answer);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    // Booked by hand, as if the back office had taken the payment before its answer went wrong.
    // The kiosk cannot know whether this happened, so it has to cancel in any case.
    kiosk.backOffice.answers.orders.addPayment(kiosk.session, "SBP", 28900);
    kiosk.backOffice.treat("holdPayment", {.refusal = answer});
    kiosk.choose("sbp");
    QVERIFY(kiosk.waitFor("EXT_ERR"));
    QVERIFY(kiosk.waitUntil([&] { return kiosk.bookedPayments().isEmpty(); }));
    kiosk.machine.toExternalCancel();
    QVERIFY(kiosk.waitFor("PAYMENT_SELECTION"));
    kiosk.choose("card");
    QVERIFY(kiosk.waitFor("BAKED"));
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"Card", 28900}}));
    // One cancellation is enough. A second could hit a later payment of the same kind.
    QCOMPARE(kiosk.calls("cancelPayment").size(), 1);
}

/// The guest does not wait until the back office has answered.
static bool turnFromHold(Counter &kiosk)
{
    // Earlier holds, such as the one for a gift card, count as well, so the function waits for one
    // more than there were.
    const int holds = kiosk.calls("holdPayment").size();
    if (!kiosk.waitUntil([&] { return kiosk.calls("holdPayment").size() > holds; }))
        return false;
    kiosk.machine.callOffExtPayment();
    // The change applies to later holds and repeats. The one that was called off stays unanswered
    // until it is sent again.
    kiosk.backOffice.treat("holdPayment", {});
    return kiosk.waitFor("PAYMENT_SELECTION");
}

static bool turnFromQrCode(Counter &kiosk)
{
    // The delay of an hour outlasts the test. Unlike an ignored request, a delayed one is booked
    // at once and only its answer stays out.
    kiosk.backOffice.treat("holdPayment", {.delay = 3'600'000});
    kiosk.choose("sbp");
    return turnFromHold(kiosk);
}

void SaleTest::holdsOncePerGuest()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    // The coupon stays unanswered as well, so that two requests are waiting when the guest comes
    // back to the QR code.
    kiosk.backOffice.treat("addCoupon", {.delay = 3'600'000});
    kiosk.customer().addCoupon("OLD");
    QVERIFY(turnFromQrCode(kiosk));
    kiosk.backOffice.treat("addCoupon", {});
    QSignalSpy coupon(&kiosk.customer(), &Customer::addCouponFailed);

    kiosk.choose("sbp");
    // Sends the unanswered requests again after 50 ms, which are now answered normally.
    kiosk.core().findChild<QTimer *>("resendTimer")->start(50);
    QVERIFY(kiosk.waitUntil([&] { return coupon.size() == 1; }) && kiosk.takeOrder());
    // The second choice of the QR code has to take up the hold that already exists. A new one
    // would book 28900 twice.
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"SBP", 28900}}));
}

void SaleTest::cancelsHoldAtOnceForCard()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order() && turnFromQrCode(kiosk));
    // With an hour on this timer, a cancellation that shows up now cannot have waited for it. Only
    // then is the timer ended, so that the card payment can go on.
    kiosk.core().findChild<QTimer *>("paymentDelayTimer")->setInterval(3'600'000);
    kiosk.choose("card");
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.calls("cancelPayment").isEmpty(); }));
    kiosk.expire("paymentDelayTimer");
    QVERIFY(kiosk.takeOrder());
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"Card", 28900}}));
}

void SaleTest::asksAnewWhenHeldPaymentGoesWithHold()
{
    Counter kiosk;
    // The gift card takes 100.00 and leaves 189.00. Another payment by gift card is then held and
    // called off.
    QVERIFY(kiosk.start() && kiosk.order() && kiosk.redeem(100));
    kiosk.backOffice.treat("holdPayment", {.delay = 3'600'000});
    kiosk.choose("giftcard");
    QVERIFY(kiosk.waitFor("AUTH_INIT"));
    kiosk.machine.submitEvent("TO_PROC");
    QVERIFY(kiosk.waitFor("EXT_CONF"));
    kiosk.machine.toExtPaymentProc();
    QVERIFY(turnFromHold(kiosk));

    QSignalSpy choices(&kiosk.machine, &DieMaschine::enteredPaymentSelection);
    kiosk.choose("card"); // for 189.00, but both gift cards are cancelled together
    // The cancellation takes away the 100.00 as well, so the sum rises to 289.00. The kiosk has to
    // ask again before the terminal sees any amount.
    QVERIFY(kiosk.waitUntil([&] { return choices.size() == 1; }));
    QCOMPARE(kiosk.basket().remainingSum(), 289);
    QVERIFY(kiosk.terminal().payments.isEmpty());
}

void SaleTest::letsGuestOrderOnWithLateHold()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order() && turnFromQrCode(kiosk));
    kiosk.machine.submitEvent("TO_MENU_BROWSING");
    QVERIFY(kiosk.waitFor("MENU_BROWSING"));
    kiosk.core().findChild<QTimer *>("resendTimer")->start(50); // the repeat is answered at once
    // Both have to be true: the late payment covers the burger, and the basket agrees with the
    // back office. Only then is something new added.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.basket().remainingSum() == 0 && kiosk.data().synchronized(); }));

    kiosk.data().addGoodToBasket("nuggets");
    QVERIFY(kiosk.toPayment());
    kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());
    // The payment that came late counts for the burger, and the card is charged only for the
    // nuggets, 179.90.
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"SBP", 28900}, {"Card", 17990}}));
}

void SaleTest::givesUpUnansweredHold_data()
{
    QTest::addColumn<bool>("isPrefiscal");
    QTest::newRow("receipt behind payment") << false;
    QTest::newRow("payment behind receipt") << true;
}

void SaleTest::givesUpUnansweredHold()
{
    QFETCH(bool, isPrefiscal);
    Counter kiosk({{"General/prefiscalMode", isPrefiscal}});
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.backOffice.treat("holdPayment", ignored);
    kiosk.choose("sbp");
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.calls("holdPayment").isEmpty(); }));
    // Ends the patience with the hold. The kiosk then has to cancel it although it never heard
    // whether it was booked.
    kiosk.expire("heldPaymentTimer");
    QVERIFY(kiosk.waitFor("EXT_ERR"));
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.calls("cancelPayment").isEmpty(); }));

    // From now on a repeated hold would succeed and be booked. With the short resend interval this
    // would happen soon if the kiosk still kept the hold among its unfinished requests.
    kiosk.backOffice.treat("holdPayment", {});
    kiosk.core().findChild<QTimer *>("resendTimer")->start(50);
    kiosk.expire("resetTimer");
    QVERIFY(kiosk.waitForIdle());
    // With the receipt registered before the payment, a payment that fails needs a return receipt.
    // In the other order nothing is registered yet, so there is nothing to return.
    QCOMPARE(kiosk.returns().size(), isPrefiscal ? 1 : 0);
    QCOMPARE(kiosk.bookedPayments(), Booked());
    QVERIFY(kiosk.calls("finalize").isEmpty());
}

void SaleTest::placesHeldOrderThatIsNotPricedInTime()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.backOffice.treat("SubmitBasket", ignored);
    kiosk.choose("sbp");
    // The hold has succeeded, and only the new price is missing. The end of the same timer must
    // then lead on and not to EXT_ERR, since the money is already taken.
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.basket().payments().isEmpty(); }));
    kiosk.expire("heldPaymentTimer");
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.machine.isActive("EXT_PROC"); }));
    QVERIFY(!kiosk.machine.isActive("EXT_ERR"));
    QVERIFY(kiosk.takeOrder());
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"SBP", 28900}}));
}

void SaleTest::reportsHoldThatIsNotCancelled()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order() && kiosk.redeem(50));
    // The guest leaves, and the kiosk cannot give back the 50.00 by itself. The message is what
    // tells the staff of it.
    kiosk.backOffice.treat("cancelPayment", refused);
    kiosk.machine.submitEvent("TO_HOMEPAGE");
    QVERIFY(kiosk.waitForMessage("GIFT_CARD of order 1"));
}

void SaleTest::submitsBasketUntilItIsPriced_data()
{
    QTest::addColumn<QJsonObject>("answer");
    // Builds an answer that looks like a priced basket, with a revision and a content that each
    // row can spoil.
    const auto priced = [](const char *revision, const QJsonValue &basket) {
        return QJsonObject{
            {"result", QJsonObject{{"revision", revision}, {"orderInfo", QJsonObject{{"basketContent", basket}}}}}};
    };
    QTest::newRow("refused") << MethodAnswers::refusal(1, "No");
    QTest::newRow("no result") << QJsonObject{{"result", 5}};
    QTest::newRow("no revision") << priced("?", QJsonObject());
    // This row gets the right revision only in the test, so that nothing but the missing content
    // is wrong.
    QTest::newRow("no basket") << priced("", QJsonValue());
}

void SaleTest::submitsBasketUntilItIsPriced()
{
    QFETCH(QJsonObject, answer);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.beginVisit());
    kiosk.data().addGoodToBasket("classic-burger");
    QJsonObject result = answer["result"].toObject();
    if (result["revision"] == "") {
        // The revision is known only once the dish is in the basket. With it the answer fits the
        // present basket, and the kiosk cannot dismiss it merely as outdated.
        result["revision"] = QString::number(kiosk.basket().revision());
        answer["result"] = result;
    }
    kiosk.backOffice.treat("SubmitBasket", {.refusal = answer});
    const QString revision = QString::number(kiosk.basket().revision());
    // Makes sure that the bad answer is used for the current basket. Otherwise the good treatment
    // below could come first and the test would prove nothing.
    QVERIFY(kiosk.waitUntil([&] {
        const QList<QJsonObject> calls = kiosk.calls("SubmitBasket");
        return !calls.isEmpty() && calls.last()["revision"] == revision;
    }));
    kiosk.backOffice.treat("SubmitBasket", {});
    // Succeeds only if the kiosk submits the basket again after the bad answer.
    QVERIFY(kiosk.toPayment());
}

void SaleTest::sellsWithGiftThatLacksChoice()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.beginVisit());
    kiosk.backOffice.answers.orders.addGift(kiosk.session, "chicken-wrap"); // nobody has said how hot
    kiosk.data().addGoodToBasket("classic-burger");
    // The burger is one line and the gift the other. The new amount then makes the kiosk submit a
    // basket that already has the gift in it.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.basket().count() == 2; }));
    kiosk.basket().getFirst()->setAmount(2);
    QVERIFY(kiosk.toPayment());
    kiosk.choose("sbp");
    QVERIFY(kiosk.takeOrder());
    // Two burgers for 289.00 make 578.00. The gift adds nothing.
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"SBP", 57800}}));
}

void SaleTest::reportsPaymentThatBackOfficeRefuses()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.backOffice.treat("addPayment", refused);
    kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());
    // The sale goes on although the payment is not booked, as the money is already taken. One
    // message tells the staff which order it belongs to.
    QCOMPARE(kiosk.messages().size(), 1);
    QVERIFY(kiosk.messages()[0].contains("order 1 for 289.00"));

    // An order that is sent again takes its payments along.
    kiosk.backOffice.treat("finalize", refused);
    QVERIFY(kiosk.order());
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitForIdle());
    // addPayment is still refused here, so this booking can only have come with the order that was
    // sent again. No further message is needed.
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"Card", 28900}}));
    QCOMPARE(kiosk.messages().size(), 1);

    kiosk.backOffice.treat("finalize", {});
    // A payment that is never answered has to be reported like a refused one, although the order
    // itself is taken.
    kiosk.backOffice.treat("addPayment", {.delay = 3'600'000});
    QVERIFY(kiosk.buyByCard());
    QVERIFY(kiosk.waitForMessage("order 3 for 289.00"));
}

void SaleTest::cancelsHeldPaymentsOfGuestWhoLeaves_data()
{
    QTest::addColumn<QString>("way");
    // The text serves as the name of the row and as the value that the test decides by, so a new
    // way needs a branch of its own there.
    for (const char *way : {"start page", "time-out in the menu", "broken terminal", "unanswered hold"})
        QTest::newRow(way) << way;
}

void SaleTest::cancelsHeldPaymentsOfGuestWhoLeaves()
{
    QFETCH(QString, way);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order() && kiosk.redeem(50));

    if (way == "time-out in the menu") {
        kiosk.machine.submitEvent("TO_MENU_BROWSING");
        QVERIFY(kiosk.waitFor("MENU_BROWSING"));
        kiosk.expire("resetTimer");
    } else if (way == "broken terminal") {
        kiosk.terminal().outcomes << ScriptedTerminal::Error;
        // A terminal that stays broken ends the visit, while a repaired one would let the guest
        // try again.
        kiosk.terminal().isFixable = false;
        kiosk.choose("card");
        QVERIFY(kiosk.dismiss("TERMINAL_ERROR"));
    } else {
        if (way == "unanswered hold") {
            kiosk.backOffice.treat("holdPayment", {.delay = 3'600'000});
            kiosk.choose("sbp");
            // Waits until the payment is booked although its answer is still missing. Leaving
            // earlier could mean that there is nothing to cancel, and the test would pass for no
            // reason.
            QVERIFY(kiosk.waitUntil([&] { return kiosk.bookedPayments().contains("SBP"); }));
        }
        kiosk.machine.submitEvent("TO_HOMEPAGE");
    }

    QVERIFY(kiosk.waitForIdle());
    QVERIFY(kiosk.waitUntil([&] { return kiosk.bookedPayments().isEmpty(); }));
    // No order was paid for in full, so the store must not keep one that would be sent later.
    QVERIFY(kiosk.storedOrder(kiosk.session).isEmpty());
}

void SaleTest::keepsVisitOnWayBackFromPayment()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order({"classic-burger", "ice-cream"}) && kiosk.redeem(300));
    kiosk.machine.submitEvent("TO_MENU_BROWSING");
    QVERIFY(kiosk.waitUntil([&] { return kiosk.spy.scanMode() == ScanMode::Barcode; }));
    QCOMPARE(kiosk.customer().userSession(), kiosk.session);
    // Burger and ice cream cost 418.00, and 300.00 are held on the gift card, which leaves 118.00.
    // The visit and its payments last through the way back to the menu.
    QCOMPARE(kiosk.basket().remainingSum(), 118);

    // Without the burger more is held than the order costs.
    kiosk.basket().remove(0);
    QVERIFY(kiosk.toPayment());
    kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());
    // The ice cream costs 129.00, less than the 300.00 held. The gift card is released as a whole
    // and the card pays the full 129.00.
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"Card", 12900}}));
}

void SaleTest::checksTerminalThatWasLeftBroken()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.terminal().outcomes << ScriptedTerminal::Error;
    // The repair hangs, so the guest can give up while it is still going on.
    kiosk.terminal().holdsRepair = true;
    kiosk.terminal().isConnected = false;
    kiosk.choose("card");
    QVERIFY(kiosk.waitFor("TRY_FIX"));
    kiosk.machine.paymentRefuse();
    // The kiosk must not offer itself to the next guest while the terminal is not connected. Only
    // after the connection is back does it become idle.
    QVERIFY(kiosk.waitFor("MAINTENANCE"));
    kiosk.terminal().isConnected = true;
    QVERIFY(kiosk.waitForIdle());
}

void SaleTest::endsSessionThatStartsAfterGuestLeft()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    // The guest leaves as soon as the menu opens. The queued connection lets the machine finish
    // entering that state before it gets the next event.
    const auto leave = connect(&kiosk.machine, &DieMaschine::enteredMenuBrowsing, &kiosk.machine,
                               &DieMaschine::paymentRefuse, Qt::QueuedConnection);
    QSignalSpy sessions(kiosk.machine.model(), &TheDataModel::fiscalSessionActiveChanged);
    kiosk.machine.submitEvent("START");
    // The fiscal session starts late and has to be ended again, which makes two changes. If it
    // stayed open, the next sale below would meet a session that belongs to nobody.
    QVERIFY(kiosk.waitUntil([&] { return sessions.size() == 2; }) && kiosk.waitForIdle());
    disconnect(leave);
    QVERIFY(kiosk.calls("SubmitBasket").isEmpty());

    QVERIFY(kiosk.buyByCard());
}

void SaleTest::pricesCartWhenDishSellsOut_data()
{
    QTest::addColumn<bool>("isPaying");
    QTest::newRow("at the choice of payment") << false;
    QTest::newRow("at the terminal, which then declines") << true;
}

void SaleTest::pricesCartWhenDishSellsOut()
{
    QFETCH(bool, isPaying);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order({"classic-burger", "nuggets"}));
    // In this row the news arrives while the terminal is busy. The sum must not change there, so
    // the new price is due only when the payment has been declined.
    if (isPaying) {
        kiosk.terminal().outcomes << ScriptedTerminal::Declined;
        kiosk.terminal().holds = true;
        kiosk.choose("card");
        QVERIFY(kiosk.waitUntil([&] { return kiosk.terminal().isHolding(); }));
    }

    QSignalSpy news(&kiosk.data(), &Data::productAvailabilityChangePending);
    kiosk.changeStopList("nuggets", false);
    // The kiosk has heard of the change but keeps it pending. Only the price of the basket
    // follows, from 468.90 to 289.00.
    QVERIFY(kiosk.waitUntil([&] { return !news.isEmpty(); }));
    if (isPaying) {
        kiosk.terminal().release();
        QVERIFY(kiosk.waitFor("TRY_FIX"));
        kiosk.machine.toPaymentSelect();
    }
    QVERIFY(kiosk.waitUntil([&] { return kiosk.basket().remainingSum() == 289; }));
    QVERIFY(kiosk.data().menuGood("nuggets")->isEnabled()); // the menu stays as it is for this guest
    kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"Card", 28900}}));
}

void SaleTest::pricesCartOnceMoreAfterNews()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order({"classic-burger", "nuggets"}));
    const int requests = kiosk.calls("SubmitBasket").size();
    // Keeps one request unanswered, so that the news below arrives while the kiosk is still
    // waiting for a price.
    kiosk.backOffice.treat("SubmitBasket", ignored);
    kiosk.data().forceSyncBasket();
    QVERIFY(kiosk.waitUntil([&] { return kiosk.calls("SubmitBasket").size() > requests; }));

    QSignalSpy news(&kiosk.data(), &Data::productAvailabilityChangePending);
    for (const char *product : {"nuggets", "classic-burger", "cola"})
        kiosk.changeStopList(product, product != QLatin1String("nuggets"));
    QVERIFY(kiosk.waitUntil([&] { return news.size() == 3; }));
    // News during an open request must not cause further requests, since their answers could
    // cross.
    QCOMPARE(kiosk.calls("SubmitBasket").size(), requests + 1);

    kiosk.backOffice.treat("SubmitBasket", {});
    kiosk.expire("resendTimer");
    QVERIFY(kiosk.waitUntil([&] { return kiosk.data().synchronized(); }));
    QCOMPARE(kiosk.basket().remainingSum(), 289.0);
    // One request was open, and one more follows for all three pieces of news together, not one
    // for each.
    QCOMPARE(kiosk.calls("SubmitBasket").size(), requests + 2);
}

void SaleTest::asksAnewWhenPreorderGetsCheaper_data()
{
    QTest::addColumn<bool>("prefiscal");
    QTest::addColumn<QStringList>("goods");
    QTest::newRow("by one of two dishes") << false << QStringList{"classic-burger", "nuggets"};
    QTest::newRow("with the receipt first") << true << QStringList{"classic-burger", "nuggets"};
    QTest::newRow("by the only dish") << false << QStringList{"nuggets"};
}

void SaleTest::asksAnewWhenPreorderGetsCheaper()
{
    QFETCH(bool, prefiscal);
    QFETCH(QStringList, goods);
    Counter kiosk({{"General/prefiscalMode", prefiscal}, {"Printing/printPreorderReceipts", true}});
    QVERIFY(kiosk.start() && kiosk.order(goods));
    QSignalSpy choices(&kiosk.machine, &DieMaschine::enteredPaymentSelection);
    kiosk.backOffice.answers.menu.setAllowedForSale("nuggets", false);
    // The new price is asked for but not waited for, so the guest chooses with the old sum on the
    // screen.
    kiosk.data().forceSyncBasket();
    kiosk.choose("preorder");
    QVERIFY(kiosk.waitUntil([&] { return !choices.isEmpty(); }));
    QVERIFY(kiosk.calls("finalize").isEmpty());
    // Without the only dish nothing is left to order, and the test ends once the kiosk has asked
    // again and placed nothing.
    if (goods.size() == 1)
        return;

    kiosk.choose("preorder");
    QVERIFY(kiosk.takeOrder());
    // Nothing is paid at the kiosk, so the whole new sum is still open for the cash desk, and the
    // printed slip has to show the same 289.00.
    QCOMPARE(kiosk.backOffice.answers.orders.rest(kiosk.session), 28900);
    QCOMPARE(kiosk.registrar().registered(Operations::PrintTemplateDocument).last().documentArgs["totalSum"], "289.00");
}

void SaleTest::takesPreorder_data()
{
    QTest::addColumn<bool>("preorderMode");
    QTest::newRow("the kiosk takes no money") << true;
    QTest::newRow("the guest chooses the cash desk") << false;
}

void SaleTest::takesPreorder()
{
    QFETCH(bool, preorderMode);
    Counter kiosk({{"General/preorderMode", preorderMode}, {"Printing/printPreorderReceipts", true}});
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.customer().set_receiptDeliveryMethod(ReceiptDeliveryType::Email); // no reason to register an unpaid sale
    // In preorder mode even the choice of the card must not reach the terminal.
    kiosk.choose(preorderMode ? "card" : "preorder");
    QVERIFY(kiosk.takeOrder());

    // Tells the back office to collect the money at the cash desk.
    QCOMPARE(kiosk.calls("finalize").at(0)["paidOnKiosk"], false);
    const auto documents = kiosk.registrar().registered(Operations::PrintTemplateDocument);
    QCOMPARE(documents.size(), 1);
    QCOMPARE(documents[0].documentTemplate, "preorder.rtdf");
    QCOMPARE(documents[0].documentArgs["positionsList"].toList().at(0).toMap()["sum"], "289.00");
    QCOMPARE(documents[0].documentArgs["totalSum"], "289.00");
    QVERIFY(kiosk.terminal().payments.isEmpty() && kiosk.receipts().isEmpty());
    // Only paid orders are kept for sending again. An unpaid one that stayed here could turn up
    // although nobody pays for it.
    QVERIFY(kiosk.storedOrder(kiosk.session).isEmpty());
}

void SaleTest::sendsNobodyToCashDeskForNothing()
{
    Counter kiosk({{"General/preorderMode", true}, {"Printing/printPreorderReceipts", true}});
    // The gift card covers the whole 289.00, so the cash desk has nothing to collect even though
    // the kiosk is in preorder mode. The printed document must not send the guest there.
    QVERIFY(kiosk.start() && kiosk.order() && kiosk.redeem(289));
    kiosk.machine.paymentsComplete();
    QVERIFY(kiosk.takeOrder());

    const auto documents = kiosk.registrar().registered(Operations::PrintTemplateDocument);
    QCOMPARE(documents.size(), 1);
    QCOMPARE(documents[0].documentArgs["isPreorder"], false);
}

void SaleTest::waitsForPriceInPreorderMode_data()
{
    QTest::addColumn<QStringList>("goods");
    QTest::newRow("one of two dishes sold out") << QStringList{"classic-burger", "nuggets"};
    QTest::newRow("the only dish sold out") << QStringList{"nuggets"};
}

void SaleTest::waitsForPriceInPreorderMode()
{
    QFETCH(QStringList, goods);
    Counter kiosk({{"General/preorderMode", true}, {"Printing/printPreorderReceipts", true}});
    QVERIFY(kiosk.start() && kiosk.order(goods));
    kiosk.backOffice.answers.menu.setAllowedForSale("nuggets", false);
    kiosk.data().forceSyncBasket();
    kiosk.machine.paymentsComplete(); // nobody chooses how to pay
    // The order is empty once its only dish is gone, and the kiosk has to report an error and not
    // place it.
    if (goods.size() == 1) {
        QVERIFY(kiosk.dismiss("COMMIT_ERROR"));
        QVERIFY(kiosk.calls("finalize").isEmpty());
        return;
    }

    QVERIFY(kiosk.takeOrder());
    // The kiosk has to wait for the new price before it places the order. The old sum on the slip
    // would be 468.90.
    QCOMPARE(kiosk.backOffice.answers.orders.rest(kiosk.session), 28900);
    QCOMPARE(kiosk.registrar().registered(Operations::PrintTemplateDocument).last().documentArgs["totalSum"], "289.00");
}

void SaleTest::leavesRestToCashDesk()
{
    Counter kiosk({{"Printing/printPreorderReceipts", true}});
    QVERIFY(kiosk.start() && kiosk.order() && kiosk.redeem(100));
    kiosk.choose("preorder");
    QVERIFY(kiosk.takeOrder());

    const auto documents = kiosk.registrar().registered(Operations::PrintTemplateDocument);
    // The gift card has paid 100.00 of 289.00, and the slip names only what is still due.
    QCOMPARE(documents.last().documentArgs["totalSum"], "189.00");
    QVERIFY(kiosk.receipts().isEmpty());
}

void SaleTest::tellsNumberWithoutTemplates_data()
{
    QTest::addColumn<QString>("order");
    QTest::addColumn<QStringList>("sums");
    // The first sum gets the currency label in the test. Further lines are compared as they stand.
    QTest::newRow("to be paid at the cash desk")
        << "preorder" << QStringList{"Total: 289.00", "Please pay at the cash desk"};
    QTest::newRow("with a receipt of its payment") << "sbp" << QStringList{"Paid: 289.00"};
    QTest::newRow("a gift, which cannot be registered") << "gift" << QStringList{"Total: 0.00"};
}

void SaleTest::tellsNumberWithoutTemplates()
{
    QFETCH(QString, order);
    QFETCH(QStringList, sums);
    Counter kiosk({{"Printing/printPreorderReceipts", true}});
    const QJsonObject receipt{{"template", "sbp.rtdf"}, {"arguments", QJsonObject()}};
    // The payment brings a receipt made for a template, which this registrar cannot print. The
    // guest gets a plain line with the paid sum in its place.
    kiosk.backOffice.treat("holdPayment", held(28900, receipt));
    QVERIFY(kiosk.start());
    // With this the registrar takes no receipt without a payment, so the gift cannot be
    // registered.
    kiosk.registrar().needsPayment = true;
    kiosk.registrar().lacks = {Operations::PrintTemplateDocument};
    // Used twice, once with a registrar that can print text and once with one that cannot. The
    // gift comes into the basket by coupon and leaves nothing to pay.
    const auto buy = [&] {
        if (order != "gift") {
            if (!kiosk.order())
                return false;
            kiosk.choose(order);
            return kiosk.takeOrder();
        }
        if (!kiosk.beginVisit())
            return false;
        kiosk.customer().addCoupon("GIFT");
        if (!kiosk.waitUntil([&] { return !kiosk.basket().isEmpty(); }) || !kiosk.toPayment())
            return false;
        kiosk.passWithoutPayment();
        return kiosk.takeOrder();
    };

    QVERIFY(buy());
    QStringList text{"", "Your order number is", "1", ""};
    sums[0] += ' ' + kiosk.core().theme()->currencyLabel();
    text << sums << ""
         << "Enjoy your meal!";
    QCOMPARE(kiosk.printedText(), text);
    // Only the paid sale is registered. The gift nevertheless counts as settled in the store, or
    // the kiosk would try again and again to register what the device cannot take.
    QCOMPARE(kiosk.receipts().size(), order == "sbp" ? 1 : 0);
    QCOMPARE(kiosk.storedOrder(kiosk.session)["fiscalizeStatus"].toBool(), order != "preorder");

    // The number is on the screen as well.
    kiosk.registrar().lacks << Operations::PrintTextLines;
    QVERIFY(buy());
    // Still the text of the first sale alone. A device that cannot print lines adds nothing, and
    // this must cause neither an error nor a message.
    QCOMPARE(kiosk.printedText(), text);
    QCOMPARE(kiosk.messages(), QStringList());
}

void SaleTest::printsReceiptThatCannotBeSent()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    // The device cannot register without printing, so the kiosk has to fall back to paper although
    // the guest asked for e-mail.
    kiosk.registrar().lacks = {Operations::Fiscalize};
    kiosk.customer().set_receiptDeliveryMethod(ReceiptDeliveryType::Email);
    kiosk.choose("card");
    QVERIFY(kiosk.waitFor("BAKED"));
    // Looked at while the result is on the screen, because the guest's data is reset when the
    // visit ends.
    QCOMPARE(kiosk.customer().receiptDeliveryMethod(), ReceiptDeliveryType::Paper);
    QVERIFY(kiosk.takeOrder());
    QCOMPARE(kiosk.receipts().size(), 1);
}

void SaleTest::sendsElectronicReceipt()
{
    Counter kiosk;
    const auto pay = [&] {
        kiosk.customer().set_receiptDeliveryMethod(ReceiptDeliveryType::Email);
        kiosk.customer().set_receiptDeliveryAddress("guest@example.org");
        kiosk.choose("card");
    };
    QVERIFY(kiosk.start() && kiosk.order());
    pay();
    QVERIFY(kiosk.takeOrder());
    QCOMPARE(kiosk.registrar().registered(Operations::Fiscalize).at(0).receiptDeliveryAddress, "guest@example.org");
    QVERIFY(kiosk.storedOrder(kiosk.session)["fiscalizeStatus"].toBool());

    // The failure leaves open whether the receipt was registered. A second attempt might register
    // the sale twice, so the kiosk asks the staff to look and prints nothing itself.
    kiosk.registrar().failures[Operations::Fiscalize] = {};
    QVERIFY(kiosk.order());
    pay();
    QVERIFY(kiosk.dismiss("FISCAL_ERROR") && kiosk.waitForIdle());
    QVERIFY(kiosk.waitForMessage("The registrar does not tell whether the receipt of order 2 for 289.00 (session "
                                 + kiosk.session + ") is registered. Check it there"));
    QVERIFY(kiosk.receipts().isEmpty());
}

void SaleTest::checksAndRemovesMarkedGoods()
{
    const QString bottle = "0104600000000109215";
    Counter kiosk({{"General/firstCharCut", 1}, {"General/lastCharCut", 2}});
    // The settings cut one character in front and two behind, so "<" and ">>" vanish and only the
    // code is left.
    const auto scan = [&](const QString &code) { emit kiosk.spy.barcodeScanned('<' + code + ">>"); };
    QVERIFY(kiosk.start() && kiosk.beginVisit());
    QSignalSpy errors(&kiosk.data(), &Data::requestDishError);

    kiosk.registrar().failures[Operations::ValidateMark] = {};
    scan(bottle + "old");
    QVERIFY(kiosk.waitUntil([&] { return !errors.isEmpty(); }));
    // A mark that the registrar cannot check must not get into the basket.
    QCOMPARE(errors[0][0].value<Data::MarkedDishError>(), Data::ValidationFailed);
    for (const int count : {1, 2}) {
        // The character 0x1D is the group separator that ends a field in such codes. Both bottles
        // are the same good and differ only in what follows it.
        scan(bottle + QChar(0x1D) + QString::number(count));
        QVERIFY(kiosk.waitUntil([&] { return kiosk.basket().count() == count; }));
    }
    kiosk.data().addGoodToBasket("lemonade");

    QSignalSpy failed(&kiosk.core(), &Core::removeMarkedFailed);
    // The lemonade was added without a scan, so it has to be removed at once and not wait for a
    // code.
    kiosk.core().set_markedToRemove(kiosk.basket().getLast()->uuid()); // it has no code to scan
    kiosk.core().set_removingMarked(true);
    QVERIFY(kiosk.waitUntil([&] { return kiosk.basket().count() == 2; }));
    kiosk.core().set_markedToRemove(kiosk.basket().getFirst()->uuid());
    scan(bottle + "3");
    // No bottle in the basket has this code, so nothing may be removed.
    QCOMPARE(failed.size(), 1);
    // The first bottle was chosen for removal, but the guest holds the second one. The scanned
    // code decides, here even without the separator, and the bottle with "1" is the one that is
    // sold.
    scan(bottle + "2"); // the other bottle

    QVERIFY(kiosk.toPayment());
    kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());
    QCOMPARE(kiosk.receipts().at(0).positions.size(), 1);
    QCOMPARE(kiosk.receipts()[0].positions[0].fiscalData.tag2000, bottle + QChar(0x1D) + "1");
}

void SaleTest::beginsVisitWithEarliestScan()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    // Plays a page that starts the visit on a scan.
    connect(&kiosk.core(), &Core::barcodeScanned, &kiosk.machine, [&] { kiosk.machine.submitEvent("START"); });
    connect(&kiosk.spy, &UIEventSpy::scanModeChanged, &kiosk, [&](ScanMode::Type mode) {
        // The scan comes in the very moment in which the scanner is switched on for the next
        // guest, while the machine is still in IDLE. The good has to end up in the new basket and
        // must not be cleared with the old one.
        if (mode == ScanMode::Barcode && kiosk.machine.isActive("IDLE"))
            emit kiosk.spy.barcodeScanned("0104600000000109215");
    });
    kiosk.choose("card");
    QVERIFY(kiosk.waitFor("BAKED"));
    kiosk.machine.onTapOrderNumber();
    QVERIFY(kiosk.waitUntil([&] { return kiosk.basket().count() == 1 && kiosk.machine.isActive("MENU_BROWSING"); }));
}

// A message handler is a plain function pointer, so the lambda below cannot capture anything and
// needs a variable outside the test.
static QString logged;

void SaleTest::keepsCardInPlaceOfGoodOutOfLog()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    logged.clear();
    QLoggingCategory::setFilterRules("*.debug=true");
    const auto handler
        = qInstallMessageHandler([](QtMsgType, const QMessageLogContext &, const QString &text) { logged += text; });
    emit kiosk.spy.barcodeScanned("98765432109");
    const bool isAnswered = kiosk.waitUntil([&] { return logged.contains("Unknown code"); });
    // The old handler comes back before anything is checked, because a failing QVERIFY leaves the
    // function at once and the later tests would lose their output.
    qInstallMessageHandler(handler);
    QLoggingCategory::setFilterRules("*.debug=false\n*.info=false");

    // Waiting for "Unknown code" proves that the scan was dealt with and logged. Only then does
    // the absence of the number mean anything.
    QVERIFY2(isAnswered && !logged.contains("98765432109"), qPrintable(logged));
}

void SaleTest::sendsFailedOrderAgain_data()
{
    QTest::addColumn<bool>("isAnswered");
    QTest::newRow("refused") << true;
    QTest::newRow("unanswered") << false;
}

void SaleTest::sendsFailedOrderAgain()
{
    QFETCH(bool, isAnswered);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order({"nuggets"}) && kiosk.redeem(19.99));
    kiosk.backOffice.treat("finalize", isAnswered ? refused : ignored);
    // Order and receipt both fail in this row, which leads to the page SNAFU and not to
    // COMMIT_ERROR.
    if (!isAnswered) // and the kiosk has nothing more to say than that something is wrong
        kiosk.registrar().failures[Operations::PrintFiscalReceipt] = {};
    kiosk.choose("card");
    if (!isAnswered) {
        QVERIFY(kiosk.waitFor("PLACING_ORDER"));
        // An answer that never comes has to count as a failure once this timer ends.
        kiosk.expire("placingTimer");
    }
    QVERIFY(kiosk.dismiss(isAnswered ? "COMMIT_ERROR" : "SNAFU") && kiosk.waitForIdle());

    QCOMPARE(kiosk.calls("resendOrder").size(), 1);
    const QJsonValue order = kiosk.calls("resendOrder")[0]["order"];
    QList<int> amounts{order["payments"][0]["amount"].toInt(), order["payments"][1]["amount"].toInt()};
    // Gift card and card may come in either order, so they are sorted before the comparison. The
    // nuggets for 179.90 less 19.99 leave 159.91 for the card.
    std::sort(amounts.begin(), amounts.end());
    QCOMPARE(amounts, (QList{1999, 15991}));
    QVERIFY(kiosk.storedOrder(kiosk.session)["sendStatus"].toBool());
    QCOMPARE(kiosk.bookedPayments(), (Booked{{"GIFT_CARD", 1999}, {"Card", 15991}}));
    // The receipt is registered once in both rows, even where the first attempt failed, and it
    // tells the guest that the order was not sent.
    QCOMPARE(kiosk.receipts().size(), 1);
    QVERIFY(kiosk.receipts()[0].templateArgs["textLines"].toStringList().contains("COULD NOT SEND THE ORDER"));
}

void SaleTest::offersRefusedOrderAgain_data()
{
    QTest::addColumn<QJsonObject>("answer");
    QTest::newRow("refused") << refused.refusal;
    QTest::newRow("the plug-in fails at it") << internalError.refusal;
}

void SaleTest::offersRefusedOrderAgain()
{
    QFETCH(QJsonObject, answer);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.backOffice.treat("finalize", refused);
    kiosk.backOffice.treat("resendOrder", {.refusal = answer});
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitForIdle());
    // The first offer was made right after the failure, so the counting starts at 2. Each end of
    // the timer adds exactly one.
    for (int offers = 2; offers <= 3; ++offers) {
        kiosk.expire("refusedOrdersTimer");
        // A refused order has to be set aside until the timer ends again. As long as it counted as
        // not sent, the kiosk would stay busy with it.
        QVERIFY(kiosk.waitUntil([&] { return !kiosk.machine.model()->hasNotSendOrders(); }));
        QCOMPARE(kiosk.calls("resendOrder").size(), offers);
    }
    // Three refusals of the same order give one message, or the staff would be told again at each
    // offer.
    QCOMPARE(kiosk.messages().size(), 1);
    QVERIFY(kiosk.messages()[0].startsWith("Order 1 for 289.00 is paid, but the back office refuses it"));

    kiosk.backOffice.treat("resendOrder", {});
    kiosk.expire("refusedOrdersTimer");
    QVERIFY(kiosk.waitUntil([&] { return kiosk.storedOrder(kiosk.session)["sendStatus"].toBool(); }));
    QCOMPARE(kiosk.state(), "IDLE");
}

/// The back office refuses each order at first. What becomes of the next offers of that guest's order, and of all
/// others, the last call decides.
static void treatOffers(Counter &kiosk, const QString &session, const BackOfficeServer::Treatment &own,
                        const BackOfficeServer::Treatment &others)
{
    kiosk.backOffice.treat("finalize", refused);
    // The treatment is chosen when the call arrives, just before it is answered. Earlier
    // connections stay in place, but Qt calls the slots in the order of their connection, so the
    // latest one sets the treatment last.
    QObject::connect(&kiosk.backOffice, &BackOfficeServer::received, &kiosk, [=, &kiosk](const QJsonObject &message) {
        if (message["method"] == "resendOrder")
            kiosk.backOffice.treat("resendOrder", message["params"]["order"]["userSession"] == session ? own : others);
    });
}

static int offers(const Counter &kiosk, const QString &session)
{
    const auto calls = kiosk.calls("resendOrder");
    return std::count_if(calls.begin(), calls.end(),
                         [&](const QJsonObject &call) { return call["order"]["userSession"] == session; });
}

void SaleTest::offersEachOrderUntilItIsTaken()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    treatOffers(kiosk, {}, {}, refused);
    QStringList sessions;
    for (int order = 0; order < 2; ++order) {
        QVERIFY(kiosk.order());
        sessions << kiosk.session;
        kiosk.choose("card");
        QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitForIdle());
    }

    // The second is on its way when the kiosk looks for such orders once more.
    treatOffers(kiosk, sessions[0], refused, ignored);
    const int firstOffers = offers(kiosk, sessions[1]);
    kiosk.expire("refusedOrdersTimer");
    QVERIFY(kiosk.waitUntil([&] { return offers(kiosk, sessions[1]) > firstOffers; }));
    // The timer ends again while the offer of the second order is still open. A new one now would
    // be a double.
    kiosk.expire("refusedOrdersTimer");
    treatOffers(kiosk, {}, {}, {});
    kiosk.expire("resendTimer");
    for (const QString &session : std::as_const(sessions))
        QVERIFY(kiosk.waitUntil([&] { return kiosk.storedOrder(session)["sendStatus"].toBool(); }));
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.machine.model()->hasNotSendOrders(); }));
    // Only the one offer was added, though the timer ended twice and the request was repeated
    // before it was taken.
    QCOMPARE(offers(kiosk, sessions[1]), firstOffers + 1);
    QCOMPARE(kiosk.messages().size(), 2);
}

void SaleTest::passesOverUnansweredOrder()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    const QString first = kiosk.session;
    treatOffers(kiosk, first, ignored, {});
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitUntil([&] { return offers(kiosk, first) == 1; }));
    // Ends the wait for the answer. The staff are told, and the kiosk sells again although the
    // request stays open.
    kiosk.expire("offerTimer");
    QVERIFY(kiosk.waitForMessage("Order 1 for 289.00 is paid") && kiosk.waitForIdle());

    QVERIFY(kiosk.order());
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitForIdle());
    // The second order was refused at first as well, but its offer is taken. The silence about the
    // first must not hold it up.
    QVERIFY(kiosk.storedOrder(kiosk.session)["sendStatus"].toBool());

    treatOffers(kiosk, first, {}, {});
    kiosk.expire("resendTimer");
    QVERIFY(kiosk.waitUntil([&] { return kiosk.storedOrder(first)["sendStatus"].toBool(); }));
    // The answer finally came to the repeated request, and the order was never offered under a new
    // one.
    QCOMPARE(offers(kiosk, first), 1);
    QCOMPARE(kiosk.messages().size(), 1);
}

void SaleTest::sellsBesideRequestThatEndsLink_data()
{
    QTest::addColumn<QString>("method");
    QTest::newRow("order") << "resendOrder";
    QTest::newRow("cancelling") << "cancelPayment";
}

/// The plug-in hangs up over it each time that it comes.
void SaleTest::sellsBesideRequestThatEndsLink()
{
    QFETCH(QString, method);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order() && kiosk.redeem(50));
    kiosk.core().findChild<QTimer *>("resendTimer")->setInterval(50);
    const auto *link = kiosk.core().findChild<IikoConnector *>();
    const QSignalSpy losses(link, &IikoConnector::connectionLost);
    // Each arrival sets the loss of the link anew, so that every repeat has the same effect as the
    // first.
    const auto hangingUp = connect(&kiosk.backOffice, &BackOfficeServer::received, this, [&](const QJsonObject &call) {
        if (call["method"] == method)
            kiosk.backOffice.treat(method, {.losesLink = true});
    });
    // One row leaves behind a paid order that is offered again, the other a guest who goes away
    // with 50.00 held, which has to be cancelled.
    if (method == "resendOrder") {
        kiosk.backOffice.treat("finalize", refused);
        kiosk.choose("card");
        QVERIFY(kiosk.dismiss("COMMIT_ERROR"));
    } else {
        kiosk.machine.submitEvent("TO_HOMEPAGE");
    }

    // It goes out again only while nobody orders, and ever more rarely.
    QVERIFY(kiosk.waitUntil([&] { return losses.size() == 3; }) && kiosk.waitForIdle());
    kiosk.backOffice.treat("finalize", {});
    QVERIFY(kiosk.buyByCard());
    kiosk.expire("harmfulRequestsTimer");
    QVERIFY(kiosk.waitUntil([&] { return losses.size() == 4; }) && kiosk.waitForIdle());
    // The timer alone does not send the request this time: the pause has become longer, and the
    // sale goes through without a fourth interruption turning into a fifth.
    kiosk.expire("harmfulRequestsTimer");
    QVERIFY(kiosk.buyByCard());
    QCOMPARE(losses.size(), 4);
    QCOMPARE(kiosk.messages().size(), 1);

    disconnect(hangingUp);
    kiosk.backOffice.treat(method, {});
    kiosk.expire("harmfulRequestsTimer");
    // As soon as the request no longer breaks the link it is sent and answered. Being held back
    // must not mean being given up.
    QVERIFY(kiosk.waitUntil([&] { return link->unfinished()["requests"].toArray().isEmpty(); }));
    // However often it was sent, it stayed the same request, so the back office cannot act on it
    // twice.
    QCOMPARE(kiosk.calls(method).size(), 1);
}

void SaleTest::repeatsOthersApartFromRequestThatEndsLink()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    kiosk.core().findChild<QTimer *>("resendTimer")->setInterval(50);
    auto *link = kiosk.core().findChild<IikoConnector *>();
    const QSignalSpy losses(link, &IikoConnector::connectionLost);
    QJsonValue last;
    QJsonValue harmful;
    connect(&kiosk.backOffice, &BackOfficeServer::received, this, [&](const QJsonObject &call) {
        if (call["method"] != "cancelPayment")
            return;
        last = call["id"];
        // harmful is null at first, so both requests break the link. Later only the one with that
        // id does.
        kiosk.backOffice.treat("cancelPayment", {.losesLink = harmful.isNull() || harmful == last});
    });
    for (const QString session : {"one", "other"})
        link->reqWrapper(RpcMethod::CancelPayment, {{"userSession", session}, {"paymentSystemKey", "SBP"}});
    QVERIFY(kiosk.waitUntil([&] { return losses.size() == 3; }) && kiosk.waitForIdle());
    kiosk.expire("harmfulRequestsTimer");
    // Another loss, after which last names the request that was just tried. The kiosk cannot tell
    // from the loss alone which of the two is to blame.
    QVERIFY(kiosk.waitUntil([&] { return losses.size() == 4; }) && kiosk.waitForIdle());

    harmful = last; // the plug-in has been mended, but for this one
    kiosk.expire("harmfulRequestsTimer");
    // The other request has to get through although it was under the same suspicion, and only the
    // harmful one stays behind.
    QVERIFY(kiosk.waitUntil([&] { return link->lastingRequests() == QStringList{harmful.toString()}; }));
}

void SaleTest::sendsPaidOrderThatStoreHasMissed_data()
{
    QTest::addColumn<bool>("isRepairable");
    QTest::newRow("and that is repaired") << true;
    QTest::newRow("unless the staff have to enter it") << false;
}

void SaleTest::sendsPaidOrderThatStoreHasMissed()
{
    QFETCH(bool, isRepairable);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order() && kiosk.redeem(100));
    kiosk.backOffice.treat("finalize", refused);
    // A dropped table is made again by the first repair, in time for the order to be stored and
    // sent. With the file gone this comes too late, and only the staff can help.
    if (isRepairable)
        QVERIFY(QSqlQuery().exec("DROP TABLE orders"));
    else
        QVERIFY(QFile::remove(kiosk.folder.filePath("orders.sqlite"))); // only the second repair begins a new one
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitForIdle());

    QCOMPARE(kiosk.calls("resendOrder").size(), int(isRepairable));
    // True in both rows, for different reasons: the order was sent again, or it is marked so that
    // the kiosk does not send what the staff enter by hand.
    QVERIFY(kiosk.storedOrder(kiosk.session)["sendStatus"].toBool());
    const QString message = "Order 1 for 289.00 is paid, but could neither be placed nor stored. "
                            "Enter it by hand, unless it has arrived";
    // The message names the whole price of 289.00, including the 100.00 paid by gift card.
    QCOMPARE(kiosk.messages().count(message), int(!isRepairable));
}

void SaleTest::sendsOrderAgainWhoseStoreFailsLater()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.backOffice.treat("finalize", refused);
    // The paid order is in it by then. A lock or a full disk is gone by the time of the repair.
    QVERIFY(QSqlQuery().exec(
        "CREATE TRIGGER trouble BEFORE UPDATE OF orderInfo ON orders BEGIN SELECT RAISE(FAIL, 'No'); END"));
    // The trigger goes when the repair begins, so the repair itself finds a store that works.
    connect(kiosk.machine.model(), &TheDataModel::databaseFixProcessingTrue,
            [] { QSqlQuery().exec("DROP TRIGGER trouble"); });
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitUntil([&] { return !kiosk.calls("resendOrder").isEmpty(); }));
    QCOMPARE(kiosk.messages(), QStringList()); // or staff would enter it as well
}

void SaleTest::registersNothingForFailedPreorder()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order() && kiosk.redeem(50));
    kiosk.backOffice.treat("finalize", refused);
    kiosk.choose("preorder");
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitForIdle());

    QVERIFY(kiosk.printedText().contains("COULD NOT SEND THE ORDER"));
    QVERIFY(kiosk.receipts().isEmpty());
    // Nothing was ordered, so the 50.00 held on the gift card have to be given back. No receipt is
    // owed either, as the money was never taken.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.bookedPayments().isEmpty(); }));
}

void SaleTest::keepsPresentOrderWhenResendIsAnsweredLate()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    const QString first = kiosk.session;
    kiosk.backOffice.treat("finalize", refused);
    kiosk.backOffice.treat("resendOrder", ignored);
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitUntil([&] { return !kiosk.calls("resendOrder").isEmpty(); }));
    // Ends the wait on the error page, so that a new guest can order while the first order is
    // still unanswered.
    kiosk.expire("maintenanceTimer");
    QVERIFY(kiosk.waitForIdle() && kiosk.order());

    kiosk.backOffice.treat("finalize", {});
    kiosk.backOffice.treat("resendOrder", {});
    kiosk.expire("resendTimer");
    // The answer for the first order arrives in the middle of the second visit. It may change the
    // stored first order only, and basket and session of the present guest must stay.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.storedOrder(first)["sendStatus"].toBool(); }));
    kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());
    QVERIFY(kiosk.storedOrder(kiosk.session)["sendStatus"].toBool());
}

void SaleTest::repairsJammedReceipt_data()
{
    QTest::addColumn<int>("progress");
    QTest::newRow("before it is registered") << int(PrintStatus::FDOpened);
    // The device had opened the receipt, but how far it got afterwards is unknown.
    QTest::newRow("nobody knows when") << int(PrintStatus::FDOpened | PrintStatus::InDoubt);
    QTest::newRow("after it is registered") << int(PrintStatus::FDFiscalized);
}

void SaleTest::repairsJammedReceipt()
{
    QFETCH(int, progress);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.registrar().failures[Operations::PrintFiscalReceipt] = PrintStatus(progress);
    kiosk.registrar().statusAfterFailure = veskfp::DeviceStatus::OutOfPaper;
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("FISCAL_ERROR") && kiosk.waitFor("CHECKS_DELAY"));
    QCOMPARE(kiosk.core().maintenanceReason(), MaintenanceReason::FPOutOfPaper);

    // Paper is back, and the repair starts from the state in which the receipt was left.
    kiosk.registrar().status = {};
    QVERIFY(kiosk.waitForIdle() && kiosk.waitForMessage("Failed to print receipt"));
    // One receipt in each row: if it was not registered it is made up for, and if it was, it is
    // not registered a second time.
    QCOMPARE(kiosk.receipts().size(), 1);
    QCOMPARE(linesSum(kiosk.receipts()[0]), 28900);
    QVERIFY(kiosk.storedOrder(kiosk.session)["fiscalizeStatus"].toBool());
}

void SaleTest::leavesReceiptInDoubtToStaff()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.registrar().failures[Operations::PrintFiscalReceipt] = PrintStatus::InDoubt;
    kiosk.registrar().statusAfterFailure = veskfp::DeviceStatus::NotConnectedAuto;
    kiosk.choose("card");
    QVERIFY(kiosk.dismiss("FISCAL_ERROR") && kiosk.waitFor("CHECKS_DELAY"));

    // Set before the device is well again, since the repair may begin as soon as it is. This
    // attempt leaves the same doubt, now with a device that reports no trouble.
    kiosk.registrar().failures[Operations::PrintFiscalReceipt] = PrintStatus::InDoubt;
    kiosk.registrar().status = kiosk.registrar().statusAfterFailure = {};
    QVERIFY(kiosk.waitForMessage("The registrar does not tell whether the receipt of order 1 for 289.00 (session "
                                 + kiosk.session + ") is registered. Check it there"));
    QVERIFY(kiosk.waitForIdle());
    QVERIFY(kiosk.receipts().isEmpty());
    // The record of the payment has to go once the staff are told, or the next start would take up
    // the same case again.
    QVERIFY(!QFile::exists(kiosk.folder.filePath("orders.sqlite.payment")));
}

void SaleTest::waitsForSlowPrinterBeforeCleaningUp()
{
    // Without the slip the receipt is the first thing that the registrar gets, so it is the
    // receipt that hangs.
    Counter kiosk({{"Printing/printPaymentAndReturnSlips", false}});
    QVERIFY(kiosk.start() && kiosk.order());
    kiosk.backOffice.treat("finalize", refused);
    kiosk.registrar().holds = true;
    kiosk.choose("card");
    // The guest has gone and the basket is empty while the receipt is still waiting.
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitUntil([&] { return kiosk.basket().isEmpty(); }));

    kiosk.registrar().failures[Operations::PrintFiscalReceipt] = {};
    kiosk.registrar().release();
    QVERIFY(kiosk.waitForIdle());
    QCOMPARE(kiosk.receipts().size(), 1);
    // The receipt is made up for after its failure and still shows the 289.00, so it cannot depend
    // on the basket, which was cleared before.
    QCOMPARE(linesSum(kiosk.receipts()[0]), 28900);
}

static void lookAtRegistrarEvery(Counter &kiosk, int interval)
{
    const auto *manager = kiosk.core().findChild<veskfp::FPManager *>();
    // Takes the manager's own timers and leaves those of deeper objects alone. Setting the
    // interval of a running QTimer starts it again with the new one.
    for (QTimer *timer : manager->findChildren<QTimer *>(QString(), Qt::FindDirectChildrenOnly))
        timer->setInterval(interval);
}

// The receipt's session begins before the device is looked at again, and nobody looks while that session lasts.
void SaleTest::learnsAfterErrorThatPrinterIsWellAgain()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    // With an hour between two looks, the manager does not notice during the sale that the device
    // has recovered.
    lookAtRegistrarEvery(kiosk, 3'600'000);
    kiosk.registrar().failures[Operations::PrintTextLines] = {};
    kiosk.registrar().statusAfterFailure = veskfp::DeviceStatus::NotConnected;
    kiosk.registrar().mendsItself = true;
    kiosk.backOffice.treat("finalize", refused);
    kiosk.choose("card");
    // The receipt is printed although the kiosk still believes that the registrar is in trouble,
    // as the slip's error is the last thing that it has heard.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.receipts().size() == 1; }));
    QVERIFY(!kiosk.machine.model()->fiscalDevicesOK());

    // Now the device is looked at every 10 ms, and the kiosk has to find out that it is well and
    // become idle.
    lookAtRegistrarEvery(kiosk, 10);
    QVERIFY(kiosk.dismiss("COMMIT_ERROR") && kiosk.waitForIdle());
}

void SaleTest::repairsReceiptWithNextShift()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    lookAtRegistrarEvery(kiosk, 3'600'000);
    kiosk.registrar().failures[Operations::PrintFiscalReceipt] = PrintStatus::FDOpened;
    kiosk.choose("card");
    QVERIFY(kiosk.waitFor("FISCAL_ERROR"));
    kiosk.registrar().shift = veskfp::ShiftState::Closed; // by hand, and the repair is the first to learn of it
    QVERIFY(kiosk.dismiss("FISCAL_ERROR") && kiosk.waitForIdle());
    // The shift that the receipt began in is over. The repair has to cope with this and still
    // register the sale exactly once.
    QCOMPARE(kiosk.receipts().size(), 1);
}

void SaleTest::skipsPrintActionThatFails()
{
    // Without the slip, the failure set below hits the first action of the order and not the
    // printing for the payment.
    Counter kiosk({{"Printing/printPaymentAndReturnSlips", false}});
    QVERIFY(kiosk.start() && kiosk.order());
    const auto action = [](const char *operation, const char *type, const char *data) {
        return QJsonObject{{"Operation", operation}, {"DataType", type}, {"Data", data}, {"Header", "Top"}};
    };
    // The first action fails, the second is meant for the screen, and the third is a picture. None
    // of them may keep the barcode and the last text from being printed.
    const QJsonArray actions{action("Print", "Text", "lost"), action("Display", "Text", "shown"),
                             action("Print", "Image", "picture"), action("Print", "Ean13", "4600000000017"),
                             action("Print", "Text", "Thanks")};
    const QJsonObject result{{"orderInfo", QJsonObject{{"number", "7"}, {"additionalInfo", actions}}}};
    // The member takes any complete answer, here a successful result with the number and the print
    // actions.
    kiosk.backOffice.treat("finalize", {.refusal = {{"result", result}}});
    kiosk.registrar().failures[Operations::PrintTextLines] = {};
    kiosk.choose("card");
    QVERIFY(kiosk.takeOrder());

    const veskfp::OperationParams barcode = kiosk.registrar().registered(Operations::PrintBarcode).at(0);
    QCOMPARE(barcode.barcode, "4600000000017");
    QCOMPARE(barcode.barcodeType, veskfp::BarcodeType::Ean13);
    // Only the last text is left: its header, an empty line and its data.
    QCOMPARE(kiosk.printedText(), (QStringList{"Top", "", "Thanks"}));
}

void SaleTest::printsPaymentReceiptBehindReceipt()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    const QJsonObject receipt{{"template", "sbp.rtdf"}, {"arguments", QJsonObject{{"bank", "Ours"}}}};
    kiosk.backOffice.treat("holdPayment", held(28900, receipt));
    kiosk.backOffice.treat("SubmitBasket", refused); // must not keep the paid guest waiting
    kiosk.choose("sbp");
    QVERIFY(kiosk.takeOrder());

    const auto documents = kiosk.registrar().documents.mid(1); // behind the shift's opening
    // The registered receipt comes first, then the document that the payment brought along, and
    // the farewell at the end.
    QCOMPARE(documents.size(), 3);
    QCOMPARE(documents[0].operation, Operations::PrintFiscalReceipt);
    QCOMPARE(documents[1].params.documentTemplate, "sbp.rtdf");
    QCOMPARE(documents[1].params.documentArgs["bank"], "Ours");
    // This argument was not in the answer to the hold. The kiosk adds the amount itself, already
    // written with two decimals.
    QCOMPARE(documents[1].params.documentArgs["paymentAmount"], "289.00");
    QCOMPARE(documents[2].operation, Operations::PrintTextLines);
}

QTEST_GUILESS_MAIN(SaleTest)
#include "saletest.moc"
