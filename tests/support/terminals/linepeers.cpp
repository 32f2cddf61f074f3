/*
 * Plays card terminals at the far end of a serial line. Incoming bytes gather in one buffer, from
 * which LinePeer cuts whole frames by the size that the protocol class reports. A frame is first
 * offered as a reply to the peer's own calls; otherwise it is recorded as a request, checked, and
 * answered as the current behaviour says. SkyTechPeer also plays a bank over TCP and drives a
 * transaction as a chain of calls, each sent after the reply to the one before.
 */
#include "linepeers.h"

#include <QJsonDocument>
#include <QRegularExpression>
#include <QTcpSocket>

LinePeer::LinePeer()
    : m_deliver([this](const QByteArray &bytes) { m_line.send(bytes); })
{
    connect(&m_line, &SerialPeer::received, this, &LinePeer::onReceived);
}

void LinePeer::onReceived(const QByteArray &bytes)
{
    m_received += bytes;
    for (;;) {
        // ACKs are dropped just where a frame could begin, so a 0x06 inside a frame, such as a
        // length byte, stays part of it.
        for (; m_received.startsWith('\x06'); ++m_acknowledgements)
            m_received.remove(0, 1);
        const int size = frameSize(m_received);
        // An unfinished frame stays in the buffer until more bytes come.
        if (size == 0 || size > m_received.size())
            return;
        const QByteArray frame = m_received.left(size);
        m_received.remove(0, size);
        if (takeReply(frame))
            continue;

        // Recorded before it is answered, because MashreqPeer::requestedValue() reads the latest
        // request while the answer is made.
        m_requests.append(frame);
        if (!understands(frame)) {
            qCritical("The terminal does not understand %s", frame.toPercentEncoding(" <>\"{}|").constData());
        } else if (m_behaviour == Behaviour::HangsUp) {
            m_line.unplug();
            m_line.plug();
        } else if (m_behaviour != Behaviour::StaysSilent) {
            answer(frame);
        }
        emit requested();
    }
}

// STX, the document, ETX and a check byte, which is the XOR of all bytes after STX, ETX included.
// Around the elements that makes 1 + 9 + 10 + 1 + 1 = 22 bytes.
QByteArray MashreqPeer::frame(const QByteArray &elements)
{
    const QByteArray checked = "<EFTData>" + elements + "</EFTData>\x03";
    char lrc = 0;
    for (const char byte : checked)
        lrc ^= byte;
    return '\x02' + checked + lrc;
}

QByteArray MashreqPeer::requestedValue(const QByteArray &name) const
{
    return QRegularExpression('<' + name + ">(.*?)<").match(requests().last()).captured(1).toUtf8();
}

int MashreqPeer::frameSize(const QByteArray &bytes) const
{
    // The check byte follows ETX: with ETX at index 30 the frame has 32 bytes.
    return bytes.contains('\x03') ? bytes.indexOf('\x03') + 2 : 0;
}

bool MashreqPeer::understands(const QByteArray &request) const
{
    const QString amount = R"(<Amount>[1-9]\d{0,8}</Amount>)";
    const QString mref = "<MREFValue>[0-9a-f]{23}</MREFValue>";
    const QStringList forms{
        "<CommandType>(106|109|112)</CommandType><MREFValue></MREFValue>",
        "<CommandType>(100|101)</CommandType>" + amount + mref,
        "<CommandType>119</CommandType>" + amount + "<InvoiceNo>[^<]+</InvoiceNo>" + mref,
    };
    // Ten bytes lie before the elements and twelve behind them. Building the frame anew from the
    // elements checks the wrapper and the check byte in one comparison.
    const QByteArray elements = request.mid(10, request.size() - 22);
    return request == frame(elements) && QRegularExpression("^(" + forms.join('|') + ")$").match(elements).hasMatch();
}

void MashreqPeer::answer(const QByteArray &)
{
    const QByteArray outcome = approves()
        ? "<ResponseCode>APPROVED</ResponseCode><ErrorCode>E000</ErrorCode><InvoiceNo>" + rrn() + "</InvoiceNo>"
        : QByteArray("<ResponseCode>DECLINED</ResponseCode><ErrorCode>E000</ErrorCode>");
    send('\x06' + frame("<CommandType>006</CommandType>")
         + frame(outcome + "<Amount>" + requestedValue("Amount") + "</Amount><MREFValue>" + requestedValue("MREFValue")
                 + "</MREFValue><CardNo>4111222233334444</CardNo>"));
}

QVariantMap QNBPeer::settings() const
{
    QVariantMap settings = settingsFor("QNB");
    settings.insert({{"ECRNum", "01"}, {"baudrate", "9600"}, {"adaptiveTest", "false"}});
    return settings;
}

// Separators become 0x1C, and one more stands before ETX, so "PUR|13" makes 9 bytes.
QByteArray QNBPeer::frame(QByteArray fields)
{
    return '\x02' + fields.replace('|', '\x1C') + "\x1C\x03";
}

// Echoes the request's code, its field 3 and its reference in field 10, so the request must have
// the long form that understands() matches; "PUR|13" has too few fields.
QByteArray QNBPeer::resultOf(const QByteArray &request, const QByteArray &code)
{
    const QByteArrayList fields = request.mid(1).split('\x1C');
    return frame(fields[0] + "|12|" + code + "|A12345|" + fields[3] + "|634|4111222233334444   |3009|||T1|" + rrn()
                 + "||01" + fields[10] + "260305140709");
}

int QNBPeer::frameSize(const QByteArray &bytes) const
{
    return bytes.indexOf('\x03') + 1;
}

bool QNBPeer::understands(const QByteArray &request) const
{
    // The reference ends with a digit for the kind of request.
    static const QMap<QString, QString> digits{{"LOG", "2"}, {"PUR", "3"}, {"VOD", "4"}, {"CLB", "6"}};
    static const QRegularExpression form(
        R"(^\x02(\w{3})\x1C10\x1C\w\w\x1C\d{12}\x1C634\x1CF{21}\x1C0000\x1C {6}\x1C {3})"
        R"(\x1C18\x1C\d{10}(\d)\x1C {10}\x1C {12}\x1C {6}\x1C {2}\x1C\x03$)");
    const QRegularExpressionMatch match = form.match(request);
    return request == frame("PUR|13") || (match.hasMatch() && digits.value(match.captured(1)) == match.captured(2));
}

// LOG gets 007 whatever the behaviour, so the connection test passes on a declining peer. A PUR
// result comes without slips, which "PUR|13" fetches; the remaining codes get them at once.
void QNBPeer::answer(const QByteArray &request)
{
    const QByteArray code = request.mid(1, 3);
    const QByteArray progress = frame(code + "|11");
    const QByteArray end = frame("E1|");
    const QByteArray slips = frame("R1|" + customerCopy().join('\n').toUtf8()) + frame("R1|MERCHANT COPY");
    // Must come before the test for PUR, as this request begins with the same code but lacks the
    // fields that resultOf() reads.
    if (request == frame("PUR|13"))
        send('\x06' + slips + end);
    else if (code == "LOG")
        send('\x06' + resultOf(request, "007") + end);
    else if (code == "PUR")
        send('\x06' + progress + resultOf(request, approves() ? "000" : "51"));
    else
        send('\x06' + progress + resultOf(request, approves() ? "000" : "55") + slips + end);
}

// The sizes are given because the first byte is zero, at which a plain C string would end.
static const QByteArray bankQuestion("\x00\x06\xFF?n\x80", 6);
static const QByteArray bankApproval("\x00\x04\xFE\x01", 4);
static const QByteArray bankDecline("\x00\x04\xFE\x33", 4);

// One byte below 128, otherwise 0x82 and two bytes, the high one first: 300 becomes 82 01 2C. Two
// bytes reach up to 65535.
static QByteArray withLength(const QByteArray &value)
{
    const int size = value.size();
    return (size < 0x80 ? QByteArray() : QByteArray("\x82") + char(size >> 8)) + char(size) + value;
}

/// The position behind the length field at `position`, and the length.
static std::pair<int, int> lengthAt(const QByteArray &bytes, int position)
{
    // Unsigned, since a signed char would make 0x82 negative and pass it off as a short length. In
    // the long form the excess over 0x80 counts the bytes that follow: 82 01 2C at position 2
    // gives {5, 300}.
    const int form = quint8(bytes[position]);
    if (form < 0x80)
        return {position + 1, form};
    return {position + 1 + form - 0x80, bytes.mid(position + 1, form - 0x80).toHex().toInt(nullptr, 16)};
}

SkyTechPeer::SkyTechPeer()
{
    connect(&m_bank, &QTcpServer::newConnection, this, &SkyTechPeer::onBankConnection);
    if (!m_bank.listen(QHostAddress::LocalHost))
        qFatal("SkyTechPeer: No port for the bank: %s", qUtf8Printable(m_bank.errorString()));
}

void SkyTechPeer::onBankConnection()
{
    QTcpSocket *socket = m_bank.nextPendingConnection();
    connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
    connect(socket, &QTcpSocket::readyRead, this, [this, socket] {
        // TCP may split the question, so nothing is read before six bytes are there. Other bytes
        // get no answer, just the end of the connection.
        if (socket->bytesAvailable() < bankQuestion.size())
            return;
        if (socket->readAll() == bankQuestion)
            socket->write(approves() ? bankApproval : bankDecline);
        socket->disconnectFromHost();
    });
}

QByteArray SkyTechPeer::container(const QJsonObject &message)
{
    // These tags take 8 + 8 + 3 = 19 bytes, the distance that messageOf() skips from behind the
    // outer length field to the inner one.
    const QByteArray tags = QByteArray::fromHex("1F84430401000000 1F84440401000000 1F8400");
    return "?n" + withLength(tags + withLength(QJsonDocument(message).toJson(QJsonDocument::Compact)));
}

QJsonObject SkyTechPeer::messageOf(const QByteArray &container)
{
    const auto [start, size] = lengthAt(container, lengthAt(container, 2).first + 19);
    return QJsonDocument::fromJson(container.mid(start, size)).object();
}

QByteArray SkyTechPeer::call(const QString &method, const QJsonValue &params)
{
    return container({{"jsonrpc", "2.0"}, {"id", ++m_lastCallId}, {"method", method}, {"params", params}});
}

int SkyTechPeer::frameSize(const QByteArray &bytes) const
{
    if (bytes.size() < 8)
        return 0;
    const auto [start, size] = lengthAt(bytes, 2);
    return start + size;
}

bool SkyTechPeer::takeReply(const QByteArray &frame)
{
    const QJsonObject message = messageOf(frame);
    if (message.contains("method"))
        return false;
    m_replies.append(message);
    // Just the reply to the latest call moves the chain on, and its id must be text: call 3 waits
    // for "3".
    if (!m_nextCalls.isEmpty() && message["id"] == QString::number(m_lastCallId))
        send(m_nextCalls.takeFirst()());
    return true;
}

bool SkyTechPeer::understands(const QByteArray &request) const
{
    // QJsonObject::keys() is sorted, so these lists must be too; a missing or an extra member
    // fails.
    static const QMap<QString, QStringList> members{
        {"Purchase", {"Amount", "Currency", "Operation"}},
        {"Refund", {"Amount", "Amount original", "Currency", "Operation", "Rrn"}},
        {"ReversalLast", {"Currency", "Operation"}},
    };
    const QJsonObject message = messageOf(request);
    const QJsonObject params = message["params"].toObject();
    const bool isTransaction = message["method"] == "Transaction";
    return message["jsonrpc"] == "2.0" && message["id"].toString().size() == 36
        && (isTransaction ? params.keys() == members.value(params["Operation"].toString())
                    && params["Currency"] == QJsonObject{{"Code", 643}, {"Exp", 2}, {"Name", "RUB"}}
                          : QStringList{"TestConnection", "ServiceMenu", "Reconciliation"}.contains(
                              message["method"].toString()));
}

void SkyTechPeer::answer(const QByteArray &request)
{
    const QJsonObject message = messageOf(request);
    // Returns a maker rather than a container, because call() takes the next id at the moment it
    // runs.
    const auto step = [this](const char *method, const QJsonValue &params = QJsonObject()) {
        return [this, method, params] { return call(method, params); };
    };
    if (message["method"] == "TestConnection")
        return send(container({{"jsonrpc", "2.0"}, {"id", message["id"]}, {"result", "OK"}}));
    if (message["method"] == "ServiceMenu")
        return send(call("MenuClosed"));

    // Runs on the reply to ReceiveData, which is then the last one. Its bytes are kept, as later
    // replies push it back.
    const auto hangUp = [this] {
        m_saidByBank = QByteArray::fromBase64(m_replies.last()["result"].toString().toLatin1());
        return call("Disconnect");
    };
    // Compares what the kiosk handed over with the bank's exact bytes. Bytes that are neither
    // answer become NoBank; in a reconciliation everything but the approval gives 95.
    const auto result = [this, isReconciliation = message["method"] == "Reconciliation"] {
        const bool approved = m_saidByBank == bankApproval;
        if (isReconciliation)
            return call("ReconciliationResult", QJsonObject{{"Code", approved ? 0 : 95}});
        const char *text = approved ? "Success" : m_saidByBank == bankDecline ? "Failed" : "NoBank";
        return call("Result", QJsonObject{{"Text", text}, {"RRN", QString(rrn())}});
    };
    // Replaces what an unfinished chain left, and is set before the Status call, whose reply
    // releases the first entry.
    m_nextCalls = {
        step("Connect", QJsonObject{{"Host", "127.0.0.1"}, {"Port", m_bank.serverPort()}, {"Timeout", 60}}),
        step("SendData", QJsonObject{{"Data", QString(bankQuestion.toBase64())}, {"Timeout", 60}}),
        step("ReceiveData", QJsonObject{{"Bytes", 1024}, {"Timeout", 60}}),
        hangUp,
        step("ContinueTransaction"),
        step("Print", slip().join('\n')),
        result,
    };
    send(call("Status", QJsonObject{{"Status", "Card"}}));
}
