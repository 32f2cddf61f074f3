import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// Lies under what is chosen.
RectangleImproved {
    readonly property bool isGlass: Style.lumet.sizeSelector.a === 0

    radius: height / 2
    color: isGlass ? "#33FFFFFF" : Style.lumet.sizeSelector
    borderGradient: Glass.glint
    borderGradientAngle: Glass.glintAngle
    borderWidth: isGlass ? 2 * Style.scaleFactor : 0
}
