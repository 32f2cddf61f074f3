#pragma once

#include <QObject>
#include <QUdpSocket>
#include <QUrl>

/// Waits for the back office's plugin to announce its address on the local network.
class AutoDiscovery : public QObject
{
    Q_OBJECT

public:
    explicit AutoDiscovery(QObject *parent = nullptr);

    /// The UDP port to listen on.
    quint16 listenPort = 0;

    void startDiscovery();
    void stopDiscovery();

signals:
    /// The first usable announcement, which also ends the listening.
    void hostFound(const QUrl &url);

private:
    void onData();

    QUdpSocket m_socket;
};
