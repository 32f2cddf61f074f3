/*
 * Reads a programme with its groups, counts the groups that are assembled and hands the choice on.
 * A change in an offer passes through its group's amountChanged to the programme, which announces
 * its own amount and then whether that is sufficient. When the guest confirms, selectOffers()
 * emits the serialized choice. The limits here count groups, whereas those of a group count
 * offers.
 */
#include "offerprogram.h"

#include "menuvalue.h"
#include "uniquepointercomparator.h"

#include <QLoggingCategory>

#include <algorithm>
#include <memory>
#include <vector>

namespace Offers
{

// Defined in offergroup.cpp in the same namespace. Trouble with the list of groups is logged under
// that category, trouble with the programme's own fields under the one below.
Q_DECLARE_LOGGING_CATEGORY(OFFGLC)
Q_LOGGING_CATEGORY(OFFPRLC, "zet.offers.offerprogram")

OfferProgram::OfferProgram(QObject *parent)
    : Entity(parent)
    , m_offerGroups(new ObjectListModel<OfferGroup>(this, "name", "uuid"))
{
    connect(this, &OfferProgram::amountChanged, this, [this] { emit isSufficientChanged(isSufficient()); });
}

OfferProgram::OfferProgram(const QVariantMap &map, QObject *parent)
    : OfferProgram(parent)
{
    m_isValid = readMap(map) && readGroups(map);
}

bool OfferProgram::readMap(const QVariantMap &map)
{
    using namespace MenuValue;

    const auto bad = [](const char *field) {
        qCCritical(OFFPRLC, "Bad value for OfferProgram's %s", field);
        return false;
    };
    // Each bad() returns false, so the chain stops at the first bad field and logs just that one.
    return (readFilled(map, QStringLiteral("name"), m_name) || bad("name"))
        && (read(map, QStringLiteral("maximumAmount"), m_maximumAmount) || bad("MaximumAmount"))
        && (read(map, QStringLiteral("minimumAmount"), m_minimumAmount) || bad("MinimumAmount"));
}

bool OfferProgram::readGroups(const QVariantMap &map)
{
    QVariantList list;
    if (!MenuValue::read(map, QStringLiteral("offerGroups"), list)) {
        qCCritical(OFFGLC, "Bad value for OfferProgram's offerGroups");
        return false;
    }
    // Owns the groups until all of them are valid; an early return deletes them and leaves the
    // model empty.
    std::vector<std::unique_ptr<OfferGroup>> groups;
    for (const QVariant &element : std::as_const(list)) {
        if (element.type() != QVariant::Map) {
            qCCritical(OFFGLC, "Bad value for OfferProgram's offerGroups element");
            return false;
        }
        groups.push_back(std::make_unique<OfferGroup>(element.toMap(), nullptr));
        if (!groups.back()->isValid()) {
            qCCritical(OFFGLC, "Could not create OfferGroup for OfferProgram");
            return false;
        }
    }
    std::sort(groups.begin(), groups.end(), uniquePointerComparator<OfferGroup>);
    for (auto &group : groups) {
        // A group has already gathered the translations of its offers, so the programme ends up
        // with those of both levels. This must come before release() empties the pointer.
        m_translations += group->takeTranslations();
        addOfferGroup(group.release());
    }
    return true;
}

void OfferProgram::addOfferGroup(OfferGroup *group)
{
    m_offerGroups->append(group);
    // Sent for each change in a group, even if the number of assembled groups stays the same.
    connect(group, &OfferGroup::amountChanged, this, [this] { emit amountChanged(amount()); });
}

int OfferProgram::amount() const
{
    // A group that needs two offers counts 0 with one chosen and 1 with two, not 2.
    return int(std::count_if(m_offerGroups->begin(), m_offerGroups->end(), std::mem_fn(&OfferGroup::isAssembled)));
}

bool OfferProgram::isSufficient() const
{
    const int assembled = amount();
    return m_minimumAmount <= assembled && assembled <= m_maximumAmount;
}

QString OfferProgram::name() const
{
    return m_name;
}

QVariantList OfferProgram::serialize() const
{
    QVariantList groups;
    for (const OfferGroup *group : *m_offerGroups) {
        // A group with too few offers chosen is left out entirely, including the offers that are
        // chosen in it.
        if (group->isAssembled())
            groups.append(group->serialize());
    }
    return groups;
}

QList<MediaInfo::MediaRoleData> OfferProgram::requiredMedia() const
{
    QList<MediaInfo::MediaRoleData> media;
    for (const OfferGroup *group : *m_offerGroups)
        media += group->requiredMedia();
    return media;
}

void OfferProgram::selectOffers()
{
    emit offersSelected(serialize());
}

} // namespace Offers
