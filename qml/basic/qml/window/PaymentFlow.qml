import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../pages"

// The choice of payment, and the payments that the back office holds: points and the QR code.
Base.VisitFlow {
    id: root

    required property LoyaltyFlow loyalty
    required property QuitQuestion quitQuestion

    function reset() {
        receiptChoice.forget()
        makeInteractive()
    }

    function makeInteractive() {
        for (const page of [paymentSelectionPage, loyaltyPayingPage, loyaltyPayingErrorPage, qrCodePaymentErrorPage])
            page.isInteractive = true
    }

    function offerPayments() {
        makeInteractive()
        if (storage.basket.remainingSum <= 0) {
            Payments.passWithoutPayment()
        } else if (Payments.offersChoice()) {
            stack.moveTo(paymentSelectionPage)
        } else {
            Payments.choose("card")
        }
    }

    // Shows nothing for a payment of a guest who has left.
    function showForHeldPayment(pointsPage, qrPage) {
        if (!machine.LOYALTY_STATE && !machine.EXT_PAY)
            return
        makeInteractive()
        stack.moveTo(customer.paymentType === "sbp" ? qrPage : pointsPage)
    }

    Base.PageShelf {
        PaymentSelectionPage {
            id: paymentSelectionPage
            objectName: "paymentSelectionPage"
            paymentFlag: receiptChoice.isSettled
            onVisibleChanged: if (visible) receiptChoice.preselect()
            onBack: root.quitQuestion.askUnlessEmpty(() => machine.submitEvent("TO_HOMEPAGE"))
            onSelectReceiptMethod: receiptChoice.show("checkSend")
            onSendCheckBoxDisabled: receiptChoice.show("printOffer")
            onPaymentTypeClicked: {
                isInteractive = false
                Payments.choose(type)
            }
        }

        LoyaltyPayingPage {
            id: loyaltyPayingPage
            objectName: "loyaltyPayingPage"
            onVisibleChanged: if (!visible) reset()
            onPayBonuses: Payments.payPoints(bonuses, pay => root.loyalty.confirmByCode(pay))
        }

        LoyaltyPayingErrorPage {
            id: loyaltyPayingErrorPage
            objectName: "loyaltyPayingErrorPage"
            onPayClicked: machine.toExternalCancel()
            onToIdleClicked: root.quitQuestion.askUnlessEmpty(Payments.giveUpOrderAtPoints)
            onRetryClicked: {
                machine.submitEvent("RETRY_EXT_P")
                loyaltyMachine.submitEvent("loyalty.ui.retry")
            }
        }

        ExternalPaymentAuthErrorPage {
            id: externalPaymentAuthErrorPage
            objectName: "externalPaymentAuthErrorPage"
            onPayClicked: machine.toExternalCancel()
            onToIdleClicked: root.quitQuestion.askUnlessEmpty(Payments.giveUpOrderAtPoints)
            onRetryClicked: Payments.retryAuthorisation()
        }

        QrCodePaymentPage {
            id: qrCodePaymentPage
            objectName: "qrCodePaymentPage"
            onVisibleChanged: visible ? startTimer() : reset()
        }

        QrCodePaymentErrorPage {
            id: qrCodePaymentErrorPage
            objectName: "qrCodePaymentErrorPage"
            onTryAgainClicked: machine.toExternalCancel()
            onCancelClicked: root.quitQuestion.askUnlessEmpty(Payments.giveUpOrderAtQrCode)
        }
    }

    ReceiptChoice {
        id: receiptChoice
        blurItemId: root.stack
        checkbox: paymentSelectionPage.sendCheckbox
    }

    Base.ChartEvent {
        events: ["entered.LOYALTY_STATE"]
        onOccurred: {
            if (machine.LOYALTY_STATE)
                Payments.offerPoints(root.loyalty.loyaltyIdentified && !root.loyalty.identifiesByApp)
        }
    }

    Base.ChartEvent {
        events: ["entered.PAYMENT_SELECTION"]
        onOccurred: if (Payments.isChoosing()) root.offerPayments()
    }

    Base.ChartEvent {
        events: ["entered.EXT_CONF"]
        onOccurred: {
            // Not bound: the page is still seen when the payment has brought the rest down to nothing.
            qrCodePaymentPage.amount = storage.basket.remainingSum
            root.showForHeldPayment(loyaltyPayingPage, qrCodePaymentPage)
        }
    }

    Base.ChartEvent {
        events: ["entered.EXT_ERR"]
        onOccurred: root.showForHeldPayment(loyaltyPayingErrorPage, qrCodePaymentErrorPage)
    }

    Connections {
        target: machine
        function onEnteredExtPAuthErr() { root.showForHeldPayment(externalPaymentAuthErrorPage, qrCodePaymentErrorPage) }
    }

    Connections {
        target: core
        function onExternalPaymentSuccess() { machine.toProcessing() }
    }

    Connections {
        target: root.loyalty
        function onCodeAbandoned() { loyaltyPayingPage.isInteractive = true }
    }
}
