#include "diemaschine.h"

#include "post.h"

static constexpr int answerLimit = 60'000;
/// For a payment with a code. The screens give the guest 179 seconds to scan it and to pay.
static constexpr int codeLimit = 179'000 + 30'000;

void DieMaschine::onProcessingPayment()
{
    if (m_model->preorder())
        submitEvent("TO_PLACING");
    else if (m_model->basketIsFreeDueToLoyalty())
        emit enteredFreePayment();
    else
        emit enteredPayment();
}

void DieMaschine::paymentsComplete()
{
    emit paymentsCompleteNotifier();
    submitEvent("TO_PLACING");
}

void DieMaschine::paymentError()
{
    m_model->update_requiresFix(true);
    submitEvent("PAYMENT_TO_E");
}

void DieMaschine::paymentFail()
{
    m_model->update_requiresFix(false);
    submitEvent("PAYMENT_TO_E");
}

void DieMaschine::onTryFix()
{
    m_tryFixTimer.start();
    m_fixed = !m_model->requiresFix();
    if (m_fixed)
        emit fixed();
    else
        emit tryFix();
}

void DieMaschine::onTryFixLeft()
{
    m_tryFixTimer.stop();
    if (!m_fixed) // the next guest would fill a basket and lose it
        m_model->update_terminalCheckOverdue(true);
}

void DieMaschine::paymentFixed()
{
    qCInfo(MACHINE, "Pinpad fixed");
    m_fixed = true;
    restartFixMeTimer(); // only now can the guest decide
    emit fixed();
}

void DieMaschine::paymentUnfixable()
{
    m_fixed = false;
    // A terminal may give up long after its guest has left.
    if (isActive("TRY_FIX"))
        submitEvent("UNFIXABLE");
}

void DieMaschine::restartFixMeTimer()
{
    if (m_tryFixTimer.isActive())
        m_tryFixTimer.start();
}

void DieMaschine::onTryFixTimeout()
{
    submitEvent(m_fixed ? "TO_IDLE" : "UNFIXABLE");
}

void DieMaschine::authExtPayments(bool hasConf)
{
    submitEvent("TO_EXT_PAY");
    submitEvent(hasConf ? "TO_PAYMENT_AUTH" : "TO_NOCONF_P_AUTH");
}

void DieMaschine::afterAuthExtPayments(bool hasConf)
{
    // The back office has answered after the guest left; going on would charge for an order that nobody places.
    if (isVisitOver())
        return;
    m_heldPaymentTimer.setInterval(hasConf ? answerLimit : codeLimit);
    submitEvent("INIT_PAYMENT");
    if (!hasConf)
        submitEvent("TO_EXT_P");
}

// Back at the choice first, where nobody is told of what then looks like a failure. The answer may have come at this
// moment, so the payment is ended in whichever state it is by now.
void DieMaschine::callOffExtPayment()
{
    toPaymentSelect();
    authError();
    onExtPaymentError();
    toExternalCancel();
}

void DieMaschine::onAuthErr()
{
    if (!isVisitOver())
        emit enteredExtPAuthErr();
}

void DieMaschine::onHeldPaymentTimeout()
{
    if (!isActive("EXT_PROC"))
        return;
    emit extPaymentOverdue();
    onExtPaymentError();
}

void DieMaschine::onExternalSuccess()
{
    if (isActive("LOYALTY_STATE"))
        submitEvent("TO_PAYMENT");
    else if (isActive("EXT_PAY"))
        post(this, &DieMaschine::onExternallyPaid);
    else
        qCWarning(MACHINE, "Unhandled \"EXTERNAL_SUCCESS\": Not in LOYALTY_STATE or EXT_PAY");
}

// Only now, when the chart has taken what was already waiting: a payment of a part sends the guest back to pay the
// rest, and there the same event would place the order without it.
void DieMaschine::onExternallyPaid()
{
    if (isActive("EXT_PAY"))
        submitEvent("TO_PLACING");
}

void DieMaschine::onExternalCancel()
{
    if (isActive("LOYALTY_STATE"))
        submitEvent("TO_PAYMENT");
    else if (isActive("EXT_PAY"))
        submitEvent("TO_PAYMENT_SELECTION");
}

// A held payment that the last guest left behind would keep the next one from paying so. Each of its states is left by
// one of these events and ignores the others. EXT_PROC ends as a success because its error shows a page to the guest.
void DieMaschine::onIdle()
{
    submitEvent("TO_AUTH_E");
    submitEvent("TO_EXT_SUCCESS");
    submitEvent("TO_EXT_CANCEL");
}
