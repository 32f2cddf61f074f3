/*
 * Holds the kind, text, image and colours of a tag for C++ and QML. The constructor that takes a
 * map fills the fields, and QML sees them as constants without change signals, so they must not
 * change afterwards.
 */
#pragma once

#include "catalogueenums.h"
#include "entity.h"
#include "translatable.h"

#include <QVariantMap>

/// A label of a product, dish, modifier or combo: coloured text or a small icon.
class Tag : public Entity, public Translatable
{
    Q_OBJECT
    Q_PROPERTY(QString defaultName READ defaultName CONSTANT)
    Q_PROPERTY(TagType::Type tagType READ tagType CONSTANT)
    Q_PROPERTY(TagDisplayType::Type tagDisplayType READ tagDisplayType CONSTANT)
    Q_PROPERTY(QString imageId READ imageId CONSTANT)
    Q_PROPERTY(bool hasDefaultImage READ hasDefaultImage CONSTANT)
    Q_PROPERTY(QString color READ color CONSTANT)
    Q_PROPERTY(bool hasColor READ hasColor CONSTANT)
    Q_PROPERTY(QString bgColor READ bgColor CONSTANT)
    Q_PROPERTY(bool hasBgColor READ hasBgColor CONSTANT)
    Q_PROPERTY(QString name READ name CONSTANT)

public:
    explicit Tag(QObject *parent = nullptr);
    /// Reads one tag of the menu; the caller drops the tag when it is not valid.
    Tag(const QVariantMap &map, QObject *parent);

    // Translated anew on each call, with defaultName() as the fallback.
    QString name() const;
    const QString &defaultName() const { return m_defaultName; }
    TagType::Type tagType() const { return m_tagType; }
    // Decides the list in which TagHelper puts the tag: Image goes to the icons, any other value
    // to the text tags.
    TagDisplayType::Type tagDisplayType() const { return m_tagDisplayType; }
    const QString &imageId() const { return m_imageId; }
    // True when the map gave no readable image id.
    bool hasDefaultImage() const { return m_hasDefaultImage; }
    const QString &color() const { return m_color; }
    // When false after reading a map, color() is opaque white.
    bool hasColor() const { return m_hasColor; }
    const QString &bgColor() const { return m_bgColor; }
    // When false after reading a map, bgColor() is opaque black.
    bool hasBgColor() const { return m_hasBgColor; }

private:
    // Must run before readLook(), which uses the uuid that it sets.
    bool readKind(const QVariantMap &map);
    bool readLook(const QVariantMap &map);

    QString m_defaultName;
    TagType::Type m_tagType = TagType::Tag;
    TagDisplayType::Type m_tagDisplayType = TagDisplayType::Text;
    QString m_imageId;
    bool m_hasDefaultImage = true;
    QString m_color; ///< "#AARRGGBB"
    bool m_hasColor = true;
    QString m_bgColor;
    bool m_hasBgColor = true;
};
