/*
 * Checks what Mashreq writes to the line and which outcome it makes of the bytes that come back.
 * Where the peer's usual answer will do, a test just makes the call. Otherwise payByHand() or
 * startByHand() silences the peer and waits for the request, and the test sends its own bytes.
 * Outcomes are taken one by one with next(), and isEmpty() then shows that nothing more was
 * reported.
 */
#include "mashreq/mashreq.h"
#include "linetest.h"
#include "logrecorder.h"

#include <QSignalSpy>

static const QByteArray ack = "\x06";
// Both elements are needed for a success: DECLINED with E000 and APPROVED with E014 each end in
// paymentError.
static const QByteArray approved = "<ResponseCode>APPROVED</ResponseCode><ErrorCode>E000</ErrorCode>";

static QByteArray frame(const QByteArray &elements)
{
    return MashreqPeer::frame(elements);
}

class MashreqTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void writesCommands();
    void refusesAmountThatDoesNotFit();
    void readsAnswer_data();
    void readsAnswer();
    void keepsValuesButNoCardNumber();
    void takesItsResultWithoutAck();
    void ignoresResultOfEarlierPayment();
    void repairsByTheLatestCode();
    void offersNoSecondTryToChargedCard();
    void voidsWithSignalsOfItsOwn();
};

void MashreqTest::writesCommands()
{
    MashreqPeer peer;
    QVariantMap payment;
    {
        Line line(peer);
        QVERIFY(line.terminal->testConnection());
        QCOMPARE(line.outcomes.next().name, "connectionOK");
        QVERIFY(line.terminal->makePayment(price));
        payment = line.outcomes.next().transactionData;
        QVERIFY(line.terminal->makePaymentCancelLast());
        QCOMPARE(line.outcomes.next().name, "paymentCancelLastSuccess");
        // The payment is already cancelled, so there is nothing left to cancel and no request goes
        // out.
        QVERIFY(!line.terminal->makePaymentCancelLast());
        // This is the largest amount that is accepted, 999999999 in hundredths.
        QVERIFY(line.terminal->makePayment(dec::decimal<2>(9999999.99)));
        QCOMPARE(line.outcomes.next().name, "paymentSuccess");
        QVERIFY(line.terminal->makeReconciliation());
        QCOMPARE(line.outcomes.next().name, "reconciliationSuccess");
        // Reconciliation also ends the chance to cancel, although the payment before it succeeded.
        QVERIFY(!line.terminal->makePaymentCancelLast());
        // Five requests have been made so far and each brings two messages to acknowledge. The
        // wait comes before the end of the block because that destroys the terminal, and
        // acknowledgements not yet sent would be lost.
        QVERIFY(waitUntil([&] { return peer.acknowledgements() == 10; }));
    }
    // A new terminal remembers nothing of the payment, so the return has to manage with the data
    // that went through JSON.
    Line line(peer);
    QVERIFY(line.terminal->makePaymentReturn(price, throughJson(payment)));
    QCOMPARE(line.outcomes.next().name, "paymentReturnSuccess");

    // The reference has 23 characters in the payment, cancel and return commands, and is empty in
    // 109 and 112.
    const QByteArray mref = "<MREFValue>" + QByteArray(23, '~') + "</MREFValue>";
    const QByteArrayList commands{
        "<CommandType>109</CommandType><MREFValue></MREFValue>",
        "<CommandType>100</CommandType><Amount>1999</Amount>" + mref,
        "<CommandType>119</CommandType><Amount>1999</Amount><InvoiceNo>407712345678</InvoiceNo>" + mref,
        "<CommandType>100</CommandType><Amount>999999999</Amount>" + mref,
        "<CommandType>112</CommandType><MREFValue></MREFValue>",
        "<CommandType>101</CommandType><Amount>1999</Amount>" + mref,
    };
    QCOMPARE(peer.requests().size(), commands.size());
    for (int i = 0; i < commands.size(); ++i) {
        const QByteArray request = peer.requests()[i];
        // The check byte at the end depends on the varying reference, so it is left out here and
        // checked by the next line.
        QVERIFY2(matches(request.chopped(1), "\x02<EFTData>" + commands[i] + "</EFTData>\x03"), request);
        // The elements begin at 10, behind the STX and the nine characters of <EFTData>. Framing
        // the elements really sent once more must give the same bytes, check byte included.
        QCOMPARE(request, frame(request.mid(10, commands[i].size())));
    }
}

void MashreqTest::refusesAmountThatDoesNotFit()
{
    MashreqPeer peer;
    Line line(peer);
    // The test also fails if this message does not appear.
    QTest::ignoreMessage(QtCriticalMsg, "Mashreq::makePayment: Payment amount too big");
    // One hundredth more than the largest amount would need a tenth digit. A refusal shows in the
    // return value alone, without an outcome.
    QVERIFY(!line.terminal->makePayment(dec::decimal<2>(10000000.0)));
    QVERIFY(!line.terminal->makePaymentReturn(-price, {}));
    QVERIFY(line.outcomes.isEmpty());
}

void MashreqTest::readsAnswer_data()
{
    QTest::addColumn<QByteArray>("answer");
    QTest::addColumn<QString>("outcome");

    const QByteArray declined = frame("<ResponseCode>DECLINED</ResponseCode><ErrorCode>E000</ErrorCode>");
    QByteArray damaged = frame(approved);
    // Only the check byte is changed, so the frame still looks complete and its approval must be
    // dropped for that byte alone.
    damaged.back() = char(damaged.back() ^ 0x40);
    QTest::newRow("NAK") << QByteArray("\x15") << "paymentError";
    // Once the request is acknowledged, a NAK is noise and must not end the payment.
    QTest::newRow("NAK after the ACK") << ack + "\x15" + frame(approved) << "paymentSuccess";
    QTest::newRow("declined without a code") << ack + declined << "paymentError";
    QTest::newRow("approved with a code")
        << ack + frame("<ResponseCode>APPROVED</ResponseCode><ErrorCode>E014</ErrorCode>") << "paymentError";
    QTest::newRow("wrong check byte") << ack + damaged + declined << "paymentError";
    QTest::newRow("approval before the ACK") << frame(approved) + ack + declined << "paymentError";
    // Taken for an empty frame, these two bytes would claim the STX of the real frame as their
    // check byte, and the approval would be lost.
    QTest::newRow("noise like an empty frame") << ack + "\x02\x03" + frame(approved) << "paymentSuccess";
    // The bare & is not valid XML, but the codes stand before it and must still be read.
    QTest::newRow("damaged behind the codes") << ack + frame(approved + "<Shop>B & B</Shop>") << "paymentSuccess";

    // These check bytes have the values of STX, ETX, ACK and NAK, so a reader that looks for
    // control bytes without regard to position would go astray.
    for (const char lrc : {'\x02', '\x03', '\x06', '\x15'}) {
        QByteArray elements = approved + "<Pad>@@</Pad>";
        // The check byte is an XOR, in which the two @ cancel out. Replacing the second one shifts
        // it by exactly the wanted difference. If it were 0x05 and 0x06 is wanted, 0x40 ^ 0x06 ^
        // 0x05 gives 0x43, which changes the check byte by 0x03 to 0x06.
        elements.replace("@@", QByteArray("@") + char('@' ^ lrc ^ frame(elements).back()));
        Q_ASSERT(frame(elements).back() == lrc);
        QTest::addRow("check byte %d", lrc) << ack + frame(elements) << "paymentSuccess";
        // Ahead of the ACK a check byte of 0x15 is most easily mistaken for a NAK, which would end
        // the payment as an error.
        QTest::addRow("check byte %d before the ACK", lrc)
            << frame(elements) + ack + frame(approved) << "paymentSuccess";
    }
}

void MashreqTest::readsAnswer()
{
    QFETCH(QByteArray, answer);
    QFETCH(QString, outcome);

    MashreqPeer peer;
    Line line(peer);
    QVERIFY(line.payByHand());
    line.send(answer);
    QCOMPARE(line.outcomes.next().name, outcome);
    // After the outcome no guard may be left to expire, or the same payment could be reported
    // twice.
    QVERIFY(!expireGuard(*line.terminal));
    QVERIFY(line.outcomes.isEmpty());
}

void MashreqTest::keepsValuesButNoCardNumber()
{
    MashreqPeer peer;
    Line line(peer);
    const LogRecorder log;
    QVERIFY(line.payByHand());
    // Three frames follow the ACK: a status, a frame whose check byte is replaced by #, and the
    // approval. The damaged one holds the guest's name, which must not reach the log by that way
    // either.
    line.send(ack + frame("<CommandType>006</CommandType>") + frame("<Holder>A GUEST</Holder>").chopped(1) + '#'
              + frame(approved
                      + "<InvoiceNo>12345678901234</InvoiceNo><Card><No>4111222233334444</No><Holder>A GUEST</Holder>"
                        "</Card><Head><<Кафе>></Head><Foot>>> bye <<</Foot>"));
    // Nested elements are named by their path, such as Card/No. Of the 16 digits of the card the
    // first six and last four stay, while the long invoice number is left whole. Angle brackets
    // within a text do not cut it short.
    QCOMPARE(line.outcomes.next().transactionData,
             QVariantMap({{"ResponseCode", "APPROVED"},
                          {"ErrorCode", "E000"},
                          {"InvoiceNo", "12345678901234"},
                          {"Card/No", "411122******4444"},
                          {"Card/Holder", "A GUEST"},
                          {"Head", "<<Кафе>>"},
                          {"Foot", ">> bye <<"}}));
    QCOMPARE(log.count("Mashreq::gotData: Got status update: Enter PIN"), 1);
    QCOMPARE(log.count("GUEST"), 0);
    // The status and the approval are acknowledged, the damaged frame is not.
    QVERIFY(waitUntil([&] { return peer.acknowledgements() == 2; }));
}

void MashreqTest::takesItsResultWithoutAck()
{
    MashreqPeer peer;
    Line line(peer);
    // Dropping the first byte of the delivery takes away the ACK, so the result itself must prove
    // that the request arrived.
    peer.deliverBy([&](const QByteArray &bytes) { line.send(bytes.mid(1)); });
    QVERIFY(line.terminal->makePayment(price));
    QCOMPARE(line.outcomes.next().name, "paymentSuccess");
}

void MashreqTest::ignoresResultOfEarlierPayment()
{
    MashreqPeer peer;
    Line line(peer);
    QVERIFY(line.payByHand());
    // The approval carries the reference of the first payment, which is given up before it
    // arrives.
    const QByteArray late = frame(approved + "<MREFValue>" + peer.requestedValue("MREFValue") + "</MREFValue>");
    QVERIFY(expireGuard(*line.terminal));
    QCOMPARE(line.outcomes.next().name, "paymentError");

    QVERIFY(line.payByHand());
    // The approval is skipped for its foreign reference, and the error without a reference then
    // decides the second payment.
    line.send(ack + late + frame("<ErrorCode>E015</ErrorCode>"));
    QCOMPARE(line.outcomes.next().name, "paymentError");
}

void MashreqTest::repairsByTheLatestCode()
{
    MashreqPeer peer;
    Line line(peer);
    const auto payWithError = [&](const QByteArray &code) {
        QVERIFY(line.payByHand());
        line.send(ack + frame("<ErrorCode>" + code + "</ErrorCode>"));
        QCOMPARE(line.outcomes.next().name, "paymentError");
    };
    // A refused call brings no outcome, so next() is asked only when the maintenance has begun.
    const auto repair = [&] { return line.terminal->selfMaintenance() ? line.outcomes.next().name : "refused"; };

    payWithError("E023");
    QCOMPARE(repair(), "selfMaintenanceError");
    payWithError("E000"); // without the bank's word
    QCOMPARE(repair(), "selfMaintenanceError");
    // E067 makes the terminal ask about the last transaction with command 106, so this repair is
    // answered by hand.
    payWithError("E067");
    const QByteArray mref = "<MREFValue>" + peer.requestedValue("MREFValue") + "</MREFValue>";
    QVERIFY(line.startByHand([&] { return line.terminal->selfMaintenance(); }));
    QCOMPARE(peer.requests().last(), frame("<CommandType>106</CommandType><MREFValue></MREFValue>"));
    // The answer names the failed payment but brings an error instead of an approval, so the card
    // was not charged.
    line.send(ack + frame("<ErrorCode>E028</ErrorCode>" + mref));
    QCOMPARE(line.outcomes.next().name, "selfMaintenanceSuccess");
    for (const char *code : {"E008", "E009", "E015", "E016"}) {
        payWithError(code);
        QCOMPARE(repair(), "selfMaintenanceSuccess");
    }

    QVERIFY(line.payByHand());
    QVERIFY(expireGuard(*line.terminal));
    QCOMPARE(line.outcomes.next().name, "paymentError");
    // The expired payment brought no code. The E016 of the payment before it, which could be
    // repaired, must not be used again.
    QCOMPARE(repair(), "selfMaintenanceError");
}

void MashreqTest::offersNoSecondTryToChargedCard()
{
    MashreqPeer peer;
    Line line(peer);
    QByteArray firstMref;
    // The second time the approval is that of the guest before.
    for (const char *outcome : {"selfMaintenanceError", "selfMaintenanceSuccess"}) {
        QVERIFY(line.payByHand());
        if (firstMref.isEmpty())
            firstMref = peer.requestedValue("MREFValue");
        line.send(ack + frame("<ErrorCode>E067</ErrorCode>"));
        QCOMPARE(line.outcomes.next().name, "paymentError");
        QVERIFY(line.startByHand([&] { return line.terminal->selfMaintenance(); }));
        line.send(ack + frame(approved + "<MREFValue>" + firstMref + "</MREFValue>"));
        QCOMPARE(line.outcomes.next().name, outcome);
    }

    // After a refund that never began, the last transaction is a payment that the kiosk knows of.
    QVERIFY(line.payByHand());
    const QByteArray paid = ack + frame(approved + "<MREFValue>" + peer.requestedValue("MREFValue") + "</MREFValue>");
    line.send(paid);
    QCOMPARE(line.outcomes.next().name, "paymentSuccess");
    // The refund fails with E067, so the maintenance has to ask for the last transaction and gets
    // the successful payment once more.
    QVERIFY(line.startByHand([&] { return line.terminal->makePaymentReturn(price, {}); }));
    line.send(ack + frame("<ErrorCode>E067</ErrorCode>"));
    QCOMPARE(line.outcomes.next().name, "paymentReturnError");
    QVERIFY(line.startByHand([&] { return line.terminal->selfMaintenance(); }));
    line.send(paid);
    QCOMPARE(line.outcomes.next().name, "selfMaintenanceSuccess");
}

void MashreqTest::voidsWithSignalsOfItsOwn()
{
    MashreqPeer peer;
    Line line(peer);
    auto *terminal = qobject_cast<Mashreq *>(line.terminal.get());
    QSignalSpy success(terminal, &Mashreq::paymentVoidSuccess);
    QSignalSpy error(terminal, &Mashreq::paymentVoidError);
    QVERIFY(terminal->makePaymentVoid(price, "7<8"));
    // The spy counts only what is emitted during the wait, so the signal must come from the event
    // loop and not from within the call. 30000 is a limit and not a delay.
    QVERIFY(success.wait(30000));
    // The void uses the same command as cancelling the last payment, and the < in the invoice
    // number must be escaped to keep the elements readable.
    QVERIFY(peer.requests().last().contains(">119</CommandType><Amount>1999</Amount><InvoiceNo>7&lt;8</InvoiceNo>"));

    QVERIFY(line.startByHand([&] { return terminal->makePaymentVoid(price, "9"); }));
    QVERIFY(expireGuard(*terminal));
    QVERIFY(error.wait(30000));
    // Neither the success nor the failure of a void may appear as the outcome of another
    // operation.
    QVERIFY(line.outcomes.isEmpty());
}

QTEST_GUILESS_MAIN(MashreqTest)
#include "mashreqtest.moc"
