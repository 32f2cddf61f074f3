#pragma once

#include <QByteArray>

#include <functional>
#include <numeric>

/// What frames, acknowledges and checks a message on a serial line.
namespace SerialFrame
{

constexpr char stx = 0x02;
constexpr char etx = 0x03;
constexpr char enq = 0x05;
constexpr char ack = 0x06;
constexpr char nak = 0x15;
constexpr char fs = 0x1C;

/// The longitudinal redundancy check: the exclusive or of all bytes.
inline quint8 lrcOf(const QByteArray &bytes)
{
    return std::accumulate(bytes.begin(), bytes.end(), quint8(0), std::bit_xor<quint8>());
}

} // namespace SerialFrame
