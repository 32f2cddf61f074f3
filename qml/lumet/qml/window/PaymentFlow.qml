import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../popups"

// The choice of payment, and the payments that the back office holds: points and the QR code.
Layer {
    id: root

    required property PopupStage stage
    required property LoyaltyFlow loyalty
    required property QuitQuestion quitQuestion

    function offerPoints() {
        Payments.offerPoints(loyalty.hasAccount)
    }

    // A preorder comes here from its points, and the rest is paid at the cash desk.
    function offerPayments() {
        if (machine.getPreorder && !storage.basket.isEmpty) {
            stage.show(null)
            machine.paymentsComplete()
        } else if (storage.basket.remainingSum <= 0) {
            Payments.passWithoutPayment()
        } else if (Payments.offersChoice()) {
            presetReceipt()
            show(paymentSelectionPage)
        } else {
            Payments.choose("card")
        }
    }

    function presetReceipt() {
        const allows = method => settings.allowedReceiptDeliveryMethods.includes(method)
        const bySms = allows("sms") && customer.customerPhone !== ""
        if (bySms || allows("email") && customer.customerEmail !== "") {
            customer.receiptDeliveryAddress = bySms ? customer.customerPhone : customer.customerEmail
            customer.receiptDeliveryMethod = bySms ? ReceiptDeliveryType.Sms : ReceiptDeliveryType.Email
        }
    }

    function showHeldPayment() {
        // Not bound: the popup is still seen when the payment has brought the rest down to nothing.
        qrCodePaymentPage.amount = storage.basket.remainingSum
        showForHeldPayment(loyaltyPaymentPage, qrCodePaymentPage)
    }

    function showHeldPaymentError() {
        showForHeldPayment(loyaltyPaymentErrorPage, qrCodePaymentErrorPage)
    }

    function showAuthorisationError() {
        showForHeldPayment(externalPaymentAuthErrorPage, qrCodePaymentErrorPage)
    }

    // Shows nothing for a payment of a guest who has left.
    function showForHeldPayment(pointsPopup, qrPopup) {
        if (machine.LOYALTY_STATE || machine.EXT_PAY)
            show(customer.paymentType === "sbp" ? qrPopup : pointsPopup)
    }

    function show(popup) {
        if (popup !== qrCodePaymentPage)
            popup.isInteractive = true
        stage.show(popup)
    }

    function payPoints(points) {
        stage.show(null)
        Payments.payPoints(points, pay => loyalty.dialogue.confirmByCode(pay))
    }

    // A code that could not be sent has left the loyalty chart in its error state.
    function leavePointsError(event) {
        machine.submitEvent(event)
        loyaltyMachine.submitEvent("loyalty.ui.retry")
    }

    MyPaymentSelectionPopup {
        id: paymentSelectionPage
        objectName: "paymentSelectionPage"
        onPaymentTypeClicked: Payments.choose(type)
        onBack: machine.submitEvent("TO_HOMEPAGE")
    }

    MyLoyaltyPaymentPopup {
        id: loyaltyPaymentPage
        objectName: "loyaltyPaymentPage"
        onPayBonuses: root.payPoints(bonuses)
        onBack: {
            root.stage.show(null)
            machine.toExternalCancel()
        }
    }

    LoyaltyPaymentErrorPopup {
        id: loyaltyPaymentErrorPage
        objectName: "loyaltyPaymentErrorPage"
        onRetryClicked: root.leavePointsError("RETRY_EXT_P")
        onPayClicked: root.leavePointsError("TO_EXT_CANCEL")
    }

    ExternalPaymentAuthErrorPopup {
        id: externalPaymentAuthErrorPage
        objectName: "externalPaymentAuthErrorPage"
        onPayClicked: machine.toExternalCancel()
        onRetryClicked: Payments.retryAuthorisation()
        onToIdleClicked: root.quitQuestion.giveUp(Payments.giveUpOrderAtPoints)
    }

    MyQrCodePaymentPopup {
        id: qrCodePaymentPage
        objectName: "qrCodePaymentPage"
    }

    QrCodePaymentErrorPopup {
        id: qrCodePaymentErrorPage
        objectName: "qrCodePaymentErrorPage"
        onTryAgainClicked: machine.toExternalCancel()
        onCancelClicked: root.quitQuestion.giveUp(Payments.giveUpOrderAtQrCode)
    }
}
