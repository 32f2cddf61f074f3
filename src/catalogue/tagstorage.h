#pragma once

#include "tag.h"

#include <QHash>
#include <QPointer>

/// The tags of the menu. They belong to the registry alone, and the lists that show them never own them.
class TagStorage
{
public:
    /// False, logged and kept as the last error, when the uuid is taken; the tag then stays the caller's.
    bool insert(const QString &uuid, const QPointer<Tag> &tag);
    /// Null when there is none.
    QPointer<Tag> value(const QString &uuid) const { return m_tagsByUuid.value(uuid); }
    void clear();

    const QHash<QString, QPointer<Tag>> &tags() const { return m_tagsByUuid; }
    const QString &lastError() const { return m_lastError; }

private:
    QHash<QString, QPointer<Tag>> m_tagsByUuid;
    QString m_lastError;
    QObject m_owner; ///< an object without parent would be adopted by the first list that shows it
};
