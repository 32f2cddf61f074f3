#pragma once

#include "categorycontentmanager.h"

class Tag;

/// The promotional start page: what the restaurant shows before the menu, read from a file of its own.
class ContentManager : public QObject
{
    Q_OBJECT
    Q_PROPERTY(CategoryContentManager *categoryManager READ categoryManager CONSTANT)

public:
    explicit ContentManager(QObject *parent);

    CategoryContentManager *categoryManager() const { return m_categoryManager; }

    /// Takes the content file's object; without a list of cells the page stays as it is.
    void loadData(const QVariantMap &content);
    void clear() { m_categoryManager->clear(); }

    // Whoever holds the menu installs these once. They are not copied, so they live as long as the process.
    static void setDishSupplier(CategoryContentItem::Supplier<Dish> *supplier);
    static void setPackageSupplier(CategoryContentItem::Supplier<Package> *supplier);
    static void setCategorySupplier(CategoryContentItem::Supplier<GoodsGroup> *supplier);
    /// The goods of the menu find their tags through it, so it comes before the first menu.
    static void setTagsSupplier(CategoryContentItem::Supplier<Tag> *supplier);

private:
    CategoryContentManager *const m_categoryManager;
};
