/*
 * Keeps the values in one list and tells views of each change: an append inserts a single row, a
 * clear resets the model.
 */
#include "variantlistmodel.h"

int VariantListModel::rowCount(const QModelIndex &parent) const
{
    // A valid parent is a row, and rows of a flat list have no children.
    return parent.isValid() ? 0 : m_values.size();
}

QVariant VariantListModel::data(const QModelIndex &index, int role) const
{
    return role == Qt::UserRole ? m_values.value(index.row()) : QVariant();
}

QHash<int, QByteArray> VariantListModel::roleNames() const
{
    return {{Qt::UserRole, "modelData"}};
}

void VariantListModel::append(const QVariant &value)
{
    beginInsertRows({}, m_values.size(), m_values.size());
    m_values.append(value);
    endInsertRows();
    emit countChanged();
}

void VariantListModel::clear()
{
    if (m_values.isEmpty())
        return;
    beginResetModel();
    m_values.clear();
    endResetModel();
    emit countChanged();
}
