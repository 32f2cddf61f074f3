import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."

Base.ElevationButton {
    property bool framed: false

    radius: 6 * Style.tavrin.scaleFactor
    padding: 0
    horizontalPadding: 0
    scale: pressed ? 0.9 : 1
    palette.button: Style.tavrin.smokyWhite
    palette.buttonText: Style.tavrin.surfaceOn
    waveFinishColor: Style.tavrin.primary
    font.family: Fonts.body
    font.pixelSize: 45 * Style.tavrin.fontScaleFactor
    icon.width: 52 * Style.tavrin.scaleFactor
    icon.height: 52 * Style.tavrin.scaleFactor

    Rectangle {
        anchors.fill: parent
        anchors.margins: -1
        visible: parent.framed
        opacity: parent.pressed ? 0 : 1
        radius: parent.radius
        color: "transparent"
        border.color: "black"

        Behavior on opacity { NumberAnimation { duration: 100 } }
    }

    Behavior on scale { NumberAnimation { duration: 100 } }
}
