#include "core.h"

#include "corelog.h"
#include "ordersdb.h"
#include "receiptsums.h"

void Core::connectReceipt()
{
    connect(&m_customer, &Customer::receiptFiscalizedChanged, model(), &TheDataModel::update_receiptFiscalized);
    connect(m_machine, &DieMaschine::enteredPrefPrintCancel, this, [this] {
        cancelUnansweredHold();
        cancelPrefiscalReceipt(Purpose::Sale);
    });
    connect(model(), &TheDataModel::pendingReceiptProcessingTrue, this, &Core::startFiscalFix, Qt::QueuedConnection);
}

veskfp::OperationParams Core::receiptParams() const
{
    veskfp::OperationParams params;
    params.receiptId = m_ordersDb->userSession();
    params.positions = m_sale.receipt.positions;
    params.payments = m_sale.receipt.payments;
    return params;
}

/// Prints the receipt or, with an address, has it sent.
void Core::registerReceipt(Purpose purpose)
{
    const bool isElectronic = m_sale.receiptAddress.has_value();
    veskfp::OperationParams params = receiptParams();
    params.templateArgs = m_sale.templateArgs;
    params.receiptDeliveryAddress = m_sale.receiptAddress.value_or(QString());

    const auto onResult = [this, purpose, isElectronic](const FiscalSession::Result &result) {
        if (purpose == Purpose::FixPrinting && !result.wasStarted)
            return postponeFiscalFix();
        if (result.isRegistered())
            onReceiptRegistered(result.data);
        // Of an electronic one the device does not say how far it got, so there is no second try, and neither is there
        // for one that came before its payment. The repair has asked the registrar once more.
        const bool isUnknown = isElectronic && result.wasStarted && !result.success;
        const bool isRepairInDoubt = result.isInDoubt() && purpose == Purpose::FixPrinting;
        if (isUnknown || isRepairInDoubt || (result.isInDoubt() && !m_sale.isSubmitted)) {
            reportIncident(QStringLiteral("The registrar does not tell whether the receipt of order %1 for %2 (session "
                                          "%3) is registered. Check it there")
                               .arg(m_sale.orderNumber, veskfp::positionsTotal(m_sale.receipt.positions).toString(),
                                    m_ordersDb->userSession()));
        }
        if (!result.success && !isRepairInDoubt)
            return onReceiptFailed(isUnknown ? std::nullopt : std::optional(result.status));
        endFiscalFix();
        if (result.success)
            m_slips->receiptPrinted(m_sale.templateArgs);
        printQueue();
    };
    if (isElectronic)
        qCDebug(CORE, "Fiscalize not print");
    const Operations operation = isElectronic ? Operations::Fiscalize : Operations::PrintFiscalReceipt;
    m_fiscalSession->run(purpose, m_sale.fiscalDevice, operation, params, onResult);
}

void Core::onReceiptRegistered(const QVariantMap &receiptData)
{
    m_sale.isReceiptSettled = true;
    m_sale.isReceiptOwed = false;
    m_sale.receiptData = receiptData;
    // In prefiscal mode the chart takes the flag for a receipt that is not paid.
    m_customer.update_receiptFiscalized(!model()->prefiscal() || m_sale.hasUnpaidReceipt());
    m_ordersDb->setFiscalized();
    m_ordersDb->setSellReceiptData(receiptData);
}

/// Without a status nobody knows whether trying again would help, or would register the sale twice.
void Core::onReceiptFailed(std::optional<veskfp::PrintStatuses> status)
{
    m_sale.isReceiptOwed = m_sale.isSubmitted && !m_sale.isReceiptSettled && status;
    if (m_sale.isReceiptOwed)
        model()->update_pendingReceipt(true);
    else if (m_sale.isSubmitted) // no receipt will carry the slip any more
        m_slips->printKept(Purpose::Sale, m_sale.fiscalDevice, [] {});
    else if (!m_sale.isReceiptSettled)
        m_ordersDb->removeOrder(); // prefiscal mode: neither registered nor paid
    m_machine->printError(status);
    reportIncident(QStringLiteral("Failed to print receipt"));
}

void Core::cancelPrefiscalReceipt(Purpose purpose)
{
    qCInfo(CORE) << m_customer.userSession() << m_customer.lastUserSession();
    if (!m_sale.isReceiptSettled)
        return prefiscalReturnReceiptSuccessHandler();

    veskfp::OperationParams params = receiptParams();
    params.receiptId += QStringLiteral(" returned");
    params.returnData = m_sale.receiptData;

    const auto onResult = [this, purpose](const FiscalSession::Result &result) {
        if (result.isRegistered()) {
            m_sale.isReceiptSettled = false;
            m_sale.isStored = false;
            m_customer.update_receiptFiscalized(false);
            m_ordersDb->removeOrder();
        }
        // The repair may be the first try. A receipt that jams gets a second one, and so does its cancelling.
        const bool fails = result.wasStarted && !result.success;
        const bool failsAgain = std::exchange(m_sale.hasCancellingFailed, fails) && fails;
        if (purpose == Purpose::FixPrinting && !result.success && !failsAgain)
            return postponeFiscalFix();
        if (!result.success)
            return m_machine->printError(result.status);
        prefiscalReturnReceiptSuccessHandler();
    };
    m_fiscalSession->run(purpose, m_sale.fiscalDevice, Operations::PrintFiscalReturnReceipt, params, onResult);
}

void Core::prefiscalReturnReceiptSuccessHandler()
{
    endFiscalFix();
    if (m_machine->isPrefPrintCancel())
        priceAnew([this] { m_machine->doProceed(); });
}

void Core::startFiscalFix()
{
    qCDebug(CORE, "void Core::startFiscalFix()");
    // What the printer is still doing may be an earlier repair of the same receipt.
    m_fiscalSession->whenIdle([this] {
        if (model()->pendingReceiptProcessing())
            fixPrinting();
    });
}

void Core::fixPrinting()
{
    qCDebug(CORE, "Core::fixPrinting");
    qCInfo(CORE) << m_customer.userSession() << m_customer.lastUserSession();

    if (m_sale.isReceiptOwed) {
        qCDebug(CORE, "Core::fixPrinting: Reprint regular receipt");
        registerReceipt(Purpose::FixPrinting);
    } else if (m_sale.hasUnpaidReceipt()) {
        qCDebug(CORE, "Core::fixPrinting: Order exists, should return");
        cancelPrefiscalReceipt(Purpose::FixPrinting);
    } else {
        endFiscalFix();
    }
}

/// The device is not ready, which is no failure of the repair. The next maintenance tries again.
void Core::postponeFiscalFix()
{
    model()->update_pendingReceiptProcessing(false);
}

void Core::endFiscalFix()
{
    m_sale.isReceiptOwed = false;
    model()->update_pendingReceipt(false);
    model()->update_pendingReceiptProcessing(false);
}
