#pragma once

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QtTest>

/// The menu of the catalogue's tests, as the back office sends it.
inline QJsonObject menuFile()
{
    QFile file(QFINDTESTDATA("../catalogue/menu.json"));
    if (!file.open(QIODevice::ReadOnly))
        qFatal("No menu");
    return QJsonDocument::fromJson(file.readAll()).object();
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
