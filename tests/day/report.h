#pragma once

#include <QMap>
#include <QString>

/// What the day prints, and whether it has passed.
class Report
{
public:
    void say(const QString &line) const;
    void fail(const QString &line);
    /// Adds one to a figure of the summary.
    void count(const QString &what) { ++m_counts[what]; }
    void sayCounts() const;

    int failures() const { return m_failures; }

private:
    QMap<QString, int> m_counts;
    int m_failures = 0;
};
