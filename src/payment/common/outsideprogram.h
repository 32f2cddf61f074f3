#pragma once

#include <QDeadlineTimer>
#include <QProcess>
#include <QVariant>

#include <chrono>

/// A bank's program that serves the terminal and is run once for each operation, while the kiosk waits.
class OutsideProgram : public QProcess
{
    Q_OBJECT

public:
    enum class End { Finished, NotStarted, TimedOut };

    explicit OutsideProgram(QObject *parent);

    /// In seconds. There always is a limit: a setting that is no positive number counts as 120.
    void setTimeLimit(const QVariant &seconds);
    /// Blocks. A program that outlives its limit is stopped with all that it has started, or it could still charge
    /// the card and leave its answer for the next guest.
    End run(const QStringList &arguments);

signals:
    /// One block of output as it arrives, up to its first zero byte.
    void printed(const QString &text);
    void complained(const QString &text);

protected:
    void setupChildProcess() override;

private:
    QString textOf(const QByteArray &output);
    void stop();

    std::chrono::seconds m_timeLimit{120};
    pid_t m_processGroup = 0;
    QDeadlineTimer m_lastChance;
    bool m_killed = false;
};
