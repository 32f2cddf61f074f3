import QtQuick 2.15
import ".."

ShaderEffect {
    id: root

    property bool running: false
    property real lineWidth: 4
    property real radius: width / 2 - lineWidth / 2
    property int duration: 1500
    property color color: Style.primary
    // The angle of the arc, in radians
    property real progress: 0
    readonly property size size: Qt.size(width, height)

    implicitWidth: 40
    implicitHeight: 40
    fragmentShader: "
        varying highp vec2 qt_TexCoord0;
        uniform lowp float qt_Opacity;
        uniform lowp vec4 color;
        uniform highp vec2 size;
        uniform highp float radius;
        uniform highp float lineWidth;
        uniform highp float progress;
        void main() {
            highp vec2 point = (qt_TexCoord0 - 0.5) * size;
            highp float angle = atan(-point.y, -point.x) + 3.1415927;
            lowp float ring = clamp(lineWidth / 2.0 + 0.5 - abs(length(point) - radius), 0.0, 1.0);
            gl_FragColor = color * ring * clamp(min(angle, progress - angle) * radius, 0.0, 1.0) * qt_Opacity;
        }"

    // It turns once while the arc grows, and twice while it shrinks.
    SequentialAnimation {
        running: root.running && root.visible
        loops: Animation.Infinite
        onStopped: root.progress = 0

        ParallelAnimation {
            NumberAnimation { target: root; property: "progress"; from: 0.2 * Math.PI; to: 1.8 * Math.PI; duration: root.duration }
            NumberAnimation { target: root; property: "rotation"; from: 0; to: 360; duration: root.duration }
        }
        ParallelAnimation {
            NumberAnimation { target: root; property: "progress"; from: 1.8 * Math.PI; to: 0.2 * Math.PI; duration: root.duration }
            NumberAnimation { target: root; property: "rotation"; from: 0; to: 720; duration: root.duration }
        }
    }
}
