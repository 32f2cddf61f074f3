/*
 * Connects the kiosk to a back office and two device benches, and offers the steps of a visit and
 * of a refund. A step returns false at the first tap or wait that fails, so steps can be chained
 * with &&. The kiosk's calls gather in heard, which receivesGuest() and incidents() read. Lasting
 * states are polled from its status, passing ones are searched in its log.
 */
#include "restaurant.h"

#include "commands.h"

#include <QRegularExpression>
#include <QTest>

Restaurant::Restaurant(const QString &terminalKind, const QString &fiscalKind, const QByteArray &settings)
    : terminal(terminalKind, kiosk)
    , fiscal(fiscalKind, kiosk)
{
    backOffice.listen(QHostAddress::LocalHost);
    // A repeated call must not count twice, because receivesGuest() takes a growing number of
    // SubmitBasket calls for a new session.
    QObject::connect(&backOffice, &BackOfficeServer::received, &backOffice, [this](const QJsonObject &message) {
        // The link repeats a request under its id when the answer is not there yet.
        if (!message.contains("id") || !m_ids.contains(message["id"]))
            heard[message["method"].toString()].append(message["params"].toObject());
        m_ids.append(message["id"]);
    });
    kiosk.addDemoFiles();
    kiosk.setEnvironment("LD_LIBRARY_PATH", VENDOR_LIBRARIES);
    kiosk.writeSettings(backOffice.url(),
                        settings + KioskProcess::group("Terminal", terminal.settings())
                            + KioskProcess::group("FP", fiscal.settings()));
}

Restaurant::~Restaurant()
{
    if (QTest::currentTestFailed())
        qInfo("%s",
              qUtf8Printable(
                  kiosk.log().split('\n').filter(QRegularExpression("ERROR|WARNING|ACTIVE|[Ss]cann")).join('\n')));
}

bool Restaurant::isIn(const QString &state)
{
    const KioskProcess::Status status = kiosk.status();
    // Several states can be active at once, joined by commas. Comparing whole names keeps one from
    // matching as part of another.
    return status.code == 200 && status.body["Current state"].toString().split(", ").contains(state);
}

bool Restaurant::reaches(const QString &state)
{
    return guest.waits(state, [&] {
        if (isIn(state))
            return true;
        QTest::qWait(50); // each answer costs the kiosk time
        return false;
    });
}

bool Restaurant::receivesGuest()
{
    // Counted before the tap, since the basket may arrive before the menu is seen.
    const int formerBaskets = heard["SubmitBasket"].size();
    return reaches("IDLE") && guest.tap("Here") && guest.sees("menuPage")
        && guest.waits("the guest's session", [&] { return heard["SubmitBasket"].size() > formerBaskets; });
}

bool Restaurant::handsOutNumber()
{
    // The page may go by itself between the check and the tap, so a tap that fails also ends the
    // wait.
    return reaches("BAKED") && guest.sees("orderNumberPage/" + backOffice.answers.orders.number(order()))
        && guest.waits("the number to go", [&] { return !isIn("BAKED") || !guest.tap("orderNumberPage"); })
        && reaches("IDLE");
}

bool Restaurant::sellsDoughnut()
{
    return receivesGuest() && guest.scan("4600000000055") && guest.tap("menuPage/nextButton")
        && guest.tap("promoProductDrawer/No, thanks") && guest.tap("cartPage/nextButton") && handsOutNumber();
}

/// Such a page goes by itself after a while, so the log says whether it came and the tap may miss it.
bool Restaurant::closeOutcome(const QString &state, const QString &page)
{
    const QRegularExpression isReached("ACTIVE: .*" + state);
    // Searching from m_refundBegin skips the outcomes of former refunds.
    if (!guest.waits(state, [&] { return kiosk.log().indexOf(isReached, m_refundBegin) >= 0; }))
        return false;
    guest.tap(page + "/Ok");
    return true;
}

bool Restaurant::beginsRefund()
{
    // Must be noted before the command is sent, or a quick outcome could lie ahead of it.
    m_refundBegin = kiosk.log().size();
    return Commands(backOffice).run("ReturnPayment 4321") && guest.type("refundPage", "4321")
        && guest.tap("refundPage/Next");
}

bool Restaurant::givesUpRefund()
{
    // Both outcomes are searched from the same place in the log, which works because their states
    // differ.
    return closeOutcome("TERMINAL_ERROR", "incompleteRefundPage") && reaches("INPUT") && guest.tap("refundPage/Back")
        && closeOutcome("REFUND_FIN", "incompleteRefundPage") && reaches("IDLE");
}

QStringList Restaurant::incidents() const
{
    QStringList messages;
    for (const QJsonObject &message : heard["AddMessage"]) {
        if (message["level"].toInt() > 1) // a closed shift is no trouble
            messages << message["message"].toString();
    }
    return messages;
}
