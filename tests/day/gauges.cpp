/*
 * Measures what a process uses and judges whether it has grown. Reading::take looks at the process
 * before and after a visit, medianOf condenses several visits into one Reading, and compare sets
 * the first against the last for each theme. The figures table drives both of these, so a figure
 * added there is condensed and printed too. take leaves relativeTime at 0, and it has to be filled
 * in before compare, which fails a judged figure of 0.
 */
#include "gauges.h"

#include "report.h"

#include <QDir>
#include <QElapsedTimer>
#include <QFile>

#include <ctime>
#include <unistd.h>

static const double allowedGrowth = 1.1;

static const struct Figure {
    const char *name;
    double Reading::*value;
    bool isJudged;
} figures[] = {{"MiB", &Reading::memory, true},
               {"files", &Reading::files, true},
               {"% of a fresh kiosk's time", &Reading::relativeTime, true},
               {"processor ms", &Reading::processorTime, false},
               {"wall ms", &Reading::wallTime, false}};

double median(QVector<double> values)
{
    std::sort(values.begin(), values.end());
    // Four values average those at 1 and 2, three take the one at 1 twice, and an empty list gives
    // 0.
    return (values.value(values.size() / 2) + values.value((values.size() - 1) / 2)) / 2;
}

Reading Reading::take(qint64 process, const std::function<void()> &visit)
{
    const Usage before = Usage::of(process);
    QElapsedTimer time;
    time.start();
    visit();
    const Usage after = Usage::of(process);
    return {after.memory, after.files, after.processorTime - before.processorTime, double(time.elapsed())};
}

Reading Reading::medianOf(const QVector<Reading> &visits)
{
    Reading result;
    for (const Figure &figure : figures) {
        QVector<double> values;
        for (const Reading &visit : visits)
            values.append(visit.*figure.value);
        result.*figure.value = median(values);
    }
    return result;
}

Usage Usage::of(qint64 process)
{
    const QDir folder(QStringLiteral("/proc/%1").arg(process));
    QFile pages(folder.filePath("statm"));
    clockid_t clock;
    timespec time;
    if (!pages.open(QIODevice::ReadOnly) || clock_getcpuclockid(pid_t(process), &clock) || clock_gettime(clock, &time))
        return {};
    // The second number in statm counts resident pages: 51200 of 4096 bytes make 200 MiB.
    // QDir::System is needed because the descriptors of sockets and pipes look like broken links,
    // which would otherwise be left out.
    return {.memory = pages.readAll().split(' ').value(1).toDouble() * getpagesize() / (1024 * 1024),
            .files = double(
                QDir(folder.filePath("fd")).entryList(QDir::AllEntries | QDir::System | QDir::NoDotAndDotDot).size()),
            .processorTime = double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6};
}

void compare(const Readings &first, const Readings &last, Report &report)
{
    for (const QString &theme : first.keys()) {
        QString line = theme.leftJustified(7);
        QStringList grown;
        for (const auto &[name, figure, isJudged] : figures) {
            const double before = first[theme].*figure;
            const double after = last[theme].*figure;
            line += QString::asprintf(" | %s %4.0f -> %4.0f (%+5.1f %%)", name, before, after,
                                      (after / before - 1) * 100);
            // 200 MiB may become 220, but 221 fails. A theme that is missing from last reads as
            // zeros and fails as well.
            if (isJudged && !(after > 0 && after <= before * allowedGrowth))
                grown.append(name);
        }
        report.say(line);
        if (!grown.isEmpty())
            report.fail(theme + ": grown by more than a tenth: " + grown.join(", "));
    }
}
