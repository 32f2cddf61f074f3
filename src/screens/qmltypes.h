#pragma once

/// Makes the kiosk's classes and enumerations known to QML. Further calls do nothing.
void registerQmlTypes();
