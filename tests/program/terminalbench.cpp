/*
 * Knows for each kind of terminal how to make the peer that plays it and how its requests for
 * payment and refund look. The constructor looks up the kind and makes the peer, settings() tells
 * a kiosk how to reach it, and requestsLike() picks the sums out of what the peer has received.
 * The Dummy has no peer, so the kiosk's log is searched instead. Sums come out in hundredths
 * whatever the protocol, which lets one test serve all kinds.
 */
#include "terminalbench.h"

#include "kioskprocess.h"
#include "linepeers.h"
#include "programpeers.h"
#include "sabbpeer.h"
#include "servicepeers.h"
#include "ucspeer.h"

#include <QRegularExpression>

// Gives every peer type a factory of the same signature, so that a Kind can hold a plain pointer
// to it. The caller owns the result.
template <class Peer> static TerminalPeer *make()
{
    return new Peer;
}

TerminalBench::Kind TerminalBench::kindNamed(const QString &name)
{
    // Of the two that cannot refund, whatever else names a sum counts as a refund.
    static const QMap<QString, Kind> kinds{
        {"Arcus", {make<ArcusPeer>, R"(^/o1\|/c643\|/a(?<sum>\d+)$)", R"(^(?!/o1\|).*/a(?<sum>\d+))"}},
        {"DualConnector", {make<DualConnectorPeer>, R"("0">(?<sum>\d+)<.*"25">1<)", R"("00">(?<sum>\d+)<.*"25">4<)"}},
        {"Dummy",
         {nullptr, R"(makePayment: Amount: (?<sum>\d+\.\d\d))", R"(makePaymentReturn: Amount: (?<sum>\d+\.\d\d))"}},
        {"Halyk",
         {make<HalykPeer>, R"re("amount":"(?<sum>\d+\.\d\d)".*"task":"purchase")re",
          R"re("amount":"(?<sum>\d+\.\d\d)".*"tagRRN":"(?<reference>\d+)".*"task":"refund")re"}},
        {"Mashreq",
         {make<MashreqPeer>, R"(>100</CommandType><Amount>(?<sum>\d+)<)", R"(>101</CommandType><Amount>(?<sum>\d+)<)"}},
        {"QNB",
         {make<QNBPeer>, R"(^\x02PUR\x1C10\x1C01\x1C(?<sum>\d+))",
          R"(^\x02(?!PUR|LOG)\w+\x1C10\x1C01\x1C(?<sum>\d+))"}},
        {"Sabb",
         {make<SabbPeer>, R"re("Amount":"(?<sum>\d+\.\d\d)".*"PURCHASE")re",
          R"re("Amount":"(?<sum>\d+\.\d\d)".*"REFUND".*"RRNNumber":"(?<reference>\d+)")re"}},
        {"Sberbank", {make<SberbankPeer>, R"(^1\|(?<sum>\d+)$)", R"(^3\|(?<sum>\d+)$)"}},
        {"SkyTech",
         {make<SkyTechPeer>, R"("Amount": "(?<sum>\d+)\D.*"Purchase")",
          R"("Amount": "(?<sum>\d+)\D.*"Refund".*"Rrn": "(?<reference>\d+))"}},
        {"UCS",
         {make<UcsPeer>, R"(^1000199990010C(?<sum>\d{12})$)", R"(^1A001999900118(?<reference>\d{12})(?<sum>\d{12})$)"}},
    };
    // The lookup in a const map would answer an unknown name with a default Kind, whose patterns
    // cannot be used.
    if (!kinds.contains(name))
        qFatal("No terminal of the kind %s", qPrintable(name));
    return kinds[name];
}

// The peer is made from m_kind, which works because m_kind is declared before m_peer. The kiosk is
// kept by reference and has to outlive the bench.
TerminalBench::TerminalBench(const QString &kind, const KioskProcess &kiosk)
    : m_kiosk(kiosk)
    , m_kind(kindNamed(kind))
    , m_peer(m_kind.makePeer ? m_kind.makePeer() : nullptr)
{
}

QVariantMap TerminalBench::settings() const
{
    return m_peer ? m_peer->settings() : QVariantMap{{"type", "Dummy"}};
}

QString TerminalBench::refundOf(const QString &payment) const
{
    // The pattern itself tells whether the protocol carries a reference, so the result has the
    // same form as an entry of refunds().
    const bool namesPayment = QByteArray(m_kind.refund).contains("<reference>");
    return namesPayment ? payment + ' ' + TerminalPeer::rrn() : payment;
}

QStringList TerminalBench::requestsLike(const char *pattern) const
{
    const QRegularExpression form(QString::fromLatin1(pattern), QRegularExpression::DotMatchesEverythingOption);
    // The dummy has nobody behind it, but writes down what it is asked.
    const QByteArrayList requests = m_peer ? m_peer->requests() : m_kiosk.log().toUtf8().split('\n');

    QStringList found;
    for (const QByteArray &request : requests) {
        // Each byte becomes one character, and the explicit size keeps whatever follows a zero
        // byte.
        const QRegularExpressionMatch match = form.match(QString::fromLatin1(request.constData(), request.size()));
        if (match.hasMatch()) {
            // "89.00" loses its point and "000000008900" its leading zeros, so both become "8900".
            // Without a reference, trimming removes the trailing space.
            const QString sum = QString::number(match.captured("sum").remove('.').toLongLong());
            found << (sum + ' ' + match.captured("reference")).trimmed();
        }
    }
    return found;
}
