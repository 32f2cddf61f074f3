#pragma once

#include "catalogueenums.h"
#include "entity.h"
#include "modifier.h"
#include "objectlistmodel.h"
#include "productscale.h"
#include "stateable.h"
#include "translatable.h"

/// A set of options of a dish, of which the guest takes between a least and a most number of units. It decides about
/// every change of their amounts and shares out the units that are free of charge.
class GroupModifier : public Entity, public Stateable, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(QString defaultName READ defaultName CONSTANT)
    Q_PROPERTY(int freeOfChargeAmount READ freeOfChargeAmount CONSTANT)
    Q_PROPERTY(int maximumAmount READ maximumAmount CONSTANT)
    Q_PROPERTY(int minimumAmount READ minimumAmount CONSTANT)
    Q_PROPERTY(ObjectListModelBase *modifiers READ modifiers CONSTANT)
    Q_PROPERTY(int menuIndex READ menuIndex CONSTANT)
    Q_PROPERTY(AddingType::Type addingType READ addingType CONSTANT)
    Q_PROPERTY(VisualType::Type visualType READ visualType CONSTANT)
    Q_PROPERTY(ProductScale *scale READ scale NOTIFY scaleChanged)
    Q_PROPERTY(QString name READ name CONSTANT)
    Q_PROPERTY(bool isFilled READ isFilled NOTIFY isFilledChanged)
    Q_PROPERTY(bool isSufficient READ isSufficient NOTIFY isSufficientChanged)
    Q_PROPERTY(double sum READ sum NOTIFY sumChanged)
    Q_PROPERTY(double localSum READ localSum NOTIFY localSumChanged)
    Q_PROPERTY(int currentAmount READ currentAmount NOTIFY currentAmountChanged)
    Q_PROPERTY(bool hidden READ hidden NOTIFY hiddenChanged)
    Q_PROPERTY(bool isEnabled READ isEnabled NOTIFY isEnabledChanged)

public:
    /// `scale` is the dish's, null for a dish without sizes.
    explicit GroupModifier(QPointer<ProductScale> scale, QObject *parent = nullptr);
    /// Reads one group of a dish of the menu.
    GroupModifier(const QVariantMap &map, const ProductGetter &productGetter, QPointer<ProductScale> scale,
                  QObject *parent);
    /// The group for a copy of its dish, without the options whose products are forbidden.
    GroupModifier(const GroupModifier &other, QPointer<ProductScale> scale, const QStringList &forbiddenModifiers,
                  QObject *parent);

    QString defaultName() const { return m_defaultName; }
    int freeOfChargeAmount() const { return m_freeOfChargeAmount; }
    int maximumAmount() const { return m_maximumAmount; }
    int minimumAmount() const { return m_minimumAmount; }
    ObjectListModel<Modifier> *modifiers() const { return m_modifiers; }
    int menuIndex() const { return m_menuIndex; }
    AddingType::Type addingType() const { return m_addingType; }
    VisualType::Type visualType() const { return m_visualType; }
    /// The group's own copy of the dish's scale. Its sizes tell in which of them the group is hidden or cannot be
    /// satisfied.
    ProductScale *scale() const { return m_scale; }

    QString name() const;
    int currentAmount() const;
    bool isFilled() const;
    bool isSufficient() const;
    double sum() const;
    double localSum() const;
    bool hidden() const;
    bool isEnabled() const; ///< the options that can be had reach the least amount

    // For one size of the dish; without a size for the present one.

    bool sizeHidden(const QString &sizeUuid) const;
    bool sizeEnabled(const QString &sizeUuid) const;
    /// What it comes with is enough.
    bool startsSufficient(const QString &sizeUuid) const;
    /// The lowest price at which the group can be satisfied.
    double calculateMinPrice() const { return calculateMinPriceForSize(nullptr); }
    double calculateMinPriceForSize(const ProductSize *size) const;

    /// The order in which a dish shows its groups.
    bool operator<(const GroupModifier &other) const;

    void cloneValues(const GroupModifier &other);
    void addModifier(Modifier *modifier);
    void updateGroupModStatus();
    void updateActualFreeOfChargeAmount();

    /// The chosen options as lines for the back office.
    QVariantList serialize() const;
    void saveState() override;
    void restoreState() override;

signals:
    void scaleChanged(const ProductScale *scale);
    void isFilledChanged();
    void isSufficientChanged();
    void sumChanged();
    void localSumChanged();
    void currentAmountChanged();
    void hiddenChanged();
    void isEnabledChanged();
    /// The menu or the stop list changed what the group offers, and with it perhaps its lowest price. Another chosen
    /// size does not.
    void minPriceChanged();

protected slots:
    void onIntentToChangeAmount(Modifier &modifier, int byAmount);

private:
    struct Status {
        bool hidden;
        bool enabled;
    };

    bool readValues(const QVariantMap &map);
    bool readItems(const QVariantMap &map, const ProductGetter &productGetter);
    void returnDefaultAmount(Modifier &modifier);
    void onAmountChanged();
    void onAvailabilityChanged();
    void updateModGroupStatusScaless();
    void updateModGroupStatusScaled();
    Status statusInSize(const QString &sizeUuid) const;

    QString m_defaultName;
    int m_freeOfChargeAmount = 0;
    int m_maximumAmount = 0;
    int m_minimumAmount = 0;
    ObjectListModel<Modifier> *const m_modifiers;
    int m_menuIndex = 0;
    AddingType::Type m_addingType = AddingType::Add;
    VisualType::Type m_visualType = VisualType::Default;
    ProductScale *const m_scale;
    bool m_hiddenFlag = false;
    bool m_enabledFlag = false;
};
