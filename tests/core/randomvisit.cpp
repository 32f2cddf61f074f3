/*
 * Plays one guest's visit with random choices and random faults, as a seed decides. `run` polls
 * `act`, which shops, chooses a payment and answers the pages once per state entered, while
 * `onEvent` follows the chart and queues faults at moments drawn beforehand. When a fault leaves
 * the visit stuck, `losePatience` does what a guest, a device or a time limit would do. The visit
 * ends when the chart is back in IDLE or MAINTENANCE after browsing; then what was broken is
 * mended for the next guest.
 */
#include "randomvisit.h"

#include "groupmodifier.h"

static constexpr int patience = 150; // milliseconds
static constexpr int patientTurns = 20; // of the event loop: a busy machine is no reason to leave

static const BackOfficeServer::Treatment withoutReference = held(100, {}, {});

// Also the list that `mendEverything` resets, so a method to be broken has to be in it.
static const char *const methods[]
    = {"SubmitBasket", "holdAuth", "holdPayment", "finalize", "resendOrder", "addPayment", "cancelPayment"};

RandomVisit::RandomVisit(Counter &kiosk, quint32 seed)
    : m_kiosk(kiosk)
    , m_random(seed)
{
    // Moments are counts of entered states, from 1 to 9, as the upper bound is excluded. The same
    // moment drawn twice brings two faults at once.
    for (int count = oneOf({0, 1, 1, 2, 2, 3, 4}); count > 0; --count)
        m_faultMoments << m_random.bounded(1, 10);

    kiosk.session.clear();
    connect(&kiosk.customer(), &Customer::userSessionChanged, this, [this](const QString &session) {
        // The empty session at the end of a visit is passed over, so the order can still be looked
        // up afterwards.
        if (!session.isEmpty())
            m_kiosk.session = session;
    });
    connect(&kiosk.customer(), &Customer::addCouponSuccess, this, [this] { m_awaitsCoupon = false; });
    connect(&kiosk.backOffice, &BackOfficeServer::received, this, [this](const QJsonObject &message) {
        // The money is held all the same.
        if (m_holdsWithoutReference && message["method"] == "holdPayment")
            m_kiosk.backOffice.answers.orders.addPayment(m_kiosk.session,
                                                         message["params"]["paymentSystemKey"].toString(), 100);
    });
    kiosk.machine.connectToEvent("entered", this, [this](const QScxmlEvent &event) { onEvent(event.name()); });
}

bool RandomVisit::run()
{
    beginToWait();
    const bool hasLeft = m_kiosk.waitUntil([this] {
        act();
        return m_hasLeft;
    });
    // Clearing the moments also disarms a fault that is still queued, which would otherwise break
    // something after the mending.
    m_faultMoments.clear();
    mendEverything();
    return hasLeft;
}

void RandomVisit::onEvent(const QString &event)
{
    const QString state = event.section('.', 1);
    story << state;
    beginToWait();
    m_hasActed = false;
    m_hasBegun = m_hasBegun || state == "MENU_BROWSING";
    // The chart is idle before the visit too, so it counts as leaving only after the menu has been
    // seen.
    m_hasLeft = m_hasLeft || (m_hasBegun && (state == "IDLE" || state == "MAINTENANCE"));

    // Not inside the chart's step, where nothing from outside can happen.
    for (int count = m_faultMoments.count(++m_moment); count > 0; --count)
        QMetaObject::invokeMethod(this, &RandomVisit::breakSomething, Qt::QueuedConnection);
}

void RandomVisit::breakSomething()
{
    // Reached when the visit ended between the queueing and the call.
    if (m_faultMoments.isEmpty())
        return;
    // A count above zero is also what lets the guest lose patience; a visit without faults has to
    // get through unaided.
    ++faultCount;

    const int kind = m_random.bounded(13);
    if (kind < 1) {
        story << "(link lost)";
        m_kiosk.backOffice.dropLink();
    } else if (kind < 5) {
        breakBackOffice();
    } else if (kind < 7) {
        const auto outcome = oneOf({ScriptedTerminal::Declined, ScriptedTerminal::Error, ScriptedTerminal::Refusal});
        story << QString("(terminal %1)").arg(outcome);
        m_kiosk.terminal().outcomes << outcome;
        m_kiosk.terminal().isFixable = chance(70);
        m_kiosk.terminal().holds = chance(30);
    } else if (kind < 10) {
        breakPrinter();
    } else {
        changePrices();
    }
}

void RandomVisit::breakBackOffice()
{
    const QString method = methods[m_random.bounded(int(std::size(methods)))];
    // A back office that answers everything else and will not hear of a payment is beyond the kiosk's help.
    const int kinds = method == "cancelPayment" ? 2 : method == "addPayment" ? 3 : method == "holdPayment" ? 5 : 4;
    // The limit cuts the list of treatments below: 2 leaves "late" and "loses link", 3 adds
    // "refused", 4 "ignored", and 5, for holdPayment, "garbled". The order of that list must
    // therefore stay as it is.
    const int kind = m_random.bounded(kinds);
    // The delays are 20, 150 and 300 ms: below, at and beyond the guest's patience.
    const BackOfficeServer::Treatment treatments[]
        = {{.delay = oneOf({20, patience, 2 * patience})}, {.losesLink = true}, refused, ignored, withoutReference};

    // Another method's fault leaves this flag alone, since the treatment of holdPayment still
    // stands.
    m_holdsWithoutReference = method == "holdPayment" ? kind == 4 : m_holdsWithoutReference;
    story << QString("(%1 %2)").arg(method, QStringList{"late", "loses link", "refused", "ignored", "garbled"}[kind]);
    m_kiosk.backOffice.treat(method, treatments[kind]);
    if (method == "SubmitBasket")
        m_ignoresBaskets = kind == 3;
}

void RandomVisit::breakPrinter()
{
    ScriptedRegistrar &registrar = m_kiosk.registrar();
    if (chance(10)) {
        story << "(staff close the shift at the printer)";
        registrar.shift = veskfp::ShiftState::Closed;
        return;
    }
    if (chance(20)) {
        story << "(slow printer)";
        registrar.holds = true;
        return;
    }

    // The fiscal receipt is listed twice to weigh more than the others.
    const auto operation = oneOf({Operations::PrintFiscalReceipt, Operations::PrintFiscalReceipt, Operations::Fiscalize,
                                  Operations::PrintFiscalReturnReceipt, Operations::PrintTextLines});
    // These two operations fail with undefined progress; for the others the document may already
    // have been registered when the failure comes.
    const bool tellsProgress = operation != Operations::Fiscalize && operation != Operations::PrintTextLines;
    const auto progress = tellsProgress && chance(40) ? PrintStatus::FDFiscalized : PrintStatus::Undefined;
    story << QString("(printer fails %1 at %2)").arg(int(operation)).arg(int(progress));
    registrar.failures[operation] = progress;
    registrar.statusAfterFailure = chance(50) ? veskfp::DeviceStatus::OutOfPaper : veskfp::DeviceStatus::OK;
}

/// Most moments come too late to ask the guest, who may be paying already.
void RandomVisit::changePrices()
{
    // Without a session there is no guest whose basket could change.
    if (m_kiosk.customer().userSession().isEmpty())
        return;
    if (chance(50)) {
        m_soldOut << oneOf({"classic-burger", "nuggets", "tea", "ice-cream", "cola"});
        story << "(sold out: " + m_soldOut.last() + ')';
        m_kiosk.changeStopList(m_soldOut.last(), false);
    } else {
        const QString coupon = oneOf({"SAVE", "GIFT"});
        story << '(' + coupon + ')';
        m_kiosk.customer().addCoupon(coupon);
    }
}

void RandomVisit::discount(int percent)
{
    story << QString("(%1 % off)").arg(percent);
    m_kiosk.backOffice.answers.orders.setDiscount(m_kiosk.session, percent);
    m_kiosk.data().forceSyncBasket();
}

void RandomVisit::mendEverything()
{
    m_holdsWithoutReference = false;
    // The list is emptied as it is taken, so each entry is put back on sale once and the next
    // visit starts with none.
    for (const QString &product : std::exchange(m_soldOut, {}))
        m_kiosk.changeStopList(product, true);
    for (const char *method : methods)
        m_kiosk.backOffice.treat(method, {});
    m_kiosk.terminal().outcomes.clear();
    m_kiosk.terminal().release();
    // What the printer is working on still fails, now that the guest has gone.
    m_kiosk.registrar().release();
    m_kiosk.registrar().failures.clear();
    m_kiosk.registrar().status = {};
}

void RandomVisit::beginToWait()
{
    m_waiting.start();
    m_turnsWaited = 0;
}

void RandomVisit::act()
{
    if (m_hasLeft)
        return;
    // Both limits must be passed: 150 ms alone could go by on a busy machine before the kiosk had
    // its turn, and 20 turns alone could be over in an instant.
    if (faultCount > 0 && ++m_turnsWaited > patientTurns && m_waiting.hasExpired(patience)) {
        beginToWait();
        return losePatience();
    }

    DieMaschine &machine = m_kiosk.machine;
    const QString state = m_kiosk.state();
    // Shopping comes before the check for one action per state, because it has to be polled until
    // the basket is synchronized; it sets the flag itself.
    if (state == "MENU_BROWSING")
        return shop();
    if (std::exchange(m_hasActed, true))
        return;

    // While a payment held by the back office is in progress, its own states decide, whatever the
    // main state is.
    if (!machine.isActive("EXTERNAL_IDLE")) {
        answerHeldPayment();
    } else if (state == "LOYALTY_STATE") {
        if (m_kiosk.basket().payments().isEmpty() && m_kiosk.customer().paymentType() != "points" && chance(25))
            m_kiosk.customer().selectPaymentType("points");
        else
            machine.toPaymentPhase();
    } else if (state.startsWith("PAYMENT_SELECTION")) {
        choosePayment();
    } else if (state == "TRY_FIX") {
        machine.submitEvent(oneOf({"TRY_FIX_TO_N", "TO_PAYMENT_SELECTION", "TO_IDLE", "NOTHING_YET"}));
    }

    // An error page that is not dismissed here stays until the chart moves or patience runs out,
    // as `m_hasActed` is already set.
    if (state == "IDLE")
        machine.submitEvent("START");
    else if (state == "BAKED")
        machine.onTapOrderNumber();
    else if (machine.isActive("ERROR") && chance(50))
        machine.submitEvent("AFTER_ERROR");
}

void RandomVisit::shop()
{
    if (m_kiosk.customer().userSession().isEmpty())
        return;

    // The guest shops once per round; `choosePayment` clears the flag, so one who comes back from
    // the payment adds more.
    if (!std::exchange(m_hasShopped, true)) {
        // Such a guest takes no dishes and relies on the GIFT coupon to fill the basket.
        const bool wantsOnlyGift = m_kiosk.basket().isEmpty() && chance(8);
        for (int count = wantsOnlyGift ? 0 : m_random.bounded(1, 4); count > 0; --count) {
            m_kiosk.data().addGoodToBasket(oneOf({"classic-burger", "nuggets", "tea", "ice-cream", "cola"}));
            auto *dish = qobject_cast<Dish *>(m_kiosk.basket().getLast());
            dish->setAmount(oneOf({1, 1, 2, 3, 7}));
            if (!dish->modifiers()->isEmpty() && chance(50))
                dish->modifiers()->getFirst()->increaseAmount();
        }
        if (m_kiosk.basket().count() > 3) // the guest is back from the payment, and thinks again
            m_kiosk.basket().remove(0);
        if ((m_isFree = chance(5)))
            discount(100);
        // Until `addCouponSuccess` clears the flag, the guest does not go on by this path.
        if ((m_awaitsCoupon = wantsOnlyGift || chance(20)))
            m_kiosk.customer().addCoupon(wantsOnlyGift ? "GIFT" : "SAVE");
    }

    // The exchange has to come last: tried earlier, it would use up the one action while the
    // basket was still being synchronized.
    if (m_kiosk.data().synchronized() && !m_awaitsCoupon && !std::exchange(m_hasActed, true))
        m_kiosk.machine.submitEvent(chance(95) && !m_kiosk.basket().isEmpty() ? "TO_PAYMENT" : "TO_IDLE");
}

void RandomVisit::choosePayment()
{
    m_hasShopped = false;
    if (m_kiosk.basket().isEmpty())
        return m_kiosk.machine.submitEvent("TO_MENU_BROWSING");
    if (m_kiosk.basket().remainingSum() <= 0) {
        // The discount is sometimes withdrawn just before the guest passes, so that the kiosk has
        // to notice that money is due after all.
        if (m_isFree && chance(50))
            discount(0);
        return m_kiosk.passWithoutPayment();
    }
    if (chance(15))
        return m_kiosk.machine.submitEvent(oneOf({"TO_HOMEPAGE", "TO_MENU_BROWSING"}));

    if (chance(15))
        m_kiosk.customer().set_receiptDeliveryMethod(ReceiptDeliveryType::Email);
    // The sum is kept in hundredths just before the choice, 289.00 as 28900; rounding absorbs the
    // error of the floating-point product.
    shownSum = qRound64(m_kiosk.basket().remainingSum() * 100);
    m_kiosk.choose(oneOf({"card", "card", "card", "card", "sbp", "sbp", "giftcard", "giftcard", "preorder"}));
}

void RandomVisit::answerHeldPayment()
{
    DieMaschine &machine = m_kiosk.machine;
    if (machine.isActive("AUTH_ERR") || machine.isActive("EXT_ERR")) {
        machine.toExternalCancel();
    } else if (machine.isActive("AUTH_INIT")) {
        machine.submitEvent(chance(90) ? "TO_PROC" : "TO_EXT_CANCEL");
    } else if (machine.isActive("EXT_CONF")) {
        // `maxSum` is in hundredths and the amount in whole units, so 28900 becomes 289.0. The
        // random amount runs from zero up to and including the most.
        const int most = m_kiosk.customer().maxSum();
        m_kiosk.customer().set_paymentAmount((chance(40) ? most : m_random.bounded(most + 1)) / 100.0);
        machine.toExtPaymentProc();
    } else if (chance(8)) { // without waiting for the back office
        machine.submitEvent("TO_HOMEPAGE");
    } else if (m_kiosk.state() == "EXT_PAY" && chance(8)) {
        machine.callOffExtPayment();
    }
}

// One remedy is tried per wait, beginning with a device that holds. The events that leave the
// visit come last, as they would hide whether the kiosk could have gone on.
void RandomVisit::losePatience()
{
    if (m_kiosk.terminal().isHolding())
        return m_kiosk.terminal().release();
    if (m_kiosk.registrar().isHolding() && !m_kiosk.machine.isActive("ERROR"))
        return m_kiosk.registrar().release();
    if (m_kiosk.state() == "PLACING_ORDER")
        return m_kiosk.machine.placingError(); // as its time limit does
    if (m_ignoresBaskets && m_kiosk.core().findChild<QTimer *>("pricingTimer")->isActive())
        return m_kiosk.expire("pricingTimer");
    if (m_kiosk.machine.isActive("EXT_PROC"))
        return m_kiosk.expire("heldPaymentTimer");

    // The chart takes the one that fits. In some states there is nothing to do but wait.
    if (m_kiosk.state() == "LOYALTY_STATE")
        m_kiosk.machine.toPaymentPhase();
    for (const char *event : {"TO_HOMEPAGE", "TO_IDLE", "AFTER_ERROR"})
        m_kiosk.machine.submitEvent(event);
    // The chart may have taken none of the events, so `act` is allowed another try in the same
    // state.
    m_hasActed = false;
}
