/*
 * Drives the UCS terminal code against a UcsPeer and checks both what it sends and what it
 * reports. A test sets the peer's behaviour or scripted replies, builds a terminal from the peer's
 * settings, calls an operation and then looks at its return value, the reported outcome, the
 * peer's request list or the saved slip. Each test has its own peer, but the library name is
 * shared: it is set once, before the first terminal is built. The requests are text: two
 * characters of type, ten of terminal ID, two hexadecimal digits for the length of the data, then
 * the data itself.
 */
#include "terminaltest.h"
#include "ucs/ucssession.h"
#include "ucspeer.h"

#include <QScopedValueRollback>

using Behaviour = TerminalPeer::Behaviour;

class UcsTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void initTestCase() { UcsSession::libraryName = UcsPeer::libraryPath(); }
    void keepsTheContract_data();
    void keepsTheContract();
    void sendsRequests();
    void fitsTerminalId_data();
    void fitsTerminalId();
    void refundsAfterRestart();
    void sendsNothingThatDoesNotFit();
    void readsReplies_data();
    void readsReplies();
    void joinsSlipTexts();
    void forgetsTheLastDecline();
    void hearsThatTerminalIsNotReady();
    void survivesRefusedSession();
    void isInvalidWithoutLibraryOrConfig();
    void takesNoNoiseForAnApproval();
};

void UcsTest::keepsTheContract_data()
{
    QTest::addColumn<Behaviour>("behaviour");
    QTest::addColumn<QByteArray>("outcomes");

    // Shared by the two rows in which no usable answer arrives, so silence and a broken connection
    // must be reported alike. Self-maintenance is missing here because it succeeds in every row
    // and is appended in the comparison.
    const QByteArray errors
        = "initializeError connectionError paymentError paymentReturnError paymentCancelLastError reconciliationError";
    QTest::newRow("approves") << Behaviour::Approves
                              << QByteArray("initializeOK connectionOK paymentSuccess paymentReturnSuccess "
                                            "paymentCancelLastSuccess reconciliationSuccess");
    // A decline is an answer, so the connection still counts as good and the three money
    // operations end in "Failed". Reconciliation has no such outcome here and ends in an error.
    QTest::newRow("declines") << Behaviour::Declines
                              << QByteArray("initializeOK connectionOK paymentFailed paymentReturnFailed "
                                            "paymentCancelLastFailed reconciliationError");
    QTest::newRow("silent") << Behaviour::StaysSilent << errors;
    QTest::newRow("hangs up") << Behaviour::HangsUp << errors;
}

void UcsTest::keepsTheContract()
{
    QFETCH(Behaviour, behaviour);
    QFETCH(QByteArray, outcomes);

    UcsPeer peer;
    const auto terminal = terminalFor(peer.settings());
    TerminalContract contract(*terminal);
    // The first round runs before the behaviour is set. Without it the second round would have no
    // earlier payment to work on, and its refund and cancellation could fail for that reason
    // instead of the one under test.
    contract.runsEveryOperation(); // leaves a payment to refund and to cancel
    peer.behave(behaviour);
    contract.runsEveryOperation();
    QCOMPARE(contract.outcomes(), names(outcomes + " selfMaintenanceSuccess"));
}

void UcsTest::sendsRequests()
{
    UcsPeer peer;
    const auto terminal = terminalFor(peer.settings());
    // There is no payment to cancel yet. The call must fail without sending anything, which the
    // request list below proves: it begins with the connection test.
    QVERIFY(!terminal->makePaymentCancelLast());
    QVERIFY(terminal->testConnection());
    QVERIFY(terminal->makePayment(price));
    QVERIFY(terminal->makePaymentCancelLast());
    QVERIFY(terminal->makeReconciliation());
    // The payment reads as type 10, ID 0019999001, length 0C (12) and the price 19.99 as twelve
    // digits of hundredths. The cancellation goes out as type 1A, the same as a refund: length 18
    // is hexadecimal for 24, which covers the twelve digits of the payment's reference and the
    // twelve of the sum.
    QCOMPARE(peer.requests(),
             QByteArrayList({"30001999900100", "1000199990010C000000001999", "1A001999900118407712345678000000001999",
                             "21001999900100"}));
    QCOMPARE(savedSlip("C_UCS.log"), peer.slip());
    QCOMPARE(savedSlip("R_UCS.log"), peer.slip());
}

void UcsTest::fitsTerminalId_data()
{
    QTest::addColumn<QString>("id");
    QTest::addColumn<QByteArray>("request");

    // The ID field is ten characters wide. "42" is padded with zeros on the left to 0000000042,
    // and the twelve characters of the next row are cut after the tenth, which leaves 123456789A.
    QTest::newRow("short") << "42" << QByteArray("30000000004200");
    QTest::newRow("long") << "123456789ABC" << QByteArray("30123456789A00");
}

void UcsTest::fitsTerminalId()
{
    QFETCH(QString, id);
    QFETCH(QByteArray, request);

    UcsPeer peer;
    QVERIFY(terminalFor(peer.settings(), {{"terminalID", id}})->testConnection());
    QCOMPARE(peer.requests(), QByteArrayList{request});
}

void UcsTest::refundsAfterRestart()
{
    UcsPeer peer;
    peer.answerWith({{"10", {UcsPeer::result("00", "12345")}}, {"1A", {UcsPeer::result("00")}}});
    auto terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePayment(price));
    const auto payment = Outcomes(*terminal).next();
    // The reference number is all that a later refund needs to find the payment, so it has to be
    // in the data handed out with the outcome.
    QCOMPARE(payment.transactionData, QVariantMap({{"RRN", "12345"}}));

    // A new terminal object has no memory of the payment. It gets the reference only from the
    // transaction data, which goes through JSON as it would when stored between two runs.
    terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePaymentReturn(price, throughJson(payment.transactionData)));
    QCOMPARE(Outcomes(*terminal).next().name, "paymentReturnSuccess");
    // Length 11 is hexadecimal for 17: five characters of the reference 12345 and twelve digits of
    // the sum. The reference is not padded.
    QCOMPARE(peer.requests().last(), "1A00199990011112345000000001999");
}

void UcsTest::sendsNothingThatDoesNotFit()
{
    UcsPeer peer;
    const auto terminal = terminalFor(peer.settings());
    Outcomes outcomes(*terminal);
    // Neither amount can be written as twelve digits of hundredths: one is negative, and 1e10
    // makes 1000000000000, which has thirteen.
    for (const double amount : {-1.0, 1e10}) {
        QVERIFY(!terminal->makePayment(dec::decimal<2>(amount)));
        QCOMPARE(outcomes.next().name, "paymentError");
    }
    // A refund needs a reference, and its data may not exceed 255 bytes, the most that two
    // hexadecimal digits can express. With 244 characters and the twelve digits of the sum it
    // would be 256.
    for (const QVariantMap &data : {QVariantMap(), QVariantMap{{"RRN", QString(244, '1')}}}) {
        QVERIFY(!terminal->makePaymentReturn(price, data));
        QCOMPARE(outcomes.next().name, "paymentReturnError");
    }
    QCOMPARE(peer.requests(), QByteArrayList());

    // The longest reference that fits: 243 + 12 = 255, so the length field, which follows two
    // characters of type and ten of ID, reads FF.
    QVERIFY(terminal->makePaymentReturn(price, {{"RRN", QString(243, '1')}}));
    QCOMPARE(peer.requests().last().mid(12, 2), "FF");
}

void UcsTest::readsReplies_data()
{
    QTest::addColumn<QByteArrayList>("replies");
    QTest::addColumn<QByteArray>("payment");
    QTest::addColumn<QByteArray>("refund");

    // The outcomes are given without their prefix, since the same replies are played to a payment
    // and to a refund and may end differently for the two.
    const auto row
        = [](const char *name, const QByteArrayList &replies, const QByteArray &payment, const QByteArray &refund) {
              QTest::newRow(name) << replies << "payment" + payment << "paymentReturn" + refund;
          };
    row("refused by the bank", {UcsPeer::result("05")}, "Error", "Failed");
    row("result without code", {UcsPeer::result("")}, "Error", "Success");
    // The result "60" carries no code of its own. The zeros before it would look like the approval
    // code 00 if bytes left over from the longer message were read as part of the short one, so
    // the payment must not succeed.
    row("short result after zeros", {"50" + QByteArray(100, '0'), "60"}, "Error", "Success");
    row("short result after a long slip", {UcsPeer::slipText(QString(100, '-')), "60"}, "Error", "Success");
    row("unknown error", {UcsPeer::error("X3")}, "Error", "Error");
    // The last error decides: X3 alone gives "Error" in the row above, but EA after it turns the
    // outcome into "Failed".
    row("the later error", {UcsPeer::error("X3"), UcsPeer::error("EA")}, "Failed", "Failed");
    // Once an approval has arrived, neither an error nor a refusal after it may take it back.
    row("trouble after approval", {UcsPeer::result("00"), UcsPeer::error("E9"), UcsPeer::result("05")}, "Success",
        "Success");
    row("full buffer", {"32" + QByteArray(400, 'x'), "5X" + QByteArray(400, 'x')}, "Error", "Error");
}

void UcsTest::readsReplies()
{
    QFETCH(QByteArrayList, replies);
    QFETCH(QByteArray, payment);
    QFETCH(QByteArray, refund);

    UcsPeer peer;
    peer.answerWith({{"10", replies}, {"1A", replies}});
    const auto terminal = terminalFor(peer.settings());
    Outcomes outcomes(*terminal);
    // The return value and the reported outcome must agree: true exactly when the name ends with
    // "Success".
    QCOMPARE(terminal->makePayment(price), payment.endsWith("Success"));
    QCOMPARE(outcomes.next().name, payment);
    QCOMPARE(terminal->makePaymentReturn(price, {{"RRN", "1"}}), refund.endsWith("Success"));
    QCOMPARE(outcomes.next().name, refund);
}

void UcsTest::joinsSlipTexts()
{
    UcsPeer peer;
    // Slip texts are joined with a line break, and one that comes after the result still counts.
    // "Чек\n" and "A\nB" become "Чек\n\nA\nB", hence the empty second line.
    peer.answerWith({{"10", {UcsPeer::slipText("Чек\n"), UcsPeer::result("00"), UcsPeer::slipText("A\nB")}}});
    const auto terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePayment(price));
    QCOMPARE(Outcomes(*terminal).next().slip, QStringList({"Чек", "", "A", "B"}));
}

void UcsTest::forgetsTheLastDecline()
{
    UcsPeer peer;
    peer.behave(Behaviour::Declines);
    const auto terminal = terminalFor(peer.settings());
    Outcomes outcomes(*terminal);
    QVERIFY(!terminal->makePayment(price));
    const auto decline = outcomes.next();
    QCOMPARE(decline.name, "paymentFailed");
    // The outcome of a decline carries no slip, although the slip is saved to disk, as the end of
    // this test checks.
    QCOMPARE(decline.slip, QStringList());

    // The same terminal object is used again. If it kept the earlier refusal, this silence would
    // be reported as "paymentFailed" instead of an error.
    peer.behave(Behaviour::StaysSilent);
    QVERIFY(!terminal->makePayment(price));
    QCOMPARE(outcomes.next().name, "paymentError");
    QCOMPARE(savedSlip("P_UCS.log"), peer.slip());
}

void UcsTest::hearsThatTerminalIsNotReady()
{
    UcsPeer peer;
    // Type 31, the terminal ID, length 01 and the single data character 1. An answer alone is not
    // enough for initialization to succeed.
    peer.answerWith({{"30", {"310019999001011"}}});
    const auto terminal = terminalFor(peer.settings());
    terminal->initialize();
    QCOMPARE(Outcomes(*terminal).next().name, "initializeError");
}

void UcsTest::survivesRefusedSession()
{
    UcsPeer peer;
    const auto terminal = terminalFor(peer.settings());
    QVERIFY(terminal->isValid());
    // The terminal was valid when it was built, so the refusal strikes in the middle of its life.
    // Its operations must then fail in the ordinary way, while a terminal built from now on is
    // invalid from the start.
    peer.refuseSessions();
    QVERIFY(!terminal->makePayment(price));
    QCOMPARE(Outcomes(*terminal).next().name, "paymentError");
    QVERIFY(!terminal->testConnection());
    QVERIFY(!terminalFor(peer.settings())->isValid());
}

void UcsTest::isInvalidWithoutLibraryOrConfig()
{
    UcsPeer peer;
    QTest::ignoreMessage(QtCriticalMsg, "UCS::UCS: Config not found");
    QVERIFY(!terminalFor(peer.settings(), {{"configPath", "/nowhere"}})->isValid());

    // The name is static and set only once for the whole test class. The rollback restores it even
    // when a failed check leaves the function early, so later tests still find the peer's library.
    const QScopedValueRollback missing(UcsSession::libraryName, QString("nowhere"));
    const auto terminal = terminalFor(peer.settings());
    QVERIFY(!terminal->isValid());
    QVERIFY(!terminal->makePayment(price));
}

void UcsTest::takesNoNoiseForAnApproval()
{
    UcsPeer peer;
    const auto terminal = terminalFor(peer.settings());
    // The fixed seed gives the same bytes in every run, so a failure can be repeated.
    QRandomGenerator random(1);
    for (int i = 0; i < 100; ++i) {
        QByteArrayList replies;
        // An empty prefix leaves even the message type to chance. The others keep a fixed
        // beginning, so that the noise gets past the type and into the reading of the data.
        for (const char *kind : {"", "32", "60", "5X"})
            replies.append(kind + randomBytes(random, 400));
        peer.answerWith({{"10", replies}});
        QVERIFY(!terminal->makePayment(price));
    }
}

QTEST_GUILESS_MAIN(UcsTest)
#include "ucstest.moc"
