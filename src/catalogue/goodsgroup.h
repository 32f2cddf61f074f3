#pragma once

#include "good.h"
#include "itemmedia.h"
#include "objectlistmodel.h"
#include "translatable.h"

#include <QHash>

/// A category of the menu, with its goods and its child categories.
class GoodsGroup : public Entity, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(QString defaultName READ defaultName CONSTANT)
    Q_PROPERTY(int menuIndex READ menuIndex CONSTANT)
    Q_PROPERTY(bool hasSpotlightedDish READ hasSpotlightedDish CONSTANT)
    Q_PROPERTY(QString imageId READ imageId CONSTANT)
    Q_PROPERTY(MediaInfo::MediaRoleInfo mediaRoleInfo READ mediaRoleInfo CONSTANT)
    Q_PROPERTY(ObjectListModelBase *childGroups READ childGroups CONSTANT)
    Q_PROPERTY(ObjectListModelBase *goods READ goods CONSTANT)
    Q_PROPERTY(QString name READ name CONSTANT)
    Q_PROPERTY(QString defaultImageId READ imageId CONSTANT)
    Q_PROPERTY(bool isEmpty READ isEmpty CONSTANT)
    Q_PROPERTY(bool isEnabled READ isEnabled NOTIFY isEnabledChanged)
    Q_PROPERTY(bool hidden READ hidden NOTIFY hiddenChanged)

public:
    /// The media id of the category that holds all others; the theme brings the picture.
    static inline const QString universalGroupImage = QStringLiteral("universalGroupImage");

    explicit GoodsGroup(QObject *parent = nullptr);
    /// Reads one category with all below it; the caller drops the category when it is not valid. `goods` holds every
    /// dish and combo of the menu by uuid.
    GoodsGroup(const QVariantMap &map, const QHash<QString, QPointer<Good>> &goods, QObject *parent);

    /// A new category "All Menu" with the given ones below it.
    static GoodsGroup *createUniversalGroup(const QList<GoodsGroup *> &groups);
    /// The order of categories side by side.
    static bool comp(const GoodsGroup *a, const GoodsGroup *b);

    QString name() const;
    const QString &defaultName() const { return m_defaultName; }
    int menuIndex() const { return m_menuIndex; }
    bool hasSpotlightedDish() const { return m_hasSpotlightedDish; }
    const QString &imageId() const { return m_media.imageId; }
    const MediaInfo::MediaRoleInfo &mediaRoleInfo() const { return m_media.roleInfo; }
    ObjectListModel<GoodsGroup> *childGroups() const { return m_childGroups; }
    ObjectListModel<Good> *goods() const { return m_goods; }
    bool isEmpty() const;
    bool isEnabled() const; ///< something in it can be ordered
    bool hidden() const; ///< nothing in it is shown

    /// The pictures of this category and of all below it.
    QStringList whoNeedsAnImage() const;
    /// The goods of this category and of all below it.
    QStringList getChildrenUuids() const;

signals:
    void isEnabledChanged();
    void hiddenChanged(bool isHidden);

private:
    /// Always false.
    bool badValue(const char *field) const;
    bool readChildGroups(const QVariantMap &map, const QHash<QString, QPointer<Good>> &goods);
    bool readChildGoods(const QVariantMap &map, const QHash<QString, QPointer<Good>> &goods);

    QString m_defaultName;
    int m_menuIndex = 0;
    bool m_hasSpotlightedDish = false;
    ItemMedia m_media;
    ObjectListModel<GoodsGroup> *m_childGroups;
    ObjectListModel<Good> *m_goods;
};
