/*
 * A 200 ms pulse measures the gaps between timer events. A gap above 1000 ms and above half the
 * interval makes the next timeout start the whole interval anew: at 30000 ms, the gap must exceed
 * 15000.
 */
#include "patienttimer.h"

#include <QTimerEvent>

static constexpr int pulseInterval = 200;
/// Of an event loop that is merely busy.
static constexpr int longestUsualPause = 1000;

void PatientTimer::start()
{
    m_wasHeldUp = false;
    m_sincePulse.start();
    m_pulse.start(pulseInterval, this);
    QTimer::start();
}

void PatientTimer::start(int milliseconds)
{
    setInterval(milliseconds);
    start();
}

void PatientTimer::timerEvent(QTimerEvent *event)
{
    if (m_pulse.isActive() && m_sincePulse.restart() > qMax(longestUsualPause, interval() / 2))
        m_wasHeldUp = true;

    if (!isActive())
        m_pulse.stop();
    else if (event->timerId() == timerId() && m_wasHeldUp)
        start();
    else
        QTimer::timerEvent(event);
}
