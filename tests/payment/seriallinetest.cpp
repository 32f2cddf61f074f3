/*
 * Runs the same tests against three kinds of terminal on a serial line. The global rows name the
 * kind, makePeer builds the matching peer, and the tests reach both ends through LinePeer and Line
 * without knowing the protocol. With deliverBy a test takes over the peer's answers and can cut
 * them up, hold them back or delete the terminal between them. The start of a frame, also in the
 * global rows, lets the tests build noise that looks like the beginning of an answer.
 */
#include "linetest.h"
#include "logrecorder.h"

using Behaviour = TerminalPeer::Behaviour;

/// What holds for all terminals on a serial line. Each case runs with each of them.
class SerialLineTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void initTestCase_data();
    void keepsTheContract_data();
    void keepsTheContract();
    void refusesWhileBusy();
    void startsOnceThePortIsThere();
    void paysAgainWhenTheCableIsBack();
    void readsAnswersInAnyPieces();
    void takesNoNoiseForAnApproval();
    void forgetsFrameThatBrokeOff();
    void logsNoCardData();
    void maySuddenlyBeDeleted();

private:
    static std::unique_ptr<LinePeer> makePeer();
};

void SerialLineTest::initTestCase_data()
{
    // The kind is used three times: to choose the peer, as the type in the settings and as the
    // name of a column in keepsTheContract_data. A new terminal needs all of them.
    QTest::addColumn<QString>("kind");
    QTest::addColumn<QByteArray>("frameStart");

    QTest::newRow("Mashreq") << "Mashreq" << QByteArray("\x02<EFT");
    QTest::newRow("QNB") << "QNB" << QByteArray("\x02PU");
    QTest::newRow("SkyTech") << "SkyTech" << QByteArray("?n\x82\x70\x70\x1F\x84\x43");
}

std::unique_ptr<LinePeer> SerialLineTest::makePeer()
{
    QFETCH_GLOBAL(QString, kind);

    if (kind == "Mashreq")
        return std::make_unique<MashreqPeer>();
    if (kind == "QNB")
        return std::make_unique<QNBPeer>();
    if (kind == "SkyTech")
        return std::make_unique<SkyTechPeer>();
    // qFatal does not return, so no value is needed after it.
    qFatal("No terminal of the kind %s", qPrintable(kind));
}

void SerialLineTest::keepsTheContract_data()
{
    // Each row holds the expected outcomes of all three kinds, one column for each; the test reads
    // the column of its kind.
    QTest::addColumn<Behaviour>("behaviour");
    QTest::addColumn<QByteArray>("Mashreq");
    QTest::addColumn<QByteArray>("QNB");
    QTest::addColumn<QByteArray>("SkyTech");

    const QByteArray start = "initializeOK connectionOK ";
    const QByteArray end = " selfMaintenanceSuccess";
    const QByteArray approvals
        = start + "paymentSuccess paymentReturnSuccess paymentCancelLastSuccess reconciliationSuccess";
    // QNB offers no refund. The copy is needed because replace changes the array it is called on;
    // the space in front goes too, so single spaces remain.
    QTest::newRow("approves") << Behaviour::Approves << approvals + end
                              << QByteArray(approvals + end).replace(" paymentReturnSuccess", "") << approvals + end;
    // After a declined payment Mashreq has nothing to report for the cancellation, while the other
    // two ask the terminal and are declined.
    QTest::newRow("declines") << Behaviour::Declines
                              << start + "paymentError paymentReturnError reconciliationError" + end
                              << start + "paymentFailed paymentCancelLastFailed reconciliationError"
            + end << start + "paymentFailed paymentReturnFailed paymentCancelLastFailed reconciliationError" + end;
    // Silence and a hang-up must look the same from outside. Of the three only QNB needs an answer
    // to initialize, so only there does it fail.
    for (const Behaviour behaviour : {Behaviour::StaysSilent, Behaviour::HangsUp}) {
        const QByteArray errors = "initializeOK connectionError paymentError paymentReturnError ";
        QTest::newRow(behaviour == Behaviour::HangsUp ? "hangs up" : "silent")
            << behaviour << errors + "reconciliationError selfMaintenanceError"
            << "initializeError connectionError paymentError paymentCancelLastError reconciliationError" + end
            << errors + "paymentCancelLastError reconciliationError" + end;
    }
}

void SerialLineTest::keepsTheContract()
{
    QFETCH_GLOBAL(QString, kind);
    QFETCH(Behaviour, behaviour);
    // QFETCH would need the name of the column when compiling, but here it depends on the kind.
    // The type given must be that of the column.
    const auto outcomes = *static_cast<QByteArray *>(QTest::qData(qPrintable(kind), QMetaType::QByteArray));

    const auto peer = makePeer();
    const auto terminal = terminalFor(peer->settings());
    TerminalContract contract(*terminal);
    contract.runsEveryOperation(); // leaves a payment to refund

    peer->behave(behaviour);
    // A silent terminal leaves the guard running, so it is expired at each request. After a
    // hang-up nobody helps: the driver has to end the operation by itself.
    if (behaviour == Behaviour::StaysSilent)
        connect(peer.get(), &LinePeer::requested, terminal.get(), [&] { QVERIFY(expireGuard(*terminal)); });
    contract.runsEveryOperation();
    QCOMPARE(contract.outcomes(), names(outcomes));
}

void SerialLineTest::refusesWhileBusy()
{
    const auto peer = makePeer();
    Line line(*peer);
    TerminalContract contract(*line.terminal);
    contract.refusesWhileBusy();
    // Only the last outcome is compared, so it stays open what the refused operations report
    // before it.
    QCOMPARE(contract.outcomes().last(), "paymentSuccess");
}

void SerialLineTest::startsOnceThePortIsThere()
{
    QFETCH_GLOBAL(QString, kind);
    // A setting without a port makes the terminal invalid. A port that is named but not there does
    // not, as the rest of the test shows.
    QVERIFY(!terminalFor({{"type", kind}, {"ECRNum", "01"}})->isValid());

    const auto peer = makePeer();
    // Pulled before the terminal is created, so it never sees the port until plug is called.
    peer->line().unplug();
    const auto terminal = terminalFor(peer->settings());
    QVERIFY(terminal->isValid());
    Outcomes outcomes(*terminal);
    terminal->initialize();
    QCOMPARE(outcomes.next().name, "initializeError");

    peer->line().plug();
    terminal->initialize();
    QCOMPARE(outcomes.next().name, "initializeOK");
}

void SerialLineTest::paysAgainWhenTheCableIsBack()
{
    const auto peer = makePeer();
    Line line(*peer);
    QVERIFY(line.payByHand());
    // The payment is waiting for its answer now. Losing the port must end it without any help from
    // the guard.
    peer->line().unplug();
    QCOMPARE(line.outcomes.next().name, "paymentError");
    // Without a port a driver may either refuse the payment or accept it and report an error.
    if (line.terminal->makePayment(price))
        QCOMPARE(line.outcomes.next().name, "paymentError");
    QVERIFY(line.terminal->selfMaintenance()); // nothing was sent, so the guest keeps the order
    QCOMPARE(line.outcomes.next().name, "selfMaintenanceSuccess");

    peer->line().plug();
    peer->behave(Behaviour::Approves);
    QVERIFY(line.terminal->makePayment(price));
    QCOMPARE(line.outcomes.next().name, "paymentSuccess");
    // The payments that failed without the cable must not report anything late.
    QVERIFY(line.outcomes.isEmpty());
}

void SerialLineTest::readsAnswersInAnyPieces()
{
    const auto peer = makePeer();
    Line line(*peer);
    QRandomGenerator random(17);
    QByteArray unsent;
    int largestPiece = 1;
    // Stray bytes come before each answer, and the driver has to skip them. The length is given
    // because one of them is a zero, at which the constructor would otherwise stop.
    peer->deliverBy([&](const QByteArray &bytes) { unsent += QByteArray("\xFF?\x03\0n", 5) + bytes; });

    // A piece leaves only when the one before it has been read.
    QTimer *pause = line.timer("pause");
    QTimer sender;
    // Stays false until the first piece is out, which has no predecessor to wait for.
    bool onItsWay = false;
    connect(&sender, &QTimer::timeout, this, [&] {
        if (unsent.isEmpty() || (onItsWay && !pause->isActive()))
            return;
        // Stopped by hand, so that the timer can be active again only when the driver has read the
        // next piece and restarted it.
        pause->stop();
        // bounded gives 0 up to one less than its argument, so the size lies between 1 and
        // largestPiece. With 1 each byte travels alone.
        const int size = 1 + random.bounded(largestPiece);
        line.send(unsent.left(size));
        unsent.remove(0, size);
        onItsWay = true;
    });
    sender.start(0);

    for (const int size : {1, 3, 20, 100, 400}) {
        largestPiece = size;
        QVERIFY(line.terminal->makePayment(price));
        QEventLoop loop; // QTest would sleep after each piece
        // These two signals have the same type and fit into one list; paymentSuccess has another
        // and is connected separately. Any of the three ends the loop, so a failed payment does
        // not hang the test.
        for (const auto signal : {&VeskPayment::paymentError, &VeskPayment::paymentFailed})
            connect(line.terminal.get(), signal, &loop, &QEventLoop::quit);
        connect(line.terminal.get(), &VeskPayment::paymentSuccess, &loop, &QEventLoop::quit);
        loop.exec();
        const auto outcome = line.outcomes.next();
        QCOMPARE(outcome.name, "paymentSuccess");
        // The reference number shows that the content of the answer came through whole, not just
        // its verdict.
        QVERIFY(outcome.transactionData.values().contains(QString(peer->rrn())));
    }
}

void SerialLineTest::takesNoNoiseForAnApproval()
{
    QFETCH_GLOBAL(QByteArray, frameStart);

    const auto peer = makePeer();
    Line line(*peer);
    const LogRecorder quiet;
    QRandomGenerator random(18);
    for (int round = 0; round < 30; ++round) {
        QVERIFY(line.payByHand());
        // Every second round begins with an ACK, so the driver also meets the noise after its
        // request seems to have been accepted.
        QByteArray noise = round % 2 ? "\x06" : "";
        // Each of the eight parts starts with none, some or all of the bytes of a real frame
        // start. For one of five bytes, bounded(6) gives a length from 0 to 5.
        for (int i = 0; i < 8; ++i)
            noise += frameStart.left(random.bounded(frameStart.size() + 1)) + randomBytes(random, 100);
        QVERIFY(line.sendAndPause(noise));
        // The result is not checked, because the noise may have ended the payment already.
        expireGuard(*line.terminal);
        QCOMPARE(line.outcomes.next().name, "paymentError");

        // A NAK in the noise may have made the driver repeat its request.
        QVERIFY(line.sendAndPause("."));
    }
    // After thirty rounds of noise the same terminal must still be able to take a payment.
    peer->behave(Behaviour::Approves);
    QVERIFY(line.terminal->makePayment(price));
    QCOMPARE(line.outcomes.next().name, "paymentSuccess");
}

void SerialLineTest::forgetsFrameThatBrokeOff()
{
    QFETCH_GLOBAL(QByteArray, frameStart);

    const auto peer = makePeer();
    Line line(*peer);
    QByteArray answer;
    // The answer is only caught here, not sent, so that it can follow the broken frames while the
    // payment waits.
    peer->deliverBy([&](const QByteArray &bytes) { answer = bytes; });
    QVERIFY(line.terminal->makePayment(price));
    QVERIFY(waitUntil([&] { return !answer.isEmpty(); }));

    // From now on, whatever else the peer says in this payment goes straight to the terminal.
    peer->deliverBy([&](const QByteArray &bytes) { line.send(bytes); });
    // An endless frame, one that is cut off, and right behind it the answer.
    line.send(frameStart + QByteArray(300000, 'x') + frameStart + answer);
    line.timer("pause")->setInterval(500);
    QCOMPARE(line.outcomes.next().name, "paymentSuccess");
}

void SerialLineTest::logsNoCardData()
{
    const auto peer = makePeer();
    Line line(*peer);
    const LogRecorder log;
    QVERIFY(line.terminal->makePayment(price));
    QCOMPARE(line.outcomes.next().name, "paymentSuccess");

    // Had nothing been logged, the checks below would pass without proving anything.
    QVERIFY(log.count("") > 0);
    // The card's number and date, in plain and in hexadecimal, and what the bank was asked and said.
    for (const char *secret : {"4111222233334444", "34 31 31 31 32", "\"3009\"", "AAb/P26A", "AAT+AQ"})
        QVERIFY2(log.count(secret) == 0, secret);
}

void SerialLineTest::maySuddenlyBeDeleted()
{
    // The exchange is cut off after its first to its fifth delivery, so the terminal disappears at
    // different stages of the payment.
    for (int answers = 1; answers <= 5; ++answers) {
        const auto peer = makePeer();
        Line line(*peer);
        int sent = 0;
        peer->deliverBy([&](const QByteArray &bytes) {
            line.send(bytes);
            if (++sent == answers)
                line.terminal.reset();
        });
        QVERIFY(line.terminal->makePayment(price));
        // An exchange with fewer deliveries than the round asks for ends normally with an outcome.
        // The terminal is checked first, and the outcomes are looked at only while it exists.
        QVERIFY(waitUntil([&] { return !line.terminal || !line.outcomes.isEmpty(); }));
    }
}

QTEST_GUILESS_MAIN(SerialLineTest)
#include "seriallinetest.moc"
