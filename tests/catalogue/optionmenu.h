/*
 * Turns short descriptions of options into the maps that Modifier and GroupModifier are built
 * from, and owns the products those maps refer to. option() and group() create a Product per
 * option, write its id into the map, and pass the map on with a getter that finds the product
 * again by that id. An id is the product's position in one shared list, which holds because the
 * list grows at its end or is cleared whole. The getter captures this object's address, so the
 * menu must stay in place and outlive the getter's use.
 */
#pragma once

#include "groupmodifier.h"
#include "product.h"

#include <memory>

/// One option as the menu describes it, together with what its product costs.
struct Option {
    double price = 0;
    int minimum = 0;
    int maximum = 5;
    int initial = 0;
    int free = 0;
    bool hidden = false;
    bool available = true;
    // A valid QVariant that holds nullptr: an option without sizes still has a scale entry in its
    // product's map, and that entry is null.
    QVariant scale = QVariant::fromValue(nullptr);
};
using Options = QList<Option>;
Q_DECLARE_METATYPE(Options)

struct Limits {
    int minimum = 0;
    int maximum = 10;
    int free = 0;
};
Q_DECLARE_METATYPE(Limits)

/// Products "0", "1" and so on, and the options and groups that sell them.
class OptionMenu
{
public:
    static QVariantMap size(const QString &id, double price, bool hidden = false, bool available = true)
    {
        return {{"id", id},
                {"name", id},
                {"price", price},
                {"menuIndex", 0LL},
                {"media", QVariantMap()},
                {"hideInProduct", hidden},
                {"allowedForSale", available}};
    }
    static QVariantMap scale(const QString &id, const QVariantList &sizes)
    {
        return {{"id", id}, {"name", id}, {"sizes", sizes}};
    }

    /// Adds the option's product and describes the option.
    QVariantMap add(const Option &option)
    {
        // The id is taken before the product is added and the menuIndex below after it: the third
        // option gets id "2" and menuIndex 3.
        const QString id = QString::number(m_products.size());
        const QVariantMap map{{"id", id},
                              {"name", id},
                              {"description", ""},
                              {"allowedForSale", option.available},
                              {"price", option.price},
                              {"taxPercent", 10},
                              {"media", QVariantMap()},
                              {"foodValueFat", 0},
                              {"foodValueProtein", 0},
                              {"foodValueCarbohydrate", 0},
                              {"foodValueCaloricity", 0},
                              {"number", ""},
                              {"barcodes", QVariantList()},
                              {"measuringUnitName", "pcs"},
                              {"ageRestricted", false},
                              {"marked", "None"},
                              {"tags", QVariantList()},
                              {"scale", option.scale}};
        m_products.push_back(std::make_unique<Product>(map, nullptr));
        return {{"productId", id},
                {"behaviorFlags", QVariantList()},
                {"freeOfChargeAmount", qlonglong(option.free)},
                {"maximumAmount", qlonglong(option.maximum)},
                {"minimumAmount", qlonglong(option.minimum)},
                {"defaultAmount", qlonglong(option.initial)},
                {"menuIndex", qlonglong(m_products.size())},
                {"isHidden", option.hidden},
                {"tags", QVariantList()}};
    }
    QVariantMap addGroup(const Limits &limits, const Options &options)
    {
        QVariantList items;
        for (const Option &option : options)
            items.append(add(option));
        return {{"groupId", "group"},
                {"freeOfChargeAmount", qlonglong(limits.free)},
                {"maximumAmount", qlonglong(limits.maximum)},
                {"minimumAmount", qlonglong(limits.minimum)},
                {"name", "Group"},
                {"menuIndex", 0LL},
                {"addingType", "Add"},
                {"visualType", "Default"},
                {"items", items}};
    }

    std::unique_ptr<Modifier> option(const Option &option)
    {
        // The arguments may be evaluated in either order, since the getter reads the list when it
        // is called and not when it is made.
        return std::make_unique<Modifier>(add(option), getter(), true, nullptr);
    }
    std::unique_ptr<GroupModifier> group(const Limits &limits, const Options &options, ProductScale *scale = nullptr)
    {
        return std::make_unique<GroupModifier>(addGroup(limits, options), getter(), scale, nullptr);
    }

    // at() throws for an index out of range, a negative one included.
    Product &product(int index) { return *m_products.at(index); }
    ProductGetter getter()
    {
        return [this](const QString &id) {
            // toUInt() gives 0 for text that is no number; without the flag an id such as "tea"
            // would find product 0.
            bool known = false;
            const size_t index = id.toUInt(&known);
            return known && index < m_products.size() ? m_products[index].get() : nullptr;
        };
    }
    void clear() { m_products.clear(); }

private:
    // Held by pointer, so a product keeps its address when the vector grows.
    std::vector<std::unique_ptr<Product>> m_products;
};
