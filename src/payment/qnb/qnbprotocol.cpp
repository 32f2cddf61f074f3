/*
 * Composes the messages sent to the terminal and cuts its byte stream into messages and fields.
 * Requests and confirmations are built here without STX and ETX, which the sender adds.
 * FrameReader takes one byte at a time, and when add() returns true the caller must fetch the
 * message with takeFields() before feeding the next byte.
 */
#include "qnbprotocol.h"

#include <QDateTime>
#include <QLocale>

#include <utility>

static constexpr int largestMessage = 256 * 1024;

bool QNBProtocol::isTransactionCode(const QByteArray &field)
{
    return field == logIn.code || field == purchase.code || field == cancellation.code || field == batchClose.code;
}

QString QNBProtocol::newReference(const Transaction &transaction)
{
    // The system's locale may have digits of its own.
    return QLocale::c().toString(QDateTime::currentDateTime(), u"ddMMhhmmss") + QLatin1Char(transaction.digit);
}

QByteArray QNBProtocol::requestMessage(const Transaction &transaction, const QString &ecrNumber,
                                       const QByteArray &amount, const QString &reference)
{
    const auto blanks = [](int count) { return QByteArray(count, ' '); };
    const QByteArray qatariRiyal = "634";
    QByteArrayList fields;
    // Values that are not supplied go out as blanks of fixed width, so the fields after them keep
    // their places. The separator also closes the last field.
    fields << transaction.code << "10" << ecrNumber.toUtf8() << amount << qatariRiyal << QByteArray(21, 'F') << "0000"
           << blanks(6) << blanks(3) << "18" << reference.toLatin1() << blanks(10) << blanks(12) << blanks(6)
           << blanks(2);
    return fields.join(fs) + fs;
}

QByteArray QNBProtocol::confirmationMessage()
{
    return QByteArrayList{purchase.code, "13"}.join(fs) + fs;
}

QString QNBProtocol::textOf(const QByteArray &field)
{
    // Reading from the bare pointer ends the text at the first zero byte.
    return QString::fromUtf8(field.constData());
}

bool QNBProtocol::FrameReader::add(char byte)
{
    // Some adapters pass the parity on as bit 7, which shows in the STX. In other frames that bit belongs to the text.
    const char withoutParity = char(byte & 0x7F);
    // An STX with even parity arrives as 0x82 instead of 0x02. In such a frame 0xB1 is read as
    // 0x31, the digit 1, while in a plain frame it stays part of a UTF-8 text.
    const char character = m_inFrame && !m_withParityBits ? byte : withoutParity;
    // An STX inside a frame starts over and drops what was collected.
    if (character == stx) {
        m_inFrame = true;
        m_withParityBits = byte != stx;
        m_message.clear();
    } else if (m_inFrame && character == etx) {
        return true;
    } else if (m_inFrame) {
        m_message.append(character);
        // An oversized message is abandoned, and bytes are skipped until the next STX.
        m_inFrame = m_message.size() <= largestMessage;
    }
    return false;
}

QByteArrayList QNBProtocol::FrameReader::takeFields()
{
    m_inFrame = false;
    return std::exchange(m_message, {}).split(fs);
}
