import QtQuick 2.15
import "../../blocks"

LoyaltyError {
    id: root

    signal closeClicked()

    GlassButton {
        kind: GlassButton.DarkGrey
        box: Qt.size(300, 80)
        fontSize: 30
        text: qsTr("Close")
        onClicked: root.closeClicked()
    }

    Gap { size: 70 }
}
