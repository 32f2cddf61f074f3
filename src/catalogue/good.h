#pragma once

#include "entity.h"
#include "stateable.h"

#include <QPointer>
#include <QStringList>
#include <QVariantMap>

#include <functional>

class Product;

/// Finds a product of the menu by its uuid; null when there is none.
using ProductGetter = std::function<QPointer<Product>(const QString &)>;

/// What the menu offers and the basket holds: a dish, a modifier or a combo.
class Good : public Entity, public Stateable
{
    Q_OBJECT
    Q_PROPERTY(QString name READ name CONSTANT)
    Q_PROPERTY(QString defaultName READ defaultName CONSTANT)
    Q_PROPERTY(QString description READ description CONSTANT)
    Q_PROPERTY(QStringList barcodes READ barcodes CONSTANT)
    Q_PROPERTY(bool hasDefaultImage READ hasDefaultImage CONSTANT)
    Q_PROPERTY(QString sourceUuid READ sourceUuid CONSTANT)
    Q_PROPERTY(QString remoteUuid READ remoteUuid CONSTANT)
    Q_PROPERTY(QString defaultImageId READ defaultImageId CONSTANT)
    Q_PROPERTY(QString imageId READ imageId NOTIFY imageIdChanged)
    Q_PROPERTY(double price READ price NOTIFY priceChanged)
    Q_PROPERTY(double sum READ sum NOTIFY sumChanged)
    Q_PROPERTY(double localSum READ localSum NOTIFY localSumChanged)
    Q_PROPERTY(bool isSufficient READ isSufficient NOTIFY isSufficientChanged)
    Q_PROPERTY(bool isEnabled READ isEnabled NOTIFY isEnabledChanged)
    Q_PROPERTY(bool hidden READ hidden NOTIFY hiddenChanged)
    Q_PROPERTY(double amount READ amount NOTIFY amountChanged)
    Q_PROPERTY(bool addedRemotely READ addedRemotely NOTIFY addedRemotelyChanged)
    Q_PROPERTY(double remoteSum READ remoteSum NOTIFY remoteSumChanged)
    Q_PROPERTY(bool externalPrice READ externalPrice NOTIFY externalPriceChanged)
    Q_PROPERTY(QVariantMap mediaRoleInfoQml READ mediaRoleInfoQml CONSTANT)

public:
    explicit Good(QObject *parent = nullptr);
    ~Good() override;

    /// A new good of the same kind with the same configuration.
    virtual Good *copy(QObject *parent) const = 0;

    virtual QString name() const = 0;
    virtual QString defaultName() const = 0; ///< untranslated
    virtual QString description() const = 0;
    virtual QStringList barcodes() const = 0;
    virtual QString imageId() const = 0; ///< the picture to show now
    virtual QString defaultImageId() const = 0; ///< the picture without any chosen size
    virtual bool hasDefaultImage() const = 0; ///< has no picture of its own
    virtual QString sourceUuid() const = 0; ///< what it stands for: a product, or a combo of the menu
    virtual double price() const = 0;
    virtual double sum() const = 0; ///< the back office's sum when it is known, else the local one
    virtual double localSum() const = 0;
    /// The back office asks another sum than the menu does.
    virtual bool externalPrice() const { return m_remoteSum >= 0; }
    virtual bool isSufficient() const = 0; ///< every required choice is made
    virtual bool isEnabled() const = 0;
    virtual bool hidden() const = 0;

    /// Takes over a basket line that the back office reported.
    virtual void synchronize(QVariantMap line, bool addedRemotely) = 0;
    /// The basket line for the back office.
    virtual QVariantMap serialize() const = 0;

    /// Null once the menu that brought the product is gone.
    Product *product() const;
    double amount() const { return m_amount; }
    bool addedRemotely() const { return m_addedRemotely; }
    double remoteSum() const { return m_remoteSum; }
    const QString &remoteUuid() const { return m_remoteUuid; }
    QVariantMap mediaRoleInfoQml() const;

    // Each announces a change, and only a change.
    void setAmount(double amount);
    void setAddedRemotely(bool addedRemotely);
    void setRemoteSum(double remoteSum);

signals:
    void imageIdChanged();
    void priceChanged();
    void sumChanged();
    void localSumChanged();
    void isSufficientChanged();
    void isEnabledChanged();
    void hiddenChanged(bool isHidden);
    void amountChanged();
    void addedRemotelyChanged();
    void remoteSumChanged(); ///< sumChanged and externalPriceChanged follow by themselves
    void externalPriceChanged();
    /// Asks the basket that holds the good to remove it.
    void removeMe(QPointer<Good> dishPointer);

protected:
    QPointer<Product> m_product;
    double m_amount = 0;
    bool m_addedRemotely = false;
    double m_remoteSum = -1; ///< negative: none is known. 0 is a sum like any other
    QString m_remoteUuid; ///< the back office's id of the basket line
};
