#pragma once

#include <QBasicTimer>
#include <QElapsedTimer>
#include <QTimer>

/// The time that somebody else is given, to answer or to read the screen. Some device drivers, and the loading of a
/// theme, keep the event loop waiting for seconds, in which nothing is sent, read or drawn. When such a pause has taken
/// more than half of the time, this timer does not time out but runs once more.
class PatientTimer : public QTimer
{
public:
    using QTimer::QTimer;

    void start();
    void start(int milliseconds);
    void start(std::chrono::milliseconds time) { start(int(time.count())); }

protected:
    void timerEvent(QTimerEvent *event) override;

private:
    QBasicTimer m_pulse;
    QElapsedTimer m_sincePulse;
    bool m_wasHeldUp = false;
};
