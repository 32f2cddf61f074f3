import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/blocks" as Blocks

// Every popup of the theme: a white face in a grey frame, over the blurred page.
Blocks.BlurPopup {
    id: root

    property real radius: 50 * Style.tavrin.scaleFactor
    property real borderWidth: 12 * Style.tavrin.scaleFactor

    anchors.centerIn: parent
    onOpening: Touches.drop(blurItemId)
    onClosing: Touches.drop(root)

    background: Rectangle {
        radius: root.radius
        color: "white"
        border.width: root.borderWidth
        border.color: Style.tavrin.surfaceLow
    }
}
