/*
 * Plays a serial device over a pseudo-terminal. The driver opens the slave side through a link
 * with a lasting name, while this class reads and writes the master side as the event loop reports
 * it ready. plug() and unplug() create and tear down the pair, and `m_master` below zero means
 * unplugged.
 */
#include "serialpeer.h"

#include <QDir>
#include <QSocketNotifier>

#include <utility>

#include <fcntl.h>
#include <termios.h>
#include <unistd.h>

// QSerialPort names its lock file after the port, so a name that is ours alone keeps tests side by side apart.
SerialPeer::SerialPeer(QObject *parent)
    : QObject(parent)
    , m_portName(m_folder.filePath(QStringLiteral("tty-") + QDir(m_folder.path()).dirName()))
{
    plug();
}

SerialPeer::~SerialPeer()
{
    unplug();
}

void SerialPeer::plug()
{
    if (m_master >= 0)
        return;
    // Non-blocking, so that flush() and read() return at once; without O_NOCTTY the line could
    // become the test's controlling terminal.
    constexpr int flags = O_RDWR | O_NOCTTY | O_NONBLOCK | O_CLOEXEC;
    char name[64];
    m_master = posix_openpt(flags);
    if (m_master < 0 || grantpt(m_master) != 0 || unlockpt(m_master) != 0 || ptsname_r(m_master, name, sizeof name))
        qFatal("SerialPeer: No pseudo-terminal: %s", qUtf8Printable(qt_error_string()));

    // Held open, or the line would hang up whenever the driver has its port closed; raw, or it would echo meanwhile.
    m_slave = open(name, flags);
    termios mode{};
    tcgetattr(m_slave, &mode);
    cfmakeraw(&mode);
    if (tcsetattr(m_slave, TCSANOW, &mode) != 0 || !QFile::link(QString::fromLatin1(name), m_portName))
        qFatal("SerialPeer: Could not set up %s: %s", name, qUtf8Printable(qt_error_string()));

    m_readable = new QSocketNotifier(m_master, QSocketNotifier::Read, this);
    connect(m_readable, &QSocketNotifier::activated, this, &SerialPeer::read);
    m_writable = new QSocketNotifier(m_master, QSocketNotifier::Write, this);
    // A line with room is ready for writing all the time, so this would fire without end. flush()
    // enables it only while bytes are left over.
    m_writable->setEnabled(false);
    connect(m_writable, &QSocketNotifier::activated, this, &SerialPeer::flush);
}

void SerialPeer::unplug()
{
    if (m_master < 0)
        return;
    // Disabled before the descriptors close, and deleted later, because a slot of received() may
    // call unplug() while the notifier is still emitting.
    for (QSocketNotifier *notifier : {m_readable, m_writable}) {
        notifier->setEnabled(false);
        notifier->deleteLater();
    }
    QFile::remove(m_portName);
    close(std::exchange(m_slave, -1));
    close(std::exchange(m_master, -1));
    // Otherwise the rest would come out after the next plug().
    m_unsent.clear();
}

void SerialPeer::send(const QByteArray &bytes)
{
    if (m_master < 0)
        return;
    m_unsent += bytes;
    flush();
}

void SerialPeer::flush()
{
    // May take only a part: of 5000 bytes with 4096 written, 904 stay for the notifier. On an
    // error all of them stay.
    const ssize_t written = write(m_master, m_unsent.constData(), m_unsent.size());
    if (written > 0)
        m_unsent.remove(0, int(written));
    m_writable->setEnabled(!m_unsent.isEmpty());
}

void SerialPeer::read()
{
    char buffer[4096];
    const ssize_t size = ::read(m_master, buffer, sizeof buffer);
    if (size > 0)
        emit received(QByteArray(buffer, int(size)));
}
