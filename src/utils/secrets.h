#pragma once

#include <QVariantMap>

/// A copy of the settings that may be logged: each value whose name speaks of a password, PIN, key, token, secret or
/// DSN reads "hidden", in nested maps and lists too.
QVariantMap withoutSecrets(const QVariantMap &settings);
