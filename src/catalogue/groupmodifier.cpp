/*
 * Builds a group of options from menu data or from another group, judges for each size whether it
 * can be satisfied and shown, and rules on the units taken. A tap on an option reaches
 * onIntentToChangeAmount, which checks the group's maximum and then changes the option's amount.
 * The amountChanged that follows shares out the free units again and announces the totals. Changes
 * of availability go through updateGroupModStatus, which keeps its verdict in the group's own
 * scale or, without one, in two flags. An option has to enter through addModifier, which connects
 * it to these paths, and the group's values must be set before that.
 */
#include "groupmodifier.h"

#include "menuvalue.h"

#include <QLoggingCategory>

#include <algorithm>
#include <memory>
#include <numeric>
#include <vector>

Q_LOGGING_CATEGORY(ObjectsGroupModifier, "zet.objects.groupmodifier", QtInfoMsg)

GroupModifier::GroupModifier(QPointer<ProductScale> scale, QObject *parent)
    : Entity(parent)
    , m_modifiers(new ObjectListModel<Modifier>(this, "name", "uuid"))
    , m_scale(scale ? new ProductScale(*scale, this, true) : nullptr)
{
    // A dish without sizes has nothing to follow; hidden() and isEnabled() then rest on the two
    // flags alone.
    if (!m_scale)
        return;
    // Both properties are read from the active size, so another choice changes them without a new
    // verdict on the options.
    connect(m_scale, &ProductScale::activeSizeChanged, this, &GroupModifier::hiddenChanged);
    connect(m_scale, &ProductScale::activeSizeChanged, this, &GroupModifier::isEnabledChanged);
    // The options learn of a new size one by one. What it lacks goes first, or the defaults that return find no room.
    connect(m_scale, &ProductScale::activeSizeChanged, this, [this] {
        // Qt runs slots in the order in which they were connected. This one is connected before
        // any option is added, so it comes ahead of what followSizes sets up.
        const QString size = m_scale->activeSize()->uuid();
        for (Modifier *option : *m_modifiers) {
            // Only options on the same scale as the dish follow its size. The others are held at
            // their default size by followSizes and keep their amount.
            if (option->scale() && option->scale()->uuid() == m_scale->uuid() && !option->staysIn(size))
                option->setAmount(0);
        }
    });
}

GroupModifier::GroupModifier(const QVariantMap &map, const ProductGetter &productGetter, QPointer<ProductScale> scale,
                             QObject *parent)
    : GroupModifier(scale, parent)
{
    // The values come first because adding an option may already need m_maximumAmount. A failure
    // returns before m_isValid is set.
    if (!readValues(map) || !readItems(map, productGetter))
        return;
    updateGroupModStatus();
    // The options got their first amounts before they were connected to the group, so no signal
    // has shared out the free units yet.
    updateActualFreeOfChargeAmount();
    storeTranslations(QStringLiteral("GroupModifier"), m_uuid, QStringLiteral("name"),
                      map.value(QStringLiteral("nameTranslations")));
    m_isValid = true;
}

GroupModifier::GroupModifier(const GroupModifier &other, QPointer<ProductScale> scale,
                             const QStringList &forbiddenModifiers, QObject *parent)
    : GroupModifier(scale, parent)
{
    // The limits must be in place before options are added, since one of them may ask for its
    // default amount at once.
    cloneValues(other);
    for (const Modifier *option : *other.m_modifiers) {
        if (!forbiddenModifiers.contains(option->sourceUuid()))
            addModifier(new Modifier(*option, this));
    }
    // A copied share may have belonged to an option that is left out here. Sharing again gives
    // those units to the options that remain.
    updateActualFreeOfChargeAmount();
}

bool GroupModifier::readValues(const QVariantMap &map)
{
    // The id is read first because the later messages name the group by it.
    if (!MenuValue::readFilled(map, QStringLiteral("groupId"), m_uuid)) {
        qCCritical(ObjectsGroupModifier, "Bad value for GroupModifier's GroupId");
        return false;
    }
    // Logs and returns false in one, so that a check can end with "return refuse(...)".
    const auto refuse = [this](const char *fault, const char *field) {
        qCCritical(ObjectsGroupModifier, "%s value for GroupModifier's %s (%s)", fault, field, qUtf8Printable(m_uuid));
        return false;
    };
    using MenuValue::read;
    using MenuValue::readUnits;
    if (!readUnits(map, QStringLiteral("freeOfChargeAmount"), m_freeOfChargeAmount))
        return refuse("Bad", "FreeOfChargeAmount");
    if (!readUnits(map, QStringLiteral("maximumAmount"), m_maximumAmount))
        return refuse("Bad", "MaximumAmount");
    if (!readUnits(map, QStringLiteral("minimumAmount"), m_minimumAmount))
        return refuse("Bad", "MinimumAmount");
    if (!MenuValue::readFilled(map, QStringLiteral("name"), m_defaultName))
        return refuse("Bad", "name");
    const QString menuIndex = QStringLiteral("menuIndex");
    // The second line adds the number that the value converts to: the text "7" is refused for its
    // kind, yet logged as 7.
    if (!read(map, menuIndex, m_menuIndex)) {
        refuse("Bad", "menuIndex");
        qCCritical(ObjectsGroupModifier, "Bad value for GroupModifier's menuIndex (%d)", map.value(menuIndex).toInt());
        return false;
    }

    QString name;
    if (!read(map, QStringLiteral("addingType"), name))
        return refuse("Bad", "addingType");
    const std::optional<AddingType::Type> addingType = AddingType::fromString(name);
    // A text that names no type is told apart, as "Undefined", from a value that is missing or no
    // text at all.
    if (!addingType)
        return refuse("Undefined", "addingType");
    m_addingType = *addingType;

    if (!read(map, QStringLiteral("visualType"), name))
        return refuse("Bad", "visualType");
    const std::optional<VisualType::Type> visualType = VisualType::fromString(name);
    if (!visualType)
        return refuse("Undefined", "visualType");
    m_visualType = *visualType;
    return true;
}

bool GroupModifier::readItems(const QVariantMap &map, const ProductGetter &productGetter)
{
    QVariantList items;
    if (!MenuValue::read(map, QStringLiteral("items"), items)) {
        qCCritical(ObjectsGroupModifier, "Bad value for GroupModifier's Items (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    // The options have no parent while the list is being read. If a later element is bad, those
    // already built are freed with this vector and the group gets none.
    std::vector<std::unique_ptr<Modifier>> options;
    options.reserve(items.size());
    for (const QVariant &item : std::as_const(items)) {
        if (item.type() != QVariant::Map) {
            qCCritical(ObjectsGroupModifier, "Bad value for GroupModifier's Items element (%s)",
                       qUtf8Printable(m_uuid));
            return false;
        }
        // Not standalone: the option only asks for a change of its amount and leaves it to the
        // group to carry it out.
        options.push_back(std::make_unique<Modifier>(item.toMap(), productGetter, false, nullptr));
        if (!options.back()->isValid()) {
            qCCritical(ObjectsGroupModifier, "Could not create Modifier for groupModifier (%s), halting",
                       qUtf8Printable(m_uuid));
            return false;
        }
    }
    // The order is settled before the options enter the model, because byPrice falls back on it
    // for options of equal price.
    std::stable_sort(options.begin(), options.end(), [](const auto &a, const auto &b) { return *a < *b; });
    for (std::unique_ptr<Modifier> &option : options)
        addModifier(option.release());
    return true;
}

void GroupModifier::cloneValues(const GroupModifier &other)
{
    m_uuid = other.m_uuid;
    m_defaultName = other.m_defaultName;
    m_menuIndex = other.m_menuIndex;
    m_freeOfChargeAmount = other.m_freeOfChargeAmount;
    m_maximumAmount = other.m_maximumAmount;
    m_minimumAmount = other.m_minimumAmount;
    m_isValid = other.m_isValid;
    m_hiddenFlag = other.m_hiddenFlag;
    m_enabledFlag = other.m_enabledFlag;
    m_addingType = other.m_addingType;
    m_visualType = other.m_visualType;
    // Without a scale on both sides there is nothing to carry over, and the flags copied above are
    // enough.
    if (!m_scale || !other.m_scale)
        return;
    // The scale was copied from the dish, whose sizes know nothing of this group.
    for (ProductSize *size : *m_scale->productSizes()) {
        // Sizes are matched by uuid. One that the other group lacks keeps what it brought from the
        // dish.
        if (const ProductSize *source = other.m_scale->productSizes()->get(size->uuid())) {
            size->update_hidden(source->hidden());
            size->update_isEnabled(source->isEnabled());
        }
    }
}

void GroupModifier::addModifier(Modifier *modifier)
{
    m_modifiers->append(modifier);
    // This must be connected before followSizes, which can bring a new size and with it a request
    // for the default amount.
    connect(modifier, &Modifier::wantsDefaultAmount, this, &GroupModifier::returnDefaultAmount);
    modifier->followSizes(m_scale);

    // The rest is connected once the size has settled, so those first changes do not reach the
    // group. Whoever adds options shares out the free units afterwards, as the constructors do.
    connect(modifier, &Modifier::wantToChangeAmountBy, this, &GroupModifier::onIntentToChangeAmount);
    connect(modifier, &Modifier::sumChanged, this, &GroupModifier::sumChanged);
    connect(modifier, &Modifier::localSumChanged, this, &GroupModifier::localSumChanged);
    connect(modifier, &Modifier::amountChanged, this, &GroupModifier::onAmountChanged);
    // Free units go to the dearest options first, so a new price can move them to another option.
    connect(modifier, &Modifier::priceChanged, this, &GroupModifier::updateActualFreeOfChargeAmount);
    connect(modifier, &Modifier::availabilityChanged, this, &GroupModifier::onAvailabilityChanged);
}

// Gives back as much of the default as there is room for. With a maximum of 3, 2 units taken and a
// default of 2, the option gets 1; in a group that is already overfull it gets 0.
void GroupModifier::returnDefaultAmount(Modifier &modifier)
{
    // What the guest has chosen meanwhile stays.
    modifier.setAmount(qBound(0, m_maximumAmount - currentAmount(), modifier.defaultAmount()));
}

void GroupModifier::onAmountChanged()
{
    // The shares are renewed before the signals below, so a slot that reads the group's sum on one
    // of them finds the new ones.
    updateActualFreeOfChargeAmount();
    emit currentAmountChanged();
    emit isSufficientChanged();
    emit isFilledChanged();
}

void GroupModifier::onAvailabilityChanged()
{
    // The status comes first: it may set amounts to 0, and minPriceChanged should find the group
    // settled.
    updateGroupModStatus();
    emit minPriceChanged();
}

void GroupModifier::onIntentToChangeAmount(Modifier &modifier, int byAmount)
{
    // The amount of an option outside the model is missing from currentAmount(), so the check
    // against the maximum would mean nothing for it.
    if (!m_modifiers->contains(&modifier)) {
        qCWarning(ObjectsGroupModifier, "Intention to change amount from non-child modifier");
        return;
    }
    const int current = currentAmount();
    // Less is always possible, or the guest could not repair a group that the menu overfills.
    if (byAmount < 0 || current + byAmount <= m_maximumAmount) {
        modifier.doChangeAmountBy(byAmount);
        return;
    }
    // What remains is refused, except for a group of at most one unit that is taken, when an
    // option without units asks for one.
    if (m_maximumAmount != 1 || current != 1 || byAmount != 1 || modifier.amount() != 0)
        return;
    // One of many: the choice moves to the option that the guest tapped.
    const auto chosen = std::find_if(m_modifiers->begin(), m_modifiers->end(),
                                     [](const Modifier *option) { return option->amount() == 1; });
    // A chosen option with a minimum of its own must keep its unit, so the choice stays where it
    // is.
    if (chosen == m_modifiers->end() || (*chosen)->minimumAmount() != 0)
        return;
    qCDebug(ObjectsGroupModifier, "Special case handling");
    (*chosen)->setAmount(0);
    // The old choice is at 0 by now. In this order the group passes through 0 units, while the
    // other order would show 2 where 1 is allowed.
    modifier.setAmount(1);
}

/// The dearest in that size first; options of one price keep their order.
static QList<Modifier *> byPrice(const ObjectListModel<Modifier> &modifiers, const ProductSize *size)
{
    // The sorting works on a list of its own, so the model keeps the order in which the options
    // are shown.
    QList<Modifier *> options = modifiers.toList();
    std::stable_sort(options.begin(), options.end(), [size](const Modifier *a, const Modifier *b) {
        // Without a size the present price of each option is compared.
        return a->tryGetPriceForSize(size) > b->tryGetPriceForSize(size);
    });
    return options;
}

// Hands out the group's free units from the dearest option down. With 3 free units, an option at
// 5.00 that allows 2 and has 1 taken gets 1; the next at 3.00 that allows 2 and has 4 taken gets
// 2; a cheaper one gets 0.
void GroupModifier::updateActualFreeOfChargeAmount()
{
    int budget = m_freeOfChargeAmount;
    for (Modifier *option : byPrice(*m_modifiers, nullptr)) {
        const int free = std::min({option->freeOfChargeAmount(), budget, qRound(option->amount())});
        budget -= free;
        // Options that get nothing are written too, which clears a share they held before.
        option->update_actualFreeOfChargeAmount(free);
    }
}

void GroupModifier::updateGroupModStatus()
{
    for (Modifier *option : *m_modifiers) {
        // Units of a hidden option with a price would be charged without the guest seeing them, so
        // they are taken away.
        if (option->costsUnseen())
            option->setAmount(0);
    }
    if (m_scale)
        updateModGroupStatusScaled();
    else
        updateModGroupStatusScaless();
    emit hiddenChanged();
    emit isEnabledChanged();
}

void GroupModifier::updateModGroupStatusScaless()
{
    // An empty uuid stands for the present size of each option.
    const Status result = statusInSize({});
    m_hiddenFlag = result.hidden;
    m_enabledFlag = result.enabled;
}

void GroupModifier::updateModGroupStatusScaled()
{
    for (ProductSize *size : *m_scale->productSizes()) {
        const Status result = statusInSize(size->uuid());
        size->update_hidden(result.hidden);
        size->update_isEnabled(result.enabled);
    }
    // The scale is asked only after its sizes have their new verdicts.
    m_hiddenFlag = m_scale->hidden();
    m_enabledFlag = m_scale->isEnabled();
}

GroupModifier::Status GroupModifier::statusInSize(const QString &sizeUuid) const
{
    qint64 available = 0;
    qint64 visible = 0;
    for (const Modifier *option : *m_modifiers) {
        if (!option->sizeEnabled(sizeUuid)) {
            // A required option that cannot be had makes the whole group impossible; an optional
            // one merely adds nothing.
            if (option->minimumAmount() != 0)
                return {.hidden = true, .enabled = false};
            continue;
        }
        const bool hidden = option->sizeHidden(sizeUuid);
        const bool costsUnseen = option->costsUnseen(sizeUuid);
        // The guest cannot add units of a hidden option, so its default has to cover its minimum.
        // A priced one counts as 0, because updateGroupModStatus takes its units away.
        if (hidden && option->minimumAmount() > (costsUnseen ? 0 : option->defaultAmount()))
            return {.hidden = true, .enabled = false};
        if (costsUnseen && option->defaultAmount() != 0)
            return {.hidden = true, .enabled = available >= m_minimumAmount};
        available += option->maximumAmount();
        // A hidden option adds its maximum to what is available but only its default to what is
        // visible. With a maximum of 3, a default of 1 and a group minimum of 2, the group is
        // enabled yet hidden.
        visible += hidden ? option->defaultAmount() : option->maximumAmount();
    }
    return {.hidden = visible < m_minimumAmount, .enabled = available >= m_minimumAmount};
}

bool GroupModifier::hidden() const
{
    return sizeHidden({});
}

bool GroupModifier::isEnabled() const
{
    return sizeEnabled({});
}

bool GroupModifier::sizeHidden(const QString &sizeUuid) const
{
    const ProductSize *size = m_scale ? m_scale->sizeOrActive(sizeUuid) : nullptr;
    return m_hiddenFlag || (size && size->hidden());
}

bool GroupModifier::sizeEnabled(const QString &sizeUuid) const
{
    const ProductSize *size = m_scale ? m_scale->sizeOrActive(sizeUuid) : nullptr;
    // A size's verdict takes the place of the flag here, whereas sizeHidden joins the two.
    return size ? size->isEnabled() : m_enabledFlag;
}

bool GroupModifier::startsSufficient(const QString &sizeUuid) const
{
    // Defaults are counted and not present amounts, so the guest's choice has no influence. With a
    // minimum of 2 and two options that each come with 1, one of them out of stock leaves 1, which
    // is not enough.
    const auto addDefault = [&sizeUuid](int total, const Modifier *option) {
        return total + (option->isOffered(sizeUuid) ? option->defaultAmount() : 0);
    };
    return std::accumulate(m_modifiers->begin(), m_modifiers->end(), 0, addDefault) >= m_minimumAmount;
}

// Takes the required units, then free ones from the dearest options, then paid ones from the
// cheapest, until the minimum is reached. Say the minimum is 3 with 1 free unit, and two optional
// options allow 2 units each: one at 5.00 with 1 free, one at 2.00 with none. The first gives its
// free unit, the second 2 paid ones, and the result is 4.00.
double GroupModifier::calculateMinPriceForSize(const ProductSize *size) const
{
    struct Plan {
        const Modifier *option;
        double price;
        int amount;
    };
    std::vector<Plan> plans;
    int budget = m_freeOfChargeAmount;
    int count = 0;
    double total = 0;

    for (const Modifier *option : byPrice(*m_modifiers, size)) {
        const int required = option->minimumAmount();
        // Required units use up free ones first, limited by both the option's allowance and the
        // group's budget.
        const int free = std::min({required, option->freeOfChargeAmount(), budget});
        plans.push_back({option, option->tryGetPriceForSize(size), required});
        total += plans.back().price * (required - free);
        count += required;
        budget -= free;
    }

    const QString sizeUuid = size ? size->uuid() : QString();
    const auto isOffered = [&sizeUuid](const Plan &plan) { return plan.option->isOffered(sizeUuid); };
    // Nobody can take more of a hidden option than it comes with.
    const auto most = [&sizeUuid](const Plan &plan) {
        return plan.option->sizeHidden(sizeUuid) ? plan.option->defaultAmount() : plan.option->maximumAmount();
    };
    // What is free goes to the dearest options ...
    for (Plan &plan : plans) {
        // The allowance covers the required units as well: with 3 free and 1 required, 2 more can
        // be free.
        const int allowance = qMin(plan.option->freeOfChargeAmount(), most(plan));
        const int free = std::min({allowance - plan.amount, budget, m_minimumAmount - count});
        // The number is negative when more is required than the option gives free, and 0 once the
        // budget or the minimum is used up.
        if (free <= 0 || !isOffered(plan))
            continue;
        plan.amount += free;
        count += free;
        budget -= free;
    }
    // ... and what is paid is taken from the cheapest.
    for (auto plan = plans.crbegin(); count < m_minimumAmount;) {
        // The plans run from dear to cheap, so the reverse iterator starts at the cheapest and
        // passes over what is not offered.
        plan = std::find_if(plan, plans.crend(), isOffered);
        if (plan == plans.crend()) {
            qCCritical(ObjectsGroupModifier,
                       "WTF we shouldn't get here. All mods are processed but minimum amount was not reached");
            break;
        }
        // An option may already hold as much as it can give. The lower bound of 0 keeps such a
        // plan from taking units off the count.
        const int paid = qBound(0, most(*plan) - plan->amount, m_minimumAmount - count);
        total += plan->price * paid;
        count += paid;
        if (++plan == plans.crend())
            break;
    }
    return total;
}

QString GroupModifier::name() const
{
    return translated("GroupModifier", m_uuid, "name", m_defaultName);
}

int GroupModifier::currentAmount() const
{
    return std::accumulate(m_modifiers->begin(), m_modifiers->end(), 0,
                           [](int total, const Modifier *option) { return int(total + option->amount()); });
}

bool GroupModifier::isFilled() const
{
    return currentAmount() == m_maximumAmount;
}

bool GroupModifier::isSufficient() const
{
    return currentAmount() >= m_minimumAmount;
}

double GroupModifier::sum() const
{
    // Adds each option's sum(), which can be a remote one, while localSum() goes by prices and
    // free units alone.
    return std::accumulate(m_modifiers->begin(), m_modifiers->end(), 0.0,
                           [](double total, const Modifier *option) { return total + option->sum(); });
}

double GroupModifier::localSum() const
{
    return std::accumulate(m_modifiers->begin(), m_modifiers->end(), 0.0,
                           [](double total, const Modifier *option) { return total + option->localSum(); });
}

bool GroupModifier::operator<(const GroupModifier &other) const
{
    // The uuid comes last, so groups with equal index and name still have a fixed order.
    return std::tie(m_menuIndex, m_defaultName, m_uuid)
        < std::tie(other.m_menuIndex, other.m_defaultName, other.m_uuid);
}

QVariantList GroupModifier::serialize() const
{
    QVariantList lines;
    for (const Modifier *option : *m_modifiers) {
        if (option->amount() <= 0)
            continue;
        QVariantMap line = option->serialize();
        // An option does not know its group, so the id is added to its line here.
        line.insert(QStringLiteral("groupId"), m_uuid);
        lines.append(line);
    }
    return lines;
}

void GroupModifier::saveState()
{
    // The group's totals follow from the options, so their state is all there is to save.
    for (Modifier *option : *m_modifiers)
        option->saveState();
}

void GroupModifier::restoreState()
{
    // The amounts return one by one and without asking the group, so its maximum is not checked on
    // the way.
    for (Modifier *option : *m_modifiers)
        option->restoreState();
}
