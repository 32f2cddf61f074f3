#pragma once

#include <QByteArray>
#include <QJsonArray>
#include <QJsonObject>
#include <QStringList>

#include <functional>

/// The files that the program brings along, by their path in this folder.
QStringList demoFiles(const QString &folder);
QByteArray demoFile(const QString &path);
QJsonObject demoObject(const QString &path);

/// The object of the list whose member has that value, an empty one when there is none.
QJsonObject find(const QJsonValue &list, const QString &key, const QJsonValue &value);
/// Changes the entry with that id in a list of the object. False when there is none.
bool editEntry(QJsonObject &object, const QString &list, const QString &id,
               const std::function<void(QJsonObject &)> &edit);
