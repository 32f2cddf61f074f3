/*
 * Tests the Sberbank terminal, which runs a program for its operations and reads the result from
 * what that program prints. SberbankPeer supplies a script in place of the program, records the
 * arguments of each run and provides the slip. The payment methods return the result of the run
 * directly, so many tests check the return value and need no outcome. PilotOutput, which finds the
 * result code in the printed text, is also tested on its own with blocks cut at awkward places.
 */
#include "programpeers.h"
#include "sberbank/pilotoutput.h"
#include "terminaltest.h"

using Behaviour = TerminalPeer::Behaviour;

class SberbankTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void keepsTheContract_data();
    void keepsTheContract();
    void passesArguments();
    void refundsAfterRestart();
    void cancelsOnlyAPaymentAndOnlyOnce();
    void findsResultCode_data();
    void findsResultCode();
    void forgetsTheLastRun();
    void keepsSlipOfDecline();
    void believesCodeOfProgramThatHangs();
    void takesNoNoiseForAnApproval();
    void findsProgramBesideTheKiosk();
};

void SberbankTest::keepsTheContract_data()
{
    QTest::addColumn<Behaviour>("behaviour");
    QTest::addColumn<QByteArray>("outcomes");

    QTest::newRow("approves")
        << Behaviour::Approves
        << QByteArray(
               "connectionOK paymentSuccess paymentReturnSuccess paymentCancelLastSuccess reconciliationSuccess");
    // A declined payment shows in the return value and reports no outcome, which is why the list
    // is short. A failed refund returns false as well but also reports paymentReturnError.
    QTest::newRow("declines") << Behaviour::Declines << QByteArray("connectionOK paymentReturnError");
    QTest::newRow("silent") << Behaviour::StaysSilent << QByteArray("connectionError paymentReturnError");
    QTest::newRow("hangs up") << Behaviour::HangsUp << QByteArray("connectionError paymentReturnError");
}

void SberbankTest::keepsTheContract()
{
    QFETCH(Behaviour, behaviour);
    QFETCH(QByteArray, outcomes);

    SberbankPeer peer;
    peer.behave(behaviour);
    // A silent program uses up the whole limit, so it gets one second. The others get 60, enough
    // for a slow start on a busy machine.
    const auto terminal
        = terminalFor(peer.settings(), {{"responseTimeout", behaviour == Behaviour::StaysSilent ? "1" : "60"}});
    TerminalContract contract(*terminal);
    contract.runsEveryOperation();
    QCOMPARE(contract.outcomes(), names("initializeOK " + outcomes + " selfMaintenanceSuccess"));
}

void SberbankTest::passesArguments()
{
    SberbankPeer peer;
    const auto terminal = terminalFor(peer.settings());
    QVERIFY(terminal->testConnection());
    terminal->showServiceMenu();
    QVERIFY(terminal->makePayment(price));
    // The refund works without any data of the payment. The 1500.00 goes to the program as 150000.
    QVERIFY(terminal->makePaymentReturn(dec::decimal<2>(1500), {}));
    QVERIFY(terminal->makePaymentCancelLast());
    QVERIFY(terminal->makeReconciliation());
    // Cancelling has no operation of its own: it is a refund, 3, of the last payment. It uses 1999
    // and not the 150000 of the refund in between.
    QCOMPARE(peer.requests(), names("26 11 1|1999 3|150000 3|1999 7"));
    QCOMPARE(savedSlip("C_Sberbank.log"), peer.slip());
    QCOMPARE(savedSlip("R_Sberbank.log"), peer.slip());
}

void SberbankTest::refundsAfterRestart()
{
    SberbankPeer peer;
    auto terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePayment(price));
    const auto payment = Outcomes(*terminal).next();
    QCOMPARE(payment.transactionData, QVariantMap({{"RRN", "UNUSED"}}));
    QCOMPARE(payment.slip, peer.slip());

    // The new terminal knows nothing of the payment, so the refund must manage with the data
    // handed to it.
    terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePaymentReturn(price, throughJson(payment.transactionData)));
    QCOMPARE(Outcomes(*terminal).next().name, "paymentReturnSuccess");
    QCOMPARE(peer.requests().last(), "3|1999");
}

void SberbankTest::cancelsOnlyAPaymentAndOnlyOnce()
{
    SberbankPeer peer;
    const auto terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePayment(price));
    QVERIFY(terminal->makePaymentCancelLast());
    QVERIFY(!terminal->makePaymentCancelLast());

    QVERIFY(terminal->makePayment(price));
    peer.behave(Behaviour::Declines);
    // A declined payment also clears the good one before it, so that a cancellation cannot hit the
    // wrong payment.
    QVERIFY(!terminal->makePayment(price));
    QVERIFY(!terminal->makePaymentCancelLast());
    // Four runs in all: neither of the refused cancellations started the program.
    QCOMPARE(peer.requests(), names("1|1999 3|1999 1|1999 1|1999"));
}

void SberbankTest::findsResultCode_data()
{
    QTest::addColumn<QStringList>("blocks");
    QTest::addColumn<int>("code");

    QTest::newRow("one block of two lines") << QStringList{"command 1\nreturn:0\n"} << 0;
    // With a third number it is unclear which one is the code, so none is found, which -1 stands
    // for.
    QTest::newRow("three numbers") << QStringList{"result 5 return 0 end 7"} << -1;
    QTest::newRow("without the word") << QStringList{"1 Return 0\n"} << -1;
    // The later code replaces the earlier one, and a last line with the word but no number changes
    // nothing.
    QTest::newRow("the later one") << QStringList{"1 return 0\n", "1\nreturn 99\n", "return\n"} << 99;
    // The first block ends without a line break, yet its 50 must not count as a third number
    // beside 1 and 0.
    QTest::newRow("after an open line") << QStringList{"50% ", "1 return 0"} << 0;
    // The block holds four numbers, but the line with the word has just two, and that is enough.
    QTest::newRow("joined with noise") << QStringList{"port 2\n1 return 0\nbye 3\n"} << 0;
    QTest::newRow("split in the word") << QStringList{"1 ret", "urn 0"} << 0;
    // Taken alone, the first block means 0, a success. The second makes the code 05, so the result
    // has to be worked out anew: 5.
    QTest::newRow("split in the code") << QStringList{"1 return 0", "5\n"} << 5;
    // A number that does not fit must give -1, not some other value left after an overflow.
    QTest::newRow("code beyond an int") << QStringList{"1 return 99999999999999999999\n"} << -1;
}

void SberbankTest::findsResultCode()
{
    QFETCH(QStringList, blocks);
    QFETCH(int, code);

    PilotOutput output;
    for (const QString &block : blocks)
        output.add(block);
    QCOMPARE(output.resultCode(), code);
}

void SberbankTest::forgetsTheLastRun()
{
    SberbankPeer peer;
    const auto terminal = terminalFor(peer.settings());
    Outcomes outcomes(*terminal);
    QVERIFY(terminal->makePayment(price));
    outcomes.next();

    // The command true prints nothing and ends well, so a code or slip found now could only come
    // from the payment before.
    peer.setScript("true");
    QVERIFY(!terminal->makePaymentReturn(price, {}));
    const auto refund = outcomes.next();
    QCOMPARE(refund.name, "paymentReturnError");
    QCOMPARE(refund.slip, QStringList());
}

void SberbankTest::keepsSlipOfDecline()
{
    SberbankPeer peer;
    peer.behave(Behaviour::Declines);
    // The terminal is gone after this line, so the slip must have been saved during the payment.
    QVERIFY(!terminalFor(peer.settings())->makePayment(price));
    QCOMPARE(savedSlip("P_Sberbank.log"), peer.slip());
}

void SberbankTest::believesCodeOfProgramThatHangs()
{
    SberbankPeer peer;
    // The code is printed before the file is written, so a file with content proves that the code
    // was already out when the limit struck.
    peer.setScript(R"(echo 1 return 0; echo yes > "$here/printed"; sleep 300)");
    // The limit doubles from 1 to at most 32 seconds until the script has got as far as writing
    // its file; the last attempt decides.
    bool paid = false;
    // On a loaded machine one second may be over before the script has begun.
    for (int limit = 1; peer.read("printed").isEmpty() && limit < 60; limit *= 2)
        paid = terminalFor(peer.settings(), {{"responseTimeout", QString::number(limit)}})->makePayment(price);
    QVERIFY(paid);
}

void SberbankTest::takesNoNoiseForAnApproval()
{
    SberbankPeer peer;
    // The noise is both printed and left as the file p, so neither of the two may be mistaken for
    // an approval.
    peer.setScript(R"(cat "$here/noise"; cp "$here/noise" "$here/p")");
    const auto terminal = terminalFor(peer.settings());
    QRandomGenerator random(1);
    for (int i = 0; i < 30; ++i) {
        peer.write("noise", randomBytes(random, 3000));
        QVERIFY(!terminal->makePayment(price));
    }
}

void SberbankTest::findsProgramBesideTheKiosk()
{
    SberbankPeer peer;
    // The setting relative makes the path count from the folder of the application, wherever the
    // peer has its own.
    const QString path = QDir(QCoreApplication::applicationDirPath()).relativeFilePath(peer.folder());
    // Without the usual name the program is not found, so the payment below can succeed only
    // through binfile.
    QVERIFY(QFile::rename(peer.filePath("sb_pilot"), peer.filePath("pilot")));
    QVERIFY(!terminalFor(peer.settings())->isValid());
    QVERIFY(
        terminalFor(peer.settings(), {{"relative", "true"}, {"path", path}, {"binfile", "pilot"}})->makePayment(price));
    QCOMPARE(savedSlip("P_Sberbank.log"), peer.slip());
}

QTEST_GUILESS_MAIN(SberbankTest)
#include "sberbanktest.moc"
