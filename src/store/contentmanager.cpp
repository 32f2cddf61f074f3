/*
 * Passes the page's items to the category manager and sets the lookups that cells use while they
 * are read. The suppliers are static, so they serve all cells and have to be set before
 * loadData().
 */
#include "contentmanager.h"

#include "menuvalue.h"
#include "taglookup.h"

Q_LOGGING_CATEGORY(CMLogCat, "zet.content.manager", QtWarningMsg)

ContentManager::ContentManager(QObject *parent)
    : QObject(parent)
    , m_categoryManager(new CategoryContentManager(this))
{
}

void ContentManager::loadData(const QVariantMap &content)
{
    QVariantList items;
    // If the items cannot be read, the former cells stay, since clearing happens inside the inner
    // loadData().
    if (MenuValue::read(content, QStringLiteral("items"), items))
        m_categoryManager->loadData(items);
    else
        qCCritical(CMLogCat, "Bad value for categories field");
}

void ContentManager::setDishSupplier(CategoryContentItem::Supplier<Dish> *supplier)
{
    // Stores the pointer and not a copy, so the supplier must exist for as long as cells may be
    // created.
    CategoryContentItem::m_dishSupplier = supplier;
}

void ContentManager::setPackageSupplier(CategoryContentItem::Supplier<Package> *supplier)
{
    CategoryContentItem::m_packageSupplier = supplier;
}

void ContentManager::setCategorySupplier(CategoryContentItem::Supplier<GoodsGroup> *supplier)
{
    CategoryContentItem::m_categorySupplier = supplier;
}

void ContentManager::setTagsSupplier(CategoryContentItem::Supplier<Tag> *supplier)
{
    // Tags have their own static holder instead of one in the cell class.
    TagLookup::supplier = supplier;
}
