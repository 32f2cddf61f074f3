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

/// What a visit took, and what the kiosk holds after it.
struct Reading {
    /// Of visits that are all the same: the medians, but of the times the lower quartiles. Other programs on the
    /// machine slow some visits down; what has piled up in the kiosk slows them all.
    static Reading summaryOf(const QVector<Reading> &visits);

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
