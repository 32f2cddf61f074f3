/*
 * Keeps one note about the order in progress as a JSON file next to the order database. write()
 * replaces the whole file, read() parses it back, and setHeldPayments() changes one field by
 * reading and rewriting the note, so the member names in read() and write() must match.
 */
#include "paymentnote.h"

#include "qsqlite.h"
#include "wholefile.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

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
    return PaymentNote{note["userSession"].toString(), note["number"].toString(), note["sum"].toString(),
                       note["held"].toVariant().toStringList(), note["isRefund"].toBool()};
}

void PaymentNote::write() const
{
    const QJsonDocument note(QJsonObject{{"userSession", userSession},
                                         {"number", orderNumber},
                                         {"sum", sum},
                                         {"held", QJsonArray::fromStringList(heldPayments)},
                                         {"isRefund", isRefund}});
    QString error;
    if (!writeWholeFile(path(), note.toJson(), Readers::OwnerOnly, &error)) {
        qCWarning(OrdersDatabase, "Could not write %s: %s", qUtf8Printable(path()), qUtf8Printable(error));
        remove();
    }
    // Makes the changed folder entry durable too, also after a removal.
    syncFolderOf(path());
}

void PaymentNote::setHeldPayments(const QStringList &keys)
{
    std::optional<PaymentNote> note = read();
    // Without a note none is created, and unchanged keys cost no disk write.
    if (!note || note->heldPayments == keys)
        return;
    note->heldPayments = keys;
    note->write();
}

void PaymentNote::remove()
{
    QFile::remove(path());
}
