#pragma once

#include <QPrinter>

namespace veskfp
{

/// What CUPS knows about one printer and the kiosk's jobs on it. QPrinter only hands a job over: it calls itself idle
/// afterwards even if the queue is stopped or the service is dead.
class PrintQueue
{
public:
    PrintQueue() = default;
    explicit PrintQueue(const QString &printerName);

    /// Why a job would not come out now; empty when nothing speaks against it.
    QString problem() const;

    /// The name under which a job is handed over, to find it again.
    static QString newJobName();
    /// Asked right after QPrinter has ended a job: why the service did not take it, or empty.
    static QString lastRefusal();
    /// Idle once the job is printed, Active until then.
    QPrinter::PrinterState jobState(const QString &jobName) const;

private:
    QByteArray m_name;
};

} // namespace veskfp
