/*
 * Keeps products by uuid in two tables, so that the cached ones can be dropped without touching
 * the menu's.
 */
#include "productstorage.h"

#include <QLoggingCategory>

Q_LOGGING_CATEGORY(ObjectsProductStorage, "zet.objects.productstorage")

bool ProductStorage::insert(const QString &uuid, const QPointer<Product> &product, bool cached)
{
    Table &table = cached ? m_cachedProducts : m_menuProducts;
    if (table.contains(uuid)) {
        qCCritical(ObjectsProductStorage, "ProductStorage::insert: Already have product with uuid %s",
                   qUtf8Printable(uuid));
        return false;
    }
    // Only a product without a parent is adopted.
    if (product && !product->parent())
        product->setParent(&m_owner);
    table.insert(uuid, product);
    return true;
}

QPointer<Product> ProductStorage::value(const QString &uuid) const
{
    // An entry whose product was deleted elsewhere is a null QPointer, so the search goes on in
    // the cached table.
    const QPointer<Product> product = m_menuProducts.value(uuid);
    return product ? product : m_cachedProducts.value(uuid);
}

ProductGetter ProductStorage::productGetter() const
{
    return [this](const QString &uuid) { return value(uuid); };
}

void ProductStorage::clearCached()
{
    deleteAll(m_cachedProducts);
}

void ProductStorage::clear()
{
    clearCached();
    deleteAll(m_menuProducts);
}

void ProductStorage::deleteAll(Table &table)
{
    // The table is emptied before the first delete, so nothing that runs during destruction can
    // find a product half gone.
    for (const QPointer<Product> &product : std::exchange(table, {}))
        delete product;
}
