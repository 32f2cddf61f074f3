#include "touchscreen.h"

#include <QGenericPlugin>
#include <QGuiApplication>
#include <QJsonArray>
#include <QJsonDocument>
#include <QLocalServer>
#include <QLocalSocket>
#include <QPointer>
#include <QQuickWindow>

/// The eyes and the finger of a `RemoteGuest`, inside the kiosk. Each command is one attempt.
class RemoteScreen : public QObject, TouchScreen
{
public:
    explicit RemoteScreen(QQuickWindow *window)
        : QObject(window)
        , TouchScreen(window)
    {
        connect(window, &QQuickWindow::frameSwapped, this, [this] { m_awaitsFrame = false; });
    }

    QJsonValue run(const QString &command, const QString &argument)
    {
        endMoves();
        if (command == "tap")
            return tap(argument);
        m_aim.reset();
        if (command == "find")
            return find(argument) != nullptr;
        if (command == "texts")
            return QJsonArray::fromStringList(texts());
        if (command == "scan")
            sendScan(argument);
        else if (command == "linger")
            m_clock.skip(argument.toInt());
        else
            qFatal("A guest cannot %s", qUtf8Printable(command));
        return true;
    }

private:
    /// Only an item that is in the same place a frame later is touched.
    bool tap(const QString &path)
    {
        if (m_aim && m_awaitsFrame)
            return false;
        const std::optional<QPointF> former = std::exchange(m_aim, locate(path));
        if (!m_aim)
            return false;
        if (m_aim != former) {
            m_awaitsFrame = true;
            settle();
            return false;
        }
        pressAndRelease(*std::exchange(m_aim, std::nullopt));
        return true;
    }

    std::optional<QPointF> m_aim;
    bool m_awaitsFrame = false;
};

/// Answers each line `[command, argument]` at once with a line `[result]`; the result is null while there is no window.
class GuestServer : public QLocalServer
{
public:
    explicit GuestServer(const QString &path)
    {
        connect(this, &QLocalServer::newConnection, this, [this] {
            QLocalSocket *socket = nextPendingConnection();
            connect(socket, &QLocalSocket::readyRead, this, [this, socket] { answer(socket); });
            connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
        });
        removeServer(path); // of a kiosk that was killed
        if (!listen(path))
            qFatal("No guest can come in: %s", qUtf8Printable(errorString()));
    }

private:
    void answer(const QPointer<QLocalSocket> &socket)
    {
        if (!socket->canReadLine())
            return;
        const QJsonArray request = QJsonDocument::fromJson(socket->readLine()).array();
        const QJsonValue result = screen() ? screen()->run(request[0].toString(), request[1].toString()) : QJsonValue();
        // A touch may have led into a driver's own event loop, which the guest did not wait for.
        if (socket) {
            socket->write(QJsonDocument(QJsonArray{result}).toJson(QJsonDocument::Compact) + '\n');
            socket->flush();
        }
    }

    RemoteScreen *screen()
    {
        const QWindowList windows = QGuiApplication::topLevelWindows();
        for (QWindow *window : windows) {
            if (auto *quickWindow = qobject_cast<QQuickWindow *>(window);
                quickWindow && !m_screen && window->isExposed())
                m_screen = new RemoteScreen(quickWindow);
        }
        return m_screen;
    }

    QPointer<RemoteScreen> m_screen;
};

/// Qt loads it like a driver of an input device: QT_QPA_GENERIC_PLUGINS=guest:<path of the socket>.
class GuestPlugin : public QGenericPlugin
{
    Q_OBJECT
    Q_PLUGIN_METADATA(IID QGenericPluginFactoryInterface_iid FILE "guestplugin.json")

public:
    QObject *create(const QString &, const QString &socketPath) override { return new GuestServer(socketPath); }
};

#include "guestplugin.moc"
