/*
 * Takes typed values out of a menu object and refuses those of another kind. The read functions,
 * and through them the units, rest on one exact comparison of types; only readNumber converts.
 */
#include "menuvalue.h"

#include <limits>

template <class T> static bool readExact(const QVariantMap &map, const QString &key, T &target)
{
    const auto entry = map.constFind(key);
    // The type ids must be equal, since QVariant by itself would turn the text "12" into a number.
    if (entry == map.cend() || entry->userType() != qMetaTypeId<T>())
        return false;
    target = entry->template value<T>();
    return true;
}

bool MenuValue::read(const QVariantMap &map, const QString &key, QString &target)
{
    return readExact(map, key, target);
}

bool MenuValue::read(const QVariantMap &map, const QString &key, bool &target)
{
    return readExact(map, key, target);
}

bool MenuValue::read(const QVariantMap &map, const QString &key, int &target)
{
    // Whole numbers are expected as qlonglong; a double is refused even when it has no fraction.
    qlonglong number = 0;
    if (!readExact(map, key, number))
        return false;
    // 5000000000 becomes 2147483647 instead of wrapping around.
    target = int(qBound<qlonglong>(std::numeric_limits<int>::min(), number, std::numeric_limits<int>::max()));
    return true;
}

bool MenuValue::read(const QVariantMap &map, const QString &key, QVariantList &target)
{
    return readExact(map, key, target);
}

bool MenuValue::read(const QVariantMap &map, const QString &key, QVariantMap &target)
{
    return readExact(map, key, target);
}

bool MenuValue::readUnits(const QVariantMap &map, const QString &key, int &target)
{
    if (!read(map, key, target))
        return false;
    // -3 becomes 0, and 250000 becomes 100000.
    target = qBound(0, target, maxUnits);
    return true;
}

bool MenuValue::readFilled(const QVariantMap &map, const QString &key, QString &target)
{
    // Read into a local text first, so an empty one does not overwrite the target.
    QString text;
    if (!readExact(map, key, text) || text.isEmpty())
        return false;
    target = text;
    return true;
}

bool MenuValue::readNumber(const QVariantMap &map, const QString &key, double &target)
{
    const auto entry = map.constFind(key);
    if (entry == map.cend())
        return false;
    target = entry->toDouble();
    return true;
}

bool MenuValue::isNull(const QVariant &value)
{
    return !value.isValid() || value.userType() == QMetaType::Nullptr;
}
