#pragma once

#include "enumholder.h"

#include <QMap>
#include <QMetaType>
#include <QVariantMap>

#include <utility>

/// Which pictures and videos belong to a menu object.
namespace MediaInfo
{

class MediaType
{
    Q_GADGET
    ENUM_HOLDER(Image = 0, Video = 1, Invalid = 2)
};

/// Where the screens show a medium.
class MediaRole
{
    Q_GADGET
    ENUM_HOLDER(Menu = 0, Card = 1, Config = 2)
};

struct MediaRoleData {
    QString id;
    MediaType::Type type = MediaType::Image;

    bool operator==(const MediaRoleData &other) const = default;
};

using MediaRoleInfo = QMap<MediaRole::Type, MediaRoleData>;

/// The key of a "media" map that names the object's own picture, and the id of the picture shown without one.
inline const QString defaultImageRole = QStringLiteral("defaultImage");

/// Reads the "media" map of a menu object. False: nothing usable, and `error` says why.
std::pair<MediaRoleInfo, bool> fromMap(const QVariantMap &media, QString *error = nullptr);

} // namespace MediaInfo

Q_DECLARE_METATYPE(MediaInfo::MediaRoleData)
Q_DECLARE_METATYPE(MediaInfo::MediaRoleInfo)
