/*
 * Checks a terminal that posts JSON tasks over HTTP to HalykPeer and judges the JSON that comes
 * back. The tests compare whole request bodies, feed in prepared replies through answerWith(), and
 * follow a payment's data into a later refund or cancellation. Outcomes separate a decline,
 * reported as failed, from a reply that can't be relied on, reported as an error. Refusals before
 * sending, the guard timer and the masking of card numbers in the log are covered as well.
 */
#include "servicepeers.h"
#include "terminaltest.h"

#include <QRegularExpression>

class HalykTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void postsRequests();
    void refundsAfterRestart();
    void refusesBadRefund_data();
    void refusesBadRefund();
    void cancelsTheLastApprovedPayment();
    void readsReply_data();
    void readsReply();
    void waitsAnewWhileBytesMove();
    void logsNoCardNumber();
};

// Puts the members behind msg and terminalId, which a valid reply needs. A comma is already
// written before them, so they must not be empty or start with one.
static QByteArray replyWith(const QByteArray &members)
{
    return HttpPeer::response(R"({"data":{"msg":"","terminalId":"T1",)" + members + "}}");
}

void HalykTest::postsRequests()
{
    HalykPeer peer;
    const auto terminal = terminalFor(peer.settings());
    TerminalContract(*terminal).runsEveryOperation();

    // Keys stand in alphabetical order, as QJsonObject writes them. A refund and a cancellation
    // are both the refund task, but the cancellation leaves out the amount.
    QCOMPARE(peer.requests(),
             QByteArrayList({
                 R"({"data":{"terminalId":"T1"},"task":"echo"})",
                 R"({"data":{"amount":"12.50","printFirstReceipt":false,"terminalId":"T1"},"task":"purchase"})",
                 R"({"data":{"amount":"12.50","method":1,"printFirstReceipt":false,"tagRRN":"407712345678",)"
                 R"("terminalId":"T1"},"task":"refund"})",
                 R"({"data":{"method":1,"printFirstReceipt":false,"tagRRN":"407712345678","terminalId":"T1"},)"
                 R"("task":"refund"})",
                 R"({"data":{"printFirstReceipt":false,"terminalId":"T1"},"task":"settle"})",
             }));
    for (const char *line : {"POST /v2 HTTP/1.1", "Content-Type: application/json"})
        QVERIFY2(peer.lastHead().contains(line), line);
    QCOMPARE(savedSlip("C_Halyk.log"), peer.slip());
    QCOMPARE(savedSlip("R_Halyk.log"), peer.slip());
}

void HalykTest::refundsAfterRestart()
{
    HalykPeer peer;
    // The tagRRN is a number too large for 32 bits. It must go back as the text "400000000000",
    // neither cut nor in exponent form.
    peer.answerWith(replyWith(R"("result":0,"channel":5,"tagRRN":400000000000)"));
    // An empty terminalID drops that key from the requests. The two text flags are sent as JSON
    // booleans, and useOldRefundLogic appears in the refund alone.
    const QVariantMap changes{{"terminalID", ""}, {"printFirstReceipt", "true"}, {"useOldRefundLogic", "true"}};
    auto terminal = terminalFor(peer.settings(), changes);
    QVERIFY(terminal->makePayment(price));
    const auto payment = Outcomes(*terminal).next();
    QCOMPARE(payment.transactionData.keys(), QStringList({"channel", "msg", "result", "tagRRN", "terminalId"}));

    terminal = terminalFor(peer.settings(), changes);
    QVERIFY(terminal->makePaymentReturn(price, throughJson(payment.transactionData)));
    QCOMPARE(Outcomes(*terminal).next().name, "paymentReturnSuccess");
    // Channel 5 of the payment reply became method 0 here, after the trip through JSON.
    QCOMPARE(peer.requests(),
             QByteArrayList({
                 R"({"data":{"amount":"19.99","printFirstReceipt":true},"task":"purchase"})",
                 R"({"data":{"amount":"19.99","method":0,"printFirstReceipt":true,"tagRRN":"400000000000",)"
                 R"("useOldRefundLogic":true},"task":"refund"})",
             }));
}

void HalykTest::refusesBadRefund_data()
{
    QTest::addColumn<double>("amount");
    QTest::addColumn<QVariantMap>("data");
    QTest::addColumn<QString>("message");

    // The data of this row would do for a refund, so the amount alone can cause the refusal.
    QTest::newRow("no amount") << 0.0 << QVariantMap{{"tagRRN", "1"}, {"channel", 5}}
                               << "Amount should be greater than zero";
    QTest::newRow("of another terminal") << 1.0 << QVariantMap{{"RRN", "1"}}
                                         << "Transaction data doesn't contain tagRRN field";
    QTest::newRow("unknown channel") << 1.0 << QVariantMap{{"tagRRN", "1"}, {"channel", 6}}
                                     << "Unsupported method provided: 6";
}

void HalykTest::refusesBadRefund()
{
    QFETCH(double, amount);
    QFETCH(QVariantMap, data);
    QFETCH(QString, message);

    HalykPeer peer;
    const auto terminal = terminalFor(peer.settings());
    QTest::ignoreMessage(QtCriticalMsg, qPrintable(message));
    QVERIFY(!terminal->makePaymentReturn(dec::decimal<2>(amount), data));
    // A refused refund must not leave the terminal busy: the next operation has to be accepted and
    // its outcome has to be the next one reported.
    QVERIFY(terminal->testConnection());
    QCOMPARE(Outcomes(*terminal).next().name, "connectionOK");
}

void HalykTest::cancelsTheLastApprovedPayment()
{
    HalykPeer peer;
    const auto terminal = terminalFor(peer.settings());
    Outcomes outcomes(*terminal);
    // Nothing has been paid yet, so there is nothing to cancel and the call is refused at once.
    QVERIFY(!terminal->makePaymentCancelLast());
    QVERIFY(terminal->makePayment(price));
    QCOMPARE(outcomes.next().name, "paymentSuccess");

    // This decline brings a tagRRN of its own. If the terminal remembered it, the cancellation
    // would go out for "other" instead of the approved payment.
    peer.answerWith(replyWith(R"("result":"05","channel":5,"tagRRN":"other")"));
    QVERIFY(terminal->makePayment(price));
    QCOMPARE(outcomes.next().name, "paymentFailed");
    QVERIFY(terminal->makePaymentCancelLast());
    // The peer still gives the declining reply, so the cancellation fails. What counts is the
    // reference it was sent with, checked next.
    QCOMPARE(outcomes.next().name, "paymentCancelLastFailed");
    QVERIFY(peer.requests().last().contains(peer.rrn()));
}

void HalykTest::readsReply_data()
{
    QTest::addColumn<QByteArray>("response");
    QTest::addColumn<QString>("outcome");

    QTest::newRow("declined offline") << replyWith(R"("result":"z1")") << "paymentFailed";
    QTest::newRow("approved for a part") << replyWith(R"("result":"10")") << "paymentError";
    // Approval is "0" as text or 0 as a number, as other tests show; "00" is neither and must not
    // be converted. Likewise the number 5 in the next row is not taken for the decline code "05".
    QTest::newRow("two zeros") << replyWith(R"("result":"00")") << "paymentError";
    QTest::newRow("number for 05") << replyWith(R"("result":5)") << "paymentError";
    // A loose conversion would turn null and false into 0, an approval, so the type of the value
    // has to be checked first.
    QTest::newRow("null") << replyWith(R"("result":null)") << "paymentError";
    QTest::newRow("false") << replyWith(R"("result":false)") << "paymentError";
    // The result alone would approve; the missing terminalId makes the reply unusable.
    QTest::newRow("no terminal id") << HttpPeer::response(R"({"data":{"result":"0","msg":""}})") << "paymentError";
    QTest::newRow("array") << HttpPeer::response("[0]") << "paymentError";
}

void HalykTest::readsReply()
{
    QFETCH(QByteArray, response);
    QFETCH(QString, outcome);

    HalykPeer peer;
    peer.answerWith(response);
    const auto terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePayment(price));
    QCOMPARE(Outcomes(*terminal).next().name, outcome);
}

void HalykTest::waitsAnewWhileBytesMove()
{
    HalykPeer peer;
    peer.behave(TerminalPeer::Behaviour::StaysSilent);
    const auto terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePayment(price));
    // The peer can't send anything before the terminal has connected.
    QTRY_VERIFY_WITH_TIMEOUT(peer.isConnected(), 30000);

    auto *guard = terminal->findChild<QTimer *>("guard");
    // An interval other than the terminal's own makes a restart visible: 170000 turns into 180000
    // once bytes arrive, with no need to wait for the timer to run out.
    guard->start(170000);
    // Holding back the last brace keeps the reply incomplete, so the payment is still pending
    // while the timer is examined. The brace sent below completes it.
    peer.send(replyWith(R"("result":"0")").chopped(1));
    QTRY_COMPARE_WITH_TIMEOUT(guard->interval(), 180000, 30000);
    peer.send("}");
    QCOMPARE(Outcomes(*terminal).next().name, "paymentSuccess");
}

void HalykTest::logsNoCardNumber()
{
    HalykPeer peer;
    peer.answerWith(replyWith(R"("result":"0","pan":"4111222233334444","tagRRN":"407712345678")"));
    const auto terminal = terminalFor(peer.settings());
    // The first six and last four digits stay, so 4111222233334444 is logged as 411122******4444.
    // The tagRRN is a long number too but must remain readable. The test fails if no such line is
    // logged.
    QTest::ignoreMessage(QtDebugMsg, QRegularExpression(R"("pan":"411122\*{6}4444","tagRRN":"407712345678")"));
    QVERIFY(terminal->makePayment(price));
    QCOMPARE(Outcomes(*terminal).next().name, "paymentSuccess");
}

QTEST_GUILESS_MAIN(HalykTest)
#include "halyktest.moc"
