/*
 * Talks to the server over plain TCP sockets and compares the raw bytes that come back, so status
 * line, order of headers and closing of the connection are all pinned. talk() plays a client from
 * connecting to the end of the connection and waits in the event loop, which keeps the sockets of
 * this thread going. The other tests hold connections open, send very much or occupy ports to see
 * where the server draws its limits.
 */
#include "tolmhttpserver.h"

#include <QDir>
#include <QTest>

#include <array>

class TolmHttpServerTest : public QObject
{
    Q_OBJECT

private slots:
    void answers_data();
    void answers();
    void waitsForWholeRequest();
    void cutsOffBadClients();
    void sendsLargeAnswerWhole();
    void keepsPortWhileListening();
    void limitsConnections();
};

// Puts the path into a header and the body into the text, so the answer shows how the server read
// the request.
static void greet(TolmHttpReply &&reply)
{
    reply.addHeader("X-Path", reply.request().path());
    reply.reply("Hi " + reply.request().body().toUtf8(), "text/plain", 200);
}

/// What the client gets until the server closes the connection.
static QByteArray talk(TolmHttpServer &server, const QByteArrayList &pieces)
{
    QTcpSocket client;
    client.connectToHost(QHostAddress::LocalHost, server.port());
    for (const QByteArray &piece : pieces) {
        client.write(piece);
        QTest::qWait(1); // so that each piece travels alone
    }
    const bool closed = QTest::qWaitFor([&] { return client.state() == QAbstractSocket::UnconnectedState; }, 10000);
    // The substitute text matches no expected answer, so a connection left open fails the calling
    // test.
    return closed ? client.readAll() : "still open";
}

void TolmHttpServerTest::answers_data()
{
    QTest::addColumn<QByteArray>("request");
    QTest::addColumn<QByteArray>("answer");

    const QByteArray hi = "HTTP/1.1 200 \r\nX-Path: /\r\nConnection: Close\r\nContent-Type: text/plain\r\n";
    const QByteArray unknown = "HTTP/1.1 404 \r\nConnection: Close\r\nContent-Type: text/plain\r\n"
                               "Content-Length: 17\r\n\r\nUnhandled method\n";
    QTest::newRow("GET") << QByteArray("GET / HTTP/1.1\r\nHost: kiosk\r\n\r\n") << hi + "Content-Length: 3\r\n\r\nHi ";
    // The greeting is expected here too, though answers() registers it with GET. The body comes
    // without a Content-Length header, and "Hi you" makes 6 bytes.
    QTest::newRow("POST") << QByteArray("POST / HTTP/1.1\r\n\r\nyou") << hi + "Content-Length: 6\r\n\r\nHi you";
    QTest::newRow("unknown path") << QByteArray("GET /status HTTP/1.1\r\n\r\n") << unknown;
    // The query counts when the path is looked up: "/?a=1" doesn't find the handler of "/".
    QTest::newRow("query") << QByteArray("GET /?a=1 HTTP/1.1\r\n\r\n") << unknown;
    QTest::newRow("lower case") << QByteArray("get / HTTP/1.1\r\n\r\n") << QByteArray();
}

void TolmHttpServerTest::answers()
{
    QFETCH(QByteArray, request);

    TolmHttpServer server;
    // Registering the same path and method again replaces the handler, so this one must not run.
    server.addHandler("/", TolmHttpRequest::HttpMethods::GET, [](TolmHttpReply &&) { QFAIL("replaced"); });
    server.addHandler("/", TolmHttpRequest::HttpMethods::GET, greet);
    QVERIFY(server.startServer());
    QTEST(talk(server, {request}), "answer");
}

void TolmHttpServerTest::waitsForWholeRequest()
{
    TolmHttpServer server;
    server.addHandler("/", TolmHttpRequest::HttpMethods::GET, greet);
    QVERIFY(server.startServer());
    // The cuts fall inside the method, the version and the closing blank line. Only the last "\n"
    // completes the request.
    QVERIFY(talk(server, {"G", "ET / HT", "TP/1.1\r\n\r", "\n"}).endsWith("\r\n\r\nHi "));
}

void TolmHttpServerTest::cutsOffBadClients()
{
    TolmHttpServer server;
    server.addHandler("/", TolmHttpRequest::HttpMethods::GET, greet);
    QVERIFY(server.startServer());
    QTcpSocket silent;
    QTcpSocket unfinished;
    QTcpSocket endless;
    for (QTcpSocket *client : {&silent, &unfinished, &endless})
        client->connectToHost(QHostAddress::LocalHost, server.port());
    unfinished.write("GET");
    // Five million bytes without a line end never make up a request, so the server has to give up
    // on its own.
    endless.write(QByteArray(5000000, 'x'));

    // Meanwhile others are served.
    QVERIFY(talk(server, {"GET / HTTP/1.1\r\n\r\n"}).endsWith("Hi "));
    QCOMPARE(silent.state(), QAbstractSocket::ConnectedState);
    for (QTcpSocket *client : {&silent, &unfinished, &endless}) {
        QTRY_COMPARE(client->state(), QAbstractSocket::UnconnectedState);
        QCOMPARE(client->readAll(), QByteArray());
    }
}

void TolmHttpServerTest::sendsLargeAnswerWhole()
{
    // Far more than a socket buffer usually takes at once, so the server may close only after the
    // rest has gone out. The handler refers to this array, which therefore is declared before the
    // server.
    const QByteArray body(30000000, 'b');
    TolmHttpServer server;
    server.addHandler("/", TolmHttpRequest::HttpMethods::GET,
                      [&](TolmHttpReply &&reply) { reply.reply(body, "text/plain", 200); });
    QVERIFY(server.startServer());
    QVERIFY(talk(server, {"GET / HTTP/1.1\r\n\r\n"}).endsWith("\r\n\r\n" + body));
}

void TolmHttpServerTest::keepsPortWhileListening()
{
    TolmHttpServer server;
    QVERIFY(server.startServer());
    QVERIFY(!server.startServer());
    QVERIFY(!server.setPort(1));
    TolmHttpServer second(server.port(), nullptr);
    QVERIFY(!second.startServer());
    // False goes with success here: the second server gets the port right afterwards.
    QVERIFY(!server.stopServer());
    QVERIFY(second.startServer());
}

void TolmHttpServerTest::limitsConnections()
{
    TolmHttpServer server;
    server.addHandler("/", TolmHttpRequest::HttpMethods::GET, greet);
    QVERIFY(server.startServer());
    // Sockets appear in this folder as links without a target, which QDir lists only with the
    // System flag. Whatever the listing itself adds is in both counts and cancels out.
    const auto descriptors = [] { return QDir("/proc/self/fd").entryList(QDir::AllEntries | QDir::System).size(); };
    const int before = descriptors();

    std::array<QTcpSocket, 150> silent;
    for (QTcpSocket &client : silent) {
        client.connectToHost(QHostAddress::LocalHost, server.port());
        QVERIFY(client.waitForConnected());
        QCoreApplication::processEvents();
    }
    const auto clients
        = std::count_if(silent.begin(), silent.end(), [](const auto &client) { return client.isValid(); });
    // Both ends of a connection live in this process. Without the clients' own descriptors the
    // server's remain: 150 if it kept all connections, but fewer than 100 are allowed.
    QVERIFY(descriptors() - before - clients < 100);
    QVERIFY(talk(server, {"GET / HTTP/1.1\r\n\r\n"}).endsWith("Hi "));
}

QTEST_GUILESS_MAIN(TolmHttpServerTest)
#include "tolmhttpservertest.moc"
