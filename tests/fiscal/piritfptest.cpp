/*
 * Drives the Pirit driver through whole operations against PiritRegistrar, a simulated registrar
 * on a simulated serial line. Bench ties the two together: FiscalContract runs an operation, the
 * registrar records each request, may spoil the exchange through its fault hook, and passes its
 * reply to the deliver hook. The tests then compare requests, outcomes, log lines and the receipts
 * that the registrar holds. Apart from the first test and those that look at the time before it, a
 * test calls start() first, because the driver opens its port in init. The system clock's state is
 * replaced by two static variables, which tests must restore.
 */
#include "pirit/piritfp.h"
#include "fiscalcontract.h"
#include "logrecorder.h"
#include "piritregistrar.h"

#include <QDateTime>
#include <QRandomGenerator>
#include <QRegularExpression>
#include <QScopeGuard>
#include <QSerialPort>
#include <QTimer>

#include <memory>

#include <sys/sysinfo.h>
#include <sys/timex.h>

using namespace veskfp;
using Fault = PiritRegistrar::Fault;
using Shift = PiritRegistrar::Shift;

// What a failed operation reports when its receipt was registered all the same.
static const PrintStatuses registered = PrintStatus::FDOpened | PrintStatus::FDClosed | PrintStatus::FDFiscalized;

// Shared by all tests of the process, so a test that changes it puts it back with a scope guard,
// which also works when a check returns early.
static bool clockInStep = true;
static long secondsSinceBoot = 0;

// In place of the system's.
int adjtimex(timex *clock) noexcept
{
    // The error is in microseconds, so a clock out of step is 16 seconds uncertain.
    clock->maxerror = clockInStep ? 0 : 16'000'000;
    return clockInStep ? TIME_OK : TIME_ERROR;
}

// Defined in the test program, this takes precedence over the C library's function of the same
// name, so the driver sees the uptime that a test sets.
int sysinfo(struct sysinfo *machine) noexcept
{
    *machine = {};
    machine->uptime = secondsSinceBoot;
    return 0;
}

static QString opening(int type)
{
    // The last field is a single NUL character, not an empty field. It is appended separately
    // because it would end a string literal early.
    return QString("30 %1|1|Кассир||").arg(type) + QChar(0);
}

static QString closing(int flags)
{
    return QString("31 %1|||||||||||||||").arg(flags);
}

// Gives a reply frame another packet id. The frame starts with 0x02 and the id, and ends with a
// checksum of two hex digits.
static QByteArray renumbered(const QByteArray &frame, quint8 packetId)
{
    // The checksum is an XOR, so taking the old id out and putting the new one in needs no pass
    // over the rest: from 0x20 to 0xFA it changes by 0xDA.
    const int sum = frame.right(2).toInt(nullptr, 16) ^ quint8(frame.at(1)) ^ packetId;
    return '\x02' + QByteArray(1, char(packetId)) + frame.chopped(2).mid(2) + QByteArray(1, char(sum)).toHex();
}

/// A driver and its registrar. The driver keeps its long waits; one is cut short when it is sure to be in vain.
struct Bench {
    explicit Bench(QVariantMap settings = {})
    {
        // Inserted last, so the registrar's own settings win over those of a test.
        settings.insert(registrar.settings());
        device.reset(VeskFiscalPrinter::create(settings, nullptr));
        contract = std::make_unique<FiscalContract>(*device);
        registrar.answersEnquiry = false;
        // Lets the requests that follow a receipt go out at once instead of after the driver's
        // usual delay.
        device->findChild<QTimer *>("receiptStatusTimer")->setInterval(0);
        // The device is the context object, so the connection goes with it when a test destroys
        // the device before the bench.
        QObject::connect(&registrar, &PiritRegistrar::keptSilent, device.get(), [this] { endWait(); });
    }

    void endWait()
    {
        // Only a running wait is shortened. Starting an idle timer would report a timeout to a
        // driver that waits for nothing.
        if (auto *timer = device->findChild<QTimer *>("replyTimer"); timer->isActive())
            timer->start(0);
    }

    QByteArray run(const QByteArray &name, const OperationParams &params = FiscalContract::sample())
    {
        return contract->run(name, params);
    }

    bool start()
    {
        // The shift must be open before a sale. Tests that need another state set it after this
        // call.
        registrar.shift = Shift::Open;
        return run("init") == "initSuccess";
    }

    int status()
    {
        run("statusCheck");
        return contract->answer().deviceStatus;
    }

    /// All requests that the operation leads to, also those after its outcome.
    QStringList requestsOf(const QByteArray &name, const OperationParams &params = FiscalContract::sample())
    {
        registrar.requests.clear();
        outcome = run(name, params);
        // Kept now, because the next run replaces the answer.
        printStatus = contract->answer().printStatus;
        // The extra operation gives requests sent after the outcome time to go out. It sends one
        // request of its own, the last in the list, which is cut off below.
        run("shiftStateCheck");
        return registrar.requests.mid(0, registrar.requests.size() - 1);
    }

    /// Only the next request that begins so.
    void failOnce(const QString &start, Fault fault)
    {
        registrar.fault = [start, fault](const QString &request) mutable {
            // std::exchange hands out the fault at the first match and leaves None for later ones.
            // Requests that begin otherwise don't use it up.
            return request.startsWith(start) ? std::exchange(fault, Fault::None) : Fault::None;
        };
    }

    // The order of these members matters. The recorder is there before the driver is created, and
    // destruction runs backwards: contract, then the device it refers to, then the registrar.
    LogRecorder log;
    PiritRegistrar registrar;
    std::unique_ptr<VeskFiscalPrinter> device;
    std::unique_ptr<FiscalContract> contract;
    // This and the print status are set by requestsOf() alone; run() leaves them as they were.
    QByteArray outcome;
    PrintStatuses printStatus;
};

Q_DECLARE_METATYPE(veskfp::OperationParams)

class PiritFPTest : public QObject
{
    Q_OBJECT

private slots:
    void needsAPort();
    void worksForADay_data();
    void worksForADay();
    void survivesABadRegistrar_data();
    void survivesABadRegistrar();
    void survivesRandomBytes();
    void sendsRequests_data();
    void sendsRequests();
    void numbersItsFrames();
    void sellsWithForeignNumbers_data();
    void sellsWithForeignNumbers();
    void setsTheClockOnce();
    void setsNoClockByAWrongOne_data();
    void setsNoClockByAWrongOne();
    void setsTheClockBeforeAShift_data();
    void setsTheClockBeforeAShift();
    void judgesTheStatus_data();
    void judgesTheStatus();
    void readsTheShift();
    void closesTheShiftWithoutCounters();
    void narrowsABarcode();
    void failsEachExchangeOnce_data();
    void failsEachExchangeOnce();
    void enquiresTenTimes();
    void takesNoLateReplyForTheNext();
    void registersOnceWhateverBecomesOfTheClosing_data();
    void registersOnceWhateverBecomesOfTheClosing();
    void repairs();
    void mayDieWhileWaiting();
    void keepsThePasswordOutOfTheLog();
};

void PiritFPTest::needsAPort()
{
    const LogRecorder log;
    QObject parent;
    // The factory still returns an object when no port is set, but one that isn't valid.
    QVERIFY(!VeskFiscalPrinter::create({{"type", "Pirit"}}, &parent)->valid());
    QCOMPARE(log.count("PiritFP::PiritFP: Error creating processor"), 1);
}

void PiritFPTest::worksForADay_data()
{
    QTest::addColumn<QString>("line");
    for (const char *line : {"clean", "in pieces", "noisy", "without the packet id"})
        QTest::newRow(line) << line;
}

void PiritFPTest::worksForADay()
{
    QFETCH(QString, line);
    Bench bench;
    SerialPeer &peer = bench.registrar.line();
    QByteArray unsent;
    QTimer drip;
    // Sends three bytes each millisecond, so that a reply reaches the driver in many reads. With
    // nothing left to send it idles.
    connect(&drip, &QTimer::timeout, this, [&] {
        peer.send(unsent.left(3));
        unsent.remove(0, 3);
    });
    drip.start(1);
    bench.registrar.deliver = [&](QByteArray frame) {
        if (line == "in pieces") {
            unsent += frame;
        } else if (line == "noisy") {
            // The frame is surrounded by stray bytes, among them false starts (0x02) and ends
            // (0x03). The last 0x02 stays on the line and comes just before the next reply.
            peer.send("\x06\xff\x03\x02??\x03\x02\x1c" + frame + "\x06\x02");
        } else if (line == "without the packet id") {
            // The driver's own ids run from 0x20 to 0xF1, so 0xFA matches no request.
            peer.send(renumbered(frame, 0xFA));
        } else {
            peer.send(frame);
        }
    };

    bench.contract->runsEveryOperation();
    QCOMPARE(bench.contract->failures(), QByteArrayList({"validateMarkFailed", "printTemplateDocumentFailed"}));
    QStringList receipts;
    for (const auto &receipt : bench.registrar.receipts())
        receipts << QString("%1 %2 %3").arg(receipt.type).arg(receipt.printed).arg(receipt.paid);
    // Type, printed or not, and sum paid: an electronic sale and return first, then the printed
    // ones.
    QCOMPARE(receipts, QStringList({"2 0 34550", "3 0 34550", "2 1 34550", "3 1 34550"}));
    QCOMPARE(bench.registrar.shift, Shift::Closed);
}

void PiritFPTest::survivesABadRegistrar_data()
{
    QTest::addColumn<Fault>("fault");
    for (Fault fault : {Fault::NoPaper, Fault::RequestLost, Fault::NoErrorCode, Fault::ReplyCorrupt, Fault::Unplugged})
        QTest::newRow(QMetaEnum::fromType<Fault>().valueToKey(int(fault))) << fault;
}

void PiritFPTest::survivesABadRegistrar()
{
    QFETCH(Fault, fault);
    Bench bench;
    // Unlike failOnce(), this spoils each request, so no operation that needs the registrar can
    // get through.
    bench.registrar.fault = [fault](const QString &) { return fault; };
    bench.contract->runsEveryOperation();
    QCOMPARE(bench.contract->successes(), QByteArrayList{"printReceiptSuccess"}); // which asks nothing of the registrar
    QVERIFY(bench.status() != int(DeviceStatus::OK));
}

void PiritFPTest::survivesRandomBytes()
{
    Bench bench;
    // A fixed seed, so that a failure can be repeated.
    QRandomGenerator random(2);
    // The length is given because the bytes include a NUL, which would end the string otherwise.
    // Control bytes and digits prevail, to get deep into the parser.
    const QByteArray alphabet("\x02\x02\x03\x03\x06\x1c\0\xff 0001348", 16);
    bench.registrar.deliver = [&](const QByteArray &frame) {
        // bounded() excludes its limit, so at least the last three bytes of the true frame are
        // missing and it never arrives whole.
        QByteArray bytes = frame.left(random.bounded(frame.size() - 2));
        for (int count = random.bounded(200); count > 0; --count)
            bytes += alphabet[random.bounded(alphabet.size())];
        // The dot makes sure that at least one byte is sent, without which readyRead wouldn't come
        // and the full wait would run.
        bench.registrar.line().send(bytes + '.');
    };
    connect(bench.device->findChild<QSerialPort *>(), &QSerialPort::readyRead, this, [&] { bench.endWait(); });
    for (int day = 0; day < 5; ++day) {
        bench.contract->runsEveryOperation();
        QVERIFY(!bench.contract->successes().contains("printFiscalReceiptSuccess"));
    }
}

void PiritFPTest::sendsRequests_data()
{
    QTest::addColumn<QByteArray>("operation");
    QTest::addColumn<QVariantMap>("settings");
    QTest::addColumn<OperationParams>("params");
    QTest::addColumn<QStringList>("expected");
    QTest::addColumn<bool>("succeeds");

    // The name holds two control bytes of the protocol, 0x1c and 0x03. The expected request has
    // the plain name, so the driver must drop them.
    OperationParams params = FiscalContract::sample({FiscalContract::position("Ча\x1cй\x03", 100)});
    // Only the second payment reaches the registrar, as the single request 47 with 100.
    params.payments = {{"Points", FiscalContract::money(30), false}, {"CARD", FiscalContract::money(100), true}};
    // Takes params by reference, so each change to it further down applies to the rows after that
    // change only.
    const auto row = [&params](const char *name, const QByteArray &operation, const QVariantMap &settings,
                               const QStringList &expected) {
        QTest::newRow(name) << operation << settings << params << expected
                            << (!expected.isEmpty() && expected != QStringList{"12 1|0|35"});
    };
    const QString on = "12 1|0|35";
    const QString off = "12 1|0|163";
    const QStringList body = {"42 Чай||1|100|0|||0||0||||||", "44", "44", "47 1|100|"};
    const QString before = "78 19";
    const QStringList after = {"00", "78 6", "78 19"};
    const QStringList counters = {"01 3", "01 4", "01 5", "01 6", "01 10", "01 11", "01 18"};
    // The footer goes into a document of its own. The receipt before it is closed with 5, as in
    // the uncut bare sale, and the cut is left to the closing of the note.
    const QStringList note = {closing(5), opening(17), "40 Thank you|0"};
    const QStringList number = {"40 Номер вашего заказа:|0", "40   42|48"};
    const QVariantMap uncut = {{"notCutReceipt", "true"}};
    using L = QStringList;

    // start() has already run init once, so these two rows show a repeated init.
    row("start", "init", {}, {off, "10", on, "02 21"});
    row("start, printed", "init", {{"printInitReport", "true"}}, {"10", "02 21"});
    row("status", "statusCheck", {}, {"00", "78 2", "04"});
    row("opening", "shiftOpen", {}, {off, "10", on, "23 Кассир"});
    row("opening, not printed", "shiftOpen", {{"printOpenShiftReport", "false"}},
        {off, "10", on, off, "23 Кассир", on});
    row("closing", "shiftClose", {}, counters + L{"21 Кассир"});
    row("closing, not printed", "shiftClose", {{"printCloseShiftReport", "false"}},
        L{off} + counters + L{"21 Кассир", on});
    row("X report", "printXReport", {}, {on, "20 Кассир"});
    row("text", "printTextLines", {}, {on, opening(17), "40 first line|0", "40 second line|0", closing(0)});
    row("QR code", "printBarcode", {},
        {on, opening(1), "40 Scan me|0", "41 0|6|64|8|https://example.com/pay", "40 to pay|0", closing(0)});
    row("electronic sale", "fiscalize", {}, L{before, off, opening(2)} + body + L{closing(0), on} + after);
    row("electronic return", "fiscalizeReturn", {}, L{before, off, opening(19)} + body + L{closing(0), on} + after);
    row("sale", "printFiscalReceipt", {}, L{before, on, opening(18)} + body + note + number + L{closing(0)} + after);
    row("sale, uncut", "printFiscalReceipt", uncut,
        L{before, on, opening(18)} + body + note + number + L{closing(1)} + after);
    row("return", "printFiscalReturnReceipt", {}, L{before, on, opening(19)} + body + note + L{closing(0)} + after);

    params.templateArgs.clear();
    params.barcodeType = BarcodeType::Ean13;
    params.barcode = "4600000000008";
    params.header = params.footer = QString();
    row("bare sale", "printFiscalReceipt", {}, L{before, on, opening(18)} + body + L{closing(0)} + after);
    row("bare sale, uncut", "printFiscalReceipt", uncut, L{before, on, opening(18)} + body + L{closing(5)} + after);
    row("bare return", "printFiscalReturnReceipt", {}, L{before, on, opening(19)} + body + L{closing(0)} + after);
    row("EAN-13", "printBarcode", {{"barcodeWidth", "3"}, {"barcodeLength", "80"}},
        {on, opening(1), "40 |0", "41 0|3|80|2|4600000000008", "40 |0", closing(0)});

    params.textLines.clear();
    row("no text", "printTextLines", {}, {});
    // With the 30 in points the payments would still reach the price of 100, but points don't
    // count, so 70 is too low and nothing is sent.
    params.payments.last().amount = FiscalContract::money(70);
    row("fiscal payments too low", "fiscalize", {}, {});
    params.positions[0].hasDiscount = true;
    params.positions[0].sumWithDiscount = FiscalContract::money(70);
    params.positions[0].amount = {};
    // The operation fails before a document is opened, so there is nothing to cancel.
    row("discount on no amount", "printFiscalReceipt", {}, {on});
    params = {};
    row("no payments", "printFiscalReturnReceipt", {}, {on});
}

void PiritFPTest::sendsRequests()
{
    QFETCH(QByteArray, operation);
    QFETCH(QVariantMap, settings);
    QFETCH(OperationParams, params);
    Bench bench(settings);
    QVERIFY(bench.start());
    if (operation == "shiftOpen")
        bench.registrar.shift = Shift::Closed;

    // The date and time in request 10 change with each run, so they are cut off before the
    // comparison.
    QTEST(bench.requestsOf(operation, params).replaceInStrings(QRegularExpression(R"(^10 \d{6}\|\d{6}$)"), "10"),
          "expected");
    QTEST(!bench.outcome.endsWith("Failed"), "succeeds");
}

void PiritFPTest::numbersItsFrames()
{
    Bench bench;
    QList<int> ids;
    bench.registrar.deliver = [&](const QByteArray &frame) {
        ids << quint8(frame[1]);
        bench.registrar.line().send(frame);
    };
    QVERIFY(bench.start());
    OperationParams params;
    // Splitting 210 commas gives 211 empty lines, and so enough requests to pass the highest
    // packet id.
    params.textLines = QString(210, ',').split(',');
    QCOMPARE(bench.run("printTextLines", params), "printTextLinesSuccess");
    QCOMPARE(ids.first(), 0x20);
    // Frame 208 has 0x20 + 208 = 0xF0. After 0xF1 the count starts again at 0x20, a cycle of 210
    // ids.
    QCOMPARE(ids.mid(208, 4), QList<int>({0xF0, 0xF1, 0x20, 0x21}));
}

void PiritFPTest::sellsWithForeignNumbers_data()
{
    QTest::addColumn<int>("ahead");
    for (int ahead : {0, 1, 100, 0xDF})
        QTest::addRow("%d ahead", ahead) << ahead;
}

// The registrar counts its replies from 0x20 to 0xFF, whatever packet id the request had.
void PiritFPTest::sellsWithForeignNumbers()
{
    QFETCH(int, ahead);
    Bench bench;
    // Stays within 0x20 to 0xFF: 0xDF ahead gives 0xFF for the first reply and 0x20 for the
    // second. This cycle has 224 ids against the driver's 210, so even a row that starts level
    // drifts apart.
    bench.registrar.deliver
        = [&](const QByteArray &frame) { bench.registrar.line().send(renumbered(frame, 0x20 + ahead++ % 0xE0)); };
    QVERIFY(bench.start());
    for (int sale = 1; sale <= 40; ++sale)
        QCOMPARE(bench.run("printFiscalReceipt"), "printFiscalReceiptSuccess");
}

void PiritFPTest::setsTheClockOnce()
{
    Bench bench;
    bench.registrar.clockWrong = true;
    // With this reply, read during init, the order number is printed with 54 as its last field,
    // where the rows of sendsRequests() expect 48.
    bench.registrar.replies["02 21"] = "21|8|";
    const auto now = [] { return QDateTime::currentDateTime().toString("yyMMddHHmmss"); };
    const QString before = now();
    QVERIFY(bench.start());
    // The fourth request of init sets the clock. Its ddMMyy|HHmmss is turned into yyMMddHHmmss, in
    // which text order is also time order.
    const QString set
        = bench.registrar.requests.value(3).replace(QRegularExpression(R"(^14 (..)(..)(..)\|)"), R"(\3\2\1)");
    QVERIFY2(before <= set && set <= now(), qPrintable(set));
    QVERIFY(bench.requestsOf("printFiscalReceipt").contains("40   42|54"));

    bench.registrar.clockWrong = true;
    bench.failOnce("14", Fault::NoPaper);
    // After the failed setting the time is read once more. It is still wrong, and init gives up
    // instead of setting it again.
    QCOMPARE(bench.requestsOf("init").replaceInStrings(QRegularExpression(" .*"), "").join(' '), "12 10 12 14 10");
    QCOMPARE(bench.outcome, "initFailed");
}

void PiritFPTest::setsNoClockByAWrongOne_data()
{
    QTest::addColumn<bool>("networkComes");
    QTest::newRow("network time comes late") << true;
    QTest::newRow("no network time") << false;
}

void PiritFPTest::setsNoClockByAWrongOne()
{
    QFETCH(bool, networkComes);
    const auto restore = qScopeGuard([] { clockInStep = true, secondsSinceBoot = 0; });
    clockInStep = false;
    // No pause between the checks of the clock, which would otherwise slow the test.
    PiritFP::clockPause = {};
    Bench bench;
    bench.registrar.clockWrong = true; // as the registrar sees it
    bench.registrar.fault = [&](const QString &request) {
        // The first readings find the computer's clock out of step. At the third the wait ends one
        // way or the other: network time has come and both clocks agree, or the computer has been
        // up for 600 seconds without it.
        if (request.startsWith("10") && bench.registrar.requests.filter(QRegularExpression("^10")).size() == 3) {
            clockInStep = networkComes;
            bench.registrar.clockWrong = !networkComes;
            secondsSinceBoot = 600;
        }
        return Fault::None;
    };
    QVERIFY(bench.start());
    // Without network time the driver waits no longer and sets the registrar by the clock it has.
    QCOMPARE(bench.registrar.requests.filter(QRegularExpression("^14")).size(), networkComes ? 0 : 1);
}

void PiritFPTest::setsTheClockBeforeAShift_data()
{
    QTest::addColumn<bool>("inStep");
    QTest::newRow("in step") << true;
    QTest::newRow("perhaps wrong") << false;
}

void PiritFPTest::setsTheClockBeforeAShift()
{
    QFETCH(bool, inStep);
    const auto restore = qScopeGuard([] { clockInStep = true; });
    Bench bench;
    QVERIFY(bench.start());
    bench.registrar.shift = Shift::Closed;
    bench.registrar.clockWrong = true;
    // Changed only after start(), so that init itself meets a good clock.
    clockInStep = inStep;
    QCOMPARE(bench.run("shiftOpen"), "shiftOpenSuccess");
    // The shift opens in both rows, but the registrar's clock is corrected only by a clock in
    // step.
    QCOMPARE(bench.registrar.clockWrong, !inStep);

    bench.registrar.shift = Shift::Closed;
    // A failed reading of the time doesn't keep the shift from opening.
    bench.failOnce("10", Fault::NoErrorCode);
    QCOMPARE(bench.run("shiftOpen"), "shiftOpenSuccess");
}

void PiritFPTest::judgesTheStatus_data()
{
    QTest::addColumn<QString>("request");
    QTest::addColumn<QByteArray>("reply");
    QTest::addColumn<bool>("good");
    QTest::addColumn<QString>("line");
    const auto row = [](const char *request, const char *reply, bool good, const char *line) {
        QTest::newRow(line) << request << QByteArray(reply) << good << line;
    };
    row("00", "0|0|0|", true, "PiritFP: Shift is not open");
    // A shift that has run too long is no fault of the device: the 12 here is logged, and the
    // status stays good.
    row("00", "0|12|0|", true, "PiritFP: Shift is open for more than 24 h");
    row("00", "4|4|0|", false, "PiritFP: No connection to fiscal accumulator");
    row("00", "0|4|34|", false, "PiritFP: first subtotal passed");
    row("00", "0|4|", false, "PiritFP: status flags bad");
    // Warning flags alone don't make the status bad: 11 is 8 + 2 + 1 and passes, while 4 or 16 in
    // the rows below doesn't.
    row("78 2", "2|3|0|11|", true, "PiritFP: FN state: 3, current doc state: 0, warning flags: 11");
    row("78 2", "2|3|0|4|", false, "PiritFP: FN memory limit");
    row("78 2", "2|3|0|16|", false, "PiritFP: FN bad, check warning flags");
    row("04", "2|", false, "PiritFP: No paper");
    row("04", "", true, "PiritFP: status flags ok");
}

void PiritFPTest::judgesTheStatus()
{
    QFETCH(QString, request);
    QFETCH(QByteArray, reply);
    QFETCH(bool, good);
    QFETCH(QString, line);
    Bench bench;
    QVERIFY(bench.start());
    bench.registrar.replies[request] = reply;
    QCOMPARE(bench.status(), int(good ? DeviceStatus::OK : DeviceStatus::UnfixableError));
    // Exactly one line, so the driver must neither miss the finding nor repeat it.
    QCOMPARE(bench.log.count(line), 1);
}

void PiritFPTest::readsTheShift()
{
    Bench bench;
    const auto reported = [&](Shift shift) {
        bench.registrar.shift = shift;
        bench.run("shiftStateCheck");
        return bench.contract->answer().shiftState;
    };
    QCOMPARE(reported(Shift::Open), ShiftState::Error); // the port is not open yet
    QVERIFY(bench.start());
    QCOMPARE(reported(Shift::Closed), ShiftState::Closed);
    QCOMPARE(reported(Shift::Open), ShiftState::Opened);
    QCOMPARE(reported(Shift::Expired), ShiftState::Expired);
    bench.failOnce("00", Fault::ReplyLost);
    // A lost reply gives an error, not the state known from before.
    QCOMPARE(reported(Shift::Open), ShiftState::Error);
}

void PiritFPTest::closesTheShiftWithoutCounters()
{
    Bench bench;
    for (Fault fault : {Fault::NoPaper, Fault::ReplyLost}) {
        QVERIFY(bench.start());
        bench.failOnce("01 4", fault);
        // The first counter that fails ends the reading of counters: 01 5 and the rest are
        // skipped, and the shift is closed all the same.
        QCOMPARE(bench.requestsOf("shiftClose"), QStringList({"01 3", "01 4", "21 Кассир"}));
        QCOMPARE(bench.outcome, "shiftCloseSuccess");
    }
}

void PiritFPTest::narrowsABarcode()
{
    Bench bench;
    QVERIFY(bench.start());
    const auto widths = [&](int widest) {
        bench.registrar.widestBarcode = widest;
        QString tried;
        for (const QString &request : bench.requestsOf("printBarcode").filter("41 0|"))
            tried += request.section('|', 1, 1);
        return tried;
    };
    // The driver starts at 6 and goes down one by one to 2. When that is refused too, it gives up,
    // and the document must not stay open.
    QCOMPARE(widths(1), "65432");
    QCOMPARE(bench.outcome, "printBarcodeFailed");
    QVERIFY(!bench.registrar.document);
    QCOMPARE(widths(4), "654");
    QCOMPARE(bench.outcome, "printBarcodeSuccess");
}

void PiritFPTest::failsEachExchangeOnce_data()
{
    QTest::addColumn<QByteArray>("operation");
    QTest::addColumn<Fault>("fault");
    for (const QByteArray operation : {"printFiscalReceipt", "printFiscalReturnReceipt", "fiscalize"}) {
        for (Fault fault : {Fault::NoPaper, Fault::RequestLost, Fault::NoErrorCode, Fault::PaperEnds, Fault::ReplyLost,
                            Fault::ReplyCorrupt, Fault::ReplyLate})
            QTest::newRow(operation + ' ' + QMetaEnum::fromType<Fault>().valueToKey(int(fault))) << operation << fault;
    }
}

void PiritFPTest::failsEachExchangeOnce()
{
    QFETCH(QByteArray, operation);
    QFETCH(Fault, fault);
    Bench bench;
    QVERIFY(bench.start());
    // A run without faults lists the exchanges. Each of them then fails once in the loop below.
    const QStringList exchanges = bench.requestsOf(operation);
    const int close = exchanges.indexOf(QRegularExpression("31 .*"));
    // Relies on the order of the enumerators: from PaperEnds on, the registrar carries out the
    // request and only the reply suffers.
    const bool carriedOut = fault >= Fault::PaperEnds;
    QVERIFY(close > 0);

    for (int failing = 0; failing < exchanges.size(); ++failing) {
        // Nobody waits for this one, so there is no wait to cut short.
        if (failing > close && exchanges[failing].startsWith("12"))
            continue;
        const QByteArray where = exchanges[failing].toUtf8();
        bench.registrar.closedDocuments.clear();
        // A new lambda for each round, so its count starts at 0 with the first request of the
        // operation.
        bench.registrar.fault
            = [=, count = 0](const QString &) mutable { return count++ == failing ? fault : Fault::None; };
        bench.requestsOf(operation);

        const int receipts = bench.registrar.receipts().size();
        const bool reported = bench.outcome.endsWith("Success") || bench.printStatus == registered;
        // A registered receipt must be reported, by success or by the print status, and an
        // unregistered one must not be.
        QVERIFY2(receipts == int(reported), where);
        // Request 0 only asks beforehand, so its failure costs nothing. A failure between it and
        // the closing prevents the receipt, one after the closing comes too late to, and at the
        // closing it depends on whether the request was carried out.
        QVERIFY2(receipts == int(failing == 0 || failing > close || (failing == close && carriedOut)), where);
        QVERIFY2(!bench.registrar.document, where);
        if (operation != "fiscalize" && !reported)
            QCOMPARE(bench.printStatus, PrintStatuses(failing > 2 ? PrintStatus::FDOpened : PrintStatus::Undefined));
    }
}

void PiritFPTest::enquiresTenTimes()
{
    Bench bench;
    QVERIFY(bench.start());
    bench.registrar.answersEnquiry = true;
    bench.failOnce("30", Fault::RequestLost);
    connect(bench.device->findChild<QSerialPort *>(), &QSerialPort::readyRead, this, [&] {
        // Cuts short just the waits after an enquiry, so the ten rounds pass quickly while the
        // wait for the lost request ends in the bench's usual way.
        if (bench.registrar.requests.last() == "ENQ")
            bench.endWait();
    });
    QCOMPARE(bench.requestsOf("printTextLines").count("ENQ"), 10);
    QCOMPARE(bench.outcome, "printTextLinesFailed");
    QCOMPARE(bench.log.count("PiritFP: no answer"), 1);
}

void PiritFPTest::takesNoLateReplyForTheNext()
{
    Bench bench;
    QVERIFY(bench.start());
    // The late reply still says that the shift is open. It answers the very same request as the
    // next one, so its content alone can't show that it is stale.
    bench.failOnce("00", Fault::ReplyLate);
    bench.run("shiftStateCheck");
    bench.registrar.shift = Shift::Expired;
    bench.run("shiftStateCheck");
    QCOMPARE(bench.contract->answer().shiftState, ShiftState::Expired);
}

void PiritFPTest::registersOnceWhateverBecomesOfTheClosing_data()
{
    QTest::addColumn<Fault>("atClosing");
    QTest::addColumn<int>("lostPolls");
    QTest::addColumn<QString>("switchedOffAt");
    QTest::addColumn<int>("status"); // 0 for a success

    const int opened = int(PrintStatus::FDOpened);
    // The driver can't tell whether the closing was carried out.
    const int inDoubt = opened | int(PrintStatus::InDoubt);
    QTest::newRow("silent for a while") << Fault::ReplyLost << 2 << QString() << 0;
    QTest::newRow("only the late reply comes") << Fault::ReplyLate << 1 << QString() << 0;
    // Three lost polls are still survived; a fourth, in the next row, leaves the receipt in doubt.
    QTest::newRow("silent for long") << Fault::ReplyLost << 3 << QString() << 0;
    QTest::newRow("silent for good") << Fault::ReplyLost << 4 << QString() << inDoubt;
    QTest::newRow("cable pulled") << Fault::Unplugged << 0 << QString() << inDoubt;
    // The registrar restarts as the closing arrives and loses the request, so the receipt is
    // certainly not registered. In the next row it restarts only at the first poll, with the
    // receipt already closed.
    QTest::newRow("switched off before") << Fault::RequestLost << 0 << closing(5) << opened;
    QTest::newRow("switched off after") << Fault::ReplyLost << 0 << QString("00") << int(registered);
}

void PiritFPTest::registersOnceWhateverBecomesOfTheClosing()
{
    QFETCH(Fault, atClosing);
    QFETCH(int, lostPolls);
    QFETCH(QString, switchedOffAt);
    QFETCH(int, status);
    Bench bench;
    QVERIFY(bench.start());
    bench.registrar.fault = [&, closed = false](const QString &request) mutable {
        if (request == switchedOffAt)
            bench.registrar.switchOffAndOn();
        if (request == closing(5))
            return closed = true, atClosing;
        // Polls are counted down only once the closing has been seen, so earlier requests get
        // their replies.
        return closed && lostPolls-- > 0 ? Fault::ReplyLost : Fault::None;
    };
    OperationParams params = FiscalContract::sample();
    // The repeat further down has the same id, by which the driver can tell that it is the same
    // receipt.
    params.receiptId = "the guest's";
    QCOMPARE(bench.run("printFiscalReceipt", params),
             status ? "printFiscalReceiptFailed" : "printFiscalReceiptSuccess");
    QCOMPARE(int(bench.contract->answer().printStatus), status);

    bench.registrar.fault = [](const QString &) { return Fault::None; };
    bench.registrar.line().plug();
    if (bench.status() != 0)
        QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");
    // A receipt known to be registered needs no repeat. Otherwise it is sent again, in a new
    // shift, and must succeed whether or not the first attempt went through.
    if (status != 0 && status != int(registered)) {
        QVERIFY(bench.run("shiftClose") == "shiftCloseSuccess" && bench.run("shiftOpen") == "shiftOpenSuccess");
        QCOMPARE(bench.run("printFiscalReceipt", params), "printFiscalReceiptSuccess");
    }
    // One receipt in total, so a repeat must not register a second one.
    QCOMPARE(bench.registrar.receipts().size(), 1);
}

void PiritFPTest::repairs()
{
    Bench bench;
    QVERIFY(bench.start());
    QCOMPARE(bench.requestsOf("selfMaintenance"), QStringList());

    // Paper that ran out is told once.
    bench.failOnce("42", Fault::NoPaper);
    // The receipt that was begun is discarded with 32 as soon as a position fails.
    QCOMPARE(bench.requestsOf("printFiscalReceipt").last(), "32");
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceError");
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");

    // The cable is pulled in the middle of a receipt.
    bench.failOnce("47", Fault::Unplugged);
    QCOMPARE(bench.run("printFiscalReceipt"), "printFiscalReceiptFailed");
    QCOMPARE(bench.status(), int(DeviceStatus::NotConnected));
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceError");
    bench.registrar.line().plug();
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");
    QCOMPARE(bench.status(), int(DeviceStatus::OK));

    // A restarted registrar is reachable but has to be set up again, so the status stays bad until
    // the maintenance.
    bench.registrar.switchOffAndOn();
    QCOMPARE(bench.status(), int(DeviceStatus::UnfixableError));
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");

    // A document of an earlier run, met by the status check and then by a receipt.
    bench.registrar.document.emplace().type = 2;
    QCOMPARE(bench.status(), int(DeviceStatus::UnfixableError));
    QCOMPARE(bench.requestsOf("selfMaintenance"), QStringList{"32"});
    bench.registrar.document.emplace().type = 2;
    // The first three requests are skipped. The first attempt only finds the foreign document; the
    // next one discards it with 32 and switches printing on again, and after that sales work.
    QCOMPARE(bench.requestsOf("fiscalize").mid(3), QStringList{"06 1"});
    QCOMPARE(bench.requestsOf("fiscalize").mid(3), QStringList({"32", "12 1|0|35"}));

    QCOMPARE(bench.run("printFiscalReceipt"), "printFiscalReceiptSuccess");
    QCOMPARE(bench.registrar.receipts().size(), 1);
}

void PiritFPTest::mayDieWhileWaiting()
{
    Bench bench;
    QVERIFY(bench.start());
    // The contract refers to the device and must not outlive it.
    bench.contract.reset();
    bench.registrar.fault = [&](const QString &request) {
        if (request.startsWith("42"))
            bench.device.reset();
        return Fault::None;
    };
    bench.device->printFiscalReceipt(FiscalContract::sample());
    QTRY_VERIFY(!bench.device);
}

void PiritFPTest::keepsThePasswordOutOfTheLog()
{
    Bench bench(QVariantMap{{"password", "WXYZ"}});
    bench.registrar.password = "WXYZ";
    QVERIFY(bench.start());
    // Four asterisks replace the password. The id 0x23 marks the fourth frame of init, after 0x20
    // to 0x22 for switching off, reading the time and switching on; then come the digits 0221 and
    // the end byte.
    QCOMPARE(bench.log.count("Sent package (hex): \"02 2a 2a 2a 2a 23 30 32 32 31 03"), 1);
    // Neither as text nor as hex bytes may the password appear.
    QCOMPARE(bench.log.count("WXYZ") + bench.log.count("57 58 59 5a"), 0);
}

QTEST_GUILESS_MAIN(PiritFPTest)

#include "piritfptest.moc"
