/*
 * Builds JSON-RPC messages for the back office, sends them over the socket and files them in
 * `m_requestCache` while they wait. A call runs through `reqWrapper`, which makes the id and the
 * text, to `reqSend`, which files whatever expects a result before writing it. `resend` and
 * `repeat` take the filed text and go through `reqSend` again under the same id. Messages that
 * expect no result move to `m_unconfirmed` once they are written, and `unfinished` and `resume`
 * carry open messages over as JSON.
 */
#include "iikoconnector.h"
#include "jsonrpc.h"
#include "packetlog.h"

#include <QCoreApplication>
#include <QJsonDocument>

#include <utility>

QString IikoConnector::reqWrapper(RpcMethod method, ErrorSignal errorSignal)
{
    // Inbound methods fall through to the other overload, which refuses them and gives that reason
    // in the log.
    if (method.hasParams() && !method.isInbound()) {
        qCCritical(IikoConnectorLogCat, "Method %s has params but they are not provided.Request will not be sent.",
                   qUtf8Printable(method.method()));
        return {};
    }
    return reqWrapper(method, QVariantMap(), errorSignal);
}

// Returns the id of the message, or an empty string when the method is refused. An id says nothing
// about success: after a failed send the message waits in the cache, and `errorSignal` may be
// emitted.
QString IikoConnector::reqWrapper(RpcMethod method, const QVariantMap &params, ErrorSignal errorSignal)
{
    const QString name = method.method();
    if (name.isEmpty() || method.isInbound()) {
        qCCritical(IikoConnectorLogCat, "Method %s is %s. Request will not be sent.", qUtf8Printable(name),
                   name.isEmpty() ? "invalid" : "inbound");
        return {};
    }
    // Equality means a mismatch here, since one side asks for parameters and the other for their
    // absence: false == false is a method without parameters that was given some. This only warns.
    // The message still goes out, and a request of that kind is built without the surplus.
    if (method.hasParams() == params.isEmpty()) {
        qCWarning(IikoConnectorLogCat,
                  "Method description and received arguments don't match. Method '%s' hasParams: '%s', but received:",
                  qUtf8Printable(name), method.hasParams() ? "true" : "false");
        qCWarning(IikoConnectorLogCat) << params;
    }

    const QString id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    QByteArray message;
    if (method.isNotification())
        message = JsonRPC::createNotification(name, params);
    else if (method.hasParams())
        message = JsonRPC::createReq(name, id, params);
    else
        message = JsonRPC::createReq(name, id);
    reqSend(id, method, message, errorSignal);
    return id;
}

static void logSending(RpcMethod method, const QString &text)
{
    if (method.val() == RpcMethod::GetImageById)
        return;
    qCInfo(IikoConnectorLogCat, "Sending: %s", qUtf8Printable(method.method()));
    logPacket(text, method);
}

// A null `errorSignal` stands for the one that `getErrorSignalPtr` assigns to the method.
void IikoConnector::reqSend(const QString &id, RpcMethod method, const QByteArray &data, ErrorSignal errorSignal)
{
    const QString name = method.method();
    const QString text = QString::fromUtf8(data);
    if (!errorSignal)
        errorSignal = getErrorSignalPtr(method);

    // A request waits for its reply from here on; what nobody answers waits only when it could not be sent.
    if (method.hasResult())
        m_requestCache.insert(id, method, data);
    const bool connected = m_socket.isValid();
    // Comes after the insertion above, because the cache finds the earlier steps by this message's
    // place among the payment steps, and before the write below, so that they go out first.
    if (connected)
        sendEarlierPaymentSteps(id);
    logSending(method, text);
    const qint64 sent = connected ? m_socket.sendTextMessage(text) : 0;
    // `sendTextMessage` counts UTF-8 bytes, so its result is compared with the size of `data` and
    // not of `text`: a Cyrillic letter is one character there but two bytes here.
    if (connected && sent == data.size()) {
        if (method.isBulky())
            m_requestCache.giveTime(id, bulkPatience);
        // A repeated message of this kind is still filed from its failed attempt. Unless it is
        // taken out, `resend` would send it again although it has been written. On a first attempt
        // there is nothing to take.
        if (!method.hasResult()) {
            m_requestCache.take(id);
            m_unconfirmed.append({id, method, data, {}});
        }
        return;
    }
    // Messages with a result were filed before the attempt; the others join them only now that it
    // has failed.
    if (!method.hasResult())
        m_requestCache.insert(id, method, data);

    // A short write is reported for whatever method has an error signal, a missing connection only
    // for the `Connection` group. Other messages then wait in the cache without a signal.
    if (connected) {
        qCCritical(IikoConnectorLogCat, "%s: bytes do not match: %d vs %lld", qUtf8Printable(method.toString()),
                   data.size(), sent);
        emitError(errorSignal, ShortWrite);
    } else {
        qCCritical(IikoConnectorLogCat, "%s Error. Socket is not connected.", qUtf8Printable(name));
        if (method.isInGroup(RpcMethod::Connection))
            emitError(errorSignal, NotConnected);
    }
}

/// They keep their places in the queue of repeats.
void IikoConnector::sendEarlierPaymentSteps(const QString &id)
{
    const QList<RequestInfo> steps = m_requestCache.beginWriting(id);
    for (const RequestInfo &step : steps) {
        const QString text = QString::fromUtf8(step.data);
        logSending(step.method, text);
        m_socket.sendTextMessage(text);
    }
}

// `beginWriting` returns only steps that are not marked as written, so the marks have to be
// cleared before the request is sent. The session's earlier unanswered steps then go out again
// ahead of this one.
QString IikoConnector::rpcHoldPayment(const QVariantMap &params)
{
    m_requestCache.forgetWritten(); // an unanswered cancelling that was lost would be repeated behind it, and undo it
    return reqWrapper(RpcMethod::HoldPayment, params);
}

// Handles one message per call. `reqSend` queues a message with a result again, so the queue goes
// round: with A and B waiting, a call sends A and leaves B, A.
void IikoConnector::resend()
{
    // The message stays filed after `dequeue`, so inserting a bulky one under its old id only puts
    // it back at the end of the queue.
    const auto request = m_requestCache.dequeue();
    if (!request)
        return;
    // A second menu would only hold up the first. And a link that keeps its pong back is about to be left.
    if (request->method.isBulky() && (!request->arrival.hasExpired() || m_pongTimer.isActive()))
        m_requestCache.insert(request->id, request->method, request->data);
    else
        repeat(request->id);
}

void IikoConnector::repeat(const QString &id)
{
    const RequestInfo request = m_requestCache.value(id);
    const RpcMethod::Val method = request.method.val();
    // The id no longer waits, so there is no text to send.
    if (method == RpcMethod::None)
        return;
    m_requestCache.forgetWritten(); // so what has to come before it goes out again, too
    // The cache does not keep the error signal of the first call. For these two methods it has to
    // be given again, or `reqSend` would fall back to `onAuthStepErrOuter`.
    const bool isHandshake = method == RpcMethod::Register || method == RpcMethod::Authorize;
    reqSend(id, method, request.data, isHandshake ? &IikoConnector::onAuthStepErrInner : nullptr);
}

// The message stays filed: `resend` passes it over, but `repeat` can still send it.
void IikoConnector::putOff(const QString &id)
{
    m_requestCache.unqueue(id);
}

// The ids come out of a hash, so their order is not that of sending.
QStringList IikoConnector::lastingRequests() const
{
    QStringList ids;
    for (const RequestInfo &request : m_requestCache.values()) {
        const ReqType type = request.method.type();
        if (type.hasResult && type.groups.isEmpty())
            ids.append(request.id);
    }
    return ids;
}

// Lists what was written without a result to wait for, then the filed messages of four methods.
// Each keeps its id, method name and text, which are what `resume` needs to file it again.
QJsonObject IikoConnector::unfinished() const
{
    QList<RequestInfo> waiting = m_unconfirmed;
    for (const auto method :
         {RpcMethod::AddMessage, RpcMethod::PaymentReturned, RpcMethod::ResendOrder, RpcMethod::CancelPayment})
        waiting += m_requestCache.waiting(method);

    QJsonArray requests;
    for (const RequestInfo &request : std::as_const(waiting)) {
        requests.append(QJsonObject{
            {"id", request.id}, {"method", request.method.method()}, {"data", QString::fromUtf8(request.data)}});
    }
    return {{"isBlocked", m_authParams.value(QStringLiteral("terminalBlocked")).toBool()}, {"requests", requests}};
}

// Only files and queues the messages; `resend` sends them later. Missing members read as an empty
// array and false, so an empty object restores nothing. Of two messages with the same text
// `insert` keeps one.
void IikoConnector::resume(const QJsonObject &unfinished)
{
    const QJsonArray requests = unfinished["requests"].toArray();
    for (const QJsonValue &request : requests) {
        m_requestCache.insert(request["id"].toString(), RpcMethod::fromName(request["method"].toString()),
                              request["data"].toString().toUtf8());
    }
    if (unfinished["isBlocked"].toBool())
        handlePayload(RpcMethod::BlockTerminal, {}, {});
}

// Reads the orders back out of the text of the filed messages. Offers that were taken or dropped
// no longer appear, and a text without an order gives an empty map.
QMap<QString, QVariantMap> IikoConnector::offeredOrders() const
{
    QMap<QString, QVariantMap> orders;
    const QList<RequestInfo> offers = m_requestCache.waiting(RpcMethod::ResendOrder);
    for (const RequestInfo &offer : offers) {
        const QJsonValue params = QJsonDocument::fromJson(offer.data)[QLatin1String("params")];
        orders.insert(offer.id, params[QLatin1String("order")].toObject().toVariantMap());
    }
    return orders;
}

void IikoConnector::userSessionReset()
{
    m_requestCache.resetEntry(RpcMethod::UserSession);
}

// A filed request counts whether or not it has been written, so this can be true while the
// connection is down.
bool IikoConnector::awaitsPrices() const
{
    return m_requestCache.containsMethod(RpcMethod::SubmitBasket) || m_requestCache.containsMethod(RpcMethod::AddCoupon)
        || m_requestCache.containsMethod(RpcMethod::SelectOffers);
}

// Drops the messages of the `SubmitBasket` group whatever their ids, whereas `drop` ends the
// waiting of a single one.
void IikoConnector::dropBasket()
{
    m_requestCache.resetEntry(RpcMethod::SubmitBasket);
}

void IikoConnector::drop(const QString &id)
{
    m_requestCache.take(id);
}

void IikoConnector::rpcRegister(const QString &code)
{
    reqWrapper(RpcMethod::Register, {{"code", code}}, &IikoConnector::onAuthStepErrInner);
}

void IikoConnector::rpcAuthorize()
{
    // A copy, so that neither the default nor the version ends up in `m_authParams`.
    QVariantMap params = m_authParams;
    if (!params.contains(QStringLiteral("terminalBlocked")))
        params.insert(QStringLiteral("terminalBlocked"), false);
    params.insert(QStringLiteral("version"), QCoreApplication::applicationVersion());
    reqWrapper(RpcMethod::Authorize, params, &IikoConnector::onAuthStepErrInner);
}

// `AddMessage` has no error signal of its own, so a failed send emits nothing and the message
// waits in the cache.
void IikoConnector::rpcSendMessage(const QString &msg, int level)
{
    reqWrapper(RpcMethod::AddMessage, {{"message", msg}, {"level", level}});
}

void IikoConnector::rpcRequestImage(const QString &imageId)
{
    reqWrapper(RpcMethod::GetImageById, {{"imageId", imageId}});
}

void IikoConnector::rpcShiftReopened(bool success)
{
    qCDebug(IikoConnectorLogCat, "rpcShiftReopened");
    // The list is emptied before the first reply goes out, so no id is answered twice. The replies
    // bypass `reqWrapper`, which builds only requests and notifications.
    for (const QVariant &id : std::exchange(m_reopenShiftIds, {})) {
        const QByteArray reply = success
            ? JsonRPC::createResult(QStringLiteral("Success"), id)
            : JsonRPC::createError(JsonRPC::ReopenShiftFailed, id, QStringLiteral("Could not reopen shift"));
        // The new id only names the reply in the cache, should it have to wait for the next connection.
        reqSend(QUuid::createUuid().toString(), RpcMethod::ReopenShift, reply, nullptr);
    }
}

// The result is never null: `onWrongMethodError` marks a method without a signal. The switch has
// no default label, so a compiler can warn about a method that is not listed.
IikoConnector::ErrorSignal IikoConnector::getErrorSignalPtr(RpcMethod method) const
{
    switch (method.val()) {
    case RpcMethod::GenerateTempCode:
        return &IikoConnector::onRpcGenerateTempCodeError;
    case RpcMethod::Register:
    case RpcMethod::Authorize:
        return &IikoConnector::onAuthStepErrOuter;
    case RpcMethod::GetDirectory:
        return &IikoConnector::onRpcRequestMenuError;
    case RpcMethod::GetImageById:
        return &IikoConnector::onRpcRequestImageError;
    case RpcMethod::GetTheme:
        return &IikoConnector::onRpcRequestThemeError;
    case RpcMethod::Finalize:
        return &IikoConnector::onRpcFinalizeError;
    case RpcMethod::PaymentReturned:
        return &IikoConnector::onRpcPaymentReturnedError;
    case RpcMethod::LoyaltyIdentify:
        return &IikoConnector::onRpcLoyaltyIdentifyError;
    case RpcMethod::LoyaltyCheck:
        return &IikoConnector::onRpcLoyaltyCheckError;
    case RpcMethod::LoyaltyRequestCode:
        return &IikoConnector::onRpcLoyaltyRequestCodeError;
    case RpcMethod::LoyaltyVerifyCode:
        return &IikoConnector::onRpcLoyaltyVerifyCodeError;
    case RpcMethod::LoyaltyRegister:
        return &IikoConnector::onRpcLoyaltyRegisterError;
    case RpcMethod::LoyaltyLogout:
        return &IikoConnector::onRpcLoyaltyLogoutError;
    case RpcMethod::HoldPayment:
        return &IikoConnector::onRpcHoldPaymentError;
    case RpcMethod::HoldAuth:
        return &IikoConnector::onRpcHoldAuthError;
    case RpcMethod::CancelPayment:
        return &IikoConnector::onRpcCancelPaymentError;
    case RpcMethod::SubmitBasket:
        return &IikoConnector::onRpcSubmitBasketError;
    case RpcMethod::NotifyOnReady:
        return &IikoConnector::onRpcNotifyOnReadyError;
    case RpcMethod::AddPayment:
        return &IikoConnector::onRpcAddPaymentError;
    case RpcMethod::GetDish:
        return &IikoConnector::onRpcRequestDishError;
    case RpcMethod::AddCoupon:
        return &IikoConnector::onRpcAddCouponError;
    case RpcMethod::ResendOrder:
        return &IikoConnector::onRpcResendOrderError;
    case RpcMethod::SelectOffers:
        return &IikoConnector::onRpcSelectOffersError;
    case RpcMethod::None:
    case RpcMethod::RemainingAmountsChanged:
    case RpcMethod::AddMessage:
    case RpcMethod::CafeSessionChanged:
    case RpcMethod::MenuChanged:
    case RpcMethod::ThemeChanged:
    case RpcMethod::ReturnPayment:
    case RpcMethod::BlockTerminal:
    case RpcMethod::UnblockTerminal:
    case RpcMethod::ReopenShift:
        break;
    }
    qCDebug(IikoConnectorLogCat, "Method '%s' does not have an error signal", qUtf8Printable(method.method()));
    return &IikoConnector::onWrongMethodError;
}

// `errorSignal` must not be null; `reqSend` has replaced a null one by then. The marker for a
// missing signal is not emitted.
void IikoConnector::emitError(ErrorSignal errorSignal, int code)
{
    if (errorSignal != &IikoConnector::onWrongMethodError)
        emit(this->*errorSignal)(code);
}
