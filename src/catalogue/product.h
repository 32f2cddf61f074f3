#pragma once

#include "entity.h"
#include "itemmedia.h"
#include "markingtype.h"
#include "objectlistmodel.h"
#include "productscale.h"
#include "tag.h"

#include <QStringList>

#include <type_traits>

/// An article of the menu: what dishes, modifiers and combos sell. They take their texts, price and availability from
/// it, so it outlives them.
class Product : public Entity, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(QString defaultName READ defaultName CONSTANT)
    Q_PROPERTY(double foodValueFat READ foodValueFat CONSTANT)
    Q_PROPERTY(double foodValueProtein READ foodValueProtein CONSTANT)
    Q_PROPERTY(double foodValueCarbohydrate READ foodValueCarbohydrate CONSTANT)
    Q_PROPERTY(double foodValueCaloricity READ foodValueCaloricity CONSTANT)
    Q_PROPERTY(QString number READ number CONSTANT)
    Q_PROPERTY(QStringList barcodes READ barcodes CONSTANT)
    Q_PROPERTY(double taxPercent READ taxPercent CONSTANT)
    Q_PROPERTY(QString units READ units CONSTANT)
    Q_PROPERTY(bool hasDefaultImage READ hasDefaultImage CONSTANT)
    Q_PROPERTY(QString imageId READ imageId CONSTANT)
    Q_PROPERTY(MediaInfo::MediaRoleInfo mediaRoleInfo READ mediaRoleInfo CONSTANT)
    Q_PROPERTY(bool prohibitedToMinors READ prohibitedToMinors CONSTANT)
    // Under its short name QML would not take it for an enumeration, and "===" would never match.
    Q_PROPERTY(veskfp::veskfp_3::MarkingType marked READ marked CONSTANT)
    Q_PROPERTY(QString gtin READ gtin CONSTANT)
    Q_PROPERTY(ObjectListModelBase *tags READ tags CONSTANT)
    Q_PROPERTY(ObjectListModelBase *icons READ icons CONSTANT)
    Q_PROPERTY(ProductScale *scale READ scale NOTIFY scaleChanged)
    Q_PROPERTY(double price READ price NOTIFY priceChanged)
    Q_PROPERTY(bool isEnabled READ isEnabled NOTIFY isEnabledChanged)
    Q_PROPERTY(QString name READ name CONSTANT)
    Q_PROPERTY(QString description READ description CONSTANT)

public:
    explicit Product(QObject *parent = nullptr);
    /// Reads one product of the menu; the caller drops the product when it is not valid.
    Product(const QVariantMap &map, QObject *parent);

    /// Becomes a copy of the other product, without its tags and translations.
    void cloneValues(const Product &other);

    QString name() const;
    QString description() const;
    const QString &defaultName() const { return m_defaultName; }
    double foodValueFat() const { return m_foodValueFat; }
    double foodValueProtein() const { return m_foodValueProtein; }
    double foodValueCarbohydrate() const { return m_foodValueCarbohydrate; }
    double foodValueCaloricity() const { return m_foodValueCaloricity; }
    const QString &number() const { return m_number; }
    const QStringList &barcodes() const { return m_barcodes; }
    double taxPercent() const { return m_taxPercent; }
    /// The menu names a unit in one language only.
    QString units() const;
    bool hasDefaultImage() const { return m_media.hasDefaultImage; }
    const QString &imageId() const { return m_media.imageId; }
    const MediaInfo::MediaRoleInfo &mediaRoleInfo() const { return m_media.roleInfo; }
    const ItemMedia &media() const { return m_media; }
    bool prohibitedToMinors() const { return m_prohibitedToMinors; }
    veskfp::MarkingType marked() const { return m_marked; }
    const QString &gtin() const { return m_gtin; }
    ObjectListModel<Tag> *tags() const { return m_tags; }
    ObjectListModel<Tag> *icons() const { return m_icons; }
    /// Null for a product without sizes.
    ProductScale *scale() const { return m_scale; }
    /// That of the active size, if there are sizes.
    double price() const;
    /// False while the product is on the stop list.
    bool isEnabled() const { return m_isEnabled; }
    void changeEnabled(bool enabled);

    bool operator<(const Product &other) const;

signals:
    void scaleChanged(const ProductScale *scale);
    void priceChanged();
    void isEnabledChanged(bool enabled);

private:
    /// Always false.
    bool badValue(const char *field) const;
    bool readMarking(const QVariantMap &map);
    bool readTags(const QVariantMap &map);
    bool readScale(const QVariantMap &map);
    void setScale(ProductScale *scale);

    QString m_defaultName;
    double m_foodValueFat = 0;
    double m_foodValueProtein = 0;
    double m_foodValueCarbohydrate = 0;
    double m_foodValueCaloricity = 0;
    QString m_number;
    QStringList m_barcodes;
    double m_taxPercent = 0;
    QString m_units;
    ItemMedia m_media;
    bool m_prohibitedToMinors = false;
    veskfp::MarkingType m_marked = veskfp::MarkingType::None; ///< −1: the menu names a type that is not known here
    QString m_gtin;
    ObjectListModel<Tag> *m_tags;
    ObjectListModel<Tag> *m_icons;
    ProductScale *m_scale = nullptr;
    double m_price = 0;
    bool m_isEnabled = false;
    QString m_description;
};

/// What the product says, or nothing once it is gone: baskets and screens may still show what an old menu sold.
template <class Value> std::decay_t<Value> valueOf(const Product *product, Value (Product::*value)() const)
{
    return product ? (product->*value)() : std::decay_t<Value>();
}
