#include "ra.h"

#include <QJsonDocument>

#include <optional>

namespace veskfp
{

static std::optional<QJsonObject> parseResponseBody(const QByteArray &text)
{
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(text, &error);
    if (error.error != QJsonParseError::NoError) {
        qCCritical(RAProtocolLogCat, "JSON parse error: %s", qUtf8Printable(error.errorString()));
        return {};
    }
    if (!document.isObject()) {
        qCCritical(RAProtocolLogCat, "JSON data is not an object");
        return {};
    }
    qCDebug(RAProtocolLogCat, "Response JSON: %s", jsonForLog(document.object()).constData());
    return document.object();
}

void RA::onReadyRead()
{
    const QByteArray data = m_socket.readAll();
    qCDebug(RATransportLogCat, "Read data %s", sizedDump(data).constData());
    if (!m_awaitingAnswer) {
        qCWarning(RATransportLogCat, "Got data without request, dropping");
        return;
    }
    m_rxBuffer += data;
    qCDebug(RATransportLogCat, "RX buffer %s", sizedDump(m_rxBuffer).constData());
    handleResponseBuffer();
}

void RA::handleResponseBuffer()
{
    if (m_rxBuffer.size() < RAResponseHeader::size) {
        qCInfo(RATransportLogCat, "RX buffer size is less than header size, waiting");
        return;
    }
    if (!m_responseHeader.valid) {
        m_responseHeader = RAResponseHeader::fromResponseBuffer(m_rxBuffer);
        qCDebug(RAProtocolLogCat) << m_responseHeader;
    }
    if (!m_responseHeader.valid) {
        qCWarning(RAProtocolLogCat, "Invalid protocol version in response header: %d",
                  m_responseHeader.protocolVersion);
        return abandonRequest();
    }

    const int size = RAResponseHeader::size + m_responseHeader.length;
    if (m_rxBuffer.size() < size) {
        qCDebug(RATransportLogCat, "RX buffer size is less than provided data size, waiting");
        return;
    }
    if (m_rxBuffer.size() > size)
        qCWarning(RATransportLogCat, "RX buffer size is bigger than provided data size, cropping");
    finalize(handleResponse(m_rxBuffer.mid(RAResponseHeader::size, m_responseHeader.length)));
}

bool RA::handleResponse(const QByteArray &body)
{
    const auto answer = body.isEmpty() ? QJsonObject() : parseResponseBody(decryptResponseBody(body));
    if (!responseCodeOK())
        return isReturnedBefore();
    if (!answer)
        return false;
    if (m_function == RAFunction::OperatorLogin) {
        if (!generateKey2(*answer))
            return false;
        initSequentialNumber();
    } else if (m_function == RAFunction::ReceiptPrinting) {
        m_receiptResult = m_receipt.result(*answer);
    }
    return true;
}

QByteArray RA::decryptResponseBody(const QByteArray &body) const
{
    qCDebug(RACryptoLogCat, "Encrypted response body (HEX) %s", sizedDump(body).constData());
    const QByteArray text = TripleDES::encrypt(body, operationKey(), TripleDES::DESFlag::Decipher);
    const bool holdsKey = m_function == RAFunction::OperatorLogin;
    qCDebug(RACryptoLogCat, "Decrypted response body (HEX) [%d]: %s \nDecrypted response body: %s", text.size(),
            holdsKey ? "hidden" : hexDump(text).constData(), holdsKey ? "hidden" : text.constData());
    return text;
}

bool RA::responseCodeOK() const
{
    const quint16 code = m_responseHeader.responseCode;
    if (RAResponseHeader::successCodes.contains(code)) {
        qCInfo(RAProtocolLogCat, "Reponse code %d - SUCCESS", code);
        return true;
    }
    if (const char *description = RAResponseHeader::errorCodes.value(code))
        qCCritical(RAProtocolLogCat, "Response code %d - ERROR. Description: : %s", code, description);
    else
        qCCritical(RAProtocolLogCat, "Response code %d - UNKNOWN ERROR", code);
    return false;
}

// The answer to an earlier try was lost. As a failure it would keep the refund from ever ending.
bool RA::isReturnedBefore() const
{
    constexpr quint16 alreadyReturned = 158;
    return m_function == RAFunction::PrintReturnReceipt && m_responseHeader.responseCode == alreadyReturned;
}

// The code in the header says that the receipt is registered, even if the body is lost or cannot be read.
PrintStatuses RA::printStatuses() const
{
    if (m_responseHeader.valid && RAResponseHeader::successCodes.contains(m_responseHeader.responseCode))
        return PrintStatus::FDOpened | PrintStatus::FDClosed | PrintStatus::FDFiscalized;
    return m_isInDoubt ? PrintStatus::InDoubt : PrintStatus::Undefined;
}

// An answer does not name its request, so on a connection that stayed open a late one would pass for the next one's.
void RA::abandonRequest()
{
    // A return can be tried again: the register knows which receipt it is for.
    if (m_function == RAFunction::ReceiptPrinting && !m_responseHeader.valid) {
        m_unconfirmedReceipts.judge(0);
        m_isInDoubt = true;
    }
    finalize(false);
    m_socket.abort();
}

void RA::finalize(bool success)
{
    if (success)
        requestSuccess();
    else
        requestFailed();
    cleanup();
}

void RA::cleanup()
{
    m_answerTimer.stop();
    m_awaitingAnswer = false;
    m_rxBuffer.clear();
    m_responseHeader = {};
    m_receipt.positions.clear();
    m_receiptResult.clear();
    m_isInDoubt = false;
}

} // namespace veskfp
