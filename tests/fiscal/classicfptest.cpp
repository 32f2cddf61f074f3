/*
 * Runs the Shtrikh and RRElectro devices against a simulated registrar and checks both the answer
 * of an operation and the calls that reached the library. A test opens a bench, then sets the
 * readings the registrar reports or the faults it raises, runs an operation by name and compares
 * the name of the answer, such as "initSuccess". What was sent is then read back from the recorded
 * calls, receipts and paper. Readings and faults are set after opening, so that they act on the
 * operation under test and not on the connection.
 */
#include "registrarbench.h"

using namespace veskfp;
using Fault = Registrar::Fault;

// A generic lambda keeps the default arguments of the wrapped function usable, which a function
// pointer would not.
static const auto position = [](auto... arguments) { return FiscalContract::position(arguments...); };

class ClassicFPTest : public QObject
{
    Q_OBJECT

private slots:
    // Only debug and info output is silenced. Critical messages must still come through, because
    // several tests expect them with ignoreMessage.
    void initTestCase() { QLoggingCategory::setFilterRules("vesk.*.debug=false\nvesk.*.info=false"); }

    void takesSettings();
    void tellsStatus_data();
    void tellsStatus();
    void repairs_data();
    void repairs();
    void changesShift();
    void sendsPositions_data();
    void sendsPositions();
    void keepsSignsOfMarkedLineToItself();
    void registersMeasureAtWhatWasPaid();
    void paysWithFiscalPaymentsOnly();
    void trustsResultCodeOfPosition();
    void printsOrderDataWithSaleOnly();
    void printsTextAndBarcodes();
};

// Covers settings that make a device invalid and the way good settings end up in the connection
// string.
void ClassicFPTest::takesSettings()
{
    QVERIFY(!RegistrarBench("Shtrikh", {{"summType", "summ2"}}).device->valid());
    // The expected message has to be announced before the device is created, since it is logged
    // during creation. The test also fails if the message never comes.
    QTest::ignoreMessage(QtCriticalMsg, "RRElectro::RRElectro: Error creating processor");
    // The device is created without a parent, so the unique_ptr has to delete it.
    QVERIFY(!std::unique_ptr<VeskFiscalPrinter>(VeskFiscalPrinter::create({{"type", "RRElectro"}}, nullptr))->valid());

    // The one timeout setting is expected twice in the address, as timeout and as byte_timeout.
    RegistrarBench bench("Shtrikh", {{"timeout", "3000"}});
    QCOMPARE(bench.run("init"), "initSuccess");
    COMPARE_ENTRIES(bench.registrar.callsOf("Connect").first().inputs,
                    {{"ConnectionURI", "serial://ttyACM0?timeout=3000&byte_timeout=3000&protocol=v0&baudrate=115200"},
                     {"Password", 730195}});
}

// Each row gives the device settings, the readings the registrar reports and the status expected
// from them, where 0 means nothing to complain about.
void ClassicFPTest::tellsStatus_data()
{
    QTest::addColumn<QVariantMap>("settings");
    QTest::addColumn<QVariantMap>("readings");
    QTest::addColumn<int>("status");

    const QVariantMap none;
    const QVariantMap sensor = {{"paperSensorCheck", "true"}};
    const int unfixable = int(DeviceStatus::UnfixableError);
    // The flag rows mark out a mask. 0x210 must be set in full, and 0xA92 adds 0x882, which may be
    // set or not. 0x10210 has the extra bit 0x10000 and 0x282 lacks 0x10, so both are unfixable.
    QTest::newRow("least flags") << none << QVariantMap{{"ECRFlags", 0x210}} << 0;
    QTest::newRow("most flags") << none << QVariantMap{{"ECRFlags", 0xA92}} << 0;
    QTest::newRow("flag too many") << none << QVariantMap{{"ECRFlags", 0x10210}} << unfixable;
    QTest::newRow("flag missing") << none << QVariantMap{{"ECRFlags", 0x282}} << unfixable;
    QTest::newRow("no journal roll") << none << QVariantMap{{"JournalEnabled", true}} << unfixable;
    QTest::newRow("storage full") << none << QVariantMap{{"IsEKLZOverflow", true}} << unfixable;
    QTest::newRow("printing") << none << QVariantMap{{"ECRAdvancedMode", 5}} << int(DeviceStatus::DocumentOpened);
    // Despite its name, a true ReceiptRibbonIsPresent is expected to mean that the paper is out.
    QTest::newRow("roll") << none << QVariantMap{{"ReceiptRibbonIsPresent", true}} << int(DeviceStatus::OutOfPaper);
    // Both paper readings are bad here and the status is still 0, so the optical sensor counts
    // only once paperSensorCheck is on.
    QTest::newRow("roll not checked") << QVariantMap{{"paperRollCheck", "false"}}
                                      << QVariantMap{{"ReceiptRibbonIsPresent", true},
                                                     {"ReceiptRibbonOpticalSensor", true}}
                                      << 0;
    QTest::newRow("sensor overrules roll") << sensor << QVariantMap{{"ReceiptRibbonIsPresent", true}} << 0;
    QTest::newRow("sensor") << sensor << QVariantMap{{"ReceiptRibbonOpticalSensor", true}}
                            << int(DeviceStatus::OutOfPaper);
}

void ClassicFPTest::tellsStatus()
{
    QFETCH(QVariantMap, settings);
    QFETCH(QVariantMap, readings);

    RegistrarBench bench("Shtrikh", settings);
    QVERIFY(bench.open());
    // Set after opening, so that bad readings do not keep the device from opening.
    bench.registrar.readings = readings;
    QTEST(bench.status(), "status");
}

// The commands column lists what self maintenance sends, in order and without status queries. Mode
// 8 shows that the submode decides: with 0 the receipt is cancelled, with 3 its printing is
// continued. An unknown combination must fail without any command being sent.
void ClassicFPTest::repairs_data()
{
    QTest::addColumn<int>("mode");
    QTest::addColumn<int>("submode");
    QTest::addColumn<QByteArray>("commands");
    QTest::addColumn<bool>("success");

    QTest::newRow("in order") << 4 << 0 << QByteArray() << true;
    QTest::newRow("receipt open") << 8 << 0 << QByteArray("SysAdminCancelCheck WaitForPrinting") << true;
    QTest::newRow("receipt interrupted") << 8 << 3 << QByteArray("ContinuePrint WaitForPrinting") << true;
    QTest::newRow("printing") << 3 << 5 << QByteArray("WaitForPrinting") << true;
    QTest::newRow("unknown submode") << 2 << 1 << QByteArray() << false;
    QTest::newRow("unknown mode") << 6 << 0 << QByteArray() << false;
}

void ClassicFPTest::repairs()
{
    QFETCH(int, mode);
    QFETCH(int, submode);

    RegistrarBench bench("Shtrikh");
    QVERIFY(bench.open());
    bench.registrar.readings = {{"ECRMode", mode}, {"ECRAdvancedMode", submode}};
    // Waiting for the printer is what puts the registrar in order here: the readings are cleared
    // at that call. Otherwise the device would go on reading the broken mode after its repair
    // commands. The handler returns None, so the call itself succeeds.
    bench.registrar.fault = [&](const Registrar::Call &call) {
        if (call.name == "WaitForPrinting")
            bench.registrar.readings.clear();
        return Fault::None;
    };
    QTEST(bench.run("selfMaintenance") == "selfMaintenanceSuccess", "success");
    QByteArrayList commands = bench.registrar.callNames();
    // How often the status is asked is of no interest, only the commands that change something.
    commands.removeAll("GetECRStatus");
    QTEST(commands.join(' '), "commands");
}

// Opening is first refused after nothing but a status query. Later it fails because the mode read
// after the command has not changed.
void ClassicFPTest::changesShift()
{
    RegistrarBench bench("Shtrikh");
    QVERIFY(bench.open());
    QCOMPARE(bench.run("shiftOpen"), "shiftOpenFailed");
    QCOMPARE(bench.registrar.callNames(), QByteArrayList{"GetECRStatus"});

    // Closing the shift is expected to succeed even when the wait for its printout fails.
    bench.registrar.fail("WaitForPrinting");
    QCOMPARE(bench.run("shiftClose"), "shiftCloseSuccess");
    // A fixed reading stays at 4 whatever command is sent, so the check that follows the opening
    // command finds the shift still not open.
    bench.registrar.readings["ECRMode"] = 4;
    QTest::ignoreMessage(QtCriticalMsg, "ShtrikhFP: Shift is not opened after command");
    QCOMPARE(bench.run("shiftOpen"), "shiftOpenFailed");
}

// Each row lists only those inputs of the receipt line that matter to it. Prices are sent in
// hundredths and per unit: 99.99 for three pieces gives 33.33 each, sent as 3333.
void ClassicFPTest::sendsPositions_data()
{
    QTest::addColumn<QString>("type");
    QTest::addColumn<Position>("position");
    QTest::addColumn<QByteArray>("operation");
    QTest::addColumn<QVariantMap>("sent");
    QTest::addColumn<QString>("tags");

    const QByteArray sale = "printFiscalReceipt";
    const QString tags = "1262=030 1263=21.11.2023 1264=1944 1265=mode=horeca";
    QTest::newRow("discount")
        << "Shtrikh" << discounted(position("Чай", 40, 3, 22), 99.99) << sale
        << QVariantMap{{"StringForPrinting", "Чай"}, {"Price", 3333}, {"Quantity", 3}, {"Tax1", 11}, {"CheckType", 1},
                       {"PaymentTypeSign", 4}}
        << "";
    // The tax numbers depend on the make: 22 % is 11 for Shtrikh in the row above but 1 for
    // RRElectro. A rate that is not known, as 18 below, is sent as 0.
    QTest::newRow("22 % of the other make")
        << "RRElectro" << position("Tea", 40, 1, 22) << sale << QVariantMap{{"Tax1", 1}} << "";
    QTest::newRow("22/122 of the other make")
        << "RRElectro" << position("Tea", 40, 1, 122) << sale << QVariantMap{{"Tax1", 5}} << "";
    QTest::newRow("unknown VAT") << "Shtrikh" << position("Tea", 40, 1, 18) << sale << QVariantMap{{"Tax1", 0}} << "";
    QTest::newRow("marked piece") << "Shtrikh" << markedPosition(MarkingType::OSU, 60) << sale
                                  << QVariantMap{{"Price", 6000},
                                                 {"ItemStatus", 1},
                                                 {"BarCode", "04600000000008"},
                                                 {"MCOSUSign", true},
                                                 {"PaymentItemSign", 33}}
                                  << tags;
    // The position costs 150 for half a unit, so the price of a whole unit is 300, sent as 30000.
    // A return differs from a sale in CheckType, 2 instead of 1.
    QTest::newRow("half a litre, returned")
        << "Shtrikh" << markedPosition(MarkingType::OSU, 150, 41, 0.5) << QByteArray("fiscalizeReturn")
        << QVariantMap{{"Price", 30000}, {"Quantity", 0.5}, {"ItemStatus", 4}, {"MeasureUnit", 41}, {"CheckType", 2}}
        << tags;
    // With this marking type the same half litre goes out as one piece at the full 150, with
    // neither barcode nor tags.
    QTest::newRow("scanned") << "Shtrikh" << markedPosition(MarkingType::Permissive, 150, 41, 0.5) << sale
                             << QVariantMap{{"Price", 15000}, {"Quantity", 1}, {"BarCode", ""}} << "";
}

void ClassicFPTest::sendsPositions()
{
    QFETCH(QString, type);
    QFETCH(Position, position);
    QFETCH(QByteArray, operation);
    QFETCH(QVariantMap, sent);

    RegistrarBench bench(type);
    QVERIFY(bench.open());
    QCOMPARE(bench.run(operation, FiscalContract::sample({position})), operation + "Success");
    COMPARE_ENTRIES(bench.registrar.receipts().first().lines.first().inputs, sent);
    // Tags are written as number=value in the order of sending, so a changed order fails the test
    // as well.
    QStringList tags;
    for (const Registrar::Call &call : bench.registrar.callsOf("FNSendTagOperation"))
        tags.append(call.inputs["TagNumber"].toString() + '=' + call.inputs["TagValueStr"].toString());
    QTEST(tags.join(' '), "tags");
}

void ClassicFPTest::keepsSignsOfMarkedLineToItself()
{
    RegistrarBench bench("Shtrikh");
    QVERIFY(bench.open());
    // The marked position comes first, so that any value left over from it would show in the
    // inputs of the plain one after it.
    const QList<Position> positions = {markedPosition(MarkingType::OSU, 60, 41, 0.5), position("Tea", 40)};
    QCOMPARE(bench.run("printFiscalReceipt", FiscalContract::sample(positions)), "printFiscalReceiptSuccess");
    COMPARE_ENTRIES(bench.registrar.receipts().first().lines.last().inputs,
                    {{"MCOSUSign", false}, {"ItemStatus", 0}, {"MeasureUnit", 0}, {"BarCode", ""}});
}

// A measured amount may be split into two lines with slightly different prices, so that the
// rounded line sums add up to exactly what was paid.
void ClassicFPTest::registersMeasureAtWhatWasPaid()
{
    RegistrarBench bench("Shtrikh");
    QVERIFY(bench.open());
    // Gives no lines when the receipt is refused, so the quantity summed up below stays 0 and the
    // comparison fails.
    const auto linesOf = [&](const Position &position) {
        const bool registered = bench.run("fiscalize", FiscalContract::sample({position})) == "fiscalizeSuccess";
        return registered ? bench.registrar.storage.last().lines : QList<Registrar::Line>();
    };

    // 100 for 1.5 units is 66.666... per unit, which no single price in hundredths can express.
    // Half a unit at 66.67 rounds to 33.34, and one unit at 66.66 brings the total to 100.00.
    const QList<Registrar::Line> lines = linesOf(markedPosition(MarkingType::OSU, 100, 41, 1.5));
    QCOMPARE(lines.size(), 2);
    COMPARE_ENTRIES(lines[0].inputs, {{"Quantity", 0.5}, {"Price", 6667}});
    COMPARE_ENTRIES(lines[1].inputs, {{"Quantity", 1}, {"Price", 6666}});
    // The marking code has to go with both lines, not just with the first.
    QCOMPARE(bench.registrar.callsOf("FNSendItemBarcode").size(), 2);

    // The registrar takes only a receipt whose lines add up to its payment.
    for (const double measure : {0.33, 1.01, 2.25, 19.0, 330.0}) {
        for (const double sum : {0.0, 0.1, 99.99, 200.0}) {
            double registered = 0;
            for (const auto &line : linesOf(discounted(markedPosition(MarkingType::OSU, 250, 41, measure), sum)))
                registered += line.quantity;
            // QCOMPARE compares doubles with a tolerance, so adding up fractions does no harm
            // here.
            QCOMPARE(registered, measure);
        }
    }
}

void ClassicFPTest::paysWithFiscalPaymentsOnly()
{
    RegistrarBench bench("Shtrikh", {{"summType", "Summ16"}});
    QVERIFY(bench.open());
    // The payments are given by hand instead of coming from the sample, as the test is about how
    // they relate to the positions.
    const auto paid = [&](const QList<Position> &positions, const QList<Payment> &payments) {
        OperationParams params;
        params.positions = positions;
        params.payments = payments;
        return bench.run("printFiscalReceipt", params) == "printFiscalReceiptSuccess";
    };
    const QList<Position> tea = {position("Tea", 100)};
    const Payment points = {"Points", FiscalContract::money(20), false};
    const auto card = [](double sum) { return Payment{"Card", FiscalContract::money(sum), true}; };

    // Refused are a receipt without payments, one paid a hundredth short, one where only 80 of 100
    // is fiscal, and one without positions.
    QVERIFY(!paid(tea, {}) && !paid(tea, {card(99.99)}) && !paid(tea, {card(80), points}) && !paid({}, {points}));
    QCOMPARE(bench.registrar.callNames(), QByteArrayList());
    // The two card payments add up to 70 + 30 = 100 and go into Summ16 as 10000. The points
    // between them are left out, and the default sum field stays empty.
    QVERIFY(paid(tea, {card(70), points, card(30)}));
    COMPARE_ENTRIES(bench.registrar.callsOf("FNCloseCheckEx").first().inputs, {{"Summ16", 10000}, {"Summ2", {}}});
}

// When the answer to a position is lost, the result code read afterwards decides, and a 0 means
// that the line was accepted.
void ClassicFPTest::trustsResultCodeOfPosition()
{
    RegistrarBench bench("Shtrikh");
    QVERIFY(bench.open());
    bench.registrar.readings["ResultCode"] = 0;
    bench.registrar.fail("FNOperation", Fault::LostAnswer);
    QCOMPARE(bench.run("printFiscalReceipt"), "printFiscalReceiptSuccess");

    // The code of the call before says nothing about one that has thrown.
    bench.registrar.fail("FNOperation", Fault::Exception);
    QTest::ignoreMessage(QtCriticalMsg, "FNOperation result: -1, description: The library has broken");
    QCOMPARE(bench.run("printFiscalReceipt"), "printFiscalReceiptFailed");
}

// Only the printed sale may put the order number and the locator on paper. The electronic receipts
// leave no trace there and the return prints just itself.
void ClassicFPTest::printsOrderDataWithSaleOnly()
{
    RegistrarBench bench("Shtrikh");
    QVERIFY(bench.open());
    QCOMPARE(bench.run("fiscalize"), "fiscalizeSuccess");
    // Printing is switched on again also after an electronic receipt that has lost the device.
    bench.registrar.fail("SetDeviceFunction", Fault::LostLink);
    QCOMPARE(bench.run("fiscalize"), "fiscalizeFailed");
    // The link has to be given back by hand before self maintenance can bring the device into use
    // again.
    bench.registrar.plugged = true;
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");
    QCOMPARE(bench.run("printFiscalReceipt"), "printFiscalReceiptSuccess");
    QCOMPARE(bench.run("printFiscalReturnReceipt"), "printFiscalReturnReceiptSuccess");
    QCOMPARE(bench.registrar.paper.join('|'),
             "Номер заказа:|42|Номер локатора:|7|Thank you|[sale 3: 345.50]|[return 4: 345.50]");
}

// The bare parameters have a barcode but no text. Text printing must refuse them, while barcode
// printing goes ahead with empty text.
void ClassicFPTest::printsTextAndBarcodes()
{
    RegistrarBench bench("RRElectro");
    QVERIFY(bench.open());
    OperationParams bare;
    bare.barcodeType = BarcodeType::Ean13;
    bare.barcode = "4600000000008";
    QCOMPARE(bench.run("printTextLines", bare), "printTextLinesFailed");
    QCOMPARE(bench.run("printTextLines"), "printTextLinesSuccess");
    QCOMPARE(bench.run("printBarcode"), "printBarcodeSuccess");
    QCOMPARE(bench.run("printBarcode", bare), "printBarcodeSuccess");
    // The refused run leaves nothing on the paper. In the last row the empty items on both sides
    // of the barcode are the blank header and footer lines.
    QCOMPARE(bench.registrar.paper.join('|'),
             "first line|second line|[cut]"
             "|Scan me|[QR https://example.com/pay]|[feed]|to pay|[cut]"
             "||[EAN-13 4600000000008]|[feed]||[cut]");

    // A failure at any of these steps, even at the final cut or feed, has to fail the whole
    // operation.
    for (const char *call : {"PrintString", "CutCheck"}) {
        bench.registrar.fail(call);
        QCOMPARE(bench.run("printTextLines"), "printTextLinesFailed");
    }
    for (const char *call : {"LoadAndPrint2DBarcode", "FeedDocument"}) {
        bench.registrar.fail(call);
        QCOMPARE(bench.run("printBarcode"), "printBarcodeFailed");
    }
}

// These tests need an event loop but no GUI, so a QCoreApplication is enough. The moc include
// below is needed because the class with Q_OBJECT is defined in a source file.
QTEST_GUILESS_MAIN(ClassicFPTest)

#include "classicfptest.moc"
