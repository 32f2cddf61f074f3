/*
 * Keeps the rows in m_items, and for every distinct item an Entry with its number of rows, last
 * known row, uid and watcher. Items come in through insertAll() and adopt(); they go out through
 * release(), or through onItemDestroyed() when somebody else deletes them. Once dataChanged has a
 * listener, an ItemWatcher per item reports property changes, which become dataChanged for the
 * item's rows. m_items, m_entries and m_uids have to change together, between the begin and end
 * calls that views rely on.
 */
#include "objectlistmodel.h"

#include <QMetaProperty>

#include <algorithm>
#include <utility>

static constexpr int objectRole = Qt::UserRole;
// Property i has the role 257 + i, as Qt::UserRole is 256.
static constexpr int firstPropertyRole = Qt::UserRole + 1;

/// Tells the model which item has changed. The model itself would have to look for the sender among all its items, so
/// that a change would take the longer the longer the list is.
class ItemWatcher : public QObject
{
    Q_OBJECT

public:
    ItemWatcher(QObject *item, ObjectListModelBase *model)
        : m_item(item)
        , m_model(model)
    {
    }

public slots:
    // senderSignalIndex() is valid only while the slot runs for a signal, so it is passed on at
    // once.
    void onPropertyChanged() { m_model->onItemPropertyChanged(m_item, senderSignalIndex()); }

private:
    QObject *const m_item;
    ObjectListModelBase *const m_model;
};

// A role name that is no property of the type gives index -1, which leaves the display role empty
// or the uid index unused. The meta object is kept by reference and must outlive the model.
ObjectListModelBase::ObjectListModelBase(const QMetaObject &itemType, QObject *parent, const QByteArray &displayRole,
                                         const QByteArray &uidRole)
    : QAbstractListModel(parent)
    , m_itemType(itemType)
    , m_displayProperty(itemType.indexOfProperty(displayRole))
    , m_uidProperty(itemType.indexOfProperty(uidRole))
{
}

ObjectListModelBase::~ObjectListModelBase() = default;

int ObjectListModelBase::rowCount(const QModelIndex &parent) const
{
    return parent.isValid() ? 0 : m_items.size();
}

QVariant ObjectListModelBase::data(const QModelIndex &index, int role) const
{
    // value() gives null for a row out of range, as does a row whose item has been deleted.
    QObject *item = m_items.value(index.row());
    if (!item)
        return {};
    if (role == objectRole)
        return QVariant::fromValue(item);
    // Other built-in roles fall below zero here: Qt::DecorationRole, 1, becomes -256 and yields an
    // empty value.
    const int property = role == Qt::DisplayRole ? m_displayProperty : role - firstPropertyRole;
    return property < 0 ? QVariant() : m_itemType.property(property).read(item);
}

QHash<int, QByteArray> ObjectListModelBase::roleNames() const
{
    QHash<int, QByteArray> names{{objectRole, "qtObject"}};
    for (int i = 0; i < m_itemType.propertyCount(); ++i)
        names.insert(firstPropertyRole + i, m_itemType.property(i).name());
    return names;
}

QObject *ObjectListModelBase::get(const QString &uid) const
{
    // Items with the same uid lie side by side, newest first. Those already deleted but not yet
    // taken out are passed over.
    for (auto item = m_uids.constFind(uid); item != m_uids.cend() && item.key() == uid; ++item) {
        if (*item)
            return *item;
    }
    return nullptr;
}

int ObjectListModelBase::nextRow(const QObject *item, int from) const
{
    for (int row = from; row < m_items.size(); ++row) {
        if (m_items.at(row).data() == item)
            return row;
    }
    return -1;
}

int ObjectListModelBase::indexOf(QObject *item) const
{
    const auto entry = m_entries.constFind(item);
    if (entry == m_entries.constEnd())
        return -1;
    // Inserting, moving and removing do not update the hints of other items, so a hint counts only
    // if the item is really there. An item with several rows is searched for, which gives its
    // first row.
    if (entry->rows == 1 && m_items.value(entry->rowHint) == item)
        return entry->rowHint;
    return nextRow(item, 0);
}

QVariantList ObjectListModelBase::toVarArray() const
{
    QVariantList list;
    list.reserve(m_items.size());
    for (QObject *item : m_items) {
        if (item)
            list.append(QVariant::fromValue(item));
    }
    return list;
}

void ObjectListModelBase::insertAll(int row, const QVector<QObject *> &items)
{
    QVector<QObject *> added;
    added.reserve(items.size());
    for (QObject *item : items) {
        // The cast gives null for a null pointer or an object of another type, so neither gets a
        // row.
        if (m_itemType.cast(item))
            added.append(item);
    }
    if (added.isEmpty())
        return;

    const int formerCount = m_items.size();
    // In a list of three, row -1 becomes 0 and row 99 becomes 3.
    row = qBound(0, row, formerCount);
    beginInsertRows({}, row, row + added.size() - 1);
    // Opens the whole gap at once, so that the items behind it move only once.
    m_items.insert(row, added.size(), nullptr);
    std::copy(added.cbegin(), added.cend(), m_items.begin() + row);
    // Done before endInsertRows(), so that a view which then asks finds the new items by uid and
    // by pointer.
    for (int i = 0; i < added.size(); ++i)
        adopt(added[i], row + i);
    endInsertRows();
    emitCountChanges(formerCount);
}

void ObjectListModelBase::adopt(QObject *item, int row)
{
    if (!item->parent())
        item->setParent(this);

    // Creates the entry, with 0 rows, if the item is new to the list.
    Entry &entry = m_entries[item];
    if (entry.rows == 0) {
        connect(item, &QObject::destroyed, this, &ObjectListModelBase::onItemDestroyed);
        if (m_propertiesWatched)
            watchProperties(item, entry);
    } else {
        // The item is already listed, perhaps under a uid it no longer has. The old pair goes, so
        // that the item is indexed once.
        m_uids.remove(entry.uid, item);
    }
    ++entry.rows;
    entry.rowHint = row;
    if (m_uidProperty >= 0) {
        // Kept in the entry because the pair must later be removed under this very uid, even if
        // the property has changed since.
        entry.uid = m_itemType.property(m_uidProperty).read(item).toString();
        m_uids.insert(entry.uid, item);
    }
}

// Menus list thousands of items with dozens of properties each, so the items are watched only once somebody wants to
// know of their changes.
void ObjectListModelBase::connectNotify(const QMetaMethod &signal)
{
    if (m_propertiesWatched || signal != QMetaMethod::fromSignal(&QAbstractItemModel::dataChanged))
        return;
    // From here on adopt() watches new items itself; the loop catches up on those already listed.
    m_propertiesWatched = true;
    for (auto entry = m_entries.begin(); entry != m_entries.end(); ++entry)
        watchProperties(const_cast<QObject *>(entry.key()), *entry);
}

void ObjectListModelBase::watchProperties(QObject *item, Entry &entry)
{
    static const QMetaObject &type = ItemWatcher::staticMetaObject;
    static const QMetaMethod slot = type.method(type.indexOfSlot("onPropertyChanged()"));
    entry.watcher.reset(new ItemWatcher(item, this));
    for (int i = 0; i < m_itemType.propertyCount(); ++i) {
        const QMetaProperty property = m_itemType.property(i);
        // Several properties may share a signal, which is to be connected once.
        if (property.hasNotifySignal())
            connect(item, property.notifySignal(), entry.watcher.data(), slot, Qt::UniqueConnection);
    }
}

void ObjectListModelBase::onItemPropertyChanged(QObject *item, int signalIndex)
{
    const int row = indexOf(item);
    if (row < 0)
        return;
    QVector<int> roles;
    for (int i = 0; i < m_itemType.propertyCount(); ++i) {
        // One signal may stand for several properties: if 2 and 5 share it, the roles are 259 and
        // 262.
        if (m_itemType.property(i).notifySignalIndex() == signalIndex) {
            roles.append(firstPropertyRole + i);
            if (i == m_displayProperty)
                roles.append(Qt::DisplayRole);
        }
    }
    Entry &entry = m_entries[item];
    // Saves the search when the same item changes again.
    entry.rowHint = row;
    if (entry.rows == 1) {
        emit dataChanged(index(row), index(row), roles);
        return;
    }
    // row is the item's first one here, so going on from it reaches the others.
    for (int i = row; i >= 0; i = nextRow(item, i + 1))
        emit dataChanged(index(i), index(i), roles);
}

void ObjectListModelBase::move(int from, int to)
{
    if (from == to || from < 0 || to < 0 || from >= m_items.size() || to >= m_items.size())
        return;
    // Qt wants the row before which the item goes, counted while it is still in its old place:
    // moving 1 to 3 passes 4, moving 3 to 1 passes 1.
    beginMoveRows({}, from, from, {}, to > from ? to + 1 : to);
    m_items.move(from, to);
    endMoveRows();
}

void ObjectListModelBase::remove(int row)
{
    if (row < 0 || row >= m_items.size())
        return;
    const int formerCount = m_items.size();
    beginRemoveRows({}, row, row);
    // Null if the item has just been deleted; onItemDestroyed() then clears its entry and finds no
    // row left to remove.
    QObject *item = m_items.takeAt(row);
    release(item);
    endRemoveRows();
    emitCountChanges(formerCount);
}

void ObjectListModelBase::clear()
{
    if (m_items.isEmpty())
        return;
    const int formerCount = m_items.size();
    beginRemoveRows({}, 0, formerCount - 1);
    // Empties the list in one step, while the copy still holds the pointers that release() needs.
    const Items items = std::exchange(m_items, {});
    for (QObject *item : items)
        release(item);
    endRemoveRows();
    emitCountChanges(formerCount);
}

void ObjectListModelBase::release(QObject *item)
{
    if (!item) // it is being deleted, and the news of that is still to come
        return;
    const auto entry = m_entries.find(item);
    if (--entry->rows > 0)
        return;
    // The uid is read from the entry, so this comes before erase(), which also drops the watcher.
    m_uids.remove(entry->uid, item);
    m_entries.erase(entry);
    item->disconnect(this);
    disconnect(item);
    // Only items that the model owns are deleted, and not until control returns to the event loop,
    // so a caller may still be using the item.
    if (item->parent() == this)
        item->deleteLater();
}

void ObjectListModelBase::onItemDestroyed(QObject *item)
{
    const auto entry = m_entries.constFind(item);
    if (entry == m_entries.constEnd())
        return;
    // QPointers to the item are already null when destroyed() is emitted, so its pair is found by
    // null. The item itself serves only as a key here.
    m_uids.remove(entry->uid, nullptr);
    const int formerCount = m_items.size();
    const bool hintHolds = entry->rowHint < formerCount && m_items.at(entry->rowHint).isNull();
    const int row = hintHolds ? entry->rowHint : nextRow(nullptr, 0);
    // Read now, as the entry is gone after the next line.
    const bool isAlone = entry->rows == 1;
    m_entries.remove(item);
    if (row < 0) // somebody has taken the empty row out
        return;
    if (isAlone) {
        beginRemoveRows({}, row, row);
        m_items.remove(row);
        endRemoveRows();
    } else {
        // The empty rows need not be adjacent, and beginRemoveRows() can announce only one
        // unbroken range.
        beginResetModel();
        m_items.removeAll(nullptr);
        endResetModel();
    }
    emitCountChanges(formerCount);
}

void ObjectListModelBase::emitCountChanges(int formerCount)
{
    if (formerCount == m_items.size())
        return;
    emit countChanged();
    // True only when the list goes from empty to filled or back: 0 to 3 emits, 3 to 1 does not.
    if ((formerCount == 0) != m_items.isEmpty())
        emit isEmptyChanged();
}

#include "objectlistmodel.moc"
