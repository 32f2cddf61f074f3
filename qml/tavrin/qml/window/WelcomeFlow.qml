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
    readonly property alias startedByScan: visitStart.byScan

    function reset() {
        visitStart.resetOrderType()
    }

    function setOrderType(inside) {
        visitStart.setOrderType(inside)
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
            onOrderInClicked: visitStart.start(true)
            onOrderOutClicked: visitStart.start(false)
            onClicked: visitStart.startByTap()
        }

        OrderTypePage {
            id: orderTypePage
            objectName: "orderTypePage"
            onOrderInClicked: visitStart.start(true)
            onOrderOutClicked: visitStart.start(false)
        }
    }

    Base.VisitStart {
        id: visitStart
        onOrderTypeSet: console.debug(LogCatTavrin.complog, inside ? "Order type is order in" : "Order type is order out")
    }
}
