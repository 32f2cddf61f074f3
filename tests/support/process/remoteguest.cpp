/*
 * Turns the actions of a guest into commands of one JSON line on a local socket and repeats them
 * until they succeed. An action passes a condition to waits(), which polls it; the condition calls
 * ask(), which connects when needed, sends the command and waits for one line. So a guest may
 * exist before the kiosk runs and outlast a restart. finds() and texts() ask just once.
 */
#include "remoteguest.h"

#include <QDeadlineTimer>
#include <QEventLoop>
#include <QJsonArray>
#include <QJsonDocument>
#include <QProcess>
#include <QTimer>

static const int pollInterval = 10;

static void runFor(QEventLoop &loop, int milliseconds)
{
    QTimer limit;
    limit.callOnTimeout(&loop, &QEventLoop::quit);
    limit.start(milliseconds);
    loop.exec();
}

RemoteGuest::RemoteGuest(const QString &socketPath, const QProcess &kiosk)
    : m_socketPath(socketPath)
    , m_kiosk(kiosk)
{
}

bool RemoteGuest::tap(const QString &path)
{
    return waits('"' + path + "\" to be touchable", [&] { return ask("tap", path).toBool(); });
}

bool RemoteGuest::type(const QString &path, const QString &text)
{
    // Stops at the first key that fails: "12" taps key_1, then key_2. An empty text succeeds
    // without a command.
    return std::all_of(text.begin(), text.end(), [&](QChar character) { return tap(path + "/key_" + character); });
}

bool RemoteGuest::scan(const QString &code)
{
    return waits("the scanner", [&] { return ask("scan", code).toBool(); });
}

bool RemoteGuest::lingers(int milliseconds)
{
    return waits("the window", [&] { return ask("linger", QString::number(milliseconds)).toBool(); });
}

bool RemoteGuest::sees(const QString &path)
{
    return waits('"' + path + '"', [&] { return finds(path); });
}

bool RemoteGuest::seesNo(const QString &path)
{
    // Null also converts to false, so with toBool() a kiosk without a window would pass for one
    // without the item.
    return waits('"' + path + "\" to go", [&] { return ask("find", path) == QJsonValue(false); });
}

bool RemoteGuest::waits(const QString &what, const std::function<bool()> &condition)
{
    const QDeadlineTimer deadline(patience);
    while (!condition()) {
        if (!isKioskAlive() || deadline.hasExpired()) {
            m_failure = "Waited in vain for " + what
                + (isKioskAlive() ? ". On the screen: " + texts().join(" | ") : ". The kiosk is dead");
            return false;
        }
        // The event loop has to run here, or the end of the kiosk's process would go unnoticed.
        QEventLoop pause;
        runFor(pause, pollInterval);
    }
    return true;
}

bool RemoteGuest::finds(const QString &path)
{
    return ask("find", path).toBool();
}

QStringList RemoteGuest::texts()
{
    return ask("texts").toVariant().toStringList();
}

QJsonValue RemoteGuest::ask(const QString &command, const QString &argument)
{
    if (m_socket.state() == QLocalSocket::UnconnectedState)
        m_socket.connectToServer(m_socketPath);
    // While nobody listens yet the answer is null, and waits() asks again.
    if (m_socket.state() != QLocalSocket::ConnectedState)
        return {};

    QEventLoop loop;
    QObject::connect(&m_socket, &QLocalSocket::disconnected, &loop, &QEventLoop::quit);
    QObject::connect(&m_socket, &QLocalSocket::readyRead, &loop, [&] {
        // readyRead can come with half a line.
        if (m_socket.canReadLine())
            loop.quit();
    });
    m_socket.write(QJsonDocument(QJsonArray{command, argument}).toJson(QJsonDocument::Compact) + '\n');
    runFor(loop, patience);
    if (m_socket.canReadLine())
        return QJsonDocument::fromJson(m_socket.readLine()).array().at(0);
    m_socket.abort(); // a late answer must not pass for the next one
    return {};
}

bool RemoteGuest::isKioskAlive() const
{
    return m_kiosk.state() != QProcess::NotRunning;
}
