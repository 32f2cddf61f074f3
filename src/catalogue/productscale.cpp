/*
 * Keeps the sizes of a product and sees to it that picking one drops the others. A scale is read
 * from the menu, copied whole, or cut down to a list of allowed sizes; in each case addSize wires
 * the sizes to it. A size's wasSelected signal reaches onSizeSelected, which deselects the rest
 * and emits activeSizeChanged, and that brings priceChanged with it. The scale stores no active
 * size: the sizes themselves know, while m_defaultSize is only the preferred one.
 */
#include "productscale.h"

#include "menuvalue.h"
#include "uniquepointercomparator.h"

#include <QLoggingCategory>

#include <algorithm>
#include <functional>

Q_LOGGING_CATEGORY(ObjectsProductScale, "zet.objects.productscale")

ProductScale::ProductScale(QObject *parent)
    : Entity(parent)
    , m_productSizes(new ObjectListModel<ProductSize>(this, "name", "uuid"))
{
    connect(this, &ProductScale::activeSizeChanged, this, &ProductScale::priceChanged);
}

ProductScale::ProductScale(const QVariantMap &map, QObject *parent)
    : ProductScale(parent)
{
    if (!MenuValue::readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(ObjectsProductScale, "Bad value for ProductScale's uuid");
        return;
    }
    if (!MenuValue::readFilled(map, QStringLiteral("name"), m_defaultName)) {
        qCCritical(ObjectsProductScale, "Bad value for ProductScale's name (%s)", qUtf8Printable(m_uuid));
        return;
    }
    if (!readSizes(map))
        return;

    // Needs at least one size, which readSizes has made sure of by refusing an empty list.
    readDefaultSize(map);

    storeTranslations(QStringLiteral("ProductScale"), m_uuid, QStringLiteral("name"),
                      map.value(QStringLiteral("nameTranslations")));
    for (ProductSize *size : *m_productSizes)
        m_translations += size->takeTranslations();
    m_isValid = true;
}

bool ProductScale::readSizes(const QVariantMap &map)
{
    const auto fail = [this](const char *message) {
        qCCritical(ObjectsProductScale, "%s (%s)", message, qUtf8Printable(m_uuid));
        return false;
    };

    QVariantList list;
    if (!MenuValue::read(map, QStringLiteral("sizes"), list))
        return fail("Bad value for ProductScale's sizes list");
    // Holds the sizes until the whole list has proved good; a return on a bad item frees those
    // made so far and leaves the model empty.
    Sizes sizes;
    for (const QVariant &element : std::as_const(list)) {
        if (element.type() != QVariant::Map)
            return fail("Bad value for ProductScale's sizes list item");
        sizes.push_back(std::make_unique<ProductSize>(element.toMap(), nullptr));
        if (!sizes.back()->isValid()) {
            qCCritical(ObjectsProductScale, "Could not create Size for Scale (%s), halting", qUtf8Printable(m_uuid));
            return false;
        }
    }
    if (sizes.empty())
        return fail("ProductScale has no sizes");
    addSorted(std::move(sizes));
    return true;
}

void ProductScale::readDefaultSize(const QVariantMap &map)
{
    // An id that none of the sizes has falls back to the first in sorted order. A default that is
    // hidden or not for sale only brings a warning, as setActiveSize can pick another.
    m_defaultSize = m_productSizes->get(map.value(QStringLiteral("defaultSize")).toString());
    if (!m_defaultSize)
        m_defaultSize = m_productSizes->getFirst();
    if (m_defaultSize->hidden()) {
        qCWarning(ObjectsProductScale, "ProductScale (%s) has it's default size (%s) hidden", qUtf8Printable(m_uuid),
                  qUtf8Printable(m_defaultSize->uuid()));
    } else if (!m_defaultSize->isEnabled()) {
        qCWarning(ObjectsProductScale, "ProductScale (%s) has it's default size (%s) not allowed for sale",
                  qUtf8Printable(m_uuid), qUtf8Printable(m_defaultSize->uuid()));
    }
    setActiveSize();
}

ProductScale::ProductScale(const ProductScale &other, QObject *parent, bool independent)
    : ProductScale(parent)
{
    m_uuid = other.m_uuid;
    m_defaultName = other.m_defaultName;
    for (const ProductSize *source : *other.m_productSizes) {
        auto size = new ProductSize(*source, nullptr);
        // An independent copy is left as it was when copied; otherwise each size keeps following
        // the one it came from.
        if (!independent)
            size->follow(*source);
        // The default must point to this scale's own copy and not to the source's size, which may
        // be deleted earlier.
        if (source == other.m_defaultSize)
            m_defaultSize = size;
        addSize(size);
    }
    m_isValid = true;
}

ProductScale::ProductScale(const ProductScale &other, const QVariantList &allowedSizes, QObject *parent)
    : ProductScale(parent)
{
    m_uuid = other.m_uuid;
    m_defaultName = other.m_defaultName;

    Sizes sizes;
    for (const QVariant &element : allowedSizes) {
        const QVariantMap allowed = element.toMap();
        const QString sizeId = allowed.value(QStringLiteral("sizeId")).toString();
        const ProductSize *source = other.m_productSizes->get(sizeId);
        if (!source) {
            qCCritical(ObjectsProductScale, "Could not find an allowed size %s", qUtf8Printable(sizeId));
            return;
        }
        // An entry without an amount reads as 0.
        const double price = allowed.value(QStringLiteral("priceModificationAmount")).toDouble();
        auto size = std::make_unique<ProductSize>(*source, price, nullptr);
        if (!size->isValid()) {
            qCCritical(ObjectsProductScale, "Could not mutate Size (%s) for Scale (%s)", qUtf8Printable(sizeId),
                       qUtf8Printable(m_uuid));
            return;
        }
        size->follow(*source);
        sizes.push_back(std::move(size));
    }
    if (sizes.empty()) {
        qCCritical(ObjectsProductScale, "Mutated scale %s is empty", qUtf8Printable(m_uuid));
        return;
    }
    addSorted(std::move(sizes));

    if (other.m_defaultSize) {
        // The default may not be among the allowed sizes, and then the first in sorted order takes
        // its place. A source without a default leaves none here, which setActiveSize can deal
        // with.
        m_defaultSize = m_productSizes->get(other.m_defaultSize->uuid());
        if (!m_defaultSize)
            m_defaultSize = m_productSizes->getFirst();
    }
    setActiveSize();
    m_isValid = true;
}

QString ProductScale::name() const
{
    return translated("ProductScale", m_uuid, "name", m_defaultName);
}

ProductSize *ProductScale::activeSize() const
{
    // Null when no size is selected, so callers must check.
    for (ProductSize *size : *m_productSizes) {
        if (size->isSelected())
            return size;
    }
    return nullptr;
}

const ProductSize *ProductScale::sizeOrActive(const QString &sizeUuid) const
{
    const ProductSize *size = m_productSizes->get(sizeUuid);
    return size ? size : activeSize();
}

double ProductScale::price() const
{
    const ProductSize *size = activeSize();
    return size ? size->price() : 0;
}

bool ProductScale::hidden() const
{
    // One visible size is enough to show the scale. Without sizes this is true, while the two
    // checks below are false.
    return std::all_of(m_productSizes->begin(), m_productSizes->end(),
                       [](const ProductSize *size) { return size->hidden(); });
}

bool ProductScale::isEnabled() const
{
    return std::any_of(m_productSizes->begin(), m_productSizes->end(),
                       [](const ProductSize *size) { return size->isEnabled(); });
}

bool ProductScale::isOffered() const
{
    return std::any_of(m_productSizes->begin(), m_productSizes->end(),
                       [](const ProductSize *size) { return size->isOffered(); });
}

void ProductScale::addSorted(Sizes sizes)
{
    std::sort(sizes.begin(), sizes.end(), uniquePointerComparator<ProductSize>);
    for (auto &size : sizes)
        addSize(size.release());
}

void ProductScale::addSize(ProductSize *size)
{
    if (!size)
        return;
    m_productSizes->append(size);
    // Sends the state of the whole scale and not that of the size, even if it is unchanged: when
    // one of three enabled sizes goes, listeners get true again.
    connect(size, &ProductSize::hiddenChanged, this, [this] { emit hiddenChanged(hidden()); });
    connect(size, &ProductSize::isEnabledChanged, this, [this] { emit isEnabledChanged(isEnabled()); });
    connect(size, &ProductSize::wasSelected, this, &ProductScale::onSizeSelected);
}

void ProductScale::setActiveSize()
{
    if (m_productSizes->isEmpty())
        qFatal("Valid ProductScale (%s) has no sizes, FUBAR", qUtf8Printable(m_uuid));

    // A default size that is active already makes room for the first that is offered.
    if (m_defaultSize && m_defaultSize->isOffered() && !m_defaultSize->isSelected()) {
        m_defaultSize->select();
        return;
    }
    const auto firstThat = [this](auto isWanted) {
        const auto size = std::find_if(m_productSizes->begin(), m_productSizes->end(), std::mem_fn(isWanted));
        return size == m_productSizes->end() ? nullptr : *size;
    };
    // The first offered size wins. If there is none, an enabled default is kept; a disabled one
    // gives way to the first enabled size. So with nothing offered, a disabled default and an
    // enabled second size, the second is taken. If nothing is enabled either, the default stands,
    // or else the first size.
    ProductSize *size = firstThat(&ProductSize::isOffered);
    if (!size && !(m_defaultSize && m_defaultSize->isEnabled()))
        size = firstThat(&ProductSize::isEnabled); // a dish that the menu hides may still be scanned
    if (!size)
        size = m_defaultSize ? m_defaultSize.data() : m_productSizes->getFirst();
    if (!size->isSelected())
        size->select();
}

void ProductScale::restoreActiveSize()
{
    // An offered default that is already active must not reach setActiveSize, which would move on
    // to the first offered size: with S and M offered and M the active default, it would pick S.
    if (!m_defaultSize || !m_defaultSize->isSelected() || !m_defaultSize->isOffered())
        setActiveSize();
}

void ProductScale::shrinkScaleToDefaultSizeOnly()
{
    if (!m_defaultSize)
        return;
    // Removing a size sends none of the signals that addSize listens to, so the state is compared
    // before and after and reported by hand. If the default is hidden and another size was
    // visible, hidden goes from false to true.
    const bool wasHidden = hidden();
    const bool wasEnabled = isEnabled();
    m_defaultSize->select();
    // Works on a separate list, because remove changes the model during the loop.
    for (ProductSize *size : m_productSizes->toList()) {
        if (size->uuid() != m_defaultSize->uuid())
            m_productSizes->remove(size);
    }
    if (wasHidden != hidden())
        emit hiddenChanged(!wasHidden);
    if (wasEnabled != isEnabled())
        emit isEnabledChanged(!wasEnabled);
}

void ProductScale::followChoice(const ProductScale &other)
{
    // Sizes are matched by uuid, as each scale has its own objects; a size that is missing here
    // changes nothing. Only later choices are followed, and only in this direction. The connection
    // ends with the other scale, so the captured reference is not used after it.
    connect(&other, &ProductScale::activeSizeChanged, this, [this, &other] {
        if (const ProductSize *size = other.activeSize())
            selectSize(size->uuid());
    });
}

void ProductScale::selectSize(const QString &sizeUuid)
{
    if (ProductSize *size = m_productSizes->get(sizeUuid))
        size->select();
}

void ProductScale::onSizeSelected(const ProductSize &selectedSize)
{
    // The others are deselected before the signal goes out. activeSize returns the first selected
    // size, so with S still selected next to a newly chosen M, listeners would read the price of
    // S.
    for (ProductSize *size : *m_productSizes) {
        if (!(*size == selectedSize))
            size->deselect();
    }
    emit activeSizeChanged();
}
