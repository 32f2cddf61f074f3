#pragma once

#include "tag.h"

#include <QHash>
#include <QPointer>

/// The tags of the menu. They belong to the registry alone, and the lists that show them never own them.
class TagStorage
{
public:
    /// False, and logged, when the uuid is taken; the tag then stays the caller's.
    bool insert(const QString &uuid, const QPointer<Tag> &tag);
    /// Null when there is none.
    QPointer<Tag> value(const QString &uuid) const { return m_tagsByUuid.value(uuid); }
    void clear();

private:
    QHash<QString, QPointer<Tag>> m_tagsByUuid;
    QObject m_owner; ///< an object without parent would be adopted by the first list that shows it
};
