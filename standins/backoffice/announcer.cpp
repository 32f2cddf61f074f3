#include "announcer.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QNetworkInterface>
#include <QTimer>
#include <QUrl>

/// Everybody in the network of that address of ours; in the loopback there is nobody else.
static QHostAddress neighbours(const QHostAddress &own)
{
    const QList<QNetworkInterface> interfaces = QNetworkInterface::allInterfaces();
    for (const QNetworkInterface &interface : interfaces) {
        const QList<QNetworkAddressEntry> entries = interface.addressEntries();
        for (const QNetworkAddressEntry &entry : entries) {
            if (entry.ip() == own && !entry.broadcast().isNull())
                return entry.broadcast();
        }
    }
    return own;
}

Announcer::Announcer(const QUrl &url, quint16 port, QObject *parent)
    : QObject(parent)
{
    const QJsonObject message{{"host", url.scheme() + "://" + url.host()}, {"port", url.port()}};
    const QByteArray datagram = QJsonDocument(message).toJson(QJsonDocument::Compact);
    const QHostAddress address = neighbours(QHostAddress(url.host()));

    auto *timer = new QTimer(this);
    connect(timer, &QTimer::timeout, this,
            [this, datagram, address, port] { m_socket.writeDatagram(datagram, address, port); });
    timer->start(1000);
}
