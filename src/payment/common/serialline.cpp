#include "serialline.h"

#include "veskpayment.h"

SerialLine::SerialLine(std::chrono::milliseconds longestPause, QObject *parent)
    : QObject(parent)
{
    m_pause.setObjectName(QStringLiteral("pause"));
    m_pause.setSingleShot(true);
    m_pause.setInterval(longestPause);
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

void SerialLine::setUp(const QString &portName, int baudRate, QSerialPort::DataBits dataBits,
                       QSerialPort::Parity parity)
{
    m_port.setPortName(portName);
    m_port.setBaudRate(baudRate);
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
    const bool broken
        = error == QSerialPort::ReadError || error == QSerialPort::WriteError || error == QSerialPort::ResourceError;
    if (!broken || !m_port.isOpen())
        return;
    qCCritical(Payment, "Serial port %s lost: %s", qUtf8Printable(portName()), qUtf8Printable(errorString()));
    {
        // Left open it would report the error without end, and closing it fails in the same way.
        const QSignalBlocker blocker(m_port);
        m_port.close();
    }
    m_lost = true;
    emit lost();
}
