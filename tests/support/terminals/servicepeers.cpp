#include "servicepeers.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QTextCodec>

QVariantMap DualConnectorPeer::settings() const
{
    return {{"type", "DualConnector"}, {"webport", url()}, {"terminalID", "T1"}};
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
    return QTextCodec::codecForName("Windows-1251")
        ->fromUnicode(reply.arg(QString(rrn()), approves || isTest ? "1" : "16", slip().join("\r\n")));
}

QVariantMap HalykPeer::settings() const
{
    return {
        {"type", "Halyk"}, {"terminalAddress", url() + "/v2"}, {"terminalID", "T1"}, {"printFirstReceipt", "false"}};
}

QByteArray HalykPeer::replyTo(const QByteArray &request, bool approves) const
{
    const bool isTest = QJsonDocument::fromJson(request)["task"] == "echo";
    QJsonObject data{{"result", approves || isTest ? "0" : "51"}, {"msg", "said by the bank"}, {"terminalId", "T1"}};
    if (!isTest) {
        data["receiptInfo"] = slip().join('\n');
        data["tagRRN"] = QString(rrn());
        data["channel"] = 7;
    }
    return QJsonDocument(QJsonObject{{"data", data}}).toJson();
}
