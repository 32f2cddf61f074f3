#pragma once

#include <QMetaEnum>

namespace veskfp
{

/// Turns the names of `T::DeviceType`, which stand in the settings, into values and back.
template <class T> class MetaHelper
{
public:
    static inline const QMetaEnum deviceTypesEnum
        = T::staticMetaObject.enumerator(T::staticMetaObject.indexOfEnumerator("DeviceType"));
};

} // namespace veskfp
