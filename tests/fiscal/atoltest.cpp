/*
 * Tests the "Atol" device against a simulated registrar. `RegistrarBench` builds the device from
 * settings, `run` carries out an operation by its name and gives back the name of its outcome, and
 * the test then looks at the calls, receipts and paper that the registrar has recorded and at the
 * answer that the contract holds. The numeric keys are the parameters and tags of those calls.
 * Faults and readings are set on `bench.registrar`, mostly after `open`, so that they meet the
 * operation and not the start.
 */
#include "registrarbench.h"

using namespace veskfp;
using Fault = Registrar::Fault;

// A lambda and not a function pointer, so that the default arguments of `FiscalContract::position`
// still apply.
static const auto position = [](auto... arguments) { return FiscalContract::position(arguments...); };

// Qt Test runs each private slot as a test. A slot whose name ends in `_data` fills the table for
// the slot of the same name without the ending, which then runs once per row, so the two must be
// renamed together.
class AtolTest : public QObject
{
    Q_OBJECT

private slots:
    // Warnings and critical messages stay on, as some tests expect them by their text.
    void initTestCase() { QLoggingCategory::setFilterRules("vesk.*.debug=false\nvesk.*.info=false"); }

    void configuresConnection_data();
    void configuresConnection();
    void checksDeviceAtStart();
    void tellsStatus_data();
    void tellsStatus();
    void sendsPositions_data();
    void sendsPositions();
    void givesEachMarkedPieceItsLine();
    void refusesPositions_data();
    void refusesPositions();
    void printsOrderData_data();
    void printsOrderData();
    void scalesNumberToPaper();
    void validatesMark_data();
    void validatesMark();
    void readsReceiptBack();
    void readsBackReceiptOfEarlierTry();
    void succeedsWithoutReadBack_data();
    void succeedsWithoutReadBack();
    void closesShiftWithCounters_data();
    void closesShiftWithCounters();
    void printsMissingReportsLater();
    void printsSummary();
    void printsTextAndBarcodes();
};

// An empty `sent` means that the settings must be refused. An empty address counts as none, and a
// full one wins over the USB path, which is then not sent.
void AtolTest::configuresConnection_data()
{
    QTest::addColumn<QVariantMap>("settings");
    QTest::addColumn<QVariantMap>("sent");

    QTest::newRow("any USB port") << QVariantMap() << QVariantMap{{"Model", "500"}, {"Port", "1"}};
    QTest::newRow("one USB port") << QVariantMap{{"kktIP", ""}, {"kktUSB", "1-2"}}
                                  << QVariantMap{{"Model", "500"}, {"Port", "1"}, {"UsbDevicePath", "1-2"}};
    QTest::newRow("network") << QVariantMap{{"kktIP", "10.0.0.5"}, {"kktPort", "5555"}, {"kktUSB", "1-2"}}
                             << QVariantMap{
                                    {"Model", "500"}, {"Port", "2"}, {"IPAddress", "10.0.0.5"}, {"IPPort", "5555"}};
    QTest::newRow("address without port") << QVariantMap{{"kktIP", "10.0.0.5"}} << QVariantMap();
}

void AtolTest::configuresConnection()
{
    QFETCH(QVariantMap, settings);
    QFETCH(QVariantMap, sent);

    RegistrarBench bench("Atol", settings);
    QCOMPARE(bench.device->valid(), !sent.isEmpty());
    // `value(0)` gives an empty call if nothing was recorded, which is what the row without a port
    // expects.
    QCOMPARE(bench.registrar.calls.value(0).inputs, sent);
}

void AtolTest::checksDeviceAtStart()
{
    QObject parent;
    QVERIFY(!VeskFiscal::create({{"type", "Atol"}}, &parent)->valid());
    QVERIFY(VeskPrinter::create({{"type", "Atol"}}, &parent)->valid());

    RegistrarBench bench("Atol", {{"cashierName", "Киоск"}, {"skipDefaultSNOCheck", "false"}});
    // Init must fail on a default SNO of 0. The warning has to be announced before the run, and
    // the test also fails if it does not come.
    bench.registrar.deviceSettings[50] = 0;
    QTest::ignoreMessage(QtWarningMsg, "Invalid value for device setting 50 (default SNO is not set)");
    QCOMPARE(bench.run("init"), "initFailed");

    // The connection was closed, so the next start checks again.
    bench.registrar.deviceSettings.insert({{50, 2}, {69, 3}});
    // This reading alone makes the difference to the second bench below: with 110 the answer is
    // `None`, and there, where it is left as it is, `Full`.
    bench.registrar.readings["65627"] = 110;
    QCOMPARE(bench.run("init"), "initSuccess");
    // The whole map is compared, so a setting that init changes by mistake shows up here. The
    // values of 50 and 69 that the device already had must survive.
    QCOMPARE(bench.registrar.deviceSettings, (QMap<int, int>{{50, 2}, {62, 1}, {69, 3}, {292, 1}}));
    bench.run("requestDeviceInfo");
    QCOMPARE(bench.contract.answer().markingSupport, MarkingSupport::None);
    QCOMPARE(bench.status(), 0);
    // The last login counts, since init has run twice on this bench. Only the name is among the
    // settings given above.
    QCOMPARE(bench.registrar.callsOf("operator_login").last().inputs,
             QVariantMap({{"1021", "Киоск"}, {"1203", "966797094480"}}));

    // With the check skipped, init succeeds even though the device has no settings at all.
    RegistrarBench unchecked("Atol", {{"skipDefaultSNOCheck", "true"}});
    unchecked.registrar.deviceSettings.clear();
    QCOMPARE(unchecked.run("init"), "initSuccess");
    unchecked.run("requestDeviceInfo");
    QCOMPARE(unchecked.contract.answer().markingSupport, MarkingSupport::Full);
}

void AtolTest::tellsStatus_data()
{
    QTest::addColumn<QVariantMap>("readings");
    QTest::addColumn<QByteArray>("failingCall");
    QTest::addColumn<int>("status");
    QTest::addColumn<ShiftState>("shift");

    // A warning about paper is no fault yet, so the status stays 0.
    QTest::newRow("paper near its end") << QVariantMap{{"65748", true}} << QByteArray() << 0 << ShiftState::Opened;
    // Each bad reading adds its own flag, so one query must report all three together. A shift
    // value of 3 is not known and becomes an error instead of being taken for open or closed.
    QTest::newRow("no paper, cover open, receipt open, unknown shift")
        << QVariantMap{{"65594", false}, {"65595", true}, {"65545", 1}, {"65592", 3}} << QByteArray()
        << int(DeviceStatus::OutOfPaper | DeviceStatus::UnfixableError | DeviceStatus::DocumentOpened)
        << ShiftState::Error;
    // The state of the shift is still told when the printer does not answer: 2 is an expired
    // shift.
    QTest::newRow("printer away") << QVariantMap{{"65605", true}, {"65592", 2}} << QByteArray()
                                  << int(DeviceStatus::NotConnectedAuto) << ShiftState::Expired;
    QTest::newRow("query fails") << QVariantMap() << QByteArray("query_data") << int(DeviceStatus::NotConnectedAuto)
                                 << ShiftState::Error;
}

void AtolTest::tellsStatus()
{
    QFETCH(QVariantMap, readings);
    QFETCH(QByteArray, failingCall);

    RegistrarBench bench("Atol");
    QVERIFY(bench.open());
    // Replaced after `open`, so that the start still sees a healthy device.
    bench.registrar.readings = readings;
    // Two refusals, as the status and the shift are asked for one after the other.
    bench.registrar.fail(failingCall, Fault::Refusal, 2);
    QTEST(bench.status(), "status");
    bench.run("shiftStateCheck");
    QTEST(bench.contract.answer().shiftState, "shift");
}

// `sent` and `checked` name only the entries that matter to the row, and others may be there as
// well. An empty `checked` means that the mark must not be checked at all.
void AtolTest::sendsPositions_data()
{
    QTest::addColumn<Position>("position");
    QTest::addColumn<QByteArray>("operation");
    QTest::addColumn<QVariantMap>("settings");
    QTest::addColumn<QVariantMap>("sent");
    QTest::addColumn<QVariantMap>("checked");

    const QByteArray sale = "printFiscalReceipt";
    const QVariantMap none;
    // An invalid value, which stands for a parameter that must not be sent.
    const QVariant missing;
    // A modifier gets "> " before its name, and its tag 2108 of -1 goes out as 0 in 65851.
    Position modifier = position("Cheese", 11.36, 2, 110);
    modifier.isSub = true;
    modifier.fiscalData.tag2108 = -1;

    QTest::newRow("modifier") << modifier << sale << none
                              << QVariantMap{{"65631", "> Cheese"}, {"65632", 11.36},  {"65633", 2},
                                             {"65569", 4},          {"65851", 0},      {"1212", 1},
                                             {"65634", missing},    {"65760", missing}}
                              << none;
    // Three teas at 10 for 25 in all: the price is 25 / 3 = 8.33 and the discount 30 - 25 = 5. The
    // sum has to be sent as well, because 3 * 8.33 is only 24.99.
    QTest::newRow("discount") << discounted(position("Tea", 10, 3), 25) << sale << none
                              << QVariantMap{{"65632", 8.33}, {"65633", 3}, {"65634", 25}, {"65562", 5}, {"65569", 7}}
                              << none;
    // The rate of 15 is refused in `refusesPositions`. Here it does no harm, because `noVAT`
    // leaves the tax out altogether.
    QTest::newRow("no VAT sent") << position("Tea", 10, 1, 15) << sale << QVariantMap{{"noVAT", "true"}}
                                 << QVariantMap{{"65569", missing}} << none;
    // A sale of a mark that was scanned before starts no new check. The 15 in 65886 therefore is
    // not the registrar's result, which `sendsPositions` sets to 2.
    QTest::newRow("scanned, sold") << markedPosition(
        MarkingType::Permissive,
        60) << sale << none << QVariantMap{{"65760", "04600000000008"}, {"65846", 1}, {"65886", 15}, {"1260", missing}}
                                   << none;
    // A return is checked anew, so the registrar's own result of 2 goes into the line. For a whole
    // piece the check carries neither a quantity nor the flag 65871.
    QTest::newRow("scanned, returned") << markedPosition(MarkingType::Permissive, 60) << QByteArray("fiscalizeReturn")
                                       << none << QVariantMap{{"65846", 3}, {"65886", 2}}
                                       << QVariantMap{{"65760", "04600000000008"},
                                                      {"65846", 3},
                                                      {"65871", missing},
                                                      {"65633", missing}};
    // The price is per litre: 120 / 0.5 = 240. The discount is 150 - 120 = 30. A part of a litre
    // also changes 65846 from 1 to 2, and the check must be told the quantity and the unit.
    QTest::newRow("half a litre, discounted")
        << discounted(markedPosition(MarkingType::OSU, 150, 41, 0.5), 120) << sale << none
        << QVariantMap{{"65632", 240}, {"65633", 0.5}, {"65634", 120}, {"65562", 30},
                       {"65846", 2},   {"65886", 2},   {"65851", 41}}
        << QVariantMap{{"65846", 2}, {"65871", true}, {"65633", 0.5}, {"65851", 41}};
    // 100 / 1.5 is rounded to 66.67, and 1.5 times that is 100.005. The exact sum is sent beside
    // it, and the difference must not pass for a discount.
    QTest::newRow("litres without an even price")
        << markedPosition(MarkingType::Permissive, 100, 41, 1.5) << sale << none
        << QVariantMap{{"65632", 66.67}, {"65634", 100}, {"65562", missing}} << none;
}

void AtolTest::sendsPositions()
{
    QFETCH(Position, position);
    QFETCH(QByteArray, operation);
    QFETCH(QVariantMap, settings);
    QFETCH(QVariantMap, sent);
    QFETCH(QVariantMap, checked);

    RegistrarBench bench("Atol", settings);
    QVERIFY(bench.open());
    // A result other than the 15 of the sold row, so that the table can tell where the value in
    // the line comes from. Three polls make the device wait for it.
    bench.registrar.markResult = 2;
    bench.registrar.markPollsNeeded = 3;
    QCOMPARE(bench.run(operation, FiscalContract::sample({position})), operation + "Success");

    const Registrar::Document receipt = bench.registrar.receipts().first();
    // The registrar keeps money in hundredths, so no rounding can hide in this comparison.
    QCOMPARE(receipt.paid, position.sum().hundredths());
    COMPARE_ENTRIES(receipt.lines.first().inputs, sent);
    // Of these positions only the `OSU` ones carry tag 1260. A tag that was not sent reads as an
    // empty array, so unmarked lines pass as well.
    QCOMPARE(receipt.lines.first().inputs["1260"].toByteArray().isEmpty(),
             position.fiscalData.marked != MarkingType::OSU);
    const QList<Registrar::Call> checks = bench.registrar.callsOf("begin_marking_code_validation");
    QCOMPARE(checks.size(), checked.isEmpty() ? 0 : 1);
    // Without a check, `value(0)` is an empty call and `checked` an empty map, so nothing is left
    // to compare.
    COMPARE_ENTRIES(checks.value(0).inputs, checked);
}

void AtolTest::givesEachMarkedPieceItsLine()
{
    // Three marked bottles for 10 in all. Each needs a line of its own, and 1000 hundredths do not
    // divide by 3, so the lines follow the running totals 333, 667 and 1000: 333, 334 and 333. The
    // unmarked tea stays one line of two.
    Position water = discounted(markedPosition(MarkingType::OSU, 5), 10);
    water.amount = FiscalContract::money(3);

    RegistrarBench bench("Atol");
    QVERIFY(bench.open());
    // The return must split the sum in the same way as the sale, or the lines of the two would not
    // match.
    for (const QByteArray operation : {"printFiscalReceipt", "printFiscalReturnReceipt"}) {
        QCOMPARE(bench.run(operation, FiscalContract::sample({position("Tea", 7, 2), water})), operation + "Success");
        const Registrar::Document receipt = bench.registrar.receipts().last();
        QStringList lines;
        for (const Registrar::Line &line : receipt.lines)
            lines << QString("%1 for %2").arg(line.quantity).arg(line.sum);
        QCOMPARE(lines.join(", "), "2 for 1400, 1 for 333, 1 for 334, 1 for 333");
    }
}

// The status tells how far the receipt got. At 0 the fault was found before anything was opened,
// even if only the second position is bad. `cancelled` means that the receipt had been opened and
// was closed again without being booked.
void AtolTest::refusesPositions_data()
{
    QTest::addColumn<QList<Position>>("positions");
    QTest::addColumn<int>("status");

    const int cancelled = PrintStatus::FDOpened | PrintStatus::FDClosed;
    Position untagged = markedPosition(MarkingType::OSU, 60);
    // An `OSU` mark cannot be sold without this tag, and that is known before the receipt is
    // opened.
    untagged.fiscalData.tag1264.clear();
    Position pieceAndHalf = markedPosition(MarkingType::Permissive, 60);
    // One and a half pieces cannot be split into lines of one marked piece each.
    pieceAndHalf.amount = FiscalContract::money(1.5);

    QTest::newRow("none") << QList<Position>() << 0;
    QTest::newRow("tag missing") << QList{position("Tea", 10), untagged} << 0;
    QTest::newRow("check never ends") << QList{position("Tea", 10), markedPosition(MarkingType::OSU, 60)} << 0;
    QTest::newRow("half a marked piece") << QList{pieceAndHalf} << cancelled;
    QTest::newRow("unknown VAT") << QList{position("Tea", 10), position("Cake", 10, 1, 15)} << cancelled;
}

void AtolTest::refusesPositions()
{
    QFETCH(QList<Position>, positions);
    QFETCH(int, status);

    RegistrarBench bench("Atol");
    QVERIFY(bench.open());
    // One more than the 25 polls after which the device gives up, so a check never ends in time.
    // Rows without a check are not affected.
    bench.registrar.markPollsNeeded = 26;
    QCOMPARE(bench.run("printFiscalReceipt", FiscalContract::sample(positions)), "printFiscalReceiptFailed");
    QCOMPARE(int(bench.contract.answer().printStatus), status);
    // This ties the status to the calls: a receipt may have been opened only where the row expects
    // a cancelled one.
    QCOMPARE(bench.registrar.callNames().contains("open_receipt"), status != 0);
    // However far it got, a refused receipt must be neither booked nor left open, as an open one
    // would block the next guest.
    QVERIFY(bench.registrar.receipts().isEmpty() && !bench.registrar.documentOpen());
}

// `paper` is all that was printed, joined by "|", with square brackets around what is not plain
// text. A receipt shows as its kind, its number and its sum.
void AtolTest::printsOrderData_data()
{
    QTest::addColumn<QByteArray>("operation");
    QTest::addColumn<QVariantMap>("settings");
    QTest::addColumn<QString>("paper");
    QTest::addColumn<int>("textDocuments");

    const QByteArray sale = "printFiscalReceipt";
    // With `orderNumAsText` off, the numbers are printed as pictures under their headings. They
    // follow the receipt without a text document of their own.
    QTest::newRow("after the receipt")
        << sale << QVariantMap{{"orderNumAsText", "false"}}
        << "[sale 2: 345.50]|Thank you|НОМЕР ВАШЕГО ЗАКАЗА|[picture]|НОМЕР ВАШЕГО ЛОКАТОРА|[picture]|[cliche]" << 0;
    // The numbers now stand ahead of the receipt's entry, and as text. Only "Thank you" is left to
    // come after it, and a single text document is begun.
    QTest::newRow("inside the receipt")
        << sale
        << QVariantMap{{"orderNumInsideReceipt", "true"},
                       {"orderNumAsText", "true"},
                       {"printDataInNonFiscalDoc", "true"}}
        << "НОМЕР ВАШЕГО ЗАКАЗА|42|НОМЕР ВАШЕГО ЛОКАТОРА|7|[sale 2: 345.50]|Thank you|[cliche]" << 1;
    // A return leaves out the order number and the greeting, whatever the settings say about where
    // they go.
    QTest::newRow("return") << QByteArray("printFiscalReturnReceipt")
                            << QVariantMap{{"printDataInNonFiscalDoc", "true"}} << "[return 2: 345.50]|[cliche]" << 0;
    // An electronic receipt must leave the paper untouched even if the numbers are wanted inside
    // it.
    QTest::newRow("electronic") << QByteArray("fiscalize") << QVariantMap{{"orderNumInsideReceipt", "true"}} << "" << 0;
}

void AtolTest::printsOrderData()
{
    QFETCH(QByteArray, operation);
    QFETCH(QVariantMap, settings);

    RegistrarBench bench("Atol", settings);
    QVERIFY(bench.open());
    QCOMPARE(bench.run(operation), operation + "Success");
    QTEST(bench.registrar.paper.join('|'), "paper");
    QTEST(bench.registrar.callNames().count("begin_nonfiscal_document"), "textDocuments");
    QVERIFY(!bench.registrar.documentOpen());
}

void AtolTest::scalesNumberToPaper()
{
    RegistrarBench bench("Atol", {{"deviceLineLengthPx", "384"}});
    // With this reading at 0, the width of 384 expected below can be taken from the setting.
    bench.registrar.readings["65602"] = 0;
    QVERIFY(bench.open());
    OperationParams params = FiscalContract::sample();
    // Only the order number is given, so the first picture is the one that is examined. Ten digits
    // are far wider than the usual "42" and must still fit.
    params.templateArgs = {{"orderNum", "1234567890"}};
    QCOMPARE(bench.run("printFiscalReceipt", params), "printFiscalReceiptSuccess");

    const QVariantMap picture = bench.registrar.callsOf("print_pixel_buffer").first().inputs;
    const QByteArray dots = picture["65757"].toByteArray();
    QCOMPARE(picture["65584"].toInt(), 384);
    // The buffer has one byte per dot, so its size must be a whole number of rows of 384.
    QCOMPARE(dots.size() % 384, 0);
    // Some dots are set, but fewer than are not. An empty picture fails this, and so does a filled
    // one.
    QVERIFY(dots.count('\1') > 0 && dots.count('\1') < dots.count('\0'));
}

// 25 polls are the limit: a result at the 25th still counts, and with 26 needed the check is
// cancelled. The last call shows how the check was ended, since each outcome has its own call. An
// `OSU` mark is refused without a single call.
void AtolTest::validatesMark_data()
{
    QTest::addColumn<MarkingType>("marked");
    QTest::addColumn<int>("pollsNeeded");
    QTest::addColumn<int>("result");
    QTest::addColumn<QByteArray>("outcome");
    QTest::addColumn<int>("polls");
    QTest::addColumn<QByteArray>("lastCall");

    const QByteArray failed = "validateMarkFailed";
    QTest::newRow("valid, just in time") << MarkingType::Permissive << 25 << 15 << QByteArray("validateMarkSuccess")
                                         << 25 << QByteArray("accept_marking_code");
    QTest::newRow("declined") << MarkingType::Permissive << 3 << 2 << failed << 3 << QByteArray("decline_marking_code");
    QTest::newRow("too slow") << MarkingType::Permissive << 26 << 15 << failed << 25
                              << QByteArray("cancel_marking_code_validation");
    QTest::newRow("not scanned") << MarkingType::OSU << 1 << 15 << failed << 0 << QByteArray();
}

void AtolTest::validatesMark()
{
    QFETCH(MarkingType, marked);
    QFETCH(int, pollsNeeded);
    QFETCH(int, result);

    RegistrarBench bench("Atol");
    QVERIFY(bench.open());
    bench.registrar.markPollsNeeded = pollsNeeded;
    bench.registrar.markResult = result;
    OperationParams params;
    params.fiscalData = markedPosition(marked, 60).fiscalData;
    // The second round shows that the first has left nothing behind: a check that was not properly
    // ended would get in the way of the next one. The calls are cleared so that each round is
    // counted alone.
    for (int round = 0; round < 2; ++round) {
        bench.registrar.calls.clear();
        QTEST(bench.run("validateMark", params), "outcome");
        const QByteArrayList calls = bench.registrar.callNames();
        QTEST(calls.count("get_marking_code_validation_status"), "polls");
        // Without calls the index is -1, for which `value` gives an empty name.
        QTEST(calls.value(calls.size() - 1), "lastCall");
    }
}

void AtolTest::readsReceiptBack()
{
    RegistrarBench<VeskFiscal> bench("Atol");
    // Set before the shift is opened. The seconds do not come back, as both the QR text and the
    // sale time stop at the minute.
    bench.registrar.clock = QDateTime({2026, 3, 5}, {21, 7, 30});
    QVERIFY(bench.open());
    // The long name must come back in full. The two rates give 1070 * 7 / 107 = 70 and 66.1 * 20 /
    // 120 = 11.02 of VAT.
    OperationParams params
        = FiscalContract::sample({position("Burger with a name of more than thirty-two letters", 1070, 1, 7),
                                  markedPosition(MarkingType::Permissive, 66.1)});
    // Without the guest's address, the shop's own is sent in tag 1008. The return further down
    // keeps the guest's address and must send that.
    params.receiptDeliveryAddress.clear();
    QCOMPARE(bench.run("fiscalize", params), "fiscalizeSuccess");
    QCOMPARE(bench.registrar.callsOf("open_receipt").first().inputs,
             QVariantMap({{"65545", 1}, {"65572", true}, {"1008", "shop@example.com"}}));

    const QVariantMap data = bench.contract.answer().data;
    COMPARE_ENTRIES(data,
                    {{"FDQr", "t=20260305T2107&s=1136.10&fn=9999000000000001&i=2&fp=4026531842&n=1"},
                     {"SaleDateTime", "2026.03.05 21:07"},
                     {"Summ", 1136.1},
                     {"ReceiptType", "ПРИХОД"},
                     {"TaxType", "ОСНО"},
                     {"VatSum7", 70},
                     {"VatSum20", 11.02},
                     {"KKTNum", "00100000000001"},
                     {"Organization", "ООО «Ресторан»"}});
    COMPARE_ENTRIES(data["Payments"].toMap(),
                    {{"PaymentElectronically", 1136.1}, {"PaymentCash", 0}, {"PaymentOther", 0}});
    const QVariantList positions = data["Positions"].toList();
    QCOMPARE(positions.size(), 2);
    COMPARE_ENTRIES(positions[0].toMap(),
                    {{"name", params.positions[0].name},
                     {"price", 1070},
                     {"amount", 1},
                     {"vat", "НДС 7%"},
                     {"measureUnit", "шт."}});
    COMPARE_ENTRIES(positions[1].toMap(), {{"sum", 66.1}, {"markingStatus", "[M+]"}, {"paymentItemSign", "ТМ"}});

    QCOMPARE(bench.run("fiscalizeReturn"), "fiscalizeReturnSuccess");
    QCOMPARE(bench.registrar.callsOf("open_receipt").last().inputs["1008"], "guest@example.com");
    // The return sells nothing at 7%, so that entry must be missing and not be left over from the
    // receipt before.
    COMPARE_ENTRIES(bench.contract.answer().data, {{"ReceiptType", "ВОЗВРАТ ПРИХОДА"}, {"FDNum", 3}, {"VatSum7", {}}});
}

// The link breaks while the receipt is being closed, so the device reports a failure although the
// registrar has booked it. A second try with the same `receiptId` must find that receipt and not
// charge the guest again.
void AtolTest::readsBackReceiptOfEarlierTry()
{
    RegistrarBench<VeskFiscal> bench("Atol");
    QVERIFY(bench.open());
    OperationParams params = FiscalContract::sample();
    params.receiptId = "the guest's";
    bench.registrar.fail("close_receipt", Fault::LostLink);
    QCOMPARE(bench.run("fiscalize", params), "fiscalizeFailed");

    bench.registrar.plugged = true;
    // A new shift lies between the tries, so the receipt has to be found beyond the present shift.
    QCOMPARE(bench.run("shiftClose"), "shiftCloseSuccess");
    QCOMPARE(bench.run("shiftOpen"), "shiftOpenSuccess");
    QCOMPARE(bench.run("fiscalize", params), "fiscalizeSuccess");
    // Still one receipt. Its shift number of 1 below shows that the data are those of the first
    // try and not of a new sale.
    QCOMPARE(bench.registrar.receipts().size(), 1);
    COMPARE_ENTRIES(bench.contract.answer().data, {{"FDNum", 2}, {"ReceiptType", "ПРИХОД"}, {"ShiftNum", 1}});
}

// Reading back is tried three times: two refusals still give data, three do not. A read that
// begins but yields no record at first is repeated too.
void AtolTest::succeedsWithoutReadBack_data()
{
    QTest::addColumn<QByteArray>("call");
    QTest::addColumn<int>("failures");
    QTest::addColumn<bool>("hasData");

    QTest::newRow("third time") << QByteArray("begin_read_records") << 2 << true;
    QTest::newRow("never") << QByteArray("begin_read_records") << 3 << false;
    QTest::newRow("empty at first") << QByteArray("read_next_record") << 1 << true;
}

void AtolTest::succeedsWithoutReadBack()
{
    QFETCH(QByteArray, call);
    QFETCH(int, failures);

    RegistrarBench<VeskFiscal> bench("Atol");
    QVERIFY(bench.open());
    // The receipt is booked by the time it is read back, so a failure there must not turn into a
    // failed sale, and the count of receipts shows that none is repeated. The second round, with
    // the fault set anew, shows that no data remain from the first.
    for (int receipts = 1; receipts <= 2; ++receipts) {
        bench.registrar.fail(call, Fault::Refusal, failures);
        QCOMPARE(bench.run("fiscalize"), "fiscalizeSuccess");
        QTEST(bench.contract.answer().data.contains("FDQr"), "hasData");
        QCOMPARE(bench.registrar.receipts().size(), receipts);
    }
}

void AtolTest::closesShiftWithCounters_data()
{
    QTest::addColumn<QVariantMap>("readings");
    QTest::addColumn<bool>("asJson");
    QTest::addColumn<QVariantMap>("more");

    // Where the report cannot be read back, the counters that were taken before show.
    const QVariantMap standard
        = {{"ShiftReceiptsAmount", 3}, {"ShiftSumGeneral", {}}, {"ShiftIncomeSumVAT20", "189.35"}, {"FDNum", {}}};
    QTest::newRow("records") << QVariantMap{{"65627", 110}, {"65697", 3}} << false << standard;
    QTest::newRow("old format") << QVariantMap{{"65627", 105}, {"65697", 3}} << true
                                << QVariantMap{{"ShiftIncomeSumCash", "0.00"}};
    // The report is number 8: opening, receipt and closing of the first shift are 1 to 3, the
    // second opening is 4 and its three receipts are 5 to 7. The storage has seen 1 + 3 = 4
    // receipts.
    QTest::newRow("old platform, with the report") << QVariantMap{{"65736", false}} << true
                                                   << QVariantMap{{"FDNum", 8},
                                                                  {"ShiftNum", 2},
                                                                  {"FDVer", "1.2"},
                                                                  {"NotTransmittedFDDate", {}},
                                                                  {"FNReceiptsAmount", 4},
                                                                  {"ShiftIncomeSumVAT20", "189.35"},
                                                                  {"ShiftCorrReceiptsAmount", 0},
                                                                  {"FNCorrIncomeCorrAmountSelf", 0}};
}

void AtolTest::closesShiftWithCounters()
{
    QFETCH(QVariantMap, readings);
    QFETCH(QVariantMap, more);

    RegistrarBench<VeskFiscal> bench("Atol");
    bench.registrar.readings = readings;
    QVERIFY(bench.open());
    // Sells or returns one tea for the given sum and tells whether that worked.
    const auto book = [&](const QByteArray &operation, double sum) {
        return bench.run(operation, FiscalContract::sample({position("Tea", sum)})).endsWith("Success");
    };
    // More than 2^32 hundredths in the life of the storage
    QVERIFY(book("fiscalize", 50000000) && bench.registrar.closeShift() && bench.registrar.openShift());
    // The sales add up to 1136.10 and the return is counted apart. The storage also holds the
    // first shift: 50000000 + 1136.10 = 50001136.10.
    QVERIFY(book("fiscalize", 1000) && book("fiscalize", 136.1) && book("fiscalizeReturn", 0.29));

    QCOMPARE(bench.run("shiftClose"), "shiftCloseSuccess");
    QTEST(bench.registrar.callNames().contains("process_json"), "asJson");
    // The first shift was closed at the registrar itself, so this one report is the device's own.
    // Gathering the counters must not print another.
    QCOMPARE(bench.registrar.callsOf("report").size(), 1);
    COMPARE_ENTRIES(bench.contract.answer().data,
                    {{"ShiftIncomeReceiptsAmount", 2},
                     {"ShiftIncomeSumGeneral", "1136.10"},
                     {"ShiftIncomeReturnSumElectronically", "0.29"},
                     {"FNIncomeSumGeneral", "50001136.10"}});
    COMPARE_ENTRIES(bench.contract.answer().data, more);
}

void AtolTest::printsMissingReportsLater()
{
    RegistrarBench bench("Atol", {{"printMissingReports", "true"}});
    QVERIFY(bench.open());
    // Refuses each call whose 65546 is 23 and lets the others through, for as long as the function
    // is set.
    bench.registrar.fault
        = [](const Registrar::Call &call) { return call.inputs["65546"] == 23 ? Fault::Refusal : Fault::None; };
    // The operation fails although the shift is closed by then, so a caller cannot conclude from
    // the failure that the shift is still open.
    QCOMPARE(bench.run("shiftClose"), "shiftCloseFailed");
    QCOMPARE(bench.registrar.shift, Registrar::Shift::Closed);
    // Maintenance meets the same refusal and must keep reporting the open document, so that it is
    // tried again later.
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceError");
    QCOMPARE(bench.status(), int(DeviceStatus::DocumentOpened));

    bench.registrar.fault = {};
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");
    QCOMPARE(bench.status(), 0);
    // The closing report is there once: maintenance has printed what was missing and has not
    // closed the shift a second time.
    QCOMPARE(bench.registrar.paper, QStringList({"[shift closing 2]", "[cliche]", "[missing reports]", "[cliche]"}));
}

void AtolTest::printsSummary()
{
    // Three pieces for 25: the line shows 8.33 * 3.00 = 24.99, but the total counts the full 25,
    // so 296296.29 + 25 = 296321.29. The VAT of 20% is 296296.29 / 6 = 49382.72. The free gift is
    // listed but adds no line for its rate of 10%.
    Position modifier = discounted(position("Cheese", 10, 3, -1), 25);
    modifier.isSub = true;
    const OperationParams params
        = FiscalContract::sample({position("Banquet", 98765.43, 3), modifier, position("Gift", 0, 1, 10)});
    const QStringList summary = {
        "КАССОВЫЙ ЧЕК",
        "Banquet",
        "98765.43 * 3.00 =296296.29",
        "ТОВАР                                     ПРЕДОПЛАТА 100%",
        ">Cheese",
        "8.33 * 3.00 =24.99",
        "СКИДКА                                     =5.00",
        "ТОВАР                                     ПРЕДОПЛАТА 100%",
        "Gift",
        "0.00 * 1.00 =0.00",
        "ТОВАР                                     ПРЕДОПЛАТА 100%",
        "ИТОГ 296321.29 296321.29",
        "------------------------------------------------",
        "Card                                                   296321.29",
        "------------------------------------------------",
        "Сумма без НДС                              25.00",
        "Сумма НДС 20%                           49382.72",
        "------------------------------------------------",
        "Thank you",
        "НОМЕР ВАШЕГО ЗАКАЗА",
        "42",
        "[cliche]",
    };

    RegistrarBench<VeskPrinter> bench("Atol");
    QVERIFY(bench.open());
    // Both operations must print the same text, so one expected list serves for both.
    for (const QByteArray operation : {"printReturnReceipt", "printReceipt"}) {
        QCOMPARE(bench.run(operation, params), operation + "Success");
        // Takes the paper away while comparing it, so that the next check starts with an empty
        // one.
        QCOMPARE(std::exchange(bench.registrar.paper, {}), summary);
        // With an amount of 0 there is no price per piece to work out from the sum. This must be
        // noticed before the first line is printed, as the empty paper shows.
        QCOMPARE(bench.run(operation, FiscalContract::sample({discounted(position("Tea", 5, 0), 4)})),
                 operation + "Failed");
        QCOMPARE(bench.registrar.paper, QStringList());
    }

    // The refusal leaves a document open halfway. The status has to show it, and maintenance has
    // to end it.
    bench.registrar.fail("print_text");
    QCOMPARE(bench.run("printReceipt"), "printReceiptFailed");
    QCOMPARE(bench.status(), int(DeviceStatus::DocumentOpened));
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");
    QCOMPARE(bench.status(), 0);
}

void AtolTest::printsTextAndBarcodes()
{
    RegistrarBench bench("Atol", {{"defaultQrScale", "6"}});
    QVERIFY(bench.open());
    // Has a barcode but no text, so printing lines fails while printing the barcode works.
    OperationParams bare;
    bare.barcodeType = BarcodeType::Ean13;
    bare.barcode = "4600000000008";
    QCOMPARE(bench.run("printTextLines", bare), "printTextLinesFailed");
    QCOMPARE(bench.run("printTextLines"), "printTextLinesSuccess");
    QCOMPARE(bench.run("printBarcode"), "printBarcodeSuccess");
    QCOMPARE(bench.run("printBarcode", bare), "printBarcodeSuccess");
    // The empty entries between the bars are blank lines. The failed first run has left nothing on
    // the paper, not even a cliche.
    QCOMPARE(bench.registrar.paper.join('|'),
             "first line|second line|[cliche]"
             "||Scan me||[QR https://example.com/pay]|||to pay||[cliche]"
             "||[EAN-13 4600000000008]||[cliche]");
    // The first barcode is the QR code, whose size must come from `defaultQrScale`.
    QCOMPARE(bench.registrar.callsOf("print_barcode").first().inputs["65574"], 6);

    // So many refusals that no text gets through in the runs below. The lines then fail, but the
    // barcode still succeeds without the words around it, as the code is what matters there.
    bench.registrar.fail("print_text", Fault::Refusal, 100);
    QTest::ignoreMessage(
        QtCriticalMsg,
        "Atol: Could not print a string list (Error code 1 - Устройство отказалось выполнить эту команду)");
    QCOMPARE(bench.run("printTextLines"), "printTextLinesFailed");
    QCOMPARE(bench.run("printBarcode"), "printBarcodeSuccess");
    bench.registrar.fail("print_barcode");
    QCOMPARE(bench.run("printBarcode"), "printBarcodeFailed");
    // After these failures too, no document may be left open.
    QCOMPARE(bench.status(), 0);
}

// The class with `Q_OBJECT` is defined in a source file and not in a header, so the output of moc
// has to be included at the end, or the program does not link.
QTEST_MAIN(AtolTest)

#include "atoltest.moc"
