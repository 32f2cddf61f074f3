/*
 * Builds the table that describes the methods exchanged with the back office, and looks methods up
 * by wire name. allMethods() lists one ReqType per method, whose constructor checks the
 * description against itself before storing it. RpcMethod::methods holds the result, which the
 * accessors of RpcMethod read. The groups of an entry say which events or newer requests end a
 * request that still waits for its answer.
 */
#include "rpcmethod.h"

Q_LOGGING_CATEGORY(RpcMethodLogCat, "zet.rpcmethod")

ReqType::ReqType(const QString &name, const ReqData &data, const Types &types, const QMap<QString, Types> &fields)
{
    // AddMessage is outbound with params but no result, so hasPayload is false for it, hasAny is
    // true, and its empty list of kinds passes the check.
    const bool hasPayload = data.inbound ? data.hasParams : data.hasResult;
    const bool hasAny = data.hasParams || data.hasResult;
    // Two contradictions are refused: a payload without kinds, and kinds for a method that has
    // neither params nor result. MenuChanged, with no payload and no kinds, passes.
    if ((hasPayload && types.isEmpty()) || (!hasAny && !types.isEmpty())) {
        qCritical("Method %s description and given parameters don't match. Has Params/Result: %s , Params field types "
                  "list is empty: %s",
                  qUtf8Printable(name), hasAny ? "true" : "false", types.isEmpty() ? "true" : "false");
        // The object keeps its default members, so its name stays empty and fromName() does not
        // find the method by its wire name.
        return;
    }
    if (data.inbound && data.hasResult) {
        qCritical("Method %s description is invalid. Method can't be inbound and have result", qUtf8Printable(name));
        return;
    }
    // Copies only the ReqData base. It comes after both checks, so a refused description is not
    // left half filled.
    static_cast<ReqData &>(*this) = data;
    this->name = name;
    this->types = types;
    this->fields = fields;
}

// Goes through the table entry by entry, because the hash is keyed by number and not by name. The
// comparison is case-sensitive: "finalize" gives Finalize, while "Finalize" gives None.
RpcMethod RpcMethod::fromName(const QString &name)
{
    for (auto method = methods.cbegin(); method != methods.cend(); ++method) {
        if (method->name == name)
            return method.key();
    }
    return None;
}

// An entry reads as number, wire name, ReqData, kinds of the payload and its required members. A
// new Val needs an entry here: without one, type() returns an empty description and fromName()
// cannot return it.
static QHash<RpcMethod::Val, ReqType> allMethods()
{
    using Rpc = RpcMethod;
    constexpr auto Null = QJsonValue::Null;
    constexpr auto Bool = QJsonValue::Bool;
    constexpr auto Number = QJsonValue::Double;
    constexpr auto String = QJsonValue::String;
    constexpr auto Array = QJsonValue::Array;
    constexpr auto Object = QJsonValue::Object;

    // The method's own number is not among these groups: a second getDish leaves the first one
    // waiting, whereas a second SubmitBasket replaces the first.
    const ReqData visitRequest{.hasParams = true, .hasResult = true, .groups = {Rpc::UserSession}};
    // These outlive the visit: what they undo or report must reach the back office in any case.
    const ReqData lastingRequest{.hasParams = true, .hasResult = true};
    // An answer does not say whose account or which code it is about. So a step of a log-in waits only until the guest
    // takes it again, or an earlier one.
    const auto loginStep = [](const QVector<quint8> &endedBy) {
        // UserSession is added to each step, so the end of the visit ends it too. LoyaltyIdentify
        // gets the groups 19, 18 and 155: a new loyaltyCheck, a new loyaltyIdentify or the end of
        // the visit stops the wait.
        return ReqData{.hasParams = true, .hasResult = true, .groups = endedBy + QVector<quint8>{Rpc::UserSession}};
    };
    const ReqData call{.inbound = true, .notification = true, .hasParams = true};
    const ReqData bareCall{.inbound = true, .notification = true};

    // Method numbers and events share the quint8 values in the groups. Methods run from 1 to 33
    // and events from 155, so a new method must stay below 155.
    return {
        {Rpc::GenerateTempCode,
         {"GenerateTempCode",
          {.hasResult = true, .groups = {Rpc::Connection, Rpc::GenerateTempCode, Rpc::Authorize}},
          {String}}},
        {Rpc::Register,
         {"Register",
          {.hasParams = true, .hasResult = true, .groups = {Rpc::Connection, Rpc::Register, Rpc::Authorize}},
          {String}}},
        {Rpc::Authorize,
         {"Authorize",
          {.hasParams = true, .hasResult = true, .groups = {Rpc::Connection, Rpc::Authorize, Rpc::Authorization}},
          {Object},
          {{"LoyaltyProvider", {String, Null}},
           {"Major", {Number}},
           {"Minor", {Number}},
           {"Patch", {Number}},
           {"Revision", {Number}},
           {"SessionState", {Bool}},
           {"WorkingMode", {Number}}}}},
        {Rpc::GetDirectory, {"GetDirectory", {.hasResult = true, .groups = {Rpc::Connection}}, {Object}}},
        {Rpc::GetImageById,
         {"GetImageById", {.hasParams = true, .hasResult = true, .groups = {Rpc::Connection}}, {Object}}},
        {Rpc::GetTheme, {"GetTheme", {.hasResult = true, .groups = {Rpc::Connection}}, {Object}}},
        {Rpc::Finalize,
         {"finalize",
          {.hasParams = true, .hasResult = true, .groups = {Rpc::UserSession, Rpc::Finalize}},
          {Object},
          {{"orderInfo", {Object}}}}},
        {Rpc::RemainingAmountsChanged, {"RemainingAmountsChanged", call, {Array}}},
        {Rpc::AddMessage, {"AddMessage", {.notification = true, .hasParams = true}}},
        {Rpc::CafeSessionChanged, {"CafeSessionChanged", call, {Object}, {{"state", {String}}}}},
        {Rpc::MenuChanged, {"MenuChanged", bareCall}},
        {Rpc::ThemeChanged, {"ThemeChanged", bareCall}},
        {Rpc::ReturnPayment, {"ReturnPayment", call, {Object}, {{"code", {String}}, {"userSession", {String}}}}},
        {Rpc::PaymentReturned, {"PaymentReturned", lastingRequest, {Null}}},
        {Rpc::BlockTerminal, {"BlockTerminal", bareCall}},
        {Rpc::UnblockTerminal, {"UnblockTerminal", bareCall}},
        {Rpc::ReopenShift, {"ReopenShift", bareCall}},
        {Rpc::LoyaltyIdentify,
         {"loyaltyIdentify",
          loginStep({Rpc::LoyaltyCheck, Rpc::LoyaltyIdentify}),
          {Object},
          {{"additionalInfo", {Array, Null}},
           {"customerId", {String}},
           {"customerName", {String}},
           {"lockCode", {String}},
           {"loyaltyProvider", {String}},
           {"pointsEnabled", {Bool}},
           {"verified", {Bool}},
           {"wallet", {Object, Null}}}}},
        {Rpc::LoyaltyCheck,
         {"loyaltyCheck", loginStep({Rpc::LoyaltyCheck}), {Object}, {{"authRequiresVerification", {Bool}}}}},
        {Rpc::LoyaltyRequestCode,
         {"loyaltyRequestCode",
          loginStep({Rpc::LoyaltyCheck, Rpc::LoyaltyRequestCode}),
          {Object},
          {{"codeType", {String}}}}},
        {Rpc::LoyaltyVerifyCode,
         {"loyaltyVerifyCode",
          loginStep({Rpc::LoyaltyCheck, Rpc::LoyaltyRequestCode, Rpc::LoyaltyVerifyCode}),
          {String}}},
        {Rpc::LoyaltyRegister, {"loyaltyRegister", loginStep({Rpc::LoyaltyCheck, Rpc::LoyaltyRegister}), {String}}},
        {Rpc::LoyaltyLogout, {"loyaltyLogout", lastingRequest, {String}}},
        {Rpc::HoldPayment,
         {"holdPayment",
          {.hasParams = true, .hasResult = true, .groups = {Rpc::UserSession, Rpc::HoldPayment}},
          {Object},
          {{"approvedSum", {Number}},
           {"paymentSystemKey", {String}},
           {"receipt", {Null, Object}},
           {"transactionData", {Object}}}}},
        {Rpc::HoldAuth,
         {"holdAuth",
          // A guest who asks again does not want the payment that was asked for before.
          {.hasParams = true, .hasResult = true, .groups = {Rpc::UserSession, Rpc::HoldAuth}},
          {Object},
          {{"additionalInfo", {Object, Null}},
           {"extPaymentValidate", {String, Null}},
           {"maxSum", {Number}},
           {"paymentSystemKey", {String}},
           {"points", {Number}},
           {"pointsEquiv", {Number}}}}},
        {Rpc::CancelPayment, {"cancelPayment", lastingRequest, {String}}},
        {Rpc::SubmitBasket,
         {"SubmitBasket",
          {.hasParams = true, .hasResult = true, .groups = {Rpc::UserSession, Rpc::SubmitBasket}},
          {Object},
          {{"orderInfo", {Object}}, {"revision", {String}}}}},
        {Rpc::NotifyOnReady,
         {"notifyOnReady",
          {.hasParams = true, .hasResult = true, .groups = {Rpc::UserSession, Rpc::NotifyOnReady}},
          {Bool}}},
        {Rpc::AddPayment, {"addPayment", visitRequest, {String}}},
        {Rpc::GetDish, {"getDish", visitRequest, {Object}, {{"dish", {Object}}, {"products", {Array}}}}},
        {Rpc::AddCoupon, {"addCoupon", visitRequest, {Object}, {{"additionalInfo", {Array}}}}},
        {Rpc::ResendOrder, {"resendOrder", lastingRequest, {String}}},
        {Rpc::SelectOffers, {"selectOffers", visitRequest, {String}}},
    };
}

// Filled before main() runs, so a refused description is reported before main() installs its
// message handler. Static initialisers in other source files must not read the table, as the order
// between files is not fixed.
const QHash<RpcMethod::Val, ReqType> RpcMethod::methods = allMethods();
