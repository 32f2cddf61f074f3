import QtQuick 2.15
import ".."
import "impl"

// The soft shadow of the rounded rectangle that it is put into.
RoundedShader {
    property real radius: parent && parent.radius || 0
    property real blur: 5 * Style.scaleFactor
    property color color: "#40000000"
    property real verticalOffset: Style.scaleFactor

    x: -blur
    y: verticalOffset - blur
    z: -1
    width: parent ? parent.width + 2 * blur : 0
    height: parent ? parent.height + 2 * blur : 0
    radii: Qt.vector4d(radius, radius, radius, radius)
    painter: "uniform lowp vec4 color;
              uniform highp float blur;
              lowp vec4 paint(highp vec2 point) {
                  return color * (1.0 - smoothstep(-blur, blur, outside(point, size - 2.0 * blur)));
              }"
}
