/*
 * Puts an HTTP status server in front of a Kiosk, steers the kiosk from maintenance through idle
 * to disabled, and asks the server on the way. The kiosk's condition decides the HTTP status,
 * while the JSON body tells the details: ask() returns the former and leaves the latter in
 * m_document for the checks that follow.
 */
#include "httpserver.h"
#include "kiosk.h"

#include <QJsonDocument>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTest>

class HttpServerTest : public QObject
{
    Q_OBJECT

private slots:
    void tellsHowTheKioskIs();
    void tellsWhenPortIsTaken();

private:
    int ask(const HttpServer &server);

    QJsonObject m_document;
};

/// The status of the answer, whose document is kept.
int HttpServerTest::ask(const HttpServer &server)
{
    // The manager owns the reply, so both go when this function ends. A result of 0, which is no
    // HTTP status, means that no answer came within 30 seconds.
    QNetworkAccessManager network;
    QNetworkReply *reply = network.get(QNetworkRequest(QUrl(QString("http://127.0.0.1:%1/").arg(server.port()))));
    if (!QTest::qWaitFor([&] { return reply->isFinished(); }, 30000))
        return 0;
    m_document = QJsonDocument::fromJson(reply->readAll()).object();
    return reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
}

void HttpServerTest::tellsHowTheKioskIs()
{
    Kiosk kiosk;
    kiosk.silent = {"terminalCheckProcessing"};
    HttpServer server;
    // Port 0 lets the system pick a free port, which server.port() tells afterwards.
    server.httpServerInit(&kiosk, 0, {}, {{"Version", "1.2.3.4"}, {"Theme", "basic"}});
    QVERIFY(server.isStarted());
    server.addPayload("Theme", "lumet");

    kiosk.start();
    QTRY_COMPARE(kiosk.state(), "MAINTENANCE");
    QCOMPARE(ask(server), 501);
    QCOMPARE(m_document.value("Version").toString(), "1.2.3.4");
    QCOMPARE(m_document.value("Theme").toString(), "lumet");
    QVERIFY(m_document.value("Maintenance").toObject().value("terminalCheckProcessing:").toBool());

    kiosk.setTerminalCheckSuccess();
    QTRY_COMPARE(kiosk.state(), "IDLE");
    QCOMPARE(ask(server), 200);
    // Sorted before the comparison, so the order of the states in the answer doesn't matter.
    QStringList states = m_document.value("Current state").toString().split(", ");
    states.sort();
    QCOMPARE(states, QStringList({"EXTERNAL_IDLE", "IDLE"}));
    QVERIFY(m_document.value("Hardware Status").toObject().value("Network").toBool());

    kiosk.silent.clear();
    kiosk.setConnected(false);
    QTRY_COMPARE(kiosk.state(), "CHECKS_DELAY");
    QCOMPARE(ask(server), 501);
    kiosk.setConnected(true);
    kiosk.perform("NEXT");
    QTRY_COMPARE(kiosk.state(), "IDLE");

    kiosk.setDisabled(BlockedFromPos, "by the manager");
    QTRY_COMPARE(kiosk.state(), "DISABLED");
    QCOMPARE(ask(server), 423);
    // The kiosk is disabled already, yet the new reason has to turn 423 into 503.
    kiosk.setDisabled(FiscalPrinterError, "broken");
    QCOMPARE(ask(server), 503);
}

void HttpServerTest::tellsWhenPortIsTaken()
{
    Kiosk kiosk;
    HttpServer first;
    first.httpServerInit(&kiosk, 0, {}, {});
    HttpServer second;
    QTest::ignoreMessage(QtCriticalMsg, "Server failed to listen on a port.");
    second.httpServerInit(&kiosk, first.port(), {}, {});
    QVERIFY(!second.isStarted());
}

QTEST_GUILESS_MAIN(HttpServerTest)
#include "httpservertest.moc"
