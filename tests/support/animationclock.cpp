/*
 * Drives Qt's animations from a 50 ms timer, by a time that is what has really passed plus
 * whatever was skipped.
 */
#include "animationclock.h"

AnimationClock::AnimationClock()
{
    m_ticks.setInterval(50);
    connect(&m_ticks, &QTimer::timeout, this, &AnimationClock::advance);
    m_time.start();
    install();
}

void AnimationClock::skip(int milliseconds)
{
    if (!isRunning())
        return;
    m_skipped += milliseconds;
    advance();
}

void AnimationClock::hold(bool isHeld)
{
    // Banked before the restart and the new flag, so that the time neither jumps nor falls back.
    m_skipped = elapsed();
    m_time.start();
    m_isHeld = isHeld;
}

void AnimationClock::start()
{
    m_skipped = 0;
    m_time.start();
    m_ticks.start();
    QAnimationDriver::start();
}

void AnimationClock::stop()
{
    m_ticks.stop();
    QAnimationDriver::stop();
}
