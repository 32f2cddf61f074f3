#pragma once

#include "counter.h"

#include <QRandomGenerator>

/// The back office asks for the refund of the last visit's order, and staff enter its code as often as it is wanted.
class RandomRefund : public QObject
{
public:
    RandomRefund(Counter &kiosk, quint32 seed);

    /// One request, until it is reported and the kiosk is idle again. False when the kiosk hangs.
    [[nodiscard]] bool run(int faults);

    /// The chart's states and the faults, in their order.
    QStringList story;

private:
    void breakSomething();
    void act();

    Counter &m_kiosk;
    QRandomGenerator m_random;
    int m_faultsToCome = 0;
    bool m_hasBegun = false;
    bool m_hasActed = false; ///< since the chart has moved last
};
