#pragma once

#include <QObject>

namespace veskfp
{

// A namespace can have its Q_NAMESPACE in one file only, so the enumerations lie in inline ones of their own.
inline namespace veskfp_3
{
Q_NAMESPACE

/// How a marked product is checked before it is sold.
enum class MarkingType : qint32 { None = 0, OSU = 1, Permissive = 2 };
Q_ENUM_NS(MarkingType)

// Properties and QVariants name the type without the inner namespace.
inline const int markingTypeId = qRegisterMetaType<MarkingType>("veskfp::MarkingType");
} // namespace veskfp_3

inline namespace veskfp_4
{
Q_NAMESPACE

/// What a fiscal device can do with marked products.
enum class MarkingSupport : qint32 { None = 0, OSU = 1, Permissive = 2, Full = 3 };
Q_ENUM_NS(MarkingSupport)
} // namespace veskfp_4

} // namespace veskfp
