#pragma once

#include "iikoconnector.h"

/// Lets the link come back at once after a loss, and gives the other side all the time that a busy machine needs.
inline void hurryLink(IikoConnector &link)
{
    constexpr int pause = 100;
    constexpr int patience = 600'000;
    // The timer of the pause also limits the opening of a connection.
    QTimer *reconnectTimer = link.findChild<QTimer *>("reconnectTimer");
    QObject::connect(&link, &IikoConnector::connectionStateChanged, reconnectTimer, [=](ConnectionState::Type state) {
        reconnectTimer->setInterval(state == ConnectionState::Connecting ? patience : pause);
    });
    for (const char *limit : {"stepTimer", "pongTimer"})
        link.findChild<QTimer *>(limit)->setInterval(patience);
    link.findChild<QTimer *>("resendTimer")->setInterval(50);
}
