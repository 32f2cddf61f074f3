import QtQuick 2.15
import "../.."
import "../../base" as Base

Base.RoundedRectangle {
    readonly property real radius: 20 * Style.scaleFactor

    anchors.bottom: parent.bottom
    width: parent.width
    color: Style.background
    leftTopRadius: radius
    rightTopRadius: radius

    Base.Shadow { blur: 12 * Style.scaleFactor }
}
