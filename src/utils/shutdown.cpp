/*
 * Ends the event loop on a Unix signal or by hand. For a signal, the handler writes one byte into
 * a pipe, a notifier on its other end wakes the event loop, and the rest happens there as ordinary
 * code. The manual way first asks systemctl to stop two services and blocks the caller meanwhile.
 */
#include "shutdown.h"

#include <QCoreApplication>
#include <QDebug>
#include <QProcess>
#include <QSocketNotifier>

#include <cerrno>
#include <csignal>
#include <fcntl.h>
#include <unistd.h>

// A signal handler may neither log nor touch the event loop, so it only puts its signal into this pipe.
static int signalPipe[2] = {-1, -1};

static void passOn(char signal)
{
    // The handler may interrupt code that is just about to read errno, so write() must not leave
    // its own value there.
    const int error = errno;
    [[maybe_unused]] const ssize_t written = write(signalPipe[1], &signal, 1); // a full pipe holds a signal already
    errno = error;
}

static void intSignalHandler(int)
{
    passOn(SIGINT);
}

static void termSignalHandler(int)
{
    passOn(SIGTERM);
}

static void onSignal()
{
    char signal = 0;
    if (read(signalPipe[0], &signal, 1) != 1)
        return;
    qCritical("%s", signal == SIGINT ? "Interrupt signal received (ctrl+c)" : "Termination signal received");
    QCoreApplication::exit(0);
}

static bool install(int signal, void (*handler)(int))
{
    struct sigaction action = {};
    action.sa_handler = handler;
    action.sa_flags = SA_RESTART;
    sigemptyset(&action.sa_mask);
    return sigaction(signal, &action, nullptr) == 0;
}

int setupUnixSignalHandlers()
{
    // Non-blocking, so that a full pipe cannot hang the handler. Needed before the handlers are
    // installed, as they write to it.
    if (pipe2(signalPipe, O_CLOEXEC | O_NONBLOCK) != 0)
        return 1;
    // Needs the application object, which becomes its parent.
    auto *notifier = new QSocketNotifier(signalPipe[0], QSocketNotifier::Read, qApp);
    QObject::connect(notifier, &QSocketNotifier::activated, qApp, onSignal);
    if (!install(SIGINT, intSignalHandler))
        return 1;
    return install(SIGTERM, termSignalHandler) ? 0 : 2;
}

static QByteArray systemctl(const char *command, const QString &service)
{
    QProcess process;
    process.start(QStringLiteral("systemctl"), {QLatin1String(command), service});
    // Waits up to 30 seconds for each command. If systemctl cannot be started, the output is
    // empty, and stopService() takes the service for inactive.
    process.waitForFinished(30000);
    return process.readAllStandardOutput().trimmed();
}

static void stopService(const QString &name)
{
    qInfo("Trying to stop as %s service", qUtf8Printable(name));
    qInfo() << "Getting" << name << "service status";
    if (systemctl("is-active", name) != "active") {
        qInfo() << "Service" << name << "is not active";
        return;
    }
    qInfo() << "Service" << name << "is active, trying to stop";
    systemctl("stop", name);
}

void shutDownManually()
{
    qInfo("Manual shutdown initiated");
    stopService(QStringLiteral("zet-iiko"));
    stopService(QStringLiteral("xzet-iiko"));
    qInfo("Requesting quit");
    QCoreApplication::quit();
}
