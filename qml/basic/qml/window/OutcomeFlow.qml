import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/pages" as CompPages
import "../pages"

// The order is placed and its receipt printed, or one of the two fails.
Base.VisitFlow {
    id: root

    readonly property alias serviceWaitingPage: serviceWaitingPage

    function reset() {
        orderNumberPage.orderNumber = ""
        orderNumberPage.qrImageId = ""
        prefiscalPrintingPage.qrImageId = ""
    }

    function receiptState() {
        if (Payments.isPreorder())
            return "preorder"
        if (core.isFiscalPrinterDummy)
            return core.isPinpadDummy ? "fiscalDummyAndPinpadDummy" : "fiscalDummyAndPinpadNotDummy"
        switch (customer.receiptDeliveryMethod) {
        case ReceiptDeliveryType.Sms: return "sms"
        case ReceiptDeliveryType.Email: return "email"
        default: return "printing"
        }
    }

    function showOrderNumber(isError) {
        orderNumberPage.orderNumber = core.currentOrderNumber
        orderNumberPage.qrImageId = isError ? "" : core.finalScreenImage
        orderNumberPage.state = isError ? "placingError" : receiptState()
        stack.moveTo(orderNumberPage)
    }

    // An order that is placed keeps its number, which the guest may hardly have read yet.
    function showReceiptError() {
        if (stack.currentItem === orderNumberPage)
            orderNumberPage.state = "receiptError"
        else
            showPrinting("printError")
    }

    function showPrinting(state) {
        prefiscalPrintingPage.qrImageId = state === "printing" ? core.finalScreenImage : ""
        prefiscalPrintingPage.state = state
        stack.moveTo(prefiscalPrintingPage)
    }

    Base.PageShelf {
        ServiceWaitingPage {
            id: serviceWaitingPage
            objectName: "serviceWaitingPage"
        }

        OrderNumberPage {
            id: orderNumberPage
            objectName: "orderNumberPage"
            onClicked: machine.onTapOrderNumber()
        }

        PrefiscalPrintingPage {
            id: prefiscalPrintingPage
            objectName: "prefiscalPrintingPage"
        }

        CompPages.AllFuckedUpPage {
            id: allFuckedUpPage
            objectName: "allFuckedUpPage"
        }
    }

    Base.ChartEvent {
        events: ["entered.PLACING_ORDER"]
        onOccurred: root.stack.moveTo(serviceWaitingPage)
    }

    Base.ChartEvent {
        events: ["entered.PRINTING_ORDER"]
        onOccurred: root.showOrderNumber(false)
    }

    Base.ChartEvent {
        events: ["entered.SNAFU"]
        onOccurred: root.stack.moveTo(allFuckedUpPage)
    }

    // What the registrar cannot send is printed.
    Connections {
        target: customer
        function onReceiptDeliveryMethodChanged() {
            if (machine.isActive("PRINTING_ORDER"))
                orderNumberPage.state = root.receiptState()
        }
    }

    Connections {
        target: machine
        function onPlacingErrorPrintSuccess() { root.showOrderNumber(true) }
        function onEnteredPrefPrint() { root.showPrinting("printing") }
        function onEnteredFiscalErrorBuy() { root.showReceiptError() }
    }
}
