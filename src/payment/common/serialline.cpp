#include "serialline.h"

#include "brokenport.h"
#include "singleshot.h"
#include "veskpayment.h"

SerialLine::SerialLine(std::chrono::milliseconds longestPause, QObject *parent)
    : QObject(parent)
{
    setUpSingleShot(m_pause, "pause", longestPause);
    connect(&m_pause, &QTimer::timeout, this, &SerialLine::onPause);
    connect(&m_port, &QSerialPort::readyRead, this, &SerialLine::onReadyRead);
    connect(&m_port, &QSerialPort::errorOccurred, this, &SerialLine::onError);
}

SerialLine::~SerialLine()
{
    m_port.disconnect(this);
    if (m_port.isOpen()) {
        m_port.clear();
        m_port.close();
    }
}

void SerialLine::setUp(const QVariantMap &settings, int defaultBaudRate, QSerialPort::DataBits dataBits,
                       QSerialPort::Parity parity)
{
    m_port.setPortName(settings.value(QStringLiteral("port")).toString());
    m_port.setBaudRate(settings.value(QStringLiteral("baudrate"), defaultBaudRate).toInt());
    m_port.setDataBits(dataBits);
    m_port.setParity(parity);
}

bool SerialLine::open()
{
    if (m_port.isOpen())
        return true;
    if (!m_port.open(QIODevice::ReadWrite))
        return false;
    m_lost = false;
    m_port.clear();
    return m_port.isOpen();
}

bool SerialLine::openFor(const char *terminal, const QLoggingCategory &log)
{
    if (open())
        return true;
    qCCritical(log, "%s::initialize: Error opening serial port: %s, baudrate: %i (Error: %s)", terminal,
               qUtf8Printable(portName()), baudRate(), qUtf8Printable(errorString()));
    return false;
}

bool SerialLine::write(const QByteArray &bytes)
{
    if (m_lost && !open())
        return false;
    return m_port.write(bytes) == bytes.size();
}

void SerialLine::discardInput()
{
    if (m_port.isOpen())
        m_port.clear(QSerialPort::Input);
}

void SerialLine::onReadyRead()
{
    m_pause.start();
    emit received(m_port.readAll());
}

void SerialLine::onPause()
{
    // It may be the kiosk that paused, with the rest of the frame waiting in the port.
    if (!m_port.isOpen() || !m_port.waitForReadyRead(0))
        emit fellSilent();
}

void SerialLine::onError(QSerialPort::SerialPortError error)
{
    const auto reason = closeIfBroken(m_port, error);
    if (!reason)
        return;
    qCCritical(Payment, "Serial port %s lost: %s", qUtf8Printable(portName()), qUtf8Printable(*reason));
    m_lost = true;
    emit lost();
}
