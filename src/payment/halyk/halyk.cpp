#include "halyk.h"

#include "common/cardnumber.h"
#include "enumname.h"
#include "halykresultcodes.h"

#include <QJsonDocument>
#include <QNetworkRequest>

#include <optional>

using namespace std::chrono_literals;

Q_LOGGING_CATEGORY(PaymentHalyk, "vesk.payment.Halyk", QtDebugMsg)

const QList<Argument> Halyk::m_argsList{
    {QStringLiteral("terminalAddress"), QMetaType::QString, QStringLiteral("Terminal IP and port"), true, {}},
    {QStringLiteral("terminalID"), QMetaType::QString, QStringLiteral("Terminal ID"), false, {}},
    {QStringLiteral("printFirstReceipt"), QMetaType::Bool,
     QStringLiteral("Enable (true) or disable (false) printing of first receipt"), false, false},
    {QStringLiteral("useOldRefundLogic"), QMetaType::Bool, QStringLiteral("Use old refund logic"), false, false},
};

const QStringList Halyk::m_returnDataFields{QStringLiteral("tagRRN"), QStringLiteral("channel")};

/// Counted from the last byte that moved.
static constexpr auto requestTimeout = 180s;

static const QMap<int, int> refundMethodByChannel{{5, 0}, {7, 1}};

static int channelOf(const QVariantMap &transactionData)
{
    return transactionData.value(QStringLiteral("channel")).toInt();
}

static bool validateAmount(dec::decimal<2> amount)
{
    if (amount.hundredths() > 0)
        return true;
    qCCritical(PaymentHalyk, "Amount should be greater than zero");
    return false;
}

/// Nothing when the reply makes no sense.
static std::optional<QVariantMap> dataOf(const QByteArray &reply)
{
    const QJsonDocument document = QJsonDocument::fromJson(reply);
    if (document.isNull()) {
        qCCritical(PaymentHalyk, "Got empty JSON");
        return {};
    }
    if (!document.isObject()) {
        qCCritical(PaymentHalyk, "Reply doesn't contain JSON object");
        return {};
    }
    const QVariantMap data = document.object().value(QLatin1String("data")).toObject().toVariantMap();
    for (const char *member : {"result", "msg", "terminalId"}) {
        if (!data.contains(QLatin1String(member))) {
            qCCritical(PaymentHalyk, "Reply doesn't contain mandatory fields");
            return {};
        }
    }
    return data;
}

static QStringList slipOf(const QVariantMap &replyData)
{
    const auto text = replyData.constFind(QStringLiteral("receiptInfo"));
    if (text == replyData.constEnd()) {
        qCInfo(PaymentHalyk, "Reply doesn't contain slip");
        return {};
    }
    qCInfo(PaymentHalyk, "Getting slip");
    return text->toString().split(QLatin1Char('\n'));
}

Halyk::Halyk(const QVariantMap &args, QObject *parent)
    : VeskPayment(parent)
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    connect(&m_operation, &RunningOperation::timedOut, this, &Halyk::onTimeout);
    connect(&m_service, &TerminalService::progressed, this, [this] { m_operation.guard(requestTimeout); });
    connect(&m_service, &TerminalService::replied, this, &Halyk::replyHandler);
    connect(&m_service, &TerminalService::failed, this, &Halyk::onNetworkError);

    if (!Argument::validateArgs(args, m_argsList)) {
        qCCritical(PaymentHalyk, "Halyk: Error creating processor");
        return;
    }
    m_terminalAddress = QUrl(args.value(QStringLiteral("terminalAddress")).toString());
    m_terminalId = args.value(QStringLiteral("terminalID")).toString();
    const QVariantMap settings = Argument::values(args, m_argsList);
    m_printFirstReceipt = settings.value(QStringLiteral("printFirstReceipt")).toBool();
    m_useOldRefundLogic = settings.value(QStringLiteral("useOldRefundLogic")).toBool();
    m_valid = true;
}

void Halyk::initialize()
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    if (!m_valid)
        qCCritical(PaymentHalyk, "Processor is invalid");
    m_operation.post(OperationType::Init, m_valid ? ResultCategory::Success : ResultCategory::Error);
}

bool Halyk::testConnection()
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    return sendRequest(OperationType::TestConnection, "echo");
}

void Halyk::showServiceMenu()
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    qCWarning(PaymentHalyk, "Halyk::showServiceMenu is unsupported");
}

bool Halyk::makePayment(dec::decimal<2> amount)
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    if (!validateAmount(amount))
        return false;
    return sendRequest(OperationType::Payment, "purchase", {{QStringLiteral("amount"), amount.toString()}});
}

bool Halyk::makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData)
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    if (!validateAmount(amount))
        return false;
    if (!validateReturnData(transactionData)) {
        qCCritical(PaymentHalyk, "Transaction data validation failed");
        return false;
    }
    QJsonObject data = returnRequestData(transactionData);
    data.insert(QLatin1String("amount"), amount.toString());
    return sendRequest(OperationType::PaymentReturn, "refund", data);
}

bool Halyk::makePaymentCancelLast()
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    if (!validateReturnData(m_lastPaymentData)) {
        qCCritical(PaymentHalyk, "Last payment data validation failed");
        return false;
    }
    return sendRequest(OperationType::PaymentCancelLast, "refund", returnRequestData(m_lastPaymentData));
}

bool Halyk::makeReconciliation()
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    return sendRequest(OperationType::Reconciliation, "settle");
}

bool Halyk::selfMaintenance()
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    qCWarning(PaymentHalyk, "Halyk::selfMaintenance is unsupported");
    m_operation.post(OperationType::SelfMaintenance, ResultCategory::Success);
    return true;
}

bool Halyk::validateReturnData(const QVariantMap &transactionData)
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    if (transactionData.isEmpty()) {
        qCCritical(PaymentHalyk, "Transaction data is empty");
        return false;
    }
    for (const QString &field : m_returnDataFields) {
        if (!transactionData.contains(field)) {
            qCCritical(PaymentHalyk, "Transaction data doesn't contain %s field", qUtf8Printable(field));
            return false;
        }
    }
    if (!refundMethodByChannel.contains(channelOf(transactionData))) {
        qCCritical(PaymentHalyk, "Unsupported method provided: %d", channelOf(transactionData));
        return false;
    }
    return true;
}

QJsonObject Halyk::returnRequestData(const QVariantMap &transactionData) const
{
    QJsonObject data{
        {QStringLiteral("method"), refundMethodByChannel.value(channelOf(transactionData))},
        {QStringLiteral("tagRRN"), transactionData.value(QStringLiteral("tagRRN")).toString()},
    };
    if (m_useOldRefundLogic)
        data.insert(QLatin1String("useOldRefundLogic"), true);
    return data;
}

bool Halyk::prepareForOperation(OperationType type)
{
    if (!m_operation.isIdle()) {
        qCCritical(PaymentHalyk, "Could not process %s state is not idle (%s)", enumName(type),
                   enumName(m_operation.type()));
        return false;
    }
    m_operation.begin(type);
    return true;
}

bool Halyk::sendRequest(OperationType type, const char *task, QJsonObject data)
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    if (!prepareForOperation(type))
        return false;
    if (!m_terminalId.isEmpty())
        data.insert(QLatin1String("terminalId"), m_terminalId);
    if (type != OperationType::TestConnection)
        data.insert(QLatin1String("printFirstReceipt"), m_printFirstReceipt);
    const QJsonObject object{{QStringLiteral("task"), QLatin1String(task)}, {QStringLiteral("data"), data}};
    const QByteArray body = QJsonDocument(object).toJson(QJsonDocument::Compact);
    qCDebug(PaymentHalyk, "%s", body.constData());

    QNetworkRequest request(m_terminalAddress);
    request.setHeader(QNetworkRequest::ContentTypeHeader, QByteArray("application/json"));
    m_service.post(request, body);
    m_operation.guard(requestTimeout);
    return true;
}

void Halyk::replyHandler(const QByteArray &reply)
{
    qCDebug(PaymentHalyk, Q_FUNC_INFO);
    qCDebug(PaymentHalyk, "%s", qUtf8Printable(withoutCardNumbers(QString::fromUtf8(reply))));
    const auto data = dataOf(reply);
    if (!data) {
        m_operation.finish(ResultCategory::Error);
        return;
    }
    const QStringList slip = slipOf(*data);
    const ResultCategory result = getResultCategory(*data);
    if (m_operation.type() == OperationType::Payment && result == ResultCategory::Success)
        m_lastPaymentData = *data;
    if (!slip.isEmpty() && m_operation.hasSlip()) {
        qCInfo(PaymentHalyk, "Saving slip");
        m_operation.saveSlip(slip);
    }
    m_operation.finish(result, slip, *data);
}

Halyk::ResultCategory Halyk::getResultCategory(const QVariantMap &replyData)
{
    const QString code = replyData.value(QStringLiteral("result")).toString();
    const auto [result, text]
        = meaningOf(code, HalykResultCodes::success, HalykResultCodes::failed, HalykResultCodes::error);
    switch (result) {
    case ResultCategory::Success:
        qCInfo(PaymentHalyk, "Operation success: %s %s", qUtf8Printable(code), qUtf8Printable(text));
        return result;
    case ResultCategory::Failed:
        qCWarning(PaymentHalyk, "Operation failed: %s %s", qUtf8Printable(code), qUtf8Printable(text));
        return result;
    case ResultCategory::Error:
        qCCritical(PaymentHalyk, "Operation error: %s %s", qUtf8Printable(code), qUtf8Printable(text));
        return result;
    case ResultCategory::Undefined:
        break;
    }
    qCCritical(PaymentHalyk, "Unrecognized result code: %s description: %s", qUtf8Printable(code),
               qUtf8Printable(withoutCardNumbers(replyData.value(QStringLiteral("msg")).toString())));
    return ResultCategory::Error;
}

void Halyk::onNetworkError(const QString &reason)
{
    qCCritical(PaymentHalyk, "Network error: %s", qUtf8Printable(reason));
    m_operation.finish(ResultCategory::Error);
}

void Halyk::onTimeout()
{
    m_service.abort();
    onNetworkError(QStringLiteral("TimeoutError The service does not answer"));
}
