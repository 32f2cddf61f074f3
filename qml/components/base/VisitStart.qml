import QtQuick 2.15

// The ways from the idle screen to the menu. A good that is scanned before a visit begins one; otherwise it would wait
// in the basket for whoever comes next.
Item {
    id: root

    // This visit was begun by a scan.
    property bool byScan: false
    property bool insists: false
    readonly property bool orderTypePageEnabled: settings.showOrderTypePage
        && (translationManager.translations.count > 1 || settings.dineInEnabled && settings.carryOutEnabled)

    signal orderTypeSet(bool inside)

    function resetOrderType() {
        core.orderInside = settings.defaultOrderType === "dineIn"
    }

    function setOrderType(inside) {
        core.orderInside = inside
        orderTypeSet(inside)
    }

    function start(inside) {
        setOrderType(inside)
        insist()
    }

    // For a tap that says nothing about the order type
    function startByTap() {
        if (orderTypePageEnabled)
            insist()
        else if (settings.dineInEnabled || settings.carryOutEnabled)
            start(settings.dineInEnabled)
    }

    // Begins the visit as soon as the chart lets it.
    function insist() {
        insists = true
        machine.submitEvent("START")
    }

    // The chart drops "START" until the last guest's fiscal session has ended.
    Timer {
        interval: 200
        repeat: true
        running: root.insists && (machine.IDLE || machine.CONFIG_ORDER)
        onTriggered: machine.submitEvent("START")
    }

    ChartEvent {
        events: ["entered.IDLE"]
        onOccurred: {
            root.byScan = false
            root.insists = false
        }
    }

    // A guest who has only tapped the idle screen is asked for the order type first.
    ChartEvent {
        events: ["entered.CONFIG_ORDER"]
        onOccurred: if (!root.byScan) root.insists = false
    }

    Connections {
        target: core

        function onBarcodeScanned() {
            if (machine.IDLE || machine.CONFIG_ORDER) {
                root.byScan = true
                root.insist()
            }
        }
    }
}
