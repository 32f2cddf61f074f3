import QtQuick 2.15

// Begins a visit when a good is scanned before one. Otherwise the good would wait in the basket for whoever comes next.
Item {
    id: root

    // This visit was begun so.
    property bool happened: false

    // The chart drops "START" until the last guest's fiscal session has ended.
    Timer {
        interval: 200
        repeat: true
        running: root.happened && machine.IDLE
        onTriggered: machine.submitEvent("START")
    }

    Connections {
        target: core

        function onBarcodeScanned() {
            if (machine.IDLE || machine.CONFIG_ORDER) {
                root.happened = true
                machine.submitEvent("START")
            }
        }
    }
}
