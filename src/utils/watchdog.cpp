#include "watchdog.h"

#include <QCoreApplication>
#include <QTimer>

#include <systemd/sd-daemon.h>

void reportToWatchdog()
{
    uint64_t limit = 0; // in microseconds
    if (sd_watchdog_enabled(0, &limit) <= 0) // started by hand
        return;
    auto *timer = new QTimer(qApp);
    QObject::connect(timer, &QTimer::timeout, [] { sd_notify(0, "WATCHDOG=1"); });
    // So often that a driver may block the event loop for nearly the whole limit, whenever it begins.
    timer->start(int(limit / 1000 / 20));
}
