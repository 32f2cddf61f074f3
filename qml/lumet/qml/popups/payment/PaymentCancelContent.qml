import QtQuick 2.15
import "../../blocks"

CentredColumn {
    id: root

    signal resumeClicked()
    signal cancelClicked()

    Gap { size: 240 }
    Heading { text: qsTr("The order will be cancelled when you exit"); span: 600 }
    Gap { size: 110 }

    GlassButton {
        text: qsTr("Back to payment")
        onClicked: root.resumeClicked()
    }

    Gap {}

    GlassButton {
        kind: GlassButton.Cancel
        box: Qt.size(500, 80)
        text: qsTr("Cancel order")
        onClicked: root.cancelClicked()
    }

    Gap { size: 90 }
}
