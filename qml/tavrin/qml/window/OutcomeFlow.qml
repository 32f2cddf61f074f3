import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/pages" as CompPages
import "../pages"

// How a sale or a refund has ended: with an order number, or with one of the failures.
Base.VisitFlow {
    id: root

    property bool isRefund: false

    function showOrderNumber() {
        orderNumberPage.isPreorder = Payments.isPreorder()
        orderNumberPage.isReceiptPrintedAfterAll = false
        stack.moveTo(orderNumberPage)
    }

    function showTerminalError() {
        showError(isRefund ? qsTr("The refund has not gone through.") : qsTr("The card terminal is out of order."))
    }

    function showFiscalError() {
        if (isRefund)
            showError(qsTr("The money was returned, but the refund receipt could not be printed."))
        else if (stack.has(orderNumberPage))
            showError(qsTr("Your order %1 is placed, but the receipt could not be printed.")
                    .arg(core.currentOrderNumber))
        else // In prefiscal mode the receipt comes before the payment and the order.
            showError(qsTr("The receipt could not be printed, and the order is not placed."))
    }

    function showCommitError() {
        // A quick printer has put out the receipt for the cashier already.
        if (!stack.has(printedAfterErrorPage))
            showError(isRefund ? qsTr("The money was returned, but the refund could not be recorded.")
                               : qsTr("The order could not be placed."))
    }

    function showError(text) {
        errorPage.text = text + "\n" + qsTr("Please contact a cashier.")
        stack.moveTo(errorPage)
    }

    function showReceiptForCashier() {
        stack.moveTo(printedAfterErrorPage)
    }

    function showSnafu() {
        stack.moveTo(allFuckedUpPage)
    }

    // What the registrar cannot send is printed.
    Connections {
        target: customer
        function onReceiptDeliveryMethodChanged() {
            if (machine.isActive("PRINTING_ORDER"))
                orderNumberPage.isReceiptPrintedAfterAll = true
        }
    }

    Base.PageShelf {
        OrderNumberPage {
            id: orderNumberPage
            objectName: "orderNumberPage"
            onClicked: machine.onTapOrderNumber()
        }

        ErrorPage {
            id: errorPage
            objectName: "errorPage"
        }

        CompPages.PrintedAfterErrorPage {
            id: printedAfterErrorPage
            objectName: "printedAfterErrorPage"
        }

        CompPages.AllFuckedUpPage {
            id: allFuckedUpPage
            objectName: "allFuckedUpPage"
        }
    }
}
