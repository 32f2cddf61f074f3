import QtQuick 2.15
import "qrc:/components/base" as Base
import "qrc:/components/pages" as CompPages
import "pages"
import "window"

// Scan and pay. Each flow holds the pages and overlays of one stretch of a visit and follows the chart through it.
Item {
    id: window

    function forgetGuest(page) {
        for (const flow of [shopping, outcome, refund])
            flow.reset()
        stack.restartWith(page)
        eventSpy.setActive(true)
    }

    objectName: "mainWindow"

    Base.PageStack {
        id: stack
        objectName: "stackObj"
        anchors.fill: parent
    }

    Base.PageShelf {
        CompPages.MaintenancePage {
            id: maintenancePage
            objectName: "maintenancePage"
            onVisibleChanged: visible ? play() : reset()
        }

        FastOrderPage {
            id: idlePage
            objectName: "idlePage"
            onScanClicked: shopping.start()
            onOrderClicked: shopping.start()
        }
    }

    ShoppingFlow {
        id: shopping
        stack: stack
    }

    PaymentFlow { stack: stack }

    OutcomeFlow {
        id: outcome
        stack: stack
        isRefund: refund.isUnderWay
    }

    RefundFlow {
        id: refund
        stack: stack
    }

    Base.ChartEvent {
        events: ["entered.IDLE"]
        onOccurred: window.forgetGuest(idlePage)
    }

    Base.ChartEvent {
        events: ["entered.MAINTENANCE", "entered.DISABLED"]
        onOccurred: window.forgetGuest(maintenancePage)
    }

    // A theme that replaces another has not seen how the chart came to where it is.
    Component.onCompleted: forgetGuest(machine.IDLE ? idlePage : maintenancePage)
}
