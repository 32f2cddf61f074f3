/*
 * Holds the wire format of the cash register: headers, status texts, the cipher and the form in
 * which these are logged. For a request TripleDES::encrypt() pads the data and has process()
 * encipher it; asBuffer() then puts the size of that result into the header, so the encipherment
 * has to come first. For an answer fromResponseBuffer() yields the length of the enciphered body,
 * and encrypt() with Decipher undoes cipher and padding. A cipher that fails shows as an empty
 * array.
 */
#include "rahelper.h"

#include "secrets.h"

#include <QDataStream>
#include <QJsonDocument>
#include <QJsonObject>
#include <QtEndian>

#include <openssl/evp.h>

#include <memory>

// Dumps of enciphered bodies and of written data are debug messages in the crypto and transport
// categories, whose default level of info keeps them out of the log until a rule enables them.
Q_LOGGING_CATEGORY(RALogCat, "vesk.fp.fiscalprinter.ra", QtDebugMsg)
Q_LOGGING_CATEGORY(RAProtocolLogCat, "vesk.fp.fiscalprinter.ra.protocol", QtDebugMsg)
Q_LOGGING_CATEGORY(RACryptoLogCat, "vesk.fp.fiscalprinter.ra.crypto", QtInfoMsg)
Q_LOGGING_CATEGORY(RATransportLogCat, "vesk.fp.fiscalprinter.ra.transport", QtInfoMsg)

namespace veskfp
{

// The same number stands in m_defaultHeader as 0007 for requests; the two have to change together.
constexpr quint16 supportedVersion = 7;
constexpr int blockSize = 8;

// "ՀԴՄ" in UTF-8, the protocol version, and room for function, reserve and length.
const QByteArray RARequestHeader::m_defaultHeader = QByteArray::fromHex("D580D4B4D584 0007 00 00 0000");

const QHash<quint16, const char *> RAResponseHeader::successCodes = {{200, "Operation finished successful"}};

// value() gives a null pointer for a code without an entry, such as 156, and that must not reach a
// %s.
const QHash<quint16, const char *> RAResponseHeader::errorCodes = {
    {101, "Password encoding error"},
    {102, "Mode key encoding error"},
    {103, "Header format error"},
    {104, "Request sequential number error"},
    {105, "JSON formatting error"},
    {111, "Operator password error"},
    {112, "Operator does not exist"},
    {113, "Operator is not active"},
    {121, "Wrong user"},
    {141, "Last receipt record is missing"},
    {142, "Last receipt belongs to other user"},
    {143, "Printer common error"},
    {144, "Printer initialization error"},
    {145, "Printer is out of paper"},
    {151, "Department does not exist"},
    {152, "Paid Amount is less than Total Amount"},
    {153, "Receipt Amount is more than threshold"},
    {154, "Receipt amount is to be positive"},
    {155, "CRM is to be synchronized"},
    {157, "Wrong number of return receipt"},
    {158, "Receipt is already returned"},
    {159, "Product price and quantity are to be positive"},
    {160, "Discount % is to be positive and less than 100"},
    {161, "Product code is to be filled"},
    {162, "Product name is to be filled"},
    {163, "Product measurement unit is to be filled"},
    {164, "It was not possible to make non-cash transaction"},
    {165, "The value of one product row in CRM receipt cannot be 0"},
    {166, "The calculation of the total value of one product row in CRM receipt"},
    {167, "Non-cash Amount is more than Total Amount of receipt"},
    {168, "Non-cash Amount covers Total Amount (No need of cash)"},
    {169, "Filter selection error in fiscal report"},
    {170, "Date range error in fiscal report"},
    {171, "Unacceptable cost of product price"},
    {172, "Receipt is not of product type"},
    {173, "Discount type error"},
    {174, "Return receipt does not exist"},
    {175, "Incorrect cash registration number"},
    {176, "Last receipt does not exist"},
    {177, "Return operation is not available for this type of receipts"},
    {178, "Requested amount cannot be returned"},
    {179, "Partial payment. The receipt is to be returned fully"},
    {180, "Returning products list does not exist"},
    {181, "Invalid quantity of returned product"},
    {182, "Requested receipt is a type of return receipt"},
    {183, "Incorrect AGD code"},
    {184, "Unacceptable request of prepayment return"},
    {185, "The receipt cannot be returned. CRM Synchronization is needed."},
    {186, "Wrong amount in case of prepayment"},
    {187, "Wrong list in case of prepayment"},
    {188, "Wrong amounts"},
    {189, "Wrong round-off"},
    {190, "Payment is not available"},
    {191, "Amount must exceed 0 during cash in and cash out"},
    {192, "ADG code is not mentioned"},
    {193, "TIN format error"},
    {400, "Request error"},
    {402, "Protocol error"},
    {403, "Unauthorized connection"},
    {404, "Operation code error"},
    {500, "CRM internal error"},
};

QByteArray hexDump(const QByteArray &bytes)
{
    return bytes.toHex(' ').toUpper();
}

QByteArray sizedDump(const QByteArray &bytes)
{
    return '[' + QByteArray::number(bytes.size()) + "]: " + hexDump(bytes);
}

QByteArray jsonForLog(const QJsonObject &object)
{
    return QJsonDocument::fromVariant(withoutSecrets(object.toVariantMap())).toJson(QJsonDocument::Compact);
}

QByteArray RARequestHeader::asBuffer(const QByteArray &body, RAFunction function)
{
    QByteArray header = m_defaultHeader;
    // Six bytes of text and two of version come before the function; the reserved byte at 9 stays
    // 0.
    header[8] = char(function);
    // Two bytes, the high one first: a body of 300 bytes gives 01 2C. The cast loses nothing up to
    // maxBodySize, which sendRequest() checks before it calls this.
    qToBigEndian(quint16(body.size()), header.data() + 10);
    qCDebug(RAProtocolLogCat) << fromRequestBuffer(header);
    return header;
}

RARequestHeader RARequestHeader::fromRequestBuffer(const QByteArray &buffer)
{
    RARequestHeader header;
    header.crmText = buffer.left(6);
    QDataStream(buffer.mid(6, 6)) >> header.protocolVersion >> header.functionCode >> header.reserved >> header.length;
    return header;
}

RAResponseHeader RAResponseHeader::fromResponseBuffer(const QByteArray &buffer)
{
    RAResponseHeader header;
    // The 11 bytes are the version at 0, swVersion at 2, then response code, length and reserved
    // from 5 on, two bytes each, read big-endian as QDataStream does by default.
    QDataStream(buffer.left(2)) >> header.protocolVersion;
    header.swVersion = buffer.mid(2, 3);
    QDataStream(buffer.mid(5, 6)) >> header.responseCode >> header.length >> header.reserved;
    // Only the version decides; the response code is not judged here. A buffer of less than two
    // bytes reads as version 0 and is not valid.
    header.valid = header.protocolVersion == supportedVersion;
    return header;
}

static QString field(const char *name, uint value)
{
    return QString::asprintf("%s: %u (%X)", name, value, value);
}

QDebug operator<<(QDebug debug, const RARequestHeader &header)
{
    return debug.noquote() << "Request header:"
                           << "CRM Text (HEX):" << hexDump(header.crmText)
                           << field("Protocol version", header.protocolVersion) << "|"
                           << field("Function code", header.functionCode) << "|" << field("Reserved", header.reserved)
                           << "|" << field("Length", header.length);
}

QDebug operator<<(QDebug debug, const RAResponseHeader &header)
{
    return debug.noquote() << "Response header:" << field("Protocol version", header.protocolVersion) << "|"
                           << "SW version:" << hexDump(header.swVersion) << "|"
                           << field("Response code", header.responseCode) << "|" << field("Length", header.length)
                           << "|" << field("Reserved", header.reserved);
}

void TripleDES::KeyData::setKey(const QByteArray &key)
{
    // Stored first because valid() measures m_bytes. The former key is gone even when the new one
    // is refused.
    m_bytes = key;
    if (!valid()) {
        qCCritical(RACryptoLogCat, "Invalid key length");
        clear();
    }
}

static QByteArray padPKCS7(const QByteArray &data)
{
    // 13 bytes gain three of value 3. Data that already ends on a block boundary gets a whole
    // block more, 16 bytes gaining eight of value 8, so that there is a count to remove in either
    // case.
    const int count = blockSize - data.size() % blockSize;
    return data + QByteArray(count, char(count));
}

/// Data that is not padded as it should be stays as it is.
static QByteArray unpadPKCS7(const QByteArray &data)
{
    // The cast keeps a last byte of 128 or more from becoming a negative count. Empty data has no
    // last byte to read.
    const int count = data.isEmpty() ? 0 : quint8(data.back());
    // A last byte of 0 or above 8 is no padding, and neither is a 3 without two more before it;
    // the data then stays whole.
    return count <= blockSize && data.endsWith(QByteArray(count, char(count))) ? data.chopped(count) : data;
}

QByteArray TripleDES::encrypt(const QByteArray &data, const KeyData &key, DESFlag flag)
{
    if (!key.valid())
        return {};
    if (flag == DESFlag::Encipher)
        return process(padPKCS7(data), key, flag);
    return data.size() % blockSize == 0 ? unpadPKCS7(process(data, key, flag)) : QByteArray();
}

QByteArray TripleDES::process(const QByteArray &blocks, const KeyData &key, DESFlag flag)
{
    const auto bytes = [](const QByteArray &array) { return reinterpret_cast<const uchar *>(array.constData()); };
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    // The spare block is room for the output of the update; left(size) cuts off what was not used.
    QByteArray result(blocks.size() + blockSize, '\0');
    int size = 0;
    // Padding is turned off because padPKCS7() and unpadPKCS7() do it. With whole blocks and no
    // padding the update puts out everything, so no final call is needed. The flag is 1 to
    // encipher and 0 to decipher, as EVP_CipherInit_ex() expects.
    const bool done = context
        && EVP_CipherInit_ex(context.get(), EVP_des_ede3_ecb(), nullptr, bytes(key.m_bytes), nullptr, int(flag))
        && EVP_CIPHER_CTX_set_padding(context.get(), 0)
        && EVP_CipherUpdate(context.get(), reinterpret_cast<uchar *>(result.data()), &size, bytes(blocks),
                            blocks.size());
    if (!done)
        qCCritical(RACryptoLogCat, "Triple-DES is not available");
    return done ? result.left(size) : QByteArray();
}

} // namespace veskfp
