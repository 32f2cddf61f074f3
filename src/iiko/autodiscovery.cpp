/*
 * Turns a JSON datagram with a host and a port into a WebSocket URL. startDiscovery() binds the
 * socket to listenPort, which must be set before, and onData() checks what arrives. A datagram
 * that fails a check leaves the socket listening; the first that passes closes it and goes out as
 * hostFound.
 */
#include "autodiscovery.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QLoggingCategory>
#include <QNetworkDatagram>

Q_LOGGING_CATEGORY(AutoDiscoveryLogCat, "zet.iikoconnector.autodiscovery")

static bool isWebSocketAddress(const QUrl &url)
{
    // QUrl::port() gives -1 when none is set, so this refuses a missing port as well as 0.
    return url.isValid() && (url.scheme() == QLatin1String("ws") || url.scheme() == QLatin1String("wss"))
        && !url.host().isEmpty() && url.port() > 0;
}

AutoDiscovery::AutoDiscovery(QObject *parent)
    : QObject(parent)
{
    connect(&m_socket, &QUdpSocket::readyRead, this, &AutoDiscovery::onData);
}

void AutoDiscovery::startDiscovery()
{
    if (!m_socket.bind(QHostAddress::AnyIPv4, listenPort, QUdpSocket::ShareAddress))
        qCCritical(AutoDiscoveryLogCat, "Could not listen on UDP port %d: %s", listenPort,
                   qUtf8Printable(m_socket.errorString()));
}

void AutoDiscovery::stopDiscovery()
{
    m_socket.close();
}

void AutoDiscovery::onData()
{
    const QByteArray datagram = m_socket.receiveDatagram().data();
    qCDebug(AutoDiscoveryLogCat) << "Got datagram:" << datagram;

    const QJsonObject announcement = QJsonDocument::fromJson(datagram).object();
    const QJsonValue host = announcement.value(QLatin1String("host"));
    const QJsonValue port = announcement.value(QLatin1String("port"));
    if (host.isUndefined() || port.isUndefined()) {
        qCWarning(AutoDiscoveryLogCat, "Datagram missing mandatory fields");
        return;
    }

    QUrl url(host.toString(), QUrl::StrictMode);
    // 8080 and "8080" both give 8080; "abc" gives 0, which the check below refuses.
    url.setPort(port.toInt(port.toString().toInt())); // a number or a text of digits
    if (!isWebSocketAddress(url)) {
        qCWarning(AutoDiscoveryLogCat, "Datagram contains invalid url: %s (%s)", qUtf8Printable(url.toString()),
                  qUtf8Printable(url.errorString()));
        return;
    }
    // Closed before the signal, so a slot may start the discovery again.
    stopDiscovery();
    qCInfo(AutoDiscoveryLogCat, "Got host url: %s", qUtf8Printable(url.toString()));
    emit hostFound(url);
}
