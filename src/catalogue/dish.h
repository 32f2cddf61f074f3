#pragma once

#include "catalogueenums.h"
#include "good.h"
#include "markingtype.h"
#include "objectlistmodel.h"
#include "productscale.h"
#include "qmlproperty.h"
#include "translatable.h"

#include <QHash>
#include <QLoggingCategory>
#include <QPointer>
#include <QVariantMap>

#include <optional>

class GroupModifier;
class Modifier;
class Package;
class Product;
class RelatedGood;
class Tag;

Q_DECLARE_LOGGING_CATEGORY(ObjectsDish)

/// A dish of the menu and, as a copy, a line of the basket: a product with the size and the options that the guest
/// chooses.
///
/// The menu's dish is never put into the basket itself, and whatever the guest does with a copy leaves it as it was.
/// The cards show it, so it always stands as the guest gets it: in a size that can be had, with what it comes with
/// there.
class Dish : public Good, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(bool priceChangable READ priceChangable CONSTANT)
    /// The lowest price at which the dish can be ordered.
    QML_READONLY_AUTO_PROPERTY(double, minPrice)
    Q_PROPERTY(ObjectListModelBase *modifiers READ modifiers CONSTANT)
    Q_PROPERTY(ObjectListModelBase *groupModifiers READ groupModifiers CONSTANT)
    Q_PROPERTY(ObjectListModelBase *relatedPackages READ relatedPackages CONSTANT)
    Q_PROPERTY(ObjectListModelBase *relatedGoods READ relatedGoods CONSTANT)
    Q_PROPERTY(ObjectListModelBase *tags READ tags CONSTANT)
    Q_PROPERTY(ObjectListModelBase *icons READ icons CONSTANT)
    Q_PROPERTY(ModifiersDisplayType::Type modifiersDisplayType READ modifiersDisplayType CONSTANT)
    QML_READONLY_AUTO_PROPERTY(BehaviorFlags::Flags, behaviorFlags)
    Q_PROPERTY(double foodValueFat READ foodValueFat CONSTANT)
    Q_PROPERTY(double foodValueProtein READ foodValueProtein CONSTANT)
    Q_PROPERTY(double foodValueCarbohydrate READ foodValueCarbohydrate CONSTANT)
    Q_PROPERTY(double foodValueCaloricity READ foodValueCaloricity CONSTANT)
    Q_PROPERTY(QString number READ number CONSTANT)
    Q_PROPERTY(QString units READ units CONSTANT)
    Q_PROPERTY(double taxPercent READ taxPercent CONSTANT)
    Q_PROPERTY(bool prohibitedToMinors READ prohibitedToMinors CONSTANT)
    Q_PROPERTY(veskfp::veskfp_3::MarkingType marked READ marked CONSTANT)
    Q_PROPERTY(QString gtin READ gtin CONSTANT)
    Q_PROPERTY(bool hasModifiers READ hasModifiers CONSTANT)
    Q_PROPERTY(bool hasSizes READ hasSizes CONSTANT)
    Q_PROPERTY(bool isSimple READ isSimple CONSTANT)
    Q_PROPERTY(ProductScale *scale READ scale NOTIFY scaleChanged)
    Q_PROPERTY(double extrasSum READ extrasSum NOTIFY extrasSumChanged)
    Q_PROPERTY(double localExtrasSum READ localExtrasSum NOTIFY localExtrasSumChanged)

public:
    explicit Dish(QObject *parent = nullptr);
    /// Reads one dish of the menu; the caller drops the dish when it is not valid.
    Dish(const QVariantMap &map, const ProductGetter &productGetter, QObject *parent);
    /// The dish as a line of the basket, with a uuid, size and options of its own.
    Dish(const Dish &other, QObject *parent);
    /// A combo's dish that no guest has configured yet starts in a size that can be had: the screens offer no other.
    Dish(const Dish &other, bool isConfigured, QObject *parent);
    /// The dish as a choice of a combo, which allows only some sizes and options, at prices of its own. Invalid when
    /// the combo's entry does not fit the dish.
    Dish(const Dish &other, const QVariantMap &mutation, QObject *parent);

    /// Reads a dish that the back office puts into the basket by itself. Never null; the caller deletes an invalid one.
    static Dish *createFromRemoteProd(const QVariantMap &map, const ProductGetter &productGetter, QObject *parent);

    /// Finds the recommended goods and combos, once the whole menu is known by uuid.
    void linkToRelatedGoods(const QHash<QString, QPointer<Good>> &goods);

    /// Whether sizes or options can raise the price above `minPrice`.
    bool priceChangable() const { return m_priceChangable; }
    ObjectListModel<Modifier> *modifiers() const { return m_modifiers; }
    ObjectListModel<GroupModifier> *groupModifiers() const { return m_groupModifiers; }
    /// Combos that contain the dish, the dearest first.
    ObjectListModel<Package> *relatedPackages() const { return m_relatedPackages; }
    ObjectListModel<RelatedGood> *relatedGoods() const { return m_relatedGoods; }
    ObjectListModel<Tag> *tags() const { return m_tags; }
    ObjectListModel<Tag> *icons() const { return m_icons; }
    ModifiersDisplayType::Type modifiersDisplayType() const { return m_modifiersDisplayType; }
    double foodValueFat() const;
    double foodValueProtein() const;
    double foodValueCarbohydrate() const;
    double foodValueCaloricity() const;
    QString number() const;
    QString units() const;
    double taxPercent() const;
    bool prohibitedToMinors() const;
    veskfp::MarkingType marked() const;
    QString gtin() const;
    bool hasModifiers() const;
    bool hasSizes() const;
    /// There is nothing to choose.
    bool isSimple() const;
    /// Null for a dish without sizes.
    ProductScale *scale() const { return m_scale; }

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
    bool isEnabled() const override { return m_enabledFlag; }
    bool hidden() const override;
    QVariantMap serialize() const override;

    /// The options of the whole line, at the back office's prices once it has priced the line.
    double extrasSum() const;
    /// The options of the whole line at the menu's prices.
    double localExtrasSum() const;
    /// What the product costs outside combos, in the chosen size.
    double originalProductPrice() const;
    double calculateMinPrice() const { return calculateMinPriceForSize(nullptr); }
    double calculateMinPriceForSize(const ProductSize *size) const; ///< without a size, in the present one
    bool hasMarkingCode(QString code) const;

    QVariantMap fiscalData; ///< what the back office last sent for the receipt
    QString markingCode; ///< the code that was scanned from this very piece

public slots:
    void setAmountToZero();
    void decreaseAmount();
    void increaseAmount();
    /// Asks the basket to remove the line.
    void remove();
    /// Asks the combo slot that offers the dish to take it.
    void select();
    void synchronize(QVariantMap line, bool addedRemotely) override;
    void saveState() override;
    void restoreState() override;

signals:
    void scaleChanged(const ProductScale *scale);
    void extrasSumChanged();
    void localExtrasSumChanged();
    void selectMe(QPointer<Dish> dishPointer, QPrivateSignal);

private:
    struct Status {
        bool enabled;
        bool hidden;
    };

    bool read(const QVariantMap &map, const ProductGetter &productGetter, bool remote);
    bool readBehavior(const QVariantMap &map);
    bool readProduct(const ProductGetter &productGetter);
    bool readAmount(const QVariantMap &map);
    bool readModifiers(const QVariantMap &map, const ProductGetter &productGetter);
    bool readGroupModifiers(const QVariantMap &map, const ProductGetter &productGetter);
    bool readTags(const QVariantMap &map);
    bool readRelatedGoods(const QVariantMap &map);
    bool readRelatedPackages(const QVariantMap &map);

    void cloneValues(const Dish &other);
    bool takeComboPrice(const Dish &other, const QVariantMap &mutation);
    void addOptionsOf(const Dish &other, const QStringList &forbiddenProducts);
    void synchronizeOptions(const QVariantMap &line);

    bool isOfMenu() const { return m_uuid == sourceUuid(); } ///< copies have a uuid of their own
    /// Takes the size and the options that a guest begins with.
    void startAfresh();
    void takeDefaultAmounts();
    /// Once all are there, since they share the room in their groups.
    void giveSizeToOptions();

    void setProduct(Product *product);
    void setScale(ProductScale *scale);
    void addModifier(Modifier *modifier);
    void addGroupModifier(GroupModifier *group);
    /// The same size in the product's own scale, where neither a combo nor a rule of the dish changes it.
    const ProductSize *productSize(const ProductSize *size) const;

    void calcMinPriceIfNeeded();
    /// Decides anew whether the dish, and each of its sizes, is hidden or off sale, after the menu, the stop list or a
    /// combo has changed what it consists of. Which size is chosen makes no difference.
    void updateDishStatus();
    void updateDishStatusScaleless();
    void updateDishStatusScaled();
    /// What the groups and options allow in one size, or without sizes.
    Status statusByOptions(const ProductSize *size);
    void setStatus(Status status);

    bool m_priceChangable = false;
    ObjectListModel<Modifier> *const m_modifiers;
    ObjectListModel<GroupModifier> *const m_groupModifiers;
    ObjectListModel<Package> *const m_relatedPackages;
    ObjectListModel<RelatedGood> *const m_relatedGoods;
    ObjectListModel<Tag> *const m_tags;
    ObjectListModel<Tag> *const m_icons;
    ModifiersDisplayType::Type m_modifiersDisplayType = ModifiersDisplayType::All;
    ProductScale *m_scale = nullptr;
    std::optional<double> m_savedAmount;
    std::optional<QString> m_savedSizeId;
    double m_comboPrice = -1; ///< of a dish without sizes in a combo; negative outside combos
    bool m_enabledFlag = true;
    bool m_hiddenFlag = false;
    QStringList m_relatedPackageUuids; ///< read and not yet linked
};
