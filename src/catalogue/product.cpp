/*
 * Reads one product from the menu's map, or takes over the values of another, and answers for its
 * texts, price and availability. The map constructor runs a chain of reads that stops at the first
 * fault; barcodes and translations are added only after the whole chain has passed. A product has
 * at most one scale, put in place by setScale. A clone stays tied to its source: it listens for
 * changes of availability, and its sizes follow the source's.
 */
#include "product.h"

#include "menuvalue.h"
#include "taghelper.h"

#include <QLoggingCategory>

#include <memory>
#include <tuple>

Q_LOGGING_CATEGORY(ObjectsProduct, "zet.objects.product")

Product::Product(QObject *parent)
    : Entity(parent)
    , m_tags(new ObjectListModel<Tag>(this, "name", "uuid"))
    , m_icons(new ObjectListModel<Tag>(this, "name", "uuid"))
{
}

Product::Product(const QVariantMap &map, QObject *parent)
    : Product(parent)
{
    using namespace MenuValue;

    // Read before all else, because badValue names the product by it in the log.
    if (!readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(ObjectsProduct, "Bad value for Product's uuid");
        return;
    }
    const auto bad = [this](const char *field) { return badValue(field); };
    QString mediaFault;
    QVariantList barcodes;
    // The order matters only for which fault is reported, as the first one ends the chain. Fields
    // read before it keep their values, so m_isValid must be checked before they are used.
    m_isValid = (read(map, QStringLiteral("allowedForSale"), m_isEnabled) || bad("enabled/allowedForSale"))
        && (readFilled(map, QStringLiteral("name"), m_defaultName) || bad("name"))
        && (m_media.read(map, mediaFault) || bad(qUtf8Printable(mediaFault)))
        && (read(map, QStringLiteral("description"), m_description) || bad("description"))
        && (readNumber(map, QStringLiteral("foodValueFat"), m_foodValueFat) || bad("foodValueFat"))
        && (readNumber(map, QStringLiteral("foodValueProtein"), m_foodValueProtein) || bad("foodValueProtein"))
        && (readNumber(map, QStringLiteral("foodValueCarbohydrate"), m_foodValueCarbohydrate)
            || bad("foodValueCarbohydrate"))
        && (readNumber(map, QStringLiteral("foodValueCaloricity"), m_foodValueCaloricity) || bad("foodValueCaloricity"))
        && (read(map, QStringLiteral("number"), m_number) || bad("number"))
        && (read(map, QStringLiteral("barcodes"), barcodes) || bad("barcodes"))
        && (readNumber(map, QStringLiteral("price"), m_price) || bad("price"))
        && (readNumber(map, QStringLiteral("taxPercent"), m_taxPercent) || bad("taxPercent"))
        && (read(map, QStringLiteral("measuringUnitName"), m_units) || bad("units"))
        && (read(map, QStringLiteral("ageRestricted"), m_prohibitedToMinors) || bad("prohibitedToMinors"))
        && readMarking(map) && readTags(map) && readScale(map);
    if (!m_isValid)
        return;

    for (const QVariant &barcode : std::as_const(barcodes))
        m_barcodes.append(barcode.toString());
    storeTranslations(QStringLiteral("Product"), m_uuid, QStringLiteral("name"),
                      map.value(QStringLiteral("nameTranslations")));
    storeTranslations(QStringLiteral("Product"), m_uuid, QStringLiteral("description"),
                      map.value(QStringLiteral("descriptionTranslations")));
    // The scale has already gathered the translations of its sizes, so the product ends up with
    // those of all three levels.
    if (m_scale)
        m_translations += m_scale->takeTranslations();
}

bool Product::badValue(const char *field) const
{
    qCCritical(ObjectsProduct, "Bad value for Product's %s (%s)", field, qUtf8Printable(m_uuid));
    return false;
}

bool Product::readMarking(const QVariantMap &map)
{
    using veskfp::MarkingType;

    QString marked;
    if (!MenuValue::read(map, QStringLiteral("marked"), marked))
        return badValue("marked");
    // A name that is not known does not fail the product; it is kept as −1, apart from None.
    m_marked = enumFromName<MarkingType>(marked).value_or(MarkingType(-1));
    // The gtin is read for each product, but a failed read counts only for OSU; with another
    // marking the product passes without it.
    if (!MenuValue::read(map, QStringLiteral("gtin"), m_gtin) && m_marked == MarkingType::OSU)
        return badValue("gtin in marked product");
    return true;
}

bool Product::readTags(const QVariantMap &map)
{
    QVariantList tags;
    if (!MenuValue::read(map, QStringLiteral("tags"), tags))
        return badValue("tag");
    return TagHelper::fillTagModels(m_tags, m_icons, tags, m_uuid);
}

bool Product::readScale(const QVariantMap &map)
{
    const QVariant value = map.value(QStringLiteral("scale"));
    // An explicit null means a product without sizes. A missing key gives an invalid QVariant
    // instead, which is no map and fails the product below.
    if (value.userType() == QMetaType::Nullptr)
        return true;
    if (value.type() != QVariant::Map)
        return badValue("scale");
    auto scale = std::make_unique<ProductScale>(value.toMap(), this);
    if (!scale->isValid()) {
        qCCritical(ObjectsProduct, "Could not create Scale for product (%s), halting", qUtf8Printable(m_uuid));
        return false;
    }
    setScale(scale.release());
    return true;
}

void Product::setScale(ProductScale *scale)
{
    // Without this check, setting the current scale again would delete it and keep a dangling
    // pointer.
    if (m_scale == scale)
        return;
    delete m_scale;
    m_scale = scale;
    if (m_scale)
        connect(m_scale, &ProductScale::priceChanged, this, &Product::priceChanged);
    emit scaleChanged(m_scale);
}

void Product::cloneValues(const Product &other)
{
    m_uuid = other.m_uuid;
    m_isValid = other.m_isValid;
    m_defaultName = other.m_defaultName;
    m_description = other.m_description;
    m_foodValueFat = other.m_foodValueFat;
    m_foodValueProtein = other.m_foodValueProtein;
    m_foodValueCarbohydrate = other.m_foodValueCarbohydrate;
    m_foodValueCaloricity = other.m_foodValueCaloricity;
    m_number = other.m_number;
    m_barcodes = other.m_barcodes;
    m_gtin = other.m_gtin;
    m_price = other.m_price;
    m_taxPercent = other.m_taxPercent;
    m_units = other.m_units;
    m_media = other.m_media;
    m_marked = other.m_marked;
    m_isEnabled = other.m_isEnabled;
    // The clone gets a scale of its own, so choosing a size in it leaves the source's choice
    // alone; false makes the new sizes follow those of the source.
    setScale(other.m_scale ? new ProductScale(*other.m_scale, this, false) : nullptr);
    // changeEnabled emits the same signal in turn, so a clone of a clone is reached as well.
    connect(&other, &Product::isEnabledChanged, this, &Product::changeEnabled);
}

QString Product::units() const
{
    // A unit has no uuid, so its text serves as the key as well as the default.
    return translated("Units", m_units, "", m_units);
}

QString Product::name() const
{
    return translated("Product", m_uuid, "name", m_defaultName);
}

QString Product::description() const
{
    return translated("Product", m_uuid, "description", m_description);
}

double Product::price() const
{
    // With a scale m_price is not consulted at all, even when no size is active and the scale
    // answers 0.
    return m_scale ? m_scale->price() : m_price;
}

void Product::changeEnabled(bool enabled)
{
    // Lets only real changes through, so repeated reports of the same state emit nothing.
    if (m_isEnabled == enabled)
        return;
    m_isEnabled = enabled;
    emit isEnabledChanged(enabled);
}

bool Product::operator<(const Product &other) const
{
    // The uuid decides between equal names, and the untranslated name keeps the order independent
    // of the language.
    return std::tie(m_defaultName, m_uuid) < std::tie(other.m_defaultName, other.m_uuid);
}
