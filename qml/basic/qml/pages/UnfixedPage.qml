import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// The card terminal could not be put right.
Rectangle {
    id: root

    signal nextClicked()

    color: Style.background

    Caption {
        anchors.fill: parent
        anchors.margins: 60 * Style.scaleFactor
        text: qsTr("unfixedText")
        size: 32
    }

    MouseArea {
        anchors.fill: parent
        onClicked: root.nextClicked()
    }
}
