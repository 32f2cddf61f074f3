#pragma once

#include "good.h"
#include "product.h"

#include <QHash>
#include <QPointer>

/// The products of the menu, and those that the back office sent during the current guest session.
class ProductStorage
{
public:
    using Table = QHash<QString, QPointer<Product>>;

    /// False, and logged, when the chosen table has the uuid already; the product then stays the caller's.
    bool insert(const QString &uuid, const QPointer<Product> &product, bool cached);
    /// The menu's product comes first. Null when there is none.
    QPointer<Product> value(const QString &uuid) const;
    const Table &menuProducts() const { return m_menuProducts; }
    /// `value()` for the readers of dishes, modifiers and combos. Valid as long as the registry.
    ProductGetter productGetter() const;
    void clearCached();
    void clear();

private:
    static void deleteAll(Table &table);

    Table m_menuProducts;
    Table m_cachedProducts;
    QObject m_owner; ///< deletes what is left when the registry ends
};
