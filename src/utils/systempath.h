#pragma once

#include <QString>

/// Where one of the kiosk's fixed paths, such as "/etc/zet-iiko", lies on this machine. The environment variable
/// ZET_ROOT is put before it, so that a developer's kiosk keeps everything in one folder and needs no rights.
inline QString systemPath(const char *path)
{
    return qEnvironmentVariable("ZET_ROOT") + QLatin1String(path);
}
