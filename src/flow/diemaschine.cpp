#include "diemaschine.h"

Q_LOGGING_CATEGORY(MACHINE, "zet.machine")

/// Between the cart and the payment, unless money is on its way: a guest who pays by phone touches nothing.
static bool awaitsChoiceOfPayment(const DieMaschine &machine)
{
    return !machine.isActive("EXT_PROC")
        && (machine.isActive("LOYALTY_STATE") || machine.isActive("PAYMENT_SELECTION")
            || machine.isActive("PAYMENT_SELECTION.PREF") || machine.isActive("EXT_PAY"));
}

DieMaschine::DieMaschine(const QVariantMap &initialValues, QObject *parent)
    : StateMachine(parent)
    , m_model(new TheDataModel(this))
{
    setInitialValues(initialValues);
    setDataModel(m_model);

    setUpTimers();
    connectEvents();
    connectStates();
    connect(m_model, &TheDataModel::sessionReopened, this, &DieMaschine::sessionReopened);
    connect(m_model, &TheDataModel::refundValidationFailure, this, &DieMaschine::onRefundValidationFailure);
    connect(this, &DieMaschine::enteredIdle, this, &DieMaschine::onIdle);
    connect(this, &DieMaschine::externalSuccess, this, &DieMaschine::onExternalSuccess);
    connect(this, &DieMaschine::externalCancel, this, &DieMaschine::onExternalCancel);
}

void DieMaschine::setUpTimers()
{
    const auto setUp = [this](QTimer &timer, const QString &name, int interval, void (DieMaschine::*onTimeout)()) {
        timer.setObjectName(name);
        timer.setInterval(interval);
        timer.setSingleShot(true);
        connect(&timer, &QTimer::timeout, this, onTimeout);
    };
    setUp(m_tryFixTimer, "tryFixTimer", 30000, &DieMaschine::onTryFixTimeout);
    setUp(m_resetTimer, "resetTimer", 60000, &DieMaschine::onResetTimeout);
    setUp(m_sessionWarnTimer, "sessionWarnTimer", 10000, &DieMaschine::userSessionAboutToEnd);
    setUp(m_showReceiptTimer, "showReceiptTimer", 3000, &DieMaschine::onShowReceiptTimeout);
    setUp(m_furtherInteractionsTimer, "furtherInteractionsTimer", 20000, &DieMaschine::onFurtherInteractionsTimeout);
    setUp(m_heldPaymentTimer, "heldPaymentTimer", 60000, &DieMaschine::onHeldPaymentTimeout);
    // The money is back by then, and the link repeats the report until it is answered.
    setUp(m_refundReportTimer, "refundReportTimer", 60000, &DieMaschine::commitSuccess);
    m_orderNumberTimer.setObjectName(QStringLiteral("orderNumberTimer"));
    m_orderNumberTimer.setInterval(2000);
    m_orderNumberTimer.setSingleShot(true);
}

// These run inside the chart's step, the general ones first. What they submit comes after the events already waiting.
void DieMaschine::connectEvents()
{
    connectToEvent("*", this, [](const QScxmlEvent &event) { qCDebug(MACHINE) << "Event:" << event.name(); });

    const std::pair<const char *, void (DieMaschine::*)()> reactions[] = {
        {"entered", &DieMaschine::logActiveStates},
        {"entered.IDLE", &DieMaschine::enteredIdle},
        {"entered.MAINTENANCE", &DieMaschine::enteredMaintenance},
        {"entered.CHECKS_DELAY", &DieMaschine::onChecksDelay},
        {"entered.CONFIG_ORDER", &DieMaschine::enteredConfigOrder},
        {"entered.MENU_BROWSING", &DieMaschine::enteredMenuBrowsing},
        {"exited.MENU_BROWSING", &DieMaschine::exitedMenuBrowsing},
        {"entered.PREF_PRINT", &DieMaschine::enteredPrefPrint},
        {"entered.PREF_PRINT_CANCEL", &DieMaschine::enteredPrefPrintCancel},
        {"entered.PAYMENT_SELECTION", &DieMaschine::enteredPaymentSelection},
        {"entered.EXT_PROC", &DieMaschine::enteredExtPProc},
        {"exited.TRY_FIX", &DieMaschine::onTryFixLeft},
        {"entered.AUTH_INIT", &DieMaschine::enteredExtPAuthInit},
        {"exited.AUTH_INIT", &DieMaschine::exitedExtPAuthInit},
        {"entered.AUTH_PROC", &DieMaschine::enteredExtPAuthProc},
        {"entered.AUTH_ERR", &DieMaschine::onAuthErr},
        {"entered.SNAFU", &DieMaschine::enteredSnafu},
        {"entered.ERROR", &DieMaschine::onError},
        {"entered.EXTERNAL_SUCCESS", &DieMaschine::externalSuccess},
        {"entered.EXTERNAL_CANCEL", &DieMaschine::externalCancel},
        {"entered.PLACING_ORDER", &DieMaschine::enteredPlacing},
    };
    for (const auto &[event, reaction] : reactions)
        connectToEvent(event, this, reaction);

    // Each page of the payment gives the guest the whole time again.
    connectToEvent("entered", this, [this](const QScxmlEvent &) {
        if (awaitsChoiceOfPayment(*this))
            m_resetTimer.start();
    });
}

// These run once the chart has come to a state or left it.
void DieMaschine::connectStates()
{
    const std::pair<const char *, void (DieMaschine::*)()> entries[] = {
        {"DISABLED", &DieMaschine::onDisabled},
        {"CONFIG_ORDER", &DieMaschine::onPageWithoutWarning},
        {"INPUT", &DieMaschine::onPageWithoutWarning},
        {"REFUND_FIN", &DieMaschine::onPageWithoutWarning},
        {"MENU_BROWSING", &DieMaschine::onMenuBrowsing},
        {"PROCESSING_PAYMENT", &DieMaschine::onProcessingPayment},
        {"TRY_FIX", &DieMaschine::onTryFix},
        {"COMMIT_ERROR", &DieMaschine::onCommitError},
        {"FISCAL_ERROR", &DieMaschine::onFiscalError},
        {"PRINTING_ORDER", &DieMaschine::onPrintingOrder},
        {"BAKED", &DieMaschine::onBaked},
    };
    for (const auto &[state, reaction] : entries)
        connectToState(state, this, onEntry(this, reaction));
    connectToState("MENU_BROWSING", this, onExit(this, &DieMaschine::onMenuLeft));
    connectToState("BAKED", this, onExit(this, &DieMaschine::resetFinalScreen));
    connectToState("EXT_PROC", this, onEntry(&m_heldPaymentTimer, qOverload<>(&PatientTimer::start)));
    connectToState("COMMIT", this, onEntry(&m_refundReportTimer, qOverload<>(&PatientTimer::start)));
}

void DieMaschine::logActiveStates()
{
    qCInfo(MACHINE, "[Machine log] ACTIVE: %s", qUtf8Printable(activeStateNames(true).join(QLatin1String(", "))));
}

bool DieMaschine::isVisitOver() const
{
    return isActive("IDLE") || isActive("MAINTENANCE") || isActive("CHECKS_DELAY") || isActive("DISABLED")
        || isActive("ERROR");
}

void DieMaschine::onError()
{
    // Clearing the guest also forgets that the receipt has to be cancelled.
    if (m_model->prefiscal() && m_model->receiptFiscalized())
        m_model->update_pendingReceipt(true);
    emit clearGuest();
}

void DieMaschine::onCommitError()
{
    if (m_model->scenarioBuy()) {
        emit enteredCommitErrorBuy();
    } else {
        emit enteredCommitErrorRefund();
        emit refundError(QStringLiteral("Refund placing error"));
    }
}

void DieMaschine::onFiscalError()
{
    if (m_model->scenarioBuy()) {
        emit enteredFiscalErrorBuy();
    } else {
        emit enteredFiscalErrorRefund();
        emit refundError(QStringLiteral("Couldn't print or fiscalize refund"));
    }
}

void DieMaschine::onPageWithoutWarning()
{
    m_resetTimer.start();
}

void DieMaschine::onMenuBrowsing()
{
    m_resetTimer.start();
    startWarning();
}

void DieMaschine::onMenuLeft()
{
    m_resetTimer.stop();
    m_sessionWarnTimer.stop();
}

void DieMaschine::startWarning()
{
    if (m_sessionWarnTimer.interval() != 0 && m_sessionWarnTimer.interval() != m_resetTimer.interval())
        m_sessionWarnTimer.start();
}

void DieMaschine::restartResetTimer()
{
    if (isActive("MENU_BROWSING"))
        onMenuBrowsing();
    else if (isActive("CONFIG_ORDER") || isActive("INPUT") || isActive("REFUND_FIN") || awaitsChoiceOfPayment(*this))
        m_resetTimer.start();
}

void DieMaschine::onResetTimeout()
{
    if (isActive("CONFIG_ORDER") || isActive("MENU_BROWSING") || isActive("REFUND_FIN")) {
        submitEvent("TO_IDLE");
    } else if (isActive("INPUT")) {
        // The refund goes on waiting for its code, but neither the shift nor an update may wait with it.
        if (m_model->conditionIdleToMaintenance())
            submitEvent("TO_IDLE");
        else
            m_resetTimer.start();
    } else if (awaitsChoiceOfPayment(*this)) {
        // The next one at the kiosk could spend the points of the guest who has walked away.
        if (isActive("LOYALTY_STATE")) // has no way of its own to IDLE
            submitEvent("TO_PAYMENT");
        submitEvent("TO_HOMEPAGE");
    }
}

void DieMaschine::validationFinished(bool value)
{
    m_model->validationFinished(value);
    emit validatedRefundCode(value);
}

void DieMaschine::onRefundValidationFailure()
{
    submitEvent("CANCEL_REFUND");
    emit refundError(QStringLiteral("Wrong code, too many attempts"));
}

void DieMaschine::commitSuccess()
{
    if (isActive("COMMIT"))
        submitEvent("COMMIT.SUCCESS");
}
