import QtQuick 2.15
import "qrc:/components"
import "."

// The button of popups and panels, in the colours of what it means.
Button {
    id: root

    enum Kind { Accept, StrongAccept, Cancel, Skip, Grey, DarkGrey }

    property int kind: GlassButton.Accept
    // In design pixels
    property size box: Qt.size(500, 100)
    property real fontSize: 28
    property int pressDuration: 150

    // Ripple and fill, in the order of the kinds
    readonly property var colors: [
        [Style.lumet.acceptButtonLowOpacity, Style.lumet.acceptButtonHighOpacity],
        [Style.lumet.acceptButton, Style.lumet.acceptButtonHighOpacity],
        [Style.lumet.cancelButtonLowOpacity, Style.lumet.cancelButtonHighOpacity],
        [Style.lumet.skipButtonLowOpacity, Style.lumet.skipButtonHighOpacity],
        ["#80808080", "#CC808080"],
        [Glass.darkGrey, Glass.darkGrey]
    ][kind]

    implicitWidth: box.width * Style.scaleFactor
    implicitHeight: box.height * Style.scaleFactor
    horizontalPadding: 20 * Style.scaleFactor
    radius: Glass.radius
    enabled: !busy
    opacity: enabled ? 1 : 0.5
    scale: pressed ? 0.95 : 1
    palette.button: colors[0]
    palette.buttonText: Style.lumet.blurBackgroundOn
    startColor: colors[1]
    borderGradient: Glass.glint
    borderGradientAngle: Glass.glintAngle
    font.pixelSize: fontSize * Style.fontScaleFactor
    font.weight: Font.Medium

    Behavior on scale {
        NumberAnimation { duration: root.pressDuration }
    }
}
