/*
 * Drives RemoteDummy through its own WebSocket server, with a client in the same process playing
 * the controller that decides how operations end. Controller connects to the port the terminal
 * listens on, collects each message and waits for the greeting, so a test that uses it starts with
 * a live connection. The settings decide whether an operation ends at once or asks the controller.
 * The tests then compare the reported outcomes, or the requests on the wire, with expected lists.
 * Where no reply comes, they end the wait by expiring the guard.
 */
#include "remotedummy/remotedummy.h"
#include "terminaltest.h"

#include <QWebSocket>

static const QByteArray id = R"({"id":"~~~~~~~~-~~~~-~~~~-~~~~-~~~~~~~~~~~~","jsonrpc":"2.0",)";

/// Settings with a free port and this behaviour for all operations.
static QVariantMap settingsWith(const QString &behaviour)
{
    // Port 0 makes the system pick a free port; Controller asks the server which one it got.
    QVariantMap settings{{"port", "0"}, {"timer", "600000"}};
    // insert replaces a value of the same name, so port and timer keep their values only if they
    // are not among the entries after the first two.
    for (const Argument &argument : RemoteDummy::argsList.mid(2))
        settings.insert(argument.name, behaviour);
    return settings;
}

/// The test tool, connected and greeted.
struct Controller {
    explicit Controller(RemoteDummy &terminal)
    {
        // Connected before open, so that the greeting cannot be missed.
        QObject::connect(&socket, &QWebSocket::textMessageReceived, &socket,
                         [this](const QString &text) { requests.append(text.toUtf8()); });
        const quint16 port = terminal.findChild<QWebSocketServer *>()->serverPort();
        socket.open(QUrl("ws://127.0.0.1:" + QString::number(port)));
        // The greeting becomes requests[0], so the requests of operations count from 1.
        QVERIFY(waitUntil([this] { return !requests.isEmpty(); }));
    }

    // Declared before the socket and so destroyed after it, because the socket's handler appends
    // to it.
    QByteArrayList requests;
    QWebSocket socket;
};

class RemoteDummyTest : public TerminalTest
{
    Q_OBJECT

private slots:
    void keepsTheContract_data();
    void keepsTheContract();
    void writesRequests();
    void refusesWhileBusy();
    void servesTheLatestController();
    void ignoresRepliesToEarlierRequests();
    void worksWithoutServer();
};

void RemoteDummyTest::keepsTheContract_data()
{
    QTest::addColumn<QString>("behaviour");
    QTest::addColumn<QString>("reply");
    QTest::addColumn<QByteArray>("outcomes");

    const auto row = [](const char *name, const char *behaviour, const char *reply, const QByteArray &outcomes) {
        QTest::newRow(name) << behaviour << reply << outcomes;
    };
    const QByteArray successes = "initializeOK connectionOK paymentSuccess paymentReturnSuccess "
                                 "paymentCancelLastSuccess reconciliationSuccess selfMaintenanceSuccess";
    const QByteArray errors = "initializeError connectionError paymentError paymentReturnError "
                              "paymentCancelLastError reconciliationError selfMaintenanceError";
    const QByteArray declines = "paymentFailed paymentReturnFailed paymentCancelLastFailed ";
    // The four operations without a decline succeed when their setting is Failed.
    const QByteArray declinesWherePossible
        = "initializeOK connectionOK " + declines + "reconciliationSuccess selfMaintenanceSuccess";

    // In the rows that decide at once the reply says something else, so an outcome taken from the
    // controller would show.
    row("success at once", "Success", "Error", successes);
    row("error at once", "Error", "Success", errors);
    row("decline at once", "Failed", "Success", declinesWherePossible);
    row("defaults", "error", "undecided", successes);
    // The result contains both words and has to count as a success, though Error comes first.
    row("approves", "ErrorRequest", R"({"result":"Error? No, Success"})", successes);
    // A Failed from the controller becomes an error where an operation has no decline, unlike the
    // setting Failed above.
    row("declines", "SuccessRequest", "Failed",
        "initializeError connectionError " + declines + "reconciliationError selfMaintenanceError");
    row("fails", "SuccessRequest", "Error", errors);
    // Lower-case success is not understood, so the word before Request in the setting decides, as
    // if it had been set alone.
    row("undecided", "FailedRequest", "success", declinesWherePossible);
    row("silent", "ErrorRequest", "", errors);
    // The controller closes at the first request. That one still ends as the setting says, and the
    // later operations report nothing.
    row("hangs up", "SuccessRequest", "hang up", "initializeOK");
}

void RemoteDummyTest::keepsTheContract()
{
    QFETCH(QString, behaviour);
    QFETCH(QString, reply);
    QFETCH(QByteArray, outcomes);

    RemoteDummy terminal(settingsWith(behaviour), nullptr);
    Controller controller(terminal);
    if (reply == "hang up") {
        // This is the terminal's end of the connection. It can be found because Controller has
        // already been greeted over it.
        connect(terminal.findChild<QWebSocket *>(), &QWebSocket::disconnected, &controller.socket,
                [&] { expireGuard(terminal); });
    }
    // Connected after the greeting has come, which therefore gets no reply.
    connect(&controller.socket, &QWebSocket::textMessageReceived, &terminal, [&] {
        if (reply.isEmpty())
            expireGuard(terminal);
        else if (reply == "hang up")
            controller.socket.close();
        else
            controller.socket.sendTextMessage(reply);
    });

    TerminalContract contract(terminal);
    contract.runsEveryOperation();
    QCOMPARE(contract.outcomes(), names(outcomes));
}

void RemoteDummyTest::writesRequests()
{
    RemoteDummy terminal(settingsWith("ErrorRequest"), nullptr);
    Controller controller(terminal);
    connect(&controller.socket, &QWebSocket::textMessageReceived, &terminal,
            [&] { controller.socket.sendTextMessage("Success"); });
    TerminalContract(terminal).runsEveryOperation();
    // The price of 19.99 goes out as 1999, in hundredths and without a point.
    QVERIFY(terminal.makePayment(price));
    QCOMPARE(Outcomes(terminal).next().transactionData, QVariantMap({{"RRN", ""}}));

    const QByteArrayList expected{
        R"("hello","params":{"version":"2.2.0"})",
        R"("initialize")",
        R"("testConnection")",
        R"("makePayment","params":{"amount":"1250"})",
        R"("makePaymentReturn","params":{"amount":"1250"})",
        R"("makePaymentCancelLast")",
        R"("makeReconciliation")",
        R"("selfMaintenance")",
        R"("makePayment","params":{"amount":"1999"})",
    };
    // Checked before the loop, so that a missing request fails here and not as an index out of
    // range.
    QCOMPARE(controller.requests.size(), expected.size());
    for (int i = 0; i < expected.size(); ++i)
        QVERIFY2(matches(controller.requests[i], id + R"("method":)" + expected[i] + '}'), controller.requests[i]);
}

void RemoteDummyTest::refusesWhileBusy()
{
    RemoteDummy terminal({{"port", "0"}, {"timer", "1"}}, nullptr);
    Controller controller(terminal);
    Outcomes outcomes(terminal);
    QVERIFY(terminal.makePayment(price));
    // The refused cancellation shows in the return value alone, while initialize reports an error.
    // The payment under way must survive both.
    QVERIFY(!terminal.makePaymentCancelLast());
    terminal.initialize();
    QCOMPARE(outcomes.next().name, "initializeError");
    QCOMPARE(outcomes.next().name, "paymentSuccess");
    QVERIFY(outcomes.isEmpty());
}

void RemoteDummyTest::servesTheLatestController()
{
    RemoteDummy terminal(settingsWith("SuccessRequest"), nullptr);
    Controller first(terminal);
    Controller second(terminal);
    QVERIFY(waitUntil([&] { return first.socket.state() == QAbstractSocket::UnconnectedState; }));
    QCOMPARE(first.socket.closeCode(), QWebSocketProtocol::CloseCodeNormal);

    QVERIFY(terminal.makePayment(price));
    // Without a reply the setting would lead to paymentSuccess, so paymentFailed proves that the
    // second controller was heard.
    second.socket.sendTextMessage("Failed");
    QCOMPARE(Outcomes(terminal).next().name, "paymentFailed");
}

void RemoteDummyTest::ignoresRepliesToEarlierRequests()
{
    RemoteDummy terminal(settingsWith("ErrorRequest"), nullptr);
    Controller controller(terminal);
    Outcomes outcomes(terminal);
    QVERIFY(terminal.makePayment(price));
    QVERIFY(expireGuard(terminal));
    QCOMPARE(outcomes.next().name, "paymentError");

    QVERIFY(terminal.makePayment(price));
    // The greeting and two payments make three messages; the loop below reads the id of each.
    QVERIFY(waitUntil([&] { return controller.requests.size() == 3; }));
    for (int i = 0; i < 3; ++i) {
        const QString requestId = QJsonDocument::fromJson(controller.requests[i])["id"].toString();
        // The replies carry the ids of the greeting, the expired payment and the current one. Only
        // the last says Failed, so if an earlier one counted, the outcome would be paymentSuccess.
        controller.socket.sendTextMessage(
            QString(R"({"id":"%1","result":"%2"})").arg(requestId, i < 2 ? "Success" : "Failed"));
    }
    QCOMPARE(outcomes.next().name, "paymentFailed");
}

void RemoteDummyTest::worksWithoutServer()
{
    RemoteDummy first({{"port", "0"}}, nullptr);
    // Has to stand before the constructor that logs the message, and the text must match up to its
    // trailing space. QTest fails the test if the message does not come.
    QTest::ignoreMessage(QtCriticalMsg, "WS server failed to start listening ");
    // The first terminal holds this port, so listening fails here. Initialization is set to ask a
    // controller, which cannot connect, and ends in an error; operations left at their defaults
    // need none.
    RemoteDummy terminal(
        {{"port", first.findChild<QWebSocketServer *>()->serverPort()}, {"initializeResult", "SuccessRequest"}},
        nullptr);
    QVERIFY(terminal.isValid());
    TerminalContract contract(terminal);
    contract.runsEveryOperation();
    QCOMPARE(contract.outcomes(), names("initializeError connectionOK selfMaintenanceSuccess"));
}

// The class with Q_OBJECT stands in a source file, so the moc output has to be included below it.
QTEST_GUILESS_MAIN(RemoteDummyTest)
#include "remotedummytest.moc"
