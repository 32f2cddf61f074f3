#pragma once

#include <QVariantMap>

/// Checked values of one object of the menu. A reader takes its keys in a fixed order and stops at the first bad one
/// with one critical line, so its keys form a chain:
///
///     const auto bad = [this](const char *field) {
///         qCCritical(ObjectsTag, "Bad value for Tag's %s (%s)", field, qUtf8Printable(m_uuid));
///         return false;
///     };
///     m_isValid = (read(map, QStringLiteral("menuIndex"), m_menuIndex) || bad("menuIndex"))
///         && (readFilled(map, QStringLiteral("name"), m_defaultName) || bad("name"));
///
/// A bad value leaves the target as it was.
namespace MenuValue
{

// The value must have exactly the kind of the target; a text is no number, and null is neither.
bool read(const QVariantMap &map, const QString &key, QString &target);
bool read(const QVariantMap &map, const QString &key, bool &target);
/// A whole number; one that is too large for the target is held at its limit.
bool read(const QVariantMap &map, const QString &key, int &target);
bool read(const QVariantMap &map, const QString &key, QVariantList &target);
bool read(const QVariantMap &map, const QString &key, QVariantMap &target);

/// More units of an option than any guest takes, and few enough to be added up as int. A menu may write "unlimited" as
/// the largest number that it knows.
constexpr int maxUnits = 100000;
/// A whole number of units, held between 0 and `maxUnits`.
bool readUnits(const QVariantMap &map, const QString &key, int &target);

/// A text that is not empty.
bool readFilled(const QVariantMap &map, const QString &key, QString &target);
/// The key must be there; what is no number counts as 0.
bool readNumber(const QVariantMap &map, const QString &key, double &target);

/// Missing or null. (QVariant::isNull() also takes an empty text for null.)
bool isNull(const QVariant &value);

} // namespace MenuValue
