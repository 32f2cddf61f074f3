/*
 * Plays a refund with random faults, as a seed decides. `run` sends the request and then polls
 * `act`, which does what staff would do in the chart's current state, until the refund is reported
 * and the kiosk is free. The faults are set up when the code is first asked for, and `story`
 * records them between the states so that a failed run can be followed.
 */
#include "randomrefund.h"

static const QString code = "1234";

RandomRefund::RandomRefund(Counter &kiosk, quint32 seed)
    : m_kiosk(kiosk)
    , m_random(seed)
{
    // Entering a state allows one new action; without this `act` would repeat its event at each
    // poll.
    kiosk.machine.connectToEvent("entered", this, [this](const QScxmlEvent &event) {
        story << event.name().section('.', 1);
        m_hasActed = false;
    });
}

bool RandomRefund::run(int faults)
{
    m_faultsToCome = faults;
    m_hasBegun = false;
    // Earlier refunds have left reports, so only a further one ends this run.
    const int reports = m_kiosk.calls("PaymentReturned").size();
    m_kiosk.backOffice.call("ReturnPayment", QJsonObject{{"userSession", m_kiosk.session}, {"code", code}});
    const bool isOver = m_kiosk.waitUntil([&] {
        act();
        // Before the request has taken effect the kiosk is also idle with nothing to return, hence
        // `m_hasBegun`.
        return m_hasBegun && m_kiosk.core().paymentsToReturn()->isEmpty() && m_kiosk.isReadyForGuest()
            && m_kiosk.calls("PaymentReturned").size() > reports;
    });

    // Faults that never struck are taken back, or they would spoil the next run.
    m_kiosk.backOffice.treat("PaymentReturned", {});
    m_kiosk.terminal().outcomes.clear();
    m_kiosk.registrar().failures.clear();
    return isOver;
}

void RandomRefund::breakSomething()
{
    // Of ten kinds one drops the link, two spoil the report, three the terminal and four the
    // printer; of these, 6 fails the text and 7 fails the return after it is registered.
    const int kind = m_random.bounded(10);
    if (kind < 1) {
        story << "(link lost)";
        m_kiosk.backOffice.dropLink();
    } else if (kind < 3) {
        const BackOfficeServer::Treatment treatments[] = {{.delay = 50}, {.losesLink = true}, refused};
        const int treatment = m_random.bounded(3);
        story << QString("(report %1)").arg(QStringList{"late", "loses link", "refused"}[treatment]);
        m_kiosk.backOffice.treat("PaymentReturned", treatments[treatment]);
    } else if (kind < 6) {
        const ScriptedTerminal::Outcome outcomes[]
            = {ScriptedTerminal::Declined, ScriptedTerminal::Error, ScriptedTerminal::Refusal};
        m_kiosk.terminal().outcomes << outcomes[m_random.bounded(3)];
        story << QString("(terminal %1)").arg(m_kiosk.terminal().outcomes.last());
    } else {
        const auto operation = kind == 6 ? Operations::PrintTextLines : Operations::PrintFiscalReturnReceipt;
        const auto progress = kind == 7 ? PrintStatus::FDFiscalized : PrintStatus::Undefined;
        story << QString("(printer fails %1 at %2)").arg(int(operation)).arg(int(progress));
        m_kiosk.registrar().failures[operation] = progress;
        m_kiosk.registrar().statusAfterFailure
            = m_random.bounded(2) ? veskfp::DeviceStatus::OutOfPaper : veskfp::DeviceStatus::OK;
    }
}

void RandomRefund::act()
{
    const QString state = m_kiosk.state();
    if (state == "IDLE" || state == "MAINTENANCE" || state == "CHECKS_DELAY")
        m_kiosk.registrar().status = {}; // somebody has put paper in
    if (std::exchange(m_hasActed, true))
        return;

    if (state == "INPUT") {
        m_hasBegun = true;
        // The count falls to zero here, so when the code is asked for again it is just entered,
        // with no new faults.
        for (; m_faultsToCome > 0; --m_faultsToCome)
            breakSomething();
        m_kiosk.core().set_tempCode(code);
        m_kiosk.core().paymentReturnConfirmed();
    } else if (state == "REFUND_FIN") {
        m_kiosk.machine.submitEvent("TO_IDLE");
    } else if (m_kiosk.machine.isActive("ERROR")) {
        m_kiosk.machine.submitEvent("AFTER_ERROR");
    }
}
