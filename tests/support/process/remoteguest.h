#pragma once

#include <QJsonValue>
#include <QLocalSocket>

#include <functional>

class QProcess;

/// Somebody in front of a kiosk that runs in another process; `KioskProcess::admitGuest()` gives one. Things are named
/// as for `TouchScreen`.
///
/// Each action waits until it is possible, while this process's event loop runs. It returns false if it never is, or
/// when the kiosk has died, so a visit is a chain of `&&`.
class RemoteGuest
{
public:
    RemoteGuest(const QString &socketPath, const QProcess &kiosk);
    QString socketPath() const { return m_socketPath; }

    /// How long an action waits, in milliseconds.
    int patience = 120000;

    /// Waits until the item stands still and is neither disabled nor covered, scrolls to it, and touches it.
    bool tap(const QString &path);
    /// Taps the key "key_<character>" within `path` for each character.
    bool type(const QString &path, const QString &text);
    bool scan(const QString &code);
    /// Lets that much time pass for the animations and timers of QML, if any of them runs.
    bool lingers(int milliseconds);

    bool sees(const QString &path);
    bool seesNo(const QString &path);
    bool waits(const QString &what, const std::function<bool()> &condition);

    /// As things are now.
    bool finds(const QString &path);
    QStringList texts();

    /// Why the last action that failed did so, with what was on the screen.
    QString failure() const { return m_failure; }

private:
    /// Null when the kiosk has no window or does not answer.
    QJsonValue ask(const QString &command, const QString &argument = {});
    bool isKioskAlive() const;

    const QString m_socketPath;
    const QProcess &m_kiosk;
    QLocalSocket m_socket;
    QString m_failure;
};
