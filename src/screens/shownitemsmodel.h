#pragma once

#include "objectlistmodel.h"

#include <QPointer>

/// The goods, categories, options or sizes of a list that the guest gets to see, each as the role "qtObject".
///
/// It follows the stop list row by row, so a view keeps its place and the cards of the other items. Of sizes it always
/// has those that are offered, whatever else is asked for.
class ShownItemsModel : public QAbstractListModel
{
    Q_OBJECT
    Q_PROPERTY(QObject *source READ source WRITE setSource NOTIFY sourceChanged)
    /// Also the items that are not `isEnabled`.
    Q_PROPERTY(bool withStopped MEMBER m_withStopped NOTIFY filterChanged)
    /// Also the items that are `hidden`.
    Q_PROPERTY(bool withHidden MEMBER m_withHidden NOTIFY filterChanged)
    /// Also the combos whose dishes are still to be chosen, and the categories that hold nothing else.
    Q_PROPERTY(bool withOpenCombos MEMBER m_withOpenCombos NOTIFY filterChanged)
    Q_PROPERTY(int count READ rowCount NOTIFY countChanged)

public:
    explicit ShownItemsModel(QObject *parent = nullptr);

    QObject *source() const { return m_source; }
    /// Anything but an object list counts as an empty one.
    void setSource(QObject *source);

    int rowCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

    Q_INVOKABLE QObject *get(int row) const { return m_items.value(row); }
    Q_INVOKABLE int indexOf(QObject *item) const { return m_items.indexOf(item); }
    /// Whether an item is shown if it is in the list.
    Q_INVOKABLE bool shows(QObject *item) const;

signals:
    void sourceChanged();
    void filterChanged();
    void countChanged();

private:
    using Items = QVector<QPointer<QObject>>;

    Items wantedItems() const;
    void reset();
    /// For changes that keep the order of the items that stay.
    void refilter();
    void onDataChanged(const QModelIndex &first, const QModelIndex &last);

    QPointer<ObjectListModelBase> m_source;
    bool m_withStopped = false;
    bool m_withHidden = false;
    bool m_withOpenCombos = true;
    Items m_items;
};
