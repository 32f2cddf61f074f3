/*
 * Keeps the first tag registered for each uuid and deletes them all together in clear().
 */
#include "tagstorage.h"

#include <QLoggingCategory>

Q_LOGGING_CATEGORY(ObjectsTagStorage, "zet.objects.tagstorage")

bool TagStorage::insert(const QString &uuid, const QPointer<Tag> &tag)
{
    if (m_tagsByUuid.contains(uuid)) {
        // The text stays until the next failure, since a later success does not reset it.
        m_lastError = QStringLiteral("TagStorage::insert: Already have product with uuid %1").arg(uuid);
        qCCritical(ObjectsTagStorage, "%s", qUtf8Printable(m_lastError));
        return false;
    }
    if (tag && !tag->parent())
        tag->setParent(&m_owner);
    m_tagsByUuid.insert(uuid, tag);
    return true;
}

void TagStorage::clear()
{
    // Emptied before deleting, so no lookup meets a dying tag.
    for (const QPointer<Tag> &tag : std::exchange(m_tagsByUuid, {}))
        delete tag;
}
