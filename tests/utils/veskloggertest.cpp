/*
 * Tests the logger from outside: the program starts itself again as a child process that logs
 * through VeskLogger, then compares the child's console output and log files with what is
 * expected. main() chooses the role by the "--kiosk" argument. In the test role, a test writes
 * logger.ini into a fresh temporary folder, calls runKiosk() with a task name and then looks at
 * what the child left behind. In the child role, the free function runKiosk() points the logger at
 * that file, runs the named task and waits in an event loop until its standard input closes.
 */
#include "vesklogger.h"
#include "eventserver.h"

#include <QLoggingCategory>
#include <QProcess>
#include <QRegularExpression>
#include <QSocketNotifier>
#include <QTemporaryDir>
#include <QTest>
#include <QThread>

#include <unistd.h>

// The logger is made once in a process, so each test starts this program again as a small kiosk.

static void handleMessage(QtMsgType type, const QMessageLogContext &context, const QString &message)
{
    const VeskLogger::LogLevel level = type == QtCriticalMsg ? VeskLogger::Error
        : type == QtWarningMsg                               ? VeskLogger::Warning
        : type == QtInfoMsg                                  ? VeskLogger::Info
                                                             : VeskLogger::Debug;
    VeskLogger::inst().log(level, message, context);
}

static void logEachLevel()
{
    const QMessageLogContext context("core.cpp", 118, "void Core::update()", "zet.core");
    // The place markers show whether the logger puts texts together with QString::arg: "%1 of %2"
    // must come out unchanged.
    VeskLogger::inst().log(VeskLogger::Debug, "%1 of %2", context);
    // Text beyond ASCII must come out as UTF-8 although the child runs with LC_ALL=C.
    VeskLogger::inst().log(VeskLogger::Info, "Чек", context);
    VeskLogger::inst().log(VeskLogger::Warning, "low paper", context);
    VeskLogger::inst().log(VeskLogger::Error, "no paper", context);
    // The empty context has no category, function or line, so this line must come out without
    // those fields.
    VeskLogger::inst().log(VeskLogger::Fatal, "no printer", {});
}

static void logByRules()
{
    // The second argument is the lowest level enabled while no rule matches, so by default "quiet
    // debug" is dropped before it reaches handleMessage().
    const QLoggingCategory loud("zet.loud", QtDebugMsg);
    const QLoggingCategory quiet("zet.quiet", QtInfoMsg);
    qCDebug(loud, "loud debug");
    qCInfo(loud, "loud info");
    qCDebug(quiet, "quiet debug");
}

static void logAfterCleanUp()
{
    qInfo("before");
    QDir(QFileInfo(VeskLogger::settingsPath).path() + "/var").removeRecursively();
    qInfo("after");
}

static void logFromThreads()
{
    std::vector<std::unique_ptr<QThread>> threads;
    for (int i = 0; i < 8; ++i) {
        threads.emplace_back(QThread::create([i] {
            // Eight threads with 100 lines each make the 800 that the test counts; the 500 dots
            // make the lines long, so that mixed or cut ones show up.
            for (int j = 0; j < 100; ++j)
                qWarning("thread %d line %d %s", i, j, QByteArray(500, '.').constData());
        }));
        threads.back()->start();
    }
    // Destroying a QThread that still runs ends the program, and the task must not return before
    // each line is logged.
    for (const auto &thread : threads)
        thread->wait();
}

static int runKiosk(int argc, char **argv)
{
    QCoreApplication::setApplicationName("ZET-Core");
    {
        // This object is gone at the end of the block, so the logger is made and the task runs
        // while no application exists.
        const QCoreApplication commandLine(argc, argv);
        const QLoggingCategory early("zet.early"); // makes Qt read its rules, too early
    }
    // Must come before the first inst(), because the logger is made once and takes its settings
    // from this path.
    VeskLogger::settingsPath = argv[2];
    VeskLogger::inst();
    qInstallMessageHandler(handleMessage);
    const std::map<QByteArray, void (*)()> tasks{
        {"levels", logEachLevel}, {"rules", logByRules}, {"threads", logFromThreads}, {"clean-up", logAfterCleanUp}};
    // An unknown task name makes at() throw; nothing catches it, so the process ends abnormally
    // and the test gets "the kiosk failed".
    tasks.at(argv[3])();

    QCoreApplication application(argc, argv);
    // Standard input becomes readable when the test closes its end, which quits the loop; until
    // then the loop runs and events can be sent.
    QSocketNotifier inputClosed(STDIN_FILENO, QSocketNotifier::Read);
    QObject::connect(&inputClosed, &QSocketNotifier::activated, &application, &QCoreApplication::quit);
    return QCoreApplication::exec();
}

static QByteArray withoutTime(const QByteArray &text)
{
    static const QRegularExpression time("\\[\\d{4}\\.\\d\\d\\.\\d\\d\\|\\d\\d:\\d\\d:\\d\\d\\]");
    return QString::fromUtf8(text).replace(time, "[TIME]").toUtf8();
}

class VeskLoggerTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void writesLines();
    void fillsSettingsFile();
    void obeysLevelsAndRules_data();
    void obeysLevelsAndRules();
    void takesLinesFromManyThreads();
    void keepsNewestFiles_data();
    void keepsNewestFiles();
    void hidesFilesFromOthers();
    void startsWithBadSettings();
    void makesItsDefaultFolderAgain();
    void sendsEventsLoggedBeforeApplication();

private:
    void configure(const QByteArray &settings);
    // The default condition holds at once, so the child is told to quit right after its start;
    // pass another one if it must stay alive until something has happened here.
    QByteArray runKiosk(
        const QString &task, const std::function<bool()> &finished = [] { return true; });
    QByteArray read(const QString &name) const;
    void write(const QString &name, const QByteArray &text) const;
    QStringList logFiles() const { return QDir(m_dir->filePath("log/kiosk")).entryList(QDir::Files, QDir::Name); }

    std::unique_ptr<QTemporaryDir> m_dir;
};

void VeskLoggerTest::init()
{
    // Qt Test calls init() before each test and each data row, and the assignment deletes the
    // former folder, so no row sees the files of another.
    m_dir = std::make_unique<QTemporaryDir>();
    configure("");
}

void VeskLoggerTest::configure(const QByteArray &settings)
{
    // The text stops inside [File], so the added settings can go on with its keys, such as
    // "maxSize=1000", or open another section.
    write("logger.ini", "[File]\ndirectory=" + m_dir->filePath("log/kiosk").toUtf8() + '\n' + settings);
}

void VeskLoggerTest::write(const QString &name, const QByteArray &text) const
{
    QFile file(m_dir->filePath(name));
    QVERIFY(QDir().mkpath(QFileInfo(file).path()));
    QVERIFY(file.open(QIODevice::WriteOnly));
    QCOMPARE(file.write(text), text.size());
}

QByteArray VeskLoggerTest::read(const QString &name) const
{
    QFile file(m_dir->filePath(name));
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

/// Runs the task and returns what came on the console, with "TIME" in place of the time.
QByteArray VeskLoggerTest::runKiosk(const QString &task, const std::function<bool()> &finished)
{
    QProcess kiosk;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("LC_ALL", "C"); // as a service without a locale
    environment.insert("ZET_ROOT", m_dir->path());
    kiosk.setProcessEnvironment(environment);
    kiosk.setStandardErrorFile(m_dir->filePath("errors"));
    kiosk.start(QCoreApplication::applicationFilePath(), {"--kiosk", m_dir->filePath("logger.ini"), task});
    // Waiting runs the event loop of this process for at most 20 seconds, so an EventServer living
    // here can answer the child.
    const bool done = QTest::qWaitFor(finished, 20000);
    // Tells the child to quit; without it waitForFinished() would run into its time limit.
    kiosk.closeWriteChannel();
    if (!done || !kiosk.waitForFinished() || kiosk.exitStatus() != QProcess::NormalExit || kiosk.exitCode() != 0)
        return "the kiosk failed: " + read("errors");
    return withoutTime(kiosk.readAllStandardOutput());
}

void VeskLoggerTest::writesLines()
{
    const QByteArray console = runKiosk("levels");

    QCOMPARE(console,
             QByteArray("\033[90m[TIME][ DEBUG ][zet.core] void Core::update():118: %1 of %2\033[0m\n"
                        "\033[32m[TIME][ INFO  ][zet.core] void Core::update():118: Чек\033[0m\n"
                        "\033[33m[TIME][WARNING][zet.core] void Core::update():118: low paper\033[0m\n"
                        "\033[31m[TIME][ ERROR ][zet.core] void Core::update():118: no paper\033[0m\n"
                        "\033[1;31m[TIME][ FATAL ] no printer\033[0m\n"));
    QCOMPARE(logFiles().size(), 1);
    QVERIFY(QRegularExpression("^ZET-Core_\\d{8}_\\d{6}\\.log$").match(logFiles().first()).hasMatch());
    const QString withoutColours = QString::fromUtf8(console).remove(QRegularExpression("\033\\[[0-9;]+m"));
    QCOMPARE(withoutTime(read("log/kiosk/" + logFiles().first())), withoutColours.toUtf8());
}

void VeskLoggerTest::fillsSettingsFile()
{
    write("logger.ini", "[File]\ndirectory=" + m_dir->path().toUtf8() + "\n[Rules]\n*.debug=true\n");
    runKiosk("levels");

    // Missing keys go to the top of their section and missing sections to the end, while the given
    // lines stay as they were.
    QCOMPARE(read("logger.ini"),
             "[File]\nlevel=All\nmaxFiles=5\nmaxSize=104857600\nprefix=ZET-Core\nrotation=true\ndirectory="
                 + m_dir->path().toUtf8()
                 + "\n[Rules]\n*.debug=true\n\n[Console]\nlevel=All\n\n[Sentry]\nlevel=Warning\n");
}

void VeskLoggerTest::obeysLevelsAndRules_data()
{
    QTest::addColumn<QByteArray>("settings");
    QTest::addColumn<QStringList>("console");
    QTest::addColumn<QStringList>("file");

    const QStringList usual{"loud debug", "loud info"};
    QTest::newRow("nothing set") << QByteArray() << usual << usual;
    // The first rule silences debug in both categories and the second turns it on again for quiet,
    // which swaps "loud debug" for "quiet debug".
    QTest::newRow("rules") << QByteArray("[Rules]\nzet.*.debug=false\nzet.quiet.debug=true\n")
                           << QStringList{"loud info", "quiet debug"} << QStringList{"loud info", "quiet debug"};
    QTest::newRow("later rules win") << QByteArray("[Rules]\nzet.*=false\n*.info=true\n") << QStringList("loud info")
                                     << QStringList("loud info");
    QTest::newRow("console level") << QByteArray("[Console]\nlevel=Info\n") << QStringList("loud info") << usual;
    QTest::newRow("file off") << QByteArray("[File]\nlevel=None\n") << usual << QStringList();
    // Level names depend on letter case: "info" is unknown and leaves the console without a limit.
    QTest::newRow("unknown level") << QByteArray("[Console]\nlevel=info\n") << usual << usual;
}

void VeskLoggerTest::obeysLevelsAndRules()
{
    QFETCH(QByteArray, settings);
    QFETCH(QStringList, console);
    QFETCH(QStringList, file);

    configure(settings);
    const auto messages = [](const QByteArray &text) {
        QStringList result;
        for (const QByteArray &line : text.split('\n')) {
            if (!line.isEmpty())
                result.append(line.mid(line.lastIndexOf(": ") + 2).replace("\033[0m", ""));
        }
        return result;
    };
    QCOMPARE(messages(runKiosk("rules")), console);
    QCOMPARE(messages(read("log/kiosk/" + logFiles().value(0))), file);
}

void VeskLoggerTest::takesLinesFromManyThreads()
{
    const QByteArray console = runKiosk("threads");

    const QRegularExpression line("^\\[TIME\\]\\[WARNING\\]\\[default\\] [^\n]*: (thread \\d line \\d+) \\.{500}$");
    for (const QByteArray &text : {console, withoutTime(read("log/kiosk/" + logFiles().value(0)))}) {
        const QStringList lines
            = QString::fromUtf8(text).remove(QRegularExpression("\033\\[[0-9;]+m")).split('\n', Qt::SkipEmptyParts);
        // A mixed or cut line does not match and adds an empty string; 800 different entries mean
        // that no line was lost or doubled.
        QSet<QString> whole;
        for (const QString &text : lines)
            whole.insert(line.match(text).captured(1));
        QCOMPARE(lines.size(), 800);
        QCOMPARE(whole.size(), 800);
        QVERIFY(!whole.contains(QString()));
    }
}

void VeskLoggerTest::keepsNewestFiles_data()
{
    QTest::addColumn<QByteArray>("settings");
    QTest::addColumn<QStringList>("full");
    QTest::addColumn<QStringList>("kept"); // beside the one new file

    const QStringList old{"ZET-Core_20200101_000000.log", "ZET-Core_20200102_000000.log",
                          "ZET-Core_20200103_000000.log"};
    const QStringList others{"ZET-Core_20200101_000000.log.gz", "ZET-Core_backup.log", "ZET-Pay_20200101_000000.log"};
    const QStringList future{"ZET-Core_20990101_000000.log", "ZET-Core_20990102_000000.log"};
    // Three old files and the new one make four; maxFiles=2 counts the new one, so only the last
    // old file stays.
    QTest::newRow("oldest go") << QByteArray("maxSize=1000\nmaxFiles=2") << old << QStringList(old.last());
    QTest::newRow("none to remove") << QByteArray("maxSize=1000\nmaxFiles=4") << old << old;
    QTest::newRow("others stay") << QByteArray("maxSize=1000\nmaxFiles=1") << QStringList(old + others) << others;
    // Both names sort after that of the new file, yet they must go and the new one must stay.
    QTest::newRow("clock was set back") << QByteArray("maxSize=1000\nmaxFiles=1") << future << QStringList();
    QTest::newRow("without rotation") << QByteArray("rotation=false\nmaxSize=1000\nmaxFiles=1") << old << old;
}

void VeskLoggerTest::keepsNewestFiles()
{
    QFETCH(QByteArray, settings);
    QFETCH(QStringList, full);
    QFETCH(QStringList, kept);

    configure(settings);
    // Files of exactly maxSize count as full, so the logger must start a new one.
    for (const QString &name : full)
        write("log/kiosk/" + name, QByteArray(1000, 'x'));
    runKiosk("levels");

    QStringList files = logFiles();
    for (const QString &name : kept)
        QVERIFY2(files.removeOne(name), qPrintable(name));
    QCOMPARE(files.size(), 1);
    QCOMPARE(read("log/kiosk/" + files.first()).count('\n'), 5);
}

void VeskLoggerTest::hidesFilesFromOthers()
{
    configure("maxSize=1000");
    write("log/kiosk/ZET-Core_20200101_000000.log", QByteArray(1000, 'x'));
    runKiosk("levels");

    QCOMPARE(logFiles().size(), 2);
    for (const QString &name : logFiles()) {
        const QFile::Permissions rights = QFile::permissions(m_dir->filePath("log/kiosk/" + name));
        QVERIFY2(!(rights & (QFile::ReadGroup | QFile::ReadOther)), qPrintable(name));
    }
}

void VeskLoggerTest::startsWithBadSettings()
{
    // A folder cannot be made below logger.ini, which is a file.
    const QByteArray directory = m_dir->filePath("logger.ini/log").toUtf8();
    write("logger.ini",
          "[File]\nmaxSize=0\nmaxFiles=-1\ndirectory=" + directory
              + "\n[Sentry]\ndsn=https://pub@events.example\n[Rules]\nzet.*.x.*=true\nzet.loud=maybe\ndsn=pub:sec\n");

    const QList<QByteArray> lines = runKiosk("rules").split('\n');
    // Two complaints, two messages and the empty piece after the last line break.
    QCOMPARE(lines.size(), 5);
    QCOMPARE(lines.at(0),
             QByteArray("\033[33m[TIME][WARNING] The address of the event server is incomplete, no events "
                        "are sent\033[0m"));
    QVERIFY2(lines.at(1).startsWith("\033[31m[TIME][ ERROR ] Cannot write the log file " + directory), lines.at(1));
    QVERIFY2(lines.at(2).endsWith("loud debug\033[0m"), lines.at(2));
    QVERIFY2(lines.at(3).endsWith("loud info\033[0m"), lines.at(3));
    QVERIFY(read("errors").contains("is no logging rule"));
    QVERIFY(!read("errors").contains("pub:sec"));
}

void VeskLoggerTest::makesItsDefaultFolderAgain()
{
    write("logger.ini", "[File]\ndirectory=\nrotation=false\n");
    runKiosk("clean-up");
    const QByteArray log = read("var/log/zet-iiko/ZET-Core.log");
    // Writing on into a deleted file succeeds on Unix, so the logger has to notice the loss and
    // make folder and file again.
    QVERIFY(log.endsWith("after\n") && !log.contains("before"));
}

void VeskLoggerTest::sendsEventsLoggedBeforeApplication()
{
    EventServer server;
    configure("[Sentry]\ndsn=" + server.address("pub:sec").toUtf8());
    // Of the five lines, three reach the default Sentry level Warning; the condition keeps the
    // child alive until all three have arrived.
    const QByteArray console = runKiosk("levels", [&] { return server.uploads.size() == 3; });

    QStringList messages;
    for (const EventServer::Upload &upload : std::as_const(server.uploads))
        messages.append(upload.event["level"].toString() + ' ' + upload.event["message"].toString());
    messages.sort();
    QCOMPARE(messages, QStringList({"error no paper", "fatal no printer", "warning low paper"}));
    QCOMPARE(console.count('\n'), 5);
}

int main(int argc, char **argv)
{
    // Checked before any application object is made, because the child has to start without one.
    if (argc == 4 && qstrcmp(argv[1], "--kiosk") == 0)
        return runKiosk(argc, argv);
    QCoreApplication application(argc, argv);
    VeskLoggerTest test;
    return QTest::qExec(&test, argc, argv);
}
#include "veskloggertest.moc"
