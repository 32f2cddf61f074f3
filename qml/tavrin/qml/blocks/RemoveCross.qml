import QtQuick 2.15
import "qrc:/components"

// In the corner of a line's picture, with room around it for a finger.
Pressable {
    objectName: "removeButton"
    anchors.top: parent.top
    anchors.right: parent.right
    anchors.margins: 15 * Style.tavrin.scaleFactor - width / 2
    width: 56 * Style.tavrin.scaleFactor
    height: width

    Picture {
        anchors.centerIn: parent
        width: 14 * Style.tavrin.scaleFactor
        height: width
        source: "qrc:/tavrin/img/remove.svg"
    }
}
