#pragma once

#include <QTimer>

#include <chrono>

/// Makes the timer fire once for each start. By its name it is found among the children of its parent.
inline void setUpSingleShot(QTimer &timer, const char *name, std::chrono::milliseconds interval = {})
{
    timer.setObjectName(QLatin1String(name));
    timer.setSingleShot(true);
    timer.setInterval(interval);
}
