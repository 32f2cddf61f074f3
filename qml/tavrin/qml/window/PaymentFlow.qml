import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../pages"
import "../popups"

// From the choice of a way to pay to the card or the QR code.
Base.VisitFlow {
    id: root

    readonly property alias paymentErrorPage: paymentErrorPage
    property bool terminalIsFixed: true

    function dismiss() {
        receiptEmailPopup.dismiss()
        qrCodePaymentPopup.closeAtOnce()
    }

    function offerPayments() {
        qrCodePaymentPopup.close()
        paymentSelectionPage.unlock()
        if (storage.basket.remainingSum > 0)
            stack.moveTo(paymentSelectionPage)
        else
            Payments.passWithoutPayment()
    }

    function showTerminal() {
        stack.moveTo(paymentPage)
    }

    function showQrCode() {
        if (machine.EXT_PAY && customer.paymentType === "sbp")
            qrCodePaymentPopup.open()
    }

    function showFailure() {
        dismiss()
        // Not bound: the customer forgets the type without a signal.
        paymentErrorPage.isQrPayment = customer.paymentType === "sbp"
        stack.moveTo(paymentErrorPage)
    }

    // Not when the guest only has to be told a new sum.
    function showCardFailure() {
        if (machine.TRY_FIX)
            showFailure()
    }

    function chooseAgain() {
        if (customer.paymentType === "sbp")
            machine.toExternalCancel()
        machine.toPaymentSelect()
    }

    function retry() {
        if (customer.paymentType === "sbp")
            chooseAgain()
        else if (machine.TRY_FIX)
            machine.paymentRetry()
        else
            machine.submitEvent("RETRY_EXT_P")
    }

    Base.PageShelf {
        PaymentSelectionPage {
            id: paymentSelectionPage
            objectName: "paymentSelectionPage"
            onBack: Payments.isChoosing() ? machine.submitEvent("TO_MENU_BROWSING") : machine.callOffExtPayment()
            onPaymentSelected: Payments.choose(type)
            onReceiptEmailClicked: receiptEmailPopup.open()
            onReceiptPaperClicked: {
                customer.receiptDeliveryMethod = ReceiptDeliveryType.Paper
                customer.receiptDeliveryAddress = ""
            }
        }

        PaymentPage {
            id: paymentPage
            objectName: "paymentPage"
        }

        PaymentErrorPage {
            id: paymentErrorPage
            objectName: "paymentErrorPage"
            awaitsDevice: machine.TRY_FIX && !root.terminalIsFixed || machine.PREF_PRINT_CANCEL
            onBack: root.chooseAgain()
            onNext: root.retry()
        }
    }

    ReceiptEmailPopup {
        id: receiptEmailPopup
        objectName: "receiptEmailPopup"
        blurItemId: root.stack
    }

    QrCodePaymentPopup {
        id: qrCodePaymentPopup
        objectName: "qrCodePaymentPopup"
        blurItemId: root.stack
    }
}
