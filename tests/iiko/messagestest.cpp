/*
 * Checks how an IikoConnector handles JSON-RPC messages while a BackOfficePeer plays the back
 * office. Tests send results, errors and calls through the peer, then compare the signals that the
 * connector emits and the texts that it sends back. Each test starts from a fresh, authorised pair
 * with an empty list of received messages. Where a test must know that everything sent so far has
 * been handled, it calls replies(), which sends a marker call and waits for its answer. That also
 * empties the peer's list, so request ids have to be taken from what replies() returns.
 */
#include "action.h"
#include "backofficepeer.h"
#include "iikoconnector.h"

#include <QJsonDocument>
#include <QRandomGenerator>
#include <QScopeGuard>
#include <QSignalSpy>
#include <QTest>

/// What the kiosk makes of the messages of the back office, over an authorised link.
class MessagesTest : public QObject
{
    Q_OBJECT

private slots:
    // Qt Test runs this before every test function and, where there is a _data function, before
    // every row, so no row inherits pending requests or a blocked terminal from another.
    void init();
    void cleanup();

    // Qt Test pairs a test with the function of the same name plus _data, and runs the test once
    // for each row that the latter adds.
    void answersFaultyMessages_data();
    void answersFaultyMessages();
    void deliversResults_data();
    void deliversResults();
    void refusesFaultyResults_data();
    void refusesFaultyResults();
    void deliversOrder();
    void deliversHeldPayment();
    void deliversErrors_data();
    void deliversErrors();
    void waitsOnAfterSenselessError();
    void visitMayEndInsideOfError();
    void followsCalls();
    void hidesSecretsInLog();
    void survivesMutatedMessages();

private:
    /// Everything that the kiosk sent in return for the messages so far.
    QList<QJsonObject> replies();

    // Declared before the connector, because members are destroyed in reverse order: the connector
    // goes while its peer still exists, the order that cleanup() keeps as well.
    std::unique_ptr<BackOfficePeer> m_peer;
    std::unique_ptr<IikoConnector> m_connector;
};

// Gives an empty object for text that is no JSON or whose top level is no object, so bare values
// such as "ok" have to be wrapped before they are parsed.
static QJsonObject parse(const QByteArray &text)
{
    return QJsonDocument::fromJson(text).object();
}

// The id is a JSON value, because it may be null as well as text. Replies are compared as whole
// objects, so an empty `data` must leave the member out rather than add an empty string.
static QJsonObject errorReply(const QJsonValue &id, int code, const QString &message, const QString &data)
{
    QJsonObject error{{"code", code}, {"message", message}};
    if (!data.isEmpty())
        error.insert("data", data);
    return {{"jsonrpc", "2.0"}, {"id", id}, {"error", error}};
}

void MessagesTest::init()
{
    // The peer comes first, since the connector needs its address.
    m_peer = std::make_unique<BackOfficePeer>();
    m_connector = std::make_unique<IikoConnector>();
    m_connector->setConnectionParams(m_peer->url(), {}, {});
    m_connector->addAuthParam("zetId", QUuid(BackOfficePeer::terminalId));
    m_connector->createConnection();
    // Runs the event loop until the link is authorised. Should that fail, the macro returns from
    // init() and Qt Test skips the test itself.
    QTRY_COMPARE(m_connector->connectionState(), ConnectionState::Authorized);
    // Drops the messages of the authorisation, which replies() would otherwise return as the first
    // ones of the test.
    m_peer->received.clear();
}

void MessagesTest::cleanup()
{
    m_connector.reset();
    m_peer.reset();
}

QList<QJsonObject> MessagesTest::replies()
{
    // Messages keep their order, so the answer to this call comes last.
    const int marker = 424242;
    // A valid call, so the connector answers it under the same id. It is also handled like any
    // other call: onRpcCafeSessionChanged is emitted for it, which followsCalls() has to reckon
    // with.
    m_peer->send(QJsonObject{{"jsonrpc", "2.0"},
                             {"id", marker},
                             {"method", "CafeSessionChanged"},
                             {"params", QJsonObject{{"state", "opening"}}}});
    QList<QJsonObject> replies;
    // Reads the whole list anew at every poll and is satisfied once the last message bears the
    // marker. A text id such as "5" gives 0 in toInt() and cannot be mistaken for it.
    const auto isAnswered = [&] {
        replies.clear();
        for (const QString &text : std::as_const(m_peer->received))
            replies.append(parse(text.toUtf8()));
        return !replies.isEmpty() && replies.last()["id"].toInt() == marker;
    };
    // Polls while events are processed, for up to 30 s. On success the last entry is the answer to
    // the marker, which is no concern of the test.
    if (QTest::qWaitFor(isAnswered, 30000))
        replies.removeLast();
    // The next call of replies() then returns only what was sent after this one.
    m_peer->received.clear();
    return replies;
}

void MessagesTest::answersFaultyMessages_data()
{
    QTest::addColumn<QString>("message");
    // An empty object stands for no reply at all.
    QTest::addColumn<QJsonObject>("reply");

    const auto invalidRequest
        = [](const QJsonValue &id, const char *data) { return errorReply(id, -32600, "Invalid Request", data); };
    // The messages carry the number 5 as their id, but error replies give it back as the text "5".
    // Successful answers keep the number, as followsCalls() shows.
    const auto notFound = [](const char *data) { return errorReply("5", -32601, "Method not found", data); };
    const auto badParams = [](const char *data) { return errorReply("5", -32602, "Invalid params", data); };

    // The closing brace is missing, so there is no message to read and no id to answer; silence is
    // expected.
    QTest::newRow("no JSON") << R"({"jsonrpc": "2.0")" << QJsonObject();
    // Valid JSON, but not an object: it counts as a message without a version, and the reply has a
    // null id.
    QTest::newRow("array") << R"([{"jsonrpc": "2.0"}])"
                           << invalidRequest(QJsonValue(), "Missing JSON-RPC version string");
    QTest::newRow("other version") << R"({"jsonrpc": "1.0", "id": 5})"
                                   << invalidRequest("5", "Invalid JSON-RPC version: 1.0");
    // The version has to be a string. The number 2.0 is refused, and the fault text ends with
    // nothing after the colon.
    QTest::newRow("version as number") << R"({"jsonrpc": 2.0, "id": "a"})"
                                       << invalidRequest("a", "Invalid JSON-RPC version: ");
    QTest::newRow("no content") << R"({"jsonrpc": "2.0", "id": 5})" << invalidRequest("5", "");
    QTest::newRow("result without id") << R"({"jsonrpc": "2.0", "result": 1})"
                                       << invalidRequest(QJsonValue(), "Result missing id");
    QTest::newRow("error without id") << R"({"jsonrpc": "2.0", "error": {}})"
                                      << invalidRequest(QJsonValue(), "Error misses id");
    // Results and errors whose id matches no open request are dropped without a reply. A null id
    // falls under this too, while a missing id, as in the two rows above, is answered with an
    // error.
    QTest::newRow("result for nobody") << R"({"jsonrpc": "2.0", "result": 1, "id": 5})" << QJsonObject();
    QTest::newRow("error for nobody") << R"({"jsonrpc": "2.0", "error": {}, "id": null})" << QJsonObject();
    QTest::newRow("unknown method") << R"({"jsonrpc": "2.0", "id": 5, "method": "menuChanged"})"
                                    << notFound("Method: 'menuChanged'");
    QTest::newRow("method without name") << R"({"jsonrpc": "2.0", "id": 5, "method": {}})" << notFound("Method: ''");
    // A known method, but one that the kiosk itself calls, so the fault differs from that of an
    // unknown name.
    QTest::newRow("method of the kiosk") << R"({"jsonrpc": "2.0", "id": 5, "method": "getDish"})"
                                         << notFound("Method getDish is not inbound");
    QTest::newRow("no params") << R"({"jsonrpc": "2.0", "id": 5, "method": "ReturnPayment"})"
                               << badParams("Method ReturnPayment missing params");
    // The params are present but are an object, where this method takes an array.
    QTest::newRow("params of wrong kind")
        << R"({"jsonrpc": "2.0", "id": 5, "method": "RemainingAmountsChanged", "params": {}})"
        << badParams("RemainingAmountsChanged bad params");
    QTest::newRow("member missing")
        << R"({"jsonrpc": "2.0", "id": 5, "method": "ReturnPayment", "params": {"userSession": 1}})"
        << badParams("ReturnPayment missing field 'code'");
    QTest::newRow("member of wrong kind")
        << R"({"jsonrpc": "2.0", "id": 5, "method": "ReturnPayment", "params": {"code": "1", "userSession": 1}})"
        << badParams("ReturnPayment field userSession has wrong type.");
    // States are compared with their case: "opening" is accepted in replies(), "Opening" is not.
    QTest::newRow("unknown state")
        << R"({"jsonrpc": "2.0", "id": 5, "method": "CafeSessionChanged", "params": {"state": "Opening"}})"
        << badParams("onCafeSessionChanged got unknown value: Opening");
}

void MessagesTest::answersFaultyMessages()
{
    QFETCH(QString, message);
    QFETCH(QJsonObject, reply);

    m_peer->send(message);
    // Compares the complete list, so a second reply would fail the test just as a wrong one would.
    QCOMPARE(replies(), reply.isEmpty() ? QList<QJsonObject>() : QList<QJsonObject>{reply});
}

void MessagesTest::deliversResults_data()
{
    QTest::addColumn<RpcMethod::Val>("method");
    QTest::addColumn<QString>("result");
    // The signature as text, made by SIGNAL(), lets signals with different parameters share one
    // column; QSignalSpy accepts this form.
    QTest::addColumn<QByteArray>("signal");
    // False for signals without a parameter, where only the emission can be checked.
    QTest::addColumn<bool>("carriesResult");

    const auto row = [](RpcMethod::Val method, const char *result, const char *signal, bool carriesResult = true) {
        QTest::newRow(qUtf8Printable(RpcMethod(method).method()))
            << method << result << QByteArray(signal) << carriesResult;
    };
    row(RpcMethod::GetDirectory, R"({"dishes": []})", SIGNAL(onRpcRequestMenu(QJsonObject)));
    row(RpcMethod::GetImageById, R"({"data": "abc"})", SIGNAL(onRpcRequestImage(QJsonObject)));
    row(RpcMethod::GetTheme, R"({"name": "lumet"})", SIGNAL(onRpcRequestTheme(QJsonObject)));
    // A null result still counts as a success and ends the request.
    row(RpcMethod::PaymentReturned, "null", SIGNAL(onRpcPaymentReturned()), false);
    // The nulls and the additional member "more" have to reach the signal too, since the test
    // compares the whole result.
    row(RpcMethod::LoyaltyIdentify,
        R"({"additionalInfo": null, "customerId": "c", "customerName": "n", "lockCode": "l", "loyaltyProvider": "p",
            "pointsEnabled": true, "verified": false, "wallet": {"balance": 12.5}, "more": 1})",
        SIGNAL(onRpcLoyaltyIdentify(QVariantMap)));
    row(RpcMethod::LoyaltyCheck, R"({"authRequiresVerification": true})", SIGNAL(onRpcLoyaltyCheck(QVariantMap)));
    row(RpcMethod::LoyaltyRequestCode, R"({"codeType": "sms"})", SIGNAL(onRpcLoyaltyRequestCode(QVariantMap)));
    row(RpcMethod::LoyaltyVerifyCode, R"("ok")", SIGNAL(onRpcLoyaltyVerifyCode()), false);
    row(RpcMethod::LoyaltyRegister, R"("ok")", SIGNAL(onRpcLoyaltyRegister()), false);
    row(RpcMethod::LoyaltyLogout, R"("ok")", SIGNAL(onRpcLoyaltyLogout()), false);
    row(RpcMethod::HoldAuth,
        R"({"additionalInfo": null, "extPaymentValidate": null, "maxSum": 1, "paymentSystemKey": "gift", "points": 2,
            "pointsEquiv": 3})",
        SIGNAL(onRpcHoldAuth(QVariantMap)));
    row(RpcMethod::CancelPayment, R"("ok")", SIGNAL(onRpcCancelPayment()), false);
    row(RpcMethod::SubmitBasket, R"({"orderInfo": {"number": "17"}, "revision": "3"})",
        SIGNAL(onRpcSubmitBasket(QVariantMap)));
    row(RpcMethod::NotifyOnReady, "true", SIGNAL(onRpcNotifyOnReady()), false);
    row(RpcMethod::AddPayment, R"("ok")", SIGNAL(onRpcAddPayment()), false);
    row(RpcMethod::GetDish, R"({"dish": {}, "products": []})", SIGNAL(onRpcRequestDish(QVariantMap)));
    row(RpcMethod::AddCoupon, R"({"additionalInfo": []})", SIGNAL(onRpcAddCoupon(QVariantMap)));
    row(RpcMethod::ResendOrder, R"("session")", SIGNAL(onRpcResendOrder(QString)));
    row(RpcMethod::SelectOffers, R"("ok")", SIGNAL(onRpcSelectOffers()), false);
}

void MessagesTest::deliversResults()
{
    QFETCH(RpcMethod::Val, method);
    QFETCH(QString, result);
    QFETCH(QByteArray, signal);
    QFETCH(bool, carriesResult);
    // The result is wrapped in an object because parse() returns nothing but objects: "ok" is read
    // as {"result": "ok"} and then taken out again.
    const QJsonValue value = parse("{\"result\": " + result.toUtf8() + "}")["result"];
    QSignalSpy spy(m_connector.get(), signal);

    // The peer answers a method with the value stored under its name, so this must be in place
    // before the request goes out.
    m_peer->answers[RpcMethod(method).method()] = value;
    m_connector->reqWrapper(method, RpcMethod(method).hasParams() ? QVariantMap{{"userSession", "s1"}} : QVariantMap());
    QTRY_COMPARE(spy.count(), 1);
    // The signals carry a QJsonObject, a QVariantMap or a QString; turning each back into a JSON
    // value allows one comparison for all of them.
    if (carriesResult)
        QCOMPARE(QJsonValue::fromVariant(spy.first().value(0)), value);
}

void MessagesTest::refusesFaultyResults_data()
{
    QTest::addColumn<RpcMethod::Val>("method");
    QTest::addColumn<QString>("result");
    QTest::addColumn<QString>("fault");

    // Takes the sum, the key and the members of transactionData, in this order. The sum has no
    // quotes: held.arg("10.5", "gift", rrn) gives the number 10.5.
    const QString held = R"({"approvedSum": %1, "paymentSystemKey": "%2", "receipt": null, "transactionData": {%3}})";
    const QString rrn = R"("RRN": "1")";
    QTest::newRow("wrong kind") << RpcMethod::HoldPayment << "[]"
                                << "holdPayment bad result";
    QTest::newRow("member missing") << RpcMethod::HoldPayment << "{}"
                                    << "holdPayment missing field 'approvedSum'";
    // From here to the row without an RRN all members are present and only a value is
    // unacceptable: a sum of 0, a fraction, an empty key or empty transaction data. They share one
    // fault text.
    QTest::newRow("sum of 0") << RpcMethod::HoldPayment << held.arg("0", "gift", rrn) << "HoldPayment bad params";
    QTest::newRow("sum with fraction") << RpcMethod::HoldPayment << held.arg("10.5", "gift", rrn)
                                       << "HoldPayment bad params";
    QTest::newRow("no key") << RpcMethod::HoldPayment << held.arg("100", "", rrn) << "HoldPayment bad params";
    QTest::newRow("no RRN") << RpcMethod::HoldPayment << held.arg("100", "gift", "") << "HoldPayment bad params";
    // The order number has to be a string, so the number 17 is refused although the member is
    // there.
    QTest::newRow("no order number") << RpcMethod::Finalize << R"({"orderInfo": {"number": 17}})"
                                     << "Method CreateOrder has bad order number or field is missing";
}

void MessagesTest::refusesFaultyResults()
{
    QFETCH(RpcMethod::Val, method);
    QFETCH(QString, result);
    QFETCH(QString, fault);
    const bool isOrder = method == RpcMethod::Finalize;
    // The rows use just two methods, and each has an error signal of its own. A row with a third
    // method needs its signal chosen here.
    QSignalSpy failed(m_connector.get(),
                      isOrder ? &IikoConnector::onRpcFinalizeError : &IikoConnector::onRpcHoldPaymentError);

    m_connector->reqWrapper(method, {{"userSession", "s1"}});
    // Nothing is stored in the peer's answers, so the request stays open and shows up here with
    // the id that the faulty result must bear.
    const QList<QJsonObject> requests = replies();
    QCOMPARE(requests.size(), 1);
    const QString id = requests.first()["id"].toString();
    const QString answer = QStringLiteral(R"({"jsonrpc": "2.0", "id": "%1", "result": %2})").arg(id, result);
    m_peer->send(answer);
    m_peer->send(answer); // by now the request is over

    // One reply for two identical answers: the first ends the request, and the second is then a
    // result for nobody and is ignored.
    QCOMPARE(replies(), QList<QJsonObject>{errorReply(id, -32602, "Invalid params", fault)});
    QCOMPARE(failed.count(), 1);
    // The kiosk's own code for a refused result, unlike the -32602 that goes to the back office.
    QCOMPARE(failed.first().value(0).toInt(), 501);
}

void MessagesTest::deliversOrder()
{
    // Of the seven entries only the first and the last become actions. The lower-case "print", the
    // prefixed "Action::Print", the Banner, the Popup without a DataType and the bare 7 are left
    // out, without costing the order its other data.
    m_peer->answers["finalize"] = parse(R"({"orderInfo": {
        "number": "A17", "requiresProduction": true, "finalScreenImageData": "data:image/png;base64,AAAA",
        "additionalInfo": [
            {"Operation": "Print", "DataType": "Qr", "Data": "https://example.com/ü", "Header": "h", "Footer": "f"},
            {"Operation": "print", "DataType": "Qr"},
            {"Operation": "Action::Print", "DataType": "Qr"},
            {"Operation": "Display", "Type": "Banner", "DataType": "Text"},
            {"Operation": "Display", "Type": "Popup"},
            7,
            {"Operation": "Display", "Type": "AwardProductPopup", "DataType": "Product", "Data": "uuid"}]}})");
    OrderData order;
    connect(m_connector.get(), &IikoConnector::onRpcFinalize, this, [&](const OrderData &data) { order = data; });

    m_connector->reqWrapper(RpcMethod::Finalize, {{"userSession", "s1"}});
    // The lambda assigns the whole order at once, so when the number is there, so are the members
    // checked below.
    QTRY_COMPARE(order.number, QStringLiteral("A17"));
    QVERIFY(order.requiresProduction);
    QCOMPARE(order.finalScreenImageData, QStringLiteral("data:image/png;base64,AAAA"));
    QCOMPARE(order.actions.size(), 2);
    // The order carries plain pointers that the receiver has to delete. They are taken over only
    // after the size check, which returns if there are fewer than two.
    const std::unique_ptr<Action> print(order.actions.at(0));
    const std::unique_ptr<Action> award(order.actions.at(1));
    QCOMPARE(print->actionType(), Action::OpType::Print);
    // The entry has no "Type"; a Print action is then expected to be a receipt.
    QCOMPARE(print->formatType(), Action::FormatType::Receipt);
    QCOMPARE(print->actionDataType(), Action::DataType::Qr);
    // The data arrives as UTF-8 bytes, in which the "ü" takes two.
    QCOMPARE(print->actionData(), QByteArray("https://example.com/ü"));
    QCOMPARE(print->header(), QStringLiteral("h"));
    QCOMPARE(print->footer(), QStringLiteral("f"));
    QCOMPARE(award->actionType(), Action::OpType::Display);
    QCOMPARE(award->formatType(), Action::FormatType::AwardProductPopup);
    QCOMPARE(award->actionDataType(), Action::DataType::Product);
}

void MessagesTest::deliversHeldPayment()
{
    QList<PaymentData> payments;
    connect(m_connector.get(), &IikoConnector::onRpcHoldPayment, this,
            [&](const PaymentData &payment) { payments.append(payment); });

    // More hundredths than 32 bits hold: no rare sum in some currencies.
    QJsonObject result = parse(R"({"approvedSum": 5000000000, "paymentSystemKey": "gift",
        "transactionData": {"RRN": "0042"}, "receipt": {"template": "gift.txt", "arguments": {"card": "12", "left": 5}}})");
    m_peer->answers["holdPayment"] = result;
    m_connector->rpcHoldPayment({{"userSession", "s1"}});
    QTRY_COMPARE(payments.size(), 1);
    QCOMPARE(payments.first().name, QStringLiteral("gift"));
    QCOMPARE(payments.first().amount, 5000000000LL);
    // The RRN stays text, so its leading zeros are kept.
    QCOMPARE(payments.first().transactionData, QVariantMap({{"RRN", "0042"}}));
    QVERIFY(payments.first().hasReceipt);
    QCOMPARE(payments.first().receiptTemplate, QStringLiteral("gift.txt"));
    // Receipt arguments are all strings: the number 5 arrives as "5".
    QCOMPARE(payments.first().receiptArgs, StringMap({{"card", "12"}, {"left", "5"}}));

    // The member stays but becomes null, which means a payment without a receipt and not a fault.
    result["receipt"] = QJsonValue();
    m_peer->answers["holdPayment"] = result;
    m_connector->rpcHoldPayment({{"userSession", "s1"}});
    QTRY_COMPARE(payments.size(), 2);
    QVERIFY(!payments.last().hasReceipt);
}

void MessagesTest::deliversErrors_data()
{
    QTest::addColumn<QString>("error");
    QTest::addColumn<int>("code");
    // Empty where the error must not block the terminal.
    QTest::addColumn<QString>("blockedWith");

    QTest::newRow("code") << R"({"code": 1005, "message": "No such dish"})" << 1005 << "";
    // 1.5 is no whole number, so the signal carries 500 in its place.
    QTest::newRow("no code") << R"({"code": 1.5})" << 500 << "";
    // Here it is the message text that blocks the terminal, not the code: the row "code" has the
    // same 1005 and blocks nothing. The reason shown joins message and data with ". ".
    QTest::newRow("internal error") << R"({"code": 1005, "message": "Internal Error", "data": "Disk full"})" << 1005
                                    << "Internal Error. Disk full";
}

void MessagesTest::deliversErrors()
{
    QFETCH(QString, error);
    QFETCH(int, code);
    QFETCH(QString, blockedWith);
    QSignalSpy failed(m_connector.get(), &IikoConnector::onRpcSubmitBasketError);
    QSignalSpy blocked(m_connector.get(), &IikoConnector::onBlockTerminal);

    m_connector->reqWrapper(RpcMethod::SubmitBasket, {{"revision", "1"}});
    // The peer has no stored answer for this method, so the request is still open and its id can
    // be used for the error.
    const QString id = replies().value(0)["id"].toString();
    m_peer->send(QStringLiteral(R"({"jsonrpc": "2.0", "id": "%1", "error": %2})").arg(id, error));

    QTRY_COMPARE(failed.count(), 1);
    QCOMPARE(failed.first().value(0).toInt(), code);
    QCOMPARE(blocked.count(), blockedWith.isEmpty() ? 0 : 1);
    if (!blockedWith.isEmpty()) {
        QCOMPARE(blocked.first().value(0).value<DisabledReason>(), PluginInternalError);
        QCOMPARE(blocked.first().value(1).toString(), blockedWith);
    }
}

void MessagesTest::waitsOnAfterSenselessError()
{
    QSignalSpy done(m_connector.get(), &IikoConnector::onRpcSelectOffers);
    m_connector->rpcSelectOffers({{"userSession", "s1"}});
    const QString id = replies().value(0)["id"].toString();
    // The error is a string instead of an object. It must not end the request, or the proper
    // result sent next under the same id would find nobody waiting.
    m_peer->send(QJsonObject{{"jsonrpc", "2.0"}, {"id", id}, {"error", "busy"}});
    m_peer->send(QJsonObject{{"jsonrpc", "2.0"}, {"id", id}, {"result", "ok"}});
    QTRY_COMPARE(done.count(), 1);
}

void MessagesTest::visitMayEndInsideOfError()
{
    QSignalSpy failed(m_connector.get(), &IikoConnector::onRpcSelectOffersError);
    // Ends the visit from within the signal, while the connector is still busy with the error that
    // caused it.
    connect(m_connector.get(), &IikoConnector::onBlockTerminal, m_connector.get(), &IikoConnector::userSessionReset);
    m_connector->rpcSelectOffers({{"userSession", "s1"}});
    // replies() runs before send(), as its value is part of the argument, so the id is known when
    // the error goes out.
    m_peer->send(QJsonObject{
        {"jsonrpc", "2.0"}, {"id", replies().value(0)["id"]}, {"error", QJsonObject{{"message", "Internal Error"}}}});
    // Also makes sure that the error has been handled before the count below is read. The reset
    // has dropped the request, hence no onRpcSelectOffersError.
    QCOMPARE(replies(), QList<QJsonObject>());
    QCOMPARE(failed.count(), 0);
}

void MessagesTest::followsCalls()
{
    QSignalSpy blocked(m_connector.get(), &IikoConnector::onBlockTerminal);
    QSignalSpy unblocked(m_connector.get(), &IikoConnector::onUnblockTerminal);
    QSignalSpy refund(m_connector.get(), &IikoConnector::onReturnPayment);
    QSignalSpy amounts(m_connector.get(), &IikoConnector::onRpcRemainingAmountsChanged);
    QSignalSpy shift(m_connector.get(), &IikoConnector::onRpcCafeSessionChanged);
    QSignalSpy menu(m_connector.get(), &IikoConnector::menuUpdatedChanged);
    QSignalSpy theme(m_connector.get(), &IikoConnector::themeUpdatedChanged);
    // Puts both flags at false first, so that the calls below have something to change. Each spy
    // thus holds false at index 0, and the true that is checked sits at index 1.
    m_connector->update_menuUpdated(false);
    m_connector->update_themeUpdated(false);

    m_peer->call("BlockTerminal");
    m_peer->call("ReturnPayment", QJsonObject{{"userSession", "s1"}, {"code", "123"}});
    m_peer->call("RemainingAmountsChanged", QJsonArray{1});
    m_peer->call("MenuChanged");
    m_peer->call("ThemeChanged");
    // None of the five calls gets a reply. Once this returns they have all been handled, so the
    // spies can be read without waiting.
    QCOMPARE(replies(), QList<QJsonObject>());
    QCOMPARE(blocked.value(0).value(0).value<DisabledReason>(), BlockedFromPos);
    QCOMPARE(refund.value(0), QVariantList({"s1", "123"}));
    QCOMPARE(amounts.value(0).value(0).toJsonArray(), QJsonArray{1});
    QCOMPARE(menu.value(1).value(0).toBool(), true);
    QCOMPARE(theme.value(1).value(0).toBool(), true);

    // A new authorisation tells the back office whether the terminal is blocked, which makes the
    // remembered state visible from outside.
    m_connector->rpcAuthorize();
    QTRY_COMPARE(m_peer->last("Authorize")["params"].toObject()["terminalBlocked"].toBool(), true);
    m_peer->call("UnblockTerminal");
    // Waits for the unblocking before authorising again; otherwise the request could still report
    // the old state.
    QTRY_COMPARE(unblocked.count(), 1);
    QCOMPARE(unblocked.first().value(0).value<DisabledReason>(), BlockedFromPos);
    m_connector->rpcAuthorize();
    QTRY_COMPARE(m_peer->last("Authorize")["params"].toObject()["terminalBlocked"].toBool(), false);
    // The Authorize requests would otherwise be returned by the next replies().
    m_peer->received.clear();

    // The marker call of the earlier replies() has left an entry of its own here.
    shift.clear();
    m_peer->call("CafeSessionChanged", QJsonObject{{"state", "closing"}});
    QCOMPARE(replies(), QList<QJsonObject>{parse(R"({"jsonrpc": "2.0", "id": 5, "result": "GotIt"})")});
    // The false comes from "closing", the true from the "opening" of the marker call inside
    // replies().
    QCOMPARE(shift, QList<QVariantList>({{false}, {true}}));

    // The captured flag is true for the first ReopenShift and false from then on, so the first
    // call is answered with "Success" and the second with error 2. The additional report in each
    // run finds no open call and must send nothing, which leaves two replies.
    connect(m_connector.get(), &IikoConnector::onReopenShift, this, [this, success = true]() mutable {
        m_connector->rpcShiftReopened(std::exchange(success, false));
        m_connector->rpcShiftReopened(true); // nobody has asked for this one
    });
    m_peer->call("ReopenShift");
    m_peer->call("ReopenShift");
    QCOMPARE(replies(),
             QList<QJsonObject>({parse(R"({"jsonrpc": "2.0", "id": 5, "result": "Success"})"),
                                 errorReply("5", 2, "Reopen shift failed", "Could not reopen shift")}));
}

// Outside of the test because a message handler is a plain function pointer, and a lambda that
// captures anything cannot become one.
static QString logged;

void MessagesTest::hidesSecretsInLog()
{
    // Switches on the debug lines that show the packets, as these are what the test reads.
    QLoggingCategory::setFilterRules("zet.iikoconnector.packet.debug=true");
    logged.clear();
    const QtMessageHandler handler = qInstallMessageHandler(
        [](QtMsgType, const QMessageLogContext &, const QString &line) { logged += line + '\n'; });

    const QString secret = "79161234567";
    // Secrets may come in results as well as in requests, so these two answers carry one too.
    m_peer->answers["GenerateTempCode"] = secret;
    m_peer->answers["finalize"]
        = QJsonObject{{"orderInfo", QJsonObject{{"number", "1"}, {"finalScreenImageData", secret}}}};
    m_connector->reqWrapper(RpcMethod::GenerateTempCode); // its answer is sent on with "Register"
    m_connector->reqWrapper(RpcMethod::Authorize, {{"zetId", secret}});
    m_connector->reqWrapper(RpcMethod::Finalize, {{"userSession", "s1"}});
    m_connector->rpcLoyaltyVerifyCode({{"identifier", secret}, {"verificationCode", secret}});
    m_connector->rpcHoldAuth({{"extPaymentId", secret}, {"extPaymentPass", secret}});
    m_connector->rpcHoldPayment({{"walletId", secret}});
    m_connector->reqWrapper(RpcMethod::NotifyOnReady, {{"notifyId", secret}});
    m_connector->reqWrapper(RpcMethod::AddCoupon, {{"type", "coupon"}, {"value", secret}});
    // The code is sent as a number here, so hiding it cannot depend on the value being a string.
    m_peer->call("ReturnPayment", QJsonObject{{"userSession", "s1"}, {"code", secret.toDouble()}});
    // The method is unknown and the members sit in an object within an array, so they have to be
    // hidden by their names at any such depth.
    m_peer->call("Unknown", QJsonArray{QJsonObject{{"customerEmail", secret}, {"customerPhone", secret}}});
    // With neither id nor method, nothing tells what the result belongs to; it has to be hidden
    // all the same.
    m_peer->send(QJsonObject{{"jsonrpc", "2.0"}, {"result", secret}});
    // The counterpart: this revision is no secret and must stay readable, so hiding everything
    // would fail the test.
    m_connector->reqWrapper(RpcMethod::SubmitBasket, {{"revision", "1"}});
    // Called only for its wait: the messages above have to be sent, received and logged before the
    // handler is put back.
    replies();

    // Put back before the checks, because a failed QVERIFY returns at once and would leave the
    // handler in place for later tests.
    qInstallMessageHandler(handler);
    QLoggingCategory::setFilterRules({});
    // Shows that the packets were logged at all; an empty log would pass the checks for the
    // secret.
    QVERIFY(logged.contains(R"("verificationCode":"hidden")"));
    QVERIFY(logged.contains(R"("params":{"revision":"1"})"));
    QVERIFY2(!logged.contains(secret), qUtf8Printable(logged));
    QVERIFY2(!logged.contains(QUuid(BackOfficePeer::terminalId).toString(QUuid::WithoutBraces)),
             qUtf8Printable(logged));
}

/// One change to a message: some member gets another value, or the text itself is damaged.
static QString mutated(const QJsonObject &message, QRandomGenerator &random)
{
    // Signs that mean something in JSON, so that one of them in a random place is likely to change
    // the structure.
    static const QString signs = "{}[]\",:\\0e-";
    // Covers each kind of JSON value, with awkward ones among them: 1e300 exceeds every integer
    // type, 0.5 is no whole number, and "%1%s{" holds placeholders of QString::arg() and printf.
    static const QJsonArray values{QJsonValue(), true, -1,           1e300,         0.5,          "",
                                   "%1%s{",      "2",  QJsonArray(), QJsonArray{1}, QJsonObject()};
    // A lambda cannot name itself, so it is passed to itself as `self`. In a filled object it goes
    // on to a random member in 3 of 4 cases; otherwise the value is replaced. Of the members
    // reached, 1 in 4 is removed, so a message loses a top-level member in 3/4 * 1/4 = 3/16 of
    // these runs. Arrays are replaced whole.
    const auto replaceSomewhere = [&](const auto &self, const QJsonValue &value) -> QJsonValue {
        if (value.isObject() && !value.toObject().isEmpty() && random.bounded(4) != 0) {
            QJsonObject object = value.toObject();
            const QString key = object.keys().at(random.bounded(object.size()));
            if (random.bounded(4) == 0)
                object.remove(key);
            else
                object[key] = self(self, object[key]);
            return object;
        }
        return values.at(random.bounded(values.size()));
    };

    // Two of three messages stay well-formed JSON with wrong content. If the message itself was
    // replaced by something other than an object, toObject() turns it into {}.
    if (random.bounded(3) != 0)
        return QJsonDocument(replaceSomewhere(replaceSomewhere, message).toObject()).toJson(QJsonDocument::Compact);
    QString text = QJsonDocument(message).toJson(QJsonDocument::Compact);
    // Even an empty object is written as "{}", so the bound is never 0.
    const int from = random.bounded(text.size());
    switch (random.bounded(3)) {
    case 0:
        // Takes out 1 to 10 characters, or fewer where the text ends sooner.
        return text.remove(from, 1 + random.bounded(10));
    case 1:
        // Stays below the surrogates, which start at 0xd800, so the new character is valid on its
        // own.
        return text.replace(from, 1, QChar(random.bounded(0xd800)));
    default: // no copied pieces: Qt's JSON reader leaks an object that comes twice under one key
        return text.insert(from, signs.at(random.bounded(signs.size())));
    }
}

void MessagesTest::survivesMutatedMessages()
{
    // Sound results for the four methods that each round requests, kept here instead of in the
    // peer's answers so that they can be damaged before they are sent.
    QMap<QString, QJsonValue> results{
        {"finalize", parse(R"({"orderInfo": {"number": "1", "requiresProduction": true, "additionalInfo":
            [{"Operation": "Print", "DataType": "Text", "Data": "a"}], "finalScreenImageData": "a,b"}})")},
        {"holdPayment", parse(R"({"approvedSum": 100, "paymentSystemKey": "gift", "transactionData": {"RRN": "1"},
            "receipt": {"template": "t", "arguments": {"a": "b"}}})")},
        {"GetDirectory", parse(R"({"dishes": []})")},
        {"resendOrder", "session"}};
    const QList<QJsonObject> calls{
        parse(R"({"jsonrpc": "2.0", "id": 1, "method": "CafeSessionChanged", "params": {"state": "opening"}})"),
        parse(R"({"jsonrpc": "2.0", "method": "ReturnPayment", "params": {"code": "1", "userSession": "s"}})"),
        parse(R"({"jsonrpc": "2.0", "method": "RemainingAmountsChanged", "params": [{"id": "a"}]})"),
        parse(R"({"jsonrpc": "2.0", "id": 2, "method": "ReopenShift"})")};
    // Thousands of log lines are written, and nobody reads them.
    QLoggingCategory::setFilterRules("zet.iikoconnector.packet.debug=true");
    const QtMessageHandler handler
        = qInstallMessageHandler([](QtMsgType, const QMessageLogContext &, const QString &) {});
    // Restores the log on every way out, including the early return of a failed check.
    const auto restoreLog = qScopeGuard([handler] {
        qInstallMessageHandler(handler);
        QLoggingCategory::setFilterRules({});
    });
    // Damaged orders can still be accepted, and their actions belong to the receiver.
    connect(m_connector.get(), &IikoConnector::onRpcFinalize, this,
            [](const OrderData &order) { qDeleteAll(order.actions); });
    QSignalSpy lost(m_connector.get(), &IikoConnector::connectionLost);

    // A fixed seed gives the same sequence of numbers in every run, which helps to repeat a
    // failure.
    QRandomGenerator random(20240607);
    connect(m_peer.get(), &BackOfficePeer::messageReceived, this, [&](const QJsonObject &request) {
        const QString method = request["method"].toString();
        // Passes over messages without a listed method, such as the connector's replies to the
        // damaged calls.
        if (!results.contains(method))
            return;
        QJsonObject answer{{"jsonrpc", "2.0"}, {"id", request["id"]}, {"result", results[method]}};
        // One answer in four becomes an error, with the message that blocks the terminal, before
        // it is damaged in turn.
        if (random.bounded(4) == 0) {
            answer.remove("result");
            answer["error"] = QJsonObject{{"code", 1}, {"message", "Internal Error"}, {"data", "d"}};
        }
        m_peer->send(mutated(answer, random));
        m_peer->send(mutated(calls.at(random.bounded(calls.size())), random));
        // The last request of a round. The undamaged call follows all damaged messages, and since
        // messages keep their order, its signal shows that the connector has got through them.
        if (method == "resendOrder")
            m_peer->call("UnblockTerminal");
    });
    QSignalSpy roundEnded(m_connector.get(), &IikoConnector::onUnblockTerminal);
    // 500 rounds of 4 requests, with a damaged answer and a damaged call for each, make 4000
    // damaged messages.
    for (int round = 0; round < 500; ++round) {
        m_connector->reqWrapper(RpcMethod::Finalize, {{"userSession", "s1"}});
        m_connector->rpcHoldPayment({{"userSession", "s1"}});
        m_connector->reqWrapper(RpcMethod::GetDirectory);
        m_connector->reqWrapper(RpcMethod::ResendOrder, {{"order", "1"}});
        // The round ends even if no answer could be matched to its request, because only the final
        // call is waited for.
        QVERIFY(roundEnded.wait(30000));
    }
    // The lambda refers to locals of this function, while the peer lives on until cleanup().
    m_peer->disconnect(this);

    QCOMPARE(lost.count(), 0);
    // An ordinary request over the same link has to succeed still; surviving means more than not
    // crashing.
    QSignalSpy done(m_connector.get(), &IikoConnector::onRpcAddPayment);
    m_peer->answers["addPayment"] = "ok";
    m_connector->reqWrapper(RpcMethod::AddPayment, {{"userSession", "s1"}});
    QTRY_COMPARE(done.count(), 1);
}

// Provides a main() with a QCoreApplication, so the event loop runs without a display. The
// included moc output is needed because the class with Q_OBJECT is defined in a source file.
QTEST_GUILESS_MAIN(MessagesTest)
#include "messagestest.moc"
