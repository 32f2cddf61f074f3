/*
 * Runs one operation at a time against the terminal, as an exchange that starts with a request
 * frame and ends with "E1", a timeout or a lost line. Received bytes pass through gotData() to the
 * frame reader, and complete messages go to handleMessage(), which acknowledges them and collects
 * outcome, card data and slips in m_exchange. The end is handled a moment later in afterEnd(),
 * which either reports through finish() or first runs another log-in. In that case the operation's
 * own exchange waits in m_endedExchange, because the log-in overwrites m_exchange.
 */
#include "qnb.h"

#include "common/amounttext.h"
#include "common/cardnumber.h"
#include "common/operationtitle.h"
#include "qnbcodes.h"
#include "singleshot.h"

#include <utility>

using namespace std::chrono_literals;
using namespace QNBProtocol;

Q_LOGGING_CATEGORY(PaymentQNB, "vesk.payment.qnb", QtInfoMsg)

static constexpr int defaultBaudRate = 9600;
// Holds until the terminal shows that it has got the request, by an ACK or by a message.
static constexpr auto firstAnswerTimeout = 40s;
/// Once the terminal has answered, it waits for a guest or a bank.
static constexpr auto nextMessageTimeout = 180s;
// Counted per exchange, so a purchase request and its confirmation share them: if the request took
// two, one is left for the confirmation.
static constexpr int mostRepeats = 3;

const QList<Argument> QNB::argsList{
    {QStringLiteral("port"), QMetaType::QString, QStringLiteral("Device port"), true, {}},
    {QStringLiteral("ECRNum"), QMetaType::QString, QStringLiteral("ECR Number ()"), true, {}},
    {QStringLiteral("baudrate"), QMetaType::Int, QStringLiteral("Device baudrate"), false, defaultBaudRate},
    {QStringLiteral("adaptiveTest"), QMetaType::Int, QStringLiteral("Auto success testConnection after Initialize"),
     false, false},
};

static QVariantMap transactionDataOf(const QByteArrayList &result, const QString &reference)
{
    // The date is the six characters right after our reference. With an 11-character reference at
    // position 2, they start at position 13. Without the reference the date stays empty, and so do
    // values whose field is absent, since value() returns an empty array for them.
    const QString trailer = textOf(result.value(13));
    const int position = trailer.indexOf(reference);
    return {
        {QStringLiteral("CardNumber"), maskedCardNumber(textOf(result.value(6)).trimmed())},
        {QStringLiteral("CardExpiryDate"), textOf(result.value(7))},
        {QStringLiteral("AuthNoTransaction"), textOf(result.value(3))},
        {QStringLiteral("RetrievalReferenceNumber"), textOf(result.value(11))},
        {QStringLiteral("OriginalDate"), position < 0 ? QString() : trailer.mid(position + reference.size(), 6)},
    };
}

static void logOutcome(QNB::OperationType type, QNB::ReplyOutcome outcome)
{
    using Type = QNB::OperationType;
    // Logging in cannot be declined, so a failure there is logged as an error, like a fault.
    const bool declined = outcome == QNB::ReplyOutcome::Failed && type != Type::Init && type != Type::TestConnection;
    if (outcome != QNB::ReplyOutcome::Success)
        qCCritical(PaymentQNB, "QNB: %s %s", operationTitle(type), declined ? "failed" : "error");
    else if (type == Type::Init)
        qCInfo(PaymentQNB, "QNB::initialize success");
    else if (type == Type::Payment)
        qCInfo(PaymentQNB, "QNB: payment success - no proper emit yet");
    else
        qCInfo(PaymentQNB, "QNB: %s success", operationTitle(type));
}

QNB::QNB(const QVariantMap &args, QObject *parent)
    : VeskPayment(parent)
{
    qCInfo(PaymentQNB, "QNB::QNB");
    if (!Argument::validateArgs(args, argsList)) {
        // An early return leaves m_valid false and the signals unconnected; initialize() then
        // refuses to open the line.
        qCCritical(PaymentQNB, "QNB::QNB: Error creating processor");
        return;
    }
    m_line.setUp(args, defaultBaudRate, QSerialPort::Data7, QSerialPort::EvenParity);
    m_ecrNumber = args.value(QStringLiteral("ECRNum")).toString();
    if (m_ecrNumber.size() != 2) {
        qCCritical(PaymentQNB, "Not 2 characters in ECR");
        return;
    }

    setUpSingleShot(m_afterEnd, "afterEnd", 100ms);
    connect(&m_afterEnd, &QTimer::timeout, this, &QNB::afterEnd);
    connect(&m_operation, &RunningOperation::timedOut, this, &QNB::onTimeout);
    connect(&m_line, &SerialLine::received, this, &QNB::gotData);
    connect(&m_line, &SerialLine::lost, this, &QNB::breakOff);
    // A frame whose ETX got lost would otherwise hold the reader forever. Once the line falls
    // silent, what has arrived is handled as a message, and takeFields() makes the reader ready
    // for the next STX.
    connect(&m_line, &SerialLine::fellSilent, this, [this] {
        if (m_reader.isInFrame())
            handleMessage(m_reader.takeFields());
    });
    m_valid = true;
}

void QNB::initialize()
{
    qCInfo(PaymentQNB, "QNB::initialize");
    if (refuseWhileBusy(OperationType::Init, __func__))
        return;
    // Cleared before anything can fail, so that a failed initialization does not inherit the
    // success of an earlier one.
    m_autoSuccess = false;
    if (!m_valid) {
        qCCritical(PaymentQNB, "QNB::initialize: Processor is invalid, dafuq are u doin?");
        return m_operation.post(OperationType::Init, ReplyOutcome::Error);
    }
    if (!m_line.open()) {
        qCCritical(PaymentQNB, "QNB::initialize: Could not open serial port: %s", qUtf8Printable(m_line.errorString()));
        return m_operation.post(OperationType::Init, ReplyOutcome::Error);
    }
    begin(OperationType::Init);
    sendLoginPackage();
}

bool QNB::testConnection()
{
    qCInfo(PaymentQNB, "QNB::testConnection");
    if (refuseWhileBusy(OperationType::TestConnection, __func__))
        return false;
    // The log-in of initialize() has just proved the connection, so it stands in for one test. The
    // exchange() uses the flag up, and the next call logs in for real.
    if (std::exchange(m_autoSuccess, false)) {
        qCInfo(PaymentQNB, "Calling testConnection right after Initialize, auto success");
        m_operation.post(OperationType::TestConnection, ReplyOutcome::Success);
        return true;
    }
    begin(OperationType::TestConnection);
    sendLoginPackage();
    return true;
}

void QNB::showServiceMenu()
{
    qCDebug(PaymentQNB, "QNB::showServiceMenu");
    qCWarning(PaymentQNB, "QNB::showServiceMenu: Show menu not supported");
}

bool QNB::makePayment(dec::decimal<2> amount)
{
    qCInfo(PaymentQNB, "QNB::makePayment");
    if (refuseWhileBusy(OperationType::Payment, __func__))
        return false;
    // This check must come before sendRequest(), which dereferences the same conversion without
    // looking.
    if (!minorUnitsField(amount, amountDigits)) {
        qCCritical(PaymentQNB, "QNB::makePayment: Amount %s does not fit", qUtf8Printable(amount.toString()));
        return false;
    }
    // Kept after the payment has ended, because makePaymentCancelLast() sends this amount again.
    m_lastPaymentAmount = amount;
    begin(OperationType::Payment);
    sendRequest(purchase, amount);
    // True means that the operation was begun, not that the frame went out: a failed write has by
    // now been reported through finish().
    return true;
}

bool QNB::makePaymentReturn(dec::decimal<2>, const QVariantMap &)
{
    qCInfo(PaymentQNB, "QNB::makePaymentReturn TEMPORARY NOT WORKING");
    if (!refuseWhileBusy(OperationType::PaymentReturn, __func__))
        qCCritical(PaymentQNB, "QNB: emmiting error in IDLE");
    return false;
}

bool QNB::makePaymentCancelLast()
{
    qCInfo(PaymentQNB, "QNB::makePaymentCancelLast");
    if (refuseWhileBusy(OperationType::PaymentCancelLast, __func__))
        return false;
    begin(OperationType::PaymentCancelLast);
    sendRequest(cancellation, m_lastPaymentAmount);
    return true;
}

bool QNB::makeReconciliation()
{
    qCInfo(PaymentQNB, "QNB::makeReconciliation");
    if (refuseWhileBusy(OperationType::Reconciliation, __func__))
        return false;
    begin(OperationType::Reconciliation);
    sendRequest(batchClose, {});
    return true;
}

bool QNB::selfMaintenance()
{
    const bool idle = m_operation.isIdle();
    if (idle)
        qCInfo(PaymentQNB, "QNB::selfMaintenance: Unimplemented so OK");
    else
        qCWarning(PaymentQNB, "QNB::selfMaintenance: State not idle, returning");
    m_operation.post(OperationType::SelfMaintenance, idle ? ReplyOutcome::Success : ReplyOutcome::Error);
    return idle;
}

bool QNB::refuseWhileBusy(OperationType type, const char *caller)
{
    if (m_operation.isIdle())
        return false;
    qCCritical(PaymentQNB, "QNB::%s: State not idle, returning", caller);
    m_operation.post(type, ReplyOutcome::Failed);
    return true;
}

void QNB::begin(OperationType type)
{
    // Leftovers of the previous exchange must not be read as answers to this one. A leftover
    // m_endedExchange would make afterEnd() take the operation's own end for that of a follow-up
    // log-in. m_inEarlierExchange stays as it is, since the "E1" that clears it may still be on
    // its way.
    m_line.discardInput();
    m_reader = {};
    m_endedExchange.reset();
    m_operation.begin(type);
}

void QNB::sendLoginPackage()
{
    sendRequest(logIn, dec::decimal<2>::fromHundredths(1));
}

void QNB::sendRequest(const Transaction &transaction, dec::decimal<2> amount)
{
    // A fresh exchange starts as an Error, and stays one unless a message from the terminal says
    // otherwise.
    m_exchange = {};
    m_exchange.code = transaction.code;
    m_references.beginRequest(newReference(transaction));
    // The guard has to start before the frame is sent: a failed write ends the operation inside
    // sendPackage(), and nothing may be armed after that.
    m_operation.guard(firstAnswerTimeout);
    sendPackage(
        requestMessage(transaction, m_ecrNumber, *minorUnitsField(amount, amountDigits), m_references.current()));
}

void QNB::sendPackage(const QByteArray &message)
{
    const QByteArray frame = stx + message + etx;
    qCDebug(PaymentQNB) << "Sent package:" << frame;
    qCDebug(PaymentQNB) << "Sent package (hex):" << frame.toHex(' ');
    // Kept for onNak(), which sends exactly these bytes again, with the same reference. An ACK of
    // ours is not stored here, so it never replaces the frame to be repeated.
    m_exchange.lastFrame = frame;
    m_exchange.lastFrameAnswered = false;
    if (!m_line.write(frame)) {
        qCCritical(PaymentQNB, "QNB::sendPackage: Error writing: %s", qUtf8Printable(m_line.errorString()));
        breakOff();
    }
}

void QNB::acknowledge(const char *reply)
{
    if (qstrcmp(reply, "R1") == 0 || qstrcmp(reply, "E1") == 0)
        qCInfo(PaymentQNB, "ACKing %s", reply);
    else
        qCDebug(PaymentQNB, "ACKing %s", reply);
    m_line.write(QByteArray(1, ack));
}

void QNB::gotData(const QByteArray &bytes)
{
    qCDebug(PaymentQNB, "First data: %d bytes", bytes.size());
    for (const char byte : bytes) {
        // Only a frame that waits for its answer can be refused: noise that looks like a NAK must not buy twice.
        const bool mayAnswer = isExchanging() && !m_exchange.lastFrameAnswered && !m_reader.isInFrame();
        // After the first ACK, further ACK and NAK bytes fall through to the reader, which drops
        // whatever stands outside a frame. The state is looked up anew for each byte because a
        // message completed earlier in the same chunk may have changed it.
        if (mayAnswer && byte == ack) {
            qCInfo(PaymentQNB, "got ACK");
            m_exchange.lastFrameAnswered = true;
            m_operation.guard(nextMessageTimeout);
        } else if (mayAnswer && byte == nak) {
            onNak();
        } else if (m_reader.add(byte)) {
            handleMessage(m_reader.takeFields());
        }
    }
}

void QNB::onNak()
{
    // The frame goes out four times at most, once from sendPackage() and three times from here;
    // the fourth NAK breaks the exchange off. A NAK leaves lastFrameAnswered false, so that the
    // next one counts too.
    if (m_exchange.repeats >= mostRepeats) {
        qCInfo(PaymentQNB, "too much NAK, stopping");
        return breakOff();
    }
    qCInfo(PaymentQNB, "got NAK, repeating");
    ++m_exchange.repeats;
    m_operation.guard(m_exchange.resultConfirmed ? nextMessageTimeout : firstAnswerTimeout);
    m_line.write(m_exchange.lastFrame);
}

void QNB::handleMessage(const QByteArrayList &fields)
{
    qCDebug(PaymentQNB, "Spllit data: %d fields", fields.size());
    // The first two fields are read by index below. The first names the slip, the end, a
    // transaction or a notice, and the second holds the message type or the text of a slip.
    if (fields.size() < 2) {
        qCWarning(PaymentQNB, "Not enough data to process the message");
        return;
    }
    m_operation.guard(nextMessageTimeout);

    if (fields[0] == "R1") {
        acknowledge("R1");
        handleReceipt(fields[1]);
    } else if (fields[0] == "E1") {
        acknowledge("E1");
        // The "E1" of an earlier exchange just clears the flag. Taken for the current one, it
        // would end a running payment before its own result.
        if (!std::exchange(m_inEarlierExchange, false))
            handleEnd();
    }

    static const QByteArrayList knownTypes{"11", "12", "80", "90", "21", "IM"};
    const QByteArray &type = fields[1];
    if (!knownTypes.contains(type))
        return;
    // Acknowledged before it is clear whether the message concerns the running request: ignored
    // ones get their ACK as well.
    acknowledge(type.constData());
    if (type == "11")
        qCDebug(PaymentQNB, "ACKed");
    // A notice does not say whose it is: what an earlier request's result has begun lasts until its "E1".
    if (type == "12") {
        // With no operation running, a result can belong to nothing but an earlier request.
        m_inEarlierExchange = m_operation.isIdle() || isOfEarlierRequest(fields);
        if (m_inEarlierExchange) {
            qCCritical(PaymentQNB, "Result of an earlier request ignored, code %s",
                       fields.value(2).left(3).constData());
            return;
        }
    }
    if (!isExchanging())
        return;

    // A terminal that works on the request has got it, also when the line has swallowed its ACK.
    if (!m_exchange.resultConfirmed)
        m_exchange.lastFrameAnswered = true;
    if (type == "12")
        handleResult(fields);
    else if (type == "80")
        handleNotice(fields[0]);
    else if (type == "90")
        handleBatchNotice(fields.value(4));
}

bool QNB::isOfEarlierRequest(const QByteArrayList &result) const
{
    const QString trailer = textOf(result.value(13));
    // The reference decides first, and the current one wins. If the trailer names neither, a
    // transaction code other than the one sent marks the result as foreign, while a result with
    // the same code or an unknown one counts as current.
    if (m_references.namesCurrentRequest(trailer))
        return false;
    return m_references.namesEarlierRequest(trailer) || (isTransactionCode(result[0]) && result[0] != m_exchange.code);
}

void QNB::handleReceipt(const QByteArray &field)
{
    constexpr int mostLines = 10000;
    if (m_inEarlierExchange || !isExchanging())
        return;
    const QStringList lines = textOf(field).split(QLatin1Char('\n'));
    // The slips of a batch close may come in several messages and are joined up to the limit: with
    // 9990 lines held, 10 more are taken. For a payment or a cancellation the customer's copy
    // alone is kept, a later one replacing an earlier, and a log-in keeps none.
    if (m_exchange.code == batchClose.code)
        m_exchange.receiptLines += lines.mid(0, mostLines - m_exchange.receiptLines.size());
    else if (m_exchange.code != logIn.code && field.contains("CUSTOMER COPY"))
        m_exchange.receiptLines = lines.mid(0, mostLines);
}

void QNB::handleResult(const QByteArrayList &fields)
{
    // Data and outcome are stored before the confirmation goes out. If that write fails,
    // breakOff() sets the outcome to Error and finishes at once, and a later assignment would come
    // too late.
    m_exchange.transactionData = transactionDataOf(fields, m_references.current());
    m_exchange.outcome = outcomeOf(textOf(fields.value(2)));
    if (fields[0] == purchase.code) {
        // From here on the last frame is the confirmation. Further messages no longer count as its
        // answer, so a NAK can still have it repeated.
        m_exchange.resultConfirmed = true;
        sendPackage(confirmationMessage());
    }
}

QNB::ReplyOutcome QNB::outcomeOf(const QString &code) const
{
    // The bank wants to be called first, and has paid nothing.
    static const QStringList referrals{"130", "131", "132", "133", "134"};
    const bool isPayment = m_exchange.code == purchase.code;
    // Decided ahead of the tables, and for purchases alone.
    if (isPayment && referrals.contains(code))
        return ReplyOutcome::Failed;
    if (isPayment && code == QLatin1String("010")) {
        qCCritical(PaymentQNB, "QNB: payment approved for a lesser amount than %s",
                   qUtf8Printable(m_lastPaymentAmount.toString()));
    }
    const ReplyOutcome outcome = meaningOf(code, QNBstatusesDesc, QNBfailedDesc).result;
    // A code that neither table knows must not leave the operation without a definite outcome.
    return outcome == ReplyOutcome::Undefined ? ReplyOutcome::Error : outcome;
}

void QNB::handleNotice(const QByteArray &notice)
{
    if (notice == "CTO") {
        qCCritical(PaymentQNB, "Card read timeout");
        m_exchange.outcome = ReplyOutcome::Failed;
    } else if (notice == "TNL") {
        // The outcome is left alone; afterEnd() acts on the wish once the exchange has ended.
        m_exchange.logInWanted = true;
    }
}

void QNB::handleBatchNotice(const QByteArray &text)
{
    const bool nothingToClose = m_exchange.code == batchClose.code && text.contains("No Batch Totals");
    if (nothingToClose)
        qCInfo(PaymentQNB, "No batch totals");
    // An empty batch counts as closed, so afterEnd() logs in again after it too. Any other notice
    // of this type turns the outcome into an Error.
    m_exchange.outcome = nothingToClose ? ReplyOutcome::Success : ReplyOutcome::Error;
}

void QNB::handleEnd()
{
    if (!isExchanging())
        return;
    // During a follow-up log-in the slip has been saved already, at the first "E1".
    if (!m_endedExchange)
        m_operation.saveSlip(m_exchange.receiptLines);
    // While this timer runs the operation is still busy, so new calls are refused, but
    // isExchanging() is false, so late messages change nothing and a second "E1" is ignored.
    m_afterEnd.start();
}

void QNB::afterEnd()
{
    // This is the end of a follow-up log-in. For an initialization its outcome is the one that
    // counts; for the rest the saved exchange does, so a closed batch is reported as a success
    // even if the log-in failed. As this branch always finishes, there is no second follow-up.
    if (m_endedExchange) {
        if (m_exchange.outcome != ReplyOutcome::Success)
            qCCritical(PaymentQNB, "QNB::initialize error");
        return finish(m_operation.type() == OperationType::Init ? m_exchange : *m_endedExchange);
    }
    const bool batchClosed = m_exchange.code == batchClose.code && m_exchange.outcome == ReplyOutcome::Success;
    if (!batchClosed && !m_exchange.logInWanted)
        return finish(m_exchange);
    // Must be copied before the log-in, as sendRequest() resets m_exchange.
    m_endedExchange = m_exchange;
    sendLoginPackage();
}

void QNB::onTimeout()
{
    qCInfo(PaymentQNB, "QNB::onTimeout");
    breakOff();
}

void QNB::breakOff()
{
    // Once "E1" has come the outcome is settled, and a line lost during the short wait does not
    // alter it.
    if (!isExchanging())
        return;
    // Error and the cleared wish keep afterEnd() from starting a log-in on a line that has just
    // failed. If a follow-up log-in is what broke off, the saved exchange is still reported,
    // except for an initialization.
    m_exchange.outcome = ReplyOutcome::Error;
    m_exchange.logInWanted = false;
    afterEnd();
}

void QNB::finish(const Exchange &exchange)
{
    logOutcome(m_operation.type(), exchange.outcome);
    if (m_operation.type() == OperationType::Init)
        m_autoSuccess = exchange.outcome == ReplyOutcome::Success;
    m_operation.finish(exchange.outcome, exchange.receiptLines, exchange.transactionData);
}
