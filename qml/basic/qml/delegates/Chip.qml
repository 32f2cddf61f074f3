import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components"
import "../blocks"

AbstractButton {
    id: root

    property bool selected: false

    implicitWidth: label.x + label.implicitWidth + 16 * Style.scaleFactor
    implicitHeight: 40 * Style.scaleFactor
    scale: pressed ? 0.95 : 1

    PressBehavior on scale {}

    background: Panel {
        radius: height / 2
        color: root.selected ? "lightgreen" : "white"
    }

    Rectangle {
        x: 10 * Style.scaleFactor
        anchors.verticalCenter: parent.verticalCenter
        width: 20 * Style.scaleFactor
        height: width
        radius: width / 2
        color: "grey"
    }

    CardText {
        id: label
        x: 40 * Style.scaleFactor
        anchors.verticalCenter: parent.verticalCenter
        text: root.text
        size: 15
        color: "black"
    }
}
