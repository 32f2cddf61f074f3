/*
 * Builds one offer from a map of the back office and answers questions about it. The constructor
 * that takes a map runs readMap(), which stops at the first bad field, logs it and leaves the
 * offer not valid. The good is looked up through a static supplier, so that has to be installed
 * before an offer is read. Selecting is only a request here: toggle() emits a signal, and the
 * group that receives it decides and calls setSelectedState().
 */
#include "offer.h"

#include "menuvalue.h"

#include <QLoggingCategory>

#include <tuple>

namespace Offers
{

Q_LOGGING_CATEGORY(OFFLC, "zet.offers.offer")

Offer::Offer(QObject *parent)
    : Entity(parent)
{
}

Offer::Offer(const QVariantMap &map, QObject *parent)
    : Offer(parent)
{
    m_isValid = readMap(map);
}

bool Offer::badValue(const char *field) const
{
    qCCritical(OFFLC, "Bad value for Offer's %s (%s)", field, qUtf8Printable(m_uuid));
    return false;
}

bool Offer::readMap(const QVariantMap &map)
{
    using namespace MenuValue;

    // Read first, because the messages about the later fields print it.
    if (!readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(OFFLC, "Bad value for Offer's uuid");
        return false;
    }
    // The key must be present, but its value may be null: toString() then gives a null string, and
    // name() falls back to the good's name.
    const auto name = map.constFind(QStringLiteral("name"));
    if (name == map.cend()) {
        qCCritical(OFFLC, "Missing Offer's name (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    m_name = name->toString();
    storeTranslations(QStringLiteral("Offers::Offer"), m_uuid, QStringLiteral("name"),
                      map.value(QStringLiteral("nameTranslations")));

    int order = 0;
    if (!read(map, QStringLiteral("order"), order))
        return badValue("order");
    m_order = uint(order);
    if (!readMedia(map))
        return false;
    const auto type = enumFromName<OfferType::Type>(map.value(QStringLiteral("type")).toString());
    if (!type)
        return badValue("type");
    m_offerType = *type;
    if (!readFilled(map, QStringLiteral("itemId"), m_itemId))
        return badValue("itemId");
    if (!findGood())
        return false;
    const QVariant price = map.value(QStringLiteral("price"));
    if (price.userType() != QMetaType::Double && price.userType() != QMetaType::LongLong)
        return badValue("price");
    m_price = price.toDouble();
    return true;
}

bool Offer::readMedia(const QVariantMap &map)
{
    QVariantMap media;
    if (!MenuValue::read(map, QStringLiteral("media"), media))
        return badValue("media");
    QString error;
    const auto [info, readable] = MediaInfo::fromMap(media, &error);
    if (!readable) {
        qCCritical(OFFLC, "Bad value for Offer's media data: %s (%s)", qUtf8Printable(error), qUtf8Printable(m_uuid));
        return false;
    }
    m_mediaRoleInfo = info;
    return true;
}

bool Offer::findGood()
{
    m_good = m_goodSupplier ? (*m_goodSupplier)(m_itemId) : nullptr;
    if (!m_good) {
        qCCritical(OFFLC, "Could not find Good with itemId %s for Offer (%s)", qUtf8Printable(m_itemId),
                   qUtf8Printable(m_uuid));
    }
    return m_good;
}

QString Offer::defaultImageId() const
{
    return m_good ? m_good->defaultImageId() : MediaInfo::defaultImageRole;
}

QString Offer::name() const
{
    // Null and empty differ here: an empty name that was sent stays empty.
    if (m_name.isNull() && m_good)
        return m_good->name();
    return m_name.isEmpty() ? m_name : translated("Offers::Offer", m_uuid, "name", m_name);
}

bool Offer::operator<(const Offer &other) const
{
    // Compares the untranslated name, so the order does not change with the language.
    return std::tie(m_order, m_name, m_uuid) < std::tie(other.m_order, other.m_name, other.m_uuid);
}

void Offer::select()
{
    // Without this check a second select() would ask for the offer to be deselected.
    if (!m_isSelected)
        toggle();
}

void Offer::deselect()
{
    if (m_isSelected)
        toggle();
}

void Offer::toggle()
{
    emit wantToBeToggled(*this, {});
}

void Offer::setSelectedState(bool state)
{
    if (m_isSelected == state)
        return;
    m_isSelected = state;
    emit isSelectedChanged(state);
}

} // namespace Offers
