#include "ucs.h"

#include "common/amounttext.h"
#include "common/cardnumber.h"
#include "ucsexchange.h"
#include "ucssession.h"

#include <QFile>

Q_LOGGING_CATEGORY(PaymentUCS, "vesk.payment.ucs", QtInfoMsg)

const QList<Argument> UCS::argsList{
    {QStringLiteral("configPath"), QMetaType::QString, QStringLiteral("Path to config"), true, {}},
    {QStringLiteral("terminalID"), QMetaType::QString, QStringLiteral("Terminal ID"), true, {}},
};

namespace
{

using Type = RunningOperation::Type;
using Result = RunningOperation::Result;

constexpr auto paymentCommand = "10";
constexpr auto refundCommand = "1A";
constexpr auto reconciliationCommand = "21";
constexpr auto statusCommand = "30";

constexpr int terminalIdSize = 10;
constexpr int amountSize = 12;
constexpr int maxDataSize = 0xFF;
constexpr int notReadyFlagAt = 13;

const QString rrnKey = QStringLiteral("RRN");

void logOutcome(Type type, const UcsExchange &exchange)
{
    static const QMap<Type, const char *> titles{
        {Type::Payment, "UCS::makePayment: Payment"},
        {Type::PaymentReturn, "UCS::makePaymentReturn: Payment return"},
        {Type::PaymentCancelLast, "UCS::makePaymentCancelLast: Last payment cancel"},
        {Type::Reconciliation, "UCS::makeReconciliation: Reconciliation"},
    };
    const QString lastText = withoutCardNumbers(exchange.lastText());
    if (type == Type::Reconciliation)
        qCDebug(PaymentUCS, "%s", qUtf8Printable(lastText));
    else if (exchange.result() != Result::Success)
        qCWarning(PaymentUCS, "Second error buffer: %s", qUtf8Printable(lastText));

    if (exchange.result() == Result::Success)
        qCInfo(PaymentUCS, "%s success", titles.value(type));
    else if (exchange.result() == Result::Failed)
        qCWarning(PaymentUCS, "%s failed", titles.value(type));
    else
        qCCritical(PaymentUCS, "%s error", titles.value(type));
}

} // namespace

UCS::UCS(const QVariantMap &args, QObject *parent)
    : VeskPayment(parent)
{
    qCDebug(PaymentUCS, "UCS::UCS");
    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(PaymentUCS, "UCS::UCS: Error creating processor");
        return;
    }
    m_configPath = args.value(QStringLiteral("configPath")).toString();
    m_terminalId = args.value(QStringLiteral("terminalID")).toString();
    qCInfo(PaymentUCS, "UCS::UCS: Expecting UCS config at: %s", qUtf8Printable(m_configPath));
    if (!QFile::exists(m_configPath)) {
        qCCritical(PaymentUCS, "UCS::UCS: Config not found");
        return;
    }
    m_valid = UcsSession(m_configPath).isOpen();
}

void UCS::initialize()
{
    qCDebug(PaymentUCS, "UCS::initialize");
    if (!m_valid)
        qCCritical(PaymentUCS, "UCS::initialize: Processor is invalid, dafuq are u doin?");
    m_operation.post(Type::Init, m_valid && isTerminalReady() ? Result::Success : Result::Error);
}

bool UCS::testConnection()
{
    qCDebug(PaymentUCS, "UCS::testConnection");
    const bool ready = isTerminalReady();
    if (ready)
        qCInfo(PaymentUCS, "UCS::testConnection: Connection OK");
    else
        qCCritical(PaymentUCS, "UCS::testConnection: Connection error");
    m_operation.post(Type::TestConnection, ready ? Result::Success : Result::Error);
    return ready;
}

void UCS::showServiceMenu()
{
    qCWarning(PaymentUCS, "UCS::showServiceMenu: Show menu not supported");
}

bool UCS::makePayment(dec::decimal<2> amount)
{
    qCDebug(PaymentUCS, "UCS::makePayment");
    const UcsExchange exchange = carryOut(Type::Payment, transactionMessage(paymentCommand, {}, amount));
    if (exchange.result() != Result::Success)
        return false;
    m_lastRrn = exchange.rrn();
    m_lastAmount = amount;
    return true;
}

bool UCS::makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData)
{
    qCDebug(PaymentUCS, "UCS::makePaymentReturn");
    if (!transactionData.contains(rrnKey)) {
        qCInfo(PaymentUCS, "Sabb::makePaymentReturn: TransactionData missing key 'RRN'");
        m_operation.post(Type::PaymentReturn, Result::Error);
        return false;
    }
    const auto request = transactionMessage(refundCommand, transactionData.value(rrnKey).toString(), amount);
    return carryOut(Type::PaymentReturn, request).result() == Result::Success;
}

bool UCS::makePaymentCancelLast()
{
    qCDebug(PaymentUCS, "UCS::makePaymentCancelLast");
    if (m_lastAmount.hundredths() == 0) {
        qCCritical(PaymentUCS, "UCS::makePaymentCancelLast: No valid data to cancel last transaction");
        m_operation.post(Type::PaymentCancelLast, Result::Error);
        return false;
    }
    const auto request = transactionMessage(refundCommand, m_lastRrn, m_lastAmount);
    return carryOut(Type::PaymentCancelLast, request).result() == Result::Success;
}

bool UCS::makeReconciliation()
{
    qCDebug(PaymentUCS, "UCS::makeReconciliation");
    return carryOut(Type::Reconciliation, createMessage(reconciliationCommand)).result() == Result::Success;
}

bool UCS::selfMaintenance()
{
    qCInfo(PaymentUCS, "UCS::selfMaintenance: Unimplemented so OK");
    m_operation.post(Type::SelfMaintenance, Result::Success);
    return true;
}

QByteArray UCS::createMessage(const char *command, const QByteArray &data) const
{
    QByteArray message(command);
    for (const QChar character : m_terminalId.rightJustified(terminalIdSize, QLatin1Char('0'), true))
        message.append(character.toLatin1());
    return message + QByteArray::number(data.size(), 16).toUpper().rightJustified(2, '0') + data;
}

std::optional<QByteArray> UCS::transactionMessage(const char *command, const QString &rrn, dec::decimal<2> amount) const
{
    const auto digits = minorUnitsField(amount, amountSize);
    const QByteArray reference = rrn.toUtf8();
    if (!digits || reference.size() + amountSize > maxDataSize) {
        qCCritical(PaymentUCS, "UCS: Amount or RRN does not fit into a request");
        return {};
    }
    return createMessage(command, reference + *digits);
}

bool UCS::isTerminalReady() const
{
    UcsSession session(m_configPath);
    const QByteArray request = createMessage(statusCommand);
    // This exchange has only one reply, so the library may call it over in the same breath.
    const bool successful = session.send(request);
    const QByteArray reply = session.reply();
    qCDebug(PaymentUCS, "is operation successful: %s %s %s", successful ? "true" : "false", request.constData(),
            qUtf8Printable(UcsExchange::textOf(reply)));
    return reply.startsWith("31") && reply.at(notReadyFlagAt) != '1';
}

UcsExchange UCS::carryOut(Type type, const std::optional<QByteArray> &request)
{
    m_operation.begin(type);
    UcsExchange exchange(type);
    if (request)
        converse(*request, exchange);
    logOutcome(type, exchange);

    // The slips of declines and reconciliations are only filed.
    const bool handsOverSlip = exchange.result() == Result::Success && type != Type::Reconciliation;
    m_operation.finish(exchange.result(), handsOverSlip ? exchange.slip() : QStringList(), {{rrnKey, exchange.rrn()}});
    return exchange;
}

void UCS::converse(const QByteArray &request, UcsExchange &exchange)
{
    UcsSession session(m_configPath);
    if (!session.send(request))
        return;
    do
        exchange.read(session.reply());
    while (session.fetch());
    m_operation.saveSlip(exchange.slip());
}
