#include "remotedummy.h"

#include "common/amounttext.h"
#include "common/jsonmessage.h"
#include "enumholder.h"
#include "enumname.h"
#include "secrets.h"

#include <QWebSocket>

#include <map>
#include <utility>

Q_LOGGING_CATEGORY(PaymentRD, "vesk.payment.remotedummy", QtInfoMsg)

namespace
{

using Type = RunningOperation::Type;
using Result = RunningOperation::Result;
using RequestType = RemoteDummy::RequestType;

constexpr int defaultTimeout = 30000;
constexpr int defaultPort = 13377;
constexpr int largestMessage = 64 * 1024;

struct Operation {
    /// Its setting is this name with "Result" behind it.
    const char *method;
    const char *title;
    RequestType defaultBehaviour;
    bool hasDecline;

    QString settingName() const { return QLatin1String(method) + QLatin1String("Result"); }
};

const std::map<Type, Operation> operations{
    {Type::Init, {"initialize", nullptr, RequestType::Success, false}},
    {Type::TestConnection, {"testConnection", "Test connection", RequestType::Success, false}},
    {Type::Payment, {"makePayment", "Payment", RequestType::SuccessRequest, true}},
    {Type::PaymentReturn, {"makePaymentReturn", "Payment return", RequestType::SuccessRequest, true}},
    {Type::PaymentCancelLast, {"makePaymentCancelLast", "Last payment cancel", RequestType::SuccessRequest, true}},
    {Type::Reconciliation, {"makeReconciliation", "Reconciliation", RequestType::SuccessRequest, false}},
    {Type::SelfMaintenance, {"selfMaintenance", "Self maintenance", RequestType::Success, false}},
};

Argument behaviourArgument(const char *name, const char *description)
{
    return {QLatin1String(name), QMetaType::QString, QLatin1String(description), false, QStringLiteral("ErrorRequest")};
}

bool asksController(RequestType behaviour)
{
    return behaviour == RequestType::SuccessRequest || behaviour == RequestType::ErrorRequest
        || behaviour == RequestType::FailedRequest;
}

Result resultOf(RequestType behaviour)
{
    if (behaviour == RequestType::Success || behaviour == RequestType::SuccessRequest)
        return Result::Success;
    return behaviour == RequestType::Failed || behaviour == RequestType::FailedRequest ? Result::Failed : Result::Error;
}

int numberOf(const QVariantMap &args, const char *name, int defaultValue)
{
    bool isNumber = false;
    const int value = args.value(QLatin1String(name)).toInt(&isNumber);
    return isNumber && value >= 0 ? value : defaultValue;
}

QVariantMap transactionData()
{
    return {{QStringLiteral("RRN"), QStringLiteral("")}};
}

void logDefaultOutcome(const char *title, Result result)
{
    if (result == Result::Success)
        qCInfo(PaymentRD, "RemoteDummy::%s success", title);
    else if (result == Result::Failed)
        qCWarning(PaymentRD, "RemoteDummy::%s failed", title);
    else
        qCCritical(PaymentRD, "RemoteDummy::%s error", title);
}

} // namespace

const QList<Argument> RemoteDummy::argsList{
    {QStringLiteral("timer"), QMetaType::Int, QStringLiteral("Timer longitude (ms)"), false, defaultTimeout},
    {QStringLiteral("port"), QMetaType::Int, QStringLiteral("Port for connecting"), false, defaultPort},
    behaviourArgument("initializeResult", "initialize() success"),
    behaviourArgument("testConnectionResult", "testconnection() success"),
    behaviourArgument("makePaymentResult", "makePayment() success"),
    behaviourArgument("makePaymentReturnResult", "makePaymentReturn() success"),
    behaviourArgument("makePaymentCancelLastResult", "makePaymentCancelLast() success"),
    behaviourArgument("makeReconciliationResult", "makeReconciliation() success"),
    behaviourArgument("selfMaintenanceResult", "selfMaintenance() success"),
};

RemoteDummy::RemoteDummy(const QVariantMap &args, QObject *parent)
    : VeskPayment(parent)
{
    qCDebug(PaymentRD, "RemoteDummy::RemoteDummy");
    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(PaymentRD, "RemoteDummy::RemoteDummy: Error creating processor");
        for (const auto &[type, operation] : operations)
            m_behaviours.insert(type, operation.defaultBehaviour);
        return;
    }
    setSettings(args);
    if (m_port != quint16(m_port) || !m_server.listen(QHostAddress::Any, quint16(m_port))) {
        qCCritical(PaymentRD, "WS server failed to start listening ");
        return;
    }
    qCDebug(PaymentRD, "Server listening on port %d", m_server.serverPort());
    connect(&m_server, &QWebSocketServer::newConnection, this, &RemoteDummy::onNewConnection);
    connect(&m_operation, &RunningOperation::timedOut, this, &RemoteDummy::onTimeout);
    qCDebug(PaymentRD) << "RemoteDummy::initialize: Got args:" << withoutSecrets(args);
}

RemoteDummy::~RemoteDummy()
{
    if (m_controller)
        m_controller->disconnect(this);
}

void RemoteDummy::setSettings(const QVariantMap &args)
{
    m_port = numberOf(args, "port", defaultPort);
    m_requestTimeout = std::chrono::milliseconds(numberOf(args, "timer", defaultTimeout));
    const QList<RequestType> declines{RequestType::Failed, RequestType::FailedRequest};
    for (const auto &[type, operation] : operations) {
        m_behaviours.insert(type,
                            setOpBehaviour(args, operation.settingName(), operation.defaultBehaviour,
                                           operation.hasDecline ? QList<RequestType>() : declines));
    }
}

RequestType RemoteDummy::setOpBehaviour(const QVariantMap &args, const QString &key, RequestType defaultValue,
                                        const QList<RequestType> &refused)
{
    const QString text = args.value(key).toString();
    const auto behaviour = enumFromName<RequestType>(text);
    if (text.isEmpty()) {
        qCWarning(PaymentRD, "Empty value for %s, using default value", qUtf8Printable(key));
    } else if (!behaviour) {
        qCWarning(PaymentRD, "Invalid value for '%s', using default value (%s)", qUtf8Printable(key),
                  enumName(defaultValue));
    } else if (refused.contains(*behaviour)) {
        qCWarning(PaymentRD, "Prohibited value for %s, using default value", qUtf8Printable(key));
    } else {
        return *behaviour;
    }
    return defaultValue;
}

void RemoteDummy::initialize()
{
    qCInfo(PaymentRD, "RemoteDummy::initialize");
    const RequestType behaviour = m_behaviours.value(Type::Init);
    const bool refused = !m_operation.isIdle() || (asksController(behaviour) && !m_controller);
    if (behaviour == RequestType::Error)
        qCInfo(PaymentRD, "RemoteDummy::initialize error");
    start(Type::Init);
    if (refused) // there is no result that could tell it
        m_operation.post(Type::Init, Result::Error);
}

bool RemoteDummy::testConnection()
{
    qCDebug(PaymentRD, "RemoteDummy::testConnection");
    return start(Type::TestConnection);
}

void RemoteDummy::showServiceMenu()
{
    qCDebug(PaymentRD, "RemoteDummy::showServiceMenu");
    qCInfo(PaymentRD, "RemoteDummy::showServiceMenu: Show menu not supported");
}

bool RemoteDummy::makePayment(dec::decimal<2> amount)
{
    qCDebug(PaymentRD, "RemoteDummy::makePayment");
    qCInfo(PaymentRD, "RemoteDummy::makePayment: Amount: %s", qUtf8Printable(amount.toString()));
    return start(Type::Payment, {{"amount", minorUnits(amount)}});
}

bool RemoteDummy::makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData)
{
    qCDebug(PaymentRD, "RemoteDummy::makePaymentReturn");
    qCInfo(PaymentRD).nospace() << " RemoteDummy::makePaymentReturn: Amount: " << qUtf8Printable(amount.toString())
                                << ", transaction data: " << transactionData;
    return start(Type::PaymentReturn, {{"amount", minorUnits(amount)}});
}

bool RemoteDummy::makePaymentCancelLast()
{
    qCDebug(PaymentRD, "RemoteDummy::makePaymentCancelLast");
    return start(Type::PaymentCancelLast);
}

bool RemoteDummy::makeReconciliation()
{
    qCDebug(PaymentRD, "RemoteDummy::makeReconciliation");
    return start(Type::Reconciliation);
}

bool RemoteDummy::selfMaintenance()
{
    qCDebug(PaymentRD, "RemoteDummy::selfMaintenance");
    return start(Type::SelfMaintenance);
}

bool RemoteDummy::start(Type type, const QJsonObject &params)
{
    const char *method = operations.at(type).method;
    if (!m_operation.isIdle()) {
        qCCritical(PaymentRD, "RemoteDummy::%s: Processor busy", method);
        return false;
    }
    const RequestType behaviour = m_behaviours.value(type);
    if (!asksController(behaviour)) {
        m_operation.begin(type);
        emitOutcome(resultOf(behaviour));
        return behaviour == RequestType::Success;
    }
    if (!m_controller) {
        qCCritical(PaymentRD, "RemoteDummy::Request selected but there's no connection");
        return false;
    }
    m_operation.begin(type);
    m_operation.guard(m_requestTimeout);
    m_requestIds.beginRequest(sendRequest(method, params));
    return true;
}

QString RemoteDummy::sendRequest(const char *method, const QJsonObject &params)
{
    const JsonRpcRequest request{method, params};
    const QString text = compactText(request.toJson());
    m_controller->sendTextMessage(text);
    qCDebug(PaymentRD, "Request: %s", qUtf8Printable(text));
    return request.id;
}

void RemoteDummy::onNewConnection()
{
    qCInfo(PaymentRD, "New connection");
    dropController();
    m_controller = m_server.nextPendingConnection();
    m_controller->setParent(this);
    m_controller->setMaxAllowedIncomingFrameSize(largestMessage);
    m_controller->setMaxAllowedIncomingMessageSize(largestMessage);
    connect(m_controller, &QWebSocket::textMessageReceived, this, &RemoteDummy::onTextMessageReceived);
    connect(m_controller, &QWebSocket::disconnected, this, &RemoteDummy::onLostConnection);
    m_helloId = sendRequest("hello", {{"version", "2.2.0"}});
}

void RemoteDummy::onLostConnection()
{
    qCInfo(PaymentRD, "Disconnected");
    dropController();
}

void RemoteDummy::dropController()
{
    QWebSocket *controller = std::exchange(m_controller, nullptr);
    if (!controller)
        return;
    controller->disconnect(this); // or its farewell would be taken for that of its successor
    controller->close(QWebSocketProtocol::CloseCodeNormal);
    controller->deleteLater();
}

void RemoteDummy::onTextMessageReceived(const QString &text)
{
    if (text.contains(m_helloId) || m_requestIds.namesEarlierRequest(text))
        return;
    for (const Result result : {Result::Success, Result::Failed, Result::Error}) {
        if (text.contains(QLatin1String(enumName(result))))
            return emitOutcome(result);
    }
    onTimeout();
}

void RemoteDummy::onTimeout()
{
    qCDebug(PaymentRD, "RemoteDummy::onTimeout");
    if (m_operation.isIdle())
        return;
    const Result result = resultOf(m_behaviours.value(m_operation.type()));
    if (const char *title = operations.at(m_operation.type()).title)
        logDefaultOutcome(title, result);
    m_operation.finish(result, {}, transactionData());
}

void RemoteDummy::emitOutcome(Result result)
{
    if (result == Result::Success)
        qCInfo(PaymentRD, "RemoteDummy::emitSuccess");
    else
        qCCritical(PaymentRD, "RemoteDummy::emit%s", enumName(result));
    m_operation.finish(result, {}, transactionData());
}
