#include "restaurant.h"

#include <QTest>

#include <csignal>

/// The power comes back, and the kiosk is up before the rest of the restaurant. Nobody is there to restart it.
class LatecomersTest : public QObject
{
    Q_OBJECT

private slots:
    void sellsOnceEverythingIsThere();
};

static const int patience = 150000;

void LatecomersTest::sellsOnceEverythingIsThere()
{
    Restaurant r("Dummy", "Pirit", "[PostMenu]\npaymentSelectForOneType=false\nreceiptShowMinimumTimeout=10m\n");
    const QString settings = "/etc/zet-iiko/settings.ini";
    const QString registrar = r.fiscal.settings()["port"].toString();
    const QString socket = r.kiosk.pathOf("/registrar"); // into which it is still to be plugged
    r.kiosk.write(settings, r.kiosk.read(settings).replace(registrar.toUtf8(), socket.toUtf8()));
    const quint16 port = quint16(r.backOffice.url().port());
    r.backOffice.close();
    QTcpSocket reservation;
    QVERIFY(reservation.bind(QHostAddress::LocalHost, port, QAbstractSocket::ShareAddress));

    r.kiosk.setEnvironment("INVOCATION_ID", "as systemd gives to a service");
    r.kiosk.start();
    QTRY_COMPARE_WITH_TIMEOUT(r.kiosk.status().code, 503, patience);
    QVERIFY(QFile::link(registrar, socket));
    QTRY_COMPARE_WITH_TIMEOUT(r.kiosk.processId(), 0, patience);

    r.kiosk.start(); // by the service
    QTRY_COMPARE_WITH_TIMEOUT(r.kiosk.status().code, 501, patience);
    QVERIFY(r.backOffice.listen(QHostAddress::LocalHost, port));
    QVERIFY2(r.sellsDoughnut(), qUtf8Printable(r.guest.failure()));
    QCOMPARE(r.fiscal.receipts(), QStringList{"sale 89.00"});
    QCOMPARE(r.incidents(), QStringList{"Kiosk was disabled. Reason: Fiscal printer connection error. "});
    QCOMPARE(r.kiosk.stop(SIGTERM), 0);
}

QTEST_MAIN(LatecomersTest)
#include "latecomerstest.moc"
