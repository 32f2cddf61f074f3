#pragma once

#include "enumholder.h"
#include "good.h"
#include "mediainfo.h"
#include "translatable.h"

#include <functional>

namespace Offers
{

class OfferType
{
    Q_GADGET
    ENUM_HOLDER(Good)
};

/// A good of the menu that the back office grants to the guest at a price of its own.
class Offer : public Entity, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(bool isSelected READ isSelected NOTIFY isSelectedChanged)
    Q_PROPERTY(Offers::OfferType::Type offerType READ offerType CONSTANT)
    Q_PROPERTY(QString itemId READ itemId CONSTANT)
    Q_PROPERTY(double price READ price CONSTANT)
    Q_PROPERTY(MediaInfo::MediaRoleInfo mediaRoleInfo READ mediaRoleInfo CONSTANT)
    Q_PROPERTY(uint order READ order CONSTANT)
    Q_PROPERTY(QString defaultImageId READ defaultImageId CONSTANT)
    Q_PROPERTY(QString name READ name CONSTANT)

public:
    explicit Offer(QObject *parent = nullptr);
    /// Reads one offer of a group; the group drops the offer when it is not valid.
    Offer(const QVariantMap &map, QObject *parent);

    /// Installs the function that finds a good by its uuid, or answers null. It stays the caller's.
    static void setGoodSupplier(std::function<Good *(QString &)> *supplier) { m_goodSupplier = supplier; }

    bool isSelected() const { return m_isSelected; }
    OfferType::Type offerType() const { return m_offerType; }
    const QString &itemId() const { return m_itemId; }
    double price() const { return m_price; }
    const MediaInfo::MediaRoleInfo &mediaRoleInfo() const { return m_mediaRoleInfo; }
    uint order() const { return m_order; }
    QString defaultImageId() const;
    /// The good's name when the back office sent none.
    QString name() const;

    QList<MediaInfo::MediaRoleData> requiredMedia() const { return m_mediaRoleInfo.values(); }

    bool operator<(const Offer &other) const;

public slots:
    void select();
    void deselect();
    /// Asks the group, which knows how many offers the guest may choose.
    void toggle();

signals:
    void isSelectedChanged(bool isSelected);
    void wantToBeToggled(Offers::Offer &offer, QPrivateSignal);

protected slots:
    void setSelectedState(bool state);

private:
    friend class OfferGroup;

    bool readMap(const QVariantMap &map);
    bool readMedia(const QVariantMap &map);
    bool findGood();
    bool badValue(const char *field) const;

    static inline std::function<Good *(QString &)> *m_goodSupplier = nullptr;

    bool m_isSelected = false;
    OfferType::Type m_offerType = OfferType::Good;
    QString m_itemId;
    double m_price = 0;
    MediaInfo::MediaRoleInfo m_mediaRoleInfo;
    uint m_order = 0;
    QString m_name; ///< null: the good's
    QPointer<Good> m_good; ///< gone when the menu is loaded again
};

} // namespace Offers
