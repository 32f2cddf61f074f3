import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../pages"
import "../views"

// The choice of payment, the card terminal and the QR code.
Base.VisitFlow {
    id: root

    // Not bound: the pages are still seen when the payment has brought the rest down to nothing.
    property real sumToPay: 0

    function offerPayments() {
        sumToPay = storage.basket.remainingSum
        if (sumToPay <= 0) {
            Payments.passWithoutPayment()
        } else if (paymentSelectionPage.offersQrCode) {
            paymentSelectionPage.isLocked = false
            stack.moveTo(paymentSelectionPage)
        } else {
            choose("card")
        }
    }

    // The page stays until the bank or the printer has answered, and a second choice would strand the chart.
    function choose(type) {
        paymentSelectionPage.isLocked = true
        Payments.choose(type)
    }

    // Not when the guest only has to be told a new sum.
    function showCardFailure() {
        if (machine.isActive("TRY_FIX"))
            stack.moveTo(paymentErrorPage)
    }

    // Shows nothing for the payment of a guest who has left.
    function showForQrPayment(page) {
        if (machine.EXT_PAY)
            stack.moveTo(page)
    }

    Base.PageShelf {
        PaymentSelectionPage {
            id: paymentSelectionPage
            objectName: "paymentSelectionPage"
            sum: root.sumToPay
            onCreditCardClicked: root.choose("card")
            onQrCodeClicked: root.choose("sbp")
            onBack: Payments.isChoosing() ? machine.submitEvent("TO_MENU_BROWSING") : machine.callOffExtPayment()
        }

        PaymentPage {
            id: paymentPage
            objectName: "paymentPage"
            sum: root.sumToPay
            awaitsDevice: machine.TRY_FIX
        }

        PaymentErrorPage {
            id: paymentErrorPage
            objectName: "paymentErrorPage"
            onCancelClicked: quitDrawer.open()
            onRetryClicked: machine.paymentRetry()
        }

        QrCodePaymentPage {
            id: qrCodePaymentPage
            objectName: "qrCodePaymentPage"
            sum: root.sumToPay
            onVisibleChanged: visible ? startTimer() : reset()
        }

        PaymentErrorPage {
            id: qrErrorPage
            objectName: "qrErrorPage"
            awaitsDevice: machine.PREF_PRINT_CANCEL
            onRetryClicked: machine.toExternalCancel()
            onCancelClicked: quitDrawer.open()
        }
    }

    QuitDrawer {
        id: quitDrawer
        objectName: "quitDrawer"
        width: root.width
        onOpening: machine.restartFixMeTimer()
        onConfirmed: root.stack.currentItem === qrErrorPage ? Payments.giveUpOrderAtQrCode() : machine.paymentRefuse()
    }

    // The question belongs to the page behind it.
    Connections {
        target: root.stack
        function onCurrentItemChanged() { quitDrawer.closeAtOnce() }
    }

    // The back office may still change its prices while the guest chooses.
    Connections {
        target: storage.basket
        function onRemainingSumChanged() {
            if (Payments.isChoosing())
                root.sumToPay = storage.basket.remainingSum
        }
    }

    // The theme has no loyalty step.
    Base.ChartEvent {
        events: ["entered.LOYALTY_STATE"]
        onOccurred: if (machine.LOYALTY_STATE) machine.toPaymentPhase()
    }

    Base.ChartEvent {
        events: ["entered.PAYMENT_SELECTION"]
        onOccurred: if (Payments.isChoosing()) root.offerPayments()
    }

    Base.ChartEvent {
        events: ["entered.PROCESSING_PAYMENT"]
        onOccurred: if (root.sumToPay > 0 && machine.PROCESSING_PAYMENT) root.stack.moveTo(paymentPage)
    }

    Base.ChartEvent {
        events: ["entered.EXT_PROC"]
        onOccurred: root.showForQrPayment(qrCodePaymentPage)
    }

    Base.ChartEvent {
        events: ["entered.EXT_ERR"]
        onOccurred: root.showForQrPayment(qrErrorPage)
    }

    Connections {
        target: machine
        function onEnteredExtPAuthErr() { root.showForQrPayment(qrErrorPage) }
        // Later, when the chart has taken what was already waiting.
        function onFixed() { Qt.callLater(root.showCardFailure) }
    }
}
