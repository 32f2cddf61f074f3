#pragma once

#include <QMap>
#include <QVariantMap>

/// An INI file that fills itself in: each default that is asked for and missing is written back, so that the first run
/// leaves a complete file. Everything that stands in the file stays as it was typed, comments included.
class VeskSettings
{
public:
    explicit VeskSettings(const QString &fileName);

    /// False when the file exists and cannot be opened; a missing file counts as an empty one.
    bool isReadable() const { return m_readable; }

    /// Names the first line whose quote is not closed; empty when there is none. The quote is read as ending with its
    /// line, and no default is written into such a file.
    QString syntaxError() const { return m_syntaxError; }

    /// The names of all groups that hold a key, in alphabetical order.
    QStringList groups() const { return m_groups.keys(); }
    bool contains(const QString &group, const QString &key) const { return m_groups.value(group).contains(key); }

    /// The file's value as text, or as list of texts when it has commas or the default is a list. A missing key gives
    /// the default and notes it for complete(), unless the default is empty.
    QVariant value(const QString &group, const QString &key, const QVariant &defaultValue = {});

    /// The whole group; the keys "a/b" and "a/c" become one map "a".
    QVariantMap group(const QString &name) const;

    /// Writes at once, with the noted defaults; false when the file could not be written.
    bool setValue(const QString &group, const QString &key, const QVariant &value);

    /// Writes all noted defaults in one go.
    void complete();

    /// Reads "XXhXXmXXsXXX", of which every part may be missing. Anything else gives 0 and sets `ok` to false.
    static int durationToMs(const QString &text, bool *ok = nullptr);

private:
    using Groups = QMap<QString, QVariantMap>;

    void read(const QString &fileName);
    bool write();
    QByteArray withValues(QByteArray text, const Groups &groups) const;

    QString m_fileName;
    bool m_readable = true;
    QString m_syntaxError;
    Groups m_groups;
    Groups m_unwritten;
};
