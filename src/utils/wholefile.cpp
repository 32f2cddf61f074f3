#include "wholefile.h"

#include <QDir>
#include <QFileInfo>
#include <QSaveFile>

#include <fcntl.h>
#include <unistd.h>

static constexpr QFile::Permissions ownersRights = QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner;

bool writeWholeFile(const QString &path, const QByteArray &content, Readers readers, QString *error)
{
    QDir().mkpath(QFileInfo(path).path());
    QSaveFile file(path);
    // commit() does not notice when the disk has no room for the last part, and puts the cut file in the old one's
    // place.
    const bool written = file.open(QIODevice::WriteOnly)
        && (readers == Readers::All || file.setPermissions(QFile::ReadOwner | QFile::WriteOwner))
        && file.write(content) == content.size() && file.flush() && fsync(file.handle()) == 0 && file.commit();
    if (!written && error)
        *error = file.errorString();
    return written;
}

void syncFolderOf(const QString &path)
{
    const int folder = open(QFile::encodeName(QFileInfo(path).path()), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0)
        return;
    fsync(folder);
    close(folder);
}

void hideFromOthers(const QString &path)
{
    constexpr QFile::Permissions others = QFile::ReadGroup | QFile::WriteGroup | QFile::ExeGroup | QFile::ReadOther
        | QFile::WriteOther | QFile::ExeOther;
    QFile file(path);
    if (const QFile::Permissions rights = file.permissions(); rights & others)
        file.setPermissions(rights & ownersRights);
}
