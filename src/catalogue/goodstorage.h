#pragma once

#include "good.h"

#include <QHash>
#include <QMultiMap>
#include <QPointer>

/// All dishes and combos of the menu, by uuid, by barcode and by the texts that the guest may search for.
class GoodStorage
{
public:
    /// False, logged and kept as the last error, when the uuid or a barcode is taken; the good then stays the caller's.
    bool insert(const QString &uuid, const QPointer<Good> &good);
    bool addSearchableGood(const QString &uuid, const QString &searchText);
    /// One entry per matching text, in the order of the texts. A good that is gone reads as null.
    QList<QPointer<Good>> search(const QString &text) const;
    void clear();

    const QHash<QString, QPointer<Good>> &goods() const { return m_goodsByUuid; }
    QPointer<Good> goodByBarcode(const QString &barcode) const { return m_goodsByBarcode.value(barcode); }
    const QString &lastError() const { return m_lastError; }

private:
    bool fail(const QString &error);

    QHash<QString, QPointer<Good>> m_goodsByUuid;
    QHash<QString, QPointer<Good>> m_goodsByBarcode;
    QMultiMap<QString, QPointer<Good>> m_searchIndex;
    QString m_lastError;
    QObject m_owner; ///< a combo without parent would be adopted by the first list that shows it
};
