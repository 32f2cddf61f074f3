#include "sabb.h"

#include "common/cardnumber.h"
#include "common/jsonmessage.h"
#include "common/operationtitle.h"
#include "sabbcodes.h"

#include <QEventLoop>
#include <QJsonDocument>
#include <QPointer>
#include <QRandomGenerator>

using namespace std::chrono_literals;

Q_LOGGING_CATEGORY(PaymentSA, "vesk.payment.sabb", QtInfoMsg)

static constexpr int defaultBaudRate = 38400;
static constexpr auto replyTimeout = 40s;
static constexpr auto purchaseTimeout = 35s;
static constexpr auto bankConnectionTimeout = 65s;
static constexpr int largestMessage = 4 * 1024 * 1024;

const QString Sabb::defaultWebPort = QStringLiteral("ws://localhost:5000/messages");

const QList<Argument> Sabb::argsList{
    {QStringLiteral("port"), QMetaType::QString, QStringLiteral("Device port"), true, {}},
    {QStringLiteral("webport"), QMetaType::QString, QStringLiteral("Device web port"), false, defaultWebPort},
    {QStringLiteral("baudrate"), QMetaType::Int, QStringLiteral("Device baudrate"), false, defaultBaudRate},
    {QStringLiteral("printslip"), QMetaType::Bool, QStringLiteral("Printing slips"), false, true},
};

static QJsonObject objectOf(const QString &text)
{
    return QJsonDocument::fromJson(text.toUtf8()).object();
}

static QString member(const QJsonObject &object, const char *name)
{
    return object.value(QLatin1String(name)).toString();
}

/// YYMMDD... gives DDMMYYYY.
static QString transactionDateOf(const QString &dateTime)
{
    return dateTime.mid(4, 2) + dateTime.mid(2, 2) + QLatin1String("20") + dateTime.left(2);
}

Sabb::Sabb(const QVariantMap &args, QObject *parent)
    : VeskPayment(parent)
{
    qCInfo(PaymentSA, "Sabb::Sabb");
    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(PaymentSA, "Sabb::Sabb: Error creating processor");
        return;
    }
    m_portName = args.value(QStringLiteral("port")).toString();
    m_baudRate = args.value(QStringLiteral("baudrate"), defaultBaudRate).toInt();
    m_url = QUrl::fromEncoded(args.value(QStringLiteral("webport"), defaultWebPort).toString().toUtf8());
    m_printSlip = Argument::values(args, argsList).value(QStringLiteral("printslip")).toBool();

    m_socket.setMaxAllowedIncomingFrameSize(largestMessage);
    m_socket.setMaxAllowedIncomingMessageSize(largestMessage);
    connect(&m_socket, &QWebSocket::connected, this, &Sabb::onWebConnected);
    connect(&m_socket, &QWebSocket::disconnected, this, &Sabb::onWebClosed);
    connect(&m_socket, &QWebSocket::textMessageReceived, this, &Sabb::readMsgWeb);
    connect(&m_operation, &RunningOperation::timedOut, this, &Sabb::onTimeout);
    m_valid = true;
}

Sabb::~Sabb()
{
    m_socket.disconnect(this);
    emit stopWait();
    if (!m_socket.isValid())
        return;
    m_socket.sendTextMessage(compactText({{"Event", "CONNECTION"}, {"Operation", "DISCONNECT"}}));
    m_socket.close(QWebSocketProtocol::CloseCodeNormal);
}

void Sabb::initialize()
{
    if (!mayStart(__func__))
        return m_operation.post(Type::Init, Result::Error);
    if (!m_valid) {
        qCCritical(PaymentSA, "Sabb::initialize: Processor is invalid, dafuq are u doin?");
        return m_operation.post(Type::Init, Result::Error);
    }

    m_operation.begin(Type::Init);
    if (openPort())
        m_operation.finish(m_portOpen ? Result::Success : Result::Error);
}

bool Sabb::openPort()
{
    if (!m_socket.isValid()) {
        m_portOpen = false;
        m_socket.open(m_url);
        if (!waitForPlugIn())
            return false;
    }
    if (m_socket.state() != QAbstractSocket::ConnectedState) {
        qCCritical(PaymentSA, "Sabb::initialize: Websocket is invalid");
        m_socket.abort();
    } else if (!m_portOpen) {
        sendStartWeb();
        if (!waitForPlugIn())
            return false;
        qCInfo(PaymentSA, "Sabb::initialize %s", m_portOpen ? "success" : "error");
    }
    return true;
}

bool Sabb::waitForPlugIn()
{
    const QPointer<Sabb> self(this);
    QEventLoop loop;
    connect(this, &Sabb::stopWait, &loop, &QEventLoop::quit);
    m_operation.guard(replyTimeout);
    m_connecting = true;
    loop.exec();
    if (self)
        m_connecting = false;
    return !self.isNull();
}

void Sabb::sendStartWeb()
{
    const QString text = compactText({
        {"Event", "CONNECTION"},
        {"Operation", "CONNECT"},
        {"ConnectionMode", "COM"},
        {"ComName", m_portName},
        {"BraudRate", QString::number(m_baudRate)}, // the plug-in's own spelling
        {"DataBits", "8"},
        {"Parity", "none"},
    });
    qCDebug(PaymentSA, "Sabb::%s", qUtf8Printable(text));
    m_socket.sendTextMessage(text);
}

bool Sabb::testConnection()
{
    if (!mayStart(__func__))
        return false;
    sendTransaction(Type::TestConnection, "CHECK_STATUS");
    return true;
}

void Sabb::showServiceMenu()
{
    qCDebug(PaymentSA, "Sabb::showServiceMenu");
    qCWarning(PaymentSA, "Sabb::showServiceMenu: Show menu not supported");
}

bool Sabb::makePayment(dec::decimal<2> amount)
{
    if (!mayStart(__func__))
        return false;
    sendTransaction(Type::Payment, "PURCHASE", moneyMembers(amount));
    return true;
}

bool Sabb::makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData)
{
    if (!mayStart(__func__))
        return false;
    const QString rrnKey = QStringLiteral("RetrievalReferenceNumber");
    const QString dateKey = QStringLiteral("TransactionDateTime");
    for (const QString &key : {rrnKey, dateKey}) {
        if (!transactionData.contains(key)) {
            qCCritical(PaymentSA, "Sabb::makePaymentReturn: TransactionData missing key '%s'", qUtf8Printable(key));
            return false;
        }
    }
    QJsonObject message = moneyMembers(amount);
    message.insert(QLatin1String("RRNNumber"), transactionData.value(rrnKey).toString());
    message.insert(QLatin1String("TransactionDate"), transactionDateOf(transactionData.value(dateKey).toString()));
    sendTransaction(Type::PaymentReturn, "REFUND", message);
    return true;
}

bool Sabb::makePaymentCancelLast()
{
    if (!mayStart(__func__))
        return false;
    sendTransaction(Type::PaymentCancelLast, "REVERSAL", {{"ECRNumber", ECRgen()}, {"AppId", "11"}});
    return true;
}

bool Sabb::makeReconciliation()
{
    if (!mayStart(__func__))
        return false;
    sendTransaction(Type::Reconciliation, "RECONCILIATION", {{"PrintSettings", printSettings()}});
    return true;
}

bool Sabb::selfMaintenance()
{
    qCInfo(PaymentSA, "Sabb::selfMaintenance");
    if (!m_operation.isIdle()) {
        qCWarning(PaymentSA, "Sabb::selfMaintenance: State not idle, returning");
        return false;
    }
    // What was on its way when the link broke may have charged the card, so the guest must not be asked to pay again.
    const bool sound = m_portOpen || !m_lastRequestSent;
    if (sound)
        qCInfo(PaymentSA, "Sabb::selfMaintenance: Unimplemented so OK");
    else
        qCCritical(PaymentSA, "Sabb::selfMaintenance: The link to the terminal is lost");
    m_operation.post(Type::SelfMaintenance, sound ? Result::Success : Result::Error);
    return true;
}

QString Sabb::ECRgen()
{
    QString number;
    while (number.size() < 16)
        number += QString::number(QRandomGenerator64::global()->QRandomGenerator::generate() % 10);
    return number;
}

bool Sabb::mayStart(const char *caller) const
{
    qCInfo(PaymentSA, "Sabb::%s", caller);
    if (!m_operation.isIdle())
        qCCritical(PaymentSA, "Sabb::%s: State not idle, returning", caller);
    return m_operation.isIdle();
}

QJsonObject Sabb::moneyMembers(dec::decimal<2> amount) const
{
    return {
        {"Amount", amount.toString()}, {"ECRNumber", ECRgen()}, {"PrintSettings", printSettings()}, {"AppId", "11"}};
}

void Sabb::sendTransaction(Type type, const char *operation, QJsonObject message)
{
    message.insert(QLatin1String("Event"), QLatin1String("TRANSACTION"));
    message.insert(QLatin1String("Operation"), QLatin1String(operation));
    const QString text = compactText(message);
    m_operation.begin(type);
    // The plug-in may have been restarted since the last guest.
    if (!openPort())
        return;
    m_lastRequestSent = m_portOpen;
    if (!m_portOpen)
        return emitErrorSignal();

    qCInfo(PaymentSA, "Sabb::%s", qUtf8Printable(text));
    m_ecrNumbers.beginRequest(member(message, "ECRNumber"));
    m_operation.guard(type == Type::Payment ? purchaseTimeout : replyTimeout);
    m_socket.sendTextMessage(text);
}

void Sabb::onWebConnected()
{
    qCDebug(PaymentSA, "Sabb::WebSocket connected");
    emit stopWait();
}

void Sabb::onWebClosed()
{
    qCDebug(PaymentSA, "Sabb::WebSocket disconnected");
    m_portOpen = false;
    emit stopWait();
}

void Sabb::readMsgWeb(const QString &text)
{
    qCDebug(PaymentSA, "Sabb:: msgin: %s", qUtf8Printable(withoutCardNumbers(text)));
    const QJsonObject message = objectOf(text);
    const QString event = member(message, "Event");
    if (event == QLatin1String("OnConnect")) {
        qCDebug(PaymentSA, "Sabb::Plugin connected at %s", qUtf8Printable(member(message, "Message")));
        m_portOpen = member(message, "IsConnected") == QLatin1String("True");
        emit stopWait();
    } else if (event == QLatin1String("OnDisConnect")) {
        qCDebug(PaymentSA, "Sabb::Plugin disconnected");
        m_portOpen = false;
    } else if (event == QLatin1String("OnError")) {
        handlePlugInError(message);
    } else if (m_connecting) {
        return; // what the terminal says is of an operation before the start
    } else if (event == QLatin1String("OnTerminalAction")) {
        handleAction(member(message, "TerminalAction"));
    } else if (event == QLatin1String("OnTerminalStatus")) {
        handleStatus(member(message, "TerminalStatus"));
    } else if (event == QLatin1String("OnDataReceive")) {
        handleResult(objectOf(member(message, "JsonResult")));
    }
}

void Sabb::handlePlugInError(const QJsonObject &message)
{
    const QString text = member(message, "Message");
    qCCritical(PaymentSA, "Sabb::Plugin reported an error : %s", qUtf8Printable(withoutCardNumbers(text)));
    if (text == QLatin1String("'PortName' cannot be set while the port is open.")) {
        qCInfo(PaymentSA, "Sabb::initialized already");
        m_portOpen = true;
        emit stopWait();
    }
    qCCritical(PaymentSA, "Sabb::Error casue (if exists) : %s",
               qUtf8Printable(withoutCardNumbers(member(message, "Reason"))));
}

void Sabb::handleAction(const QString &action)
{
    if (action == QLatin1String("CONNECTING")) {
        qCDebug(PaymentSA, "Sabb:: Connecting");
        m_operation.guard(bankConnectionTimeout);
    } else if (action == QLatin1String("SENDING_REQUEST")) {
        qCDebug(PaymentSA, "Sabb:: Sending request");
        m_operation.guard(replyTimeout);
    } else if (action == QLatin1String("USER_CANCELLED_AND_TIMEOUT")) {
        qCWarning(PaymentSA, "Sabb:: Card Timeout");
        emitFailedSignal();
    } else if (action == QLatin1String("PIN_QUIT")) {
        qCWarning(PaymentSA, "Sabb:: Pin Quit");
        emitFailedSignal();
    } else if (action == QLatin1String("REVERSAL_TRANSACTION_NOT_ALLOWED")) {
        qCWarning(PaymentSA, "Sabb:: WebSocket disconnectedReversal not allowed");
        if (m_operation.type() == Type::PaymentCancelLast)
            emitErrorSignal();
    } else if (action == QLatin1String("RECONCILIATION_NO_BUSINESS")) {
        qCWarning(PaymentSA, "Sabb: no buisness to reconcile");
        if (m_operation.type() == Type::Reconciliation)
            m_operation.finish(Result::Success);
    }
}

void Sabb::handleStatus(const QString &status)
{
    qCDebug(PaymentSA, "Sabb::Terminal status: %s", qUtf8Printable(status));
    if (m_operation.type() != Type::TestConnection)
        return;
    if (status == QLatin1String("AVAILABLE")) {
        qCInfo(PaymentSA, "Sabb::testConnection success");
        m_operation.finish(Result::Success);
    } else {
        qCInfo(PaymentSA, "Sabb::testConnection error");
        emitErrorSignal();
    }
}

void Sabb::handleResult(QJsonObject result)
{
    const QString code = member(result, "TransactionResponse");
    if (m_operation.isIdle() || isLate(result)) {
        qCCritical(PaymentSA, "Sabb:: Result of an earlier request ignored, code %s", qUtf8Printable(code.left(3)));
        m_unanswered = Type::Idle;
        return;
    }
    if (code.isEmpty()) {
        // The card may have been charged, so this must not invite a second try as a decline does.
        qCCritical(PaymentSA, "Sabb:: Result without a code");
        return emitErrorSignal();
    }
    const auto [meaning, text] = meaningOf(code, successCodes, failedCodes, errorsCodes);
    if (meaning != Result::Success) {
        qCCritical(PaymentSA, "Sabb::%s", qUtf8Printable(text));
        return meaning == Result::Error ? emitErrorSignal() : emitFailedSignal();
    }
    qCInfo(PaymentSA, "Transaction Response: %s", qUtf8Printable(member(result, "TransactionResponseEnglish")));
    result.remove(QLatin1String("HtmlReceiptForRetailer"));
    result.remove(QLatin1String("HtmlReceiptForCustomer"));
    m_operation.finish(Result::Success, {}, result.toVariantMap());
}

bool Sabb::isLate(const QJsonObject &result) const
{
    static const QHash<QString, Type> operationsByCode{
        {"400", Type::PaymentCancelLast}, {"500", Type::Reconciliation}, {"501", Type::Reconciliation}};
    const Type answered = operationsByCode.value(member(result, "TransactionResponse"), m_operation.type());
    if (answered != m_operation.type() && answered == m_unanswered)
        return true;

    // These two speak of earlier payments by their nature.
    if (m_operation.type() == Type::PaymentCancelLast || m_operation.type() == Type::Reconciliation)
        return false;
    return m_ecrNumbers.namesEarlierRequest(compactText(result));
}

void Sabb::onTimeout()
{
    qCInfo(PaymentSA, "Sabb::onTimeout");
    if (m_connecting) {
        m_operation.guard(replyTimeout); // whoever waits ends the operation
        emit stopWait();
        return;
    }
    m_unanswered = m_operation.type();
    emitErrorSignal();
}

void Sabb::fail(Result result)
{
    const char *word = result == Result::Failed && m_operation.type() != Type::TestConnection ? "failed" : "error";
    if (m_operation.isIdle())
        qCCritical(PaymentSA, "Sabb: emmiting %s in IDLE", word);
    else
        qCCritical(PaymentSA, "Sabb: %s %s", operationTitle(m_operation.type()), word);
    m_operation.finish(result);
}
