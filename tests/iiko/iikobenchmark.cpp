// Round trips per second through the connector beside those of a bare socket and an echo, so that the ratio says what
// the connector costs on any machine.

#include "iikoconnector.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QWebSocketServer>

#include <cstdio>

// Bare socket and connector are timed in turn, pass by pass, so a slow phase of the machine tends
// to fall on both. Each side makes 10 * 2000 = 20000 trips in all.
constexpr int passes = 10;
constexpr int tripsPerPass = 2000;

/// Runs the event loop until `trip`, which starts the next round trip, has been called often enough.
template <typename Object, typename Signal, typename Trip>
static double secondsFor(Object &object, Signal answered, Trip trip)
{
    // Counts the answers still due. The trip started before the loop is the first; answers 1 to
    // 1999 each start another and answer 2000 quits, so exactly 2000 trips run, one at a time.
    int left = tripsPerPass;
    QEventLoop loop;
    const auto connection = QObject::connect(&object, answered, &loop, [&] {
        if (--left > 0)
            trip();
        else
            loop.quit();
    });
    QElapsedTimer timer;
    timer.start();
    trip();
    loop.exec();
    // The lambda refers to locals of this call, and the same object is timed again in the next
    // pass, so the connection must not outlive the call.
    QObject::disconnect(connection);
    return timer.nsecsElapsed() / 1e9;
}

/// Answers every message of its clients.
template <typename Answer> static void serve(QWebSocketServer &server, Answer answer)
{
    // No port is given, so the system picks a free one; clients learn it from serverUrl().
    server.listen(QHostAddress::LocalHost);
    // The answer function is copied into both lambdas, since serve() has returned long before a
    // client connects.
    QObject::connect(&server, &QWebSocketServer::newConnection, &server, [&server, answer] {
        QWebSocket *socket = server.nextPendingConnection();
        QObject::connect(socket, &QWebSocket::textMessageReceived, socket,
                         [socket, answer](const QString &text) { socket->sendTextMessage(answer(text)); });
    });
}

int main(int argc, char *argv[])
{
    QCoreApplication application(argc, argv);
    // The lines are made as always, only nobody waits for the terminal that shows them.
    qInstallMessageHandler([](QtMsgType, const QMessageLogContext &, const QString &) {});

    QWebSocketServer echo(QString(), QWebSocketServer::NonSecureMode);
    serve(echo, [](const QString &text) { return text; });
    QWebSocketServer backOffice(QString(), QWebSocketServer::NonSecureMode);
    serve(backOffice, [](const QString &text) {
        const QString authorized = QStringLiteral(R"({"LoyaltyProvider": null, "Major": 1, "Minor": 0, "Patch": 0,
            "Revision": 0, "SessionState": true, "WorkingMode": 0})");
        const QString priced = QStringLiteral(R"({"orderInfo": {"number": "17"}, "revision": "1"})");
        // The id starts 6 characters after the start of "id":" and is a UUID of 36 characters
        // without braces. This relies on compact JSON with no space after the colon.
        return QStringLiteral(R"({"jsonrpc": "2.0", "id": "%1", "result": %2})")
            .arg(text.mid(text.indexOf(QLatin1String(R"("id":")")) + 6, 36),
                 text.contains(QLatin1String("Authorize")) ? authorized : priced);
    });

    QEventLoop opening;
    QWebSocket socket;
    QObject::connect(&socket, &QWebSocket::connected, &opening, &QEventLoop::quit);
    socket.open(echo.serverUrl());
    opening.exec();

    IikoConnector connector;
    connector.setConnectionParams(backOffice.serverUrl(), {}, {});
    connector.addAuthParam(QStringLiteral("zetId"), QUuid::createUuid());
    QObject::connect(&connector, &IikoConnector::onAuthorized, &opening, &QEventLoop::quit);
    connector.createConnection();
    opening.exec();

    const QVariantMap basket{{"revision", "1"}, {"userSession", "8c1a52c8-6f0b-4b53-9d0e-2f1f4c1e7a11"}};
    // A ready text with the method and params of the basket, so the bare socket spends no time on
    // building or reading JSON.
    const QString request
        = QStringLiteral(R"({"id":"8c1a52c8-6f0b-4b53-9d0e-2f1f4c1e7a11","jsonrpc":"2.0","method":"SubmitBasket",)"
                         R"("params":{"revision":"1","userSession":"8c1a52c8-6f0b-4b53-9d0e-2f1f4c1e7a11"}})");
    double bare = 0;
    double full = 0;
    for (int pass = 0; pass < passes; ++pass) {
        bare += secondsFor(socket, &QWebSocket::textMessageReceived, [&] { socket.sendTextMessage(request); });
        full += secondsFor(connector, &IikoConnector::onRpcSubmitBasket,
                           [&] { connector.reqWrapper(RpcMethod::SubmitBasket, basket); });
    }
    // Both totals are seconds for the same number of trips: 1 s bare and 2 s full print 20000,
    // 10000 and a ratio of 2.00.
    std::printf("bare socket: %.0f round trips/s\nconnector:   %.0f round trips/s\nratio:       %.2f\n",
                passes * tripsPerPass / bare, passes * tripsPerPass / full, full / bare);
}
