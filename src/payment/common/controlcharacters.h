#pragma once

/// What frames and acknowledges a message on a serial line.
namespace ControlCharacters
{

constexpr char stx = 0x02;
constexpr char etx = 0x03;
constexpr char ack = 0x06;
constexpr char nak = 0x15;
constexpr char fs = 0x1C;

} // namespace ControlCharacters
