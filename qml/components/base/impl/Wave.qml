import QtQuick 2.15

// One circle of a WaveItem. It grows until it covers the item, and fades once it is also released.
RoundedShader {
    id: root

    required property Item host
    required property point origin
    property bool released: false
    property real reach: 0
    property color inner: host.startColor
    property color outer: host.finishColor

    anchors.fill: parent
    radii: Qt.vector4d(host.leftTopRadius, host.rightTopRadius, host.rightBottomRadius, host.leftBottomRadius)
    painter: "uniform highp vec2 origin;
              uniform highp float reach;
              uniform lowp vec4 inner;
              uniform lowp vec4 outer;
              lowp vec4 paint(highp vec2 point) {
                  highp float way = distance(point + size / 2.0, origin);
                  return mix(inner, outer, min(way / max(reach, 1.0), 1.0)) * clamp(reach - way, 0.0, 1.0) * cover(point);
              }"

    NumberAnimation on reach {
        id: growth
        to: Math.hypot(Math.max(root.width - root.origin.x, root.origin.x),
                       Math.max(root.height - root.origin.y, root.origin.y))
        duration: root.host.waveAnimationDuration
        easing.type: Easing.OutQuad
    }

    ColorAnimation {
        running: root.released && !growth.running
        target: root
        properties: "inner,outer"
        to: root.host.fadedColor
        duration: root.host.fadingAnimationDuration
        onFinished: root.destroy()
    }
}
