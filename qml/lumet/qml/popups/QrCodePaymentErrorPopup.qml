import QtQuick 2.15
import "../blocks"

Dialogue {
    id: root

    property bool isInteractive: true

    signal tryAgainClicked()
    signal cancelClicked()

    Gap { size: 70 }
    Heading { text: qsTr("Payment failed, please try again") }
    Gap { size: 50 }
    Picture { box: Qt.size(360, 300); builtIn: "qrc:/basic/img/error.svg" }
    Gap { size: 50 }

    GlassButton {
        box: Qt.size(450, 100)
        text: qsTr("Try again")
        busy: !root.isInteractive
        onClicked: {
            root.isInteractive = false
            root.tryAgainClicked()
        }
    }

    Gap {}

    GlassButton {
        kind: GlassButton.Grey
        box: Qt.size(450, 100)
        text: qsTr("Cancel")
        enabled: root.isInteractive
        onClicked: root.cancelClicked()
    }

    Gap { size: 70 }
}
