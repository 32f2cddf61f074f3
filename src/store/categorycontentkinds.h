/*
 * Declares the kinds of cell, each of which adds its content and names its type through
 * itemType(). Cells for one object hold it by QPointer, while the lists keep their objects in a
 * model. The content is read in the constructor and has no setter.
 */
#pragma once

#include "categorycontentitem.h"
#include "dish.h"
#include "goodsgroup.h"
#include "objectlistmodel.h"
#include "package.h"

#include <QPointer>

// What the cells show belongs to the menu. A new menu deletes it, perhaps while a screen still holds the cell.

/// Pictures that take turns.
class CategoryContentItemBanner : public CategoryContentItem
{
    Q_OBJECT
    /// The slides: "source", "action", "data" and "displayDuration", as the screens read them.
    Q_PROPERTY(QList<QVariantMap> sources READ sources CONSTANT)

public:
    CategoryContentItemBanner(const QVariantMap &map, QObject *parent);

    ContentItemType itemType() const override { return ContentItemType::Banner; }
    // A reference into the cell, valid as long as the cell lives.
    const QList<QVariantMap> &sources() const { return m_sources; }

private:
    QList<QVariantMap> m_sources;
};

class CategoryContentItemDish : public CategoryContentItem
{
    Q_OBJECT
    Q_PROPERTY(Dish *dish READ dish CONSTANT)

public:
    // Needs the dish supplier; the cell is invalid if that finds no dish for "target".
    CategoryContentItemDish(const QVariantMap &map, QObject *parent);

    ContentItemType itemType() const override { return ContentItemType::Dish; }
    // Can turn null during the cell's life without a signal, because the property is CONSTANT.
    // Whoever reads it has to allow for that.
    Dish *dish() const { return m_dish; }

private:
    // Becomes null by itself when the dish is deleted, where a plain pointer would dangle.
    QPointer<Dish> m_dish;
};

class CategoryContentItemPackage : public CategoryContentItem
{
    Q_OBJECT
    Q_PROPERTY(Package *package READ package CONSTANT)

public:
    CategoryContentItemPackage(const QVariantMap &map, QObject *parent);

    ContentItemType itemType() const override { return ContentItemType::Package; }
    // Null once the package is deleted, as with a dish.
    Package *package() const { return m_package; }

private:
    QPointer<Package> m_package;
};

class CategoryContentItemDishList : public CategoryContentItem
{
    Q_OBJECT
    Q_PROPERTY(ObjectListModelBase *dishes READ dishes CONSTANT)

public:
    // Reads the uuids under "dishes"; a dish that is not found leaves the cell valid.
    CategoryContentItemDishList(const QVariantMap &map, QObject *parent);

    ContentItemType itemType() const override { return ContentItemType::DishList; }
    ObjectListModel<Dish> *dishes() const { return m_dishes; }

private:
    // The model is made once and not exchanged, so the pointer that the property gives out stays
    // the same.
    ObjectListModel<Dish> *const m_dishes;
};

class CategoryContentItemCategoryList : public CategoryContentItem
{
    Q_OBJECT
    Q_PROPERTY(ObjectListModelBase *groups READ groups CONSTANT)

public:
    // Reads "categories" from the map, although the property is called groups.
    CategoryContentItemCategoryList(const QVariantMap &map, QObject *parent);

    ContentItemType itemType() const override { return ContentItemType::CategoryList; }
    ObjectListModel<GoodsGroup> *groups() const { return m_groups; }

private:
    ObjectListModel<GoodsGroup> *const m_groups;
};
