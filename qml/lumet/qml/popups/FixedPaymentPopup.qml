import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// After a failed card payment, and while the terminal puts itself right.
Dialogue {
    id: root

    property bool isProcess: false
    readonly property alias timer: timer

    signal cancelClicked()
    signal timerTriggered()

    Gap { size: 80 }
    Caption { text: qsTr("Payment was not successful") }
    Gap { size: 40 }

    // It keeps its place, so that the buttons do not move under a finger.
    CentredColumn {
        opacity: root.isProcess ? 1 : 0
        spacing: 20 * Style.scaleFactor

        Caption { text: qsTr("TRYING TO FIX"); size: 24 }

        Base.BusyIndicator {
            width: 50 * Style.scaleFactor
            height: width
            running: root.isProcess
            color: Style.lumet.blurBackgroundOn
        }
    }

    Gap { size: 40 }

    GlassButton {
        text: qsTr("CANCEL")
        onClicked: root.cancelClicked()
    }

    Gap {}

    GlassButton {
        kind: GlassButton.Grey
        // Until then the terminal refuses every payment, which would end the order.
        enabled: !root.isProcess
        text: qsTr("RETRY")
        onClicked: machine.paymentRetry()
    }

    Gap { size: 80 }

    Timer {
        id: timer
        interval: 20000
        onTriggered: root.timerTriggered()
    }
}
