/*
 * Formats each message once and hands it to the console, a log file and the event server, each
 * with a lowest level of its own. The constructor reads the levels, file settings and logging
 * rules, then picks the file, before the first line is logged. Files rotate by size: the write
 * that finds the current one full begins another and deletes the oldest. Console and file have
 * separate locks; writeToFile() may take the console's while it holds its own, so the opposite
 * order would risk a deadlock.
 */
#include "vesklogger.h"

#include "argument.h"
#include "enumholder.h"
#include "enumname.h"
#include "raven.h"
#include "vesksettings.h"
#include "wholefile.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QDir>
#include <QLoggingCategory>
#include <QRegularExpression>

#include <cstdio>

// The names are padded to seven characters, so that messages line up. The colours are terminal
// escape sequences.
struct Look {
    const char *name;
    const char *colour;
};

static Look lookOf(VeskLogger::LogLevel level)
{
    switch (level) {
    case VeskLogger::Info:
        return {" INFO  ", "\033[32m"};
    case VeskLogger::Warning:
        return {"WARNING", "\033[33m"};
    case VeskLogger::Error:
        return {" ERROR ", "\033[31m"};
    case VeskLogger::Fatal:
        return {" FATAL ", "\033[1;31m"};
    default:
        return {" DEBUG ", "\033[90m"};
    }
}

static QString formatted(VeskLogger::LogLevel level, const QString &message, const QMessageLogContext &context)
{
    const QString time = QDateTime::currentDateTime().toString(QStringLiteral("yyyy.MM.dd|HH:mm:ss"));
    // Without category and function there is no source to show. The values go into one arg() call,
    // so a "%1" within the message stays as it is.
    if (!context.category && !context.function)
        return QStringLiteral("[%1][%2] %3").arg(time, lookOf(level).name, message);
    return QStringLiteral("[%1][%2][%3] %4:%5: %6")
        .arg(time, lookOf(level).name, context.category, context.function, QString::number(context.line), message);
}

// A level that is missing or misspelt in the settings gives the default.
static VeskLogger::LogLevel levelOf(VeskSettings &settings, const QString &sink, VeskLogger::LogLevel defaultLevel)
{
    const QString defaultName = enumName(defaultLevel);
    const QString name = settings.value(sink, QStringLiteral("level"), defaultName).toString();
    return enumFromName<VeskLogger::LogLevel>(name).value_or(defaultLevel);
}

// Text that is no number reads as 0 and gives the default, as do 0 and negative numbers. A
// maxFiles of 0 would make removeOldFiles() take names from an empty list.
static qint64 positiveNumber(VeskSettings &settings, const QString &key, qint64 defaultNumber)
{
    const qint64 number = settings.value(QStringLiteral("File"), key, defaultNumber).toLongLong();
    return number < 1 ? defaultNumber : number;
}

// Read line by line, as rules count in their order. Qt gets nothing but rules: it would print any other line, and that
// may be the event server's address with its secret.
static void applyRules(const QString &settingsPath)
{
    // "qt.network.debug=false" passes; "qt.network.debug=0" does not.
    static const QRegularExpression rule(QStringLiteral("^[^=]+=\\s*(true|false)$"));
    QFile file(settingsPath);
    if (!file.open(QIODevice::ReadOnly))
        return;
    QStringList rules;
    bool inRules = false;
    for (int number = 1; !file.atEnd(); ++number) {
        const QString line = QString::fromUtf8(file.readLine()).trimmed();
        // Each section header decides anew, so "[File]" ends the rules and a second "[Rules]" adds
        // to them.
        if (line.startsWith('['))
            inRules = line.startsWith(QLatin1String("[Rules]"), Qt::CaseInsensitive);
        else if (!inRules || line.isEmpty() || line.startsWith(';') || line.startsWith('#'))
            continue;
        else if (line.contains(rule))
            rules.append(line);
        else
            qWarning("%s: line %d is no logging rule", qUtf8Printable(settingsPath), number);
    }
    QLoggingCategory::setFilterRules(rules.join('\n'));
}

VeskLogger &VeskLogger::inst()
{
    // Never deleted, so that messages logged while the program's static objects are destroyed
    // still find it.
    static VeskLogger *const logger = new VeskLogger;
    return *logger;
}

VeskLogger::VeskLogger()
{
    // Settings and rules may cause warnings. The handler would take them to this logger, which is not there yet.
    const QtMessageHandler handler = qInstallMessageHandler(nullptr);

    VeskSettings settings(settingsPath);
    const QString file = QStringLiteral("File");
    m_consoleLevel = levelOf(settings, QStringLiteral("Console"), All);
    m_fileLevel = levelOf(settings, file, All);
    m_eventLevel = levelOf(settings, QStringLiteral("Sentry"), Warning);
    const QString defaultDirectory = systemPath("/var/log/zet-iiko");
    m_directory = settings.value(file, QStringLiteral("directory"), defaultDirectory).toString();
    if (m_directory.isEmpty())
        m_directory = defaultDirectory;
    m_prefix = settings.value(file, QStringLiteral("prefix"), QCoreApplication::applicationName()).toString();
    m_rotation
        = Argument::switchValue(settings.value(file, QStringLiteral("rotation"), true).toString()).value_or(true);
    // 100 * 1024 * 1024 bytes.
    m_maxSize = positiveNumber(settings, QStringLiteral("maxSize"), 104857600);
    m_maxFiles = positiveNumber(settings, QStringLiteral("maxFiles"), 5);
    const QString dsn = settings.value(QStringLiteral("Sentry"), QStringLiteral("dsn")).toString();
    settings.complete();
    applyRules(settingsPath);

    // Must come before the warning below, which is written to the chosen file.
    chooseFile();
    if (!dsn.isEmpty() && !Raven::inst().init(dsn))
        log(Warning, QStringLiteral("The address of the event server is incomplete, no events are sent"), {});

    qInstallMessageHandler(handler);
}

void VeskLogger::log(LogLevel level, const QString &message, const QMessageLogContext &context) const
{
    const QString line = formatted(level, message, context);
    if (level >= m_consoleLevel)
        writeToConsole(level, line);
    if (level >= m_fileLevel)
        writeToFile(line);
    if (level >= m_eventLevel)
        Raven::inst().send(level, message, context);
}

void VeskLogger::writeToConsole(LogLevel level, const QString &line) const
{
    // Text and colour reset go out in one piece under the lock, so lines of several threads do not
    // mix.
    const QByteArray text = lookOf(level).colour + line.toUtf8() + "\033[0m\n";
    const QMutexLocker lock(&m_consoleMutex);
    std::fwrite(text.constData(), 1, text.size(), stdout);
    std::fflush(stdout);
}

void VeskLogger::chooseFile()
{
    QDir().mkpath(m_directory);
    // With rotation, a restarted program goes on with its newest file, and begins a new one if
    // there is none.
    const QStringList old = files();
    if (!m_rotation)
        m_path = m_directory + '/' + m_prefix + QStringLiteral(".log");
    else
        m_path = old.isEmpty() ? newFile() : m_directory + '/' + old.last();

    hideFromOthers(m_path);
    for (const QString &name : old) // from before they were written for their owner only
        hideFromOthers(m_directory + '/' + name);
}

QString VeskLogger::newFile() const
{
    const QString time = QDateTime::currentDateTime().toString(QStringLiteral("yyyyMMdd_HHmmss"));
    return m_directory + '/' + m_prefix + '_' + time + QStringLiteral(".log");
}

/// The names of the rotated files, the oldest first.
QStringList VeskLogger::files() const
{
    // The prefix is escaped, as it may hold characters with a meaning in patterns. The whole name
    // must match, so "<prefix>.log" is never taken for a rotated file. The digits have a fixed
    // width, which makes the order by name the order in time.
    const QRegularExpression name(QRegularExpression::anchoredPattern(QRegularExpression::escape(m_prefix)
                                                                      + QStringLiteral("_\\d{8}_\\d{6}\\.log")));
    return QDir(m_directory).entryList(QDir::Files, QDir::Name).filter(name);
}

void VeskLogger::removeOldFiles() const
{
    QStringList old = files();
    old.removeOne(QFileInfo(m_path).fileName()); // not the last one when the clock was set back
    // Leaves room for the current file: with a maximum of 5 and five others, one is removed, and
    // four plus the current one remain.
    while (old.size() >= m_maxFiles)
        QFile::remove(m_directory + '/' + old.takeFirst());
}

void VeskLogger::writeToFile(const QString &line) const
{
    const QMutexLocker lock(&m_fileMutex);
    // Checked before the write, so a file may exceed the limit by its last line. A file that does
    // not exist has size 0 and is not full.
    const bool full = m_rotation && QFileInfo(m_path).size() >= m_maxSize;
    if (full)
        m_path = newFile();

    // Opened for each line, so that logging goes on after the file or its folder was deleted or the disk was full.
    QFile file(m_path);
    const bool isNew = !file.exists();
    if (isNew)
        QDir().mkpath(m_directory);
    const QByteArray text = line.toUtf8() + '\n';
    // Unbuffered, so that a full disk shows in the result of write() and not only on closing.
    const bool opened = file.open(QIODevice::Append | QIODevice::Unbuffered);
    // After open(), which creates the file, and before its first line is written.
    if (isNew)
        hideFromOthers(m_path);
    const bool written = opened && file.write(text) == text.size();
    // Also done when the write failed: on a full disk, this may make room for the next line.
    if (full)
        removeOldFiles();
    // Told once, or a full disk would add an error to every line. It goes straight to the console,
    // as log() would come back here while the lock is held.
    if (!written && !m_fileErrorTold) {
        m_fileErrorTold = true;
        const QString message = QStringLiteral("Cannot write the log file %1: %2").arg(m_path, file.errorString());
        writeToConsole(Error, formatted(Error, message, {}));
    }
}
