import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."

// What the chart's events and signals do on the screen.
Item {
    id: root

    required property WelcomeFlow welcome
    required property ShoppingFlow shopping
    required property ProductFlow products
    required property Dialogues dialogues
    required property PaymentFlow payment
    required property OutcomeFlow outcome
    required property RefundFlow refund

    readonly property var reactions: ({
        "entered.DISABLED": () => visitEnded(welcome.maintenancePage),
        "entered.MAINTENANCE": () => visitEnded(welcome.maintenancePage),
        "entered.IDLE": () => visitEnded(welcome.idleScreen),
        "entered.CONFIG_ORDER": () => welcome.askOrderType(),
        "entered.MENU_BROWSING": () => {
            shopping.show()
            if (products.scannedDishWaits)
                products.openScannedDish()
        },
        "exited.MENU_BROWSING": () => menuLeft(),

        // The theme has no loyalty step.
        "entered.LOYALTY_STATE": () => machine.LOYALTY_STATE && machine.toPaymentPhase(),
        "entered.PAYMENT_SELECTION": () => Payments.isChoosing() && payment.offerPayments(),
        "entered.PROCESSING_PAYMENT": () => storage.basket.remainingSum > 0 && payment.showTerminal(),
        // Later, when the chart has taken what was already waiting.
        "entered.TRY_FIX": () => Qt.callLater(payment.showCardFailure),
        "entered.EXT_CONF": () => payment.showQrCode(),
        "entered.EXT_ERR": () => failHeldPayment(),
        "entered.PLACING_ORDER": () => {
            payment.dismiss()
            dialogues.dismiss()
        },
        "entered.PRINTING_ORDER": () => {
            console.debug(LogCatTavrin.complog, "ORDER NUMBER IS ", core.currentOrderNumber)
            outcome.showOrderNumber()
        },

        "entered.TERMINAL_ERROR": () => outcome.showTerminalError(),
        "entered.FISCAL_ERROR": () => outcome.showFiscalError(),
        "entered.COMMIT_ERROR": () => outcome.showCommitError(),
        "entered.SNAFU": () => outcome.showSnafu(),

        "entered.TERMINAL_INT": () => payment.showTerminal(),
        "entered.COMMIT": () => refund.showWaiting()
    })

    signal visitEnded(Item page)
    signal menuLeft()

    // The chart also ends the held payment of a guest who has left in this way.
    function failHeldPayment() {
        if (machine.EXT_PAY)
            payment.showFailure()
    }

    Base.ChartEvent {
        events: Object.keys(root.reactions)
        onOccurred: if (event.name in root.reactions) root.reactions[event.name]()
    }

    Connections {
        target: machine
        function onUserSessionAboutToEnd() { root.dialogues.askToQuit() }
        function onEnteredExtPAuthErr() { root.failHeldPayment() }
        function onEnteredPrinting() {
            console.debug(LogCatTavrin.complog, "Order number is ", core.currentOrderNumber)
        }
        function onPlacingErrorPrintSuccess() { root.outcome.showReceiptForCashier() }
        function onValidatedRefundCode(isSuccess) { if (!isSuccess) root.refund.refuseCode() }
        // A declined card needs no repair, and the chart says so before its event of entering has arrived.
        function onTryFix() { root.payment.terminalIsFixed = false }
        function onFixed() {
            root.payment.terminalIsFixed = true
            console.debug(LogCatTavrin.complog, "stack.currentItem `%1` fixedPage `%2`"
                          .arg(String(root.payment.stack.currentItem)).arg(String(root.payment.paymentErrorPage)))
        }
    }

    Connections {
        target: storage
        function onActiveDishCreated() {
            root.dialogues.dismiss()
            root.products.openScannedDish()
        }
    }
}
