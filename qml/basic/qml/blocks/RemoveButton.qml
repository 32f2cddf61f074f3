import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

Item {
    id: root

    property color color: "#F3EDF7"
    property color overlayColor: Style.primary
    property url source: "qrc:/basic/img/cancel.svg"

    signal clicked()

    objectName: "removeButton"
    implicitWidth: 32 * Style.scaleFactor
    implicitHeight: implicitWidth

    Rectangle {
        anchors.fill: parent
        radius: width / 2
        color: root.color
        scale: area.pressed ? 0.9 : 1

        PressBehavior on scale {}

        Base.ColoredImage {
            anchors.fill: parent
            anchors.margins: parent.width / 8
            source: root.source
            color: root.overlayColor
        }
    }

    MouseArea {
        id: area
        anchors.fill: parent
        anchors.margins: -16 * Style.scaleFactor
        onClicked: root.clicked()
    }
}
