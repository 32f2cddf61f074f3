import QtQuick 2.15
import "qrc:/components"
import "."

// Glass as most panels have it: the theme's tint, round corners and a glint.
MateGlassRectangle {
    color: Style.lumet.blurBackground
    radius: Glass.radius
    borderGradient: Glass.glint
    borderGradientAngle: Glass.glintAngle
    borderWidth: Style.borderWidthValue
}
