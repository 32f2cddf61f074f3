/*
 * Turns reports from the rest of the program into flags of the data model, and tells why the kiosk
 * is out of service. A reason to disable is first kept as an untold message, then raised in the
 * model, whose signals may move the chart; on entry to DISABLED the kept messages go out, or the
 * shift message if there are none. Text must therefore be stored before the model is changed. The
 * status maps at the end are read from the same model.
 */
#include "diemaschine.h"

struct DisabledData {
    QString message;
    int level = 0; ///< 1 information, 2 warning, 3 critical
    bool isLasting = false; ///< until the program ends
};

/// Nothing for what is no single reason. Without a `default` the compiler warns of one that is forgotten here.
static std::optional<DisabledData> disabledData(DisabledReason reason)
{
    switch (reason) {
    case BlockedFromPos:
        return {{QStringLiteral("Blocked from POS. %1"), 2}};
    case MenuParseError:
        return {{QStringLiteral("Menu parsed unsuccessfully: %1"), 3}};
    case SettingsMismatch:
        return {{QStringLiteral("%1. Irreversible."), 3, true}};
    case PluginInternalError:
        return {{QStringLiteral("Kiosk plugin returned 'Internal Error'. %1. Irreversible."), 3, true}};
    case AuthorizeError:
        return {{QStringLiteral("Authorize error. %1"), 3}};
    case FiscalPrinterConnectionError:
        return {{QStringLiteral("Fiscal printer connection error. %1"), 3, true}};
    case FiscalPrinterError:
        return {{QStringLiteral("Fiscal printer error. %1"), 3, true}};
    }
    return {};
}

// Any other word, the empty one included, selects the full mode. Flags are only raised here, so a
// second call with another mode leaves the first one set.
void DieMaschine::setMode(const QString &mode)
{
    if (mode == QLatin1String("demo"))
        m_model->update_demo(true);
    else if (mode == QLatin1String("retail"))
        m_model->update_retail(true);
    else if (mode == QLatin1String("preorder"))
        m_model->update_preorder(true);
    else
        m_model->update_full(true);
}

void DieMaschine::setTerminalCheckResult(bool value)
{
    // The result is stored before the processing flag falls, because lowering that flag ends the
    // maintenance step and whoever reacts to it must find the new result. An answer that comes
    // late also lifts the overdue mark, without which terminalReady() would stay false even after
    // a success.
    m_model->update_lastCheckTerm(value);
    m_model->update_terminalCheckOverdue(false);
    m_model->update_terminalCheckProcessing(false);
}

void DieMaschine::setMenuUpdateResult(bool value)
{
    // Same order as for the terminal: a failed update leaves the pending flag up before the step
    // is reported as ended.
    m_model->update_menuPending(value);
    m_model->update_menuUpdateProcessing(false);
}

void DieMaschine::setThemeUpdateResult(bool value)
{
    m_model->update_themePending(value);
    m_model->update_themeUpdateProcessing(false);
}

void DieMaschine::setConfigUpdateResult(bool value)
{
    m_model->update_configPending(value);
    m_model->update_configUpdateProcessing(false);
}

void DieMaschine::toNextFromIdle()
{
    // NEXT also leads out of other states, for example from DISABLED in the model's tryEnable, so
    // a late call must not send it there.
    if (isActive("IDLE"))
        submitEvent("NEXT");
}

void DieMaschine::setDisabled(DisabledReason reason, const QString &message)
{
    const auto data = disabledData(reason);
    if (!data) {
        qCCritical(MACHINE, "Unknown reason to disable kiosk");
        return;
    }
    // Puts the caller's detail in place of %1: MenuParseError with "no items" gives "Menu parsed
    // unsuccessfully: no items".
    const QString text = data->message.arg(message);
    if (data->level == 2)
        qCWarning(MACHINE) << "Transition to DISABLED is queued."
                           << "Reason:" << text;
    else
        qCCritical(MACHINE) << "Transition to DISABLED is queued."
                            << "Reason:" << text;

    // A reason that is already raised and told is not queued again, so repeated reports stay
    // quiet. One still waiting to be told takes the newer text.
    if (!m_model->disabledReasons().testFlag(reason) || m_untoldReasons.contains(reason))
        m_untoldReasons.insert(reason, {text, data->level});
    m_model->setReason(reason);
    if (data->isLasting)
        m_model->setIrreversible();
    // The chart is already in the state, so no new entry would call onDisabled.
    if (isActive("DISABLED")) // for another reason, perhaps one that ends in the morning
        tellReasons();
}

void DieMaschine::setEnabled(DisabledReason reason)
{
    // A reason withdrawn before DISABLED was entered is never told. The irreversible mark of a
    // lasting reason is not taken back by this.
    m_untoldReasons.remove(reason);
    m_model->unsetReason(reason);
}

void DieMaschine::onDisabled()
{
    if (m_untoldReasons.isEmpty())
        emit enteredDisabled(m_disabledMessage, m_msgLvl);
    tellReasons();
}

void DieMaschine::tellReasons()
{
    // Emptied before the first signal, so a receiver that calls setDisabled fills the new map and
    // not the one being walked through, and each message goes out once. They go out in the order
    // of the enum's values.
    const auto reasons = std::exchange(m_untoldReasons, {});
    for (const auto &[text, level] : reasons)
        emit enteredDisabled(text, level);
}

void DieMaschine::setShiftMessage()
{
    m_disabledMessage = QStringLiteral("Close shift");
    m_msgLvl = 1;
}

void DieMaschine::onServerSessionChanged(bool sessionOpen)
{
    if (!sessionOpen) {
        setShiftMessage();
        qCWarning(MACHINE) << "Transition to DISABLED is queued."
                           << "Reason:" << m_disabledMessage;
    }
    m_model->onServerSessionChanged(sessionOpen);
}

void DieMaschine::reopenSession()
{
    setShiftMessage(); // the back office is not to hear the reason of the last time
    m_model->setToReopen();
}

void DieMaschine::setSessionToBeClosed()
{
    // Ignored without an open shift, and while a requested reopening is still unanswered.
    if (!m_model->sessionToReopen() && m_model->sessionOpen())
        m_model->update_sessionToBeClosed(true);
}

void DieMaschine::sessionReopenErrorNotifyer()
{
    m_model->endReopening(false);
}

// The log is to tell what the kiosk waits for; both write it down in this state.
void DieMaschine::onChecksDelay()
{
    getHardwareStatus();
    getPendingUpdates();
}

static const char *word(bool value)
{
    return value ? "true" : "false";
}

QMap<QString, bool> DieMaschine::getHardwareStatus() const
{
    const bool network = m_model->connected();
    const bool fiscal = m_model->fiscalDevicesOK();
    // False while a check is overdue, even if the last result was good.
    const bool terminal = m_model->terminalReady();
    if (isActive("CHECKS_DELAY")) {
        qCInfo(MACHINE,
               "DieMaschine::getHardwareStatus | Network: %s | Fiscal devices: %s | Terminal: %s | Receipt: %s",
               word(network), word(fiscal), word(terminal), word(m_model->pendingReceipt()));
    }
    // The pending receipt is only logged and is not part of the map.
    return {{"Network", network}, {"Terminal", terminal}, {"Fiscal devices", fiscal}};
}

QMap<QString, bool> DieMaschine::getPendingUpdates() const
{
    const bool menu = m_model->menuPending();
    const bool theme = m_model->themePending();
    if (isActive("CHECKS_DELAY"))
        qCInfo(MACHINE, "DieMaschine::getPendingUpdates | Menu: %s | Theme: %s", word(menu), word(theme));
    return {{"Menu", menu}, {"Theme", theme}, {"Config", m_model->configPending()}};
}

QMap<QString, bool> DieMaschine::parseMaintenanceProcessing() const
{
    // The colon belongs to each key, so a lookup without it finds nothing.
    return {{"menuUpdateProcessing:", m_model->menuUpdateProcessing()},
            {"themeUpdateProcessing:", m_model->themeUpdateProcessing()},
            {"configUpdateProcessing:", m_model->configUpdateProcessing()},
            {"terminalCheckProcessing:", m_model->terminalCheckProcessing()}};
}
