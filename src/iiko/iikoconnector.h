#pragma once

#include "autodiscovery.h"
#include "connectionstate.h"
#include "disabledreason.h"
#include "orderdata.h"
#include "patienttimer.h"
#include "paymentdata.h"
#include "qmlproperty.h"
#include "requestcache.h"
#include "rpcmethod.h"

#include <QJsonArray>
#include <QJsonObject>
#include <QLoggingCategory>
#include <QNetworkRequest>
#include <QTimer>
#include <QUuid>
#include <QVariantMap>
#include <QWebSocket>

Q_DECLARE_LOGGING_CATEGORY(IikoConnectorLogCat)

/// The kiosk's only link to the restaurant's back office: one WebSocket that carries JSON-RPC 2.0. It registers and
/// authorises the kiosk, comes back by itself after every loss, and repeats what was not answered. What the back
/// office says leaves as signals; each request ends with its `onRpc...` signal or the same name with "Error".
class IikoConnector : public QObject
{
    Q_OBJECT
    /// The back office has a menu or theme that the kiosk has not loaded yet. The owner clears them.
    QML_READONLY_AUTO_PROPERTY(bool, menuUpdated)
    QML_READONLY_AUTO_PROPERTY(bool, themeUpdated)
    QML_READONLY_AUTO_PROPERTY(bool, usePingPong)

public:
    using ErrorSignal = void (IikoConnector::*)(int);
    /// Reasons of our own for a request's failure; the back office uses other codes.
    enum OwnError { ShortWrite = 401, NotConnected = 402, BadPayload = 501 };
    /// Otherwise the request may have been carried out, or may still be.
    static bool isRefusal(int code) { return code != ShortWrite && code != NotConnected && code != BadPayload; }

    /// For a menu to arrive on a slow line. Nothing comes past it, not even a pong.
    static inline std::chrono::milliseconds bulkPatience = std::chrono::minutes(1);

    explicit IikoConnector(QObject *parent = nullptr);
    ~IikoConnector() override;

    void setConnectionParams(const QUrl &url, const QString &hostname, const QString &mac);
    void setAutoConnectionParams(int port, const QString &hostname, const QString &mac);
    /// Adds or replaces a parameter that goes out with every authorisation. "zetId" is the terminal's id from its
    /// registration; without it the kiosk registers first.
    void addAuthParam(const QString &key, const QVariant &value);
    ConnectionState::Type connectionState() const { return m_connectionState; }
    /// Whether an answer is still to come that may change what the order costs.
    bool awaitsPrices() const;

    /// Sends a method under a new id, and returns the id. A failure goes to the error signal, by default to the
    /// method's own.
    QString reqWrapper(RpcMethod method, const QVariantMap &params, ErrorSignal errorSignal = nullptr);
    QString reqWrapper(RpcMethod method, ErrorSignal errorSignal = nullptr);
    /// Whether the request still waits for its answer.
    bool isPending(const QString &id) const { return m_requestCache.contains(id); }
    /// The same for any request of the method.
    bool isPending(RpcMethod method) const { return m_requestCache.containsMethod(method); }
    /// The ids of those that nothing but their answer ends, neither a lost link nor the end of the visit.
    QStringList lastingRequests() const;

    /// What a restart of the program must not lose: that the terminal is blocked, and the incidents, refunds, orders
    /// and cancelled payments of which the back office may not have heard.
    QJsonObject unfinished() const;
    /// Goes on with that, before the link is opened.
    void resume(const QJsonObject &unfinished);
    /// The orders that "resendOrder" has offered and that have no answer yet, by the id of the request.
    QMap<QString, QVariantMap> offeredOrders() const;

public slots:
    void createConnection();
    void createAutoConnection();
    /// Drops what the guest's visit still waits for.
    void userSessionReset();
    /// Repeats the basket's submission no more, and ignores its answer.
    void dropBasket();
    /// The same for any request.
    void drop(const QString &id);
    /// Sends an unanswered request again now, and from then on as usual.
    void repeat(const QString &id);
    /// Takes its answer, but does not repeat it before `repeat()`.
    void putOff(const QString &id);

    void rpcRegister(const QString &code);
    void rpcAuthorize();
    void rpcSendMessage(const QString &msg, int level);
    void rpcRequestImage(const QString &imageId);
    /// Answers each `onReopenShift` that has no answer yet.
    void rpcShiftReopened(bool success);
    void rpcLoyaltyIdentify(const QVariantMap &params) { reqWrapper(RpcMethod::LoyaltyIdentify, params); }
    void rpcLoyaltyCheck(const QVariantMap &params) { reqWrapper(RpcMethod::LoyaltyCheck, params); }
    void rpcLoyaltyRequestCode(const QVariantMap &params) { reqWrapper(RpcMethod::LoyaltyRequestCode, params); }
    void rpcLoyaltyVerifyCode(const QVariantMap &params) { reqWrapper(RpcMethod::LoyaltyVerifyCode, params); }
    void rpcLoyaltyRegister(const QVariantMap &params) { reqWrapper(RpcMethod::LoyaltyRegister, params); }
    void rpcLoyaltyLogout(const QVariantMap &params) { reqWrapper(RpcMethod::LoyaltyLogout, params); }
    QString rpcHoldPayment(const QVariantMap &params);
    void rpcHoldAuth(const QVariantMap &params) { reqWrapper(RpcMethod::HoldAuth, params); }
    void rpcRequestDish(const QVariantMap &params) { reqWrapper(RpcMethod::GetDish, params); }
    void rpcAddCoupon(const QVariantMap &params) { reqWrapper(RpcMethod::AddCoupon, params); }
    void rpcSelectOffers(const QVariantMap &params) { reqWrapper(RpcMethod::SelectOffers, params); }

signals:
    /// Comes before the new state's requests go out.
    void connectionStateChanged(ConnectionState::Type connectionState);
    /// Also after an opening that failed; `connectionState` still is the old one.
    void connectionLost();
    /// Autodiscovery has found the back office.
    void hostFound(const QUrl &url);
    /// The terminal's new id, to be stored for the next start.
    void onRegistered(const QUuid &tid);
    void onAuthorized(bool sessionOpened, const QString &version, int workingMode, const QString &loyaltyProvider);
    /// A step of the handshake could not be sent.
    void onAuthStepErrInner(int code = 0);
    /// The back office refused a step of the handshake.
    void onAuthStepErrOuter(int code = 0);

    void onBlockTerminal(DisabledReason reason, const QString &message = {});
    void onUnblockTerminal(DisabledReason reason);
    /// Each time the back office says so, also while `menuUpdated` or `themeUpdated` is raised already.
    void onMenuChanged();
    void onThemeChanged();
    void onReopenShift();
    void onReturnPayment(const QString &userSession, const QString &code);
    void onRpcCafeSessionChanged(bool isStateOpen);
    void onRpcRemainingAmountsChanged(const QJsonArray &items);

    void onRpcGenerateTempCode(const QString &params);
    void onRpcRequestMenu(const QJsonObject &params);
    void onRpcRequestImage(const QJsonObject &imageData);
    void onRpcRequestTheme(const QJsonObject &params);
    /// The messages sent so far, which nobody answers, have arrived.
    void messagesConfirmed();
    /// An answer to a request that was given up, or to none.
    void onUnknownResult(const QString &id);
    /// The receiver owns the record's actions.
    void onRpcFinalize(const OrderData &params);
    void onRpcPaymentReturned();
    void onRpcLoyaltyIdentify(const QVariantMap &params);
    void onRpcLoyaltyCheck(const QVariantMap &params);
    void onRpcLoyaltyRequestCode(const QVariantMap &params);
    void onRpcLoyaltyVerifyCode();
    void onRpcLoyaltyRegister();
    void onRpcLoyaltyLogout();
    void onRpcHoldPayment(const PaymentData &params);
    void onRpcHoldAuth(const QVariantMap &params);
    void onRpcCancelPayment();
    void onRpcSubmitBasket(const QVariantMap &params);
    void onRpcNotifyOnReady();
    void onRpcAddPayment();
    void onRpcRequestDish(const QVariantMap &params);
    void onRpcAddCoupon(const QVariantMap &params);
    void onRpcResendOrder(const QString &params);
    void onRpcSelectOffers();

    // The default lets a listener that is connected by name do without the code.
    void onRpcGenerateTempCodeError(int code = 0);
    void onRpcRequestMenuError(int code = 0);
    void onRpcRequestImageError(int code = 0);
    void onRpcRequestThemeError(int code = 0);
    void onRpcFinalizeError(int code = 0);
    void onRpcPaymentReturnedError(int code = 0);
    void onRpcLoyaltyIdentifyError(int code = 0);
    void onRpcLoyaltyCheckError(int code = 0);
    void onRpcLoyaltyRequestCodeError(int code = 0);
    void onRpcLoyaltyVerifyCodeError(int code = 0);
    void onRpcLoyaltyRegisterError(int code = 0);
    void onRpcLoyaltyLogoutError(int code = 0);
    void onRpcHoldPaymentError(int code = 0);
    void onRpcHoldAuthError(int code = 0);
    void onRpcCancelPaymentError(int code = 0);
    void onRpcSubmitBasketError(int code = 0);
    void onRpcNotifyOnReadyError(int code = 0);
    void onRpcAddPaymentError(int code = 0);
    void onRpcRequestDishError(int code = 0);
    void onRpcAddCouponError(int code = 0);
    void onRpcResendOrderError(int code = 0);
    void onRpcSelectOffersError(int code = 0);
    /// Stands for "no error signal" and is never emitted.
    void onWrongMethodError(int code = 0);

private:
    // The connection: iikoconnector.cpp
    void setHostIdentity(const QString &hostname, const QString &mac);
    void setConnectionState(ConnectionState::Type newValue);
    void closeConnection(QWebSocketProtocol::CloseCode code, const QString &reason = {});
    void sendPing();
    void onConnect();
    void onConnectionLost();
    void onHostFound(const QUrl &url);
    void onReconnectTimeout();
    void onPongTimeout();
    void leaveSilentPeer();
    void onAuthRetryTimeout();
    void onAuthorizeStepError();

    // What the kiosk sends: iikoconnector_requests.cpp
    void reqSend(const QString &id, RpcMethod method, const QByteArray &data, ErrorSignal errorSignal);
    void sendEarlierPaymentSteps(const QString &id);
    void resend();
    ErrorSignal getErrorSignalPtr(RpcMethod method) const;
    void emitError(ErrorSignal errorSignal, int code);

    // What the back office sends: iikoconnector_messages.cpp
    void onMessage(const QString &msg);
    void onCall(const QJsonObject &message, const QString &msg);
    void onResult(const QJsonObject &message, const QString &msg);
    void onError(const QJsonObject &message, const QString &msg);
    void handlePayload(RpcMethod method, const QJsonValue &payload, const QVariant &id);
    void onCafeSessionChanged(const QString &state, const QVariant &id);
    void onRegisterResult(const QUuid &terminalId);
    void onAuthorizeResult(const QJsonObject &result, const QVariant &id);
    void onFinalizeResult(const QJsonObject &orderInfo, const QVariant &id);
    void onHoldPaymentResult(const QJsonObject &result, const QVariant &id);
    bool validateMessageFields(const QJsonObject &message, RpcMethod method);
    void sendBadParamsError(const QString &errMsg, const QVariant &id, RpcMethod method);
    void confirmMessages();
    void reply(const QByteArray &message);

    ConnectionState::Type m_connectionState = ConnectionState::Disconnected;
    QVariantMap m_authParams;
    QVariantList m_reopenShiftIds; ///< of the calls that wait for their answer
    QNetworkRequest m_connectionRequest;
    QWebSocket m_socket;
    AutoDiscovery m_discovery;
    RequestCache m_requestCache;
    /// Messages that nobody answers, until anything arrives behind them: a dying link swallows what it is given.
    QList<RequestInfo> m_unconfirmed;
    PatientTimer m_stepTimer{this};
    PatientTimer m_authRetryTimer{this};
    QTimer m_reconnectTimer{this};
    QTimer m_pingTimer{this};
    PatientTimer m_pongTimer{this};
    QTimer m_resendTimer{this};
};
