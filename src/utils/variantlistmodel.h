/*
 * Lets QML fill, count and read a flat list that views can show at the same time.
 */
#pragma once

#include <QAbstractListModel>

/// A list of plain values for QML, shown under the role "modelData".
class VariantListModel : public QAbstractListModel
{
    Q_OBJECT
    Q_PROPERTY(int count READ count NOTIFY countChanged)

public:
    using QAbstractListModel::QAbstractListModel;

    int rowCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

    int count() const { return m_values.size(); }
    Q_INVOKABLE void append(const QVariant &value);
    // A row outside the list gives an invalid QVariant, which QML sees as undefined, instead of
    // failing.
    Q_INVOKABLE QVariant get(int row) const { return m_values.value(row); }
    Q_INVOKABLE void clear();

signals:
    void countChanged();

private:
    QVariantList m_values;
};
