/*
 * Checks the QNB terminal message by message: the requests it writes, the outcome and slip it
 * makes of the answers, and how it copes with noise, repeats and late messages. Creating a Line
 * already logs in, so the peer's first request is a LOG and the operation under test comes after
 * it. Tests that answer by hand send an ACK, then result and slip messages, and E1 as the end. In
 * the texts here "|" stands for the separator 0x1C and ";" parts the messages.
 */
#include "linetest.h"

#include <QDateTime>

#include <bit>

using Behaviour = TerminalPeer::Behaviour;

static const QByteArray ack = "\x06";
static const QByteArray nak = "\x15";

/// The frames of messages that are separated by ";".
static QByteArray frames(const QByteArray &messages)
{
    QByteArray bytes;
    for (const QByteArray &message : messages.split(';'))
        bytes += QNBPeer::frame(message);
    return bytes;
}

static QByteArray request(const QByteArray &code, const QByteArray &amount, char digit)
{
    // The eleventh field is the reference: ten digits taken from the time and a last one for the
    // operation, 2 for LOG, 3 for PUR, 4 for VOD and 6 for CLB. On 5 March between 14 and 15
    // o'clock it begins with 050314.
    return frames(code + "|10|01|" + amount + "|634|FFFFFFFFFFFFFFFFFFFFF|0000|      |   |18|##########" + digit
                  + "|          |            |      |  ");
}

class QnbTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void writesRequestsAndReadsResults();
    void refusesWhatDoesNotFit();
    void readsAnswer_data();
    void readsAnswer();
    void keepsReferralsOfOtherOperations();
    void readsBytesWithParity();
    void takesMessageWithoutEtx();
    void repeatsThreeTimes();
    void buysOnceWhateverTheNoise();
    void staysGuardedAfterEveryMessage();
    void ignoresEarlierPayment();
    void reportsOwnOutcomeAfterFailedLogIn();
    void logsInOnceMoreAtTheStart();
};

void QnbTest::writesRequestsAndReadsResults()
{
    QNBPeer peer;
    // The hour may change while the line is set up, so the reference may match the time before or
    // after it.
    const QString before = QDateTime::currentDateTime().toString("ddMMhh");
    Line line(peer);
    const QString after = QDateTime::currentDateTime().toString("ddMMhh");
    // The log-in made by initialize() still answers for the first call, which is why the list
    // below has two log-ins ahead of the purchase and not three.
    for (int i = 0; i < 2; ++i) { // only the second logs in
        QVERIFY(line.terminal->testConnection());
        QCOMPARE(line.outcomes.next().name, "connectionOK");
    }
    QVERIFY(line.terminal->makePayment(price));
    const auto payment = line.outcomes.next();
    QCOMPARE(throughJson(payment.transactionData),
             QVariantMap({{"CardNumber", "411122******4444"},
                          {"CardExpiryDate", "3009"},
                          {"AuthNoTransaction", "A12345"},
                          {"RetrievalReferenceNumber", "407712345678"},
                          {"OriginalDate", "260305"}}));
    QCOMPARE(payment.slip, peer.customerCopy());
    // A return is refused even with the data of a successful payment, and no request is written
    // for it.
    QVERIFY(!line.terminal->makePaymentReturn(price, payment.transactionData));
    QVERIFY(line.terminal->makePaymentCancelLast());
    QCOMPARE(line.outcomes.next().name, "paymentCancelLastSuccess");
    QVERIFY(line.terminal->makeReconciliation());
    // The reconciliation keeps its whole slip, whereas that of a payment ends with the customer's
    // copy.
    QCOMPARE(line.outcomes.next().slip, peer.customerCopy() << "MERCHANT COPY");
    QVERIFY(line.outcomes.isEmpty());

    const QByteArray logIn = request("LOG", "000000000001", '2');
    // An approved purchase is confirmed with PUR|13, the cancellation repeats the amount of the
    // payment, and a reconciliation is followed by a new log-in.
    const QByteArrayList expected{logIn,
                                  logIn,
                                  request("PUR", "000000001999", '3'),
                                  frames("PUR|13"),
                                  request("VOD", "000000001999", '4'),
                                  request("CLB", "000000000000", '6'),
                                  logIn};
    QCOMPARE(logIn.size(), 116);
    QCOMPARE(peer.requests().size(), expected.size());
    for (int i = 0; i < expected.size(); ++i)
        QVERIFY2(matches(peer.requests()[i], expected[i]), peer.requests()[i]);
    QVERIFY(QStringList({before, after}).contains(peer.requests()[0].split('\x1C')[10].left(6)));
    // Each of the three log-ins brings two messages to acknowledge, and each of the three other
    // operations five.
    QVERIFY(waitUntil([&] { return peer.acknowledgements() == 3 * 2 + 3 * 5; }));
    QCOMPARE(savedSlip("P_QNB.log"), peer.customerCopy());
    QCOMPARE(savedSlip("C_QNB.log"), peer.customerCopy());
    QCOMPARE(savedSlip("R_QNB.log"), peer.customerCopy() << "MERCHANT COPY");
}

void QnbTest::refusesWhatDoesNotFit()
{
    QNBPeer peer;
    QVERIFY(!terminalFor(peer.settings(), {{"ECRNum", "1"}})->isValid());
    Line line(peer);
    // This amount has 13 digits in hundredths, one more than the field of the request holds.
    QVERIFY(!line.terminal->makePayment(dec::decimal<2>::fromHundredths(1'000'000'000'000)));
    QVERIFY(!line.terminal->makePayment(-price));
}

void QnbTest::readsAnswer_data()
{
    QTest::addColumn<QByteArray>("messages");
    QTest::addColumn<QString>("outcome");
    QTest::addColumn<QStringList>("slip");

    const auto row = [](const char *name, const char *messages, const char *outcome, const QStringList &slip = {}) {
        QTest::newRow(name) << QByteArray(messages) << outcome << slip;
    };
    // An end without a result must not pass for an approval.
    row("the end alone", "E1|", "paymentError");
    row("lesser amount", "PUR|12|010;E1|", "paymentSuccess");
    // For a payment a referral is no approval. Cancelling the last payment takes the same code 130
    // as a success.
    row("referral", "PUR|12|130;E1|", "paymentFailed");
    row("last referral", "PUR|12|134;E1|", "paymentFailed");
    row("unknown code", "PUR|12|113;E1|", "paymentError");
    row("no code", "PUR|12;E1|", "paymentError");
    row("no card", "CTO|80;E1|", "paymentFailed");
    row("empty batch", "PUR|90|||No Batch Totals;E1|", "paymentError");
    // The first E1 belongs to the log-in and must not end the payment, whose own result comes
    // after it.
    row("late log-in", "LOG|12|007;E1|;PUR|12|51;E1|", "paymentFailed");
    row("message behind the end", "PUR|12|51;E1|;PUR|12|000;E1|", "paymentFailed");
    // Lines are kept up to CUSTOMER COPY, empty ones included, and the text behind it is dropped.
    row("slip of a decline", "PUR|12|51;R1|a\n\nCUSTOMER COPY;R1|b;E1|", "paymentFailed", {"a", "", "CUSTOMER COPY"});
}

void QnbTest::readsAnswer()
{
    QFETCH(QByteArray, messages);
    QFETCH(QString, outcome);
    QFETCH(QStringList, slip);

    QNBPeer peer;
    Line line(peer);
    QVERIFY(line.terminal->makePayment(price)); // nothing of it may count
    QCOMPARE(line.outcomes.next().name, "paymentSuccess");

    QVERIFY(line.payByHand());
    line.send(ack + frames(messages));
    const auto payment = line.outcomes.next();
    QCOMPARE(payment.name, outcome);
    QCOMPARE(payment.slip, slip);
    // Without a slip the saved one must become empty too, or that of the payment before would be
    // left in its place.
    QCOMPARE(savedSlip("P_QNB.log"), slip);
    QVERIFY(payment.transactionData["RetrievalReferenceNumber"].toString().isEmpty());
    QVERIFY(line.outcomes.isEmpty());
}

void QnbTest::keepsReferralsOfOtherOperations()
{
    QNBPeer peer;
    Line line(peer);
    QVERIFY(line.startByHand([&] { return line.terminal->makePaymentCancelLast(); }));
    // No payment came before on this line, so the request goes out with amount 0.
    QVERIFY(matches(peer.requests().last(), request("VOD", "000000000000", '4')));
    line.send(ack + frames("VOD|12|130;E1|"));
    QCOMPARE(line.outcomes.next().name, "paymentCancelLastSuccess");
}

void QnbTest::readsBytesWithParity()
{
    QNBPeer peer;
    Line line(peer);
    peer.deliverBy([&](QByteArray bytes) {
        // Parity takes up the eighth bit, so the slip must consist of 7-bit characters here.
        bytes.replace(peer.slip().join('\n').toUtf8(), "Bank");
        for (char &byte : bytes)
            byte = char(byte | (std::popcount(quint8(byte)) % 2 << 7));
        line.send(bytes);
    });
    QVERIFY(line.terminal->makePayment(price));
    const auto payment = line.outcomes.next();
    QCOMPARE(payment.name, "paymentSuccess");
    QCOMPARE(payment.slip, QStringList({"Bank", "CUSTOMER COPY"}));
}

void QnbTest::takesMessageWithoutEtx()
{
    QNBPeer peer;
    Line line(peer);
    QVERIFY(line.payByHand());
    // The last byte cut off is the ETX of the end message, so only the silence on the line can
    // complete it.
    QVERIFY(line.sendAndPause(ack + frames("PUR|12|000;E1|").chopped(1)));
    QCOMPARE(line.outcomes.next().name, "paymentSuccess");
}

void QnbTest::repeatsThreeTimes()
{
    QNBPeer peer;
    Line line(peer);
    peer.deliverBy([&](const QByteArray &) { line.send(nak); });
    // The log-in counts as 1, and each payment is sent once and repeated three times. The second
    // payment has to get its full number of repeats again.
    for (const int requests : {1 + 4, 1 + 8}) {
        QVERIFY(line.terminal->makePayment(price));
        QCOMPARE(line.outcomes.next().name, "paymentError");
        QCOMPARE(peer.requests().size(), requests);
        // All four must be equal down to the reference, so that a repeat cannot pass for a new
        // purchase.
        QCOMPARE(peer.requests().mid(requests - 4).count(peer.requests().last()), 4);
    }
}

void QnbTest::buysOnceWhateverTheNoise()
{
    // Either an ACK or a first message shows that the purchase has arrived, and a NAK after that
    // must not send it again.
    for (const QByteArray &firstAnswer : {ack, frames("PUR|11")}) {
        QNBPeer peer;
        Line line(peer);
        QVERIFY(line.payByHand());
        line.send(firstAnswer + nak + frames("PUR|12|000") + nak);
        QVERIFY(waitUntil([&] { return peer.requests().size() >= 4; }));
        // Behind the log-in and the single purchase come two confirmations, as the last NAK asks
        // for the confirmation and not for the purchase.
        QCOMPARE(peer.requests().mid(2), QByteArrayList({frames("PUR|13"), frames("PUR|13")}));
    }
}

void QnbTest::staysGuardedAfterEveryMessage()
{
    QNBPeer peer;
    Line line(peer);
    QTimer *guard = line.timer("guard");
    QVERIFY(line.payByHand());
    // Until the first answer the guard waits 40 seconds, and after each message 180.
    QCOMPARE(guard->interval(), 40000);
    for (const QByteArray &bytes : {ack, frames("R1|CUSTOMER COPY"), frames("|90"), frames("|21"), frames("|IM")}) {
        // The odd interval makes a restart visible, since after the first round the guard would
        // already be at 180000.
        guard->start(170000);
        line.send(bytes);
        QVERIFY2(waitUntil([guard] { return guard->interval() == 180000; }), bytes);
    }
    QVERIFY(expireGuard(*line.terminal));
    const auto payment = line.outcomes.next();
    QCOMPARE(payment.name, "paymentError");
    // The slip that arrived before the guard expired is still handed over with the error.
    QCOMPARE(payment.slip, QStringList("CUSTOMER COPY"));
}

void QnbTest::ignoresEarlierPayment()
{
    QNBPeer peer;
    Line line(peer);
    QVERIFY(line.payByHand());
    // These six messages complete the first payment, approval and slip included, but arrive only
    // after it is given up.
    const QByteArray late
        = peer.resultOf(peer.requests().last(), "000") + frames("PUR|11;|21;|IM;R1|CUSTOMER COPY;E1|");
    const QTime sent = QTime::currentTime();
    QVERIFY(expireGuard(*line.terminal));
    QCOMPARE(line.outcomes.next().name, "paymentError");
    QVERIFY(line.sendAndPause(late));

    // Within the same second both payments would have the same reference, and the late approval
    // would rightly count for the second.
    QVERIFY(waitUntil([&] { return QTime::currentTime().second() != sent.second(); })); // references count seconds
    QVERIFY(line.payByHand());
    line.send(ack + late + frames("CTO|80;E1|"));
    const auto payment = line.outcomes.next();
    QCOMPARE(payment.name, "paymentFailed");
    QCOMPARE(payment.slip, QStringList());
    // Even ignored messages are acknowledged: two of the log-in, six that come while nothing runs,
    // and eight during the second payment.
    QVERIFY(waitUntil([&] { return peer.acknowledgements() == 2 + 6 + 8; }));
    // The late approval must not be confirmed, as its payment was already reported as failed.
    QVERIFY(!peer.requests().contains(frames("PUR|13")));
}

void QnbTest::reportsOwnOutcomeAfterFailedLogIn()
{
    QNBPeer peer;
    Line line(peer);
    const auto logInComes = [&] { return waitUntil([&] { return peer.requests().last().mid(1, 3) == "LOG"; }); };
    // The log-in fails by an answer, by silence or by a lost line. The last one plugs the line in
    // again for the steps that follow.
    const std::function<void()> failures[] = {
        [&] { line.send(ack + frames("TNL|80;E1|")); },
        [&] { expireGuard(*line.terminal); },
        [&] { peer.line().unplug(), peer.line().plug(); },
    };
    for (const auto &fail : failures) {
        QVERIFY(line.payByHand());
        // TNL|80 calls for a new log-in, which begins after the end of the payment and holds back
        // its outcome. However that log-in ends, the approval and slip must be reported unchanged.
        line.send(ack + frames("TNL|80;PUR|12|000;R1|CUSTOMER COPY;E1|"));
        QVERIFY(logInComes());
        fail();
        const auto payment = line.outcomes.next();
        QCOMPARE(payment.name, "paymentSuccess");
        QCOMPARE(payment.slip, QStringList("CUSTOMER COPY"));
        QCOMPARE(savedSlip("P_QNB.log"), payment.slip);

        QVERIFY(line.startByHand([&] { return line.terminal->makeReconciliation(); }));
        // An empty batch counts as a successful reconciliation, though the same answer to a
        // payment is an error.
        line.send(ack + frames("CLB|90|||No Batch Totals;E1|"));
        QVERIFY(logInComes());
        fail();
        QCOMPARE(line.outcomes.next().name, "reconciliationSuccess");
        QVERIFY(line.outcomes.isEmpty());
    }
}

void QnbTest::logsInOnceMoreAtTheStart()
{
    QNBPeer peer;
    Line line(peer);
    QVERIFY(line.startByHand([&] { return line.terminal->initialize(), true; }));
    // The peer must answer again before TNL|80 is sent, because the terminal replies to that with
    // another log-in.
    peer.behave(Behaviour::Approves);
    line.send(ack + frames("TNL|80;E1|"));
    QCOMPARE(line.outcomes.next().name, "initializeOK");
    // These are the log-in of the Line, the one answered by hand and a single further try.
    QCOMPARE(peer.requests().size(), 3);
}

QTEST_GUILESS_MAIN(QnbTest)
#include "qnbtest.moc"
