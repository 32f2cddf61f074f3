#pragma once

#include "objectlistmodel.h"
#include "offer.h"

namespace Offers
{

/// Offers of which the guest may choose a certain number.
class OfferGroup : public Entity, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(ObjectListModelBase *offers READ offers CONSTANT)
    Q_PROPERTY(int minimumAmount READ minimumAmount CONSTANT)
    Q_PROPERTY(int maximumAmount READ maximumAmount CONSTANT)
    Q_PROPERTY(uint order READ order CONSTANT)
    Q_PROPERTY(MediaInfo::MediaRoleInfo mediaRoleInfo READ mediaRoleInfo CONSTANT)
    Q_PROPERTY(int amount READ amount NOTIFY amountChanged)
    Q_PROPERTY(bool isSufficient READ isSufficient NOTIFY isSufficientChanged)
    Q_PROPERTY(bool isAssembled READ isAssembled NOTIFY isAssembledChanged)
    Q_PROPERTY(QString defaultImageId READ defaultImageId CONSTANT)
    Q_PROPERTY(QString name READ name CONSTANT)
    Q_PROPERTY(QString description READ description CONSTANT)

public:
    explicit OfferGroup(QObject *parent = nullptr);
    /// Reads one group of a programme; the programme drops the group when it is not valid.
    OfferGroup(const QVariantMap &map, QObject *parent);

    /// Takes the offer over.
    void addOffer(Offers::Offer *offer);

    ObjectListModel<Offer> *offers() const { return m_offers; }
    int minimumAmount() const { return m_minimumAmount; }
    int maximumAmount() const { return m_maximumAmount; }
    uint order() const { return m_order; }
    /// The back office sends no pictures for a group itself.
    MediaInfo::MediaRoleInfo mediaRoleInfo() const { return {}; }
    /// How many offers the guest has chosen.
    int amount() const;
    bool isSufficient() const;
    /// Something is chosen, and not too little: the group counts for the programme.
    bool isAssembled() const;
    QString defaultImageId() const;
    QString name() const;
    QString description() const;

    /// The chosen offers as the back office reads them.
    QVariantMap serialize() const;
    QList<MediaInfo::MediaRoleData> requiredMedia() const;

    bool operator<(const OfferGroup &other) const;

public slots:
    void onToggleRequest(Offers::Offer &offer);

signals:
    void amountChanged(int amount);
    void isSufficientChanged();
    void isAssembledChanged();

private:
    bool readMap(const QVariantMap &map);
    bool readOffers(const QVariantMap &map);
    bool badValue(const char *field) const;

    ObjectListModel<Offer> *const m_offers;
    int m_minimumAmount = 0;
    int m_maximumAmount = 0;
    uint m_order = 0;
    QString m_name;
    QString m_description;
};

} // namespace Offers
