/*
 * Decides when the chart moves between idle, maintenance and disabled, and runs the time limits
 * behind some of its events. Changes to the reasons, the connection or the closing wish reach
 * intentionWatcher by signal, which sends the chart an event if the kiosk should leave service.
 * While it is disabled, tryEnable looks for the way back at each change of reasons, and the retry
 * timer repeats failed steps.
 */
#include "thedatamodel.h"

#include <QScxmlStateMachine>

Q_LOGGING_CATEGORY(DATAMODEL, "zet.datamodel", QtInfoMsg)

TheDataModel::TheDataModel(QObject *parent)
    : QScxmlCppDataModel(parent)
{
    // Both updates count as pending from the start, until their results say otherwise.
    m_themePending = true;
    m_menuPending = true;
    m_scenarioBuy = true;

    const auto setUp = [this](QTimer &timer, const QString &name, int interval, void (TheDataModel::*onTimeout)()) {
        timer.setObjectName(name);
        timer.setInterval(interval);
        connect(&timer, &QTimer::timeout, this, onTimeout);
    };
    setUp(m_placingTimer, "placingTimer", 30000, &TheDataModel::onPlacingTimeout);
    setUp(m_afterErrorTimer, "afterErrorTimer", 10000, &TheDataModel::onAfterErrorTimeout);
    setUp(m_maintenanceTimer, "maintenanceTimer", 45000, &TheDataModel::onMaintenanceTimeout);
    setUp(m_retryTimer, "retryTimer", 45000, &TheDataModel::onRetryTimeout);
    // These two fire once per start. The retry timer repeats every 45 seconds until a timeout
    // finds the kiosk no longer disabled.
    m_placingTimer.setSingleShot(true);
    m_maintenanceTimer.setSingleShot(true);

    connectMaintenance();
    connectSession();
    connect(this, &TheDataModel::disabledChanged, this, &TheDataModel::tryEnable);
    connect(this, &TheDataModel::disabledChanged, this, &TheDataModel::intentionWatcher);
    connect(this, &TheDataModel::connectedChanged, this, &TheDataModel::intentionWatcher);
    connect(this, &TheDataModel::sessionToBeClosedChanged, this, &TheDataModel::intentionWatcher);
}

void TheDataModel::setReason(DisabledReason reason)
{
    m_reasons |= reason;
    emit disabledChanged();
}

void TheDataModel::unsetReason(DisabledReason reason)
{
    m_reasons &= ~DisabledReasons(reason);
    emit disabledChanged();
}

void TheDataModel::validationFinished(bool success)
{
    // The count is looked at before the answer: four wrong codes raise it from 0 to 4, and the
    // next answer ends the refund whatever it says. onEntryIdle sets it back.
    if (m_retryCounter > 3)
        emit refundValidationFailure();
    else if (success)
        submit("INPUT.SUCCESS");
    else
        ++m_retryCounter;
}

void TheDataModel::onEntryIdle()
{
    qCDebug(DATAMODEL);
    update_retryCounter(0);
    update_basketIsFreeDueToLoyalty(false);
    // Catches up on what intentionWatcher could not act on during a visit, and completes its
    // TO_IDLE with the step onwards.
    if (conditionIdleToMaintenance())
        submit("NEXT");
}

void TheDataModel::onEntryDisabled()
{
    qCDebug(DATAMODEL);
    m_retryTimer.start();
    closeDueSession();
}

// The rounds of the maintenance do not come to a disabled kiosk, so here it tries again what has failed.
void TheDataModel::onRetryTimeout()
{
    if (!isActive("DISABLED"))
        return m_retryTimer.stop();
    if (m_sessionClosing && !m_lastCheckTerm) {
        // Lowered first, so that raising it is a change even if the last check never ended.
        update_terminalCheckProcessing(false);
        update_terminalCheckProcessing(true);
    }
    if (m_databaseFixRequired)
        update_databaseFixProcessing(true);
    advanceSession();
    repairReceipt();
}

void TheDataModel::onPlacingTimeout()
{
    submit("PLACING_TO_E");
}

void TheDataModel::onAfterErrorTimeout()
{
    submit("AFTER_ERROR");
}

bool TheDataModel::isActive(const char *state) const
{
    // The model has a state machine only once it has been given to the chart; nothing may lead
    // here before that.
    return stateMachine()->isActive(state);
}

void TheDataModel::submit(const char *event)
{
    stateMachine()->submitEvent(event);
}

// Takes the kiosk out of service between two guests, or from one who has only begun to choose.
void TheDataModel::intentionWatcher()
{
    qCDebug(DATAMODEL) << "Connected:" << m_connected << "| Session to be closed: " << m_sessionToBeClosed
                       << "| Disabled: " << hasReasonsToBeDisabled();
    if (m_connected && !m_sessionToBeClosed && !hasReasonsToBeDisabled())
        return;
    // From these two states the way out goes through IDLE, where onEntryIdle decides again. A
    // guest who is further on is left alone unless the shift has expired.
    if (isActive("CONFIG_ORDER") || isActive("MENU_BROWSING"))
        submit("TO_IDLE");
    else if (isActive("IDLE") || m_sessionExpired)
        submit("NEXT");
}

void TheDataModel::tryEnable()
{
    // Also called when a reason is added; the condition decides whether the kiosk may leave.
    if (isActive("DISABLED") && conditionDisabledToMaintenance())
        submit("NEXT");
}
