import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/pages" as CompPages
import "../popups"

// The order is placed and its receipt printed, or one of the two fails.
Layer {
    id: root

    required property Base.PageStack stack
    required property PopupStage stage

    function receiptState() {
        if (Payments.isPreorder())
            return "preorder"
        return customer.receiptDeliveryMethod === ReceiptDeliveryType.Paper ? "printing" : "digital"
    }

    function showOrderNumber(isError) {
        orderNumberPopup.orderNumber = core.currentOrderNumber
        orderNumberPopup.qrImageId = core.finalScreenImage
        orderNumberPopup.state = isError ? "placingError" : receiptState()
        stage.show(orderNumberPopup)
    }

    // An order that is placed keeps its number, which the guest may hardly have read yet.
    function showReceiptError() {
        if (stage.wanted === orderNumberPopup)
            orderNumberPopup.state = "receiptError"
        else
            showPrinting("printError")
    }

    function showPrinting(state) {
        prefiscalPrintingPopup.qrImageId = state === "printing" ? core.finalScreenImage : ""
        prefiscalPrintingPopup.state = state
        stage.show(prefiscalPrintingPopup)
    }

    function showTotalFailure() {
        showPage(allFuckedUpPage)
    }

    function showPage(page) {
        stage.show(null)
        stack.moveTo(page)
    }

    Base.PageShelf {
        CompPages.AllFuckedUpPage {
            id: allFuckedUpPage
            objectName: "allFuckedUpPage"
        }

        CompPages.BaseErrorPage {
            id: refundErrorPage
            objectName: "refundErrorPage"
            textError: qsTranslate("Window", "Couldn't send refund confirmation")
            path: "qrc:/basic/img/exclamation_mark.svg"
        }
    }

    PrefiscalPrintingPopup {
        id: prefiscalPrintingPopup
        objectName: "prefiscalPrintingPopup"
    }

    MyOrderNumberPopup {
        id: orderNumberPopup
        objectName: "orderNumberPopup"
        onClicked: machine.onTapOrderNumber()
    }

    // What the registrar cannot send is printed.
    Connections {
        target: customer
        function onReceiptDeliveryMethodChanged() {
            if (machine.isActive("PRINTING_ORDER"))
                orderNumberPopup.state = root.receiptState()
        }
    }

    Connections {
        target: machine

        function onPlacingErrorPrintSuccess() { root.showOrderNumber(true) }
        function onEnteredFiscalErrorBuy() { root.showReceiptError() }
        function onEnteredFiscalErrorRefund() { root.showPrinting("refundPrintError") }

        function onEnteredCommitErrorRefund() {
            console.debug("Entered Commit Error Refund")
            root.showPage(refundErrorPage)
        }
    }
}
