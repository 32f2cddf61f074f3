/*
 * Runs a private cupsd in a temporary folder and gives the test what was printed. start() writes
 * the whole configuration, launches the daemon and waits for its socket. The backend script obeys
 * the word that setPrinter() leaves in the file "printer" and copies each finished job into
 * "paper", where printouts() finds it. A Printout is examined with command-line tools for PDF
 * files and barcodes.
 */
#include "printservice.h"

#include <QDeadlineTimer>
#include <QLocalSocket>
#include <QRegularExpression>
#include <QSaveFile>

#include <csignal>
#include <sys/prctl.h>

// The printer behind the queue. CUPS gives it the job's number first and the document sixth.
static const char backend[] = R"sh(#!/bin/sh
while [ "$(cat %1/printer)" = jammed ] && kill -0 $PPID; do sleep 0.05; done
case "$(cat %1/printer)" in
working) cp "$6" %1/paper/part && mv %1/paper/part "%1/paper/$(printf %05d "$1").pdf" ;;
cancelling) exit 5 ;;
*) exit 1 ;;
esac
)sh";

static const char folders[] = R"(ServerRoot %1/cups
ServerBin %1/cups/bin
DataDir %1/cups/data
CacheDir %1/cups/cache
StateDir %1/cups/state
RequestRoot %1/cups/spool
TempDir %1/cups/spool/tmp
ErrorLog %1/cups/error.log
AccessLog %1/cups/access.log
PageLog %1/cups/page.log
Printcap %1/cups/printcap
)";

static const char service[] = R"(Listen %1/socket
Browsing No
PreserveJobHistory %2
<Policy default>
<Limit All>
Order deny,allow
</Limit>
</Policy>
)";

// The scheme of the DeviceURI selects the backend by its file name, "paper". With stop-printer a
// failing backend stops the queue instead of the job being tried again.
static const char printers[] = R"(<DefaultPrinter %1>
DeviceURI paper:/
State %2
Accepting %3
ErrorPolicy stop-printer
%4
</DefaultPrinter>
)";

static QString outputOf(const QString &program, const QStringList &arguments)
{
    QProcess process;
    process.start(program, arguments);
    // Waits without limit. A program that cannot be started yields an empty string, so a missing
    // tool shows up as no text, no codes or 0 pages.
    process.waitForFinished(-1);
    return QString::fromUtf8(process.readAllStandardOutput());
}

QStringList codesIn(const QString &pictureFile)
{
    return outputOf("zbarimg", {"--quiet", "--raw", "--nodbus", pictureFile}).split('\n', Qt::SkipEmptyParts);
}

QString Printout::text() const
{
    return outputOf("pdftotext", {"-layout", pdfFile, "-"});
}

int Printout::pageCount() const
{
    return QRegularExpression("Pages: +(\\d+)").match(outputOf("pdfinfo", {pdfFile})).captured(1).toInt();
}

QSizeF Printout::millimetres() const
{
    const auto points = QRegularExpression("Page size: +([\\d.]+) x ([\\d.]+)").match(outputOf("pdfinfo", {pdfFile}));
    // A point is 1/72 inch: 144 points are 144 * 25.4 / 72 = 50.8 mm.
    return QSizeF(points.captured(1).toDouble(), points.captured(2).toDouble()) * 25.4 / 72;
}

QString Printout::picture() const
{
    // The tool adds ".png" to the name it is given, so "00001.pdf" becomes "00001.pdf.png", which
    // printouts() does not list. Only the first page is drawn.
    outputOf("pdftoppm", {"-r", "203", "-gray", "-png", "-singlefile", pdfFile, pdfFile});
    return pdfFile + ".png";
}

void PrintService::Daemon::setupChildProcess()
{
    // Runs in the child before cupsd is executed; the kernel then sends SIGTERM when the parent
    // dies, even without destructors.
    prctl(PR_SET_PDEATHSIG, SIGTERM);
}

PrintService::PrintService()
{
    qputenv("CUPS_SERVER", QFile::encodeName(m_folder.filePath("socket")));
}

void PrintService::write(const QString &name, const QString &text) const
{
    // The file is replaced in one step on commit, so the backend, which reads "printer" again and
    // again while jammed, never meets half a word.
    QSaveFile file(m_folder.filePath(name));
    if (!file.open(QIODevice::WriteOnly) || file.write(text.toUtf8()) < 0 || !file.commit())
        qFatal("Could not write %s", qUtf8Printable(file.fileName()));
}

void PrintService::configure(Queue queue)
{
    const QString root = m_folder.path();
    for (const char *old : {"cups", "paper", "templates"})
        QDir(m_folder.filePath(old)).removeRecursively();
    for (const char *folder : {"cups/bin/backend", "cups/bin/daemon", "cups/data/mime", "cups/cache", "cups/state",
                               "cups/spool/tmp", "paper", "templates"})
        QDir(root).mkpath(folder);

    // QFile::copy() does not overwrite, so a copy that the test has changed must go first.
    QFile::remove(settingsFile());
    QFile::copy(DATA_FOLDER "/print_settings.ini", settingsFile());
    for (const QFileInfo &file : QDir(DATA_FOLDER "/templates").entryInfoList({"*.rtdf"}))
        QFile::copy(file.filePath(), templateFile(file.fileName()));

    // A daemon of root's runs a backend as root only if nobody else may, and nobody else gets into this folder.
    write("cups/bin/backend/paper", QString(backend).replace("%1", root));
    QFile::setPermissions(root + "/cups/bin/backend/paper", QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    QFile::link("/usr/lib/cups/daemon/cups-exec", root + "/cups/bin/daemon/cups-exec");
    write("cups/data/mime/mime.types", "application/pdf pdf string(0,%PDF)\napplication/octet-stream\n");
    write("cups/cups-files.conf", QString(folders).arg(root));
    write("cups/cupsd.conf", QString(service).arg(root, queue == Queue::WithoutHistory ? "No" : "Yes"));
    // For Missing a printer of another name is set up, so the queue "receipt" does not exist.
    write("cups/printers.conf",
          QString(printers).arg(queue == Queue::Missing ? "office" : "receipt",
                                queue == Queue::Stopped ? "Stopped" : "Idle", queue == Queue::Rejecting ? "No" : "Yes",
                                queue == Queue::OverQuota ? "QuotaPeriod 3600\nKLimit 1" : ""));
    setPrinter(Printer::Working);
}

bool PrintService::start(Queue queue)
{
    // The old daemon must have ended before configure() deletes the folders it works in.
    stop();
    configure(queue);
    m_daemon.setProcessChannelMode(QProcess::ForwardedChannels);
    // -f keeps cupsd in the foreground; otherwise it would detach and QProcess would take it for
    // finished.
    m_daemon.start("/usr/sbin/cupsd",
                   {"-f", "-c", m_folder.filePath("cups/cupsd.conf"), "-s", m_folder.filePath("cups/cups-files.conf")});

    const QDeadlineTimer deadline(30000);
    while (m_daemon.state() != QProcess::NotRunning && !deadline.hasExpired()) {
        QLocalSocket socket;
        socket.connectToServer(m_folder.filePath("socket"));
        if (socket.waitForConnected())
            return true;
        // Serves as the pause between attempts and also notices, without an event loop, that the
        // daemon has ended, which stops the waiting early.
        m_daemon.waitForFinished(10);
    }
    return false;
}

void PrintService::stop()
{
    m_daemon.terminate();
    m_daemon.waitForFinished();
}

void PrintService::setPrinter(Printer printer)
{
    // In the order of the enum, whose value is the index; the script compares the same words. A
    // jammed job rereads the file every 0.05 s, so a new word releases it. "broken" exits with 1,
    // which stops the queue, and "cancelling" with 5, by which CUPS cancels the job.
    static const char *const words[] = {"working", "jammed", "broken", "cancelling"};
    write("printer", words[int(printer)]);
}

QVariantMap PrintService::settings() const
{
    return {{"type", "System"}, {"SETTINGS_PATH", settingsFile()}, {"TEMPLATE_PATH", m_folder.filePath("templates")}};
}

QList<Printout> PrintService::printouts() const
{
    QList<Printout> result;
    // Job numbers are padded to five digits, so order by name is order by number: 00009 before
    // 00010. A copy in progress is called "part" and is not matched.
    for (const QFileInfo &file : QDir(m_folder.filePath("paper")).entryInfoList({"*.pdf"}, QDir::Files, QDir::Name))
        result.append({file.filePath()});
    return result;
}
