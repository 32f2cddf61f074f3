#pragma once

#include "terminalpeer.h"

#include <memory>

class KioskProcess;

/// The card terminal of a kiosk that runs in another process, of any kind.
class TerminalBench
{
public:
    /// `kind` is the "type" of the settings.
    TerminalBench(const QString &kind, const KioskProcess &kiosk);

    /// The group [Terminal].
    QVariantMap settings() const;
    template <class Peer> Peer &peer() const { return dynamic_cast<Peer &>(*m_peer); }

    /// The sum in hundredths of each request for money. That of a refund is followed by the payment's reference, where
    /// the protocol has a place for it: "8900 407712345678".
    QStringList payments() const { return requestsLike(m_kind.payment); }
    QStringList refunds() const { return requestsLike(m_kind.refund); }
    /// The refund that the terminal has to hear of for one of its payments.
    QString refundOf(const QString &payment) const;

private:
    struct Kind {
        TerminalPeer *(*makePeer)();
        /// Patterns of the requests, with the groups "sum" and "reference".
        const char *payment;
        const char *refund;
    };

    static Kind kindNamed(const QString &name);
    QStringList requestsLike(const char *pattern) const;

    const KioskProcess &m_kiosk;
    const Kind m_kind;
    const std::unique_ptr<TerminalPeer> m_peer;
};
