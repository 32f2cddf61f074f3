#include "paymentnote.h"

#include "qsqlite.h"

#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>
#include <QSaveFile>

static QString path()
{
    return QSQLite::databasePath + QLatin1String(".payment");
}

std::optional<PaymentNote> PaymentNote::read()
{
    QFile file(path());
    if (!file.open(QIODevice::ReadOnly))
        return std::nullopt;
    const QJsonDocument note = QJsonDocument::fromJson(file.readAll());
    return PaymentNote{note["userSession"].toString(), note["number"].toString(), note["sum"].toString()};
}

void PaymentNote::write() const
{
    const QJsonDocument note(QJsonObject{{"userSession", userSession}, {"number", orderNumber}, {"sum", sum}});
    QSaveFile file(path());
    if (!file.open(QIODevice::WriteOnly) || file.write(note.toJson()) < 0 || !file.commit())
        qCWarning(OrdersDatabase, "Could not write %s: %s", qUtf8Printable(path()), qUtf8Printable(file.errorString()));
}

void PaymentNote::remove()
{
    QFile::remove(path());
}
