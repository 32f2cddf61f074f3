#include "core.h"

void Core::connectHeldPayments()
{
    connect(m_machine, &DieMaschine::enteredPaymentSelection, this, [this] {
        if (!m_customer.isLoggedIn()) // a guest whose order sells out comes back, and may still want to spend points
            m_customer.identifierClear();
    });
    connect(m_machine, &DieMaschine::enteredPaymentSelection, this, &Core::cancelOverpayment);
    connect(&m_customer, &Customer::extPayAuth, this, [this] {
        if (m_machine->isActive("EXTERNAL_IDLE")) // else it is the same payment, tapped twice
            cancelUnansweredHold();
    });
    connect(&m_customer, &Customer::extPayAuth, m_machine, &DieMaschine::authExtPayments);
    connect(m_machine, &DieMaschine::enteredExtPAuthProc, &m_customer, &Customer::authorization);
    connect(&m_customer, &Customer::authorize, &m_iiko, &IikoConnector::rpcHoldAuth);
    connect(&m_iiko, &IikoConnector::onRpcHoldAuth, this, [this](const QVariantMap &params) {
        // A guest who did not wait for it must not be charged for it as well.
        if (m_machine->isActive("AUTH_PROC"))
            m_customer.authorized(params);
    });
    connect(&m_iiko, &IikoConnector::onRpcHoldAuthError, m_machine, &DieMaschine::authError);
    connect(&m_customer, &Customer::authorizeError, m_machine, &DieMaschine::authError);
    connect(m_machine, &DieMaschine::enteredExtPAuthErr, &m_customer, &Customer::onAuthErr);
    connect(&m_customer, &Customer::extPayAfterAuth, m_machine, &DieMaschine::afterAuthExtPayments);

    connect(m_machine, &DieMaschine::enteredExtPProc, &m_customer, &Customer::pay);
    connect(&m_customer, &Customer::extPay, this, &Core::holdPayment);
    connect(&m_customer, &Customer::extPayFull, this, [this](QVariantMap params) {
        params.insert(QStringLiteral("paymentSum"), sumToPay());
        holdPayment(params);
    });
    connect(&m_iiko, &IikoConnector::onRpcHoldPayment, this, &Core::onRpcHoldPayment);
    connect(&m_iiko, &IikoConnector::onRpcHoldPaymentError, this, &Core::onHoldFailed);
    connect(this, &Core::syncronizedAfterExtPayment, this, &Core::onPricedAfterHold);
    connect(m_machine, &DieMaschine::extPaymentOverdue, this, [this] {
        cancelUnansweredHold();
        m_pricingTimer.stop(); // if it is held, only the new prices are missing
        endWaitForPricing();
    });

    connect(&m_unfinishedPayments, &UnfinishedPayments::incident, this, &Core::reportIncident);
    connect(&m_restarter, &Restarter::restarting, &m_unfinishedPayments, &UnfinishedPayments::onTold);
    m_unfinishedPayments.resume(m_ordersDb);
}

void Core::holdPayment(const QVariantMap &params)
{
    // The chart's events may bring a payment here whose guest has just left, or has turned to the card.
    if (!m_hasGuest || m_sale.isStored || m_terminalOperation == TerminalOperation::Payment)
        return;
    if (m_sale.isReceiptSettled && !isAsAgreed())
        return chooseAnew();
    m_sale.unansweredHold = params.value(QStringLiteral("paymentSystemKey")).toString();
    notePayment();
    m_sale.holdRequest = m_iiko.rpcHoldPayment(params);
}

void Core::onRpcHoldPayment(const PaymentData &payment)
{
    if (m_sale.unansweredHold.isEmpty()) // its cancelling is under way
        return;
    // Prefiscal mode: the guest has not waited for it, and the receipt puts its amount down to another payment.
    if (m_machine->isPrefPrint() || (m_sale.isReceiptSettled && !m_machine->isActive("EXT_PAY"))) {
        cancelHeldPayments(m_sale.unansweredHold);
        return m_machine->onExtPaymentError();
    }

    m_sale.unansweredHold.clear();
    m_sale.lastHold = payment.name;
    m_sale.agreedSum -= payment.amount;
    basket()->addPayment(payment);
    m_unfinishedPayments.onHeld(m_customer.userSession(), payment.name);
    priceAnew([this] { emit syncronizedAfterExtPayment(); });
}

void Core::onHoldFailed(int code)
{
    if (m_sale.unansweredHold.isEmpty())
        return;
    // The back office has not refused, or not yet: money may be held that nobody knows of.
    if (!IikoConnector::isRefusal(code))
        cancelHeldPayments(m_sale.unansweredHold);
    m_sale.unansweredHold.clear();
    m_unfinishedPayments.setHeldPayments(heldPayments());
    m_machine->onExtPaymentError();
}

void Core::onPricedAfterHold()
{
    if (m_sale.isReceiptSettled && sumToPay() <= 0 && !isAsAgreed()) // prefiscal mode: the receipt says another sum
        cancelHeldPayments(m_sale.lastHold);
    // Without a payment the order has become cheaper than what was held for it. And a guest who is back in the menu has
    // not finished the order.
    if (sumToPay() > 0 || basket()->payments().isEmpty() || m_machine->isActive("MENU_BROWSING"))
        return chooseAnew();
    m_machine->toExternalSuccess();
    m_machine->paymentsComplete();
}

/// The chart leads back to the choice of payment as behind a payment of a part.
void Core::chooseAnew()
{
    m_machine->toExternalSuccess();
    m_machine->toPaymentSelect();
}

/// When the order costs less than is held for it. Mostly it is enough to cancel the last payment.
void Core::cancelOverpayment()
{
    if (!m_sale.unansweredHold.isEmpty()) // the chart waits for it, and there is another chance behind its answer
        return;
    if (sumToPay() < 0 && basket()->payments().contains(m_sale.lastHold))
        cancelHeldPayments(m_sale.lastHold);
    if (sumToPay() < 0)
        resetExternalPayments();
}

/// Before anybody is asked for money, or a receipt for it is registered.
void Core::notePayment()
{
    const QString sum = QString::number(basket()->sum(), 'f', 2);
    m_unfinishedPayments.begin({m_customer.userSession(), m_currentOrderNumber, sum}, heldPayments());
}

/// The key of each payment that is held or only asked for.
QStringList Core::heldPayments() const
{
    QStringList keys = basket()->payments().keys();
    keys.removeAll(QStringLiteral("CARD")); // only the terminal can give that back
    if (!m_sale.unansweredHold.isEmpty())
        keys.prepend(m_sale.unansweredHold);
    return keys;
}

/// The guest has not waited for it, and must not pay twice.
void Core::cancelUnansweredHold()
{
    if (!m_sale.unansweredHold.isEmpty())
        cancelHeldPayments(m_sale.unansweredHold);
}

void Core::resetExternalPayments()
{
    for (const QString &key : heldPayments())
        cancelHeldPayments(key);
}

/// All payments of the type, be they held or only asked for. The key is a copy, as callers often pass the very member
/// that is cleared here.
void Core::cancelHeldPayments(QString key)
{
    const bool isUnanswered = key == m_sale.unansweredHold;
    const int count = basket()->payments().count(key);
    if (count > 0)
        basket()->removePayment(key);
    if (isUnanswered)
        m_sale.unansweredHold.clear();
    m_unfinishedPayments.cancel({m_customer.userSession(), key, m_currentOrderNumber}, count + isUnanswered,
                                isUnanswered ? m_sale.holdRequest : QString());
}
