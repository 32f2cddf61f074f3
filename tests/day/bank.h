#pragma once

#include "servicepeers.h"

/// The card terminal and the bank behind it. A payment that it has been asked for goes on whether the kiosk lives or
/// not.
class Bank : public DualConnectorPeer
{
    Q_OBJECT

public:
    Bank();

    bool declinesNextCard = false;

signals:
    void cardRequested();
    /// The answer is on its way to the kiosk. Amounts are in hundredths.
    void charged(qint64 amount);
    void refunded(qint64 amount);

private:
    void onRequest();
    void answer(const QByteArray &request, bool approves);
};
