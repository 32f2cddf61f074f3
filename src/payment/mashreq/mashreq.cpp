#include "mashreq.h"

#include "common/amounttext.h"
#include "common/cardnumber.h"
#include "enumname.h"
#include "mashreqcodes.h"
#include "post.h"

#include <QRegularExpression>
#include <QUuid>

#include <utility>

using namespace std::chrono_literals;
using namespace MashreqProtocol;

Q_LOGGING_CATEGORY(PaymentM, "vesk.payment.mashreq", QtInfoMsg)

static constexpr int defaultBaudRate = 115200;
static constexpr auto replyTimeout = 180s;
static constexpr int amountDigits = 9;
static constexpr int largestFrame = 256 * 1024;

const QList<Argument> Mashreq::argsList{
    {QStringLiteral("port"), QMetaType::QString, QStringLiteral("Device port"), true, {}},
    {QStringLiteral("baudrate"), QMetaType::Int, QStringLiteral("Device baudrate"), false, defaultBaudRate},
};

static QString newMref()
{
    return QUuid::createUuid().toString(QUuid::Id128).left(23);
}

static bool validateAmount(dec::decimal<2> amount, const char *complaint)
{
    if (minorUnitsField(amount, amountDigits))
        return true;
    qCCritical(PaymentM, "%s", complaint);
    return false;
}

/// Nobody knows what else a result tells of the card, so only what the driver itself reads is logged.
static QString logTextOf(const Document &document)
{
    QStringList values;
    for (const char *name : {"CommandType", "ResponseCode", "ErrorCode", "InvoiceNo", "Amount", "MREFValue"}) {
        const QString key = QLatin1String(name);
        if (document.contains(key))
            values.append(key + QLatin1Char('=') + document.value(key));
    }
    return values.join(QLatin1String(", "));
}

static bool isApprovedPayment(const Document &result)
{
    return result.value(QStringLiteral("ResponseCode")) == Mashreq::responseApproved
        && result.value(QStringLiteral("ErrorCode")) == Mashreq::noErrorCode;
}

static QVariantMap transactionDataOf(const Document &result)
{
    static const QRegularExpression cardNumber(QStringLiteral("^\\s*[0-9]{13,19}\\s*$"));
    QVariantMap data;
    for (auto entry = result.begin(); entry != result.end(); ++entry) {
        const bool isReference = entry.key() == QLatin1String("InvoiceNo") || entry.key() == QLatin1String("MREFValue");
        const bool isCardNumber = !isReference && cardNumber.match(*entry).hasMatch();
        data.insert(entry.key(), isCardNumber ? maskedCardNumber(entry->trimmed()) : *entry);
    }
    return data;
}

static void logStatus(const QString &code)
{
    if (statusesDesc.contains(code))
        qCInfo(PaymentM, "Mashreq::gotData: Got status update: %s", qUtf8Printable(statusesDesc.value(code)));
    else
        qCCritical(PaymentM, "Mashreq::gotData: Unknown status code: %s", qUtf8Printable(code));
}

static void logPaymentError(const QString &code)
{
    if (!errorsDesc.contains(code))
        qCCritical(PaymentM, "Mashreq::gotData: Unknown error code: %s", qUtf8Printable(code));
    qCInfo(PaymentM, "Mashreq::gotData: Payment error: %s", qUtf8Printable(errorsDesc.value(code, code)));
}

static const char *titleOf(RunningOperation::Type type)
{
    switch (type) {
    case RunningOperation::Type::TestConnection:
        return "Test connection";
    case RunningOperation::Type::PaymentVoid:
        return "Payment Void";
    case RunningOperation::Type::PaymentReturn:
        return "Payment Return";
    case RunningOperation::Type::PaymentCancelLast:
        return "Payment Cancel last";
    default:
        return enumName(type);
    }
}

Mashreq::Mashreq(const QVariantMap &args, QObject *parent)
    : VeskPayment(parent)
{
    qCDebug(PaymentM, "Mashreq::Mashreq");
    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(PaymentM, "Mashreq::Mashreq: Error creating processor");
        return;
    }
    m_line.setUp(args, defaultBaudRate);
    connect(&m_line, &SerialLine::received, this, &Mashreq::gotData);
    connect(&m_line, &SerialLine::fellSilent, this, &Mashreq::dropPartialFrame);
    connect(&m_line, &SerialLine::lost, this, [this] { finish(Result::Error); });
    connect(&m_operation, &RunningOperation::timedOut, this, &Mashreq::onTimeout);
    qCInfo(PaymentM, "Mashreq::Mashreq: Expecting terminal at %s port with baudrate %i",
           qUtf8Printable(m_line.portName()), m_line.baudRate());
    m_valid = true;
}

void Mashreq::initialize()
{
    if (!m_valid)
        qCCritical(PaymentM, "Mashreq::initialize: Processor is invalid, dafuq are u doin?");
    const bool ready = m_valid && m_line.openFor("Mashreq", PaymentM());
    m_operation.post(Type::Init, ready ? Result::Success : Result::Error);
}

bool Mashreq::testConnection()
{
    return !isBusy(__func__)
        && sendCommand(Type::TestConnection, __func__, createCommandXml(commandGetTerminalInfo, {}));
}

void Mashreq::showServiceMenu()
{
    qCWarning(PaymentM, "Mashreq::showServiceMenu: Show menu not supported");
}

bool Mashreq::makePayment(dec::decimal<2> amount)
{
    if (isBusy(__func__) || !validateAmount(amount, "Mashreq::makePayment: Payment amount too big"))
        return false;
    m_paymentMref = newMref();
    return sendCommand(Type::Payment, __func__,
                       createTransactionCommandXml(commandPurchase, minorUnits(amount), m_paymentMref), m_paymentMref);
}

bool Mashreq::makePaymentReturn(dec::decimal<2> amount, const QVariantMap &)
{
    if (isBusy(__func__) || !validateAmount(amount, "Mashreq::makePaymentReturn: Return amount too big"))
        return false;
    const QString mref = newMref();
    return sendCommand(Type::PaymentReturn, __func__,
                       createTransactionCommandXml(commandRefund, minorUnits(amount), mref), mref);
}

bool Mashreq::makePaymentVoid(dec::decimal<2> amount, const QString &invoiceNo)
{
    if (isBusy(__func__) || !validateAmount(amount, "Mashreq::makePaymentVoid: Void amount too big"))
        return false;
    const QString mref = newMref();
    return sendCommand(Type::PaymentVoid, __func__,
                       createVoidCommandXml(commandVoid, minorUnits(amount), mref, invoiceNo), mref);
}

bool Mashreq::makePaymentCancelLast()
{
    if (isBusy(__func__))
        return false;
    if (m_lastInvoiceNo.isEmpty() || m_lastAmount == 0) {
        qCCritical(PaymentM, "Mashreq::makePaymentCancelLast: No valid data to cancel last transaction");
        return false;
    }
    const QString mref = newMref();
    const QString amount = QString::number(std::exchange(m_lastAmount, 0));
    const QString invoiceNo = std::exchange(m_lastInvoiceNo, {});
    return sendCommand(Type::PaymentCancelLast, __func__, createVoidCommandXml(commandVoid, amount, mref, invoiceNo),
                       mref);
}

bool Mashreq::makeReconciliation()
{
    if (isBusy(__func__) || !sendCommand(Type::Reconciliation, __func__, createCommandXml(commandReconciliation, {})))
        return false;
    m_lastInvoiceNo.clear();
    m_lastAmount = 0;
    return true;
}

bool Mashreq::selfMaintenance()
{
    if (isBusy(__func__))
        return false;
    if (m_lastErrorCode == QLatin1String("E067"))
        return lastTransactionStatus();

    // The bank has declined, or it is the card or the guest. To call that unfixable would cost the guest the order.
    const bool sound = m_lastErrorCode == noErrorCode || guestErrors.contains(m_lastErrorCode);
    if (!sound) {
        qCWarning(PaymentM, "Mashreq::selfMaintenance: Dunno what/how to fix,error code is %s",
                  qUtf8Printable(m_lastErrorCode));
    }
    m_operation.post(Type::SelfMaintenance, sound ? Result::Success : Result::Error);
    return true;
}

bool Mashreq::lastTransactionStatus()
{
    return sendCommand(Type::SelfMaintenance, __func__, createCommandXml(commandLastTransactionStatus, {}));
}

bool Mashreq::isBusy(const char *caller) const
{
    if (!m_operation.isIdle())
        qCCritical(PaymentM, "Mashreq::%s: Processor busy", caller);
    return !m_operation.isIdle();
}

bool Mashreq::sendCommand(Type type, const char *caller, const QString &xml, const QString &mref)
{
    m_line.discardInput();
    m_frame.clear();
    const bool isSent = m_line.write(createPacket(xml));
    // An operation that ends without a result must not be repaired by the code of the one before it. One that was never
    // sent needs no repair.
    if (type != Type::TestConnection && type != Type::SelfMaintenance)
        m_lastErrorCode = isSent ? QString() : noErrorCode;
    if (!isSent) {
        qCCritical(PaymentM, "Mashreq::%s: Error writing: %s", caller, qUtf8Printable(m_line.errorString()));
        return false;
    }
    m_mrefs.beginRequest(mref);
    m_waitingForAck = true;
    m_operation.begin(type);
    m_operation.guard(replyTimeout);
    return true;
}

void Mashreq::gotData(const QByteArray &bytes)
{
    bool noise = false;
    for (const char byte : bytes) {
        // The check byte can have any value; no other byte of a frame is a control character.
        const bool isCheckByte = m_frame.endsWith(etx);
        if (!isCheckByte && m_waitingForAck && (byte == ack || byte == nak)) {
            takeAcknowledgement(byte);
        } else if (!isCheckByte && byte == stx) {
            dropPartialFrame();
            m_frame.append(stx);
        } else if (!m_frame.isEmpty()) {
            takeFrameByte(byte);
        } else {
            noise = true;
        }
    }
    if (noise && m_waitingForAck)
        qCCritical(PaymentM, "Mashreq::gotData: Didn't get ACK");
    else if (noise)
        qCWarning(PaymentM, "Mashreq::gotData: Unhandled data without STX");
}

void Mashreq::takeAcknowledgement(char byte)
{
    dropPartialFrame();
    m_waitingForAck = false;
    if (byte == ack) {
        qCDebug(PaymentM, "Mashreq::gotData: Got ACK");
        return;
    }
    qCCritical(PaymentM, "Mashreq::gotData: Got NAK");
    finish(Result::Error);
}

void Mashreq::takeFrameByte(char byte)
{
    const bool complete = m_frame.endsWith(etx);
    m_frame.append(byte);
    if (complete)
        handleFrame(std::exchange(m_frame, {}));
    else if (m_frame.size() > largestFrame)
        dropPartialFrame();
}

void Mashreq::dropPartialFrame()
{
    if (m_frame.isEmpty())
        return;
    qCCritical(PaymentM, "Mashreq::gotData: Got only part of packet");
    qCDebug(PaymentM, "Mashreq::gotData: Data so far: %d bytes", m_frame.size());
    m_frame.clear();
}

void Mashreq::handleFrame(const QByteArray &frame)
{
    const QByteArray payload = parsePacket(frame);
    if (payload.isEmpty()) {
        qCCritical(PaymentM, "Mashreq::gotData: Could not parse packet");
        qCCritical(PaymentM, "Mashreq::gotData: Unparsed packet data: %d bytes", frame.size());
        // What stood in the place of the check byte may be the start of a good frame.
        if (frame.endsWith(stx))
            m_frame.append(stx);
        return;
    }
    const Document document = decomposeReplyXml(payload);
    if (document.isEmpty()) {
        qCCritical(PaymentM, "Mashreq::gotData: Could not decompose packet");
        qCCritical(PaymentM, "Mashreq::gotData: Raw data: %d bytes", payload.size());
        return;
    }

    // A document before the ACK is of an earlier command, unless it shows that the line has swallowed the ACK.
    const QString mref = document.value(QStringLiteral("MREFValue"));
    if (m_waitingForAck && !m_mrefs.namesCurrentRequest(mref)) {
        qCCritical(PaymentM, "Mashreq::gotData: Didn't get ACK");
        return;
    }
    qCInfo(PaymentM, "Mashreq::gotData: %s", qUtf8Printable(logTextOf(document)));
    m_waitingForAck = false;
    m_line.write(QByteArray(1, ack));
    m_operation.guard(replyTimeout);

    if (document.size() == 1 && document.firstKey() == QLatin1String("CommandType"))
        logStatus(document.first());
    else if (m_operation.type() != Type::SelfMaintenance && m_mrefs.namesEarlierRequest(mref))
        qCCritical(PaymentM, "Mashreq::gotData: Result of an earlier command ignored");
    else
        handleResult(document);
}

void Mashreq::handleResult(const Document &result)
{
    switch (m_operation.type()) {
    case Type::Idle:
        qCWarning(PaymentM, "Mashreq::gotData: Got data in Idle mode");
        return;
    case Type::TestConnection:
        qCInfo(PaymentM, "Mashreq::gotData: Test connection OK");
        return finish(Result::Success);
    case Type::SelfMaintenance:
        return handleLastTransactionStatus(result);
    case Type::Payment:
        return handlePaymentResult(result);
    default:
        m_lastErrorCode = result.value(QStringLiteral("ErrorCode"));
        finish(result.value(QStringLiteral("ResponseCode")) == responseApproved ? Result::Success : Result::Error);
    }
}

void Mashreq::handlePaymentResult(const Document &result)
{
    m_lastErrorCode = result.value(QStringLiteral("ErrorCode"));
    if (m_lastErrorCode != noErrorCode)
        logPaymentError(m_lastErrorCode);
    else if (!result.contains(QStringLiteral("ResponseCode")))
        m_lastErrorCode.clear(); // no decline either: the card may have been charged
    if (!isApprovedPayment(result))
        return finish(Result::Error);

    m_paymentMref.clear();
    m_lastInvoiceNo = result.value(QStringLiteral("InvoiceNo"));
    m_lastAmount = result.value(QStringLiteral("Amount")).toULongLong();
    if (m_lastInvoiceNo.isEmpty())
        qCCritical(PaymentM, "Mashreq::gotData: InvoiceNo missing");
    finish(Result::Success, transactionDataOf(result));
}

void Mashreq::handleLastTransactionStatus(const Document &status)
{
    m_lastErrorCode = noErrorCode;
    // After a repair the guest is asked to pay again.
    const bool charged = isApprovedPayment(status) && !m_paymentMref.isEmpty()
        && status.value(QStringLiteral("MREFValue")) == m_paymentMref;
    if (charged)
        qCCritical(PaymentM, "Mashreq::gotData: The payment that ended with an error has charged the card");
    finish(charged ? Result::Error : Result::Success);
}

void Mashreq::onTimeout()
{
    qCCritical(PaymentM, "Mashreq::onTimeout: %s timeout", titleOf(m_operation.type()));
    finish(Result::Error);
}

void Mashreq::finish(Result result, const QVariantMap &transactionData)
{
    m_waitingForAck = false;
    if (m_operation.type() == Type::PaymentVoid) {
        const auto outcome = result == Result::Success ? &Mashreq::paymentVoidSuccess : &Mashreq::paymentVoidError;
        post(this, outcome);
    }
    m_operation.finish(result, {}, transactionData);
}
