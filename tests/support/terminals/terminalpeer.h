#pragma once

#include <QByteArrayList>
#include <QVariantMap>

/// What stands behind one kind of card terminal, played for a test of the driver or of the whole kiosk. It approves
/// everything until it is told otherwise.
class TerminalPeer
{
public:
    enum class Behaviour { Approves, Declines, StaysSilent, HangsUp };

    virtual ~TerminalPeer() = default;

    /// The group [Terminal] that leads a kiosk to this peer: "type" too, and every value as text.
    virtual QVariantMap settings() const = 0;
    /// A peer that declines still passes the connection test.
    virtual void behave(Behaviour behaviour) = 0;
    /// Each request that has arrived, letter by letter.
    virtual QByteArrayList requests() const = 0;

    /// The slip of a peer that approves or declines.
    static QStringList slip() { return {QStringLiteral("Банк"), QString(), QStringLiteral("Сумма 19.99")}; }
    /// The reference number of an approved payment.
    static QByteArray rrn() { return "407712345678"; }
};

Q_DECLARE_METATYPE(TerminalPeer::Behaviour)
