#include "core.h"

#include "corelog.h"
#include "fiscalscheduler.h"
#include "loyaltymachine.h"
#include "ordersdb.h"
#include "uieventspy.h"

void Core::connectVisit()
{
    // Both are queued, so that the last guest is always cleared away before the next one is received.
    connect(m_machine, &DieMaschine::enteredIdle, this, &Core::onEntryIdle, Qt::QueuedConnection);
    connect(m_machine, &DieMaschine::enteredMenuBrowsing, this, &Core::onEntryMenu, Qt::QueuedConnection);

    // Every visit ends in one of these two. What has to be undone needs the guest's session, so it comes first.
    connect(m_machine, &DieMaschine::enteredIdle, this, [this] {
        onGuestLeft();
        m_loyaltyMachine->submitLogout();
        m_loyaltyMachine->endSession();
    });
    connect(m_machine, &DieMaschine::clearGuest, this, [this] {
        onGuestLeft();
        m_customer.resetSession();
        m_customer.clear();
    });

    // An error leads here with the visit's fiscal session. Devices are not checked during one, so the maintenance would
    // wait for good for news of their recovery. The repair of a receipt, too, may be followed by no visit.
    const auto endSession = [this] { m_fiscalSession->whenIdle([this] { endFiscalSession(); }); };
    connect(m_machine, &DieMaschine::enteredMaintenance, this, endSession);
    connect(model(), &TheDataModel::pendingReceiptProcessingChanged, this, [endSession](bool isRunning) {
        if (!isRunning)
            endSession();
    });

    connect(&m_customer, &Customer::userSessionChanged, this, [this](const QString &userSession) {
        if (!userSession.isEmpty())
            return m_ordersDb->setUserSession(userSession);
        m_iiko.userSessionReset();
        m_data.dropDishRequest();
    });
    connect(this, &Core::idleOpsFinished, m_translationManager, &TranslationManager::setDefaultTranslator,
            Qt::QueuedConnection);

    connect(m_spy, &UIEventSpy::mouseEventDetected, m_machine, &DieMaschine::restartResetTimer);
    connect(m_spy, &UIEventSpy::mouseEventDetected, m_machine, &DieMaschine::restartFinScrInteractTimer);
}

void Core::onEntryMenu()
{
    if (m_machine->isVisitOver())
        return;

    if (m_hasGuest) { // back from the payment
        withdrawOrder();
        setShoppingScanMode();
        if (!m_data.synchronized())
            submitBasket();
        return;
    }

    m_hasGuest = true;
    m_fiscalSession->whenIdle([this, visit = m_visit] {
        if (visit == m_visit)
            openSale();
    });
}

// The guest gets a session, and with it prices, only when a receipt can be printed.
void Core::openSale()
{
    if (model()->pendingReceipt()) // the last guest's has failed just now
        return m_machine->submitEvent("TO_IDLE");

    m_sale.fiscalDevice = m_fiscalScheduler->activeDevice();
    m_fiscalSession->open(Purpose::Sale, m_sale.fiscalDevice, [this, visit = m_visit](const auto &result) {
        if (visit != m_visit) // the clean-up waits behind this answer, and ends the fiscal session
            return;
        if (!result.success)
            return m_machine->submitEvent("TO_IDLE");
        setShoppingScanMode();
        m_customer.createNewSession();
        emit basket()->submitBasket();
    });
}

void Core::onGuestLeft()
{
    ++m_visit;
    if (std::exchange(m_hasGuest, false)) {
        m_sale.onPriced = {};
        reportUnansweredCardPayment();
        withdrawOrder();
        if (!m_sale.isStored && !m_sale.isPlaced)
            resetExternalPayments();
        if (m_sale.hasUnpaidReceipt())
            model()->update_pendingReceipt(true);
    }

    // A receipt may have to wait for the next shift, or the order for the store's repair, and the kiosk be switched off
    // meanwhile.
    if (m_sale.isReceiptOwed || m_sale.hasUnpaidReceipt() || !m_ordersDb->isValid())
        m_unfinishedPayments.setHeldPayments({});
    else
        m_unfinishedPayments.end();
}

void Core::onEntryIdle()
{
    set_tempCode({});
    m_data.clearBasket();
    update_currentOrderNumber({});
    update_finalScreenImage({});
    m_data.doProductChangeAvailability();

    // An error page does not wait for the printer, whose answer may still ask for the sale.
    m_fiscalSession->whenIdle([this] { finishSale(); });
}

void Core::finishSale()
{
    if (model()->pendingReceipt())
        m_machine->toNextFromIdle(); // the maintenance sees to it, and leads here again
    else
        onPrefiscalReceiptPossiblyCancelled();
}

void Core::onPrefiscalReceiptPossiblyCancelled()
{
    m_customer.resetSession();
    m_customer.clear();
    m_data.resetUserSession();
    update_guestInfo({});

    m_sale = {};
    m_slips->dropKept();
    for (Action *action : findChildren<Action *>(QString(), Qt::FindDirectChildrenOnly))
        action->deleteLater();

    endFiscalSession();

    setShoppingScanMode();
    if (!m_paymentsToReturn->isEmpty())
        m_machine->submitEvent("TO_REFUND");
    emit idleOpsFinished();
}

void Core::endFiscalSession()
{
    if (!m_fiscalBackend->sessionActive())
        return;
    if (!model()->pendingReceipt()) { // its marking codes have to stay checked
        m_fiscalSession->run(Purpose::Sale, {}, Operations::ClearMarkingTable, {}, [](const auto &result) {
            if (!result.success)
                qCWarning(CORE, "Failed to clear marking table");
        });
    }
    m_fiscalSession->end();
}
