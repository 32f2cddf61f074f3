#pragma once

#include <QObject>
#include <QTemporaryDir>

class QSocketNotifier;

/// The device at the other end of a serial line: a pseudo-terminal that QSerialPort opens by portName().
///
/// It may be moved to another thread, for a driver that blocks while it waits; all but portName() must then be called
/// in that thread.
class SerialPeer : public QObject
{
    Q_OBJECT

public:
    explicit SerialPeer(QObject *parent = nullptr);
    ~SerialPeer() override;

    /// An absolute path that no other test has. It stays the same over unplug() and plug().
    QString portName() const { return m_portName; }

    /// Never blocks. Bytes sent while the cable is out are lost.
    void send(const QByteArray &bytes);

    /// Pulls the cable of a USB adapter: an open port breaks and the name leads nowhere.
    void unplug();
    void plug();

signals:
    /// Bytes as the line delivers them: a part of a frame, or several frames.
    void received(const QByteArray &bytes);

private:
    void read();
    void flush();

    QTemporaryDir m_folder;
    QString m_portName;
    int m_master = -1;
    int m_slave = -1;
    QSocketNotifier *m_readable = nullptr;
    QSocketNotifier *m_writable = nullptr;
    QByteArray m_unsent;
};
