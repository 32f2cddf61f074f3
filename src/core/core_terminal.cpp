/*
 * Checks the payment terminal, takes the guest's card payment and passes each outcome to the state
 * machine. A payment waits for the delay timer and for settled prices, and is checked against the
 * agreed sum before the terminal is asked. Its result then goes through handleSlip(), which keeps,
 * prints or skips the slip, and nonFiscalPrintHandler() turns the remembered job into the
 * machine's event. m_terminalOperation and m_currentNonFiscalPrintJob each hold one job at a time,
 * so results that nobody waits for can be told apart.
 */
#include "core.h"

#include "corelog.h"
#include "veskpayment.h"

static const QString terminalTrouble = QStringLiteral("terminal");

void Core::connectTerminal()
{
    VeskPayment *const terminal = m_paymentTerminal;

    // Queued, so the check starts from the event loop after the code that asked for it has
    // returned.
    connect(model(), &TheDataModel::terminalCheckProcessingTrue, this, &Core::terminalCheck, Qt::QueuedConnection);
    connect(terminal, &VeskPayment::initializeError, m_machine, &DieMaschine::setTerminalCheckFail);
    // The check has two steps, initialization and then a connection test. Only connectionOK passes
    // it; a failure in either step fails the whole check.
    connect(terminal, &VeskPayment::initializeOK, this, [this] {
        if (!m_paymentTerminal->testConnection())
            m_machine->setTerminalCheckFail();
    });
    connect(terminal, &VeskPayment::connectionOK, this, [this] {
        m_toldTrouble.remove(terminalTrouble);
        m_machine->setTerminalCheckSuccess();
    });
    connect(terminal, &VeskPayment::connectionError, this, [this] {
        m_machine->setTerminalCheckFail();
        reportTrouble(terminalTrouble, QStringLiteral("Payment terminal connection failure"));
    });

    // The payment's page gets a second to appear before the terminal wants the guest's attention.
    m_paymentDelayTimer.setObjectName(QStringLiteral("paymentDelayTimer"));
    m_paymentDelayTimer.setSingleShot(true);
    m_paymentDelayTimer.setInterval(1000);
    connect(m_machine, &DieMaschine::enteredPaymentSelection, this, [this] {
        model()->update_basketIsFreeDueToLoyalty(false);
        m_customer.update_preorderPayment(false);
        submitLater(); // prices that changed during a payment that has failed
    });
    connect(&m_customer, &Customer::pinpadSelected, this, [this] {
        // Once the receipt is settled, the agreed sum must stay as it is, so it is taken over only
        // before that.
        if (!m_sale.isReceiptSettled) // prefiscal mode: the guest chose before the receipt
            m_sale.agreedSum = sumToPay();
        cancelUnansweredHold(); // or its answer could still change the sum that the guest has seen
        m_machine->toProcessing();
    });
    // The overload without an argument keeps the interval of 1000 ms. Entering payment again while
    // the timer runs starts the second anew.
    connect(m_machine, &DieMaschine::enteredPayment, &m_paymentDelayTimer, qOverload<>(&QTimer::start));
    connect(&m_paymentDelayTimer, &QTimer::timeout, this, &Core::onEntryProcessingPayment);
    connect(m_machine, &DieMaschine::enteredFreePayment, this, [this] {
        cancelUnansweredHold();
        whenPriced([this] { passWithoutCard(); });
    });
    connect(terminal, &VeskPayment::paymentSuccess, this, &Core::onCardPaymentSuccess);
    connect(&m_iiko, &IikoConnector::onRpcAddPaymentError, this, [this](int code) {
        // An error that is no refusal resets the flag, so the last answer decides.
        m_sale.isCardRefused = IikoConnector::isRefusal(code);
        reportRefusedCardPayment();
    });
    connect(terminal, &VeskPayment::paymentFailed, this, [this](const QStringList &slip) {
        if (endTerminalOperation(TerminalOperation::Payment))
            handleSlip(NonFiscalPrintJobs::PaymentFailSlip, slip);
    });
    connect(terminal, &VeskPayment::paymentError, this, [this](const QStringList &slip) {
        if (!endTerminalOperation(TerminalOperation::Payment))
            return;
        handleSlip(NonFiscalPrintJobs::PaymentErrorSlip, slip);
        reportIncident(QStringLiteral("Payment error"));
    });

    // When self-maintenance does not start, the payment counts as unfixable at once. Otherwise one
    // of the two signals connected below gives the answer.
    connect(m_machine, &DieMaschine::tryFix, this, [this] {
        if (!m_paymentTerminal->selfMaintenance())
            m_machine->paymentUnfixable();
    });
    connect(terminal, &VeskPayment::selfMaintenanceSuccess, m_machine, &DieMaschine::paymentFixed);
    connect(terminal, &VeskPayment::selfMaintenanceError, m_machine, &DieMaschine::paymentUnfixable);

    connect(terminal, &VeskPayment::paymentCancelLastSuccess, this,
            [] { qCDebug(CORE, "[Last TRX] cancel succeeded"); });
    // Either outcome of the cancellation leaves the machine where it is; a failure is only
    // reported.
    connect(terminal, &VeskPayment::paymentCancelLastError, this, [this] {
        qCDebug(CORE, "[Last TRX] cancel failed");
        reportIncident(QStringLiteral("Failed to cancel last payment"));
    });
}

void Core::terminalCheck()
{
    // A preorder passes the check without touching the terminal.
    if (model()->preorder())
        m_machine->setTerminalCheckResult(true);
    else
        m_paymentTerminal->initialize();
}

/// Whether that operation was still running. Some terminals refuse an operation and then signal its failure as well;
/// only the first of the two counts.
bool Core::endTerminalOperation(TerminalOperation operation)
{
    // A result of another kind leaves the running operation alone: a reconciliation signal during
    // a payment returns false, and the payment still waits for its own result.
    if (m_terminalOperation != operation)
        return false;
    m_terminalOperation = TerminalOperation::None;
    return true;
}

void Core::onEntryProcessingPayment()
{
    // The guest may have left the payment during the delay. The same check is repeated in
    // askForCard(), because whenPriced() may call back later still.
    if (!m_machine->isActive("PROCESSING_PAYMENT"))
        return;
    cancelOverpayment();
    whenPriced([this] { askForCard(); });
}

void Core::askForCard()
{
    if (!m_machine->isActive("PROCESSING_PAYMENT"))
        return;
    // The price may have changed while it was being settled. The guest has to agree to the new sum
    // before a card is charged.
    if (!isAsAgreed())
        return askAnewForPayment();

    qCDebug(CORE) << "TotalSum " << basket()->sum();
    // Sums are in hundredths, so 12345 becomes 123.45. The amount is kept because
    // onCardPaymentSuccess() books what the terminal was asked for, not a sum worked out afresh.
    m_cardPaymentAmount = dec::decimal<2>::fromHundredths(sumToPay());
    if (sumToPay() <= 0)
        return m_machine->paymentsComplete();

    notePayment();
    m_terminalOperation = TerminalOperation::Payment;
    m_iiko.dropBasket(); // a repeat could change the price that is being paid
    // If an error signal came during the call, its handler has already ended the operation and
    // dealt with the slip, so nothing is left to do here.
    if (!m_paymentTerminal->makePayment(m_cardPaymentAmount) && endTerminalOperation(TerminalOperation::Payment)) {
        qCWarning(CORE, "Payment processor error");
        // There is no slip on this path, so the machine is told directly and not through
        // nonFiscalPrintHandler().
        m_machine->paymentError();
        reportIncident(QStringLiteral("Payment error"));
    }
}

/// The screens have found nothing left to pay, while another price may have been on its way.
void Core::passWithoutCard()
{
    if (!m_machine->isActive("PROCESSING_PAYMENT"))
        return;
    cancelOverpayment();
    // An empty basket also has nothing left to pay, but it must not go on to be placed as an
    // order.
    if (sumToPay() > 0 || basket()->isEmpty())
        askAnewForPayment();
    else
        m_machine->submitEvent("TO_PLACING");
}

void Core::askAnewForPayment()
{
    // The payment is failed first and only then is the selection requested. On entering it, the
    // handler in connectTerminal() submits the order again with the current prices.
    m_machine->paymentFail();
    m_machine->toPaymentSelect();
}

void Core::onCardPaymentSuccess(const QVariantMap &transactionData, const QStringList &slip)
{
    if (!endTerminalOperation(TerminalOperation::Payment)) {
        qCCritical(CORE, "The terminal reports a payment that was not asked for");
        return;
    }

    const qint64 amount = m_cardPaymentAmount.hundredths();
    basket()->addPayment({QStringLiteral("CARD"), amount, transactionData, {}, {}});
    storeOrder(); // before anything that can jam or wait: the guest has paid

    const QVariantMap payment{{QStringLiteral("key"), QStringLiteral("Card")},
                              {QStringLiteral("amount"), amount},
                              {QStringLiteral("transactionData"), transactionData}};
    // The request is remembered so that reportUnansweredCardPayment() can later ask whether it is
    // still pending.
    m_sale.cardReport = m_iiko.reqWrapper(
        RpcMethod::AddPayment,
        {{QStringLiteral("payment"), payment}, {QStringLiteral("userSession"), m_customer.userSession()}});
    // The machine learns of the success only once the slip has been dealt with.
    handleSlip(NonFiscalPrintJobs::PaymentSuccessSlip, slip);
}

/// An order that is not placed takes its payments along when it is sent again. Any other stands unpaid in the books.
void Core::reportRefusedCardPayment()
{
    // The order of the two tests matters: while the order is not placed, the flag is left
    // untouched for a later call. Once it is placed, the exchange clears it, so a refusal is
    // reported once.
    if (!m_sale.isPlaced || !std::exchange(m_sale.isCardRefused, false))
        return;
    reportIncident(QStringLiteral("The back office refused the card payment of order %1 for %2, but placed the order. "
                                  "Note the payment by hand")
                       .arg(m_currentOrderNumber, m_cardPaymentAmount.toString()));
}

/// When the guest leaves, the link forgets what was asked, and hears of no refusal.
void Core::reportUnansweredCardPayment()
{
    if (!m_sale.isPlaced || !m_iiko.isPending(m_sale.cardReport))
        return;
    reportIncident(QStringLiteral("The back office has not confirmed the card payment of order %1 for %2. "
                                  "Check whether it is noted")
                       .arg(m_currentOrderNumber, m_cardPaymentAmount.toString()));
}

// Only the jobs in the table may be passed here, since both log lines need their names. A
// reconciliation slip goes straight to sendNonFiscalPrint(). A slip that is kept or skipped lets
// the machine go on at once, while a printed one makes it wait for the print.
void Core::handleSlip(NonFiscalPrintJobs job, const QStringList &slip)
{
    static const QMap<NonFiscalPrintJobs, std::pair<const char *, const char *>> names{
        {NonFiscalPrintJobs::PaymentSuccessSlip, {"payment", "success"}},
        {NonFiscalPrintJobs::PaymentFailSlip, {"payment", "failed"}},
        {NonFiscalPrintJobs::PaymentErrorSlip, {"payment", "error"}},
        {NonFiscalPrintJobs::ReturnSuccessSlip, {"return", "success"}},
        {NonFiscalPrintJobs::ReturnErrorSlip, {"return", "error"}},
    };
    const auto [kind, outcome] = names.value(job);

    if (m_slips->areKept()) {
        qCDebug(CORE, "Saving %s slip to print later (%s)", kind, outcome);
        m_slips->keep(slip);
    } else if (m_settings.printPaymentAndReturnSlips()) {
        qCDebug(CORE, "Sending %s slip to print (%s)", kind, outcome);
        return sendNonFiscalPrint(job, slip);
    }
    // The handler takes its job from this field, so it has to be set even though nothing is
    // printed.
    m_currentNonFiscalPrintJob = job;
    nonFiscalPrintHandler();
}

void Core::sendNonFiscalPrint(NonFiscalPrintJobs job, const QStringList &lines)
{
    m_currentNonFiscalPrintJob = job;
    if (lines.isEmpty()) {
        qCWarning(CORE, "Core::sendNonFiscalPrintJob: got empty text");
        // With nothing to print, the flow must still go on, or the machine would wait for an
        // outcome that never comes.
        return nonFiscalPrintHandler();
    }

    Purpose purpose = Purpose::Sale;
    QString device = m_sale.fiscalDevice;
    if (job == NonFiscalPrintJobs::ReconciliationSlip) {
        purpose = Purpose::ReconciliationSlip;
    } else if (job == NonFiscalPrintJobs::ReturnSuccessSlip || job == NonFiscalPrintJobs::ReturnErrorSlip) {
        purpose = Purpose::Refund;
        // A refund slip goes to the device of the payment being returned, which need not be that
        // of the current sale. m_tempPayment must be set for these jobs.
        device = m_tempPayment->fiscalDevice();
    }

    qCDebug(CORE, "Core::sendNonFiscalPrintJob: sending text to print");
    m_slips->print(purpose, device, lines, [this] { nonFiscalPrintHandler(); });
}

void Core::nonFiscalPrintHandler()
{
    // The job is cleared before it is acted on, so an event that leads straight to another slip
    // finds the field free, and a second call for the same job ends in the None branch.
    switch (std::exchange(m_currentNonFiscalPrintJob, NonFiscalPrintJobs::None)) {
    case NonFiscalPrintJobs::PaymentSuccessSlip:
        return m_machine->paymentSuccess();
    case NonFiscalPrintJobs::PaymentFailSlip:
        return m_machine->paymentFail();
    case NonFiscalPrintJobs::PaymentErrorSlip:
        return m_machine->paymentError();
    case NonFiscalPrintJobs::ReturnSuccessSlip:
        return m_machine->terminalSuccess();
    case NonFiscalPrintJobs::ReturnErrorSlip:
        return m_machine->terminalError();
    case NonFiscalPrintJobs::ReconciliationSlip:
        return finishReconciliation();
    case NonFiscalPrintJobs::None:
        qCCritical(CORE, "Core::nonFiscalPrintHandler: Undefined non-fiscal print job");
    }
}
