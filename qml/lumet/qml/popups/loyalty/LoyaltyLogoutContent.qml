import QtQuick 2.15
import "qrc:/components"
import "../../blocks"

CentredColumn {
    id: root

    property bool busy: false

    signal confirmLogout()
    signal cancelLogout()

    component Answer: GlassButton {
        kind: GlassButton.DarkGrey
        box: Qt.size(300, 100)
        palette.button: "#CC626262"
        palette.buttonText: "white"
    }

    onVisibleChanged: busy = false

    Gap { size: 100 }
    Heading { text: qsTr("Are you sure you want to log out<br>of the loyalty system?"); span: 820; markup: true; color: "white" }
    Gap { size: 70 }
    Picture { box: Qt.size(507, 440); builtIn: "qrc:/lumet/img/loyaltyConfirmed.svg" }
    Gap { size: 70 }

    Row {
        spacing: 200 * Style.scaleFactor

        Answer {
            objectName: "noButton"
            text: qsTr("No")
            busy: root.busy
            onClicked: root.cancelLogout()
        }

        Answer {
            objectName: "yesButton"
            text: qsTr("Yes")
            busy: root.busy
            onClicked: {
                root.busy = true
                root.confirmLogout()
            }
        }
    }

    Gap { size: 100 }
}
