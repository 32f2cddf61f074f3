import QtQuick 2.15
import "qrc:/components"
import "qrc:/basic/qml/blocks" as Basic
import "."

// Shows what the guest types.
Rectangle {
    id: root

    property alias text: input.originText
    property alias mask: input.mask
    property alias maxLength: input.maxSourceTextLength
    property alias isError: input.isError
    property alias font: input.font
    property string placeholder
    property color textColor: Style.lumet.animatedTextColor
    // In design pixels
    property size box: Qt.size(500, 100)

    function add(characters) {
        input.add(characters)
    }

    function remove() {
        input.remove()
    }

    function clear() {
        input.clear()
    }

    implicitWidth: box.width * Style.scaleFactor
    implicitHeight: box.height * Style.scaleFactor
    radius: Glass.radius
    color: Style.lumet.animatedTextBackground

    Caption {
        anchors.centerIn: parent
        width: input.width
        visible: root.text === ""
        opacity: 0.5
        text: root.placeholder
        size: 36
        color: root.textColor
    }

    Basic.AnimatedText {
        id: input
        objectName: "input"
        anchors.fill: parent
        anchors.leftMargin: 30 * Style.scaleFactor
        anchors.rightMargin: 30 * Style.scaleFactor
        textColor: isError ? Glass.lightError : root.textColor
        font.pixelSize: 36 * Style.fontScaleFactor
    }
}
