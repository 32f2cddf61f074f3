#pragma once

#include "linepeers.h"
#include "terminaltest.h"

/// An initialized terminal on the line of its peer.
struct Line {
    Line(LinePeer &peer, const QVariantMap &changes = {})
        : peer(peer)
        , terminal(terminalFor(peer.settings(), changes))
        , outcomes(*terminal)
    {
        timer("pause")->setInterval(600000); // however loaded the machine is, a frame is not cut
        if (QTimer *afterEnd = timer("afterEnd"))
            afterEnd->setInterval(1);
        terminal->initialize();
        QCOMPARE(outcomes.next().name, "initializeOK");
    }

    QTimer *timer(const char *name) const { return terminal->findChild<QTimer *>(name); }

    /// Makes the call and waits for its request, to which the test then answers by hand.
    bool startByHand(const std::function<bool()> &call)
    {
        peer.behave(TerminalPeer::Behaviour::StaysSilent);
        const int before = peer.requests().size();
        return call() && waitUntil([&] { return peer.requests().size() > before; });
    }

    bool payByHand()
    {
        return startByHand([this] { return terminal->makePayment(price); });
    }

    void send(const QByteArray &bytes) { peer.line().send(bytes); }

    /// Sends the bytes and lets the line fall silent behind them. They must be few enough to arrive at once.
    bool sendAndPause(const QByteArray &bytes)
    {
        QTimer *pause = timer("pause");
        pause->stop();
        send(bytes);
        if (!waitUntil([pause] { return pause->isActive(); }))
            return false;
        pause->start(0);
        const bool silent = waitUntil([pause] { return !pause->isActive(); });
        pause->setInterval(600000);
        return silent;
    }

    LinePeer &peer;
    std::unique_ptr<VeskPayment> terminal;
    Outcomes outcomes;
};
