/*
 * Keeps one WebSocket to the back office alive and leads it through the handshake as a state
 * machine. createConnection() opens the socket, onConnect() picks the first step by whether a
 * terminal id is known, and setConnectionState() starts the requests and timers of each state.
 * Pings and step timeouts find a silent peer and close the link. A loss ends in Disconnected,
 * whose reconnect timer opens the socket again. The address and host headers must be set before
 * the link is opened; with autodiscovery the address comes from onHostFound().
 */
#include "iikoconnector.h"

#include <QDateTime>

#include <utility>

Q_LOGGING_CATEGORY(IikoConnectorLogCat, "zet.iikoconnector")

IikoConnector::IikoConnector(QObject *parent)
    : QObject(parent)
{
    m_menuUpdated = true;
    m_themeUpdated = true;
    m_usePingPong = true;

    connect(&m_socket, &QWebSocket::connected, this, &IikoConnector::onConnect);
    // In this order, so that listeners of the loss still see the state from before it.
    connect(&m_socket, &QWebSocket::disconnected, this, &IikoConnector::connectionLost);
    connect(&m_socket, &QWebSocket::disconnected, this, &IikoConnector::onConnectionLost);
    connect(&m_socket, &QWebSocket::textMessageReceived, this, &IikoConnector::onMessage);
    // A pong shows that what was written before its ping has gone through, so it both ends the
    // wait and confirms the messages.
    connect(&m_socket, &QWebSocket::pong, &m_pongTimer, &QTimer::stop);
    connect(&m_socket, &QWebSocket::pong, this, &IikoConnector::confirmMessages);

    const auto setUp = [this](QTimer &timer, const QString &name, int interval, void (IikoConnector::*onTimeout)()) {
        timer.setObjectName(name);
        timer.setInterval(interval);
        connect(&timer, &QTimer::timeout, this, onTimeout);
    };
    setUp(m_stepTimer, QStringLiteral("stepTimer"), 6000, &IikoConnector::leaveSilentPeer);
    setUp(m_authRetryTimer, QStringLiteral("authRetryTimer"), 10000, &IikoConnector::onAuthRetryTimeout);
    setUp(m_reconnectTimer, QStringLiteral("reconnectTimer"), 10000, &IikoConnector::onReconnectTimeout);
    setUp(m_pingTimer, QStringLiteral("pingTimer"), 10000, &IikoConnector::sendPing);
    setUp(m_pongTimer, QStringLiteral("pongTimer"), 4000, &IikoConnector::onPongTimeout);
    setUp(m_resendTimer, QStringLiteral("resendTimer"), 5000, &IikoConnector::resend);
    m_stepTimer.setSingleShot(true);
    m_pongTimer.setSingleShot(true);

    connect(this, &IikoConnector::onRpcGenerateTempCode, this, &IikoConnector::rpcRegister);
    connect(this, &IikoConnector::onAuthStepErrOuter, this, &IikoConnector::onAuthorizeStepError);
    connect(&m_discovery, &AutoDiscovery::hostFound, this, &IikoConnector::onHostFound);
}

IikoConnector::~IikoConnector()
{
    qCDebug(IikoConnectorLogCat, "IikoConnector::~IikoConnector");
    // Otherwise the closing below could reach onConnectionLost(), which emits signals and starts
    // timers while the object is being destroyed.
    m_socket.disconnect(this);
    m_socket.close();
}

void IikoConnector::setConnectionParams(const QUrl &url, const QString &hostname, const QString &mac)
{
    qCDebug(IikoConnectorLogCat) << "Connection" << url.host() << url.port();
    m_connectionRequest.setUrl(url);
    setHostIdentity(hostname, mac);
}

void IikoConnector::setAutoConnectionParams(int port, const QString &hostname, const QString &mac)
{
    m_discovery.listenPort = port;
    setHostIdentity(hostname, mac);
}

void IikoConnector::setHostIdentity(const QString &hostname, const QString &mac)
{
    m_connectionRequest.setRawHeader("MAC", mac.toUtf8());
    m_connectionRequest.setRawHeader("Hostname", hostname.toUtf8());
}

void IikoConnector::addAuthParam(const QString &key, const QVariant &value)
{
    m_authParams.insert(key, value);
}

// While the socket is still in use this only closes it. The loss then sets Disconnected, whose
// timer calls onReconnectTimeout() 10 s later, and that comes back here to open the socket with
// the current request.
void IikoConnector::createConnection()
{
    setConnectionState(ConnectionState::Connecting);
    if (m_socket.state() == QAbstractSocket::UnconnectedState) {
        qCInfo(IikoConnectorLogCat, "Creating connection");
        m_socket.open(m_connectionRequest);
        // Limits the opening to 10 s; onConnect() stops it.
        m_reconnectTimer.start();
    } else {
        qCInfo(IikoConnectorLogCat, "Recreating connection");
        closeConnection(QWebSocketProtocol::CloseCodeNormal);
    }
}

void IikoConnector::createAutoConnection()
{
    qCInfo(IikoConnectorLogCat, "Initialized host autodiscovery");
    m_discovery.startDiscovery();
}

void IikoConnector::onHostFound(const QUrl &url)
{
    m_connectionRequest.setUrl(url);
    createConnection();
    emit hostFound(url);
}

void IikoConnector::closeConnection(QWebSocketProtocol::CloseCode code, const QString &reason)
{
    m_socket.close(code, reason);
    // The socket may wait forever for a peer that no longer takes any data.
    m_reconnectTimer.start();
}

void IikoConnector::onReconnectTimeout()
{
    // An opening or closing that has not ended by now never will, and not every failed one reports its end.
    m_socket.abort();
    // Does by hand what the disconnected signal would have done, in the same order, unless abort()
    // has already led to it.
    if (m_connectionState != ConnectionState::Disconnected) {
        emit connectionLost();
        onConnectionLost();
    }
    createConnection();
}

void IikoConnector::onConnect()
{
    m_reconnectTimer.stop();
    if (m_usePingPong)
        m_pingTimer.start();
    // A missing key gives a null value too, so a new kiosk asks for a code and a known one
    // authorises at once.
    const bool hasTerminalId = !m_authParams.value(QStringLiteral("zetId")).isNull();
    setConnectionState(hasTerminalId ? ConnectionState::Registered : ConnectionState::Connected);
}

void IikoConnector::onConnectionLost()
{
    qCDebug(IikoConnectorLogCat, "Connection lost: %s", qUtf8Printable(m_socket.closeReason()));
    setConnectionState(ConnectionState::Disconnected);
    m_requestCache.resetEntry(RpcMethod::Connection);
    m_requestCache.forgetWritten();
    // These messages may have died with the link, so they go back to the cache under their old
    // ids.
    for (const RequestInfo &message : std::exchange(m_unconfirmed, {}))
        m_requestCache.insert(message.id, message.method, message.data);
}

void IikoConnector::setConnectionState(ConnectionState::Type newValue)
{
    // Without this a repeated state would send its request and start its timers again.
    if (m_connectionState == newValue)
        return;
    m_connectionState = newValue;
    emit connectionStateChanged(newValue);

    // Each state gives the handshake its own time.
    m_stepTimer.stop();
    m_authRetryTimer.stop();
    switch (newValue) {
    // Pings and repeats need a link; the next attempt to get one comes from the reconnect timer.
    case ConnectionState::Disconnected:
        m_resendTimer.stop();
        m_pingTimer.stop();
        m_pongTimer.stop();
        m_reconnectTimer.start();
        break;
    case ConnectionState::Connecting:
        break;
    case ConnectionState::Connected:
        qCInfo(IikoConnectorLogCat, "No valid TID found, requesting");
        // The code in the answer goes to rpcRegister() by the connection made in the constructor.
        reqWrapper(RpcMethod::GenerateTempCode);
        m_authRetryTimer.start();
        m_stepTimer.start();
        break;
    case ConnectionState::Registered:
        qCInfo(IikoConnectorLogCat, "Found valid TID: hidden"); // whoever has it passes for this kiosk
        rpcAuthorize();
        m_authRetryTimer.start();
        m_stepTimer.start();
        break;
    case ConnectionState::Authorized:
        m_requestCache.resetEntry(RpcMethod::Authorization);
        m_resendTimer.start();
        // Lifts the block that onAuthorizeStepError() may have set; blocks for other reasons stay.
        emit onUnblockTerminal(AuthorizeError);
        break;
    }
}

void IikoConnector::onAuthRetryTimeout()
{
    if (m_connectionState == ConnectionState::Connected)
        reqWrapper(RpcMethod::GenerateTempCode);
    else if (m_connectionState == ConnectionState::Registered)
        rpcAuthorize();
}

void IikoConnector::onAuthorizeStepError()
{
    // Asking again would give the same answer; the next connection starts a new attempt.
    m_stepTimer.stop();
    m_authRetryTimer.stop();
    emit onBlockTerminal(AuthorizeError);
}

void IikoConnector::sendPing()
{
    if (!m_socket.isValid())
        return;
    m_socket.ping(QByteArray::number(QDateTime::currentSecsSinceEpoch()));
    // After a pause the last ping may still be awaited. Were its time begun anew, a driver that pauses in step with
    // the pings would hide a dead link for good.
    if (m_usePingPong && !m_pongTimer.isActive())
        m_pongTimer.start();
}

// A long answer holds up the pong behind it, so while one arrives the wait starts over. The timer
// is single-shot and needs the new start.
void IikoConnector::onPongTimeout()
{
    if (m_requestCache.isAnswerArriving())
        m_pongTimer.start();
    else
        leaveSilentPeer();
}

// Serves both the handshake's step timer and the missing pong. By the set intervals, a link that
// dies right after a message is left some 14 s later: 10 s until the ping and 4 s for its pong.
void IikoConnector::leaveSilentPeer()
{
    if (m_socket.isValid())
        closeConnection(QWebSocketProtocol::CloseCodeProtocolError, QStringLiteral("Pong reply timeout"));
}
