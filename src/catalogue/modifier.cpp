/*
 * Represents one option of a dish: a product with limits on its units, priced by its own copy of
 * the product's scale. A wish for another amount goes out as wantToChangeAmountBy; a standalone
 * option then carries it out itself, while one in a group leaves that to the group. When the
 * product or the size is no longer to be had, units are dropped, and two flags remember whether to
 * ask for the default amount later. Product, amounts and tags must be read in this order, as each
 * step uses what the earlier ones have set.
 */
#include "modifier.h"

#include "menuvalue.h"
#include "money.h"
#include "product.h"
#include "taghelper.h"

#include <QLoggingCategory>

#include <utility>

Q_LOGGING_CATEGORY(ObjectsModifier, "zet.objects.modifier", QtWarningMsg)

Modifier::Modifier(bool standalone, QObject *parent)
    : Good(parent)
    , m_tags(new ObjectListModel<Tag>(this, "name", "uuid"))
    , m_icons(new ObjectListModel<Tag>(this, "name", "uuid"))
    , m_standalone(standalone)
{
    connect(this, &Modifier::amountChanged, this, &Modifier::localSumChanged);
    connect(this, &Modifier::actualFreeOfChargeAmountChanged, this, &Modifier::localSumChanged);
    connect(this, &Modifier::priceChanged, this, &Modifier::localSumChanged);
    // Amount, free share and price all lead to localSumChanged, and this passes them on to
    // sumChanged, so a group hears of them through either.
    connect(this, &Modifier::localSumChanged, this, &Modifier::sumChanged);
    connect(this, &Modifier::amountChanged, this, &Modifier::isSufficientChanged);
    connect(this, &Modifier::availabilityChanged, this, &Modifier::announceAvailability);
}

Modifier::Modifier(const QVariantMap &map, const ProductGetter &productGetter, bool standalone, QObject *parent)
    : Modifier(standalone, parent)
{
    // The first step that fails ends the chain and leaves the option invalid.
    m_isValid = readProduct(map, productGetter) && readAmounts(map) && readTags(map);
}

Modifier::Modifier(const Modifier &other, QObject *parent)
    : Modifier(other.m_standalone, parent)
{
    cloneValues(other);
}

bool Modifier::readProduct(const QVariantMap &map, const ProductGetter &productGetter)
{
    if (!MenuValue::readFilled(map, QStringLiteral("productId"), m_uuid)) {
        qCCritical(ObjectsModifier, "Bad value for Modifier's ProductId");
        return false;
    }
    QVariantList flags;
    if (!MenuValue::read(map, QStringLiteral("behaviorFlags"), flags)) {
        qCCritical(ObjectsModifier, "Bad value for Modifier's behaviorFlags");
        return false;
    }
    m_behaviorFlags = BehaviorFlags::fromList(flags);

    // The option goes by the id of its product, so m_uuid serves for the lookup.
    const QPointer<Product> product = productGetter(m_uuid);
    if (!product) {
        qCCritical(ObjectsModifier, "Product for Modifier not found (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    if (!product->isValid()) {
        qCCritical(ObjectsModifier, "Will not create modifier from invalid product");
        return false;
    }
    m_product = product;
    connectToProduct();
    copyScale(product->scale());
    return true;
}

bool Modifier::readAmounts(const QVariantMap &map)
{
    const auto bad = [this](const char *field) {
        qCCritical(ObjectsModifier, "Bad value for Modifier's %s (%s)", field, qUtf8Printable(m_uuid));
        return false;
    };
    using MenuValue::read;
    using MenuValue::readUnits;
    if (!readUnits(map, QStringLiteral("freeOfChargeAmount"), m_freeOfChargeAmount))
        return bad("FreeOfChargeAmount");
    // A standalone option has no group to share out free units, so it starts with its full
    // allowance.
    m_actualFreeOfChargeAmount = m_freeOfChargeAmount;
    if (!readUnits(map, QStringLiteral("maximumAmount"), m_maximumAmount))
        return bad("MaximumAmount");
    if (!readUnits(map, QStringLiteral("minimumAmount"), m_minimumAmount))
        return bad("MinimumAmount");
    if (!readUnits(map, QStringLiteral("defaultAmount"), m_defaultAmount))
        return bad("DefaultAmount");
    // A default above the maximum is cut rather than refused: 3 with a maximum of 2 becomes 2.
    if (m_defaultAmount > m_maximumAmount) {
        qCWarning(ObjectsModifier,
                  "Modifier's DefaultAmount (%i) is bigger then MaximumAmount (%i), setting it to MaximumAmount (%s)",
                  m_defaultAmount, m_maximumAmount, qUtf8Printable(m_uuid));
        m_defaultAmount = m_maximumAmount;
    }
    m_amount = m_defaultAmount;
    if (!read(map, QStringLiteral("menuIndex"), m_menuIndex))
        return bad("menuIndex");
    if (!read(map, QStringLiteral("isHidden"), m_isHidden))
        return bad("hidden");
    // An option whose product is out of stock from the start thus gets its default when the
    // product comes back.
    m_awaitsProduct = !m_product->isEnabled();
    // Needs the amounts, the hidden mark and the product, so it comes after all of them.
    dropUnavailable();
    return true;
}

bool Modifier::readTags(const QVariantMap &map)
{
    QVariantList references;
    if (!MenuValue::read(map, QStringLiteral("tags"), references)) {
        qCCritical(ObjectsModifier, "Bad value for modifier's tag (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    if (!TagHelper::fillTagModels(m_tags, m_icons, references, m_uuid))
        return false;
    TagHelper::addProductTags(m_tags, m_icons, *m_product, ObjectsModifier, "modifier", m_uuid);
    return true;
}

void Modifier::cloneValues(const Modifier &other)
{
    m_product = other.m_product;
    // Needs m_product, which is therefore copied first.
    connectToProduct();
    m_uuid = other.m_uuid;
    copyScale(other.m_scale);
    m_defaultAmount = other.m_defaultAmount;
    m_freeOfChargeAmount = other.m_freeOfChargeAmount;
    m_actualFreeOfChargeAmount = other.m_actualFreeOfChargeAmount;
    m_maximumAmount = other.m_maximumAmount;
    m_minimumAmount = other.m_minimumAmount;
    m_menuIndex = other.m_menuIndex;
    m_isHidden = other.m_isHidden;
    m_isValid = other.m_isValid;
    // Set directly and not through setAmount. Together with the two flags below, the copy goes on
    // waiting for whatever the other option waited for.
    m_amount = other.m_amount;
    m_awaitsProduct = other.m_awaitsProduct;
    m_awaitsSize = other.m_awaitsSize;
    m_behaviorFlags = other.m_behaviorFlags;
}

void Modifier::connectToProduct()
{
    if (m_product)
        connect(m_product, &Product::isEnabledChanged, this, &Modifier::onProductEnabledChanged);
}

void Modifier::copyScale(const ProductScale *source)
{
    if (!source)
        return;
    m_scale = new ProductScale(*source, this, false);
    // Connected ahead of priceChanged, so the amount has been adapted to the new size before the
    // new price is announced.
    connect(m_scale, &ProductScale::activeSizeChanged, this, &Modifier::onActiveSizeChanged);
    connect(m_scale, &ProductScale::activeSizeChanged, this, &Modifier::priceChanged);
    connect(m_scale, &ProductScale::hiddenChanged, this, &Modifier::availabilityChanged);
    connect(m_scale, &ProductScale::isEnabledChanged, this, &Modifier::availabilityChanged);
    emit scaleChanged(m_scale);
}

bool Modifier::costsUnseen(const QString &sizeUuid) const
{
    const ProductSize *size = m_scale ? m_scale->sizeOrActive(sizeUuid) : nullptr;
    // The price is that of the size asked for, or the option's own when there is no size.
    return sizeHidden(sizeUuid) && (size ? size->price() : price()) != 0;
}

bool Modifier::isOffered(const QString &sizeUuid) const
{
    return sizeEnabled(sizeUuid) && !costsUnseen(sizeUuid);
}

bool Modifier::staysIn(const QString &sizeUuid) const
{
    // A combo's card may show hidden options, too. One that has an amount all the same was taken there by the guest.
    const bool isTaken = m_awaitsSize && m_amount > 0;
    return isOffered(sizeUuid) || (isTaken && sizeEnabled(sizeUuid));
}

void Modifier::dropUnavailable()
{
    if (!staysIn({}))
        setAmount(0);
    // Must follow staysIn, which still needs the old value to recognise units that the guest took
    // while the option was not offered.
    m_awaitsSize = !isOffered();
}

void Modifier::requestDefaultAmount()
{
    // Units that are already there are not replaced by the default.
    if (m_amount != 0 || !isOffered())
        return;
    if (m_standalone)
        setAmount(m_defaultAmount);
    else
        emit wantsDefaultAmount(*this);
    // The group answers during the emit, so m_amount already holds what it granted. If it had no
    // room the amount is still 0, and the option goes on waiting.
    if (m_amount > 0)
        m_awaitsSize = false; // or it would pass for the guest's own choice
}

bool Modifier::comesWithItsSize() const
{
    // The guest must have a required option and cannot pick a hidden one, so both return by
    // themselves. Any other is left for the guest to choose again.
    return m_minimumAmount > 0 || hidden();
}

void Modifier::onProductEnabledChanged()
{
    // The default amount goes and comes with the product. Else guests would pay for what is out of stock, and without
    // it a dish may be incomplete, or hidden, until the next menu.
    if (!m_product->isEnabled()) {
        // Only an untouched default is taken away. With a default of 1 and 2 units chosen, the 2
        // stay and no default is awaited.
        m_awaitsProduct = m_amount == m_defaultAmount;
        if (m_awaitsProduct)
            setAmount(0);
    } else if (std::exchange(m_awaitsProduct, false) || (m_awaitsSize && comesWithItsSize())) {
        // The exchange has cleared the flag by now, so one absence of the product brings the
        // default back only once.
        requestDefaultAmount();
    }
    // Comes after the change of amount, because a group answers it with a new verdict on its
    // options.
    emit availabilityChanged();
}

void Modifier::onActiveSizeChanged()
{
    // Asked before dropUnavailable, which clears m_awaitsSize as soon as the new size offers the
    // option; afterwards the default would be forgotten.
    if (m_awaitsSize && comesWithItsSize())
        requestDefaultAmount();
    dropUnavailable();
    // Called directly and not through availabilityChanged, so a group does not take another size
    // for a change of the menu.
    announceAvailability();
}

void Modifier::announceAvailability()
{
    emit isEnabledChanged();
    emit hiddenChanged(hidden());
}

void Modifier::followSizes(const ProductScale *scale)
{
    if (!m_scale)
        return;
    // Scales are copied along with what they belong to, so the uuid tells whether both stem from the same one.
    if (scale && scale->uuid() == m_scale->uuid())
        m_scale->followChoice(*scale);
    else
        m_scale->shrinkScaleToDefaultSizeOnly();
}

Good *Modifier::copy(QObject *parent) const
{
    return new Modifier(*this, parent);
}

double Modifier::foodValueFat() const
{
    // Asked of the product at each call, like the other product values below, so there is no copy
    // to keep up to date.
    return valueOf(m_product, &Product::foodValueFat);
}

double Modifier::foodValueProtein() const
{
    return valueOf(m_product, &Product::foodValueProtein);
}

double Modifier::foodValueCarbohydrate() const
{
    return valueOf(m_product, &Product::foodValueCarbohydrate);
}

double Modifier::foodValueCaloricity() const
{
    return valueOf(m_product, &Product::foodValueCaloricity);
}

QString Modifier::number() const
{
    return valueOf(m_product, &Product::number);
}

QString Modifier::units() const
{
    return valueOf(m_product, &Product::units);
}

double Modifier::taxPercent() const
{
    return valueOf(m_product, &Product::taxPercent);
}

QString Modifier::gtin() const
{
    return valueOf(m_product, &Product::gtin);
}

QString Modifier::name() const
{
    return valueOf(m_product, &Product::name);
}

QString Modifier::defaultName() const
{
    return valueOf(m_product, &Product::defaultName);
}

QString Modifier::description() const
{
    return valueOf(m_product, &Product::description);
}

QStringList Modifier::barcodes() const
{
    return valueOf(m_product, &Product::barcodes);
}

QString Modifier::imageId() const
{
    return valueOf(m_product, &Product::imageId);
}

QString Modifier::defaultImageId() const
{
    return imageId();
}

bool Modifier::hasDefaultImage() const
{
    // An option without a product counts as having no picture of its own.
    return !m_product || m_product->hasDefaultImage();
}

QString Modifier::sourceUuid() const
{
    return m_product ? m_product->uuid() : QString();
}

double Modifier::price() const
{
    // With sizes the price depends on the chosen one, so the scale goes before the product.
    if (m_scale)
        return m_scale->price();
    return valueOf(m_product, &Product::price);
}

double Modifier::sum() const
{
    return externalPrice() ? m_remoteSum : localSum();
}

double Modifier::localSum() const
{
    // The share can exceed the amount: 1 unit with 2 free gives -1 and is charged as 0. For 3
    // units with 1 free at 2.50 the result is 5.00.
    const double charged = m_amount - m_actualFreeOfChargeAmount;
    return charged > 0 ? price() * charged : 0;
}

bool Modifier::isSufficient() const
{
    return m_minimumAmount <= m_amount && m_amount <= m_maximumAmount;
}

bool Modifier::isEnabled() const
{
    return sizeEnabled({});
}

bool Modifier::hidden() const
{
    return sizeHidden({});
}

bool Modifier::sizeHidden(const QString &sizeUuid) const
{
    const ProductSize *size = m_scale ? m_scale->sizeOrActive(sizeUuid) : nullptr;
    return m_isHidden || (size && size->hidden());
}

bool Modifier::sizeEnabled(const QString &sizeUuid) const
{
    const ProductSize *size = m_scale ? m_scale->sizeOrActive(sizeUuid) : nullptr;
    // The product must be enabled in any case; a size can only restrict the option further.
    return m_product && m_product->isEnabled() && (!size || size->isEnabled());
}

double Modifier::tryGetPriceForSize(const ProductSize *size) const
{
    // The size belongs to the dish. If the option's scale has no size with that uuid, its present
    // price applies.
    const ProductSize *own = m_scale && size ? m_scale->productSizes()->get(size->uuid()) : nullptr;
    return own ? own->price() : price();
}

double Modifier::calculateMinPriceForSize(const ProductSize *size) const
{
    // Takes the option's full allowance and not its present share. With 3 required and 1 free, 2
    // are paid; with 1 required and 2 free, none.
    return tryGetPriceForSize(size) * qMax(0, m_minimumAmount - m_freeOfChargeAmount);
}

void Modifier::decreaseAmount()
{
    // The option checks its own limits before it asks; the group's maximum is the group's concern.
    if (m_amount > m_minimumAmount)
        requestAmountChange(-1);
}

void Modifier::increaseAmount()
{
    if (m_amount < m_maximumAmount)
        requestAmountChange(1);
}

void Modifier::increaseAmountLooped()
{
    // At the maximum the step leads back to the minimum: with 3 units and a minimum of 1 it is -2.
    requestAmountChange(m_amount < m_maximumAmount ? 1 : int(m_minimumAmount - m_amount));
}

void Modifier::requestAmountChange(int byAmount)
{
    emit wantToChangeAmountBy(*this, byAmount);
    // In a group the change has been carried out or refused during the emit. Doing it here as well
    // would count it twice.
    if (m_standalone)
        doChangeAmountBy(byAmount);
}

void Modifier::doChangeAmountBy(int byAmount)
{
    const double amount = m_amount + byAmount;
    // A step beyond the limits is refused as a whole and not cut: 4 units plus 2 with a maximum of
    // 5 stay 4.
    if (m_minimumAmount <= amount && amount <= m_maximumAmount)
        setAmount(amount);
}

bool Modifier::operator<(const Modifier &other) const
{
    if (m_menuIndex != other.m_menuIndex)
        return m_menuIndex < other.m_menuIndex;
    const QString name = defaultName();
    const QString otherName = other.defaultName();
    // Equal names are told apart by the product's uuid, so the order does not depend on how the
    // options came in.
    return name != otherName ? name < otherName : sourceUuid() < other.sourceUuid();
}

QVariantMap Modifier::serialize() const
{
    return {{QStringLiteral("productId"), sourceUuid()},
            {QStringLiteral("amount"), m_amount},
            {QStringLiteral("sum"), sum()},
            {QStringLiteral("behaviorFlags"), BehaviorFlags::toList(m_behaviorFlags)}};
}

void Modifier::synchronizeAmount(const QVariantMap &line)
{
    // A line without an amount keeps the present one. The option's own minimum and maximum are not
    // applied to what the line says.
    setAmount(qBound<double>(0, line.value(QStringLiteral("amount"), m_amount).toDouble(), MenuValue::maxUnits));
}

void Modifier::synchronize(QVariantMap line, bool)
{
    // The amount goes first, because the local sum compared below is calculated from it.
    synchronizeAmount(line);
    m_fiscalData = line.value(QStringLiteral("fiscalData")).toMap();
    const double sum = line.value(QStringLiteral("sum")).toDouble();
    // To the hundredth: 3 × 12.30 is no exact double, and no discount either.
    const bool agreed = dec::decimal<2>(sum) == dec::decimal<2>(localSum());
    // With 3 units at 12.30 and none free, a sum of 36.90 agrees and -1 is passed in its place;
    // 30.00 differs and is kept as the remote sum.
    setRemoteSum(agreed ? -1 : sum);
}

void Modifier::saveState()
{
    m_savedAmount = m_amount;
    if (m_scale && m_scale->activeSize())
        m_savedSizeId = m_scale->activeSize()->uuid();
}

void Modifier::restoreState()
{
    // This asks whether an amount was saved, not whether it is 0, so a saved 0 is restored too.
    // The exchange below empties it, and a second call changes nothing.
    if (!m_savedAmount)
        return;
    setAmount(*std::exchange(m_savedAmount, {}));
    if (m_scale && m_savedSizeId)
        m_scale->selectSize(*std::exchange(m_savedSizeId, {}));
}
