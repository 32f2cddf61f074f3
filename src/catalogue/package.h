#pragma once

#include "catalogueenums.h"
#include "good.h"
#include "objectlistmodel.h"
#include "packagegroup.h"
#include "qmlproperty.h"
#include "tag.h"
#include "translatable.h"

#include <QHash>
#include <QPointer>
#include <QVariantMap>

#include <optional>

class Product;

/// A combo: choice slots that the guest fills with one dish each, sold as one line.
class Package : public Good, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(ComboType::Type comboType READ comboType CONSTANT)
    Q_PROPERTY(ObjectListModelBase *groups READ groups CONSTANT)
    QML_READONLY_AUTO_PROPERTY(double, minPrice)
    Q_PROPERTY(double taxPercent READ taxPercent CONSTANT)
    Q_PROPERTY(ObjectListModelBase *tags READ tags CONSTANT)
    Q_PROPERTY(ObjectListModelBase *icons READ icons CONSTANT)
    QML_READONLY_AUTO_PROPERTY(BehaviorFlags::Flags, behaviorFlags)
    Q_PROPERTY(bool prohibitedToMinors READ prohibitedToMinors NOTIFY prohibitedToMinorsChanged)
    Q_PROPERTY(double foodValueFat READ foodValueFat NOTIFY foodValuesChanged)
    Q_PROPERTY(double foodValueProtein READ foodValueProtein NOTIFY foodValuesChanged)
    Q_PROPERTY(double foodValueCarbohydrate READ foodValueCarbohydrate NOTIFY foodValuesChanged)
    Q_PROPERTY(double foodValueCaloricity READ foodValueCaloricity NOTIFY foodValuesChanged)

public:
    explicit Package(QObject *parent = nullptr);
    /// Reads one combo of the menu; `goods` are the menu's goods by uuid, among them the dishes that fill the slots.
    Package(const QVariantMap &map, const ProductGetter &productGetter, const QHash<QString, QPointer<Good>> &goods,
            QObject *parent);
    /// The combo as a line for the basket, with a uuid, slots and dishes of its own.
    Package(const Package &other, QObject *parent);

    ComboType::Type comboType() const { return m_comboType; }
    ObjectListModel<PackageGroup> *groups() const { return m_groups; }
    double taxPercent() const { return m_taxPercent; }
    ObjectListModel<Tag> *tags() const { return m_tags; }
    ObjectListModel<Tag> *icons() const { return m_icons; }
    bool prohibitedToMinors() const { return m_prohibitedToMinors; }

    // Of the chosen dishes together.
    double foodValueFat() const;
    double foodValueProtein() const;
    double foodValueCarbohydrate() const;
    double foodValueCaloricity() const;

    Good *copy(QObject *parent) const override;
    QString name() const override;
    QString defaultName() const override;
    QString description() const override;
    QStringList barcodes() const override { return {}; }
    QString imageId() const override { return m_imageId; }
    QString defaultImageId() const override { return m_imageId; }
    bool hasDefaultImage() const override { return m_hasDefaultImage; }
    QString sourceUuid() const override { return m_sourceUuid; }
    double price() const override { return m_price; }
    double sum() const override;
    double localSum() const override;
    bool externalPrice() const override;
    bool isSufficient() const override;
    bool isEnabled() const override { return m_isEnabled; }
    bool hidden() const override { return false; }
    void synchronize(QVariantMap line, bool addedRemotely) override;
    QVariantMap serialize() const override;

    /// The choice of the first slot that stands for that product; null when the slot does not sell it now.
    Q_INVOKABLE Dish *firstChoice(const QString &sourceUuid) const;
    /// Turns a dish of the basket into this combo: the first choice takes it over with its size and modifiers. False
    /// when there is none.
    bool preconfigureWithDish(const Dish *dish);
    void addGroup(PackageGroup *group);
    void cloneValues(const Package &other);

    void recalculateRemoteSum();
    void calculateEnabled();
    void calculateMinPrice();
    void calculateProhibitedToMinors();

public slots:
    void setAmountToZero();
    void decreaseAmount();
    void increaseAmount();
    void remove();
    void saveState() override;
    void restoreState() override;

signals:
    void prohibitedToMinorsChanged();
    void foodValuesChanged();

private:
    bool readProduct(const QPointer<Product> &product);
    bool readPrice(const QVariantMap &map);
    bool readGroups(const QVariantList &list, const QHash<QString, QPointer<Good>> &goods);
    bool readTags(const QVariantMap &map);
    void setProduct(const QPointer<Product> &product);
    void synchronizeGroup(const QVariantMap &entry, const QString &baseItemId);

    template <class Value> double sumOfGroups(Value value) const;
    template <class Value> double sumOfActiveDishes(Value value) const;

    ComboType::Type m_comboType = ComboType::FixedPrice;
    ObjectListModel<PackageGroup> *const m_groups;
    double m_taxPercent = 0;
    ObjectListModel<Tag> *const m_tags;
    ObjectListModel<Tag> *const m_icons;
    std::optional<double> m_savedAmount;
    bool m_isGiven = false; ///< the back office added the combo, and thinks it complete
    QString m_imageId;
    bool m_hasDefaultImage = false;
    QString m_sourceUuid;
    bool m_isEnabled = false;
    bool m_prohibitedToMinors = false;
    double m_price = 0;
};
