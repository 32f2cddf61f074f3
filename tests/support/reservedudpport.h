#pragma once

#include <QUdpSocket>

#include <sys/socket.h>

/// A free UDP port that stays out of other tests' hands, while a socket with `ShareAddress` can listen on it.
class ReservedUdpPort
{
public:
    ReservedUdpPort()
    {
        // An address to which nothing is sent, so that the holder takes no datagram from the listener.
        if (!m_holder.bind(QHostAddress(QStringLiteral("127.0.0.2")), 0, QUdpSocket::DontShareAddress))
            qFatal("No free UDP port: %s", qUtf8Printable(m_holder.errorString()));
        // Only now: a socket that shares from the start may be given a port that others share already.
        const int yes = 1;
        if (setsockopt(int(m_holder.socketDescriptor()), SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes) != 0)
            qFatal("The UDP port cannot be shared");
    }

    quint16 number() const { return m_holder.localPort(); }

private:
    QUdpSocket m_holder;
};
