#include "piritframe.h"

#include <QTextCodec>

#include <algorithm>
#include <cctype>

Q_LOGGING_CATEGORY(VeskPiritFPLogCat, "vesk.fp.fiscalprinter.pirit")

namespace veskfp::pirit
{

/// Far more than any reply has.
constexpr int maxFrameSize = 4096;

/// Stricter than toInt(), which also takes a sign or a blank.
static std::optional<int> twoDigits(const QByteArray &text, int base)
{
    const auto isDigit = [base](unsigned char c) { return base == 16 ? std::isxdigit(c) : std::isdigit(c); };
    if (text.size() != 2 || !std::all_of(text.begin(), text.end(), isDigit))
        return {};
    return text.toInt(nullptr, base);
}

QByteArray encodeText(const QString &text)
{
    static const QTextCodec *const codec = QTextCodec::codecForName("IBM 866");
    QByteArray bytes;
    for (const QChar character : text) {
        // The codec moves some of these to other places, FS among them, so they pass it by.
        if (character.unicode() < 0x80)
            bytes += character.toLatin1();
        else if (!character.isLowSurrogate())
            bytes += !character.isSurrogate() && codec->canEncode(character) ? codec->fromUnicode(&character, 1) : "?";
    }
    for (const char control : {'\0', stx, etx, enq, ack, fs})
        bytes.replace(control, "");
    return bytes;
}

QByteArray encodeFrame(const QByteArray &password, quint8 packetId, const Request &request)
{
    const QByteArray command = QByteArray::number(int(request.command)).rightJustified(2, '0');
    const QByteArray body = password + char(packetId) + command + request.data + etx;
    return stx + body + QByteArray::number(lrcOf(body), 16).toUpper().rightJustified(2, '0');
}

/// `body` runs from the packet id through ETX.
static Reply decodeReply(const QByteArray &body, const QByteArray &checksumDigits)
{
    const auto command = twoDigits(body.mid(1, 2), 10);
    const auto error = twoDigits(body.mid(3, 2), 16);
    const bool intact = error && twoDigits(checksumDigits, 16) == lrcOf(body);
    return {intact ? Reply::State::Intact : Reply::State::Corrupt, quint8(body.front()),
            command ? Command(*command) : Command::Unknown, error.value_or(NoError), body.chopped(1).mid(5)};
}

std::optional<Reply> FrameReader::takeReply()
{
    const int start = m_buffer.indexOf(stx);
    if (start < 0) {
        if (!m_buffer.isEmpty())
            qCDebug(VeskPiritFPLogCat, "PiritFP: Stripped all buffer content");
        m_buffer.clear();
        return {};
    }
    m_buffer.remove(0, start);

    const int end = m_buffer.indexOf(etx);
    if (end < 0 || m_buffer.size() < end + 3) {
        m_buffer = m_buffer.right(maxFrameSize);
        return {};
    }

    // Noise may hold an STX, and so may the data: the frame begins at the one that makes the checksum right.
    const QByteArray packet = m_buffer.left(end + 1);
    const QByteArray digits = m_buffer.mid(end + 1, 2);
    Reply reply;
    for (int at = 0; at >= 0 && !reply.intact(); at = packet.indexOf(stx, at + 1))
        reply = decodeReply(packet.mid(at + 1), digits);

    // What follows an ETX in the noise is no checksum, but may be the start of the true reply.
    m_buffer.remove(0, packet.size() + (digits.contains(stx) ? digits.indexOf(stx) : digits.size()));
    return reply;
}

} // namespace veskfp::pirit
