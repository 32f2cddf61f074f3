import QtQuick 2.15
import "../../blocks"

CentredColumn {
    id: root

    property bool isInteractive: true

    signal receiptSend()
    signal receiptPrint()

    Gap { size: 88 }
    Heading { text: qsTr("Let's save nature together!"); span: 560; size: 38; color: "white" }
    Gap { size: 50 }
    Caption { text: qsTr("Try to avoid printing receipts unless necessary"); size: 24; color: "white" }
    Gap {}
    Caption { text: qsTr("Receipts_eco_warning"); size: 24; color: "white" }
    Gap { size: 80 }

    GlassButton {
        text: qsTr("Send e-receipt")
        enabled: root.isInteractive
        onClicked: root.receiptSend()
    }

    Gap {}

    GlassButton {
        kind: GlassButton.Grey
        text: core.isFiscalPrinterDummy ? qsTr("Receive with order") : qsTr("Print")
        busy: !root.isInteractive
        onClicked: root.receiptPrint()
    }

    Gap { size: 90 }
}
