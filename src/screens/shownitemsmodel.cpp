/*
 * Keeps a filtered copy of a source list in `m_items` and follows its changes. `shows` judges a
 * single item, and `wantedItems` applies it to the whole source. From there `reset` replaces
 * everything at once, while `refilter` removes and inserts single rows, so views keep the
 * delegates of the rest. A change of data leads to `refilter` only if it alters whether an item is
 * shown.
 */
#include "shownitemsmodel.h"

#include "goodsgroup.h"
#include "package.h"
#include "productsize.h"

#include <QSet>

#include <algorithm>

ShownItemsModel::ShownItemsModel(QObject *parent)
    : QAbstractListModel(parent)
{
    // The filter properties are plain members that only emit this signal when written, so this
    // connection is what makes them take effect.
    connect(this, &ShownItemsModel::filterChanged, this, &ShownItemsModel::refilter);
}

void ShownItemsModel::setSource(QObject *source)
{
    auto *list = qobject_cast<ObjectListModelBase *>(source);
    if (m_source == list)
        return;
    if (m_source)
        m_source->disconnect(this);
    m_source = list;
    if (list) {
        connect(list, &QAbstractItemModel::rowsInserted, this, &ShownItemsModel::refilter);
        connect(list, &QAbstractItemModel::rowsRemoved, this, &ShownItemsModel::refilter);
        connect(list, &QAbstractItemModel::dataChanged, this, &ShownItemsModel::onDataChanged);
        // A move changes the order. From A, B to B, A, `refilter` would insert B a second time
        // before it removed the old one.
        connect(list, &QAbstractItemModel::rowsMoved, this, &ShownItemsModel::reset);
        connect(list, &QAbstractItemModel::modelReset, this, &ShownItemsModel::reset);
        // `m_source` is already null when this signal comes, so the reset empties the model.
        connect(list, &QObject::destroyed, this, &ShownItemsModel::reset);
    }
    reset();
    emit sourceChanged();
}

int ShownItemsModel::rowCount(const QModelIndex &parent) const
{
    return parent.isValid() ? 0 : m_items.size();
}

QVariant ShownItemsModel::data(const QModelIndex &index, int role) const
{
    return role == Qt::UserRole ? QVariant::fromValue(get(index.row())) : QVariant();
}

QHash<int, QByteArray> ShownItemsModel::roleNames() const
{
    return {{Qt::UserRole, "qtObject"}};
}

bool ShownItemsModel::shows(QObject *item) const
{
    if (const auto *size = qobject_cast<ProductSize *>(item))
        return size->isOffered();
    if ((!m_withHidden && item->property("hidden").toBool())
        || (!m_withStopped && !item->property("isEnabled").toBool()))
        return false;
    // Categories are not looked into in this case, so even an empty one is shown.
    if (m_withOpenCombos)
        return true;
    if (const auto *combo = qobject_cast<Package *>(item))
        return combo->isSufficient();
    const auto *category = qobject_cast<GoodsGroup *>(item);
    const auto isShown = [this](QObject *entry) { return shows(entry); };
    // A category needs one good or subcategory that is itself shown, checked by recursion to any
    // depth. An empty one is therefore left out.
    return !category || std::any_of(category->goods()->begin(), category->goods()->end(), isShown)
        || std::any_of(category->childGroups()->begin(), category->childGroups()->end(), isShown);
}

ShownItemsModel::Items ShownItemsModel::wantedItems() const
{
    Items items;
    for (int row = 0; m_source && row < m_source->count(); ++row) {
        if (QObject *item = m_source->get(row); shows(item))
            items.append(item);
    }
    return items;
}

void ShownItemsModel::reset()
{
    beginResetModel();
    m_items = wantedItems();
    endResetModel();
    emit countChanged();
}

void ShownItemsModel::refilter()
{
    const Items wanted = wantedItems();
    const QSet<QObject *> staying(wanted.cbegin(), wanted.cend());
    const int formerCount = m_items.size();
    // Turns A, B, C into A, C, D like this: B is not wanted and goes, C moves up to row 1 and
    // matches, and D is inserted at row 2.
    for (int row = 0; row < qMax(wanted.size(), m_items.size());) {
        // Also removes what is left beyond the wanted rows, and the null pointers of deleted
        // items. The row number stays, as the next item has moved up into it.
        if (row < m_items.size() && (row >= wanted.size() || !staying.contains(m_items[row]))) {
            beginRemoveRows({}, row, row);
            m_items.remove(row);
            endRemoveRows();
            continue;
        }
        // Past the end `value` gives null, which differs from the wanted item, so missing items
        // are appended here too.
        if (m_items.value(row) != wanted[row]) {
            beginInsertRows({}, row, row);
            m_items.insert(row, wanted[row]);
            endInsertRows();
        }
        ++row;
    }
    // One item gone and another come leave the count as it was, and no signal is sent.
    if (m_items.size() != formerCount)
        emit countChanged();
}

void ShownItemsModel::onDataChanged(const QModelIndex &first, const QModelIndex &last)
{
    for (int row = first.row(); row <= last.row(); ++row) {
        // The first difference is enough, since `refilter` goes through all rows anyway.
        if (QObject *item = m_source->get(row); shows(item) != m_items.contains(item))
            return refilter();
    }
}
