#include "gauges.h"

#include "report.h"

#include <QDir>
#include <QFile>

#include <ctime>
#include <unistd.h>

static const double allowedGrowth = 1.1;

double median(QVector<double> values)
{
    std::sort(values.begin(), values.end());
    return (values.value(values.size() / 2) + values.value((values.size() - 1) / 2)) / 2;
}

Reading Reading::summaryOf(const QVector<Reading> &visits)
{
    const auto sorted = [&visits](double Reading::*figure) {
        QVector<double> values;
        for (const Reading &visit : visits)
            values.append(visit.*figure);
        std::sort(values.begin(), values.end());
        return values;
    };
    const int quartile = visits.size() / 4;
    return {median(sorted(&Reading::memory)), median(sorted(&Reading::files)),
            sorted(&Reading::processorTime)[quartile], sorted(&Reading::wallTime)[quartile]};
}

Usage Usage::of(qint64 process)
{
    const QDir folder(QStringLiteral("/proc/%1").arg(process));
    QFile pages(folder.filePath("statm"));
    clockid_t clock;
    timespec time;
    if (!pages.open(QIODevice::ReadOnly) || clock_getcpuclockid(pid_t(process), &clock) || clock_gettime(clock, &time))
        return {};
    return {.memory = pages.readAll().split(' ').value(1).toDouble() * getpagesize() / (1024 * 1024),
            .files = double(
                QDir(folder.filePath("fd")).entryList(QDir::AllEntries | QDir::System | QDir::NoDotAndDotDot).size()),
            .processorTime = double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6};
}

void compare(const Readings &first, const Readings &last, Report &report)
{
    static const std::pair<const char *, double Reading::*> figures[] = {{"MiB", &Reading::memory},
                                                                         {"files", &Reading::files},
                                                                         {"processor ms", &Reading::processorTime},
                                                                         {"wall ms", &Reading::wallTime}};
    for (const QString &theme : first.keys()) {
        QString line = theme.leftJustified(7);
        QStringList grown;
        for (const auto &[name, figure] : figures) {
            const double before = first[theme].*figure;
            const double after = last[theme].*figure;
            line += QString::asprintf(" | %s %4.0f -> %4.0f (%+5.1f %%)", name, before, after,
                                      (after / before - 1) * 100);
            if (figure != &Reading::wallTime && !(after > 0 && after <= before * allowedGrowth))
                grown.append(name);
        }
        report.say(line);
        if (!grown.isEmpty())
            report.fail(theme + ": grown by more than a tenth: " + grown.join(", "));
    }
}
