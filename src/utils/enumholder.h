#pragma once

#include <QMetaEnum>
#include <QObject>
#include <QStringList>

#include <optional>

/// The value whose key is exactly this name. (QMetaEnum::keyToValue() also takes "Type::Key".)
template <class Enum>
std::optional<Enum> enumFromName(const QString &name, const QMetaEnum &metaEnum = QMetaEnum::fromType<Enum>())
{
    for (int i = 0; i < metaEnum.keyCount(); ++i) {
        if (name == QLatin1String(metaEnum.key(i)))
            return Enum(metaEnum.value(i));
    }
    return {};
}

/// All key names in their order, for a message that lists what could have been given.
inline QString enumNames(const QMetaEnum &metaEnum)
{
    QStringList names;
    for (int i = 0; i < metaEnum.keyCount(); ++i)
        names.append(QString::fromLatin1(metaEnum.key(i)));
    return names.join(QLatin1String(", "));
}

/// Makes a class that has Q_GADGET the holder of one enumeration `Type`. `TypeMetaEnum` turns its key names into
/// values and back.
#define ENUM_HOLDER(...)                                                                                               \
public:                                                                                                                \
    enum Type { __VA_ARGS__ };                                                                                         \
    Q_ENUM(Type)                                                                                                       \
    static inline const QMetaEnum TypeMetaEnum = QMetaEnum::fromType<Type>();                                          \
                                                                                                                       \
private:

/// The same for flags: `Flag`, `Flags` and `FlagsMetaEnum`.
#define FLAGS_HOLDER(...)                                                                                              \
public:                                                                                                                \
    enum Flag { __VA_ARGS__ };                                                                                         \
    Q_DECLARE_FLAGS(Flags, Flag)                                                                                       \
    Q_FLAG(Flags)                                                                                                      \
    static inline const QMetaEnum FlagsMetaEnum = QMetaEnum::fromType<Flags>();                                        \
                                                                                                                       \
private:
