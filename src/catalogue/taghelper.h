#pragma once

#include "objectlistmodel.h"
#include "tag.h"

class TagHelper
{
public:
    /// Resolves the tag references of a menu object and appends the tags in their order: text tags to `tags`, the
    /// others to `icons`. False after a logged failure; both lists are then unchanged.
    static bool fillTagModels(ObjectListModel<Tag> *tags, ObjectListModel<Tag> *icons, const QVariantList &list,
                              const QString &ownerUuid);
};
