/*
 * Fills the storages from a menu map, kind by kind, in the order in which they need each other:
 * products before the dishes that look them up, dishes before packages, goods before groups. The
 * first object that fails ends read(), and what was stored by then stays until clear(). Lookups of
 * tags and goods by uuid come back to this object through static suppliers.
 */
#include "testmenu.h"

#include "relatedgood.h"
#include "taglookup.h"

TestMenu::TestMenu()
    : categories(nullptr, "name", "uuid")
    , m_findTag([this](const QString &uuid) { return tags.value(uuid).data(); })
    , m_findGood([this](const QString &uuid) { return goods.goods().value(uuid).data(); })
{
    TagLookup::supplier = &m_findTag;
    RelatedGood::setGoodSupplier(&m_findGood);
}

TestMenu::~TestMenu()
{
    // The storages are emptied while the suppliers still answer, and these are withdrawn before
    // the members they point to go.
    clear();
    TagLookup::supplier = nullptr;
    RelatedGood::setGoodSupplier(nullptr);
}

template <class Item, class Registry, class... Options>
bool TestMenu::take(Item *item, Registry &registry, Options... options)
{
    // The registry takes the item over once insert() returns true; until then an invalid or
    // refused item is deleted here.
    if (!item->isValid() || !registry.insert(item->uuid(), item, options...)) {
        delete item;
        return false;
    }
    translations += item->takeTranslations();
    return true;
}

bool TestMenu::read(const QVariantMap &menu)
{
    const auto list = [&](const char *key) { return menu.value(QLatin1String(key)).toList(); };
    const auto getProduct = products.productGetter();

    for (const QVariant &map : list("tagsList")) {
        if (!take(new Tag(map.toMap(), nullptr), tags))
            return false;
    }
    for (const QVariant &map : list("products")) {
        if (!take(new Product(map.toMap(), nullptr), products, false))
            return false;
    }
    for (const QVariant &map : list("dishes")) {
        if (!take(new Dish(map.toMap(), getProduct, nullptr), goods))
            return false;
    }
    for (const QVariant &map : list("dishPackages")) {
        if (!take(new Package(map.toMap(), getProduct, goods.goods(), nullptr), goods))
            return false;
    }
    QList<GoodsGroup *> groups;
    for (const QVariant &map : list("groups")) {
        groups.append(new GoodsGroup(map.toMap(), goods.goods(), nullptr));
        if (!groups.last()->isValid()) {
            // Nothing else owns the groups until they are in the model, so the earlier ones go
            // together with the bad one.
            qDeleteAll(groups);
            return false;
        }
        translations += groups.last()->takeTranslations();
    }
    std::sort(groups.begin(), groups.end(), GoodsGroup::comp);
    categories.append(groups);

    // A second pass, since a dish may name goods that were read after it.
    for (const QPointer<Good> &good : goods.goods()) {
        if (auto *dish = qobject_cast<Dish *>(good))
            dish->linkToRelatedGoods(goods.goods());
    }
    return true;
}

void TestMenu::clear()
{
    categories.clear(); // they go with the next turn of the event loop, after their goods
    goods.clear();
    products.clear();
    tags.clear();
    translations.clear();
}
