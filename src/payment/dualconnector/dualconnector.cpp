#include "dualconnector.h"

#include "common/amounttext.h"
#include "common/cardnumber.h"
#include "enumname.h"
#include "singleshot.h"

#include <QDebug>
#include <QNetworkRequest>
#include <QRegularExpression>

using namespace std::chrono_literals;

Q_LOGGING_CATEGORY(PaymentDC, "vesk.payment.DualConnector", QtInfoMsg)

const CodeTable successCodesDC{{"1", "Approved"}};
const CodeTable failedCodesDC{{"16", "Declined"}, {"53", "Operation interrupted"}};

const QString DualConnector::defaultWebPort = QStringLiteral("http://127.0.0.1:9015");

const QList<Argument> DualConnector::argsList{
    {QStringLiteral("webport"), QMetaType::QString, QStringLiteral("Device web port"), false, defaultWebPort},
    {QStringLiteral("terminalID"), QMetaType::QString, QStringLiteral("Device ID"), true, {}},
};

namespace
{

using Type = RunningOperation::Type;
using Result = RunningOperation::Result;

constexpr auto replyLimit = 180s;
constexpr auto reconciliationDelay = 5s;

// A payment names amount and currency with one digit, all other requests with two.
constexpr auto paymentAmountField = "0";
constexpr auto paymentCurrencyField = "4";
constexpr auto amountField = "00";
constexpr auto currencyField = "04";
constexpr auto commandField = "25";
constexpr auto terminalIdField = "27";

const QString rrnField = QStringLiteral("14");
const QString resultTextField = QStringLiteral("19");
const QString resultCodeField = QStringLiteral("39");
const QString slipField = QStringLiteral("90");

const QString currency = QStringLiteral("643");
const QString paymentCommand = QStringLiteral("1");
const QString refundCommand = QStringLiteral("4");
const QString testCommand = QStringLiteral("26");
const QString reconciliationCommand = QStringLiteral("59");

/// The slip is the section that "0xDF" and two more characters open. Empty when there is none.
QStringList prepareSlip(const QString &text)
{
    if (text.isEmpty()) {
        qCWarning(PaymentDC, "DualConnector::prepareSlip: Got empty slip");
        return {};
    }
    if (!text.contains(QLatin1String("0xDF"))) {
        qCWarning(PaymentDC, "DualConnector::prepareSlip: Missing beginning section (0xDF)");
        return {};
    }
    const QString section = text.left(text.indexOf(QLatin1String("0xDA"))).mid(6);
    // The XML reader turns CR LF into LF, unless the service writes the CR as a character reference.
    static const QRegularExpression lineBreak(QStringLiteral("\r?\n"));
    return section.left(section.indexOf(QLatin1Char('~'))).split(lineBreak);
}

QStringList slipOf(const QHash<QString, QString> &fields)
{
    if (fields.contains(slipField))
        return prepareSlip(fields.value(slipField));
    qCWarning(PaymentDC, "DualConnector: Slip not found in response");
    return {};
}

const char *titleOf(Type type)
{
    switch (type) {
    case Type::PaymentReturn:
        return "Payment return";
    case Type::PaymentCancelLast:
        return "Payment cancel last";
    default:
        return enumName(type);
    }
}

void logOutcome(Type type, Result result, const QString &text)
{
    if (type == Type::TestConnection && result == Result::Success)
        qCInfo(PaymentDC, "DualConnector: Connection OK");
    else if (type == Type::TestConnection)
        qCCritical(PaymentDC, "DualConnector: Connection error: %s", qUtf8Printable(text));
    else if (result == Result::Success)
        qCInfo(PaymentDC, "DualConnector: %s success", titleOf(type));
    else if (type == Type::Payment && result == Result::Failed)
        qCCritical(PaymentDC, "DualConnector: Payment failed %s", qUtf8Printable(text));
    else
        qCCritical(PaymentDC, "DualConnector: %s error %s", titleOf(type), qUtf8Printable(text));
}

} // namespace

DualConnector::DualConnector(const QVariantMap &args, QObject *parent)
    : VeskPayment(parent)
{
    qCDebug(PaymentDC, "DualConnector::DualConnector");
    setUpSingleShot(m_reconciliationDelay, "reconciliationDelay", reconciliationDelay);
    connect(&m_reconciliationDelay, &QTimer::timeout, this, &DualConnector::reconciliationHandler);
    connect(&m_operation, &RunningOperation::timedOut, this, &DualConnector::onTimeout);
    connect(&m_service, &TerminalService::replied, this, &DualConnector::onReply);
    connect(&m_service, &TerminalService::failed, this, &DualConnector::onNetworkError);

    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(PaymentDC, "DualConnector: Error creating processor");
        return;
    }
    m_terminalId = args.value(QStringLiteral("terminalID")).toString();
    m_url = QUrl(args.value(QStringLiteral("webport"), defaultWebPort).toString());
    qInfo("Url: %s", qUtf8Printable(m_url.toDisplayString()));
    m_valid = true;
}

void DualConnector::initialize()
{
    qCDebug(PaymentDC, "DualConnector::initialize");
    if (!m_valid)
        qCCritical(PaymentDC, "DualConnector: Processor is invalid, dafuq are u doin?");
    m_operation.post(Type::Init, m_valid ? Result::Success : Result::Error);
}

bool DualConnector::testConnection()
{
    qCDebug(PaymentDC, "DualConnector::testConnection");
    if (refusesAsBusy("DualConnector"))
        return false;
    m_operation.begin(Type::TestConnection);
    writeRequest({{commandField, testCommand}});
    return true;
}

void DualConnector::showServiceMenu()
{
    qCDebug(PaymentDC, "DualConnector::showServiceMenu");
    qCWarning(PaymentDC, "DualConnector: Show menu not supported");
}

bool DualConnector::makePayment(dec::decimal<2> amount)
{
    qCDebug(PaymentDC, "DualConnector::makePayment");
    if (refusesAsBusy("DualConnector"))
        return false;
    m_operation.begin(Type::Payment);
    m_lastAmount = amount;
    writeRequest(
        {{paymentAmountField, minorUnits(amount)}, {paymentCurrencyField, currency}, {commandField, paymentCommand}});
    return true;
}

bool DualConnector::makePaymentReturn(dec::decimal<2> amount, const QVariantMap &)
{
    qCDebug(PaymentDC, "DualConnector::makePaymentReturn");
    if (refusesAsBusy("DualConnector"))
        return false;
    m_operation.begin(Type::PaymentReturn);
    writeRefundRequest(amount);
    return true;
}

bool DualConnector::makePaymentCancelLast()
{
    qCDebug(PaymentDC, "DualConnector::makePaymentCancelLast");
    if (refusesAsBusy("DualConnector::makePaymentCancelLast"))
        return false;
    m_operation.begin(Type::PaymentCancelLast);
    writeRefundRequest(m_lastAmount);
    return true;
}

bool DualConnector::makeReconciliation()
{
    qCDebug(PaymentDC, "DualConnector::makeReconciliation");
    if (refusesAsBusy("DualConnector::makeReconciliation"))
        return false;
    m_operation.begin(Type::Reconciliation);
    m_reconciliationDelay.start();
    return true;
}

void DualConnector::reconciliationHandler()
{
    writeRequest({{currencyField, currency}, {commandField, reconciliationCommand}});
}

bool DualConnector::selfMaintenance()
{
    qCDebug(PaymentDC, "DualConnector::selfMaintenance");
    if (refusesAsBusy("DualConnector::selfMaintenance"))
        return false;
    m_operation.post(Type::SelfMaintenance, Result::Success);
    return true;
}

bool DualConnector::refusesAsBusy(const char *caller) const
{
    if (m_operation.isIdle())
        return false;
    qCCritical(PaymentDC, "%s: Processor busy", caller);
    return true;
}

void DualConnector::writeRefundRequest(dec::decimal<2> amount)
{
    writeRequest({{amountField, minorUnits(amount)}, {currencyField, currency}, {commandField, refundCommand}});
}

void DualConnector::writeRequest(QList<DualConnectorXml::Field> fields)
{
    fields.append({terminalIdField, m_terminalId});
    const QByteArray body = DualConnectorXml::composeRequest(fields);
    qCDebug(PaymentDC, "%s", body.constData());

    QNetworkRequest request(m_url);
    request.setRawHeader("Accept-Encoding", "NO");
    request.setHeader(QNetworkRequest::ContentTypeHeader, QByteArray("text/xml"));
    request.setRawHeader("Accept", "text/xml");
    m_service.post(request, body);
    m_operation.guard(replyLimit);
}

void DualConnector::onReply(const QByteArray &reply)
{
    if (m_operation.type() == Type::TestConnection)
        qInfo("REPLY");
    qCDebug(PaymentDC, "IdList %s", qUtf8Printable(withoutCardNumbers(QString::fromUtf8(reply))));
    const QHash<QString, QString> fields = DualConnectorXml::decomposeReplyXml(reply);

    const QStringList slip = m_operation.hasSlip() ? slipOf(fields) : QStringList();
    if (!slip.isEmpty())
        m_operation.saveSlip(slip);

    const QString code = fields.value(resultCodeField);
    qCDebug(PaymentDC, "%s", qUtf8Printable(code));
    const Result result = meaningOf(code, successCodesDC, failedCodesDC).result;
    logOutcome(m_operation.type(), result, withoutCardNumbers(fields.value(resultTextField)));
    m_operation.finish(result, slip, {{QStringLiteral("RRN"), fields.value(rrnField)}});
}

void DualConnector::onNetworkError(const QString &reason)
{
    const char *prefix = m_operation.type() == Type::Payment ? "DualConnector:" : "DualConnector::";
    qCCritical(PaymentDC, "%s Network error: %s", prefix, qUtf8Printable(reason));
    m_operation.finish(Result::Error);
}

void DualConnector::onTimeout()
{
    static const QMap<Type, const char *> titles{
        {Type::TestConnection, "Test connection"},
        {Type::Payment, "Payment"},
        {Type::PaymentReturn, "Payment Return"},
        {Type::Reconciliation, "Reconciliation"},
    };
    if (const char *title = titles.value(m_operation.type()))
        qCCritical(PaymentDC, "DualConnector::onTimeout: %s timeout", title);
    // A late reply would count for the next operation.
    m_service.abort();
}
