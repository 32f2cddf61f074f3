#include "ra.h"

#include "singleshot.h"

#include <QCryptographicHash>
#include <QRandomGenerator>

#include <utility>

using namespace std::chrono_literals;

namespace veskfp
{

const QList<Argument> RA::argsList = {
    {QStringLiteral("host"), QMetaType::QString, QStringLiteral("CRM address"), true, {}},
    {QStringLiteral("port"), QMetaType::Int, QStringLiteral("CRM port"), true, {}},
    {QStringLiteral("password"), QMetaType::QString, QStringLiteral("CRM password"), true, {}},
    {QStringLiteral("cashier"), QMetaType::Int, QStringLiteral("Cashier number"), true, {}},
    {QStringLiteral("pin"), QMetaType::QString, QStringLiteral("Cashier password"), true, {}},
    {QStringLiteral("defaultADG"), QMetaType::QString, QStringLiteral("Default ADG code"), true, {}},
    {QStringLiteral("defaultDepartment"), QMetaType::Int, QStringLiteral("Default department"), true, {}},
};

RA::RA(const QVariantMap &args, QObject *owner)
    : m_firstRequestDelay(owner)
    , m_answerTimer(owner)
{
    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(RALogCat, "Error creating processor");
        return;
    }
    setSettings(args);
    generateKey1();

    setUpSingleShot(m_firstRequestDelay, "firstRequestDelay", 1s);
    QObject::connect(&m_firstRequestDelay, &QTimer::timeout, owner, [this] {
        m_connecting = false;
        reqGetOperators();
    });
    setUpSingleShot(m_answerTimer, "answerTimer", 60s);
    QObject::connect(&m_answerTimer, &QTimer::timeout, owner, [this] { onTimeout(); });

    QObject::connect(&m_socket, &QTcpSocket::readyRead, owner, [this] { onReadyRead(); });
    QObject::connect(&m_socket, &QTcpSocket::connected, owner, [this] { onSocketConnected(); });
    QObject::connect(&m_socket, &QTcpSocket::errorOccurred, owner,
                     [this](QAbstractSocket::SocketError error) { onSocketError(error); });
    QObject::connect(&m_socket, &QTcpSocket::disconnected, owner, [this] { onSocketDisconnected(); });
    m_valid = true;
}

RA::~RA()
{
    // The device that would get the callbacks is gone already.
    m_socket.disconnect();
    disconnectSocket();
}

void RA::setSettings(const QVariantMap &args)
{
    m_host = args.value(QStringLiteral("host")).toString();
    m_port = args.value(QStringLiteral("port")).toInt();
    m_password = args.value(QStringLiteral("password")).toString();
    m_pin = args.value(QStringLiteral("pin")).toString();
    m_receipt.cashier = args.value(QStringLiteral("cashier")).toInt();
    m_receipt.adgCode = args.value(QStringLiteral("defaultADG")).toString();
    m_receipt.department = args.value(QStringLiteral("defaultDepartment")).toInt();
}

void RA::connectSocket(bool forInit)
{
    m_connectsForInit = forInit;
    if (socketConnected()) {
        qCInfo(RATransportLogCat, "Socket is connected");
        return alreadyConnected();
    }
    if (forInit)
        qCInfo(RATransportLogCat, "Connecting to host %s:%d", qUtf8Printable(m_host), m_port);
    else
        qCInfo(RALogCat, "Socket is not connected, trying to reconnect");
    m_connecting = true;
    m_answerTimer.start();
    m_socket.connectToHost(m_host, m_port);
}

void RA::disconnectSocket()
{
    if (socketConnected()) {
        qCInfo(RATransportLogCat, "Disconnecting socket");
        m_socket.disconnectFromHost();
    } else {
        qCInfo(RATransportLogCat, "Socket is already disconnected");
    }
}

void RA::onSocketConnected()
{
    qCInfo(RATransportLogCat, "TCP handshake success");
    m_answerTimer.stop();
    m_firstRequestDelay.start();
}

void RA::onSocketError(QAbstractSocket::SocketError error)
{
    qCCritical(RATransportLogCat) << "Socket error" << error;
    handleSocketErrors();
}

void RA::onSocketDisconnected()
{
    qCInfo(RATransportLogCat, "Socket disconnected");
    handleSocketErrors();
}

void RA::onTimeout()
{
    qCCritical(RATransportLogCat, "No answer in time, closing the connection");
    if (m_awaitingAnswer)
        return abandonRequest();
    m_socket.abort();
    handleSocketErrors();
}

void RA::handleSocketErrors()
{
    m_key2.clear();
    if (std::exchange(m_connecting, false)) {
        qCCritical(RATransportLogCat, "Connect to host failed");
        m_firstRequestDelay.stop();
        m_answerTimer.stop();
        connectionFailed();
    } else if (m_awaitingAnswer) {
        qCCritical(RATransportLogCat, "Socket disconnected while waiting for response");
        abandonRequest();
    }
}

void RA::generateKey1()
{
    m_key1.setKey(
        QCryptographicHash::hash(m_password.toUtf8(), QCryptographicHash::Sha256).left(TripleDES::KeyData::size));
    qCDebug(RACryptoLogCat, "Key 1 data password: hidden SHA256 (HEX): hidden key1 (HEX): hidden");
}

bool RA::generateKey2(const QJsonObject &answer)
{
    const QString key = answer.value(QLatin1String("key")).toString();
    if (key.isEmpty()) {
        qCCritical(RACryptoLogCat, "Key not provided");
        return false;
    }
    m_key2.setKey(QByteArray::fromBase64(key.toLatin1()));
    qCDebug(RACryptoLogCat, "Key 2 data Mode key (Base64): hidden | Mode key (HEX): hidden");
    return m_key2.valid();
}

void RA::initSequentialNumber()
{
    m_sequentialNumber = QRandomGenerator::global()->bounded(101);
    qCDebug(RALogCat, "Sequential number initialized: %d", m_sequentialNumber);
}

// The register refuses a number that it has had before.
int RA::getNewSequentialNumber()
{
    m_sequentialNumber += QRandomGenerator::global()->bounded(1, 101);
    qCDebug(RALogCat, "Sequential number updated: %d", m_sequentialNumber);
    return m_sequentialNumber;
}

} // namespace veskfp
