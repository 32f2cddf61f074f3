#pragma once

#include "objectlistmodel.h"
#include "tag.h"

#include <QLoggingCategory>

class Product;

class TagHelper
{
public:
    /// Resolves the tag references of a menu object and appends the tags in their order: text tags to `tags`, the
    /// others to `icons`. False after a logged failure; both lists are then unchanged.
    static bool fillTagModels(ObjectListModel<Tag> *tags, ObjectListModel<Tag> *icons, const QVariantList &list,
                              const QString &ownerUuid);
    /// Adds to the tags of a dish, modifier or combo those of the product that it sells, each once.
    static void addProductTags(ObjectListModel<Tag> *tags, ObjectListModel<Tag> *icons, const Product &product,
                               const QLoggingCategory &(*category)(), const char *ownerKind, const QString &ownerUuid);
};
