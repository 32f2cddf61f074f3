#pragma once

#include <QJsonDocument>
#include <QJsonObject>
#include <QUuid>

inline QString compactText(const QJsonObject &message)
{
    return QString::fromUtf8(QJsonDocument(message).toJson(QJsonDocument::Compact));
}

/// A JSON-RPC call under an id of its own.
struct JsonRpcRequest {
    const char *method;
    QJsonObject params;
    QString id = QUuid::createUuid().toString(QUuid::WithoutBraces);

    QJsonObject toJson() const
    {
        QJsonObject request{{"jsonrpc", "2.0"}, {"id", id}, {"method", method}};
        if (!params.isEmpty())
            request.insert(QLatin1String("params"), params);
        return request;
    }
};
