/*
 * Tests the Sabb terminal against SabbPeer, which plays the plug-in at the other end of a
 * WebSocket, records the requests and sends results and events back. Link gives most tests an
 * initialized terminal and then silences the peer, so that a test can send each answer itself.
 * Outcomes queues what the terminal reports, and next() takes the reports out one by one. Because
 * initialization itself sends a request, the operations of a Link start at index 1 of the peer's
 * requests. Waits that nothing would end are cut short by expiring the guard.
 */
#include "sabbpeer.h"
#include "terminaltest.h"

using Behaviour = TerminalPeer::Behaviour;

/// An initialized terminal whose plug-in only says what the test makes it say.
struct Link {
    // The peer may fall silent only after initialization, which needs its answer.
    Link()
    {
        terminal->initialize();
        QCOMPARE(outcomes.next().name, "initializeOK");
        peer.behave(Behaviour::StaysSilent);
    }

    // Gives "refused" when the terminal turns the payment down, since no outcome may follow then
    // and next() would wait for nothing.
    QByteArray pay() { return terminal->makePayment(price) ? outcomes.next().name : "refused"; }
    QByteArray repair() { return terminal->selfMaintenance() ? outcomes.next().name : "refused"; }
    void sendCode(const QString &code) { peer.sendResult({{"TransactionResponse", code}}); }
    void sendAction(const QString &action) { peer.sendEvent("OnTerminalAction", {{"TerminalAction", action}}); }

    // The order matters: the terminal is built from the peer's settings, and outcomes refers to
    // the terminal. They are destroyed the other way round.
    SabbPeer peer;
    std::unique_ptr<VeskPayment> terminal = terminalFor(peer.settings());
    Outcomes outcomes{*terminal};
};

class SabbTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void keepsTheContract_data();
    void keepsTheContract();
    void refusesWhileBusy();
    void writesMessages();
    void readsAnswer_data();
    void readsAnswer();
    void takesTheShortCutOnlyAfterSuccess();
    void connectsAnewBetweenTwoGuests();
    void offersSecondTryWhenNothingWasSent();
    void failsWithoutPlugIn();
    void mayBeDeletedWhileItWaits();
    void movesItsLimitWithTheTerminal();
    void ignoresAnswersToOtherOperations();
    void ignoresResultOfEarlierPayment();
    void takesNoNoiseForAnApproval();
};

void SabbTest::keepsTheContract_data()
{
    // The rows must fill columns named behaviour and outcomes, which keepsTheContract fetches by
    // name.
    addUsualOutcomes();
}

void SabbTest::keepsTheContract()
{
    QFETCH(Behaviour, behaviour);
    QFETCH(QByteArray, outcomes);

    SabbPeer peer;
    const auto terminal = terminalFor(peer.settings());
    TerminalContract contract(*terminal);
    contract.runsEveryOperation(); // leaves a payment to refund

    peer.behave(behaviour);
    // Repeats once started, so operations that never reach the plug-in after it has hung up come
    // to an end too.
    QTimer clock;
    connect(&clock, &QTimer::timeout, this, [&] { expireGuard(*terminal); });
    // Only once the plug-in has been asked: to connect may take long on a busy machine.
    connect(&peer, &SabbPeer::requested, &clock, [&] {
        if (behaviour == Behaviour::StaysSilent)
            expireGuard(*terminal);
        else if (behaviour == Behaviour::HangsUp)
            clock.start(100);
    });
    contract.runsEveryOperation();
    // The first run left the terminal connected, so initializeOK is expected whatever the plug-in
    // does in the second run.
    QCOMPARE(contract.outcomes(), names("initializeOK " + outcomes + " selfMaintenanceSuccess"));
}

void SabbTest::refusesWhileBusy()
{
    Link link;
    // Link left the peer silent, and the payment that keeps the terminal busy has to succeed in
    // the end.
    link.peer.behave(Behaviour::Approves);
    TerminalContract contract(*link.terminal);
    contract.refusesWhileBusy();
    QCOMPARE(contract.outcomes(), names("paymentSuccess"));
}

void SabbTest::writesMessages()
{
    SabbPeer peer;
    auto terminal = terminalFor(peer.settings());
    terminal->initialize();
    QCOMPARE(Outcomes(*terminal).next().name, "initializeOK");
    QVERIFY(terminal->makePayment(price));
    // Kept for the refund below, which another terminal object makes.
    const QVariantMap payment = Outcomes(*terminal).next().transactionData;
    QCOMPARE(payment.keys(),
             QStringList({"RetrievalReferenceNumber", "TransactionDateTime", "TransactionResponse",
                          "TransactionResponseEnglish"}));
    // The new terminal is built before the old one is deleted. It connects only on initialize, so
    // the next request to arrive is the DISCONNECT of the old one.
    terminal = terminalFor(peer.settings(), {{"printslip", "off"}, {"baudrate", "9600"}});
    // Connect, purchase and disconnect. Waiting for the third keeps the order of the expected list
    // certain.
    QVERIFY(waitUntil([&] { return peer.requests().size() == 3; }));

    Outcomes outcomes(*terminal);
    terminal->initialize();
    QCOMPARE(outcomes.next().name, "initializeOK");
    QVERIFY(terminal->testConnection());
    QCOMPARE(outcomes.next().name, "connectionOK");
    // A reference number alone is not enough for a refund. The refusal sends nothing, or the
    // number of requests at the end would not fit.
    QVERIFY(!terminal->makePaymentReturn(price, {{"RetrievalReferenceNumber", "1"}}));
    // The data takes a trip through JSON, as it would when stored. An amount below one must keep
    // its zero and both decimals: 0.05.
    QVERIFY(terminal->makePaymentReturn(dec::decimal<2>(0.05), throughJson(payment)));
    QCOMPARE(outcomes.next().name, "paymentReturnSuccess");
    QVERIFY(terminal->makePaymentCancelLast());
    QCOMPARE(outcomes.next().name, "paymentCancelLastSuccess");
    QVERIFY(terminal->makeReconciliation());
    QCOMPARE(outcomes.next().name, "reconciliationSuccess");

    // What follows the baud rate is the same for both terminals; the leading quote closes the
    // value of the rate. The keys are in alphabetical order, as QJsonObject writes them.
    const QByteArray connection = R"(","ComName":"/dev/ttyUSB0","ConnectionMode":"COM","DataBits":"8",)"
                                  R"("Event":"CONNECTION","Operation":"CONNECT","Parity":"none"})";
    const QByteArray common = R"("AppId":"11","ECRNumber":"################","Event":"TRANSACTION",)";
    const QByteArrayList expected{
        R"({"BraudRate":"38400)" + connection,
        R"({"Amount":"19.99",)" + common + R"("Operation":"PURCHASE","PrintSettings":"1"})",
        R"({"Event":"CONNECTION","Operation":"DISCONNECT"})",
        R"({"BraudRate":"9600)" + connection,
        R"({"Event":"TRANSACTION","Operation":"CHECK_STATUS"})",
        R"({"Amount":"0.05",)" + common
            + R"("Operation":"REFUND","PrintSettings":"0","RRNNumber":"407712345678","TransactionDate":"05032026"})",
        '{' + common + R"("Operation":"REVERSAL"})",
        R"({"Event":"TRANSACTION","Operation":"RECONCILIATION","PrintSettings":"0"})",
    };
    QCOMPARE(peer.requests().size(), expected.size());
    for (int i = 0; i < expected.size(); ++i)
        QVERIFY2(matches(peer.requests()[i], expected[i]), peer.requests()[i]);
}

void SabbTest::readsAnswer_data()
{
    QTest::addColumn<QString>("code");
    QTest::addColumn<QString>("outcome");

    const auto row
        = [](const char *name, const char *code, const char *outcome) { QTest::newRow(name) << code << outcome; };
    row("approved offline", "087", "paymentSuccess");
    // This code is listed as an error and as a decline, and the error wins.
    row("both error and decline", "188", "paymentError");
    // An unknown code counts as a decline and never as an approval.
    row("in no table", "999", "paymentFailed");
    // Codes are compared as text, so a single 0 is not taken for 000.
    row("one zero", "0", "paymentFailed");
    row("no code", "", "paymentError");
    row("no PIN", "PIN_QUIT", "paymentFailed");
    row("no card", "USER_CANCELLED_AND_TIMEOUT", "paymentFailed");
}

void SabbTest::readsAnswer()
{
    QFETCH(QString, code);
    QFETCH(QString, outcome);

    Link link;
    QVERIFY(link.terminal->makePayment(price));
    // The underscore tells the two kinds of row apart: PIN_QUIT goes out as an action of the
    // terminal, 087 as the code of a result.
    code.contains('_') ? link.sendAction(code) : link.sendCode(code);
    QCOMPARE(link.outcomes.next().name, outcome);
}

void SabbTest::takesTheShortCutOnlyAfterSuccess()
{
    SabbPeer peer;
    peer.behave(Behaviour::StaysSilent);
    const auto terminal = terminalFor(peer.settings());
    Outcomes outcomes(*terminal);
    std::function<void()> answer;
    // The lambda looks up answer at each request, so start can exchange it without connecting
    // again.
    connect(&peer, &SabbPeer::requested, terminal.get(), [&] { answer(); });
    const auto start = [&](const std::function<void()> &newAnswer) {
        answer = newAnswer;
        terminal->initialize();
        return outcomes.next().name;
    };

    // An attempt that ran out of time must not open the short cut: the next call has to ask again.
    QCOMPARE(start([&] { expireGuard(*terminal); }), "initializeError");
    // A result with an approving code says nothing about the connection; the event with
    // IsConnected False decides.
    QCOMPARE(start([&] {
                 peer.sendResult({{"TransactionResponse", "000"}});
                 peer.sendEvent("OnConnect", {{"IsConnected", "False"}});
             }),
             "initializeError");
    // This error means that the port is open already, so it counts as connected.
    QCOMPARE(start([&] {
                 peer.sendEvent("OnError", {{"Message", "'PortName' cannot be set while the port is open."}});
             }),
             "initializeOK");
    // After the success above no request may go out, which the count of three confirms.
    QCOMPARE(start([] { QFAIL("asked again"); }), "initializeOK");
    QCOMPARE(peer.requests().size(), 3);
}

void SabbTest::connectsAnewBetweenTwoGuests()
{
    // The connection is lost in two ways: either the socket to the plug-in closes, or the plug-in
    // stays and reports that it has lost the terminal.
    for (const bool wholePlugIn : {true, false}) {
        Link link;
        link.peer.behave(Behaviour::Approves);
        QCOMPARE(link.pay(), "paymentSuccess");
        wholePlugIn ? link.peer.hangUp() : link.peer.sendEvent("OnDisConnect", {});
        // selfMaintenance serves as a probe here. It sends no request, so it can be repeated
        // without upsetting the count below.
        QVERIFY(waitUntil([&] { return link.repair() == "selfMaintenanceError"; })); // it has noticed
        QCOMPARE(link.pay(), "paymentSuccess");
        // Connect and payment, then connect and payment again: the second payment restores the
        // connection by itself.
        QCOMPARE(link.peer.requests().size(), 4);
    }
}

void SabbTest::offersSecondTryWhenNothingWasSent()
{
    Link link;
    link.peer.behave(Behaviour::HangsUp);
    // The peer hangs up at each request, so no answer can come; expiring the guard spares the test
    // the full limit.
    connect(&link.peer, &SabbPeer::requested, this, [&] { expireGuard(*link.terminal); });
    // This purchase went out before the connection broke, so its result is unknown and
    // selfMaintenance must report an error.
    QCOMPARE(link.pay(), "paymentError");
    QVERIFY(waitUntil([&] { return link.repair() == "selfMaintenanceError"; }));

    // Now the terminal has to connect first, and the peer hangs up on that request already. No
    // purchase left the terminal, so selfMaintenance succeeds and the guest may try again.
    QCOMPARE(link.pay(), "paymentError");
    QCOMPARE(link.repair(), "selfMaintenanceSuccess");
    QVERIFY(!link.peer.requests().last().contains("PURCHASE"));
}

void SabbTest::failsWithoutPlugIn()
{
    for (const char *url : {"ws://127.0.0.1:1/messages", "no address", ""}) {
        const auto terminal = terminalFor({{"type", "Sabb"}, {"port", "COM1"}, {"webport", url}});
        QTimer clock;
        connect(&clock, &QTimer::timeout, this, [&] { expireGuard(*terminal); });
        // Fires again and again, so each attempt that would wait for an answer is cut short.
        clock.start(200);
        // The second round shows that a failed attempt neither blocks the next one nor counts as a
        // connection.
        for (int i = 0; i < 2; ++i) {
            terminal->initialize();
            QCOMPARE(Outcomes(*terminal).next().name, "initializeError");
        }
    }
}

void SabbTest::mayBeDeletedWhileItWaits()
{
    SabbPeer peer;
    peer.behave(Behaviour::StaysSilent);
    auto terminal = terminalFor(peer.settings());
    // Runs while initialize is still on the stack, so the terminal is deleted inside its own
    // method.
    connect(&peer, &SabbPeer::requested, this, [&] { terminal.reset(); });
    terminal->initialize();
    // There is no wait before this check: initialize must have processed events itself until the
    // request arrived. After such a wait it may not touch its members without knowing that it
    // still exists.
    QVERIFY(!terminal);
}

void SabbTest::movesItsLimitWithTheTerminal()
{
    Link link;
    // Found by its object name, so the timer must keep being called guard.
    auto *guard = link.terminal->findChild<QTimer *>("guard");
    QVERIFY(link.terminal->makePayment(price));
    QCOMPARE(guard->interval(), 35000);
    link.sendAction("CONNECTING");
    // The limit, in milliseconds, follows the last reported step. It rises from 35000 to 65000 and
    // then falls to 40000, so it is replaced and not just extended.
    QVERIFY(waitUntil([guard] { return guard->interval() == 65000; }));
    link.sendAction("SENDING_REQUEST");
    QVERIFY(waitUntil([guard] { return guard->interval() == 40000; }));
}

void SabbTest::ignoresAnswersToOtherOperations()
{
    Link link;
    QVERIFY(link.terminal->makeReconciliation());
    // The reconciliation is given up without an answer, so one could still come in during the
    // payment that follows.
    QVERIFY(expireGuard(*link.terminal));
    QCOMPARE(link.outcomes.next().name, "reconciliationError");

    QVERIFY(link.terminal->makePayment(price));
    // None of the messages up to code 500 may end the payment; 116 does, as a decline.
    for (const char *status : {"AVAILABLE", "BUSY"})
        link.peer.sendEvent("OnTerminalStatus", {{"TerminalStatus", status}});
    link.sendAction("RECONCILIATION_NO_BUSINESS");
    link.sendAction("REVERSAL_TRANSACTION_NOT_ALLOWED");
    link.sendCode("500");
    link.sendCode("116");
    QCOMPARE(link.outcomes.next().name, "paymentFailed");

    QVERIFY(link.terminal->testConnection());
    // From here on the messages ignored above arrive during the operations they belong to, and
    // each of them ends its operation.
    link.peer.sendEvent("OnTerminalStatus", {{"TerminalStatus", "BUSY"}});
    QCOMPARE(link.outcomes.next().name, "connectionError");
    QVERIFY(link.terminal->makeReconciliation());
    link.sendAction("RECONCILIATION_NO_BUSINESS");
    QCOMPARE(link.outcomes.next().name, "reconciliationSuccess");
    QVERIFY(link.terminal->makePaymentCancelLast());
    link.sendAction("REVERSAL_TRANSACTION_NOT_ALLOWED");
    QCOMPARE(link.outcomes.next().name, "paymentCancelLastError");
}

void SabbTest::ignoresResultOfEarlierPayment()
{
    Link link;
    QVERIFY(link.terminal->makePayment(price));
    QVERIFY(expireGuard(*link.terminal));
    QCOMPARE(link.outcomes.next().name, "paymentError");

    QVERIFY(link.terminal->makePayment(price));
    QVERIFY(waitUntil([&] { return link.peer.requests().size() == 3; }));
    // Request 0 is the connection, so 1 and 2 are the two payments. The late 000 carries the
    // number of the first and is dropped; 116 carries that of the second and counts.
    for (const auto &[request, code] : {std::pair(1, "000"), std::pair(2, "116")}) {
        const QJsonValue number = QJsonDocument::fromJson(link.peer.requests().at(request))["ECRNumber"];
        link.peer.sendResult({{"TransactionResponse", code}, {"ECRNumber", number}});
    }
    QCOMPARE(link.outcomes.next().name, "paymentFailed");
}

void SabbTest::takesNoNoiseForAnApproval()
{
    Link link;
    // The fixed seed gives the same noise in each run, so a failure can be repeated.
    QRandomGenerator random(20);
    QVERIFY(link.terminal->makePayment(price));
    for (int i = 0; i < 100; ++i)
        link.peer.send(QString::fromLatin1(randomBytes(random, 200)));
    // A proper event around an unreadable result: it too must lead to an error, not to a decline
    // or an approval.
    link.peer.sendEvent("OnDataReceive", {{"JsonResult", QString::fromLatin1(randomBytes(random, 200))}});
    QCOMPARE(link.outcomes.next().name, "paymentError");
}

QTEST_GUILESS_MAIN(SabbTest)
#include "sabbtest.moc"
