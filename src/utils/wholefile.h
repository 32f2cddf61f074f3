#pragma once

#include <QString>

class QByteArray;

enum class Readers { All, OwnerOnly };

/// Gives a file its new content whole or leaves it as it was, also on a full disk and in a power cut. Makes the folder
/// when it is missing.
bool writeWholeFile(const QString &path, const QByteArray &content, Readers readers = Readers::All,
                    QString *error = nullptr);

/// A written file's content is on the disk, but its name could still be lost to a power cut.
void syncFolderOf(const QString &path);

/// Takes a file or folder that is there, with passwords or payments in it, from everybody but its owner.
void hideFromOthers(const QString &path);
