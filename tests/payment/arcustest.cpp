/*
 * Drives a terminal whose settings come from ArcusPeer, which takes the place of the external
 * payment program, and checks both the outcomes the terminal reports and the arguments the program
 * was started with. A test sets the peer's behaviour or script, gets a terminal from the peer's
 * settings plus its own overrides, runs operations and reads the results through TerminalContract
 * or Outcomes. Verdicts rest on the rc.out file together with the way the program ended, so the
 * script rows vary one while the other stays good. Where an operation must be refused, the peer's
 * request list shows that the program was not started.
 */
#include "programpeers.h"
#include "terminaltest.h"

using Behaviour = TerminalPeer::Behaviour;

class ArcusTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void keepsTheContract_data();
    void keepsTheContract();
    void passesArguments_data();
    void passesArguments();
    void paysButRefundsNothing();
    void judgesOnlyThisRun_data();
    void judgesOnlyThisRun();
    void keepsSlipOfDecline();
    void chargesNothingBesideOldAnswer();
    void isInvalidWithoutProgram();
};

void ArcusTest::keepsTheContract_data()
{
    QTest::addColumn<Behaviour>("behaviour");
    QTest::addColumn<QByteArray>("outcomes");

    const QByteArray errors = "paymentError paymentReturnError paymentCancelLastError reconciliationError";
    QTest::newRow("approves")
        << Behaviour::Approves
        << QByteArray("connectionOK paymentSuccess paymentReturnError paymentCancelLastSuccess reconciliationSuccess");
    // A declining program still passes the connection test, which is why this row differs from the
    // two below in its first word alone.
    QTest::newRow("declines") << Behaviour::Declines << "connectionOK " + errors;
    QTest::newRow("silent") << Behaviour::StaysSilent << "connectionError " + errors;
    QTest::newRow("hangs up") << Behaviour::HangsUp << "connectionError " + errors;
}

void ArcusTest::keepsTheContract()
{
    QFETCH(Behaviour, behaviour);
    QFETCH(QByteArray, outcomes);

    ArcusPeer peer;
    peer.behave(behaviour);
    // The silent row has to run into the timeout, so it gets a short one. The other rows end by
    // themselves and keep enough room for a slow machine.
    const auto terminal
        = terminalFor(peer.settings(), {{"responseTimeout", behaviour == Behaviour::StaysSilent ? "1" : "60"}});
    TerminalContract contract(*terminal);
    contract.runsEveryOperation();
    // The list is compared in order. Its first and last entries are the same in all rows, so
    // neither may depend on how the program answers.
    QCOMPARE(contract.outcomes(), names("initializeOK " + outcomes + " selfMaintenanceSuccess"));
}

void ArcusTest::passesArguments_data()
{
    QTest::addColumn<QVariantMap>("settings");
    QTest::addColumn<QByteArray>("runs");

    // One word stands for one run, with its arguments joined by a bar. The price of 19.99 goes out
    // in minor units, as /a1999.
    QTest::newRow("defaults") << QVariantMap{} << QByteArray("/o51 /o12 /o1|/c643|/a1999 /o2 /o7");
    QTest::newRow("own codes") << QVariantMap{{"testConnectionCode", "201"},  {"serviceMenuCode", "99"},
                                              {"paymentCode", "5"},           {"currencyCode", "398"},
                                              {"paymentCancelLastCode", "4"}, {"reconciliationCode", "8"}}
                               << QByteArray("/o201 /o99 /o5|/c398|/a1999 /o4 /o8");
}

void ArcusTest::passesArguments()
{
    QFETCH(QVariantMap, settings);
    QFETCH(QByteArray, runs);

    ArcusPeer peer;
    const auto terminal = terminalFor(peer.settings(), settings);
    QVERIFY(terminal->testConnection());
    // No result is checked here; the run shows up as /o12 or /o99 in the recorded requests.
    terminal->showServiceMenu();
    QVERIFY(terminal->makePayment(price));
    QVERIFY(terminal->makePaymentCancelLast());
    QVERIFY(terminal->makeReconciliation());
    QCOMPARE(peer.requests(), names(runs));
}

void ArcusTest::paysButRefundsNothing()
{
    ArcusPeer peer;
    auto terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePayment(price));
    const auto payment = Outcomes(*terminal).next();
    QCOMPARE(payment.transactionData, QVariantMap({{"RRN", "UNUSED"}}));
    QCOMPARE(payment.slip, peer.slip());

    // A second terminal object on the same peer knows the payment just from the data that went
    // through JSON, and must still refuse the refund.
    terminal = terminalFor(peer.settings());
    QVERIFY(!terminal->makePaymentReturn(price, throughJson(payment.transactionData)));
    QCOMPARE(Outcomes(*terminal).next().name, "paymentReturnError");
    // The one request is the payment, so the refund was refused before the program could start.
    QCOMPARE(peer.requests().size(), 1);
}

void ArcusTest::judgesOnlyThisRun_data()
{
    QTest::addColumn<QByteArray>("script");
    QTest::addColumn<bool>("paid");

    // The parameter type matters: QTest would store a bare string literal as a QString, which
    // doesn't fit the QByteArray column.
    const auto row
        = [](const char *name, const QByteArray &script, bool paid) { QTest::newRow(name) << script << paid; };
    // The leading 000 decides and the rest is ignored. In the next row echo adds a newline, so
    // that file has three bytes too, yet must not pass.
    row("more behind the code", "printf 000123 > rc.out", true);
    row("short code", "echo 00 > rc.out", false);
    row("empty answer", ": > rc.out", false);
    row("no answer", "true", false);
    // This link can be read forever, so the terminal has to limit how much it reads.
    row("endless answer", "ln -s /dev/zero rc.out", false);
    // The right code in the file is not enough: a non-zero exit status, or a death by signal as in
    // the next row, turns it into an error.
    row("exit code", "echo 000 > rc.out; exit 1", false);
    row("crash", "echo 000 > rc.out; kill -KILL $$", false);
}

void ArcusTest::judgesOnlyThisRun()
{
    QFETCH(QByteArray, script);
    QFETCH(bool, paid);

    ArcusPeer peer;
    const auto terminal = terminalFor(peer.settings());
    Outcomes outcomes(*terminal);
    // A good payment comes first so that an answer and a slip of an earlier run may be lying
    // around when the script runs.
    QVERIFY(terminal->makePayment(price));
    outcomes.next();

    peer.setScript(script);
    QCOMPARE(terminal->makePayment(price), paid);
    const auto outcome = outcomes.next();
    QCOMPARE(outcome.name, paid ? "paymentSuccess" : "paymentError");
    // The scripts write no slip, so even the paid row must come back empty. Lines found here would
    // belong to the first payment.
    QCOMPARE(outcome.slip, QStringList());
}

void ArcusTest::keepsSlipOfDecline()
{
    ArcusPeer peer;
    peer.behave(Behaviour::Declines);
    const auto terminal = terminalFor(peer.settings());
    QVERIFY(!terminal->makePayment(price));
    QCOMPARE(Outcomes(*terminal).next().slip, peer.slip());
    QCOMPARE(savedSlip("P_Arcus.log"), peer.slip());
}

void ArcusTest::chargesNothingBesideOldAnswer()
{
    ArcusPeer peer;
    QVERIFY(QDir().mkdir(peer.filePath("rc.out"))); // not even root removes that as a file
    const auto terminal = terminalFor(peer.settings());
    QVERIFY(!terminal->makePayment(price));
    QCOMPARE(Outcomes(*terminal).next().name, "paymentError");
    // Had the program run, the customer could have been charged for a payment reported as an
    // error.
    QCOMPARE(peer.requests(), QByteArrayList());
}

void ArcusTest::isInvalidWithoutProgram()
{
    ArcusPeer peer;
    // Must precede the terminal's creation, as it covers later messages only. The test also fails
    // if the message never comes.
    QTest::ignoreMessage(QtCriticalMsg, "Binary not found");
    const auto terminal = terminalFor(peer.settings(), {{"path", peer.filePath("missing")}});
    QVERIFY(!terminal->isValid());
    terminal->initialize();
    QCOMPARE(Outcomes(*terminal).next().name, "initializeError");
    QVERIFY(!terminal->makePayment(price));
}

// The guiless main creates a QCoreApplication, enough for timers and processes without a display.
// The moc file is included because the Q_OBJECT class lives in this source file.
QTEST_GUILESS_MAIN(ArcusTest)
#include "arcustest.moc"
