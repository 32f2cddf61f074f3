/*
 * Turns the "media" map of a menu object into typed data by role. fromMap() walks the map and
 * hands its entries to readEntry(), which either adds to the shared result or returns an error
 * text. The first such text ends the walk.
 */
#include "mediainfo.h"

static QString readEntry(const QString &key, const QVariant &value, MediaInfo::MediaRoleInfo &info)
{
    const auto role = enumFromName<MediaInfo::MediaRole::Type>(key);
    if (!role)
        return QStringLiteral("Got unknown media role: '%1')").arg(key);
    if (value.isNull() || value.type() != QVariant::Map)
        return QStringLiteral("Bad value for media role data (role name: '%1')").arg(key);
    const QVariantMap data = value.toMap();
    const QVariant id = data.value(QStringLiteral("id"));
    const QVariant typeName = data.value(QStringLiteral("type"));
    if (id.type() != QVariant::String || typeName.type() != QVariant::String)
        return QStringLiteral("Bad value for media role data");
    const auto type = enumFromName<MediaInfo::MediaType::Type>(typeName.toString());
    if (!type)
        return QStringLiteral("Bad value for media role type");
    info.insert(*role, {id.toString(), *type});
    return {};
}

std::pair<MediaInfo::MediaRoleInfo, bool> MediaInfo::fromMap(const QVariantMap &media, QString *error)
{
    MediaRoleInfo info;
    for (auto entry = media.cbegin(); entry != media.cend(); ++entry) {
        // This key names no role, so readEntry() would reject the map for it.
        if (entry.key() == defaultImageRole)
            continue;
        const QString problem = readEntry(entry.key(), entry.value(), info);
        if (problem.isEmpty())
            continue;
        if (error)
            *error = problem;
        // What was read before the bad entry stays in the result. The map runs in key order, so
        // "Card" is in it when "Menu" fails.
        return {info, false};
    }
    return {info, true};
}
