import QtQuick 2.15
import "qrc:/components"
import "../blocks"

Button {
    implicitHeight: 70 * Style.scaleFactor
    horizontalPadding: 20 * Style.scaleFactor
    radius: height / 2
    shadowEnabled: false
    borderGradient: Glass.glint
    borderGradientAngle: Glass.glintAngle
    palette.buttonText: "white"
}
