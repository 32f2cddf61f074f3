import QtQuick 2.15

// Draws within a rounded rectangle in one pass, without the off-screen copies that a mask needs.
ShaderEffect {
    // Left top, right top, right bottom, left bottom
    property vector4d radii
    // GLSL that defines `vec4 paint(vec2 point)`, with points counted from the centre. `cover(point)` is 1 within the
    // outline and 0 beyond it.
    property string painter
    readonly property size size: Qt.size(width, height)

    fragmentShader: "
        varying highp vec2 qt_TexCoord0;
        uniform lowp float qt_Opacity;
        uniform highp vec2 size;
        uniform highp vec4 radii;

        highp float outside(highp vec2 point, highp vec2 box) {
            highp vec2 side = point.y < 0.0 ? radii.xy : radii.wz;
            highp float radius = min(point.x < 0.0 ? side.x : side.y, min(box.x, box.y) / 2.0);
            highp vec2 corner = abs(point) - box / 2.0 + radius;
            return length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - radius;
        }

        lowp float cover(highp vec2 point) { return clamp(0.5 - outside(point, size), 0.0, 1.0); }
        " + painter + "
        void main() { gl_FragColor = paint((qt_TexCoord0 - 0.5) * size) * qt_Opacity; }"
}
