#pragma once

#include "remoteguest.h"

#include <QImage>
#include <QJsonObject>
#include <QProcess>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QUrl>
#include <QVariantMap>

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
    /// Lines of settings.ini as they are typed, without quotes of our own.
    static QByteArray group(const QString &name, const QVariantMap &settings);

    KioskProcess();
    /// Once more, as an update does.
    void install();

    /// `groups` are further lines of settings.ini, with the devices. Unless they say otherwise, the kiosk waits for a
    /// guest as long as a loaded machine may take.
    void writeSettings(const QUrl &backOffice, const QByteArray &groups);
    /// A file by its path on a real kiosk.
    void write(const QString &path, const QByteArray &content);
    /// Gives the kiosk the demo restaurant's theme pictures and start page.
    void addDemoFiles();
    /// For the next start.
    void setEnvironment(const QString &name, const QString &value);
    /// Lets a guest in from the next start on.
    RemoteGuest &admitGuest();

    void start();
    /// 0 while it does not run.
    qint64 processId() const { return m_process.processId(); }
    /// Whether the program is far enough to have a handler for that signal.
    bool catches(int signal) const;
    /// Sends the signal and gives the exit code, -1 when the program crashed or did not end.
    int stop(int signal);

    Status status() const;
    /// Where a path of a real kiosk lies here.
    QString pathOf(const QString &path) const { return m_root.path() + path; }
    QByteArray read(const QString &path) const;
    QString log() const;

private:
    QTemporaryDir m_root;
    /// Bound without listening: the kiosk can listen on its port, and the system gives that to nobody else.
    QTcpSocket m_statusPort;
    QProcess m_process;
    RemoteGuest m_guest;
};
