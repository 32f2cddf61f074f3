/*
 * Gives a combo its life as a basket line: it is copied from another combo, can be rolled back to
 * a saved state, can take over a dish already in the basket, and is exchanged with the back office
 * as a map. Most steps pass through the slots, which hold the dishes, while the combo itself keeps
 * amount, ids and the reported sum. serialize() writes the line, and synchronize() applies the
 * answer slot by slot before it sets the total.
 */
#include "package.h"

#include "groupmodifier.h"
#include "menuvalue.h"
#include "modifier.h"

#include <QLoggingCategory>
#include <QUuid>

#include <utility>

Q_DECLARE_LOGGING_CATEGORY(ObjectsPackage)

Package::Package(const Package &other, QObject *parent)
    : Package(parent)
{
    // Must come before the new uuid, since it copies the other combo's uuid too. Tying the slots
    // afterwards needs no new calculation, because the availability, least price and age limit are
    // copied along.
    cloneValues(other);
    for (const PackageGroup *group : *other.m_groups)
        addGroup(new PackageGroup(*group, nullptr));
    m_uuid = QUuid::createUuid().toString(QUuid::WithoutBraces);
    // Gives restoreState() something to return to from the start: the amount and slots as copied.
    Package::saveState();
}

Good *Package::copy(QObject *parent) const
{
    return new Package(*this, parent);
}

// Writes the fields directly, so no change signals are emitted for them. The slots are left to the
// caller, and m_isGiven is not taken over: a copy has to be sufficient by its own slots until
// synchronize() says otherwise.
void Package::cloneValues(const Package &other)
{
    setProduct(other.m_product);
    m_uuid = other.m_uuid;
    m_imageId = other.m_imageId;
    m_hasDefaultImage = other.m_hasDefaultImage;
    m_taxPercent = other.m_taxPercent;
    m_amount = other.m_amount;
    m_price = other.m_price;
    m_sourceUuid = other.m_sourceUuid;
    m_comboType = other.m_comboType;
    m_minPrice = other.m_minPrice;
    m_isValid = other.m_isValid;
    m_isEnabled = other.m_isEnabled;
    m_prohibitedToMinors = other.m_prohibitedToMinors;
    m_behaviorFlags = other.m_behaviorFlags;
}

void Package::saveState()
{
    m_savedAmount = m_amount;
    for (PackageGroup *group : *m_groups)
        group->saveState();
}

void Package::restoreState()
{
    // Without a saved state the slots stay as they are, too.
    if (!m_savedAmount)
        return;
    for (PackageGroup *group : *m_groups)
        group->restoreState();
    // The exchange uses up the saved amount. Saved at 2 and raised to 5, the combo returns to 2; a
    // second call does nothing until saveState() runs again.
    setAmount(*std::exchange(m_savedAmount, std::nullopt));
}

template <class Item> static void takeOverAmounts(const Item &from, const Item &to)
{
    for (const Modifier *modifier : *from.modifiers()) {
        // The combo may sell the dish in another size, which offers other options.
        Modifier *own = to.modifiers()->get(modifier->uuid());
        // An option not offered in the source dish carries an amount that tells nothing of the
        // guest's wish. If its counterpart comes with its size, that one keeps its own amount, say
        // 1 instead of 0. An offered option at 0 is a choice and is taken over.
        if (own && own->isOffered() && (modifier->isOffered() || !own->comesWithItsSize()))
            own->setAmount(modifier->amount());
    }
}

Dish *Package::firstChoice(const QString &sourceUuid) const
{
    const PackageGroup *group = m_groups->getFirst();
    Dish *dish = group ? group->findDish(sourceUuid) : nullptr;
    return dish && dish->isEnabled() ? dish : nullptr;
}

// The dish must not be null. Without a matching choice the combo stays unchanged.
bool Package::preconfigureWithDish(const Dish *dish)
{
    Dish *candidate = firstChoice(dish->sourceUuid());
    if (!candidate) {
        qCCritical(ObjectsPackage, "Dish not found in Package's first group");
        return false;
    }

    // The size goes first, because it decides which options are offered when the amounts are taken
    // over. If the combo lacks that size or does not offer it, the candidate keeps its present
    // one.
    if (dish->scale() && dish->scale()->activeSize() && candidate->scale()) {
        ProductSize *size = candidate->scale()->productSizes()->get(dish->scale()->activeSize()->uuid());
        if (size && size->isOffered())
            size->select();
    }
    takeOverAmounts(*dish, *candidate);
    for (const GroupModifier *group : *dish->groupModifiers()) {
        if (const GroupModifier *own = candidate->groupModifiers()->get(group->uuid()))
            takeOverAmounts(*group, *own);
    }
    // Chosen last, so the slot receives the dish with size and options already in place.
    candidate->select();
    return true;
}

// An empty map means that there is nothing to send, as the combo is invalid or a slot still lacks
// its choice. The sum covers the whole amount: 350 a unit and amount 2 give 700.
QVariantMap Package::serialize() const
{
    if (!m_isValid) {
        qCCritical(ObjectsPackage, "Can't serialize invalid package");
        return {};
    }
    if (!isSufficient()) {
        qCWarning(ObjectsPackage, "Can't serializing insufficient package");
        return {};
    }
    QVariantList groups;
    for (const PackageGroup *group : *m_groups)
        groups.append(group->serialize());
    return {{QStringLiteral("id"), m_uuid},
            {QStringLiteral("baseItemId"), m_sourceUuid},
            {QStringLiteral("remoteItemId"), m_remoteUuid},
            {QStringLiteral("amount"), m_amount},
            {QStringLiteral("groups"), groups},
            {QStringLiteral("behaviorFlags"), BehaviorFlags::toList(m_behaviorFlags)},
            {QStringLiteral("sum"), sum()}};
}

void Package::synchronize(QVariantMap line, bool addedRemotely)
{
    // A missing amount keeps the present one, whereas a missing remoteItemId empties m_remoteUuid.
    setAmount(line.value(QStringLiteral("amount"), m_amount).toDouble());
    m_remoteUuid = line.value(QStringLiteral("remoteItemId")).toString();
    update_behaviorFlags(BehaviorFlags::fromList(line.value(QStringLiteral("behaviorFlags")).toList()));
    setAddedRemotely(addedRemotely);
    // Once given, the combo stays so, even if a later answer comes without the flag. It is set
    // before the slots are handled because synchronizeGroup() passes it on to the dishes.
    m_isGiven = m_isGiven || addedRemotely;

    const QString baseItemId = line.value(QStringLiteral("baseItemId")).toString();
    double sum = 0;
    const QVariantList groups = line.value(QStringLiteral("groups")).toList();
    for (const QVariant &element : groups) {
        const QVariantMap entry = element.toMap();
        // Counted before the slot is looked up, so the total also holds for entries that match
        // nothing here. Dishes at 200 and 150 make 350 for one unit; a missing sum counts as 0.
        sum += entry.value(QStringLiteral("dish")).toMap().value(QStringLiteral("sum")).toDouble();
        synchronizeGroup(entry, baseItemId);
    }
    // The dishes have reported their new sums meanwhile, one by one; this is the whole.
    setRemoteSum(sum);
}

// An unknown slot or dish is logged and skipped, and the other entries are still applied.
void Package::synchronizeGroup(const QVariantMap &entry, const QString &baseItemId)
{
    const QString groupId = entry.value(QStringLiteral("id")).toString();
    const PackageGroup *group = m_groups->get(groupId);
    if (!group) {
        qCCritical(ObjectsDish, "Received non existing group %s in package %s", qUtf8Printable(groupId),
                   qUtf8Printable(baseItemId));
        return;
    }

    const QVariantMap line = entry.value(QStringLiteral("dish")).toMap();
    const QVariant id = line.value(QStringLiteral("id"));
    const QString dishBaseItemId = line.value(QStringLiteral("baseItemId")).toString();
    // The line's own id decides when there is one, with no second try by product. A dish without
    // an id is looked up by its baseItemId instead.
    Dish *dish = MenuValue::isNull(id) ? group->findDish(dishBaseItemId) : group->dishes()->get(id.toString());
    if (!dish) {
        qCCritical(ObjectsDish,
                   "Received non existing dish with id '%s'/baseItemId '%s' in group %s package %s. Expected: %s",
                   qUtf8Printable(id.toString()), qUtf8Printable(dishBaseItemId), qUtf8Printable(group->uuid()),
                   qUtf8Printable(baseItemId), qUtf8Printable(group->uuid()));
        return;
    }
    // The dish takes its values before it is chosen, so the slot does not switch to one with
    // outdated data.
    dish->synchronize(line, m_isGiven);
    if (dish != group->activeDish())
        dish->select();
}
