pragma Singleton
import QtQuick 2.15
import "qrc:/components"

// What all glass of the theme has in common, beside the colours that the restaurant chooses.
QtObject {
    readonly property var glint: ["#FFFFFFFF", "#00FFFFFF", "#FFFFFFFF"]
    readonly property int glintAngle: -45
    readonly property real radius: 40 * Style.scaleFactor
    readonly property color darkGrey: Qt.rgba(98 / 255, 98 / 255, 98 / 255, 0.9)
    readonly property color darkened: Qt.tint(Style.lumet.blurBackground, "#40000000")
    // The first is for a white ground; on the glass itself only the second can be read.
    readonly property color error: "#E63A3A"
    readonly property color lightError: "#FF9C94"
}
