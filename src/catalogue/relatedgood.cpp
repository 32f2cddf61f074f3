/*
 * Builds a list of goods in two phases: reading collects uuids, and linking later asks the shared
 * supplier for the goods. The supplier must therefore be installed before linkToRelatedGoods()
 * runs. Copying clones the linked goods but not the waiting uuids, so a list has to be linked
 * before it is copied, or the copy stays empty.
 */
#include "relatedgood.h"

#include "menuvalue.h"

#include <QLoggingCategory>

#include <tuple>

Q_LOGGING_CATEGORY(ObjectsRelatedGood, "zet.objects.relatedgood")

RelatedGood::RelatedGood(QObject *parent)
    : Entity(parent)
    , m_goods(new ObjectListModel<Good>(this, "name", "uuid"))
{
}

RelatedGood::RelatedGood(const QVariantMap &map, QObject *parent)
    : RelatedGood(parent)
{
    m_isValid = readMap(map);
}

bool RelatedGood::readMap(const QVariantMap &map)
{
    using namespace MenuValue;

    const auto bad = [this](const char *field) {
        qCCritical(ObjectsRelatedGood, "Bad value for RelatedGood's %s (%s)", field, qUtf8Printable(m_uuid));
        return false;
    };

    int order = 0;
    if (!read(map, QStringLiteral("order"), order))
        return bad("order");
    m_order = uint(order);
    if (!read(map, QStringLiteral("basketRelated"), m_basketRelated))
        return bad("basketRelated");
    // The name is optional: without one the list is still valid, and name() returns the empty text
    // without a lookup.
    m_defaultName = map.value(QStringLiteral("name")).toString();
    storeTranslations(QStringLiteral("RelatedGood"), m_uuid, QStringLiteral("name"),
                      map.value(QStringLiteral("nameTranslations")));
    QVariantList goods;
    if (!read(map, QStringLiteral("goods"), goods))
        return bad("goods");
    for (const QVariant &uuid : std::as_const(goods)) {
        // One element that is not a string makes the whole list invalid, even when the uuids
        // before it were noted already.
        if (uuid.type() != QVariant::String)
            return bad("goods item");
        m_pendingUuids.append(uuid.toString());
    }
    return true;
}

RelatedGood::RelatedGood(const RelatedGood &other, QObject *parent)
    : RelatedGood(parent)
{
    cloneValues(other);
    // The copies get no parent, so that the list model can adopt them.
    for (const Good *good : *other.m_goods)
        m_goods->append(good->copy(nullptr));
}

void RelatedGood::setGoodSupplier(std::function<Good *(QString &)> *supplier)
{
    // Only the pointer is kept, and all lists share it, so the function must outlive every later
    // linking.
    s_goodSupplier = supplier;
}

void RelatedGood::cloneValues(const RelatedGood &other)
{
    m_uuid = other.m_uuid;
    m_order = other.m_order;
    m_basketRelated = other.m_basketRelated;
    m_defaultName = other.m_defaultName;
    m_isValid = other.m_isValid;
}

void RelatedGood::linkToRelatedGoods()
{
    // A second call must not add the goods again.
    if (!m_goods->isEmpty())
        return;
    // The waiting uuids are taken out first, so one that is not found is logged once and never
    // retried. Three uuids with one unknown give a list of two goods.
    for (QString &uuid : std::exchange(m_pendingUuids, {})) {
        if (Good *good = s_goodSupplier ? (*s_goodSupplier)(uuid) : nullptr)
            m_goods->append(good);
        else
            qCCritical(ObjectsRelatedGood, "Not found related dish with uuid: %s", qUtf8Printable(uuid));
    }
}

QString RelatedGood::name() const
{
    return m_defaultName.isEmpty() ? m_defaultName : translated("RelatedGood", m_uuid, "name", m_defaultName);
}

bool RelatedGood::operator<(const RelatedGood &other) const
{
    return std::tie(m_order, m_defaultName, m_uuid) < std::tie(other.m_order, other.m_defaultName, other.m_uuid);
}
