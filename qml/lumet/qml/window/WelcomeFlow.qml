import QtQuick 2.15
import "qrc:/components/base" as Base
import "../pages"
import "../popups"

// Before the menu: out of service, waiting for a guest, and the order type.
Layer {
    id: root

    required property PopupStage stage
    readonly property alias maintenancePage: maintenancePage
    readonly property alias idlePage: idlePage
    // The visit was started by a scanned barcode.
    readonly property alias barcodeScannedNotInMenu: visitStart.byScan

    function reset() {
        visitStart.resetOrderType()
    }

    function askOrderType() {
        if (barcodeScannedNotInMenu || !visitStart.orderTypePageEnabled)
            machine.submitEvent("START")
        else
            stage.show(orderTypePopup)
    }

    Base.PageShelf {
        MaintenancePage {
            id: maintenancePage
            objectName: "maintenancePage"
        }

        IdlePage {
            id: idlePage
            objectName: "idlePage"
            showTouch: machine.IDLE || machine.MENU_BROWSING
            onClicked: visitStart.startByTap()
        }
    }

    OrderTypePopup {
        id: orderTypePopup
        objectName: "orderTypePopup"
        onCancel: machine.submitEvent("TO_IDLE")
        onOrderInClicked: visitStart.start(true)
        onOrderOutClicked: visitStart.start(false)
    }

    Base.VisitStart {
        id: visitStart
        onOrderTypeSet: if (machine.IDLE) console.debug(inside ? "Order type is order in" : "Order type is order out")
    }
}
