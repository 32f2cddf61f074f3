#pragma once

#include "books.h"
#include "gauges.h"
#include "killer.h"
#include "report.h"
#include "restaurant.h"
#include "visit.h"

#include <QRandomGenerator>

/// The course of the day, in tenths of its visits:
///
///     0 to 1      the first process; then the first readings
///     1 to 5      kills; the last of them starts the process that lives until the end
///     5 to 6      that process's own first stretch; then its readings
///     6 to 10     and the last readings
///
/// Menu, stop list, theme and shift change and links are lost all day long.
class WorkDay
{
public:
    /// The log, and a picture of each guest who got stuck, are left in `folder`.
    WorkDay(int visits, quint32 seed, const QString &folder);

    /// Gives the program's exit code.
    int run();

private:
    void serveUntil(int visit, bool withKills);
    void serve(const Wish &wish, bool isKilled = false);
    void refund();
    void disturb();
    void changeTheme(int index);
    void changeShift();
    Readings takeReadings();
    void restart();
    void recover(const QString &what);
    int conclude(const Readings &first, const Readings &ownFirst, const Readings &last);
    const Route &route() const { return routes()[m_theme]; }

    const int m_visits;
    const QString m_folder;
    QRandomGenerator m_random;
    Report m_report;
    Restaurant m_restaurant{m_folder};
    Books m_books{m_restaurant, m_report};
    Killer m_killer{m_restaurant};
    QElapsedTimer m_time;
    int m_visit = 0;
    int m_lastStart = 0; ///< the visit after which the present process was started
    int m_theme = 0;
    bool m_areFriesSold = true;
};
