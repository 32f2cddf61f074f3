/*
 * Runs the RA drivers, with and without printer, against a register object whose answers each test
 * can delay, cut, garble or withhold. Bench ties the two together: run() starts an operation
 * through FiscalContract and returns the name of the signal that ended it, and answer() then holds
 * the details. The register records requests, receipts and returns, so the tests can also tell
 * what was sent and what was not. Most scenarios begin with a login through init, or through
 * selfMaintenance after the connection was lost.
 */
#include "fiscalcontract.h"
#include "logrecorder.h"
#include "ra/rahelper.h"
#include "raregister.h"

#include <QCryptographicHash>
#include <QJsonDocument>
#include <QRandomGenerator>
#include <QTimer>

#include <memory>

using namespace veskfp;

// What a failed receipt must report when the register has accepted it but the details of its
// answer are lost.
static const PrintStatuses registered = PrintStatus::FDOpened | PrintStatus::FDClosed | PrintStatus::FDFiscalized;

/// A driver and its cash register.
struct Bench {
    explicit Bench(const QString &type = "RAFP", const QVariantMap &changes = {})
    {
        QVariantMap settings = crm.settings(type);
        // Inserting a map replaces the values of existing keys, so a test names just the settings
        // it wants to differ.
        settings.insert(changes);
        if (type == "RAFP")
            adopt(VeskFiscalPrinter::create(settings, nullptr));
        else
            adopt(VeskFiscal::create(settings, nullptr));
    }

    template <class Device> void adopt(Device *made)
    {
        // The driver is created without a parent because this pointer owns it. Its timers are
        // looked up by object name here and in endWait(), so renaming one in the driver leaves a
        // null pointer here.
        device.reset(made);
        contract = std::make_unique<FiscalContract>(*made);
        device->findChild<QTimer *>("firstRequestDelay")->setInterval(0);
    }

    /// The driver keeps its long wait; it is cut short when it is sure to be in vain.
    void endWait()
    {
        auto *timer = device->findChild<QTimer *>("answerTimer");
        // Starting the timer with 0 overwrites its interval, so the old value is read first and
        // put back once the timeout has been handled. Without that, later requests would time out
        // at once.
        const int interval = timer->interval();
        if (timer->isActive())
            timer->start(0);
        QCoreApplication::processEvents();
        timer->setInterval(interval);
    }

    QByteArray run(const QByteArray &name, const OperationParams &params = FiscalContract::sample())
    {
        return contract->run(name, params);
    }

    int status()
    {
        // The status has to be asked for first: answer() tells the outcome of the operation that
        // ran last.
        run("statusCheck");
        return contract->answer().deviceStatus;
    }

    void deliverWhole()
    {
        crm.deliver = [this](const QByteArray &answer) { crm.send(answer); };
    }

    // The order matters, as members are destroyed from the last to the first: the contract goes
    // before the device it was made for, and the device before the register and the log.
    LogRecorder log;
    RARegister crm;
    std::unique_ptr<QObject> device;
    std::unique_ptr<FiscalContract> contract;
};

class RATest : public QObject
{
    Q_OBJECT

private slots:
    void ciphersAsOpenSslDoes();
    void needsEverySetting();
    void worksForADay_data();
    void worksForADay();
    void survivesABadRegister_data();
    void survivesABadRegister();
    void tellsARefusedConnection();
    void logsIn();
    void isNotReadyWithoutALogin();
    void keepsTheShiftItself();
    void sendsAReceipt();
    void refusesWhatItCannotSend();
    void neverRepeatsANumber();
    void failsAReceipt_data();
    void failsAReceipt();
    void mayDieWhileWaiting();
    void keepsSecretsOutOfTheLog();
};

// The cipher texts of this file are those of `openssl enc -des-ede3`.
void RATest::ciphersAsOpenSslDoes()
{
    using Flag = TripleDES::DESFlag;
    TripleDES::KeyData key;
    // A key that was never set gives an empty result, not plain text.
    QCOMPARE(TripleDES::encrypt("no key", key, Flag::Encipher), QByteArray());
    key.setKey("0123456789abcdefghijklmn");
    // Sixteen bytes fill two blocks exactly, so the padding adds a third one and the cipher text
    // has 24 bytes.
    const QByteArray cipher = QByteArray::fromHex("0a21e951ee4c21b44d7c0404bd75d71dc46c5fe1558764e3");
    QCOMPARE(TripleDES::encrypt("sixteen bytes...", key, Flag::Encipher), cipher);
    QCOMPARE(TripleDES::encrypt(cipher, key, Flag::Decipher), "sixteen bytes...");
    // Without the padding block the text must come back whole, not shortened by whatever its last
    // byte says.
    QCOMPARE(TripleDES::encrypt(cipher.left(16), key, Flag::Decipher), "sixteen bytes...");
    // The last byte announces two bytes of padding, but the one before it is 1 and not 2. This is
    // no valid padding, so nothing is removed.
    QCOMPARE(TripleDES::encrypt(QByteArray::fromHex("adddc90c7184d3de"), key, Flag::Decipher), "no pad\x01\x02");
    // Fifteen bytes are no whole number of 8-byte blocks.
    QCOMPARE(TripleDES::encrypt(cipher.left(15), key, Flag::Decipher), QByteArray());
}

void RATest::needsEverySetting()
{
    const LogRecorder log;
    RARegister crm;
    QCOMPARE(VeskFiscal::arguments("RAF").size(), 7);
    for (const Argument &argument : VeskFiscalPrinter::arguments("RAFP")) {
        QVariantMap settings = crm.settings();
        // The complete settings are checked first, so the refusal below can come only from the
        // removed argument.
        QVERIFY(VeskFiscalPrinter::create(settings, &crm)->valid());
        settings.remove(argument.name);
        QVERIFY(!VeskFiscalPrinter::create(settings, &crm)->valid());
    }
}

void RATest::worksForADay_data()
{
    QTest::addColumn<QString>("type");
    QTest::addColumn<bool>("inPieces");
    QTest::addColumn<QByteArrayList>("failures");

    // The failures are compared as a whole list: an operation that begins to succeed breaks the
    // row just like one that stops working.
    QTest::newRow("fiscal-only") << "RAF" << true << QByteArrayList{"validateMarkFailed"};
    QTest::newRow("fiscal printer") << "RAFP" << false
                                    << QByteArrayList{"validateMarkFailed",          "fiscalizeFailed",
                                                      "fiscalizeReturnFailed",       "printReceiptFailed",
                                                      "printTemplateDocumentFailed", "printTextLinesFailed",
                                                      "printBarcodeFailed",          "printXReportFailed"};
}

void RATest::worksForADay()
{
    QFETCH(QString, type);
    QFETCH(bool, inPieces);
    Bench bench(type);
    QByteArray unsent;
    QTimer drip;
    connect(&drip, &QTimer::timeout, this, [&] {
        // Four bytes per tick split each answer many times, so the driver has to collect it over
        // several reads.
        bench.crm.send(unsent.left(4));
        unsent.remove(0, 4);
    });
    drip.start(1);
    // In the other row each answer arrives twice, and the surplus copy must not be taken for the
    // answer to the next request.
    bench.crm.deliver = [&](const QByteArray &answer) {
        if (inPieces)
            unsent += answer;
        else
            bench.crm.send(answer + answer);
    };

    bench.contract->runsEveryOperation();
    QTEST(bench.contract->failures(), "failures");
    // Two requests for the login, one for the receipt and one for its return. The shift operations
    // send nothing.
    QCOMPARE(bench.crm.requests.size(), 4);
    QCOMPARE(bench.crm.receipts.size(), 1);
    QCOMPARE(bench.crm.returned, QSet<int>{0});
}

void RATest::survivesABadRegister_data()
{
    QTest::addColumn<QString>("type");
    QTest::addColumn<QByteArray>("manner");
    for (const QByteArray type : {"RAF", "RAFP"}) {
        for (const QByteArray manner : {"refuses", "is silent", "hangs up", "babbles"})
            QTest::newRow(type + ' ' + manner) << QString(type) << manner;
    }
}

void RATest::survivesABadRegister()
{
    QFETCH(QString, type);
    QFETCH(QByteArray, manner);
    Bench bench(type, manner == "refuses" ? QVariantMap{{"password", "wrong"}} : QVariantMap());
    QRandomGenerator random(3);
    // The wait is ended from within the delivery, so the driver sees a timeout without the test
    // lasting that long.
    if (manner == "is silent")
        bench.crm.deliver = [&](const QByteArray &) { bench.endWait(); };
    if (manner == "hangs up")
        bench.crm.deliver = [&](const QByteArray &) { bench.crm.hangUp(); };
    if (manner == "babbles") {
        bench.crm.deliver = [&](const QByteArray &answer) {
            // Up to 11 bytes of the real answer come first, so the noise may begin at any point of
            // a plausible start. The fixed seed makes a failure repeatable.
            QByteArray bytes = answer.left(random.bounded(12));
            for (int count = 0; count < 66000; ++count) // more than any header can announce
                bytes += char(random.generate());
            bench.crm.send(bytes);
        };
    }
    // Several rounds on one driver show that a failed round leaves nothing behind that blocks or
    // changes the next. Opening and closing the shift succeed even so, since they do not depend on
    // the register.
    for (int day = 0; day < 5; ++day) {
        bench.contract->runsEveryOperation();
        QCOMPARE(bench.contract->successes(), QByteArrayList({"shiftOpenSuccess", "shiftCloseSuccess"}));
    }
}

void RATest::tellsARefusedConnection()
{
    QTcpSocket deaf; // holds a port on which nobody listens
    // Port 0 lets the system choose a free port. The socket is bound but does not listen, and has
    // to live until the end of the test to keep the port taken.
    QVERIFY(deaf.bind(QHostAddress(QHostAddress::LocalHost), 0, QAbstractSocket::DontShareAddress));
    Bench bench("RAFP", {{"port", QString::number(deaf.localPort())}});
    QCOMPARE(bench.run("init"), "initFailed");
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceError");
}

void RATest::logsIn()
{
    Bench bench;
    QCOMPARE(bench.run("init"), "initSuccess");
    // The header ends in 0020, which is 32, the length of the cipher text after it.
    QCOMPARE(bench.crm.requests[0].bytes.toHex(),
             "d580d4b4d584000701000020"
             "f7bdc7a32bf74058c58d40a22d66da288b6b2067d4fa7d11d8d9c7a7a0cac082");
    // The pin is sent as a string, which keeps its leading zero, while the cashier is a number.
    QCOMPARE(bench.crm.requests[1].body, QJsonObject({{"password", "s3cr3t-word"}, {"cashier", 3}, {"pin", "04071"}}));
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");
    // With a login in place, selfMaintenance sends nothing, whereas init logs in anew each time
    // and adds two requests.
    QCOMPARE(bench.crm.requests.size(), 2);
    QCOMPARE(bench.run("init"), "initSuccess");
    QCOMPARE(bench.crm.requests.size(), 4);

    bench.crm.hangUp();
    // The driver learns of the hang-up through the event loop, so the status is polled. A receipt
    // does not reconnect by itself; selfMaintenance does.
    QTRY_COMPARE(bench.status(), int(DeviceStatus::NotConnected));
    QCOMPARE(bench.run("printFiscalReceipt"), "printFiscalReceiptFailed");
    // The new key shows that the driver takes over the key of the new login and does not go on
    // with the old one.
    bench.crm.sessionKey = "nmlkjihgfedcba9876543210";
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");
    QCOMPARE(bench.status(), int(DeviceStatus::OK));
    QCOMPARE(bench.run("printFiscalReceipt"), "printFiscalReceiptSuccess");
}

void RATest::isNotReadyWithoutALogin()
{
    Bench bench;
    // A key of 16 bytes is too short for triple DES with its 24. The exchange keeps the good key
    // so that it can be put back below.
    const QByteArray key = std::exchange(bench.crm.sessionKey, "only sixteen ...");
    QCOMPARE(bench.run("init"), "initFailed");
    QCOMPARE(bench.log.count("Invalid key length"), 1);
    QCOMPARE(bench.status(), int(DeviceStatus::NotConnected));
    bench.crm.sessionKey = key;
    // The refusal holds for one answer: the next login succeeds without resetting it.
    bench.crm.refusal = 999;
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceError");
    QCOMPARE(bench.log.count("Response code 999 - UNKNOWN ERROR"), 1);
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");
    QCOMPARE(bench.run("printFiscalReceipt"), "printFiscalReceiptSuccess");
}

void RATest::keepsTheShiftItself()
{
    Bench bench;
    // The operation itself does not tell the state, so a separate check follows it. There is no
    // init in this test, so the state comes from the driver without a login.
    const auto shiftAfter = [&](const char *operation) {
        bench.run(operation);
        bench.run("shiftStateCheck");
        return bench.contract->answer().shiftState;
    };
    QCOMPARE(shiftAfter("requestDeviceInfo"), ShiftState::Opened);
    QCOMPARE(shiftAfter("shiftClose"), ShiftState::Closed);
    QCOMPARE(shiftAfter("shiftOpen"), ShiftState::Opened);
}

void RATest::sendsAReceipt()
{
    Bench bench;
    QCOMPARE(bench.run("init"), "initSuccess");
    // The burger takes two UTF-16 units, and shortening the name must not leave half of it: the
    // expected name ends after the 49 letters. The sums are 2.2 x 1.5 = 3.30, then 18 and 22,
    // together 43.30.
    OperationParams params = FiscalContract::sample(
        {FiscalContract::position(QString(49, 'x') + "🍔 and more", 2.2, 1.5),
         FiscalContract::discounted("Tea", 10, 2, 18), FiscalContract::discounted("Tea", 10, 2, 22)});
    // The register takes no line that costs nothing.
    params.positions.insert(1, FiscalContract::position("Without onions", 0));
    params.positions.append(FiscalContract::discounted("Gift", 10, 1, 0));
    params.positions[0].fiscalData.tag2108 = 11;
    params.positions[2].fiscalData.tag2108 = 255;
    params.positions[3].fiscalData.tag2108 = -1;
    // The order has no influence on productCode, which counts the lines sent: this one still gets
    // "3".
    params.positions[3].order = 7;
    QCOMPARE(bench.run("printFiscalReceipt", params), "printFiscalReceiptSuccess");

    QJsonObject sent = bench.crm.receipts.first();
    // The number differs from run to run and cannot be part of a fixed text.
    sent.remove("seq");
    // The two free lines are missing. A discount keeps the price of 10 and names the 2 taken off,
    // while a surcharge goes into the price: 22 / 2 = 11. Tag 11 gives "kg", 255 and -1 give
    // "pc.".
    const QByteArray expected = R"({"items": [
        {"dep": 2, "adgCode": "56.10", "productCode": "1", "qty": 1.5, "unit": "kg", "price": 2.2,
         "productName": "xxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxx"},
        {"dep": 2, "adgCode": "56.10", "productCode": "2", "qty": 2, "unit": "pc.", "price": 10, "productName": "Tea",
         "discountType": 16, "discount": 2},
        {"dep": 2, "adgCode": "56.10", "productCode": "3", "qty": 2, "unit": "pc.", "price": 11, "productName": "Tea"}],
        "paidAmount": 0, "paidAmountCard": 43.3, "partialAmount": 0, "prePaymentAmount": 0, "mode": 2,
        "partnerTin": null, "useExtPOS": true})";
    QCOMPARE(sent, QJsonDocument::fromJson(expected).object());

    QVariantMap result = bench.contract->answer().data;
    const QVariantList lines = result.take("Positions").toList();
    // The answer lists all five positions, including the free ones that were not sent.
    QCOMPARE(lines.size(), params.positions.size());
    const QVariantMap line = lines[0].toMap();
    QCOMPARE(QVariantList({line["agdCode"], line["dep"], line["unit"], line["sum"]}),
             QVariantList({"56.10", 2, "kg", "3.30"}));
    // The register's time is UTC but the text is in local time, so the expected text is converted
    // too and holds in any time zone.
    const QString time = QDateTime({2024, 3, 5}, {9, 7, 3}, Qt::UTC).toLocalTime().toString("dd.MM.yy HH:mm:ss");
    QCOMPARE(result,
             QVariantMap({{"rseq", 1000000},
                          {"crn", "53219876"},
                          {"time", 1709629623000LL},
                          {"dateTime", time},
                          {"total", "43.30"},
                          {"change", "0.00"},
                          {"FDQr", "TIN:00000000,CRN:53219876"},
                          {"department", 2},
                          {"cashier", 3}}));

    // The number is given as a double here and must still match the receipt.
    params.returnData = {{"crn", "53219876"}, {"rseq", 1000000.0}};
    QCOMPARE(bench.run("printFiscalReturnReceipt", params), "printFiscalReturnReceiptSuccess");
    // The kiosk asks again when the answer was lost.
    QCOMPARE(bench.run("printFiscalReturnReceipt", params), "printFiscalReturnReceiptSuccess");
    // The register turns the second return down, but the goods are returned already, so the driver
    // reports success and leaves a line in the log.
    QCOMPARE(bench.log.count("Receipt is already returned"), 1);
    QCOMPARE(bench.crm.returned.size(), 1);
}

void RATest::refusesWhatItCannotSend()
{
    Bench bench;
    QCOMPARE(bench.run("init"), "initSuccess");
    // An amount of zero with a sum of 5 leaves no unit price to send.
    QCOMPARE(bench.run("printFiscalReceipt", FiscalContract::sample({FiscalContract::discounted("Tea", 10, 0, 5)})),
             "printFiscalReceiptFailed");
    const auto tooMany = QVector<Position>(1000, FiscalContract::position("Tea", 1)).toList();
    QCOMPARE(bench.run("printFiscalReceipt", FiscalContract::sample(tooMany)), "printFiscalReceiptFailed");
    OperationParams params;
    params.returnData = {{"crn", "53219876"}};
    QCOMPARE(bench.run("printFiscalReturnReceipt", params), "printFiscalReturnReceiptFailed");
    QCOMPARE(bench.log.count("Return data doesn't contain 'rseq' field"), 1);

    QCOMPARE(bench.run("printFiscalReceipt"), "printFiscalReceiptSuccess");
    // Two requests for the login and one for the last receipt: the refused operations were stopped
    // before anything was sent.
    QCOMPARE(bench.crm.requests.size(), 3);
}

void RATest::neverRepeatsANumber()
{
    Bench bench("RAF");
    QCOMPARE(bench.run("init"), "initSuccess");
    // The signals are handled directly from here on, without the contract.
    bench.contract.reset();
    auto *device = qobject_cast<VeskFiscal *>(bench.device.get());
    const auto sell = [&] { device->fiscalize(FiscalContract::sample()); };
    QEventLoop loop;
    // A single failure ends the loop early, and the count below then falls short of 1000.
    connect(device, &VeskFiscal::fiscalizeFailed, &loop, &QEventLoop::quit);
    connect(device, &VeskFiscal::fiscalizeSuccess, &loop,
            [&] { bench.crm.receipts.size() < 1000 ? sell() : loop.quit(); });
    sell();
    loop.exec();
    QCOMPARE(bench.crm.receipts.size(), 1000);
}

void RATest::failsAReceipt_data()
{
    QTest::addColumn<QString>("mishap");
    QTest::addColumn<int>("status");
    const auto row = [](const char *mishap, PrintStatuses status) { QTest::newRow(mishap) << mishap << int(status); };
    // A refusal is a clear answer and leaves no status. Without a readable header nobody knows
    // whether the receipt was registered, hence the doubt. Once the header has come through, the
    // receipt counts as registered even if the body is lost.
    row("refused", {});
    row("late", PrintStatus::InDoubt);
    row("hung up", PrintStatus::InDoubt);
    row("noise first", PrintStatus::InDoubt);
    row("body cut off", registered);
    row("body unreadable", registered);
}

void RATest::failsAReceipt()
{
    QFETCH(QString, mishap);
    QFETCH(int, status);
    Bench bench;
    QCOMPARE(bench.run("init"), "initSuccess");
    QByteArray held;
    if (mishap == "refused") {
        bench.crm.refusal = 145;
    } else {
        bench.crm.deliver = [&](const QByteArray &answer) {
            held = answer;
            if (mishap == "late")
                bench.endWait();
            if (mishap == "noise first")
                bench.crm.send("no header at all");
            // The first 11 bytes stay as they are and the length does not change, so just the
            // content is spoiled. Emptying held marks the answer as delivered, and the connection
            // is expected to stay open.
            if (mishap == "body unreadable")
                bench.crm.send(std::exchange(held, {}).replace(11, 8, "garbage!"));
            if (mishap == "body cut off")
                bench.crm.send(answer.left(20));
            if (mishap == "body cut off" || mishap == "hung up")
                bench.crm.hangUp();
        };
    }
    OperationParams params = FiscalContract::sample();
    // The id lets the driver recognise the same receipt when it is tried again below.
    params.receiptId = "the guest's";
    QCOMPARE(bench.run("printFiscalReceipt", params), "printFiscalReceiptFailed");
    QCOMPARE(int(bench.contract->answer().printStatus), status);
    QCOMPARE(bench.crm.receipts.size(), int(status != 0));

    // Wherever an answer may still come, the connection is closed; the next receipt gets its own.
    QCOMPARE(bench.status(), int(held.isEmpty() ? DeviceStatus::OK : DeviceStatus::NotConnected));
    // The overdue answer is sent now, before the new login, and must not be read as the answer to
    // a later request.
    bench.crm.send(held);
    bench.deliverWhole();
    QCOMPARE(bench.run("selfMaintenance"), "selfMaintenanceSuccess");
    // Repeating a receipt in doubt could register it twice. It fails again with the same status,
    // and the register still counts one.
    if (status == int(PrintStatus::InDoubt)) {
        QCOMPARE(bench.run("printFiscalReceipt", params), "printFiscalReceiptFailed");
        QCOMPARE(int(bench.contract->answer().printStatus), status);
        QCOMPARE(bench.crm.receipts.size(), 1);
    }
    QCOMPARE(bench.run("printFiscalReceipt", FiscalContract::sample({FiscalContract::position("Tea", 7)})),
             "printFiscalReceiptSuccess");
    // The total of 7.00 belongs to this receipt, so no answer was mixed up.
    QCOMPARE(bench.contract->answer().data["total"], "7.00");
}

void RATest::mayDieWhileWaiting()
{
    Bench bench;
    // The contract was made for the device, so it goes first, and init() is called on the driver
    // directly.
    bench.contract.reset();
    // The driver is deleted while its request waits for an answer. Getting past this without a
    // crash is the actual test.
    bench.crm.deliver = [&](const QByteArray &) { bench.device.reset(); };
    qobject_cast<VeskFiscalPrinter *>(bench.device.get())->init();
    QTRY_VERIFY(!bench.device);
}

void RATest::keepsSecretsOutOfTheLog()
{
    Bench bench;
    // All operations run first, so that whatever they log is there to be searched.
    bench.contract->runsEveryOperation();
    QCOMPARE(bench.log.count(R"(Request JSON: {"cashier":3,"password":"hidden","pin":"hidden"})"), 1);
    const QByteArray password = bench.crm.password.toUtf8();
    const QByteArray key = bench.crm.sessionKey;
    // The start of the password's SHA-256 hash is key material too, so its hex dump is searched
    // for as well.
    const QByteArray key1 = QCryptographicHash::hash(password, QCryptographicHash::Sha256).left(8);
    // Each secret is searched for as it is and as a hex dump, and the session key in Base64 too.
    for (const QByteArray &secret : {password, bench.crm.pin.toUtf8(), key, key.toBase64()}) {
        QCOMPARE(bench.log.count(secret), 0);
        QCOMPARE(bench.log.count(hexDump(secret)), 0);
    }
    QCOMPARE(bench.log.count(hexDump(key1)), 0);
}

QTEST_GUILESS_MAIN(RATest)

#include "ratest.moc"
