/*
 * Starts the program: it reads the options, sets up logging, creates the two machines, then the Qt
 * application, the core and its screens, and runs the event loop. The message handler is installed
 * before logStart() writes the first lines. Core receives the machines, the debug flag and the
 * event spy, and Screens is built on Core, so it is destroyed before it.
 */
#include "commit.h"
#include "core.h"
#include "diemaschine.h"
#include "loyaltymachine.h"
#include "messagehandler.h"
#include "qbreakpadhandler.h"
#include "screens.h"
#include "shutdown.h"
#include "uieventspy.h"
#include "watchdog.h"

#include <QCommandLineParser>
#include <QGuiApplication>

#include <cstring>
#include <unistd.h>

/// Ends the program after the help, the version or a wrong option, for which it needs no screen.
static bool readDebugOption(int argc, char *argv[])
{
    // Qt allows one application object at a time; this one ends with the function, before main()
    // creates the QGuiApplication.
    const QCoreApplication application(argc, argv);
    QCommandLineParser parser;
    parser.addHelpOption();
    parser.addVersionOption();
    parser.addOptions({{{"m", "mode"}, "Enable demo/preorder/retail mode", "mode"},
                       {{"d", "debug"}, "Enable debug true/false", "debug"},
                       {{"p", "platform"}, "Forward platform", "platformForward"}});
    parser.process(application);
    // Only the exact text "true" turns debug on; "1" or "TRUE" leaves it off.
    return parser.value("debug") == QLatin1String("true");
}

// Filters only the list that the option parser sees, where an unknown option ends the program.
// QGuiApplication later gets argv itself.
static std::vector<char *> withoutQmlDebugger(int argc, char *argv[])
{
    std::vector<char *> arguments(argv, argv + argc);
    std::erase_if(arguments, [](const char *argument) { return std::strstr(argument, "-qmljsdebugger"); });
    return arguments;
}

static void logStart()
{
    qInfo("Starting ZET version %s", qUtf8Printable(QCoreApplication::applicationVersion()));
    qInfo().noquote() << "Boot ID:" << QSysInfo::bootUniqueId();
    qInfo().noquote() << "Device name:" << QSysInfo::prettyProductName();
    qInfo().noquote() << "Device type:" << QSysInfo::productType();
    qInfo().noquote() << "Device version:" << QSysInfo::productVersion();
}

int main(int argc, char *argv[])
{
    // Name and version must be set before the options are parsed, since --version prints them and
    // exits.
    QCoreApplication::setApplicationName(QStringLiteral("ZET-Core"));
    QCoreApplication::setApplicationVersion(QStringLiteral(ZET_VERSION "." ZET_COMMIT));
    // Qt heeds this only before the QGuiApplication exists.
    QCoreApplication::setAttribute(Qt::AA_EnableHighDpiScaling);
    std::vector<char *> ownArguments = withoutQmlDebugger(argc, argv);
    const bool debug = readDebugOption(int(ownArguments.size()), ownArguments.data());

    installMessageHandler();
    logStart();

    // Never deleted: they are older than the application, which their timers need.
    static auto *const machine = new DieMaschine;
    static auto *const loyaltyMachine = new LoyaltyMachine;

    QGuiApplication application(argc, argv);
    UIEventSpy spy;
    application.installEventFilter(&spy);
    reportToWatchdog();
    QTimer::singleShot(0, &application, setupUnixSignalHandlers);
    qDebug() << "Debug:" << debug;
    QBreakpadHandler::setDumpPath(QCoreApplication::applicationDirPath());

    Core core(machine, loyaltyMachine, debug, &spy);
    const Screens screens(core);
    if (!screens.window())
        return -1;
    if (core.isValid())
        QObject::connect(&spy, &UIEventSpy::appQuit, &application, shutDownManually);
    const int code = application.exec();
    // The service starts only a program that has ended, and a vendor's library may hang while its driver is deleted.
    alarm(60);
    return code;
}
