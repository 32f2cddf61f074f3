#pragma once

#include "mediainfo.h"

/// The own picture of a menu object and its media by role.
struct ItemMedia {
    QString imageId;
    bool hasDefaultImage = true; ///< no own picture; `imageId` names the placeholder that all share
    MediaInfo::MediaRoleInfo roleInfo;

    /// Reads the "media" of a menu object. False when it is bad; `fault` then names what of it.
    bool read(const QVariantMap &item, QString &fault);

    /// Role name to {"id", "type"}, as the screens read it. A role without media is absent.
    QVariantMap roleInfoQml() const;
};
