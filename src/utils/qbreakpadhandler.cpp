#include "qbreakpadhandler.h"

#include "minidump.h"

#include <QDateTime>
#include <QDir>
#include <QRegularExpression>

#include <atomic>
#include <fcntl.h>
#include <unistd.h>

static constexpr int crashSignals[] = {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT, SIGTRAP};
static struct sigaction formerActions[NSIG];
static char dumpFile[PATH_MAX];

static void onCrash(int signal, siginfo_t *info, void *context)
{
    static std::atomic_flag isCrashing;
    while (isCrashing.test_and_set()) // another thread was first, and is about to end the program
        pause();

    // A stack can hold passwords, so the file is for its owner alone.
    const int file = open(dumpFile, O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file >= 0) {
        writeMinidump(file, *info, *static_cast<const ucontext_t *>(context));
        close(file);
    }
    // The program still ends by its signal, so that the service knows of the crash.
    for (const int crashSignal : crashSignals)
        sigaction(crashSignal, &formerActions[crashSignal], nullptr);
    raise(signal);
}

static void catchCrashes()
{
    static char spareStack[128 * 1024]; // an overflown stack has no room for the handler
    const stack_t stack{.ss_sp = spareStack, .ss_flags = 0, .ss_size = sizeof spareStack};
    sigaltstack(&stack, nullptr);

    struct sigaction action = {};
    action.sa_sigaction = onCrash;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    sigfillset(&action.sa_mask);
    for (const int signal : crashSignals)
        sigaction(signal, &action, &formerActions[signal]);
}

/// A kiosk that crashes at every start would fill its disk.
static void removeOldDumps(const QString &path)
{
    static const QRegularExpression name(QStringLiteral("^\\d{8}_\\d{6}_\\d+\\.dmp$"));
    QDir folder(path);
    const QStringList dumps = folder.entryList(QDir::Files, QDir::Time).filter(name); // the newest first
    for (const QString &dump : dumps.mid(10))
        folder.remove(dump);
}

void QBreakpadHandler::setDumpPath(const QString &folder)
{
    removeOldDumps(folder);
    const bool isWatching = dumpFile[0] != '\0';
    const QString start = QDateTime::currentDateTime().toString(QStringLiteral("yyyyMMdd_HHmmss"));
    const QString path = QStringLiteral("%1/%2_%3.dmp").arg(folder, start, QString::number(getpid()));
    qstrncpy(dumpFile, QFile::encodeName(path).constData(), sizeof dumpFile);
    if (!isWatching)
        catchCrashes();
}
