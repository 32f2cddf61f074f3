/*
 * Checks the printer driver from end to end: it prints through a print service that the test
 * controls, and the pages are read back as text, scanned codes and millimetres. init() starts the
 * service and builds a new driver before each test, and run() passes an operation through a
 * FiscalContract, which gives the name of the answer. Tests then spoil one thing, such as the
 * queue, the printer, a template or the settings, and compare answer, status and number of pages.
 * Many expected texts follow from the sums in order().
 */
#include "fiscalcontract.h"
#include "logrecorder.h"
#include "printservice.h"

#include <QRegularExpression>

#include <memory>

using namespace veskfp;
using Queue = PrintService::Queue;

// QtTest can carry these enums in data columns, and QFETCH can read them, only as declared
// metatypes.
Q_DECLARE_METATYPE(PrintService::Queue)
Q_DECLARE_METATYPE(PrintService::Printer)

static const QString fiscalQr = QStringLiteral("t=20240305T1207&s=345.50&fn=9999078900001234&i=77&fp=123456789&n=1");

// The total is 300 + 30 + 15.50 = 345.50. The last position costs 15.50 after its discount for a
// quantity of 0.5, so the receipt shows 0.50 × 31.00 and not the price of 45.50. Angle brackets
// and the ampersand are there to show that text from an order is not taken for markup.
static OperationParams order()
{
    Position sauce = FiscalContract::position("Соус сырный", 30);
    sauce.isSub = true;
    OperationParams params = FiscalContract::sample(
        {FiscalContract::position("Fish <XL> & chips", 150, 2), sauce,
         FiscalContract::discounted("Капучино большой на овсяном молоке с карамельным сиропом", 45.5, 0.5, 15.5)});
    params.payments[0].name = "Банковская карта";
    params.templateArgs.insert({{"paymentCurrency", "₽"},
                                {"orderDeliveryType", "С собой"},
                                {"orderCloseDate", "03/05/2024"},
                                {"orderCloseTime", "12:07"},
                                {"isPreorder", false},
                                {"Slip", QStringList{"ОДОБРЕНО <00>", "", "Сумма:" + QString(28, ' ') + "345.50"}}});
    return params;
}

/// The text of a page with "DATE" for the time of printing.
static QString undated(const Printout &page)
{
    return page.text().simplified().replace(QRegularExpression(R"(\d\d\.\d\d\.\d{4} \d\d:\d\d)"), "DATE");
}

// Replaces the whole file, and closes it on return so that the driver can read it. A failed
// QVERIFY ends only this function; the calling test goes on, although it is marked as failed.
static void write(const QString &fileName, const QByteArray &text)
{
    QFile file(fileName);
    QVERIFY(file.open(QIODevice::WriteOnly));
    file.write(text);
}

/// Prints through a real print service, with the templates that the kiosk comes with. With PRINTOUTS=<folder> in the
/// environment it leaves a picture of every page there.
class SystemPrinterTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();
    void printsReceipt();
    void printsNoticeInPlaceOfNumber();
    void printsEveryLengthOnOnePage();
    void printsDocuments_data();
    void printsDocuments();
    void printsCodes_data();
    void printsCodes();
    void fillsDictionary();
    void staysInTemplatesFolder();
    void failsWithQueue_data();
    void failsWithQueue();
    void failsWithoutService();
    void failsWithPrinter_data();
    void failsWithPrinter();
    void waitsForJammedPrinter();
    void needsItsFiles();

private:
    bool create();
    QByteArray run(const QByteArray &name, const OperationParams &params = order())
    {
        return m_contract->run(name, params);
    }
    bool isHealthy();
    // Before the first page the index is -1, for which value() gives a default Printout instead of
    // failing an assertion.
    Printout lastPrintout() const { return m_service.printouts().value(m_service.printouts().size() - 1); }
    QTimer *timer(bool singleShot) const;

    // Members are destroyed in reverse order: the contract goes before the printer it was built
    // on, and the printer before the service it prints to.
    PrintService m_service;
    std::unique_ptr<VeskPrinter> m_printer;
    std::unique_ptr<FiscalContract> m_contract;
};

// Also used within tests, to see what a driver makes of changed files or of a service that is
// down. The timer is shortened even if the driver turns out invalid, so its timers have to exist
// in that case too.
bool SystemPrinterTest::create()
{
    m_printer.reset(VeskPrinter::create(m_service.settings(), nullptr));
    m_contract = std::make_unique<FiscalContract>(*m_printer);
    timer(false)->setInterval(10);
    return m_printer->valid();
}

// Relies on the driver having two timers, one repeating and one that fires once: if the first is
// not of the wanted kind, the second is taken unchecked. waitsForJammedPrinter() shows that the
// single-shot one limits the wait for a print.
QTimer *SystemPrinterTest::timer(bool singleShot) const
{
    const QList<QTimer *> timers = m_printer->findChildren<QTimer *>();
    return timers[0]->isSingleShot() == singleShot ? timers[0] : timers[1];
}

bool SystemPrinterTest::isHealthy()
{
    run("statusCheck");
    return !m_contract->answer().deviceStatus;
}

void SystemPrinterTest::init()
{
    QVERIFY(m_service.start());
    QVERIFY(create());
    QCOMPARE(run("init"), "initSuccess");
}

// Without PRINTOUTS the loop has nothing to go through. QFile::copy() does not overwrite, so a
// picture of the same name from an earlier run stays; empty the folder to see new ones.
void SystemPrinterTest::cleanup()
{
    const QString folder = qEnvironmentVariable("PRINTOUTS");
    for (const Printout &printout : folder.isEmpty() ? QList<Printout>() : m_service.printouts()) {
        const QFileInfo picture(printout.picture());
        QFile::copy(picture.filePath(),
                    QString("%1/%2 %3 %4")
                        .arg(folder, QTest::currentTestFunction(), QTest::currentDataTag(), picture.fileName()));
    }
}

void SystemPrinterTest::printsReceipt()
{
    OperationParams params = order();
    params.fiscalDocumentData = {{"FDQr", fiscalQr},    {"Organization", "ООО \"Рога & копыта\""},
                                 {"INN", "7700000000"}, {"FNSerial", "9999078900001234"},
                                 {"VatSum5", 16.5},     {"FDNum", 77u}};
    QCOMPARE(run("printReceipt", params), "printReceiptSuccess");
    QVERIFY(isHealthy());

    const Printout receipt = lastPrintout();
    QCOMPARE(qRound(receipt.millimetres().width()), 80);
    QCOMPARE(receipt.codes(), QStringList{fiscalQr});
    const QString text = receipt.text().simplified();
    for (const char *line : {"ООО \"Рога & копыта\" ЧЕК Номер заказа 42 Локатор 7 С собой",
                             "Fish <XL> & chips 2 × 150.00 300.00 > Соус сырный", "сиропом 0.50 × 31.00 15.50",
                             "ИТОГО 345.50 ₽ Банковская карта 345.50 НДС 5% 16.50", "ФД 77",
                             "ОДОБРЕНО <00> Сумма: 345.50 Спасибо за заказ!"})
        QVERIFY2(text.contains(line), qPrintable(line + ("\n" + text)));

    // Without template arguments there is no order number or delivery type to print, so the
    // positions follow right after the title and the date.
    OperationParams refund = order();
    refund.templateArgs.clear();
    QCOMPARE(run("printReturnReceipt", refund), "printReturnReceiptSuccess");
    QVERIFY(undated(lastPrintout()).startsWith("ЧЕК ВОЗВРАТА DATE Fish"));

    // A QR code holds less than 3000 bytes, so 8000 characters cannot be encoded. The receipt has
    // to fail as a whole rather than come out without its code, and the count stays at the 2 pages
    // printed before.
    params.fiscalDocumentData["FDQr"] = QString(8000, 'x');
    QCOMPARE(run("printReceipt", params), "printReceiptFailed");
    QCOMPARE(m_service.printouts().size(), 2);

    // An invalid value and a null both mean that there is no code, which is no reason to fail.
    for (const QVariant &none : {QVariant(), QVariant::fromValue(nullptr)}) {
        params.fiscalDocumentData["FDQr"] = none;
        QCOMPARE(run("printReceipt", params), "printReceiptSuccess");
    }
}

/// Paid, but the restaurant has not got the order: the kiosk passes the notice and none of the order's arguments.
void SystemPrinterTest::printsNoticeInPlaceOfNumber()
{
    OperationParams params = order();
    params.templateArgs = {{"textLines", QStringList{"\n\n\n\n---", "\n\n", "ЗАКАЗ НЕ ОТПРАВЛЕН", "\n\n---\n\n\n\n"}}};
    QCOMPARE(run("printReceipt", params), "printReceiptSuccess");
    // Line breaks and runs of spaces are folded into single spaces, so this checks the order of
    // the texts and not the empty lines around the notice.
    const QString text = undated(lastPrintout());
    QVERIFY2(text.startsWith("ЧЕК DATE --- ЗАКАЗ НЕ ОТПРАВЛЕН --- Fish") && !text.contains("Спасибо"),
             qPrintable(text));
}

void SystemPrinterTest::printsEveryLengthOnOnePage()
{
    // Covers no lines at all, a single one, and 400 that must still share one page. The page has
    // to be higher than 3 mm for each line, so over 1200 mm for 400. At length 1 the 100 letters W
    // are put in front; they are counted as three wrapped lines, which makes 4 lines and 12 mm.
    for (const int length : {0, 1, 22, 400}) {
        OperationParams params;
        for (int i = 1; i <= length; ++i)
            params.textLines << QString("Строка %1 ").arg(i).leftJustified(40, '#');
        if (length == 1)
            params.textLines.prepend(QString(100, 'W'));
        QCOMPARE(run("printTextLines", params), "printTextLinesSuccess");

        const Printout page = lastPrintout();
        QCOMPARE(page.pageCount(), 1);
        QCOMPARE(qRound(page.millimetres().width()), 80);
        const QString text = page.text();
        QCOMPARE(text.count(QRegularExpression("Строка +\\d+ +#")), length);
        QCOMPARE(text.count('W'), length == 1 ? 100 : 0);
        // A long line is wrapped; it does not make the letters smaller.
        QVERIFY(page.millimetres().height() > 3 * (length == 1 ? 4 : length));
    }
}

// The name of a row is also the template that printsDocuments() asks for, so it cannot be renamed
// freely. The first row copies `args` before positions and total are added. The receipt count of 0
// in the Z report shows that a zero is printed and not left out as missing.
void SystemPrinterTest::printsDocuments_data()
{
    QTest::addColumn<QVariantMap>("args");
    QTest::addColumn<QString>("line");

    QVariantList positions;
    for (const Position &position : order().positions)
        positions << position.toMap();
    QVariantMap args = order().templateArgs;
    QTest::newRow("postfiscal.rtdf") << args << "42 Локатор 7 С собой DATE ОДОБРЕНО <00>";
    args["positionsList"] = positions;
    args["totalSum"] = "345.50";
    QTest::newRow("preorder.rtdf") << args
                                   << "0.50 × 31.00 15.50 ИТОГО 345.50 ₽ Спасибо за заказ!";
    QTest::newRow("reportZ.rtdf") << QVariantMap{{"UserName", "ООО Ромашка"},
                                                 {"ShiftNum", 12u},
                                                 {"ShiftIncomeReceiptsAmount", 0u},
                                                 {"ShiftIncomeSumGeneral", "104500.00"},
                                                 {"ShiftIncomeSumElectronically", "104500.00"},
                                                 {"FNSerial", "9999078900001234"}}
                                  << "СМЕНЫ DATE Смена 12 Приход, чеков 0 Приход, сумма 104500.00";
}

void SystemPrinterTest::printsDocuments()
{
    QFETCH(QVariantMap, args);
    QFETCH(QString, line);

    OperationParams params;
    params.documentTemplate = QTest::currentDataTag();
    params.documentArgs = args;
    QCOMPARE(run("printTemplateDocument", params), "printTemplateDocumentSuccess");
    const QString text = undated(lastPrintout());
    QVERIFY2(text.contains(line), qPrintable(text));
}

void SystemPrinterTest::printsCodes_data()
{
    QTest::addColumn<bool>("isQr");
    QTest::addColumn<bool>("hasTemplate");
    QTest::addColumn<QString>("data");
    QTest::addColumn<QString>("scanned");

    const QString link = "https://example.com/pay?a=1&b=2";
    QTest::newRow("QR") << true << true << link << link;
    QTest::newRow("QR without template") << true << false << link << link;
    // The check digit follows from 4 × 1 + 6 × 3 = 22, which lacks 8 to the next ten. So
    // 4600000000008 is a proper code and 4600000000001 is not.
    QTest::newRow("EAN-13") << false << true << "4600000000008"
                            << "4600000000008";
    QTest::newRow("12 digits") << false << true << "460000000000"
                               << "";
    QTest::newRow("wrong check digit") << false << true << "4600000000001"
                                       << "";
    QTest::newRow("nothing") << true << true << ""
                             << "";
}

// A row without `scanned` expects a failure and no page. Otherwise the code is read back from the
// page, and header and footer must appear as text with their tags taken as markup. The template is
// removed only after init() has run, and a code must still print without it. No picture may be
// left in the working folder.
void SystemPrinterTest::printsCodes()
{
    QFETCH(bool, isQr);
    QFETCH(bool, hasTemplate);
    QFETCH(QString, data);
    QFETCH(QString, scanned);
    if (!hasTemplate)
        QVERIFY(QFile::remove(m_service.templateFile("barcode.rtdf")));

    OperationParams params;
    params.barcodeType = isQr ? BarcodeType::QR : BarcodeType::Ean13;
    params.barcode = data;
    params.header = "<i>Купон</i>";
    params.footer = "до<br>пятницы";
    QCOMPARE(run("printBarcode", params), scanned.isEmpty() ? "printBarcodeFailed" : "printBarcodeSuccess");
    QCOMPARE(m_service.printouts().size(), scanned.isEmpty() ? 0 : 1);
    QVERIFY(!QFile::exists("out.png"));
    if (scanned.isEmpty())
        return;
    QCOMPARE(lastPrintout().codes(), QStringList{scanned});
    QCOMPARE(lastPrintout().text().simplified(), "Купон до пятницы");
}

void SystemPrinterTest::fillsDictionary()
{
    // Mixes good placeholders with an empty one and with unbalanced braces, none of which may show
    // up as braces on the page. The quantities add up to 2 + 1 + 0.5 = 3.50.
    write(
        m_service.templateFile("receipt.rtdf"),
        "<pre>{{totalItems}\r\n{{}}} {{totalItemsCrop}} {{orderNum}} {{paymentsList}{{isFiscal}}} {{FDQrFile}}</pre>");
    OperationParams params = order();
    QCOMPARE(run("printReceipt", params), "printReceiptSuccess");
    QCOMPARE(lastPrintout().text().simplified(), "3.50 3.50 42 true");

    params.positions.removeLast();
    // Without the last position 3 items remain: `totalItems` keeps its decimals as 3.00, while
    // `totalItemsCrop` drops them. The order number in the fiscal data, 43, wins over the 42 of
    // the template arguments.
    params.fiscalDocumentData = {{"orderNum", "43"}, {"FDQr", fiscalQr}};
    QCOMPARE(run("printReceipt", params), "printReceiptSuccess");
    const QString text = lastPrintout().text().simplified();
    QCOMPARE(text.section(' ', 0, 3), "3.00 3 43 true");
    // Takes all that is left, as the path of the temporary folder may contain spaces. The picture
    // must exist only while it is needed and be gone after printing.
    const QString qrFile = text.section(' ', 4);
    QVERIFY(qrFile.startsWith(QDir::tempPath()) && qrFile.endsWith(".png"));
    QVERIFY(!QFile::exists(qrFile));
}

void SystemPrinterTest::staysInTemplatesFolder()
{
    // This file really exists and has the usual extension, so only its place outside the folder
    // can make the driver refuse it.
    write(m_service.templateFile("../templates-old.rtdf"), "secret");
    OperationParams params;
    for (const QString &name : QStringList{"../print_settings.ini", "../templates-old.rtdf", m_service.settingsFile(),
                                           "", ".", "absent.rtdf"}) {
        params.documentTemplate = name;
        QCOMPARE(run("printTemplateDocument", params), "printTemplateDocumentFailed");
    }
    QVERIFY(m_service.printouts().isEmpty());
}

void SystemPrinterTest::failsWithQueue_data()
{
    QTest::addColumn<Queue>("queue");

    QTest::newRow("stopped") << Queue::Stopped;
    QTest::newRow("rejecting") << Queue::Rejecting;
    QTest::newRow("removed") << Queue::Missing;
}

void SystemPrinterTest::failsWithQueue()
{
    QFETCH(Queue, queue);
    OperationParams params = order();
    // The last run must not have a single failure, so the parameters have to name a template that
    // is in the folder.
    params.documentTemplate = "postfiscal.rtdf";

    QVERIFY(m_service.start(queue));
    QVERIFY(!isHealthy());
    m_contract->runsEveryOperation(params);
    // Init puts up with a queue that is stopped or rejects jobs, but not with one that does not
    // exist.
    QCOMPARE(m_contract->successes(), queue == Queue::Missing ? QByteArrayList() : QByteArrayList{"initSuccess"});

    QVERIFY(m_service.start(Queue::WithoutHistory));
    m_contract->runsEveryOperation(params);
    QCOMPARE(m_contract->failures(), QByteArrayList());
    QCOMPARE(m_service.printouts().size(), 5);
}

void SystemPrinterTest::failsWithoutService()
{
    m_service.stop();
    QVERIFY(!isHealthy());
    m_contract->runsEveryOperation();
    QCOMPARE(m_contract->successes(), QByteArrayList());

    // The kiosk may also be up before the service.
    QVERIFY(create());
    QCOMPARE(run("init"), "initFailed");
    QVERIFY(m_service.start(Queue::OverQuota));
    QVERIFY(!isHealthy());
    QCOMPARE(run("printReceipt"), "printReceiptFailed");
    QCOMPARE(run("init"), "initSuccess");
    QCOMPARE(run("printReceipt"), "printReceiptSuccess");
    QCOMPARE(m_service.printouts().size(), 1);

    // The quota is used up: the queue looks well and takes nothing.
    QVERIFY(isHealthy());
    QCOMPARE(run("printReceipt"), "printReceiptFailed");
}

void SystemPrinterTest::failsWithPrinter_data()
{
    QTest::addColumn<PrintService::Printer>("printer");
    QTest::addColumn<bool>("healthy");

    QTest::newRow("broken") << PrintService::Printer::Broken << false;
    QTest::newRow("drops the job") << PrintService::Printer::Cancelling << true;
}

void SystemPrinterTest::failsWithPrinter()
{
    QFETCH(PrintService::Printer, printer);
    QFETCH(bool, healthy);

    const LogRecorder log;
    m_service.setPrinter(printer);
    QCOMPARE(run("printReceipt"), "printReceiptFailed");
    // The driver has to learn of the failure from the service; a timeout in the log would mean
    // that it merely waited in vain.
    QCOMPARE(log.count("(timeout)"), 0);
    // A dropped job says nothing about the printer, so the status stays good there, unlike with a
    // broken one.
    QCOMPARE(isHealthy(), healthy);
}

void SystemPrinterTest::waitsForJammedPrinter()
{
    const LogRecorder log;
    m_service.setPrinter(PrintService::Printer::Jammed);
    // Shortens the wait for the print to 100 ms, so that the jam ends in a timeout quickly.
    timer(true)->setInterval(100);
    QCOMPARE(run("printReceipt"), "printReceiptFailed");
    QCOMPARE(log.count("Printer::PrintReceipt error (timeout)"), 1);
    QVERIFY(!isHealthy());
    QCOMPARE(run("selfMaintenance"), "selfMaintenanceError");

    m_service.setPrinter(PrintService::Printer::Working);
    QTRY_VERIFY_WITH_TIMEOUT(isHealthy(), 20000);
    // No second receipt was asked for, so this page is the one reported as failed: after a timeout
    // the job stays in the queue and is printed once the printer works.
    QCOMPARE(m_service.printouts().size(), 1);
}

void SystemPrinterTest::needsItsFiles()
{
    QVERIFY(QFile::remove(m_service.templateFile("preorder.rtdf")));
    QVERIFY(!isHealthy());
    QTest::ignoreMessage(QtWarningMsg, "Still missing templates");
    QCOMPARE(run("selfMaintenance"), "selfMaintenanceError");
    QVERIFY(!create());

    // An empty file is enough for the template to count as present.
    write(m_service.templateFile("preorder.rtdf"), "");
    // Each fault is added after good values, so it repeats a key of the same section and the later
    // line has to win. The settings are tried with a new driver each time.
    for (const char *fault : {"Font-size=0", "Line-width=-80", "Printer="}) {
        write(m_service.settingsFile(),
              QByteArray("[Document]\nFont-size=9\nLine-width=58\nPrinter=receipt\n") + fault);
        QVERIFY2(!create(), fault);
    }
    write(m_service.settingsFile(), "[Document]\nFont-size=9\nLine-width=58\nPrinter=receipt\n");
    QVERIFY(create());
    QCOMPARE(run("init"), "initSuccess");
    QCOMPARE(run("printReceipt"), "printReceiptSuccess");
    // The width of the paper follows Line-width, 58 mm here against the 80 mm in the other tests.
    QCOMPARE(qRound(lastPrintout().millimetres().width()), 58);
}

QTEST_MAIN(SystemPrinterTest)

#include "systemprintertest.moc"
