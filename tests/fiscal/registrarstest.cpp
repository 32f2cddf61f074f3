/*
 * Puts the drivers for three registrar types through receipts, against a simulated registrar that
 * can be unplugged or made to fail at a chosen library call. Most tests build a RegistrarBench,
 * which resets the simulation and calls the driver directly; the last one goes through the whole
 * backend and its client. The recurring question is whether a sale is registered exactly once, so
 * what the driver answers is compared with the receipts that the simulated storage holds. Tests
 * that try a receipt again pass the same `receiptId`.
 */
#include "backendclient.h"
#include "logrecorder.h"
#include "receiptsums.h"
#include "registrarbench.h"

#include <QRandomGenerator>
#include <QRegularExpression>

using namespace veskfp;
using Fault = Registrar::Fault;
using Operations = FiscalPrinter::Operations;

// Each name is both the `type` in the settings from which the driver is created and the key of the
// simulated registrar that it talks to.
static const char *const types[] = {"Atol", "Shtrikh", "RRElectro"};
// registersEachSaleOnce draws an index below 4 from this list, so a fifth entry would need a
// higher bound there.
static const char *const receiptOperations[]
    = {"printFiscalReceipt", "printFiscalReturnReceipt", "fiscalize", "fiscalizeReturn"};
// Fault::None is left out, because the tests take every entry as a way to fail.
static const Fault faults[]
    = {Fault::Refusal, Fault::LostAnswer, Fault::LostLink, Fault::PaperOut, Fault::Restart, Fault::Exception};

/// What the drivers behind vendor libraries have in common.
class RegistrarsTest : public QObject
{
    Q_OBJECT

private slots:
    void keepsTheContract_data() { addTypes(); }
    void keepsTheContract();
    void halvesOfAtolKeepTheContract();
    void tellsWhetherReceiptIsRegistered_data();
    void tellsWhetherReceiptIsRegistered();
    void leavesReceiptOfEarlierRunInDoubt_data() { addTypes(); }
    void leavesReceiptOfEarlierRunInDoubt();
    void leavesReceiptOfReplacedStorageInDoubt_data() { addTypes(); }
    void leavesReceiptOfReplacedStorageInDoubt();
    void takesNoLaterDocumentForTheReceipt_data() { addTypes(); }
    void takesNoLaterDocumentForTheReceipt();
    void takesNoDocumentOfStaffForTheReceipt_data() { addTypes(); }
    void takesNoDocumentOfStaffForTheReceipt();
    void registersEachSaleOnce_data() { addTypes(); }
    void registersEachSaleOnce();
    void refusesPriceOfNoQuantity_data() { addTypes(); }
    void refusesPriceOfNoQuantity();
    void tellsWhatItNeverRegisters_data() { addTypes(); }
    void tellsWhatItNeverRegisters();
    void worksADayBehindTheBackend_data() { addTypes(); }
    void worksADayBehindTheBackend();

private:
    static void addTypes();
    template <class Device> static void failEachCall(const QString &type, const QByteArray &operation);
};

// The positions come to 270 + 60 + 99.90 = 429.90, the 42990 hundredths that failEachCall expects
// as paid. The discounted sum of 270 replaces 2 × 150, and the measure of 0.5 does not halve the
// 60.
static OperationParams mixedReceipt()
{
    return FiscalContract::sample({discounted(FiscalContract::position("Burger", 150, 2), 270),
                                   markedPosition(MarkingType::OSU, 60, 41, 0.5),
                                   markedPosition(MarkingType::Permissive, 99.9)});
}

// Gives a test one row for each type, so it runs three times. It has to be called from a `_data`
// function, since QtTest takes columns and rows only while it sets up the data.
void RegistrarsTest::addTypes()
{
    QTest::addColumn<QString>("type");
    for (const char *type : types)
        QTest::newRow(type) << type;
}

// One driver runs all operations unplugged, plugged in and unplugged again. The order matters for
// Atol: its init fails without a device at first, but succeeds without one after it has been
// initialised once.
void RegistrarsTest::keepsTheContract()
{
    QFETCH(QString, type);
    const bool atol = type == "Atol";
    // These never talk to the device.
    const QByteArrayList idleSuccesses = atol ? QByteArrayList{"initSuccess"} : QByteArrayList{"printReceiptSuccess"};

    const LogRecorder log;
    RegistrarBench bench(type);
    QVERIFY(bench.device->valid());
    bench.registrar.plugged = false;
    bench.contract.runsEveryOperation();
    QCOMPARE(bench.contract.successes(), atol ? QByteArrayList() : idleSuccesses);

    bench.registrar.plugged = true;
    bench.contract.runsEveryOperation();
    QCOMPARE(bench.contract.failures(),
             atol ? QByteArrayList({"printTemplateDocumentFailed"})
                  : QByteArrayList({"validateMarkFailed", "printTemplateDocumentFailed"}));
    // One receipt for each of the four entries of receiptOperations, and no shift left open behind
    // them.
    QCOMPARE(bench.registrar.receipts().size(), 4);
    QCOMPARE(bench.registrar.shift, Registrar::Shift::Closed);

    bench.registrar.plugged = false;
    bench.contract.runsEveryOperation();
    QCOMPARE(bench.contract.successes(), idleSuccesses);
    QCOMPARE(log.count("730195"), 0); // the password
}

// The Atol drivers that only register or only print go through the same contract. In the second
// run every library call is refused, and init alone may still succeed, because the driver is
// initialised by then.
void RegistrarsTest::halvesOfAtolKeepTheContract()
{
    const LogRecorder log;
    // The bench is a temporary that lives until the call ends. A failed QCOMPARE returns from the
    // lambda only, so the second driver is checked even when the first one fails.
    const auto check = [](auto &&bench, const QByteArrayList &failures) {
        bench.contract.runsEveryOperation();
        QCOMPARE(bench.contract.failures(), failures);
        bench.registrar.fault = [](const Registrar::Call &) { return Fault::Refusal; };
        bench.contract.runsEveryOperation();
        QCOMPARE(bench.contract.successes(), QByteArrayList{"initSuccess"});
    };
    check(RegistrarBench<VeskFiscal>("Atol"), {});
    check(RegistrarBench<VeskPrinter>("Atol"), {"printTemplateDocumentFailed"});
}

// Makes 4 operations × 3 types = 12 rows for the combined driver, and 2 more for VeskFiscal with
// the operations that put nothing on paper.
void RegistrarsTest::tellsWhetherReceiptIsRegistered_data()
{
    QTest::addColumn<QString>("type");
    QTest::addColumn<QByteArray>("operation");
    QTest::addColumn<bool>("fiscalOnly");

    for (const char *operation : receiptOperations) {
        for (const char *type : types)
            QTest::addRow("%s %s", type, operation) << type << QByteArray(operation) << false;
    }
    for (const char *operation : {"fiscalize", "fiscalizeReturn"})
        QTest::addRow("Atol, fiscal only, %s", operation) << "Atol" << QByteArray(operation) << true;
}

void RegistrarsTest::tellsWhetherReceiptIsRegistered()
{
    QFETCH(QString, type);
    QFETCH(QByteArray, operation);
    QFETCH(bool, fiscalOnly);

    if (fiscalOnly)
        failEachCall<VeskFiscal>(type, operation);
    else
        failEachCall<VeskFiscalPrinter>(type, operation);
}

/// Each library call of the receipt fails in turn, in every way. The kiosk tries a receipt again when it is told
/// neither of a success nor of `FDFiscalized`.
template <class Device> void RegistrarsTest::failEachCall(const QString &type, const QByteArray &operation)
{
    OperationParams params = mixedReceipt();
    params.receiptId = "the guest's";
    const QVariantMap settings = {{"orderNumAsText", "true"}};
    // A receipt without faults gives the list of library calls to go through. The block ends this
    // bench before the next one is built, since both share the registrar of this type and the
    // constructor resets it.
    QByteArrayList calls;
    {
        const LogRecorder log;
        RegistrarBench<Device> bench(type, settings);
        QVERIFY(bench.open());
        QCOMPARE(bench.run(operation, params), operation + "Success");
        calls = bench.registrar.callNames();
    }

    // Every pair of call and fault gets a new bench, so that no failure can influence the next. A
    // receipt of 20 calls would make 20 × 6 = 120 rounds.
    for (int failing = 0; failing < calls.size(); ++failing) {
        for (const Fault fault : faults) {
            const QByteArray where = calls[failing] + ", call " + QByteArray::number(failing) + ", fault "
                + QByteArray::number(int(fault));
            const LogRecorder log;
            RegistrarBench<Device> bench(type, settings);
            Registrar &registrar = bench.registrar;
            QVERIFY(bench.open());
            // The fault is tied to the position of a call and not to its name, as a receipt may
            // make the same call several times. open() has emptied the list, so `failing` = 0 hits
            // the call that brings its length to 1. From there the list only grows, so the fault
            // comes once and the repair below runs undisturbed.
            registrar.fault
                = [&](const Registrar::Call &) { return registrar.calls.size() == failing + 1 ? fault : Fault::None; };
            const bool told = bench.run(operation, params).endsWith("Success")
                || bench.contract.answer().printStatus & PrintStatus::FDFiscalized;

            // Only a link that breaks while the receipt is closed leaves the driver in the dark.
            const bool closing = calls[failing] == "close_receipt" || calls[failing] == "FNCloseCheckEx";
            QVERIFY2(registrar.receipts().size() == int(told || (closing && fault == Fault::LostLink)), where);

            // Undoes by hand what a person would: the cable and the paper. The rest, such as a
            // document that is still open, is for selfMaintenance to clear until the status is 0.
            registrar.plugged = registrar.hasPaper = true;
            if (bench.status() != 0)
                QVERIFY2(bench.run("selfMaintenance") == "selfMaintenanceSuccess", where);
            QVERIFY2(bench.status() == 0, where);
            // Closing and opening the shift puts later documents behind the receipt before the
            // second try. The driver must still work out what happened: after a link lost at the
            // closing it answers with success and adds nothing, otherwise it registers the receipt
            // now.
            if (!told) {
                QVERIFY2(bench.run("shiftClose") == "shiftCloseSuccess" && bench.run("shiftOpen") == "shiftOpenSuccess",
                         where);
                QVERIFY2(bench.run(operation, params) == operation + "Success", where);
            }
            QVERIFY2(registrar.receipts().size() == 1, where);
            QVERIFY2(registrar.receipts()[0].paid == 42990 && registrar.receipts()[0].lines.size() == 3, where);
        }
    }
}

// The doubt comes in with the parameters, and this driver has not tried the receipt itself. It
// must not guess: it fails with InDoubt and registers nothing.
void RegistrarsTest::leavesReceiptOfEarlierRunInDoubt()
{
    QFETCH(QString, type);

    RegistrarBench bench(type);
    QVERIFY(bench.open());
    OperationParams params = FiscalContract::sample();
    params.isInDoubt = true;
    QCOMPARE(bench.run("printFiscalReturnReceipt", params), "printFiscalReturnReceiptFailed");
    QVERIFY(bench.contract.answer().printStatus.testFlag(PrintStatus::InDoubt));
    QVERIFY(bench.registrar.receipts().isEmpty());
}

// A new fiscal storage counts its documents from 1.
void RegistrarsTest::leavesReceiptOfReplacedStorageInDoubt()
{
    QFETCH(QString, type);

    RegistrarBench bench(type);
    Registrar &registrar = bench.registrar;
    QVERIFY(bench.open());
    QCOMPARE(bench.run("printFiscalReceipt"), "printFiscalReceiptSuccess");
    registrar.fault = [](const Registrar::Call &call) {
        return call.name == "close_receipt" || call.name == "FNCloseCheckEx" ? Fault::LostLink : Fault::None;
    };
    OperationParams params = FiscalContract::sample();
    params.receiptId = "the guest's";
    QCOMPARE(bench.run("printFiscalReceipt", params), "printFiscalReceiptFailed");

    registrar.fault = {};
    registrar.plugged = true;
    // The storage held the shift opening 1 and the receipts 2 and 3. Only the opening is left, so
    // the last number falls from 3 to 1. The driver must not conclude from this that the receipt
    // was never registered and print it again.
    registrar.storage = registrar.storage.mid(0, 1);
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");
    QCOMPARE(bench.run("printFiscalReceipt", params), "printFiscalReceiptFailed");
    QVERIFY(bench.contract.answer().printStatus.testFlag(PrintStatus::InDoubt));
    QVERIFY(registrar.receipts().isEmpty());
}

// The number cannot be read when the shift is closed, which raises it.
void RegistrarsTest::takesNoLaterDocumentForTheReceipt()
{
    QFETCH(QString, type);

    RegistrarBench bench(type);
    QVERIFY(bench.open());
    // The inner lambda copies `calls`, because the fault is asked for long after the temporary
    // list given to `refuse` is gone.
    const auto refuse = [&bench](const QByteArrayList &calls) {
        bench.registrar.fault
            = [calls](const Registrar::Call &call) { return calls.contains(call.name) ? Fault::Refusal : Fault::None; };
    };
    OperationParams params = FiscalContract::sample();
    params.receiptId = "the guest's";
    refuse({"close_receipt", "FNCloseCheckEx"});
    QCOMPARE(bench.run("printFiscalReceipt", params), "printFiscalReceiptFailed");
    refuse({});
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");
    // The closing adds a document whose number the driver cannot read. Later it finds more
    // documents than it knows of, and the refused receipt could be one of them, so InDoubt is the
    // only answer left.
    refuse({"fn_query_data", "FNGetDocumentAsString"});
    QCOMPARE(bench.run("shiftClose"), "shiftCloseSuccess");
    refuse({});
    QCOMPARE(bench.run("shiftOpen"), "shiftOpenSuccess");

    QCOMPARE(bench.run("printFiscalReceipt", params), "printFiscalReceiptFailed");
    QVERIFY(bench.contract.answer().printStatus.testFlag(PrintStatus::InDoubt));
}

void RegistrarsTest::takesNoDocumentOfStaffForTheReceipt()
{
    QFETCH(QString, type);

    RegistrarBench bench(type);
    Registrar &registrar = bench.registrar;
    QVERIFY(bench.open());
    OperationParams params = FiscalContract::sample();
    params.receiptId = "the guest's";
    registrar.fail(type == "Atol" ? "close_receipt" : "FNCloseCheckEx");
    QCOMPARE(bench.run("printFiscalReceipt", params), "printFiscalReceiptFailed");
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");

    // Closes the shift behind the driver's back, by changing the registrar itself. The copied
    // document takes the next number, so the storage grows by one just as it would with the
    // receipt, and no call of the driver explains it.
    registrar.shift = Registrar::Shift::Closed;
    Registrar::Document closing = registrar.storage.last();
    closing.kind = Registrar::Kind::ShiftClosing;
    ++closing.number;
    registrar.storage.append(closing);
    QCOMPARE(bench.run("shiftOpen"), "shiftOpenSuccess");
    QCOMPARE(bench.run("printFiscalReceipt", params), "printFiscalReceiptFailed");
    QVERIFY(bench.contract.answer().printStatus.testFlag(PrintStatus::InDoubt));
}

// Several faults in one receipt, and in the repair after it, with a driver that keeps what the last ones left behind.
void RegistrarsTest::registersEachSaleOnce()
{
    QFETCH(QString, type);

    RegistrarBench bench(type, {{"orderNumAsText", "true"}, {"printDataInNonFiscalDoc", "true"}});
    Registrar &registrar = bench.registrar;
    QVERIFY(bench.open());
    // The fixed seed repeats the same draws in each run, so a failure can be reproduced. On
    // average one library call in twelve fails, in one of the six ways.
    QRandomGenerator random(16);
    registrar.fault = [&](const Registrar::Call &) {
        return random.bounded(12) == 0 ? faults[random.bounded(int(std::size(faults)))] : Fault::None;
    };

    int failures = 0;
    for (int sale = 1; sale <= 150; ++sale) {
        OperationParams params = FiscalContract::sample(
            {FiscalContract::position("Burger", sale + 0.29, 3), markedPosition(MarkingType::OSU, 60)});
        params.receiptId = QString::number(sale);
        const QByteArray operation = receiptOperations[random.bounded(4)];
        // Behaves like the kiosk: the same parameters are tried again until the driver reports the
        // receipt as registered.
        for (bool registered = false; !registered;) {
            registrar.calls.clear();
            const LogRecorder log;
            registered = bench.run(operation, params).endsWith("Success")
                || bench.contract.answer().printStatus & PrintStatus::FDFiscalized;
            // Here the test plays the staff. The storage held `sale` - 1 receipts before this
            // sale, so `sale` of them mean that it went through. If not, the changed `receiptId`
            // makes the next try a new receipt.
            if (log.count("staff must check") > 0) {
                registered = registrar.receipts().size() == sale;
                params.receiptId += " again";
            }
            failures += !registered;
            QVERIFY(failures < 5000);
            // Faults also strike during the repair, so it may take several attempts. The limits of
            // 100 and 5000 turn a driver that never recovers into a failed test instead of an
            // endless loop.
            for (int attempts = 0; bench.status() != 0; ++attempts) {
                QVERIFY(attempts < 100);
                registrar.plugged = registrar.hasPaper = true;
                bench.run("selfMaintenance");
            }
        }
        QCOMPARE(registrar.receipts().size(), sale);
        const Registrar::Document receipt = registrar.receipts().last();
        // For sale 1 this is 3 × 1.29 + 60 = 63.87, or 6387 hundredths. The sum rises with each
        // sale, so an earlier receipt cannot pass for this one.
        QCOMPARE(receipt.paid, positionsTotal(params.positions).hundredths());
        QCOMPARE(receipt.kind == Registrar::Kind::Return, operation.contains("Return"));
    }
    QVERIFY(failures > 0);
}

// The tea has a sum of 40 for a quantity of 0, the marked goods a price of 60 for a measure of 0.
// The good burger must not save such a receipt: the driver refuses it whole, logs the reason once
// and leaves no document open.
void RegistrarsTest::refusesPriceOfNoQuantity()
{
    QFETCH(QString, type);

    const Position burger = FiscalContract::position("Burger", 150);
    const Position noAmount = discounted(FiscalContract::position("Tea", 50, 0), 40);
    const Position noMeasure = markedPosition(type == "Atol" ? MarkingType::Permissive : MarkingType::OSU, 60, 41, 0);
    for (const Position &position : {noAmount, noMeasure}) {
        RegistrarBench bench(type);
        QVERIFY(bench.open());
        const LogRecorder log;
        QCOMPARE(bench.run("printFiscalReceipt", FiscalContract::sample({burger, position})),
                 "printFiscalReceiptFailed");
        QCOMPARE(log.count("without a quantity"), 1);
        QVERIFY(bench.registrar.receipts().isEmpty() && !bench.registrar.documentOpen());
    }
}

// Does not say which of the two receipts a driver should accept. It demands that canRegister()
// foretells the result, for sales and for returns, so a driver may refuse a zero sum as long as it
// says so beforehand.
void RegistrarsTest::tellsWhatItNeverRegisters()
{
    QFETCH(QString, type);

    OperationParams gift = FiscalContract::sample({discounted(FiscalContract::position("Doughnut", 89), 0)});
    OperationParams paidWithPoints = gift;
    gift.payments.clear();
    paidWithPoints.payments = {{"Points", FiscalContract::money(89), false}};
    const LogRecorder log;
    RegistrarBench bench(type);
    QVERIFY(bench.open());
    for (const OperationParams &params : {gift, paidWithPoints}) {
        for (const QByteArray operation : {"printFiscalReceipt", "printFiscalReturnReceipt"})
            QCOMPARE(bench.run(operation, params) == operation + "Success", bench.device->canRegister(params));
    }
}

void RegistrarsTest::worksADayBehindTheBackend()
{
    QFETCH(QString, type);

    const LogRecorder log;
    Registrar &registrar = Registrar::of(type) = Registrar();
    VeskFPBackend backend;
    BackendClient client(&backend);
    // Removes the event that it finds, so a second wait for the same event needs a new one.
    const auto comes = [&](const QString &event) {
        return QTest::qWaitFor([&] { return client.events.removeAll(event) > 0; }, 20000);
    };
    const auto becomes = [&](DeviceStatuses status) {
        return QTest::qWaitFor([&] { return client.statuses.value("till", DeviceStatus::NotInitialized) == status; },
                               20000);
    };
    const auto succeeds = [&](Operations op) {
        const QString name = QMetaEnum::fromType<Operations>().valueToKey(int(op));
        backend.startOperation(op, mixedReceipt());
        return comes(name + " till=1");
    };
    // Starting is tried again until it succeeds, as the device may not be ready yet. Each try
    // throws away all events that have gathered, so an event that a test still needs has to be
    // awaited before this.
    const auto startsSession = [&] {
        return QTest::qWaitFor(
            [&] {
                backend.sessionStart();
                return QTest::qWaitFor([&] { return !client.events.filter("started").isEmpty(); }, 20000)
                    && std::exchange(client.events, {}).contains("started 1");
            },
            20000);
    };

    backend.addDevices({{"till", registrarSettings(type)}});
    // Reaches only timers that exist by now, so it has to come after addDevices().
    shortenTimers(backend);
    QVERIFY(comes("added 0: till") && comes("shifts till=Closed"));
    backend.setActiveDevice("till");
    QVERIFY(startsSession());
    for (const Operations op : {Operations::ShiftOpen, Operations::PrintFiscalReceipt, Operations::Fiscalize,
                                Operations::PrintTextLines, Operations::PrintBarcode, Operations::PrintXReport})
        QVERIFY(succeeds(op));

    // The cable is pulled in the middle of a receipt, which stays open in the device.
    registrar.fail(type == "Atol" ? "registration" : "FNOperation", Fault::LostLink);
    backend.startOperation(Operations::PrintFiscalReceipt, mixedReceipt());
    QVERIFY(comes("PrintFiscalReceipt till=0"));
    QVERIFY(!(client.lastResult.results["till"].status & PrintStatus::FDFiscalized));
    QVERIFY(becomes(type == "Atol" ? DeviceStatus::NotConnectedAuto : DeviceStatus::NotConnected));
    QVERIFY(registrar.documentOpen());
    // Only the cable is put back and no operation is started. The backend has to notice this by
    // itself, reach OK and get rid of the half-finished receipt.
    registrar.plugged = true;
    QVERIFY(becomes(DeviceStatus::OK));
    QVERIFY(!registrar.documentOpen());

    QVERIFY(startsSession());
    QVERIFY(succeeds(Operations::PrintFiscalReturnReceipt));
    backend.sessionEnd();
    QVERIFY(comes("ended 1"));

    registrar.shift = Registrar::Shift::Expired;
    QVERIFY(comes("shifts till=Expired"));
    QVERIFY(startsSession());
    QVERIFY(succeeds(Operations::ShiftClose));
    // The number 3 is absent from the paper because Fiscalize registers without printing; it is
    // `storage[2]`, checked below. The X report takes no number, and the interrupted receipt has
    // left none either, so the return is 4 and the closing 5.
    QCOMPARE(registrar.paper.filter(QRegularExpression("^\\[(shift|sale|return|X)")),
             QStringList(
                 {"[shift opening 1]", "[sale 2: 429.90]", "[X report]", "[return 4: 429.90]", "[shift closing 5]"}));
    QVERIFY(registrar.storage[2].electronic);
}

QTEST_MAIN(RegistrarsTest)

#include "registrarstest.moc"
