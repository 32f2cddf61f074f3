#include "thedatamodel.h"

/// How many of the maintenance's time limits a printer gets for a receipt.
static constexpr int receiptRepairPatience = 4;

void TheDataModel::connectMaintenance()
{
    // A raised flag asks for its step. The last one that is lowered ends the maintenance.
    const std::pair<void (TheDataModel::*)(bool), void (TheDataModel::*)()> steps[] = {
        {&TheDataModel::terminalCheckProcessingChanged, &TheDataModel::terminalCheckProcessingTrue},
        {&TheDataModel::databaseFixProcessingChanged, &TheDataModel::databaseFixProcessingTrue},
        {&TheDataModel::findNotSendOrdersChanged, &TheDataModel::findNotSendOrdersTrue},
        {&TheDataModel::configUpdateProcessingChanged, &TheDataModel::configUpdateProcessingTrue},
        {&TheDataModel::themeUpdateProcessingChanged, &TheDataModel::themeUpdateProcessingTrue},
        {&TheDataModel::menuUpdateProcessingChanged, &TheDataModel::menuUpdateProcessingTrue},
        {&TheDataModel::pendingReceiptProcessingChanged, &TheDataModel::pendingReceiptProcessingTrue},
    };
    for (const auto &[changed, request] : steps) {
        connect(this, changed, this, [this, request = request](bool processing) {
            if (processing)
                emit(this->*request)();
            afterMaintenance();
        });
    }
    connect(this, &TheDataModel::connectedChanged, this, &TheDataModel::resendOrderHandler);
    connect(this, &TheDataModel::hasNotSendOrdersChanged, this, &TheDataModel::resendOrderHandler);
    connect(this, &TheDataModel::hasNotSendOrdersChanged, this, &TheDataModel::afterMaintenance);
    connect(this, &TheDataModel::resendOrdersProcessingChanged, this, &TheDataModel::afterMaintenance);
    connect(this, &TheDataModel::databaseFixRequiredChanged, this, &TheDataModel::onDatabaseFixRequiredChanged);
    connect(this, &TheDataModel::fiscalSessionActiveChanged, this, [this] { m_receiptRepairHangs = false; });
}

bool TheDataModel::checksSuccessful() const
{
    return m_connected && terminalReady() && m_fiscalDevicesOK && !m_sessionExpired && !m_pendingReceipt;
}

bool TheDataModel::maintenanceProcessing() const
{
    return m_menuUpdateProcessing || m_themeUpdateProcessing || m_configUpdateProcessing || m_terminalCheckProcessing
        || m_pendingReceiptProcessing || m_databaseFixProcessing || m_findNotSendOrders || m_hasNotSendOrders
        || m_resendOrdersProcessing;
}

bool TheDataModel::conditionMaintenanceToIdle() const
{
    qCDebug(DATAMODEL);
    return checksSuccessful() && !pendingUpdates() && !maintenanceProcessing() && !hasReasonsToBeDisabled()
        && !m_sessionToBeClosed && m_sessionOpen && !m_databaseFixRequired && !m_databaseFixFaied;
}

bool TheDataModel::conditionMaintenanceToDelay() const
{
    // The order store may break while the maintenance reads it, and is then repaired the next time round.
    const bool repairWaits = m_databaseFixRequired && !m_databaseFixFaied;
    if (checksSuccessful() && !pendingUpdates() && !repairWaits && !isSessionMissing())
        return false;
    return !maintenanceProcessing() && !hasReasonsToBeDisabled() && !m_sessionToBeClosed;
}

bool TheDataModel::conditionMaintenanceToDisabled() const
{
    return !maintenanceProcessing() && (hasReasonsToBeDisabled() || m_sessionToBeClosed || m_databaseFixFaied);
}

bool TheDataModel::conditionDisabledToMaintenance() const
{
    return (m_sessionOpen || isSessionMissing()) && !m_sessionToBeClosed && !m_sessionClosing
        && !hasReasonsToBeDisabled() && !m_databaseFixFaied;
}

bool TheDataModel::conditionIdleToMaintenance() const
{
    qCDebug(DATAMODEL);
    return hasReasonsToBeDisabled() || m_sessionToBeClosed || pendingUpdates() || !m_connected || m_databaseFixRequired
        || m_pendingReceipt || !m_fiscalDevicesOK || m_sessionExpired || !m_sessionOpen || m_terminalCheckOverdue;
}

void TheDataModel::onEntryMaintenance()
{
    qCDebug(DATAMODEL);
    m_maintenanceTimer.start();
    m_receiptRepairTimeouts = 0;
    update_terminalCheckProcessing(true);
    if (m_databaseFixRequired)
        update_databaseFixProcessing(true);
    else
        update_findNotSendOrders(true);
    if (m_connected) {
        update_configUpdateProcessing(m_configPending);
        update_themeUpdateProcessing(m_themePending);
        update_menuUpdateProcessing(m_menuPending);
        advanceSession(); // the last opening may have failed
    }
    repairReceipt();
}

/// The registrar refuses a receipt unless its shift is open, and a refused repair disables the kiosk for good.
void TheDataModel::repairReceipt()
{
    if (m_pendingReceipt && m_fiscalDevicesOK && m_sessionOpen && !m_sessionExpired && !m_sessionClosing
        && !m_receiptRepairHangs)
        update_pendingReceiptProcessing(true);
}

void TheDataModel::onExitMaintenance()
{
    qCDebug(DATAMODEL);
    m_maintenanceTimer.stop();
}

void TheDataModel::afterMaintenance()
{
    if (!maintenanceProcessing())
        submit("NEXT");
}

void TheDataModel::onMaintenanceTimeout()
{
    qCWarning(DATAMODEL);
    qInfo() << m_terminalCheckProcessing << m_pendingReceiptProcessing;
    if (m_terminalCheckProcessing)
        update_terminalCheckOverdue(true);
    update_terminalCheckProcessing(false);
    if (m_pendingReceiptProcessing)
        onReceiptRepairTimeout();
    update_configUpdateProcessing(false);
    update_themeUpdateProcessing(false);
    update_menuUpdateProcessing(false);
    update_databaseFixProcessing(false);
    update_findNotSendOrders(false);
    // The order store keeps what was not sent until the next maintenance. Without the link, a shift that has to be
    // closed or a receipt that is owed would wait for it, too.
    update_hasNotSendOrders(false);
    update_resendOrdersProcessing(false);
}

// A printer whose session is open may still be at work, and gets more time. Even after that no second repair starts
// beside it: it would be refused, which disables the kiosk for good.
void TheDataModel::onReceiptRepairTimeout()
{
    if (m_fiscalSessionActive && ++m_receiptRepairTimeouts < receiptRepairPatience) {
        m_maintenanceTimer.start();
        return;
    }
    m_receiptRepairHangs = m_fiscalSessionActive;
    if (m_receiptRepairHangs)
        qCCritical(DATAMODEL, "The fiscal device does not answer the repair of a receipt");
    update_pendingReceiptProcessing(false);
}

void TheDataModel::onDatabaseFixRequiredChanged(bool required)
{
    if (required)
        return afterMaintenance(); // an idle kiosk has its order store repaired before the next guest
    update_databaseFixFaied(false);
    if (isActive("MAINTENANCE")) // which could not look for them before
        update_findNotSendOrders(true);
}

void TheDataModel::resendOrderHandler()
{
    if (!m_connected || !m_hasNotSendOrders)
        return;
    m_maintenanceTimer.start();
    update_resendOrdersProcessing(true);
    emit resendOrder();
}
