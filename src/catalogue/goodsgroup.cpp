/*
 * Builds the tree of menu categories from nested maps. Each category reads its own fields first,
 * then constructs its child categories by recursion, then looks up its goods in the hash, which
 * therefore has to be filled beforehand. Whether a category is enabled or hidden is not stored but
 * worked out from its children on request, and the children's change signals are passed on
 * upwards, so a change deep in the tree reaches the top.
 */
#include "goodsgroup.h"

#include "menuvalue.h"

#include <QLoggingCategory>

#include <algorithm>
#include <limits>
#include <memory>
#include <tuple>

Q_LOGGING_CATEGORY(ObjectsGoodsGroup, "zet.objects.goodsgroup")

GoodsGroup::GoodsGroup(QObject *parent)
    : Entity(parent)
    , m_childGroups(new ObjectListModel<GoodsGroup>(this, "name", "uuid"))
    , m_goods(new ObjectListModel<Good>(this, "name", "uuid"))
{
}

GoodsGroup::GoodsGroup(const QVariantMap &map, const QHash<QString, QPointer<Good>> &goods, QObject *parent)
    : GoodsGroup(parent)
{
    using namespace MenuValue;

    // The id comes first because the later error messages name the category by it. Returning here
    // leaves the category invalid.
    if (!readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(ObjectsGoodsGroup, "Bad value for GoodsGroup's id");
        return;
    }
    const auto bad = [this](const char *field) { return badValue(field); };
    QString mediaFault;
    // The chain stops at the first fault: a failed read falls through to bad(), which logs the
    // field and yields false. mediaFault is looked at only after m_media.read() has failed, so it
    // is filled by then.
    m_isValid = (readFilled(map, QStringLiteral("name"), m_defaultName) || bad("name"))
        && (read(map, QStringLiteral("menuIndex"), m_menuIndex) || bad("MenuIndex"))
        && (read(map, QStringLiteral("hasSpotlightedDish"), m_hasSpotlightedDish) || bad("hasSpotlightedDish"))
        && (m_media.read(map, mediaFault) || bad(qUtf8Printable(mediaFault))) && readChildGroups(map, goods)
        && readChildGoods(map, goods);
    if (!m_isValid)
        return;

    storeTranslations(QStringLiteral("GoodsGroup"), m_uuid, QStringLiteral("name"),
                      map.value(QStringLiteral("nameTranslations")));
    // The children are complete by now and have gathered from their own children, so the topmost
    // category read from a map ends up with the translations of its whole subtree.
    for (GoodsGroup *group : *m_childGroups)
        m_translations += group->takeTranslations();
}

bool GoodsGroup::badValue(const char *field) const
{
    qCCritical(ObjectsGoodsGroup, "Bad value for GoodsGroup's %s (%s)", field, qUtf8Printable(m_uuid));
    return false;
}

bool GoodsGroup::readChildGroups(const QVariantMap &map, const QHash<QString, QPointer<Good>> &goods)
{
    QVariantList list;
    if (!MenuValue::read(map, QStringLiteral("childGroups"), list))
        return badValue("ChildGroups");
    // The unique_ptrs own the children until the list takes them, so an early return frees those
    // already read.
    std::vector<std::unique_ptr<GoodsGroup>> groups;
    for (const QVariant &element : std::as_const(list)) {
        if (element.type() != QVariant::Map)
            return badValue("ChildGroups list item");
        auto group = std::make_unique<GoodsGroup>(element.toMap(), goods, nullptr);
        // A child that is invalid or empty is left out without failing this category, whereas a
        // list item that is no map fails it. Since children are read before their parent is
        // judged, a category holding nothing but empty ones is empty too and gets dropped one
        // level up.
        if (group->isValid() && !group->isEmpty())
            groups.push_back(std::move(group));
    }
    // Stable, so categories with the same menuIndex keep the order they have in the map.
    std::stable_sort(groups.begin(), groups.end(), [](const auto &a, const auto &b) { return comp(a.get(), b.get()); });
    for (auto &group : groups) {
        connect(group.get(), &GoodsGroup::isEnabledChanged, this, &GoodsGroup::isEnabledChanged);
        connect(group.get(), &GoodsGroup::hiddenChanged, this, &GoodsGroup::hiddenChanged);
        m_childGroups->append(group.release());
    }
    return true;
}

bool GoodsGroup::readChildGoods(const QVariantMap &map, const QHash<QString, QPointer<Good>> &goods)
{
    QVariantList list;
    if (!MenuValue::read(map, QStringLiteral("childGoods"), list))
        return badValue("childGoods");
    std::vector<std::tuple<qlonglong, QString, QString, Good *>> sorted; // order, name, uuid
    for (const QVariant &element : std::as_const(list)) {
        if (element.type() != QVariant::Map)
            return badValue("childGoods list item");
        const QVariantMap item = element.toMap();
        const QString id = item.value(QStringLiteral("id")).toString();
        if (id.isEmpty())
            return badValue("childGoods list item's id");
        // A missing order becomes -1 and is refused like a negative one; 0 is valid.
        const qlonglong order = item.value(QStringLiteral("order"), -1).toLongLong();
        if (order < 0)
            return badValue("childGoods list item's order");
        const auto good = goods.constFind(id);
        // An id unknown to the hash fails the whole category, but a known one whose good has since
        // been deleted is merely skipped below.
        if (good == goods.cend()) {
            qCCritical(ObjectsGoodsGroup, "Could not find good with uuid (%s) for goodsGroup (%s)", qUtf8Printable(id),
                       qUtf8Printable(m_uuid));
            return false;
        }
        if (*good)
            sorted.emplace_back(order, (*good)->defaultName(), (*good)->uuid(), *good);
    }
    // Tuples compare from left to right: the name decides between equal orders and the uuid
    // between equal names. (2, Tea), (1, Soup), (1, Cake) become Cake, Soup, Tea.
    std::sort(sorted.begin(), sorted.end());

    QList<Good *> inOrder;
    for (const auto &[order, name, uuid, good] : sorted) {
        // A good may be listed twice in one category; the unique connection keeps it from
        // announcing each change twice.
        connect(good, &Good::isEnabledChanged, this, &GoodsGroup::isEnabledChanged, Qt::UniqueConnection);
        connect(good, &Good::hiddenChanged, this, &GoodsGroup::hiddenChanged, Qt::UniqueConnection);
        inOrder.append(good);
    }
    m_goods->append(inOrder);
    return true;
}

GoodsGroup *GoodsGroup::createUniversalGroup(const QList<GoodsGroup *> &groups)
{
    auto universal = new GoodsGroup;
    universal->m_uuid = QStringLiteral("universalGroupUuid");
    universal->m_defaultName = QStringLiteral("All Menu");
    universal->m_media.imageId = universalGroupImage;
    int firstIndex = std::numeric_limits<int>::max();
    for (GoodsGroup *group : groups) {
        if (!group)
            continue;
        universal->m_childGroups->append(group);
        firstIndex = std::min(firstIndex, group->m_menuIndex);
    }
    // One less than the smallest index sorts this category before those it holds: 3 and 5 give 2.
    // The max() keeps the subtraction from overflowing when an index is already the smallest int.
    universal->m_menuIndex = std::max(firstIndex, std::numeric_limits<int>::min() + 1) - 1;
    return universal;
}

bool GoodsGroup::comp(const GoodsGroup *a, const GoodsGroup *b)
{
    return a->m_menuIndex < b->m_menuIndex;
}

QString GoodsGroup::name() const
{
    return translated("GoodsGroup", m_uuid, "name", m_defaultName);
}

bool GoodsGroup::isEmpty() const
{
    return m_goods->isEmpty() && m_childGroups->isEmpty();
}

bool GoodsGroup::isEnabled() const
{
    const auto enabled = [](const auto *item) { return item->isEnabled(); };
    // False for a category without any children. Hidden goods count as well, since only
    // isEnabled() is asked.
    return std::any_of(m_goods->begin(), m_goods->end(), enabled)
        || std::any_of(m_childGroups->begin(), m_childGroups->end(), enabled);
}

bool GoodsGroup::hidden() const
{
    const auto isHidden = [](const auto *item) { return item->hidden(); };
    // True for a category without any children, as all_of() is for an empty range. One shown good
    // at any depth is enough to make it false.
    return std::all_of(m_goods->begin(), m_goods->end(), isHidden)
        && std::all_of(m_childGroups->begin(), m_childGroups->end(), isHidden);
}

QStringList GoodsGroup::whoNeedsAnImage() const
{
    QStringList ids;
    // The theme brings this picture, so it is not asked for.
    if (imageId() != universalGroupImage)
        ids.append(imageId());
    for (const GoodsGroup *group : *m_childGroups)
        ids += group->whoNeedsAnImage();
    return ids;
}

QStringList GoodsGroup::getChildrenUuids() const
{
    // A good that stands in several categories appears once for each of them.
    QStringList uuids = m_goods->uids();
    for (const GoodsGroup *group : *m_childGroups)
        uuids += group->getChildrenUuids();
    return uuids;
}
