#pragma once

#include "systempath.h"

#include <QMessageLogContext>
#include <QMutex>
#include <QObject>

/// Takes every log line of the program to the console, to rotating files and, from warnings on, to an event server.
/// Any thread may log.
class VeskLogger
{
    Q_GADGET

public:
    enum LogLevel { All = 0, Debug = 10, Info = 20, Warning = 30, Error = 40, Fatal = 50, None = 100 };
    Q_ENUM(LogLevel)

    /// Created by the first call, which belongs into the main thread; never deleted.
    static VeskLogger &inst();

    void log(LogLevel level, const QString &message, const QMessageLogContext &context) const;

    static inline QString settingsPath = systemPath("/etc/zet-iiko/logger.ini");

private:
    VeskLogger();

    void chooseFile();
    QString newFile() const;
    QStringList files() const;
    void removeOldFiles() const;
    void writeToFile(const QString &line) const;
    void writeToConsole(LogLevel level, const QString &line) const;

    LogLevel m_consoleLevel = All;
    LogLevel m_fileLevel = All;
    LogLevel m_eventLevel = Warning;

    QString m_directory;
    QString m_prefix;
    bool m_rotation = true;
    qint64 m_maxSize = 0;
    qint64 m_maxFiles = 0;

    mutable QMutex m_consoleMutex;
    mutable QMutex m_fileMutex; // guards the two below
    mutable QString m_path;
    mutable bool m_fileErrorTold = false;
};
