#include "mediainfo.h"

static QString readEntry(const QString &key, const QVariant &value, MediaInfo::MediaRoleInfo &info)
{
    bool known = false;
    const int role = MediaInfo::MediaRole::TypeMetaEnum.keyToValue(key.toUtf8(), &known);
    if (!known)
        return QStringLiteral("Got unknown media role: '%1')").arg(key);
    if (value.isNull() || value.type() != QVariant::Map)
        return QStringLiteral("Bad value for media role data (role name: '%1')").arg(key);
    const QVariantMap data = value.toMap();
    const QVariant id = data.value(QStringLiteral("id"));
    const QVariant typeName = data.value(QStringLiteral("type"));
    if (id.type() != QVariant::String || typeName.type() != QVariant::String)
        return QStringLiteral("Bad value for media role data");
    const int type = MediaInfo::MediaType::TypeMetaEnum.keyToValue(typeName.toString().toUtf8(), &known);
    if (!known)
        return QStringLiteral("Bad value for media role type");
    info.insert(MediaInfo::MediaRole::Type(role), {id.toString(), MediaInfo::MediaType::Type(type)});
    return {};
}

std::pair<MediaInfo::MediaRoleInfo, bool> MediaInfo::fromMap(const QVariantMap &media, QString *error)
{
    MediaRoleInfo info;
    for (auto entry = media.cbegin(); entry != media.cend(); ++entry) {
        if (entry.key() == defaultImageRole)
            continue;
        const QString problem = readEntry(entry.key(), entry.value(), info);
        if (problem.isEmpty())
            continue;
        if (error)
            *error = problem;
        return {info, false};
    }
    return {info, true};
}
