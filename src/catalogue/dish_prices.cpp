#include "dish.h"

#include "groupmodifier.h"
#include "modifier.h"
#include "product.h"

#include <algorithm>
#include <functional>
#include <numeric>

/// Adds up what `value` gives for each item.
template <class Item, class Value> static double total(const ObjectListModel<Item> &items, Value value)
{
    return std::accumulate(items.begin(), items.end(), 0.0,
                           [value](double sum, Item *item) { return sum + std::invoke(value, item); });
}

static QString uuidOf(const ProductSize *size)
{
    return size ? size->uuid() : QString();
}

double Dish::price() const
{
    if (m_scale)
        return m_scale->price();
    if (m_comboPrice >= 0)
        return m_comboPrice;
    return valueOf(m_product, &Product::price);
}

double Dish::localExtrasSum() const
{
    return (total(*m_modifiers, &Modifier::localSum) + total(*m_groupModifiers, &GroupModifier::localSum)) * m_amount;
}

double Dish::extrasSum() const
{
    if (!externalPrice())
        return localExtrasSum();
    return (total(*m_modifiers, &Modifier::sum) + total(*m_groupModifiers, &GroupModifier::sum)) * m_amount;
}

double Dish::localSum() const
{
    return price() * m_amount + localExtrasSum();
}

double Dish::sum() const
{
    return externalPrice() ? m_remoteSum : localSum(); // the back office prices the whole line
}

const ProductSize *Dish::productSize(const ProductSize *size) const
{
    const ProductScale *scale = m_product ? m_product->scale() : nullptr;
    return scale ? scale->productSizes()->get(size->uuid()) : nullptr;
}

double Dish::originalProductPrice() const
{
    if (!m_product)
        return 0;
    const ProductSize *activeSize = m_product->scale() && m_scale ? m_scale->activeSize() : nullptr;
    if (!activeSize)
        return m_product->price();
    if (const ProductSize *size = productSize(activeSize))
        return size->price();
    qCCritical(ObjectsDish, "WTF, size missing?! Product: %s", qUtf8Printable(m_product->uuid()));
    return m_product->price();
}

bool Dish::isSufficient() const
{
    if (m_scale && !m_scale->activeSize())
        return false;
    if (m_addedRemotely) // a gift comes as it is, and would keep the basket from being priced
        return true;
    return std::all_of(m_groupModifiers->begin(), m_groupModifiers->end(),
                       [](const GroupModifier *group) { return group->isSufficient(); });
}

bool Dish::hidden() const
{
    return m_scale ? m_scale->hidden() : m_hiddenFlag;
}

double Dish::calculateMinPriceForSize(const ProductSize *size) const
{
    const auto minPrice = [size](const auto *options) {
        const bool offered = options->sizeEnabled(uuidOf(size)) && !options->sizeHidden(uuidOf(size));
        return offered ? options->calculateMinPriceForSize(size) : 0.0;
    };
    return (size ? size->price() : price()) + total(*m_groupModifiers, minPrice) + total(*m_modifiers, minPrice);
}

void Dish::calcMinPriceIfNeeded()
{
    if (!m_scale) {
        const auto optionPrices
            = [](const GroupModifier *group) { return total(*group->modifiers(), &Modifier::price); };
        m_priceChangable = total(*m_groupModifiers, optionPrices) + total(*m_modifiers, &Modifier::price) != 0;
        update_minPrice(calculateMinPrice());
        return;
    }

    m_priceChangable = true;
    QVector<double> prices;
    for (const ProductSize *size : *m_scale->productSizes()) {
        if (size->isOffered())
            prices.append(calculateMinPriceForSize(size));
    }
    update_minPrice(prices.isEmpty() ? price() : *std::min_element(prices.cbegin(), prices.cend()));
}

enum class Restriction { None, Hide, Disable };

/// What a group that the guest has to choose from means for a size of the dish, or for a dish without sizes. A size
/// that lacks the choice takes no other one off sale, even while it is the chosen one.
static Restriction restrictionBy(const GroupModifier &group, const ProductSize *size)
{
    if (group.minimumAmount() == 0)
        return Restriction::None;
    // A choice that is sold out counts as hidden too, but combos go on offering a dish that is only hidden.
    if (!group.sizeEnabled(uuidOf(size)))
        return Restriction::Disable;
    if (!group.sizeHidden(uuidOf(size)))
        return Restriction::None;
    const bool needsNothing = group.startsSufficient(uuidOf(size)) && group.calculateMinPriceForSize(size) == 0;
    return needsNothing ? Restriction::None : Restriction::Hide;
}

static Restriction restrictionBy(Modifier &modifier, const ProductSize *size)
{
    if (modifier.costsUnseen(uuidOf(size)) && modifier.defaultAmount() != 0)
        return Restriction::Hide;
    // The guest must never pay for what is not shown. What costs nothing, such as packaging, stays in the order.
    if (modifier.costsUnseen())
        modifier.setAmount(0);
    if (modifier.minimumAmount() == 0)
        return Restriction::None;
    if (!modifier.sizeEnabled(uuidOf(size)))
        return Restriction::Disable;
    const bool isLacking = modifier.sizeHidden(uuidOf(size)) && modifier.defaultAmount() < modifier.minimumAmount();
    return isLacking ? Restriction::Hide : Restriction::None;
}

/// Tells what the options impose on a size of the dish, or on a dish without sizes, if that is new.
static void announce(Restriction restriction, const Dish &dish, const ProductSize *size, const char *kind,
                     const QString &name, const QString &uuid)
{
    const bool hides = restriction == Restriction::Hide;
    const bool isHidden = size ? size->hidden() : dish.hidden();
    const bool isEnabled = size ? size->isEnabled() : dish.isEnabled();
    if (hides ? isHidden : !isEnabled)
        return;
    const char *state = hides ? "hidden" : "disabled";
    if (size) {
        qCWarning(ObjectsDish, "Dish's %s (%s) size %s is going to be %s because of %s %s (%s)",
                  qUtf8Printable(dish.defaultName()), qUtf8Printable(dish.uuid()), qUtf8Printable(size->uuid()), state,
                  kind, qUtf8Printable(name), qUtf8Printable(uuid));
    } else {
        qCWarning(ObjectsDish, "Dish %s (%s) is going to be %s because of %s %s (%s)",
                  qUtf8Printable(dish.defaultName()), qUtf8Printable(dish.uuid()), state, kind, qUtf8Printable(name),
                  qUtf8Printable(uuid));
    }
}

Dish::Status Dish::statusByOptions(const ProductSize *size)
{
    // All are looked at, since a combo also sells what one of them hides, but nothing that lacks a choice.
    Status status{.enabled = true, .hidden = false};
    const auto judge = [&](const auto &options, const char *kind) {
        for (auto *option : options) {
            const Restriction restriction = restrictionBy(*option, size);
            if (restriction == Restriction::None)
                continue;
            announce(restriction, *this, size, kind, option->defaultName(), option->uuid());
            status.enabled = status.enabled && restriction != Restriction::Disable;
            status.hidden = status.hidden || restriction == Restriction::Hide;
        }
    };
    judge(*m_groupModifiers, "modifier group");
    judge(*m_modifiers, "modifier");
    return status;
}

void Dish::updateDishStatus()
{
    if (!m_product)
        return;
    if (m_scale)
        updateDishStatusScaled();
    else
        updateDishStatusScaleless();
    calcMinPriceIfNeeded();
}

void Dish::updateDishStatusScaleless()
{
    const Status status = statusByOptions(nullptr);
    setStatus({.enabled = status.enabled && m_product->isEnabled(), .hidden = status.hidden});
}

void Dish::updateDishStatusScaled()
{
    for (ProductSize *size : *m_scale->productSizes()) {
        const ProductSize *original = productSize(size);
        if (!original)
            continue;
        const Status status = statusByOptions(size);
        size->update_hidden(original->hidden() || status.hidden);
        size->update_isEnabled(original->isEnabled() && status.enabled);
    }
    if (isOfMenu())
        startAfresh();
    // A dish with nothing but hidden sizes is itself hidden, and still for sale to whoever scans it.
    const bool isHidden = m_scale->hidden();
    const bool isForSale = isHidden ? m_scale->isEnabled() : m_scale->isOffered();
    setStatus({.enabled = m_product->isEnabled() && isForSale, .hidden = isHidden});
}

void Dish::startAfresh()
{
    m_scale->restoreActiveSize();
    takeDefaultAmounts();
}

void Dish::takeDefaultAmounts()
{
    for (Modifier *modifier : *m_modifiers)
        modifier->requestDefaultAmount();
    for (const GroupModifier *group : *m_groupModifiers) {
        for (Modifier *option : *group->modifiers())
            option->requestDefaultAmount();
    }
}

void Dish::giveSizeToOptions()
{
    if (m_scale)
        emit m_scale->activeSizeChanged();
}

void Dish::setStatus(Status status)
{
    if (m_enabledFlag != status.enabled) {
        m_enabledFlag = status.enabled;
        emit isEnabledChanged();
    }
    if (m_hiddenFlag != status.hidden) {
        m_hiddenFlag = status.hidden;
        emit hiddenChanged(status.hidden);
    }
}

void Dish::setAmountToZero()
{
    setAmount(0);
}

void Dish::decreaseAmount()
{
    if (m_amount > 1)
        setAmount(m_amount - 1);
}

void Dish::increaseAmount()
{
    setAmount(m_amount + 1);
}

void Dish::remove()
{
    emit removeMe(this);
}

void Dish::select()
{
    emit selectMe(this, {});
}
