/*
 * Builds a tag from a menu map in two steps. readKind() is strict about the uuid and both enums,
 * and readLook() runs only when it succeeded. In the second step only a missing name fails;
 * colours and image have fallbacks, and a flag records for each whether the menu supplied it.
 */
#include "tag.h"

#include "mediainfo.h"
#include "menuvalue.h"

#include <QLoggingCategory>

Q_LOGGING_CATEGORY(ObjectsTag, "zet.objects.tag")

Tag::Tag(QObject *parent)
    : Entity(parent)
{
}

Tag::Tag(const QVariantMap &map, QObject *parent)
    : Entity(parent)
{
    m_isValid = readKind(map) && readLook(map);
}

bool Tag::readKind(const QVariantMap &map)
{
    using namespace MenuValue;

    // The uuid comes first because the later messages and the translations are keyed by it.
    if (!readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(ObjectsTag, "Bad value for Tag's uuid");
        return false;
    }
    const auto fail = [this](const char *problem, const char *field) {
        qCCritical(ObjectsTag, "%s value for Tag's %s (%s)", problem, field, qUtf8Printable(m_uuid));
        return false;
    };

    QString typeName;
    if (!readFilled(map, QStringLiteral("type"), typeName))
        return fail("Bad", "type");
    // A value that cannot be read is logged as "Bad", while a readable text that names no
    // enumerator is logged as "Undefined".
    const auto type = enumFromName<TagType::Type>(typeName);
    if (!type)
        return fail("Undefined", "type");
    m_tagType = *type;

    QString displayTypeName;
    if (!read(map, QStringLiteral("displayType"), displayTypeName))
        return fail("Bad", "tagDisplayType");
    const auto displayType = enumFromName<TagDisplayType::Type>(displayTypeName);
    if (!displayType)
        return fail("Undefined", "tagDisplayType");
    m_tagDisplayType = *displayType;
    return true;
}

bool Tag::readLook(const QVariantMap &map)
{
    // Only the key has to exist. A null name is accepted and gives an empty text.
    const auto name = map.constFind(QStringLiteral("name"));
    if (name == map.cend()) {
        qCCritical(ObjectsTag, "Missing Tag's name (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    m_defaultName = name->toString();
    storeTranslations(QStringLiteral("Tag"), m_uuid, QStringLiteral("name"),
                      map.value(QStringLiteral("nameTranslations")));

    const QVariant color = map.value(QStringLiteral("color"));
    // The flag tells a white that the menu asked for from the white used as fallback.
    m_hasColor = !MenuValue::isNull(color);
    m_color = m_hasColor ? color.toString() : QStringLiteral("#FFFFFFFF");
    const QVariant bgColor = map.value(QStringLiteral("bgColor"));
    m_hasBgColor = !MenuValue::isNull(bgColor);
    m_bgColor = m_hasBgColor ? bgColor.toString() : QStringLiteral("#FF000000");

    // The default role is set before the read. A failed read only raises the flag and leaves the
    // tag valid.
    m_imageId = MediaInfo::defaultImageRole;
    m_hasDefaultImage = !MenuValue::read(map, QStringLiteral("imageId"), m_imageId);
    return true;
}

QString Tag::name() const
{
    return translated("Tag", m_uuid, "name", m_defaultName);
}
