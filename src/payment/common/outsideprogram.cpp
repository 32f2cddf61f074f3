#include "outsideprogram.h"

#include <algorithm>
#include <csignal>

#include <unistd.h>

using namespace std::chrono_literals;

static constexpr std::chrono::milliseconds startLimit = 30s;
/// Between the request to end and the kill: time to release the terminal.
static constexpr std::chrono::milliseconds grace = 2s;
/// The kiosk waits for the program, and its service ends a kiosk that has been silent for 20 minutes.
static constexpr std::chrono::seconds longestLimit = 15min;

OutsideProgram::OutsideProgram(QObject *parent)
    : QProcess(parent)
{
    connect(this, &QProcess::readyReadStandardOutput, this, [this] { emit printed(textOf(readAllStandardOutput())); });
    connect(this, &QProcess::readyReadStandardError, this, [this] { emit complained(textOf(readAllStandardError())); });
}

void OutsideProgram::setTimeLimit(const QVariant &seconds)
{
    const std::chrono::seconds limit(seconds.toLongLong());
    if (limit > 0s)
        m_timeLimit = std::min(limit, longestLimit);
}

OutsideProgram::End OutsideProgram::run(const QStringList &arguments)
{
    // One that hangs in a device driver survives the kill, and its end must not be taken for that of this run.
    if (state() != NotRunning && !waitForFinished(0))
        return End::NotStarted;
    setArguments(arguments);
    start();
    if (!waitForStarted(int(startLimit.count())))
        return End::NotStarted;

    m_processGroup = pid_t(processId());
    m_lastChance.setRemainingTime(m_timeLimit + grace);
    m_killed = false;
    if (waitForFinished(int(std::chrono::milliseconds(m_timeLimit).count())) && !m_killed)
        return End::Finished;
    stop();
    return End::TimedOut;
}

void OutsideProgram::setupChildProcess()
{
    ::setpgid(0, 0);
}

QString OutsideProgram::textOf(const QByteArray &output)
{
    // The waits of QProcess time out only in a pause of the output, which a program in a loop never makes.
    if (m_processGroup > 0 && m_lastChance.hasExpired()) {
        ::kill(-m_processGroup, SIGKILL);
        m_killed = true;
    }
    return QString::fromUtf8(output.constData());
}

void OutsideProgram::stop()
{
    if (m_processGroup <= 0)
        return;
    const QString reason = errorString();
    ::kill(-m_processGroup, SIGTERM);
    waitForFinished(int(grace.count()));
    ::kill(-m_processGroup, SIGKILL);
    waitForFinished(int(grace.count()));
    setErrorString(reason);
}
