#pragma once

#include "disabledreason.h"
#include "fiscaltypes.h"
#include "patienttimer.h"
#include "statemachine.h"
#include "thedatamodel.h"

#include <QLoggingCategory>
#include <QMap>
#include <QTimer>

#include <optional>

Q_DECLARE_LOGGING_CATEGORY(MACHINE)

/// The running kiosk chart. It tells the rest of the program what the chart has come to, takes what the others report,
/// and keeps the time limits of a visit.
///
/// It is made before the application object, so it starts nothing by itself. Events that come before `start()` wait.
class DieMaschine : public StateMachine
{
    Q_OBJECT
    Q_PROPERTY(bool getPreorder READ getPreorder CONSTANT)
    Q_PROPERTY(bool getPrefiscal READ getPrefiscal CONSTANT)
    Q_PROPERTY(bool getRetail READ getRetail CONSTANT)
    Q_PROPERTY(bool getDemo READ getDemo CONSTANT)
    Q_PROPERTY(bool getConnected READ getConnected CONSTANT)

public:
    explicit DieMaschine(const QVariantMap &initialValues = {}, QObject *parent = nullptr);

    TheDataModel *model() const { return m_model; }

    bool getPreorder() const { return m_model->preorder(); }
    bool getPrefiscal() const { return m_model->prefiscal(); }
    bool getRetail() const { return m_model->retail(); }
    bool getDemo() const { return m_model->demo(); }
    bool getConnected() const { return m_model->connected(); }

    bool isPrefPrint() const { return isActive("PREF_PRINT"); }
    bool isPrefPrintCancel() const { return isActive("PREF_PRINT_CANCEL"); }
    bool isFiscalState() const { return isActive("FISCAL"); }
    /// Nobody is being served, so what still comes in for the last guest comes too late.
    bool isVisitOver() const;

    QMap<QString, bool> getHardwareStatus() const;
    QMap<QString, bool> getPendingUpdates() const;
    QMap<QString, bool> parseMaintenanceProcessing() const;

    // Settings; times in milliseconds
    void setShowReceiptTimer(int interval) { m_showReceiptTimer.setInterval(interval); }
    void setResetTimer(int interval) { m_resetTimer.setInterval(interval); }
    void setSessionWarnTimer(int interval) { m_sessionWarnTimer.setInterval(interval); }
    void setFinScrInteractTimer(int interval) { m_furtherInteractionsTimer.setInterval(interval); }
    /// A tap on the order number ends the visit.
    void setOrderNumberSkip(bool allowed) { m_orderNumberSkip = allowed; }
    void setShowOrderConfigPage(bool show) { m_model->update_showOrderConfig(show); }

public slots:
    // Payment: diemaschine_payment.cpp
    void toPaymentPhase() { submitEvent("TO_PAYMENT"); }
    void toPaymentSelect() { submitEvent("TO_PAYMENT_SELECTION"); }
    void toProcessing() { submitEvent("TO_PROCESSING"); }
    void setBasketIsFreeDueToLoyalty() { m_model->update_basketIsFreeDueToLoyalty(true); }
    void paymentsComplete();
    void paymentSuccess() { paymentsComplete(); }
    /// The terminal failed.
    void paymentError();
    /// The card was declined.
    void paymentFail();
    void paymentFixed();
    void paymentUnfixable();
    void paymentRetry() { submitEvent("TRY_FIX_TO_N"); }
    void paymentRefuse() { submitEvent("TO_IDLE"); }
    void restartFixMeTimer();

    // Payments that the back office holds. Those with `hasConf` wait for the guest's own confirmation.
    void authExtPayments(bool hasConf);
    void afterAuthExtPayments(bool hasConf);
    void authError() { submitEvent("TO_AUTH_E"); }
    void toExtPaymentProc() { submitEvent("TO_EXT_P"); }
    void onExtPaymentError() { submitEvent("TO_EXT_E"); }
    void toExternalSuccess() { submitEvent("TO_EXT_SUCCESS"); }
    void toExternalCancel() { submitEvent("TO_EXT_CANCEL"); }
    /// The guest does not wait until the back office has prepared the payment, and chooses anew.
    void callOffExtPayment();

    // Placing, printing and the final screen: diemaschine_printing.cpp
    void placingSuccess() { submitEvent("TO_PRINTING"); }
    void placingError() { submitEvent("PLACING_TO_E"); }
    void toPrefiscalPrinting() { submitEvent("TO_PREF_PRINT"); }
    void doProceed() { submitEvent("PROCEED"); }
    void printSuccess();
    void printErrorArgless() { printError(std::nullopt); }
    void printError(std::optional<veskfp::PrintStatuses> status);
    void onTapOrderNumber();
    void continueInteractions();
    void finishInteractions();
    void restartFinScrInteractTimer();

    // Refund
    void validationFinished(bool value);
    void terminalSuccess() { submitEvent("TERMINAL_INT.SUCCESS"); }
    void terminalError() { submitEvent("TERMINAL_INT.ERROR"); }
    void fiscalSuccess() { submitEvent("FISCAL.SUCCESS"); }
    void commitSuccess();
    void commitError() { submitEvent("COMMIT.ERROR"); }

    // Operating mode, maintenance and shift: diemaschine_service.cpp
    void setMode(const QString &mode);
    void setPrefiscal(bool prefiscal) { m_model->update_prefiscal(prefiscal); }
    void setConnected(bool value) { m_model->update_connected(value); }
    void setTerminalCheckSuccess() { setTerminalCheckResult(true); }
    void setTerminalCheckFail() { setTerminalCheckResult(false); }
    void setTerminalCheckResult(bool value);
    // The results are true while the update is still to be made.
    void setMenuUpdateResult(bool value);
    void setThemeUpdateResult(bool value);
    void setConfigUpdateResult(bool value);
    void setMenuPending(bool value) { m_model->update_menuPending(value); }
    void setThemePending(bool value) { m_model->update_themePending(value); }
    void setConfigPending(bool value) { m_model->update_configPending(value); }
    void toNextFromIdle();
    void setDisabled(DisabledReason reason, const QString &message);
    void setEnabled(DisabledReason reason);
    void onServerSessionChanged(bool sessionOpen);
    void setSessionToBeClosed();
    void setSessionOpened() { m_model->setSessionOpened(); }
    void setFiscalFinished() { m_model->fiscalFinished(); }
    void setReconciliationFinished() { m_model->reconciliationFinished(); }
    void reopenSession();
    void sessionReopenErrorNotifyer();

    /// The guest has touched the screen or scanned something.
    void restartResetTimer();

signals:
    void enteredIdle();
    void enteredMaintenance();
    void enteredDisabled(const QString &reason, int msgLvl);
    void enteredConfigOrder();
    void enteredMenuBrowsing();
    void exitedMenuBrowsing();
    void enteredPaymentSelection();
    void enteredPayment();
    void enteredFreePayment();
    void enteredPlacing();
    void enteredPrinting();
    void enteredPrefPrint();
    void enteredPrefPrintCancel();
    void enteredExtPAuthInit();
    void exitedExtPAuthInit();
    void enteredExtPAuthProc();
    void enteredExtPAuthErr();
    void enteredExtPProc();
    void enteredCommitErrorBuy();
    void enteredCommitErrorRefund();
    void enteredFiscalErrorBuy();
    void enteredFiscalErrorRefund();
    void enteredSnafu();
    /// The visit has failed and its guest is to be forgotten.
    void clearGuest();

    void userSessionAboutToEnd();
    void postCheckoutTimeout();
    void paymentsCompleteNotifier();
    void tryFix();
    void fixed();
    /// The back office does not answer whether it holds the payment. It must not hold it from now on.
    void extPaymentOverdue();
    void externalSuccess();
    void externalCancel();
    void placingErrorPrintSuccess();
    void validatedRefundCode(bool success);
    void refundError(const QString &err);
    void sessionReopened(bool success);

private:
    void setUpTimers();
    void connectEvents();
    void connectStates();
    void logActiveStates();
    void onError();
    void onCommitError();
    void onFiscalError();
    void onPageWithoutWarning();
    void onMenuBrowsing();
    void onMenuLeft();
    void startWarning();
    void onResetTimeout();
    void onRefundValidationFailure();

    // diemaschine_payment.cpp
    void onProcessingPayment();
    void onTryFix();
    void onTryFixLeft();
    void onTryFixTimeout();
    void onAuthErr();
    void onHeldPaymentTimeout();
    void onExternalSuccess();
    void onExternallyPaid();
    void onExternalCancel();
    void onIdle();

    // diemaschine_printing.cpp
    void onPrintingOrder();
    void onBaked();
    void onShowReceiptTimeout();
    void leaveBaked();
    void resetFinalScreen();
    bool isFinalScreen() const;
    void onFurtherInteractionsTimeout();

    // diemaschine_service.cpp
    void onChecksDelay();
    void onDisabled();
    void tellReasons();
    void setShiftMessage();

    TheDataModel *m_model;
    QTimer m_tryFixTimer{this};
    QTimer m_resetTimer{this};
    QTimer m_sessionWarnTimer{this};
    PatientTimer m_showReceiptTimer{this};
    PatientTimer m_orderNumberTimer{this};
    QTimer m_furtherInteractionsTimer{this};
    PatientTimer m_heldPaymentTimer{this};
    PatientTimer m_refundReportTimer{this};
    // The message of a shift that is closed, with its level, and those of the reasons that were not told yet
    QString m_disabledMessage;
    int m_msgLvl = 0;
    QMap<DisabledReason, std::pair<QString, int>> m_untoldReasons;
    bool m_fixed = false;
    bool m_orderNumberSkip = false;
    // The order number stays until the receipt is out and its time is over.
    bool m_bakedEntered = false;
    bool m_receiptShown = false;
};
