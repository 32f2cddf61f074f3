#pragma once

#include "entity.h"
#include "itemmedia.h"
#include "qmlproperty.h"
#include "translatable.h"

#include <QPointer>
#include <QVariantMap>

/// One size of a product, with its own price, picture and availability.
class ProductSize : public Entity, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(QString defaultName READ defaultName CONSTANT)
    Q_PROPERTY(int menuIndex READ menuIndex CONSTANT)
    Q_PROPERTY(double price READ price CONSTANT)
    Q_PROPERTY(bool isSelected READ isSelected NOTIFY isSelectedChanged)
    Q_PROPERTY(bool hasDefaultImage READ hasDefaultImage CONSTANT)
    Q_PROPERTY(QString imageId READ imageId CONSTANT)
    Q_PROPERTY(MediaInfo::MediaRoleInfo mediaRoleInfo READ mediaRoleInfo CONSTANT)
    QML_READONLY_AUTO_PROPERTY(bool, hidden)
    QML_READONLY_AUTO_PROPERTY(bool, isEnabled)
    Q_PROPERTY(QString name READ name CONSTANT)
    Q_PROPERTY(QVariantMap mediaRoleInfoQml READ mediaRoleInfoQml CONSTANT)

public:
    explicit ProductSize(QObject *parent = nullptr);
    /// Reads one size of the menu; the caller drops the size when it is not valid.
    ProductSize(const QVariantMap &map, QObject *parent);
    ProductSize(const ProductSize &other, QObject *parent);
    /// The size as a combo names it, at a price of its own.
    ProductSize(const ProductSize &other, double price, QObject *parent);

    QString name() const;
    const QString &defaultName() const { return m_defaultName; }
    int menuIndex() const { return m_menuIndex; }
    double price() const { return m_price; }
    bool isSelected() const { return m_isSelected; }
    bool hasDefaultImage() const { return m_media.hasDefaultImage; }
    const QString &imageId() const { return m_media.imageId; }
    const MediaInfo::MediaRoleInfo &mediaRoleInfo() const { return m_media.roleInfo; }
    QVariantMap mediaRoleInfoQml() const { return m_media.roleInfoQml(); }

    /// Takes over from now on when the other size is hidden or enabled. A copy of a copy follows the size of the menu
    /// itself, since the copy between them may be gone before the stop list changes.
    void follow(const ProductSize &other);

    /// Can be chosen here and now. A combo also sells what the menu hides.
    Q_INVOKABLE bool isOffered() const { return m_isEnabled && (!m_hidden || m_isOfCombo); }

    void deselect();

    bool operator==(const ProductSize &other) const;
    /// The order in which a scale shows its sizes.
    bool operator<(const ProductSize &other) const;

public slots:
    /// The scale then deselects the other sizes. Selecting the selected size announces it again.
    void select();

signals:
    void isSelectedChanged(bool isSelected);
    void wasSelected(const ProductSize &size);

private:
    QString m_defaultName;
    int m_menuIndex = 0;
    double m_price = 0;
    bool m_isSelected = false;
    bool m_isOfCombo = false;
    ItemMedia m_media;
    QPointer<const ProductSize> m_followed;
};
