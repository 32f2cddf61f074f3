#pragma once

#include "serialframe.h"

#include <QByteArrayList>
#include <QLoggingCategory>

#include <optional>

Q_DECLARE_LOGGING_CATEGORY(VeskPiritFPLogCat)

/// The frames that a Pirit registrar reads and writes.
namespace veskfp::pirit
{

using namespace SerialFrame;

/// Written as two decimal digits.
enum class Command {
    Unknown = -1,
    StatusFlags = 0,
    ShiftCounters = 1,
    DeviceInfo = 2,
    PrinterState = 4,
    LastError = 6,
    StartOfWork = 10,
    PrintSetting = 12,
    SetDateTime = 14,
    XReport = 20,
    CloseShift = 21,
    OpenShift = 23,
    OpenDocument = 30,
    CloseDocument = 31,
    CancelDocument = 32,
    PrintText = 40,
    PrintBarcode = 41,
    RegisterPosition = 42,
    Subtotal = 44,
    Payment = 47,
    StorageInfo = 78
};

/// The error codes that mean more to us than a refusal.
enum Error { NoError = 0x00, WrongStatus = 0x01, OutOfPaper = 0x08, WrongDateTime = 0x0B };

struct Request {
    Command command = Command::Unknown;
    QByteArray data; ///< with its separators
};

struct Reply {
    /// Only an intact reply tells what became of the request; after the others it may or may not have been carried out.
    enum class State { Lost, Corrupt, Intact };

    State state = State::Lost;
    quint8 packetId = 0;
    Command command = Command::Unknown;
    int error = NoError;
    QByteArray data;

    bool intact() const { return state == State::Intact; }
    bool ok() const { return intact() && error == NoError; }
    bool refusedWith(Error code) const { return intact() && error == code; }
    /// Empty when there is none.
    QByteArray field(int index) const { return data.split(fs).value(index); }
};

/// A text in the registrar's code page, without the bytes that would end a field or a frame.
QByteArray encodeText(const QString &text);

QByteArray encodeFrame(const QByteArray &password, quint8 packetId, const Request &request);

/// Finds the replies in what the line delivers.
class FrameReader
{
public:
    void append(const QByteArray &bytes) { m_buffer += bytes; }
    void clear() { m_buffer.clear(); }
    const QByteArray &buffer() const { return m_buffer; }

    /// Anywhere else the byte is data or noise.
    bool startsWithAck() const { return m_buffer.startsWith(ack); }
    /// Drops the noise before the next reply and takes that; a reply that is not yet complete stays.
    std::optional<Reply> takeReply();

private:
    QByteArray m_buffer;
};

} // namespace veskfp::pirit
