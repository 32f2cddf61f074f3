#pragma once

#include "activable.h"

#include <QLoggingCategory>
#include <QVariantMap>

#include <functional>

class Dish;
class GoodsGroup;
class Package;

Q_DECLARE_LOGGING_CATEGORY(CCILogCat)

/// A cell of the promotional start page. Each kind adds what it shows.
class CategoryContentItem : public Activable
{
    Q_OBJECT
    Q_PROPERTY(int order READ order CONSTANT)
    /// How many columns of the page the cell is wide.
    Q_PROPERTY(int cellSize READ cellSize CONSTANT)
    /// In pixels; -1 is as high as the content.
    Q_PROPERTY(double height READ height CONSTANT)
    Q_PROPERTY(ContentItemType itemType READ itemType CONSTANT)

public:
    enum class ContentItemType {
        Unknown = 0,
        Banner = 1,
        Dish = 2,
        Package = 3,
        DishList = 4,
        PackageList = 5,
        CategoryList = 6,
    };
    Q_ENUM(ContentItemType)

    /// Finds an object of the menu by its uuid; null when there is none.
    template <class T> using Supplier = std::function<T *(QString &)>;

    explicit CategoryContentItem(QObject *parent = nullptr);
    /// Reads what all cells have in common; the caller drops the cell when it is not valid.
    CategoryContentItem(const QVariantMap &map, QObject *parent);

    /// A cell of the kind that the map names, which may be invalid. Null: the page has no such cells.
    static CategoryContentItem *create(const QVariantMap &map, QObject *parent);

    bool active() const override { return true; }
    virtual ContentItemType itemType() const { return ContentItemType::Unknown; }
    int order() const { return m_order; }
    int cellSize() const { return m_cellSize; }
    double height() const { return m_height; }

    /// The order of the cells on the page.
    bool operator<(const CategoryContentItem &other) const;

protected:
    friend class ContentManager;

    static inline Supplier<Dish> *m_dishSupplier = nullptr;
    static inline Supplier<Package> *m_packageSupplier = nullptr;
    static inline Supplier<GoodsGroup> *m_categorySupplier = nullptr;

private:
    bool readCommonKeys(const QVariantMap &map);

    int m_order = 0;
    int m_cellSize = 1;
    double m_height = -1;
};
