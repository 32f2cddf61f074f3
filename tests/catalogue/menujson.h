#pragma once

#include <QJsonDocument>
#include <QVariantMap>

/// One object of the menu, from its JSON text.
inline QVariantMap menuJson(const QByteArray &text)
{
    return QJsonDocument::fromJson(text).toVariant().toMap();
}

/// The same object with one value replaced; "-" takes the key out.
inline QVariantMap withValue(QVariantMap map, const QString &key, const QByteArray &value)
{
    if (value == "-")
        map.remove(key);
    else
        map.insert(key, menuJson("{\"value\":" + value + '}').value(QStringLiteral("value")));
    return map;
}
