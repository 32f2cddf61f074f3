/*
 * Prints each line and flushes it at once, so that even a pipe has it if the run aborts later, and
 * counts the failures.
 */
#include "report.h"

#include <cstdio>

void Report::say(const QString &line) const
{
    std::puts(qUtf8Printable(line));
    std::fflush(stdout);
}

void Report::fail(const QString &line)
{
    ++m_failures;
    say("FAILED: " + line);
}

void Report::sayCounts() const
{
    for (auto count = m_counts.begin(); count != m_counts.end(); ++count)
        say(QStringLiteral("%1  %2").arg(count.value(), 6).arg(count.key()));
}
