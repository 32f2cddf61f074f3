/*
 * Plays the terminal's side of the SkyTech protocol against the kiosk's driver and checks both
 * directions: the frames and texts that the driver sends, and how it answers calls and ends an
 * operation. While a payment runs the terminal calls the kiosk, so most cases open a Dialogue, put
 * calls on the line and compare the replies and the outcome. The container helper builds the
 * binary frame by hand, for the cases that examine the frame itself. Outcomes are taken oldest
 * first, so an unexpected earlier one makes the next comparison fail.
 */
#include "linetest.h"
#include "skytech/skytechprotocol.h"

#include <QTcpSocket>

using Behaviour = TerminalPeer::Behaviour;

// Placeholders for matches(): each "~" takes one digit or a letter from a to f, so an id of
// 8-4-4-4-12 such characters fits, whichever was generated.
static const QByteArray id = "~~~~~~~~-~~~~-~~~~-~~~~-~~~~~~~~~~~~";

/// The lengths in hexadecimal, of the container and of the text.
static QByteArray container(const QByteArray &length, const QByteArray &textLength, const QByteArray &text)
{
    // fromHex() skips the spaces. Between the container's length and the text lie 19 fixed bytes
    // (8 + 8 + 3) and the text's own length field. A text of 13 bytes with a one-byte length makes
    // 19 + 1 + 13 = 33, written as "21".
    return QByteArray::fromHex("3F6E" + length + "1F84430401000000 1F84440401000000 1F8400" + textLength) + text;
}

static QByteArray request(const QByteArray &method, const QByteArray &params = {})
{
    // The layout is compared literally: the indentation, the order of the keys and the final
    // newline, which counts in the text's length.
    return "{\n    \"id\": \"" + id + "\",\n    \"jsonrpc\": \"2.0\",\n    \"method\": \"" + method + '"' + params
        + "\n}\n";
}

static QByteArray transaction(const QByteArray &before, const QByteArray &after)
{
    // The keys come sorted, so fields are handed in by their place: `before` takes those that
    // precede "Currency" and must end in a comma and a newline, `after` takes the rest and ends
    // without them.
    return request("Transaction", ",\n    \"params\": {\n" + before + R"(        "Currency": {
            "Code": 643,
            "Exp": 2,
            "Name": "RUB"
        },
)" + after + "\n    }");
}

/// A terminal that only does what the test makes it do, in a running payment.
struct Dialogue {
    Dialogue() { QVERIFY(line.payByHand()); }

    /// The result in the kiosk's reply.
    QJsonValue ask(const QString &method, const QJsonValue &params = QJsonObject())
    {
        // Counting first makes the wait end with a new reply rather than one already there. A
        // reply without a result gives an undefined value; a timeout gives a text that no test
        // expects.
        const int before = peer.replies().size();
        line.send(peer.call(method, params));
        return waitUntil([&] { return peer.replies().size() > before; }) ? peer.replies().last().value("result")
                                                                         : "no reply";
    }

    QJsonValue connectTo(quint16 port)
    {
        return ask("Connect", QJsonObject{{"Host", "localhost"}, {"Port", port}, {"Timeout", 60}});
    }

    QByteArray receive(qint64 bytes, int timeout = 60)
    {
        const QJsonValue result = ask("ReceiveData", QJsonObject{{"Bytes", bytes}, {"Timeout", timeout}});
        // Neither a result of another type nor a timeout can look like the empty answer that some
        // tests expect: the letters of "not a text" and "no reply" decode to a few bytes.
        return QByteArray::fromBase64(result.toString("not a text").toLatin1());
    }

    // The line refers to the peer, so the peer is declared first: it is built before the line and
    // destroyed after it.
    SkyTechPeer peer;
    Line line{peer};
};

// Each case builds its own peer and line or works on bytes alone, so it can run by itself.
class SkyTechTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void writesRequests();
    void readsResult_data();
    void readsResult();
    void rejectsBadContainer_data();
    void rejectsBadContainer();
    void answersUnknownMethodAndGoesOn();
    void handsOverTheLastSlipOnly();
    void relaysTheBank();
    void answersInOrderWhileTheBankIsSlow();
    void ignoresWhatIsLate();
    void isFreeAfterTheServiceMenu();
};

void SkyTechTest::writesRequests()
{
    SkyTechPeer peer;
    QVariantMap payment;
    {
        // This line lives only in the block. The refund below runs on a second terminal object and
        // gets the payment only through the saved transaction data.
        Line line(peer);
        QVERIFY(line.terminal->testConnection());
        QCOMPARE(line.outcomes.next().name, "connectionOK");
        QVERIFY(line.terminal->makePayment(price));
        payment = line.outcomes.next().transactionData;
        QCOMPARE(payment, QVariantMap({{"Text", "Success"}, {"RRN", "407712345678"}}));
        // The outcome may come before the peer has received the last replies, so all eight are
        // awaited before the line goes.
        QVERIFY(waitUntil([&] { return peer.replies().size() == 8; }));
    }
    QStringList replies;
    for (const QJsonObject &reply : peer.replies())
        replies << reply["jsonrpc"].toString() + ' ' + reply["id"].toString() + ' ' + reply["result"].toString();
    QCOMPARE(replies,
             QStringList({"2.0 1 Success", "2.0 2 Success", "2.0 3 Success", "2.0 4 AAT+AQ==", "2.0 5 Success",
                          "2.0 6 continue", "2.0 7 Success", "2.0 8 Success"}));

    Line line(peer);
    // The payment saved its number as "RRN". "Rrn" is the spelling in the request, and data that
    // hold only this are refused.
    QVERIFY(!line.terminal->makePaymentReturn(price, {{"Rrn", "1"}}));
    QVERIFY(line.terminal->makePaymentReturn(price, throughJson(payment)));
    QCOMPARE(line.outcomes.next().name, "paymentReturnSuccess");
    QVERIFY(line.terminal->makePaymentCancelLast());
    QCOMPARE(line.outcomes.next().name, "paymentCancelLastSuccess");
    QVERIFY(line.terminal->makeReconciliation());
    QCOMPARE(line.outcomes.next().slip, peer.slip());

    const QByteArray amount = "        \"Amount\": \"1999\",\n";
    const QByteArrayList texts{
        request("TestConnection"),
        transaction(amount, R"(        "Operation": "Purchase")"),
        transaction(amount + "        \"Amount original\": \"1999\",\n",
                    "        \"Operation\": \"Refund\",\n        \"Rrn\": \"407712345678\""),
        transaction({}, R"(        "Operation": "ReversalLast")"),
        request("Reconciliation"),
    };
    const auto lengthOf = [](int size) {
        // 107 bytes give "816b" and 300 give "82012c". The fixed 0 after 82 fills up three digits,
        // so this works up to 4095.
        return size < 256 ? "81" + QByteArray::number(size, 16) : "820" + QByteArray::number(size, 16);
    };
    // Five requests also prove that the refused refund sent nothing.
    QCOMPARE(peer.requests().size(), texts.size());
    for (int i = 0; i < texts.size(); ++i) {
        const int size = texts[i].size();
        // The 20 is the 19 fixed bytes plus the leading 81 or 82 of the text's length; the 1 or 2
        // counts the bytes behind it. A text of 107 bytes makes a container of 128.
        const QByteArray head = container(lengthOf(20 + (size < 256 ? 1 : 2) + size), lengthOf(size), {});
        // The head is compared exactly, because matches() would take a length byte of 0x23 or 0x7E
        // for a placeholder.
        QCOMPARE(peer.requests()[i].left(head.size()), head);
        QVERIFY2(matches(peer.requests()[i].mid(head.size()), texts[i]), peer.requests()[i].mid(head.size()));
    }
    for (const char *name : {"P_SkyTech.log", "C_SkyTech.log", "R_SkyTech.log"})
        QCOMPARE(savedSlip(name), peer.slip());
}

void SkyTechTest::readsResult_data()
{
    QTest::addColumn<QByteArray>("messages");
    QTest::addColumn<QString>("outcome");

    const auto row = [](const char *name, const QByteArrayList &texts, const char *outcome) {
        QByteArray messages;
        for (const QByteArray &text : texts)
            messages += SkyTechPeer::container(QJsonDocument::fromJson(text).object());
        QTest::newRow(name) << messages << outcome;
    };
    // Follows the messages that must not end the payment. If the driver passes over them, this
    // decline gives paymentFailed; if it took one for the end, the outcome would have another
    // name.
    const QByteArray decline = R"({"id":2,"method":"Result","params":{"Text":"Failed"}})";
    // The text is compared with its case: "success" does not approve, and it is no decline either.
    row("other text", {R"({"id":1,"method":"Result","params":{"Text":"success"}})"}, "paymentError");
    row("no parameters", {R"({"id":1,"method":"Result"})"}, "paymentError");
    row("error reply", {R"({"id":1,"error":{"message":"Busy"}})"}, "paymentError");
    row("no id", {R"({"method":"Result","params":{"Text":"Success"}})", decline}, "paymentFailed");
    row("plain reply", {R"({"id":1,"result":"OK"})", decline}, "paymentFailed");
    row("of a reconciliation", {R"({"id":1,"method":"ReconciliationResult","params":{"Code":0}})", decline},
        "paymentFailed");
}

void SkyTechTest::readsResult()
{
    QFETCH(QByteArray, messages);
    QFETCH(QString, outcome);

    Dialogue dialogue;
    dialogue.line.send(messages);
    QCOMPARE(dialogue.line.outcomes.next().name, outcome);
}

void SkyTechTest::rejectsBadContainer_data()
{
    QTest::addColumn<QByteArray>("bytes");

    const QByteArray text = "{\"id\":\"bad\"}\n";
    // Shows that the unchanged container is read, so that a row below is rejected for its own
    // change.
    QCOMPARE(SkyTechProtocol::parsePacket(container("21", "0D", text)).size(), 1);
    QTest::newRow("a byte too short") << container("20", "0D", text);
    QTest::newRow("far too long") << container("827000", "0D", text);
    // 0x80000021 turns negative in a 32-bit int.
    QTest::newRow("beyond an int") << container("8480000021", "0D", text);
    // Nine length bytes. Kept in 64 bits, the leading 01 would drop out and leave 0x21, the right
    // length.
    QTest::newRow("beyond 64 bits") << container("89010000000000000021", "0D", text);
    // The container's length is right, 19 + 5 + 13 = 37 (0x25). Only the text claims 2147483647
    // bytes, and adding to that overflows an int.
    QTest::newRow("text too long") << container("25", "847FFFFFFF", text);
    QTest::newRow("no object") << container("17", "03", "[1]");
    // Replaces the 1F84 before the text's length: 3 bytes of head and two fields of 8 bytes
    // precede it.
    QTest::newRow("unknown tag") << container("21", "0D", text).replace(19, 2, "xx");
}

void SkyTechTest::rejectsBadContainer()
{
    QFETCH(QByteArray, bytes);

    QVERIFY(SkyTechProtocol::parsePacket(bytes).isEmpty());
    const QJsonObject good{{"id", "good"}};
    // The good container stands behind the bad bytes, so the reader has to get past them instead
    // of waiting for the length they claim.
    bytes += SkyTechPeer::container(good);
    QCOMPARE(SkyTechProtocol::takeMessage(bytes, false).value_or(QJsonObject()), good);
}

void SkyTechTest::answersUnknownMethodAndGoesOn()
{
    Dialogue dialogue;
    QTimer *guard = dialogue.line.timer("guard");
    for (const char *method : {"Beep", "Status"}) {
        // A value other than the driver's own 180000 shows that the call restarted the guard, even
        // when the method is unknown.
        guard->start(170000);
        QCOMPARE(dialogue.ask(method).isUndefined(), qstrcmp(method, "Beep") == 0);
        QVERIFY(guard->isActive());
        QCOMPARE(guard->interval(), 180000);
    }
    QCOMPARE(dialogue.ask("Result", QJsonObject{{"Text", "Success"}}), "Success");
    QCOMPARE(dialogue.line.outcomes.next().name, "paymentSuccess");
}

void SkyTechTest::handsOverTheLastSlipOnly()
{
    Dialogue dialogue;
    QCOMPARE(dialogue.ask("Print", "first"), "Success");
    // Both newlines count: the text splits into "second" and two blank lines, in the outcome and
    // in the file.
    QCOMPARE(dialogue.ask("Print", "second\n\n"), "Success");
    dialogue.ask("Result", QJsonObject{{"Text", "Failed"}});
    QCOMPARE(dialogue.line.outcomes.next().slip, QStringList({"second", "", ""}));
    QCOMPARE(savedSlip("P_SkyTech.log"), QStringList("first"));
    QCOMPARE(savedSlip("Q_SkyTech.log"), QStringList({"second", "", ""}));

    // A payment without a print must not get the slip of the one before.
    QVERIFY(dialogue.line.payByHand());
    dialogue.ask("Result", QJsonObject{{"Text", "Success"}});
    QCOMPARE(dialogue.line.outcomes.next().slip, QStringList());
}

void SkyTechTest::relaysTheBank()
{
    Dialogue dialogue;
    QRandomGenerator random(19);
    // randomBytes() may return nothing; the added character keeps the question from being empty.
    const QByteArray question = randomBytes(random, 20000) + '?';
    const QJsonObject data{{"Data", QString(question.toBase64())}};
    QCOMPARE(dialogue.ask("SendData", data), "Failure");
    QCOMPARE(dialogue.receive(10), "");
    QCOMPARE(dialogue.connectTo(0), "Failure");

    QTcpServer bank;
    QVERIFY(bank.listen(QHostAddress::LocalHost));
    const auto connectToBank = [&] {
        const bool connected = dialogue.connectTo(bank.serverPort()) == "Success";
        return connected && waitUntil([&] { return bank.hasPendingConnections(); }) ? bank.nextPendingConnection()
                                                                                    : nullptr;
    };
    QTcpSocket *socket = connectToBank();
    QVERIFY(socket);
    QCOMPARE(dialogue.ask("SendData", data), "Success");
    QVERIFY(waitUntil([&] { return socket->bytesAvailable() >= question.size(); }));
    QCOMPARE(socket->readAll(), question);

    QCOMPARE(dialogue.receive(10, 0), "");
    socket->write("headbody");
    // Zero and negative sizes take nothing out: "head" is still there for the call after them.
    QCOMPARE(dialogue.receive(0), "");
    QCOMPARE(dialogue.receive(-1), "");
    QCOMPARE(dialogue.receive(4), "head");
    // 2^50 cut to 32 bits would be 0 and fetch nothing. The call returns the four bytes there are.
    QCOMPARE(dialogue.receive(qint64(1) << 50), "body");
    socket->write("last words");
    // What arrived before the bank hung up stays readable, in portions.
    socket->close();
    QCOMPARE(dialogue.receive(4), "last");
    QCOMPARE(dialogue.receive(2), " w");

    socket = connectToBank();
    QVERIFY(socket);
    // "ords" of the first connection was never fetched and must not come before "anew".
    socket->write("anew");
    QCOMPARE(dialogue.receive(4), "anew");
    QCOMPARE(dialogue.ask("Disconnect"), "Success");
    QVERIFY(waitUntil([&] { return socket->state() == QAbstractSocket::UnconnectedState; }));
}

void SkyTechTest::answersInOrderWhileTheBankIsSlow()
{
    Dialogue dialogue;
    QTcpServer bank;
    QVERIFY(bank.listen(QHostAddress::LocalHost));
    QCOMPARE(dialogue.connectTo(bank.serverPort()), "Success");
    // Both calls are sent before the bank says anything. Were Disconnect carried out at once,
    // ReceiveData would lose its connection.
    QByteArray calls = dialogue.peer.call("ReceiveData", QJsonObject{{"Bytes", 2}, {"Timeout", 65535}});
    calls += dialogue.peer.call("Disconnect");
    QVERIFY(dialogue.line.sendAndPause(calls));

    QVERIFY(waitUntil([&] { return bank.hasPendingConnections(); }));
    bank.nextPendingConnection()->write("ok");
    QVERIFY(waitUntil([&] { return dialogue.peer.replies().size() == 3; }));
    // The second reply, after that to Connect, carries "ok" in base64.
    QCOMPARE(dialogue.peer.replies()[1], QJsonObject({{"jsonrpc", "2.0"}, {"id", "2"}, {"result", "b2s="}}));
}

void SkyTechTest::ignoresWhatIsLate()
{
    Dialogue dialogue;
    Line &line = dialogue.line;
    const QJsonValue earlierId = SkyTechPeer::messageOf(dialogue.peer.requests().last()).value("id");
    QVERIFY(expireGuard(*line.terminal));
    QCOMPARE(line.outcomes.next().name, "paymentError");
    // No payment runs any more. Had this approval counted, paymentSuccess would be the next
    // outcome instead of paymentFailed.
    line.send(dialogue.peer.call("Result", QJsonObject{{"Text", "Success"}}));
    QCOMPARE(dialogue.ask("Print", "late"), "Success");

    QVERIFY(line.payByHand());
    // An error for the request that timed out must not end the new payment with paymentError.
    line.send(SkyTechPeer::container({{"id", earlierId}, {"error", QJsonObject{{"message", "Late"}}}}));
    dialogue.ask("Result", QJsonObject{{"Text", "Failed"}});
    const auto payment = line.outcomes.next();
    QCOMPARE(payment.name, "paymentFailed");
    // "late" was printed between the payments and belongs to neither.
    QCOMPARE(payment.slip, QStringList());
}

void SkyTechTest::isFreeAfterTheServiceMenu()
{
    SkyTechPeer peer;
    Line line(peer);
    line.terminal->showServiceMenu();
    QVERIFY(!line.terminal->makePayment(price));
    QVERIFY(waitUntil([&] { return !peer.replies().isEmpty(); }));
    // Skips the head: 2 bytes, 2 of container length, 19 fixed ones and 2 of text length. That
    // this is the last request shows that the refused payment sent nothing.
    QVERIFY(matches(peer.requests().last().mid(25), request("ServiceMenu")));
    QVERIFY(line.terminal->makePayment(price));
    QCOMPARE(line.outcomes.next().name, "paymentSuccess");
}

QTEST_GUILESS_MAIN(SkyTechTest)
#include "skytechtest.moc"
