#pragma once

#include <QObject>
#include <QTimer>

class QRandomGenerator;
class Restaurant;

/// Sends the kiosk SIGKILL. Chance alone would hardly ever hit the milliseconds that matter, so most kills aim at them.
class Killer : public QObject
{
public:
    explicit Killer(Restaurant &restaurant);

    /// Chooses a moment of the visit that is about to begin, and says which.
    QString aim(QRandomGenerator &random, bool paysByCard);
    /// Now, if the visit has not come to the chosen moment.
    void strike();

private:
    void onEvent(const QString &event);

    Restaurant &m_restaurant;
    QString m_event;
    int m_microseconds = 0; ///< behind the event
    QTimer m_timer;
};
