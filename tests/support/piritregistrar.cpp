/*
 * Answers a registrar's serial protocol from a small model of its state. Bytes from the line are
 * gathered into frames, and a frame with the right checksum becomes a request, which is recorded,
 * shown to `fault` and then carried out or not. Commands change `started`, `shift` and `document`;
 * a document is opened, filled, given its subtotals, paid and closed in that order. Functions that
 * return an int give 0 for success or one of the error codes below, which goes into the reply as
 * two hex digits.
 */
#include "piritregistrar.h"

#include <QRegularExpression>
#include <QTextCodec>

#include <utility>

enum Error {
    WrongStatus = 0x01,
    WrongCommand = 0x02,
    WrongData = 0x03,
    WrongPassword = 0x06,
    NoPaper = 0x08,
    WrongClock = 0x0B
};

static QByteArray hex(int value)
{
    return QString::asprintf("%02X", value).toLatin1();
}

static QByteArray checksum(const QByteArray &body)
{
    // An exclusive or of all bytes, among them the closing 0x03 but not the leading 0x02: "1" and
    // 0x03 give 0x31 ^ 0x03 = 0x32, sent as "32".
    quint8 sum = 0;
    for (const char byte : body)
        sum ^= byte;
    return hex(sum);
}

static QString text(const QByteArray &bytes)
{
    QString result;
    // Only bytes from 0x80 up go through the codec, so control characters such as the separator
    // 0x1C keep their value.
    for (const char byte : bytes)
        result += byte & 0x80 ? QTextCodec::codecForName("IBM 866")->toUnicode(&byte, 1) : QString(QLatin1Char(byte));
    return result;
}

/// -1 for what is no plain decimal.
static qint64 hundredths(const QByteArray &number)
{
    static const QRegularExpression plain(QStringLiteral(R"(^\d+(\.\d\d?)?$)"));
    // "45.5" gives 4550, while "1.234" and "-1" give -1. Rounding is needed because 1.15 * 100 is
    // slightly less than 115 as a double.
    return plain.match(QString::fromLatin1(number)).hasMatch() ? qRound64(number.toDouble() * 100) : -1;
}

PiritRegistrar::PiritRegistrar(QObject *parent)
    : QObject(parent)
    , fault([](const QString &) { return Fault::None; })
    , deliver([this](const QByteArray &frame) { m_line.send(frame); })
{
    connect(&m_line, &SerialPeer::received, this, &PiritRegistrar::onReceived);
}

QVariantMap PiritRegistrar::settings() const
{
    return {{"type", "Pirit"}, {"port", m_line.portName()}};
}

QList<PiritRegistrar::Document> PiritRegistrar::receipts() const
{
    QList<Document> fiscal;
    for (const Document &closed : closedDocuments) {
        if (closed.type != 1)
            fiscal << closed;
    }
    return fiscal;
}

void PiritRegistrar::switchOffAndOn()
{
    // The shift, the closed documents and the document count outlast the power. Until command 10
    // succeeds again, shifts and documents are refused with WrongStatus.
    started = false;
    document.reset();
}

void PiritRegistrar::onReceived(const QByteArray &bytes)
{
    for (const char byte : bytes) {
        // Within a frame this byte is data, so it counts as an enquiry only while no frame is
        // being gathered.
        if (m_buffer.isEmpty() && byte == '\x05')
            onEnquiry();
        // A new start byte discards an unfinished frame.
        if (byte == '\x02')
            m_buffer = "\x02";
        else if (!m_buffer.isEmpty())
            m_buffer += byte;
        // A frame is complete when its first 0x03 is followed by exactly the two checksum digits.
        // The size is checked too, because with two bytes and no 0x03 both sides of the comparison
        // would be -1.
        if (m_buffer.size() < 3 || m_buffer.indexOf('\x03') != m_buffer.size() - 3)
            continue;
        const QByteArray frame = std::exchange(m_buffer, {});
        const QByteArray body = frame.chopped(2).mid(1);
        // Eight bytes are the least: four of password, one of id, two of command and the 0x03. A
        // frame that fails here is dropped, unanswered and unrecorded.
        if (body.size() >= 8 && frame.endsWith(checksum(body)))
            onRequest(body.chopped(1));
    }
}

void PiritRegistrar::onEnquiry()
{
    requests << QStringLiteral("ENQ");
    if (answersEnquiry)
        m_line.send("\x06");
    else
        emit keptSilent();
}

void PiritRegistrar::onRequest(const QByteArray &body)
{
    const QByteArray idAndCommand = body.mid(4, 3);
    const QByteArray command = body.mid(5, 2);
    const QByteArray data = body.mid(7);
    const QString request = text(data.isEmpty() ? command : command + ' ' + data).replace('\x1c', '|');
    requests << request;
    // The late reply goes out before the new request is handled, so the driver meets the old
    // answer first.
    m_line.send(std::exchange(m_lateReply, {}));

    const Fault happening = fault(request);
    Result result;
    if (!body.startsWith(password))
        result.error = WrongPassword;
    else if (happening == Fault::NoPaper)
        result.error = NoPaper;
    else if (happening != Fault::RequestLost && happening != Fault::NoErrorCode)
        result = execute(command.toInt(), data);
    // Set after execute(), so the reply reports a failure although the command may have changed
    // the state.
    if (happening == Fault::PaperEnds)
        result.error = NoPaper;

    // A canned reply replaces only the data; the error code still comes from the request's own
    // result.
    const QByteArray replyBody = idAndCommand + (happening == Fault::NoErrorCode ? "XY" : hex(result.error))
        + QByteArray(replies.value(request, result.data)).replace('|', '\x1c') + '\x03';
    // The extra byte is not zero, so the checksum is certain to differ from the right one.
    const QByteArray reply
        = '\x02' + replyBody + checksum(happening == Fault::ReplyCorrupt ? replyBody + '!' : replyBody);
    if (happening == Fault::ReplyLate)
        m_lateReply = reply;
    if (happening == Fault::Unplugged)
        m_line.unplug();
    else if (happening == Fault::RequestLost || happening == Fault::ReplyLost || happening == Fault::ReplyLate)
        emit keptSilent();
    else
        deliver(reply);
}

PiritRegistrar::Result PiritRegistrar::execute(int command, const QByteArray &data)
{
    const QByteArrayList fields = data.split('\x1c');
    switch (command) {
    case 10:
        // With a wrong clock the start fails. Command 14 puts the clock right, but command 10 must
        // then be sent again.
        started = !clockWrong;
        return {started ? 0 : WrongClock};
    case 12:
        // openDocument() copies this, so a change affects the next document and not the one in
        // progress.
        printing = fields.last() == "35";
        return {};
    case 14:
        clockWrong = false;
        return {};
    case 20:
        return {started && !document ? 0 : WrongStatus};
    case 21:
        return {changeShift(Shift::Closed)};
    case 23:
        return {changeShift(Shift::Open)};
    case 30:
        return {openDocument(fields)};
    case 31:
        return {closeDocument(fields)};
    case 32:
        return {std::exchange(document, {}) ? 0 : WrongStatus};
    case 40:
    case 41:
    case 42:
    case 44:
    case 47:
        return {fillDocument(command, fields)};
    default:
        return inquire(command, data);
    }
}

PiritRegistrar::Result PiritRegistrar::inquire(int command, const QByteArray &data) const
{
    switch (command) {
    case 0: {
        // An expired shift still counts as open: a started registrar then reports 4 | 8 = 12.
        const int flags = (started ? 0 : 1) | (shift == Shift::Closed ? 0 : 4) | (shift == Shift::Expired ? 8 : 0);
        // The low four bits are the type, the bits above are one more than the subtotals. A sale
        // with one subtotal gives 2 | 2 << 4 = 34.
        const int state = document ? document->type | (1 + document->subtotals) << 4 : 0;
        return {0, "0|" + QByteArray::number(flags) + '|' + QByteArray::number(state) + '|'};
    }
    case 1:
        return {0, data + "|1|2|3|4|5|6|"};
    case 2:
        return {0, "21|1|"};
    case 4:
        return {0, "0|"};
    case 6:
        return {0, "1|0|"};
    case 78:
        if (data == "19")
            return {0, "19|" + QByteArray::number(m_documentCount) + "|1234567890|050324|090703|"};
        return {0, data + "|3|0|0|"};
    default:
        return {WrongCommand};
    }
}

int PiritRegistrar::changeShift(Shift to)
{
    // Expired counts as open here, so such a shift can be closed but not opened.
    if (!started || document || (shift == Shift::Closed) == (to == Shift::Closed))
        return WrongStatus;
    shift = to;
    ++m_documentCount;
    return 0;
}

int PiritRegistrar::openDocument(const QByteArrayList &fields)
{
    // Only the low four bits name the type: 18 & 0x0F is 2.
    const int type = fields.first().toInt() & 0x0F;
    const QByteArrayList rest = fields.mid(1);
    if (type < 1 || type > 3 || rest.size() != 4 || rest[0] != "1" || text(rest[1]) != "Кассир" || !rest[2].isEmpty()
        || rest[3] != QByteArray(1, '\0'))
        return WrongData;
    // A service document needs no open shift; a sale or return is refused in a closed and in an
    // expired one.
    if (!started || document || (type != 1 && shift != Shift::Open))
        return WrongStatus;
    document = Document();
    document->type = type;
    document->printed = printing;
    return 0;
}

/// Name, quantity, price, number of the tax, kind and amount of the discount; each field ends with its separator.
static bool isPosition(const QByteArrayList &fields)
{
    // The indexes of the fields that must be filled; all others must be empty. The separator after
    // the last field makes the split yield a sixteenth, empty one.
    const QList<int> filled{0, 2, 3, 4, 7, 9};
    for (int i = 0; i < fields.size(); ++i) {
        if (fields[i].isEmpty() == filled.contains(i))
            return false;
    }
    const bool hasDiscount = fields.value(7) == "2" || fields.value(7) == "4";
    // The size is tested first, since the indexing after it would run past the end of a shorter
    // list.
    return fields.size() == 16 && hundredths(fields[2]) > 0 && hundredths(fields[3]) >= 0
        && QByteArray("012345").contains(fields[4]) && (hasDiscount || fields[7] == "0") && hundredths(fields[9]) >= 0
        && (hasDiscount || fields[9] == "0");
}

int PiritRegistrar::fillDocument(int command, const QByteArrayList &fields)
{
    // Texts and barcodes fit every document; positions, subtotals and payments do not fit a
    // service document.
    if (!document || (command > 41 && document->type == 1))
        return WrongStatus;
    if (command == 40) {
        if (fields.size() != 2 || !QByteArrayList{"0", "48", "54"}.contains(fields[1]))
            return WrongData;
        document->lines << text(fields[0]);
    } else if (command == 41) {
        if (fields.size() != 5 || fields[1].toInt() > widestBarcode || fields[2].toInt() <= 0
            || !QByteArrayList{"2", "8"}.contains(fields[3]))
            return WrongData;
        document->lines << text(fields[4]);
    } else if (command == 42) {
        if (document->subtotals > 0)
            return WrongStatus;
        if (!isPosition(fields))
            return WrongData;
        document->lines << text(fields[0]);
        // Both factors are in hundredths, so the product is divided by 100 with halves rounded up:
        // 1.5 at 10.33 is (150 * 1033 + 50) / 100 = 1550.
        document->sum += (hundredths(fields[2]) * hundredths(fields[3]) + 50) / 100;
    } else if (command == 44) {
        ++document->subtotals;
    } else {
        // Exactly two subtotals must come before payment; a third one would block it. Payments may
        // come in parts, but together never exceed the sum.
        if (document->subtotals != 2)
            return WrongStatus;
        if (fields.size() != 3 || fields[0] != "1" || !fields[2].isEmpty() || hundredths(fields[1]) < 0
            || document->paid + hundredths(fields[1]) > document->sum)
            return WrongData;
        document->paid += hundredths(fields[1]);
    }
    return 0;
}

int PiritRegistrar::closeDocument(const QByteArrayList &fields)
{
    if (fields.size() != 16 || !QByteArrayList{"0", "1", "5"}.contains(fields[0]) || fields.count("") != 15)
        return WrongData;
    // A service document passes with sum and paid both 0, as it accepts neither positions nor
    // payments.
    if (!document || document->paid != document->sum || (document->type != 1 && document->subtotals != 2))
        return WrongStatus;
    m_documentCount += document->type != 1;
    closedDocuments << *std::exchange(document, {});
    return 0;
}
