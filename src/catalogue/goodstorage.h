#pragma once

#include "good.h"

#include <QHash>
#include <QPointer>

#include <vector>

/// All dishes and combos of the menu, by uuid, by barcode and by the texts that the guest may search for.
class GoodStorage
{
public:
    /// False, logged and kept as the last error, when the uuid or a barcode is taken; the good then stays the caller's.
    bool insert(const QString &uuid, const QPointer<Good> &good);
    bool addSearchableGood(const QString &uuid, const QString &searchText);
    /// Replaces each search text with the name that its good has now.
    void takeCurrentNames();
    /// Prepares the searches. If nobody calls it, the first search does, and a guest waits for a letter to appear.
    void indexSearchTexts() const;
    /// One entry per text that contains this one in upper or lower case, in the order of the texts. A good that is gone
    /// reads as null.
    QList<QPointer<Good>> search(const QString &text) const;
    void clear();

    const QHash<QString, QPointer<Good>> &goods() const { return m_goodsByUuid; }
    QPointer<Good> goodByBarcode(const QString &barcode) const { return m_goodsByBarcode.value(barcode); }
    const QString &lastError() const { return m_lastError; }

private:
    struct SearchText {
        QString text;
        QString folded; ///< without upper case
        QPointer<Good> good;
        int number; ///< of equal texts the newest comes first
    };
    /// The end of a text from one of its characters on.
    struct Suffix {
        int text;
        int position;
    };

    bool fail(const QString &error);
    QStringView view(Suffix suffix) const
    {
        return QStringView(m_searchTexts[suffix.text].folded).mid(suffix.position);
    }

    QHash<QString, QPointer<Good>> m_goodsByUuid;
    QHash<QString, QPointer<Good>> m_goodsByBarcode;
    mutable std::vector<SearchText> m_searchTexts;
    /// Sorted, so that all texts with the wanted part stand side by side.
    mutable std::vector<Suffix> m_suffixes;
    QString m_lastError;
    QObject m_owner; ///< a combo without parent would be adopted by the first list that shows it
};
