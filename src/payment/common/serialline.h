#pragma once

#include <QSerialPort>
#include <QTimer>
#include <QVariantMap>

#include <chrono>

class QLoggingCategory;

/// The serial port of a terminal. It never waits, and it survives a cable that is pulled and put back.
class SerialLine : public QObject
{
    Q_OBJECT

public:
    /// `longestPause` is how long the terminal may stop in the middle of a frame.
    SerialLine(std::chrono::milliseconds longestPause, QObject *parent);
    ~SerialLine() override;

    /// From the terminal's settings "port" and "baudrate".
    void setUp(const QVariantMap &settings, int defaultBaudRate, QSerialPort::DataBits dataBits = QSerialPort::Data8,
               QSerialPort::Parity parity = QSerialPort::NoParity);
    QString portName() const { return m_port.portName(); }
    int baudRate() const { return m_port.baudRate(); }
    QString errorString() const { return m_port.errorString(); }

    /// True also when it is open already.
    bool open();
    /// The same, with the reason of a failure in the log of the terminal that is being initialized.
    bool openFor(const char *terminal, const QLoggingCategory &log);
    /// Opens a lost port anew: the kiosk does not initialize its terminal between two payments.
    bool write(const QByteArray &bytes);
    /// What has come before a request is no answer to it.
    void discardInput();

signals:
    /// A part of a frame, or several frames.
    void received(const QByteArray &bytes);
    /// Nothing has followed the latest bytes, so the rest of a frame that is still open will not come.
    void fellSilent();
    /// The port broke and is closed.
    void lost();

private:
    void onReadyRead();
    void onPause();
    void onError(QSerialPort::SerialPortError error);

    QSerialPort m_port{this};
    QTimer m_pause{this};
    bool m_lost = false;
};
