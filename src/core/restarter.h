#pragma once

#include "systempath.h"

#include <QJsonObject>
#include <QMap>
#include <QTimer>

class DieMaschine;

/// Brings the kiosk back into service when only a restart can: it ends the program, and the kiosk's service starts it
/// again. A restart may not help, so each one in a row waits twice as long. Started by hand, the program stays.
///
/// It needs nothing but the chart, so that it also works behind the page of a fatal error.
class Restarter : public QObject
{
    Q_OBJECT

public:
    /// Is there only from one run to the next, and lies in memory: the disk may be full.
    static inline QString noteFile = systemPath("/run/zet-iiko.restart");

    Restarter(const DieMaschine *machine, QObject *parent);

    /// Whether the back office has still to be told of a trouble. Not, for once, if it was before the restart.
    bool isNews(const QString &message);

    /// What the link has handed on to this run. It is handed on again unless it is replaced on `restarting()`.
    QJsonObject unfinished;

signals:
    void restarting();

private:
    int longestWait() const;
    bool isAtWork() const;
    bool isTooEarly() const;
    void onStateChanged();
    void onTimeout();
    void restart();

    const DieMaschine *const m_machine;
    /// Runs out when the kiosk has been stuck, or well again, for long enough.
    QTimer m_timer{this};
    QTimer m_lostLinkTimer{this}; ///< runs while a link that was lost may come back by itself
    int m_minutes = 1; ///< until the next restart; grows until an order is placed
    int m_longestWait = 0; ///< in minutes; 0 unless the kiosk is stuck
    QMap<QString, bool> m_told; ///< since the trouble began; true if only earlier runs have told it
    bool m_wasAdmitted = false; ///< by the back office
    bool m_isOrderLost = false; ///< the last one, which the back office has not taken
};
