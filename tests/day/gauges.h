#pragma once

#include <QMap>
#include <QVector>

#include <functional>

class Report;

double median(QVector<double> values);

/// What a process has used so far, as the kernel tells it.
struct Usage {
    static Usage of(qint64 process);

    double memory = 0; ///< resident, in MiB
    double files = 0;
    double processorTime = 0; ///< of all its threads, in milliseconds
};

/// What a visit took, and what the kiosk holds after it.
struct Reading {
    static Reading take(qint64 process, const std::function<void()> &visit);
    static Reading medianOf(const QVector<Reading> &visits);

    double memory = 0;
    double files = 0;
    double processorTime = 0;
    double wallTime = 0;
    double relativeTime = 0; ///< the processor time, in percent of what a fresh kiosk needs at the same moment
};

/// By the name of the theme.
using Readings = QMap<QString, Reading>;

/// Fails where memory, files or the relative time have grown by more than a tenth. The plain times are only shown.
void compare(const Readings &first, const Readings &last, Report &report);
