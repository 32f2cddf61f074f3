import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/pages" as CompPages
import "../pages"
import "../views"

// The end of a sale, and the failures for which the theme has no page of its own.
Base.VisitFlow {
    id: root

    property bool isRefund: false
    property bool orderIsPlaced: false

    function reset() {
        enterPhoneNumberDrawer.closeAtOnce()
        postCheckoutPage.isOrderNumberMode = true
        orderIsPlaced = false
    }

    function showError(text) {
        enterPhoneNumberDrawer.closeAtOnce()
        errorPage.text = text
        stack.moveTo(errorPage)
    }

    Base.PageShelf {
        PostCheckoutPage {
            id: postCheckoutPage
            objectName: "postCheckoutPage"
            onInputPhoneNumberClicked: enterPhoneNumberDrawer.open()
        }

        PostCheckoutPageWithoutCooking {
            id: postCheckoutPageWithoutCooking
            objectName: "postCheckoutPageWithoutCooking"
        }

        ErrorPage {
            id: errorPage
            objectName: "errorPage"
        }

        CompPages.AllFuckedUpPage {
            id: allFuckedUpPage
            objectName: "allFuckedUpPage"
        }
    }

    EnterPhoneNumberDrawer {
        id: enterPhoneNumberDrawer
        objectName: "enterPhoneNumberDrawer"
        width: root.width
        // At once: the page's time might run out while the drawer rises.
        onOpening: machine.continueInteractions()
        onClosed: {
            clear()
            machine.finishInteractions()
        }
        onBack: close()
        onNext: {
            core.sendNotifyMethod("sms", number)
            postCheckoutPage.isOrderNumberMode = false
            close()
        }
    }

    Base.ChartEvent {
        events: ["entered.PRINTING_ORDER"]
        onOccurred: {
            root.orderIsPlaced = true
            postCheckoutPage.isCooked = core.requiresProduction
            postCheckoutPage.isUnpaid = Payments.isPreorder()
            root.stack.moveTo(postCheckoutPage.isCooked || postCheckoutPage.isUnpaid ? postCheckoutPage
                                                                                    : postCheckoutPageWithoutCooking)
        }
    }

    Base.ChartEvent {
        events: ["entered.TERMINAL_ERROR"]
        onOccurred: root.showError(root.isRefund ? qsTr("Терминал не подтвердил возврат.\nПожалуйста, обратитесь к кассиру")
                                                 : qsTr("Терминал не подтвердил оплату.\nПожалуйста, обратитесь к кассиру"))
    }

    Base.ChartEvent {
        events: ["entered.SNAFU"]
        onOccurred: root.stack.moveTo(allFuckedUpPage)
    }

    Connections {
        target: machine

        function onPostCheckoutTimeout() { enterPhoneNumberDrawer.close() }

        function onEnteredCommitErrorBuy() {
            root.showError(machine.getPreorder ? qsTr("Не удалось передать заказ.\nПожалуйста, обратитесь к кассиру")
                                               : qsTr("Заказ оплачен, но его не удалось передать.\nПожалуйста, возьмите чек и обратитесь к кассиру"))
        }

        // In prefiscal mode the receipt comes before the payment and the order.
        function onEnteredFiscalErrorBuy() {
            root.showError(root.orderIsPlaced
                ? qsTr("Заказ %1 принят, но чек не напечатан.\nПожалуйста, обратитесь к кассиру").arg(core.currentOrderNumber)
                : qsTr("Не удалось напечатать чек, заказ не оформлен.\nПожалуйста, обратитесь к кассиру"))
        }
    }
}
