#pragma once

#include "categorycontentitem.h"
#include "objectlistmodel.h"

/// The cells of the start page, in their order.
class CategoryContentManager : public QObject
{
    Q_OBJECT
    Q_PROPERTY(ObjectListModelBase *items READ items CONSTANT)

public:
    explicit CategoryContentManager(QObject *parent);

    ObjectListModel<CategoryContentItem> *items() const { return m_items; }

    /// Replaces the cells; a bad one is left out.
    void loadData(const QVariantList &items);
    void clear() { m_items->clear(); }

private:
    ObjectListModel<CategoryContentItem> *const m_items;
};
