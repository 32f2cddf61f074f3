/*
 * Plays a cash register on a TCP port: it collects a framed request, deciphers its JSON body,
 * carries it out and sends back a framed answer. onReadyRead() passes a complete request to
 * answer(), which records it, lets execute() choose the code and body, and gives the result to
 * `deliver`. A client has to log in with function 2 before it prints or returns receipts. A new
 * connection replaces the old one and its login, while the receipts stay.
 */
#include "raregister.h"

#include <QCryptographicHash>
#include <QDataStream>
#include <QJsonArray>
#include <QJsonDocument>
#include <QtEndian>

#include <openssl/evp.h>

#include <utility>

static const QString crn = QStringLiteral("53219876");
constexpr int firstReceiptNumber = 1000000;

/// With OpenSSL's own padding; empty when that is wrong.
static QByteArray tripleDes(const QByteArray &data, QByteArray key, bool encipher)
{
    // Triple DES takes 24 bytes, so of the 32 of a SHA-256 hash the last 8 are dropped.
    key.resize(24);
    // Padding adds 1 to 8 bytes: 13 become 16, and 16 become 24.
    QByteArray result(data.size() + 8, '\0');
    auto *out = reinterpret_cast<uchar *>(result.data());
    int size = 0;
    int rest = 0;
    EVP_CIPHER_CTX *context = EVP_CIPHER_CTX_new();
    const bool done
        = EVP_CipherInit(context, EVP_des_ede3_ecb(), reinterpret_cast<const uchar *>(key.data()), nullptr, encipher)
        && EVP_CipherUpdate(context, out, &size, reinterpret_cast<const uchar *>(data.data()), data.size())
        && EVP_CipherFinal(context, out + size, &rest);
    EVP_CIPHER_CTX_free(context);
    return done ? result.left(size + rest) : QByteArray();
}

RARegister::RARegister(QObject *parent)
    : QObject(parent)
    , deliver([this](const QByteArray &answer) { send(answer); })
{
    if (!m_server.listen(QHostAddress::LocalHost))
        qFatal("RARegister: No port: %s", qUtf8Printable(m_server.errorString()));
    connect(&m_server, &QTcpServer::newConnection, this, &RARegister::onConnection);
}

QVariantMap RARegister::settings(const QString &type) const
{
    return {{"type", type},          {"host", "127.0.0.1"},     {"port", QString::number(m_server.serverPort())},
            {"password", password},  {"cashier", "3"},          {"pin", pin},
            {"defaultADG", "56.10"}, {"defaultDepartment", "2"}};
}

void RARegister::send(const QByteArray &bytes)
{
    if (m_client) {
        m_client->write(bytes);
        m_client->flush();
    }
}

void RARegister::hangUp()
{
    if (QTcpSocket *client = std::exchange(m_client, nullptr)) {
        client->disconnect(this);
        client->disconnectFromHost();
        client->deleteLater();
    }
}

void RARegister::onConnection()
{
    hangUp();
    m_client = m_server.nextPendingConnection();
    // Without delay, parts of an answer that are sent one by one are not held back to be joined.
    m_client->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    m_buffer.clear();
    m_loggedIn = false;
    connect(m_client, &QTcpSocket::readyRead, this, &RARegister::onReadyRead);
}

void RARegister::onReadyRead()
{
    m_buffer += m_client->readAll();
    // Bytes 10 and 11 of the 12-byte header hold the length of the body: with 40 there, 52 bytes
    // are complete. The whole buffer is taken as one request, so a client has to await each
    // answer.
    if (m_buffer.size() >= 12 && m_buffer.size() >= 12 + qFromBigEndian<quint16>(m_buffer.constData() + 10))
        answer(std::exchange(m_buffer, {}));
}

void RARegister::answer(const QByteArray &bytes)
{
    const int function = bytes[8];
    // Before the login there is no session key, so functions 1 and 2 use the password, for the
    // answer too.
    const QByteArray key
        = function <= 2 ? QCryptographicHash::hash(password.toUtf8(), QCryptographicHash::Sha256) : sessionKey;
    // A body that cannot be deciphered becomes an empty object, which execute() refuses with 102,
    // or with 101 in a login.
    requests << Request{function, QJsonDocument::fromJson(tripleDes(bytes.mid(12), key, false)).object(), bytes};

    // A request refused this way leaves m_lastSeq alone, so its number can be sent again.
    const Result result = refusal ? Result{std::exchange(refusal, 0)} : execute(requests.last());
    const QByteArray body = result.body.isEmpty()
        ? QByteArray()
        : tripleDes(QJsonDocument(result.body).toJson(QJsonDocument::Compact), key, true);
    QByteArray header;
    // The stream writes big-endian: the code is in bytes 5 and 6, the size of the body in 7 and 8,
    // of 11 in all.
    QDataStream(&header, QIODevice::WriteOnly) << quint16(7) << quint8(1) << quint8(2) << quint8(3)
                                               << quint16(result.code) << quint16(body.size()) << quint16(0);
    deliver(header + body);
}

RARegister::Result RARegister::execute(const Request &request)
{
    if (!request.bytes.startsWith("ՀԴՄ" + QByteArray::fromHex("0007")))
        return {103};
    if (request.function <= 2)
        return login(request);
    if (!m_loggedIn)
        return {403};
    if (request.body.isEmpty())
        return {102};
    // A missing number becomes -1, which is never above m_lastSeq. Gaps are allowed: 5 may follow
    // 0, but a second 5 gives 104.
    const int seq = request.body["seq"].toInt(-1);
    if (seq <= m_lastSeq)
        return {104};
    // The number is used up even if the receipt is then refused.
    m_lastSeq = seq;
    if (request.function == 4)
        return printReceipt(request.body);
    return request.function == 6 ? returnReceipt(request.body) : Result{404};
}

RARegister::Result RARegister::login(const Request &request)
{
    if (request.body["password"] != password)
        return {101};
    if (request.function == 1)
        return {200, {{"c", QJsonArray{QJsonObject{{"id", 3}}}}}};
    // The JSON number 3 is wanted; the text "3", as in settings(), would give 112.
    if (request.body["cashier"] != 3)
        return {112};
    if (request.body["pin"] != pin)
        return {111};
    m_loggedIn = true;
    m_lastSeq = -1;
    return {200, {{"key", QString::fromLatin1(sessionKey.toBase64())}}};
}

static bool isText(const QJsonValue &value)
{
    return !value.toString().isEmpty() && value.toString().size() <= 50;
}

/// In hundredths.
static qint64 sumOf(const QJsonObject &item)
{
    // Two at 350 less 70 are 63000. A missing discount counts as 0.
    return qRound64((item["qty"].toDouble() * item["price"].toDouble() - item["discount"].toDouble()) * 100);
}

/// What is wrong with the item of this number; 0 for nothing.
static int faultOf(const QJsonObject &item, int number)
{
    // QJsonObject::keys() is sorted, so these lists must be too, and a member too many or too few
    // gives 105.
    static const QStringList plain{"adgCode", "dep", "price", "productCode", "productName", "qty", "unit"};
    static const QStringList discounted{"adgCode",     "dep",         "discount", "discountType", "price",
                                        "productCode", "productName", "qty",      "unit"};
    const bool isDiscounted = item.contains("discount");
    // The first check that fails gives the code: a wrong `dep` together with an empty name is 151.
    const std::pair<bool, int> checks[] = {
        {item.keys() == (isDiscounted ? discounted : plain), 105},
        {item["dep"] == 2, 151},
        {item["productCode"] == QString::number(number), 161},
        {isText(item["productName"]), 162},
        {isText(item["unit"]), 163},
        {isText(item["adgCode"]), 192},
        {item["qty"].toDouble() > 0 && item["price"].toDouble() > 0, 159},
        {!isDiscounted || item["discountType"] == 16, 173},
        {!isDiscounted || item["discount"].toDouble() > 0, 160},
        {sumOf(item) > 0, 165},
    };
    for (const auto &[isSound, code] : checks) {
        if (!isSound)
            return code;
    }
    return 0;
}

RARegister::Result RARegister::printReceipt(const QJsonObject &receipt)
{
    QJsonObject frame = receipt;
    for (const char *member : {"items", "seq", "paidAmountCard"})
        frame.remove(member);
    const QJsonObject paidByCard{{"mode", 2},
                                 {"paidAmount", 0},
                                 {"partialAmount", 0},
                                 {"partnerTin", QJsonValue::Null},
                                 {"prePaymentAmount", 0},
                                 {"useExtPOS", true}};
    if (frame != paidByCard)
        return {105};

    qint64 total = 0;
    int number = 0;
    for (const QJsonValue &item : receipt["items"].toArray()) {
        if (const int fault = faultOf(item.toObject(), ++number))
            return {fault};
        total += sumOf(item.toObject());
    }
    // Whole hundredths compare exactly: against a total of 63000, 629.99 is 62999 and gives 152,
    // and 630.01 gives 167.
    const qint64 paid = qRound64(receipt["paidAmountCard"].toDouble() * 100);
    if (total <= 0)
        return {154};
    if (paid != total)
        return {paid < total ? 152 : 167};
    receipts << receipt;
    // The receipt is already in the list, hence the - 1: the first one gets 1000000.
    return {200,
            {{"rseq", firstReceiptNumber + receipts.size() - 1},
             {"crn", crn},
             {"time", 1709629623000.0},
             {"total", total / 100.0},
             {"change", 0},
             {"qr", "TIN:00000000,CRN:" + crn}}};
}

RARegister::Result RARegister::returnReceipt(const QJsonObject &request)
{
    if (request.keys() != QStringList{"crn", "returnTicketId", "seq"})
        return {105};
    // "1000001" is index 1. A JSON number instead of text reads as 0, so the index is negative and
    // the answer 174.
    const int index = request["returnTicketId"].toString().toInt() - firstReceiptNumber;
    if (request["crn"] != crn)
        return {175};
    if (index < 0 || index >= receipts.size())
        return {174};
    if (returned.contains(index))
        return {158};
    returned << index;
    return {};
}
