#include "paymentnote.h"

#include "qsqlite.h"
#include "wholefile.h"

#include <QFile>
#include <QFileInfo>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <fcntl.h>
#include <unistd.h>

static QString path()
{
    return QSQLite::databasePath + QLatin1String(".payment");
}

/// A written file's content is on the disk, but its name could still be lost to a power cut.
static void syncFolder()
{
    const int folder = open(QFile::encodeName(QFileInfo(path()).path()), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0)
        return;
    fsync(folder);
    close(folder);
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
    syncFolder();
}

void PaymentNote::forgetHeldPayments()
{
    std::optional<PaymentNote> note = read();
    if (!note || note->heldPayments.isEmpty())
        return;
    note->heldPayments.clear();
    note->write();
}

void PaymentNote::remove()
{
    QFile::remove(path());
}
