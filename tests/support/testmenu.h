#pragma once

#include "dish.h"
#include "goodsgroup.h"
#include "goodstorage.h"
#include "package.h"
#include "productstorage.h"
#include "tagstorage.h"

/// The catalogue as the menu store fills it from the back office's menu.
class TestMenu
{
public:
    TestMenu();
    ~TestMenu();

    /// False as soon as an object cannot be read.
    bool read(const QVariantMap &menu);
    /// What the next menu begins with: everything is deleted at once.
    void clear();

    Dish *dish(const QString &uuid) const { return qobject_cast<Dish *>(goods.goods().value(uuid)); }
    Package *package(const QString &uuid) const { return qobject_cast<Package *>(goods.goods().value(uuid)); }

    TagStorage tags;
    ProductStorage products;
    GoodStorage goods;
    ObjectListModel<GoodsGroup> categories;
    QList<Translatable::TranslationData> translations;

private:
    template <class Item, class Registry, class... Options>
    bool take(Item *item, Registry &registry, Options... options);

    std::function<Tag *(QString &)> m_findTag;
    std::function<Good *(QString &)> m_findGood;
};

/// Those of the items, in their order.
template <class Item> QStringList uuids(const ObjectListModel<Item> &items)
{
    QStringList list;
    for (const Item *item : items)
        list.append(item->uuid());
    return list;
}
