#pragma once

#include <QMetaEnum>

/// The key of a value, as it is written in the enumeration; null when the value has none.
template <class Enum> const char *enumName(Enum value)
{
    return QMetaEnum::fromType<Enum>().valueToKey(int(value));
}
