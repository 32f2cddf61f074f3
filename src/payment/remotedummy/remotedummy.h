#pragma once

#include "common/requestreferences.h"
#include "common/runningoperation.h"
#include "veskpayment.h"

#include <QJsonObject>
#include <QWebSocketServer>

Q_DECLARE_LOGGING_CATEGORY(PaymentRD)

class QWebSocket;

/// A simulated terminal whose outcomes are set in advance or chosen by a test tool over a WebSocket. Whoever reaches
/// its port can approve a payment, so the factory does not make it.
class RemoteDummy : public VeskPayment
{
    Q_OBJECT

public:
    /// The outcome at once, or after a request to which the controller gave no decisive reply.
    enum class RequestType { Success, SuccessRequest, Error, ErrorRequest, Failed, FailedRequest };
    Q_ENUM(RequestType)

    static const QList<Argument> argsList;

    RemoteDummy(const QVariantMap &args, QObject *parent);
    ~RemoteDummy() override;

    bool isValid() override { return true; }
    void initialize() override;
    bool testConnection() override;
    void showServiceMenu() override;
    bool makePayment(dec::decimal<2> amount) override;
    bool makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData) override;
    bool makePaymentCancelLast() override;
    bool makeReconciliation() override;
    bool selfMaintenance() override;

private:
    using Type = RunningOperation::Type;
    using Result = RunningOperation::Result;

    static RequestType setOpBehaviour(const QVariantMap &args, const QString &key, RequestType defaultValue,
                                      const QList<RequestType> &refused);
    void setSettings(const QVariantMap &args);

    bool start(Type type, const QJsonObject &params = {});
    /// Gives the id of the request.
    QString sendRequest(const char *method, const QJsonObject &params);
    void onNewConnection();
    void onLostConnection();
    void dropController();
    void onTextMessageReceived(const QString &text);
    void onTimeout();
    void emitOutcome(Result result);

    RunningOperation m_operation{this};
    int m_port = 0;
    std::chrono::milliseconds m_requestTimeout{};
    QMap<Type, RequestType> m_behaviours;
    RequestReferences m_requestIds;
    QString m_helloId;
    QWebSocketServer m_server{QStringLiteral("RemoteDummy Server"), QWebSocketServer::NonSecureMode, this};
    QWebSocket *m_controller = nullptr;
};
