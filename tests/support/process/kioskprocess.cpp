/*
 * Installs the built program under a temporary root, runs it there as a child process and reads
 * back its files, exit code and status page. The constructor reserves the port of that page,
 * installs and prepares the environment, after which a test writes the settings and calls start().
 * What setEnvironment() and admitGuest() change reaches the process at the next start(). The
 * patience of the guest also limits how long stop() waits.
 */
#include "kioskprocess.h"

#include <QDirIterator>
#include <QGuiApplication>
#include <QJsonDocument>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QPixmap>
#include <QScreen>
#include <QSignalSpy>
#include <QTest>

#include <csignal>

static const QString programFolder = QStringLiteral("/opt/zet-iiko");

// A file that cannot be opened reads as empty, so read() and log() do not tell a missing file from
// an empty one.
static QByteArray contentOf(const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

QString KioskProcess::built()
{
    return QStringLiteral(BUILD_FOLDER "/ZET-Core");
}

QImage KioskProcess::screenshot()
{
    return QGuiApplication::primaryScreen()->grabWindow(0).toImage();
}

QByteArray KioskProcess::group(const QString &name, const QVariantMap &settings)
{
    QString text = '[' + name + "]\n";
    // A QVariantMap runs in the order of its keys: port 9100 and host a come out as host=a, then
    // port=9100.
    for (auto setting = settings.begin(); setting != settings.end(); ++setting)
        text += setting.key() + '=' + setting->toString() + '\n';
    return text.toUtf8();
}

KioskProcess::KioskProcess()
    : m_guest(m_root.filePath("guest"), m_process)
{
    if (!m_statusPort.bind(0, QAbstractSocket::ShareAddress))
        qFatal("There is no port for the status page");
    install();

    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("ZET_ROOT", m_root.path());
    environment.insert("XDG_CACHE_HOME", m_root.filePath("cache"));
    // The graphics driver leaks and is unloaded before it can be named. The tests of the screens look for our leaks.
    environment.insert("ASAN_OPTIONS", "detect_leaks=0");
    m_process.setProcessEnvironment(environment);
    m_process.setWorkingDirectory(m_root.path() + programFolder);
    m_process.setStandardOutputFile(QProcess::nullDevice());
    m_process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
}

void KioskProcess::install()
{
    QProcess installer;
    installer.start("cmake", {"--install", BUILD_FOLDER, "--prefix", pathOf(programFolder)});
    if (!installer.waitForFinished(-1) || installer.exitCode() != 0)
        qFatal("Could not install the program: %s", installer.readAllStandardError().constData());
}

void KioskProcess::writeSettings(const QUrl &backOffice, const QByteArray &groups)
{
    // `groups` follows the lines of [HttpServer], so it has to open with a header of its own, as
    // group() gives. `backOffice` needs an explicit port, since QUrl::port() is -1 without one.
    write("/etc/zet-iiko/settings.ini",
          QStringLiteral(R"([General]
userSessionTimeout=1h
userSessionWarningTimeoutDelta=0
[Iiko]
autoDiscovery=false
iikoHost=ws://%1
iikoPort=%2
[HttpServer]
port=%3
)")
                  .arg(backOffice.host(), QString::number(backOffice.port()), QString::number(m_statusPort.localPort()))
                  .toUtf8()
              + groups);
}

void KioskProcess::write(const QString &path, const QByteArray &content)
{
    QFile file(pathOf(path));
    QDir().mkpath(QFileInfo(file).path());
    if (!file.open(QIODevice::WriteOnly) || file.write(content) != content.size())
        qFatal("Could not write %s", qUtf8Printable(file.fileName()));
}

void KioskProcess::addDemoFiles()
{
    const QDir demo(DEMO_FOLDER);
    QDirIterator pictures(demo.filePath("img"), QDir::Files, QDirIterator::Subdirectories);
    while (pictures.hasNext()) {
        const QString picture = pictures.next();
        // A picture img/a/b.png of the demo folder goes to /opt/zet-iiko/img/a/b.png.
        write(programFolder + '/' + demo.relativeFilePath(picture), contentOf(picture));
    }
    write("/etc/zet-iiko/content.json", contentOf(demo.filePath("content.json")));
}

void KioskProcess::setEnvironment(const QString &name, const QString &value)
{
    // QProcess hands out a copy, which has to be set again to count.
    QProcessEnvironment environment = m_process.processEnvironment();
    environment.insert(name, value);
    m_process.setProcessEnvironment(environment);
}

RemoteGuest &KioskProcess::admitGuest()
{
    setEnvironment("QT_PLUGIN_PATH", PLUGIN_FOLDER);
    setEnvironment("QT_QPA_GENERIC_PLUGINS", "guest:" + m_guest.socketPath());
    // Frames are drawn in the main thread, so that the animations follow the guest's clock.
    setEnvironment("QSG_RENDER_LOOP", "basic");
    return m_guest;
}

void KioskProcess::start()
{
    m_process.start(m_root.path() + programFolder + "/ZET-Core", QStringList());
    m_process.waitForStarted();
}

bool KioskProcess::catches(int signal) const
{
    // Signal n is bit n - 1 of the hexadecimal mask after the 8 characters of the label: SIGTERM,
    // 15, is 0x4000. Without a process the file is not there, the mask is 0 and the answer false.
    const QByteArray status = contentOf(QStringLiteral("/proc/%1/status").arg(m_process.processId()));
    const QByteArray mask = status.mid(status.indexOf("SigCgt:\t") + 8, 16);
    return mask.toULongLong(nullptr, 16) & (1ULL << (signal - 1));
}

int KioskProcess::stop(int signal)
{
    // Without this the id would be 0, and kill() would signal this process's own group.
    if (m_process.state() != QProcess::Running)
        return -1;
    kill(pid_t(m_process.processId()), signal);
    const bool hasEnded
        = QTest::qWaitFor([this] { return m_process.state() == QProcess::NotRunning; }, m_guest.patience);
    // A signal that the program does not handle ends it as a crash, so even a prompt death by
    // SIGTERM gives -1.
    return hasEnded && m_process.exitStatus() == QProcess::NormalExit ? m_process.exitCode() : -1;
}

KioskProcess::Status KioskProcess::status() const
{
    QNetworkAccessManager network;
    QNetworkReply *reply
        = network.get(QNetworkRequest(QStringLiteral("http://127.0.0.1:%1/").arg(m_statusPort.localPort())));
    // Without a reply in 30 seconds the attribute is still unset, which gives code 0 and an empty
    // body.
    QSignalSpy(reply, &QNetworkReply::finished).wait(30000);
    return {reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt(),
            QJsonDocument::fromJson(reply->readAll()).object()};
}

QByteArray KioskProcess::read(const QString &path) const
{
    return contentOf(pathOf(path));
}

QString KioskProcess::log() const
{
    QByteArray log;
    // The files are joined in the order of their names, not of their age.
    const QFileInfoList files = QDir(m_root.filePath("var/log/zet-iiko")).entryInfoList(QDir::Files, QDir::Name);
    for (const QFileInfo &file : files)
        log += contentOf(file.filePath());
    return QString::fromUtf8(log);
}
