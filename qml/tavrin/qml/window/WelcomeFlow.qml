import QtQuick 2.15
import "qrc:/components/base" as Base
import "qrc:/components/pages" as CompPages
import ".."
import "../pages"

// Before the menu: out of service, waiting for a guest, and the order type.
Base.VisitFlow {
    id: root

    readonly property alias maintenancePage: maintenancePage
    readonly property alias idleScreen: idleScreen
    property alias startedByScan: scanStart.happened
    readonly property bool orderTypePageEnabled: settings.showOrderTypePage
            && (translationManager.translations.count > 1 || settings.dineInEnabled && settings.carryOutEnabled)

    function reset() {
        startedByScan = false
        core.orderInside = settings.defaultOrderType === "dineIn"
    }

    function setOrderType(inside) {
        core.orderInside = inside
        console.debug(LogCatTavrin.complog, inside ? "Order type is order in" : "Order type is order out")
    }

    function start(inside) {
        setOrderType(inside)
        machine.submitEvent("START")
    }

    function askOrderType() {
        if (startedByScan || !settings.showOrderTypePage)
            machine.submitEvent("START")
        else
            stack.moveTo(orderTypePage)
    }

    Base.PageShelf {
        CompPages.MaintenancePage {
            id: maintenancePage
            objectName: "maintenancePage"
            onVisibleChanged: visible ? play() : reset()
        }

        CompPages.IdleScreen {
            id: idleScreen
            objectName: "idleScreen"
            mode: settings.idlePageDisplayMode
            isOrderTypeMode: !settings.showOrderTypePage
            onVisibleChanged: visible ? play() : reset()
            onOrderInClicked: root.start(true)
            onOrderOutClicked: root.start(false)
            onClicked: {
                if (root.orderTypePageEnabled)
                    machine.submitEvent("START")
                else if (settings.dineInEnabled || settings.carryOutEnabled)
                    root.start(settings.dineInEnabled)
            }
        }

        OrderTypePage {
            id: orderTypePage
            objectName: "orderTypePage"
            onOrderInClicked: root.start(true)
            onOrderOutClicked: root.start(false)
        }
    }

    Base.ScanStart {
        id: scanStart
    }
}
