/*
 * Builds one slot of a combo from the menu's map or as a copy of another slot, and tracks which of
 * its dishes is active. Both ways end in addDish, which wires each dish to the group: selectMe
 * leads to onSelectMe, while changes of availability or lowest price lead to calculateEnabled and
 * calculateMinPrice. Sums, extras and sufficiency are not stored but read from the active dish at
 * each call. saveState and restoreState form a pair around one round of configuring.
 */
#include "packagegroup.h"

#include "groupmodifier.h"
#include "menuvalue.h"
#include "modifier.h"

#include <QLoggingCategory>

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

Q_LOGGING_CATEGORY(ObjectsPackageGroup, "zet.objects.packagegroup", QtWarningMsg)

PackageGroup::PackageGroup(QObject *parent)
    : Entity(parent)
    , m_dishes(new ObjectListModel<Dish>(this, "name", "uuid"))
{
    // These values are read from the active dish, so a switch changes them although no dish
    // reports a change itself.
    connect(this, &PackageGroup::activeDishChanged, this, &PackageGroup::isSufficientChanged);
    connect(this, &PackageGroup::activeDishChanged, this, &PackageGroup::localExtrasSumChanged);
    connect(this, &PackageGroup::activeDishChanged, this, &PackageGroup::extrasSumChanged);
}

PackageGroup::PackageGroup(const QVariantMap &map, const QHash<QString, QPointer<Good>> &goods, QObject *parent)
    : PackageGroup(parent)
{
    using namespace MenuValue;
    const auto bad = [this](const char *field) {
        qCCritical(ObjectsPackageGroup, "Bad value for PackageGroup's %s (%s)", field, qUtf8Printable(m_uuid));
        return false;
    };

    if (!readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(ObjectsPackageGroup, "Bad value for PackageGroup's id");
        return;
    }
    QVariantList dishes;
    // A failed read falls through to bad, whose false ends the chain. Only the first fault is
    // logged, and dishes are built only when name, order and price are good.
    m_isValid = (readFilled(map, QStringLiteral("name"), m_defaultName) || bad("name"))
        && (read(map, QStringLiteral("order"), m_order) || bad("order"))
        && (readPrice(map.value(QStringLiteral("price"))) || bad("price"))
        && (read(map, QStringLiteral("dishes"), dishes) || bad("dishes")) && readDishes(dishes, goods);
    if (m_isValid)
        storeTranslations(QStringLiteral("PackageGroup"), m_uuid, QStringLiteral("name"),
                          map.value(QStringLiteral("nameTranslations")));
}

PackageGroup::PackageGroup(const PackageGroup &other, QObject *parent)
    : PackageGroup(parent)
{
    cloneValues(other);
    for (const Dish *dish : *other.m_dishes) {
        const bool isChosen = dish == other.m_activeDish;
        auto *copy = new Dish(*dish, isChosen, nullptr);
        addDish(copy);
        // The copy becomes active only once it is in the model and wired up. Without an active
        // dish in the source nothing matches, and the new group has none either.
        if (isChosen)
            onSelectMe(copy);
    }
}

bool PackageGroup::readPrice(const QVariant &value)
{
    switch (value.userType()) {
    // Only an explicit null means "no price" and gives −1. A missing key yields an invalid
    // QVariant, which ends in default and fails the group. An integer 250 is stored as 250.0.
    case QMetaType::Nullptr:
        m_price = -1;
        return true;
    case QMetaType::Double:
    case QMetaType::LongLong:
        m_price = value.toDouble();
        return true;
    default:
        return false;
    }
}

bool PackageGroup::readDishes(const QVariantList &list, const QHash<QString, QPointer<Good>> &goods)
{
    // The dishes stay in unique_ptr until the whole list is read, so an early return frees them
    // and leaves the group's model empty.
    std::vector<std::unique_ptr<Dish>> dishes;
    for (const QVariant &element : list) {
        if (element.userType() != QMetaType::QVariantMap) {
            qCCritical(ObjectsPackageGroup, "Bad value for PackageGroup's dishes list item (%s)",
                       qUtf8Printable(m_uuid));
            return false;
        }
        const QVariantMap entry = element.toMap();
        const QString id = entry.value(QStringLiteral("id")).toString();
        if (id.isEmpty()) {
            qCCritical(ObjectsPackageGroup, "Dish in PackageGroup's missing id (%s)", qUtf8Printable(m_uuid));
            return false;
        }
        const auto good = goods.constFind(id);
        if (good == goods.cend()) {
            qCCritical(ObjectsPackageGroup, "Could not find dish with uuid (%s) for PackageGroup (%s)",
                       qUtf8Printable(id), qUtf8Printable(m_uuid));
            return false;
        }
        // A good that has been deleted leaves a null QPointer, and the cast gives null for it just
        // as for a good of another kind; both are refused.
        const auto *menuDish = qobject_cast<const Dish *>(good->data());
        if (!menuDish) {
            qCCritical(ObjectsPackageGroup, "Good with uuid (%s) for PackageGroup (%s) is not a dish",
                       qUtf8Printable(id), qUtf8Printable(m_uuid));
            return false;
        }
        dishes.push_back(std::make_unique<Dish>(*menuDish, entry, nullptr));
        if (!dishes.back()->isValid()) {
            qCCritical(ObjectsPackageGroup, "Mutated dish is not valid (dish: %s, packageGroup: %s)",
                       qUtf8Printable(id), qUtf8Printable(m_uuid));
            return false;
        }
    }

    // Goes by the untranslated name, case-sensitive, so "Zest" comes before "apple". Equal names
    // fall back to the uuid, which keeps their order the same at each reading.
    std::sort(dishes.begin(), dishes.end(), [](const auto &a, const auto &b) {
        const int names = a->defaultName().compare(b->defaultName());
        return names != 0 ? names < 0 : a->uuid() < b->uuid();
    });
    for (auto &dish : dishes)
        addDish(dish.release());
    // The connections made in addDish react only to later changes, so the first state is worked
    // out here. An empty list is accepted and leaves the group disabled with a lowest price of 0.
    calculateEnabled();
    return true;
}

bool PackageGroup::isSufficient() const
{
    // The active dish is held in a QPointer, so a deleted dish counts as no choice: not sufficient
    // here, 0 in the sums below.
    return m_activeDish && m_activeDish->isSufficient();
}

double PackageGroup::sum() const
{
    return m_activeDish ? m_activeDish->sum() : 0;
}

double PackageGroup::localSum() const
{
    return m_activeDish ? m_activeDish->localSum() : 0;
}

double PackageGroup::extrasSum() const
{
    return m_activeDish ? m_activeDish->extrasSum() : 0;
}

double PackageGroup::localExtrasSum() const
{
    return m_activeDish ? m_activeDish->localExtrasSum() : 0;
}

QString PackageGroup::name() const
{
    return translated("PackageGroup", m_uuid, "name", m_defaultName);
}

Dish *PackageGroup::findDish(const QString &sourceUuid) const
{
    const auto dish = std::find_if(m_dishes->begin(), m_dishes->end(),
                                   [&](const Dish *dish) { return dish->sourceUuid() == sourceUuid; });
    return dish == m_dishes->end() ? nullptr : *dish;
}

QVariantMap PackageGroup::serialize() const
{
    QVariantMap line{{QStringLiteral("id"), m_uuid}};
    if (m_activeDish)
        line.insert(QStringLiteral("dish"), m_activeDish->serialize());
    return line;
}

void PackageGroup::addDish(Dish *dish)
{
    // Set before the signals are connected, so this change is not relayed to the group's
    // listeners.
    dish->setAmount(1);
    m_dishes->append(dish);

    // Relayed from every dish, active or not; a listener that reads the value again gets that of
    // the active one.
    connect(dish, &Dish::remoteSumChanged, this, &PackageGroup::remoteSumChanged);
    connect(dish, &Dish::isSufficientChanged, this, &PackageGroup::isSufficientChanged);
    connect(dish, &Dish::localExtrasSumChanged, this, &PackageGroup::localExtrasSumChanged);
    connect(dish, &Dish::extrasSumChanged, this, &PackageGroup::extrasSumChanged);
    connect(dish, &Dish::selectMe, this, &PackageGroup::onSelectMe);
    connect(dish, &Dish::isEnabledChanged, this, &PackageGroup::calculateEnabled);
    connect(dish, &Dish::minPriceChanged, this, &PackageGroup::calculateMinPrice);
}

void PackageGroup::cloneValues(const PackageGroup &other)
{
    m_uuid = other.m_uuid;
    m_defaultName = other.m_defaultName;
    m_order = other.m_order;
    m_price = other.m_price;
    m_isEnabled = other.m_isEnabled;
    m_minPrice = other.m_minPrice;
    m_isValid = other.m_isValid;
}

void PackageGroup::saveState()
{
    m_savedActiveDish = m_activeDish;
    m_savedChoices.clear();
    const auto save = [this](auto *good) {
        m_savedChoices.append({good, good->amount(), good->scale() ? good->scale()->activeSize() : nullptr});
    };
    // Covers every dish and not just the active one, since several may be changed before the guest
    // cancels.
    for (Dish *dish : *m_dishes) {
        dish->saveState();
        save(dish);
        std::for_each(dish->modifiers()->begin(), dish->modifiers()->end(), save);
        for (const GroupModifier *group : *dish->groupModifiers())
            std::for_each(group->modifiers()->begin(), group->modifiers()->end(), save);
    }
}

void PackageGroup::restoreState()
{
    for (Dish *dish : *m_dishes)
        dish->restoreState();
    // A dish remembers only how it was before the guest configured it last, and may have been changed before that.
    for (const Choice &choice : std::exchange(m_savedChoices, {})) {
        // Put back on top of what the dishes restored themselves. The exchange has emptied the
        // list, so a second call without a new save replays nothing.
        choice.good->setAmount(choice.amount);
        if (choice.size)
            choice.size->select();
    }
    // A guest who looks at another dish and then cancels keeps, and pays for, the one that was chosen before.
    if (m_savedActiveDish)
        onSelectMe(m_savedActiveDish);
    m_savedActiveDish.clear();
}

void PackageGroup::calculateEnabled()
{
    const bool enabled = std::any_of(m_dishes->begin(), m_dishes->end(), [](Dish *dish) { return dish->isEnabled(); });
    if (!enabled) {
        qCInfo(ObjectsPackageGroup, "Package group %s (%s) has no available dishes, package will be disabled",
               qUtf8Printable(m_defaultName), qUtf8Printable(m_uuid));
    }
    if (m_isEnabled != enabled) {
        m_isEnabled = enabled;
        emit isEnabledChanged(enabled);
    }
    // Runs even when the group's own state stays the same: with dishes at 200 and 300, losing the
    // first leaves the group enabled but raises the lowest price to 300.
    calculateMinPrice();
}

void PackageGroup::calculateMinPrice()
{
    // Empty means that no enabled dish was met yet, which a plain 0 could not tell from a free
    // dish. A disabled dish at 100 and enabled ones at 300 and 250 give 300, then 250.
    std::optional<double> minPrice;
    for (const Dish *dish : *m_dishes) {
        if (dish->isEnabled())
            minPrice = std::min(dish->minPrice(), minPrice.value_or(dish->minPrice()));
    }
    if (m_minPrice == minPrice.value_or(0))
        return;
    m_minPrice = minPrice.value_or(0);
    emit minPriceChanged(m_minPrice);
}

void PackageGroup::onSelectMe(QPointer<Dish> dish)
{
    if (m_activeDish == dish)
        return;
    m_activeDish = dish;
    emit activeDishChanged(dish);
}
