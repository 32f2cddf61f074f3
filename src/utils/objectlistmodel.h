#pragma once

#include <QAbstractListModel>
#include <QHash>
#include <QPointer>
#include <QSharedPointer>
#include <QVector>

#include <iterator>

class ItemWatcher;

/// The list model behind every object list that QML shows. QML sees the items' properties as roles, and each item
/// itself as "qtObject".
///
/// An item without a parent becomes the model's child and is deleted when it is taken out. An item that somebody
/// else deletes leaves the list by itself. The lists that hold it learn of that one after the other; until its turn
/// a list has an empty row, which loops pass over.
class ObjectListModelBase : public QAbstractListModel
{
    Q_OBJECT
    Q_PROPERTY(int count READ count NOTIFY countChanged)
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY isEmptyChanged)

public:
    ~ObjectListModelBase() override;

    int rowCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

    int count() const { return m_items.size(); }
    bool isEmpty() const { return m_items.isEmpty(); }

    Q_INVOKABLE int size() const { return m_items.size(); }
    Q_INVOKABLE QObject *get(int row) const { return m_items.value(row); }
    Q_INVOKABLE QObject *get(const QString &uid) const;
    Q_INVOKABLE QObject *getFirst() const { return m_items.value(0); }
    Q_INVOKABLE QObject *getLast() const { return m_items.value(m_items.size() - 1); }
    Q_INVOKABLE int indexOf(QObject *item) const;
    Q_INVOKABLE bool contains(QObject *item) const { return m_entries.contains(item); }
    Q_INVOKABLE QVariantList toVarArray() const;
    /// Each uid once, in no particular order.
    QStringList uids() const { return m_uids.uniqueKeys(); }

    Q_INVOKABLE void append(QObject *item) { insert(m_items.size(), item); }
    Q_INVOKABLE void prepend(QObject *item) { insert(0, item); }
    Q_INVOKABLE void insert(int row, QObject *item) { insertAll(row, {item}); }
    Q_INVOKABLE void move(int from, int to);
    Q_INVOKABLE void remove(int row);
    Q_INVOKABLE void remove(QObject *item) { remove(indexOf(item)); }

public slots:
    virtual void clear();

signals:
    void countChanged();
    void isEmptyChanged();

protected:
    using Items = QVector<QPointer<QObject>>;

    ObjectListModelBase(const QMetaObject &itemType, QObject *parent, const QByteArray &displayRole,
                        const QByteArray &uidRole);

    void insertAll(int row, const QVector<QObject *> &items);
    const Items &items() const { return m_items; }

    void connectNotify(const QMetaMethod &signal) override;

private slots:
    void onItemDestroyed(QObject *item);

private:
    friend class ItemWatcher;

    struct Entry {
        int rows = 0; ///< how many rows show the item
        int rowHint = 0; ///< where it was last seen
        QString uid;
        QSharedPointer<ItemWatcher> watcher;
    };

    /// Null finds the rows of deleted items.
    int nextRow(const QObject *item, int from) const;
    void adopt(QObject *item, int row);
    void watchProperties(QObject *item, Entry &entry);
    void onItemPropertyChanged(QObject *item, int signalIndex);
    /// Forgets one row of the item; with the last one everything that ties it to the model.
    void release(QObject *item);
    void emitCountChanges(int formerCount);

    const QMetaObject &m_itemType;
    const int m_displayProperty;
    const int m_uidProperty;
    Items m_items;
    QHash<const QObject *, Entry> m_entries;
    QMultiHash<QString, QPointer<QObject>> m_uids; // the newest item of a uid comes first
    bool m_propertiesWatched = false;
};

/// The list of `T` objects. `displayRole` and `uidRole` name properties of `T`.
template <class T> class ObjectListModel : public ObjectListModelBase
{
public:
    class const_iterator
    {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = T *;
        using difference_type = std::ptrdiff_t;
        using pointer = T *const *;
        using reference = T *;

        const_iterator() = default;
        const_iterator(Items::const_iterator position, Items::const_iterator end)
            : m_position(position)
            , m_end(end)
        {
            skipDeleted();
        }
        T *operator*() const { return static_cast<T *>(m_position->data()); }
        const_iterator &operator++()
        {
            ++m_position;
            skipDeleted();
            return *this;
        }
        const_iterator operator++(int)
        {
            const const_iterator former = *this;
            ++*this;
            return former;
        }
        bool operator==(const const_iterator &other) const { return m_position == other.m_position; }
        bool operator!=(const const_iterator &other) const { return m_position != other.m_position; }

    private:
        void skipDeleted()
        {
            while (m_position != m_end && m_position->isNull())
                ++m_position;
        }

        Items::const_iterator m_position{};
        Items::const_iterator m_end{};
    };

    explicit ObjectListModel(QObject *parent = nullptr, const QByteArray &displayRole = {},
                             const QByteArray &uidRole = {})
        : ObjectListModelBase(T::staticMetaObject, parent, displayRole, uidRole)
    {
    }

    T *get(int row) const { return static_cast<T *>(ObjectListModelBase::get(row)); }
    T *get(const QString &uid) const { return static_cast<T *>(ObjectListModelBase::get(uid)); }
    T *getFirst() const { return static_cast<T *>(ObjectListModelBase::getFirst()); }
    T *getLast() const { return static_cast<T *>(ObjectListModelBase::getLast()); }

    using ObjectListModelBase::append;
    void append(const QList<T *> &list)
    {
        QVector<QObject *> items;
        items.reserve(list.size());
        for (T *item : list)
            items.append(item);
        insertAll(count(), items);
    }

    const_iterator begin() const { return const_iterator(items().cbegin(), items().cend()); }
    const_iterator end() const { return const_iterator(items().cend(), items().cend()); }
    QList<T *> toList() const
    {
        QList<T *> list;
        list.reserve(count());
        for (T *item : *this)
            list.append(item);
        return list;
    }
};
