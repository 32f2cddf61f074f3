#pragma once

#include <QHash>
#include <QLoggingCategory>

class QJsonObject;

Q_DECLARE_LOGGING_CATEGORY(RALogCat)
Q_DECLARE_LOGGING_CATEGORY(RAProtocolLogCat)
Q_DECLARE_LOGGING_CATEGORY(RACryptoLogCat)
Q_DECLARE_LOGGING_CATEGORY(RATransportLogCat)

namespace veskfp
{

enum class RAFunction : quint8 {
    GetOperators = 1,
    OperatorLogin = 2,
    OperatorLogout = 3,
    ReceiptPrinting = 4,
    PrintReturnReceipt = 6,
    GetReceiptData = 10
};

/// Upper case, with a blank between the bytes.
QByteArray hexDump(const QByteArray &bytes);
/// The count of the bytes in brackets, a colon and their dump.
QByteArray sizedDump(const QByteArray &bytes);
/// Compact, with password, pin and key masked.
QByteArray jsonForLog(const QJsonObject &object);

struct RARequestHeader {
    static constexpr int maxBodySize = 0xFFFF;
    static const QByteArray m_defaultHeader;

    QByteArray crmText;
    quint16 protocolVersion = 0;
    quint8 functionCode = 0;
    quint8 reserved = 0;
    quint16 length = 0;

    /// The header for this enciphered body.
    static QByteArray asBuffer(const QByteArray &body, RAFunction function);
    static RARequestHeader fromRequestBuffer(const QByteArray &buffer);
};

struct RAResponseHeader {
    static constexpr int size = 11;
    static const QHash<quint16, const char *> successCodes;
    static const QHash<quint16, const char *> errorCodes;

    quint16 protocolVersion = 0;
    QByteArray swVersion;
    quint16 responseCode = 0;
    quint16 length = 0; ///< of the enciphered body
    quint16 reserved = 0;
    bool valid = false;

    static RAResponseHeader fromResponseBuffer(const QByteArray &buffer);
};

QDebug operator<<(QDebug debug, const RARequestHeader &header);
QDebug operator<<(QDebug debug, const RAResponseHeader &header);

/// Three-key Triple-DES in ECB mode, padded after PKCS#7.
class TripleDES
{
public:
    enum class DESFlag { Decipher = 0, Encipher = 1 };

    class KeyData
    {
    public:
        static constexpr int size = 24;

        /// A key of another size leaves none.
        void setKey(const QByteArray &key);
        void clear() { m_bytes.clear(); }
        bool valid() const { return m_bytes.size() == size; }

    private:
        friend class TripleDES;
        QByteArray m_bytes;
    };

    /// Empty without a valid key, and for a cipher text that is no whole number of blocks.
    static QByteArray encrypt(const QByteArray &data, const KeyData &key, DESFlag flag);

private:
    static QByteArray process(const QByteArray &blocks, const KeyData &key, DESFlag flag);
};

} // namespace veskfp
