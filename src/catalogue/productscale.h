#pragma once

#include "objectlistmodel.h"
#include "productsize.h"

#include <QPointer>

#include <memory>
#include <vector>

/// The sizes that a product is sold in, one of which is active. The menu's scale belongs to its product; every dish,
/// modifier and group has a copy with an active size of its own. Copies have the uuid of their original, and "the same
/// scale" means the same uuid.
class ProductScale : public Entity, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(QString defaultName READ defaultName CONSTANT)
    Q_PROPERTY(ObjectListModelBase *productSizes READ productSizes NOTIFY productSizesChanged)
    Q_PROPERTY(ProductSize *activeSize READ activeSize NOTIFY activeSizeChanged)
    Q_PROPERTY(double price READ price NOTIFY priceChanged)
    Q_PROPERTY(bool hidden READ hidden NOTIFY hiddenChanged)
    Q_PROPERTY(bool isEnabled READ isEnabled NOTIFY isEnabledChanged)
    Q_PROPERTY(QString name READ name CONSTANT)

public:
    explicit ProductScale(QObject *parent = nullptr);
    /// Reads the scale of a product; the caller drops the scale when it is not valid.
    ProductScale(const QVariantMap &map, QObject *parent);
    /// The sizes of the copy follow those of the original in what is hidden and enabled, unless it is `independent`.
    ProductScale(const ProductScale &other, QObject *parent, bool independent);
    /// A copy that has only the allowed sizes, each at the price given with it: {"sizeId", "priceModificationAmount"}.
    /// Invalid when the other scale lacks one of them.
    ProductScale(const ProductScale &other, const QVariantList &allowedSizes, QObject *parent);

    QString name() const;
    const QString &defaultName() const { return m_defaultName; }
    ObjectListModel<ProductSize> *productSizes() const { return m_productSizes; }
    /// Null only while the scale is invalid.
    ProductSize *activeSize() const;
    /// The size with that uuid, else the active one.
    const ProductSize *sizeOrActive(const QString &sizeUuid) const;
    double price() const;
    bool hidden() const; ///< every size is
    bool isEnabled() const; ///< at least one size is
    bool isOffered() const; ///< at least one size is

    void addSize(ProductSize *size);
    /// Makes the default size active, or else one that can be chosen.
    void setActiveSize();
    /// The same after the offer has changed. A default size that is active and offered stays.
    void restoreActiveSize();
    /// For an option whose sizes are not those of its dish.
    void shrinkScaleToDefaultSizeOnly();
    /// Takes every size that is chosen in the other scale from now on.
    void followChoice(const ProductScale &other);

public slots:
    /// Ignores a uuid that is none of its sizes'.
    void selectSize(const QString &sizeUuid);

signals:
    void productSizesChanged(const ObjectListModel<ProductSize> *productSizes);
    void activeSizeChanged();
    void priceChanged();
    void hiddenChanged(bool isHidden);
    void isEnabledChanged(bool enabled);

private slots:
    void onSizeSelected(const ProductSize &selectedSize);

private:
    using Sizes = std::vector<std::unique_ptr<ProductSize>>;

    bool readSizes(const QVariantMap &map);
    void readDefaultSize(const QVariantMap &map);
    void addSorted(Sizes sizes);

    QString m_defaultName;
    ObjectListModel<ProductSize> *m_productSizes;
    QPointer<ProductSize> m_defaultSize;
};
