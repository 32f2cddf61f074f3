#pragma once

#include "argument.h"
#include "fiscaltypes.h"
#include "patienttimer.h"
#include "rahelper.h"
#include "rareceipt.h"
#include "unconfirmedreceipts.h"

#include <QTcpSocket>
#include <QTimer>

namespace veskfp
{

/// The client of an Armenian cash register: one TCP connection, one request at a time. A device inherits it beside its
/// base class and gets each outcome through exactly one of the callbacks, which may come from inside the request.
class RA
{
public:
    static const QList<Argument> argsList;

    virtual ~RA();

protected:
    /// `owner` is the device itself.
    RA(const QVariantMap &args, QObject *owner);

    /// The state below is that of the finished request only while these two run.
    virtual void requestSuccess() = 0;
    virtual void requestFailed() = 0;
    virtual void alreadyConnected() = 0;
    virtual void connectionFailed() = 0;

    /// A new connection begins with reqGetOperators() by itself.
    void connectSocket(bool forInit);
    bool socketConnected() const { return m_socket.state() == QAbstractSocket::ConnectedState; }
    /// A session lasts from the login to the end of its connection.
    bool loggedIn() const { return socketConnected() && m_key2.valid(); }

    void reqGetOperators();
    void reqOperatorLogin();
    void reqOperatorLogout();
    void reqReceiptPrinting(const OperationParams &params);
    /// Returns the whole receipt whose result `returnData` is.
    void reqPrintReturnReceipt(const QVariantMap &returnData);
    void reqGetReceiptData(const QString &receiptId, const QString &crn);

    bool engineValid() const { return m_valid; }
    bool connectsForInit() const { return m_connectsForInit; }
    RAFunction currentFunction() const { return m_function; }
    const QVariantMap &receiptResult() const { return m_receiptResult; }
    PrintStatuses printStatuses() const;

private:
    void setSettings(const QVariantMap &args);
    void disconnectSocket();
    void onSocketConnected();
    void onSocketError(QAbstractSocket::SocketError error);
    void onSocketDisconnected();
    void onTimeout();
    void handleSocketErrors();

    void generateKey1();
    bool generateKey2(const QJsonObject &answer);
    bool usesKey1() const { return m_function == RAFunction::GetOperators || m_function == RAFunction::OperatorLogin; }
    const TripleDES::KeyData &operationKey() const { return usesKey1() ? m_key1 : m_key2; }
    void initSequentialNumber();
    int getNewSequentialNumber();

    bool precheckCommon(RAFunction function);
    bool precheckReturnData(const QVariantMap &returnData);
    void prepareAndSendRequest(QJsonObject request);
    QByteArray encryptRequestBody(const QJsonObject &request) const;
    bool sendRequest(const QByteArray &body);

    void onReadyRead();
    void handleResponseBuffer();
    bool handleResponse(const QByteArray &body);
    QByteArray decryptResponseBody(const QByteArray &body) const;
    bool responseCodeOK() const;
    bool isReturnedBefore() const;
    void abandonRequest();
    void finalize(bool success);
    void cleanup();

    QTcpSocket m_socket;
    QTimer m_firstRequestDelay;
    PatientTimer m_answerTimer; ///< limits a connection attempt and a request
    bool m_valid = false;
    bool m_connectsForInit = true;
    bool m_connecting = false; ///< until the first request

    QString m_host;
    quint16 m_port = 0;
    QString m_password;
    QString m_pin;
    TripleDES::KeyData m_key1; ///< from the password
    TripleDES::KeyData m_key2; ///< from the login
    int m_sequentialNumber = 0;

    RAFunction m_function = RAFunction::GetOperators;
    bool m_awaitingAnswer = false;
    QByteArray m_rxBuffer;
    RAResponseHeader m_responseHeader; ///< valid once it has arrived
    RAReceipt m_receipt;
    QVariantMap m_receiptResult;
    UnconfirmedReceipts m_unconfirmedReceipts; ///< for good: the register tells no number
    bool m_isInDoubt = false; ///< the receipt just requested
};

} // namespace veskfp
