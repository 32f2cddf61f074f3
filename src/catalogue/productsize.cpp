/*
 * Reads a size from a menu map, copies it for other owners, and passes availability and selection
 * on through signals. Reading stops at the first bad field and leaves the size invalid. A copy
 * takes the values as they stand at that moment, and only follow() lets later changes of hidden
 * and enabled reach it. select() and deselect() change this size alone, so whoever listens to
 * wasSelected() has to keep one size active.
 */
#include "productsize.h"

#include "menuvalue.h"

#include <QLoggingCategory>

#include <tuple>

Q_LOGGING_CATEGORY(ObjectsProductSize, "zet.objects.productsize")

ProductSize::ProductSize(QObject *parent)
    : Entity(parent)
{
}

ProductSize::ProductSize(const QVariantMap &map, QObject *parent)
    : Entity(parent)
{
    using namespace MenuValue;

    if (!readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(ObjectsProductSize, "Bad value for ProductSize's uuid");
        return;
    }
    const auto bad = [this](const char *field) {
        qCCritical(ObjectsProductSize, "Bad value for %s (%s)", field, qUtf8Printable(m_uuid));
        return false;
    };
    QString mediaFault;
    // bad() logs and returns false, so the && chain ends at the first failing field and the fields
    // after it keep their defaults.
    m_isValid = (readFilled(map, QStringLiteral("name"), m_defaultName) || bad("ProductSize's name"))
        && (readNumber(map, QStringLiteral("price"), m_price) || bad("ProductSize's price"))
        && (read(map, QStringLiteral("menuIndex"), m_menuIndex) || bad("ProductSize's menuIndex"))
        && (read(map, QStringLiteral("hideInProduct"), m_hidden) || bad("ProductSize's hideInProduct"))
        && (read(map, QStringLiteral("allowedForSale"), m_isEnabled) || bad("Product's enabled/allowedForSale"))
        && (m_media.read(map, mediaFault) || bad(qUtf8Printable(QStringLiteral("ProductSize's ") + mediaFault)));
    if (m_isValid) {
        // The uuid serves as source text here, and name() must look it up with the same context
        // and disambiguation.
        storeTranslations(QStringLiteral("ProductSize"), m_uuid, QStringLiteral("name"),
                          map.value(QStringLiteral("nameTranslations")));
    }
}

ProductSize::ProductSize(const ProductSize &other, QObject *parent)
    : Entity(parent)
    , m_defaultName(other.m_defaultName)
    , m_menuIndex(other.m_menuIndex)
    , m_price(other.m_price)
    , m_isSelected(other.m_isSelected)
    , m_isOfCombo(other.m_isOfCombo)
    , m_media(other.m_media)
{
    // Inherited members cannot stand in the initializer list. m_followed is left out on purpose of
    // the list too: a copy follows nothing until follow() is called.
    m_uuid = other.m_uuid;
    m_isValid = other.m_isValid;
    m_hidden = other.m_hidden;
    m_isEnabled = other.m_isEnabled;
}

ProductSize::ProductSize(const ProductSize &other, double price, QObject *parent)
    : ProductSize(other, parent)
{
    // Runs after the full copy, so the given price wins: a size of 250 copied at 199 costs 199.
    // With m_isOfCombo set, isOffered() no longer looks at hidden.
    m_price = price;
    m_isOfCombo = true;
}

void ProductSize::follow(const ProductSize &other)
{
    // If B follows A and C then follows B, C connects to A directly. When A is already gone,
    // m_followed is null and B itself is followed. The present values are not taken over, only
    // later changes.
    m_followed = other.m_followed ? other.m_followed.data() : &other;
    connect(m_followed, &ProductSize::hiddenChanged, this, &ProductSize::update_hidden);
    connect(m_followed, &ProductSize::isEnabledChanged, this, &ProductSize::update_isEnabled);
}

QString ProductSize::name() const
{
    return translated("ProductSize", m_uuid, "name", m_defaultName);
}

bool ProductSize::operator==(const ProductSize &other) const
{
    return m_uuid == other.m_uuid && m_defaultName == other.m_defaultName && m_menuIndex == other.m_menuIndex;
}

bool ProductSize::operator<(const ProductSize &other) const
{
    // Equal menu indexes fall back to the name and then the uuid. These are the fields that
    // operator== compares, so two sizes tie only when they are equal.
    return std::tie(m_menuIndex, m_defaultName, m_uuid)
        < std::tie(other.m_menuIndex, other.m_defaultName, other.m_uuid);
}

void ProductSize::select()
{
    // The flag changes before the signal, so listeners read the new state.
    if (!m_isSelected) {
        m_isSelected = true;
        emit isSelectedChanged(true);
    }
    emit wasSelected(*this);
}

void ProductSize::deselect()
{
    // wasSelected() is not emitted here, so a listener may deselect other sizes in answer to it
    // without starting another round.
    if (!m_isSelected)
        return;
    m_isSelected = false;
    emit isSelectedChanged(false);
}
