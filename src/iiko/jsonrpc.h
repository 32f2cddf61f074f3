#pragma once

#include <QByteArray>
#include <QString>
#include <QVariant>

/// The messages of JSON-RPC 2.0, each ready to be sent.
namespace JsonRPC
{

enum Error { ParseError, InvalidRequest, MethodNotFound, InvalidParams, GenericFailure, ReopenShiftFailed };

QByteArray createReq(const QString &method, const QString &id);
QByteArray createReq(const QString &method, const QString &id, const QVariantMap &params);
QByteArray createNotification(const QString &method, const QVariantMap &params);
QByteArray createResult(const QVariant &result, const QVariant &id);
/// The id is always written as text.
QByteArray createError(Error error, const QVariant &id, const QString &data = {});

} // namespace JsonRPC
