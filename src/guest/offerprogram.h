#pragma once

#include "offergroup.h"

namespace Offers
{

/// What the back office offers to a guest who has identified. The guest chooses offers in its groups and sends the
/// choice back.
class OfferProgram : public Entity, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(ObjectListModelBase *offerGroups READ offerGroups CONSTANT)
    Q_PROPERTY(int minimumAmount READ minimumAmount CONSTANT)
    Q_PROPERTY(int maximumAmount READ maximumAmount CONSTANT)
    Q_PROPERTY(int amount READ amount NOTIFY amountChanged)
    Q_PROPERTY(bool isSufficient READ isSufficient NOTIFY isSufficientChanged)
    Q_PROPERTY(QString name READ name CONSTANT)

public:
    explicit OfferProgram(QObject *parent = nullptr);
    /// Reads a whole programme. One bad offer makes it invalid.
    OfferProgram(const QVariantMap &map, QObject *parent);

    /// Takes the group over.
    void addOfferGroup(Offers::OfferGroup *group);

    ObjectListModel<OfferGroup> *offerGroups() const { return m_offerGroups; }
    int minimumAmount() const { return m_minimumAmount; }
    int maximumAmount() const { return m_maximumAmount; }
    /// How many groups are assembled.
    int amount() const;
    bool isSufficient() const;
    QString name() const;

    /// The choice in the assembled groups, as the back office reads it.
    QVariantList serialize() const;
    QList<MediaInfo::MediaRoleData> requiredMedia() const;

public slots:
    /// The guest confirms the choice.
    void selectOffers();

signals:
    void amountChanged(int amount);
    void isSufficientChanged(bool isSufficient);
    void offersSelected(const QVariantList &offersData);

private:
    bool readMap(const QVariantMap &map);
    bool readGroups(const QVariantMap &map);

    ObjectListModel<OfferGroup> *const m_offerGroups;
    int m_minimumAmount = 0;
    int m_maximumAmount = 0;
    QString m_name;
};

} // namespace Offers
