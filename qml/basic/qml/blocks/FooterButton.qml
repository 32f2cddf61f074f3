import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

Base.WaveButton {
    // The way forward is filled; every other way is not.
    property bool primary: false
    // In design pixels.
    property real fontSize: 26

    implicitWidth: 300 * Style.scaleFactor
    implicitHeight: 75 * Style.scaleFactor
    topPadding: 0
    bottomPadding: 0
    radius: 20 * Style.scaleFactor
    font.pixelSize: fontSize * Style.fontScaleFactor
    font.weight: Font.Medium
    palette.button: primary ? Style.primary : Style.surfaceHigh
    palette.buttonText: primary ? Style.primaryOn : Style.primary
    enabled: !busy
    opacity: enabled ? 1 : 0.5
    shadowEnabled: enabled
    // Faded as a whole, its text stays readable.
    layer.enabled: visible && opacity < 1
    // It may lie between two pixels, and stays sharp there with twice the resolution.
    layer.smooth: true
    layer.textureSize: Qt.size(2 * width, 2 * height)

    Behavior on opacity {
        NumberAnimation { duration: 100 }
    }
}
