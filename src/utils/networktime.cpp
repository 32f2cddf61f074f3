#include "networktime.h"

#include <sys/sysinfo.h>
#include <sys/timex.h>

NetworkTime networkTime()
{
    // The kernel's estimate of the clock's error is at its limit of 16 s until a time service sets the clock.
    timex clock = {};
    if (adjtimex(&clock) >= 0 && clock.maxerror < 16'000'000)
        return NetworkTime::Kept;
    struct sysinfo machine = {};
    return sysinfo(&machine) == 0 && machine.uptime < 10L * 60 ? NetworkTime::Awaited : NetworkTime::None;
}
