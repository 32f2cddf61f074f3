#include "relatedgood.h"

#include "menuvalue.h"

#include <QLoggingCategory>

#include <algorithm>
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
    using namespace MenuValue;

    const auto bad = [this](const char *field) {
        qCCritical(ObjectsRelatedGood, "Bad value for RelatedGood's %s (%s)", field, qUtf8Printable(m_uuid));
        return false;
    };

    int order = 0;
    if (!((read(map, QStringLiteral("order"), order) || bad("order"))
          && (read(map, QStringLiteral("basketRelated"), m_basketRelated) || bad("basketRelated"))))
        return;
    m_order = uint(order);
    m_defaultName = map.value(QStringLiteral("name")).toString();
    storeTranslations(QStringLiteral("RelatedGood"), m_uuid, QStringLiteral("name"),
                      map.value(QStringLiteral("nameTranslations")));

    QVariantList goods;
    m_isValid = (read(map, QStringLiteral("goods"), goods) || bad("goods"))
        && std::all_of(goods.cbegin(), goods.cend(), [&](const QVariant &uuid) {
                    m_pendingUuids.append(uuid.toString());
                    return uuid.type() == QVariant::String || bad("goods item");
                });
}

RelatedGood::RelatedGood(const RelatedGood &other, QObject *parent)
    : RelatedGood(parent)
{
    cloneValues(other);
    for (const Good *good : *other.m_goods)
        m_goods->append(good->copy(nullptr));
}

void RelatedGood::setGoodSupplier(std::function<Good *(QString &)> *supplier)
{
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
    if (!m_goods->isEmpty())
        return;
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
