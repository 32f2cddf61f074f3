#pragma once

#include <QUdpSocket>

class QUrl;

/// Tells the network again and again where kiosks find the back office.
class Announcer : public QObject
{
    Q_OBJECT

public:
    Announcer(const QUrl &url, quint16 port, QObject *parent = nullptr);

private:
    QUdpSocket m_socket;
};
