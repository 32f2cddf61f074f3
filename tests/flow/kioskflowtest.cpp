/*
 * Drives a Kiosk through scripted visits and checks the state it reports after each step. A script
 * is one string: begin() starts a fresh kiosk in the wanted mode, and walk() performs the steps in
 * order. One table tells visits to their end or up to the point of interest. The other, waysOut,
 * brings the kiosk into a given state and checks what can end it, and knowsEveryState() compares
 * that same table with the state names the kiosk gives.
 */
#include "kiosk.h"

#include <QTest>

/// Whole visits, from the idle screen and back to it.
class KioskFlowTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void init();
    void walksWholeVisits_data();
    void walksWholeVisits();
    void leadsOutOfEveryState_data();
    void leadsOutOfEveryState();
    void knowsEveryState();

private:
    void begin(const QByteArray &mode = {});
    void walk(const QString &steps);

    std::unique_ptr<Kiosk> m_kiosk;
};

// Each step of a visit names what happens, joined by "+" when it happens at once, and the state that it leads to.
static const QString toPayment
    = "START MENU_BROWSING, toPaymentPhase LOYALTY_STATE, toPaymentPhase PAYMENT_SELECTION, ";
// Strings at file level are built from top to bottom, so a route has to stand below those it is
// made of. The comma and blank at its end let further steps follow; walk() skips the empty part
// when none do.
static const QString toCard = toPayment + "toProcessing PROCESSING_PAYMENT, ";
static const QString toHeldPayment = toPayment + "authExtPayments(true) EXT_PAY, ";
// The kiosk goes on reporting EXT_PAY while it moves between the inner states of this payment.
// Only waysOut tells them apart, by isActive().
static const QString toGiftCard = toHeldPayment + "TO_PROC EXT_PAY, afterAuthExtPayments(false) EXT_PAY, ";
static const QString toReceipt = "START MENU_BROWSING, toPaymentPhase LOYALTY_STATE, "
                                 "toPaymentPhase PAYMENT_SELECTION.PREF, toPrefiscalPrinting PREF_PRINT, ";
static const QString toRefund = "TO_REFUND INPUT, validationFinished(true) TERMINAL_INT, ";
static const QString toPlacing = "paymentSuccess PLACING_ORDER, ";
static const QString toNumber = "placingSuccess PRINTING_ORDER, printSuccess BAKED, ";

void KioskFlowTest::initTestCase()
{
    QLoggingCategory::setFilterRules("zet.*.debug=false\nzet.*.info=false");
}

void KioskFlowTest::init()
{
    // Qt Test calls this before each row of a table too, so no visit starts with what another left
    // behind.
    m_kiosk = std::make_unique<Kiosk>();
}

/// Starts the kiosk in the mode of that flag.
void KioskFlowTest::begin(const QByteArray &mode)
{
    // The flag is set before start(). A mode without a matching update_ method fails here, because
    // invokeMethod() then returns false.
    if (!mode.isEmpty())
        QVERIFY(QMetaObject::invokeMethod(m_kiosk->model(), "update_" + mode, Q_ARG(bool, true)));
    m_kiosk->start();
    QTRY_COMPARE(m_kiosk->state(), "IDLE");
}

void KioskFlowTest::walk(const QString &steps)
{
    // The first blank parts the actions from the expected state, so an action must contain neither
    // a blank nor a plus sign. The step toExternalSuccess+paymentsComplete PLACING_ORDER gives two
    // actions in that order and one state to compare. An empty script leaves the kiosk where it
    // is.
    for (const QString &step : steps.split(", ", Qt::SkipEmptyParts)) {
        for (const QString &action : step.section(' ', 0, 0).split('+'))
            m_kiosk->perform(action);
        // QTRY_COMPARE passes at once when the state already fits. In a step that expects no
        // change, such as paymentFixed TRY_FIX, a wrong transition still waiting in the event
        // queue would otherwise go unseen.
        QCoreApplication::processEvents();
        QTRY_COMPARE(m_kiosk->state(), step.section(' ', 1));
    }
}

void KioskFlowTest::walksWholeVisits_data()
{
    struct Visit {
        const char *name;
        QString steps;
        const char *mode = "";
    };
    // A link lost or a shift closed while paying doesn't break the visit off: it shows when
    // showReceiptTimer ends the visit in CHECKS_DELAY or DISABLED instead of IDLE. After four
    // wrong refund codes even a right one leads to REFUND_FIN, not to TERMINAL_INT.
    const Visit visits[] = {
        {"card", toCard + toPlacing + toNumber + "showReceiptTimer IDLE"},
        {"order type first", "START CONFIG_ORDER, " + toPayment + "TO_HOMEPAGE IDLE", "showOrderConfig"},
        {"preorder", "START MENU_BROWSING, paymentsComplete PLACING_ORDER, " + toNumber + "showReceiptTimer IDLE",
         "preorder"},

        {"declined, then paid", toCard + "paymentFail TRY_FIX, paymentRetry PROCESSING_PAYMENT, " + toPlacing},
        {"declined, guest gone", toCard + "paymentFail TRY_FIX, tryFixTimer IDLE"},
        {"terminal repaired", toCard + "paymentError TRY_FIX, paymentFixed TRY_FIX, tryFixTimer IDLE"},
        {"terminal broken", toCard + "paymentError TRY_FIX, tryFixTimer TERMINAL_ERROR, afterErrorTimer IDLE"},

        {"gift card for all", toGiftCard + "toExternalSuccess+paymentsComplete PLACING_ORDER, " + toNumber},
        {"gift card for a part",
         toGiftCard + "toExternalSuccess+toPaymentSelect PAYMENT_SELECTION, toProcessing PROCESSING_PAYMENT"},
        {"gift card refused",
         toGiftCard + "onExtPaymentError EXT_PAY, toExternalCancel PAYMENT_SELECTION, TO_HOMEPAGE IDLE"},

        {"receipt first", toReceipt + "toProcessing PROCESSING_PAYMENT, " + toPlacing + toNumber, "prefiscal"},
        {"receipt first, then cancelled",
         toReceipt
             + "toProcessing PROCESSING_PAYMENT, paymentFail TRY_FIX, toPaymentSelect PREF_PRINT_CANCEL, "
               "doProceed PAYMENT_SELECTION.PREF, TO_HOMEPAGE IDLE",
         "prefiscal"},

        {"order not placed",
         toCard + toPlacing + "placingTimer COMMIT_ERROR, printErrorArgless SNAFU, afterErrorTimer IDLE"},
        {"receipt not printed",
         toCard + toPlacing + "placingSuccess PRINTING_ORDER, printErrorArgless FISCAL_ERROR, afterErrorTimer IDLE"},

        {"refund", toRefund + "terminalSuccess FISCAL, fiscalSuccess COMMIT, commitSuccess REFUND_FIN, TO_IDLE IDLE"},
        {"refund, wrong codes",
         "TO_REFUND INPUT, " + QString("validationFinished(false) INPUT, ").repeated(4)
             + "validationFinished(true) REFUND_FIN, TO_IDLE IDLE"},
        {"refund not printed",
         toRefund + "terminalSuccess FISCAL, printErrorArgless FISCAL_ERROR, afterErrorTimer IDLE"},

        {"link lost in the menu",
         "START MENU_BROWSING, setConnected(false) CHECKS_DELAY, setConnected(true)+NEXT IDLE"},
        {"shift closed before the menu",
         "START CONFIG_ORDER, onServerSessionChanged(false) DISABLED, onServerSessionChanged(true) IDLE",
         "showOrderConfig"},
        {"link lost while paying",
         toCard + "setConnected(false) PROCESSING_PAYMENT, " + toPlacing + toNumber
             + "showReceiptTimer CHECKS_DELAY, setConnected(true)+NEXT IDLE"},
        {"shift closed while paying",
         toCard + "onServerSessionChanged(false) PROCESSING_PAYMENT, " + toPlacing + toNumber
             + "showReceiptTimer DISABLED, onServerSessionChanged(true) IDLE"},
    };

    // Values must follow the columns in order and type. A bare character pointer would be stored
    // as a QString, which doesn't fit the QByteArray column, hence the conversion.
    QTest::addColumn<QByteArray>("mode");
    QTest::addColumn<QString>("steps");
    for (const Visit &visit : visits)
        QTest::newRow(visit.name) << QByteArray(visit.mode) << visit.steps;
}

void KioskFlowTest::walksWholeVisits()
{
    QFETCH(QByteArray, mode);
    QFETCH(QString, steps);

    begin(mode);
    walk(steps);
}

/// Who can end a state when the rest of the world falls silent: a time limit, the guest by what the screen offers
/// there, or nobody.
struct WayOut {
    // Names the data row as well, and may be an inner state such as AUTH_PROC.
    const char *state;
    QString visit;
    // The word time means a limit, other text is an action to perform, and an empty string means
    // that the state must hold.
    const char *wayOut;
    const char *mode = "";
};
// The row PAYMENT_SELECTION.PREF takes sections 0 to 2 of toReceipt, its first three steps, and so
// stops just before toPrefiscalPrinting.
static const WayOut waysOut[] = {
    {"IDLE", "", "START"},
    {"CONFIG_ORDER", "START CONFIG_ORDER", "time", "showOrderConfig"},
    {"MENU_BROWSING", "START MENU_BROWSING", "time"},
    {"LOYALTY_STATE", "START MENU_BROWSING, toPaymentPhase LOYALTY_STATE", "time"},
    {"PAYMENT_SELECTION", toPayment, "time"},
    {"PROCESSING_PAYMENT", toCard, ""},
    {"TRY_FIX", toCard + "paymentError TRY_FIX", "time"},
    {"TERMINAL_ERROR", toCard + "paymentError TRY_FIX, paymentUnfixable TERMINAL_ERROR", "time"},
    {"PLACING_ORDER", toCard + toPlacing, "time"},
    {"COMMIT_ERROR", toCard + toPlacing + "placingError COMMIT_ERROR", "time"},
    {"SNAFU", toCard + toPlacing + "placingError COMMIT_ERROR, printErrorArgless SNAFU", "time"},
    {"PRINTING_ORDER", toCard + toPlacing + "placingSuccess PRINTING_ORDER", ""},
    {"FISCAL_ERROR", toCard + toPlacing + "placingSuccess PRINTING_ORDER, printErrorArgless FISCAL_ERROR", "time"},
    {"BAKED", toCard + toPlacing + toNumber, "time"},

    {"EXT_PAY", toHeldPayment + "TO_PROC EXT_PAY", "time"},
    {"AUTH_INIT", toHeldPayment, "time"},
    {"AUTH_PROC", toHeldPayment + "TO_PROC EXT_PAY", "time"},
    {"AUTH_ERR", toHeldPayment + "TO_PROC EXT_PAY, authError EXT_PAY", "time"},
    {"EXT_CONF", toHeldPayment + "TO_PROC EXT_PAY, afterAuthExtPayments(true) EXT_PAY", "time"},
    {"EXT_PROC", toGiftCard, "time"},
    {"EXT_ERR", toGiftCard + "onExtPaymentError EXT_PAY", "time"},

    {"PAYMENT_SELECTION.PREF", toReceipt.section(", ", 0, 2), "time", "prefiscal"},
    {"PREF_PRINT", toReceipt, "", "prefiscal"},
    {"PREF_PRINT_CANCEL",
     toReceipt + "toProcessing PROCESSING_PAYMENT, paymentFail TRY_FIX, toPaymentSelect PREF_PRINT_CANCEL", "",
     "prefiscal"},

    {"INPUT", "TO_REFUND INPUT", "CANCEL_REFUND"},
    {"TERMINAL_INT", toRefund, ""},
    {"FISCAL", toRefund + "terminalSuccess FISCAL", ""},
    {"COMMIT", toRefund + "terminalSuccess FISCAL, fiscalSuccess COMMIT", "time"},
    {"REFUND_FIN", toRefund + "terminalSuccess FISCAL, fiscalSuccess COMMIT, commitSuccess REFUND_FIN", "time"},

    {"MAINTENANCE", "setMenuPending(true)+toNextFromIdle MAINTENANCE", "time"},
    {"CHECKS_DELAY", "setConnected(false) CHECKS_DELAY", "time"},
    {"DISABLED", "onServerSessionChanged(false) DISABLED", ""},
};

void KioskFlowTest::leadsOutOfEveryState_data()
{
    QTest::addColumn<QByteArray>("mode");
    QTest::addColumn<QString>("visit");
    QTest::addColumn<QString>("wayOut");
    for (const WayOut &row : waysOut)
        QTest::newRow(row.state) << QByteArray(row.mode) << row.visit << QString(row.wayOut);
}

void KioskFlowTest::leadsOutOfEveryState()
{
    QFETCH(QByteArray, mode);
    QFETCH(QString, visit);
    QFETCH(QString, wayOut);
    const QString state = QTest::currentDataTag();

    begin(mode);
    // Leaves the menu update unanswered, so that the MAINTENANCE row, which makes a menu pending,
    // can still be found in that state.
    m_kiosk->silent = {"menuUpdateProcessing"};
    walk(visit);
    // A script that missed its state would otherwise count as having left it, and a time row would
    // pass for nothing.
    QVERIFY(m_kiosk->isActive(state));

    const auto left = [&] { return !m_kiosk->isActive(state); };
    // Running timers fire on the next pass of the event loop, which spares the test their real
    // length. Idle ones stay idle, because a limit that isn't running here must not be what ends
    // the state.
    for (QTimer *timer : m_kiosk->findChildren<QTimer *>()) {
        if (timer->isActive())
            timer->start(0);
    }
    // The chart itself keeps the delay between two checks.
    QCOMPARE(QTest::qWaitFor(left, wayOut == "time" ? 30000 : 50), wayOut == "time");
    // By now the state has held for 50 ms with its running timers fired. INPUT, for example, must
    // survive that and then give way to CANCEL_REFUND.
    if (wayOut != "time" && !wayOut.isEmpty()) {
        m_kiosk->perform(wayOut);
        QTRY_VERIFY(left());
    }
}

void KioskFlowTest::knowsEveryState()
{
    QSet<QString> states{"EXTERNAL_IDLE", "EXTERNAL_CANCEL", "EXTERNAL_SUCCESS"}; // at rest, or passing by
    for (const WayOut &row : waysOut)
        states.insert(row.state);
    // Comparing whole sets works both ways: a new state without a row fails, and so does a row
    // whose state is gone from the chart.
    const QStringList all = m_kiosk->stateNames();
    QCOMPARE(states, QSet<QString>(all.begin(), all.end()));
}

QTEST_GUILESS_MAIN(KioskFlowTest)
#include "kioskflowtest.moc"
