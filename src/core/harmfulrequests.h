#pragma once

#include <QMap>
#include <QTimer>

class DieMaschine;
class IikoConnector;

/// The requests over which the back office hangs up each time. The link repeats what is unanswered behind every
/// reconnection, so a single one of them would keep the kiosk out of service for good. After a few lost links such a
/// one is put off: it goes out again only from the idle page, and each further loss doubles the pause before that.
class HarmfulRequests : public QObject
{
    Q_OBJECT

public:
    HarmfulRequests(IikoConnector *link, const DieMaschine *machine, QObject *parent);

signals:
    /// Nobody is to wait for its answer, which may still come.
    void putOff(const QString &id);

private:
    struct Request {
        int lostLinks = 0;
        int pause = 0; ///< until it goes out again: at least so many times has the timer to find the kiosk idle
    };

    void onConnectionLost();
    void onTimeout();

    IikoConnector *const m_link;
    const DieMaschine *const m_machine;
    QMap<QString, Request> m_requests; ///< by id
    QTimer m_timer{this};
};
