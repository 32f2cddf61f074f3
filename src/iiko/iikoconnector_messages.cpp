/*
 * Takes in each text message from the back office and sorts it as a call, a result or an error.
 * Calls are looked up by method name and results by their id in the request cache; handlePayload()
 * then turns the checked payload into a signal or passes it to a handler that checks further.
 * Taking a request from the cache ends it, so a second answer with the same id finds nothing. Bad
 * payloads go through sendBadParamsError(), which tells the back office and the kiosk's own
 * listeners alike.
 */
#include "action.h"
#include "iikoconnector.h"
#include "jsonrpc.h"
#include "packetlog.h"

#include <QJsonDocument>

#include <memory>
#include <utility>

void IikoConnector::onMessage(const QString &msg)
{
    // Whatever arrives shows that the link lives.
    if (m_pingTimer.isActive())
        m_pingTimer.start();
    // Started anew, not stopped: the ping is still unanswered, and each message only gives its
    // pong another 4 s.
    if (m_pongTimer.isActive())
        m_pongTimer.start();
    // Before the parsing, because even a text that is not JSON proves that the link carries data.
    confirmMessages();

    QJsonParseError parseError;
    const QJsonDocument document = QJsonDocument::fromJson(msg.toUtf8(), &parseError);
    if (parseError.error != QJsonParseError::NoError) {
        qCCritical(IikoConnectorLogCat, "Message unparsable %s %d", qUtf8Printable(parseError.errorString()),
                   parseError.offset);
        qCDebug(IikoConnectorLogCat) << document;
        return;
    }

    // JSON that is no object, such as an array, gives an empty one here and is refused below for
    // its missing version.
    const QJsonObject message = document.object();
    const QVariant id = message.value(QLatin1String("id")).toVariant();
    const QString version = message.value(QLatin1String("jsonrpc")).toString();
    if (!message.contains(QLatin1String("jsonrpc"))) {
        qCCritical(IikoConnectorLogCat, "Message misses jsonrpc string");
        logPacket(msg);
        reply(JsonRPC::createError(JsonRPC::InvalidRequest, id, QStringLiteral("Missing JSON-RPC version string")));
    } else if (version != QLatin1String("2.0")) {
        qCCritical(IikoConnectorLogCat, "Wrong JsonRPC version");
        logPacket(msg);
        reply(JsonRPC::createError(JsonRPC::InvalidRequest, id,
                                   QStringLiteral("Invalid JSON-RPC version: %1").arg(version)));
    } else if (message.contains(QLatin1String("method"))) {
        // Tested first, so a message with both a method and a result counts as a call.
        onCall(message, msg);
    } else if (message.contains(QLatin1String("result"))) {
        onResult(message, msg);
    } else if (message.contains(QLatin1String("error"))) {
        onError(message, msg);
    } else {
        qCWarning(IikoConnectorLogCat, "Got bad JSON-RPC message");
        logPacket(msg);
        reply(JsonRPC::createError(JsonRPC::InvalidRequest, id));
    }
}

// Runs for every pong and text message. The list is emptied before the signal, so a message that a
// slot sends in response stays listed until the next sign of life.
void IikoConnector::confirmMessages()
{
    if (!std::exchange(m_unconfirmed, {}).isEmpty())
        emit messagesConfirmed();
}

// Writes straight to the socket, past the request cache, so an answer that is lost with the link
// is not repeated from there.
void IikoConnector::reply(const QByteArray &message)
{
    m_socket.sendTextMessage(QString::fromUtf8(message));
}

// Refuses names that are unknown or that are not meant for the kiosk, checks the parameters of
// methods that have them, and leaves the rest to handlePayload(). An answer to a good call comes
// from its handler or, as for ReopenShift, later.
void IikoConnector::onCall(const QJsonObject &message, const QString &msg)
{
    qInfo("IikoConnector::onMessage: Got command");
    const QVariant id = message.value(QLatin1String("id")).toVariant();
    const QString name = message.value(QLatin1String("method")).toString();
    const RpcMethod method = RpcMethod::fromName(name);
    if (method.val() == RpcMethod::None) {
        qCCritical(IikoConnectorLogCat, "Unknown method: %s", qUtf8Printable(name));
        logPacket(msg);
        reply(JsonRPC::createError(JsonRPC::MethodNotFound, id, QStringLiteral("Method: '%1'").arg(name)));
        return;
    }
    // Otherwise a call named like one of the kiosk's own requests would reach handlePayload() and
    // pass for the result of a request that was never sent.
    if (!method.isInbound()) {
        qCCritical(IikoConnectorLogCat, "Invalid inbound method - %s", qUtf8Printable(name));
        logPacket(msg, method);
        reply(JsonRPC::createError(JsonRPC::MethodNotFound, id, QStringLiteral("Method %1 is not inbound").arg(name)));
        return;
    }
    if (method.hasParams()) {
        if (!validateMessageFields(message, method)) {
            logPacket(msg, method);
            return;
        }
        qCInfo(IikoConnectorLogCat, "Got %s.", qUtf8Printable(name));
    }
    handlePayload(method, message.value(QLatin1String("params")), id);
}

void IikoConnector::onCafeSessionChanged(const QString &state, const QVariant &id)
{
    qCInfo(IikoConnectorLogCat, "Got onCafeSessionChanged (%s)", qUtf8Printable(state));
    const bool opening = state == QLatin1String("opening");
    // "opening" becomes true and "closing" false; anything else, an empty text included, is
    // refused before the signal.
    if (!opening && state != QLatin1String("closing")) {
        sendBadParamsError(QStringLiteral("onCafeSessionChanged got unknown value: %1").arg(state), id,
                           RpcMethod::CafeSessionChanged);
        return;
    }
    emit onRpcCafeSessionChanged(opening);
    reply(JsonRPC::createResult(QStringLiteral("GotIt"), id));
}

// Looks the request up twice: value() leaves it in the cache, so it is still pending while a block
// is announced, and take() removes it afterwards. The method's error signal comes last and carries
// the code.
void IikoConnector::onError(const QJsonObject &message, const QString &msg)
{
    if (!message.contains(QLatin1String("id"))) {
        reply(JsonRPC::createError(JsonRPC::InvalidRequest, {}, QStringLiteral("Error misses id")));
        return;
    }
    // The cache is asked by text, so a number such as 7 is looked up as "7".
    const QString id = message.value(QLatin1String("id")).toVariant().toString();
    const RpcMethod::Val asked = m_requestCache.value(id).method.val();
    if (asked == RpcMethod::None) {
        qCWarning(IikoConnectorLogCat, "Got error from plugin to unknown request");
        return;
    }
    const QJsonValue error = message.value(QLatin1String("error"));
    if (!error.isObject()) {
        qCWarning(IikoConnectorLogCat, "Error is not an object");
        logPacket(msg);
        return;
    }

    // A missing code becomes 500, which isRefusal() counts as a refusal. A HoldPayment that met an
    // internal error must not count as refused, so its code is replaced below by BadPayload, 501,
    // whatever came.
    int code = error[QLatin1String("code")].toInt(500);
    const QString data = error[QLatin1String("data")].toString();
    QString text = error[QLatin1String("message")].toString(QStringLiteral("No message"));
    // An order that the plug-in cannot take is offered again after each start, so it must not end the kiosk's service.
    if (text.contains(QLatin1String("Internal Error")) && asked != RpcMethod::ResendOrder) {
        if (asked == RpcMethod::HoldPayment) // which may have taken the money before it failed
            code = BadPayload;
        text += QStringLiteral(". ") + data;
        emit onBlockTerminal(PluginInternalError, text);
    }

    // Whoever heard of the block may have ended the guest's visit, and the request with it.
    const auto request = m_requestCache.take(id);
    if (!request) {
        qCWarning(IikoConnectorLogCat, "Got error from plugin to expired request");
        return;
    }
    const RpcMethod method = request->method;
    qCCritical(IikoConnectorLogCat, "Got error from plugin on '%s' (%s , %s)", qUtf8Printable(method.method()),
               qUtf8Printable(text), qUtf8Printable(data));
    logPacket(msg, method);
    emitError(getErrorSignalPtr(method), code);
}

// Takes the request out before its payload is checked. A second reply with the same id is
// therefore unknown, and a reply with a bad payload still ends its request, by the error signal
// from validateMessageFields().
void IikoConnector::onResult(const QJsonObject &message, const QString &msg)
{
    const QJsonValue id = message.value(QLatin1String("id"));
    if (id.isUndefined()) {
        qCCritical(IikoConnectorLogCat, "Reply is missing ID");
        logPacket(msg);
        reply(JsonRPC::createError(JsonRPC::InvalidRequest, {}, QStringLiteral("Result missing id")));
        return;
    }
    const auto request = m_requestCache.take(id.toVariant().toString());
    if (!request) {
        qCWarning(IikoConnectorLogCat, "Got reply to unknown request");
        emit onUnknownResult(id.toVariant().toString());
        return;
    }
    const RpcMethod method = request->method;
    if (!method.hasResult()) {
        qCWarning(IikoConnectorLogCat, "Reply unhandled: %s", qUtf8Printable(method.toString()));
        return;
    }
    if (!validateMessageFields(message, method)) {
        logPacket(msg, method);
        return;
    }
    if (method.val() != RpcMethod::GetImageById)
        qCInfo(IikoConnectorLogCat, "Received: %s", qUtf8Printable(method.method()));
    if (!method.isBulky())
        logPacket(msg, method);
    handlePayload(method, message.value(QLatin1String("result")), id.toVariant());
}

/// Takes the params of a call or the result of a request. Without a `default` the compiler warns of a method that is
/// forgotten here.
void IikoConnector::handlePayload(RpcMethod method, const QJsonValue &payload, const QVariant &id)
{
    // Empty when the payload is a text or an array; the cases for such methods read the payload
    // itself.
    const QJsonObject object = payload.toObject();
    switch (method.val()) {
    case RpcMethod::None:
    case RpcMethod::AddMessage:
        break; // nothing arrives for it
    case RpcMethod::RemainingAmountsChanged:
        emit onRpcRemainingAmountsChanged(payload.toArray());
        break;
    case RpcMethod::CafeSessionChanged:
        onCafeSessionChanged(object[QLatin1String("state")].toString(), id);
        break;
    case RpcMethod::ReturnPayment:
        emit onReturnPayment(object[QLatin1String("userSession")].toString(), object[QLatin1String("code")].toString());
        break;
    case RpcMethod::MenuChanged:
        qCInfo(IikoConnectorLogCat, "Got onMenuUpdated.");
        // Goes out before the flag is raised, so a slot can still see whether an earlier change is
        // waiting to be loaded.
        emit onMenuChanged();
        update_menuUpdated(true);
        break;
    case RpcMethod::ThemeChanged:
        qCInfo(IikoConnectorLogCat, "Got onThemeUpdated.");
        emit onThemeChanged();
        update_themeUpdated(true);
        break;
    case RpcMethod::BlockTerminal:
        qCInfo(IikoConnectorLogCat, "Got BlockTerminal.");
        // Kept among the authorisation parameters, so the back office is told after a reconnect
        // that the block still holds. BlockedFromPos is a reason of its own, which a successful
        // authorisation does not lift.
        addAuthParam(QStringLiteral("terminalBlocked"), true);
        emit onBlockTerminal(BlockedFromPos);
        break;
    case RpcMethod::UnblockTerminal:
        qCInfo(IikoConnectorLogCat, "Got UnblockTerminal.");
        addAuthParam(QStringLiteral("terminalBlocked"), false);
        emit onUnblockTerminal(BlockedFromPos);
        break;
    case RpcMethod::ReopenShift:
        qCInfo(IikoConnectorLogCat, "Got ReopenShift.");
        // Each id is kept once for rpcShiftReopened() to answer, while the signal below goes out
        // for a repeated call too.
        if (!m_reopenShiftIds.contains(id)) // else it is a repeated call
            m_reopenShiftIds.append(id);
        emit onReopenShift();
        break;
    case RpcMethod::GenerateTempCode:
        emit onRpcGenerateTempCode(payload.toString());
        break;
    case RpcMethod::Register:
        onRegisterResult(QUuid(payload.toString()));
        break;
    case RpcMethod::Authorize:
        onAuthorizeResult(object, id);
        break;
    case RpcMethod::GetDirectory:
        emit onRpcRequestMenu(object);
        break;
    case RpcMethod::GetImageById:
        emit onRpcRequestImage(object);
        break;
    case RpcMethod::GetTheme:
        emit onRpcRequestTheme(object);
        break;
    case RpcMethod::Finalize:
        onFinalizeResult(object[QLatin1String("orderInfo")].toObject(), id);
        break;
    case RpcMethod::PaymentReturned:
        emit onRpcPaymentReturned();
        break;
    case RpcMethod::LoyaltyIdentify:
        emit onRpcLoyaltyIdentify(object.toVariantMap());
        break;
    case RpcMethod::LoyaltyCheck:
        emit onRpcLoyaltyCheck(object.toVariantMap());
        break;
    case RpcMethod::LoyaltyRequestCode:
        emit onRpcLoyaltyRequestCode(object.toVariantMap());
        break;
    case RpcMethod::LoyaltyVerifyCode:
        emit onRpcLoyaltyVerifyCode();
        break;
    case RpcMethod::LoyaltyRegister:
        emit onRpcLoyaltyRegister();
        break;
    case RpcMethod::LoyaltyLogout:
        emit onRpcLoyaltyLogout();
        break;
    case RpcMethod::HoldPayment:
        onHoldPaymentResult(object, id);
        break;
    case RpcMethod::HoldAuth:
        emit onRpcHoldAuth(object.toVariantMap());
        break;
    case RpcMethod::CancelPayment:
        emit onRpcCancelPayment();
        break;
    case RpcMethod::SubmitBasket:
        emit onRpcSubmitBasket(object.toVariantMap());
        break;
    case RpcMethod::NotifyOnReady:
        emit onRpcNotifyOnReady();
        break;
    case RpcMethod::AddPayment:
        emit onRpcAddPayment();
        break;
    case RpcMethod::GetDish:
        emit onRpcRequestDish(object.toVariantMap());
        break;
    case RpcMethod::AddCoupon:
        emit onRpcAddCoupon(object.toVariantMap());
        break;
    case RpcMethod::ResendOrder:
        emit onRpcResendOrder(payload.toString());
        break;
    case RpcMethod::SelectOffers:
        emit onRpcSelectOffers();
        break;
    }
}

void IikoConnector::onRegisterResult(const QUuid &terminalId)
{
    if (terminalId.isNull()) {
        qCCritical(IikoConnectorLogCat, "invalid UUID.");
        rpcSendMessage(QStringLiteral("Ошибка регистрации терминала: неверный формат ID"), 3);
        onAuthorizeStepError();
        return;
    }
    // Must come before the new state, which calls rpcAuthorize() at once and needs the id among
    // the parameters. It also lets onConnect() skip the registration after the next loss.
    addAuthParam(QStringLiteral("zetId"), terminalId);
    setConnectionState(ConnectionState::Registered);
    emit onRegistered(terminalId);
}

void IikoConnector::onAuthorizeResult(const QJsonObject &result, const QVariant &id)
{
    // The menu or theme may have changed while there was no connection.
    update_menuUpdated(true);
    update_themeUpdated(true);

    // A missing mode, or one that is no whole number, becomes -1 and is refused like any value but
    // 0 and 2. The state then does not move on to Authorized.
    const int workingMode = result[QLatin1String("WorkingMode")].toInt(-1);
    if (workingMode != 0 && workingMode != 2) {
        sendBadParamsError(QStringLiteral("Incorrect WorkingMode value (%1)").arg(workingMode), id,
                           RpcMethod::Authorize);
        return;
    }
    const bool sessionOpened = result[QLatin1String("SessionState")].toBool();
    // A missing part shows as -1: Major 7 and Minor 5 without a Patch give "7.5.-1".
    const QString version = QStringLiteral("%1.%2.%3")
                                .arg(result[QLatin1String("Major")].toInt(-1))
                                .arg(result[QLatin1String("Minor")].toInt(-1))
                                .arg(result[QLatin1String("Patch")].toInt(-1));
    qCInfo(IikoConnectorLogCat, "Session state: %s", sessionOpened ? "Open" : "Closed");
    // Set before the signal, so listeners of onAuthorized find the new state in place and the
    // AuthorizeError block already lifted.
    setConnectionState(ConnectionState::Authorized);
    emit onAuthorized(sessionOpened, version, workingMode, result[QLatin1String("LoyaltyProvider")].toString());
}

void IikoConnector::onFinalizeResult(const QJsonObject &orderInfo, const QVariant &id)
{
    // The number must be a text: "15" is taken, 15 is refused.
    if (!orderInfo[QLatin1String("number")].isString()) {
        sendBadParamsError(QStringLiteral("Method CreateOrder has bad order number or field is missing"), id,
                           RpcMethod::Finalize);
        return;
    }
    OrderData order{orderInfo[QLatin1String("number")].toString(),
                    orderInfo[QLatin1String("requiresProduction")].toBool(),
                    {},
                    orderInfo[QLatin1String("finalScreenImageData")].toString()};
    const QJsonArray actions = orderInfo[QLatin1String("additionalInfo")].toArray();
    for (const QJsonValue &fields : actions) {
        // Owned here until isValid() has passed it. release() then hands it to the record; an
        // invalid one is deleted at the end of the pass.
        auto action = std::make_unique<Action>(fields.toObject().toVariantMap());
        if (action->isValid())
            order.actions.append(action.release());
    }
    qCInfo(IikoConnectorLogCat, "Got order num: %s, requires production: %s", qUtf8Printable(order.number),
           order.requiresProduction ? "true" : "false");
    emit onRpcFinalize(order);
}

// Accepts a payment only with a key, a positive whole sum and transaction data that has an RRN.
// Anything else ends in BadPayload, which does not count as a refusal, so the payment stays in
// doubt.
void IikoConnector::onHoldPaymentResult(const QJsonObject &result, const QVariant &id)
{
    const QString key = result[QLatin1String("paymentSystemKey")].toString();
    // Whole numbers arrive as 64-bit integers, everything else as a fraction.
    const QVariant approvedSum = result[QLatin1String("approvedSum")].toVariant();
    // 1500 stays 1500, while 1500.5, the text "1500" and a missing sum all become -1 and fail the
    // check below.
    const qint64 sum = approvedSum.userType() == QMetaType::LongLong ? approvedSum.toLongLong() : -1;
    const QVariantMap transactionData = result[QLatin1String("transactionData")].toObject().toVariantMap();
    if (key.isEmpty() || sum <= 0 || !transactionData.contains(QStringLiteral("RRN"))) {
        sendBadParamsError(QStringLiteral("HoldPayment bad params"), id, RpcMethod::HoldPayment);
        return;
    }

    const QJsonObject receipt = result[QLatin1String("receipt")].toObject();
    qInfo("IikoConnector::onMessage: Got HoldPayment data %s receipt",
          result[QLatin1String("receipt")].isNull() ? "without" : "with");
    StringMap arguments;
    const QVariantMap receiptArguments = receipt[QLatin1String("arguments")].toObject().toVariantMap();
    for (auto argument = receiptArguments.cbegin(); argument != receiptArguments.cend(); ++argument)
        arguments.insert(argument.key(), argument->toString());
    emit onRpcHoldPayment({key, sum, transactionData, receipt[QLatin1String("template")].toString(), arguments});
}

/// What is wrong with the message's payload; empty when nothing is.
static QString payloadFault(const QJsonObject &message, const ReqType &type)
{
    const QString payloadName = type.inbound ? QStringLiteral("params") : QStringLiteral("result");
    const QJsonValue payload = message.value(payloadName);
    if (payload.isUndefined())
        return QStringLiteral("Method %1 missing %2").arg(type.name, payloadName);
    if (!type.types.contains(payload.type()))
        return QStringLiteral("%1 bad %2").arg(type.name, payloadName);
    for (auto field = type.fields.cbegin(); field != type.fields.cend(); ++field) {
        const QJsonValue value = payload[field.key()];
        // A field that is present but null is not undefined, so it passes here and is judged by
        // its type below. Fields that the table does not name are ignored.
        if (value.isUndefined()) {
            qCDebug(RpcMethodLogCat, "Method '%s' does not contain field '%s'", qUtf8Printable(type.name),
                    qUtf8Printable(field.key()));
            return QStringLiteral("%1 missing field '%2'").arg(type.name, field.key());
        }
        if (!field->contains(value.type()))
            return QStringLiteral("%1 field %2 has wrong type.").arg(type.name, field.key());
    }
    return {};
}

// On a fault the refusal and the error signal are sent from here, so callers only have to log and
// stop.
bool IikoConnector::validateMessageFields(const QJsonObject &message, RpcMethod method)
{
    const QString fault = payloadFault(message, method.type());
    if (fault.isEmpty())
        return true;
    // The fault has a line of its own, beside that of the refusal.
    qCCritical(IikoConnectorLogCat, "%s", qUtf8Printable(fault));
    sendBadParamsError(fault, message.value(QLatin1String("id")).toVariant(), method);
    return false;
}

// Reports to both sides: the back office gets InvalidParams under the message's id, and the
// kiosk's listeners get BadPayload through the method's error signal. For a result, whose request
// has left the cache by then, that signal is how the requester learns of the end.
void IikoConnector::sendBadParamsError(const QString &errMsg, const QVariant &id, RpcMethod method)
{
    qCCritical(IikoConnectorLogCat, "%s", qUtf8Printable(errMsg));
    reply(JsonRPC::createError(JsonRPC::InvalidParams, id, errMsg));
    emitError(getErrorSignalPtr(method), BadPayload);
}
