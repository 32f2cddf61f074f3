#pragma once

#include <QMap>
#include <QVector>

class Report;

double median(QVector<double> values);

/// What a process has used so far, as the kernel tells it.
struct Usage {
    static Usage of(qint64 process);

    double memory = 0; ///< resident, in MiB
    double files = 0;
    double processorTime = 0; ///< of all its threads, in milliseconds
};

/// The state of the kiosk in one theme: the medians over some visits that are all the same.
struct Reading {
    double memory = 0;
    double files = 0;
    double processorTime = 0;
    double wallTime = 0;
};

/// By the name of the theme.
using Readings = QMap<QString, Reading>;

/// Fails for each figure that has grown by more than a tenth. The wall time is only shown: it tells of the machine's
/// load.
void compare(const Readings &first, const Readings &last, Report &report);
