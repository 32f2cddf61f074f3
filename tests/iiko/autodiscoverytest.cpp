/*
 * Tests how AutoDiscovery learns the address of the back office from UDP datagrams on the local
 * host. It must pass over unusable announcements, report the first usable one once and then give
 * up its port; a port that is already taken must lead to a logged error.
 */
#include "autodiscovery.h"
#include "reservedudpport.h"

#include <QRegularExpression>
#include <QSignalSpy>
#include <QTest>

class AutoDiscoveryTest : public QObject
{
    Q_OBJECT

private slots:
    void findsFirstUsableAddress();
    void reportsFailedBind();
};

void AutoDiscoveryTest::findsFirstUsableAddress()
{
    QUdpSocket plugin;
    const ReservedUdpPort port;
    AutoDiscovery discovery;
    discovery.listenPort = port.number();
    discovery.startDiscovery();
    // Created after the start without loss, since datagrams are read only when the event loop
    // runs.
    QSignalSpy found(&discovery, &AutoDiscovery::hostFound);
    const auto announce = [&](const QByteArray &datagram) {
        plugin.writeDatagram(datagram, QHostAddress::LocalHost, discovery.listenPort);
    };

    // These fail in different ways: no JSON object, a missing field, a host without ws scheme or
    // name, or a port that is no whole number from 1 to 65535.
    const QByteArray faulty[] = {
        "",
        "hello",
        "[]",
        R"({"host": "ws://127.0.0.1"})",
        R"({"port": 8080})",
        R"({"host": "127.0.0.1", "port": 8080})",
        R"({"host": "http://127.0.0.1", "port": 8080})",
        R"({"host": "ws://", "port": 8080})",
        R"({"host": "ws://127.0.0.1", "port": "plugin"})",
        R"({"host": "ws://127.0.0.1", "port": 0})",
        R"({"host": "ws://127.0.0.1", "port": -1})",
        R"({"host": "ws://127.0.0.1", "port": 65536})",
        R"({"host": "ws://127.0.0.1", "port": 4294975376})", // 8080 in its lower 32 bits
        R"({"host": "ws://127.0.0.1", "port": 8080.5})",
        R"({"host": null, "port": null})",
    };
    for (const QByteArray &datagram : faulty)
        announce(datagram);
    // The port field wins over the 1 in the host and may be a string, while the path stays: the
    // result is port 8080 with /kiosk. The next announcement is usable too but comes too late.
    announce(R"({"host": "ws://127.0.0.1:1/kiosk", "port": "8080", "name": "plugin"})");
    announce(R"({"host": "ws://127.0.0.2", "port": 8080})");
    QTRY_COMPARE(found.count(), 1);
    QCOMPARE(found.first().value(0).toUrl(), QUrl("ws://127.0.0.1:8080/kiosk"));
    // It listens no longer, so somebody else can have the port at that address alone.
    QUdpSocket successor;
    QVERIFY(successor.bind(QHostAddress(QHostAddress::LocalHost), port.number(), QUdpSocket::DontShareAddress));
}

void AutoDiscoveryTest::reportsFailedBind()
{
    QUdpSocket other;
    // Port 0 lets the system pick a free one, which discovery then finds occupied.
    QVERIFY(other.bind(QHostAddress(QHostAddress::AnyIPv4), 0, QUdpSocket::DontShareAddress));
    AutoDiscovery discovery;
    discovery.listenPort = other.localPort();
    QTest::ignoreMessage(QtCriticalMsg, QRegularExpression("The bound address is already in use"));
    discovery.startDiscovery();
}

QTEST_GUILESS_MAIN(AutoDiscoveryTest)
#include "autodiscoverytest.moc"
