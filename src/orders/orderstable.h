/*
 * Names the columns of the order table as an enum whose keys Qt's meta-object system turns into
 * SQL names, so renaming an enumerator also changes the column that the statements ask for.
 */
#pragma once

#include <QMetaEnum>
#include <QObject>
#include <QString>

namespace tables
{
namespace orders
{
Q_NAMESPACE

enum class Columns {
    userSession,
    timeStamp,
    sendStatus,
    fiscalizeStatus,
    returnNeeded,
    returnStatus,
    returnFiscalized,
    paymentInfo,
    orderInfo,
    orderParams,
    basketContent,
    sellReceiptData
};
Q_ENUM_NS(Columns)

} // namespace orders
} // namespace tables

/// One column of a table; `Columns` names them.
template <class Columns> struct TableColumnDescription {
    Columns column;
    QString type;
    QString constraint;

    static inline const QMetaEnum m_metaEnum = QMetaEnum::fromType<Columns>();

    // Columns::sendStatus gives "sendStatus"; the spelling must match the table.
    static QString name(Columns column) { return QString::fromLatin1(m_metaEnum.valueToKey(int(column))); }
    QString enumToName() const { return name(column); }
};
