/*
 * Gives every reason a bit of its own, so that several can hold at once in one DisabledReasons
 * value: 2 | 64 is 66.
 */
#pragma once

#include <QFlags>
#include <QMetaType>

/// Why the kiosk serves no guests.
enum DisabledReason {
    BlockedFromPos = 1,
    MenuParseError = 2,
    SettingsMismatch = 4,
    PluginInternalError = 8,
    AuthorizeError = 16,
    FiscalPrinterConnectionError = 32,
    FiscalPrinterError = 64
};
Q_DECLARE_FLAGS(DisabledReasons, DisabledReason)
Q_DECLARE_OPERATORS_FOR_FLAGS(DisabledReasons)
Q_DECLARE_METATYPE(DisabledReason)
