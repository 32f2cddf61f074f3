#include "loyaltymachine.h"

#include "loyaltydatamodel.h"

#include <QLoggingCategory>

Q_LOGGING_CATEGORY(LoyaltyMachineLogCat, "zet.loyalty.machine")

LoyaltyMachine::LoyaltyMachine(const QVariantMap &initialValues, QObject *parent)
    : LoyaltyStateMachine(parent)
{
    setInitialValues(initialValues);
    setDataModel(new LoyaltyDataModel(this));

    const std::pair<const char *, void (LoyaltyMachine::*)()> reactions[] = {
        {"entered.loyalty.rpc.check", &LoyaltyMachine::check},
        {"entered.loyalty.rpc.identify", &LoyaltyMachine::identify},
        {"entered.loyalty.rpc.request", &LoyaltyMachine::requestCode},
        {"entered.loyalty.rpc.verify", &LoyaltyMachine::verifyCode},
        {"entered.loyalty.rpc.register", &LoyaltyMachine::registerUser},
        {"entered.loyalty.verified", &LoyaltyMachine::identifySuccessful},
        {"entered.loyalty.unverified", &LoyaltyMachine::identifySuccessful},
        {"entered.loyalty.unauthorized", &LoyaltyMachine::onUnauthorized},
        {"entered.loyalty.ui.configure", &LoyaltyMachine::enteredConfigure},
        {"exited.loyalty.ui.configure", &LoyaltyMachine::exitedConfigure},
        {"transition.loyalty.logout", &LoyaltyMachine::logout},
    };
    for (const auto &[event, reaction] : reactions)
        connectToEvent(event, this, reaction);
    connectToEvent("*", this, &LoyaltyMachine::logEvent);
}

bool LoyaltyMachine::awaitsAccount() const
{
    return isActive("loyalty.rpc.check") || isActive("loyalty.verify.auth") || isActive("loyalty.rpc.register")
        || isActive("loyalty.rpc.identify");
}

bool LoyaltyMachine::isOutOfService() const
{
    // The common errors of the plug-in and of the system behind it, in general and of a log-in
    return QList<int>{2041, 2051, 2241, 2251}.contains(m_lastLoyaltyErrorCode);
}

void LoyaltyMachine::checkRegister(bool nameless)
{
    update_registerNameless(nameless);
    submitEvent("loyalty.check.register");
}

// The answer about a code comes even when the guest has given the code up, so these slots ask whether the chart still
// waits. A late one must not open the window again, and the right code of one account must not let the guest into the
// account that is typed in next.
void LoyaltyMachine::requestCodeSuccess()
{
    if (isActive("loyalty.rpc.request"))
        submitResult("loyalty.request.success");
}

void LoyaltyMachine::requestCodeError(int loyaltyErrorCode)
{
    if (isActive("loyalty.rpc.request"))
        submitResult("loyalty.request.error", loyaltyErrorCode);
}

void LoyaltyMachine::verifyCodeSuccess()
{
    if (isActive("loyalty.rpc.verify"))
        submitResult("loyalty.verify.success");
}

void LoyaltyMachine::verifyCodeError(int loyaltyErrorCode)
{
    if (isActive("loyalty.rpc.verify"))
        submitResult("loyalty.verify.error", loyaltyErrorCode);
}

void LoyaltyMachine::verifyCodeWrong(int loyaltyErrorCode)
{
    if (isActive("loyalty.rpc.verify"))
        submitResult("loyalty.verify.wrong", loyaltyErrorCode);
}

void LoyaltyMachine::submitLogout()
{
    if (isActive("loyalty.unauthorized"))
        return;
    submitEvent("loyalty.logout");
    emit logout();
}

void LoyaltyMachine::submitResult(const QString &event, int loyaltyErrorCode)
{
    update_lastLoyaltyErrorCode(loyaltyErrorCode);
    submitEvent(event);
}

// The next account starts without the last one's troubles.
void LoyaltyMachine::onUnauthorized()
{
    update_registerNameless(false);
    update_lastLoyaltyErrorCode(0);
    emit enteredUnauthorized();
}

void LoyaltyMachine::logEvent(const QScxmlEvent &event)
{
    QStringList states;
    const QStringList allStates = stateNames(); // in the chart's order, unlike activeStateNames()
    for (const QString &state : allStates) {
        if (isActive(state))
            states.append(state);
    }
    qCDebug(LoyaltyMachineLogCat, "Active event: \"%s\" Active states: %s", qUtf8Printable(event.name()),
            qUtf8Printable(states.join(", ")));
}
