import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

Base.ElevationButton {
    id: root

    property real pressedScale: 0.9
    // A picture in place of a text.
    property url symbol
    property color symbolColor: palette.buttonText

    implicitWidth: 67.5 * Style.scaleFactor
    implicitHeight: 94 * Style.scaleFactor
    padding: 0
    horizontalPadding: 0
    radius: 8 * Style.scaleFactor
    font.pixelSize: 40 * Style.fontScaleFactor
    palette.button: Style.surfaceHigh
    palette.buttonText: Style.surfaceOn
    scale: pressed ? pressedScale : 1

    Behavior on scale {
        NumberAnimation { duration: 150 }
    }

    Loader {
        anchors.centerIn: parent
        width: 52 * Style.scaleFactor
        height: width
        active: root.symbol.toString() !== ""

        sourceComponent: Base.ColoredImage {
            source: root.symbol
            color: root.symbolColor
        }
    }
}
