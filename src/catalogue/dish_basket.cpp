/*
 * Makes the copies of a dish that go into a basket or a combo, saves and restores their state, and
 * exchanges them with the back office as maps. The copying constructors take the plain values
 * first, then the scale, then the options, because groups are built on the scale of the new dish.
 * serialize describes the line, and synchronize takes an answer back: amount and size, then the
 * options, and last the total, which is compared with the sum that they give.
 */
#include "dish.h"

#include "groupmodifier.h"
#include "modifier.h"
#include "money.h"
#include "package.h"
#include "product.h"
#include "relatedgood.h"

#include <QUuid>

Dish::Dish(const Dish &other, QObject *parent)
    : Dish(other, true, parent)
{
}

Dish::Dish(const Dish &other, bool isConfigured, QObject *parent)
    : Dish(parent)
{
    cloneValues(other);
    m_isValid = other.m_isValid;
    if (other.m_scale)
        setScale(new ProductScale(*other.m_scale, this, false));
    addOptionsOf(other, {});
    // The copied size may be one that is not on offer. A dish that no guest has configured then
    // begins anew, while a configured one keeps its size.
    if (!isConfigured && m_scale && !m_scale->activeSize()->isOffered())
        startAfresh();
    // A copy begins with a saved state, so restoreState can bring it back to how it was made.
    Dish::saveState();
    m_uuid = QUuid::createUuid().toString(QUuid::WithoutBraces);
}

Dish::Dish(const Dish &other, const QVariantMap &mutation, QObject *parent)
    : Dish(parent)
{
    cloneValues(other);
    // A refusal leaves before m_isValid is set to true at the end, and before any options are
    // built.
    if (!takeComboPrice(other, mutation))
        return;
    m_uuid = QUuid::createUuid().toString(QUuid::WithoutBraces);
    addOptionsOf(other, mutation.value(QStringLiteral("forbiddenModifiers")).toStringList());
    // Without the options that the combo forbids, a choice that has to be made may be impossible.
    for (GroupModifier *group : *m_groupModifiers)
        group->updateGroupModStatus();
    updateDishStatus();
    takeDefaultAmounts(); // the menu's dish may lack some of them in its own size
    m_isValid = true;
}

Good *Dish::copy(QObject *parent) const
{
    return new Dish(*this, parent);
}

// Scale and options are not taken over here, because the constructors build them differently. The
// product is shared, not copied, and m_comboPrice goes along so that a copy of a combo's choice
// keeps its price.
void Dish::cloneValues(const Dish &other)
{
    setProduct(other.m_product);
    m_priceChangable = other.m_priceChangable;
    m_amount = other.m_amount;
    m_comboPrice = other.m_comboPrice;
    m_minPrice = other.m_minPrice;
    m_enabledFlag = other.m_enabledFlag;
    m_modifiersDisplayType = other.m_modifiersDisplayType;
    m_behaviorFlags = other.m_behaviorFlags;
    markingCode = other.markingCode;
    // These belong to the menu and leave the lists by themselves when it is replaced.
    m_relatedGoods->append(other.m_relatedGoods->toList());
    m_relatedPackages->append(other.m_relatedPackages->toList());
}

void Dish::addOptionsOf(const Dish &other, const QStringList &forbiddenProducts)
{
    for (const Modifier *modifier : *other.m_modifiers) {
        // The list names products, not modifiers; simple modifiers are left out here, while for
        // the groups it is passed on to their constructor.
        if (!forbiddenProducts.contains(modifier->sourceUuid()))
            addModifier(new Modifier(*modifier, this));
    }
    for (const GroupModifier *group : *other.m_groupModifiers)
        addGroupModifier(new GroupModifier(*group, m_scale, forbiddenProducts, this));
    giveSizeToOptions();
}

bool Dish::takeComboPrice(const Dish &other, const QVariantMap &mutation)
{
    const QString defaultSizeId = mutation.value(QStringLiteral("defaultSizeId")).toString();
    // Without a scale the combo's amount is stored directly: 50 gives an m_comboPrice of 50, whose
    // negative start value means no combo. A default size does not fit such a dish and refuses it.
    if (!other.m_scale) {
        m_comboPrice = mutation.value(QStringLiteral("priceModificationAmount")).toDouble();
        if (!defaultSizeId.isEmpty()) {
            qCWarning(ObjectsDish, "Got size for dish without sizes (dish id '%s')",
                      qUtf8Printable(other.sourceUuid()));
        }
        return defaultSizeId.isEmpty();
    }

    auto *scale = new ProductScale(*other.m_scale, mutation.value(QStringLiteral("sizes")).toList(), this);
    if (!scale->isValid()) {
        delete scale;
        return false;
    }
    // The scale is connected before the default size is selected below, so the dish hears of that
    // selection.
    setScale(scale);
    if (defaultSizeId.isEmpty()) {
        qCWarning(ObjectsDish, "Missing size for dish with sizes (dish id '%s')", qUtf8Printable(other.sourceUuid()));
        return false;
    }
    ProductSize *defaultSize = scale->productSizes()->get(defaultSizeId);
    if (!defaultSize) {
        qCWarning(ObjectsDish, "Cannot mutate dish, size not found (dish id '%s', size id '%s'",
                  qUtf8Printable(other.sourceUuid()), qUtf8Printable(defaultSizeId));
        return false;
    }
    defaultSize->select();
    return true;
}

// Keeps one state only: a second call overwrites the first.
void Dish::saveState()
{
    const ProductSize *size = m_scale ? m_scale->activeSize() : nullptr;
    m_savedSizeId = size ? std::optional(size->uuid()) : std::nullopt;
    m_savedAmount = m_amount;
    for (GroupModifier *group : *m_groupModifiers)
        group->saveState();
    for (Modifier *modifier : *m_modifiers)
        modifier->saveState();
}

void Dish::restoreState()
{
    if (!m_savedAmount)
        return;
    // std::exchange empties the saved values, so a state can be restored once. With 2 saved and 5
    // set since, the first call goes back to 2, and another one without a new saveState stops at
    // the check above.
    setAmount(*std::exchange(m_savedAmount, std::nullopt));
    if (const auto sizeId = std::exchange(m_savedSizeId, std::nullopt); m_scale && sizeId)
        m_scale->selectSize(*sizeId);
    for (Modifier *modifier : *m_modifiers)
        modifier->restoreState();
    for (GroupModifier *group : *m_groupModifiers)
        group->restoreState();
}

QVariantMap Dish::serialize() const
{
    if (!m_isValid) {
        qCCritical(ObjectsDish, "Can't serialize invalid dish");
        return {};
    }
    if (!isSufficient()) {
        qCWarning(ObjectsDish, "Can't serializing insufficient dish");
        return {};
    }

    QVariantList simpleModifiers;
    for (const Modifier *modifier : *m_modifiers) {
        // An option that was not chosen is left out rather than sent with 0.
        if (modifier->amount() > 0)
            simpleModifiers.append(modifier->serialize());
    }
    QVariantList groupModifiers;
    for (const GroupModifier *group : *m_groupModifiers)
        groupModifiers += group->serialize();

    // A null variant keeps the key in the map when there is no size or no code to send, so the map
    // has the same keys for each valid dish.
    const QVariant null = QVariant::fromValue(nullptr);
    return {
        {QStringLiteral("id"), m_uuid},
        {QStringLiteral("baseItemId"), sourceUuid()},
        {QStringLiteral("remoteItemId"), m_remoteUuid},
        {QStringLiteral("amount"), m_amount},
        {QStringLiteral("sizeId"), m_scale ? m_scale->activeSize()->uuid() : null},
        {QStringLiteral("barcode"), marked() == veskfp::MarkingType::Permissive ? markingCode : null},
        {QStringLiteral("simpleModifiers"), simpleModifiers},
        {QStringLiteral("groupModifiers"), groupModifiers},
        {QStringLiteral("behaviorFlags"), BehaviorFlags::toList(m_behaviorFlags)},
        {QStringLiteral("sum"), sum()},
    };
}

/// The answer does not name an option that the guest took away; its former price must not count any longer.
static void forgetUnusedPrices(const ObjectListModel<Modifier> &modifiers)
{
    for (Modifier *modifier : modifiers) {
        if (modifier->amount() == 0)
            modifier->setRemoteSum(-1);
    }
}

void Dish::synchronize(QVariantMap line, bool addedRemotely)
{
    // A line without an amount keeps the present one, but missing flags, remote id or fiscal data
    // empty the dish's own.
    setAmount(line.value(QStringLiteral("amount"), m_amount).toDouble());
    m_remoteUuid = line.value(QStringLiteral("remoteItemId")).toString();
    fiscalData = line.value(QStringLiteral("fiscalData")).toMap();
    update_behaviorFlags(BehaviorFlags::fromList(line.value(QStringLiteral("behaviorFlags")).toList()));
    setAddedRemotely(addedRemotely);

    // The size decides what the options cost, so it comes before them.
    const QString sizeId = line.value(QStringLiteral("sizeId")).toString();
    // An id that the scale does not know finds no size, and the present one stays.
    ProductSize *size = m_scale ? m_scale->productSizes()->get(sizeId) : nullptr;
    if (size && !size->isSelected())
        size->select();
    synchronizeOptions(line);

    // Sums of doubles differ in their last digits; only another hundredth is another price.
    const double sum = line.value(QStringLiteral("sum")).toDouble();
    // A remote sum of -1 means that the local sum holds. With 0.30000000000000004 here and 0.3
    // received, both become 0.30 and -1 is stored; a received 0.31 would be kept. The options must
    // be synchronized by then, because localSum() counts them.
    setRemoteSum(dec::decimal<2>(localSum()) == dec::decimal<2>(sum) ? -1 : sum);
}

void Dish::synchronizeOptions(const QVariantMap &line)
{
    const QString baseItemId = line.value(QStringLiteral("baseItemId")).toString();
    QVector<std::pair<Modifier *, QVariantMap>> reported;

    const QVariantList simpleModifiers = line.value(QStringLiteral("simpleModifiers")).toList();
    for (const QVariant &element : simpleModifiers) {
        const QVariantMap option = element.toMap();
        const QString productId = option.value(QStringLiteral("productId")).toString();
        // An option that the dish does not know is logged and skipped; the others still take
        // effect.
        if (Modifier *modifier = m_modifiers->get(productId)) {
            reported.append({modifier, option});
        } else {
            qCCritical(ObjectsDish, "Received non existing simple modifier %s, Dish: %s", qUtf8Printable(productId),
                       qUtf8Printable(baseItemId));
        }
    }

    const QVariantList groupModifiers = line.value(QStringLiteral("groupModifiers")).toList();
    for (const QVariant &element : groupModifiers) {
        const QVariantMap option = element.toMap();
        const QString groupId = option.value(QStringLiteral("groupId")).toString();
        const QString productId = option.value(QStringLiteral("productId")).toString();
        const GroupModifier *group = m_groupModifiers->get(groupId);
        if (!group) {
            qCCritical(ObjectsDish, "Received non existing group modifier id. Group id: %s, Dish: %s",
                       qUtf8Printable(groupId), qUtf8Printable(baseItemId));
        } else if (Modifier *modifier = group->modifiers()->get(productId)) {
            reported.append({modifier, option});
        } else {
            qCCritical(ObjectsDish, "Received non existing group modifier. Group id: %s, Product id: %s, Dish: %s",
                       qUtf8Printable(groupId), qUtf8Printable(productId), qUtf8Printable(baseItemId));
        }
    }

    // All amounts come before the prices: an option's own price depends on the free units that the others leave to it.
    for (const auto &[modifier, option] : std::as_const(reported))
        modifier->synchronizeAmount(option);
    // Runs between the two passes: the new amounts show which options are unused, and the reported
    // ones are fully synchronized only afterwards.
    forgetUnusedPrices(*m_modifiers);
    for (const GroupModifier *group : *m_groupModifiers)
        forgetUnusedPrices(*group->modifiers());
    for (const auto &[modifier, option] : std::as_const(reported))
        modifier->synchronize(option, true);
}
