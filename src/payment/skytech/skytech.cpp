#include "skytech.h"

#include "common/amounttext.h"
#include "common/cardnumber.h"
#include "common/jsonmessage.h"
#include "skytechprotocol.h"

#include <utility>

using namespace std::chrono_literals;
using namespace SkyTechProtocol;

Q_LOGGING_CATEGORY(PaymentS, "vesk.payment.skytech", QtInfoMsg)

static constexpr int defaultBaudRate = 115200;
static constexpr auto firstAnswerTimeout = 10s;
/// Once the terminal has answered, it waits for a guest or a bank.
static constexpr auto nextMessageTimeout = 180s;
static_assert(BankLink::longestWait < nextMessageTimeout, "a terminal that waits for the kiosk is not silent");
static constexpr int mostWaitingMessages = 100;

const QList<Argument> SkyTech::argsList{
    {QStringLiteral("port"), QMetaType::QString, QStringLiteral("Device port"), true, {}},
    {QStringLiteral("baudrate"), QMetaType::Int, QStringLiteral("Device baudrate"), false, defaultBaudRate},
};

static QString textOf(const QVariantMap &object, const char *name)
{
    return object.value(QLatin1String(name)).toString();
}

/// 0 for what is missing or out of range.
static quint16 shortOf(const QVariantMap &params, const char *name)
{
    const qint64 value = params.value(QLatin1String(name)).toLongLong();
    return value == quint16(value) ? quint16(value) : 0;
}

static RunningOperation::Result resultOf(const QString &text)
{
    if (text == QLatin1String("Success"))
        return RunningOperation::Result::Success;
    return text == QLatin1String("Failed") ? RunningOperation::Result::Failed : RunningOperation::Result::Error;
}

SkyTech::SkyTech(const QVariantMap &args, QObject *parent)
    : VeskPayment(parent)
{
    qCDebug(PaymentS, "SkyTech::SkyTech");
    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(PaymentS, "SkyTech::SkyTech: Error creating processor");
        return;
    }
    m_line.setUp(args, defaultBaudRate);
    connect(&m_line, &SerialLine::received, this, &SkyTech::gotData);
    connect(&m_line, &SerialLine::fellSilent, this, [this] { collectMessages(false); });
    connect(&m_line, &SerialLine::lost, this, [this] { m_operation.finish(Result::Error); });
    connect(&m_operation, &RunningOperation::timedOut, this, [] { qCDebug(PaymentS, "SkyTech::onTimeout"); });
    connect(&m_bank, &BankLink::connectFinished, this,
            [this](bool connected) { replyForBank(QLatin1String(connected ? "Success" : "Failure")); });
    connect(&m_bank, &BankLink::readFinished, this,
            [this](const QByteArray &base64Data) { replyForBank(QString::fromLatin1(base64Data)); });
    qCInfo(PaymentS, "SkyTech::SkyTech: Expecting terminal at %s port with baudrate %i",
           qUtf8Printable(m_line.portName()), m_line.baudRate());
    m_valid = true;
}

void SkyTech::initialize()
{
    qCDebug(PaymentS, "SkyTech::initialize");
    if (!m_valid)
        qCCritical(PaymentS, "SkyTech::initialize: Processor is invalid, dafuq are u doin?");
    const bool ready = m_valid && m_line.openFor("SkyTech", PaymentS());
    m_operation.post(Type::Init, ready ? Result::Success : Result::Error);
}

bool SkyTech::testConnection()
{
    return mayStart(__func__) && sendRequest(Type::TestConnection, __func__, "TestConnection");
}

void SkyTech::showServiceMenu()
{
    // The terminal need not answer before the menu is left.
    if (mayStart(__func__) && sendRequest(Type::ShowServiceMenu, __func__, "ServiceMenu"))
        m_operation.guard(nextMessageTimeout);
}

bool SkyTech::makePayment(dec::decimal<2> amount)
{
    return mayStart(__func__)
        && sendTransaction(Type::Payment, __func__, {{"Operation", "Purchase"}, {"Amount", minorUnits(amount)}});
}

bool SkyTech::makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData)
{
    if (!mayStart(__func__))
        return false;
    if (!transactionData.contains(QStringLiteral("RRN"))) {
        qCInfo(PaymentS, "SkyTech::makePaymentReturn: TransactionData missing key 'RRN'");
        return false;
    }
    const QJsonObject params{
        {"Operation", "Refund"},
        {"Amount", minorUnits(amount)},
        {"Amount original", minorUnits(amount)},
        {"Rrn", textOf(transactionData, "RRN")},
    };
    return sendTransaction(Type::PaymentReturn, __func__, params);
}

bool SkyTech::makePaymentCancelLast()
{
    return mayStart(__func__) && sendTransaction(Type::PaymentCancelLast, __func__, {{"Operation", "ReversalLast"}});
}

bool SkyTech::makeReconciliation()
{
    return mayStart(__func__) && sendRequest(Type::Reconciliation, __func__, "Reconciliation");
}

bool SkyTech::selfMaintenance()
{
    if (!m_operation.isIdle()) {
        qCWarning(PaymentS, "SkyTech::selfMaintenance: State not idle, returning");
        return false;
    }
    qCInfo(PaymentS, "SkyTech::selfMaintenance: Unimplemented so OK");
    m_operation.post(Type::SelfMaintenance, Result::Success);
    return true;
}

bool SkyTech::mayStart(const char *caller) const
{
    qCDebug(PaymentS, "SkyTech::%s", caller);
    if (!m_operation.isIdle())
        qCInfo(PaymentS, "SkyTech::%s: State not idle, returning", caller);
    return m_operation.isIdle();
}

bool SkyTech::sendTransaction(Type type, const char *caller, QJsonObject params)
{
    params.insert(QLatin1String("Currency"), QJsonObject{{"Code", 643}, {"Name", "RUB"}, {"Exp", 2}});
    return sendRequest(type, caller, "Transaction", params);
}

bool SkyTech::sendRequest(Type type, const char *caller, const char *method, const QJsonObject &params)
{
    m_line.discardInput();
    m_received.clear();
    m_inbox.clear();

    const JsonRpcRequest request{method, params};
    if (!m_line.write(createPacket(request.toJson()))) {
        qCCritical(PaymentS, "SkyTech::%s: Error writing: %s", caller, qUtf8Printable(m_line.errorString()));
        return false;
    }
    m_requestIds.beginRequest(request.id);
    m_operation.begin(type);
    m_operation.guard(firstAnswerTimeout);
    m_receiptLines.clear();
    m_slipKind = m_operation.slipKind();
    return true;
}

void SkyTech::gotData(const QByteArray &bytes)
{
    qCDebug(PaymentS, "SkyTech::gotData");
    m_received += bytes;
    collectMessages(true);
}

void SkyTech::collectMessages(bool moreMayCome)
{
    while (const auto message = takeMessage(m_received, moreMayCome)) {
        qCDebug(PaymentS, "SkyTech::gotData: SEEMS LIKE VALID PACKET");
        if (m_inbox.size() < mostWaitingMessages)
            m_inbox.enqueue(message->toVariantMap());
        else
            qCCritical(PaymentS, "SkyTech::gotData: Too many messages wait, dropping one");
        handleMessages();
    }
}

void SkyTech::handleMessages()
{
    while (!m_inbox.isEmpty() && !m_bank.isBusy())
        handleMessage(m_inbox.dequeue());
}

void SkyTech::handleMessage(const QVariantMap &message)
{
    const QString id = textOf(message, "id");
    if (id.isEmpty()) {
        qCCritical(PaymentS, "SkyTech::gotData: Packet missing ID");
        return;
    }
    const bool isCall = message.contains(QStringLiteral("method"));
    if (!isCall && m_requestIds.namesEarlierRequest(id)) {
        qCWarning(PaymentS, "SkyTech::gotData: Reply to an earlier request ignored");
        return;
    }
    m_operation.guard(nextMessageTimeout);
    if (isCall)
        handleMethod(message);
    else if (message.contains(QStringLiteral("result")))
        handleResult(message);
    else if (message.contains(QStringLiteral("error")))
        handleError(message);
    else
        qCCritical(PaymentS, "SkyTech::gotData: Invalid JSON-RPC");
}

void SkyTech::handleMethod(const QVariantMap &call)
{
    qCDebug(PaymentS, "SkyTech::handleMethod");
    m_callId = textOf(call, "id");
    const QString method = textOf(call, "method");
    const QVariantMap params = call.value(QStringLiteral("params")).toMap();
    if (method == QLatin1String("Status")) {
        qCInfo(PaymentS, "SkyTech::handleMethod: Status update: %s",
               qUtf8Printable(withoutCardNumbers(textOf(params, "Status"))));
        reply("Success");
    } else if (method == QLatin1String("Print")) {
        print(textOf(call, "params"));
        reply("Success");
    } else if (method == QLatin1String("ContinueTransaction")) {
        reply("continue");
    } else if (!handleBankMethod(method, params)) {
        handleOperationMethod(method, params);
    }
}

bool SkyTech::handleBankMethod(const QString &method, const QVariantMap &params)
{
    if (method == QLatin1String("Connect"))
        m_bank.connectTcpSocket(textOf(params, "Host"), shortOf(params, "Port"), shortOf(params, "Timeout"));
    else if (method == QLatin1String("SendData"))
        reply(m_bank.writeTcpSocket(textOf(params, "Data").toLatin1()) ? "Success" : "Failure");
    else if (method == QLatin1String("ReceiveData"))
        m_bank.readTcpSocket(params.value(QStringLiteral("Bytes")).toLongLong(), shortOf(params, "Timeout"));
    else if (method == QLatin1String("Disconnect"))
        reply(m_bank.disconnectTcpSocket() ? "Success" : "Failed");
    else
        return false;
    return true;
}

void SkyTech::handleOperationMethod(const QString &method, const QVariantMap &params)
{
    const Type type = m_operation.type();
    if (type == Type::Idle)
        qCDebug(PaymentS, "We're Idle");
    if (type == Type::Idle || type == Type::TestConnection) {
        if (method == QLatin1String("Result")) {
            qCCritical(PaymentS, "SkyTech::handleMethod: Result of an earlier request ignored: %s",
                       qUtf8Printable(withoutCardNumbers(textOf(params, "Text"))));
        }
        return;
    }

    if (type == Type::ShowServiceMenu) {
        m_operation.finish(Result::Success);
    } else if (type == Type::Reconciliation && method == QLatin1String("ReconciliationResult")) {
        const bool balanced = textOf(params, "Code") == QLatin1String("0");
        m_operation.finish(balanced ? Result::Success : Result::Error, m_receiptLines);
    } else if (type != Type::Reconciliation && method == QLatin1String("Result")) {
        m_operation.finish(resultOf(textOf(params, "Text")), m_receiptLines, params);
    } else {
        qCWarning(PaymentS, "SkyTech::handleMethod: Unknown method %s", qUtf8Printable(method));
        return reply();
    }
    reply("Success");
}

void SkyTech::handleResult(const QVariantMap &reply)
{
    qCDebug(PaymentS, "SkyTech::handleResult");
    if (m_operation.type() == Type::TestConnection)
        m_operation.finish(textOf(reply, "result") == QLatin1String("OK") ? Result::Success : Result::Error);
}

void SkyTech::handleError(const QVariantMap &reply)
{
    qCDebug(PaymentS, "SkyTech::handleError");
    const QString message = textOf(reply.value(QStringLiteral("error")).toMap(), "message");
    qCCritical(PaymentS, "Got error from json: %s", qUtf8Printable(withoutCardNumbers(message)));
    m_operation.finish(Result::Error);
}

void SkyTech::print(const QString &text)
{
    m_receiptLines = text.split(QLatin1Char('\n'));
    saveSlip(m_receiptLines, std::exchange(m_slipKind, QStringLiteral("Q")));
    qCInfo(PaymentS, "Text to print: %s", qUtf8Printable(withoutCardNumbers(text)));
}

void SkyTech::reply(const QJsonValue &result)
{
    QJsonObject message{{"jsonrpc", "2.0"}, {"id", m_callId}};
    if (!result.isUndefined())
        message.insert(QLatin1String("result"), result);
    m_line.write(createPacket(message));
}

void SkyTech::replyForBank(const QString &result)
{
    reply(result);
    m_operation.guard(nextMessageTimeout);
    handleMessages();
}
