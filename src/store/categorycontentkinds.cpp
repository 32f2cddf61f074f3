/*
 * Fills each kind of cell from its own keys after the base class has read the common ones. Single
 * targets and lists hold uuids, which the suppliers turn into objects of the menu; the suppliers
 * must therefore be set before cells are created. Each constructor joins its result with the
 * m_isValid of the base class, so either part can make the cell invalid.
 */
#include "categorycontentkinds.h"

#include "menuvalue.h"

static bool refuse(const char *field)
{
    qCCritical(CCILogCat, "Bad value for Category Content Item's %s", field);
    return false;
}

static bool refuseWithout(const char *supplier)
{
    qCritical("Missing %s", supplier);
    return false;
}

/// Finds the one object that a cell shows.
template <class T>
static bool readTarget(const QVariantMap &map, const CategoryContentItem::Supplier<T> *supplier,
                       const char *supplierName, QPointer<T> &target)
{
    QString uuid;
    if (!MenuValue::readFilled(map, QStringLiteral("target"), uuid))
        return refuse("target");
    // The supplier pointers are null until ContentManager sets them.
    if (!supplier)
        return refuseWithout(supplierName);
    target = (*supplier)(uuid);
    // False when the supplier found nothing: a cell for one object is worthless without it,
    // whereas a list may lack some.
    return target;
}

/// Finds the objects that a cell lists, without those that the menu does not have.
template <class T>
static bool readList(const QVariantMap &map, const char *key, const CategoryContentItem::Supplier<T> *supplier,
                     const char *supplierName, ObjectListModel<T> &items)
{
    QVariantList uuids;
    if (!MenuValue::read(map, QLatin1String(key), uuids))
        return refuse(key);
    if (!supplier)
        return refuseWithout(supplierName);
    for (const QVariant &element : std::as_const(uuids)) {
        // A local copy, because the supplier takes a reference that is not const.
        QString uuid = element.toString();
        items.append((*supplier)(uuid));
    }
    // Unknown uuids do not count as a failure, and neither does an empty list.
    return true;
}

CategoryContentItemBanner::CategoryContentItemBanner(const QVariantMap &map, QObject *parent)
    : CategoryContentItem(map, parent)
{
    QVariantList slides;
    // Assigns only on failure, so that good sources do not hide a bad common key.
    if (!MenuValue::read(map, QStringLiteral("sources"), slides))
        m_isValid = refuse("sources");
    for (const QVariant &slide : std::as_const(slides))
        m_sources.append(slide.toMap());
}

CategoryContentItemDish::CategoryContentItemDish(const QVariantMap &map, QObject *parent)
    : CategoryContentItem(map, parent)
{
    // readTarget() stands on the left so that it runs, and logs its own complaint, even if the
    // common keys were bad.
    m_isValid = readTarget(map, m_dishSupplier, "DishSupplier", m_dish) && m_isValid;
}

CategoryContentItemPackage::CategoryContentItemPackage(const QVariantMap &map, QObject *parent)
    : CategoryContentItem(map, parent)
{
    m_isValid = readTarget(map, m_packageSupplier, "PackageSupplier", m_package) && m_isValid;
}

CategoryContentItemDishList::CategoryContentItemDishList(const QVariantMap &map, QObject *parent)
    : CategoryContentItem(map, parent)
    , m_dishes(new ObjectListModel<Dish>(this, "name", "uuid"))
{
    // The initializer list has already made the model that is dereferenced here.
    m_isValid = readList(map, "dishes", m_dishSupplier, "DishSupplier", *m_dishes) && m_isValid;
}

CategoryContentItemCategoryList::CategoryContentItemCategoryList(const QVariantMap &map, QObject *parent)
    : CategoryContentItem(map, parent)
    , m_groups(new ObjectListModel<GoodsGroup>(this, "name", "uuid"))
{
    // Same order as above: the list is read whether or not the common keys were good.
    m_isValid = readList(map, "categories", m_categorySupplier, "CategorySupplier", *m_groups) && m_isValid;
}
