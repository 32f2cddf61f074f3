import QtQuick 2.15
import "qrc:/components"
import ".."
import "../blocks"

// Asks whether to cancel the order, and takes silence for a yes.
QuestionPopup {
    id: root

    property int timerCount: 20
    property bool withTimer: true
    property int counter: timerCount

    width: parent.width
    height: parent.height
    background: null
    onOpening: counter = timerCount

    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 108 * Style.tavrin.scaleFactor
        width: 350 * Style.tavrin.scaleFactor
        height: 170 * Style.tavrin.scaleFactor
        source: "qrc:/tavrin/img/whiteLogoText.svg"
    }

    Title {
        x: 100 * Style.tavrin.scaleFactor
        y: 643 * Style.tavrin.scaleFactor
        width: parent.width - 2 * x
        text: qsTr("Cancel the order?")
        size: 64
        color: "white"
    }

    TavText {
        y: 880 * Style.tavrin.scaleFactor
        width: parent.width
        height: 290 * Style.tavrin.scaleFactor
        visible: root.withTimer
        text: "0:" + String(root.counter).padStart(2, "0")
        size: 240
        color: "white"
        font.family: Fonts.digits
        font.weight: Font.Black
    }

    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - 500 * Style.tavrin.scaleFactor - height
        spacing: 40 * Style.tavrin.scaleFactor

        Pill {
            objectName: "yesButton"
            width: 274 * Style.tavrin.scaleFactor
            secondary: true
            text: qsTr("Yes")
            onClicked: root.answer(root.yesHandler)
        }

        Pill {
            objectName: "noButton"
            width: 274 * Style.tavrin.scaleFactor
            text: qsTr("No")
            onClicked: root.answer(root.noHandler)
        }
    }

    Timer {
        running: root.isOpen && root.withTimer
        interval: 1000
        repeat: true
        onTriggered: root.counter > 0 ? --root.counter : root.answer(root.yesHandler)
    }
}
