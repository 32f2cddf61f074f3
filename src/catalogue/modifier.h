#pragma once

#include "catalogueenums.h"
#include "good.h"
#include "objectlistmodel.h"
#include "productscale.h"
#include "qmlproperty.h"
#include "tag.h"

#include <optional>

/// One option of a dish that the guest takes in a counted amount. It follows the dish's size when its product has
/// sizes of its own.
///
/// The guest only asks for another amount. An option that is `standalone` belongs to the dish itself and grants it; the
/// others leave the decision to their group.
class Modifier : public Good
{
    Q_OBJECT
    QML_READONLY_AUTO_PROPERTY(int, defaultAmount)
    QML_READONLY_AUTO_PROPERTY(int, freeOfChargeAmount)
    /// How many units are free now; in a group the free units go round.
    QML_READONLY_AUTO_PROPERTY(int, actualFreeOfChargeAmount)
    QML_READONLY_AUTO_PROPERTY(int, maximumAmount)
    QML_READONLY_AUTO_PROPERTY(int, minimumAmount)
    Q_PROPERTY(int menuIndex READ menuIndex CONSTANT)
    Q_PROPERTY(BehaviorFlags::Flags behaviorFlags READ behaviorFlags CONSTANT)
    Q_PROPERTY(ObjectListModelBase *tags READ tags CONSTANT)
    Q_PROPERTY(ObjectListModelBase *icons READ icons CONSTANT)
    Q_PROPERTY(double foodValueFat READ foodValueFat CONSTANT)
    Q_PROPERTY(double foodValueProtein READ foodValueProtein CONSTANT)
    Q_PROPERTY(double foodValueCarbohydrate READ foodValueCarbohydrate CONSTANT)
    Q_PROPERTY(double foodValueCaloricity READ foodValueCaloricity CONSTANT)
    Q_PROPERTY(QString number READ number CONSTANT)
    Q_PROPERTY(QStringList barcodes READ barcodes CONSTANT)
    Q_PROPERTY(QString units READ units CONSTANT)
    Q_PROPERTY(double taxPercent READ taxPercent CONSTANT)
    Q_PROPERTY(QString gtin READ gtin CONSTANT)
    Q_PROPERTY(ProductScale *scale READ scale NOTIFY scaleChanged)

public:
    explicit Modifier(bool standalone, QObject *parent = nullptr);
    /// Reads one option of a dish or group of the menu.
    Modifier(const QVariantMap &map, const ProductGetter &productGetter, bool standalone, QObject *parent);
    /// The same option with the same amount, for a copy of its dish or group.
    Modifier(const Modifier &other, QObject *parent);

    int menuIndex() const { return m_menuIndex; }
    BehaviorFlags::Flags behaviorFlags() const { return m_behaviorFlags; }
    ObjectListModel<Tag> *tags() const { return m_tags; }
    ObjectListModel<Tag> *icons() const { return m_icons; }
    double foodValueFat() const;
    double foodValueProtein() const;
    double foodValueCarbohydrate() const;
    double foodValueCaloricity() const;
    QString number() const;
    QString units() const;
    double taxPercent() const;
    QString gtin() const;
    /// Null when the product has no sizes.
    ProductScale *scale() const { return m_scale; }
    /// What the back office last sent for the receipt.
    const QVariantMap &fiscalData() const { return m_fiscalData; }

    Good *copy(QObject *parent) const override;
    QString name() const override;
    QString defaultName() const override;
    QString description() const override;
    QStringList barcodes() const override;
    QString imageId() const override;
    QString defaultImageId() const override;
    bool hasDefaultImage() const override;
    QString sourceUuid() const override;
    double price() const override;
    double sum() const override;
    double localSum() const override;
    bool isSufficient() const override;
    bool isEnabled() const override;
    bool hidden() const override;
    void synchronize(QVariantMap line, bool addedRemotely) override;
    QVariantMap serialize() const override;
    void saveState() override;
    void restoreState() override;

    /// Lets the option take the sizes of its dish when it has the same ones, and only its default size otherwise.
    void followSizes(const ProductScale *scale);

    /// What the guest has to take, or cannot see, returns by itself as soon as it is offered.
    bool comesWithItsSize() const;

    /// Takes the default amount, unless it has one already or cannot be had.
    void requestDefaultAmount();

    /// The first step of `synchronize`, for a dish that needs all amounts before any price.
    void synchronizeAmount(const QVariantMap &line);

    // For one size of the dish; without a size for the present one.

    /// Hidden and not free: no guest may pay for it.
    bool costsUnseen(const QString &sizeUuid = {}) const;
    /// Neither out of stock, nor hidden and not free.
    bool isOffered(const QString &sizeUuid = {}) const;
    /// Whether another size of the dish leaves the option its amount.
    bool staysIn(const QString &sizeUuid) const;
    /// What the least amount costs.
    double calculateMinPrice() const { return calculateMinPriceForSize(nullptr); }
    double calculateMinPriceForSize(const ProductSize *size) const;
    /// The present price when the option cannot be had in that size.
    double tryGetPriceForSize(const ProductSize *size) const;
    bool sizeHidden(const QString &sizeUuid) const;
    bool sizeEnabled(const QString &sizeUuid) const;

    /// The order in which a dish or group shows its options.
    bool operator<(const Modifier &other) const;

    void cloneValues(const Modifier &other);

public slots:
    void decreaseAmount();
    void increaseAmount();
    /// One more, and after the most the least again.
    void increaseAmountLooped();

signals:
    void scaleChanged(const ProductScale *scale);
    /// The menu or the stop list changed what can be had, in whichever size. isEnabledChanged and hiddenChanged follow
    /// by themselves. Those also come when the guest chooses another size, which changes nothing of the offer.
    void availabilityChanged();
    void wantToChangeAmountBy(Modifier &modifier, int byAmount);
    /// The option can be had again, and its group decides how much of the default amount there is room for.
    void wantsDefaultAmount(Modifier &modifier);

protected slots:
    void doChangeAmountBy(int byAmount);
    void connectToProduct();
    void onActiveSizeChanged();
    void onProductEnabledChanged();

private:
    friend class GroupModifier; // decides what becomes of its options' requests

    bool readProduct(const QVariantMap &map, const ProductGetter &productGetter);
    bool readAmounts(const QVariantMap &map);
    bool readTags(const QVariantMap &map);
    void copyScale(const ProductScale *source);
    void announceAvailability();
    /// Nobody is to pay for what is not offered.
    void dropUnavailable();
    void requestAmountChange(int byAmount);

    int m_menuIndex = 0;
    BehaviorFlags::Flags m_behaviorFlags;
    ObjectListModel<Tag> *const m_tags;
    ObjectListModel<Tag> *const m_icons;
    ProductScale *m_scale = nullptr;
    std::optional<double> m_savedAmount;
    std::optional<QString> m_savedSizeId;
    bool m_isHidden = false;
    bool m_awaitsProduct = false; ///< out of stock; the default amount comes with the product
    bool m_awaitsSize = false; ///< not offered in the size that was chosen last
    const bool m_standalone;
    QVariantMap m_fiscalData;
};
