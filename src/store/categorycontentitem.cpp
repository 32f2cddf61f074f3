/*
 * Reads what cells have in common and picks the class for a cell's type. create() hands the map to
 * the constructor of the kind, which first runs readCommonKeys() through the base class and then
 * reads its own keys. The result is kept in m_isValid, so a caller has to check both for null and
 * for validity.
 */
#include "categorycontentitem.h"

#include "categorycontentkinds.h"
#include "enumholder.h"
#include "menuvalue.h"

#include <tuple>

Q_LOGGING_CATEGORY(CCILogCat, "zet.content.category.item", QtWarningMsg)

CategoryContentItem::CategoryContentItem(QObject *parent)
    : Activable(parent)
{
}

CategoryContentItem::CategoryContentItem(const QVariantMap &map, QObject *parent)
    : Activable(parent)
{
    m_isValid = readCommonKeys(map);
}

bool CategoryContentItem::readCommonKeys(const QVariantMap &map)
{
    using namespace MenuValue;

    if (!readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(CCILogCat, "Bad value for Category Content Item's ProductId");
        return false;
    }
    // Returns false so that "read(...) || bad(...)" logs the failure and yields false in one
    // expression.
    const auto bad = [this](const char *field) {
        qCCritical(CCILogCat, "Bad value for Category Content Item's %s (%s)", field, qUtf8Printable(m_uuid));
        return false;
    };
    // Stays -1 when the map has no height, which is optional, unlike order and cellSize.
    int height = -1;
    // The chain ends at the first failure: with a bad order, neither cellSize nor height is read,
    // and one message is logged.
    const bool accepted = (read(map, QStringLiteral("order"), m_order) || bad("order"))
        && (read(map, QStringLiteral("cellSize"), m_cellSize) || bad("cellSize"))
        && (!map.contains(QStringLiteral("height")) || read(map, QStringLiteral("height"), height) || bad("height"));
    m_height = height;
    return accepted;
}

CategoryContentItem *CategoryContentItem::create(const QVariantMap &map, QObject *parent)
{
    const auto type = enumFromName<ContentItemType>(map.value(QStringLiteral("type")).toString());
    if (!type) {
        qCCritical(CCILogCat, "Bad value for Category Content Item's type");
        return nullptr;
    }
    switch (*type) {
    case ContentItemType::Banner:
        return new CategoryContentItemBanner(map, parent);
    case ContentItemType::Dish:
        return new CategoryContentItemDish(map, parent);
    case ContentItemType::DishList:
        return new CategoryContentItemDishList(map, parent);
    case ContentItemType::CategoryList:
        return new CategoryContentItemCategoryList(map, parent);
    // Package, PackageList and Unknown are names the enum has but no cell is made for, so they
    // give null without a log entry.
    default:
        return nullptr;
    }
}

bool CategoryContentItem::operator<(const CategoryContentItem &other) const
{
    // Compares by order first, and by uuid when the orders are equal, so that the sequence does
    // not depend on the input's.
    return std::tie(m_order, m_uuid) < std::tie(other.m_order, other.m_uuid);
}
