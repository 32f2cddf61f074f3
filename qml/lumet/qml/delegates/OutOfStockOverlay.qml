import QtQuick 2.15
import QtGraphicalEffects 1.15
import "qrc:/components"
import "../blocks"

// Greys a card and says why.
Item {
    id: root

    property Item sourceItem: null
    property real radius: 0
    // In design pixels
    property real textFontSize: 16
    property real textBackgroundWidth: 0.85 * width

    Desaturate {
        anchors.fill: parent
        desaturation: 1
        source: ShaderEffectSource {
            sourceItem: root.sourceItem
            hideSource: true
            live: root.visible
        }
    }

    Rectangle {
        anchors.fill: parent
        radius: root.radius
        opacity: 0.4
        gradient: Gradient {
            GradientStop { position: 0.15; color: "#00D8D8D8" }
            GradientStop { position: 0.4; color: "#D8D8D8" }
        }
    }

    Rectangle {
        anchors.centerIn: parent
        width: root.textBackgroundWidth
        height: label.height
        radius: height / 2
        color: "white"

        CardLabel {
            id: label

            padding: 10 * Style.scaleFactor
            text: qsTr("Out of stock")
            color: "black"
            size: root.textFontSize
            leading: 1.2 * size
            font.weight: Font.Normal
            wrapMode: Text.WrapAnywhere
        }
    }
}
