/*
 * Sorts tags into two list models, one for text and one for icons. The models receive the shared
 * Tag objects that the supplier finds, never copies. fillTagModels() does not look for duplicates
 * but addProductTags() does, so the owner's own tags have to be filled in first and the product's
 * added behind them.
 */
#include "taghelper.h"

#include "menuvalue.h"
#include "product.h"
#include "taglookup.h"

#include <algorithm>

// The category is defined in tag.cpp.
Q_DECLARE_LOGGING_CATEGORY(ObjectsTag)

using OrderedTags = QVector<std::pair<int, Tag *>>;

static void appendInOrder(OrderedTags &tags, ObjectListModel<Tag> *model)
{
    // Only the order number is compared, and the stable sort keeps the menu's sequence among
    // equals: A, B and C with orders 2, 1 and 2 become B, A, C.
    std::stable_sort(tags.begin(), tags.end(), [](const auto &a, const auto &b) { return a.first < b.first; });
    QList<Tag *> sorted;
    for (const auto &[order, tag] : std::as_const(tags))
        sorted.append(tag);
    model->append(sorted);
}

static Tag *findTag(QString uuid)
{
    // Without a supplier every tag counts as not found, so any reference makes fillTagModels()
    // fail.
    return TagLookup::supplier ? (*TagLookup::supplier)(uuid) : nullptr;
}

bool TagHelper::fillTagModels(ObjectListModel<Tag> *tags, ObjectListModel<Tag> *icons, const QVariantList &list,
                              const QString &ownerUuid)
{
    const auto bad = [&ownerUuid](const char *what) {
        qCCritical(ObjectsTag, "Bad value for %s (%s)", what, qUtf8Printable(ownerUuid));
        return false;
    };

    // Tags are gathered here first because a later element can still fail, and the models must not
    // be left half filled.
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

void TagHelper::addProductTags(ObjectListModel<Tag> *tags, ObjectListModel<Tag> *icons, const Product &product,
                               const QLoggingCategory &(*category)(), const char *ownerKind, const QString &ownerUuid)
{
    // A tag that both have keeps its place in the owner's list. Own tags A and B with product tags
    // B and C give A, B, C and one log line.
    const auto addMissing = [&](ObjectListModel<Tag> *own, const ObjectListModel<Tag> &others, const char *kind) {
        for (Tag *tag : others) {
            if (own->contains(tag)) {
                // The category is a function that qCInfo calls itself, so the message appears
                // under the owner's category.
                qCInfo(category, "Duplicated %s %s for %s %s", kind, qUtf8Printable(tag->uuid()), ownerKind,
                       qUtf8Printable(ownerUuid));
            } else {
                own->append(tag);
            }
        }
    };
    addMissing(tags, *product.tags(), "tag");
    addMissing(icons, *product.icons(), "icon");
}
