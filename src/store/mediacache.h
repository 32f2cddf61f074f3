#pragma once

#include "systempath.h"

#include <QString>

class QByteArray;
class QFileSystemWatcher;

/// The folder that keeps the pictures and videos of the menu, one file per media id.
namespace MediaCache
{

inline QString folder = systemPath("/var/cache/zet-iiko/media");

/// The file of a medium, there or not. Empty and logged for an id that is no plain file name: it comes from outside and
/// must not lead out of the folder.
QString filePath(const QString &id);
/// Writes a file whole or not at all, so that no screen ever finds half a picture.
bool save(const QString &path, const QByteArray &content);
/// Has the folder watched, and makes it when it is missing: one that was removed is watched no longer.
void watchFolder(QFileSystemWatcher &watcher);

} // namespace MediaCache
