/*
 * Builds JSON-RPC 2.0 messages as compact UTF-8 text. Each public function gathers its own
 * members, and `toMessage` adds the version and serialises them.
 */
#include "jsonrpc.h"

#include <QJsonDocument>
#include <QJsonObject>

struct ErrorText {
    int code;
    const char *message;
};

// The negative codes are those of the JSON-RPC standard, 1 and 2 are the application's own. The
// last return serves values outside the enumeration.
static ErrorText errorText(JsonRPC::Error error)
{
    switch (error) {
    case JsonRPC::ParseError:
        return {-32700, "Parse error"};
    case JsonRPC::InvalidRequest:
        return {-32600, "Invalid Request"};
    case JsonRPC::MethodNotFound:
        return {-32601, "Method not found"};
    case JsonRPC::InvalidParams:
        return {-32602, "Invalid params"};
    case JsonRPC::GenericFailure:
        return {1, "Eto fiasko, bratan"};
    case JsonRPC::ReopenShiftFailed:
        return {2, "Reopen shift failed"};
    }
    return {0, ""};
}

// `QJsonObject` sorts its keys, so method "A" with id "1" gives
// {"id":"1","jsonrpc":"2.0","method":"A"}.
static QByteArray toMessage(QJsonObject members)
{
    members.insert(QStringLiteral("jsonrpc"), QStringLiteral("2.0"));
    return QJsonDocument(members).toJson(QJsonDocument::Compact);
}

QByteArray JsonRPC::createReq(const QString &method, const QString &id)
{
    return toMessage({{"method", method}, {"id", id}});
}

QByteArray JsonRPC::createReq(const QString &method, const QString &id, const QVariantMap &params)
{
    return toMessage({{"method", method}, {"id", id}, {"params", QJsonObject::fromVariantMap(params)}});
}

// Without an id, equal notifications have equal text, by which `RequestCache::insert` recognises a
// duplicate.
QByteArray JsonRPC::createNotification(const QString &method, const QVariantMap &params)
{
    return toMessage({{"method", method}, {"params", QJsonObject::fromVariantMap(params)}});
}

QByteArray JsonRPC::createResult(const QVariant &result, const QVariant &id)
{
    return toMessage({{"id", QJsonValue::fromVariant(id)}, {"result", QJsonValue::fromVariant(result)}});
}

// A null id becomes JSON null, and `data` is left out when empty.
QByteArray JsonRPC::createError(Error error, const QVariant &id, const QString &data)
{
    const auto [code, message] = errorText(error);
    QJsonObject description{{"code", code}, {"message", message}};
    if (!data.isEmpty())
        description.insert(QStringLiteral("data"), data);
    return toMessage({{"id", id.isNull() ? QJsonValue() : QJsonValue(id.toString())}, {"error", description}});
}
