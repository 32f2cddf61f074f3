/*
 * Builds the requests to the cash register and writes them to the socket. Each req method runs
 * precheckCommon(), which records the function in m_function and wants a connected socket and a
 * valid key. What passes goes to prepareAndSendRequest(), which adds a sequential number unless
 * usesKey1() holds, enciphers the JSON and sends it behind its header. A request stopped on the
 * way ends in finalize(false); a written one leaves m_awaitingAnswer set and the answer timer
 * running.
 */
#include "ra.h"

#include <QJsonDocument>

namespace veskfp
{

/// A number that has been through JSON may be a double, whose usual text has an exponent.
static QString identifierText(const QVariant &value)
{
    // Zero decimals write a whole number out in full, so 12345678.0 becomes 12345678. Text goes
    // through toString() as it is and keeps its leading zeros.
    return value.userType() == QMetaType::Double ? QString::number(value.toDouble(), 'f', 0) : value.toString();
}

void RA::reqGetOperators()
{
    if (precheckCommon(RAFunction::GetOperators))
        prepareAndSendRequest({{QStringLiteral("password"), m_password}});
}

void RA::reqOperatorLogin()
{
    // Cleared ahead of the precheck, so a login refused there leaves no earlier m_key2 behind
    // either.
    m_key2.clear();
    if (precheckCommon(RAFunction::OperatorLogin))
        prepareAndSendRequest({{QStringLiteral("password"), m_password},
                               {QStringLiteral("cashier"), m_receipt.cashier},
                               {QStringLiteral("pin"), m_pin}});
}

void RA::reqOperatorLogout()
{
    if (precheckCommon(RAFunction::OperatorLogout))
        prepareAndSendRequest({});
}

void RA::reqReceiptPrinting(const OperationParams &params)
{
    if (!precheckCommon(RAFunction::ReceiptPrinting))
        return;
    // Assigned anew for each receipt that passes the precheck, so the flag of an earlier call does
    // not linger. An Unknown outcome ends the request before anything is sent.
    m_isInDoubt = m_unconfirmedReceipts.begin(params, 0) == UnconfirmedReceipts::Outcome::Unknown;
    if (m_isInDoubt)
        return finalize(false);
    // isValid() and request() read the positions from m_receipt, so they must be stored first.
    m_receipt.positions = params.positions;
    if (!m_receipt.isValid()) {
        qCCritical(RALogCat, "Positions validation failed, aborting");
        return finalize(false);
    }
    prepareAndSendRequest(m_receipt.request());
}

void RA::reqPrintReturnReceipt(const QVariantMap &returnData)
{
    // Both prechecks call finalize(false) when they fail; stopping at the first failure keeps that
    // to one call.
    if (precheckCommon(RAFunction::PrintReturnReceipt) && precheckReturnData(returnData))
        prepareAndSendRequest({{QStringLiteral("crn"), identifierText(returnData[QStringLiteral("crn")])},
                               {QStringLiteral("returnTicketId"), identifierText(returnData[QStringLiteral("rseq")])}});
}

void RA::reqGetReceiptData(const QString &receiptId, const QString &crn)
{
    if (precheckCommon(RAFunction::GetReceiptData))
        prepareAndSendRequest({{QStringLiteral("crn"), crn}, {QStringLiteral("receiptID"), receiptId}});
}

bool RA::precheckCommon(RAFunction function)
{
    m_function = function;
    if (!socketConnected())
        qCCritical(RATransportLogCat, "Socket is not connected");
    else if (!operationKey().valid())
        qCCritical(RALogCat, "Operator is not logged in");
    else
        return true;
    qCCritical(RALogCat, "Precheck failed, aborting");
    finalize(false);
    return false;
}

bool RA::precheckReturnData(const QVariantMap &returnData)
{
    bool complete = true;
    for (const char *key : {"crn", "rseq"}) {
        if (!returnData.contains(QLatin1String(key))) {
            qCCritical(RALogCat, "Return data doesn't contain '%s' field", key);
            complete = false;
        }
    }
    if (!complete) {
        qCCritical(RALogCat, "Return data validation failed, aborting");
        finalize(false);
    }
    return complete;
}

void RA::prepareAndSendRequest(QJsonObject request)
{
    if (!usesKey1())
        request[QStringLiteral("seq")] = getNewSequentialNumber();
    if (!sendRequest(encryptRequestBody(request)))
        finalize(false);
}

QByteArray RA::encryptRequestBody(const QJsonObject &request) const
{
    qCDebug(RAProtocolLogCat, "Request JSON: %s", jsonForLog(request).constData());
    const QByteArray body = TripleDES::encrypt(QJsonDocument(request).toJson(QJsonDocument::Compact), operationKey(),
                                               TripleDES::DESFlag::Encipher);
    qCDebug(RACryptoLogCat, "Encrypted request body %s", sizedDump(body).constData());
    return body;
}

bool RA::sendRequest(const QByteArray &body)
{
    // An encipherment that failed gives an empty body. The upper bound is what the 16-bit length
    // in the header can state; as bodies are whole blocks of 8, the largest to pass has 65528
    // bytes, from 65527 bytes of JSON.
    if (body.isEmpty() || body.size() > RARequestHeader::maxBodySize) {
        qCCritical(RAProtocolLogCat, "A request of %d bytes cannot be sent", body.size());
        return false;
    }
    const QByteArray header = RARequestHeader::asBuffer(body, m_function);
    qCDebug(RAProtocolLogCat, "Request header %s", sizedDump(header).constData());
    qCDebug(RATransportLogCat, "Data to write %s", sizedDump(header + body).constData());
    if (m_socket.write(header + body) < 0) {
        qCCritical(RATransportLogCat, "Write error occured: %s", qUtf8Printable(m_socket.errorString()));
        return false;
    }
    m_awaitingAnswer = true;
    m_answerTimer.start();
    return true;
}

} // namespace veskfp
