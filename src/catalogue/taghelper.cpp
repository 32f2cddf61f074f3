#include "taghelper.h"

#include "menuvalue.h"
#include "taglookup.h"

#include <QLoggingCategory>

#include <algorithm>

Q_DECLARE_LOGGING_CATEGORY(ObjectsTag)

using OrderedTags = QVector<std::pair<int, Tag *>>;

static void appendInOrder(OrderedTags &tags, ObjectListModel<Tag> *model)
{
    std::stable_sort(tags.begin(), tags.end(), [](const auto &a, const auto &b) { return a.first < b.first; });
    QList<Tag *> sorted;
    for (const auto &[order, tag] : std::as_const(tags))
        sorted.append(tag);
    model->append(sorted);
}

static Tag *findTag(QString uuid)
{
    return TagLookup::supplier ? (*TagLookup::supplier)(uuid) : nullptr;
}

bool TagHelper::fillTagModels(ObjectListModel<Tag> *tags, ObjectListModel<Tag> *icons, const QVariantList &list,
                              const QString &ownerUuid)
{
    const auto bad = [&ownerUuid](const char *what) {
        qCCritical(ObjectsTag, "Bad value for %s (%s)", what, qUtf8Printable(ownerUuid));
        return false;
    };

    OrderedTags texts;
    OrderedTags images;
    for (const QVariant &element : list) {
        if (element.type() != QVariant::Map)
            return bad("tags element");
        const QVariantMap reference = element.toMap();
        QString id;
        if (!MenuValue::readFilled(reference, QStringLiteral("id"), id))
            return bad("Tag's id");
        int order = 0;
        if (!MenuValue::read(reference, QStringLiteral("order"), order))
            return bad("Tag's order");
        Tag *tag = findTag(id);
        if (!tag) {
            qCCritical(ObjectsTag, "Could not find Tag with tagId %s for (%s)", qUtf8Printable(id),
                       qUtf8Printable(ownerUuid));
            return false;
        }
        (tag->tagDisplayType() == TagDisplayType::Image ? images : texts).append({order, tag});
    }
    appendInOrder(texts, tags);
    appendInOrder(images, icons);
    return true;
}
