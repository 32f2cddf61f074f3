#include "banklink.h"

#include "post.h"
#include "skytech.h"

#include <algorithm>
#include <utility>

using namespace std::chrono_literals;

static constexpr auto pauseAfterData = 100ms;
/// In each direction.
static constexpr qint64 mostHeldBytes = 256 * 1024LL;

BankLink::BankLink(QObject *parent)
    : QObject(parent)
{
    m_socket.setReadBufferSize(mostHeldBytes);
    connect(&m_socket, &QTcpSocket::stateChanged, this, &BankLink::checkProgress, Qt::QueuedConnection);
    connect(&m_socket, &QTcpSocket::readyRead, this, &BankLink::checkProgress);
    for (QTimer *timer : {&m_limit, &m_pause}) {
        timer->setSingleShot(true);
        connect(timer, &QTimer::timeout, this, &BankLink::finish);
    }
}

BankLink::~BankLink()
{
    m_socket.disconnect(this);
}

void BankLink::connectTcpSocket(const QString &host, quint16 port, int timeoutSeconds)
{
    qCDebug(PaymentS, "SkyTech::connectTcpSocket");
    m_socket.abort();
    m_socket.close(); // forgets what the last connection has left unread
    m_socket.connectToHost(host, port);
    begin(Task::Connect, timeoutSeconds);
}

bool BankLink::writeTcpSocket(const QByteArray &base64Data)
{
    qCDebug(PaymentS, "SkyTech::writeTcpSocket");
    if (m_socket.state() != QAbstractSocket::ConnectedState || m_socket.bytesToWrite() > mostHeldBytes)
        return false;
    const QByteArray bytes = QByteArray::fromBase64(base64Data);
    const bool written = m_socket.write(bytes) == bytes.size();
    m_socket.flush();
    return written;
}

void BankLink::readTcpSocket(qint64 maxBytes, int timeoutSeconds)
{
    qCDebug(PaymentS, "SkyTech::readTcpSocket");
    m_wantedBytes = std::clamp<qint64>(maxBytes, 0, mostHeldBytes);
    begin(Task::Read, timeoutSeconds);
}

bool BankLink::disconnectTcpSocket()
{
    qCDebug(PaymentS, "SkyTech::disconnectTcpSocket");
    m_socket.close();
    return !m_socket.isOpen();
}

void BankLink::begin(Task task, int timeoutSeconds)
{
    m_task = task;
    m_limit.start(
        std::clamp<std::chrono::milliseconds>(std::chrono::seconds(timeoutSeconds), pauseAfterData, longestWait));
    post(this, &BankLink::checkProgress);
}

void BankLink::checkProgress()
{
    if (m_task == Task::None)
        return;
    const bool closed = m_socket.state() == QAbstractSocket::UnconnectedState;
    const bool done = m_task == Task::Connect ? m_socket.state() == QAbstractSocket::ConnectedState
                                              : m_socket.bytesAvailable() >= m_wantedBytes;
    if (closed || done)
        finish();
    else if (m_task == Task::Read && m_socket.bytesAvailable() > 0)
        m_pause.start(pauseAfterData);
}

void BankLink::finish()
{
    m_limit.stop();
    m_pause.stop();
    const qint64 available = m_socket.bytesAvailable();
    if (std::exchange(m_task, Task::None) == Task::Connect) {
        // A bank that has spoken and hung up already has been reached all the same.
        const bool connected = m_socket.state() == QAbstractSocket::ConnectedState || available > 0;
        if (!connected)
            m_socket.abort();
        emit connectFinished(connected);
        return;
    }
    if (available == 0 && m_wantedBytes > 0)
        qCWarning(PaymentS, "SkyTech::readTcpSocket: No data received within timeout");
    const QByteArray bytes = available > 0 ? m_socket.read(m_wantedBytes) : QByteArray();
    qCDebug(PaymentS, "DATA FROM SOCKET %d bytes", bytes.size());
    emit readFinished(bytes.toBase64());
}
