#pragma once

#include <QSerialPort>

#include <optional>

/// For each error of a port: closes it when its device has gone, and then gives the reason. Left alone, such a port
/// stays "open" and reports its error without end.
inline std::optional<QString> closeIfBroken(QSerialPort &port, QSerialPort::SerialPortError error)
{
    const bool broken
        = error == QSerialPort::ReadError || error == QSerialPort::WriteError || error == QSerialPort::ResourceError;
    if (!broken || !port.isOpen())
        return {};
    const QString reason = port.errorString();
    const QSignalBlocker blocker(port); // closing it fails in the same way
    port.close();
    return reason;
}
