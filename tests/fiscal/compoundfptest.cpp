/*
 * Tests the compound device, which registers with a fiscal part and prints with a printer part.
 * Some tests create the device and drive it directly through FiscalContract; the others go through
 * the whole backend with Till, which adds one device named "a", opens a session and waits for each
 * result. The print service keeps its printouts, so tests can compare what was registered with
 * what came out on paper. The service and the shared Atol registrar outlive a single test, so both
 * are set up anew before each one.
 */
#include "backendclient.h"
#include "logrecorder.h"
#include "printservice.h"
#include "raregister.h"
#include "registrarbench.h"

using namespace veskfp;
using Operations = FiscalPrinter::Operations;

// Compared for equality, so it also demands that no printing flag is set: the document is
// registered, but its printout is not reported.
static const PrintStatuses registered = PrintStatus::FDOpened | PrintStatus::FDClosed | PrintStatus::FDFiscalized;

static QVariantMap ofType(const char *type)
{
    return {{"type", type}};
}

static QVariantMap compound(const QVariantMap &fiscal, const QVariantMap &printer)
{
    return {{"type", "Compound"}, {"fiscal", fiscal}, {"printer", printer}};
}

/// The backend with one compound device, as the kiosk uses it.
struct Till {
    // The shift states are awaited first, as a sign that the device has been polled. If they never
    // come, no session is started.
    [[nodiscard]] bool open(const QVariantMap &fiscal, const QVariantMap &printer)
    {
        backend.addDevices({{"a", compound(fiscal, printer)}});
        return waitFor([this] { return !client.events.filter("shifts").isEmpty(); }) && startSession();
    }

    // Waits for the session only. The result of choosing the active device is not awaited.
    [[nodiscard]] bool startSession()
    {
        backend.sessionStart();
        if (!waitFor([this] { return backend.sessionActive(); }))
            return false;
        backend.setActiveDevice("a");
        return true;
    }

    OperationResultCacheEntity run(Operations op, const OperationParams &params = FiscalContract::sample())
    {
        // Without this reset the result of the operation before would end the wait at once and be
        // taken for the new one.
        client.lastResult = {};
        backend.startOperation(op, params);
        waitFor([this] { return !client.lastResult.results.isEmpty(); });
        // After a timeout there is no entry for the device and a default one is returned.
        return client.lastResult.results.value("a");
    }

    // Events are processed while waiting, which the signals of the backend need. False means that
    // 30 seconds have passed in vain.
    static bool waitFor(const std::function<bool()> &condition) { return QTest::qWaitFor(condition, 30000); }

    // The client connects to the backend in its constructor, so the backend has to be declared
    // first. It is then also destroyed last.
    VeskFPBackend backend;
    BackendClient client{&backend};
};

class CompoundFpTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void answersEveryOperationOnce();
    void sendsEachOperationToItsPart();
    void canWhatItsPartsCan();
    void refusesBadParts();
    void printsWhatWasRegistered();
    void refundsAtArmenianRegister_data();
    void refundsAtArmenianRegister();
    void showsEachSaudiInvoice();
    void tellsHowFarReceiptGot();
    void needsBothParts();

private:
    PrintService m_service;
};

// Qt Test calls this before every test function and every data row.
void CompoundFpTest::init()
{
    // The registrar is reached through a static function, so receipts and faults of one test would
    // otherwise be seen by the next.
    Registrar::of("Atol") = Registrar();
    QVERIFY(m_service.start());
}

void CompoundFpTest::answersEveryOperationOnce()
{
    QObject parent;
    FiscalContract contract(*VeskFiscalPrinter::create(compound(ofType("Dummy"), m_service.settings()), &parent));
    contract.runsEveryOperation();
    QCOMPARE(contract.failures(), QByteArrayList{"printTemplateDocumentFailed"}); // it names no template

    // With the print service gone, only operations that can do without the printer may succeed.
    m_service.stop();
    OperationParams params = FiscalContract::sample();
    params.printReport = true;
    // A Z report that cannot be printed is only warned about. Closing the shift is still in the
    // list of successes below.
    QTest::ignoreMessage(QtWarningMsg, "CompoundFP: Failed to print Z report");
    contract.runsEveryOperation(params);
    QCOMPARE(contract.successes(),
             QByteArrayList({"shiftOpenSuccess", "validateMarkSuccess", "fiscalizeSuccess", "fiscalizeReturnSuccess",
                             "printXReportSuccess", "shiftCloseSuccess"}));
}

// The dummy parts log what they are asked to do, so counting log lines by prefix shows which part
// got an operation. The X report reaches neither.
void CompoundFpTest::sendsEachOperationToItsPart()
{
    const struct {
        Operations op;
        int fiscal;
        int printer;
    } routes[] = {
        {Operations::Fiscalize, 1, 0},
        {Operations::FiscalizeReturn, 1, 0},
        {Operations::PrintReceipt, 0, 1},
        {Operations::PrintFiscalReceipt, 1, 1},
        {Operations::PrintFiscalReturnReceipt, 1, 1},
        {Operations::PrintTemplateDocument, 0, 1},
        {Operations::PrintTextLines, 0, 1},
        {Operations::PrintXReport, 0, 0},
        {Operations::PrintBarcode, 0, 1},
        {Operations::ValidateMark, 1, 0},
        {Operations::ClearMarkingTable, 1, 0},
    };
    Till till;
    QVERIFY(till.open(ofType("Dummy"), ofType("Dummy")));
    for (const auto &[op, fiscal, printer] : routes) {
        // A new recorder for each operation starts the counts from zero.
        const LogRecorder log;
        QVERIFY(till.run(op).success);
        QCOMPARE(log.count("DummyFiscal:"), fiscal);
        QCOMPARE(log.count("DummyPrinter:"), printer);
        const bool isReturn = op == Operations::FiscalizeReturn || op == Operations::PrintFiscalReturnReceipt;
        // Each part that takes a return has to be told that it is one: a printed return gives 1 +
        // 1 = 2 such lines, an electronic one gives 1 + 0 = 1.
        QCOMPARE(log.count(" return"), isReturn ? fiscal + printer : 0);
    }
}

// The first two pairs share a printer and differ in sending receipts, so that ability comes from
// the fiscal part. Template printing follows the printer part: the service has it, the Atol as a
// printer does not.
void CompoundFpTest::canWhatItsPartsCan()
{
    const QVariantMap saudi{
        {"type", "KSA"}, {"companyName", "Foods"}, {"vatNum", "300000000000003"}, {"qrFilename", "qr.png"}};
    const struct {
        QVariantMap fiscal;
        QVariantMap printer;
        bool sendsReceipts;
        bool printsTemplates;
    } pairs[] = {
        {registrarSettings("Atol"), m_service.settings(), true, true},
        {saudi, m_service.settings(), false, true},
        {ofType("Dummy"), registrarSettings("Atol"), false, false},
    };
    for (const auto &[fiscal, printer, sendsReceipts, printsTemplates] : pairs) {
        QObject parent;
        const auto info = VeskFiscalPrinter::create(compound(fiscal, printer), &parent)->deviceTypeInfo();
        QCOMPARE(info.sendsReceipts, sendsReceipts);
        QCOMPARE(info.printsTemplates, printsTemplates);
    }
}

void CompoundFpTest::refusesBadParts()
{
    const auto isValid = [](const QVariantMap &fiscal, const QVariantMap &printer) {
        QObject parent;
        return VeskFiscalPrinter::create(compound(fiscal, printer), &parent)->valid();
    };
    // The valid pair comes first, to show that Atol is accepted as a printer. The next line is
    // therefore refused only because both parts are the same registrar.
    QVERIFY(isValid(ofType("Dummy"), registrarSettings("Atol")));
    QVERIFY(!isValid(registrarSettings("Atol"), registrarSettings("Atol")));
    QVERIFY(!isValid({}, ofType("Dummy")));
    QVERIFY(!isValid(ofType("Dummy"), ofType("Pirit")));
    QVERIFY(!isValid(ofType("KSA"), ofType("Dummy")));
    QVERIFY(!isValid(ofType("Dummy"), {{"type", "System"}, {"SETTINGS_PATH", "absent.ini"}}));
}

void CompoundFpTest::printsWhatWasRegistered()
{
    Till till;
    QVERIFY(till.open(registrarSettings("Atol"), m_service.settings()));
    QVERIFY(till.run(Operations::ShiftOpen).success);

    const OperationResultCacheEntity sale = till.run(Operations::PrintFiscalReceipt);
    QVERIFY(sale.success);
    QCOMPARE(Registrar::of("Atol").receipts().size(), 1);
    QCOMPARE(m_service.printouts().size(), 1);
    // The QR code on paper must be the very one that the fiscal part returned for the sale.
    QCOMPARE(m_service.printouts()[0].codes(), QStringList{sale.data["FDQr"].toString()});
    const QString receipt = m_service.printouts()[0].text().simplified();
    QVERIFY(receipt.contains("Номер заказа 42") && receipt.contains("ИТОГО 345.50 Card 345.50"));
    QVERIFY(receipt.contains("ФН " + sale.data["FNSerial"].toString()));

    QVERIFY(till.run(Operations::ShiftClose).success);
    // Without printReport, closing the shift adds no printout.
    QCOMPARE(m_service.printouts().size(), 1);

    OperationParams withReport;
    withReport.printReport = true;
    QVERIFY(till.run(Operations::ShiftOpen).success);
    QVERIFY(till.run(Operations::Fiscalize).success);
    QVERIFY(till.run(Operations::ShiftClose, withReport).success);
    // The electronic receipt prints nothing, so the second printout is the report. It counts one
    // receipt of 345.50, which leaves out the sale of the shift before.
    QCOMPARE(m_service.printouts().size(), 2);
    const QString report = m_service.printouts()[1].text().simplified();
    QVERIFY2(report.contains("Приход, чеков 1 Приход, сумма 345.50"), qPrintable(report));
}

void CompoundFpTest::refundsAtArmenianRegister_data()
{
    QTest::addColumn<bool>("isElectronic");
    QTest::addColumn<bool>("printFails");

    QTest::newRow("printed") << false << false;
    QTest::newRow("electronic") << true << false;
    QTest::newRow("print failed") << false << true;
}

// A refund needs the data of its sale, and that data must be usable even when the sale was
// electronic or was registered but failed to print.
void CompoundFpTest::refundsAtArmenianRegister()
{
    QFETCH(bool, isElectronic);
    QFETCH(bool, printFails);
    RARegister cashRegister;
    Till till;
    QVERIFY(till.open(cashRegister.settings("RAF"), m_service.settings()));

    m_service.setPrinter(printFails ? PrintService::Printer::Cancelling : PrintService::Printer::Working);
    const OperationResultCacheEntity sale
        = till.run(isElectronic ? Operations::Fiscalize : Operations::PrintFiscalReceipt);
    QCOMPARE(sale.success, !printFails);
    m_service.setPrinter(PrintService::Printer::Working);
    // Only after the failed printout is a new session started before going on.
    QVERIFY(!printFails || till.startSession());

    OperationParams params = FiscalContract::sample();
    params.returnData = sale.data;
    const OperationResultCacheEntity refund = till.run(Operations::PrintFiscalReturnReceipt, params);
    QVERIFY(refund.success);
    QVERIFY(refund.data.isEmpty());
    QCOMPARE(cashRegister.returned, QSet<int>{0});
    // Two printouts are the sale and its refund. An electronic or badly printed sale leaves just
    // the one of the refund.
    QCOMPARE(m_service.printouts().size(), isElectronic || printFails ? 1 : 2);
}

void CompoundFpTest::showsEachSaudiInvoice()
{
    const QString qrFile = m_service.templateFile("zatca.png");
    QFile receipt(m_service.templateFile("receipt.rtdf"));
    // The receipt template is extended with the QR image, and closing the file makes sure the
    // addition is written before anything is printed.
    QVERIFY(receipt.open(QIODevice::Append));
    receipt.write("{{isReturn}?!{isReturn}{<p align='center'><img src='" + qrFile.toUtf8() + "' width='190'></p>}}");
    receipt.close();

    Till till;
    QVERIFY(till.open({{"type", "KSA"}, {"companyName", "مطعم"}, {"vatNum", "300000000000003"}, {"qrFilename", qrFile}},
                      m_service.settings()));
    // Two different prices show that the second receipt carries its own code and not the image
    // left from the first.
    for (const int price : {23, 46}) {
        const OperationParams sale = FiscalContract::sample({FiscalContract::position("شاي", price, 1, 15)});
        QVERIFY(till.run(Operations::PrintFiscalReceipt, sale).success);
        const QByteArray invoice = QByteArray::fromBase64(m_service.printouts().last().codes().value(0).toLatin1());
        // The decoded code consists of tag, length and value. Tag 4 is the total with VAT, and its
        // length is 5 for a text such as "23.00".
        QVERIFY(invoice.contains("\x04\x05" + QByteArray::number(price) + ".00"));
    }
}

// A failed receipt has to tell whether it was registered. After a refusal by the register nothing
// may be fiscalized or printed; after a printer failure the fiscal flags must be there although
// the operation failed.
void CompoundFpTest::tellsHowFarReceiptGot()
{
    RARegister cashRegister;
    Till refused;
    QVERIFY(refused.open(cashRegister.settings("RAF"), m_service.settings()));
    // Set once the till is open, so that only the receipt is refused.
    cashRegister.refusal = 152;
    OperationResultCacheEntity result = refused.run(Operations::PrintFiscalReceipt);
    QVERIFY(refused.client.events.contains("PrintFiscalReceipt a=0"));
    QVERIFY(!result.status.testFlag(PrintStatus::FDFiscalized));
    QVERIFY(m_service.printouts().isEmpty());

    for (const Operations op : {Operations::PrintFiscalReceipt, Operations::PrintFiscalReturnReceipt}) {
        QVERIFY(m_service.start());
        Till till;
        QVERIFY(till.open(ofType("Dummy"), m_service.settings()));
        m_service.setPrinter(PrintService::Printer::Broken);
        result = till.run(op);
        QVERIFY(!result.success);
        QCOMPARE(result.status, registered);
        // States arrive with polling, after the result of the operation, so this one has to be
        // waited for.
        QVERIFY(Till::waitFor([&] { return till.client.states["a"] == FPManager::ManagerStates::PendingService; }));
    }
}

// The compound is ready only when both parts are. Before init it reports itself as not connected,
// afterwards without any error.
void CompoundFpTest::needsBothParts()
{
    QObject parent;
    RARegister cashRegister;
    FiscalContract contract(
        *VeskFiscalPrinter::create(compound(cashRegister.settings("RAF"), m_service.settings()), &parent));
    contract.run("statusCheck");
    QCOMPARE(contract.answer().deviceStatus, DeviceStatus::NotConnected | DeviceStatus::UnfixableError);
    QCOMPARE(contract.run("init"), "initSuccess");
    contract.run("statusCheck");
    QCOMPARE(contract.answer().deviceStatus, DeviceStatuses());

    // Only the pin is wrong and the dummy printer has no trouble, so the fiscal part alone makes
    // init fail.
    QVariantMap wrongPin = cashRegister.settings("RAF");
    wrongPin["pin"] = "0";
    FiscalContract locked(*VeskFiscalPrinter::create(compound(wrongPin, ofType("Dummy")), &parent));
    QCOMPARE(locked.run("init"), "initFailed");
    QCOMPARE(locked.run("selfMaintenance"), "selfMaintenanceError");
}

QTEST_MAIN(CompoundFpTest)

#include "compoundfptest.moc"
