#include "core.h"

#include "corelog.h"
#include "fiscalscheduler.h"
#include "otherorder.h"
#include "receiptsums.h"
#include "veskpayment.h"

static const QString orderNotFound = QStringLiteral("Order not found in database");
/// Among the data of the sale's receipt: its return was tried, and may be registered.
static const QString returnInDoubtKey = QStringLiteral("isReturnInDoubt");

static veskfp::Payment storedPayment(const QVariant &entry)
{
    const QVariantMap payment = entry.toMap();
    return {payment.value(QStringLiteral("name")).toString(),
            dec::decimal<2>(payment.value(QStringLiteral("amount")).toDouble()),
            payment.value(QStringLiteral("isFiscalType")).toBool()};
}

static QString orderNumber(const OtherOrder &order)
{
    QVariantMap params;
    order->getOrderParams(params);
    return params.value(QStringLiteral("number")).toString();
}

/// Those that the sale's receipt has put down as fiscal. Without any it was made out for the others, and some
/// registrars take no receipt without payments.
static QList<veskfp::Payment> fiscalPayments(const QVariantList &entries, const QList<veskfp::Position> &positions)
{
    dec::decimal<2> rest = veskfp::positionsTotal(positions);
    QList<veskfp::Payment> payments;
    QList<veskfp::Payment> others;
    for (const QVariant &entry : entries) {
        const veskfp::Payment payment = storedPayment(entry);
        (payment.isFiscal ? payments : others).append(payment);
        if (payment.isFiscal)
            rest -= payment.amount;
    }

    // A receipt that came before its payment has counted that one, even a gift card.
    const auto planned = std::find_if(entries.begin(), entries.end(),
                                      [rest](const QVariant &entry) { return storedPayment(entry).amount == rest; });
    if (rest.hundredths() > 0 && planned != entries.end())
        payments.append({storedPayment(*planned).name, rest, true});
    return payments.isEmpty() ? others : payments;
}

void Core::connectRefund()
{
    connect(&m_iiko, &IikoConnector::onReturnPayment, this, &Core::onReturnPayment);
    connect(m_paymentsToReturn, &QAbstractItemModel::rowsInserted, this, [this] {
        if (m_machine->isActive("IDLE"))
            m_machine->submitEvent("TO_REFUND");
    });
    m_machine->connectToEvent("entered.INPUT", this, [this](const QScxmlEvent &) { m_isRefundFinished = false; });

    m_machine->connectToEvent("entered.TERMINAL_INT", this, &Core::onEntryTerminalInt);
    connect(m_paymentTerminal, &VeskPayment::paymentReturnSuccess, this, &Core::onCardRefunded);
    connect(m_paymentTerminal, &VeskPayment::paymentReturnFailed, m_paymentTerminal, &VeskPayment::paymentReturnError);
    connect(m_paymentTerminal, &VeskPayment::paymentReturnError, this, [this](const QStringList &slip) {
        if (!endTerminalOperation(TerminalOperation::Return))
            return;
        handleSlip(NonFiscalPrintJobs::ReturnErrorSlip, slip);
        reportIncident(QStringLiteral("Refund error"));
    });

    m_machine->connectToEvent("entered.FISCAL", this, &Core::startFiscalReturnSession);
    m_machine->connectToEvent("entered.COMMIT", this, &Core::onEntryCommit);
    connect(&m_iiko, &IikoConnector::onRpcPaymentReturned, this, [this] {
        if (takeAnsweredReport() == m_tempPayment->userSession())
            m_machine->commitSuccess();
    });
    connect(&m_iiko, &IikoConnector::onRpcPaymentReturnedError, this, &Core::onRefundReportRefused);

    m_machine->connectToState("REFUND_FIN", this, QScxmlStateMachine::onEntry(this, &Core::finishRefund));
    connect(m_machine, &DieMaschine::refundError, this, &Core::onRefundError);
}

void Core::onReturnPayment(const QString &userSession, const QString &code)
{
    QVariantList payments;
    QVariantMap params;
    const OtherOrder order(m_ordersDb, userSession);
    const bool isPaid = order->returnProgress().value_or(OrdersDB::ReturnProgress()).isPaid;
    if (isPaid) {
        order->getPayments(payments);
        order->getOrderParams(params);
    }
    // A store that has failed reads nothing, and an order without payments would count as refunded with none paid back.
    if (!isPaid || !order->isValid()) {
        qCCritical(CORE) << "Failed to add return "
                         << "no such an order in database";
        m_machine->toNextFromIdle();
        reportRefund(userSession, false, orderNotFound);
        return;
    }

    order->setReturnNeeded();
    const QString device = m_fiscalScheduler->returningDevice(params.value(QStringLiteral("fiscalDevice")).toString());
    m_paymentsToReturn->append(new PaymentToReturn(code, userSession, device, payments));
}

void Core::paymentReturnConfirmed()
{
    if (!m_machine->isActive("INPUT") || m_isRefundFinished)
        return;

    PaymentToReturn *refund = m_paymentsToReturn->get(m_tempCode);
    if (refund)
        update_tempPayment(refund);
    m_machine->validationFinished(refund != nullptr);
}

// The back office asks again for a refund that failed half-way, so each step looks whether it was done before.
void Core::onEntryTerminalInt()
{
    const auto progress = OtherOrder(m_ordersDb, m_tempPayment->userSession())->returnProgress();
    if (!progress) {
        if (m_ordersDb->isValid()) // the order has left it since the refund was asked for, and does not come back
            onRefundError(orderNotFound);
        return m_machine->terminalError();
    }
    if (progress->isReturned)
        return m_machine->terminalSuccess();

    const QString cardName = Payments::paymentTypePresets().value(QStringLiteral("card")).printName;
    const QVariantList payments = m_tempPayment->payments();
    const auto card = std::find_if(payments.begin(), payments.end(),
                                   [&](const QVariant &entry) { return storedPayment(entry).name == cardName; });
    if (card == payments.end()) {
        OtherOrder(m_ordersDb, m_tempPayment->userSession())->setReturned();
        return m_machine->terminalSuccess();
    }

    const QVariantMap transactionData = card->toMap().value(QStringLiteral("transactionData")).toMap();
    const QString userSession = m_tempPayment->userSession();
    m_unfinishedPayments.begin(
        {userSession, orderNumber(OtherOrder(m_ordersDb, userSession)), storedPayment(*card).amount.toString(), true});
    m_terminalOperation = TerminalOperation::Return;
    if (!m_paymentTerminal->makePaymentReturn(storedPayment(*card).amount, transactionData)
        && endTerminalOperation(TerminalOperation::Return)) {
        m_machine->terminalError();
        reportIncident(QStringLiteral("Refund error"));
    }
}

void Core::onCardRefunded(const QStringList &slip)
{
    if (!endTerminalOperation(TerminalOperation::Return))
        return;
    OtherOrder(m_ordersDb, m_tempPayment->userSession())->setReturned();
    handleSlip(NonFiscalPrintJobs::ReturnSuccessSlip, slip);
}

void Core::startFiscalReturnSession()
{
    const auto progress = OtherOrder(m_ordersDb, m_tempPayment->userSession())->returnProgress();
    if (!progress || progress->isReturnFiscalized)
        finishFiscalReturn({.success = progress.has_value()});
    else
        fiscalReturn();
}

/// From before the registration until its clear answer, since the kiosk may die in between.
static void storeDoubt(const OtherOrder &order, QVariantMap receiptData)
{
    receiptData.insert(returnInDoubtKey, true);
    order->setSellReceiptData(receiptData);
}

/// A return in doubt gets one more try, perhaps after a restart of the kiosk. One that stays so is left to the staff,
/// or it might be registered twice.
static void storeReturn(const OtherOrder &order, const veskfp::OperationParams &params,
                        const FiscalSession::Result &result)
{
    if (result.isRegistered() || (result.isInDoubt() && params.isInDoubt))
        order->setReturnFiscalized();
    else if (!result.isInDoubt() && (result.wasStarted || !params.isInDoubt))
        order->setSellReceiptData(params.returnData);
}

void Core::fiscalReturn()
{
    qCDebug(CORE, "Entered fiscalReturn");
    const QString userSession = m_tempPayment->userSession();
    veskfp::OperationParams params;
    m_slips->addKeptTo(params.templateArgs);

    QVariantList payments;
    const OtherOrder order(m_ordersDb, userSession);
    order->getPayments(payments);
    order->getPositions(params.positions);
    order->getSellReceiptData(params.returnData);
    params.receiptId = userSession + QStringLiteral(" returned");
    params.isInDoubt = params.returnData.take(returnInDoubtKey).toBool();
    params.payments = fiscalPayments(payments, params.positions);
    // The lines are stored before they are printed. Without them either the registrar took no receipt, and the order
    // counts as registered, or the kiosk stopped behind the payment, and nobody knows whether a receipt stands.
    const QString device = m_tempPayment->fiscalDevice();
    if (params.positions.isEmpty() || !m_fiscalBackend->canRegister(device, params)) {
        qCWarning(CORE, "The order has no receipt that could be returned");
        return finishFiscalReturn({.success = !params.positions.isEmpty() || order->isFiscalized()});
    }

    storeDoubt(order, params.returnData);
    m_fiscalSession->run(Purpose::Refund, device, Operations::PrintFiscalReturnReceipt, params,
                         [this, userSession, params](const auto &result) {
                             storeReturn(OtherOrder(m_ordersDb, userSession), params, result);
                             if (result.isInDoubt() && params.isInDoubt)
                                 reportIncident(QStringLiteral("The registrar does not tell whether the receipt of a "
                                                               "refund (session %1) is registered. Check it there")
                                                    .arg(userSession));
                             if (result.success)
                                 m_slips->receiptPrinted(params.templateArgs);
                             finishFiscalReturn(result);
                         });
}

void Core::finishFiscalReturn(const FiscalSession::Result &result)
{
    // A second try would not have the slip: the card is refunded only once.
    m_slips->printKept(Purpose::Refund, m_tempPayment->fiscalDevice(), [this, result] {
        if (result.success)
            m_machine->fiscalSuccess();
        else
            m_machine->printError(result.status);
    });
}

void Core::onEntryCommit()
{
    const QString userSession = m_tempPayment->userSession();
    m_refundReports[userSession] = reportRefund(userSession, true, QStringLiteral("All ok"));
}

/// The guest session of the refund whose report has its answer now; null when that was another report.
QString Core::takeAnsweredReport()
{
    for (const QString &userSession : m_refundReports.keys()) {
        if (!m_iiko.isPending(m_refundReports[userSession])) {
            m_refundReports.remove(userSession);
            return userSession;
        }
    }
    return {};
}

void Core::onRefundReportRefused()
{
    const QString userSession = takeAnsweredReport();
    if (userSession.isEmpty())
        return;
    if (m_machine->isActive("COMMIT") && userSession == m_tempPayment->userSession())
        m_machine->commitError();
    else // the chart has not waited for it
        reportRefund(userSession, false, QStringLiteral("Refund placing error"));
}

void Core::onRefundError(const QString &error)
{
    if (const PaymentToReturn *refund = currentRefund())
        reportRefund(refund->userSession(), false, error);
    finishRefund();
}

// After too many wrong codes the chart tells of an error and then of the end, and both mean the same refund.
void Core::finishRefund()
{
    PaymentToReturn *refund = currentRefund();
    m_isRefundFinished = true;
    update_tempPayment(m_noRefund);
    if (refund)
        m_paymentsToReturn->remove(refund);
}

PaymentToReturn *Core::currentRefund() const
{
    if (m_isRefundFinished)
        return nullptr;
    return m_tempPayment->holdsRefund() ? m_tempPayment : m_paymentsToReturn->getFirst();
}

/// Returns the id of the report.
QString Core::reportRefund(const QString &userSession, bool success, const QString &message)
{
    return m_iiko.reqWrapper(RpcMethod::PaymentReturned,
                             {{QStringLiteral("userSession"), userSession},
                              {QStringLiteral("refundStatus"), success},
                              {QStringLiteral("message"), message}});
}
