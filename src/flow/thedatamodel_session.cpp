#include "thedatamodel.h"

// The kiosk's shift follows the back office's. What it has to come to is kept, whatever fails on the way:
// `m_isSessionWanted` says whether it is to be open, `sessionToBeClosed` that the present one has to end before that.
// `advanceSession()` begins the next step, and one step ends before another begins:
//
//     sessionToBeClosed, and DISABLED between two guests -> sessionClosing -> no `sessionOpen`
//     m_isSessionWanted, and nothing left to be closed   -> sessionOpening -> `sessionOpen`
//
// A step that has failed is tried again in the next maintenance, or by `retryTimer` in DISABLED.

void TheDataModel::connectSession()
{
    connect(this, &TheDataModel::sessionOpenChanged, this, &TheDataModel::tryReopenSession);
    connect(this, &TheDataModel::sessionOpenChanged, this, &TheDataModel::tryEnable);
    connect(this, &TheDataModel::sessionOpenChanged, this, &TheDataModel::afterMaintenance);
    connect(this, &TheDataModel::sessionOpeningChanged, this, &TheDataModel::openSessionHandler);
    connect(this, &TheDataModel::sessionOpeningChanged, this, &TheDataModel::closeSessionHandler);
    connect(this, &TheDataModel::sessionOpeningChanged, this, &TheDataModel::onSessionOpeningChanged);
    connect(this, &TheDataModel::fiscalDevicesOKChanged, this, &TheDataModel::openSessionHandler);
    connect(this, &TheDataModel::fiscalDevicesOKChanged, this, &TheDataModel::closeSessionHandler);
    connect(this, &TheDataModel::sessionClosingChanged, this, &TheDataModel::closeSessionHandler);
    connect(this, &TheDataModel::lastCheckTermChanged, this, &TheDataModel::closeSessionHandler);

    for (const auto changed : {&TheDataModel::fiscalDevicesOKChanged, &TheDataModel::fiscalSessionActiveChanged,
                               &TheDataModel::sessionOpenChanged, &TheDataModel::sessionExpiredChanged,
                               &TheDataModel::sessionToBeClosedChanged, &TheDataModel::sessionOpeningChanged,
                               &TheDataModel::sessionClosingChanged})
        connect(this, changed, this, &TheDataModel::logSessionFlags);
}

void TheDataModel::setToReopen()
{
    qCDebug(DATAMODEL, "TheDataModel::setToReopen");
    m_sessionToReopen = true;
    m_isSessionWanted = true;
    if (m_sessionOpen || m_sessionExpired)
        requireClosing();
    advanceSession();
}

void TheDataModel::onServerSessionChanged(bool sessionState)
{
    qCDebug(DATAMODEL, "TheDataModel::onServerSessionChanged");
    const bool mayBeOpen = std::exchange(m_isSessionWanted, sessionState) || m_sessionOpen;
    // On the way to DISABLED even a closed shift is closed, for the terminal's sake.
    if (!sessionState && (mayBeOpen || !isActive("DISABLED")))
        requireClosing();
    advanceSession();
}

/// Drops an opening that still waits for the devices.
void TheDataModel::requireClosing()
{
    if (!m_openingStarted)
        update_sessionOpening(false);
    update_sessionToBeClosed(true);
}

void TheDataModel::advanceSession()
{
    if (m_sessionToBeClosed) {
        if (isActive("DISABLED"))
            closeDueSession();
    } else if (isSessionMissing()) {
        update_sessionOpening(true);
    } else {
        tryEnable();
    }
}

/// It should be open, and nothing is being done about it.
bool TheDataModel::isSessionMissing() const
{
    return m_isSessionWanted && !m_sessionOpen && !m_sessionOpening && !m_sessionClosing && !m_sessionToBeClosed;
}

void TheDataModel::closeDueSession()
{
    if (m_initFiscalDevicesSuccess && m_sessionToBeClosed)
        update_sessionClosing(true);
}

void TheDataModel::setSessionOpened()
{
    update_sessionOpen(true);
    update_sessionOpening(false);
}

// Each step starts once. A device that fails for a moment must not start it again: a second closing would end the shift
// that follows.
void TheDataModel::openSessionHandler()
{
    if (!m_sessionOpening)
        m_openingStarted = false;
    else if (m_fiscalDevicesOK && !std::exchange(m_openingStarted, true))
        emit openSession();
}

void TheDataModel::closeSessionHandler()
{
    if (!m_sessionClosing)
        m_closingStarted = false;
    if (!m_sessionClosing || m_closingStarted || m_sessionOpening || !m_fiscalDevicesOK || !m_lastCheckTerm)
        return;
    sessionClosingStart();
    // The terminal, which prints a slip each time, does its part once for all tries of the registrar.
    emit closeSession(m_reconciliationFinished ? SessionClosingStages::FiscalPrinter
                                               : SessionClosingStages::PaymentTerminal);
}

void TheDataModel::sessionClosingStart()
{
    qCDebug(DATAMODEL, "void TheDataModel::sessionClosingStart()");
    m_closingStarted = true;
    m_fiscalFinished = false;
}

/// Lets the maintenance go on when an opening has failed. The next round tries again.
void TheDataModel::onSessionOpeningChanged(bool sessionOpening)
{
    if (!sessionOpening && !isActive("CHECKS_DELAY"))
        afterMaintenance();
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
    m_reconciliationFinished = false;
    update_sessionClosing(false);
    update_sessionOpen(false);
    advanceSession(); // the shift may have been closed before
}

void TheDataModel::tryReopenSession()
{
    qCDebug(DATAMODEL) << "TheDataModel::tryReopenSession | Session to reopen:" << m_sessionToReopen;
    qCDebug(DATAMODEL) << "TheDataModel::tryReopenSession | session open:" << m_sessionOpen;
    if (!m_sessionOpen)
        advanceSession();
    else if (!m_sessionToBeClosed)
        endReopening(true);
}

void TheDataModel::endReopening(bool success)
{
    if (std::exchange(m_sessionToReopen, false))
        emit sessionReopened(success);
}

void TheDataModel::logSessionFlags() const
{
    qCInfo(DATAMODEL, "OK %d Active %d Open %d Expired %d To be closed %d Opening %d Closing %d To reopen %d",
           m_fiscalDevicesOK, m_fiscalSessionActive, m_sessionOpen, m_sessionExpired, m_sessionToBeClosed,
           m_sessionOpening, m_sessionClosing, m_sessionToReopen);
}
