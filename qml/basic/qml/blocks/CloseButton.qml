import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// The round cross in the top right corner of its parent.
AbstractButton {
    id: root

    // In design pixels.
    property real size: 80
    property real margin: 24
    // A small cross still takes a whole finger.
    readonly property real reach: Math.max(0, 90 - size) / 2 * Style.scaleFactor

    objectName: "closeButton"
    anchors.top: parent.top
    anchors.right: parent.right
    anchors.margins: margin * Style.scaleFactor - reach
    implicitWidth: size * Style.scaleFactor + 2 * reach
    implicitHeight: implicitWidth
    z: 1

    Rectangle {
        anchors.fill: parent
        anchors.margins: root.reach
        radius: width / 2
        color: root.pressed ? Qt.darker(Style.surfaceHigh, 1.25) : Style.surfaceHigh

        Behavior on color {
            ColorAnimation { duration: 150 }
        }

        Base.ColoredImage {
            anchors.centerIn: parent
            width: parent.width * 0.6
            height: width
            source: "qrc:/basic/img/cancel.svg"
            color: Style.primary
        }
    }
}
