/*
 * Reads a group with its offers and keeps the guest's choice within the group's limits. An offer
 * asks to be toggled, onToggleRequest() decides by the current count and sets the state, and the
 * offer's change signal then makes the group announce its new amount. Nothing stores that amount:
 * it is counted from the offers' own flags each time, and isSufficient(), isAssembled() and
 * serialize() rest on the same flags.
 */
#include "offergroup.h"

#include "menuvalue.h"
#include "uniquepointercomparator.h"

#include <QLoggingCategory>

#include <algorithm>
#include <memory>
#include <tuple>
#include <vector>

namespace Offers
{

Q_LOGGING_CATEGORY(OFFGLC, "zet.offers.offergroup")

OfferGroup::OfferGroup(QObject *parent)
    : Entity(parent)
    , m_offers(new ObjectListModel<Offer>(this, "name", "uuid"))
{
    // The signals form a chain, so one amountChanged refreshes all three properties in QML. They
    // follow each change of a selection, even when isSufficient() and isAssembled() keep their
    // values.
    connect(this, &OfferGroup::amountChanged, this, &OfferGroup::isSufficientChanged);
    connect(this, &OfferGroup::isSufficientChanged, this, &OfferGroup::isAssembledChanged);
}

OfferGroup::OfferGroup(const QVariantMap &map, QObject *parent)
    : OfferGroup(parent)
{
    // The offers are read only after the group's own fields, so a message about an offer can name
    // the group's uuid.
    m_isValid = readMap(map) && readOffers(map);
}

bool OfferGroup::badValue(const char *field) const
{
    qCCritical(OFFGLC, "Bad value for OfferGroup's %s (%s)", field, qUtf8Printable(m_uuid));
    return false;
}

bool OfferGroup::readMap(const QVariantMap &map)
{
    using namespace MenuValue;

    if (!readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(OFFGLC, "Bad value for OfferGroup's uuid");
        return false;
    }
    if (!readFilled(map, QStringLiteral("name"), m_name))
        return badValue("name");
    storeTranslations(QStringLiteral("Offers::OfferGroup"), m_uuid, QStringLiteral("name"),
                      map.value(QStringLiteral("nameTranslations")));
    if (!read(map, QStringLiteral("description"), m_description))
        return badValue("description");
    storeTranslations(QStringLiteral("Offers::OfferGroup"), m_uuid, QStringLiteral("description"),
                      map.value(QStringLiteral("descriptionTranslations")));
    int order = 0;
    if (!read(map, QStringLiteral("order"), order))
        return badValue("order");
    m_order = uint(order);
    if (!read(map, QStringLiteral("maximumAmount"), m_maximumAmount))
        return badValue("MaximumAmount");
    if (!read(map, QStringLiteral("minimumAmount"), m_minimumAmount))
        return badValue("MinimumAmount");
    // Equal limits are allowed: 2 and 2 means exactly two offers.
    if (m_minimumAmount > m_maximumAmount) {
        qCCritical(OFFGLC, "OfferGroup's MinimumAmount can't be greater than MaximumAmount (%s)",
                   qUtf8Printable(m_uuid));
        return false;
    }
    return true;
}

bool OfferGroup::readOffers(const QVariantMap &map)
{
    QVariantList list;
    if (!MenuValue::read(map, QStringLiteral("offers"), list))
        return badValue("offers");
    // The pointers own the offers until the whole list has proved valid. One bad offer fails the
    // group, and the early return deletes those already read before the model has seen them.
    std::vector<std::unique_ptr<Offer>> offers;
    for (const QVariant &element : std::as_const(list)) {
        if (element.type() != QVariant::Map)
            return badValue("Items element");
        offers.push_back(std::make_unique<Offer>(element.toMap(), nullptr));
        if (!offers.back()->isValid()) {
            qCCritical(OFFGLC, "Could not create Offer for OfferGroup (%s), halting", qUtf8Printable(m_uuid));
            return false;
        }
    }
    std::sort(offers.begin(), offers.end(), uniquePointerComparator<Offer>);
    for (auto &offer : offers) {
        // The translations move up to the group. They must be taken before release(), which leaves
        // the pointer null.
        m_translations += offer->takeTranslations();
        addOffer(offer.release());
    }
    return true;
}

void OfferGroup::addOffer(Offer *offer)
{
    connect(offer, &Offer::wantToBeToggled, this, &OfferGroup::onToggleRequest);
    m_offers->append(offer);
    connect(offer, &Offer::isSelectedChanged, this, [this] { emit amountChanged(amount()); });
}

void OfferGroup::onToggleRequest(Offer &offer)
{
    // Counted before anything changes; the branches below depend on the old number. With a maximum
    // of 3 and 3 chosen, a request for a fourth matches no branch and is ignored, while
    // deselecting always works, even below the minimum.
    const int chosen = amount();
    if (offer.isSelected()) {
        offer.setSelectedState(false);
    } else if (m_maximumAmount == 1 && chosen == 1) {
        // With a maximum of 1 a new choice replaces the old one. The search cannot fail, since
        // exactly one offer is selected. The former goes first, so the amount runs 1, 0, 1 and
        // never reaches 2; listeners get a signal for both steps.
        const auto former = std::find_if(m_offers->begin(), m_offers->end(), std::mem_fn(&Offer::isSelected));
        (*former)->setSelectedState(false);
        offer.setSelectedState(true);
    } else if (chosen < m_maximumAmount) {
        offer.setSelectedState(true);
    }
}

int OfferGroup::amount() const
{
    return int(std::count_if(m_offers->begin(), m_offers->end(), std::mem_fn(&Offer::isSelected)));
}

bool OfferGroup::isSufficient() const
{
    const int chosen = amount();
    return m_minimumAmount <= chosen && chosen <= m_maximumAmount;
}

bool OfferGroup::isAssembled() const
{
    // A minimum of 0 makes an empty choice sufficient, but not assembled, so the programme neither
    // counts nor sends such a group.
    return amount() > 0 && isSufficient();
}

QString OfferGroup::defaultImageId() const
{
    return m_offers->isEmpty() ? MediaInfo::defaultImageRole : m_offers->getFirst()->defaultImageId();
}

QString OfferGroup::name() const
{
    return translated("Offers::OfferGroup", m_uuid, "name", m_name);
}

QString OfferGroup::description() const
{
    return translated("Offers::OfferGroup", m_uuid, "description", m_description);
}

QVariantMap OfferGroup::serialize() const
{
    QVariantList chosen;
    // Goes through the offers in the model's order, not in the order in which the guest chose
    // them.
    for (const Offer *offer : *m_offers) {
        if (offer->isSelected())
            chosen.append(offer->uuid());
    }
    return {{QStringLiteral("id"), m_uuid}, {QStringLiteral("offers"), chosen}};
}

QList<MediaInfo::MediaRoleData> OfferGroup::requiredMedia() const
{
    QList<MediaInfo::MediaRoleData> media;
    for (const Offer *offer : *m_offers)
        media += offer->requiredMedia();
    return media;
}

bool OfferGroup::operator<(const OfferGroup &other) const
{
    // The order number decides first, then the untranslated name, then the uuid, so that equal
    // names still have a fixed order.
    return std::tie(m_order, m_name, m_uuid) < std::tie(other.m_order, other.m_name, other.m_uuid);
}

} // namespace Offers
