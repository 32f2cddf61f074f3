/*
 * Kills a kiosk at a chosen point of a payment or refund, starts another on copies of its order
 * files, and checks what the second one tells and asks of the back office. The data tables name
 * the point and the message expected. `dieAt` swaps the kiosk and keeps the dead guest's session,
 * which `expectMessage` and the checks of cancelled payments compare with, so it has to run first.
 * After it, calls and messages are those of the second kiosk.
 */
#include "paymentnote.h"
#include "counter.h"

#include <QRegularExpression>

/// The kiosk dies while money is on its way, and tells the back office after its next start; what that holds for
/// no order is cancelled.
class PaymentNoteTest : public QObject
{
    Q_OBJECT

private slots:
    void cleanup() { kiosk.reset(); }

    void tellsOfSale_data();
    void tellsOfSale();
    void tellsOfReceiptThatWaitsForNextShift_data();
    void tellsOfReceiptThatWaitsForNextShift();
    void cancelsWhatIsHeldForNoOrder_data();
    void cancelsWhatIsHeldForNoOrder();
    void cancelsForGuestWhoHadLeft();
    void leavesPaymentToPlacedOrder();
    void tellsOfRefund_data();
    void tellsOfRefund();

private:
    /// `point` is a device or a call of the back office that does not answer, or a state.
    void dieAt(const QString &point, const std::function<void()> &begin);
    void expectMessage(const QString &pattern);

    std::unique_ptr<Counter> kiosk;
    QString session;
};

// One string serves devices, calls and states alike: the parts it does not name go on as usual,
// and the wait ends at whichever condition is met first.
void PaymentNoteTest::dieAt(const QString &point, const std::function<void()> &begin)
{
    kiosk->terminal().holds = point == "terminal";
    kiosk->registrar().holds = point == "registrar";
    kiosk->backOffice.treat(point, ignored);
    // Calls made before `begin` must not end the wait, so only a growing count does.
    const int earlierCalls = kiosk->calls(point).size();
    begin();
    QVERIFY(kiosk->waitUntil([&] {
        return kiosk->terminal().isHolding() || kiosk->registrar().isHolding()
            || kiosk->calls(point).size() > earlierCalls || kiosk->state() == point;
    }));

    // The session has to be kept here, since the next kiosk has its own.
    session = kiosk->session;
    const QTemporaryDir remains;
    // The pattern also takes in files beside the database, such as orders.sqlite.cancellings. They
    // are copied while the kiosk still lives, so that nothing its destructor does can tidy them
    // up.
    const QStringList files = QDir(kiosk->folder.path()).entryList({"orders.*"});
    for (const QString &file : files)
        QVERIFY(QFile::copy(kiosk->folder.filePath(file), remains.filePath(file)));
    // Resetting first keeps two kiosks from existing at once; a plain assignment would build the
    // new one before the old one is gone.
    kiosk.reset();
    kiosk = std::make_unique<Counter>();
    // The files must be in place before `start`, which the callers leave to later. QFile::copy
    // does not overwrite, so the new folder may not hold them yet.
    for (const QString &file : files)
        QVERIFY(QFile::copy(remains.filePath(file), kiosk->folder.filePath(file)));
}

/// None for an empty pattern.
void PaymentNoteTest::expectMessage(const QString &pattern)
{
    QVERIFY(kiosk->start());
    // The note must be gone once the kiosk has started, or the next start would tell of the same
    // payment again.
    QVERIFY(!PaymentNote::read());
    // A whole purchase by the next guest shows that the kiosk still works, and a surplus message
    // sent meanwhile is counted below.
    QVERIFY(kiosk->buyByCard());
    const QStringList messages = kiosk->messages();
    QCOMPARE(messages.size(), pattern.isEmpty() ? 0 : 1);
    for (const QString &message : messages) {
        QVERIFY2(message.contains(QRegularExpression(pattern)), qPrintable(message));
        QVERIFY2(message.contains("order 1 for 289.00 (session " + session), qPrintable(message));
    }
}

void PaymentNoteTest::tellsOfSale_data()
{
    QTest::addColumn<bool>("isPrefiscal");
    QTest::addColumn<QString>("paymentType");
    QTest::addColumn<QString>("point");
    QTest::addColumn<QString>("message");
    QTest::addColumn<int>("resends");

    // A death at "finalize" shows the difference between the modes: without a receipt the order is
    // resent and a message goes out, while in prefiscal mode the receipt exists already and
    // resending is enough. At "BAKED" there is nothing left to tell or resend.
    const std::tuple<bool, const char *, const char *, const char *, int> rows[] = {
        {false, "card", "terminal", "during the payment.*has arrived", 0},
        {false, "sbp", "holdPayment", "during the payment.*has arrived", 0},
        {false, "card", "finalize", "before the receipt", 1},
        {false, "card", "BAKED", "", 0},
        {true, "card", "registrar", "during the payment.*not cancelled", 0},
        {true, "card", "finalize", "", 1},
    };
    for (const auto &[isPrefiscal, paymentType, point, message, resends] : rows) {
        // "finalize" occurs in both modes, so the suffix keeps the row names apart.
        QTest::addRow("%s%s", point, isPrefiscal ? ", prefiscal" : "")
            << isPrefiscal << paymentType << point << message << resends;
    }
}

void PaymentNoteTest::tellsOfSale()
{
    QFETCH(bool, isPrefiscal);
    QFETCH(QString, paymentType);
    QFETCH(QString, point);
    QFETCH(QString, message);
    QFETCH(int, resends);

    kiosk = std::make_unique<Counter>(QVariantMap{{"General/prefiscalMode", isPrefiscal}});
    QVERIFY(kiosk->start() && kiosk->order());
    dieAt(point, [&] { kiosk->choose(paymentType); });
    expectMessage(message);
    // The count is of the second kiosk, as the first one took its calls with it.
    QCOMPARE(kiosk->calls("resendOrder").size(), resends);
}

void PaymentNoteTest::tellsOfReceiptThatWaitsForNextShift_data()
{
    QTest::addColumn<bool>("isPrefiscal");
    QTest::addColumn<QString>("message");
    QTest::newRow("to be registered") << false << "before the receipt";
    QTest::newRow("to be cancelled") << true << "not cancelled$";
}

void PaymentNoteTest::tellsOfReceiptThatWaitsForNextShift()
{
    QFETCH(bool, isPrefiscal);
    QFETCH(QString, message);

    kiosk = std::make_unique<Counter>(QVariantMap{{"General/prefiscalMode", isPrefiscal}});
    QVERIFY(kiosk->start() && kiosk->order());
    // The terminal holds the guest while the shift is closed, so that the payment ends when no
    // receipt can be registered.
    kiosk->terminal().holds = true;
    // A declined card leaves the prefiscal receipt without money, so here it is a return that
    // waits for the next shift. In the other mode the payment succeeds and the sale's receipt
    // waits.
    if (isPrefiscal)
        kiosk->terminal().outcomes << ScriptedTerminal::Declined;
    kiosk->choose("card");
    QVERIFY(kiosk->waitUntil([&] { return kiosk->terminal().isHolding(); }));
    kiosk->backOffice.call("CafeSessionChanged", QJsonObject{{"state", "closing"}});
    kiosk->registrar().shift = veskfp::ShiftState::Closed;
    dieAt("DISABLED", [&] {
        kiosk->terminal().release();
        QVERIFY(kiosk->waitFor(isPrefiscal ? "TRY_FIX" : "FISCAL_ERROR"));
        kiosk->machine.submitEvent(isPrefiscal ? "TO_IDLE" : "AFTER_ERROR");
    });
    expectMessage(message);
}

void PaymentNoteTest::cancelsWhatIsHeldForNoOrder_data()
{
    // The gift card has paid 50 already; `restBy` is how the guest pays the remainder, and
    // `cancelled` lists the payment systems in the order in which they must be cancelled.
    QTest::addColumn<QString>("restBy");
    QTest::addColumn<QString>("point");
    QTest::addColumn<QStringList>("cancelled");

    QTest::newRow("with a code that is unanswered") << "sbp"
                                                    << "holdPayment" << QStringList{"SBP", "GIFT_CARD"};
    QTest::newRow("while the terminal has the guest") << "card"
                                                      << "terminal" << QStringList{"GIFT_CARD"};
    QTest::newRow("not of an order that is stored but not yet sent") << "card"
                                                                     << "registrar" << QStringList();
    QTest::newRow("not of an order for the cash desk, never stored") << "preorder"
                                                                     << "finalize" << QStringList();
}

void PaymentNoteTest::cancelsWhatIsHeldForNoOrder()
{
    QFETCH(QString, restBy);
    QFETCH(QString, point);
    QFETCH(QStringList, cancelled);

    kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->order() && kiosk->redeem(50));
    dieAt(point, [&] { kiosk->choose(restBy); });
    expectMessage(cancelled.isEmpty() ? "(has arrived|has a receipt)$" : "asks now to cancel");

    QStringList keys;
    for (const QJsonObject &call : kiosk->calls("cancelPayment")) {
        // Each cancelling must name the dead guest's session, not the one of the guest who has
        // bought since.
        QCOMPARE(call["userSession"], session);
        keys.append(call["paymentSystemKey"].toString());
    }
    QCOMPARE(keys, cancelled);
}

void PaymentNoteTest::cancelsForGuestWhoHadLeft()
{
    kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->order() && kiosk->redeem(50));
    // The guest leaves, and the kiosk dies before its request to cancel the gift card is answered.
    dieAt("cancelPayment", [&] { kiosk->machine.submitEvent("TO_HOMEPAGE"); });
    QVERIFY(kiosk->start() && kiosk->waitForMessage("GIFT_CARD of order 1 (session " + session));
    const QJsonObject cancelling{{"userSession", session}, {"paymentSystemKey", "GIFT_CARD"}};
    // Comparing with a list of one also rules out a repeated request.
    QVERIFY(kiosk->waitUntil([&] { return kiosk->calls("cancelPayment") == QList{cancelling}; }));
    // The file may go only when the back office has answered; until then another start would need
    // it.
    QVERIFY(kiosk->waitUntil([&] { return !QFile::exists(kiosk->folder.filePath("orders.sqlite.cancellings")); }));
}

void PaymentNoteTest::leavesPaymentToPlacedOrder()
{
    kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->order());
    kiosk->backOffice.treat("holdPayment", ignored);
    // The first attempt's cancelling stays unanswered, so it is still pending when the guest pays
    // the same way again.
    kiosk->backOffice.treat("cancelPayment", ignored);
    kiosk->choose("sbp");
    QVERIFY(kiosk->waitUntil([&] { return !kiosk->calls("holdPayment").isEmpty(); }));
    kiosk->expire("heldPaymentTimer");
    QVERIFY(kiosk->waitFor("EXT_ERR"));
    kiosk->machine.toExternalCancel();
    QVERIFY(kiosk->waitFor("PAYMENT_SELECTION"));

    kiosk->backOffice.treat("holdPayment", {});
    kiosk->choose("sbp");
    // The payment has been chosen already, so there is nothing to begin; this waits for the order
    // to be placed.
    dieAt("BAKED", [] {});
    QVERIFY(kiosk->start() && kiosk->waitForMessage("SBP of order 1 (session " + session));
    QVERIFY(kiosk->buyByCard());
    // A cancelling now would hit the second SBP payment, which belongs to a placed order. The
    // kiosk may report it but not ask for it.
    QCOMPARE(kiosk->calls("cancelPayment"), QList<QJsonObject>());
}

void PaymentNoteTest::tellsOfRefund_data()
{
    QTest::addColumn<QString>("point");
    QTest::addColumn<QString>("message");

    QTest::newRow("terminal") << QString("terminal") << "during the refund";
    // Once the registrar is at work the money has been paid back, so no message is due.
    QTest::newRow("paid back, and safe to order again") << QString("registrar") << "";
}

void PaymentNoteTest::tellsOfRefund()
{
    QFETCH(QString, point);
    QFETCH(QString, message);

    kiosk = std::make_unique<Counter>();
    QVERIFY(kiosk->start() && kiosk->buyByCard());
    kiosk->backOffice.call("ReturnPayment", QJsonObject{{"userSession", kiosk->session}, {"code", "1234"}});
    QVERIFY(kiosk->waitFor("INPUT"));
    kiosk->core().set_tempCode("1234");
    dieAt(point, [&] { kiosk->core().paymentReturnConfirmed(); });
    expectMessage(message);
}

QTEST_GUILESS_MAIN(PaymentNoteTest)
#include "paymentnotetest.moc"
