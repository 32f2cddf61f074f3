/*
 * Writes out the member, getter, setter and change signal of a Qt property inside a QObject class.
 * The two public macros differ in whether Q_PROPERTY names a WRITE method and in what the setter
 * is called; the rest comes from a shared third macro. A change made through the setter is
 * compared, stored and then announced, so bindings in QML follow it, while setting an equal value
 * causes no signal and cannot keep two bound properties calling each other.
 */
#pragma once

#include <QObject>

/// A property that QML reads and C++ changes: member `m_name`, getter `name()`, signal `nameChanged(type)` and
/// the slot-like `update_name(value)`, which tells whether the value differed.
#define QML_READONLY_AUTO_PROPERTY(type, name)                                                                         \
    Q_PROPERTY(type name READ name NOTIFY name##Changed)                                                               \
    QML_AUTO_PROPERTY_MEMBERS(type, name, update_##name)

/// The same, which QML may also write; the setter is `set_name(value)`.
#define QML_WRITABLE_AUTO_PROPERTY(type, name)                                                                         \
    Q_PROPERTY(type name READ name WRITE set_##name NOTIFY name##Changed)                                              \
    QML_AUTO_PROPERTY_MEMBERS(type, name, set_##name)

// The type needs `==` and a default value: `{}` starts an int at 0 and a pointer at null. A type
// with a comma, such as QMap<int, int>, would be split into two macro arguments and needs an
// alias. With 3 stored, setting 3 returns false; setting 4 stores it, emits the signal with 4 and
// returns true. The member changes before the signal, so a slot that calls the getter sees the new
// value. A subclass that assigns the member directly emits nothing. The expansion ends in
// `private:`, which holds for the class lines after it.
#define QML_AUTO_PROPERTY_MEMBERS(type, name, setter)                                                                  \
public:                                                                                                                \
    type name() const                                                                                                  \
    {                                                                                                                  \
        return m_##name;                                                                                               \
    }                                                                                                                  \
    Q_INVOKABLE bool setter(type value)                                                                                \
    {                                                                                                                  \
        if (m_##name == value)                                                                                         \
            return false;                                                                                              \
        m_##name = value;                                                                                              \
        emit name##Changed(value);                                                                                     \
        return true;                                                                                                   \
    }                                                                                                                  \
Q_SIGNALS:                                                                                                             \
    void name##Changed(type name);                                                                                     \
                                                                                                                       \
protected:                                                                                                             \
    type m_##name{};                                                                                                   \
                                                                                                                       \
private:
