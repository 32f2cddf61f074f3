/*
 * Checks a terminal that exchanges XML over HTTP with DualConnectorPeer: what it posts, how it
 * judges replies, and when it refuses work. Requests are compared byte by byte, so field order,
 * the spelling of ids and the indentation all count. Starting an operation merely returns whether
 * it was accepted; the verdict arrives later as an outcome, together with the slip and the
 * transaction data. A terminal with a reconciliation pending must turn other operations away.
 */
#include "servicepeers.h"
#include "terminaltest.h"

class DualConnectorTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void postsRequests();
    void refundsAfterRestart();
    void isBusyDuringReconciliationDelay();
    void readsReply_data();
    void readsReply();
    void needsTerminalId();
};

// Lays the fields out one per line in the order given, so {"25", "26"} becomes <field
// id="25">26</field>. Values are not escaped here; callers pass A&amp;B for a terminal ID of A&B.
static QByteArray request(const QList<std::pair<QByteArray, QByteArray>> &fields)
{
    QByteArray text = "\n<request>";
    for (const auto &[id, value] : fields)
        text += "\n    <field id=\"" + id + "\">" + value + "</field>";
    return text + "\n</request>";
}

void DualConnectorTest::postsRequests()
{
    DualConnectorPeer peer;
    const auto terminal = terminalFor(peer.settings(), {{"terminalID", "A&B"}});
    // Shortens the wait before reconciliation. The timer is found by its object name, so renaming
    // it in the terminal would make this a null dereference.
    terminal->findChild<QTimer *>("reconciliationDelay")->setInterval(1);
    TerminalContract(*terminal).runsEveryOperation();

    // Expected twice, because cancelling the last payment sends the same body as refunding it. The
    // ids here are 00 and 04, while a payment uses 0 and 4, and the exact comparison keeps them
    // apart.
    const QByteArray refund = request({{"00", "1250"}, {"04", "643"}, {"25", "4"}, {"27", "A&amp;B"}});
    QCOMPARE(peer.requests(),
             QByteArrayList({
                 request({{"25", "26"}, {"27", "A&amp;B"}}),
                 request({{"0", "1250"}, {"4", "643"}, {"25", "1"}, {"27", "A&amp;B"}}),
                 refund,
                 refund,
                 request({{"04", "643"}, {"25", "59"}, {"27", "A&amp;B"}}),
             }));
    for (const char *line : {"POST / HTTP/1.1", "Content-Type: text/xml", "Accept: text/xml", "Accept-Encoding: NO"})
        QVERIFY2(peer.lastHead().contains(line), line);
    QCOMPARE(savedSlip("C_DualConnector.log"), peer.slip());
    QCOMPARE(savedSlip("R_DualConnector.log"), peer.slip());
}

void DualConnectorTest::refundsAfterRestart()
{
    DualConnectorPeer peer;
    auto terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePayment(price));
    const auto payment = Outcomes(*terminal).next();
    QCOMPARE(payment.transactionData, QVariantMap({{"RRN", QString(peer.rrn())}}));
    QCOMPARE(payment.slip, peer.slip());

    terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePaymentReturn(price, throughJson(payment.transactionData)));
    QCOMPARE(Outcomes(*terminal).next().name, "paymentReturnSuccess");
    // The refund body repeats amount, currency and terminal ID but carries no RRN, although the
    // payment handed one out.
    QCOMPARE(peer.requests(),
             QByteArrayList({
                 request({{"0", "1999"}, {"4", "643"}, {"25", "1"}, {"27", "T1"}}),
                 request({{"00", "1999"}, {"04", "643"}, {"25", "4"}, {"27", "T1"}}),
             }));
}

void DualConnectorTest::isBusyDuringReconciliationDelay()
{
    DualConnectorPeer peer;
    const auto terminal = terminalFor(peer.settings());
    // The delay keeps its normal length here, so the reconciliation is still pending when the next
    // two calls arrive. Both must return false and log their own message.
    QVERIFY(terminal->makeReconciliation());
    QTest::ignoreMessage(QtCriticalMsg, "DualConnector: Processor busy");
    QVERIFY(!terminal->makePayment(price));
    QTest::ignoreMessage(QtCriticalMsg, "DualConnector::selfMaintenance: Processor busy");
    QVERIFY(!terminal->selfMaintenance());
}

void DualConnectorTest::readsReply_data()
{
    QTest::addColumn<QByteArray>("reply");
    QTest::addColumn<QByteArray>("outcome");
    QTest::addColumn<QStringList>("slip");

    const auto row
        = [](const char *name, const QByteArray &fields, const QByteArray &outcome, const QStringList &slip = {}) {
              // The closing tag is left to the rows, so that a row can also describe a reply that
              // breaks off.
              QTest::newRow(name) << "<response>" + fields << outcome << slip;
          };
    const QByteArray approval = R"(<field id="39">1</field>)";
    const auto withSlip
        = [&](const QByteArray &text) { return approval + R"(<field id="90">)" + text + "</field></response>"; };

    row("interrupted", R"(<field id="39">53</field></response>)", "paymentFailed");
    // Codes are compared as text. Read as a number, 01 would equal 1 and count as approval.
    row("unknown code", R"(<field id="39">01</field></response>)", "paymentError");
    row("no code", R"(<field id="25">1</field></response>)", "paymentError");
    // A reader that skips to the next text after field 39 would pick up the 1 of field 25 and
    // approve.
    row("empty code before a 1", R"(<field id="39"></field><field id="25">1</field></response>)", "paymentError");
    // Searching the raw text for id="39" would hit the contents of field 19 and then read the 1
    // behind it. The real field 39 says 16, a decline.
    row("id inside a text",
        R"(<field id="19">id="39"</field><field id="25">1</field><field id="39">16</field></response>)",
        "paymentFailed");
    // A 16 cut after its first digit looks like an approval; the missing end of the field must
    // make it an error.
    row("decline cut to a 1", R"(<field id="39">1)", "paymentError");
    // The escape character is not allowed in XML, but the approval was complete before it. The
    // payment stands and just the slip is lost.
    row("damage behind the approval", withSlip("0xDF^^\x1B"), "paymentSuccess");
    // XML parsers turn a raw CR LF into LF but keep character references, so both line ends must
    // split lines. Without a 0xDA mark the slip runs to the end of the field.
    row("CR that survives", withSlip("0xDF^^A&#13;&#10;&#13;&#10;B &amp; C"), "paymentSuccess", {"A", "", "B & C"});
    // Text from 0xDA^^ on is dropped, leaving A and the empty line after its line break.
    row("slip ends at the copy", withSlip("0xDF^^A\r\n0xDA^^B~"), "paymentSuccess", {"A", ""});
    row("slip without beginning", withSlip("0xDA^^A~"), "paymentSuccess");
}

void DualConnectorTest::readsReply()
{
    QFETCH(QByteArray, reply);
    QFETCH(QByteArray, outcome);
    QFETCH(QStringList, slip);

    DualConnectorPeer peer;
    peer.answerWith(HttpPeer::response(reply));
    const auto terminal = terminalFor(peer.settings());
    QVERIFY(terminal->makePayment(price));
    const auto payment = Outcomes(*terminal).next();
    QCOMPARE(payment.name, outcome);
    QCOMPARE(payment.slip, slip);
    // Slip files may exist only when there are slip lines, so one left over from an earlier row
    // would fail the rows without a slip.
    QCOMPARE(hasSavedSlips(), !slip.isEmpty());
}

void DualConnectorTest::needsTerminalId()
{
    const auto terminal = terminalFor({{"type", "DualConnector"}});
    QVERIFY(!terminal->isValid());
    // Even an invalid terminal has to answer initialize() with an outcome.
    terminal->initialize();
    QCOMPARE(Outcomes(*terminal).next().name, "initializeError");
}

QTEST_GUILESS_MAIN(DualConnectorTest)
#include "dualconnectortest.moc"
