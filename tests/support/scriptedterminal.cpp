/*
 * Plays the card terminal in tests and answers from a queue of outcomes. Payments, refunds and
 * reconciliations pass through start(), which takes the next outcome and prepares its answer.
 * Answers come by the event loop, after the method has returned, unless they are kept in `m_held`
 * until release().
 */
#include "scriptedterminal.h"

VeskPayment *realTerminal(const QVariantMap &,
                          QObject *) asm("__real__ZN11VeskPayment6createERK4QMapI7QString8QVariantEP7QObject");
VeskPayment *anyTerminal(const QVariantMap &,
                         QObject *) asm("__wrap__ZN11VeskPayment6createERK4QMapI7QString8QVariantEP7QObject");

VeskPayment *anyTerminal(const QVariantMap &args, QObject *parent)
{
    return args["type"] == "Scripted" ? new ScriptedTerminal(parent) : realTerminal(args, parent);
}

void ScriptedTerminal::later(const std::function<void()> &answer)
{
    // Queued, so that the caller has the return value before any signal arrives.
    QMetaObject::invokeMethod(this, answer, Qt::QueuedConnection);
}

void ScriptedTerminal::release()
{
    // `holdsRepair` stays as it is, so a later repair is held again.
    holds = false;
    if (m_held)
        later(std::exchange(m_held, {}));
}

void ScriptedTerminal::initialize()
{
    later([this] { emit initializeOK(); });
}

bool ScriptedTerminal::testConnection()
{
    // `isConnected` is read when the answer is delivered, not at the call.
    later([this] { isConnected ? emit connectionOK() : emit connectionError(); });
    return true;
}

bool ScriptedTerminal::selfMaintenance()
{
    const auto answer = [this] { isFixable ? emit selfMaintenanceSuccess() : emit selfMaintenanceError(); };
    if (holdsRepair)
        m_held = answer;
    else
        later(answer);
    return true;
}

bool ScriptedTerminal::start(const std::function<void()> &succeed, SlipSignal declined, SlipSignal error)
{
    // Taken at the start, so even a silent refusal uses up its entry.
    const Outcome outcome = outcomes.isEmpty() ? Success : outcomes.dequeue();
    if (outcome == SilentRefusal)
        return false;
    const auto answer = [this, outcome, succeed, declined, error] {
        if (outcome == Success)
            succeed();
        else if (outcome == Declined)
            emit(this->*declined)({"DECLINED"});
        else
            emit(this->*error)({"ERROR"});
    };

    // A refusal is not held: the call returns false at once, and its error signal follows.
    if (holds && outcome != Refusal)
        m_held = answer;
    else
        later(answer);
    return outcome != Refusal;
}

bool ScriptedTerminal::makePayment(dec::decimal<2> amount)
{
    const auto succeed = [this, amount] {
        // Counted when the payment succeeds, so declined ones use no number: after Declined and
        // Success the reference is "1".
        const QString reference = QString::number(payments.size() + 1);
        payments.append({amount.hundredths(), reference});
        emit paymentSuccess({{"RRN", reference}}, {"APPROVED " + reference});
    };
    return start(succeed, &VeskPayment::paymentFailed, &VeskPayment::paymentError);
}

bool ScriptedTerminal::makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData)
{
    const auto succeed = [this, amount, reference = transactionData["RRN"].toString()] {
        // The reference is recorded as given, without a look at `payments`.
        refunds.append({amount.hundredths(), reference});
        emit paymentReturnSuccess({"REFUNDED " + reference});
    };
    return start(succeed, &VeskPayment::paymentReturnFailed, &VeskPayment::paymentReturnError);
}

bool ScriptedTerminal::makeReconciliation()
{
    // Counts requests, including those that then fail.
    ++reconciliations;
    return start([this] { emit reconciliationSuccess({"TOTALS"}); }, &VeskPayment::reconciliationError,
                 &VeskPayment::reconciliationError);
}
