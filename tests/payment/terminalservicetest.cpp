/*
 * Runs one set of cases against two payment drivers that talk to an HTTP service, each played by
 * its own peer. Qt Test repeats the cases for both rows of the global table; start() reads the
 * row, makes the peer and builds the terminal from the peer's settings. A case then switches the
 * peer's behaviour or gives it a literal answer, and compares the outcomes. Many also count the
 * peer's requests, since a payment that is sent twice could charge the customer twice.
 */
#include "servicepeers.h"
#include "terminaltest.h"

using Behaviour = TerminalPeer::Behaviour;

/// What holds for both terminals that stand behind an HTTP service. Each case runs with each of them.
class TerminalServiceTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void initTestCase_data();
    void cleanup();
    void keepsTheContract_data();
    void keepsTheContract();
    void refusesWhileBusy();
    void neverPostsAPaymentTwice();
    void hangsUpOnLateReply();
    void joinsSplitReply();
    void failsWithBrokenResponse_data();
    void failsWithBrokenResponse();
    void failsWithoutService();
    void findsServiceByHostName();
    void takesNoNoiseForAnApproval();
    void keepsSlipOfDeclineOnlyForIt();
    void maySuddenlyBeDeleted();

private:
    /// Makes the peer and the terminal of the current kind.
    void start(Behaviour behaviour = Behaviour::Approves);

    // Declared before the terminal and so destroyed after it, in the same order as in cleanup().
    std::unique_ptr<HttpPeer> m_peer;
    std::unique_ptr<VeskPayment> m_terminal;
};

void TerminalServiceTest::initTestCase_data()
{
    // The approval is a bare body in the format of each service, for the cases that write the HTTP
    // response themselves.
    QTest::addColumn<QString>("kind");
    QTest::addColumn<QByteArray>("approval");

    QTest::newRow("DualConnector") << "DualConnector" << QByteArray(R"(<response><field id="39">1</field></response>)");
    QTest::newRow("Halyk") << "Halyk" << QByteArray(R"({"data":{"result":"0","msg":"","terminalId":"T1"}})");
}

void TerminalServiceTest::cleanup()
{
    // The terminal goes first, while the peer it may still be connected to exists.
    m_terminal.reset();
    m_peer.reset();
}

void TerminalServiceTest::start(Behaviour behaviour)
{
    QFETCH_GLOBAL(QString, kind);

    if (kind == "DualConnector")
        m_peer = std::make_unique<DualConnectorPeer>();
    else if (kind == "Halyk")
        m_peer = std::make_unique<HalykPeer>();
    else
        qFatal("No terminal of the kind %s", qPrintable(kind));
    m_peer->behave(behaviour);
    // The settings come from the peer, so it has to exist before the terminal.
    m_terminal = terminalFor(m_peer->settings());
    // Only shortens the wait. A terminal without a timer of this name gives a null pointer and is
    // left as it is.
    if (auto *delay = m_terminal->findChild<QTimer *>("reconciliationDelay"))
        delay->setInterval(1);
}

void TerminalServiceTest::keepsTheContract_data()
{
    addUsualOutcomes();
}

void TerminalServiceTest::keepsTheContract()
{
    QFETCH(Behaviour, behaviour);
    QFETCH(QByteArray, outcomes);

    start();
    TerminalContract contract(*m_terminal);
    // The contract keeps the transaction of this approved payment, so the refund in the second run
    // has data even when its own payment fails.
    contract.runsEveryOperation(); // leaves a payment to refund and to cancel

    m_peer->behave(behaviour);
    if (behaviour == Behaviour::StaysSilent) {
        // Every 20 ms this ends whatever operation is waiting; with no active guard expireGuard()
        // does nothing. The contract owns the timer, so it stops with the case.
        auto *impatience = new QTimer(&contract);
        connect(impatience, &QTimer::timeout, this, [this] { expireGuard(*m_terminal); });
        impatience->start(20);
    }
    contract.runsEveryOperation();
    // The list holds the second run only. Starting and self-maintenance succeed whatever the
    // service does.
    QCOMPARE(contract.outcomes(), names("initializeOK " + outcomes + " selfMaintenanceSuccess"));
}

void TerminalServiceTest::refusesWhileBusy()
{
    start();
    TerminalContract contract(*m_terminal);
    // Gives the refund a transaction, so that a refusal comes from the running payment and not
    // from empty data.
    contract.runsEveryOperation();
    const int before = m_peer->requests().size();
    contract.refusesWhileBusy();
    QCOMPARE(contract.outcomes(), names("paymentSuccess"));
    // One more request, the payment: the refused operations did not reach the service.
    QCOMPARE(m_peer->requests().size(), before + 1);
}

void TerminalServiceTest::neverPostsAPaymentTwice()
{
    start();
    Outcomes outcomes(*m_terminal);
    QVERIFY(m_terminal->testConnection());
    QCOMPARE(outcomes.next().name, "connectionOK");

    // HTTP clients may repeat a request by themselves when a connection breaks. The count at the
    // end would show it: test, payment and test make 3, a repeated payment 4.
    m_peer->behave(Behaviour::HangsUp);
    QVERIFY(m_terminal->makePayment(price));
    QCOMPARE(outcomes.next().name, "paymentError");

    m_peer->behave(Behaviour::Approves);
    QVERIFY(m_terminal->testConnection());
    QCOMPARE(outcomes.next().name, "connectionOK");
    QCOMPARE(m_peer->requests().size(), 3);
}

void TerminalServiceTest::hangsUpOnLateReply()
{
    QFETCH_GLOBAL(QByteArray, approval);

    start(Behaviour::StaysSilent);
    Outcomes outcomes(*m_terminal);
    QVERIFY(m_terminal->makePayment(price));
    QTRY_COMPARE_WITH_TIMEOUT(m_peer->requests().size(), 1, 30000);
    // expireGuard() returns true while the guard is active, so this goes on until the operation is
    // over.
    QVERIFY(QTest::qWaitFor([this] { return !expireGuard(*m_terminal); }, 30000));
    QCOMPARE(outcomes.next().name, "paymentError");

    m_peer->behave(Behaviour::Declines);
    // The approval of the payment given up arrives just before the next one starts. Taken for the
    // new payment's answer, it would turn the decline into a success.
    m_peer->send(HttpPeer::response(approval));
    QVERIFY(m_terminal->makePayment(price));
    QCOMPARE(outcomes.next().name, "paymentFailed");
    QVERIFY(outcomes.isEmpty());
}

void TerminalServiceTest::joinsSplitReply()
{
    QFETCH_GLOBAL(QByteArray, approval);

    start(Behaviour::StaysSilent);
    Outcomes outcomes(*m_terminal);
    QVERIFY(m_terminal->makePayment(price));
    QTRY_COMPARE_WITH_TIMEOUT(m_peer->requests().size(), 1, 30000);
    for (const char byte : HttpPeer::response(approval)) {
        m_peer->send(QByteArray(1, byte));
        // Lets the event loop run after each byte, so that the reply can arrive in pieces.
        QTest::qWait(1);
    }
    QCOMPARE(outcomes.next().name, "paymentSuccess");
}

void TerminalServiceTest::failsWithBrokenResponse_data()
{
    QTest::addColumn<QByteArray>("head");
    QTest::addColumn<int>("padding");

    QTest::newRow("error status") << QByteArray("HTTP/1.1 500 Oops\r\n\r\n") << 0;
    // The approval has fewer than 100 bytes, so the promised 999 never come.
    QTest::newRow("cut off") << QByteArray("HTTP/1.1 200 OK\r\nContent-Length: 999\r\n\r\n") << 0;
    // Spaces after the document do no harm to XML or JSON, so only the size speaks against this
    // approval.
    QTest::newRow("beyond all measure") << QByteArray("HTTP/1.1 200 OK\r\n\r\n") << 3'000'000;
}

void TerminalServiceTest::failsWithBrokenResponse()
{
    QFETCH_GLOBAL(QByteArray, approval);
    QFETCH(QByteArray, head);
    QFETCH(int, padding);

    start();
    // The body approves in every row; the error must come from the status, the length or the size.
    m_peer->answerWith(head + approval + QByteArray(padding, ' '));
    QVERIFY(m_terminal->makePayment(price));
    // Listening after the call is early enough, because outcomes do not come inside it, as the
    // contract checks.
    QCOMPARE(Outcomes(*m_terminal).next().name, "paymentError");
    QCOMPARE(m_peer->requests().size(), 1);
    QVERIFY(!hasSavedSlips());
}

void TerminalServiceTest::failsWithoutService()
{
    start();
    for (const char *address : {"http://127.0.0.1:1", "127.0.0.1:1", ""}) {
        // Both address settings are changed, so the loop serves either kind.
        const auto terminal = terminalFor(m_peer->settings(), {{"webport", address}, {"terminalAddress", address}});
        Outcomes outcomes(*terminal);
        // Also demands the message: Qt Test fails the case if it does not appear.
        QTest::ignoreMessage(QtCriticalMsg, QRegularExpression("Network error: "));
        QVERIFY(terminal->makePayment(price));
        QCOMPARE(outcomes.next().name, "paymentError");
    }
}

// Trying the addresses of a name must not use up the request's only attempt.
void TerminalServiceTest::findsServiceByHostName()
{
    start();
    // The name may resolve to an IPv6 address first, where the peer's IPv4 port is not reachable.
    const QString address = m_peer->url().replace("127.0.0.1", "localhost");
    const auto terminal = terminalFor(m_peer->settings(), {{"webport", address}, {"terminalAddress", address}});
    QVERIFY(terminal->makePayment(price));
    QCOMPARE(Outcomes(*terminal).next().name, "paymentSuccess");
    QCOMPARE(m_peer->requests().size(), 1);
}

void TerminalServiceTest::takesNoNoiseForAnApproval()
{
    start();
    Outcomes outcomes(*m_terminal);
    // The fixed seed gives the same noise in each run.
    QRandomGenerator random(1);
    for (int i = 0; i < 30; ++i) {
        const QByteArray noise = randomBytes(random, 300);
        // Odd rounds send noise in place of the whole response, even ones a proper response with
        // noise as its body.
        m_peer->answerWith(i % 2 ? noise : HttpPeer::response(noise));
        QVERIFY(m_terminal->makePayment(price));
        QCOMPARE(outcomes.next().name, "paymentError");
    }
    QCOMPARE(m_peer->requests().size(), 30);
}

void TerminalServiceTest::keepsSlipOfDeclineOnlyForIt()
{
    QFETCH_GLOBAL(QString, kind);
    QFETCH_GLOBAL(QByteArray, approval);

    start(Behaviour::Declines);
    Outcomes outcomes(*m_terminal);
    QVERIFY(m_terminal->makePayment(price));
    QCOMPARE(outcomes.next().slip, m_peer->slip());
    QCOMPARE(savedSlip("P_" + kind + ".log"), m_peer->slip());

    // This approval brings no slip, so a slip in the outcome could only be left over from the
    // decline.
    m_peer->answerWith(HttpPeer::response(approval));
    QVERIFY(m_terminal->makePayment(price));
    const auto payment = outcomes.next();
    QCOMPARE(payment.name, "paymentSuccess");
    QCOMPARE(payment.slip, QStringList());
}

void TerminalServiceTest::maySuddenlyBeDeleted()
{
    start(Behaviour::StaysSilent);
    QVERIFY(m_terminal->makePayment(price));
    // Deleting has to meet an open connection, otherwise the check that it closes would prove
    // nothing.
    QTRY_VERIFY_WITH_TIMEOUT(m_peer->isConnected(), 30000);
    m_terminal.reset();
    QTRY_VERIFY_WITH_TIMEOUT(!m_peer->isConnected(), 30000);
}

QTEST_GUILESS_MAIN(TerminalServiceTest)
#include "terminalservicetest.moc"
