#include "itemmedia.h"

bool ItemMedia::read(const QVariant &media, QString &error)
{
    const QVariantMap map = media.toMap();
    const QVariant ownImage = map.value(MediaInfo::defaultImageRole);
    hasDefaultImage = ownImage.type() != QVariant::String;
    imageId = hasDefaultImage ? MediaInfo::defaultImageRole : ownImage.toString();

    const auto [info, readable] = MediaInfo::fromMap(map, &error);
    if (readable)
        roleInfo = info;
    return readable;
}

QVariantMap ItemMedia::roleInfoQml() const
{
    QVariantMap roles;
    for (auto medium = roleInfo.cbegin(); medium != roleInfo.cend(); ++medium) {
        roles.insert(QString::fromLatin1(MediaInfo::MediaRole::TypeMetaEnum.valueToKey(medium.key())),
                     QVariantMap{{QStringLiteral("id"), medium->id}, {QStringLiteral("type"), int(medium->type)}});
    }
    return roles;
}
