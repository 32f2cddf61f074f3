/*
 * Drives VeskFPBackend with simulated devices and compares the text events that BackendClient
 * collects. The calls build on each other: devices are added, a session starts, operations run,
 * the session ends. Refusals are reported before the call returns, whereas much of the successful
 * work is reported only once the event loop runs, so some checks compare at once and others wait.
 * In an added event 0 stands for success, in started, ended and operation events 1 does.
 */
#include "backendclient.h"

#include <QTest>

#include <algorithm>

using namespace veskfp;
using Operations = FiscalPrinter::Operations;

// addColumn and QFETCH handle the list through QMetaType, so it has to be declared there.
Q_DECLARE_METATYPE(QList<AddDeviceInfo>)

static AddDeviceInfo device(const QString &name, const QString &type = QStringLiteral("Dummy"))
{
    // The case of the type matters: the row with dummy instead of Dummy is refused.
    return {name, {{"type", type}}};
}

/// The backend with simulated devices.
class VeskFPBackendTest : public QObject
{
    Q_OBJECT

private slots:
    void servesVisits_data();
    void servesVisits();
    void refusesBadDevices_data();
    void refusesBadDevices();
    void refusesWorkOutsideSession();
    void logsReceipt();
};

void VeskFPBackendTest::servesVisits_data()
{
    QTest::addColumn<QStringList>("names");

    QTest::newRow("one device") << QStringList{"a"};
    // Given out of order, because the backend is expected to report the names sorted.
    QTest::newRow("two devices") << QStringList{"b", "a"};
}

void VeskFPBackendTest::servesVisits()
{
    QFETCH(QStringList, names);
    VeskFPBackend backend;
    BackendClient client(&backend);
    QList<AddDeviceInfo> devices;
    for (const QString &name : names)
        devices << device(name);
    backend.addDevices(devices);
    // The answer to a good list comes later, so nothing may be there yet.
    QVERIFY(client.events.isEmpty());
    std::sort(names.begin(), names.end());
    QTRY_COMPARE(client.events.value(0), "added 0: " + names.join(' '));
    // For a and b this makes "shifts a=Opened b=Opened".
    QTRY_COMPARE(client.events.value(1), "shifts " + names.join("=Opened ") + "=Opened");
    QCOMPARE(client.statuses.size(), names.size());
    client.events.clear();

    // The second round shows that an ended session leaves nothing behind that stops the next one.
    for (int visit = 0; visit < 2; ++visit) {
        backend.sessionStart();
        QTRY_COMPARE(client.events, QStringList({"started 1", "active 1"}));
        client.events.clear();

        // These devices keep no shifts, so there is nothing to wait for.
        backend.startOperation(Operations::ShiftOpen, {});
        // ShiftOpen is answered for each device, also in the second round, after one of them had
        // been made active.
        QCOMPARE(client.events, QStringList{"ShiftOpen " + names.join("=1 ") + "=1"});
        client.events.clear();

        backend.setActiveDevice(names.last());
        QCOMPARE(client.events, QStringList{"device set 1"});
        // Goes through the enum by number, so an operation added between these two is tested as
        // well. The values must follow each other without gaps, since valueToKey has no name for a
        // gap.
        for (int op = int(Operations::Fiscalize); op <= int(Operations::ClearMarkingTable); ++op) {
            client.events.clear();
            backend.startOperation(Operations(op), {});
            QVERIFY(client.events.isEmpty());
            const QString key = QMetaEnum::fromType<Operations>().valueToKey(op);
            // Here only the active device answers.
            QTRY_COMPARE(client.events, QStringList{key + ' ' + names.last() + "=1"});
        }
        client.events.clear();

        backend.sessionEnd();
        QTRY_COMPARE(client.events, QStringList({"ended 1", "active 0"}));
        client.events.clear();
    }

    // The next guest may come before the last session has ended everywhere.
    backend.sessionStart();
    // Both events of the first start must be in before the end is asked for; mid(2) below skips
    // them.
    QTRY_COMPARE(client.events.size(), 2);
    backend.sessionEnd();
    backend.sessionStart();
    QTRY_COMPARE(client.events.mid(2), QStringList({"ended 1", "active 0", "started 1", "active 1"}));
    QVERIFY(backend.sessionActive());
}

void VeskFPBackendTest::refusesBadDevices_data()
{
    QTest::addColumn<QList<AddDeviceInfo>>("devices");
    QTest::addColumn<QByteArray>("message");

    QTest::newRow("none") << QList<AddDeviceInfo>() << QByteArray("Devices info not provided");
    QTest::newRow("same name") << QList<AddDeviceInfo>{device("a"), device("a")}
                               << QByteArray("Devices names must be unique and not empty");
    QTest::newRow("no name") << QList<AddDeviceInfo>{device("a"), device("")}
                             << QByteArray("Devices names must be unique and not empty");
    // One bad device spoils the whole list: a is valid, yet no name is reported as added.
    QTest::newRow("unknown type") << QList<AddDeviceInfo>{device("a"), device("b", "dummy")}
                                  << QByteArray("Failed to add device b");
}

void VeskFPBackendTest::refusesBadDevices()
{
    QFETCH(QList<AddDeviceInfo>, devices);
    QFETCH(QByteArray, message);
    VeskFPBackend backend;
    BackendClient client(&backend);
    // Has to come before the call that logs the message; if the message never comes, the test
    // fails too.
    QTest::ignoreMessage(QtCriticalMsg, message);
    backend.addDevices(devices);
    QCOMPARE(client.events, QStringList{"added 1: "});
    // No child object may stay on the backend, even where one of the devices was valid.
    QTRY_VERIFY(backend.children().isEmpty());
    QCOMPARE(client.events.size(), 1);
}

void VeskFPBackendTest::refusesWorkOutsideSession()
{
    VeskFPBackend backend;
    BackendClient client(&backend);
    QTest::ignoreMessage(QtCriticalMsg, "Failed to start session (active device is not set)");
    // Without devices there is no active one, so the session cannot start.
    backend.sessionStart();
    QCOMPARE(client.events, QStringList{"started 0"});

    backend.addDevices({device("a"), device("b")});
    // The refused start, the added devices and their shifts make three events.
    QTRY_COMPARE(client.events.size(), 3);
    client.events.clear();
    QTest::ignoreMessage(QtCriticalMsg, "Failed to start operation (session is not active)");
    backend.startOperation(Operations::PrintTextLines, {});
    QTest::ignoreMessage(QtCriticalMsg, "Failed to set c as active device (not found)");
    backend.setActiveDevice("c");
    QCOMPARE(client.events, QStringList({"PrintTextLines a=0 b=0", "device set 0"}));
    client.events.clear();

    // No device was chosen by hand, yet the session starts, and a does the work below.
    backend.sessionStart();
    QTRY_COMPARE(client.events.size(), 2);
    QTest::ignoreMessage(QtCriticalMsg, "Failed to start session (session is already active)");
    backend.sessionStart();
    // The event loop does not run before the next two calls, so this operation is still under way
    // and they are refused as busy.
    backend.startOperation(Operations::PrintTextLines, {});
    QTest::ignoreMessage(QtCriticalMsg, "Failed to start operation (busy)");
    backend.startOperation(Operations::PrintBarcode, {});
    QTest::ignoreMessage(QtCriticalMsg, "Failed to set b as active device (busy)");
    backend.setActiveDevice("b");
    // The refusals overtake the result of PrintTextLines. A refused operation names both devices,
    // the one that ran only a.
    QTRY_COMPARE(client.events,
                 QStringList({"started 1", "active 1", "started 0", "PrintBarcode a=0 b=0", "device set 0",
                              "PrintTextLines a=1"}));
}

void VeskFPBackendTest::logsReceipt()
{
    OperationParams params;
    // Together 450.00 + 0.50 = 450.50, but only the card adds to the fiscal total.
    params.payments = {{"Card", dec::decimal<2>(450), true}, {"Bonus", dec::decimal<2>(0.5), false}};
    Position discounted;
    discounted.name = "Cake";
    discounted.price = dec::decimal<2>(1);
    discounted.amount = dec::decimal<2>(3);
    discounted.hasDiscount = true;
    // Three cakes at 1.00 cost 2.00 here, and with the tea at 1.50 x 2.00 = 3.00 the sum is 5.00.
    // The actual sum of 5.01 is what a rounded unit price gives: 2.00 / 3 is 0.67, and 0.67 x 3 +
    // 3.00 = 5.01.
    discounted.sumWithDiscount = dec::decimal<2>(2);
    Position plain;
    plain.name = "Tea";
    plain.price = dec::decimal<2>(1.5);
    plain.amount = dec::decimal<2>(2);
    params.positions = {discounted, plain};

    VeskFPBackend backend;
    BackendClient client(&backend);
    backend.addDevices({device("a")});
    QTRY_COMPARE(client.events.size(), 2);
    backend.sessionStart();
    QTRY_COMPARE(client.events.size(), 4);
    for (const char *line : {" - Card 450.00 (Is fiscal)", " - Bonus 0.50 (Not fiscal)", " Total payments: 450.50",
                             " Total fiscal payments: 450.00",
                             " -  Tea 1.50 x 2.00 = 3.00 No discount 0.00 2108: -1 1212: 1 ADG:  dep: -1",
                             " Total positions sum: 5.00", " Total positions actual sum: 5.01"})
        QTest::ignoreMessage(QtInfoMsg, line);
    // Nothing waits after this call, so the expected lines must be logged by the end of the
    // function.
    backend.startOperation(Operations::PrintFiscalReceipt, params);
}

QTEST_GUILESS_MAIN(VeskFPBackendTest)

#include "veskfpbackendtest.moc"
