#pragma once

#include "disabledreason.h"
#include "qmlproperty.h"

#include <QLoggingCategory>
#include <QScxmlCppDataModel>
#include <QTimer>

Q_DECLARE_LOGGING_CATEGORY(DATAMODEL)

/// What the kiosk's chart knows and decides by. Its flags are set by those who learn of a change; it asks for the steps
/// of the maintenance and for the opening and closing of the cash shift, and moves the chart on when they are done.
class TheDataModel : public QScxmlCppDataModel
{
    Q_OBJECT
    Q_SCXML_DATAMODEL

    QML_READONLY_AUTO_PROPERTY(bool, terminalCheckProcessing)
    QML_READONLY_AUTO_PROPERTY(bool, configUpdateProcessing)
    QML_READONLY_AUTO_PROPERTY(bool, themeUpdateProcessing)
    QML_READONLY_AUTO_PROPERTY(bool, menuUpdateProcessing)
    QML_READONLY_AUTO_PROPERTY(bool, initFiscalDevicesSuccess)
    QML_READONLY_AUTO_PROPERTY(bool, fiscalDevicesOK)
    /// The receipts of one guest are being worked on.
    QML_READONLY_AUTO_PROPERTY(bool, fiscalSessionActive)
    QML_READONLY_AUTO_PROPERTY(bool, lastCheckTerm)
    /// The latest check or repair has not ended in time, so the terminal may still be busy, whatever `lastCheckTerm`
    /// says. It bars guests only: the closing of a shift waits for `lastCheckTerm`, and not for this.
    QML_READONLY_AUTO_PROPERTY(bool, terminalCheckOverdue)
    QML_READONLY_AUTO_PROPERTY(bool, configPending)
    QML_READONLY_AUTO_PROPERTY(bool, themePending)
    QML_READONLY_AUTO_PROPERTY(bool, menuPending)
    /// Wrong refund codes in a row.
    QML_READONLY_AUTO_PROPERTY(int, retryCounter)
    QML_READONLY_AUTO_PROPERTY(bool, sessionOpen)
    QML_READONLY_AUTO_PROPERTY(bool, sessionExpired)
    /// The visit is a purchase, not a refund.
    QML_READONLY_AUTO_PROPERTY(bool, scenarioBuy)
    /// The payment failed because of the terminal, not because the card was declined.
    QML_READONLY_AUTO_PROPERTY(bool, requiresFix)
    QML_READONLY_AUTO_PROPERTY(bool, connected)
    QML_READONLY_AUTO_PROPERTY(bool, sessionToBeClosed)
    QML_READONLY_AUTO_PROPERTY(bool, sessionOpening)
    QML_READONLY_AUTO_PROPERTY(bool, sessionClosing)
    QML_READONLY_AUTO_PROPERTY(bool, full)
    QML_READONLY_AUTO_PROPERTY(bool, preorder)
    /// The receipt is printed before the payment.
    QML_READONLY_AUTO_PROPERTY(bool, prefiscal)
    QML_READONLY_AUTO_PROPERTY(bool, retail)
    QML_READONLY_AUTO_PROPERTY(bool, demo)
    QML_READONLY_AUTO_PROPERTY(bool, showOrderConfig)
    QML_READONLY_AUTO_PROPERTY(bool, basketIsFreeDueToLoyalty)
    QML_READONLY_AUTO_PROPERTY(bool, databaseFixRequired)
    QML_READONLY_AUTO_PROPERTY(bool, databaseFixProcessing)
    QML_READONLY_AUTO_PROPERTY(bool, databaseFixFaied)
    QML_READONLY_AUTO_PROPERTY(bool, findNotSendOrders)
    QML_READONLY_AUTO_PROPERTY(bool, hasNotSendOrders)
    QML_READONLY_AUTO_PROPERTY(bool, resendOrdersProcessing)
    /// A receipt has still to be printed again, or to be cancelled in prefiscal mode.
    QML_READONLY_AUTO_PROPERTY(bool, pendingReceipt)
    QML_READONLY_AUTO_PROPERTY(bool, pendingReceiptProcessing)
    /// The guest's receipt is registered, and not paid yet: follows the customer's flag of that name.
    QML_READONLY_AUTO_PROPERTY(bool, receiptFiscalized)

public:
    enum class SessionClosingStages { Undefined = -1, PaymentTerminal = 0, FiscalPrinter = 1 };
    Q_ENUM(SessionClosingStages)

    explicit TheDataModel(QObject *parent = nullptr);

    bool terminalReady() const { return m_lastCheckTerm && !m_terminalCheckOverdue; }
    bool checksSuccessful() const;
    bool pendingUpdates() const { return m_menuPending || m_configPending || m_themePending; }
    bool maintenanceProcessing() const;
    bool hasReasonsToBeDisabled() const { return m_reasons != 0; }

    // Some of these leave an empty debug line as a trace: the log names their function.
    bool conditionMaintenanceToIdle() const;
    bool conditionMaintenanceToDelay() const;
    bool conditionMaintenanceToDisabled() const;
    bool conditionDisabledToMaintenance() const;
    bool conditionIdleToMaintenance() const;
    bool conditionShowOrderConfigPage() const { return m_showOrderConfig; }

    void setReason(DisabledReason reason);
    void unsetReason(DisabledReason reason);
    DisabledReasons disabledReasons() const { return m_reasons; }
    /// One of the reasons so far lasts until the program starts again.
    bool irreversible() const { return m_irreversible; }
    /// The back office has its own shift open, as far as the kiosk knows.
    bool isSessionWanted() const { return m_isSessionWanted; }
    /// The back office has asked for a new shift, and has no answer yet.
    bool sessionToReopen() const { return m_sessionToReopen; }

public slots:
    void setIrreversible() { m_irreversible = true; }
    /// The answer to a refund code.
    void validationFinished(bool success);
    /// Has the next unsent order sent, which gets the whole time limit of the maintenance for its answer.
    void resendOrderHandler();

    /// The back office wants the shift closed and opened again.
    void setToReopen();
    /// The back office has opened or closed its own shift.
    void onServerSessionChanged(bool sessionState);
    void setSessionOpened();
    /// Answers the back office's wish for a new shift, if it has one.
    void endReopening(bool success);
    /// The two parts of a closing.
    void reconciliationFinished();
    void fiscalFinished();

signals:
    void disabledChanged();

    // Steps of the maintenance. Each ends when its flag is lowered.
    void terminalCheckProcessingTrue();
    void pendingReceiptProcessingTrue();
    void databaseFixProcessingTrue();
    void configUpdateProcessingTrue();
    void themeUpdateProcessingTrue();
    void menuUpdateProcessingTrue();
    /// Whoever looks for the unsent orders forgets those that it found before.
    void findNotSendOrdersTrue();
    void resendOrder();

    void openSession();
    void closeSession(const TheDataModel::SessionClosingStages &stage);
    void sessionReopened(bool success);

    void refundValidationFailure();

private:
    // Scripts of the chart
    void onEntryIdle();
    void onEntryMaintenance();
    void onExitMaintenance();
    void onEntryDisabled();
    void onEntryPlacing() { m_placingTimer.start(); }
    void onExitPlacing() { m_placingTimer.stop(); }

    bool isActive(const char *state) const;
    void submit(const char *event);
    void onPlacingTimeout();
    void onAfterErrorTimeout();
    void onRetryTimeout();
    void intentionWatcher();
    void tryEnable();

    // Maintenance: thedatamodel_maintenance.cpp
    void connectMaintenance();
    void afterMaintenance();
    void repairReceipt();
    void onMaintenanceTimeout();
    void onReceiptRepairTimeout();
    void onDatabaseFixRequiredChanged(bool required);

    // The cash shift: thedatamodel_session.cpp
    void connectSession();
    void requireClosing();
    void advanceSession();
    bool isSessionMissing() const;
    void closeDueSession();
    void openSessionHandler();
    void closeSessionHandler();
    void sessionClosingStart();
    void onSessionOpeningChanged(bool sessionOpening);
    void closingSessionStatus();
    void tryReopenSession();
    void logSessionFlags() const;

    DisabledReasons m_reasons;
    bool m_irreversible = false;
    int m_receiptRepairTimeouts = 0;
    bool m_receiptRepairHangs = false; ///< it was given up, and its fiscal session is still open
    bool m_isSessionWanted = false;
    bool m_sessionToReopen = false;
    bool m_openingStarted = false;
    bool m_closingStarted = false;
    bool m_reconciliationFinished = false;
    bool m_fiscalFinished = false;
    QTimer m_placingTimer{this};
    QTimer m_afterErrorTimer{this};
    QTimer m_maintenanceTimer{this};
    QTimer m_retryTimer{this};
};
