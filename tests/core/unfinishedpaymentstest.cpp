/*
 * Cuts a kiosk off at a chosen point of a payment or refund and checks what its successor, started
 * on the same folder, tells the back office, sends again and cancels. A test brings the guest of a
 * Counter to that point and calls dieAt(), which notes the session and puts the successor in the
 * kiosk's place; expectMessage() can then start that one and judge it. The calls read afterwards
 * are the successor's alone. The test of late answers does without a kiosk and plays the back
 * office's end of the link itself.
 */
#include "unfinishedpayments.h"
#include "backofficepeer.h"
#include "counter.h"
#include "qsqlite.h"

#include <QJsonDocument>
#include <QRegularExpression>
#include <QSignalSpy>

/// The kiosk dies while money is on its way, and tells the back office after its next start; what that holds for
/// no order is cancelled. Where the registrar's first job has to be a receipt, the terminal's slip waits for it.
class UnfinishedPaymentsTest : public QObject
{
    Q_OBJECT

private slots:
    // Runs after each row, failed ones too, so that no kiosk is left when make_unique builds the
    // next.
    void cleanup() { kiosk.reset(); }

    void tellsOfSale_data();
    void tellsOfSale();
    void tellsOfReceiptThatWaitsForNextShift_data();
    void tellsOfReceiptThatWaitsForNextShift();
    void cancelsWhatIsHeldForNoOrder_data();
    void cancelsWhatIsHeldForNoOrder();
    void cancelsForGuestWhoHadLeft();
    void tellsAndCancelsOnce();
    void leavesPaymentToPlacedOrder();
    void opensWhatEarlierVersionLeft();
    void tellsOfPaymentThatIsHeldAfterAll_data();
    void tellsOfPaymentThatIsHeldAfterAll();
    void tellsOfRefund_data();
    void tellsOfRefund();
    void offersNoOrderWhoseRefundWasCutOff();

private:
    /// `point` is a device or a call of the back office that does not answer, or a state.
    void dieAt(const QString &point, const std::function<void()> &begin);
    // The tests take the absence of this file for the sign that nothing is left to tell or cancel.
    bool hasFile() const { return QFile::exists(kiosk->folder.filePath("orders.sqlite.payment")); }
    void expectMessage(const QString &pattern);

    std::unique_ptr<Counter> kiosk;
    // That of the kiosk that died, as the messages of its successor still have to name it.
    QString session;
};

void UnfinishedPaymentsTest::dieAt(const QString &point, const std::function<void()> &begin)
{
    kiosk->terminal().holds = point == "terminal";
    kiosk->registrar().holds = point == "registrar";
    kiosk->backOffice.treat(point, ignored);
    // The same call may have been made earlier in the story; only a further one ends the wait.
    const int earlierCalls = kiosk->calls(point).size();
    begin();
    QVERIFY(kiosk->waitUntil([&] {
        return kiosk->terminal().isHolding() || kiosk->registrar().isHolding()
            || kiosk->calls(point).size() > earlierCalls || kiosk->machine.isActive(point);
    }));

    session = kiosk->session;
    kiosk = successorOf(std::move(kiosk));
}

/// None for an empty pattern.
void UnfinishedPaymentsTest::expectMessage(const QString &pattern)
{
    QVERIFY(kiosk->start());
    // The purchase shows that the kiosk still sells, and the messages are counted only when the
    // file is gone. The purchase must add none of its own, as the number has to be exactly 0 or 1.
    QVERIFY(kiosk->buyByCard() && kiosk->waitUntil([&] { return !hasFile(); }));
    const QStringList messages = kiosk->messages();
    QCOMPARE(messages.size(), pattern.isEmpty() ? 0 : 1);
    for (const QString &message : messages) {
        QVERIFY2(message.contains(QRegularExpression(pattern)), qPrintable(message));
        QVERIFY2(message.contains("order 1 for 289.00 (session " + session), qPrintable(message));
    }
}

void UnfinishedPaymentsTest::tellsOfSale_data()
{
    QTest::addColumn<bool>("isPrefiscal");
    QTest::addColumn<QString>("paymentType");
    QTest::addColumn<QString>("point");
    QTest::addColumn<QString>("message");
    QTest::addColumn<int>("resends");

    // The mode decides what a cut means. At "registrar", the usual kiosk reports a missing
    // receipt, the prefiscal one a payment under way. At "finalize", the first still reports the
    // receipt and the second has nothing to tell, but both send the order again.
    const std::tuple<bool, const char *, const char *, const char *, int> rows[] = {
        {false, "card", "terminal", "during the payment.*has arrived", 0},
        {false, "sbp", "holdPayment", "during the payment.*has arrived", 0},
        {false, "card", "finalize", "before the receipt", 1},
        {false, "card", "registrar", "before the receipt", 1},
        {false, "card", "BAKED", "", 0},
        {true, "card", "registrar", "during the payment.*not cancelled", 0},
        {true, "card", "finalize", "", 1},
    };
    for (const auto &[isPrefiscal, paymentType, point, message, resends] : rows) {
        QTest::addRow("%s%s", point, isPrefiscal ? ", prefiscal" : "")
            << isPrefiscal << paymentType << point << message << resends;
    }
}

void UnfinishedPaymentsTest::tellsOfSale()
{
    QFETCH(bool, isPrefiscal);
    QFETCH(QString, paymentType);
    QFETCH(QString, point);
    QFETCH(QString, message);
    QFETCH(int, resends);

    kiosk = std::make_unique<Counter>(
        QVariantMap{{"General/prefiscalMode", isPrefiscal}, {"Printing/printSlipsAfterReceipts", true}});
    QVERIFY(kiosk->start() && kiosk->order());
    if (point == "registrar") // the receipt of an order that is sent later
        kiosk->backOffice.treat("finalize", refused);
    dieAt(point, [&] { kiosk->choose(paymentType); });
    expectMessage(message);
    QCOMPARE(kiosk->calls("resendOrder").size(), resends);
}

void UnfinishedPaymentsTest::tellsOfReceiptThatWaitsForNextShift_data()
{
    QTest::addColumn<bool>("isPrefiscal");
    QTest::addColumn<QString>("message");
    QTest::newRow("to be registered") << false << "before the receipt";
    QTest::newRow("to be cancelled") << true << "not cancelled$";
}

// The shift ends between the start of the payment and its receipt. The terminal holds the card,
// the kiosk hears of the closing, the registrar's shift is set to closed, and only then is the
// terminal released. So the receipt, or in the prefiscal mode its cancelling after the declined
// card, meets a registrar without a shift.
void UnfinishedPaymentsTest::tellsOfReceiptThatWaitsForNextShift()
{
    QFETCH(bool, isPrefiscal);
    QFETCH(QString, message);

    kiosk = std::make_unique<Counter>(QVariantMap{{"General/prefiscalMode", isPrefiscal}});
    QVERIFY(kiosk->start() && kiosk->order());
    kiosk->terminal().holds = true;
    if (isPrefiscal)
        kiosk->terminal().outcomes << ScriptedTerminal::Declined;
    kiosk->choose("card");
    QVERIFY(kiosk->waitUntil([&] { return kiosk->terminal().isHolding(); }));
    kiosk->backOffice.call("CafeSessionChanged", QJsonObject{{"state", "closing"}});
    QVERIFY(kiosk->waitUntil([&] { return kiosk->machine.model()->sessionToBeClosed(); }));
    kiosk->registrar().shift = veskfp::ShiftState::Closed;
    dieAt("DISABLED", [&] {
        kiosk->terminal().release();
        QVERIFY(kiosk->waitFor(isPrefiscal ? "TRY_FIX" : "FISCAL_ERROR"));
        kiosk->machine.submitEvent(isPrefiscal ? "TO_IDLE" : "AFTER_ERROR");
    });
    expectMessage(message);
}

// Two payments are at stake: the gift card, redeemed first, and the rest. A refused code and a
// card still at the terminal leave only the gift card to cancel at the back office. Where the
// order is stored or being handed over, the gift card belongs to it and the list is empty.
void UnfinishedPaymentsTest::cancelsWhatIsHeldForNoOrder_data()
{
    QTest::addColumn<QString>("restBy");
    QTest::addColumn<QString>("point");
    QTest::addColumn<QStringList>("cancelled");

    QTest::newRow("with a code that is unanswered") << "sbp"
                                                    << "holdPayment" << QStringList{"SBP", "GIFT_CARD"};
    QTest::newRow("with a code that is refused") << "sbp"
                                                 << "EXT_ERR" << QStringList{"GIFT_CARD"};
    QTest::newRow("while the terminal has the guest") << "card"
                                                      << "terminal" << QStringList{"GIFT_CARD"};
    QTest::newRow("not of an order that is stored but not yet sent") << "card"
                                                                     << "registrar" << QStringList();
    QTest::newRow("not of an order for the cash desk, never stored") << "preorder"
                                                                     << "finalize" << QStringList();
}

void UnfinishedPaymentsTest::cancelsWhatIsHeldForNoOrder()
{
    QFETCH(QString, restBy);
    QFETCH(QString, point);
    QFETCH(QStringList, cancelled);

    kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->order() && kiosk->redeem(50));
    // EXT_ERR is a state, so dieAt() makes no call fail; the refusal that leads there is set here.
    if (point == "EXT_ERR")
        kiosk->backOffice.treat("holdPayment", refused);
    dieAt(point, [&] { kiosk->choose(restBy); });
    // Without a cancelling, the message has to end with what became of the order; otherwise it
    // announces the request.
    expectMessage(cancelled.isEmpty() ? "(has arrived|has a receipt)$" : "asks now to cancel");

    QStringList keys;
    for (const QJsonObject &call : kiosk->calls("cancelPayment")) {
        QCOMPARE(call["userSession"], session);
        keys.append(call["paymentSystemKey"].toString());
    }
    QCOMPARE(keys, cancelled);
}

void UnfinishedPaymentsTest::cancelsForGuestWhoHadLeft()
{
    kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->order() && kiosk->redeem(50));
    // Leaving cancels the gift card, and the kiosk dies before an answer comes. The successor must
    // ask again, for the same session.
    dieAt("cancelPayment", [&] { kiosk->machine.submitEvent("TO_HOMEPAGE"); });
    QVERIFY(kiosk->start() && kiosk->waitForMessage("GIFT_CARD of order 1 (session " + session));
    const QJsonObject cancelling{{"userSession", session}, {"paymentSystemKey", "GIFT_CARD"}};
    QVERIFY(kiosk->waitUntil([&] { return kiosk->calls("cancelPayment") == QList{cancelling}; }));
    QVERIFY(kiosk->waitUntil([&] { return !hasFile(); }));
}

void UnfinishedPaymentsTest::tellsAndCancelsOnce()
{
    kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->order() && kiosk->redeem(50));
    dieAt("terminal", [&] { kiosk->choose("card"); });

    for (const int expected : {1, 0}) {
        kiosk->confirmsTheme = false; // so that it does not become idle
        kiosk->core();
        kiosk->machine.start();
        // The call of GetTheme shows that the kiosk has got going. Without it, the second round
        // could end at once, as its file is gone from the start.
        QVERIFY(kiosk->waitUntil([&] { return !kiosk->calls("GetTheme").isEmpty() && !hasFile(); }));
        QCOMPARE(kiosk->messages().size(), expected);
        QCOMPARE(kiosk->calls("cancelPayment").size(), expected);
        kiosk = successorOf(std::move(kiosk));
    }
}

// The guest tries the same payment twice in one session. The first try expires and its cancelling
// stays unanswered; the second succeeds. Both have the same session and key, so a cancelling sent
// again could hit the payment of the placed order. It has to be given up, by this kiosk and by its
// successor.
void UnfinishedPaymentsTest::leavesPaymentToPlacedOrder()
{
    kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->order());
    QString cancelling;
    connect(&kiosk->backOffice, &BackOfficeServer::received, this, [&](const QJsonObject &request) {
        if (request["method"] == "cancelPayment")
            cancelling = request["id"].toString();
    });
    kiosk->backOffice.treat("holdPayment", ignored);
    kiosk->backOffice.treat("cancelPayment", ignored);
    kiosk->choose("sbp");
    QVERIFY(kiosk->waitUntil([&] { return !kiosk->calls("holdPayment").isEmpty(); }));
    kiosk->expire("heldPaymentTimer");
    QVERIFY(kiosk->waitFor("EXT_ERR"));
    kiosk->machine.toExternalCancel();
    QVERIFY(kiosk->waitFor("PAYMENT_SELECTION") && kiosk->waitUntil([&] { return !cancelling.isEmpty(); }));

    // Ends the ignoring for this call only; "cancelPayment" stays unanswered, so that its request
    // is still open when the guest pays.
    kiosk->backOffice.treat("holdPayment", {});
    kiosk->choose("sbp");
    QVERIFY(kiosk->waitForMessage("SBP of order 1 (session " + kiosk->session));
    QVERIFY(!kiosk->core().findChild<IikoConnector *>()->isPending(cancelling));
    dieAt("BAKED", [] {});
    expectMessage({});
    QCOMPARE(kiosk->calls("cancelPayment"), QList<QJsonObject>());
}

void UnfinishedPaymentsTest::opensWhatEarlierVersionLeft()
{
    kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->order());
    dieAt("BAKED", [&] { kiosk->choose("sbp"); });

    // The first entry names the session of the order just placed, the second one that placed none.
    // Both are told of, but only the second is cancelled, and both files are gone in the end.
    const QJsonObject ofPlacedOrder{{"userSession", session}, {"key", "SBP"}, {"number", "1"}};
    const QJsonObject ofNoOrder{{"userSession", "s2"}, {"key", "SBP"}, {"number", "2"}};
    QFile file(kiosk->folder.filePath("orders.sqlite.cancellings"));
    QVERIFY(file.open(QIODevice::WriteOnly));
    file.write(QJsonDocument(QJsonArray{ofPlacedOrder, ofNoOrder}).toJson());
    file.close();

    QVERIFY(kiosk->start());
    QVERIFY(kiosk->waitForMessage("SBP of order 1") && kiosk->waitForMessage("SBP of order 2"));
    QVERIFY(kiosk->waitUntil([&] { return !hasFile() && !file.exists(); }));
    QCOMPARE(kiosk->calls("cancelPayment"), QList({QJsonObject{{"userSession", "s2"}, {"paymentSystemKey", "SBP"}}}));
}

void UnfinishedPaymentsTest::tellsOfPaymentThatIsHeldAfterAll_data()
{
    QTest::addColumn<bool>("isCancelledBefore");
    QTest::newRow("behind its cancelling") << true;
    QTest::newRow("before it, as usual") << false;
}

void UnfinishedPaymentsTest::tellsOfPaymentThatIsHeldAfterAll()
{
    QFETCH(bool, isCancelledBefore);
    const QTemporaryDir folder;
    QSQLite::databasePath = folder.filePath("orders.sqlite");
    BackOfficePeer peer;
    IikoConnector link;
    link.setConnectionParams(peer.url(), {}, {});
    link.addAuthParam("zetId", QUuid(BackOfficePeer::terminalId));
    link.createConnection();
    QTRY_COMPARE(link.connectionState(), ConnectionState::Authorized);

    UnfinishedPayments payments(&link, nullptr);
    QSignalSpy incidents(&payments, &UnfinishedPayments::incident);
    QSignalSpy cancelled(&link, &IikoConnector::onRpcCancelPayment);
    // The id of the request, handed to cancel() with the payment that it was to hold.
    const QString hold = link.rpcHoldPayment({{"userSession", "s1"}, {"paymentSystemKey", "SBP"}});
    payments.cancel({"s1", "SBP", "7"}, 1, hold);
    QTRY_VERIFY(peer.methods().contains("cancelPayment"));

    // In this order the hold is confirmed behind its own cancelling, so the payment may be held
    // after all: one incident. Swapped, the cancelling has the last word and there is nothing to
    // tell.
    QList<QJsonObject> answers{{{"id", peer.last("cancelPayment")["id"]}, {"result", "ok"}},
                               {{"id", hold}, {"result", QJsonObject()}}};
    if (!isCancelledBefore)
        answers.swapItemsAt(0, 1);
    for (QJsonObject &answer : answers) {
        answer["jsonrpc"] = "2.0";
        peer.send(answer);
    }
    // Sent behind both answers on the same link: once it is read, they have been too, and an
    // incident count of 0 is not taken too early. The spy may follow the call, as the link reads
    // only when the event loop runs.
    peer.call("UnblockTerminal");
    QSignalSpy allRead(&link, &IikoConnector::onUnblockTerminal);
    QVERIFY(allRead.wait(30000));
    QCOMPARE(cancelled.size(), 1);
    QCOMPARE(incidents.size(), isCancelledBefore ? 1 : 0);
}

// The two cuts show in different places: one at the terminal in the message after the start, one
// at the registrar in no message, but in isInDoubt of the next refund.
void UnfinishedPaymentsTest::tellsOfRefund_data()
{
    QTest::addColumn<QString>("point");
    QTest::addColumn<QString>("message");

    QTest::newRow("terminal") << QString("terminal") << "during the refund";
    QTest::newRow("paid back, and safe to order again") << QString("registrar") << "";
}

void UnfinishedPaymentsTest::tellsOfRefund()
{
    QFETCH(QString, point);
    QFETCH(QString, message);

    kiosk = std::make_unique<Counter>(QVariantMap{{"Printing/printSlipsAfterReceipts", true}});
    QVERIFY(kiosk->start() && kiosk->buyByCard());
    kiosk->backOffice.call("ReturnPayment", QJsonObject{{"userSession", kiosk->session}, {"code", "1234"}});
    QVERIFY(kiosk->waitFor("INPUT"));
    kiosk->core().set_tempCode("1234");
    dieAt(point, [&] { kiosk->core().paymentReturnConfirmed(); });
    expectMessage(message);

    // The dead kiosk's sale once more, by its session: the successor has to know it and carry the
    // refund to its end.
    kiosk->backOffice.call("ReturnPayment", QJsonObject{{"userSession", session}, {"code", "1234"}});
    QVERIFY(kiosk->waitFor("INPUT"));
    kiosk->core().set_tempCode("1234");
    kiosk->core().paymentReturnConfirmed();
    QVERIFY(kiosk->waitFor("REFUND_FIN"));
    QCOMPARE(kiosk->returns().size(), 1);
    QCOMPARE(kiosk->returns()[0].isInDoubt, point == "registrar");
}

void UnfinishedPaymentsTest::offersNoOrderWhoseRefundWasCutOff()
{
    kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->order());
    // With both calls refused, the order is still unsent when its refund begins.
    kiosk->backOffice.treat("finalize", refused);
    kiosk->backOffice.treat("resendOrder", refused);
    kiosk->choose("card");
    QVERIFY(kiosk->dismiss("COMMIT_ERROR") && kiosk->waitForIdle());
    kiosk->backOffice.call("ReturnPayment", QJsonObject{{"userSession", kiosk->session}, {"code", "1234"}});
    QVERIFY(kiosk->waitFor("INPUT"));
    kiosk->core().set_tempCode("1234");
    dieAt("terminal", [&] { kiosk->core().paymentReturnConfirmed(); });
    expectMessage("during the refund");
    // An unsent order would otherwise be sent again, but the money for this one may have gone
    // back.
    QVERIFY(kiosk->calls("resendOrder").isEmpty());
}

QTEST_GUILESS_MAIN(UnfinishedPaymentsTest)
#include "unfinishedpaymentstest.moc"
