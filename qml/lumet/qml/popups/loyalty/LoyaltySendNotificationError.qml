import QtQuick 2.15
import "qrc:/components"
import "../../blocks"

LoyaltyError {
    id: root

    signal skipClicked()
    signal enterNumberClicked()

    Row {
        spacing: 60 * Style.scaleFactor

        GlassButton {
            kind: GlassButton.DarkGrey
            box: Qt.size(300, 80)
            fontSize: 30
            text: qsTr("Skip")
            onClicked: root.skipClicked()
        }

        GlassButton {
            visible: settings.identifierTypes.includes("phone")
            box: Qt.size(300, 80)
            fontSize: 30
            text: qsTr("Enter number")
            onClicked: root.enterNumberClicked()
        }
    }

    Gap { size: 70 }
}
