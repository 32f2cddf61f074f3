#include "thedatamodel.h"

void TheDataModel::connectSession()
{
    connect(this, &TheDataModel::sessionOpenChanged, this, &TheDataModel::tryReopenSession);
    connect(this, &TheDataModel::sessionOpenChanged, this, &TheDataModel::tryEnable);
    connect(this, &TheDataModel::sessionOpenChanged, this, &TheDataModel::afterMaintenance);
    connect(this, &TheDataModel::sessionOpeningChanged, this, &TheDataModel::openSessionHandler);
    connect(this, &TheDataModel::fiscalDevicesOKChanged, this, &TheDataModel::openSessionHandler);
    connect(this, &TheDataModel::fiscalDevicesOKChanged, this, &TheDataModel::closeSessionHandler);
    connect(this, &TheDataModel::sessionClosingChanged, this, &TheDataModel::closeSessionHandler);
    connect(this, &TheDataModel::sessionClosingChanged, this, &TheDataModel::openAfterClosing);
    connect(this, &TheDataModel::lastCheckTermChanged, this, &TheDataModel::closeSessionHandler);

    for (const auto changed : {&TheDataModel::fiscalDevicesOKChanged, &TheDataModel::fiscalSessionActiveChanged,
                               &TheDataModel::sessionOpenChanged, &TheDataModel::sessionExpiredChanged,
                               &TheDataModel::sessionToBeClosedChanged, &TheDataModel::sessionOpeningChanged,
                               &TheDataModel::sessionClosingChanged})
        connect(this, changed, this, &TheDataModel::logSessionFlags);
}

void TheDataModel::onEntryDisabled()
{
    qCDebug(DATAMODEL);
    if (m_initFiscalDevicesSuccess && m_sessionToBeClosed)
        update_sessionClosing(true);
}

void TheDataModel::setToReopen()
{
    qCDebug(DATAMODEL, "TheDataModel::setToReopen");
    m_sessionToReopen = true;
    if (!m_sessionOpen && !m_sessionExpired) {
        openAfterClosing();
        return;
    }
    update_sessionToBeClosed(true);
    if (isActive("DISABLED"))
        onEntryDisabled();
}

void TheDataModel::onServerSessionChanged(bool sessionState)
{
    qCDebug(DATAMODEL, "TheDataModel::onServerSessionChanged");
    if (sessionState) {
        update_sessionToBeClosed(false);
        if (m_sessionClosing)
            m_sessionToReopen = true;
        else if (!m_sessionOpen && !m_sessionOpening)
            update_sessionOpening(true);
        else
            tryEnable(); // a closing that failed has left the kiosk disabled
        return;
    }

    m_sessionToReopen = false;
    const bool disabled = isActive("DISABLED");
    if (disabled && m_sessionOpen && !m_sessionClosing)
        update_sessionClosing(true);
    else if (!disabled || m_sessionOpening)
        update_sessionToBeClosed(true);
}

void TheDataModel::setSessionOpened()
{
    update_sessionOpen(true);
    update_sessionOpening(false);
}

void TheDataModel::openSessionHandler()
{
    if (m_sessionOpening && m_fiscalDevicesOK)
        emit openSession();
}

void TheDataModel::closeSessionHandler()
{
    m_terminalRetryTimer.stop();
    if (!m_sessionClosing)
        m_closingStarted = false;
    // A device that fails for a moment must not start the closing again: that would end the shift that follows.
    if (!m_sessionClosing || m_closingStarted)
        return;
    if (!m_lastCheckTerm) {
        m_terminalRetryTimer.start();
    } else if (m_fiscalDevicesOK) {
        sessionClosingStart();
        emit closeSession(SessionClosingStages::PaymentTerminal);
    }
}

void TheDataModel::sessionClosingStart()
{
    qCDebug(DATAMODEL, "void TheDataModel::sessionClosingStart()");
    m_closingStarted = true;
    m_reconciliationFinished = false;
    m_fiscalFinished = false;
}

// Only the maintenance checks the terminal, and a kiosk that closes its shift does not come there.
void TheDataModel::onTerminalRetryTimeout()
{
    update_terminalCheckProcessing(false);
    update_terminalCheckProcessing(true);
}

void TheDataModel::reconciliationFinished()
{
    m_reconciliationFinished = true;
    closingSessionStatus();
}

void TheDataModel::fiscalFinished()
{
    m_fiscalFinished = true;
    update_sessionToBeClosed(false);
    closingSessionStatus();
}

void TheDataModel::closingSessionStatus()
{
    qCDebug(DATAMODEL, "void TheDataModel::closingSessionStatus()");
    if (!m_reconciliationFinished || !m_fiscalFinished)
        return;
    update_sessionClosing(false);
    update_sessionOpen(false);
}

// A closing also runs on a shift that is closed already, for the terminal's sake. It would end a shift that was opened
// meanwhile, and its own end changes nothing of `sessionOpen`.
void TheDataModel::openAfterClosing()
{
    if (m_sessionToReopen && !m_sessionClosing && !m_sessionOpen && !m_sessionExpired)
        update_sessionOpening(true);
}

void TheDataModel::tryReopenSession()
{
    qCDebug(DATAMODEL) << "TheDataModel::tryReopenSession | Session to reopen:" << m_sessionToReopen;
    if (!m_sessionToReopen)
        return;
    qCDebug(DATAMODEL) << "TheDataModel::tryReopenSession | session open:" << m_sessionOpen;
    if (m_sessionOpen || m_sessionOpening) {
        m_sessionToReopen = false;
        emit sessionReopened(true);
    } else {
        update_sessionOpening(true);
    }
}

void TheDataModel::logSessionFlags() const
{
    qCInfo(DATAMODEL, "OK %d Active %d Open %d Expired %d To be closed %d Opening %d Closing %d To reopen %d",
           m_fiscalDevicesOK, m_fiscalSessionActive, m_sessionOpen, m_sessionExpired, m_sessionToBeClosed,
           m_sessionOpening, m_sessionClosing, m_sessionToReopen);
}
