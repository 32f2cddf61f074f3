/*
 * Asks the three factories for devices by the type name in an argument map and checks the three
 * ways this can end. A known type gives a device owned by the given parent. An unknown or absent
 * name gives a null pointer and a critical message. A known type whose driver library cannot be
 * loaded gives a device that exists but is not valid. The messages are compared as well, because
 * QtTest fails a test when a message announced with ignoreMessage() does not come.
 */
#include "veskfiscal.h"
#include "veskfiscalprinter.h"
#include "veskprinter.h"

#include <QLibrary>
#include <QRegularExpression>
#include <QTest>

using namespace veskfp;

class DeviceFactoryTest : public QObject
{
    Q_OBJECT

private slots:
    void makesSimulatedDevices();
    void refusesUnknownTypes();
    void knowsEveryType();
    void doesWithoutVendorLibraries();
};

void DeviceFactoryTest::makesSimulatedDevices()
{
    const QVariantMap args = {{"type", "Dummy"}};
    QObject parent;
    QVERIFY(VeskFiscalPrinter::create(args, &parent)->valid());
    VeskFiscal *fiscal = VeskFiscal::create(args, &parent);
    VeskPrinter *printer = VeskPrinter::create(args, &parent);
    // All three devices must be children of the parent, which deletes them when it goes out of
    // scope.
    QCOMPARE(parent.children().size(), 3);

    // The answer comes with the state of its moment, and never inside the call.
    QList<ShiftState> states;
    int infos = 0;
    connect(fiscal, &VeskFiscal::shiftStateCheckFinished, this, [&](ShiftState state) { states << state; });
    connect(printer, &VeskPrinter::deviceInfoResult, this, [&] { ++infos; });
    // The state is asked for before the shift is opened, yet Opened is expected below: it is read
    // when the answer is sent, not when the question is put.
    fiscal->shiftStateCheck();
    fiscal->shiftOpen({});
    printer->requestDeviceInfo();
    QVERIFY(states.isEmpty() && !infos);
    QTRY_COMPARE(infos, 1);
    // Compared without waiting, so the state must have come by the time the device info did, and
    // just once.
    QCOMPARE(states, QList<ShiftState>{ShiftState::Opened});
}

void DeviceFactoryTest::refusesUnknownTypes()
{
    // Names are matched with regard to case: 'atol' is refused although Atol is a candidate.
    QTest::ignoreMessage(QtCriticalMsg,
                         "VeskFiscalPrinter::create: Unknown FP name: 'atol'. Candidates are: Dummy, Compound, Atol, "
                         "Pirit, Shtrikh, RRElectro, RAFP");
    QVERIFY(!VeskFiscalPrinter::create({{"type", "atol"}}, nullptr));
    QTest::ignoreMessage(QtCriticalMsg,
                         "VeskFiscalPrinter::create: Unknown FP name: ''. Candidates are: Dummy, Compound, Atol, "
                         "Pirit, Shtrikh, RRElectro, RAFP");
    QVERIFY(!VeskFiscalPrinter::create({}, nullptr));
    QTest::ignoreMessage(QtCriticalMsg, "VeskFiscal: Missing fiscal name in args");
    QVERIFY(!VeskFiscal::create({}, nullptr));
    // Each factory has its own list: Pirit is a fiscal printer but no printer, as Compound below
    // is no fiscal device.
    QTest::ignoreMessage(QtCriticalMsg,
                         "VeskPrinter::create: Unknown printer name: 'Pirit'. Candidates are: Dummy, System, Atol");
    QVERIFY(!VeskPrinter::create({{"type", "Pirit"}}, nullptr));
    QTest::ignoreMessage(
        QtCriticalMsg,
        "VeskFiscal::argumentsList: Unknown fiscal name: 'Compound'. Candidates are: Dummy, KSA, Atol, RAF");
    QVERIFY(VeskFiscal::arguments("Compound").isEmpty());
}

void DeviceFactoryTest::knowsEveryType()
{
    // A type without a row would end the program.
    for (int i = 0; i < FiscalPrinter::deviceTypesEnum.keyCount(); ++i)
        VeskFiscalPrinter::arguments(FiscalPrinter::deviceTypesEnum.key(i));
    // Nothing is compared here; the test passes if all the calls return.
    for (int i = 0; i < Fiscal::deviceTypesEnum.keyCount(); ++i)
        VeskFiscal::arguments(Fiscal::deviceTypesEnum.key(i));
    for (int i = 0; i < Printer::deviceTypesEnum.keyCount(); ++i)
        VeskPrinter::arguments(Printer::deviceTypesEnum.key(i));
}

void DeviceFactoryTest::doesWithoutVendorLibraries()
{
    const QMap<QString, QString> libraries
        = {{"Atol", "libfptr10.so"}, {"Shtrikh", "libzetshtrikh.so"}, {"RRElectro", "libzetrrelectro.so"}};
    for (const QString &type : libraries.keys()) {
        // The skip leaves the whole function, so the types that follow in the map are not tried
        // either.
        if (QLibrary(libraries[type]).load())
            QSKIP("This machine has a vendor's library");
        // A new parent for each type, so that its device is gone before the next one is made.
        QObject parent;
        QTest::ignoreMessage(QtCriticalMsg,
                             QRegularExpression("The driver library is not installed: .*" + libraries[type]));
        QVERIFY(!VeskFiscalPrinter::create({{"type", type}}, &parent)->valid());
    }
}

QTEST_GUILESS_MAIN(DeviceFactoryTest)

#include "devicefactorytest.moc"
