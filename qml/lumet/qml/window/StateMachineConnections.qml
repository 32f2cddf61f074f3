import QtQuick 2.15
import QtScxml 5.15

// What the screens make of the two charts' events.
// A handler runs when its event is submitted: within "entered.X" and "exited.X" the chart is in X, and an answer of the
// back office has not moved the loyalty chart yet.
Item {
    id: root

    required property PopupStage stage
    required property WelcomeFlow welcome
    required property ShoppingFlow shopping
    required property ProductFlow products
    required property PaymentFlow payment
    required property TerminalFlow terminal
    required property OutcomeFlow outcome
    required property RefundFlow refund
    required property LoyaltyFlow loyalty

    signal choosingEnded()
    signal visitEnded(Item page)

    component Connection: EventConnection { stateMachine: machine }
    component LoyaltyConnection: EventConnection { stateMachine: loyaltyMachine }

    Connection {
        events: ["entered.MAINTENANCE", "entered.DISABLED"]
        onOccurred: root.visitEnded(root.welcome.maintenancePage)
    }

    Connection {
        events: ["entered.IDLE"]
        onOccurred: root.visitEnded(root.welcome.idlePage)
    }

    Connection {
        events: ["entered.CONFIG_ORDER"]
        onOccurred: root.welcome.askOrderType()
    }

    Connection {
        events: ["entered.MENU_BROWSING"]
        onOccurred: {
            root.stage.show(null)
            root.shopping.showFirstPage()
            root.products.openScannedDishPage()
        }
    }

    Connection {
        events: ["exited.MENU_BROWSING"]
        onOccurred: root.choosingEnded()
    }

    Connection {
        events: ["entered.LOYALTY_STATE"]
        onOccurred: root.payment.offerPoints()
    }

    Connection {
        events: ["entered.PAYMENT_SELECTION"]
        onOccurred: root.payment.offerPayments()
    }

    Connection {
        events: ["entered.AUTH_ERR"]
        onOccurred: root.payment.showAuthorisationError()
    }

    Connection {
        events: ["entered.EXT_CONF"]
        onOccurred: root.payment.showHeldPayment()
    }

    Connection {
        events: ["entered.EXT_ERR"]
        onOccurred: root.payment.showHeldPaymentError()
    }

    Connection {
        events: ["entered.PREF_PRINT"]
        onOccurred: root.outcome.showPrinting("printing")
    }

    Connection {
        events: ["entered.PROCESSING_PAYMENT"]
        onOccurred: root.terminal.showTerminal(storage.basket.remainingSum > 0 && !machine.getPreorder)
    }

    Connection {
        events: ["entered.TRY_FIX"]
        onOccurred: root.terminal.offerRetry()
    }

    Connection {
        events: ["exited.TRY_FIX"]
        onOccurred: root.terminal.withdrawRetry()
    }

    Connection {
        events: ["entered.TERMINAL_ERROR"]
        onOccurred: root.refund.isUnderWay ? root.refund.showResult() : root.terminal.showFailure()
    }

    Connection {
        events: ["entered.PRINTING_ORDER"]
        onOccurred: root.outcome.showOrderNumber(false)
    }

    Connection {
        events: ["entered.SNAFU"]
        onOccurred: root.outcome.showTotalFailure()
    }

    Connection {
        events: ["entered.TERMINAL_INT"]
        onOccurred: root.terminal.showTerminal(true)
    }

    LoyaltyConnection {
        events: ["loyalty.ui.login"]
        onOccurred: root.loyalty.dialogue.showScanned()
    }

    LoyaltyConnection {
        events: ["entered.loyalty.ui.configure"]
        onOccurred: root.loyalty.askAccount()
    }

    LoyaltyConnection {
        events: ["entered.loyalty.ui.register"]
        onOccurred: root.loyalty.askRegistration()
    }

    LoyaltyConnection {
        events: ["loyalty.check.not_found", "loyalty.check.error", "loyalty.identify.error"]
        onOccurred: root.loyalty.showRefusal(false)
    }

    LoyaltyConnection {
        events: ["loyalty.check.register_card"]
        onOccurred: root.loyalty.showRefusal(true)
    }

    LoyaltyConnection {
        events: ["loyalty.identify.unverified", "loyalty.identify.verified"]
        onOccurred: root.loyalty.showSuccess()
    }

    LoyaltyConnection {
        events: ["loyalty.register.error"]
        onOccurred: root.loyalty.dialogue.refuseDetails()
    }

    LoyaltyConnection {
        events: ["loyalty.request.success"]
        onOccurred: root.loyalty.dialogue.askCode()
    }

    LoyaltyConnection {
        events: ["loyalty.request.error"]
        onOccurred: root.loyalty.dialogue.showUnsentCode()
    }

    LoyaltyConnection {
        events: ["loyalty.verify.wrong"]
        onOccurred: root.loyalty.dialogue.state = "pushConfirmationError"
    }

    LoyaltyConnection {
        events: ["loyalty.verify.error"]
        onOccurred: root.loyalty.dialogue.missAnswer()
    }

    LoyaltyConnection {
        events: ["loyalty.verify.success"]
        onOccurred: root.loyalty.dialogue.acceptCode()
    }
}
