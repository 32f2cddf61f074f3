/*
 * Declares a group that holds its cells in a list model and is active while at least one of them
 * is. Its values are read in the constructor and have no setters, which is why the properties are
 * CONSTANT.
 */
#pragma once

#include "categorycontentitem.h"
#include "objectlistmodel.h"

/// Cells that are shown together.
class CategoryContentGroup : public Activable
{
    Q_OBJECT
    Q_PROPERTY(ObjectListModelBase *items READ items CONSTANT)
    Q_PROPERTY(int order READ order CONSTANT)
    Q_PROPERTY(ContentGroupType groupType READ groupType CONSTANT)

public:
    enum class ContentGroupType { Unknown = 0, Card = 1, BannerShort = 2, Banner = 3, BannerTall = 4 };
    Q_ENUM(ContentGroupType)

    explicit CategoryContentGroup(QObject *parent = nullptr);
    /// Reads a group, which one bad cell makes invalid.
    CategoryContentGroup(const QVariantMap &map, QObject *parent);

    bool active() const override;
    ObjectListModel<CategoryContentItem> *items() const { return m_items; }
    int order() const { return m_order; }
    ContentGroupType groupType() const { return m_groupType; }

    bool operator<(const CategoryContentGroup &other) const;

private:
    // Stops at the first bad value; what was read before it stays in the members, so callers must
    // look at the validity.
    bool readMap(const QVariantMap &map);
    bool readItems(const QVariantList &list);
    /// Always false.
    bool refuse(const char *field) const;

    // The pointer is fixed for the group's lifetime; the model exists, though empty, even when
    // reading fails.
    ObjectListModel<CategoryContentItem> *const m_items;
    int m_order = 0;
    ContentGroupType m_groupType = ContentGroupType::Unknown;
};
