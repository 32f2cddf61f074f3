/*
 * Sets up a printer of the operating system and answers whether it can be used. The constructor
 * loads the settings, looks for the templates and sets m_valid as its last step; init() then
 * selects the printer and sets m_initialized, without which maintenance fails. Status check and
 * maintenance look at the queue and the templates anew each time. Results leave as signals through
 * post().
 */
#include "systemprinter.h"

#include "post.h"

#include <QCoreApplication>
#include <QDir>
#include <QPrinterInfo>

Q_LOGGING_CATEGORY(VeskSystemPrinterLogCat, "vesk.fp.printer.system", QtInfoMsg)

namespace veskfp
{

static QString convertRelativePathToAbs(const QString &path)
{
    // Relative paths start at the program's directory, not at the working directory. With the
    // program in /opt/kiosk, "./templates/" becomes /opt/kiosk/templates, and an absolute path
    // keeps its place.
    return QDir::cleanPath(QDir(QCoreApplication::applicationDirPath()).absoluteFilePath(path));
}

static void displayAvailablePrinters(const QStringList &names)
{
    qCInfo(VeskSystemPrinterLogCat, "Printers avaliable");
    for (const QString &name : names)
        qCInfo(VeskSystemPrinterLogCat, "Name: %s", qUtf8Printable(name));
}

SystemPrinter::SystemPrinter(const QVariantMap &args, QObject *parent)
    : VeskPrinter(parent)
{
    // This and the other early returns leave m_valid false and the timers unconnected.
    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(VeskSystemPrinterLogCat, "SystemPrinter::SystemPrinter: Error creating processor");
        return;
    }
    const QString settingsPath
        = convertRelativePathToAbs(args.value(QStringLiteral("SETTINGS_PATH"), defaultSettingsPath).toString());
    m_templatesPath
        = convertRelativePathToAbs(args.value(QStringLiteral("TEMPLATE_PATH"), defaultTemplatesPath).toString());
    // cleanPath has removed a closing slash, so it is put back for file names to be appended.
    if (!m_templatesPath.endsWith(QLatin1Char('/')))
        m_templatesPath += QLatin1Char('/');
    m_printer.setPageOrientation(QPageLayout::Portrait);
    qCInfo(VeskSystemPrinterLogCat, "Loading settings from %s", qUtf8Printable(settingsPath));
    qCInfo(VeskSystemPrinterLogCat, "Loading templates from %s", qUtf8Printable(m_templatesPath));

    if (!m_settings.loadSettings(settingsPath)) {
        qCCritical(VeskSystemPrinterLogCat, "SystemPrinter::SystemPrinter: Error loading settings");
        return;
    }
    if (!templatesExists()) {
        qCCritical(VeskSystemPrinterLogCat, "SystemPrinter::SystemPrinter: Missing templates");
        return;
    }

    // Possible only now, as the printer's name comes from the loaded settings.
    m_queue = PrintQueue(m_settings.printer);
    // The state timer repeats every 250 ms, while the error timer fires once, 20 seconds after its
    // start.
    m_askResultTimer.setInterval(250);
    m_errorTimer.setInterval(20000);
    m_errorTimer.setSingleShot(true);
    connect(&m_askResultTimer, &QTimer::timeout, this, &SystemPrinter::onAskResultTimeout);
    connect(&m_errorTimer, &QTimer::timeout, this, &SystemPrinter::onErrorTimeout);
    m_valid = true;
}

void SystemPrinter::init()
{
    if (!choosePrinter())
        return post(this, &VeskPrinter::initFailed);
    qCDebug(VeskSystemPrinterLogCat, "Printer state: %d", int(m_printer.printerState()));
    qCInfo(VeskSystemPrinterLogCat, "SystemPrinter::init success");
    m_initialized = true;
    post(this, &VeskPrinter::initSuccess);
}

bool SystemPrinter::choosePrinter()
{
    const QStringList names = QPrinterInfo::availablePrinterNames();
    if (names.isEmpty()) {
        qCCritical(VeskSystemPrinterLogCat, "No printers available");
        return false;
    }
    // Given a name that it does not know, QPrinter silently keeps the default printer.
    if (QPrinterInfo::printerInfo(m_settings.printer).isNull()) {
        qCCritical(VeskSystemPrinterLogCat, "Printer info is null");
        displayAvailablePrinters(names);
        return false;
    }
    m_printer.setPrinterName(m_settings.printer);
    return true;
}

bool SystemPrinter::checkInitialized() const
{
    if (!m_initialized)
        qCWarning(VeskSystemPrinterLogCat, "Printer is not initialized");
    return m_initialized;
}

bool SystemPrinter::checkQueue() const
{
    // An empty text means that nothing speaks against printing. The reason itself is logged at
    // info level, below the warning.
    const QString problem = m_queue.problem();
    if (!problem.isEmpty()) {
        qCWarning(VeskSystemPrinterLogCat, "Printer is not available");
        qCInfo(VeskSystemPrinterLogCat, "Printer %s: %s", qUtf8Printable(m_settings.printer), qUtf8Printable(problem));
    }
    return problem.isEmpty();
}

void SystemPrinter::statusCheck()
{
    // All three checks run before they are combined, so the log names every problem and not just
    // the first.
    const bool isInitialized = checkInitialized();
    const bool isAvailable = checkQueue();
    const bool hasTemplates = templatesExists();
    if (!hasTemplates)
        qCWarning(VeskSystemPrinterLogCat, "Missing templates");
    const DeviceStatus status
        = isInitialized && isAvailable && hasTemplates ? DeviceStatus::OK : DeviceStatus::UnfixableError;
    // The status is captured by value, so the lambda does not depend on this call's local
    // variables.
    post(this, [this, status] { emit statusCheckFinished(status); });
}

void SystemPrinter::selfMaintenance()
{
    // Maintenance does not make up for a missing init(); it only looks again at the templates and
    // the queue.
    if (!checkInitialized())
        return post(this, &VeskPrinter::selfMaintenanceError);
    if (!templatesExists()) {
        qCWarning(VeskSystemPrinterLogCat, "Still missing templates");
        return post(this, &VeskPrinter::selfMaintenanceError);
    }
    // After a success the next guest may pay, without another status check.
    post(this, checkQueue() ? &VeskPrinter::selfMaintenanceSuccess : &VeskPrinter::selfMaintenanceError);
}

} // namespace veskfp
