#pragma once

#include <QImage>
#include <QJsonObject>
#include <QProcess>
#include <QTemporaryDir>
#include <QUrl>

/// The real executable, installed into a temporary folder that also holds its settings, logs and orders.
class KioskProcess
{
public:
    struct Status {
        int code = 0; ///< 0 when nobody answers
        QJsonObject body;
    };

    /// The executable in the build folder.
    static QString built();
    static QImage screenshot();

    KioskProcess();

    /// `groups` are further lines of settings.ini, with the devices.
    void writeSettings(const QUrl &backOffice, const QByteArray &groups);
    void start();
    /// Whether the program is far enough to have a handler for that signal.
    bool catches(int signal) const;
    /// Sends the signal and gives the exit code, -1 when the program crashed or did not end.
    int stop(int signal);

    Status status() const;
    /// A file by its path on a real kiosk.
    QByteArray read(const QString &path) const;
    QString log() const;

private:
    QTemporaryDir m_root;
    quint16 m_statusPort = 0;
    QProcess m_process;
};
