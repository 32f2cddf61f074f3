#pragma once

#include <QObject>

namespace SettingsEnums
{
Q_NAMESPACE

/// Which scanned goods go straight into the basket.
enum class ScanQuickAddMode { No, Simple, Sufficient };
Q_ENUM_NS(ScanQuickAddMode)

} // namespace SettingsEnums
