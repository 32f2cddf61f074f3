/*
 * Checks three parts of the Pirit protocol code: encoding requests and texts, finding replies in a
 * stream of bytes, and turning a position into pre-registration requests. Expected frames are
 * written with printable characters, which wire() turns into control bytes; position requests go
 * the other way, with each separator shown as a bar. The last test uses random positions and
 * checks their sums instead of fixed texts.
 */
#include "fiscalcontract.h"
#include "pirit/piritcommands.h"

#include <QRandomGenerator>

using namespace veskfp;
using namespace veskfp::pirit;

/// "<" stands for STX, ">" for ETX and "|" for FS.
static QByteArray wire(QByteArray text)
{
    return text.replace('<', '\x02').replace('>', '\x03').replace('|', '\x1c');
}

Q_DECLARE_METATYPE(veskfp::Position)

class PiritFrameTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { QLoggingCategory::setFilterRules("vesk.*.debug=false"); }
    void writesFrames();
    void keepsControlBytesOutOfTexts();
    void readsReplies_data();
    void readsReplies();
    void writesPositions_data();
    void writesPositions();
    void positionsAlwaysAddUp();
};

void PiritFrameTest::writesFrames()
{
    // The checksum is the XOR of everything after STX, up to and including ETX, written as two
    // upper-case hex digits: here 0x2B, sent as the bytes 32 42.
    QCOMPARE(encodeFrame("KOVZ", 0x20, statusFlags()).toHex(), "024b4f565a203030033242");
    QCOMPARE(encodeFrame("KOVZ", 0x30, shiftInfoZero(0)), wire("<KOVZ0010>0A"));
    QCOMPARE(startDoc(DocumentType::Sale).data.toHex(' '), "31 38 1c 31 1c 8a a0 e1 e1 a8 e0 1c 1c 00");
    QCOMPARE(endDoc(CloseFlags::ReceiptUncut).data, wire("5|||||||||||||||"));
}

void PiritFrameTest::keepsControlBytesOutOfTexts()
{
    QCOMPARE(encodeText(QString::fromLatin1("a\x02\x03\x05\x06\x1c\0z\n", 9)), "az\n");
    // The burger is a surrogate pair and still gives one question mark. The literal is split
    // because the digit 1 would otherwise be read as part of the hex escape.
    QCOMPARE(encodeText("Чай №1 ☕🍔"),
             "\x97\xa0\xa9 \xfc"
             "1 ??");

    QString everything;
    for (int code = 0; code <= 0xFFFF; ++code)
        everything += QChar(code);
    const QByteArray bytes = encodeText(everything);
    for (const char control : {stx, etx, enq, ack, fs})
        QVERIFY(!bytes.contains(control));
}

void PiritFrameTest::readsReplies_data()
{
    QTest::addColumn<QByteArray>("bytes");
    QTest::addColumn<QByteArrayList>("intact");

    const QByteArray status = "< 00000|4|0|>0B";
    const QByteArrayList one = {"0 0 0|4|0|"};
    QTest::newRow("one") << status << one;
    // The second reply shows the number bases: command 10 is decimal, while error 0B is
    // hexadecimal and becomes 11.
    QTest::newRow("joined") << status + "<!100B>51" << QByteArrayList{one[0], "10 11 "};
    QTest::newRow("noise") << "\x06junk>" + status + "junk" << one;
    QTest::newRow("noise with a start") << "<junk" + status << one;
    // The first two bytes of the real reply stand where the checksum of the junk would be, and
    // must not be swallowed with it.
    QTest::newRow("noise with a start and an end") << "<junk>" + status << one;
    // Together with the rows above, this rules out both trusting the first STX and starting afresh
    // at each one: this STX is data of a reply whose checksum fits.
    QTest::newRow("a start among the data") << QByteArray("< 0400<|>39") << QByteArrayList{"4 0 <|"};
    QTest::newRow("half a checksum") << status.chopped(1) << QByteArrayList();
    QTest::newRow("wrong checksum") << status.chopped(1) + 'C' << QByteArrayList();
    // The checksum fits, but a lenient conversion would read "+0" as the number 0.
    QTest::newRow("error code that is no number") << QByteArray("< 31+0>3A") << QByteArrayList();
    QTest::newRow("empty") << QByteArray("<>03") << QByteArrayList();
}

void PiritFrameTest::readsReplies()
{
    QFETCH(QByteArray, bytes);
    QFETCH(QByteArrayList, intact);
    for (QByteArray &reply : intact)
        reply = wire(reply);

    // Each piece size from one byte to the whole input gets a fresh reader, so replies are split
    // at every position and also arrive joined.
    for (int piece = 1; piece <= bytes.size(); ++piece) {
        FrameReader reader;
        QByteArrayList found;
        for (int at = 0; at < bytes.size(); at += piece) {
            reader.append(wire(bytes.mid(at, piece)));
            while (const auto reply = reader.takeReply()) {
                if (reply->intact())
                    found << QString("%1 %2 ").arg(int(reply->command)).arg(reply->error).toLatin1() + reply->data;
            }
        }
        QCOMPARE(found, intact);
    }
}

void PiritFrameTest::writesPositions_data()
{
    QTest::addColumn<Position>("position");
    QTest::addColumn<QByteArrayList>("expected");
    const auto row = [](const char *name, const Position &position, const QByteArrayList &expected) {
        QTest::newRow(name) << position << expected;
    };
    const auto plain = &FiscalContract::position;
    Position modifier = plain("Milk", 149.9, 0.5, -1);
    modifier.isSub = true;

    row("many digits", plain("Tea", 1234567.89, 10, 10), {"Tea||10|1234567.89|1|||0||0||||||"});
    row("modifier", modifier, {"> Milk||0.5|149.9|3|||0||0||||||"});
    row("calculated tax", plain("Tea", 100, 1, 110), {"Tea||1|100|5|||0||0||||||"});
    row("unknown tax", plain("Tea", 100, 1, 18), {"Tea||1|100|0|||0||0||||||"});
    row("discount", FiscalContract::discounted("Tea", 10, 2, 18), {"Tea||2|9|0|||2||2||||||"});
    row("surcharge", FiscalContract::discounted("Tea", 10, 2, 22), {"Tea||2|11|0|||4||2||||||"});
    // 25 / 3 gives 8.33, and 3 x 8.33 is a hundredth short. So two units go at 8.33 and one at
    // 8.34, and the discounts 3.34 and 1.66 add up to the full 5.
    row("no even unit price", FiscalContract::discounted("Tea", 10, 3, 25),
        {"Tea||2|8.33|0|||2||3.34||||||", "Tea||1|8.34|0|||2||1.66||||||"});
}

void PiritFrameTest::writesPositions()
{
    QFETCH(Position, position);
    QByteArrayList written;
    for (Request request : preRegisterPosition(position))
        written << request.data.replace(fs, '|');
    QTEST(written, "expected");
}

void PiritFrameTest::positionsAlwaysAddUp()
{
    QRandomGenerator random(1);
    for (int i = 0; i < 5000; ++i) {
        const double amount = i % 2 ? random.bounded(1, 30) : random.bounded(1, 900) / 100.0;
        // Every third position costs at most 0.29 in total, which pushes unit prices towards zero,
        // where a split could turn one part negative.
        const Position position
            = FiscalContract::discounted("Tea", 99, amount, random.bounded(i % 3 ? 100000 : 30) / 100.0);
        dec::decimal<2> sum;
        for (const Request &request : preRegisterPosition(position)) {
            const QByteArrayList fields = request.data.split(fs);
            QVERIFY2(!request.data.contains('-'), request.data);
            sum += FiscalContract::money(fields[2].toDouble()) * FiscalContract::money(fields[3].toDouble());
        }
        QCOMPARE(sum.toString(), position.sumWithDiscount.toString());
    }
}

QTEST_GUILESS_MAIN(PiritFrameTest)

#include "piritframetest.moc"
