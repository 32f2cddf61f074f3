#pragma once

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QtTest>

inline QJsonObject jsonFile(const QString &path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        qFatal("No test data");
    return QJsonDocument::fromJson(file.readAll()).object();
}

/// A small menu with something of everything, as the back office sends it.
inline QJsonObject menuFile()
{
    return jsonFile(QFINDTESTDATA("menu.json"));
}

/// The menu with another value of one object: "products", "tea", "allowedForSale", false.
inline QJsonObject changed(QJsonObject menu, const QString &list, const QString &id, const QString &key,
                           const QJsonValue &value)
{
    QJsonArray objects = menu[list].toArray();
    for (QJsonValueRef element : objects) {
        QJsonObject object = element.toObject();
        if (object["id"] == id) {
            object[key] = value;
            element = object;
        }
    }
    menu[list] = objects;
    return menu;
}
