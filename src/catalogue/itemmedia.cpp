/*
 * Turns the media entry of a menu object into an image id and media by role, and offers those
 * roles to QML as plain maps.
 */
#include "itemmedia.h"

#include "menuvalue.h"

bool ItemMedia::read(const QVariantMap &item, QString &fault)
{
    const QVariant media = item.value(QStringLiteral("media"));
    if (MenuValue::isNull(media)) {
        fault = QStringLiteral("media");
        return false;
    }
    const QVariantMap map = media.toMap();
    const QVariant ownImage = map.value(MediaInfo::defaultImageRole);
    // A missing entry has no type of String either, so it too counts as having no own picture.
    hasDefaultImage = ownImage.type() != QVariant::String;
    imageId = hasDefaultImage ? MediaInfo::defaultImageRole : ownImage.toString();

    QString error;
    const auto [info, readable] = MediaInfo::fromMap(map, &error);
    if (readable)
        roleInfo = info;
    else
        fault = QStringLiteral("media data: ") + error;
    return readable;
}

QVariantMap ItemMedia::roleInfoQml() const
{
    QVariantMap roles;
    for (auto medium = roleInfo.cbegin(); medium != roleInfo.cend(); ++medium) {
        // Roles become the names of their enum keys, and the type a plain int.
        roles.insert(QString::fromLatin1(MediaInfo::MediaRole::TypeMetaEnum.valueToKey(medium.key())),
                     QVariantMap{{QStringLiteral("id"), medium->id}, {QStringLiteral("type"), int(medium->type)}});
    }
    return roles;
}
