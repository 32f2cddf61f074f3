#include "skytechprotocol.h"

#include "common/cardnumber.h"
#include "common/jsonmessage.h"
#include "skytech.h"

#include <QJsonDocument>

using namespace SkyTechProtocol;

namespace
{

constexpr int tagSize = 3;
constexpr int largestValue = 1024 * 1024;

/// Where the value behind a length field lies. Its end may be beyond the bytes that have come.
struct Value {
    int start = 0;
    int size = 0;

    int end() const { return start + size; }
};

/// A field that is cut off gives a value that starts beyond the bytes. Nothing for a length that no message has.
std::optional<Value> valueAfter(const QByteArray &bytes, int position)
{
    const quint8 form = position < bytes.size() ? quint8(bytes[position]) : 0;
    if (form < 0x80)
        return Value{position + 1, form};
    Value value{position + 1 + form - 0x80, 0};
    for (int i = position + 1; i < value.start && i < bytes.size(); ++i) {
        value.size = value.size * 256 + quint8(bytes[i]);
        if (value.size > largestValue)
            return {};
    }
    return value;
}

QByteArray withLength(const QByteArray &value)
{
    QByteArray length;
    for (int rest = value.size(); rest > 0; rest /= 256)
        length.prepend(char(rest % 256));
    return char(0x80 + length.size()) + length + value;
}

bool isKnownTag(const QByteArray &tag)
{
    return tag.contains("\x1F\x84");
}

/// What passes between the terminal and its bank holds the card's data, and Base64 does not hide them.
QString logTextOf(QJsonObject message)
{
    static const QStringList plainResults{"OK", "Success", "Failure", "Failed", "continue"};
    const QLatin1String hidden("hidden");
    if (message.contains(u"result") && !plainResults.contains(message.value(u"result").toString()))
        message.insert(u"result", hidden);
    if (message.value(u"method") == QLatin1String("SendData"))
        message.insert(u"params", hidden);
    return withoutCardNumbers(compactText(message));
}

QJsonObject wrongSize(const std::optional<Value> &value)
{
    qCCritical(PaymentS, "Received data size doesn't match packet size (%i)", value ? value->size : -1);
    return {};
}

} // namespace

QByteArray SkyTechProtocol::createPacket(const QJsonObject &message)
{
    qCDebug(PaymentS, "SkyTech::createPacket");
    qCDebug(PaymentS, "<--- %s", qUtf8Printable(logTextOf(message)));
    const QByteArray json = QJsonDocument(message).toJson(QJsonDocument::Indented);
    return CONTAINER_TAG + withLength(MESSAGE_PACKET_PREPARED_TAG + MESSAGE_PLAIN_TAG + withLength(json));
}

QJsonObject SkyTechProtocol::parsePacket(const QByteArray &packet)
{
    qCDebug(PaymentS, "SkyTech::parsePacket");
    if (packet.size() < 15) {
        qCCritical(PaymentS, "Packet size less than theoretical minimal size");
        return {};
    }
    const auto content = valueAfter(packet, CONTAINER_TAG.size());
    if (!content || content->end() != packet.size())
        return wrongSize(content);

    int position = content->start;
    const auto tag = [&] { return packet.mid(position, tagSize); };
    while (tag() == PACKAGE_NUMBER_TAG || tag() == PACKAGE_TOTAL_TAG)
        position += 8;
    if (!isKnownTag(tag())) {
        qCDebug(PaymentS, "UNKNOWN TAG: %s", tag().toHex(' ').constData());
        return {};
    }
    const auto json = valueAfter(packet, position + tagSize);
    if (!json || json->end() > packet.size())
        return wrongSize(content);

    const QJsonObject message = QJsonDocument::fromJson(packet.mid(json->start, json->size)).object();
    qCDebug(PaymentS, "---> %s", qUtf8Printable(logTextOf(message)));
    return message;
}

std::optional<QJsonObject> SkyTechProtocol::takeMessage(QByteArray &received, bool moreMayCome)
{
    // Only the tag of a bad container is dropped: its length may be noise that reaches over a good one.
    for (int start = 0; (start = received.indexOf(CONTAINER_TAG, start)) >= 0; start += CONTAINER_TAG.size()) {
        const auto content = valueAfter(received, start + CONTAINER_TAG.size());
        if (!content)
            continue;
        const QByteArray firstTag = received.mid(content->start, tagSize);
        if (firstTag.size() == tagSize && !isKnownTag(firstTag)) {
            qCDebug(PaymentS, "UNKNOWN TAG: %s", firstTag.toHex(' ').constData());
        } else if (content->end() > received.size() && moreMayCome) {
            received.remove(0, start);
            return {};
        } else if (const auto message = parsePacket(received.mid(start, content->end() - start)); !message.isEmpty()) {
            received.remove(0, content->end());
            return message;
        }
        qCCritical(PaymentS, "SkyTech::gotData: Could not parse packet: %d bytes", content->end() - start);
    }
    received = received.right(1); // may be the first half of a tag
    return {};
}
