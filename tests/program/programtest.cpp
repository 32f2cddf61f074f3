/*
 * Runs the program as a process of its own and judges it from outside: by its status answer, log,
 * files, exit code, picture on the screen and reports to its service. Most tests write files or
 * settings, start the kiosk, wait for a sign that it is ready and then stop it with a signal that
 * it has to handle itself. The command-line test starts the built executable directly instead. The
 * class has no fields, and each kiosk is local to its test, so tests hand nothing on to each
 * other.
 */
#include "backofficeserver.h"
#include "kioskprocess.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <QScopeGuard>
#include <QTest>

#include <csignal>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

/// The executable itself, as it is installed and as its service starts and stops it.
class ProgramTest : public QObject
{
    Q_OBJECT

private slots:
    void servesUntilItIsStopped();
    void goesFromAnEmptyFolderToTheIdleScreen();
    void installsAgainAroundTheRestaurantsFiles();
    void showsAFatalErrorForUnusableSettings_data();
    void showsAFatalErrorForUnusableSettings();
    void reportsToItsServiceBehindAFatalError();
    void readsItsCommandLine_data();
    void readsItsCommandLine();
};

// In milliseconds, so two minutes. It is a limit and not a delay: the waits end as soon as their
// condition holds.
static const int patience = 120000;

void ProgramTest::servesUntilItIsStopped()
{
    BackOfficeServer backOffice;
    QVERIFY(backOffice.listen(QHostAddress::LocalHost));
    KioskProcess kiosk;
    QFile demoSettings(QFINDTESTDATA("../../standins/demo/settings.ini"));
    QVERIFY(demoSettings.open(QIODevice::ReadOnly));
    kiosk.writeSettings(backOffice.url(), demoSettings.readAll());
    kiosk.addDemoFiles();
    RemoteGuest &guest = kiosk.admitGuest();
    kiosk.start();

    QTRY_COMPARE_WITH_TIMEOUT(kiosk.status().code, 200, patience);
    QVERIFY(kiosk.status().body["Current state"].toString().contains("IDLE"));
    const QString version = kiosk.status().body["Version"].toString();
    QVERIFY2(version.contains(QRegularExpression("^0\\.37\\.1\\.[0-9a-f]{8}$")), qPrintable(version));
    QVERIFY(kiosk.read("/etc/zet-iiko/settings.ini").contains("scanDelayTimeout=2s"));
    QVERIFY2(!kiosk.log().contains("[ ERROR ][zet.settings]"), qPrintable(kiosk.log()));

    QVERIFY2(guest.tap("Here") && guest.sees("Burgers"), qPrintable(guest.failure()));

    // Exit code 0 and the log line together show that the program caught the signal and left in
    // order, rather than being killed by it.
    QCOMPARE(kiosk.stop(SIGTERM), 0);
    QVERIFY(kiosk.log().contains("Termination signal received"));
}

void ProgramTest::goesFromAnEmptyFolderToTheIdleScreen()
{
    KioskProcess kiosk;
    kiosk.start();
    // Without a registrar there is no idle state to wait for. The signal may only be sent once its
    // handler is installed, since before that it would kill the process and the exit code would
    // not be 0.
    QTRY_VERIFY_WITH_TIMEOUT(kiosk.catches(SIGTERM), patience);
    QVERIFY2(kiosk.log().contains("Not provided parameters for fiscal device"), qPrintable(kiosk.log()));
    QCOMPARE(kiosk.stop(SIGTERM), 0);
    QString settings = kiosk.read("/etc/zet-iiko/settings.ini");
    QVERIFY2(settings.contains("autoDiscovery=true"), qPrintable(settings));

    // What SETUP.md says to add. Only the fixed ports give way, to free ones.
    BackOfficeServer backOffice;
    QVERIFY(backOffice.listen(QHostAddress::LocalHost));
    // The multiline option lets ^ match at the start of each line, so port=... goes, but a key
    // that merely ends in port stays.
    settings.remove(QRegularExpression("^(autoDiscovery|iikoPort|port)=.*", QRegularExpression::MultilineOption));
    kiosk.writeSettings(backOffice.url(), settings.toUtf8() + "[Terminal]\ntype=Dummy\n[FP]\ntype=Dummy\n");
    kiosk.start();
    QTRY_VERIFY_WITH_TIMEOUT(kiosk.status().body["Current state"].toString().split(", ").contains("IDLE"), patience);
    QVERIFY2(!kiosk.log().contains("[ ERROR ][zet.settings]"), qPrintable(kiosk.log()));
    QCOMPARE(kiosk.stop(SIGTERM), 0);
}

void ProgramTest::installsAgainAroundTheRestaurantsFiles()
{
    const QString folder = "/opt/zet-iiko/";
    const QStringList theirs{"print_settings.ini", "templates/receipt.rtdf", "visualconfig.json"};
    const QStringList ours{"languages/ZET-Core_ru_RU.qm", "systemd/zet-iiko.service"};
    KioskProcess kiosk;
    // The files must be there and filled after the first installation. Otherwise a missing one of
    // ours would pass below, since it does not read as "changed" either.
    for (const QString &file : theirs + ours) {
        QVERIFY2(!kiosk.read(folder + file).isEmpty(), qPrintable(file));
        kiosk.write(folder + file, "changed");
    }

    kiosk.install();
    // The two sides must agree: a file of theirs still reads "changed", and one of ours has been
    // replaced.
    for (const QString &file : theirs + ours)
        QVERIFY2((kiosk.read(folder + file) == "changed") == theirs.contains(file), qPrintable(file));
    // The line breaks at both ends make it match a whole line, so the path must be complete and
    // without arguments.
    const QString start = "\nExecStart=" + kiosk.pathOf(folder + "ZET-Core\n");
    QVERIFY(kiosk.read(folder + "systemd/zet-iiko.service").contains(start.toUtf8()));

    // A stand-in or a plug-in of the tests would be a second file of machine code.
    QStringList binaries;
    for (QDirIterator files(kiosk.pathOf("/"), QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        QFile file(files.next());
        // The four bytes that begin an ELF file. The octal escape ends after three digits, whereas
        // \x7f would take the E as a further hexadecimal digit.
        if (file.open(QIODevice::ReadOnly) && file.read(4) == "\177ELF")
            binaries.append(files.fileName());
    }
    QCOMPARE(binaries, QStringList{"ZET-Core"});
}

void ProgramTest::showsAFatalErrorForUnusableSettings_data()
{
    QTest::addColumn<QByteArray>("devices");
    QTest::addColumn<QString>("advice");

    QTest::newRow("unknown terminal") << QByteArray("[Terminal]\ntype=Abacus\n[FP]\ntype=Dummy\n")
                                      << "'Abacus'. Candidates are: ";
    QTest::newRow("no registrar") << QByteArray("[Terminal]\ntype=Dummy\n")
                                  << "Not provided parameters for fiscal device";
}

void ProgramTest::showsAFatalErrorForUnusableSettings()
{
    QFETCH(QByteArray, devices);
    QFETCH(QString, advice);

    KioskProcess kiosk;
    // No back office is started here; the error has to show without one.
    kiosk.writeSettings(QUrl("ws://127.0.0.1:9"), devices);
    kiosk.start();

    // Of all that the program can show, only the fatal-error window is black letters on nothing but white.
    QTRY_VERIFY_WITH_TIMEOUT(KioskProcess::screenshot().pixelColor(10, 10) == Qt::white, patience);
    // The window may be up before the handler is, and an early SIGINT would simply kill the
    // program.
    QTRY_VERIFY_WITH_TIMEOUT(kiosk.catches(SIGINT), patience);
    QVERIFY2(kiosk.log().contains(advice), qPrintable(kiosk.log()));
    // A serving kiosk answers with 200; behind the fatal error there is no such answer.
    QCOMPARE(kiosk.status().code, 0);
    QCOMPARE(kiosk.stop(SIGINT), 0);
    QVERIFY(kiosk.log().contains("Interrupt signal received (ctrl+c)"));
    // The window has to be gone from the screen, or the next row would take it for its own.
    QTRY_VERIFY(KioskProcess::screenshot().pixelColor(10, 10) != Qt::white);
}

// Plays the service manager: it binds a datagram socket, names it in NOTIFY_SOCKET and asks for a
// sign of life within 1000000 microseconds, which is one second. The socket is bound before the
// kiosk starts, so the first report finds a receiver.
void ProgramTest::reportsToItsServiceBehindAFatalError()
{
    KioskProcess kiosk;
    const QString path = kiosk.pathOf("/reports");
    sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
    qstrncpy(address.sun_path, qPrintable(path), sizeof address.sun_path);
    // Non-blocking, so that recv() returns at once when there is no report and the wait can keep
    // to its time limit. Close-on-exec keeps the kiosk from inheriting the socket.
    const int service = socket(AF_UNIX, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const auto close = qScopeGuard([service] { ::close(service); });
    QCOMPARE(bind(service, reinterpret_cast<const sockaddr *>(&address), sizeof address), 0);
    kiosk.setEnvironment("NOTIFY_SOCKET", path);
    kiosk.setEnvironment("WATCHDOG_USEC", "1000000");
    kiosk.start();

    char report[64] = {};
    // QTRY_VERIFY evaluates its condition once more after it has held. Peeking leaves the report
    // in the queue for that second look. The spare byte of the zeroed buffer ends the string.
    QTRY_VERIFY_WITH_TIMEOUT(recv(service, report, sizeof report - 1, MSG_PEEK) > 0, patience);
    QCOMPARE(report, "WATCHDOG=1");
    QVERIFY(kiosk.log().contains("Not provided parameters for fiscal device"));
}

void ProgramTest::readsItsCommandLine_data()
{
    QTest::addColumn<QStringList>("arguments");
    QTest::addColumn<int>("exitCode");
    QTest::addColumn<QByteArray>("output");

    QTest::newRow("version") << QStringList{"--version"} << 0 << QByteArray("ZET-Core 0.37.1.");
    // An argument meant for Qt must not be refused like the wrong option below; the help still has
    // to come.
    QTest::newRow("debugger") << QStringList{"-qmljsdebugger=port:1", "-h"} << 0 << QByteArray("-d, --debug <debug>");
    QTest::newRow("wrong option") << QStringList{"--dance"} << 1 << QByteArray("dance");
}

void ProgramTest::readsItsCommandLine()
{
    QFETCH(QStringList, arguments);
    QFETCH(int, exitCode);
    QFETCH(QByteArray, output);

    QProcess process;
    process.setProcessChannelMode(QProcess::MergedChannels);
    // Without DISPLAY, these answers have to come without a screen. The merged channels let the
    // output be found on either stream.
    process.start("env", QStringList{"-u", "DISPLAY", KioskProcess::built()} + arguments);
    QVERIFY(process.waitForFinished(patience));
    QCOMPARE(process.exitCode(), exitCode);
    QVERIFY(process.readAll().contains(output));
}

QTEST_MAIN(ProgramTest)
#include "programtest.moc"
