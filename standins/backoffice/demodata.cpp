/*
 * Reads the files built into the program as resources and finds or changes entries in lists of
 * JSON objects. Paths are relative to one resource prefix, and a file that is missing comes back
 * as empty bytes. QJson objects and arrays are values, so a change to an entry has to be carried
 * back up into the object that holds it.
 */
#include "demodata.h"

#include <QDir>
#include <QFile>
#include <QJsonDocument>

static QString resource(const QString &path)
{
    // The linker leaves out the resources of a static library that nobody names.
    static const bool isLoaded = [] {
        Q_INIT_RESOURCE(backoffice);
        return true;
    }();
    return isLoaded ? QStringLiteral(":/backoffice/") + path : QString();
}

QStringList demoFiles(const QString &folder)
{
    return QDir(resource(folder)).entryList();
}

QByteArray demoFile(const QString &path)
{
    QFile file(resource(path));
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

QJsonObject demoObject(const QString &path)
{
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(demoFile(path), &error);
    // Empty bytes from a missing file fail to parse and end the program here, and so does valid
    // JSON with an array at its top.
    if (!document.isObject())
        qFatal("%s: %s at %d", qUtf8Printable(path), qUtf8Printable(error.errorString()), error.offset);
    return document.object();
}

QJsonObject find(const QJsonValue &list, const QString &key, const QJsonValue &value)
{
    const QJsonArray elements = list.toArray();
    // The first match wins. Anything but an array counts as an empty list.
    for (const QJsonValue &element : elements) {
        if (element[key] == value)
            return element.toObject();
    }
    return {};
}

bool editEntry(QJsonObject &object, const QString &list, const QString &id,
               const std::function<void(QJsonObject &)> &edit)
{
    QJsonArray entries = object[list].toArray();
    for (QJsonValueRef value : entries) {
        QJsonObject entry = value.toObject();
        if (entry["id"] != id)
            continue;
        edit(entry);
        // The edit changed a copy. The entry goes back into the array and the array into the
        // object, or the object would stay as it was.
        value = entry;
        object[list] = entries;
        return true;
    }
    return false;
}
