import QtQuick 2.15
import "qrc:/components"

// The white card of a category, a good or an option.
Pressable {
    id: root

    property real radius: 20 * Style.tavrin.scaleFactor
    property color color: "white"
    property real borderWidth: 0
    property color borderColor: Style.tavrin.background
    property int borderDuration: 150
    property bool shadowEnabled: false

    onPressed: face.createWave(pressX, pressY)
    onPressedChanged: if (!pressed) face.removeWave()

    background: Background {
        id: face
        radius: root.radius
        color: root.color
        border.width: root.borderWidth
        border.color: root.borderColor
        shadowEnabled: root.shadowEnabled
        shadow.blur: 10 * Style.tavrin.scaleFactor
        shadow.verticalOffset: 2 * Style.tavrin.scaleFactor
        shadow.color: "#1A000000"

        Behavior on border.color { ColorAnimation { duration: root.borderDuration } }
    }
}
