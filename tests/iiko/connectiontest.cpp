/*
 * Tests the link between kiosk and back office against a peer on the local host. The connector
 * opens a WebSocket, gets a terminal id by GenerateTempCode and Register if it has none, and sends
 * Authorize; then it sends requests and, at each turn of resendTimer, repeats what is unanswered.
 * The tests steer it by its timers, found by name: they shorten them, stop them or fire them by
 * hand. What the peer has received, in order, and the connector's signals show the result.
 */
#include "backofficepeer.h"
#include "quicklink.h"
#include "reservedudpport.h"

#include <QCryptographicHash>
#include <QScopeGuard>
#include <QSignalSpy>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTest>
#include <QThread>

/// A line to the back office. While it is busy nothing comes through to the kiosk.
class Line : public QTcpServer
{
public:
    // Each connection of the kiosk gets its own socket to the back office, which is a child of the
    // kiosk's socket and goes with it. What the kiosk writes is passed on even while the line is
    // busy.
    explicit Line(const QUrl &backOffice)
    {
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, this, [this, port = backOffice.port()] {
            QTcpSocket *kiosk = nextPendingConnection();
            m_backOffice = new QTcpSocket(kiosk);
            m_backOffice->connectToHost(QHostAddress::LocalHost, port);
            connect(kiosk, &QTcpSocket::readyRead, m_backOffice,
                    [kiosk, backOffice = m_backOffice] { backOffice->write(kiosk->readAll()); });
            connect(m_backOffice, &QTcpSocket::readyRead, kiosk, [this, kiosk] {
                // While the line is busy the bytes stay unread in the socket, so they are delayed
                // and not lost.
                if (!m_isBusy)
                    kiosk->write(m_backOffice->readAll());
            });
        });
    }

    QUrl url() const { return QStringLiteral("ws://127.0.0.1:%1").arg(serverPort()); }
    // Needs an open connection, as there is no socket to the back office before it.
    void setBusy(bool isBusy)
    {
        m_isBusy = isBusy;
        // Qt does not announce again what has already arrived, so the signal is repeated by hand
        // to deliver what piled up. When the line has just become busy, the handler does nothing.
        emit m_backOffice->readyRead();
    }

private:
    QTcpSocket *m_backOffice = nullptr;
    bool m_isBusy = false;
};

/// The life of the link: handshake, losses, and what is sent again after them.
class ConnectionTest : public QObject
{
    Q_OBJECT

private slots:
    void registersOnlyOnce();
    void findsBackOfficeByItself();
    void isBackAfterLoss_data();
    void isBackAfterLoss();
    void repeatsUnansweredRequests();
    void keepsWhatIsAskedWithoutLink();
    void repeatsMessageThatDyingLinkTook();
    void dropsWhatIsOver();
    void newRequestReplacesOld();
    void triesAgainWhenOpeningFails_data();
    void triesAgainWhenOpeningFails();
    void leavesDeadPeer();
    void waitsForMenuOnSlowLine();
    void leavesPeerThatDoesNotAuthorize();
    void blamesNoPeerForItsOwnPause();
    void refusalBlocksUntilAuthorized_data();
    void refusalBlocksUntilAuthorized();
    void keepsPaymentStepsInOrder();
    void takesNoVerdictOnAnotherCode();

private:
    /// A connector that does not let a test wait.
    static std::unique_ptr<IikoConnector> connector(const QUrl &url, const QString &terminalId = {});
    // The names are those given to the timers inside the connector; another name yields a null
    // pointer.
    static QTimer *timer(IikoConnector &connector, const char *name) { return connector.findChild<QTimer *>(name); }
    /// Connects, and lets that many waiting messages go out, each only when the answer to the last has been read.
    static void connectAndTakeTurns(IikoConnector &connector, BackOfficePeer &peer, int turns);
};

std::unique_ptr<IikoConnector> ConnectionTest::connector(const QUrl &url, const QString &terminalId)
{
    auto connector = std::make_unique<IikoConnector>();
    connector->setConnectionParams(url, QStringLiteral("kiosk-1"), QStringLiteral("02:42:ac:11:00:02"));
    // Without a terminal id this is a null QUuid, and the connector registers before it
    // authorizes.
    connector->addAuthParam(QStringLiteral("zetId"), QUuid(terminalId));
    hurryLink(*connector);
    return connector;
}

// A macro and not a function, so that a failure ends the test itself and is reported at its own
// line.
#define QTRY_AUTHORIZED(connector) QTRY_COMPARE((connector)->connectionState(), ConnectionState::Authorized)

void ConnectionTest::connectAndTakeTurns(IikoConnector &connector, BackOfficePeer &peer, int turns)
{
    QTimer *resendTimer = timer(connector, "resendTimer");
    // One hour: no turn comes by itself while the test gives them out.
    resendTimer->setInterval(3600000);
    connector.createConnection();
    QTRY_AUTHORIZED(&connector);
    for (int turn = 1; turn <= turns; ++turn) {
        // Emits the timer's signal by name, as if its time had run out.
        QMetaObject::invokeMethod(resendTimer, "timeout");
        // Authorize is the first message, and each turn adds exactly one: after turn 2 there are
        // 3. The peer's record must therefore be empty at the start.
        QTRY_COMPARE(peer.received.size(), 1 + turn);
        // This call travels behind the answer.
        const QSignalSpy arrived(&connector, &IikoConnector::onThemeChanged);
        peer.call("ThemeChanged");
        QTRY_COMPARE(arrived.count(), 1);
    }
    // From here on turns come by themselves again, so a caller can check that nothing more is
    // sent.
    resendTimer->setInterval(50);
}

void ConnectionTest::registersOnlyOnce()
{
    BackOfficePeer peer;
    QCoreApplication::setApplicationVersion(QStringLiteral("1.2.3.abc"));

    const auto first = connector(peer.url());
    QSignalSpy registered(first.get(), &IikoConnector::onRegistered);
    QSignalSpy authorized(first.get(), &IikoConnector::onAuthorized);
    first->createConnection();
    QTRY_AUTHORIZED(first);
    QCOMPARE(peer.methods(), QStringList({"GenerateTempCode", "Register", "Authorize"}));
    // The code from the answer to GenerateTempCode is handed back in Register.
    QCOMPARE(peer.last("Register")["params"].toObject(), QJsonObject({{"code", "4711"}}));
    QCOMPARE(peer.opening.rawHeader("MAC"), QByteArray("02:42:ac:11:00:02"));
    QCOMPARE(peer.opening.rawHeader("Hostname"), QByteArray("kiosk-1"));
    QCOMPARE(registered.value(0).value(0).toUuid(), QUuid(BackOfficePeer::terminalId));
    QCOMPARE(authorized.value(0), QVariantList({true, "9.2.7", 0, "IikoCard"}));
    const QJsonObject authorization{
        {"zetId", BackOfficePeer::terminalId}, {"terminalBlocked", false}, {"version", "1.2.3.abc"}};
    QCOMPARE(peer.last("Authorize")["params"].toObject(), authorization);

    peer.received.clear();
    // This connector already has the id, so Authorize alone must do, with the same parameters as
    // after a registration.
    const auto next = connector(peer.url(), BackOfficePeer::terminalId);
    next->createConnection();
    QTRY_AUTHORIZED(next);
    QCOMPARE(peer.methods(), QStringList({"Authorize"}));
    QCOMPARE(peer.last("Authorize")["params"].toObject(), authorization);
}

void ConnectionTest::findsBackOfficeByItself()
{
    BackOfficePeer peer;
    QUdpSocket plugin;
    const ReservedUdpPort port;
    // No address is given, so the connection can only come from the announcement.
    const auto connector = ConnectionTest::connector({});
    QSignalSpy found(connector.get(), &IikoConnector::hostFound);

    connector->setAutoConnectionParams(port.number(), QStringLiteral("kiosk-2"), QStringLiteral("02:42:ac:11:00:03"));
    connector->createAutoConnection();
    plugin.writeDatagram(QStringLiteral(R"({"host": "ws://127.0.0.1", "port": %1})").arg(peer.url().port()).toUtf8(),
                         QHostAddress::LocalHost, port.number());
    QTRY_AUTHORIZED(connector);
    QCOMPARE(found.count(), 1);
    QCOMPARE(found.first().value(0).toUrl(), peer.url());
    QCOMPARE(peer.opening.rawHeader("Hostname"), QByteArray("kiosk-2"));

    // Later it knows the address.
    peer.dropLink();
    // The plugin announced itself once. A second Authorize without another datagram means that the
    // address was remembered.
    QTRY_COMPARE(peer.methods().count("Authorize"), 2);
}

void ConnectionTest::isBackAfterLoss_data()
{
    QTest::addColumn<QString>("method");

    QTest::newRow("before the code") << "GenerateTempCode";
    QTest::newRow("before the terminal id") << "Register";
    QTest::newRow("before the authorisation") << "Authorize";
    QTest::newRow("during a visit") << "SubmitBasket";
}

void ConnectionTest::isBackAfterLoss()
{
    QFETCH(QString, method);
    BackOfficePeer peer;
    // The peer drops the link when this method reaches it, so that step stays unanswered and has
    // to be done again.
    peer.dropAt = method;
    peer.answers["SubmitBasket"] = QJsonObject{{"orderInfo", QJsonObject()}, {"revision", "1"}};
    const auto connector = ConnectionTest::connector(peer.url());
    QSignalSpy priced(connector.get(), &IikoConnector::onRpcSubmitBasket);
    // The state is noted while the loss is being signalled, because by the end of the test the
    // link is authorized again.
    QList<ConnectionState::Type> statesAtLoss;
    connect(connector.get(), &IikoConnector::connectionLost, this,
            [&] { statesAtLoss.append(connector->connectionState()); });

    connector->createConnection();
    // Asked before there is a link: it has to wait for the authorization and, in the last row, to
    // survive the loss as well.
    connector->reqWrapper(RpcMethod::SubmitBasket, {{"revision", "1"}});

    QTRY_COMPARE(priced.count(), 1);
    QTRY_AUTHORIZED(connector);
    QCOMPARE(statesAtLoss.size(), 1);
    QVERIFY(statesAtLoss.first() != ConnectionState::Disconnected);
    // A kiosk that has its id keeps it.
    QCOMPARE(peer.methods().count("Register"), method == "Register" ? 2 : 1);
}

void ConnectionTest::repeatsUnansweredRequests()
{
    BackOfficePeer peer;
    const auto connector = ConnectionTest::connector(peer.url(), BackOfficePeer::terminalId);
    QTimer *resendTimer = timer(*connector, "resendTimer");
    int turnsLeft = 0;
    // Allows a given number of turns and then stops the timer. Below zero it never meets the
    // condition, so turns run freely until a number is set.
    connect(resendTimer, &QTimer::timeout, this, [&] {
        if (--turnsLeft == 0)
            resendTimer->stop();
    });
    connector->createConnection();
    QTRY_AUTHORIZED(connector);
    // With the timer stopped, the requests below are sent once, when they are made.
    resendTimer->stop();

    connector->reqWrapper(RpcMethod::Finalize, {{"userSession", "s1"}});
    connector->reqWrapper(RpcMethod::CancelPayment, {{"paymentSystemKey", "gift"}});
    connector->reqWrapper(RpcMethod::GetTheme);
    QTRY_COMPARE(peer.methods().count("GetTheme"), 1);
    // Without this answer the new link stays at Registered, where nothing may be repeated yet.
    peer.answers.remove("Authorize");
    peer.dropLink();
    QTRY_COMPARE(connector->connectionState(), ConnectionState::Registered);
    QTRY_VERIFY(peer.methods().count("Authorize") > 1);

    // Nothing is repeated before the back office accepts the kiosk, then one message at a time.
    QVERIFY(!resendTimer->isActive());
    // The id of the latest Authorize, so that the test can accept the kiosk when it likes. The
    // text of finalize is kept to compare it with its repetitions.
    const QJsonValue authorizeId = peer.last("Authorize")["id"];
    const QString finalize = peer.messages("finalize").value(0);
    peer.received.clear();
    // Set before the acceptance, which starts the timer again.
    turnsLeft = 4;
    peer.send(QJsonObject{{"jsonrpc", "2.0"}, {"id", authorizeId}, {"result", BackOfficePeer().answers["Authorize"]}});
    QTRY_COMPARE(peer.received.size(), 4);
    QCOMPARE(turnsLeft, 0);
    // Four turns send two unanswered requests twice, in the order in which they were made.
    QCOMPARE(peer.methods(), QStringList({"finalize", "cancelPayment", "finalize", "cancelPayment"}));
    // A repetition is the same text, id included, so the back office can recognise it.
    QCOMPARE(peer.messages("finalize"), QStringList({finalize, finalize}));

    QSignalSpy finalized(connector.get(), &IikoConnector::onRpcFinalize);
    peer.answers["finalize"] = QJsonObject{{"orderInfo", QJsonObject{{"number", "17"}}}};
    peer.answers["cancelPayment"] = "ok";
    // The first two turns bring finalize and cancelPayment, which are now answered. The other two
    // find nothing to send, so the record grows from 4 to 6.
    turnsLeft = 4;
    resendTimer->start();
    QTRY_COMPARE(turnsLeft, 0);
    QTRY_COMPARE(finalized.count(), 1);
    QCOMPARE(peer.received.size(), 6);
}

void ConnectionTest::keepsWhatIsAskedWithoutLink()
{
    BackOfficePeer peer;
    const auto connector = ConnectionTest::connector(peer.url(), BackOfficePeer::terminalId);
    QSignalSpy menuError(connector.get(), &IikoConnector::onRpcRequestMenuError);
    QSignalSpy finalizeError(connector.get(), &IikoConnector::onRpcFinalizeError);

    connector->reqWrapper(RpcMethod::Finalize, {{"userSession", "s1"}});
    for (int round = 0; round < 3; ++round) // of a maintenance that finds the same trouble each time
        connector->rpcSendMessage(QStringLiteral("Paper is out"), 2);
    connector->reqWrapper(RpcMethod::GetDirectory);
    // The menu request reports 402 at once because there is no link, yet it stays in the queue and
    // goes out later. For finalize no error may be reported, as it is merely postponed.
    QCOMPARE(menuError.value(0), QVariantList({402}));
    QCOMPARE(finalizeError.count(), 0);

    peer.answers["finalize"] = QJsonObject{{"orderInfo", QJsonObject{{"number", "17"}}}};
    peer.answers["GetDirectory"] = QJsonObject();
    // Three turns for five calls: the three equal messages about paper have become one.
    connectAndTakeTurns(*connector, peer, 3);
    QCOMPARE(peer.methods(), QStringList({"Authorize", "finalize", "AddMessage", "GetDirectory"}));
    // Without an id this is a JSON-RPC notification, to which no answer comes.
    QCOMPARE(peer.last("AddMessage"),
             QJsonObject({{"jsonrpc", "2.0"},
                          {"method", "AddMessage"},
                          {"params", QJsonObject{{"message", "Paper is out"}, {"level", 2}}}}));

    // Nobody answers a message, so it must not go out again.
    QSignalSpy turns(timer(*connector, "resendTimer"), &QTimer::timeout);
    QTRY_VERIFY(turns.count() >= 2);
    QCOMPARE(peer.received.size(), 4);
}

void ConnectionTest::repeatsMessageThatDyingLinkTook()
{
    BackOfficePeer peer;
    const auto connector = ConnectionTest::connector(peer.url(), BackOfficePeer::terminalId);
    // Keeps pings out of the way for an hour, so that the call below is what arrives from the peer
    // after the first message.
    timer(*connector, "pingTimer")->setInterval(3600000);
    connector->createConnection();
    QTRY_AUTHORIZED(connector);

    connector->rpcSendMessage(QStringLiteral("Heard"), 3);
    QTRY_COMPARE(peer.methods().count("AddMessage"), 1);
    // Traffic that comes back after "Heard" shows that the link still worked when it was sent.
    // "Lost" gets no such sign.
    const QSignalSpy arrived(connector.get(), &IikoConnector::onThemeChanged);
    peer.call("ThemeChanged");
    QTRY_COMPARE(arrived.count(), 1);
    connector->rpcSendMessage(QStringLiteral("Lost"), 3);
    // No event loop runs between this and the message before it, so the peer has not read "Lost"
    // and the connector does not yet know of the loss when it takes "Last".
    peer.dropLink();
    peer.received.clear();

    connector->rpcSendMessage(QStringLiteral("Last"), 3);
    QTRY_VERIFY(peer.messages("AddMessage").join(' ').contains("Last"));
    const QString repeated = peer.messages("AddMessage").join(' ');
    // A message written to a dying link has to go out again, but one already heard must not be
    // doubled.
    QVERIFY2(repeated.contains("Lost") && !repeated.contains("Heard"), qPrintable(repeated));
}

void ConnectionTest::dropsWhatIsOver()
{
    BackOfficePeer peer;
    const auto connector = ConnectionTest::connector(peer.url(), BackOfficePeer::terminalId);
    connector->reqWrapper(RpcMethod::SubmitBasket, {{"revision", "3"}});
    connector->rpcHoldPayment({{"userSession", "s1"}});
    connector->reqWrapper(RpcMethod::CancelPayment, {{"paymentSystemKey", "gift"}});
    connector->rpcLoyaltyLogout({{"userSession", "s1"}});
    connector->reqWrapper(RpcMethod::PaymentReturned, {{"refundStatus", true}});
    connector->reqWrapper(RpcMethod::ResendOrder, {{"order", "1"}});
    // The end of the session drops SubmitBasket and holdPayment, which mean nothing without the
    // guest. What undoes or completes earlier business stays: the cancellation, the log-out, the
    // report of a refund and the repeated order.
    connector->userSessionReset();

    peer.answers["cancelPayment"] = peer.answers["loyaltyLogout"] = peer.answers["resendOrder"] = "ok";
    // A null result is still an answer and ends the repetition.
    peer.answers["PaymentReturned"] = QJsonValue();
    connectAndTakeTurns(*connector, peer, 4);
    QCOMPARE(peer.methods(),
             QStringList({"Authorize", "cancelPayment", "loyaltyLogout", "PaymentReturned", "resendOrder"}));
}

void ConnectionTest::newRequestReplacesOld()
{
    BackOfficePeer peer;
    const auto connector = ConnectionTest::connector(peer.url(), BackOfficePeer::terminalId);
    // A new SubmitBasket replaces the waiting one and takes its place at the end, whereas each
    // cancelPayment concerns its own payment and stays. So basket 1, cancel 1, basket 2, cancel 2
    // becomes cancel 1, basket 2, cancel 2.
    for (const char *number : {"1", "2"}) {
        connector->reqWrapper(RpcMethod::SubmitBasket, {{"revision", number}});
        connector->reqWrapper(RpcMethod::CancelPayment, {{"paymentSystemKey", number}});
    }

    peer.answers["SubmitBasket"] = QJsonObject{{"orderInfo", QJsonObject()}, {"revision", "2"}};
    peer.answers["cancelPayment"] = "ok";
    connectAndTakeTurns(*connector, peer, 3);
    QCOMPARE(peer.methods(), QStringList({"Authorize", "cancelPayment", "SubmitBasket", "cancelPayment"}));
    QCOMPARE(peer.last("SubmitBasket")["params"].toObject()["revision"].toString(), QStringLiteral("2"));
}

void ConnectionTest::triesAgainWhenOpeningFails_data()
{
    QTest::addColumn<QByteArray>("answer");

    // The server accepts the connection and writes nothing, so only a time limit can end the
    // attempt.
    QTest::newRow("no answer") << QByteArray();
    QTest::newRow("no WebSocket") << QByteArray("HTTP/1.1 404 Not Found\r\n\r\n");
}

void ConnectionTest::triesAgainWhenOpeningFails()
{
    QFETCH(QByteArray, answer);
    QTcpServer server;
    QVERIFY(server.listen(QHostAddress::LocalHost));
    connect(&server, &QTcpServer::newConnection, this, [&] { server.nextPendingConnection()->write(answer); });
    const auto connector = ConnectionTest::connector(QUrl(QStringLiteral("ws://127.0.0.1:%1").arg(server.serverPort())),
                                                     BackOfficePeer::terminalId);
    QSignalSpy lost(connector.get(), &IikoConnector::connectionLost);
    int openingLimit = 100;
    // While the link is being opened, reconnectTimer limits the attempt. The limit is set anew at
    // each attempt from openingLimit, which is captured by reference so that the test can change
    // it.
    connect(connector.get(), &IikoConnector::connectionStateChanged, &server, [&](ConnectionState::Type state) {
        if (state == ConnectionState::Connecting)
            timer(*connector, "reconnectTimer")->setInterval(openingLimit);
    });
    connector->createConnection();
    // Two losses mean that a second attempt followed the first.
    QTRY_VERIFY(lost.count() >= 2);

    BackOfficePeer peer;
    // Ten minutes, so that the opening to the good peer is not cut short. The running attempts
    // pick up the new address without another createConnection().
    openingLimit = 600'000;
    connector->setConnectionParams(peer.url(), {}, {});
    QTRY_AUTHORIZED(connector);

    // Refused by the socket itself, which then reports no loss.
    connector->setConnectionParams(QUrl(QStringLiteral("http://127.0.0.1")), {}, {});
    openingLimit = 100;
    lost.clear();
    connector->createConnection();
    // Even without a loss reported by the socket the connector has to notice the failure and go on
    // trying.
    QTRY_VERIFY(lost.count() >= 3);
}

void ConnectionTest::leavesDeadPeer()
{
    // A plain TCP server that completes the WebSocket opening by hand and then reads nothing more,
    // like a peer that hangs while its connection stays open.
    QTcpServer server;
    QVERIFY(server.listen(QHostAddress::LocalHost));
    int openings = 0;
    connect(&server, &QTcpServer::newConnection, this, [&] {
        ++openings;
        QTcpSocket *socket = server.nextPendingConnection();
        connect(socket, &QTcpSocket::readyRead, this, [socket] {
            const QByteArray request = socket->readAll();
            socket->setReadBufferSize(1); // it never reads again
            // 19 is the length of the header name with colon and space. The key behind it has 24
            // characters, and the accept value is made from it as the WebSocket standard demands;
            // otherwise the client would refuse the opening.
            const int key = request.indexOf("Sec-WebSocket-Key: ") + 19;
            const QByteArray accept = QCryptographicHash::hash(
                request.mid(key, 24) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11", QCryptographicHash::Sha1);
            // Drops this handler, so that later data is not taken for another opening request.
            socket->disconnect();
            socket->write("HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                          "Sec-WebSocket-Accept: "
                          + accept.toBase64() + "\r\n\r\n");
        });
    });
    const auto connector = ConnectionTest::connector(QUrl(QStringLiteral("ws://127.0.0.1:%1").arg(server.serverPort())),
                                                     BackOfficePeer::terminalId);
    // Pings are put off until the large message is on its way, and an unanswered one is given half
    // a second.
    timer(*connector, "pingTimer")->setInterval(3600000);
    timer(*connector, "pongTimer")->setInterval(500);
    QSignalSpy lost(connector.get(), &IikoConnector::connectionLost);

    connector->createConnection();
    // Authorize is never answered, so the link stays at Registered. Pings must already run in this
    // state, or a peer that dies during the handshake would not be noticed.
    QTRY_COMPARE(connector->connectionState(), ConnectionState::Registered);
    // More than the system takes over, so that the socket cannot close by itself.
    connector->rpcSendMessage(QString(12 << 20, QLatin1Char('x')), 1);
    QTimer *const ping = timer(*connector, "pingTimer");
    QVERIFY(ping->isActive());
    ping->setInterval(20); // further pings give the peer no more time
    // Back to an hour after the first loss, so that the next link, to the same silent server, is
    // not given up as well and the count stays at one.
    connect(connector.get(), &IikoConnector::connectionLost, ping, [ping] { ping->setInterval(3600000); });
    QTRY_VERIFY(openings >= 2);
    QCOMPARE(lost.count(), 1);
}

void ConnectionTest::waitsForMenuOnSlowLine()
{
    BackOfficePeer peer;
    peer.answers["GetDirectory"] = QJsonObject();
    Line line(peer.url());
    const auto connector = ConnectionTest::connector(line.url(), BackOfficePeer::terminalId);
    QTimer *const pong = timer(*connector, "pongTimer");
    // The normal limit is kept, as the test shortens it for a while and needs it again before the
    // line is freed.
    const int patience = pong->interval();
    QSignalSpy unanswered(pong, &QTimer::timeout);
    QSignalSpy turns(timer(*connector, "resendTimer"), &QTimer::timeout);
    QSignalSpy arrived(connector.get(), &IikoConnector::onRpcRequestMenu);
    QSignalSpy lost(connector.get(), &IikoConnector::connectionLost);
    connector->createConnection();
    QTRY_AUTHORIZED(connector);

    line.setBusy(true);
    connector->reqWrapper(RpcMethod::GetDirectory);
    // Three turns pass without an answer, and still the menu is asked for only once, as the count
    // below shows.
    QTRY_VERIFY(turns.count() >= 3);
    // Pings now go unanswered every few milliseconds. With a menu on its way that must not count
    // as a dead link; the second condition ends the wait early if it does.
    timer(*connector, "pingTimer")->setInterval(10);
    pong->setInterval(10);
    QTRY_VERIFY(unanswered.count() >= 3 || !lost.isEmpty());
    pong->setInterval(patience);
    line.setBusy(false);
    QTRY_COMPARE(arrived.count(), 1);
    QCOMPARE(lost.count(), 0);
    QCOMPARE(peer.messages("GetDirectory").size(), 1);

    // The next one never comes, and to ask for it again would only prolong the wait.
    const auto restore = qScopeGuard([time = IikoConnector::bulkPatience] { IikoConnector::bulkPatience = time; });
    IikoConnector::bulkPatience = std::chrono::milliseconds(200);
    line.setBusy(true);
    // Waits until a ping is outstanding, so that the request is made on a line that is already
    // silent.
    QTRY_VERIFY(pong->isActive());
    connector->reqWrapper(RpcMethod::GetDirectory);
    pong->setInterval(150);
    // Patience has an end: once the 200 milliseconds are over, an unanswered ping costs the link
    // again. The total of two requests shows that this menu was not asked for twice either.
    QTRY_COMPARE(lost.count(), 1);
    QCOMPARE(peer.messages("GetDirectory").size(), 2);
}

void ConnectionTest::leavesPeerThatDoesNotAuthorize()
{
    BackOfficePeer peer;
    peer.answers.remove("Authorize");
    const auto connector = ConnectionTest::connector(peer.url(), BackOfficePeer::terminalId);
    QSignalSpy lost(connector.get(), &IikoConnector::connectionLost);

    connector->createConnection();
    QTRY_COMPARE(peer.methods(), QStringList{"Authorize"});
    // Restored before the step is given up, so that the next attempt succeeds. The request already
    // received stays unanswered.
    peer.answers = BackOfficePeer().answers;
    QVERIFY(timer(*connector, "stepTimer")->isActive());
    // Fires the limit of the handshake step by hand instead of waiting for it.
    QMetaObject::invokeMethod(timer(*connector, "stepTimer"), "timeout");
    QTRY_AUTHORIZED(connector);
    QCOMPARE(lost.count(), 1);
}

// A driver holds the event loop just when a request of the handshake, or a ping, is on its way.
void ConnectionTest::blamesNoPeerForItsOwnPause()
{
    BackOfficePeer peer;
    const auto connector = ConnectionTest::connector(peer.url(), BackOfficePeer::terminalId);
    QSignalSpy lost(connector.get(), &IikoConnector::connectionLost);
    // A little longer than the limits of 2000 milliseconds below, so when the loop goes on the
    // limit has passed while the answer may already lie unread in the socket.
    const auto pause = [] { QThread::msleep(2100); };
    timer(*connector, "stepTimer")->setInterval(2000);
    timer(*connector, "pongTimer")->setInterval(2000);

    // Peer and connector share this thread, so a pause in the peer's handler holds up both, at
    // every message of the handshake.
    const auto handshake = connect(&peer, &BackOfficePeer::messageReceived, this, pause);
    connector->createConnection();
    QTRY_VERIFY(connector->connectionState() == ConnectionState::Authorized || !lost.isEmpty());
    QCOMPARE(lost.count(), 0);
    disconnect(handshake);

    QTimer *const ping = timer(*connector, "pingTimer");
    QSignalSpy pinged(ping, &QTimer::timeout);
    // The connector's own handler was connected earlier and runs first, so the ping has been sent
    // when the pause begins. Stopping the timer limits this to a single ping.
    connect(ping, &QTimer::timeout, this, [&] {
        ping->stop();
        pause();
    });
    ping->start(0);
    // The ping has gone out and is no longer being waited for: either its answer was read or the
    // link was given up, which the message below tells apart.
    QTRY_VERIFY(!pinged.isEmpty() && !timer(*connector, "pongTimer")->isActive());
    connector->rpcSendMessage(QStringLiteral("Still here"), 1);
    QTRY_VERIFY(peer.methods().contains("AddMessage") || !lost.isEmpty());
    QCOMPARE(lost.count(), 0);
}

// Each row spoils one answer of the handshake and names the state in which the kiosk must stop,
// together with the message it must send to the back office, if there is one.
void ConnectionTest::refusalBlocksUntilAuthorized_data()
{
    QTest::addColumn<QString>("method");
    QTest::addColumn<QJsonValue>("answer");
    QTest::addColumn<ConnectionState::Type>("state");
    QTest::addColumn<QString>("report");

    const QString report = QStringLiteral("Ошибка регистрации терминала: неверный формат ID");
    // The temporary code is a string but no UUID. An empty UUID in the next row is no better, and
    // both are reported.
    QTest::newRow("no id") << "Register" << QJsonValue("4711") << ConnectionState::Connected << report;
    QTest::newRow("empty id") << "Register" << QJsonValue(QUuid().toString()) << ConnectionState::Connected << report;
    // A number instead of a string is refused as well, but without a report.
    QTest::newRow("id of wrong kind") << "Register" << QJsonValue(4711) << ConnectionState::Connected << QString();
    QJsonObject authorization = BackOfficePeer().answers["Authorize"].toObject();
    // Mode 1 is refused although the rest of the answer is in order; the second half of the test
    // shows that mode 2 is accepted.
    authorization["WorkingMode"] = 1;
    QTest::newRow("working mode") << "Authorize" << QJsonValue(authorization) << ConnectionState::Registered
                                  << QString();
}

void ConnectionTest::refusalBlocksUntilAuthorized()
{
    QFETCH(QString, method);
    QFETCH(QJsonValue, answer);
    QFETCH(ConnectionState::Type, state);
    QFETCH(QString, report);
    BackOfficePeer peer;
    peer.answers[method] = answer;
    const auto connector = ConnectionTest::connector(peer.url());
    QSignalSpy blocked(connector.get(), &IikoConnector::onBlockTerminal);
    QSignalSpy unblocked(connector.get(), &IikoConnector::onUnblockTerminal);
    QSignalSpy lost(connector.get(), &IikoConnector::connectionLost);

    connector->createConnection();
    QTRY_COMPARE(blocked.count(), 1);
    QCOMPARE(blocked.first().value(0).value<DisabledReason>(), AuthorizeError);
    // The peer did answer, so no limit may run on and the link must stay open. The kiosk is
    // blocked, not disconnected.
    QVERIFY(!timer(*connector, "stepTimer")->isActive());
    QCOMPARE(connector->connectionState(), state);
    QCOMPARE(lost.count(), 0);
    QTRY_COMPARE(peer.last("AddMessage")["params"].toObject()["message"].toString(), report);

    QJsonObject authorization = BackOfficePeer().answers["Authorize"].toObject();
    authorization["WorkingMode"] = 2;
    // Replaces all answers by good ones. The loss of the link then makes the connector start over,
    // which is what lifts the block.
    peer.answers
        = {{"GenerateTempCode", "4711"}, {"Register", BackOfficePeer::terminalId}, {"Authorize", authorization}};
    peer.dropLink();
    QTRY_AUTHORIZED(connector);
    QCOMPARE(unblocked.count(), 1);
    // The block is lifted for the same reason for which it was set, so that blocks with other
    // reasons stay untouched.
    QCOMPARE(unblocked.first().value(0).value<DisabledReason>(), AuthorizeError);
}

void ConnectionTest::keepsPaymentStepsInOrder()
{
    BackOfficePeer peer;
    const auto connector = ConnectionTest::connector(peer.url(), BackOfficePeer::terminalId);
    QTimer *resendTimer = timer(*connector, "resendTimer");
    resendTimer->setInterval(3600000); // the test takes its turns
    const auto turn = [&] { QMetaObject::invokeMethod(resendTimer, "timeout"); };
    // Asked before there is a link. It still has to go out ahead of the payment steps that are
    // asked for later.
    connector->reqWrapper(RpcMethod::CancelPayment, {{"userSession", "s1"}});
    connector->createConnection();
    QTRY_AUTHORIZED(connector);
    connector->rpcHoldPayment({{"userSession", "s1"}});
    connector->reqWrapper(RpcMethod::AddPayment, {{"userSession", "s1"}});
    connector->reqWrapper(RpcMethod::Finalize, {{"userSession", "s1"}});
    const QStringList steps{"Authorize", "cancelPayment", "holdPayment", "addPayment", "finalize"};
    QTRY_COMPARE(peer.methods(), steps);

    // The peer may have read nothing before, and reads on at any turn. The link dies when it is that of the last step.
    for (int i = 0; i < 3; ++i)
        turn();
    QTRY_COMPARE(peer.received.size(), 11);
    QCOMPARE(peer.methods().mid(5), steps.mid(1, 1) + steps.mid(1, 2) + steps.mid(1, 3));
    // The first addPayment as it was sent, to show below that its repetition is the same text.
    const QStringList payment = peer.messages("addPayment").mid(0, 1);
    peer.received.clear();
    peer.dropLink();
    QTRY_COMPARE(peer.methods(), QStringList{"Authorize"});
    QTRY_AUTHORIZED(connector);
    // On the new link the two turns bring all four steps once, in their order, and then begin
    // again with cancelPayment.
    turn();
    turn();
    QTRY_COMPARE(peer.methods(), steps + QStringList{"cancelPayment"});
    QCOMPARE(peer.messages("addPayment"), payment);

    // Nor is the guest's next payment read before the cancelling of the last.
    peer.received.clear();
    // The new payment replaces the old holdPayment. The other unanswered steps are repeated ahead
    // of it, so the cancellation cannot reach the back office after the payment that follows it.
    connector->rpcHoldPayment({{"userSession", "s1"}, {"paymentSystemKey", "SBP"}});
    QTRY_COMPARE(peer.methods(), QStringList({"cancelPayment", "addPayment", "finalize", "holdPayment"}));
}

void ConnectionTest::takesNoVerdictOnAnotherCode()
{
    BackOfficePeer peer;
    const auto connector = ConnectionTest::connector(peer.url(), BackOfficePeer::terminalId);
    QSignalSpy right(connector.get(), &IikoConnector::onRpcLoyaltyVerifyCode);
    QSignalSpy wrong(connector.get(), &IikoConnector::onRpcLoyaltyVerifyCodeError);
    connector->createConnection();
    QTRY_AUTHORIZED(connector);
    // Without turns each code is sent exactly once, so the two ids can be told apart.
    timer(*connector, "resendTimer")->stop();

    QJsonArray ids;
    for (const char *phone : {"A", "B"}) {
        connector->rpcLoyaltyVerifyCode({{"identifier", phone}});
        // Waits for this request before the next is made: one message for phone A, two for phone
        // B. Then the last one recorded is the right one.
        QTRY_COMPARE(peer.messages("loyaltyVerifyCode").size(), ids.size() + 1);
        ids.append(peer.last("loyaltyVerifyCode")["id"]);
    }
    // The verdict on A comes after B has replaced it, so this "ok" must not pass for B.
    peer.send(QJsonObject{{"jsonrpc", "2.0"}, {"id", ids[0]}, {"result", "ok"}});
    peer.send(QJsonObject{{"jsonrpc", "2.0"}, {"id", ids[1]}, {"error", QJsonObject{{"code", 2302}}}});
    // The refusal was sent after the "ok" on the same link. Once it has arrived, the other has
    // been handled as well, and a count of zero is final.
    QTRY_COMPARE(wrong.count(), 1);
    QCOMPARE(right.count(), 0);
}

QTEST_GUILESS_MAIN(ConnectionTest)
#include "connectiontest.moc"
