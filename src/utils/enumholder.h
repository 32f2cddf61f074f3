#pragma once

#include <QMetaEnum>
#include <QObject>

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
