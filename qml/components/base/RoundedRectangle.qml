import QtQuick 2.15
import "impl"

RoundedShader {
    property color color: "white"
    property real leftTopRadius: 0
    property real rightTopRadius: 0
    property real rightBottomRadius: 0
    property real leftBottomRadius: 0

    radii: Qt.vector4d(leftTopRadius, rightTopRadius, rightBottomRadius, leftBottomRadius)
    painter: "uniform lowp vec4 color;
              lowp vec4 paint(highp vec2 point) { return color * cover(point); }"
}
