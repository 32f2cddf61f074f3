#include "tagstorage.h"

#include <QLoggingCategory>

Q_LOGGING_CATEGORY(ObjectsTagStorage, "zet.objects.tagstorage")

bool TagStorage::insert(const QString &uuid, const QPointer<Tag> &tag)
{
    if (m_tagsByUuid.contains(uuid)) {
        qCCritical(ObjectsTagStorage, "TagStorage::insert: Already have product with uuid %s", qUtf8Printable(uuid));
        return false;
    }
    if (tag && !tag->parent())
        tag->setParent(&m_owner);
    m_tagsByUuid.insert(uuid, tag);
    return true;
}

void TagStorage::clear()
{
    for (const QPointer<Tag> &tag : std::exchange(m_tagsByUuid, {}))
        delete tag;
}
