#pragma once

#include "counter.h"

#include <QElapsedTimer>
#include <QRandomGenerator>

/// One guest who does whatever the screens allow while things go wrong around them, and then soon loses patience.
class RandomVisit : public QObject
{
public:
    RandomVisit(Counter &kiosk, quint32 seed);

    /// Until the guest has gone; then everything that was broken is mended. False when the kiosk hangs.
    [[nodiscard]] bool run();

    /// The chart's events and the faults, in their order.
    QStringList story;
    int faultCount = 0;
    /// In hundredths: what was still to be paid when the guest last chose how.
    qint64 shownSum = 0;

private:
    bool chance(int percent) { return m_random.bounded(100) < percent; }
    template <class T> T oneOf(std::initializer_list<T> values)
    {
        return values.begin()[m_random.bounded(int(values.size()))];
    }

    void onEvent(const QString &event);
    void breakSomething();
    void breakBackOffice();
    void breakPrinter();
    void changePrices();
    void discount(int percent);
    void mendEverything();

    void beginToWait();
    void act();
    void shop();
    void choosePayment();
    void answerHeldPayment();
    void losePatience();

    Counter &m_kiosk;
    QRandomGenerator m_random;
    QList<int> m_faultMoments; ///< counted in entries of states
    int m_moment = 0;
    QElapsedTimer m_waiting;
    int m_turnsWaited = 0;
    bool m_hasActed = false; ///< since the chart has moved last
    bool m_hasShopped = false;
    bool m_awaitsCoupon = false;
    bool m_isFree = false; ///< until the back office thinks again
    bool m_ignoresBaskets = false;
    bool m_holdsWithoutReference = false;
    QStringList m_soldOut;
    bool m_hasBegun = false;
    bool m_hasLeft = false;
};
