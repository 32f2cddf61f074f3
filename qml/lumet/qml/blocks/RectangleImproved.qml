import QtQuick 2.15
import "qrc:/components/base/impl" as Impl

// A rectangle whose border may be a gradient, which may turn.
Rectangle {
    id: root

    property color borderColor: "transparent"
    // Up to three colours: one side, the middle, the other side
    property var borderGradient: null
    property real borderWidth: 2
    property int borderGradientAngle: 0
    property bool animate: false
    property int animationDuration: 5000
    property alias loops: turning.loops
    property alias running: turning.running
    readonly property bool hasGradientBorder: !!borderGradient || animate

    function stop(index) {
        return borderGradient && borderGradient[index] || borderColor
    }

    border.width: hasGradientBorder ? 0 : borderWidth
    border.color: borderColor

    onAnimationDurationChanged: if (running) turning.restart()

    Impl.RoundedShader {
        id: ring

        property real turn: 0
        readonly property real angle: (root.borderGradientAngle + turn) * Math.PI / 180
        readonly property point direction: Qt.point(-Math.sin(angle), Math.cos(angle))
        readonly property real line: root.borderWidth
        readonly property color first: root.stop(0)
        readonly property color middle: root.stop(1)
        readonly property color last: root.stop(2)
        // From the outer edge to where the line, its corners included, ends
        readonly property real depth: line + 1 + 0.3 * root.radius

        anchors.fill: parent
        z: 1
        visible: root.hasGradientBorder && line > 0
        radii: Qt.vector4d(root.radius, root.radius, root.radius, root.radius)
        mesh: Impl.FrameMesh { id: frame }
        vertexShader: frame.vertexShader
        painter: "uniform highp vec2 direction;
                  uniform highp float line;
                  uniform lowp vec4 first;
                  uniform lowp vec4 middle;
                  uniform lowp vec4 last;
                  lowp vec4 paint(highp vec2 point) {
                      highp float edge = outside(point, size);
                      highp float way = dot(point, direction) / length(size);
                      lowp vec4 color = mix(middle, way < 0.0 ? first : last, max(abs(way) - 0.05, 0.0) / 0.45);
                      return color * clamp(0.5 - edge, 0.0, 1.0) * clamp(edge + line + 0.5, 0.0, 1.0);
                  }"
    }

    NumberAnimation {
        id: turning
        target: ring
        property: "turn"
        from: 0
        to: 360
        duration: root.animationDuration
        loops: Animation.Infinite
        running: root.animate && root.visible
    }
}
