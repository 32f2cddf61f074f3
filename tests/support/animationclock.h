#pragma once

#include <QAnimationDriver>
#include <QElapsedTimer>
#include <QTimer>

/// The clock of the screens' animations. It runs like any other, and can be put forward.
class AnimationClock : public QAnimationDriver
{
public:
    AnimationClock();
    qint64 elapsed() const override { return (m_isHeld ? 0 : m_time.elapsed()) + m_skipped; }
    void skip(int milliseconds);
    /// While it is held, only `skip()` moves it.
    void hold(bool isHeld);

private:
    void start() override;
    void stop() override;

    QTimer m_ticks;
    QElapsedTimer m_time;
    qint64 m_skipped = 0;
    bool m_isHeld = false;
};
