/*
 * Builds a group of cells from a map, entirely or not at all. The constructor stores the result of
 * readMap() in m_isValid, and readItems() fills the model only after it has accepted each cell.
 * From then on the group's activity follows from its cells.
 */
#include "categorycontentgroup.h"

#include "enumholder.h"
#include "menuvalue.h"
#include "uniquepointercomparator.h"

#include <algorithm>
#include <tuple>
#include <vector>

Q_LOGGING_CATEGORY(CCGLogCat, "zet.content.category.group", QtWarningMsg)

CategoryContentGroup::CategoryContentGroup(QObject *parent)
    : Activable(parent)
    , m_items(new ObjectListModel<CategoryContentItem>(this, "name", "uuid"))
{
}

CategoryContentGroup::CategoryContentGroup(const QVariantMap &map, QObject *parent)
    : CategoryContentGroup(parent)
{
    m_isValid = readMap(map);
}

bool CategoryContentGroup::refuse(const char *field) const
{
    qCCritical(CCGLogCat, "Bad value for Category Content Group's %s (%s)", field, qUtf8Printable(m_uuid));
    return false;
}

bool CategoryContentGroup::readMap(const QVariantMap &map)
{
    using namespace MenuValue;

    // The id comes first because refuse() names the group by it in the log.
    if (!readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(CCGLogCat, "Bad value for Category Content Group's ProductId");
        return false;
    }
    if (!read(map, QStringLiteral("order"), m_order))
        return refuse("order");
    // A missing type is looked up as an empty name.
    const auto type = enumFromName<ContentGroupType>(map.value(QStringLiteral("type")).toString());
    if (!type)
        return refuse("type");
    m_groupType = *type;
    QVariantList items;
    if (!read(map, QStringLiteral("items"), items))
        return refuse("items");
    return readItems(items);
}

bool CategoryContentGroup::readItems(const QVariantList &list)
{
    // The cells have no parent yet, so these pointers own them, and an early return frees those
    // already read.
    std::vector<std::unique_ptr<CategoryContentItem>> cells;
    for (const QVariant &element : list) {
        if (element.type() != QVariant::Map)
            return refuse("items element");
        std::unique_ptr<CategoryContentItem> cell(CategoryContentItem::create(element.toMap(), nullptr));
        // Stricter than the start page, which skips such a cell: here a kind that create() does
        // not make spoils the group too.
        if (!cell || !cell->isValid()) {
            qCCritical(CCGLogCat, "Could not create Item for Category Content Group (%s)", qUtf8Printable(m_uuid));
            return false;
        }
        cells.push_back(std::move(cell));
    }
    // Sorted before they go into the model, which is filled in this order.
    std::sort(cells.begin(), cells.end(), uniquePointerComparator<CategoryContentItem>);
    for (auto &cell : cells) {
        // Passes the signal on, since a change in one cell can change what active() returns here.
        connect(cell.get(), &Activable::activeChanged, this, &Activable::activeChanged);
        m_items->append(cell.release());
    }
    return true;
}

bool CategoryContentGroup::active() const
{
    // A group without cells is not active.
    return std::any_of(m_items->begin(), m_items->end(), [](const auto *cell) { return cell->active(); });
}

bool CategoryContentGroup::operator<(const CategoryContentGroup &other) const
{
    // The uuid settles equal orders: (1, "b") comes before (2, "a"), and (2, "a") before (2, "b").
    return std::tie(m_order, m_uuid) < std::tie(other.m_order, other.m_uuid);
}
