#pragma once

#include "serialframe.h"

#include <QByteArrayList>
#include <QString>

/// The messages of a QNB terminal: fields that each end with FS, between STX and ETX and without a check byte.
namespace QNBProtocol
{

using namespace SerialFrame;

constexpr int amountDigits = 12;

struct Transaction {
    const char *code;
    /// The last digit of its ECR reference.
    char digit;
};

inline constexpr Transaction logIn{"LOG", '2'};
inline constexpr Transaction purchase{"PUR", '3'};
inline constexpr Transaction cancellation{"VOD", '4'};
inline constexpr Transaction batchClose{"CLB", '6'};

bool isTransactionCode(const QByteArray &field);
QString newReference(const Transaction &transaction);
QByteArray requestMessage(const Transaction &transaction, const QString &ecrNumber, const QByteArray &amount,
                          const QString &reference);
/// Tells the terminal that the result of a purchase has arrived.
QByteArray confirmationMessage();
/// A field up to its first NUL.
QString textOf(const QByteArray &field);

/// Puts frames together from the bytes of the line.
class FrameReader
{
public:
    /// True when this byte ends a frame. A byte outside a frame is dropped.
    bool add(char byte);
    bool isInFrame() const { return m_inFrame; }
    /// The fields that have come so far; the next byte is outside a frame.
    QByteArrayList takeFields();

private:
    bool m_inFrame = false;
    bool m_withParityBits = false;
    QByteArray m_message;
};

} // namespace QNBProtocol
