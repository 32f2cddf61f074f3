/*
 * Checks whether an incident is raised when a payment's hold and its cancelling are answered in
 * one order or the other. A real IikoConnector sends both requests to a BackOfficePeer, and the
 * test writes the answers by hand so that it controls their order.
 */
#include "cancellings.h"
#include "backofficepeer.h"
#include "iikoconnector.h"
#include "qsqlite.h"

#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>

class CancellingsTest : public QObject
{
    Q_OBJECT

private slots:
    void tellsOfPaymentThatIsHeldAfterAll_data();
    void tellsOfPaymentThatIsHeldAfterAll();
};

void CancellingsTest::tellsOfPaymentThatIsHeldAfterAll_data()
{
    QTest::addColumn<bool>("isCancelledBefore");
    QTest::newRow("behind its cancelling") << true;
    QTest::newRow("before it, as usual") << false;
}

void CancellingsTest::tellsOfPaymentThatIsHeldAfterAll()
{
    QFETCH(bool, isCancelledBefore);
    const QTemporaryDir folder;
    // Set before Cancellings is constructed, so that it works in the temporary folder.
    QSQLite::databasePath = folder.filePath("orders.sqlite");
    BackOfficePeer peer;
    IikoConnector link;
    link.setConnectionParams(peer.url(), {}, {});
    link.addAuthParam("zetId", QUuid(BackOfficePeer::terminalId));
    link.createConnection();
    QTRY_COMPARE(link.connectionState(), ConnectionState::Authorized);

    Cancellings cancellings(&link, nullptr);
    QSignalSpy incidents(&cancellings, &Cancellings::incident);
    QSignalSpy cancelled(&link, &IikoConnector::onRpcCancelPayment);
    // The request's id is needed twice: it ties the cancelling to this hold, and the late answer
    // must carry it.
    const QString hold = link.rpcHoldPayment({{"userSession", "s1"}, {"paymentSystemKey", "SBP"}});
    link.dropHold();
    cancellings.request({"s1", "SBP", "7"}, hold);
    QTRY_VERIFY(peer.methods().contains("cancelPayment"));

    QList<QJsonObject> answers{{{"id", peer.last("cancelPayment")["id"]}, {"result", "ok"}},
                               {{"id", hold}, {"result", QJsonObject()}}};
    if (!isCancelledBefore)
        answers.swapItemsAt(0, 1);
    for (QJsonObject &answer : answers) {
        answer["jsonrpc"] = "2.0";
        peer.send(answer);
    }
    // Sent behind both answers on the same connection. Once it is read they have been read too, so
    // a count of 0 incidents means none and not merely none yet.
    peer.call("UnblockTerminal");
    QSignalSpy allRead(&link, &IikoConnector::onUnblockTerminal);
    QVERIFY(allRead.wait(30000));
    QCOMPARE(cancelled.size(), 1);
    QCOMPARE(incidents.size(), isCancelledBefore ? 1 : 0);
}

QTEST_GUILESS_MAIN(CancellingsTest)
#include "cancellingstest.moc"
