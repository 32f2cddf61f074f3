#pragma once

#include "loyaltystatemachine.h"
#include "qmlproperty.h"

/// The running loyalty chart. It asks for what the back office has to do, and takes the results.
///
/// It is made before the application object, so it starts nothing by itself. One machine serves all guests.
class LoyaltyMachine : public LoyaltyStateMachine
{
    Q_OBJECT
    /// The guest registers with the phone number alone.
    QML_READONLY_AUTO_PROPERTY(bool, registerNameless)
    /// Of the last failed request; 0 after one that succeeded.
    QML_READONLY_AUTO_PROPERTY(int, lastLoyaltyErrorCode)

public:
    explicit LoyaltyMachine(const QVariantMap &initialValues = {}, QObject *parent = nullptr);

    /// The guest has named an account and is not in it yet. Meanwhile the chart does not take "loyalty.ui.open".
    Q_INVOKABLE bool awaitsAccount() const;
    /// The last answer about the account was no answer: neither the guest nor the account is to blame.
    Q_INVOKABLE bool isOutOfService() const;

public slots:
    // Results of the account's check
    void checkVerify() { submitEvent("loyalty.request"); }
    void checkIdentify() { submitEvent("loyalty.check.identify"); }
    void checkNotFound() { submitEvent("loyalty.check.not_found"); }
    void checkRegister(bool nameless);
    void checkRegisterCard() { submitEvent("loyalty.check.register_card"); }
    void checkError(int loyaltyErrorCode) { submitResult("loyalty.check.error", loyaltyErrorCode); }

    // Results of the identification
    void identifyUnverified() { submitResult("loyalty.identify.unverified"); }
    void identifyVerified() { submitResult("loyalty.identify.verified"); }
    void identifyError(int loyaltyErrorCode) { submitResult("loyalty.identify.error", loyaltyErrorCode); }

    // Results of the one-time code's request and check
    void requestCodeSuccess();
    void requestCodeError(int loyaltyErrorCode);
    void verifyCodeSuccess();
    void verifyCodeError(int loyaltyErrorCode);
    void verifyCodeWrong(int loyaltyErrorCode);

    // Results of the registration
    void registerUserSuccess() { submitResult("loyalty.register.success"); }
    void registerUserError(int loyaltyErrorCode) { submitResult("loyalty.register.error", loyaltyErrorCode); }

    /// Logs the guest out of the back office, if there may be one. A guest who is only on the way to an account stays
    /// in the middle of it.
    void submitLogout();
    /// Makes everything ready for the next guest, whatever the last one left unfinished. Whoever ends the visit calls
    /// `submitLogout()` before.
    void endSession() { submitEvent("loyalty.session.ended"); }

signals:
    // What the back office is asked for
    void check();
    void identify();
    void requestCode();
    void verifyCode();
    void registerUser();
    void logout();

    void identifySuccessful();
    void enteredUnauthorized();
    void enteredConfigure();
    void exitedConfigure();

private:
    void submitResult(const QString &event, int loyaltyErrorCode = 0);
    void onUnauthorized();
    void logEvent(const QScxmlEvent &event);
};
