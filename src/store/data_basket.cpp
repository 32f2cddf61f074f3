#include "data.h"

#include "menuvalue.h"
#include "money.h"

#include <algorithm>

QVariantMap Data::packOrderItemsForIiko() const
{
    qCInfo(ODA, "Data::packOrderItemsForIiko");
    QVariantList dishes;
    QVariantList packages;
    for (const Good *good : *m_basket) {
        if (qobject_cast<const Dish *>(good))
            dishes.append(good->serialize());
        else if (qobject_cast<const Package *>(good))
            packages.append(good->serialize());
        else
            qFatal("Unhandled Good subclass");
    }
    return {{QStringLiteral("dishes"), dishes}, {QStringLiteral("packages"), packages}};
}

bool Data::basketValid() const
{
    for (const Good *good : *m_basket) {
        if (!good->isValid()) {
            qCInfo(ODA, "Basket check failed: good is not valid");
            return false;
        }
        if (!good->isSufficient()) {
            qCInfo(ODA, "Basket check failed: good is insufficient");
            return false;
        }
    }
    return true;
}

void Data::forceSyncBasket()
{
    qCInfo(ODA, "Force basket synchronization");
    update_synchronized(false);
    emit m_basket->submitBasket();
}

/// What the back office has answered, or is about to answer, may no longer hold.
void Data::outdatePrices()
{
    if (m_synchronized)
        forceSyncBasket();
    else // an answer that is on its way no longer counts, and leads to the next request
        m_basket->update_revision(m_basket->revision() + 1);
}

static bool isString(const QVariant &value)
{
    return value.userType() == QMetaType::QString;
}

static bool isInteger(const QVariant &value)
{
    return value.userType() == QMetaType::LongLong;
}

static bool isNumber(const QVariant &value)
{
    return isInteger(value) || value.userType() == QMetaType::Double;
}

static bool isList(const QVariant &value)
{
    return value.userType() == QMetaType::QVariantList;
}

static bool validateModifiers(const QVariant &value, bool grouped)
{
    const QVariantList modifiers = value.toList();
    return std::all_of(modifiers.cbegin(), modifiers.cend(), [grouped](const QVariant &element) {
        const QVariantMap modifier = element.toMap();
        return isInteger(modifier.value(QStringLiteral("amount"))) && isNumber(modifier.value(QStringLiteral("sum")))
            && isString(modifier.value(QStringLiteral("productId")))
            && (!grouped || isString(modifier.value(QStringLiteral("groupId"))));
    });
}

static bool validateDish(const QVariantMap &dish)
{
    const QVariant baseItemId = dish.value(QStringLiteral("baseItemId"));
    if (!isString(baseItemId)) {
        qCCritical(ODA, "baseItemId in dish in response to SubmitBasket is not a string");
        return false;
    }
    const auto isNot = [&](const char *key, const char *kind) {
        qCCritical(ODA, "%s in dish %s in response to SubmitBasket is not %s", key,
                   qUtf8Printable(baseItemId.toString()), kind);
        return false;
    };
    const auto bad = [&](const char *item) {
        qCCritical(ODA, "Bad %s in dish %s in response to SubmitBasket", item, qUtf8Printable(baseItemId.toString()));
        return false;
    };
    const QVariant groupModifiers = dish.value(QStringLiteral("groupModifiers"));
    const QVariant simpleModifiers = dish.value(QStringLiteral("simpleModifiers"));
    const QVariant sizeId = dish.value(QStringLiteral("sizeId"));
    return (isNumber(dish.value(QStringLiteral("amount"))) || isNot("amount", "an integer of double"))
        && (isNumber(dish.value(QStringLiteral("sum"))) || isNot("sum", "an integer or double"))
        && (isList(groupModifiers) || isNot("groupModifiers", "a list"))
        && (isList(simpleModifiers) || isNot("simpleModifiers", "a list"))
        && (dish.contains(QStringLiteral("id")) || isNot("id", "a string or null"))
        && (isString(sizeId) || MenuValue::isNull(sizeId) || isNot("size", "a string or null"))
        && (validateModifiers(simpleModifiers, false) || bad("simple modifier"))
        && (validateModifiers(groupModifiers, true) || bad("group modifier"));
}

static bool validatePackage(const QVariantMap &package)
{
    const QVariant baseItemId = package.value(QStringLiteral("baseItemId"));
    const QVariant groups = package.value(QStringLiteral("groups"));
    if (!isInteger(package.value(QStringLiteral("amount"))) || !isString(baseItemId) || !isList(groups)) {
        qCCritical(ODA, "Bad package in response to SubmitBasket");
        return false;
    }
    const QVariantList list = groups.toList();
    return std::all_of(list.cbegin(), list.cend(), [&](const QVariant &element) {
        const QVariantMap group = element.toMap();
        const QVariant dish = group.value(QStringLiteral("dish"));
        if (dish.userType() != QMetaType::QVariantMap || !isString(group.value(QStringLiteral("id")))) {
            qCCritical(ODA, "Bad group in package %s in response to SubmitBasket",
                       qUtf8Printable(baseItemId.toString()));
            return false;
        }
        return validateDish(dish.toMap());
    });
}

static bool validateBasket(const QVariant &dishes, const QVariant &packages)
{
    if (!isList(dishes) || !isList(packages)) {
        qCCritical(ODA, "The received basket is missing packages or dishes or one of theese is not a list");
        return false;
    }
    const auto all = [](const QVariantList &lines, bool (*isValid)(const QVariantMap &)) {
        return std::all_of(lines.cbegin(), lines.cend(),
                           [isValid](const QVariant &line) { return isValid(line.toMap()); });
    };
    return all(dishes.toList(), validateDish) && all(packages.toList(), validatePackage);
}

void Data::synchronizeBasket(const QVariantMap &basketData)
{
    const QVariant dishes = basketData.value(QStringLiteral("dishes"));
    const QVariant packages = basketData.value(QStringLiteral("packages"));
    if (!validateBasket(dishes, packages))
        return;

    const double rounding = 0.01; // of a weighed good
    QMap<QString, double> missing; // of each good that the guest has chosen, on whichever lines
    for (const Good *good : *m_basket)
        missing[good->name()] += good->addedRemotely() ? 0 : good->amount();

    QList<Good *> unmatched = m_basket->toList();
    const QVariantList dishLines = dishes.toList();
    for (const QVariant &line : dishLines)
        unmatched.removeOne(synchronizeLine(line.toMap(), true));
    const QVariantList packageLines = packages.toList();
    for (const QVariant &line : packageLines)
        unmatched.removeOne(synchronizeLine(line.toMap(), false));

    for (Good *good : std::as_const(unmatched))
        m_basket->remove(good);
    if (!unmatched.isEmpty())
        m_basket->recaclRelatedProducts();

    // With gifts, for the back office may have made one of what was chosen.
    for (const Good *good : *m_basket)
        missing[good->name()] -= good->amount();
    QStringList withdrawn;
    for (auto good = missing.cbegin(); good != missing.cend(); ++good) {
        if (good.value() > rounding)
            withdrawn.append(good.key());
    }
    if (!withdrawn.isEmpty())
        emit goodsWithdrawn(withdrawn);
    update_synchronized(true);
}

/// The line without the ids of the combo's dishes. A copy has dishes of its own, which are found by their menu id.
static QVariantMap forCopy(QVariantMap line)
{
    QVariantList groups = line.value(QStringLiteral("groups")).toList();
    for (QVariant &element : groups) {
        QVariantMap group = element.toMap();
        QVariantMap dish = group.value(QStringLiteral("dish")).toMap();
        dish.remove(QStringLiteral("id"));
        group[QStringLiteral("dish")] = dish;
        element = group;
    }
    line[QStringLiteral("groups")] = groups;
    return line;
}

/// Gives a line of the answer to the good that it names, or to a new one.
Good *Data::synchronizeLine(QVariantMap line, bool isDish)
{
    Good *good = m_basket->get(line.value(QStringLiteral("id")).toString());
    if (!good) {
        addRemoteGood(aNewGood(line.value(QStringLiteral("baseItemId")).toString()), line);
        return nullptr;
    }
    if (isDish != bool(qobject_cast<Dish *>(good))) // a combo would read no prices from a dish line and cost nothing
        return good;

    const double amount = line.value(QStringLiteral("amount")).toDouble();
    if (amount > good->amount()) {
        // The back office gave more of it, and the rest becomes a line by itself. The guest's own line costs what it
        // did, unless both together cost less: a sum below 0 would mean that there is none.
        const dec::decimal<2> sum(std::max(0.0, line.value(QStringLiteral("sum")).toDouble()));
        const dec::decimal<2> ownSum = std::min(dec::decimal<2>(good->sum()), sum);
        QVariantMap added = forCopy(line);
        added[QStringLiteral("sum")] = (sum - ownSum).toDouble();
        added[QStringLiteral("amount")] = amount - good->amount();
        line[QStringLiteral("sum")] = ownSum.toDouble();
        line[QStringLiteral("amount")] = good->amount();
        addRemoteGood(good->copy(nullptr), added);
    }
    // A dish keeps the mark that the back office added it. A combo loses it with the first answer that names it.
    good->synchronize(line, isDish && good->addedRemotely());
    return good;
}

void Data::addRemoteGood(Good *good, const QVariantMap &line)
{
    if (!good)
        return;
    good->synchronize(line, true);
    m_basket->addGood(good);
}

/// A copy of a good of the menu, which belongs to the caller. Null when the menu has none.
Good *Data::aNewGood(const QString &uuid) const
{
    const auto good = m_goodStorage.goods().constFind(uuid);
    if (good == m_goodStorage.goods().cend()) {
        qCWarning(ODA, "Data::aNewGood: Could not find good with uuid %s", qUtf8Printable(uuid));
        return nullptr;
    }
    if (!*good) {
        qCCritical(ODA, "Data::aNewGood: goodStorage has invalid good pointer (uuid %s)", qUtf8Printable(uuid));
        return nullptr;
    }
    return (*good)->copy(nullptr);
}
