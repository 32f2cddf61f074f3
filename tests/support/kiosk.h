#pragma once

#include "activestate.h"
#include "diemaschine.h"

#include <QSet>

/// The chart, with the rest of the program played by the test: what it asks for is answered at once, and well.
class Kiosk : public DieMaschine
{
public:
    Kiosk();
    ~Kiosk() override;

    /// The steps that get no answer, by the name of their flag.
    QSet<QString> silent;
    bool terminalWorks = true;
    bool unsentOrders = false;
    int shiftsClosed = 0;

    /// Where the guest is, and where the payment that the back office holds.
    QString state() const { return activeState(*this, false); }
    QString heldPayment() const { return activeState(*this, true); }
    QTimer *timer(const QString &name) const { return findChild<QTimer *>(name); }
    /// Does what the name says: a slot, with its argument in brackets; an event; or a timer, whose time is then over.
    void perform(const QString &step);
    /// Lets everything happen that is not a matter of time.
    static void settle();
};
