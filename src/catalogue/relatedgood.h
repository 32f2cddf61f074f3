#pragma once

#include "good.h"
#include "objectlistmodel.h"
#include "translatable.h"

#include <functional>

/// A named list of goods that the menu recommends with a dish. Reading only notes their uuids, because the goods may
/// stand later in the menu; `linkToRelatedGoods()` finds them.
class RelatedGood : public Entity, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(uint order READ order CONSTANT)
    Q_PROPERTY(bool basketRelated READ basketRelated CONSTANT)
    Q_PROPERTY(ObjectListModelBase *goods READ goods CONSTANT)
    Q_PROPERTY(QString name READ name CONSTANT)

public:
    explicit RelatedGood(QObject *parent = nullptr);
    /// Reads one list of a dish; the dish drops the list when it is not valid.
    RelatedGood(const QVariantMap &map, QObject *parent);
    /// A list with copies of the goods.
    RelatedGood(const RelatedGood &other, QObject *parent);

    /// Installs the function that finds a good by its uuid, or answers null. It stays the caller's.
    static void setGoodSupplier(std::function<Good *(QString &)> *supplier);

    void cloneValues(const RelatedGood &other);
    void linkToRelatedGoods();

    QString name() const;
    uint order() const { return m_order; }
    bool basketRelated() const { return m_basketRelated; }
    ObjectListModel<Good> *goods() const { return m_goods; }

    bool operator<(const RelatedGood &other) const;

private:
    bool readMap(const QVariantMap &map);

    static inline std::function<Good *(QString &)> *s_goodSupplier = nullptr;

    uint m_order = 0;
    bool m_basketRelated = false;
    ObjectListModel<Good> *m_goods;
    QString m_defaultName;
    QStringList m_pendingUuids;
};
