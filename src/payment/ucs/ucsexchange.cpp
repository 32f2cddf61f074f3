#include "ucsexchange.h"

#include "common/cardnumber.h"
#include "ucs.h"

#include <QTextCodec>

using Type = RunningOperation::Type;
using Result = RunningOperation::Result;

const CodeTable failuresDescUCS{
    {"E2", "Card reading has been cancelled"},
    {"E3", "Timeout reading of the card"},
    {"E4", "PIN entering has been cancelled"},
    {"E5", "PIN entering timeout"},
    {"E6", "Operation cancelled after all data collection"},
    {"E7", "Bad card count exceeded"},
    {"E8", "Chip card error"},
    {"E9", "Chip card removed"},
    {"EA", "Contactless card error"},
};

static constexpr int errorCodeAt = 14;
static constexpr int slipTextAt = 15;
static constexpr int rrnAt = 59;
static constexpr int rrnSize = 12;
static constexpr int responseCodeAt = 71;
static constexpr int maxSlipLines = 10000;

static QByteArray upToZero(const QByteArray &bytes)
{
    return bytes.constData();
}

static QByteArray responseCodeOf(const QByteArray &message)
{
    return upToZero(message.mid(responseCodeAt, 2));
}

UcsExchange::UcsExchange(Type type)
    : m_type(type)
{
}

QString UcsExchange::textOf(const QByteArray &message)
{
    static const QTextCodec *codec = QTextCodec::codecForName("Windows-1251");
    return codec ? codec->toUnicode(upToZero(message)) : QString::fromLatin1(upToZero(message));
}

void UcsExchange::read(const QByteArray &message)
{
    m_lastMessage = message;
    const QByteArray kind = message.left(2);
    if (kind == "32")
        readSlipText(message);
    else if (m_type == Type::Reconciliation)
        m_approved = m_approved || kind == "22";
    else if (kind == "5X")
        readError(message);
    else if (kind == "60" && m_type == Type::Payment)
        readPaymentResult(message);
    else if (kind == "60")
        readRefundResult(message);
}

Result UcsExchange::result() const
{
    // Once the money has moved, no later message takes that back.
    if (m_approved)
        return Result::Success;
    return m_declined || failuresDescUCS.contains(m_errorCode) ? Result::Failed : Result::Error;
}

void UcsExchange::readSlipText(const QByteArray &message)
{
    if (m_slip.size() < maxSlipLines)
        m_slip += QString::fromUtf8(upToZero(message.mid(slipTextAt))).split(QLatin1Char('\n'));
}

void UcsExchange::readError(const QByteArray &message)
{
    const QString text = textOf(message);
    qCWarning(PaymentUCS, "First error buffer: %s", qUtf8Printable(withoutCardNumbers(text)));
    m_errorCode = text.mid(errorCodeAt, 2);
}

void UcsExchange::readPaymentResult(const QByteArray &message)
{
    if (responseCodeOf(message) != "00")
        return;
    m_approved = true;
    m_rrn = QString::fromUtf8(upToZero(message.mid(rrnAt, rrnSize)));
    qCInfo(PaymentUCS, "lastTransactionRRN: %s", qUtf8Printable(m_rrn));
}

void UcsExchange::readRefundResult(const QByteArray &message)
{
    // The result of a refund need not have a response code.
    const QByteArray code = responseCodeOf(message);
    if (code.size() == 2 && code != "00")
        m_declined = true;
    else
        m_approved = true;
}
