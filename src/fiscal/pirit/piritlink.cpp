/*
 * Carries requests to the registrar over the serial port one at a time and matches the replies to
 * them. ask() queues, sendNext() writes as long as nothing is awaited, gotData() cuts the incoming
 * bytes into replies, and finish() calls the handler and sends the next request. m_awaited is the
 * gate for all this: while it is set, nothing new goes out. A closed or broken port takes the same
 * way as a timeout, with a wait of 0 ms.
 */
#include "piritlink.h"

#include "brokenport.h"
#include "singleshot.h"

#include <utility>

namespace veskfp::pirit
{

// Starting at 0x20 keeps the ids clear of STX and ETX, which mark the ends of a frame.
constexpr quint8 firstPacketId = 0x20;
constexpr quint8 lastPacketId = 0xF1;

Link::Link(QObject *parent)
    : QObject(parent)
    , m_packetId(firstPacketId)
{
    setUpSingleShot(m_replyTimer, "replyTimer");
    connect(&m_replyTimer, &QTimer::timeout, this, &Link::onTimeout);
    connect(&m_port, &QSerialPort::readyRead, this, &Link::gotData);
    connect(&m_port, &QSerialPort::errorOccurred, this, &Link::onPortError);
}

void Link::configure(const QString &portName, int baudRate, const QString &password)
{
    m_port.setPortName(portName);
    m_port.setBaudRate(baudRate);
    m_password = encodeText(password);
}

bool Link::open()
{
    if (isOpen())
        return true;
    if (!m_port.open(QIODevice::ReadWrite)) {
        qCCritical(VeskPiritFPLogCat, "PiritFP: Could not open port: %s", qUtf8Printable(m_port.errorString()));
        return false;
    }
    // Old bytes, in the port or in the reader, must not be taken for the reply to a new request.
    m_port.clear();
    m_reader.clear();
    return true;
}

void Link::ask(const Request &request, Patience patience, Handler handler)
{
    m_queue.enqueue({request, patience, std::move(handler)});
    sendNext();
}

void Link::sendNext()
{
    // A request without a handler sets no m_awaited, so the loop goes straight on to the next one.
    // On a closed port such a request is dropped.
    while (!m_awaited && !m_queue.isEmpty()) {
        Exchange exchange = m_queue.dequeue();
        if (isOpen())
            exchange.packetId = sendPackage(exchange.request);
        if (exchange.handler) {
            m_noReplyCount = 0;
            m_enquiring = false;
            m_replyTimer.start(isOpen() ? exchange.patience.milliseconds : 0);
            m_awaited = std::move(exchange);
        }
    }
}

quint8 Link::sendPackage(const Request &request)
{
    // The id wraps: after 0xF1 comes 0x20 again.
    const quint8 id = std::exchange(m_packetId, m_packetId >= lastPacketId ? firstPacketId : m_packetId + 1);
    const QByteArray frame = encodeFrame(m_password, id, request);
    // The password starts right after STX; four stars replace it in the log, whatever its length.
    const QByteArray masked = QByteArray(frame).replace(1, m_password.size(), "****");
    qCDebug(VeskPiritFPLogCat) << "Sent package:" << masked;
    qCDebug(VeskPiritFPLogCat) << "Sent package (hex):" << masked.toHex(' ');
    m_port.write(frame);
    m_unanswered.insert(id, request.command);
    return id;
}

void Link::gotData()
{
    m_reader.append(m_port.readAll());
    qCDebug(VeskPiritFPLogCat) << "Got data:" << m_reader.buffer();
    qCDebug(VeskPiritFPLogCat) << "Got data(hex):" << m_reader.buffer().toHex(' ');
    for (;;) {
        if (m_reader.startsWithAck())
            gotACK();
        const std::optional<Reply> reply = m_reader.takeReply();
        if (!reply)
            return;
        gotReply(*reply);
        if (!m_reader.buffer().isEmpty())
            qCDebug(VeskPiritFPLogCat, "PiritFP: There were more than 1 packet in the buffer");
    }
}

void Link::gotACK()
{
    // An ACK counts only after an ENQ. It starts the full wait anew; a stray one changes nothing.
    if (m_awaited && std::exchange(m_enquiring, false))
        m_replyTimer.start(m_awaited->patience.milliseconds);
}

void Link::gotReply(const Reply &reply)
{
    // Must come before the id is removed from m_unanswered below. Otherwise a proper echo would
    // look like a foreign id and m_echoesIds would be cleared.
    const bool awaited = isAwaited(reply);
    if (reply.intact()) {
        qCDebug(VeskPiritFPLogCat, "Errorcode: %02X", reply.error);
        m_unanswered.remove(reply.packetId);
        emit gotCommand(reply);
    } else {
        qCCritical(VeskPiritFPLogCat, "PiritFP: Response package has been corrupted");
    }
    if (awaited)
        finish(reply);
}

// Where the registrar echoes the packet id, that tells the late reply to an earlier request of the same kind from the
// awaited one. A registrar that numbers its replies by itself gives itself away sooner or later.
bool Link::isAwaited(const Reply &reply)
{
    if (!m_awaited || reply.command != m_awaited->request.command)
        return false;
    const bool isEcho = m_unanswered.value(reply.packetId, Command::Unknown) == reply.command;
    if (reply.intact() && !isEcho)
        m_echoesIds = false;
    // If a status request with id 0x20 was given up and another is awaited as 0x21, a late reply
    // 0x20 is a known echo with the wrong id and is passed over. An id that matches no open
    // request of this kind is accepted.
    return reply.packetId == m_awaited->packetId || !isEcho || !m_echoesIds;
}

void Link::onTimeout()
{
    // The timer runs only while a request is awaited, so m_awaited is set here. With
    // documentPatience, an ENQ goes out after 10 s of silence. An ACK within 10 s starts another
    // wait, for up to ten enquiries, while an unanswered ENQ ends it.
    const Patience patience = m_awaited->patience;
    if (!isOpen() || patience.enquiries == 0) {
        giveUp();
    } else if (m_enquiring) {
        qCCritical(VeskPiritFPLogCat, "PiritFP: no response");
        giveUp();
    } else if (m_noReplyCount == patience.enquiries) {
        qCCritical(VeskPiritFPLogCat, "PiritFP: no answer");
        giveUp();
    } else {
        qCWarning(VeskPiritFPLogCat, "PiritFP: timeout");
        ++m_noReplyCount;
        m_enquiring = true;
        m_port.write(&enq, 1);
        m_replyTimer.start(patience.milliseconds);
    }
}

void Link::onPortError(QSerialPort::SerialPortError error)
{
    const auto reason = closeIfBroken(m_port, error);
    if (!reason)
        return;
    qCCritical(VeskPiritFPLogCat, "PiritFP: Port lost: %s", qUtf8Printable(*reason));
    // Going through the timer keeps the handler out of the port's own signal, as a handler may
    // open the port again.
    if (m_awaited)
        m_replyTimer.start(0);
}

void Link::giveUp()
{
    if (m_awaited)
        finish({});
}

void Link::finish(const Reply &reply)
{
    m_replyTimer.stop();
    // m_awaited is cleared before the handler runs, so that an ask() from within it can be sent at
    // once. Requests already queued still go first.
    const Handler handler = std::exchange(m_awaited, {})->handler;
    handler(reply);
    sendNext();
}

} // namespace veskfp::pirit
