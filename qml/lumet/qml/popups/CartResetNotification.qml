import QtQuick 2.15
import "qrc:/components"
import "../blocks"

CentredColumn {
    id: root

    signal confirm()
    signal cancel()

    component Answer: GlassButton {
        kind: GlassButton.DarkGrey
        box: Qt.size(300, 100)
        palette.button: "#CC626262"
        palette.buttonText: "white"
        waveAnimationDuration: 0
        fadingAnimationDuration: 0
    }

    topPadding: 105 * Style.scaleFactor
    bottomPadding: 100 * Style.scaleFactor

    Heading {
        span: 784
        markup: true
        color: "white"
        text: qsTr("Are you sure you want to exit?<br>Your cart will not be saved")
    }

    Gap { size: 183 }

    Picture {
        box: Qt.size(507, 440)
        themeFile: "cart_reset_notification.png"
        builtIn: "qrc:/lumet/img/cart_reset_notification_530x420px.svg"
    }

    Row {
        topPadding: 176 * Style.scaleFactor
        spacing: 200 * Style.scaleFactor

        Answer {
            objectName: "noButton"
            text: qsTr("No")
            onClicked: root.cancel()
        }

        Answer {
            objectName: "yesButton"
            text: qsTr("Yes")
            onClicked: root.confirm()
        }
    }
}
