/*
 * Builds the reply bodies of two HTTP terminal services, while HttpPeer does the transport. Each
 * reply depends first on the shape of the request, with code 30 for a wrong one, then on whether
 * the peer approves. A well-formed connection test succeeds either way.
 */
#include "servicepeers.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QRegularExpression>
#include <QTextCodec>

QVariantMap DualConnectorPeer::settings() const
{
    return {{"type", "DualConnector"}, {"webport", url()}, {"terminalID", "T1"}};
}

/// Each command has its own fields, and some ids have two forms.
static bool isDualConnectorRequest(const QByteArray &request)
{
    // The key is the value of field 25. Ids are compared in the order they arrive, so fields 0, 4,
    // 25 and 27 with 643 in field 4 become "0 4=643 25 27" and fit command 1.
    static const QMap<QString, QString> fieldsByCommand{
        {"1", "0 4=643 25 27"}, {"4", "00 04=643 25 27"}, {"26", "25 27"}, {"59", "04=643 25 27"}};
    QStringList fields;
    QString command;
    // An empty field does not match and thus counts as missing.
    auto matches = QRegularExpression(R"re(<field id="(\d+)">([^<]+)</field>)re").globalMatch(request);
    while (matches.hasNext()) {
        const QRegularExpressionMatch field = matches.next();
        const QString id = field.captured(1);
        fields << (id.endsWith('4') ? id + '=' + field.captured(2) : id);
        if (id == "25")
            command = field.captured(2);
    }
    return fields.join(' ') == fieldsByCommand.value(command);
}

QByteArray DualConnectorPeer::replyTo(const QByteArray &request, bool approves) const
{
    const bool isTest = request.contains(R"(<field id="25">26<)");
    const QString reply = R"(<?xml version="1.0" encoding="windows-1251"?>
<response>
    <field id="13"/>
    <field id="14">%1</field>
    <field id="19">said by the bank</field>
    <field id="39">%2</field>
    <field id="90">0xDF^^%3~0xDA^^copy~</field>
</response>)";
    const char *code = !isDualConnectorRequest(request) ? "30" : approves || isTest ? "1" : "16";
    // The three-argument arg() fills all places in one pass, so a percent sign in the slip cannot
    // be taken for a place. The encoding must be the one that the XML declares.
    return QTextCodec::codecForName("Windows-1251")->fromUnicode(reply.arg(QString(rrn()), code, slip().join("\r\n")));
}

QVariantMap HalykPeer::settings() const
{
    return {
        {"type", "Halyk"}, {"terminalAddress", url() + "/v2"}, {"terminalID", "T1"}, {"printFirstReceipt", "false"}};
}

static bool isHalykRequest(const QJsonObject &request)
{
    static const QMap<QString, QStringList> membersByTask{
        {"echo", {""}},
        {"purchase", {"amount printFirstReceipt"}},
        {"refund", {"amount method printFirstReceipt tagRRN", "method printFirstReceipt tagRRN"}},
        {"settle", {"printFirstReceipt"}},
    };
    QJsonObject data = request["data"].toObject();
    // These two may be present or absent in every task, so they are left out of the comparison.
    data.remove("terminalId");
    data.remove("useOldRefundLogic");
    // An echo has no members left, which joins to the empty text in its list; an unknown task has
    // an empty list and fails.
    return membersByTask.value(request["task"].toString()).contains(data.keys().join(' '));
}

QByteArray HalykPeer::replyTo(const QByteArray &request, bool approves) const
{
    const QJsonObject message = QJsonDocument::fromJson(request).object();
    const bool isTest = message["task"] == "echo";
    const char *result = !isHalykRequest(message) ? "30" : approves || isTest ? "0" : "51";
    QJsonObject data{{"result", result}, {"msg", "said by the bank"}, {"terminalId", "T1"}};
    if (!isTest) {
        data["receiptInfo"] = slip().join('\n');
        data["tagRRN"] = QString(rrn());
        data["channel"] = 7;
    }
    return QJsonDocument(QJsonObject{{"data", data}}).toJson();
}
