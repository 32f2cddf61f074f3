/*
 * Builds a combo from its menu entry and keeps its price, availability, food values and age limit
 * in step with its product and slots. The menu constructor reads product, price, slots and tags in
 * turn, and marks the combo valid once all of them succeeded. Afterwards the slots drive it:
 * addGroup() ties their signals to the calculate functions, which store a result and announce it,
 * while the sums and food values are worked out anew at each call. A sum reported by the back
 * office takes precedence over the combo's own arithmetic.
 */
#include "package.h"

#include "menuvalue.h"
#include "money.h"
#include "product.h"
#include "taghelper.h"

#include <QLoggingCategory>

#include <algorithm>
#include <functional>
#include <numeric>
#include <vector>

// The threshold is QtWarningMsg, so the qCInfo messages of this category stay silent unless
// logging rules switch them on.
Q_LOGGING_CATEGORY(ObjectsPackage, "zet.objects.package", QtWarningMsg)

Package::Package(QObject *parent)
    : Good(parent)
    , m_groups(new ObjectListModel<PackageGroup>(this, "name", "uuid"))
    , m_tags(new ObjectListModel<Tag>(this, "name", "uuid"))
    , m_icons(new ObjectListModel<Tag>(this, "name", "uuid"))
{
    // A new amount travels down this chain: localSumChanged follows it, and that in turn brings
    // sumChanged and externalPriceChanged.
    connect(this, &Package::amountChanged, this, &Package::localSumChanged);
    connect(this, &Package::localSumChanged, this, &Package::sumChanged);
    connect(this, &Package::localSumChanged, this, &Package::externalPriceChanged);
}

Package::Package(const QVariantMap &map, const ProductGetter &productGetter,
                 const QHash<QString, QPointer<Good>> &goods, QObject *parent)
    : Package(parent)
{
    if (!MenuValue::readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(ObjectsPackage, "Bad value for Package's id");
        return;
    }
    // In the menu both ids are the same. A basket copy gets a fresh m_uuid but keeps m_sourceUuid,
    // which leads back to the menu entry.
    m_sourceUuid = m_uuid;
    m_behaviorFlags = BehaviorFlags::fromList(map.value(QStringLiteral("behaviorFlags")).toList());

    // The order matters: readTags() dereferences m_product, which readProduct() has checked and
    // set. The first failure ends the reading and leaves m_isValid untouched, and serialize()
    // refuses a combo that is not valid.
    if (!readProduct(productGetter(m_uuid)) || !readPrice(map)
        || !readGroups(map.value(QStringLiteral("groups")).toList(), goods) || !readTags(map))
        return;
    // The slots were connected only after they had been built, so their initial state raised no
    // signal here and has to be collected once by hand. This also sets the least price.
    calculateEnabled();
    calculateProhibitedToMinors();
    m_isValid = true;
}

bool Package::readProduct(const QPointer<Product> &product)
{
    if (!product) {
        qCCritical(ObjectsDish, "Product for Package not found (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    if (!product->isValid()) {
        qCCritical(ObjectsDish, "Will not create Package from invalid product");
        return false;
    }
    setProduct(product);
    m_imageId = product->imageId();
    m_hasDefaultImage = product->hasDefaultImage();
    m_taxPercent = product->taxPercent();
    return true;
}

bool Package::readPrice(const QVariantMap &map)
{
    if (!MenuValue::readNumber(map, QStringLiteral("price"), m_price)) {
        qCInfo(ObjectsPackage) << map.value(QStringLiteral("price"));
        qCInfo(ObjectsPackage) << map;
        qCCritical(ObjectsPackage, "Bad value for Package's price (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    int comboType = -1;
    // valueToKey() returns null for a number that the enum does not have, so an unknown type is
    // refused before the cast below.
    if (!MenuValue::read(map, QStringLiteral("comboType"), comboType)
        || !ComboType::TypeMetaEnum.valueToKey(comboType)) {
        qCCritical(ObjectsPackage, "Bad value for Package's comboType (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    m_comboType = ComboType::Type(comboType);
    return true;
}

bool Package::readGroups(const QVariantList &list, const QHash<QString, QPointer<Good>> &goods)
{
    // A combo without slots has to be refused: all_of holds for an empty list, so it would count
    // as sufficient with nothing to choose.
    if (list.isEmpty()) {
        qCCritical(ObjectsPackage, "Could not create PackageGroup (it has no groups) (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    // The slots are collected first and added once all are valid. A bad third slot thus deletes
    // all three, itself included, and m_groups never sees them.
    std::vector<PackageGroup *> groups;
    for (const QVariant &element : list) {
        groups.push_back(new PackageGroup(element.toMap(), goods, this));
        if (!groups.back()->isValid()) {
            qCCritical(ObjectsPackage, "Could not create PackageGroup for group (%s)", qUtf8Printable(m_uuid));
            qDeleteAll(groups);
            return false;
        }
    }
    // Stable, so slots that compare as equal keep the order of the menu.
    std::stable_sort(groups.begin(), groups.end(), [](const auto *a, const auto *b) { return *a < *b; });
    for (PackageGroup *group : groups) {
        m_translations += group->takeTranslations();
        addGroup(group);
    }
    return true;
}

bool Package::readTags(const QVariantMap &map)
{
    QVariantList tags;
    if (!MenuValue::read(map, QStringLiteral("tags"), tags)) {
        qCCritical(ObjectsPackage, "Bad value for Package's tag (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    if (!TagHelper::fillTagModels(m_tags, m_icons, tags, m_uuid))
        return false;
    TagHelper::addProductTags(m_tags, m_icons, *m_product, ObjectsPackage, "Package", m_uuid);
    return true;
}

void Package::setProduct(const QPointer<Product> &product)
{
    m_product = product;
    if (product)
        connect(product, &Product::isEnabledChanged, this, &Package::calculateEnabled);
}

// Adds a slot and listens to it from now on; null is ignored, so the loops over m_groups need no
// check. The slot's present state is not taken in: the menu constructor calculates it afterwards,
// and a copy has it from cloneValues().
void Package::addGroup(PackageGroup *group)
{
    if (!group)
        return;
    m_groups->append(group);

    connect(group, &PackageGroup::isSufficientChanged, this, &Package::isSufficientChanged);
    connect(group, &PackageGroup::localExtrasSumChanged, this, &Package::localSumChanged);
    connect(group, &PackageGroup::extrasSumChanged, this, &Package::sumChanged);
    connect(group, &PackageGroup::remoteSumChanged, this, &Package::recalculateRemoteSum);
    connect(group, &PackageGroup::isEnabledChanged, this, &Package::calculateEnabled);
    connect(group, &PackageGroup::minPriceChanged, this, &Package::calculateMinPrice);
    connect(group, &PackageGroup::activeDishChanged, this, &Package::calculateProhibitedToMinors);
    connect(group, &PackageGroup::activeDishChanged, this, &Package::foodValuesChanged);
}

// Adds up one value per slot; std::invoke lets it be a member function or a lambda. The start
// value must be 0.0: with an int 0 each step would be cut to a whole number, and 1.5 + 2.5 would
// give 3.
template <class Value> double Package::sumOfGroups(Value value) const
{
    return std::accumulate(m_groups->begin(), m_groups->end(), 0.0,
                           [value](double sum, const PackageGroup *group) { return sum + std::invoke(value, group); });
}

// A slot without a chosen dish counts as 0.
template <class Value> double Package::sumOfActiveDishes(Value value) const
{
    return sumOfGroups([value](const PackageGroup *group) {
        return group->activeDish() ? std::invoke(value, group->activeDish()) : 0;
    });
}

double Package::foodValueFat() const
{
    return sumOfActiveDishes(&Dish::foodValueFat);
}

double Package::foodValueProtein() const
{
    return sumOfActiveDishes(&Dish::foodValueProtein);
}

double Package::foodValueCarbohydrate() const
{
    return sumOfActiveDishes(&Dish::foodValueCarbohydrate);
}

double Package::foodValueCaloricity() const
{
    return sumOfActiveDishes(&Dish::foodValueCaloricity);
}

QString Package::name() const
{
    return valueOf(m_product, &Product::name);
}

QString Package::defaultName() const
{
    return valueOf(m_product, &Product::defaultName);
}

QString Package::description() const
{
    return valueOf(m_product, &Product::description);
}

// The slots' sums come on top of the combo's price before the amount applies: price 300, slots 50
// and 0, amount 2 give (300 + 50) * 2 = 700.
double Package::localSum() const
{
    return (price() + sumOfGroups(&PackageGroup::localSum)) * m_amount;
}

// A negative m_remoteSum means that nothing was reported, so a reported 0 is a real price. A
// reported 320 with amount 2 gives 640, and neither price() nor the slots are added.
double Package::sum() const
{
    // The back office reports what one unit costs.
    return (m_remoteSum >= 0 ? m_remoteSum : price() + sumOfGroups(&PackageGroup::sum)) * m_amount;
}

// Both sums are brought to two decimals first, or floating-point noise such as 0.1 + 0.2 against
// 0.3 would pass for a foreign price.
bool Package::externalPrice() const
{
    // Unlike a dish, a combo keeps a reported sum that equals its own: its dishes may share it out differently.
    return m_remoteSum >= 0 && dec::decimal<2>(sum()) != dec::decimal<2>(localSum());
}

bool Package::isSufficient() const
{
    return m_isGiven
        || std::all_of(m_groups->begin(), m_groups->end(), [](const auto *group) { return group->isSufficient(); });
}

// Adds up what the chosen dishes report, leaving out those without an external price. isKnown
// tells a reported total of 0 from no report: without it, sum() would take the 0 for the price of
// the combo.
void Package::recalculateRemoteSum()
{
    double sum = 0;
    bool isKnown = false;
    for (const PackageGroup *group : *m_groups) {
        if (group->activeDish() && group->activeDish()->externalPrice()) {
            sum += group->activeDish()->remoteSum();
            isKnown = true;
        }
    }
    if (isKnown)
        setRemoteSum(sum);
}

// The combo can be sold while its own product and all its slots can; a product that is gone
// disables it.
void Package::calculateEnabled()
{
    const bool enabled = m_product && m_product->isEnabled()
        && std::all_of(m_groups->begin(), m_groups->end(), [](const auto *group) { return group->isEnabled(); });
    if (m_isEnabled != enabled) {
        qCInfo(ObjectsPackage, "Package %s (%s) availability changed: %s", qUtf8Printable(defaultName()),
               qUtf8Printable(m_uuid), enabled ? "available" : "unavailable");
        // Stored before the signal, so that receivers already read the new value.
        m_isEnabled = enabled;
        emit isEnabledChanged();
    }
    // Runs even when the availability stays the same, and after m_isEnabled is set, because the
    // least price depends on it.
    calculateMinPrice();
}

// Slots with least prices of 100 and 50 give 150; a combo that is not available has 0.
void Package::calculateMinPrice()
{
    update_minPrice(m_isEnabled ? sumOfGroups(&PackageGroup::minPrice) : 0);
}

// One restricted dish among the chosen ones is enough. Dishes that are merely on offer do not
// count, hence the new calculation whenever a slot's active dish changes.
void Package::calculateProhibitedToMinors()
{
    const bool prohibited = std::any_of(m_groups->begin(), m_groups->end(), [](const PackageGroup *group) {
        return group->activeDish() && group->activeDish()->prohibitedToMinors();
    });
    if (m_prohibitedToMinors == prohibited)
        return;
    m_prohibitedToMinors = prohibited;
    emit prohibitedToMinorsChanged();
}

void Package::setAmountToZero()
{
    setAmount(0);
}

void Package::decreaseAmount()
{
    // Stops at 1; getting to zero takes setAmountToZero().
    if (m_amount > 1)
        setAmount(m_amount - 1);
}

void Package::increaseAmount()
{
    setAmount(m_amount + 1);
}

void Package::remove()
{
    // Only announces the wish; taking the line out is up to the receivers of the signal.
    emit removeMe(this);
}
