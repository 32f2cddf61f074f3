/*
 * Rebuilds the start page from a list, dropping null entries, unknown kinds and invalid cells one
 * by one.
 */
#include "categorycontentmanager.h"

#include "menuvalue.h"
#include "uniquepointercomparator.h"

#include <algorithm>
#include <vector>

CategoryContentManager::CategoryContentManager(QObject *parent)
    : QObject(parent)
    , m_items(new ObjectListModel<CategoryContentItem>(this, "name", "uuid"))
{
}

void CategoryContentManager::loadData(const QVariantList &items)
{
    // Comes first, so an empty list, or one with only bad cells, leaves an empty page.
    clear();
    std::vector<std::unique_ptr<CategoryContentItem>> cells;
    for (const QVariant &element : items) {
        if (MenuValue::isNull(element))
            continue;
        std::unique_ptr<CategoryContentItem> cell(CategoryContentItem::create(element.toMap(), nullptr));
        if (cell && cell->isValid())
            cells.push_back(std::move(cell));
    }
    // Sorted while still owned here; release() then gives up each cell to the list.
    std::sort(cells.begin(), cells.end(), uniquePointerComparator<CategoryContentItem>);
    for (auto &cell : cells)
        m_items->append(cell.release());
}
