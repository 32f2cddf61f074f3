#pragma once

#include <QScxmlStateMachine>
#include <QSet>

/// The state that a visit's chart is in: for the payment that the back office holds, or for the guest.
inline QString activeState(const QScxmlStateMachine &chart, bool held)
{
    static const QSet<QString> heldStates{"AUTH_INIT", "AUTH_PROC",     "AUTH_ERR",        "EXT_PROC",        "EXT_ERR",
                                          "EXT_CONF",  "EXTERNAL_IDLE", "EXTERNAL_CANCEL", "EXTERNAL_SUCCESS"};
    for (const QString &state : chart.activeStateNames(true)) {
        if (heldStates.contains(state) == held)
            return state;
    }
    return {};
}
