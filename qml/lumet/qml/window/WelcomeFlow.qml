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
    property alias barcodeScannedNotInMenu: scanStart.happened
    readonly property bool orderTypePageEnabled: settings.showOrderTypePage
        && (translationManager.translations.count > 1 || settings.dineInEnabled && settings.carryOutEnabled)

    function reset() {
        barcodeScannedNotInMenu = false
        core.orderInside = settings.defaultOrderType === "dineIn"
    }

    function start(inside) {
        core.orderInside = inside
        machine.submitEvent("START")
    }

    function askOrderType() {
        if (barcodeScannedNotInMenu || !orderTypePageEnabled)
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
            onClicked: {
                if (root.orderTypePageEnabled) {
                    machine.submitEvent("START")
                } else if (settings.dineInEnabled || settings.carryOutEnabled) {
                    console.debug(settings.dineInEnabled ? "Order type is order in" : "Order type is order out")
                    root.start(settings.dineInEnabled)
                }
            }
        }
    }

    OrderTypePopup {
        id: orderTypePopup
        objectName: "orderTypePopup"
        onCancel: machine.submitEvent("TO_IDLE")
        onOrderInClicked: root.start(true)
        onOrderOutClicked: root.start(false)
    }

    Base.ScanStart {
        id: scanStart
    }
}
