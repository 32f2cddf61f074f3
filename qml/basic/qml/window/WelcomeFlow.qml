import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components/base" as Base
import "qrc:/components/pages" as CompPages
import ".."

// Before the menu: out of service, waiting for a guest, and the order type.
Base.VisitFlow {
    id: root

    readonly property alias maintenancePage: maintenancePage
    readonly property alias idleScreen: idleScreen
    // The visit was started by a scanned barcode.
    readonly property alias barcodeScannedNotInMenu: visitStart.byScan

    function reset() {
        visitStart.resetOrderType()
    }

    function followVisibility(page) {
        console.debug(LogCatBasic.complog, page, "StackView.status: %1;".arg(page.StackView.status),
                      "visible: %1;".arg(page.visible), "focus: %1;".arg(page.focus))
        if (page.visible)
            page.play()
        else
            page.reset()
    }

    Base.PageShelf {
        CompPages.MaintenancePage {
            id: maintenancePage
            objectName: "maintenancePage"
            onVisibleChanged: root.followVisibility(maintenancePage)
        }

        CompPages.IdleScreen {
            id: idleScreen
            objectName: "idleScreen"
            mode: settings.idlePageDisplayMode
            isOrderTypeMode: !settings.showOrderTypePage
            onVisibleChanged: root.followVisibility(idleScreen)
            onOrderInClicked: visitStart.start(true)
            onOrderOutClicked: visitStart.start(false)
            onClicked: visitStart.startByTap()
        }

        CompPages.OrderTypePage {
            id: orderTypePage
            objectName: "orderTypePage"
            onOrderInClicked: visitStart.start(true)
            onOrderOutClicked: visitStart.start(false)
        }
    }

    Base.ChartEvent {
        events: ["entered.CONFIG_ORDER"]
        onOccurred: {
            if (root.barcodeScannedNotInMenu || !visitStart.orderTypePageEnabled)
                machine.submitEvent("START")
            else
                root.stack.moveTo(orderTypePage)
        }
    }

    Base.VisitStart {
        id: visitStart
        onOrderTypeSet: console.debug(LogCatBasic.complog, inside ? "Order type is order in" : "Order type is order out")
    }
}
